/*
 * Turns what happens in the game into named events and sends them. The Track methods hand names
 * and values to LogEvent, which takes a record with the common fields from Begin, fills it by type
 * and sends it; a few also tell Attribution or PellowTracking. Player properties take another
 * path: UpdateUserProperties compares them with the Preferences, SetUserProperty collects the
 * changes in static tables, and FrameTick sends them as one event. Begin reads the player's id
 * from LoginData.tessel, so that must be known before an event is logged. Track_Stage_End does
 * more than report: it changes counters and preferences and may send a request.
 */
using System.Globalization;

namespace AshBastion.Game;

/// <summary>
/// Events and properties of players for whoever studies the game. They travel with the tracker's own reports, most of
/// which have an event here too. The end of a battle also has its duties here.
/// </summary>
public sealed class AnalyticsTracking : Component
{
    /// <summary>
    /// Compared with RunFacts.Now.Time, the limit included: a battle lost at 299 s is too short for
    /// the starter pack, one lost at 300 s is not.
    /// </summary>
    const float LongBattle = 300;       // seconds

    /// <summary>
    /// The static methods work without it, but changed properties are sent only while a component
    /// is there to get FrameTick.
    /// </summary>
    public static AnalyticsTracking? instance { get; private set; }

    const string TimePlayed = "spt";    // changes with every report: no news by itself
    const string PlayerId = "user_id";  // stands in every event already

    /// <summary>
    /// The last known value of each property. It stays after sending, so that setting the same
    /// value again is recognised as no news.
    /// </summary>
    static readonly Dictionary<string, string> properties = [];
    /// <summary>
    /// Names whose values wait for the next FrameTick. As a set it holds a name once, however often
    /// the value changes before then, and the latest value travels.
    /// </summary>
    static readonly HashSet<string> changed = [];

    /// <summary>
    /// Static tables outlive the world. Without this, the properties of one world would count as
    /// known in the next and not be told again.
    /// </summary>
    static AnalyticsTracking() => World.WasReset += () =>
    {
        instance = null;
        properties.Clear();
        changed.Clear();
    };

    public override void OnCreated()
    {
        instance = this;
        // FrameTick must go on when the scene changes, or collected properties would be left
        // waiting.
        Object.KeepAcrossScenes();
    }

    public static void SetUserProperty(string name, string value)
    {
        if (properties.TryGetValue(name, out string? old) && old == value)
        {
            return;
        }
        properties[name] = value;
        // The play time is stored but not marked as changed. Otherwise every report of it would
        // bring about an event of its own; so it only rides along with other news.
        if (name != TimePlayed)
        {
            changed.Add(name);
        }
    }

    /// <summary>Tells what has become known of the player. Many properties change at once, so they travel together.</summary>
    public override void FrameTick()
    {
        // Until the player is known the changes stay collected, because Begin needs his id.
        if (changed.Count == 0 || GameDataManager.LoginData.tessel is null)
        {
            return;
        }
        // Begin adds the id to every event, so here it would stand in the record twice.
        changed.Remove(PlayerId);
        // The filter leaves out the play time while none has been set. ToArray must come before
        // Clear: the query is lazy and would find an empty set afterwards.
        var news = changed.Append(TimePlayed).Where(properties.ContainsKey).Select(name => (name, (object?)properties[name])).ToArray();
        changed.Clear();
        LogEvent("user_properties", news);
    }

    /// <summary>The service's name tells these from the tracker's reports; by the id a batch that is sent again counts once.</summary>
    public static TrackedEvent Begin(string name) => TrackedEvent.Begin(name.Replace(" ", ""))
        .Add("service", "analytics")
        .Add("id", Guid.NewGuid().ToString())
        .Add(PlayerId, GameDataManager.LoginData.tessel.id)
        .Add("sent", Clock.UtcNow().ToUnixTimeMilliseconds());

    /// <summary>
    /// The type of a value decides how it is recorded: int and long as whole numbers, float, double
    /// and decimal as double, everything else as text. A number that should arrive as text must
    /// therefore be turned into a string by the caller, as the wave events do with the stage.
    /// </summary>
    public static void LogEvent(string name, params ReadOnlySpan<(string Name, object? Value)> parameters)
    {
        var record = Begin(name);
        foreach (var (key, value) in parameters)
        {
            switch (value)
            {
                case int or long:
                    record.Add(key, Convert.ToInt64(value));
                    break;
                case float or double or decimal:
                    record.Add(key, Convert.ToDouble(value));
                    break;
                default:
                    // Enums such as ResourceType arrive here and go out by name; null stays null.
                    record.Add(key, value?.ToString());
                    break;
            }
        }
        record.Send();
    }

    // ---- videos, tutorial ----

    public static void Track_Ad_Rv_Click(string? location) => LogEvent("ad_rv_click", ("location", location));

    public static void Track_Ad_Rv_Success(string? location) => LogEvent("ad_rv_success", ("location", location));

    public static void Track_Ad_Watched(double revenue) => LogEvent("ad_watched", ("revenue", revenue));

