/*
 * Gives PlayerDataPrefs static properties that read and write integers in Preferences under fixed
 * keys, with no copy held here. A changed key string would no longer find the value stored under
 * the old one.
 */
namespace AshBastion.Game;

/// <summary>Unix time until which the shop's free video pack cools down.</summary>
public static class DailyShopRewardVideo { public static readonly string KEY = "CURRENT_TIME"; }

public static partial class PlayerDataPrefsExtras
{
    extension(PlayerDataPrefs)
    {
        public static int IndexUnlockNewSkill { get => Preferences.GetInt("Unlock_new_skill_index"); set => Preferences.SetInt("Unlock_new_skill_index", value); }

        // The key differs from the property's name: the value lies under NewSkillUnlocked_1.
        public static int NewSkill_1 { get => Preferences.GetInt("NewSkillUnlocked_1"); set => Preferences.SetInt("NewSkillUnlocked_1", value); }

        public static int NewSkill_2 { get => Preferences.GetInt("NewSkillUnlocked_2"); set => Preferences.SetInt("NewSkillUnlocked_2", value); }

        public static int DisplayedStarterPack { get => Preferences.GetInt("DisplayedStarterPack"); set => Preferences.SetInt("DisplayedStarterPack", value); }
    }
}
