namespace AshBastion.Game;

/// <summary>The tips that loading screens show.</summary>
public sealed class TrickTipData
{
    public static readonly TrickTipData instance = new();

    public List<TrickTipConfig> config = [];
}
