namespace AshBastion.Game;

/// <summary>Tells what a gadget does.</summary>
public sealed partial class TechPartInfoPopup : Panel
{
    public void ShowInfoBattle(Gadget gadget)
    {
    }
}
