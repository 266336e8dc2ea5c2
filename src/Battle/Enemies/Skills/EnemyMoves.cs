using System.Collections;

namespace AshBastion.Game;

/// <summary>What every skill of an enemy is made of: its caster moves, warns and strikes.</summary>
static class EnemyMoves
{
    /// <summary>Routines live with the service, so that what an enemy began outlives it.</summary>
    public static Routine StartRoutine(IEnumerator steps) => SkillEnemySummon.instance!.StartRoutine(steps);

    public static void After(float seconds, Action call) => SkillEnemySummon.instance!.StartDelayMethod(seconds, call);

    public static PlayerController Player => AIController.SharedInstance!.Player;

    public static ObjectPooler Pool => ObjectPooler.SharedInstance!;

    public static readonly List<Collider> blasted = [];

    public static readonly List<Vector2> points = [];

    public static EnemySkill? Own(AIComponent ai, EnemyWay way)
    {
        foreach (var skill in ai.enemySkills)
        {
            if (skill.way == way)
            {
                return skill;
            }
        }
        return null;
    }

    public static bool IsActive(AIComponent ai) => ai.Alive() && ai.Object.ActiveInHierarchy;

    /// <summary>Still in the same life: a pooled one may have come back as another.</summary>
    public static bool IsActive(AIComponent ai, int life) => IsActive(ai) && ai.lifeNumber == life;

    public static void Play(AIComponent ai, string state) => ai.animator?.Play(state);

    public static void Stop(AIComponent ai) => ai.maxMoveSpeed = 0;

    public static void Move(AIComponent ai, Vector2 direction, float speed) => (ai.directionSkill, ai.maxMoveSpeed) = (direction, speed);

    /// <summary>A sound in the caster's own voice.</summary>
    public static void Cry(AIComponent ai, SoundName sound) => AudioManager.Instance.PlaySound(sound, Arena.PanOf(ai.Position2), ai.pitch, ai.voice);

    /// <summary>Who died while he aimed is not heard charging.</summary>
    public static void Roar(AIComponent ai)
    {
        if (IsActive(ai))
        {
            Cry(ai, SoundName.Boss_Charge);
        }
    }

    /// <summary>Hands the caster back to chasing the player.</summary>
    public static void Release(AIComponent ai)
    {
        ai.directionSkill = Vector2.Zero;
        ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
        Play(ai, "Walk");
    }

    public static void Chase(AIComponent ai, SceneObject target, float speed)
    {
        Play(ai, "Walk");
        Move(ai, Vector2.Zero, speed);
    }

    /// <summary>Where it stands with its feet.</summary>
    public static Vector2 Ground(AIComponent ai) => ai.explosion.OrNone()?.Position2 ?? ai.Position2;

    /// <summary>How much higher its middle is than that of a gunner who stands at its feet: what it lands on lies under them.</summary>
    public static Vector2 Stature(AIComponent ai) => new(0, Math.Max(0, ai.Position2.Y - Ground(ai).Y - MapDesign.FeetBelow));

    /// <summary>On the ground before its feet: behind its back nobody would see what it leaves.</summary>
    public static Vector2 Before(AIComponent ai) => new(ai.specialPoint.Position2.X, ai.Position2.Y - Stature(ai).Y - 1.3f);

    /// <summary>To the side on which the target stands; straight above or below it, to the right.</summary>
    public static Vector2 Sideways(AIComponent ai, SceneObject target) => new(target.Position2.X < ai.Position2.X ? -1 : 1, 0);

    public static Vector2 RandomPositionInFence()
    {
        var (low, high) = (Player.limitBottomLeftRange, Player.limitTopRightRange);
        if (low == high)
        {
            return Player.centerCircle + Rng.InsideUnitCircle * (PlayerController.CircleRadius - 2); // a round fence sets no limits
        }
        return new Vector2(Rng.Range(low.X, high.X), Rng.Range(low.Y, high.Y));
    }

    /// <summary>A step into the arena. One that would leave it turns to the far side instead.</summary>
    public static Vector2 RandomInFenceByRadius(AIComponent ai, float radius)
    {
        var (low, high) = (Player.limitBottomLeftRange, Player.limitTopRightRange);
        var to = ai.Position2 + (RandomPositionInFence() - ai.Position2).Unit() * radius;
        if (low == high)
        {
            return Player.ClampInsideAreaLimit(to.X, to.Y); // a round fence sets no limits
        }
        return new Vector2(to.X < low.X || to.X > high.X ? low.X : to.X, to.Y < low.Y || to.Y > high.Y ? low.Y : to.Y);
    }

