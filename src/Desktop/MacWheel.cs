namespace AshBastion.Desktop;

/// <summary>
/// Notches of a wheel, from what a Mac reports. Two fingers on a trackpad move lines of text there, in fractions, a dozen with
/// one short stroke; a wheel moves whole ones, the more the faster it turns.
/// </summary>
sealed class MacWheel
{
    const float LinesOfNotch = 6;       // so a list keeps up with the fingers
    const int Pause = 500;              // milliseconds; by chance a stroke has whole lines too

    float rest;
    int lastStroke = -Pause;

    /// <param name="time">Milliseconds.</param>
    public int Notches(float lines, int time)
    {
        if (lines != MathF.Round(lines))
        {
            lastStroke = time;
        }
        else if (time - lastStroke >= Pause)
        {
            return Math.Sign(lines);
        }
        rest = (rest * lines < 0 ? 0 : rest) + lines / LinesOfNotch;
        int whole = (int)rest;
        rest -= whole;
        return whole;
    }
}
