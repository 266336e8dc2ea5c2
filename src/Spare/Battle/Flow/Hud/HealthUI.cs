namespace AshBastion.Game;

/// <summary>Health as a row of hearts.</summary>
public sealed class HealthUI : Component
{
    const float Size = 56;

    public readonly List<SceneObject> hearts = [];
    public int hp, mhp;

    public void OnHpChanged(int value)
    {
        hp = value;
        Refresh();
    }

    public void OnMaxHPChanged(int value)
    {
        mhp = value;
        Refresh();
    }

    void Refresh()
    {
        hearts.ForEach(h => h.Destroy());
        hearts.Clear();
        for (int i = 0; i < Math.Max(hp, mhp); i++)
        {
            hearts.Add(Object.Image(i < hp ? "ui/battle/heart" : "ui/battle/heart-empty", (i + 0.5f) * Size, Size / 2, Size, Size).Object);
        }
    }
}
