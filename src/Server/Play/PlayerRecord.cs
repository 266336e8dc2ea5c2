using System.Text.Json;
using System.Text.Json.Serialization;
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>All that the server keeps of one player, as it stands in the database.</summary>
sealed class PlayerRecord
{
    public const int SecondsOfDay = 86400;

    /// <summary>No clock that is right shows an earlier time than this. An empty battery makes some do so.</summary>
    static readonly long firstRelease = new DateTimeOffset(2026, 1, 1, 0, 0, 0, TimeSpan.Zero).ToUnixTimeSeconds();

    /// <summary>What a newer game has stored. One that does not know it, on another computer or once more, must not throw it away.</summary>
    [JsonExtensionData]
    public Dictionary<string, JsonElement>? Newer;

    public string Device = "";
    public string Id = "";

    /// <summary>The publisher's account.</summary>
    public string Guest = "";
    public long Registered;

    /// <summary>When he registered by a clock that has said less since. Once it says as much again, it was behind only meanwhile. 0 for most.</summary>
    public long RegisteredAhead;

    public string CreatedVersion = "";
    public string Segment = "";

    public int Level = 1;
    public int Exp;
    public int FreeGold;
    public int PaidGold;
    public int FreeGem;
    public int PaidGem;
    public int SilverKey;
    public int GoldKey;
    public int SKey;
    public int Dna;
    public int ReviveToken;
    public TutorialStep Tutorial;

    public int Energy;

    /// <summary>When the last point of energy came. Means nothing while the energy is full.</summary>
    public long EnergyAt;

    public int Stage;
    public int BestFloor;
    public int StageSelected;
    public int StageRewarded;
    public int ChestsTaken;
    public bool AllCleared;
    public bool AllRewarded;
    public List<CountWinLoseStage> StageResults = [];

    /// <summary>Numbers the things that the player ever got.</summary>
    public int LastThing;

    public List<OwnedItem> Gear = [];
    public Dictionary<EquipmentType, string> Worn = [];
    public Dictionary<EquipmentType, int> Designs = [];
    public Dictionary<int, int> Materials = [];
    public List<OwnedGadget> Gadgets = [];
    public Dictionary<string, string> GadgetSlots = [];

    /// <summary>Choice chests that are not opened yet, by their item.</summary>
    public Dictionary<int, int> Bag = [];

    /// <summary>Talents are bought in order, so the last one tells all.</summary>
    public int StatTalent;
    public int KeyTalent;

    public long Day;
    public int DayCount;
    public int LoginCount;
    public long PlayedMilliseconds;
    public float LifetimeSpend;
    public int PurchaseCount;

    /// <summary>Numbers the requests that were answered.</summary>
    public int Requests;

    /// <summary>The run that energy replies name, until its report arrives.</summary>
    public string OpenRun = "";

    /// <summary>The last run in the gold mine, for a report that names none.</summary>
    public string MineRun = "";

    public long PatrolAt;

    /// <summary>What of today's limited chances is used up.</summary>
    public Dictionary<string, int> UsedToday = [];

    /// <summary>What never comes back once used: packs bought once, messages claimed, openings of each crate.</summary>
    public Dictionary<string, int> Used = [];

    /// <summary>When offers end, cards run out and free crates come back.</summary>
    public Dictionary<string, long> Until = [];

    /// <summary>What tasks count, since the first day.</summary>
    public Dictionary<TaskConditionType, long> Counts = [];

    public Dictionary<string, EventRecord> Events = [];

    public CarnivalRecord Carnival = new();

    /// <summary>The live event before: a late purchase may belong to it.</summary>
    public CarnivalRecord EarlierCarnival = new();

    public int BestChallengeTime;

    /// <summary>The player's day on which his last daily challenge began, from before each run kept its own.</summary>
    public int ChallengeDay { get; init; }

    /// <summary>Trials by "stage-difficulty".</summary>
    public Dictionary<string, TaskStatus> Trials = [];

    public int Gold => FreeGold + PaidGold;

    public int Gem => FreeGem + PaidGem;

    public int MaximumEnergy(long now) => HasSuperCard(now) ? GameTables.Energy.maxEnergyAmount : GameTables.Energy.maxEnergy;

    public bool HasSuperCard(long now) => Until.GetValueOrDefault(Cards.Key(Cards.Super)) > now;

    /// <summary>Brings energy and day up to the moment. Gives the same result whether or not it is stored.</summary>
    public void CatchUp(long now)
    {
        // A card that ran out meanwhile counts until its end.
        var cardEnd = Until.GetValueOrDefault(Cards.Key(Cards.Super));
        if (EnergyAt < cardEnd && cardEnd <= now)
        {
            RestoreEnergy(cardEnd - 1);
        }
        RestoreEnergy(now);
        var day = now / SecondsOfDay;
        if (now >= firstRelease)
        {
            FollowClock(now, day);
        }
        if (day > Day)
        {
            TaskEvents.BeginDay(this, day);
            Day = day;
            DayCount++;
            UsedToday.Clear();
            BestChallengeTime = 0;
        }
    }

