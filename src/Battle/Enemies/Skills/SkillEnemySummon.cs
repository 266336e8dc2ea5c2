using System.Collections;

namespace AshBastion.Game;

/// <summary>
/// Runs every enemy skill. Its routines live here, so that what an enemy began outlives it. A skill moves its caster only
/// by <see cref="AIComponent.directionSkill"/> and <see cref="AIComponent.maxMoveSpeed"/>: speed 0 stops it, a direction
/// sends it along a line, and no direction with its base speed lets it chase the player again.
/// </summary>
public sealed partial class SkillEnemySummon : Component
{
    public static SkillEnemySummon? instance;

    static SkillEnemySummon()
    {
        World.SceneEnded += () =>
        {
            instance = null;
            blasted.Clear();
        };
    }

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
        switch (r.way)
        {
            // Mobs and elites
            case EnemyWay.Shot:
                StartRoutine(SetData(r, ai, aim, 0, false, false));
                break;
            case EnemyWay.Throw:
                if (IsActive(ai))
                {
                    StartRoutine(SetData(r, ai, ownAim, 0, false, false));
                }
                break;
            case EnemyWay.Fan:
                Skill1320014(r, ai, aim);
                break;
            case EnemyWay.Ring:
                Ring(r, ai, aim, 0);
                break;
            case EnemyWay.Shards:
                ShootBulletArroundAI(r, ai, (int)r.projectilesEachShoot, false, true);
                break;
            case EnemyWay.Hose:
                Stream(r, ai, aim, true);
                break;
            case EnemyWay.Sprint:
                Mob14Attack_skill1310007(r, ai);
                break;
            case EnemyWay.Overtime:
                Run(r, ai, static (_, r, ai, _) => Skill1310010_Elite_009(r, ai));
                break;
            case EnemyWay.Sidestep:
                StartRoutine(Sidestep(r, ai, ownAim));
                break;
            case EnemyWay.Headlong:
                Run(r, ai, static (_, r, ai, target) => Headlong(r, ai, target));
                break;
            case EnemyWay.Dive:
                Run(r, ai, static (me, r, ai, target) => me.Mob21Attack_skill1310011(r, ai, target));
                break;
            case EnemyWay.Spray:
                Run(r, ai, static (me, r, ai, target) => me.Skill1310012(r, ai, target));
                break;
            case EnemyWay.Pool:
                LayFire(r, r.bulletType, ai.Position2, false);
                break;
            case EnemyWay.DeathBurst:
                StartRoutine(SkillEnemy_1310015(r, ai));
                break;
            case EnemyWay.BreakUp:
                Skill1310008(r, ai);
                break;
            case EnemyWay.Bring:
                Bring(r, ai);
                break;
            case EnemyWay.BringAnnounced:
                Run(r, ai, static (_, r, ai, _) => EnemySkill_1310016(r, ai));
                break;
            case EnemyWay.LetOut:
                Run(r, ai, static (_, r, ai, _) => SummonOnce(r, ai));
                break;

            // Bosses: patterns of shots
            case EnemyWay.Stream:
                Stream(r, ai, aim, false);
                break;
            case EnemyWay.Volleys:
                StartRoutine(Skill1320013(r, ai, ownAim));
                break;
            case EnemyWay.AimedRings:
                for (int i = 0; i < r.shootTime; i++)
                {
                    StartRoutine(skill1320023(r, ai, target, r.fireRate * i));
                }
                break;
            case EnemyWay.TurningRings:
                StartRoutine(Skill1320009(r, ai, ownAim));
                break;
            case EnemyWay.SwingAndRings:
                Run(r, ai, static (me, r, ai, _) => me.skill1320003(r, ai));
                break;
            case EnemyWay.Cross:
                Run(r, ai, static (me, r, ai, _) => me.Skill1320027(r, ai));
                break;
            case EnemyWay.MiddleFirst:
                StartRoutine(VTimedFan(r, ai, aim));
                break;
            case EnemyWay.OneBigShot:
                Run(r, ai, static (me, r, ai, _) => me.Skill1320038(r, ai));
                break;
            case EnemyWay.SideFans:
                Run(r, ai, static (me, r, ai, target) => me.Skill1320048(r, ai, target));
                break;
            case EnemyWay.ChargeAndFan:
                Run(r, ai, static (me, r, ai, target) => me.SkillShot1320046(r, ai, target));
                break;
            case EnemyWay.DashAndShoot:
                Skill1320024(r, ai, target);
                break;
            case EnemyWay.Mines:
                Skill1320019(r, ai);
                break;
            case EnemyWay.Turrets:
                Skill1320020(r, ai, aim);
                break;
            case EnemyWay.Eggs:
                Skill1310039_Boss_018(r, ai, aim);
                break;

            // Bosses: charges, jumps, things on the ground
            case EnemyWay.Charge:
                Run(r, ai, static (me, r, ai, target) => me.skill1320002(r, ai, target));
                break;
            case EnemyWay.MarkedCharge:
                Run(r, ai, static (me, r, ai, target) => me.skill1320004(r, ai, target));
                break;
            case EnemyWay.Charges:
                StartRoutine(Charges(r, ai, target, 0.1f, false, "Run"));
                break;
            case EnemyWay.Jousts:
                StartRoutine(Charges(r, ai, target, 0.1f, true, "Run"));
                break;
            case EnemyWay.AnnouncedCharges:
                Run(r, ai, static (me, r, ai, target) => me.Skill1320026(r, ai, target));
                break;
            case EnemyWay.Lunges:
                for (int i = 0; i < r.shootTime; i++)
                {
                    StartRoutine(skill1320022(r, ai, target, r.fireRate * i));
                }
                break;
            case EnemyWay.SplitUp:
                skill1320005(r, ai, ownAim);
                break;
            case EnemyWay.Jump:
                Run(r, ai, static (me, r, ai, _) => me.skill1320006(r, ai));
                break;
            case EnemyWay.Burrow:
                Run(r, ai, static (me, r, ai, _) => me.Skill1320036(r, ai));
                break;
            case EnemyWay.HotFloor:
                HotFloor(r, ai, target);
                break;
            case EnemyWay.Trail:
                Skill1320017(r, ai);
                break;
            case EnemyWay.AcidPools:
                Skill1320018(r, ai, target);
                break;
            case EnemyWay.ChargeAndMines:
                Run(r, ai, static (me, r, ai, target) => me.Skill1320043(r, ai, target));
                break;
            case EnemyWay.MineCircle:
                StartRoutine(ThrowMines(r, ai, GetEquallySpacedPointsAroundPlayer(target.Position2, 6, (int)r.projectilesEachShoot), 0.1f));
                break;
            case EnemyWay.MineField:
                StartRoutine(ThrowMines(r, ai, GetRandomPointsAroundPlayer(target.Position2, 6, (int)r.projectilesEachShoot), 0.2f));
                break;
            case EnemyWay.FillArena or EnemyWay.FillArenaWalking:
                StartRoutine(SummonOverArena(r, ai, r.way == EnemyWay.FillArena));
                break;

            // Bosses whose every move starts the next one
            case EnemyWay.WanderAndShoot or EnemyWay.WanderAndRing:
                Boss_03_RandomSkill(r, ai, target);
                break;
            case EnemyWay.Lash or EnemyWay.BringPets or EnemyWay.ThrowAxes:
                StartRoutine(Boss_12Move(r, ai, target));
                break;
            case EnemyWay.Rush:
                StartRoutine(Boss_13Move(r, ai, target));
                break;
            case EnemyWay.ChaseAndRing or EnemyWay.Stalk:
                RandomSkillBoss13(ai, EnemyWay.ChaseAndRing);
                break;
            case EnemyWay.ThrowHat or EnemyWay.JumpAndRing or EnemyWay.ThrowHatAgain:
                Boss_1230025_RandomSkill(ai, target);
                break;
            default:
                Log.Warning($"Enemy skill ({r.id}) is not yet register");
                break;
        }
    }

    /// <summary>Most casters use a skill again and again: the steps of the first time serve them for good.</summary>
    void Run(EnemySkill r, AIComponent ai, Func<SkillEnemySummon, EnemySkill, AIComponent, SceneObject, IEnumerable> steps)
    {
        if (!ai.casts.TryGetValue(r, out var cast))
        {
            ai.casts[r] = cast = steps(this, r, ai, Player.Object);
        }
        StartRoutine(cast);
    }

    static EnemySkill? Own(AIComponent ai, EnemyWay way)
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
