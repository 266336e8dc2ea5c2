namespace AshBastion.Engine.Synthesis;

/// <summary>Turns recipes into sounds.</summary>
/// <param name="instruments">The text of the instruments that songs use.</param>
public sealed class Synth(string instruments)
{
    readonly Dictionary<string, Instrument> instruments = Instrument.ParseAll(instruments);

    /// <summary>Whether it plays on and on, as the music of a scene does; jingles are songs that end.</summary>
    public static bool Loops(string recipe) => Words.Lines(recipe).Any(line => line.StartsWith("loop "));

    /// <summary>Whether its takes are played in order while it comes again and again.</summary>
    public static bool Climbs(string recipe) => Words.Lines(recipe).Any(line => line.StartsWith("takes ") && line.EndsWith(" up"));

    static bool IsSong(string recipe) => Words.Lines(recipe).Any(line => line.StartsWith("loop ") || line.StartsWith("once "));

    /// <summary>How many seconds a recipe will sound, without making it sound.</summary>
    public float Length(string recipe) => IsSong(recipe) ? new Song(recipe, instruments).Length : new Effect(recipe).Length;

    /// <summary>An effect gives all its takes, a piece of music one sound.</summary>
    public Sound[] Render(string recipe) => IsSong(recipe) ? [new Song(recipe, instruments).Render()] : new Effect(recipe).Render();
}
