using System.Collections;
using static AshBastion.Game.EnemyMoves;
using static AshBastion.Game.EnemyShots;

namespace AshBastion.Game;

/// <summary>
/// Runs every enemy skill. Its routines live here, so that what an enemy began outlives it. A skill moves its caster only
/// by <see cref="AIComponent.directionSkill"/> and <see cref="AIComponent.maxMoveSpeed"/>: speed 0 stops it, a direction
/// sends it along a line, and no direction with its base speed lets it chase the player again.
/// </summary>
public sealed class SkillEnemySummon : Component
{
    public static SkillEnemySummon? instance { get; private set; }

    static SkillEnemySummon()
    {
        World.SceneEnded += () =>
        {
            instance = null;
            blasted.Clear();
        };
    }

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
                StartRoutine(ShotAfter(r, ai, aim, 0, false, false));
                break;
            case EnemyWay.Throw:
                if (IsActive(ai))
                {
                    StartRoutine(ShotAfter(r, ai, ownAim, 0, false, false));
                }
                break;
            case EnemyWay.Fan:
                ShotSkills.Fan(r, ai, aim);
                break;
            case EnemyWay.Ring:
                Ring(r, ai, aim, 0);
                break;
            case EnemyWay.Shards:
                ShotSkills.Shards(r, ai, (int)r.projectilesEachShoot, false, true);
                break;
            case EnemyWay.Hose:
                Stream(r, ai, aim, true);
                break;
            case EnemyWay.Sprint:
                if (IsActive(ai))
                {
                    StartRoutine(ChargeSkills.Sprint(r, ai));
                }
                break;
            case EnemyWay.Overtime:
                Run(r, ai, static (r, ai, _) => ChargeSkills.Overtime(r, ai));
                break;
            case EnemyWay.Sidestep:
                StartRoutine(ChargeSkills.Sidestep(r, ai, ownAim));
                break;
            case EnemyWay.Headlong:
                Run(r, ai, static (r, ai, target) => ChargeSkills.Headlong(r, ai, target));
                break;
            case EnemyWay.Dive:
                Run(r, ai, static (r, ai, target) => ChargeSkills.Dive(r, ai, target));
                break;
            case EnemyWay.Spray:
                Run(r, ai, static (r, ai, target) => ChargeSkills.Spray(r, ai, target));
                break;
            case EnemyWay.Pool:
                GroundSkills.LayFire(r, r.bulletType, ai.Position2, false);
                break;
            case EnemyWay.DeathBurst:
                GroundSkills.DeathBurst(r, ai);
                break;
            case EnemyWay.BreakUp:
                SummonSkills.BreakUp(r, ai);
                break;
            case EnemyWay.Bring:
                SummonSkills.Bring(r, ai);
                break;
            case EnemyWay.BringAnnounced:
                Run(r, ai, static (r, ai, _) => SummonSkills.BringAnnounced(r, ai));
                break;
            case EnemyWay.LetOut:
                Run(r, ai, static (r, ai, _) => SummonSkills.LetOut(r, ai));
                break;

            // Bosses: patterns of shots
            case EnemyWay.Stream:
                Stream(r, ai, aim, false);
                break;
            case EnemyWay.Volleys:
                StartRoutine(ShotSkills.Volleys(r, ai, ownAim));
                break;
            case EnemyWay.AimedRings:
                for (int i = 0; i < r.shootTime; i++)
                {
                    StartRoutine(ShotSkills.AimedRing(r, ai, target, r.fireRate * i));
                }
                break;
            case EnemyWay.TurningRings:
                StartRoutine(ShotSkills.TurningRings(r, ai, ownAim));
                break;
            case EnemyWay.SwingAndRings:
                Run(r, ai, static (r, ai, _) => ShotSkills.SwingAndRings(r, ai));
                break;
            case EnemyWay.Cross:
                Run(r, ai, static (r, ai, _) => ShotSkills.Cross(r, ai));
                break;
            case EnemyWay.MiddleFirst:
                StartRoutine(ShotSkills.MiddleFirst(r, ai, aim));
                break;
            case EnemyWay.OneBigShot:
                Run(r, ai, static (r, ai, _) => ShotSkills.OneBigShot(r, ai));
                break;
            case EnemyWay.SideFans:
                Run(r, ai, static (r, ai, target) => ShotSkills.SideFans(r, ai, target));
                break;
            case EnemyWay.ChargeAndFan:
                Run(r, ai, static (r, ai, target) => ChargeSkills.ChargeAndFan(r, ai, target));
                break;
            case EnemyWay.DashAndShoot:
                Run(r, ai, static (r, ai, target) => ChargeSkills.DashAndShoot(r, ai, target));
                break;
            case EnemyWay.Mines:
                GroundSkills.Mines(r, ai);
                break;
            case EnemyWay.Turrets:
                GroundSkills.Turrets(r, ai, aim);
                break;
            case EnemyWay.Eggs:
                GroundSkills.Eggs(r, ai, aim);
                break;

