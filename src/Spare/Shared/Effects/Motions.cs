/*
 * Adds small effects to scene objects: a wobble, a run of colours and switching off. The
 * components work independently of one another. Stretch needs an activation before it, which
 * settles the scale to wobble around.
 */
using System.Collections;

namespace AshBastion.Game;

/// <summary>Wobbles when told to.</summary>
public sealed class StretchSprite : Component
{
    public float elasticityUp = 1.2f;
    public float elasticityDown = 0.8f;
    public Vector2 startScale;

    Wobble wobble;

    public override void OnActivated()
    {
        // A scale of about zero counts as not set, and the object's own is taken; a value set
        // beforehand wins.
        if (startScale.LengthSquared() < 1e-10f)
        {
            startScale = Object.LocalScale.XY();
        }

        Object.LocalScale = new Vector3(startScale, 0);
    }

    public void Stretch()
    {
        if (!wobble.IsRunning)
        {
            wobble.Start(startScale, elasticityUp, elasticityDown);
        }
    }

    public override void FrameTick() => wobble.Advance(Object, Time.Delta);

    public override void OnDeactivated()
    {
        wobble.Stop();
        // A wobble cut short would otherwise leave its stretched scale behind.
        Object.LocalScale = new Vector3(startScale, 0);
    }
}

/// <summary>Runs through colours, also in a pause.</summary>
public sealed class ColorStrobber : Component
{
    public Graphic targetGraphic;
    public Color[] strobeColors = [Color.White];
    public float timeBetweenColors = 0.4f;      // seconds

    public override void OnActivated() => StartRoutine(Strobe());

    IEnumerator Strobe()
    {
        // Goes back to the first colour after the last, without end; strobeColors needs at least
        // one entry.
        for (int i = 0; ; i = (i + 1) % strobeColors.Length)
        {
            targetGraphic.Color = strobeColors[i];
            yield return Wait.RealSeconds(timeBetweenColors);
        }
    }
}

/// <summary>Switches its object off once the camera no longer sees it.</summary>
public sealed class DisableOnInvisible : Component
{
    /// <summary>
    /// Spares an object that starts outside the view: it is switched off only after it has been
    /// inside once since its activation.
    /// </summary>
    bool wasSeen;

    public override void OnActivated() => wasSeen = false;

    public override void LateFrameTick()
    {
        if (Camera.Main is not { } camera || Get<Drawable>() is null)
        {
            return;
        }
        // Half the view plus one unit on each side: in a view 10 wide, the object's position may
        // be almost 6 from the camera's.
        var (off, view) = (Position2 - camera.Position2, camera.VisibleSize / 2 + Vector2.One);
        bool isSeen = Math.Abs(off.X) < view.X && Math.Abs(off.Y) < view.Y;
        if (wasSeen && !isSeen)
        {
            Object.SetActive(false);
        }
        wasSeen |= isSeen;
    }
}

/// <summary>For whoever needs something to call that switches this object off.</summary>
public sealed class DisableAction : Component
{
    public void Disable() => Object.SetActive(false);
}
