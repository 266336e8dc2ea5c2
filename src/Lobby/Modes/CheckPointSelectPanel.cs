namespace AshBastion.Game;

/// <summary>Chooses where a main stage begins.</summary>
public abstract class CheckPointSelectPanel : Panel
{
    public Button btn_start = null!;
    public Label text_Energy = null!;
}
