using System.Collections;

namespace AshBastion.Game;

/// <summary>Covers the screen while a request is under way. After a moment it shows that it works, and it never stays for good.</summary>
public sealed partial class LoadingPanel : Panel
{
    const float QuietTime = 0.75f, LongestWait = 10;        // seconds

    public SceneObject networkLoading = null!;

    /// <summary>Hiding does no more than close it.</summary>
    public bool _hideBase;

    bool isSuccess;
    Routine? timeout;

    public void OnLoad()
    {
        timeout?.Stop();
        isSuccess = false;
        Show();
        timeout = StartRoutine(Timeout());
    }

    public override void Hide()
    {
        base.Hide();
        if (_hideBase)
        {
            return;
        }
        networkLoading.SetActive(false);
        isSuccess = true;
        timeout?.Stop();
    }

    IEnumerator Timeout()
    {
        yield return Wait.Seconds(QuietTime);
        if (!isSuccess)
        {
            networkLoading.SetActive(true);
        }
        for (float left = LongestWait; !isSuccess && left > 0; left--)
        {
            yield return Wait.Seconds(1);
        }
        if (!isSuccess)
        {
            Hide();
            networkLoading.SetActive(false);
        }
    }
}
