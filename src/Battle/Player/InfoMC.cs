namespace AshBastion.Game;

/// <summary>The player's figures on the pause screen.</summary>
public sealed class InfoMC : Component
{
    public Label? Atk, Hp, Speed, Armor, SkillCooldownReduction, ProjectileSpeedBonus, ProjectileSizeBonus, ItemLootRange, Exp, Gold;

    public void ShowInfoMC(PlayerController player)
    {
        var stats = player.stats;
        Show(Atk, $"Atk: {stats[StatType.BulletDamage].baseValue}");
        Show(Hp, $"Hp: {player.playerHealth.HP}/{player.playerHealth.maxHP}");
        Show(Speed, $"Speed: {stats[StatType.MoveSpeed].Modify(0)}");
        Show(Armor, $"Armor: {player.armor}");
        Show(SkillCooldownReduction, $"S.C.R: {stats[StatType.ReloadRate].Pvalue()}");
        Show(ProjectileSpeedBonus, $"P.S.B: {stats[StatType.MoveSpeed].Pvalue()}");
        Show(ProjectileSizeBonus, $"P.S.B: {stats[StatType.ProjectileSize].Pvalue()}");
        Show(Exp, $"Exp: {player.playerXP.xpUp}");
        Show(Gold, $"G: {player.playerGold.goldMultiplier.Pvalue()}");

        static void Show(Label? label, FormattableString text)
        {
            if (label.Alive())
            {
                label.Text = FormattableString.Invariant(text);
            }
        }
    }
}
