namespace AshBastion.Game;

/// <summary>
/// The film that a rewarded video shows: the gunner, a crowd that should have stayed at home, and somebody larger. Closing
/// it before the end gives nothing.
/// </summary>
public sealed class RewardedFilm : Component
{
    const float Length = 12;                // seconds
    const float Chase = 4.5f, Fight = 8.5f; // when the scenes end

    Action watched = null!, closed = null!;
    Label countdown = null!, line = null!;
    SceneObject ground = null!, king = null!, hero = null!, logo = null!, flash = null!;
    FigureRenderer heroFigure = null!, kingFigure = null!;
    readonly List<(SceneObject Object, FigureRenderer Figure, float Lag)> crowd = [];
    float t;
    int shownSecond = -1, shots;
    bool isOver;

    public static RewardedFilm Play(Action watched, Action closed)
    {
        var canvas = Canvas.Make("Rewarded video", ScreenOrder.Loading + 5);
        canvas.Object.KeepAcrossScenes();
        var film = new RewardedFilm { watched = watched, closed = closed };
        film.Build(canvas);
        return canvas.Object.Add(film);
    }

    void Build(Canvas canvas)
    {
        canvas.Cover(0x1c1228, 1);
        var stage = canvas.Scroll(540, 900, 1080, 1100).Object.Group(540, 550, 1080, 1100);
        stage.Image("title/background", 540, 960).Colour(0xb9a8d8);
        ground = stage.Group(0, 0, 0, 0, "Ground").Object;
        for (int i = 0; i < 12; i++)
        {
            ground.Image("world/01-burnt-road/" + (i % 3 == 0 ? "prop-tyres" : i % 3 == 1 ? "prop-barrier" : "prop-pump"), 200 + i * 430, 800, 190);
        }
        stage.Plate(540, 990, 1080, 320, 0x4a3d68);
        foreach (var (id, x) in new[] { ("1210000", 0f), ("1210001", 170f), ("1210000", 330f), ("1210002", 500f), ("1210003", 640f) })
        {
            var figure = stage.Figure("figures/mobs/" + id, -700 + x, 820, 250);
            (figure.Unscaled, figure.WalksByItself) = (true, false);
            crowd.Add((figure.Object.Parent!, figure, x));
        }
        kingFigure = stage.Figure("figures/bosses/1230000", 1500, 640, 760);
        kingFigure.Unscaled = true;
        king = kingFigure.Object.Parent!;
        heroFigure = stage.Figure("figures/player", 300, 800, 300);
        heroFigure.Unscaled = true;
        hero = heroFigure.Object.Parent!;
        flash = stage.Image("effects/muzzle", 0, 0, 150).Hidden().Object;
        logo = stage.Image("title/logo", 400, 210, 640).Hidden().Object;

        canvas.Plate(540, 175, 1080, 350, 0x1c1228);
        canvas.Plate(540, 1685, 1080, 470, 0x1c1228);
        line = canvas.Title("", 540, 1600, 960, 60);
        countdown = canvas.Caption("", 420, 110, 620, 40).Left();
        canvas.CloseButton(980, 110, 110).AddListener(Close);
    }

    public override void OnStarted()
    {
        heroFigure.Play("Run");
        foreach (var (_, figure, _) in crowd)
        {
            figure.Play("Run");
        }
    }

    public override void FrameTick()
    {
        t += Time.UnscaledDelta;
        int left = Math.Max(0, (int)MathF.Ceiling(Length - t));
        if (left != shownSecond)
        {
            shownSecond = left;
            countdown.Text = left > 0 ? Texts.Say($"Reward in {left} s") : Texts.Say("Thank you! Your reward is ready.");
        }
        if (t < Chase)
        {
            RunAway();
        }
        else if (t < Fight)
        {
            Shoot();
        }
        else
        {
            MeetTheKing();
        }
        if (t >= Length && !isOver)
        {
            isOver = true;
            watched();
        }
    }

    void RunAway()
    {
        line.Text = t < 2.2f ? Texts.Say("He only wanted a quiet evening.") : Texts.Say("They had other plans.");
        ground.LocalPosition = ground.LocalPosition with { X = -540 - t * 420 };
        PlaceX(hero, 620 + 60 * MathF.Sin(t * 2));
        foreach (var (who, _, lag) in crowd)
        {
            PlaceX(who, -760 + lag + t * 210);
        }
    }

    void Shoot()
    {
        line.Text = Texts.Say("So he turned around.");
        float since = t - Chase;
        heroFigure.FlipX = true;
        int due = Math.Min(crowd.Count, (int)(since / 0.6f));
        if (since < 0.1f)
        {
            heroFigure.Play("Idle");
        }
        while (shots < due)
        {
            heroFigure.Play("Shot");
            crowd[^++shots].Figure.Play("Death");
            AudioManager.Instance.PlaySound(SoundName.Revolver_Shoot);
            flash.LocalPosition = hero.LocalPosition + new Vector3(-170, 10, 0);
            flash.LocalRotation = 180;
        }
        flash.SetActive(shots > 0 && since % 0.6f < 0.07f);
    }

    void MeetTheKing()
    {
        float since = t - Fight;
        flash.SetActive(false);
        heroFigure.FlipX = false;
        PlaceX(king, Math.Max(800, 1500 - since * 700));
        PlaceX(hero, Math.Max(230, 620 - Math.Max(0, since - 1) * 500));
        line.Text = since < 1.6f ? Texts.Say("Then the ground shook.") : Texts.Say("ASH BASTION. Stay till dawn.");
        if (since >= 1.6f && !logo.ActiveSelf)
        {
            logo.SetActive(true);
            logo.LocalScale = new Vector3(0.1f);
            Tweens.Scale(logo, 1, 0.4f).SetEase(Ease.OutBack).SetUnscaled();
            AudioManager.Instance.PlaySound(SoundName.Boss_Stomp);
        }
    }

    static void PlaceX(SceneObject who, float x) => who.LocalPosition = who.LocalPosition with { X = x - Canvas.Width / 2 };

    /// <summary>Leads back to the game, with or without the reward.</summary>
    public void Close()
    {
        Object.Destroy();
        closed();
    }
}
