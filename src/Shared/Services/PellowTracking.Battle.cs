/*
 * Turns the course of a stage, from its start through level-ups, skill choices, pickups, kills and
 * respawns, into tracking events. The public methods read the run through the static properties at
 * the moment of the call, so a report describes the state as it is then. BeginBattle and AddMoment
 * lay down the shared columns, and the skill helpers add the skills in the shape each receiver
 * takes. Where a second event is built for AnalyticsTracking, the record ends with SendAlone,
 * otherwise with Send. A level-up must be reported before its choice or reroll, because these
 * reuse the id it leaves in contextIDLevelUp.
 */
using System.Text;
using System.Text.Json.Nodes;

namespace AshBastion.Game;

// Reports of the battle. They ask its services, so they come only while one runs. The analytics take no nested objects
// and have names of their own, so most reports are written twice: as a record, and as a flat event.
public sealed partial class PellowTracking
{
    /// <summary>
    /// An offered entry with id 1100 stands for 50 gold in earn_gold, so an offer holding two of
    /// them reports 100.
    /// </summary>
    const int GoldReward = 1100, GoldOfReward = 50;

    /// <summary>
    /// Gives 0 when no stage is selected, and the reports then carry that 0.
    /// </summary>
    static int StageId => SelectedMap.Stage?.stageID ?? 0;
    static string GameType => (GameDataManager.Instance.OrNone()?.playMode ?? PlayMode.Normal).ToString();
    static string Session => Instance?.game_session_id ?? "";
    /// <summary>
    /// Outside a run the level counts as 1. The reports send GameLevel - 1, so they show 0 in that
    /// case.
    /// </summary>
    static int GameLevel => RunFacts.Now.IsRunning ? RunFacts.Now.Level : 1;
    /// <summary>
    /// The cast to int cuts off any fraction, so 12.9 goes out as 12. Hit points and session time
    /// follow the same rule.
    /// </summary>
    static int GameExp => (int)RunFacts.Now.Experience;
    static int HitPoints => (int)RunFacts.Now.HitPoints;
    static int SessionTime => (int)RunFacts.Now.Time;
    static List<SkillData> OwnedSkills => RunFacts.Now.Skills;

    /// <summary>
    /// Evo counts as active. A skill whose type is neither Active, Evo nor Passive turns up in no
    /// skill list of these reports.
    /// </summary>
    static bool IsActive(SkillData skill) => skill.powerupType is PowerupType.Active or PowerupType.Evo;

    static bool IsPassive(SkillData skill) => skill.powerupType == PowerupType.Passive;

    /// <summary>
    /// Stacks the layers of a battle record: the common columns from Begin, then the moment, then
    /// the skills. With asText the skills go in as two strings, without it as two nested objects,
    /// so the flag decides the column type the receiver sees.
    /// </summary>
    static TrackedEvent BeginBattle(string event_id, List<SkillData> skills, bool asText, bool withTime = true, int? exp = null) =>
        AddSkills(AddMoment(Begin(event_id), withTime, exp), skills, asText);

    /// <summary>What most of these reports have in common.</summary>
    static TrackedEvent AddMoment(TrackedEvent record, bool withTime = true, int? exp = null, string expName = "game_exp")
    {
        // The level is sent counted from zero: a run at level 5 reports game_level 4.
        record.Add("stage", StageId).Add("game_type", GameType).Add("game_session_id", Session).Add("game_level", GameLevel - 1);
        if (withTime)
        {
            record.Add("session_time", SessionTime);
        }
        // A caller that has worked out its own total passes it as exp, and null takes the current
        // value of the run. The column name can change as well, since one analytics event calls it
        // "EXP".
        return record.Add(expName, exp ?? GameExp).Add("hp", HitPoints);
    }

