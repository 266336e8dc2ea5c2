/*
 * Builds the requests that start, end and reward runs in four modes: main stage, daily challenge,
 * trials and gold mine. The methods are thin: they pick a path, put their arguments into a JSON
 * body and hand both to Get, Post or PostText, and the reply comes back through the callback. The
 * main stage and daily challenge reports are filled in two steps, their own fields first and then
 * AddRun for what they share, before they are posted. End reports go with mustArrive, starts and
 * claims without it.
 */
using System.Text.Json.Nodes;

namespace AshBastion.Game;

// Starting and ending runs of all modes.
public sealed partial class Protocol_Set
{
    // ---- main stages ----

    public static void Protocol_PlayMainStage_Request(Action<UserEnergyDataResponse> success) => Post(Api.PlayMainStage, null, success);

    /// <param name="data">1 for a victory.</param>
    /// <param name="timeEmbral">Seconds; 900 for every victory.</param>
    /// <param name="pickUp">Bombs, magnets, hearts.</param>
    /// <param name="success">None when the player has just left.</param>
    public static void Protocol_EndMainStage_Request(int data, float timeEmbral, int enemyDeath, int eliteDeath, List<int> pickUp, int gold, string session, Action<EndGamePlayDataResponse>? success)
    {
        var run = RunFacts.Now;
        // pickUp is read by position, bombs, magnets, hearts, so a list with fewer than three
        // entries throws here and nothing is sent.
        var body = new JsonObject
        {
            ["bomb"] = pickUp[0],
            ["magnet"] = pickUp[1],
            ["heart"] = pickUp[2],
            ["status"] = data,
            ["time"] = WholeSeconds(timeEmbral),
            ["enemy"] = enemyDeath,
            ["elite"] = eliteDeath,
            ["boss"] = run.BossesKilled,
            ["gold"] = gold,
            ["random_designs"] = run.Designs,
            ["random_equipments"] = run.Equipments,
        };
        AddRun(body, session);
        if (GameDataManager.GameSegmentSetting.CheckPointChapter && run.IsRunning)
        {
            // Both checkpoints go as the numbers of their values, and only for a run that is still
            // going. Without a living GameDataManager the previous one is 0.
            body["previous_checkpoint"] = (int)(GameDataManager.Instance.OrNone()?.checkPoint ?? 0);
            body["checkpoint"] = (int)run.StartedFrom;
        }
        // With mustArrive, SendOrKeep writes the report to the save, and it is repeated until a
        // status below 500 comes. A null success therefore loses only the callback, not the
        // report.
        Post(Api.EndMainStage, body, success, mustArrive: true);
    }

    /// <summary>Claims the multiplied reward of the last run.</summary>
    public static void Protocol_PostEndMainStageBonus_Request(BonusReward bonusReward, Action<EndGamePlayDataResponse> success, Action? failCallback) =>
        PostText(Api.EndMainStageBonus, Json.Write(bonusReward), Token, success, failCallback);

    /// <param name="resourceType">"Gem", "ReviveToken" or "Ads".</param>
    public static void Protocol_Revival_Request(string resourceType, int priceValue, Action<DataReviveResponse> success, Action? failCallback) =>
        Post(Api.Revive, new JsonObject { ["price_type"] = resourceType, ["price_value"] = priceValue }, success, failCallback);

    /// <summary>Tells the server which wave has begun.</summary>
    public static void FinishWave(int currentWave) =>
        Post<JsonNode>(Api.FinishWave, new JsonObject
        {
            ["game_session_id"] = GameDataManager.userEnergyData?.gameSessionID ?? "",
            ["wave"] = currentWave,
            ["chapter"] = SelectedMap.Stage?.stageID ?? 0,
        }, null);

    /// <summary>
    /// Uses the same path as the claim below; the verb alone separates looking from claiming.
    /// </summary>
    public static void Protocol_GetDataRewardStage_Request(Action<RewardStageDataRespond> success) => Get(Api.RewardStage, success);

    /// <summary>Claims the chests of the stages.</summary>
    public static void Protocol_GetRewardStage_Request(Action<GetRewardStageDataRespond> success) => Post(Api.RewardStage, null, success, loading: true);

    // ---- daily challenge ----

    public static void Protocol_GetDailyChallengeData_Request(Action<DailyChallengeResponse> success, Action? failCallback) => Get(Api.DailyChallenge, success, failCallback);

    /// <summary>
    /// The milestone is part of the body, and IdFor compares bodies: after a lost answer, claiming
    /// milestone 2 again soon reuses its id, while milestone 3 gets a new one.
    /// </summary>
    public static void Protocol_ClaimDailyChallenge_Request(int milestoneID, Action<MileStoneChestRewardResponse> success) =>
        Post(Api.ClaimDailyChallenge, new JsonObject { ["milestone"] = milestoneID }, success);

    public static void Protocol_PlayDailyChallenge_Request(Action<UserEnergyDataResponse> success) => Post(Api.PlayDailyChallenge, null, success);

    public static void Protocol_BuyGemDailyChallenge_Request(Action<UserEnergyDataResponse> success) => Post(Api.PlayDailyChallengeWithGem, null, success);

