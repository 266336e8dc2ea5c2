namespace AshBastion.Game;

/// <summary>How this installation came to be. A desktop game is not sent by an advertisement, so there is only its name.</summary>
public static class Attribution
{
    public static string Identifier => Device.UniqueIdentifier;
}
