using Xunit;

namespace AshBastion.Game.Tests;

public sealed class ShotTests : ArenaTest
{
    static ProjectileRecipe Recipe(int piercing = 0, int bounce = 0, float speed = 13) => new()
    {
        objectPoolTag = "WeaponProjectile_1110000",
        damage = 10,
        projectileSpeed = speed,
        size = 1,
        piercing = piercing,
        bounce = bounce,
        lifeTimeDuration = 3,
    };

    static Projectile Fire(ProjectileRecipe recipe) =>
        ProjectileFactory.SharedInstance.SpawnProjectile(recipe, Vector2.UnitX, Vector3.Zero);

    [Fact]
    public void AShotHitsEachEnemyOnItsWayOnceAndEndsWhenItsPiercingIsSpent()
    {
        Open();
        Player.disableAction.Flip();
        Health[] row = [Place(2, 0), Place(4, 0), Place(6, 0)];
        var shot = Fire(Recipe(piercing: 1));
        Run(1);
        Assert.Equal([990, 990, 1000], row.Select(h => h.HP));
        Assert.False(shot.Object.ActiveSelf);
    }

    /// <summary>A boss who stands alone, too.</summary>
    [Fact]
    public void AShotThatComesBackHitsAgain()
    {
        Open();
        Player.disableAction.Flip();
        var enemy = Place(2, 0);
        var shot = Fire(Recipe(piercing: 99));
        Run(0.5f);
        shot.vector = -shot.vector;
        Run(0.5f);
        Assert.Equal(980, enemy.HP);
    }

    /// <summary>The register of who is near is written once a step, and most fall after that.</summary>
    [Fact]
    public void NobodyAimsAtWhoHasJustFallen()
    {
        Open();
        var (near, far) = (Place(2, 0), Place(0, -4));
        Run(0.04f);
        Assert.Same(near.Object, AIController.GetClosestAIObject(Player.Position2, 20));
        near.AutoKill(true);
        Assert.Same(far.Object, AIController.GetClosestAIObject(Player.Position2, 20));
        using var around = Arena.Around(Player.Position2, 20);
        Assert.Equal([far.Object], around.List);
    }

    [Fact]
    public void APooledShotBeginsAnew()
    {
        Open();
        Player.disableAction.Flip();
        var enemy = Place(1, 0);
        var shot = Fire(Recipe(piercing: 5, speed: 0.01f));
        shot.SetMultiBounce(3);
        shot.isDestroyable = false;
        shot.followerPlayer = true;
        shot.BackToBoss = shot.BossProjectile = shot.ignoreSkillMC = true;
        shot.enemySkill = new EnemySkill { id = 1 };
        shot.currentEdgeImpact = ImpactEdgeLimit.Top;
        Run(0.1f);
        shot.Object.SetActive(false);
        shot.Object.SetActive(true);
        Assert.Equal(
            (false, 0, true, false, false, false, null, ImpactEdgeLimit.None, 0),
            (shot.IsMultiBounce, shot.amountBounce, shot.isDestroyable, shot.followerPlayer, shot.BackToBoss, shot.BossProjectile || shot.ignoreSkillMC, shot.enemySkill, shot.currentEdgeImpact, shot._triggedObjects.Count));
        float before = enemy.HP;
        shot.Object.Position2 = enemy.Position2;
        Run(0.1f);
        Assert.True(enemy.HP < before);
    }

    /// <summary>The closest enemy, not the one ahead or the next one in line; and the lash is still seen when it can hurt nobody more.</summary>
    [Theory]
    [InlineData(GunId.Whip)]
    [InlineData(GunId.OathWhip)]
    public void AWhipStrikesTheClosestAndItsLashIsSeenToTheEnd(int whip)
    {
        Open(Gun(magazine: 1, fireRate: 0.5f, reload: 5, whip));
        Player.gun.gunData.duration = [0.3f];
        Player.lastDirection = new Vector3(1, 0, 0);
        var (beyond, behind, ahead) = (Place(-2.6f, 0.2f), Place(-1.5f, 0), Place(3, 0));
        while (behind.HP == behind.maxHP && Time.Now < 5)
        {
            Run(0.02f);
        }
        Run(0.1f);
        Assert.Equal((1000, 990, 1000), (beyond.HP, behind.HP, ahead.HP));
        Assert.True(Player.gun.shooters[0].rangeMeleeCombat!.ActiveInHierarchy);
    }

    /// <summary>A critical one, too.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(14)]
    public void ABoltThatKillsComesBack(int hp)
    {
        Open(Gun(magazine: 6, fireRate: 0.5f, reload: 5, GunId.Crossbow));
        Player.gun.checkRestoreBows = true;
        Player.stats[StatType.CritRate].UpdateBaseValue(101);
        var enemy = Place(4, 0, hp);
        Run(0.1f);
        Player.ChangeState<ShootingState>();
        Run(0.85f);     // one shot
        Assert.Equal((true, 6), (enemy.isDead, Player.ammo.amount));
    }

    /// <summary>A crossbow turns to whoever stands about there; what it becomes shoots straight ahead.</summary>
    [Theory]
    [InlineData(GunId.Crossbow, true)]
    [InlineData(GunId.Ultrabow, false)]
    public void ABowShootsWhereItPoints(int bow, bool turns)
    {
        Open(Gun(magazine: 6, fireRate: 0.5f, reload: 5, bow));
        Player.lastDirection = new Vector3(1, 0, 0);
        var way = Vec.FromAngle(30) * 6;
        var enemy = Place(way.X, way.Y);
        Run(4);
        Assert.Equal(turns, enemy.HP < 1000);
    }

    /// <summary>Also when the gun is turned to an enemy behind him.</summary>
    [Fact]
    public void TheArrowLiesWhereTheGunnerLooks()
    {
        Open();
        Player.pilot = () => Vector2.UnitX;
        Place(-5, 0);
        Run(1);
        var arrow = Player.gun.shooters[0].IndicatorShot!;
        Assert.True(arrow.ActiveInHierarchy);
        Assert.InRange(arrow.Position2.X - Player.Position2.X, 1.5f, 3);
    }

    [Theory]
    [InlineData(1, 0, true)]
    [InlineData(-1, 0, true)]
    [InlineData(0, -1, true)]
    [InlineData(0, 1, false)] // past the wall on its right
    public void AShotEndsAtTheWallAheadOfIt(float x, float y, bool ends)
    {
        Open();
        var way = new Vector2(x, y);
        var shot = Fire(Recipe());
        shot.hitTag = Tags.Player;
        shot.Object.Add(new ProjectileLimit());
        shot.Object.Rotation = 0;
        shot.Position2 = new Vector2(10, 10);
        shot.vector = way * 5;
        new SceneObject("Wall") { Tag = Tags.ShotObstacle, Position2 = shot.Position2 + (ends ? way * 2 : new Vector2(0.9f, 1)) }.Add(new Collider { Size = Vector2.One });
        Run(0.5f);
        Assert.Equal(!ends, shot.Object.ActiveSelf);
    }

    /// <summary>An enemy shot whose time is over goes, whatever fired it.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(1320001, 0)]
    [InlineData(1320053, 2)]
    public void EveryShotEnds(int skill, int bounces)
    {
        Open();
        var shot = Fire(Recipe(speed: 0));
        shot.hitTag = Tags.Player;
        shot.Position2 = new Vector2(20, 20);
        shot.enemySkill = skill == 0 ? null : new EnemySkill { id = skill, bounce = bounces > 0 };
        shot.SetMultiBounce(bounces);
        Run(9);
        Assert.False(shot.Object.ActiveSelf);
    }
}
