namespace AshBastion.Game;

/// <summary>Short way to the texts in the player's language.</summary>
public static class Texts
{
    public static bool IsEnglish => LocalizationSystem.language == LocalizationSystem.Language.English;

    public static string Of(string key) => LocalizationSystem.GetLocalizedValue(key);

    // The server writes English.

    public static string NameOf(Stage stage) => Named($"map_{stage.stageID}_name", stage.name);

    public static string DescriptionOf(Stage stage) => Named($"map_{stage.stageID}_desc", stage.stageDescription);

    static string Named(string key, string? english) => !IsEnglish && Of(key) is { Length: > 0 } text ? text : english ?? "";
}