    public static void Protocol_EndDailyChallenge_Request(int data, float timeEmbral, int enemyDeath, int gold, string session, Action<EndGamePlayDataResponse>? success)
    {
        var run = RunFacts.Now;
        // WholeSeconds rounds halves to the even number: 90.5 becomes 90, 91.5 becomes 92.
        var body = new JsonObject
        {
            ["status"] = data,
            ["time"] = WholeSeconds(timeEmbral),
            ["enemy"] = enemyDeath,
            ["boss"] = run.BossesKilled,
            ["gold"] = gold,
            ["random_designs"] = run.Designs,
            ["random_equipments"] = run.Equipments,
            ["random_gadgets"] = run.Gadgets,
        };
        AddRun(body, session);
        Post(Api.EndDailyChallenge, body, success, mustArrive: true);
    }

    // ---- trials ----

    public static void Protocol_GetTrials_Request(Action<TrialsDataResponse> success, Action? fail) => Get(Api.Trials, success, fail);

    public static void Protocol_EndTrials_Request(TrialsRequestData trialsRequest, int status, Action<TrialsDataResponse>? success)
    {
        // Written into the caller's own object, which keeps this status afterwards.
        trialsRequest.status = status;
        // Turned into text at once, so later changes to trialsRequest do not reach a report that
        // is sent again.
        PostText(Api.EndTrials, Json.Write(trialsRequest), Token, success, mustArrive: true);
    }

    public static void Protocol_ClaimTrials_Request(TrialsRequestData trialsRequest, Action<TrialsDataResponse> success) => PostText(Api.TrialsReward, Json.Write(trialsRequest), Token, success);

    // ---- gold mine ----

    public static void Protocol_GoldMine_Request(Action<GoldMineDataResponse> success) => Get(Api.GoldMine, success);

    public static void Protocol_PlayGoldMine_Request(Action<GoldMineDataResponse> success) => Post(Api.PlayGoldMine, null, success);

    /// <summary>
    /// The session comes from the save, not from an argument, so mineRun must still hold this run's
    /// session when this is called.
    /// </summary>
    public static void Protocol_EndGoldMine_Request(int status, int rewardGold, Action<GoldMineDataResponse>? success) =>
        Post(Api.EndGoldMine, new JsonObject { ["status"] = status, ["gold"] = rewardGold, ["game_session_id"] = SaveSystem.data.mineRun }, success, mustArrive: true);

    // ---- what both reports tell about the run ----

    static long WholeSeconds(float time) => (long)MathF.Round(time);

    /// <summary>
    /// Adds the shared fields to body in place. Call it once for each report, because it also moves
    /// the time mark that the next total_spt is measured from.
    /// </summary>
    static void AddRun(JsonObject body, string session)
    {
        long now = Clock.UtcNow().ToUnixTimeMilliseconds(), previous = GameDataManager.timeRequest;
        GameDataManager.timeRequest = now;
        var run = RunFacts.Now;
        var owned = run.Skills;
        var worn = GameDataManager.LoginData.equipmentDataResponse.equipedData;
        var items = GameDataManager.LoginData.equipmentDataResponse.equipmentDatas;

        // Milliseconds since the previous mark: from 1,000,000 to 1,090,000 gives 90,000. With a
        // clock put back to 990,000 it gives 0, and the next report counts from there.
        body["total_spt"] = Math.Max(0, now - previous);     // the clock may have been put back
        body["stage"] = SelectedMap.Stage?.stageID ?? 0;
        body["game_session_id"] = session;
        // Sent as the enum member's name, so renaming a member of MapType changes what the server
        // receives.
        body["stage_type"] = (SelectedMap.Stage?.stageType ?? MapType.open).ToString();
        body["game_level"] = run.Level;
        body["hp"] = (long)run.HitPoints;
        // The pattern takes both types into one list. A skill that is neither of these nor Passive
        // appears in no list.
        body["active_skill"] = Levels(owned.Where(s => s.powerupType is PowerupType.Active or PowerupType.Evo));
        body["passive_skill"] = Levels(owned.Where(s => s.powerupType == PowerupType.Passive));
        var slots = new (string Name, string? Item)[]
        {
            ("weapon", worn.equipedWeapon),
            ("necklace", worn.equipedNecklace),
            ("gloves", worn.equipedGloves),
            ("armor", worn.equipedArmor),
            ("belt", worn.equipedBelt),
            ("shoes", worn.equipedShoes),
        };
        // All six slots are always sent; an empty one has an empty text here and, when no item
        // matches, level 0 below.
        body["equipments"] = new JsonObject(slots.Select(slot => KeyValuePair.Create(slot.Name, (JsonNode?)(slot.Item ?? ""))));
        body["equipments_stats"] = new JsonObject(slots.Select(slot => KeyValuePair.Create(slot.Name, (JsonNode?)(items.Find(item => item.dataId == slot.Item)?.currentLevel ?? 0))));
        body["weapon_stat"] = worn.equipedWeapon ?? "";
        body["monster_drop"] = run.EquipmentsByTalent;
    }

    static JsonObject Levels(IEnumerable<SkillData> skills)
    {
        var levels = new JsonObject();
        foreach (var skill in skills)
        {
            // Assigning by key lets a repeated id overwrite the earlier level, where Add would
            // throw. Id 7 at level 3 becomes "7": 3, and no skills give an empty object.
            levels[skill.id.ToString()] = skill.currentLevel;
        }
        return levels;
    }
}
