namespace AshBastion.Game;

/// <summary>The player's figures on the pause screen.</summary>
public sealed class InfoMC : Component
{
    public Label? Atk, Hp, Speed, Armor, SkillCooldownReduction, ProjectileSpeedBonus, ProjectileSizeBonus, ItemLootRange, Exp, Gold;

    public void ShowInfoMC(PlayerController player)
    {
        var stats = player.stats;
        Show(Atk, Texts.Say($"Atk: {stats[StatType.BulletDamage].baseValue:0.##}"));
        Show(Hp, Texts.Say($"Hp: {player.playerHealth.HP:0.##}/{player.playerHealth.maxHP}"));
        Show(Speed, Texts.Say($"Speed: {stats[StatType.MoveSpeed].Modify(0):0.##}"));
        Show(Armor, Texts.Say($"Armor: {player.armor + Whole(stats[StatType.Armor].talentTree)}"));
        Show(SkillCooldownReduction, Texts.Say($"Reload: {Share(stats[StatType.ReloadRate])}"));
        Show(ProjectileSpeedBonus, Texts.Say($"Shot speed: {Share(stats[StatType.ProjectileSpeed])}"));
        Show(ProjectileSizeBonus, Texts.Say($"Shot size: {Share(stats[StatType.ProjectileSize])}"));
        Show(Exp, Texts.Say($"Exp: {player.playerXP.xpUp:0.##}"));
        Show(Gold, Texts.Say($"Gold: {Share(player.playerGold.goldMultiplier)}"));
        Arrange([Atk, Hp, Speed], [Armor, SkillCooldownReduction, Exp], [ProjectileSpeedBonus, ProjectileSizeBonus, Gold]);

        static int Whole(float value) => (int)MathF.Round(value);

        // What the passive skills of this battle have brought.
        static string Share(StatMod stat) => Whole(stat.Pvalue() * 100) + "%";

        static void Show(Label? label, string text)
        {
            if (label.Alive())
            {
                label.Text = text;
            }
        }
    }

    /// <summary>Each column is as wide as its longest text, and all letters are of one size.</summary>
    void Arrange(params Label?[][] rows)
    {
        const float Size = 28, Margin = 32, Gap = 20;
        if (Object.Get<Element>() is not { } box)
        {
            return;
        }
        float[] widths = [.. rows[0].Select((_, column) => rows.Max(row => WidthOf(row[column])))];
        float room = box.Width - 2 * Margin, all = widths.Sum();
        float scale = Math.Min(1, (room - Gap * (widths.Length - 1)) / all), gap = (room - all * scale) / (widths.Length - 1), left = Margin;
        for (int i = 0; i < widths.Length; i++)
        {
            float width = widths[i] * scale;
            foreach (var row in rows)
            {
                var label = row[i];
                if (label.Alive())
                {
                    label.FontSize = Size * scale;
                    label.Element.Width = width + 2;        // not a hair too narrow, or it shrinks again
                    label.Element.Place(left + width / 2, label.Element.PlaceInParent.Y);
                }
            }
            left += width + gap;
        }

        static float WidthOf(Label? label)
        {
            if (!label.Alive())
            {
                return 0;
            }
            label.FontSize = Size;
            return label.PreferredWidth;
        }
    }
}
