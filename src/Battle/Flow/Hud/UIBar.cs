namespace AshBastion.Game;

/// <summary>One bar for the health of all bosses of a fight: what is left of their sum.</summary>
public sealed class UIBar : Component
{
    const float LeastStep = 0.05f, FollowSpeed = 2.4f; // shares of the bar; a second

    public Image fill = null!;

    /// <summary>Lies below and follows: it shows how much a blow took.</summary>
    public Image? fillEffect;
    public Label? percent;

    /// <summary>The share of the bar that lies behind the boss's portrait: the last of his health must be seen beside it.</summary>
    public float covered;
    public float maxHp;
    public readonly List<float> _hpPerBoss = [];

    float share = 1, shownPercent = -1;

    public void SetMax(int value)
    {
        maxHp = value;
        _hpPerBoss.Clear();
        share = 1;
    }

    public void AddMaxValue(int value)
    {
        maxHp += value;
        _hpPerBoss.Add(value);
        ShowSum();
        if (fillEffect is not null)
        {
            fillEffect.FillAmount = share;
        }
    }

    public void SetValue(float value, int indexBoss)
    {
        if ((uint)indexBoss < (uint)_hpPerBoss.Count)
        {
            _hpPerBoss[indexBoss] = Math.Max(0, value);
        }
        ShowSum();
    }

    static readonly string?[] percents = new string?[101];

    void ShowSum()
    {
        float sum = 0;
        foreach (float hp in _hpPerBoss)
        {
            sum += hp;
        }
        Show(sum);
    }

    internal void Show(float hp)
    {
        share = maxHp > 0 ? hp / maxHp : 0;
        int whole = (int)MathF.Ceiling(share * 100);
        if (share > 0)
        {
            share = covered + (1 - covered) * share;
        }
        fill.FillAmount = share;
        if (percent is not null && whole != shownPercent)
        {
            shownPercent = whole;
            percent.Text = whole is >= 0 and <= 100 ? percents[whole] ??= whole + "%" : whole + "%";
        }
    }

    public override void FrameTick()
    {
        if (fillEffect is not null && fillEffect.FillAmount > share)
        {
            fillEffect.FillAmount = Math.Max(share, fillEffect.FillAmount - FollowSpeed * Math.Max(LeastStep, fillEffect.FillAmount - share) * Time.Delta);
        }
    }
}
