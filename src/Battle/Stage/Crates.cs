/*
 * Fills crates with rewards, sets them out during a battle and bounds the number of experience
 * gems. CrateSpawner builds the list of possible rewards when it starts, then rolls at intervals
 * for a pooled crate. A crate that is switched on draws from that list and keeps the result until
 * SpawnPickup turns it into a pickup; DestroyCrate only hides the crate. ExpAutoSpawner has
 * nothing to do with crates and works on a static list of gems.
 */
namespace AshBastion.Game;

/// <summary>Breaks when it is hit and leaves what it drew when it appeared.</summary>
public sealed class Crate : Component
{
    public CrateReward? _crateReward;
    public string CoinTemplate = "PF_GoldXPPickup", MagnetTemplate = "PF_Magnet", MeatTemplate = "PF_HPPickup";
    public string BombTemplate = "PF_Bomb", ChiliTemplate = "PF_Chili", MushroomTemplate = "PF_Mushroom";

    /// <summary>
    /// A pooled crate is switched on many times, so each activation replaces the reward left from
    /// its last use.
    /// </summary>
    public override void OnActivated() => _crateReward = GetRandomCrateItem();

    /// <summary>
    /// Draws one row by weight: a number below the total is lowered by each row's weight until it
    /// falls inside one. Null means that there is no spawner or no row to draw from.
    /// </summary>
    public CrateReward? GetRandomCrateItem()
    {
        if (CrateSpawner.IsNull || CrateSpawner.Instance.listCrateReward is not { Count: > 0 } rows)
        {
            return null;
        }
        float total = rows.Sum(row => row.weight);
        int nothing = -1;
        float nothingWeight = 0;
        if (GameController.instance.OrNone() is { crateItepDropRate: > 0 } game)
        {
            // The items keep their weights; the chance of nothing grows as the rate falls.
            float scaled = total / game.crateItepDropRate;
            // With weights of 40 for None and 60 for the items, a rate of 0.5 gives scaled = 200
            // and nothingWeight = 200 - 60 = 140, so an item comes in 60 of 200 draws instead of
            // 60 of 100.
            nothing = rows.FindIndex(row => row.crateType == CrateType.None);
            if (nothing >= 0)
            {
                nothingWeight = MathF.Truncate(scaled - (total - rows[nothing].weight));
            }
            total = scaled;
        }
        float draw = Rng.Value * total;
        for (int i = 0; i < rows.Count; i++)
        {
            float weight = i == nothing ? nothingWeight : rows[i].weight;
            if (draw < weight)
            {
                return rows[i];
            }
            draw -= weight;
        }
        // Reached when rounding, or the fraction cut off by Truncate, leaves the draw beyond the
        // last weight.
        return rows[^1];
    }

    /// <summary>
    /// Does nothing without a reward, or when the drawn type has no template, as with None.
    /// </summary>
    public void SpawnPickup()
    {
        if (_crateReward is not { } reward)
        {
            return;
        }
        string? template = reward.crateType switch
        {
            CrateType.Coin or CrateType.PileCoin or CrateType.BagCoin => CoinTemplate,
            CrateType.Magnet => MagnetTemplate,
            CrateType.Bomb => BombTemplate,
            CrateType.Meat => MeatTemplate,
            CrateType.ChiliPepper => ChiliTemplate,
            CrateType.PowerupShrom => MushroomTemplate,
            _ => null,
        };
        if (template is null || Templates.Make(template) is not { } drop)
        {
            return;
        }
        drop.Position = Position;
        if (drop.Get<Pickup>() is { } pickup)
        {
            pickup.typePickUp = reward.crateType;
            switch (pickup)
            {
                case GoldPickup gold:
                    gold.setGold((int)reward.crateType, reward.value);
                    break;
                case BombPickup bomb:
                    bomb.multiDamage = reward.value;
                    break;
                case HPPickup meat:
                    meat.amountRate = reward.value;
                    break;
            }
        }
        // Comes last, so that code run on activation already finds the place, type and amount.
        drop.SetActive(true);
    }

