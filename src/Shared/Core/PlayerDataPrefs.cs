using System.Globalization;

namespace AshBastion.Game;

/// <summary>Flags that several screens share. They go when a new player begins; what belongs to the device is in <see cref="DeviceSettings"/>.</summary>
public static class PlayerDataPrefs
{
    /// <summary>Battles played.</summary>
    public static int PlayBattleCount { get => Preferences.GetInt("Play_battle_count"); set => Preferences.SetInt("Play_battle_count", value); }

    /// <summary>The pointer to the start button after the first new skill is still due. Stored upside down, so that it begins as true.</summary>
    public static bool FirstTimeShowUnlockSkill { get => !Flag("First_Time_Show_Unlock_Skill"); set => SetFlag("First_Time_Show_Unlock_Skill", !value); }

    public static bool CheckedCampaignAfterUnlockSMC { get => Flag("Checked_Campaign_After_Unlock_SMC"); set => SetFlag("Checked_Campaign_After_Unlock_SMC", value); }
    public static int currentEnergy { get => Preferences.GetInt("Current_Energy", 30); set => Preferences.SetInt("Current_Energy", value); }

    /// <summary>The last known account level.</summary>
    public static int levelPlayer { get => Preferences.GetInt("level_Player", 1); set => Preferences.SetInt("level_Player", value); }

    public static int FirstTimeLoadSound { get => Preferences.GetInt("FirstTimeLoadSound"); set => Preferences.SetInt("FirstTimeLoadSound", value); }
    public static int NumberForcedSkill { get => Preferences.GetInt("NumberForcedSkill"); set => Preferences.SetInt("NumberForcedSkill", value); }

    /// <summary>The piggy bank is due after the battle that has just ended.</summary>
    public static bool OpenPiggyBankEndGame { get => Flag("OpenPiggyBankEndGame"); set => SetFlag("OpenPiggyBankEndGame", value); }

    public static int NewSkillSegmentSetting { get => Preferences.GetInt("NewSkillSegmentSetting"); set => Preferences.SetInt("NewSkillSegmentSetting", value); }
    public static int VictoryShowPurple { get => Preferences.GetInt("VictoryShowPurple"); set => Preferences.SetInt("VictoryShowPurple", value); }
    public static int TrackFirstOpenEndless { get => Preferences.GetInt("TrackFirstOpenEndless"); set => Preferences.SetInt("TrackFirstOpenEndless", value); }
    public static bool ShowCouponPopup { get => Flag("ShowCouponPopup"); set => SetFlag("ShowCouponPopup", value); }

    /// <summary>The tutorial step reached last, and the version of the game in which that was.</summary>
    public static string CurrentStepTutorial { get => Preferences.GetString("CurrentStepTutorial"); set => Preferences.SetString("CurrentStepTutorial", value); }
    public static string CurrentVersion { get => Preferences.GetString("CurrentVersion"); set => Preferences.SetString("CurrentVersion", value); }

    // These two take turns between the two texts of a reminder.
    public static bool FullEnergy6H { get => Flag("FullEnergy6H"); set => SetFlag("FullEnergy6H", value); }
    public static bool ServerLaunchChallenge12AM { get => Flag("ServerLaunchChallenge12AM"); set => SetFlag("ServerLaunchChallenge12AM", value); }

    /// <summary>Which picture stands before a load: 0 the title, 1 the chapter and a tip.</summary>
    public static int BackgroundNumber { get => Preferences.GetInt("BackgroundNumber"); set => Preferences.SetInt("BackgroundNumber", value); }

    /// <summary>Battles begun on this device.</summary>
    public static int StagesStarted { get => Preferences.GetInt("DRX_StartStageCount"); set => Preferences.SetInt("DRX_StartStageCount", value); }

    /// <summary>The battle that opens a stage notes it here, the lobby announces it; -1 for none.</summary>
    public const string NewStage = "ShowUnlockNewStage";

    public static int NumberPlayGame { get => Preferences.GetInt("NumberPlayGame"); set => Preferences.SetInt("NumberPlayGame", value); }

    static bool Flag(string key) => Preferences.GetInt(key) == 1;

    static void SetFlag(string key, bool value) => Preferences.SetInt(key, value ? 1 : 0);
}

// Keys of flags: 1 once the popup was shown today.

public static class AnnouncementPref { public static readonly string KEY = "FIRST_OPEN_Announcement"; }
public static class FirstOpenRockie { public static readonly string KEY = "FIRST_OPEN_Rockie"; }
public static class FirstOpenLiveOps { public static readonly string KEY = "FIRST_OPEN_LiveOps"; }
public static class FirstOpenLiveOpsShop { public static readonly string KEY = "FIRST_OPEN_LiveOpsShop"; }
public static class DailyChallengePref { public static readonly string KEY = "FIRST_OPEN_DC"; }
public static class DailyRewardPref { public static readonly string KEY = "FIRST_OPEN_DR"; }

/// <summary>The hint of the fifth main stage comes once only.</summary>
public static class FirstOpen { public static readonly string FIRST_OPEN_STAGE5 = "FIRST_OPEN_STAGE5"; }

/// <summary>Makes the popups of the day due again when a new day has begun since its scene was last loaded.</summary>
public sealed class DailyResetPrefs : Component
{
    const string LastReset = "LastResetDate";       // ticks of a midnight, as text

    static readonly string[] Daily =
    [
        DailyChallengePref.KEY, DailyRewardPref.KEY, AnnouncementPref.KEY, FirstOpenLiveOpsShop.KEY, FirstOpenLiveOps.KEY,
        FirstOpenRockie.KEY, "First_Open_Buy_Super_Monthly_Card",
    ];

    /// <summary>By this computer's date. One that lies before the last was written by a wrong clock.</summary>
    public override void OnCreated()
    {
        string today = Clock.LocalNow.Date.Ticks.ToString(CultureInfo.InvariantCulture);
        if (Preferences.GetString(LastReset) != today)
        {
            ResetPrefs();
            Preferences.SetString(LastReset, today);
            Preferences.Save();
        }
    }

    static void ResetPrefs()
    {
        Log.Info("A new day: the daily popups are due again");
        foreach (string key in Daily)
        {
            Preferences.SetInt(key, 0);
        }
    }
}
