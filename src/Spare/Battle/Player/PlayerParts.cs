/*
 * Gives the player three separate helpers: one holds an object within a circle around the player,
 * one turns the gun holder to the mouse, and one makes the player blink. The first two compute
 * their result anew each frame. The flasher is driven by paired calls of Flash and StopFlash,
 * which share the toggle and the routine.
 */
using System.Collections;

namespace AshBastion.Game;

/// <summary>Keeps an object within reach of the player.</summary>
public sealed class KeepInsideEmemiesZone : Component
{
    public float radiusKeepInside = 16;

    public override void FrameTick()
    {
        if (Arena.Player is not { } player)
        {
            return;
        }
        var way = Position2 - player.Position2;
        float distance = way.Length();
        if (distance >= radiusKeepInside)
        {
            // Dividing by the distance gives the bare direction: an object 20 away with a radius
            // of 16 is put 16 away on the same side.
            Position2 = player.Position2 + way / distance * radiusKeepInside;
        }
    }
}

/// <summary>Turns what holds the gun towards the mouse.</summary>
public sealed class PointAtMouse : Component
{
    SceneObject? gunHolder;

    /// <summary>The parent of its parent, unless another was named.</summary>
    public SceneObject? GunHolder
    {
        // Looked up at first use and then kept, so a later change of parents is not followed.
        get => gunHolder ??= Object.Parent?.Parent;
        set => gunHolder = value;
    }

    public override void FrameTick()
    {
        var way = Input.WorldPosition - (GunHolder?.Position2 ?? Vector2.Zero);
        // Atan2 gives radians and the rotation takes degrees: a way of (0, 1) becomes 90.
        GunHolder?.Rotation = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
    }
}

/// <summary>The player blinks while any effect holds it.</summary>
public sealed class PlayerFlasher : Component
{
    public FlashSprite? flasher;
    public BoolToggle isFlashing = new(false);
    Routine? flashing;

    public void Flash()
    {
        isFlashing.Flip();
        // One loop serves all effects, so a further call while it runs starts no second one.
        if (isFlashing.value && flashing is not { IsRunning: true })
        {
            flashing = StartRoutine(Blink());
        }
    }

    public void StopFlash()
    {
        isFlashing.UnFlip();
        if (!isFlashing.value)
        {
            flashing?.Stop();
            flashing = null;
        }
    }

    IEnumerator Blink()
    {
        // Has no end of its own; StopFlash stops the routine once the toggle is off.
        while (true)
        {
            flasher.OrNone()?.Flash();
            yield return Wait.Seconds(0.5f);
        }
    }
}
