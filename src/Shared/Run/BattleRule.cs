namespace AshBastion.Game;

/// <summary>A change to one battle, as the lobby knows it: by its text. What it does is the battle's matter.</summary>
public abstract class BattleRule
{
    public string descriptionStringID = "";

    public string description => LocalizationSystem.GetLocalizedValue(descriptionStringID);
}