    /// <summary>One parameter a skill: active_01, active_11, active_21. The 1 stands behind the place, it is not added to it.</summary>
    static TrackedEvent AddSkillParameters(TrackedEvent analytics, List<SkillData> skills)
    {
        AddKind("active", IsActive);
        AddKind("passive", IsPassive);
        return analytics;

        void AddKind(string kind, Predicate<SkillData> which)
        {
            // Each call of AddKind has its own counter, so active and passive skills are numbered
            // apart and without gaps. The counter moves only on a match: in active, passive,
            // active the third skill becomes active_11, and an eleventh active one would be
            // active_101.
            int place = 0;
            foreach (var skill in skills)
            {
                if (which(skill))
                {
                    analytics.Add($"{kind}_{place++}1", $"{skill.id}_{skill.currentLevel}");
                }
            }
        }
    }

    /// <summary>One parameter a kind, such as 1100_3;1201_1;</summary>
    static TrackedEvent AddSkillLists(TrackedEvent analytics, List<SkillData> skills)
    {
        // Every entry ends with a semicolon, the last one too. When no skill matches, the result
        // is an empty string.
        string List(Predicate<SkillData> which) => string.Concat(skills.FindAll(which).Select(skill => $"{skill.id}_{skill.currentLevel};"));
        return analytics.Add("active", List(IsActive)).Add("passive", List(IsPassive));
    }

    /// <summary>Joins a choice to the level-up that offered it. A chest offers nothing.</summary>
    static TrackedEvent AddLevelUp(TrackedEvent record, List<SkillData> offered) => offered.Count > 0 ? record.Add("context_id", Instance?.contextIDLevelUp) : record;

    /// <summary>
    /// Both shapes use the same two column names and the same filters, and only the form of the
    /// value differs: text such as {'1100':3}, or an object with the skill id as key and the level
    /// as number.
    /// </summary>
    static TrackedEvent AddSkills(TrackedEvent record, List<SkillData> skills, bool asText) => asText
        ? record.Add("active_skill", ListSkillToString(skills, IsActive)).Add("passive_skill", ListSkillToString(skills, IsPassive))
        : record.AddObject("active_skill", o => AddLevels(o, skills, IsActive)).AddObject("passive_skill", o => AddLevels(o, skills, IsPassive));

    static void AddLevels(TrackedEvent record, List<SkillData> skills, Predicate<SkillData> which)
    {
        foreach (var skill in skills)
        {
            if (which(skill))
            {
                record.Add(skill.id.ToString(), skill.currentLevel);
            }
        }
    }

    /// <summary>Such as {'1100':3,'1201':1}.</summary>
    static string ListSkillToString(List<SkillData> skills, Predicate<SkillData> which)
    {
        var text = new StringBuilder("{");
        foreach (var skill in skills)
        {
            if (which(skill))
            {
                // The builder starts with the brace, so a length of 1 means that nothing has been
                // written yet and no comma is due. An empty selection gives {}.
                text.Append(text.Length > 1 ? "," : "").Append($"'{skill.id}':{skill.currentLevel}");
            }
        }
        return text.Append('}').ToString();
    }

