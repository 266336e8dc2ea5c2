using System.Collections;

namespace AshBastion.Game;

/// <summary>Places to go to, warning circles, blasts and fire on the ground.</summary>
public sealed partial class SkillEnemySummon
{
    static readonly List<Collider> blasted = [];
    static readonly List<Vector2> points = [];

    public static Vector2 RandomPositionInFence()
    {
        var (low, high) = (Player.limitBottomLeftRange, Player.limitTopRightRange);
        return new Vector2(Rng.Range(low.X, high.X), Rng.Range(low.Y, high.Y));
    }

    /// <summary>A step into the arena. One that would leave it turns to the far side instead.</summary>
    public static Vector2 RandomInFenceByRadius(AIComponent ai, float radius)
    {
        var (low, high) = (Player.limitBottomLeftRange, Player.limitTopRightRange);
        var to = ai.Position2 + (RandomPositionInFence() - ai.Position2).Unit() * radius;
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
    public static List<Vector2> GetEquallySpacedPointsAroundPlayer(Vector2 playerPos, float radius, int numberOfPoints)
    {
        points.Clear();
        for (int i = 0; i < numberOfPoints; i++)
        {
            points.Add(playerPos + Vec.FromAngle(360f / numberOfPoints * i) * radius);
        }
        return points;
    }

    /// <summary>The list is reused: read it now, do not keep it.</summary>
    public static List<Vector2> GetRandomPointsAroundPlayer(Vector2 playerPos, float radius, int numberOfPoints)
    {
        points.Clear();
        for (int i = 0; i < numberOfPoints; i++)
        {
            points.Add(playerPos + Vec.FromAngle(Rng.Range(0f, 360f)) * radius);
        }
        return points;
    }

    /// <summary>A red circle on the ground; its scale 1 is a radius of 3. With a time it fills, and the blow falls when it is full.</summary>
    static SceneObject? Warn(Vector2 at, float scale, float fillTime = 0)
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

    /// <summary>Shows where a charge will go: a fixed way, or after the player until it starts.</summary>
    static void Announce(AIComponent ai, Vector2 way = default)
    {
        if (ai.arrowAttack.OrNone() is { } lane)
        {
            lane.Get<ArrowSkillBoss>()!.fixedWay = way;
            lane.SetActive(true);
            Arena.Play(SoundName.Boss_Windup, ai.Position2);
        }
    }

    static void Off(SceneObject? o) => o.OrNone()?.SetActive(false);

    /// <summary>Hurts the player when any part of him is within the radius.</summary>
    static void Blast(EnemySkill r, AIComponent ai, Vector2 centre, float radius)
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

    /// <summary>As large as what it hurts.</summary>
    static IEnumerator Explode(Vector2 at, float radius = 3)
    {
        const float Seconds = 0.6f, Drawn = 2.4f;
        var explosion = Arena.Spawn("explosion", at, radius / Drawn);
        Arena.Play(SoundName.Boss_Blast, at);
        CameraShake();
        return Extensions.Delay(Seconds, Once.With(explosion, static explosion => Off(explosion)));
    }

    /// <summary>A blow that the whole screen feels.</summary>
    static void CameraShake() => CameraShaker.Instance.Explosion2D(0.16f, 0.3f, 0.4f);

    /// <summary>Fire or acid that burns whoever stands in it. It grows with the stage, as traps do.</summary>
    static void LayFire(EnemySkill r, string tag, Vector2 at, bool isBoss)
    {
        if (Pool.GetPooledObject(tag) is not { } pool || pool.Get<MolotovBurn>() is not { } fire)
        {
            return;
        }
        fire.hitTag = Tags.Player;
        fire.isBoss = isBoss;
        fire.SetValue(r.damage * StageAttack, r.interval, r.id);
        fire.timeOpacity = r.duration - 0.5f;
        pool.Position = new Vector3(at, 0);
        pool.LocalScale = new Vector3(r.size);
        pool.Get<TimeToLive>()?.SetLifeTime(r.duration);
        pool.SetActive(true);
        fire.ColorOpacity();
    }

    static float StageAttack => MapInitializer.instance.OrNone()?.stageAtkMultiplier ?? 1;
}
