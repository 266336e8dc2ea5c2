namespace AshBastion.Game;

/// <summary>The player's figures on the pause screen.</summary>
public sealed class InfoMC : Component
{
    public Label? Atk, Hp, Speed, Armor, SkillCooldownReduction, ProjectileSpeedBonus, ProjectileSizeBonus, ItemLootRange, Exp, Gold;

    public void ShowInfoMC(PlayerController player)
    {
        var stats = player.stats;
        Show(Atk, Texts.Say($"Atk: {stats[StatType.BulletDamage].baseValue}"));
        Show(Hp, Texts.Say($"Hp: {player.playerHealth.HP}/{player.playerHealth.maxHP}"));
        Show(Speed, Texts.Say($"Speed: {stats[StatType.MoveSpeed].Modify(0)}"));
        Show(Armor, Texts.Say($"Armor: {player.armor}"));
        Show(SkillCooldownReduction, Texts.Say($"S.C.R: {stats[StatType.ReloadRate].Pvalue()}"));
        Show(ProjectileSpeedBonus, Texts.Say($"P.S.B: {stats[StatType.MoveSpeed].Pvalue()}"));
        Show(ProjectileSizeBonus, Texts.Say($"P.S.B: {stats[StatType.ProjectileSize].Pvalue()}"));
        Show(Exp, Texts.Say($"Exp: {player.playerXP.xpUp}"));
        Show(Gold, Texts.Say($"G: {player.playerGold.goldMultiplier.Pvalue()}"));

        static void Show(Label? label, string text)
        {
            if (label.Alive())
            {
                label.Text = text;
            }
        }
    }
}
