namespace AshBastion.Game;

/// <summary>Strikes enemies in the view from above.</summary>
public sealed class ThunderAttackSummon : SkillAttackingSummon
{
    public int thundersPerAttack = 1;
    Vector2 range;

    public override void Init()
    {
        base.Init();
        var corner = Camera.Main.OrNone()?.ViewportToWorld(Vector2.Zero) ?? player.Position2 - new Vector2(8, 15);
        range = new Vector2(Math.Abs(player.Position2.X - corner.X) - 4, Math.Abs(player.Position2.Y - corner.Y) - 3);
    }

    public override bool Attack()
    {
        SceneObject? target = null;
        for (int i = 0; i < thundersPerAttack; i++)
        {
            target = EnemyFinder.GetRandomEnemy(Position2, range);
            if (target is not null)
            {
                ThunderGenerator.SharedInstance.GenerateAt(target, (int)MathF.Floor(GetProjectileRecipe().damage), null, skillData.id);
            }
        }
        return target is not null;
    }
}

/// <summary>A cloud above the player that sends chain lightning into the nearest enemy.</summary>
public sealed class LightningAttackSummon : SkillAttackingSummon
{
    /// <summary>Where the bolts leave the cloud.</summary>
    public SceneObject firePoint = null!;

    public ParticleEmitter? particleSystem;
    float mushroomBonus = 1;

    public override bool Attack() => Lightning.Strike(this, firePoint, particleSystem, "Lightning");

    public override void LateFrameTick() => Lightning.FollowMushroom(this, ref mushroomBonus);
}

public sealed class EvoLightningAttackSummon : SkillEvoSummon
{
    public SceneObject firePoint = null!;
    public ParticleEmitter? particleSystem;
    float mushroomBonus = 1;

    public override bool Attack() => Lightning.Strike(this, firePoint, particleSystem, "LightningEvo");

    public override void LateFrameTick() => Lightning.FollowMushroom(this, ref mushroomBonus);
}

static class Lightning
{
    public static bool Strike(SkillSummon cloud, SceneObject firePoint, ParticleEmitter? sparks, string poolTag)
    {
        var recipe = cloud.GetProjectileRecipe();
        if (EnemyFinder.GetClosestEnemy(cloud.Position2, recipe.areaSize) is not { } target)
        {
            return false;
        }
        sparks?.Object.SetActive(false);
        sparks?.Object.SetActive(true); // begins anew
        ThunderGenerator.SharedInstance.GenerateLightning(firePoint, target, recipe, poolTag, false);
        return true;
    }

    public static void FollowMushroom(SkillSummon cloud, ref float known)
    {
        float now = cloud.player.mushroomBonus;
        if (known != now)
        {
            known = now;
            Tweens.Scale(cloud.Object, now == 1 ? 1 : 1.5f, 0.3f);
        }
    }
}
