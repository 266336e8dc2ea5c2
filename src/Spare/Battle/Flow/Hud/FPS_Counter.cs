using System.Globalization;

namespace AshBastion.Game;

/// <summary>Frame time and frames a second, in red in the corner.</summary>
public sealed class FPS_Counter : Component
{
    public float deltaTime;
    public Label? label;

    public override void FrameTick()
    {
        deltaTime += (Time.UnscaledDelta - deltaTime) * 0.1f;
        label ??= MakeLabel();
        // Written ten times a second: it can't be read faster, and every text is garbage.
        if (Time.Frame % 6 == 0 && deltaTime > 0)
        {
            label.Text = string.Format(CultureInfo.InvariantCulture, "{0:0.0} ms ({1:0.} fps)", deltaTime * 1000, 1 / deltaTime);
        }
    }

    Label MakeLabel()
    {
        const float Height = Canvas.Height * 2 / 100;
        var canvas = Canvas.Make("Frame time", int.MaxValue);
        canvas.Object.SetParent(Object);
        return canvas.Text("", Canvas.Width / 2, Height / 2, Canvas.Width, Height).Left().Colour(0xff0000);
    }

    public int CountAll() => CountActiveObjects("Mob_001") + CountActiveObjects("Mob_002") + CountActiveObjects("Mob_003");

    public int CountActiveObjects(string objectPoolTag) =>
        ObjectPooler.SharedInstance.OrNone()?.GetAllPooledObjects(objectPoolTag)?.Count(o => o.Alive() && o.ActiveInHierarchy) ?? 0;
}