    public static Vector2 RandomPositionByRadius(AIComponent ai, float radius)
    {
        const float Inside = 0.15f;
        var (low, high) = (Player.limitBottomLeftRange, Player.limitTopRightRange);
        if (low == Vector2.Zero && high == Vector2.Zero)
        {
            return ai.Position2 + Rng.InsideUnitCircle * radius;
        }
        var to = ai.Position2 + (RandomPositionInFence() - ai.Position2).Unit() * radius;
        return new Vector2(
            to.X < low.X ? low.X + Inside : to.X > high.X ? high.X - Inside : to.X,
            to.Y < low.Y ? low.Y + Inside : to.Y > high.Y ? high.Y - Inside : to.Y);
    }

    /// <summary>The list is reused: read it now, do not keep it.</summary>
    public static List<Vector2> PointsAround(Vector2 playerPos, float radius, int numberOfPoints)
    {
        points.Clear();
        for (int i = 0; i < numberOfPoints; i++)
        {
            points.Add(playerPos + Vec.FromAngle(360f / numberOfPoints * i) * radius);
        }
        return points;
    }

    /// <summary>The list is reused: read it now, do not keep it.</summary>
    public static List<Vector2> RandomPointsAround(Vector2 playerPos, float radius, int numberOfPoints)
    {
        points.Clear();
        for (int i = 0; i < numberOfPoints; i++)
        {
            points.Add(playerPos + Vec.FromAngle(Rng.Range(0f, 360f)) * radius);
        }
        return points;
    }

    /// <summary>A red circle on the ground; its scale 1 is a radius of 3. With a time it fills, and stays full until the blow falls.</summary>
    public static SceneObject? Warn(Vector2 at, float scale, float fillTime = 0)
    {
        const float Full = 240 / 170f; // the drawn filling is smaller than the circle
        // Who stands outside with his feet is not hit.
        var circle = Arena.Spawn("redCircle", at - new Vector2(0, MapDesign.FeetBelow), scale);
        if (circle?.Children[1] is { } filling)
        {
            filling.LocalScale = fillTime > 0 ? Vector3.Zero : Vector3.One;
            if (fillTime > 0)
            {
                Tweens.Scale(filling, new Vector3(Full, Full, 1), fillTime);
            }
        }
        return circle;
    }

    /// <summary>Shows a small circle at each point for a second.</summary>
    public static IEnumerator WarnOf(Vector2[] points)
    {
        var circles = Array.ConvertAll(points, at => Warn(at, 0.2f));
        yield return Wait.Seconds(1);
        Array.ForEach(circles, Off);
    }

    /// <summary>Shows where a charge will go: after the player until it starts.</summary>
    public static void Announce(AIComponent ai)
    {
        if (IsActive(ai) && ai.arrowAttack.OrNone() is { } lane)
        {
            lane.SetActive(true);
            Arena.Play(SoundName.Boss_Windup, ai.Position2);
        }
    }

    public static void Off(SceneObject? o) => o.OrNone()?.SetActive(false);

    /// <summary>Hurts the player when any part of him is within the radius.</summary>
    public static void Blast(EnemySkill r, AIComponent ai, Vector2 centre, float radius)
    {
        Physics.OverlapCircle(centre, radius, 1 << Layers.Player, blasted);
        foreach (var c in blasted)
        {
            if (c.Tag.Contains(Tags.Player) && c.Get<Health>() is { } health)
            {
                health.HPChange(-(r.damage * ai.damageToPlayer), Color.Transparent);
                break;
            }
        }
    }

    /// <summary>As large as what it hurts. It ends by itself.</summary>
    public static void Explode(Vector2 at, float radius = 3)
    {
        Arena.Spawn("explosion", at, radius);
        Arena.Play(SoundName.Boss_Blast, at);
        CameraShake();
    }

    /// <summary>A blow that the whole screen feels.</summary>
    public static void CameraShake() => CameraShaker.Instance.Explosion2D(0.16f, 0.3f, 0.4f);
}
