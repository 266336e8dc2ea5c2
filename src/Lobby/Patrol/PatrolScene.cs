namespace AshBastion.Game;

/// <summary>The gunner on his round through the night: he walks, shoots what comes, and coins fall into the clock below.</summary>
public sealed class PatrolScene : Component
{
    const float ShotEvery = 0.8f, WalkingSpeed = 70;        // seconds; units of the picture a second
    const float Outside = -320, PlayerAt = 274, EnemyAt = 754, Feet = 501;

    /// <summary>From back to front, with their part of the walking speed.</summary>
    static readonly (string Group, float Speed)[] layers = [("sky", 0), ("far", 0.2f), ("near", 0.5f), ("ground", 1), ("front", 1.4f)];

    readonly List<(Puppet Picture, string Group, float Speed)> grounds = [];

    readonly List<Image> coins = [];
    FigureRenderer player = null!, enemy = null!;
    SceneObject playerPlace = null!, enemyPlace = null!;
    Image muzzle = null!, hit = null!;
    float untilShot, walked;
    int coin;

    /// <summary>He comes running in, then the enemy appears.</summary>
    public void Play()
    {
        Tweens.Cancel(playerPlace);
        Tweens.Cancel(enemyPlace);
        enemyPlace.SetActive(false);
        var home = playerPlace.LocalPosition;
        playerPlace.LocalPosition = home with { X = Outside - 478 };
        player.Gun = ArtLibrary.Find($"weapons/gun_{Loadout.GunSelection?.id ?? Loadout.BareGun}") ?? player.Gun;
        player.Play("Run");
        untilShot = 1.1f;
        Tweens.MoveLocalX(playerPlace, PlayerAt - 478, 0.5f).SetEase(Ease.OutSine).SetUnscaled().OnComplete(() =>
        {
            player.Play("Walk");
            enemyPlace.SetActive(true);
            enemy.Play("Move");
            enemyPlace.LocalScale = new Vector3(0.2f);
            Tweens.Scale(enemyPlace, 1, 0.2f).SetEase(Ease.OutBack).SetUnscaled();
        });
    }

    public override void FrameTick()
    {
        float delta = Time.UnscaledDelta;
        walked += delta * WalkingSpeed;
        foreach (var (picture, group, speed) in grounds)
        {
            picture[group].Move = new Vector2(-(walked * speed % 640), 0);
        }
        untilShot -= delta;
        if (untilShot <= 0 && enemyPlace.ActiveSelf)
        {
            untilShot += ShotEvery;
            Shoot();
        }
    }

    void Shoot()
    {
        player.Play("Shot");
        Flash(muzzle, 0.1f);
        Flash(hit, 0.16f);
        enemy.Play("Hit");
        Tweens.Cancel(enemyPlace);
        enemyPlace.LocalScale = new Vector3(0.94f, 1.05f, 1);
        Tweens.Scale(enemyPlace, 1, 0.25f).SetEase(Ease.OutBack).SetUnscaled();

        var falling = coins[coin = (coin + 1) % coins.Count].Object;
        Tweens.Cancel(falling);
        falling.SetActive(true);
        float x = EnemyAt - 478 + Rng.Range(-60f, 60f), top = Rng.Range(40f, 150f), way = Rng.Range(-90f, 60f);
        Tweens.Value(falling, 0, 1, 1.1f, t =>
        {
            float height = -40 + 4 * (top + 40) * t * (1 - t) - 250 * t * t;
            falling.LocalPosition = new Vector3(x + way * t, height, 0);
            falling.LocalRotation = 360 * t;
        }).SetEase(Ease.Linear).SetUnscaled().OnComplete(() => falling.SetActive(false));
    }

    static void Flash(Image image, float seconds)
    {
        var o = image.Object;
        Tweens.Cancel(o);
        o.SetActive(true);
        o.LocalScale = new Vector3(0.6f);
        Tweens.Scale(o, 1, seconds).SetUnscaled().OnComplete(() => o.SetActive(false));
    }

    public static PatrolScene Make(EngineObject parent, float x, float y, float w, float h)
    {
        var window = parent.Group(x, y, w, h, "Scene");
        var view = window.Group(w / 2, h / 2, w - 14, h - 14, "View");
        view.Object.Add<Mask>();
        var scene = new PatrolScene();
        const float Width = 640 * 1.64f, Height = 360 * 1.64f;
        foreach (var (group, speed) in layers)
        {
            // Each comes again after the width of the picture; the sky stands.
            for (int i = 0; i < (speed > 0 ? 2 : 1); i++)
            {
                var picture = view.Puppet("ui/events/patrol-scene", w / 2 - 7 + Width * i, h / 2 - 7, Width, Height);
                foreach (var (other, _) in layers)
                {
                    picture[other].Alpha = other == group ? 1 : 0;
                }
                scene.grounds.Add((picture, group, speed));
            }
        }

        var coinLayer = view.Layer("Coins");
        (scene.player, scene.playerPlace) = Figure("figures/player", PlayerAt, 430, false);
        (scene.enemy, scene.enemyPlace) = Figure("figures/mobs/1210000", EnemyAt, 360, true);
        scene.muzzle = view.Image("effects/muzzle", PlayerAt + 236, Feet - 146, 130, 130).Hidden();
        scene.hit = view.Image("effects/hit", EnemyAt - 90, Feet - 130, 100, 100).Hidden();
        for (int i = 0; i < 4; i++)
        {
            scene.coins.Add(coinLayer.Image("Currency/0", EnemyAt, 300, 44, 44).Hidden());
        }
        window.Image("ui/patrol/window", w / 2, h / 2, w, h);
        return window.Object.Add(scene);

        (FigureRenderer, SceneObject) Figure(string picture, float at, float height, bool isMirrored)
        {
            var place = view.Group(at - 7, Feet, 10, 10, "Figure");
            var figure = place.Figure(picture, 5, 5 - height * 0.43f, height);
            figure.FlipX = isMirrored;
            figure.Unscaled = true;
            return (figure, place.Object);
        }
    }
}
