using System.Globalization;
using AshBastion.Game.Toolkit;

namespace AshBastion.Game;

public static partial class SpareGallery
{
    sealed class HundredALevel : BaseLevel
    {
        public override int GetExpRequiredForLevel(int level) => 100;
    }

    /// <summary>A stat with modifiers, a level that carries its experience over, and a countdown.</summary>
    static void BuildToolkit(Element page)
    {
        var attack = new StatModifiable { StatName = "Attack", StatBaseValue = 100 };
        var stat = page.Title("", 540, 300, 900, 60);
        attack.OnValueChange += (_, _) => stat.Text = string.Create(CultureInfo.InvariantCulture, $"{attack.StatName}: {attack.StatValue:0}");
        attack.UpdateModifiers();
        Add("+10 %", 220, () => new StatModBasePercent(0.1f));
        Add("+5", 540, () => new StatModBaseAdd(5));
        Add("+50 % of all", 860, () => new StatModTotalPercent(0.5f, stacks: false));

        var level = page.Object.Add(new HundredALevel { Level = 1, LevelMin = 1, LevelMax = 10 });
        var rank = page.Title("", 540, 700, 900, 60);
        var bar = page.Bar("xp", 540, 790, 700, 50);
        void Draw()
        {
            rank.Text = string.Create(CultureInfo.InvariantCulture, $"Level {level.Level}");
            bar.FillAmount = level.ExpCurrent / (float)level.ExpRequired;
        }
        level.OnCreated();
        Draw();
        page.Button(ButtonKind.Green, "+130", 380, 900, 260, 110, () => { level.ModifyExp(130); Draw(); });
        page.Button(ButtonKind.Red, "-70", 700, 900, 260, 110, () => { level.ModifyExp(-70); Draw(); });

        var time = new TimeCoolDown(1, 0, 3);
        page.Object.Add(new Ticking { time = time, label = page.Title("", 540, 1150, 900, 80) });

        void Add(string name, float x, Func<StatModifier> make) => page.Button(ButtonKind.Blue, name, x, 440, 300, 110, () =>
        {
            attack.AddModifier(make());
            attack.UpdateModifiers();
        });
    }

    sealed class Ticking : Component
    {
        public TimeCoolDown time = null!;
        public Label label = null!;

        double next;

        public override void FrameTick()
        {
            if (Time.Real >= next && !time.isFinishCount())
            {
                next = Time.Real + 1;
                label.Text = $"{time.hours:00}:{time.minute:00}:{time.second:00}";
                time.CoolDownSec();
            }
        }
    }
}
