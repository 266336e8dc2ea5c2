namespace AshBastion.Game;

/// <summary>
/// Runs every enemy skill. Its routines live here, so that what an enemy began outlives it. A skill moves its caster only
/// by <see cref="AIComponent.directionSkill"/> and <see cref="AIComponent.maxMoveSpeed"/>: speed 0 stops it, a direction
/// sends it along a line, and no direction with its base speed lets it chase the player again.
/// </summary>
public sealed partial class SkillEnemySummon : Component
{
    public static SkillEnemySummon? instance;

    static SkillEnemySummon() => World.WasReset += () => instance = null;

    static PlayerController Player => AIController.SharedInstance!.Player;
    static ObjectPooler Pool => ObjectPooler.SharedInstance!;

    public override void OnCreated()
    {
        if (instance == null)
        {
            instance = this;
        }
    }

    /// <summary>Casts the skill, unless there is none or the battle is over.</summary>
    public static void Cast(EnemySkill? skill, AIComponent ai, SceneObject target)
    {
        if (skill is not null)
        {
            instance.OrNone()?.ActiveSkill(skill, ai, target);
        }
    }

    public void ActiveSkill(EnemySkill r, AIComponent ai, SceneObject target)
    {
        var aim = target.Position2 - ai.specialPoint.Position2;
        var ownAim = target.Position2 - ai.Position2;
        switch (r.id)
        {
            // Mobs and elites
            case 1310000 or 1310005:
                Arena.Play(SoundName.Monster_Bullet, ai.Position2);
                StartRoutine(SetData(r, ai, aim, 0, false, false));
                break;
            case 1310001:
                LayFire(r, r.bulletType, ai.Position2, false);
                break;
            case 1310002:
                SummonLiveRounds(ai);
                break;
            case 1310003 or 1320014:
                Skill1320014(r, ai, aim);
                break;
            case 1310004:
                Ring(r, ai, aim, 0);
                break;
            case 1310006:
                Stream(r, ai, aim, true);
                break;
            case 1310007 or 1310022:
                StartRoutine(Mob14Attack_skill1310007(r, ai));
                break;
            case 1310008:
                Skill1310008(ai, 1210024);
                break;
            case 1310009:
                Skill1310008(ai, 1210023);
                break;
            case 1310010:
                StartRoutine(Skill1310010_Elite_009(r, ai));
                break;
            case 1310011:
                StartRoutine(Mob21Attack_skill1310011(r, ai, target));
                break;
            case 1310012:
                StartRoutine(Skill1310012(r, ai, target));
                break;
            case 1310014 or 1310024:
                if (IsActive(ai))
                {
                    StartRoutine(SetData(r, ai, ownAim, 0, false, false));
                }
                break;
            case 1310015:
                StartRoutine(SkillEnemy_1310015(r, ai));
                break;
            case 1310016:
                StartRoutine(EnemySkill_1310016(ai));
                break;
            case 1310017:
                StartRoutine(SummonOnce(r, ai, "Mob_025", 1210030, 0.75f));
                break;
            case 1310018:
                StartRoutine(SummonOnce(r, ai, "Mob_026", 1210031, 1.8f));
                break;
            case 1310019:
                ShootBulletArroundAI(r, ai, 3, false, true);
                break;
            case 1310020:
                ShootBulletArroundAI(r, ai, 6, false, true);
                break;
            case 1310021:
                ShootBulletArroundAI(r, ai, 9, false, true);
                break;

            case 1310023:
                StartRoutine(Sidestep(r, ai, ownAim));
                break;
            case 1310025:
                StartRoutine(Headlong(r, ai, target));
                break;

            // Bosses: patterns of shots
            case 1320000 or 1320049:
                Arena.Play(SoundName.Monster_Bullet_Multi, ai.Position2);
                for (int i = 0; i < Math.Min(3, r.projectilesEachShoot); i++)
                {
                    StartRoutine(SetData(r, ai, aim.Rotated(-15 + 15 * i), 0, false, false));
                }
                break;
            case 1320001 or 1320015 or 1320016:
                Arena.Play(SoundName.Monster_Bullet, ai.Position2);
                Stream(r, ai, aim, false);
                break;
            case 1320003:
                StartRoutine(skill1320003(r, ai));
                break;
            case 1320009 or 1320010:
                StartRoutine(Skill1320009(r, ai, ownAim));
                break;
            case 1320013:
                StartRoutine(Skill1320013(r, ai, ownAim));
                break;
            case 1320019:
                Skill1320019(r, ai);
                break;
            case 1320020:
                Skill1320020(r, ai, aim);
                break;
            case 1320023:
                for (int i = 0; i < r.shootTime; i++)
                {
                    StartRoutine(skill1320023(r, ai, target, r.fireRate * i));
                }
                break;
            case 1320024:
                Skill1320024(r, ai, target);
                break;
            case 1320027:
                StartRoutine(Skill1320027(r, ai));
                break;
            case 1320028 or 1320042:
                StartRoutine(VTimedFan(r, ai, aim));
                break;
            case 1320038:
                StartRoutine(Skill1320038(r, ai));
                break;
            case 1320039:
                Skill1310039_Boss_018(r, ai, aim);
                break;
            case 1320040:
                Log.Warning("Skill 40 is not yet register");
                break;
            case 1320046:
                StartRoutine(SkillShot1320046(r, ai, target));
                break;
            case 1320048:
                StartRoutine(Skill1320048(r, ai, target));
                break;

            // Bosses: charges, jumps, things on the ground
            case 1320002:
                StartRoutine(skill1320002(r, ai, ownAim));
                break;
            case 1320004:
                StartRoutine(skill1320004(r, ai, target));
                break;
            case 1320005:
                skill1320005(r, ai, ownAim);
                break;
            case 1320006:
                StartRoutine(skill1320006(r, ai));
                break;
            case 1320011 or 1320035:
                StartRoutine(Charges(r, ai, target, 0.1f, false, "Run"));
                break;
            case 1320037:
                StartRoutine(Charges(r, ai, target, 0.1f, true, "Run"));
                break;
            case 1320026:
                StartRoutine(Skill1320026(r, ai, target));
                break;
            case 1320017:
                Skill1320017(r, ai);
                break;
            case 1320018:
                Skill1320018(r, ai, target);
                break;
            case 1320022:
                for (int i = 0; i < r.shootTime; i++)
                {
                    StartRoutine(skill1320022(r, ai, target, r.fireRate * i));
                }
                break;
            case 1320036:
                StartRoutine(Skill1320036(r, ai));
                break;
            case 1320054:
                StartRoutine(HotFloor(r, ai, target));
                break;
            case 1320043:
                StartRoutine(Skill1320043(r, ai, target));
                break;
            case 1320044:
                StartRoutine(ThrowMines(r, ai, GetEquallySpacedPointsAroundPlayer(target.Position2, 6, (int)r.projectilesEachShoot), 0.1f));
                break;
            case 1320045:
                StartRoutine(ThrowMines(r, ai, GetRandomPointsAroundPlayer(target.Position2, 6, (int)r.projectilesEachShoot), 0.2f));
                break;

            // Bosses: summons and behaviour that never ends
            case 1320012 or 1320041:
                SpawnMob("Mob_009", 50);
                StartRoutine(SummonOverArena(ai, "Mob_009", 1210009, true));
                break;
            case 1320050:
                SpawnMob("Mob_010", 50);
                StartRoutine(SummonOverArena(ai, "Mob_010", 1210013, false));
                break;
            case 1320007 or 1320008:
                Boss_03_RandomSkill(r, ai, target);
                break;
            case 1320029 or 1320030 or 1320047:
                StartRoutine(Boss_12Move(r, ai, target));
                break;
            case 1320031 or 1320032:
                StartRoutine(Boss_13Move(r, ai, target));
                break;
            case 1320033 or 1320034:
                RandomSkillBoss13(ai, 1320033);
                break;
            case 1320051 or 1320052 or 1320053:
                Boss_1230025_RandomSkill(ai, target);
                break;
            default:
                Log.Warning($"Enemy skill ({r.id}) is not yet register");
                break;
        }
    }

    static bool IsActive(AIComponent ai) => ai.Alive() && ai.Object.ActiveInHierarchy;

    static void Play(AIComponent ai, string state) => ai.animator?.Play(state);

    static void Stop(AIComponent ai) => ai.maxMoveSpeed = 0;

    static void Move(AIComponent ai, Vector2 direction, float speed) => (ai.directionSkill, ai.maxMoveSpeed) = (direction, speed);

    /// <summary>Hands the caster back to chasing the player.</summary>
    static void Release(AIComponent ai)
    {
        ai.directionSkill = Vector2.Zero;
        ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
        Play(ai, "Walk");
    }

    public void GoToTarget(AIComponent ai, SceneObject target, float speed)
    {
        Play(ai, "Walk");
        Move(ai, Vector2.Zero, speed);
    }
}
