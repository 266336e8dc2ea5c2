namespace AshBastion.Game;

/// <summary>What the menu of skill cards can do beyond other menus.</summary>
public static class CardMenu
{
    /// <summary>Dims every card but one.</summary>
    public static void setBlackPanel<T>(this ToggleGroupMenu<T> menu, int id)
    {
        for (int i = 0; i < menu.entries.Count; i++)
        {
            var card = menu.entries[i].Object;
            if (card.Children.Count == 0 || card.Children[0].Get<PowerupDescription>()?.blackPanel.OrNone() is not { } blackPanel)
            {
                continue;
            }
            blackPanel.SetActive(i != id);
            if (blackPanel.Get<Graphic>() is { } image)
            {
                Tweens.Value(blackPanel, 0, 120 / 255f, 0.3f, a => image.Color = new Color(0, 0, 0, 255).WithAlpha(a)).SetUnscaled();
            }
        }
    }
}
