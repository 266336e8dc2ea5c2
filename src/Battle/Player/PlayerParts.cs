namespace AshBastion.Game;

/// <summary>A small bar in the world: an ink trough with a filling that shrinks to the left.</summary>
public sealed class SmallBar
{
    const float Border = 4 / 64f;
    readonly SpriteRenderer trough, fill;
    readonly float width;

    SmallBar(SpriteRenderer trough, SpriteRenderer fill, float width) => (this.trough, this.fill, this.width) = (trough, fill, width);

    public static SmallBar Make(SceneObject o, float width)
    {
        var trough = new SceneObject("Trough", o).Add(new SpriteRenderer("effects/small-bar", DrawLayer.Text - 3) { Mode = SpriteMode.Sliced, Size = new Vector2(width, 18 / 64f) });
        var fill = new SceneObject("Filling", o).Add(new SpriteRenderer("effects/small-bar-fill", DrawLayer.Text - 2) { Mode = SpriteMode.Sliced });
        var bar = new SmallBar(trough, fill, width - 2 * Border);
        bar.Show(1, Color.White);
        return bar;
    }

    public void Show(float share, Color color)
    {
        float shown = share > 0 ? Math.Max(share * width, 6 / 64f) : 0;
        fill.Size = new Vector2(shown, 10 / 64f);
        fill.Color = share > 0 ? color : Color.Transparent;
        fill.Object.LocalPosition = new Vector3((shown - width) / 2, 0, 0);
    }
}

/// <summary>The bar above the player that fills while he reloads, from red over yellow to green, and stays full until the next time.</summary>
public sealed class PlayerSlideBar : Component
{
    public SmallBar? bar;
    public float maxValue = 1;
    float value;

    public float Value
    {
        get => value;
        set
        {
            this.value = value;
            float share = maxValue > 0 ? Math.Clamp(value / maxValue, 0, 1) : 1;
            bar?.Show(share, share > 0.5f ? new Color(2 * (1 - share), 1, 0) : new Color(1, 2 * share, 0));
        }
    }
}
