namespace AshBastion.Game;

/// <summary>Shakes the camera, and the gamepad with it; several shakes add up. The player can switch it off.</summary>
public sealed class CameraShaker : SceneSingleton<CameraShaker>
{
    record struct Running(float Position, float Rotation, float Duration, float Frequency, float Angle, float Played);

    readonly List<Running> shakes = [];
    bool isShaking;

    /// <summary>Whether the player wants to see the view move.</summary>
    public static bool IsOn => DeviceSettings.Vibration.Value;

    /// <summary>How white somebody may turn who is hit.</summary>
    public static float Glare => IsOn ? 1 : 0.5f;

    /// <summary>A hard knock that dies away in irregular jolts.</summary>
    public void Explosion2D(float positionStrength, float rotationStrength, float duration) =>
        Add(new Running(positionStrength, rotationStrength, duration, 22, Rng.Range(0f, 360f), 0));

    /// <summary>Some even swings.</summary>
    public void ShortShake2D(float positionStrength, float rotationStrength, float frequency, int numBounces) =>
        Add(new Running(positionStrength, rotationStrength, numBounces / frequency, frequency / 2, Rng.Range(0f, 360f), 0));

    void Add(Running shake)
    {
        if (IsOn && shake.Duration > 0)
        {
            shakes.Add(shake);
        }
    }

    public override void LateFrameTick()
    {
        if (!isShaking && shakes.Count == 0 || Camera.Main is not { } camera)
        {
            return;
        }

        Vector2 shift = Vector2.Zero;
        float turn = 0;
        for (int i = shakes.Count - 1; i >= 0; i--)
        {
            Running shake = shakes[i];
            shake.Played += Time.Delta;
            if (shake.Played >= shake.Duration)
            {
                shakes.RemoveAt(i);
                continue;
            }
            shakes[i] = shake;
            float left = 1 - shake.Played / shake.Duration, swing = MathF.Tau * shake.Frequency * shake.Played;
            // Two swings that do not fit each other: it never runs in a line or a circle.
            Vector2 way = new Vector2(MathF.Cos(swing), 0.6f * MathF.Sin(swing * 1.37f)).Rotated(shake.Angle);
            shift += way * (shake.Position * left * left);
            turn += MathF.Sin(swing * 0.83f) * shake.Rotation * left * left;
        }
        isShaking = shakes.Count > 0;
        camera.Shake = shift;
        camera.ShakeRotation = turn;
        Input.Rumble = Time.Delta > 0 ? MathF.Min(1, 3 * shift.Length()) : 0;
    }

    public override void OnDestroyed() => Input.Rumble = 0;
}

public sealed class ExplosionShake2D : Component
{
    public float positionStrength = 0.35f;      // world units
    public float rotationStrength = 0.6f;       // degrees

    public void Shake() => CameraShaker.Instance.Explosion2D(positionStrength, rotationStrength, 0.5f);
}
