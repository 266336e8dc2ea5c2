using System.Collections;
using static AshBastion.Game.EnemyMoves;
using static AshBastion.Game.EnemyShots;

namespace AshBastion.Game;

/// <summary>Moves of enemies that no row of the skills' table starts. Those of bosses lead into the chain of <see cref="BossSkills.Roam"/>.</summary>
public static class SpareSkills
{
    const float WalksFor = 2;   // seconds

    extension(SkillEnemySummon skills)
    {
        /// <summary>Homing shots: one after the time, and more for as long as a skill moves the caster.</summary>
        public IEnumerator SkillShot(EnemySkill enemySkill, AIComponent ai, SceneObject target, float time)
        {
            yield return Wait.Seconds(time);
            if (!IsActive(ai))
            {
                yield break;
            }
            ShootHoming(enemySkill, ai, target.Position2 - ai.specialPoint.Position2);
            if (ai.directionSkill != Vector2.Zero)
            {
                skills.StartRoutine(skills.SkillShot(enemySkill, ai, target, enemySkill.fireRate));
            }
        }

        /// <summary>Shots that come back, all along the line on which the target stood at first.</summary>
        public IEnumerator SkillShot1320034(EnemySkill enemySkill, AIComponent ai, SceneObject target)
        {
            if (!IsActive(ai))
            {
                yield break;
            }
            Play(ai, "Attack");
            var aim = target.Position2 - ai.specialPoint.Position2;
            for (int i = 0; i < enemySkill.shootTime; i++)
            {
                if (!IsActive(ai))
                {
                    yield break;
                }
                ShootReturning(enemySkill, ai, aim, carries: false, bounces: 0);
                yield return Wait.Seconds(enemySkill.fireRate);
            }
            Play(ai, "Idle");
            skills.StartRoutine(BossSkills.Roam(enemySkill, ai, target));
        }

        public IEnumerator Boss1230023_Move(EnemySkill enemySkill, AIComponent ai, SceneObject target)
        {
            if (!IsActive(ai))
            {
                yield break;
            }
            Play(ai, "Walk");
            Move(ai, RandomPositionInFence() - ai.Position2, ai.baseMaxMoveSpeed);
            yield return Wait.Seconds(WalksFor);
            skills.Boss_1230023Attack(enemySkill, ai, target);
        }

        /// <summary>He stands, and brings his pets or throws his axes.</summary>
        public void Boss_1230023Attack(EnemySkill enemySkill, AIComponent ai, SceneObject target)
        {
            if (IsActive(ai))
            {
                Stop(ai);
                skills.StartRoutine(Rng.Range(0, 2) == 1 ? BossSkills.BringPets(enemySkill, ai, target) : BossSkills.ThrowAxes(ai, target));
            }
        }
    }
}
