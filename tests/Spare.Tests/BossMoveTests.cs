using Xunit;

namespace AshBastion.Game.Tests;

public sealed class BossMoveTests : BattleTest
{
    const int ElderGrudge = 1230023, Homing = 1320007, Lash = 1320029, Pets = 1320030, Axes = 1320047;

    readonly AIComponent boss;

    static SkillEnemySummon Skills => SkillEnemySummon.instance!;
    static SceneObject Target => Trial.Player.Object;

    /// <summary>He has arrived and does nothing by himself; nobody shoots at him.</summary>
    public BossMoveTests()
    {
        var rows = GameDataManager.stages!.listStages[0].listDataSpawn;
        int last = rows.FindLastIndex(row => row.boss > 0);
        rows[last].boss = ElderGrudge;
        Start(row: last, health: 1000);
        Find.First<Pilot>()!.Object.Destroy();
        Trial.Player.disableAction.Flip();
        Run(6);
        boss = Assert.Single(AIController.aiComponents);
        Skills.StopAllRoutines();
        (boss.directionSkill, boss.maxMoveSpeed) = (Vector2.Zero, 0);
        boss.Position2 = Target.Position2 + new Vector2(0, 12);
    }

    static EnemySkill Skill(int id) => GameDataManager.enemy!.listEnemySkill.Find(skill => skill.id == id)!;

    static List<Projectile> Shots(int skill) =>
        [.. Trial.Horde.OP.GetAllPooledObjects(Skill(skill).bulletType)!.Where(o => o.ActiveInHierarchy).Select(o => o.Get<Projectile>()!)];

    [Fact]
    public void Homing_shots_go_on_while_a_skill_moves_him_and_one_more_comes_after_it()
    {
        Skill(Homing).fireRate = 0.2f;
        boss.directionSkill = Vector2.UnitX;
        Skills.StartRoutine(Skills.SkillShot(Skill(Homing), boss, Target, 0.3f));
        Run(0.2f);
        Assert.Empty(Shots(Homing));
        Run(0.4f);
        Assert.Equal(2, Shots(Homing).Count(shot => shot.followerPlayer));
        boss.directionSkill = Vector2.Zero;
        Run(0.8f);
        Assert.Equal(3, Shots(Homing).Count);
    }

    [Fact]
    public void Returning_shots_keep_their_first_aim_and_then_he_roams()
    {
        Skill(Lash).fireRate = 0.2f;
        var aim = Vector2.Normalize(Target.Position2 - boss.specialPoint.Position2);
        Skills.StartRoutine(Skills.SkillShot1320034(Skill(Lash), boss, Target));
        Target.Position2 += new Vector2(5, 0);
        Run(0.5f);
        Assert.Equal((3, 0f), (Shots(Lash).Count, boss.maxMoveSpeed));
        Assert.All(Shots(Lash), shot =>
        {
            Assert.True(shot is { BackToBoss: true, enemySkill: null, IsMultiBounce: false });
            Assert.Equal(0, Vector2.Distance(aim, Vector2.Normalize(shot.vector)), 0.001f);
        });
        Run(0.3f);
        Assert.Equal(boss.baseMaxMoveSpeed, boss.maxMoveSpeed);
    }

    [Fact]
    public void He_walks_two_seconds_and_then_either_brings_pets_or_throws_axes()
    {
        HashSet<(bool Pets, bool Axes)> seen = [];
        for (int i = 0; i < 10; i++)
        {
            Skills.StartRoutine(Skills.Boss1230023_Move(Skill(Pets), boss, Target));
            Run(1.9f);
            Assert.Equal(boss.baseMaxMoveSpeed, boss.maxMoveSpeed);
            Run(0.2f);
            Assert.Equal(0, boss.maxMoveSpeed);
            Run(1.1f);
            seen.Add((AIController.aiComponents.Count > 1, Shots(Axes).Count > 0));
            Skills.StopAllRoutines();
            Shots(Axes).ForEach(shot => shot.Object.SetActive(false));
            AIController.aiComponents.FindAll(ai => ai != boss).ForEach(pet => pet.Object.SetActive(false));
        }
        Assert.Equal([(false, true), (true, false)], seen.Order());
    }
}
