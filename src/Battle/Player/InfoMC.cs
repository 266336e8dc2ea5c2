namespace AshBastion.Game;

/// <summary>The player's figures on the pause screen.</summary>
public sealed class InfoMC : Component
{
    public Label? Atk, Hp, Speed, Armor, SkillCooldownReduction, ProjectileSpeedBonus, ProjectileSizeBonus, ItemLootRange, Exp, Gold;

    public void ShowInfoMC(PlayerController player)
    {
        var stats = player.stats;
        Show(Atk, Texts.Say($"Attack: {Whole(stats[StatType.BulletDamage].Modify(0))}"));
        Show(Hp, Texts.Say($"Health: {Whole(player.playerHealth.HP)}/{player.playerHealth.maxHP}"));
        Show(Speed, Texts.Say($"Speed: {Whole(stats[StatType.MoveSpeed].Modify(0) * 10)}"));
        Show(Armor, Texts.Say($"Armor: {player.armor + Whole(stats[StatType.Armor].talentTree)}"));
        Show(SkillCooldownReduction, Texts.Say($"Reload: {Percent(StatType.ReloadRate)}"));
        Show(ProjectileSpeedBonus, Texts.Say($"Shot speed: {Percent(StatType.ProjectileSpeed)}"));
        Show(ProjectileSizeBonus, Texts.Say($"Shot size: {Percent(StatType.ProjectileSize)}"));
        Show(Exp, Texts.Say($"Exp: {Share(player.playerXP.xpMultiplier)}"));
        Show(Gold, Texts.Say($"Gold: {Share(player.playerGold.goldMultiplier)}"));

        static int Whole(float value) => (int)MathF.Round(value);

        string Percent(StatType type) => Share(stats[type]);

        static string Share(StatMod stat) => Whole((stat.ModifyMultiplier(1) - 1) * 100) + "%";

        static void Show(Label? label, string text)
        {
            if (label.Alive())
            {
                label.Text = text;
            }
        }
    }
}