            // Bosses: charges, jumps, things on the ground
            case EnemyWay.Charge:
                Run(r, ai, static (r, ai, target) => ChargeSkills.Charge(r, ai, target));
                break;
            case EnemyWay.MarkedCharge:
                Run(r, ai, static (r, ai, target) => ChargeSkills.MarkedCharge(r, ai, target));
                break;
            case EnemyWay.Charges:
                StartRoutine(ChargeSkills.Charges(r, ai, target, 0.1f, false, "Run"));
                break;
            case EnemyWay.Jousts:
                StartRoutine(ChargeSkills.Charges(r, ai, target, 0.1f, true, "Run"));
                break;
            case EnemyWay.AnnouncedCharges:
                Run(r, ai, static (r, ai, target) => ChargeSkills.AnnouncedCharges(r, ai, target));
                break;
            case EnemyWay.Lunges:
                for (int i = 0; i < r.shootTime; i++)
                {
                    StartRoutine(ChargeSkills.Lunge(r, ai, target, r.fireRate * i));
                }
                break;
            case EnemyWay.SplitUp:
                ChargeSkills.SplitUp(r, ai, ownAim);
                break;
            case EnemyWay.Jump:
                Run(r, ai, static (r, ai, _) => ChargeSkills.Jump(r, ai));
                break;
            case EnemyWay.Burrow:
                Run(r, ai, static (r, ai, _) => ChargeSkills.Burrow(r, ai));
                break;
            case EnemyWay.HotFloor:
                GroundSkills.HotFloor(r, ai, target);
                break;
            case EnemyWay.Trail:
                GroundSkills.Trail(r, ai);
                break;
            case EnemyWay.AcidPools:
                GroundSkills.AcidPools(r, ai, target);
                break;
            case EnemyWay.ChargeAndMines:
                Run(r, ai, static (r, ai, target) => GroundSkills.ChargeAndMines(r, ai, target));
                break;
            case EnemyWay.MineCircle:
                StartRoutine(GroundSkills.ThrowMines(r, ai, PointsAround(target.Position2, 6, (int)r.projectilesEachShoot), 0.1f));
                break;
            case EnemyWay.MineField:
                StartRoutine(GroundSkills.ThrowMines(r, ai, RandomPointsAround(target.Position2, 6, (int)r.projectilesEachShoot), 0.2f));
                break;
            case EnemyWay.FillArena or EnemyWay.FillArenaWalking:
                StartRoutine(SummonSkills.FillArena(r, ai, r.way == EnemyWay.FillArena));
                break;

            // Bosses whose every move starts the next one
            case EnemyWay.WanderAndShoot or EnemyWay.WanderAndRing:
                BossSkills.Wander(r, ai, target);
                break;
            case EnemyWay.Lash or EnemyWay.BringPets or EnemyWay.ThrowAxes:
                StartRoutine(BossSkills.Roam(r, ai, target));
                break;
            case EnemyWay.Rush:
                StartRoutine(BossSkills.Rush(r, ai, target));
                break;
            case EnemyWay.ChaseAndRing or EnemyWay.Stalk:
                BossSkills.NextOfThree(ai, EnemyWay.ChaseAndRing);
                break;
            case EnemyWay.ThrowHat or EnemyWay.JumpAndRing or EnemyWay.ThrowHatAgain:
                BossSkills.HatOrJump(ai, target);
                break;
            default:
                Log.Warning($"Enemy skill ({r.id}) is not yet register");
                break;
        }
    }

    /// <summary>Most casters use a skill again and again: the steps of the first time serve them for good.</summary>
    void Run(EnemySkill r, AIComponent ai, Func<EnemySkill, AIComponent, SceneObject, IEnumerable> steps)
    {
        if (!ai.casts.TryGetValue(r, out var cast))
        {
            ai.casts[r] = cast = steps(r, ai, EnemyMoves.Player.Object);
        }
        StartRoutine(cast);
    }
}