    /// <summary>
    /// Reports the start of a stage three times: as a full record, as stage_start to the test
    /// service, and as a flat analytics event. The record takes the stats handed in, while the
    /// analytics take those of the character itself. Without a stage it leaves before the counter
    /// of started stages rises.
    /// </summary>
    public static void Track_Client_Enter_Game(Stage? stageData, BaseStats statsPlayer)
    {
        if (stageData is null)
        {
            return;
        }
        PlayerDataPrefs.StagesStarted++;
        var gear = Player.equipmentDataResponse;
        var worn = gear.equipedData;
        var slots = gear.gadgetSlots;
        // Looks the item up by id among the owned equipment. When nothing matches, the level is 0,
        // and Bonus does the same for gadgets.
        int Level(string? item) => gear.equipmentDatas.Find(e => e.dataId == item)?.currentLevel ?? 0;
        float Bonus(string? gadget) => gear.gadgets.Find(g => g._id == gadget)?.bonusAtk ?? 0;
        bool isDaily = GameDataManager.Instance.OrNone()?.playMode == PlayMode.DailyChallenge;
        JsonObject buffs = [], debuffs = [];
        // The pattern needs a list with at least two entries, the first being the buff and the
        // second the debuff. Further entries are ignored. A missing or shorter list, or another
        // play mode, leaves both objects empty, and they are still sent.
        if (isDaily && GameDataManager.dailyChallengeData?.buff_debuff is [var buff, var debuff, ..])
        {
            buffs = new() { ["name"] = buff.name, ["id"] = buff.id, ["description"] = buff.description };
            debuffs = new() { ["id"] = debuff.id, ["name"] = debuff.name, ["description"] = debuff.description };
        }
        bool hasCheckpoints = GameDataManager.GameSegmentSetting.CheckPointChapter;
        var checkPoint = GameDataManager.Instance.OrNone()?.checkPoint ?? 0;

        var record = Begin("client_enter_game")
            .Add("stage", stageData.stageID)
            .Add("stage_type", stageData.stageType.ToString())
            .Add("game_type", GameType)
            .Add("game_session_id", Session)
            .AddRecord("base_stats", statsPlayer)
            .AddObject("equipments", o => o.AddRecord("equipment", worn).AddRecord("gadget", slots))
            .AddObject("equipments_stats", o => o
                .AddObject("equipments", e => e
                    .Add("weapon", Level(worn.equipedWeapon))
                    .Add("necklace", Level(worn.equipedNecklace))
                    .Add("gloves", Level(worn.equipedGloves))
                    .Add("armor", Level(worn.equipedArmor))
                    .Add("belt", Level(worn.equipedBelt))
                    .Add("shoes", Level(worn.equipedShoes)))
                .AddObject("gadgets", g => g
                    .Add("attack_1", Bonus(slots.attack_1))
                    .Add("attack_2", Bonus(slots.attack_2))
                    .Add("attack_3", Bonus(slots.attack_3))
                    .Add("defense_1", Bonus(slots.defense_1))
                    .Add("defense_2", Bonus(slots.defense_2))
                    .Add("defense_3", Bonus(slots.defense_3))))
            .AddRecord("buffs", buffs)
            .AddRecord("debuffs", debuffs);
        if (hasCheckpoints)
        {
            // A checkpoint without saved data is written as "0". Otherwise the record gets
            // milestone and count joined, whereas the analytics below get only the plain
            // checkpoint number.
            var from = SaveLoadLocalDataSystem.CheckPointChapterData.GetDataCheckPoint(checkPoint);
            record.Add("checkpoint", from is null ? "0" : Reached(from)).Add("previous_equipments", "").Add("previous_equipments_stats", "");
        }
        record.SendAlone();
        ABTestManager.SendEvent("stage_start", new() { ["stage_id"] = stageData.stageID, ["stage_name"] = stageData.name ?? "" });

        // The analytics hear what the gunner is without his gear.
        var bare = GameDataManager.character?.baseStats ?? new BaseStats();
        // Joins id and level, so an item 1201 at level 4 becomes 1201_4. An item that is not found
        // ends in _0.
        string Item(string? item) => $"{item}_{Level(item)}";
        // The event is flat, so the base stats are spread over one parameter each, and the buff
        // objects, which the record holds as JSON, go in as JSON text.
        var analytics = AnalyticsTracking.Begin("client_enter_game")
            .Add("stage", stageData.stageID)
            .Add("stage_type", stageData.stageType.ToString())
            .Add("game_type", GameType)
            .Add("game_session_id", Session)
            .Add("buffs", Json.Write(buffs))
            .Add("debuffs", Json.Write(debuffs))
            .Add("armor", bare.armor)
            .Add("attack", bare.attack)
            .Add("crit_damage", bare.critDamage)
            .Add("crit_rate", bare.critRate)
            .Add("hp", bare.hp)
            .Add("item_loot_range", bare.itemLootRange)
            .Add("movement_speed", bare.movementSpeed)
            .Add("projectile_size_bonus", bare.projectileSizeBonus)
            .Add("projectile_speed_bonus", bare.projectileSpeedBonus)
            .Add("restoration", bare.restoration)
            .Add("skill_cooldown_reduction", bare.skillCooldownReduction)
            .Add("skill_damage_bonus", bare.skillDamageBonus)
            .Add("armor_e", Item(worn.equipedArmor))
            .Add("gloves", Item(worn.equipedGloves))
            .Add("belt", Item(worn.equipedBelt))
            .Add("necklace", Item(worn.equipedNecklace))
            .Add("shoes", Item(worn.equipedShoes))
            .Add("weapon", Item(worn.equipedWeapon));
        if (hasCheckpoints)
        {
            analytics.Add("checkpoint", (int)checkPoint).Add("previous_equipments", "").Add("previous_equipments_stats", "");
        }
        analytics.Send();
    }

