using System.Collections;

namespace AshBastion.Game;

/// <summary>Covers the screen while a request is under way. After a moment it shows that it works, and it never stays for good.</summary>
public sealed class LoadingPanel : Panel, ILayout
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

    void ILayout.Build()
    {
        this.Cover(alpha: 0);       // most answers come so soon that a darker screen would only flicker
        var wait = this.Layer("Wait");
        wait.Cover(alpha: 0.4f);
        var spinner = wait.Group(Canvas.Width / 2, Canvas.Height / 2, 200, 200, "Spinner");
        spinner.Image("ui/common/spinner", 100, 100, 180, 180).Object.Add(new Spinning { spin = new Vector3(0, 0, -300) });
        networkLoading = wait.Hidden().Object;
    }
}
