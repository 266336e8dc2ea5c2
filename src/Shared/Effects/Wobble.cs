namespace AshBastion.Game;

/// <summary>Squashes and stretches an object like jelly, for 0.3 s.</summary>
public struct Wobble
{
    const float StepTime = 0.05f;       // seconds
    const float Milder = 0.1f;          // by how much the second swing is weaker

    Vector2 rest, from;
    float up, down, played;
    int step;

    public bool IsRunning { get; private set; }

    /// <param name="rest">The scale in which it begins and ends.</param>
    /// <param name="delay">Seconds.</param>
    public void Start(Vector2 rest, float up, float down, float delay = 0) =>
        (this.rest, from, this.up, this.down, played, step, IsRunning) = (rest, rest, up, down, -delay, 0, true);

    public void Stop() => IsRunning = false;

    public void Advance(SceneObject o, float seconds)
    {
        if (!IsRunning)
        {
            return;
        }

        played += seconds;
        while (played >= StepTime)
        {
            played -= StepTime;
            from = rest * Goal(step);
            if (++step < 6)
            {
                continue;
            }

            IsRunning = false;
            o.LocalScale = new Vector3(rest, 0);
            return;
        }
        if (played >= 0)
        {
            o.LocalScale = new Vector3(Vector2.Lerp(from, rest * Goal(step), Ease.OutQuad.At(played / StepTime)), 0);
        }
    }

    readonly Vector2 Goal(int step) => step switch
    {
        0 => new Vector2(down, up),
        1 => new Vector2(up, down),
        3 => new Vector2(down + Milder, up - Milder),
        4 => new Vector2(up - Milder, down + Milder),
        _ => Vector2.One,
    };
}

/// <summary>The white of a hit: it begins full and gets weaker at its own pace.</summary>
public struct HitBlend(float fadePerSecond)
{
    const float Full = 0.035f;

    public float num;

    public void Begin(Drawable target)
    {
        num = Full;
        target.Flash = 1;
    }

    public void Advance(Drawable target, float seconds)
    {
        if (num <= 0)
        {
            return;
        }

        num = MathF.Max(0, num - seconds * fadePerSecond);
        target.Flash = num / Full;
    }

    public void End(Drawable target)
    {
        num = 0;
        target.Flash = 0;
    }
}