    public static void Track_Tutorial_Start(string step) => LogEvent("tutorial_start", ("step", step));

    public static void Track_Tutorial_End(string step)
    {
        // The end of a step goes to PellowTracking as well, its start only into this event.
        LogEvent("tutorial_end", ("step", step));
        PellowTracking.Track_Client_Tutorial(step);
    }

    // ---- battles ----

    static string Session => PellowTracking.Instance?.game_session_id ?? "";

    /// <summary>The tracker's own report of a battle's start says it all.</summary>
    public static void Track_Stage_Start(int stage, string mode)
    {
    }

    public static void Track_Wave_Start(int stage, int bioFuel, int wave) =>
        LogEvent("wave_start", ("stage_id", stage.ToString()), ("game_session_id", Session), ("bio_fuel", bioFuel.ToString()), ("wave_id", wave));

    public static void Track_Wave_End(string result, int stage, int bioFuel, int wave) =>
        LogEvent("wave_end", ("stage_id", stage.ToString()), ("game_session_id", Session), ("bio_fuel", bioFuel.ToString()), ("wave_id", wave.ToString()), ("result", result));

    /// <summary>Counts the battle, and looks whether its end calls for an offer or unlocks a skill.</summary>
    /// <param name="result">"won", "lose" or "surender".</param>
    public static void Track_Stage_End(Stage stage, string result, List<SkillData> skillSelecteds)
    {
        // Counted for every result, a surrender as well.
        PlayerDataPrefs.PlayBattleCount++;
        // Called for every result, not only for a defeat, because it also takes back the mark left
        // by an earlier battle.
        CheckStarterPack(stage.stageID, result);
        if (GameDataManager.GameSegmentSetting.rebalance1311)
        {
            GameDataManager.Instance.OrNone()?.CheckUnlockSkill(stage, result == "won");
        }
        // Wave and session are read at this moment, so the call must come while RunFacts and the
        // tracker still describe the battle that has ended.
        List<(string, object?)> parameters =
        [
            ("stage_id", stage.stageID),
            ("game_session_id", Session),
            ("result", result),
            ("last_wave", RunFacts.Now.Wave),
        ];
        // Each kind is numbered by itself from 1, in the order of the list: Active, Passive, Evo
        // gives active_1, passive1, active_2. An evolved skill counts as active; other kinds are
        // left out and use up no number.
        int active = 0, passive = 0;
        foreach (var skill in skillSelecteds)
        {
            if (skill.powerupType is PowerupType.Active or PowerupType.Evo)
            {
                parameters.Add(($"active_{++active}", skill.id.ToString()));
            }
            else if (skill.powerupType == PowerupType.Passive)
            {
                parameters.Add(($"passive{++passive}", skill.id.ToString()));
            }
        }
        LogEvent("stage_end", [.. parameters]);
    }

    /// <summary>
    /// Holds the stage of the last defeat that called for the pack; 0 means there was none.
    /// </summary>
    const string StarterPackStage = "StarterPackStageID";

    /// <summary>A lost battle has called for the starter pack before.</summary>
    public static bool HasCalledStarterPack => Preferences.GetInt(StarterPackStage) != 0;

    /// <summary>
    /// Two answers come out of this: whether the defeat calls for the pack, which sends the
    /// request, and whether its stage differs from the last one that called, which sets the mark.
    /// Losing in the second chapter twice running sends two requests, but after the second defeat
    /// the mark is 0.
    /// </summary>
    static void CheckStarterPack(int stage, string result)
    {
        const string Due = "needShowStarterPack";
        var segment = GameDataManager.GameSegmentSetting;
        // All four must hold. The segment can waive the length of the battle or the choice of
        // chapters, but not the defeat or the normal mode. Without a manager the mode compares as
        // null, so nothing is called for.
        bool calls = result == "lose"
            && GameDataManager.Instance.OrNone()?.playMode == PlayMode.Normal
            && (segment.nineMinutes || segment.nineMinutes2 || RunFacts.Now.Time >= LongBattle)
            && (segment.starterPackChap1 || stage is ChapterId.Second or ChapterId.Fourth or ChapterId.Sixth or ChapterId.Eighth);
        bool isNew = calls && Preferences.GetInt(StarterPackStage) != stage;
        // Written each time, so a victory or a repeated defeat clears the mark.
        Preferences.SetInt(Due, isNew ? 1 : 0);
        if (isNew)
        {
            // Only one stage is remembered: defeats in the second, the fourth and again the second
            // chapter are new three times. It must be written after isNew was worked out from the
            // old value.
            Preferences.SetInt(StarterPackStage, stage);
        }
        if (calls)
        {
            Protocol_Set.Protocol_GetStarterPack_Request(false, _ => { }, () => Log.Trace("Not Unlock Starter pack"));
        }
    }

    public static void Track_Chapter_Complete(long stageId)
    {
        // The difference to the first id serves as index into the three entries of
        // Attribution.Chapters, so these ids must follow one another without a gap. First + 1
        // gives index 1 and the name Chapter_2_complete. Other stages report nothing.
        if (stageId is >= ChapterId.First and <= ChapterId.Third)
        {
            int chapter = (int)(stageId - ChapterId.First);
            string name = $"Chapter_{chapter + 1}_complete";
            LogEvent(name);
            Attribution.Track(Attribution.Chapters[chapter], name);
        }
    }