    /// <summary>A clock that was ahead may have been put right. What it brought stays, and time goes on from here.</summary>
    void FollowClock(long now, long day)
    {
        if (Registered < firstRelease)
        {
            Registered = now;       // such an early day would have ended the beginner's events before they began
        }
        if (now < Registered)
        {
            (Registered, RegisteredAhead) = (now, Math.Max(Registered, RegisteredAhead));
        }
        else if (RegisteredAhead > 0 && RegisteredAhead <= now)
        {
            (Registered, RegisteredAhead) = (RegisteredAhead, 0);
        }
        PatrolAt = Math.Min(PatrolAt, now);
        if (day < Day)
        {
            Day = day;
            Carnivals.Find(this, day);
        }
    }

    void RestoreEnergy(long now)
    {
        var maximum = MaximumEnergy(now);
        var rate = HasSuperCard(now) ? GameTables.Energy.timeRestoreEnergyAmount : GameTables.Energy.timeRestoreEnergy;
        if (Energy >= maximum || EnergyAt > now)
        {
            EnergyAt = now;
        }
        else
        {
            var points = (now - EnergyAt) / rate;
            Energy = (int)Math.Min(maximum, Energy + points);
            EnergyAt = Energy == maximum ? now : EnergyAt + points * rate;
        }
    }

    public void Count(TaskConditionType what, long amount = 1)
    {
        Counts[what] = Counts.GetValueOrDefault(what) + amount;
    }

    public void CountBest(TaskConditionType what, long value)
    {
        Counts[what] = Math.Max(Counts.GetValueOrDefault(what), value);
    }

    /// <summary>One chance less for today. Refuses when none is left.</summary>
    public void UseToday(string what, int limit)
    {
        var used = UsedToday.GetValueOrDefault(what);
        if (used >= limit)
        {
            throw new Refusal("That was the last one for today. Come back tomorrow.", 409, 409);
        }
        UsedToday[what] = used + 1;
    }

    public int LeftToday(string what, int limit) => Math.Max(0, limit - UsedToday.GetValueOrDefault(what));

    public void AddGold(int amount, bool paid) => Add(ref (paid ? ref PaidGold : ref FreeGold), Gold, amount);

    public void AddGem(int amount, bool paid) => Add(ref (paid ? ref PaidGem : ref FreeGem), Gem, amount);

    public void PayGold(int amount)
    {
        if (Gold < amount)
        {
            throw Refusal.NotEnough("gold");
        }
        Pay(ref FreeGold, ref PaidGold, amount);
    }

    public void PayGem(int amount)
    {
        if (Gem < amount)
        {
            throw Refusal.NotEnough("gems");
        }
        Pay(ref FreeGem, ref PaidGem, amount);
        Count(TaskConditionType.TASK_CONDITION_20_SPEND_X_GEMS, amount);
    }

    public void PayEnergy(int amount)
    {
        if (Energy < amount)
        {
            throw Refusal.NotEnough("energy");
        }
        Energy -= amount;
    }

    public void PayDna(int amount)
    {
        Dna = Dna >= amount ? Dna - amount : throw Refusal.NotEnough("DNA");
    }

    public void PayDesigns(EquipmentType type, int amount)
    {
        var owned = Designs.GetValueOrDefault(type);
        Designs[type] = owned >= amount ? owned - amount : throw Refusal.NotEnough("designs");
    }

    public OwnedItem Item(string id) => Gear.Find(item => item.Id == id) ?? throw new Refusal("You do not own this item any more.", 404, 404);

    /// <summary>Free and paid together stop at the largest number: beyond it they would count from far below 0.</summary>
    static void Add(ref int purse, int owned, int amount) => purse += (int)Math.Min(amount, int.MaxValue - (long)owned);

    static void Pay(ref int free, ref int paid, int amount)
    {
        var fromFree = Math.Min(free, amount);
        free -= fromFree;
        paid -= amount - fromFree;
    }
}

sealed class OwnedItem
{
    public string Id = "";
    public int Kind;
    public Rarity Rarity;
    public bool Super;
    public int Level;
}

sealed class OwnedGadget
{
    public string Id = "";
    public int Kind;
    public Rarity Rarity;
}

/// <summary>Where a player stands in one event. A new round starts it afresh.</summary>
sealed class EventRecord
{
    public long Round;

    /// <summary>The player's day on which the round began. Unlike the round, it never comes again.</summary>
    public int Begun;

    public int Points;
    public HashSet<string> Claimed = [];

    /// <summary>What the calendar before this one still held: its last day has no other on which it could be claimed. It comes with the first claim.</summary>
    public List<string> Left = [];

    /// <summary>The counts at the start of the round.</summary>
    public Dictionary<TaskConditionType, long> Start = [];
}
