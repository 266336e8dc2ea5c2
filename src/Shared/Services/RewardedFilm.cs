namespace AshBastion.Game;

/// <summary>
/// The film that a rewarded video shows: a little scene of five seconds that fills the window and closes by itself. Closing
/// it before the end gives nothing.
/// </summary>
public sealed class RewardedFilm : Component, ICancel
{
    public const float Length = 5;          // seconds

    /// <summary>Its last picture stays no longer, whatever the reward waits for.</summary>
    const float LongestEnd = 3;

    const float Fading = 0.5f;              // seconds until it can go

    const string LastShown = "RewardedFilm.last";

    Action watched = null!, closed = null!;
    Element frame = null!;
    FilmStage stage = null!;
    Label countdown = null!;
    Button close = null!;
    float t;
    int shownSecond = -1;
    bool isOver;

    public static RewardedFilm Play(Action watched, Action closed)
    {
        // They take turns: nobody sees the same one twice running.
        int number = Preferences.GetInt(LastShown, Environment.TickCount & 0xffff) + 1;
        Preferences.SetInt(LastShown, number);
        return Play(FilmStage.Names[number % FilmStage.Names.Length], watched, closed);
    }

    public static RewardedFilm Play(string name, Action watched, Action closed)
    {
        var canvas = Canvas.Make("Rewarded video", ScreenOrder.Loading + 5);
        canvas.Object.KeepAcrossScenes();
        var page = canvas.Layer("Page");
        page.Cover(0x1c1228, 1);
        var film = new RewardedFilm { watched = watched, closed = closed };
        film.frame = page.Group(Canvas.Width / 2, Canvas.Height / 2, FilmStage.Width, FilmStage.Height, "Film");
        film.stage = new FilmStage(film.frame, name);
        film.countdown = film.frame.Caption("", 0, 0, 900, 52).Left();
        film.close = film.frame.CloseButton(0, 0, 100);
        film.close.AddListener(() =>
        {
            // The only control there is: a second press of A, or of Enter, ends here. Escape and B close the film on purpose.
            if (Input.WasReleased)
            {
                film.Close();
            }
        });
        film.Fit();
        AudioManager.Instance.Hush(true);
        return page.Object.Add(film);
    }

    public override void FrameTick()
    {
        Fit();
        t += Time.UnscaledDelta;
        int left = Math.Max(0, (int)MathF.Ceiling(Length - t));
        if (left != shownSecond)
        {
            shownSecond = left;
            countdown.Text = left > 0 ? Texts.Say($"Reward in {left} s") : Texts.Say("Thank you! Your reward is ready.");
        }
        stage.Show(Math.Min(t, Length));
        if (t >= Length && !isOver)
        {
            isOver = true;
            watched();
        }
        else if (t >= Length + LongestEnd)
        {
            Close();
        }
    }

    /// <summary>
    /// The whole picture in a wide window, with more of the scenery where there is room. An upright window is nearer to the
    /// middle of it: the whole would be a strip.
    /// </summary>
    void Fit()
    {
        const float Upright = 1800, Lower = 130;
        var window = Vector2.Max(Vector2.One, Camera.WindowSize) * new Vector2(Canvas.Width, Canvas.Height);
        bool isUpright = window.X < window.Y;
        float scale = isUpright ? window.X / Upright : Math.Min(window.X / FilmStage.Width, window.Y / FilmStage.Height);
        frame.Object.LocalScale = new Vector3(scale);
        frame.Object.LocalPosition = new Vector3(0, isUpright ? Lower * scale : 0, 0);
        if (isUpright)
        {
            // In the upper corners of the window, as large as on every screen.
            float side = (FilmStage.Width - Upright) / 2, top = FilmStage.Height / 2 + Lower - window.Y / scale / 2;
            Place(countdown.Element, side + 50 / scale + 450 / scale, top + 110 / scale, 1 / scale);
            Place(close.Element, FilmStage.Width - side - 100 / scale, top + 110 / scale, 1 / scale);
        }
        else
        {
            Place(countdown.Element, 70 + 450, 78, 1);
            Place(close.Element, 2470, 76, 1);
        }

        static void Place(Element what, float x, float y, float scale)
        {
            what.Object.LocalScale = new Vector3(scale);
            what.Place(x, y);
        }
    }

    public bool OnCancel()
    {
        Close();
        return true;
    }

    /// <summary>Leads back to the game, with or without the reward.</summary>
    public void Close()
    {
        if (!IsDestroyed && Object.ActiveSelf)
        {
            // It fades: gone at once, the page would flash up between it and the reward.
            Object.SetActive(false);
            Canvas.FadeOut(Object);
            Tweens.Call(Fading, Object.Parent!.Destroy, Object.Parent).SetUnscaled();
            AudioManager.Instance.Hush(false);
            closed();
        }
    }
}
