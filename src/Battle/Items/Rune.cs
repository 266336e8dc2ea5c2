namespace AshBastion.Game;

/// <summary>
/// Changes the player for the rest of a battle. It comes with a template: whoever attaches it makes the copy and calls
/// <see cref="Attach"/> at once.
/// </summary>
public class Rune : Component
{
    public PlayerController player = null!;
    public int level;

    /// <summary>
    /// Name of the template that it sits on; upgrades find what they replace by it. What it counts in a run is kept under
    /// this name: two without one would share it.
    /// </summary>
    public string runeName = "";

    public void Attach(PlayerController player, int level)
    {
        this.player = player;
        Object.SetParent(player.Object);
        this.level = level;
        Init();
    }

    public virtual void Init() { }
}
