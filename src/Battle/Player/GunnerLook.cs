namespace AshBastion.Game;

/// <summary>Makes the gunner look where he shoots, and puts the gun's mouth where his hand is.</summary>
[RunOrder(Tick = -5)]
public sealed class GunnerLook : Component
{
    const float TurnSpeed = 18;             // share of the way a second
    public const float ArmLength = 1.1f;    // from his middle to the mouth of the gun
    const float BodyRadius = 0.9f;          // an enemy at arm's length must not stand behind the gun's mouth
    const float SteepestAngle = 44;
    const float CryPause = 0.45f;           // seconds
    const float HeavyBlow = 0.04f;          // share of all hit points
    const float Triumph = 38;               // degrees above the horizon

    static readonly float SteepestUp = MathF.Sin(MathHelper.ToRadians(SteepestAngle));

    public PlayerController player = null!;
    public FigureRenderer figure = null!;

    /// <summary>Bars and ring, which only the living have.</summary>
    public SceneObject marks = null!;

    float angle;
    double quietUntil, raisedUntil;

    /// <summary>Holds the gun up in triumph, whatever it shoots at.</summary>
    /// <param name="seconds">Of real time.</param>
    public void RaiseGun(float seconds) => raisedUntil = Time.Real + seconds;

    public override void OnStarted()
    {
        player.gun.OnShoot.Add(Recoil);
        player.playerHealth.onHurt.Add(Flinch);
    }

    public override void OnDestroyed()
    {
        player.gun.OrNone()?.OnShoot.Remove(Recoil);
        player.playerHealth.OrNone()?.onHurt.Remove(Flinch);
    }

    void Recoil() => figure.Play("Shot");

    /// <summary>Contact hurts ten times a second: he cries out and lights up now and then, and only real blows always do, and shake the view.</summary>
    void Flinch(float change)
    {
        bool heavy = -change > player.playerHealth.maxHP * HeavyBlow;
        if (Time.Now < quietUntil - (heavy ? CryPause / 2 : 0))
        {
            return;
        }
        quietUntil = Time.Now + CryPause;
        figure.Get<FlashSprite>()?.Flash();
        Arena.Play(SoundName.Hit_Human);
        if (heavy)
        {
            CameraShaker.Instance.ShortShake2D(0.12f, 0.2f, 25, 5);
        }
    }

    /// <summary>His hat would hide a gun that points straight up.</summary>
    static float Shown(float angle)
    {
        var way = Vec.FromAngle(angle);
        return way.Y <= SteepestUp ? angle : way.X < 0 ? 180 - SteepestAngle : SteepestAngle;
    }

    public override void FrameTick()
    {
        marks.SetActive(!player.playerHealth.isDead);
        marks.LocalScale = new Vector3(figure.Object.LocalScale.Y);     // a mushroom lets him grow
        if (player.playerHealth.isDead)
        {
            figure.Aim = null;
            return;
        }
        var way = player.lastDirection.XY();
        float reach = ArmLength;
        if (player.gun.AimsAtEnemies && AIController.GetClosestAIPos(player.Position2) is var enemy && enemy != Vector2.Zero)
        {
            way = enemy - player.Position2;
            reach = Math.Clamp(way.Length() - BodyRadius, 0, ArmLength);
        }
        else if (player.gun.Kind.Aim == GunAim.Assisted)
        {
            way = AIController.GetClosesAIDirection(player.Position2, way.Unit()); // he aims at whom he will hit
        }
        if (way.LengthSquared() > 1e-6f)
        {
            float turn = way.Angle() - angle;
            turn -= 360 * MathF.Round(turn / 360);
            angle += turn * Math.Min(1, TurnSpeed * Time.Delta);
        }
        figure.Aim = Time.Real < raisedUntil ? Vec.FromAngle(angle).X < 0 ? 180 - Triumph : Triumph : Shown(angle);
        var gun = player.gun.Object;
        gun.LocalPosition = new Vector3(Vec.FromAngle(angle) * reach, 0);
        gun.LocalRotation = angle;
    }
}

/// <summary>The bar under the player's feet.</summary>
public sealed class HealthBar : Component
{
    static readonly Color healthy = new(0x6f, 0xd8, 0x4a), wounded = new(0xff, 0xc9, 0x4d), dying = new(0xff, 0x4f, 0x3a);

    public Health health = null!;
    public SmallBar bar = null!;

    public override void OnStarted()
    {
        health.onHealthChange.Add(Show);
        Show(health.HP);
    }

    public override void OnDestroyed() => health.OrNone()?.onHealthChange.Remove(Show);

    void Show(float hp)
    {
        float share = health.maxHP > 0 ? Math.Clamp(hp / health.maxHP, 0, 1) : 1;
        bar.Show(share, share > 0.5f ? healthy : share >= StandsOut.Low ? wounded : dying);
    }
}
