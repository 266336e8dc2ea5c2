namespace AshBastion.Game;

/// <summary>The lobby's bar of name, level, energy, gold and gems.</summary>
public sealed partial class Header : SceneSingleton<Header>
{
    /// <summary>A level-up is being celebrated: the bar must not jump ahead.</summary>
    public bool checkLevelUpFx;

    public void UpdateResources()
    {
    }

    public void ShowDna()
    {
    }

    public void HideDna()
    {
    }

    /// <param name="seconds">Until the next point of energy.</param>
    public void LoadEnergyUI(int seconds)
    {
    }
}
