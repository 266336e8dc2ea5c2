using System.Text;

namespace AshBastion.Game;

// Reports of the battle. They ask its services, so they come only while one runs.
public sealed partial class PellowTracking
{
    const int GoldReward = 1100, GoldOfReward = 50;

    static int StageId => SelectedMap.Stage?.stageID ?? 0;
    static string GameType => (GameDataManager.Instance.OrNone()?.playMode ?? PlayMode.Normal).ToString();
    static string Session => Instance?.game_session_id ?? "";
    static int GameLevel => RunFacts.Now.IsRunning ? RunFacts.Now.Level : 1;
    static int GameExp => (int)RunFacts.Now.Experience;
    static int HitPoints => (int)RunFacts.Now.HitPoints;
    static int SessionTime => (int)RunFacts.Now.Time;
    static List<SkillData> OwnedSkills => RunFacts.Now.Skills;

    static bool IsActive(SkillData skill) => skill.powerupType is PowerupType.Active or PowerupType.Evo;

    static bool IsPassive(SkillData skill) => skill.powerupType == PowerupType.Passive;

    /// <summary>What most of these reports have in common.</summary>
    static TrackedEvent BeginBattle(string event_id, List<SkillData> skills, bool asText, bool withTime = true, int? exp = null)
    {
        var record = Begin(event_id).Add("stage", StageId).Add("game_type", GameType).Add("game_session_id", Session).Add("game_level", GameLevel - 1);
        if (withTime)
        {
            record.Add("session_time", SessionTime);
        }
        record.Add("game_exp", exp ?? GameExp).Add("hp", HitPoints);
        return AddSkills(record, skills, asText);
    }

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
                text.Append(text.Length > 1 ? "," : "").Append($"'{skill.id}':{skill.currentLevel}");
            }
        }
        return text.Append('}').ToString();
    }

    public static void Track_Client_Enter_Game(Stage? stageData, BaseStats statsPlayer)
    {
        if (stageData is null)
        {
            return;
        }
        const string Started = "DRX_StartStageCount";
        Preferences.SetInt(Started, Preferences.GetInt(Started) + 1);
        var gear = Player.equipmentDataResponse;
        var worn = gear?.equipedData ?? new EquipedData();
        var slots = gear?.gadgetSlots ?? new GadgetSlots();
        int Level(string? item) => gear?.equipmentDatas?.Find(e => e.dataId == item)?.currentLevel ?? 0;
        float Bonus(string? gadget) => gear?.gadgets?.Find(g => g._id == gadget)?.bonusAtk ?? 0;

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
                    .Add("defense_3", Bonus(slots.defense_3))));
        bool isDaily = GameDataManager.Instance.OrNone()?.playMode == PlayMode.DailyChallenge;
        var changes = isDaily && GameDataManager.dailyChallengeData?.buff_debuff is { Count: >= 2 } two ? two : null;
        record.AddObject("buffs", o => AddChange(o, changes?[0])).AddObject("debuffs", o => AddChange(o, changes?[1]));
        if (GameDataManager.GameSegmentSetting.CheckPointChapter)
        {
            var from = SaveLoadLocalDataSystem.CheckPointChapterData.GetDataCheckPoint(GameDataManager.Instance.OrNone()?.checkPoint ?? 0);
            record.Add("checkpoint", from is null ? "0" : Reached(from)).Add("previous_equipments", "").Add("previous_equipments_stats", "");
        }
        record.Send();
        ABTestManager.SendEvent("stage_start", new() { ["stage_id"] = stageData.stageID, ["stage_name"] = stageData.name ?? "" });

        static void AddChange(TrackedEvent o, DailyChallengeBuffData? change)
        {
            if (change is not null)
            {
                o.Add("name", change.name).Add("id", change.id).Add("description", change.description);
            }
        }
    }

    static string Reached(CheckPoint checkPoint) => $"{(int)checkPoint.milestone}_{checkPoint.timesReached}";

    public static void Track_Client_Reach_Checkpoint(Stage dataStage, CheckPoint checkpoint) =>
        TrackedEvent.Begin("client_reach_checkpoint").Own()
            .Add("stage", dataStage.stageID)
            .Add("stage_type", dataStage.stageType.ToString())
            .Add("game_session_id", Session)
            .Add("game_type", dataStage.stageType.ToString())
            .Add("buffs", "")
            .Add("debuffs", "")
            .Add("checkpoint", Reached(checkpoint))
            .Send();

    public static void Track_Client_LevelUp_InGame(List<SkillData> skillSelecteds)
    {
        if (Instance is not { } tracker)
        {
            return;
        }
        // All the experience of this run, not only what the bar shows.
        int level = GameLevel;
        var table = Loadout.CharacterSelection?.listExpLevelup ?? [];
        int passed = Math.Clamp(level > table.Count ? table.Count - 1 : level - 1, 0, table.Count);
        tracker.contextIDLevelUp = NewContext();
        BeginBattle("client_level_up_ingame", skillSelecteds, asText: false, exp: GameExp + table.Take(passed).Sum()).Add("context_id", tracker.contextIDLevelUp).Send();
    }

    /// <param name="listRnd">What was offered.</param>
    public static void Track_Client_Upgrade_Skill(List<SkillData> skillSelecteds, List<SkillData> listRnd, int idSkill)
    {
        int recommended = Recommended(listRnd);
        var chosen = RunFacts.Now.AllSkills.Find(s => s.id == idSkill);
        var record = BeginBattle("client_upgrade_skill", skillSelecteds, asText: true, withTime: false)
            .AddObject("options", o =>
            {
                for (int i = 0; i < listRnd.Count; i++)
                {
                    if (listRnd.FindIndex(s => s.id == listRnd[i].id) == i)
                    {
                        o.Add(listRnd[i].id.ToString(), listRnd.FindLastIndex(s => s.id == listRnd[i].id));
                    }
                }
                o.Add("recommend_skill", recommended);
            })
            .Add("selected_option", 1 + listRnd.FindLastIndex(s => s.id == idSkill))
            .Add("earn_gold", GoldOfReward * listRnd.Count(s => s.id == GoldReward))
            .Add("is_lucky_train", listRnd.Count == 0 ? "true" : "false")
            .Add("is_recommended", recommended == idSkill)
            .Add("type", chosen?.name)
            .Add("option_level", chosen is null ? 0 : chosen.currentLevel - 1);
        if (listRnd.Count > 0)
        {
            record.Add("context_id", Instance?.contextIDLevelUp);
        }
        record.Send();
    }

    /// <summary>The offered skill that the first stage's script wants most, or 0.</summary>
    static int Recommended(List<SkillData> offered)
    {
        var order = Segment.IsMoonlit ? GameDataManager.Instance.OrNone()?.skillPriority?.data : null;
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
        static void AddNames(TrackedEvent o, List<SkillData> skills)
        {
            for (int i = 0; i < skills.Count; i++)
            {
                o.Add(i.ToString(), skills[i].name);
            }
        }
        var record = BeginBattle("client_refresh_skill", OwnedSkills, asText: false)
            .AddObject("options", o => AddNames(o, previousSkills))
            .AddObject("changed_options", o => AddNames(o, changedSkills))
            .Add("cause_type", cause_type)
            .Add("type", "")
            .Add("option_level", 0);
        if (previousSkills.Count > 0)
        {
            record.Add("context_id", Instance?.contextIDLevelUp);
        }
        record.Send();
    }

    /// <summary>First when it appears, then when it is collected.</summary>
    public static void Track_Client_Get_Ingame_Item(CrateType pickup, ref string contextID)
    {
        if (Instance is null)
        {
            return;
        }
        bool isNew = contextID.Length == 0;
        if (isNew)
        {
            contextID = NewContext();
        }
        double gold = 0;
        if (pickup is CrateType.Coin or CrateType.PileCoin or CrateType.BagCoin)
        {
            foreach (var reward in GameDataManager.rewardInGame?.listCrateReward ?? [])
            {
                gold += reward.crateType == pickup ? reward.value : 0;
            }
        }
        BeginBattle("client_get_ingame_item", OwnedSkills, asText: true)
            .Add("type", isNew ? "Spawn" : "Use")
            .Add("item_type", pickup.ToString())
            .Add("earn_gold", gold)
            .Add("context_id", contextID)
            .Send();
    }

    public static void Track_Client_Get_Ingame_Item(string typeItem, float earnAmount) =>
        BeginBattle("client_get_ingame_item", OwnedSkills, asText: false)
            .Add("type", "Spawn")
            .Add("item_type", typeItem)
            .Add("earn_gold", earnAmount)
            .Add("context_id", NewContext())
            .Send();

    /// <param name="typeEnemy">"elite" or "boss".</param>
    public static void Track_Client_Kill_Enemies(string typeEnemy) => BeginBattle("client_kill_enemies", OwnedSkills, asText: true).Add("type", typeEnemy).Send();

    public static void Track_Client_Save_Stage_Process(List<SkillData> skillSelecteds)
    {
        var record = Begin("client_save_stage_process")
            .Add("stage_id", StageId)
            .Add("stage", StageId - BeforeFirstStage)
            .Add("game_session_id", Session)
            .Add("session_time", SessionTime)
            .Add("game_exp", GameExp)
            .Add("hp", HitPoints)
            .Add("game_level", GameLevel - 1);
        AddSkills(record, skillSelecteds, asText: true).Send();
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