    public void DestroyCrate()
    {
        AudioManager.Instance.PlaySound(SoundName.BoxBroken);
        Object.SetActive(false);
    }
}

/// <summary>Puts crates near the player on ground without floors.</summary>
public sealed class CrateSpawner : SceneSingleton<CrateSpawner>
{
    public SceneObject playerTransform = null!;
    public float spawnRadius = 9, timeWaitForCheck = 1;
    public int maxCrate = 15, numberPercent = 100;
    public float timeCount;
    public readonly List<CrateReward> listCrateReward = [];

    static PlayMode Mode => GameDataManager.Instance.OrNone()?.playMode ?? PlayMode.Normal;

    public override void OnStarted()
    {
        bool segment = Segment.HasMoonlitRules;
        (maxCrate, numberPercent) = segment ? (3, 25) : (15, 100);
        var reward = GameDataManager.rewardInGame;
        bool withMushrooms = GameDataManager.GameSegmentSetting?.applySegment1002 != true;
        listCrateReward.Clear();
        if (segment)
        {
            listCrateReward.AddRange(reward?.listCrateDrop.Where(row => withMushrooms || row.crateType != CrateType.PowerupShrom) ?? []);
        }
        else if (Mode != PlayMode.GoldMine)
        {
            // Trials drop no coins. In GoldMine neither branch runs and the list stays empty.
            listCrateReward.AddRange(reward?.listCrateReward.Where(row => Mode != PlayMode.Trials || row.crateType is not (CrateType.Coin or CrateType.PileCoin or CrateType.BagCoin)) ?? []);
        }
    }

    public override void FrameTick()
    {
        var type = SelectedMap.Stage?.stageType;
        if (GameTimer.SharedInstance.OrNone() is not { IsPlaying: true } || Mode == PlayMode.GoldMine || type is null or MapType.kiln5)
        {
            return;
        }
        if (timeCount < timeWaitForCheck)
        {
            timeCount += Time.Delta;
            return;
        }
        timeCount = 0;
        if (!CheckSpawnCrate())
        {
            return;
        }
        if (Segment.HasMoonlitRules && type == MapType.open)
        {
            SpawnCrateSegment();
            return;
        }
        var crate = SpawnCrate();
        // Here the limit is enforced after placing: with 15 allowed, the sixteenth crate makes
        // another one vanish, even in plain sight.
        if (crate is not null && CountActiveObjects("Crate") > maxCrate)
        {
            HideOtherCrate(crate);
        }
    }

    /// <summary>
    /// numberPercent counts thousandths: with 100, the draws 0 to 100 out of 0 to 999 pass, about
    /// one in ten; with 25, about one in forty.
    /// </summary>
    public bool CheckSpawnCrate() =>
        GameController.instance.OrNone()?.disableCrateSpawn != true && Rng.Range(0, 1000) <= numberPercent;

    public SceneObject? SpawnCrate()
    {
        var player = playerTransform.Position2;
        Vector2 at;
        switch (SelectedMap.Stage!.stageType)
        {
            case MapType.square:
                at = new Vector2(Rng.Range(0, 2) == 0 ? 15 : -15, Rng.Range(0, 3) switch { 0 => 13, 1 => -2, _ => -17 });
                break;
            case MapType.vertical:
                int k = Rng.Range(0, 8);
                ReadOnlySpan<float> columns = [-6.5f, -6.5f, -6.5f, -2, 2, 6.5f, 6.5f, 6.5f], heights = [10, 5, 1, 1, 1, 1, 5, 10];
                // Gives 13 or 26 upwards, 26 or 39 downwards. With k = 0, an offset of -26 and the
                // player at height 100, the crate lands at x = -6.5, y = 10 - 26 + 100 = 84.
                float offset = Rng.Range(0, 2) == 0 ? 13 * Rng.Range(1, 3) : -13 * Rng.Range(2, 4);
                at = new Vector2(columns[k], heights[k] + offset + player.Y);
                break;
            default:
                at = player + Rng.UnitDirection * spawnRadius;
                break;
        }
        return Place(at);
    }

