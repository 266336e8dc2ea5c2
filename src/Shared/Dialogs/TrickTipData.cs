namespace AshBastion.Game;

/// <summary>The tips that loading screens show.</summary>
public sealed class TrickTipData
{
    public static readonly TrickTipData instance = new();

    public List<TrickTipConfig> config = [];
    public bool canGetNewTip = true;
    public string currentTip = "";

    public static int TimesGet { get => Preferences.GetInt("TrickTip"); private set => Preferences.SetInt("TrickTip", value); }

    /// <summary>A new tip every second time: one stands on the way into a battle and back. The first two come in order.</summary>
    public string GetTip()
    {
        if (!canGetNewTip)
        {
            canGetNewTip = true;
            return Texts.Say(currentTip);
        }
        if (config is not { Count: > 0 })
        {
            Log.Warning("Data trick tip is null");
            return Texts.Say("Don't get too close to the zombies. They bite!");
        }
        int index = TimesGet < 2 ? Math.Min(TimesGet, config.Count - 1) : Rng.Range(0, config.Count);
        currentTip = config[index].tip_content;
        TimesGet++;
        canGetNewTip = false;
        return Texts.Say(currentTip);
    }
}