    // ---- resources and purchases ----

    public static string GetItemCategoryFromItemType(ResourceType type) => type switch
    {
        ResourceType.Gold or ResourceType.Gem => "currency",
        ResourceType.Equipment => "item",
        _ => "consumable",
    };

    public static void Track_Buy_Resource(string itemId, ResourceType type, int value, string package) => TrackResource("buy_resource", itemId, type, value, package);

    /// <summary>
    /// Shared by events that name the amount "value". Track_Earn_Resource calls it "resource_value"
    /// and adds a source, so it builds its own list.
    /// </summary>
    internal static void TrackResource(string name, string itemId, ResourceType type, int value, string package) =>
        LogEvent(name, ("item_sub_cate", type), ("item_category", GetItemCategoryFromItemType(type)), ("item_id", itemId), ("value", value), ("iap_package", package));

    public static void Track_Earn_Resource(string itemId, ResourceType type, int value, string source, int sourceId) =>
        LogEvent("earn_resource", ("item_sub_cate", type), ("item_category", GetItemCategoryFromItemType(type)), ("item_id", itemId), ("resource_value", value), ("source", source), ("source_id", sourceId));

    public static void Track_First_Purchase(string productId, decimal price, string currency)
    {
        // Attribution.Track takes only text; the invariant culture keeps the decimal point the
        // same in every language.
        string revenue = price.ToString(CultureInfo.InvariantCulture);
        LogEvent("first_purchase", ("offer_id", productId), ("product_id", productId), ("price", revenue), ("currency", currency));
        Attribution.Track(Attribution.FirstPurchase, "first_purchase", ("product_id", productId), ("revenue", revenue), ("currency", currency));
    }

    public static void Track_Admin_Tool_Campaigns(CRMCampaignData campaign)
    {
        // The event is flat, so each list becomes parameters numbered from 1, such as trigger_1
        // and trigger_2. A missing list adds none, and a pack without a price reports 0.
        List<(string, object?)> parameters = [("campaign_id", campaign.campaignID)];
        for (int i = 0; i < (campaign.IapPacks?.Count ?? 0); i++)
        {
            parameters.Add(($"iap_pack_name_{i + 1}", campaign.IapPacks![i].campaignName));
            parameters.Add(($"iap_pack_price_{i + 1}", campaign.IapPacks[i].campaignPrice?.priceValue ?? 0));
        }
        // Two places a and b give ['a', 'b'], and a missing list gives [].
        parameters.Add(("appear", "[" + string.Join(", ", (campaign.campaignAppearLocation ?? []).Select(place => $"'{place}'")) + "]"));
        for (int i = 0; i < (campaign.CampaignTriggerConditions?.Count ?? 0); i++)
        {
            var condition = campaign.CampaignTriggerConditions![i];
            parameters.Add(($"trigger_{i + 1}", $"{condition.condition_type}_{condition.condition_value}"));
        }
        for (int i = 0; i < (campaign.campaignRestrictions?.Count ?? 0); i++)
        {
            var restriction = campaign.campaignRestrictions![i];
            parameters.Add(($"restriction_{i + 1}", $"{restriction.restriction_type}_{restriction.restriction_operation}_{restriction.restriction_value}"));
        }
        parameters.Add(("timer", campaign.campaignTimer));
        parameters.Add(("order", campaign.campaignOrder));
        LogEvent("admin_tool_campaigns", [.. parameters]);
    }

    // ---- properties ----

    public static void UpdateUserProperties(LoginData data)
    {
        // The type of each field picks the overload of Update and with it the kind of preference.
        // The names are also the keys in the Preferences, so renaming one loses its stored value.
        Update("id_stage_current", data.dataStage.idStageCurrent);
        Update("id_stage_select", data.dataStage.idStageSelect);
        Update("gem", data.gem);
        Update("gold", data.gold);
        Update("level", data.level);
        Update("exp", data.exp);
        Update("login_count", data.loginCount);
        Update("day_count", data.dayCount);
        Update("user_ingame_id", data.seq_id);
        Update("purchase_count", data.purchaseCount);
        Update("lifetime_spent", data.lifetimeSpend);
    }

    /// <summary>
    /// The preference keeps the last value across starts of the game, so a login that brings
    /// nothing new marks nothing as changed.
    /// </summary>
    static void Update(string name, int value)
    {
        if (Preferences.GetInt(name) != value)
        {
            SetUserProperty(name, value.ToString());
            Preferences.SetInt(name, value);
        }
    }

    static void Update(string name, float value)
    {
        if (Preferences.GetFloat(name) != value)
        {
            // Invariant, so that a language with a decimal comma does not change the text.
            SetUserProperty(name, value.ToString(CultureInfo.InvariantCulture));
            Preferences.SetFloat(name, value);
        }
    }
}
