namespace AshBastion.Desktop;

/// <summary>
/// The window draws as often as its screen shows a picture, because the driver waits for the screen. Some do not, and drawing
/// without end only heats the machine. More pictures a second than any screen can show give them away.
/// </summary>
sealed class FrameLimit
{
    const double Measured = 1;          // seconds; after a hitch a few pictures follow at once on any screen
    const int MorePictures = 650;       // in a second; the fastest screens show 600

    double time;
    int pictures;

    /// <summary>Seconds that a frame has to last; 0 while the screen sets the pace.</summary>
    public double Shortest { get; private set; }

    public void Set() => Shortest = 1 / 60.0;

    /// <param name="seconds">How long the last frame took by itself.</param>
    public void Watch(double seconds)
    {
        pictures++;
        time += seconds;
        if (time < Measured)
        {
            return;
        }
        if (pictures > MorePictures * time)
        {
            Set();
        }
        (time, pictures) = (0, 0);
    }
}
