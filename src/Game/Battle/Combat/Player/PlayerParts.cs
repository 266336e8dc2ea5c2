using System.Collections;

namespace AshBastion.Game;

/// <summary>The player blinks while any effect holds it.</summary>
public sealed class PlayerFlasher : Component
{
    public FlashSprite? flasher;
    public BoolToggle isFlashing = new(false);
    Routine? flashing;

    public void Flash()
    {
        isFlashing.Flip();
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
        while (true)
        {
            flasher.OrNone()?.Flash();
            yield return Wait.Seconds(0.5f);
        }
    }
}

/// <summary>The bar above the player that fills while he reloads: red when empty, yellow, green when full.</summary>
public sealed class PlayerSlideBar : Component
{
    /// <summary>A line of two points; the second one moves.</summary>
    public LineRenderer? fillBar;

    public float maxWidth = 0.76f;
    public float maxValue = 1;
    float value;

    public float Value
    {
        get => value;
        set
        {
            this.value = value;
            if (!fillBar.Alive())
            {
                return;
            }
            float r = maxValue > 0 ? Math.Clamp(value / maxValue, 0, 1) : 1;
            fillBar.Points[1] = fillBar.Points[0] + new Vector2(maxWidth * r, 0);
            fillBar.Color = r > 0.5f ? new Color(2 * (1 - r), 1, 0) : new Color(1, 2 * r, 0);
        }
    }

    public void OnValueChanged(float v) => Value = v;

    public void OnMaxValueChanged(float v) => maxValue = v;
}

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
            Position2 = player.Position2 + way / distance * radiusKeepInside;
        }
    }
}
