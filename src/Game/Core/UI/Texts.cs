namespace AshBastion.Game;

/// <summary>Short way to the texts in the player's language.</summary>
public static class Texts
{
    public static string Of(string key) => LocalizationSystem.GetLocalizedValue(key);
}