    /// <summary>
    /// Milestone number 2 reached for the third time gives 2_3.
    /// </summary>
    static string Reached(CheckPoint checkPoint) => $"{(int)checkPoint.milestone}_{checkPoint.timesReached}";

    public static void Track_Client_Reach_Checkpoint(Stage dataStage, CheckPoint checkpoint)
    {
        const string Name = "client_reach_checkpoint";
        // Both events share these columns, which come from the stage handed in and not from
        // SelectedMap.
        TrackedEvent AddStage(TrackedEvent record) => record
            .Add("stage", dataStage.stageID)
            .Add("stage_type", dataStage.stageType.ToString())
            .Add("game_session_id", Session)
            .Add("game_type", dataStage.stageType.ToString());
        // Starts from TrackedEvent.Begin directly, so AddCommonColumn is not run for this record
        // and no user properties are pushed by it.
        AddStage(TrackedEvent.Begin(Name)).Add("buffs", "").Add("debuffs", "").Add("checkpoint", Reached(checkpoint)).SendAlone();
        AddStage(AnalyticsTracking.Begin(Name)).Add("checkpoint", Reached(checkpoint)).Send();
    }

    public static void Track_Client_LevelUp_InGame(List<SkillData> skillSelecteds)
    {
        const string Name = "client_level_up_ingame";
        // The new context id has to be stored on the tracker for later reports, so without an
        // instance nothing is sent at all.
        if (Instance is not { } tracker)
        {
            return;
        }
        // All the experience of this run, not only what the bar shows.
        int level = GameLevel;
        // Each table entry is the experience one level cost, so the levels already passed are
        // summed and the current bar is added. With costs 10, 20, 30 and level 3, two entries
        // count: 30 plus what the bar shows. For an empty table the clamp lifts -1 to 0 and only
        // the bar remains.
        var table = Loadout.CharacterSelection?.listExpLevelup ?? [];
        int passed = Math.Clamp(level > table.Count ? table.Count - 1 : level - 1, 0, table.Count);
        int exp = GameExp + table.Take(passed).Sum();
        // Must be set before either event is built, as both carry it. It stays until the next
        // level-up replaces it, and AddLevelUp reads it from here.
        tracker.contextIDLevelUp = NewContext();
        BeginBattle(Name, skillSelecteds, asText: false, exp: exp).Add("context_id", tracker.contextIDLevelUp).SendAlone();
        var analytics = AddMoment(AnalyticsTracking.Begin(Name), exp: exp).Add("wave_id", RunFacts.Now.Wave);
        AddSkillParameters(analytics, skillSelecteds).Add("context_id", tracker.contextIDLevelUp).Send();
    }

