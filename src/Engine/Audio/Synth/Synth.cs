namespace AshBastion.Engine.Synthesis;

/// <summary>Turns recipes into sounds.</summary>
/// <param name="instruments">The text of the instruments that songs use.</param>
public sealed class Synth(string instruments)
{
    readonly Dictionary<string, Instrument> instruments = Instrument.ParseAll(instruments);

    /// <summary>An effect gives all its takes, a piece of music one sound.</summary>
    public Sound[] Render(string recipe)
    {
        bool isSong = Words.Lines(recipe).Any(line => line.StartsWith("loop ") || line.StartsWith("once "));
        return isSong ? [new Song(recipe, instruments).Render()] : new Effect(recipe).Render();
    }
}
