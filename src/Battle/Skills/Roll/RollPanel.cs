using System.Collections;

namespace AshBastion.Game;

/// <summary>A chest's roll: the ring spins once, may be skipped after a while, and shows its results once.</summary>
public abstract class RollPanel : Panel
{
    const float SkipOfferedAfter = 3;   // seconds of real time

    public Button nextBtn = null!, tapToSkipBtn = null!, remuseBtn = null!;
    public RollRing ring = null!;
    public SceneObject vfxCoin = null!;
    public Cover ShowStats = null!;

    bool clickNextBtn, resulted;

    /// <summary>The ring's slots on which the lights end.</summary>
    protected abstract List<int> Picks { get; }

    public override void OnStarted()
    {
        base.OnStarted();
        nextBtn.AddListener(RollLuckyTrain);
        tapToSkipBtn.AddListener(TapToSkip);
        remuseBtn.AddListener(Hide);
    }

    public override void Show()
    {
        base.Show();
        PauseController.SharedInstance!.Pause();
        clickNextBtn = resulted = false;
        vfxCoin.SetActive(false);
        ShowStats.Object.SetActive(false);
        tapToSkipBtn.Object.SetActive(false);
        remuseBtn.Object.SetActive(false);
    }

    public void RollLuckyTrain()
    {
        if (clickNextBtn)
        {
            return;
        }
        clickNextBtn = true;
        vfxCoin.SetActive(true);
        Tweens.Cancel(nextBtn.Object);
        OnRolling();
        ring.Spin(Picks, ShowResults);
        this.StartDelayMethodRealTime(SkipOfferedAfter, () =>
        {
            if (!resulted)
            {
                OfferSkip();
            }
        });
    }

    public void TapToSkip()
    {
        if (clickNextBtn && !resulted)
        {
            ring.Skip(Picks);
            ShowResults();
        }
    }

    /// <summary>The way on. Whoever uses keys stands on it when it comes.</summary>
    protected void Choose(Button button)
    {
        gamepadDefaultSelectable = button;
        if (Focus.IsShown)
        {
            Focus.Show(button);
        }
        else if (Input.HasPad)
        {
            button.Select();
        }
    }

    void ShowResults()
    {
        if (!resulted)
        {
            resulted = true;
            StartRoutine(Results());
        }
    }

    /// <summary>The ring is about to spin: the start button goes.</summary>
    protected abstract void OnRolling();

    protected abstract void OfferSkip();

    protected abstract IEnumerator Results();
}