    /// <param name="listRnd">What was offered.</param>
    public static void Track_Client_Upgrade_Skill(List<SkillData> skillSelecteds, List<SkillData> listRnd, int idSkill)
    {
        const string Name = "client_upgrade_skill";
        // Worked out once from the offer and used in both events, for the recommended id as well
        // as for the comparison with idSkill.
        int recommended = Recommended(listRnd);
        var chosen = RunFacts.Now.AllSkills.Find(s => s.id == idSkill);
        // Reports one less than the level the skill has now, so a skill standing at level 3 gives
        // 2. A skill that is not found gives 0 and a null type.
        int level = chosen is null ? 0 : chosen.currentLevel - 1;
        // Counts places from 1 and takes the last match. For the offer 1201, 1100, 1100 and the
        // choice 1100 the result is 3. An id that was not offered gives -1 + 1 = 0.
        int selected = 1 + listRnd.FindLastIndex(s => s.id == idSkill);
        int gold = GoldOfReward * listRnd.Count(s => s.id == GoldReward);
        // An empty offer is what marks a lucky train, and for the same reason AddLevelUp leaves
        // out the context_id.
        string isLuckyTrain = listRnd.Count == 0 ? "true" : "false";
        var record = BeginBattle(Name, skillSelecteds, asText: true, withTime: false)
            .AddObject("options", o =>
            {
                for (int i = 0; i < listRnd.Count; i++)
                {
                    // The id is the key, so a repeated skill is written only at its first place,
                    // yet with the index of its last. The offer 1201, 1100, 1100 becomes 1201: 0
                    // and 1100: 2. These indexes start at 0, unlike selected_option.
                    if (listRnd.FindIndex(s => s.id == listRnd[i].id) == i)
                    {
                        o.Add(listRnd[i].id.ToString(), listRnd.FindLastIndex(s => s.id == listRnd[i].id));
                    }
                }
                o.Add("recommend_skill", recommended);
            })
            .Add("selected_option", selected)
            .Add("earn_gold", gold)
            .Add("is_lucky_train", isLuckyTrain)
            .Add("is_recommended", recommended == idSkill)
            .Add("type", chosen?.name)
            .Add("option_level", level);
        AddLevelUp(record, listRnd).SendAlone();

        var analytics = AddSkillLists(AddMoment(AnalyticsTracking.Begin(Name), withTime: false), skillSelecteds).Add("type", chosen?.name);
        for (int i = 0; i < listRnd.Count; i++)
        {
            // Here the place is the key, so repeated skills all stay: the same offer gives
            // options_0, options_1 and options_2.
            analytics.Add($"options_{i}", listRnd[i].id);
        }
        analytics.Add("selected_option", selected)
            .Add("option_level", level)
            .Add("earn_gold", gold)
            .Add("is_lucky_train", isLuckyTrain)
            .Add("is_recommended", recommended == idSkill ? "True" : "False")
            .Add("recommend_skill", recommended);
        AddLevelUp(analytics, listRnd).Send();
    }

    /// <summary>The offered skill that the first stage's script wants most, or 0.</summary>
    static int Recommended(List<SkillData> offered)
    {
        // Outside the Moonlit segment, or without priority data, there is no order, the inner loop
        // has no rows and the result is 0.
        var order = Segment.IsMoonlit ? GameDataManager.Instance.OrNone()?.skillPriority?.data : null;
        // The lowest priority number wins. The start value 999 is also a limit, since a row with
        // 999 or more is never chosen. The comparison is strict, so on a tie the skill found first
        // stays.
        int best = 999, recommended = 0;
        foreach (var skill in offered)
        {
            foreach (var row in order ?? [])
            {
                if (row.skill == skill.id && row.priority < best)
                {
                    (best, recommended) = (row.priority, skill.id);
                }
            }
        }
        return recommended;
    }

    /// <param name="type">"reroll_free" or "reroll_ads".</param>
    public static void Track_Client_Refresh_Skill(string type, string cause_type, List<SkillData> previousSkills, List<SkillData> changedSkills)
    {
        const string Name = "client_refresh_skill";
        // Keys are the places in the offer, not the skill ids, so a skill offered twice cannot
        // clash in ToDictionary. A missing name becomes an empty string.
        static Dictionary<int, string> Names(List<SkillData> skills) => skills.Index().ToDictionary(skill => skill.Index, skill => skill.Item.name ?? "");
        var (options, changed) = (Names(previousSkills), Names(changedSkills));
        var record = BeginBattle(Name, OwnedSkills, asText: false)
            .AddRecord("options", options)
            .AddRecord("changed_options", changed)
            .Add("cause_type", cause_type)
            .Add("type", "")
            .Add("option_level", 0);
        AddLevelUp(record, previousSkills).SendAlone();

        // The kind of reroll goes only into this event. The record sends an empty type in its
        // place.
        var analytics = AddSkillLists(AddMoment(AnalyticsTracking.Begin(Name).Add("type", type)), OwnedSkills)
            .Add("options", Json.Write(options))
            .Add("changed_options", Json.Write(changed))
            .Add("cause_type", cause_type);
        AddLevelUp(analytics, previousSkills).Send();
    }

