using System.Collections;

namespace AshBastion.Game;

/// <summary>A chest's roll: the ring spins once, may be skipped after a while, and shows its results once.</summary>
public abstract partial class RollPanel : Panel
{
    /// <summary>Before the roll the title stands above the button.</summary>
    public override void OnActivated()
    {
        title.Get<TwoPlaces>()?.Fit();
        lineUp = null;
    }

    Action? lineUp;

    /// <summary>The window was resized while the results are shown.</summary>
    void LineUpAgain()
    {
        Tweens.Cancel(title.Object);
        lineUp?.Invoke();
        if (ShowStats.Object.ActiveInHierarchy)
        {
            Tweens.Cancel(ShowStats.Object);
            ShowStats.Alpha = Dark;
        }
    }

    /// <summary>In a tall window the results lie over the ring, which steps back.</summary>
    protected static float Dark => Canvas.IsWide ? 0 : 0.7058824f;

    /// <summary>However many lines there are, they stand in the middle; in a wide window beside the ring, with title and buttons close to them.</summary>
    protected void LineUp(int count, params Button[] buttons)
    {
        float glides = lineUp is null ? 0.25f : 0;      // not again when the window is resized
        lineUp = () => LineUp(count, buttons);
        const float Pitch = 212, Height = 196, WideX = 1820, WideMiddle = 678;
        var (x, middle) = Canvas.IsWide ? (WideX, WideMiddle) : (540, 900);
        for (int i = 0; i < count; i++)
        {
            results[i].Get<Element>()!.Place(x, middle + (i - (count - 1) / 2f) * Pitch);
        }
        if (Canvas.IsWide)
        {
            float half = ((count - 1) * Pitch + Height) / 2;
            Tweens.Value(title.Object, title.Element.PlaceInParent.Y, WideMiddle - half - 82, glides, y => title.Element.Place(WideX, y)).SetUnscaled();
            foreach (var button in buttons)
            {
                button.Element.Place(button.Element.PlaceInParent.X, WideMiddle + half + 118);
            }
        }
    }

    const float SkipOfferedAfter = 3;   // seconds of real time
    const float DawnTakes = 12;         // likewise
    const int LargestPrize = 5;         // picks

    protected const float Night = 180 / 255f;   // how much the black backdrop hides of the battle
    const float Day = 80 / 255f;                // and the white one at the end of a dawn

    bool clickNextBtn, resulted;
    Tween? idTweenBG;

    /// <summary>The ring's slots on which the lights end.</summary>
    protected abstract List<int> Picks { get; }

    public override void OnStarted()
    {
        base.OnStarted();
        AfterFit.Add(Object, LineUpAgain);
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
        if (Picks.Count == LargestPrize)
        {
            // It gets brighter and brighter.
            idTweenBG = Tweens.Value(Object, 0, 1, DawnTakes, v => BGImg.Color = new Color(v, v, v, float.Lerp(Night, Day, v))).SetUnscaled().SetEase(Ease.Linear);
        }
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

    /// <summary>The cards lie on the slots that won.</summary>
    protected void LayCards(int count)
    {
        for (int i = 0; i < results.Length; i++)
        {
            results[i].Object.SetActive(false);
            var frame = ring.bgSelects[i].Object;
            if (i < count)
            {
                luckyTrainSelecteds[i].SetPosition(ring.Object.LocalPosition + frame.LocalPosition);
            }
            frame.SetActive(Canvas.IsWide && i < count); // beside the results one sees where each came from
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
            idTweenBG?.Cancel();
            BGImg.Color = new Color(0, 0, 0, Night);
            StartRoutine(Results());
        }
    }

    /// <summary>All that its lines still hold.</summary>
    public void DeliverNow()
    {
        foreach (var result in results)
        {
            result.OpenNow();
        }
    }

    public override void Hide()
    {
        if (Object.ActiveInHierarchy)
        {
            DeliverNow();
            base.Hide();
            ring.Close();
        }
    }

    /// <summary>The ring is about to spin: the start button goes.</summary>
    protected abstract void OnRolling();

    protected abstract void OfferSkip();

    protected abstract IEnumerator Results();
}
