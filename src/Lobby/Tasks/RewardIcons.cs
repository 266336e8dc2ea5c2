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
