/*
 * Counts the time given to OnShow down frame by frame, empties the optional picture in proportion,
 * and runs the callback once at the end.
 */
namespace AshBastion.Game;

/// <summary>A picture that empties clockwise while time runs out.</summary>
public sealed class TimeValid : Component
{
    public Image? time;
    public float currentTime, maxTime;
    public Action? callback;
    public bool isEnd = true;

    public void OnShow(float time, Action? callback)
    {
        this.callback = callback;
        isEnd = false;
        currentTime = maxTime = time;
    }

    public override void FrameTick()
    {
        if (isEnd)
        {
            return;
        }
        if (currentTime > 0)
        {
            currentTime -= Time.Delta;
            if (time is not null)
            {
                time.FillAmount = currentTime / maxTime;
            }
        }
        if (currentTime <= 0)
        {
            // Set before the callback, which may call OnShow to start the next countdown; set
            // afterwards, it would end that one.
            isEnd = true;
            callback?.Invoke();
        }
    }
}
