namespace AshBastion.Game;

/// <summary>One bar for the health of all bosses of a fight.</summary>
public sealed partial class UIBar : Component
{
    public Image? fill;
    public float maxHp;
    public readonly List<float> _hpPerBoss = [];

    public void SetMax(int value)
    {
        maxHp = value;
        _hpPerBoss.Clear();
    }

    public void AddMaxValue(int value)
    {
        maxHp += value;
        _hpPerBoss.Add(value);
        Show();
    }

    public void SetValue(float value, int index)
    {
        if ((uint)index < (uint)_hpPerBoss.Count)
        {
            _hpPerBoss[index] = Math.Max(0, value);
        }
        Show();
    }

    void Show()
    {
        if (fill is not null)
        {
            float sum = 0;
            foreach (float hp in _hpPerBoss)
            {
                sum += hp;
            }
            fill.FillAmount = maxHp > 0 ? sum / maxHp : 0;
        }
    }
}
