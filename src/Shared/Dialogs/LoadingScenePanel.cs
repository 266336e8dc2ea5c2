using System.Collections;

namespace AshBastion.Game;

/// <summary>
/// The one picture that covers every load, for the whole run of the program: the title, or on the way into a battle and back its chapter
/// with a tip. It comes when all of it is drawn, stands before the old scene goes, and leaves when the next one is whole.
/// </summary>
public sealed partial class LoadingScenePanel : Panel
{
    public const int Purchase = 2;

    const float Coming = 0.2f, Going = 0.25f, LongestFrame = 0.05f;    // seconds; the last one because a fade must not jump
    const float ShortestStay = 0.5f, LongestStay = 4, Patience = 0.5f; // seconds

    static LoadingScenePanel? instance;

    static LoadingScenePanel() => World.WasReset += () => instance = null;

    /// <summary>The game's picture; the chapter with a tip; the shop at work.</summary>
    public SceneObject Loading1 = null!, Loading2 = null!, Loading3 = null!;
    public Label text_TrickTip = null!, text_Shop = null!;
    public Image chapter = null!;

    /// <summary><see cref="Purchase"/> shows the third picture, once.</summary>
    public int typeLoading;

    /// <summary>How far the program's start is.</summary>
    public Image bar = null!;
    public Label percentage = null!;

    SceneObject start = null!, spinner = null!;
    CanvasGroup pictures = null!;
    double since, wholeSince, gone;
    int shownWhole;

    public static LoadingScenePanel Instance
    {
        get
        {
            if (!instance.Alive())
            {
                var canvas = Canvas.Make("Loading picture", ScreenOrder.Loading, wide: true);
                canvas.Object.KeepAcrossScenes();
                instance = canvas.Panel<LoadingScenePanel>();
            }
            return instance;
        }
    }

    /// <summary>Nothing else is to be seen: whoever loads may take all the time there is. Over the third picture stands the store's window.</summary>
    public static bool CoversAll => instance.Alive() && instance.active && !instance.Loading3.ActiveSelf;

    /// <summary>While it fades, too: only then is a battle's first floor laid.</summary>
    public static bool IsSeen => CoversAll || instance.Alive() && Time.Real < instance.gone;

    /// <summary>Asked before a scene goes: it stays until the picture stands before it.</summary>
    public static bool Covers(string next)
    {
        if (!Atlas.IsOn || Scenes.Active.Length == 0 || next is not (SceneNames.Lobby or SceneNames.Floors or SceneNames.OpenGround))
        {
            return true;
        }
        const int DrawnFrames = 2;
        Instance.Show();
        return Instance.shownWhole >= DrawnFrames;
    }

    /// <summary>The program's start: there is nothing behind the picture yet, and a bar in place of the spinner.</summary>
    public void ShowStart()
    {
        Open(isStart: true);
        (canvasGroup.Alpha, pictures.Alpha) = (1, Atlas.IsOn ? 0 : 1);
        start.SetActive(true);
        spinner.SetActive(false);
    }

    public override void Show() => Open(isStart: false);

    void Open(bool isStart)
    {
        if (Object.ActiveInHierarchy)
        {
            if (!Opened.Contains(this))
            {
                Opened.Add(this);       // a new scene begins without
            }
            interactable = true;        // at the program's start it was shown before it was created, which makes a panel deaf
            return;
        }
        bool purchase = typeLoading == Purchase, tip = !isStart && !purchase && PlayerDataPrefs.BackgroundNumber != 0;
        typeLoading = 0;
        Loading1.SetActive(!tip && !purchase);
        Loading2.SetActive(tip);
        Loading3.SetActive(purchase);
        spinner.SetActive(!purchase);
        start.SetActive(false);
        text_Shop.Text = Texts.Of("loading");       // in the language of now
        if (tip)
        {
            text_TrickTip.Text = TrickTipData.instance.GetTip();
            // The gold mine and the daily challenge are no chapters: there it is the player's own.
            int stage = SelectedMap.Stage?.stageID is { } id and <= ChapterId.Tenth ? id : GameDataManager.LoginData.dataStage.idStageCurrent;
            chapter.Sprite = ArtLibrary.Find($"chapters/chapter-{Math.Clamp(stage - 999999, 1, 10):00}") ?? chapter.Sprite;
        }
        base.Show();
        Canvas.Prepare(Object);
        (since, wholeSince, shownWhole) = (Time.Real, double.MaxValue, 0);
        canvasGroup.Alpha = pictures.Alpha = Atlas.IsOn && !Scenes.IsChanging ? 0 : 1;
    }

    public override void FrameTick()
    {
        float step = Math.Min(Time.UnscaledDelta, LongestFrame) / Coming;
        ShowWings(step);
        if (Scenes.Active != SceneNames.Boot && start.ActiveSelf)
        {
            bar.FillAmount = Math.Min(1, bar.FillAmount + step / 2);
            percentage.Text = $"{MathF.Round(bar.FillAmount * 100)}%";
        }
        if (canvasGroup.Alpha == 1 && pictures.Alpha == 1)
        {
            shownWhole++;
            wholeSince = Math.Min(wholeSince, Time.Real);
        }
        else if (IsDrawn() || Time.Real - since > (start.ActiveSelf ? LongestStay : Patience))
        {
            canvasGroup.Alpha = Math.Min(1, canvasGroup.Alpha + step);
            pictures.Alpha = Math.Min(1, pictures.Alpha + step);
        }
    }

    bool IsDrawn() => Loading2.ActiveSelf ? chapter.Sprite!.IsDrawnInOne : !Loading1.ActiveSelf || title.TrueForAll(static picture => picture.Sprite!.IsDrawnInOne) && (!Canvas.IsWide || IsDrawnBeside);

    /// <summary>Until the next scene is whole: its data is there, and all that it shows is drawn.</summary>
    public IEnumerator UntilWhole(Func<bool> hasData)
    {
        int whole = 0;
        for (double begun = Time.Real; whole < 2 && Time.Real - begun < LongestStay;)
        {
            yield return null;
            whole = Time.Real - Math.Min(wholeSince, begun) >= ShortestStay && hasData() && Atlas.Lacking == 0 ? whole + 1 : 0;
        }
    }

    public override void Hide()
    {
        if (Object.ActiveInHierarchy)
        {
            base.Hide();
            Canvas.FadeOut(Object, Going);
            gone = Time.Real + Going;
            StartTimes.Finish(Scenes.Active == SceneNames.Lobby ? "lobby" : "first battle");
        }
    }
}
