namespace AshBastion.Game;

/// <summary>Rewards in rows and on grounds of their own.</summary>
public static class RewardIcons
{
    /// <param name="letters">Size of the amount at the lower right; 0 leaves it out.</param>
    public static BasicItem RewardIcon(this EngineObject parent, float x, float y, float size, float letters = 0)
    {
        var cell = parent.SmallItem(x, y, size, letters);
        cell.bg.Enabled = false;
        cell.valueTxt.Enabled = letters > 0;
        return cell;
    }

    static readonly int[] rarities = [0xaaaeba, 0x4edd29, 0x329bfe, 0xb83ee0, 0xffbc17, 0xf71b44];

    /// <summary>The colour of a cell's ground, for a glow round it.</summary>
    public static int LightOf(BasicItem cell) => rarities[Math.Clamp((cell.bg.Sprite?.Path[^1] ?? '1') - '1', 0, rarities.Length - 1)];

    /// <summary>Gives a bar another place in its row.</summary>
    public static void Stretch(this Image fill, float left, float width)
    {
        var frame = fill.Object.Parent!.Get<Element>()!;
        float edge = frame.Width - fill.Element.Width, y = frame.PlaceInParent.Y, inner = fill.Element.PlaceInParent.Y;
        (frame.Width, fill.Element.Width) = (width, width - edge);
        frame.Place(left + width / 2, y);
        fill.Element.Place(width / 2, inner);
    }

    /// <summary>A small cell whose amount can still be read.</summary>
    public static BasicItem SmallItem(this EngineObject parent, float x, float y, float size, float letters = 29)
    {
        var cell = parent.Item(x, y, size);
        if (letters > 0)
        {
            cell.valueTxt.FontSize = letters;
            cell.valueTxt.Right();
            cell.valueTxt.Element.Size = new Vector2(size * 1.1f, MathF.Ceiling(letters * Fonts.LineHeight));
            cell.valueTxt.Element.Place(size * 0.97f - size * 0.55f, size * 0.86f);
        }
        return cell;
    }
}
