namespace AshBastion.Game;

/// <summary>Shows the run clock, or the boss's name during his fight.</summary>
public sealed class TimerUI : Component
{
    const float ClockSize = 64, NameSize = 45;

    public static string nameBoss = "";

    static TimerUI() => World.WasReset += () => nameBoss = "";

    public Label timerText = null!;

    /// <summary>Chapter and stage, below the clock; in its place while a boss's name stands elsewhere.</summary>
    public Element stage = null!;

    /// <summary>The way through the stage; its child 1 is the first boss's mark. One test group sees it.</summary>
    public SceneObject? progressBar;
    public Image? fillProgressBar;

    GameTimer gameTimer = null!;
    int shownSecond = -1;
    string? shownName;

    public override void OnStarted()
    {
        gameTimer = GameTimer.SharedInstance!;
        nameBoss = ""; // a battle may be left while a boss lives
        if (progressBar is null)
        {
            return;
        }
        bool shown = Segment.IsMoonlit;
        progressBar.SetActive(shown);
        if (!shown)
        {
            return;
        }
        var stage = SelectedMap.Stage!;
        float width = progressBar.Get<Element>()!.Width;
        int mark = 1;
        foreach (var row in stage.listDataSpawn)
        {
            if (row.boss > 0)
            {
                var marker = mark < progressBar.Children.Count ? progressBar.Children[mark] : BattleHud.BossMark(progressBar);
                marker.LocalPosition = new Vector3(width * row.timeStart / stage.timeLimit - width / 2, 0, 0);
                marker.SetActive(true);
                mark++;
            }
        }
    }

    /// <summary>In a wide window the clock runs in the right corner; a boss's name stands below his health.</summary>
    void Place(bool isName)
    {
        bool isWide = Canvas.IsWide;
        timerText.Align = isWide && !isName ? TextAlign.Right : TextAlign.Centre;
        var (x, y) = !isWide ? (540, 184) : isName ? (1280, 138) : (2330 - 260, 62);
        timerText.Element.Place(x, y - Canvas.BeyondWide);
        if (isWide)
        {
            stage.Place(stage.PlaceInParent.X, (isName ? 72 : 122) - Canvas.BeyondWide);
        }
    }

    public override void FrameTick()
    {
        Place(!gameTimer.IsPlaying && nameBoss.Length > 0);
        if (!gameTimer.IsPlaying && nameBoss.Length > 0)
        {
            if (!ReferenceEquals(shownName, nameBoss))
            {
                (shownName, shownSecond) = (nameBoss, -1);
                (timerText.Text, timerText.FontSize) = (Texts.Capitals(nameBoss), NameSize);
                timerText.Colour(0xffd9ae);
            }
            return;
        }
        int second = (int)gameTimer.timer;
        if (second != shownSecond)
        {
            (shownName, shownSecond) = (null, second);
            (timerText.Text, timerText.FontSize) = (gameTimer.TimeToString(), ClockSize);
            timerText.Colour(0xffffff);
        }
        if (progressBar is { ActiveSelf: true } && fillProgressBar is not null)
        {
            fillProgressBar.FillAmount = gameTimer.timer / gameTimer.timeLimit;
        }
    }
}
