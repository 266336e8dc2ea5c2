using System.Collections;
using System.Diagnostics;
using System.Globalization;

namespace AshBastion.Game;

// Small things that layouts put on their objects. Waits are real time, so that they go on in a paused battle, where
// nothing else is said.

/// <summary>Writes whole numbers with leading zeros.</summary>
public sealed class SetLabelToInt : Component
{
    public Label label = null!;
    public int minDigits;

    Routine? pending;

    /// <summary>Writes after half a second. What comes meanwhile is dropped.</summary>
    public void DelaySetToInt(int value)
    {
        if (pending is null && Object.ActiveInHierarchy)
        {
            pending = StartRoutine(Write(Format(value)));
        }
    }

    internal string Format(int value) => value.ToString("D" + Math.Max(1, minDigits), CultureInfo.InvariantCulture);

    IEnumerator Write(string text)
    {
        yield return Wait.RealSeconds(0.5f);
        label.Text = text;
        pending = null;
    }

    // The write dies with the deactivation; its mark must not block the next one.
    public override void OnDeactivated() => pending = null;
}

/// <summary>Moves a marker along a bar.</summary>
public sealed class FillObjectItem : Component
{
    public SceneObject startPos = null!, endPos = null!;
    public SceneObject fillObj = null!;
    public SceneObject claimed = null!;

    public void SetPositionFollowFillY(float fillImgValue)
    {
        float length = endPos.LocalPosition.Y - startPos.LocalPosition.Y;
        fillObj.LocalPosition = new Vector3(fillObj.LocalPosition.X, length * fillImgValue, 0);
        claimed.SetActive(fillImgValue == 1);
    }
}

public sealed class OpenURL : Component
{
    public string url = "";

    /// <summary>Hands an address to the player's browser; nothing but web addresses.</summary>
    public static void Open(string url)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https" or "mailto"))
        {
            Log.Warning($"\"{url}\" is no address to open.");
            return;
        }
        try
        {
            using var _ = Process.Start(new ProcessStartInfo(address.AbsoluteUri) { UseShellExecute = true });
        }
        catch (Exception e)
        {
            Log.Warning($"Nothing opens {address}: {e.Message}");
        }
    }
}