    static SceneObject? Place(Vector2 at)
    {
        var crate = ObjectPooler.SharedInstance!.GetPooledObject("Crate");
        if (crate is not null)
        {
            crate.Position = new Vector3(at, 0);
            if (crate.Get<AIComponent>() is { } ai)
            {
                ai.damageToPlayer = 0;
            }
            crate.SetActive(true);
        }
        return crate;
    }

    /// <summary>
    /// Unlike SpawnCrate, makes room before placing, and gives up when the limit is reached and
    /// each active crate is in view.
    /// </summary>
    public void SpawnCrateSegment()
    {
        if (CountActiveObjects("Crate") >= maxCrate)
        {
            var hidden = ObjectPooler.SharedInstance!.GetAllPooledObjects("Crate")!.Find(c => c.ActiveInHierarchy && !IsSeen(c));
            if (hidden is null)
            {
                return;
            }
            hidden.SetActive(false);
        }
        // Sideways -7.5 to 7.5 and upwards -13.5 to 10.5, in steps of 3. The halves keep both
        // offsets from being 0, so no crate lands on the player himself.
        Place(playerTransform.Position2 + new Vector2((Rng.Range(0, 6) - 2.5f) * 3, (Rng.Range(0, 9) - 4.5f) * 3));
    }

    /// <summary>
    /// Widens the view by a twentieth on each side. Without a main camera a crate counts as unseen
    /// and may be hidden.
    /// </summary>
    static bool IsSeen(SceneObject crate) =>
        Camera.Main is { } camera && camera.WorldToViewport(crate.Position2) is { X: > -0.05f and < 1.05f, Y: > -0.05f and < 1.05f };

    public int CountActiveObjects(string objectPoolTag)
    {
        int count = 0;
        foreach (var o in ObjectPooler.SharedInstance!.GetAllPooledObjects(objectPoolTag) ?? [])
        {
            count += o.ActiveInHierarchy ? 1 : 0;
        }
        return count;
    }

    public void HideOtherCrate(SceneObject newCrate) =>
        ObjectPooler.SharedInstance!.GetAllPooledObjects("Crate")?.Find(c => c.ActiveInHierarchy && c != newCrate)?.SetActive(false);
}

/// <summary>Keeps count of the gems on the field and melts old ones together.</summary>
public sealed class ExpAutoSpawner : Component
{
    public const int MAX_NUM_EXP_IN_SCREEN = 800, NUM_EXP_DESPAWN = 200;

    /// <summary>Every gem that lies about, the oldest first.</summary>
    public static readonly List<XPPickup> listExp = [];

    /// <summary>
    /// The list is static and would carry gems over from the battle before.
    /// </summary>
    public override void OnStarted() => listExp.Clear();

    public override void FrameTick() => MergeOldest();

    /// <summary>No experience is lost: the oldest gems hand theirs to younger ones.</summary>
    internal static void MergeOldest()
    {
        // Merging starts at 802 gems and leaves 602.
        if (listExp.Count <= MAX_NUM_EXP_IN_SCREEN + 1)
        {
            return;
        }
        for (int k = 0; k < NUM_EXP_DESPAWN; k++)
        {
            // Givers 0 to 199 and takers 200 to 399 don't overlap, so no amount goes to a gem that
            // is about to be parked.
            listExp[k + NUM_EXP_DESPAWN].amount += listExp[k].amount;
        }
        for (int k = 0; k < NUM_EXP_DESPAWN; k++)
        {
            listExp[0].Object.Park(); // it leaves the list by itself. One on its way to the player must not stay with him
        }
    }
}