    /// <summary>First when it appears, then when it is collected.</summary>
    public static void Track_Client_Get_Ingame_Item(CrateType pickup, ref string contextID)
    {
        // Leaves the caller's id untouched, so that a later call with a tracker still counts as
        // the first one.
        if (Instance is null)
        {
            return;
        }
        // The caller's variable holds the state: empty means the item has just appeared, and the
        // id written into it makes the next call report "Use" with the same context. The caller
        // must therefore start with an empty string, not null, and keep one variable for each
        // item.
        bool isNew = contextID.Length == 0;
        if (isNew)
        {
            contextID = NewContext();
        }
        double gold = 0;
        if (pickup is CrateType.Coin or CrateType.PileCoin or CrateType.BagCoin)
        {
            // Sums the values of all reward entries of this coin type, so two entries of 5 and 10
            // give 15. Other pickups report 0.
            foreach (var reward in GameDataManager.rewardInGame?.listCrateReward ?? [])
            {
                gold += reward.crateType == pickup ? reward.value : 0;
            }
        }
        TrackItem(isNew ? "Spawn" : "Use", pickup.ToString(), gold, contextID, skillsAsText: true);
    }

    /// <summary>
    /// Makes a fresh id for each call and does not hand it back, so no later "Use" can be joined to
    /// this report.
    /// </summary>
    public static void Track_Client_Get_Ingame_Item(string typeItem, float earnAmount) => TrackItem("Spawn", typeItem, earnAmount, NewContext(), skillsAsText: false);

    static void TrackItem(string type, string item, double gold, string context, bool skillsAsText)
    {
        const string Name = "client_get_ingame_item";
        // Shared by both events. The "Spawn" or "Use" stays outside, because the record calls it
        // type and the analytics type_use.
        TrackedEvent AddItem(TrackedEvent record) => record.Add("item_type", item).Add("earn_gold", gold).Add("context_id", context);
        AddItem(BeginBattle(Name, OwnedSkills, skillsAsText).Add("type", type)).SendAlone();
        AddItem(AddSkillParameters(AddMoment(AnalyticsTracking.Begin(Name)), OwnedSkills).Add("type_use", type)).Send();
    }

    /// <param name="typeEnemy">"elite" or "boss".</param>
    public static void Track_Client_Kill_Enemies(string typeEnemy)
    {
        const string Name = "client_kill_enemies";
        BeginBattle(Name, OwnedSkills, asText: true).Add("type", typeEnemy).SendAlone();
        AddSkillParameters(AddMoment(AnalyticsTracking.Begin(Name), expName: "EXP"), OwnedSkills).Add("type", typeEnemy).Send();
    }

    public static void Track_Client_Save_Stage_Process(List<SkillData> skillSelecteds)
    {
        const string Name = "client_save_stage_process";
        // Used in place of AddMoment: it sends the stage both as id and as number, and leaves out
        // the game type.
        static TrackedEvent AddProgress(TrackedEvent record) => record
            .Add("stage_id", StageId)
            .Add("stage", StageId - BeforeFirstStage)
            .Add("game_session_id", Session)
            .Add("session_time", SessionTime)
            .Add("game_exp", GameExp)
            .Add("hp", HitPoints)
            .Add("game_level", GameLevel - 1);
        AddSkills(AddProgress(Begin(Name)), skillSelecteds, asText: true).SendAlone();
        AddSkillParameters(AddProgress(AnalyticsTracking.Begin(Name)), skillSelecteds).Send();
    }

    /// <param name="type">"video_ad", "gem", "live" or "super_monthly_card".</param>
    public static void Track_Client_Respawn(string type, int spent_gem, int spent_live) =>
        Begin("client_respawn")
            .Add("stage_id", StageId)
            .Add("stage", StageId - BeforeFirstStage)
            .Add("game_session_id", Session)
            .Add("type", type)
            .Add("spent_gem", spent_gem)
            .Add("spent_live", spent_live)
            .Send();
}
