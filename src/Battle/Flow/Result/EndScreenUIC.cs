namespace AshBastion.Game;

/// <summary>Covers the battle that is over, and holds both results.</summary>
public sealed class EndScreenUIC : Component
{
    public Panel youDiedPanel = null!, youSurvivedPanel = null!, screenCoverPanel = null!;

    public void Show(bool survived)
    {
        screenCoverPanel.Show();
        (survived ? youSurvivedPanel : youDiedPanel).Show();
    }

    /// <summary>The cover stays until the scene is gone.</summary>
    public void Hide()
    {
        youSurvivedPanel.Hide();
        youDiedPanel.Hide();
    }
}
