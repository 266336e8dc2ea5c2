/*
 * Carries the server's feature switches for a player's test group: an envelope holds an error code
 * and a settings object with one segment string and a row of bools. The classes hold data alone
 * and check nothing. No field has a serializer attribute, so its exact spelling, mixed case
 * included, is the key for whatever maps it by name, and a switch that nobody sets stays false.
 */
namespace AshBastion.Contract;

public sealed class GameSegmentResponse
{
    public int error_code;
    public GameSegmentABTestSetting data;
}

/// <summary>What the server switches on for the player's test group.</summary>
public sealed class GameSegmentABTestSetting
{
    public string ab_test_segment;
    public bool NormalChest2Ads;
    public bool NormalChest5Ads;
    public bool RareChest1Day;
    public bool RareChest2Day;
    public bool Gold2Ads;
    public bool Gold5Ads;
    public bool Revive5Time;
    public bool Revive2Time;
    public bool ReviveMonthlyCard;
    public bool ReRollPerBattle;
    public bool ReRollPerLevel;
    public bool ReRollNoLimit;
    public bool X2Reward;
    public bool XRandomReward;
    public bool X2GoldChest;
    public bool BlueRevolver;
    public bool PurpleGauntlet;
    public bool GoldPopup;
    public bool nineMinutes;
    public bool KickStart299;
    public bool KickStart499;
    public bool KickStartShop;
    public bool packages_rework;
    public bool new_packages;
    public bool newbie_starter_price_up;
    public bool gems_pack_bonus_up;
    public bool MonthlyCardRework;
    public bool first_time_reward_redesign;
    public bool starterPackChap1;
    public bool make_gif_video;
    public bool forced_lose_chap1;
    public bool endless_goodies;
    public bool live_ops_3;
    public bool CheckPointChapter;
    public bool NoRequirementEvo;
    /// <summary>
    /// With this on, a skill's main stage is taken from SkillData.opensInSteps, where -1 is never.
    /// </summary>
    public bool LimitPoolSkill;
    public bool applySegment1002;
    public bool claim_all;
    public bool DiscountRework;
    public bool CouponShop;
    public bool StarterNewbieUpSale;
    public bool PiggyBankRework;
    public bool EndlessRework;
    public bool GoldPopupUpgrade;
    public bool nineMinutes2;
    public bool totalPriceRework;
    public bool packageExpireFaster;
    public bool rebalance1311;
    public bool forceSkill2;
    /// <summary>
    /// With this on, SkillData.opensSlowly and afterBattles decide, so battles count beside the
    /// stage.
    /// </summary>
    public bool limitPoolSkill2;
    public bool newEventUnlock;
}
