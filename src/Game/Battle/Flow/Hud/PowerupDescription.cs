namespace AshBastion.Game;

/// <summary>The card of one choice in the level-up menu.</summary>
public partial class PowerupDescription : DataUIBinding<SkillData>
{
    /// <summary>Dims a card that is not chosen.</summary>
    public SceneObject? blackPanel;

    /// <summary>Marks the recommended card.</summary>
    public SceneObject? bestSkillImg;

    public override void Refresh() { }
}

/// <summary>The icon of a skill: an entry of the level-up menu, with its card, or a skill that the player owns.</summary>
public partial class PowerupIcon : DataUIBinding<SkillData>
{
    public PowerupDescription? description;

    public override void Refresh() { }
}
