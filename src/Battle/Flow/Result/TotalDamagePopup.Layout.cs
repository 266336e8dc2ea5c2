namespace AshBastion.Game;

/// <summary>A row for each skill: what it has dealt.</summary>
static class TotalDamageLayout
{
    public static Panel Build(EngineObject canvas)
    {
        var panel = canvas.Panel<DamagePanel>();
        var box = panel.Popup(Texts.Of("pause_damage"), 1000, 1100, out var close);
        var popup = new TotalDamagePopup { closeBtn = close };
        panel.closeButton = close;
        for (int i = 0; i < 7; i++)
        {
            var row = box.Group(500, 170 + 128 * i, 900, 116, "Skill");
            row.Image("ui/battle/damage-row", 450, 58, 900, 116);
            var evolved = row.Image("ui/battle/damage-row-evo", 450, 58, 900, 116);
            row.Image("ui/battle/damage-trough", 431, 76, 618, 32);
            var fill = row.Image("ui/battle/damage-fill", 431, 75, 600, 20).Fills(FillKind.FromLeft, 0);
            popup._totalDamageItems.Add(row.Object.Add(new TotalDamageItem
            {
                evoPanel = evolved.Object,
                percentProcess = fill,
                spark = row.Image("ui/battle/damage-spark", 131, 70, 64, 64),
                icon = row.Image(null, 62, 58, 84, 84),
                skillNameTxt = row.Title("", 372, 34, 500, 32).Left(),
                percentTxt = row.Title("", 810, 70, 120, 40).Right(),
            }));
        }
        box.Object.Add(popup);
        return panel;
    }
}

public sealed class DamagePanel : Panel;
