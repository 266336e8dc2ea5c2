namespace AshBastion.Game;

/// <summary>Runs every enemy skill. Its routines live here, so that what an enemy began outlives it.</summary>
public sealed partial class SkillEnemySummon : Component
{
    public static SkillEnemySummon? instance;

    public void ActiveSkill(EnemySkill enemySkill, AIComponent ai, SceneObject target)
    {
    }

    public void ShootFourDirections(EnemySkill enemySkill, float damageToPlayer, Vector3 posSpawn)
    {
    }

    public void ShootEightDirections(EnemySkill enemySkill, float damageToPlayer, Vector3 posSpawn)
    {
    }

    public void ShootSixDirections_bullet008(EnemySkill enemySkill, float damageToPlayer, Vector3 posSpawn, bool rotateBulletForward)
    {
    }
}

public static class EnemySkillExtensions
{
    /// <summary>Casts the skill, unless the battle is over.</summary>
    public static void Apply(this EnemySkill skill, AIComponent ai, SceneObject target) =>
        SkillEnemySummon.instance.OrNone()?.ActiveSkill(skill, ai, target);
}
