namespace AshBastion.Game;

/// <summary>The scenes by name, for whoever leads from one to another.</summary>
public static class SceneNames
{
    public const string Boot = "Boot", Lobby = "TitleScreen";

    /// <summary>Floors plays main stages floor by floor, OpenGround everything else on endless ground.</summary>
    public const string Floors = "Battle_Kiln5", OpenGround = "Battle";

    /// <summary>The scene that plays a mode.</summary>
    public static string For(PlayMode mode) => mode == PlayMode.Normal ? Floors : OpenGround;
}
