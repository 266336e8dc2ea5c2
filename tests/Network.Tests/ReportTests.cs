using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class ReportTests : OnlineTest
{
    static readonly SkillData gun = Skill(11, "Gun", PowerupType.Active, 3), boots = Skill(21, "Boots", PowerupType.Passive, 2), gold = Skill(1100, "Gold", PowerupType.RewardSkill, 1);
    static readonly List<SkillData> owned = [gun, boots, gold, Skill(12, "Storm", PowerupType.Evo, 1)];

    static SkillData Skill(int id, string name, PowerupType type, int level) => new ActiveSkill { id = id, name = name, powerupType = type, currentLevel = level };

    sealed class Battle : RunFacts
    {
        public override bool IsRunning => true;
        public override int Level => 3;
        public override float Experience => 5.9f;
        public override float HitPoints => 80.5f;
        public override float Time => 61.7f;
        public override int Wave => 4;
        public override List<SkillData> Skills => owned;
        public override List<SkillData> AllSkills => owned;
    }

    /// <summary>Names, order and types, as the server has stored them.</summary>
    [Fact]
    public async Task TheAnalyticsGetParametersOfTheirOwn()
    {
        await StartServer();
        await MakePlayer();
        StartGame();
        Play(1);        // the lobby chooses its own stage
        var tracker = PellowTracking.Instance!;
        var stage = SelectedMap.Stage = GameDataManager.stages!.listStages.Find(stage => stage.stageID == 1000003)!;
        var gear = GameDataManager.LoginData.equipmentDataResponse;
        (gear.equipedData, gear.equipmentDatas) = (new() { equipedArmor = "i7" }, [new() { dataId = "i7", currentLevel = 9 }]);
        Loadout.CharacterSelection = GameDataManager.character!.baseStats = new() { attack = 20, hp = 200, critRate = 5, itemLootRange = 1.5f, listExpLevelup = [10, 20, 30] };
        GameDataManager.dailyChallengeData = new() { buff_debuff = [new() { id = 1, name = "Up", description = "u" }, new() { id = 2, name = "Down", description = "d" }] };
        GameDataManager.GameSegmentSetting.CheckPointChapter = true;
        GameDataManager.Instance!.playMode = PlayMode.DailyChallenge;
        (RunFacts.Now, tracker.game_session_id, tracker.nameCountry) = (new Battle(), "s", "Here");

        const string Where = "stage:1000003,game_type:'DailyChallenge',game_session_id:'s',game_level:2", Now = Where + ",session_time:61,game_exp:5,hp:80";
        const string Each = "active_01:'11_3',active_11:'12_1',passive_01:'21_2'", Lists = "active:'11_3;12_1;',passive:'21_2;'", Context = "context_id:'*'";
        string pickup = "";
        (string Name, Action Report, string Parameters)[] cases =
        [
            ("client_enter_game", () => PellowTracking.Track_Client_Enter_Game(stage, new BaseStats { attack = 999 }),
                $"stage:1000003,stage_type:'{stage.stageType}',game_type:'DailyChallenge',game_session_id:'s',"
                + """buffs:'{"name":"Up","id":1,"description":"u"}',debuffs:'{"id":2,"name":"Down","description":"d"}',"""
                + "armor:0,attack:20,crit_damage:0,crit_rate:5,hp:200,item_loot_range:1.5,movement_speed:0,projectile_size_bonus:0,projectile_speed_bonus:0,restoration:0,"
                + "skill_cooldown_reduction:0,skill_damage_bonus:0,armor_e:'i7_9',gloves:'_0',belt:'_0',necklace:'_0',shoes:'_0',weapon:'_0',"
                + "checkpoint:0,previous_equipments:'',previous_equipments_stats:''"),
            ("client_reach_checkpoint", () => PellowTracking.Track_Client_Reach_Checkpoint(stage, new() { milestone = MilestoneCheckPoint.FIVE_MIN, timesReached = 2 }),
                $"stage:1000003,stage_type:'{stage.stageType}',game_session_id:'s',game_type:'{stage.stageType}',checkpoint:'300_2'"),
            ("client_level_up_ingame", () => PellowTracking.Track_Client_LevelUp_InGame(owned), $"{Where},session_time:61,game_exp:35,hp:80,wave_id:4,{Each},{Context}"),
            ("client_upgrade_skill", () => PellowTracking.Track_Client_Upgrade_Skill(owned, [gold, gun, gold], gun.id),
                $"{Where},game_exp:5,hp:80,{Lists},type:'Gun',options_0:1100,options_1:11,options_2:1100,selected_option:2,option_level:2,earn_gold:100,"
                + $"is_lucky_train:'false',is_recommended:'False',recommend_skill:0,{Context}"),
            ("client_upgrade_skill", () => PellowTracking.Track_Client_Upgrade_Skill([], [], 99),
                $"{Where},game_exp:5,hp:80,active:'',passive:'',type:'',selected_option:0,option_level:0,earn_gold:0,is_lucky_train:'true',is_recommended:'False',recommend_skill:0"),
            ("client_refresh_skill", () => PellowTracking.Track_Client_Refresh_Skill("reroll_ads", "video_ad", [gun, gold], [boots]),
                $$"""type:'reroll_ads',{{Now}},{{Lists}},options:'{"0":"Gun","1":"Gold"}',changed_options:'{"0":"Boots"}',cause_type:'video_ad',{{Context}}"""),
            ("client_get_ingame_item", () => PellowTracking.Track_Client_Get_Ingame_Item(CrateType.Coin, ref pickup), $"{Now},{Each},type_use:'Spawn',item_type:'Coin',earn_gold:20,{Context}"),
            ("client_get_ingame_item", () => PellowTracking.Track_Client_Get_Ingame_Item(CrateType.Coin, ref pickup), $"{Now},{Each},type_use:'Use',item_type:'Coin',earn_gold:20,{Context}"),
            ("client_get_ingame_item", () => PellowTracking.Track_Client_Get_Ingame_Item("GoldChest", 7.5f), $"{Now},{Each},type_use:'Spawn',item_type:'GoldChest',earn_gold:7.5,{Context}"),
            ("client_kill_enemies", () => PellowTracking.Track_Client_Kill_Enemies("boss"), $"{Where},session_time:61,EXP:5,hp:80,{Each},type:'boss'"),
            ("client_save_stage_process", () => PellowTracking.Track_Client_Save_Stage_Process(owned),
                $"stage_id:1000003,stage:4,game_session_id:'s',session_time:61,game_exp:5,hp:80,game_level:2,{Each}"),
            ("client_respawn", () => PellowTracking.Track_Client_Respawn("gem", 30, 0), "stage_id:1000003,stage:4,game_session_id:'s',type:'gem',spent_gem:30,spent_live:0"),
            ("client_video_ad", () => PellowTracking.Track_Client_VideoAd(null, "show", 0.25), "type_of_ad:'ashbastion',placement:' ',action:'show',country:'Here',ad_revenue:0.25"),
            ("client_trigger_iam", () => PellowTracking.Track_Client_Trigger_Iam(3000216), $"iam_id:3000216,{Context}"),
        ];
        foreach (var (name, report, parameters) in cases)
        {
            var before = Stored(name);
            report();
            tracker.StartToPutRecordList();
            Wait(name, () => Stored(name).Count >= before.Count + 2);
            // One is the tracker's own record.
            var told = Assert.Single(Stored(name), record => record.ContainsKey("service") && !before.Exists(old => JsonNode.DeepEquals(old, record)));
            Assert.Equal(parameters, string.Join(',', told.SkipWhile(member => member.Key != "sent").Skip(1).Select(member => $"{member.Key}:{Text(member.Key, member.Value!)}")));
        }

        // A context holds the time.
        static string Text(string name, JsonNode value) => value is JsonValue plain && plain.TryGetValue(out string? text)
            ? name == "context_id" && text.Contains(GameDataManager.LoginData.playerID) ? "'*'" : $"'{text}'"
            : value.ToJsonString();
    }

    static List<JsonObject> Stored(string name)
    {
        using var store = new SqliteConnection($"Data Source={DataFolder.File("server/server.db")};Pooling=False");
        store.Open();
        using var read = store.CreateCommand();
        read.CommandText = "SELECT json_group_array(json(record)) FROM tracking WHERE record ->> 'event_id' = $name";
        read.Parameters.AddWithValue("$name", name);
        return Json.Read<List<JsonObject>>((string)read.ExecuteScalar()!)!;
    }
}
