namespace AshBastion.Game;

/// <summary>A rune as the rune tree lists it.</summary>
public sealed class RuneData
{
    public Sprite? icon;
    public string nameStringID = "";
    public string descriptionStringID = "";
    public int costPerLevel;

    /// <summary>Path of the template that carries the rune.</summary>
    public string runeTemplate = "";

    public int level;
}
