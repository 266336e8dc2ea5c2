using Xunit;

namespace AshBastion.Game.Tests;

public sealed class DamageTests : ArenaTest
{
    static void Base(PlayerController p, StatType type, float value) => p.stats[type].UpdateBaseValue(value);

    public static TheoryData<string, EnemyType, Action<PlayerController>, float> OnEnemies => new()
    {
        { "plain", EnemyType.Mob, _ => { }, 100 },
        { "critical", EnemyType.Mob, p => { Base(p, StatType.CritRate, 100); Base(p, StatType.CritDamage, 150); }, 150 },
        { "boss", EnemyType.Boss, p => { Base(p, StatType.DamageOnBoss, 1.2f); p.stats[StatType.DamageOnBoss].AddEquipmentBonus(0.5f); }, 120 },
        { "elite", EnemyType.Elite, p => Base(p, StatType.DamageOnElite, 1.3f), 130 },
        { "untouched", EnemyType.Mob, p => (p.item_tweakDamageOnEnemyMaxHP, p.item_damageUpEnemyOnMaxHP) = (true, 0.3f), 130 },
        { "healthy", EnemyType.Mob, p => (p.item_tweakDamageOnEnemyHP, p.item_maxDamageUpEnemyOnHP) = (true, 0.4f), 140 },
    };

    [Theory]
    [MemberData(nameof(OnEnemies))]
    public void EnemiesTakeWhatThePlayerCanDo(string what, EnemyType type, Action<PlayerController> change, float loss)
    {
        Open();
        var enemy = Place(5, 5);
        enemy.Get<AIComponent>()!.enemyType = type;
        change(Player);
        enemy.HPChange(-100);
        Assert.Equal((what, loss), (what, MathF.Round(1000 - enemy.HP, 3)));
    }

    public static TheoryData<string, Action<PlayerController>, float, float> OnPlayer => new()
    {
        { "plain", _ => { }, 10, 10 },
        { "small", _ => { }, 0.3f, 0.3f },
        { "armour takes it all: one point", p => p.stats[StatType.Armor].UpdateTalentTreeValue(5), 3, 1 },
        { "reduced", p => p.stats[StatType.ReduceDamage].AddEquipmentBonus(-0.2f), 10, 8 },
        { "mushroom", p => p.ActiveMushroom(), 10, 0 },
        { "shot, immune", p => p.playerHealth.isFromProjectile = p.immuneBulletDamage = true, 10, 1 },
        { "shot, first of ten blocks", p => (p.playerHealth.isFromProjectile, p.numberBulletBlock) = (true, 10), 10, 1 },
        { "shot, last block", p => (p.playerHealth.isFromProjectile, p.numberBulletBlock) = (true, 1), 10, 9 },
        { "invincible", p => p.playerHealth.isInvincible.Flip(), 10, 0 },
    };

    [Theory]
    [MemberData(nameof(OnPlayer))]
    public void ThePlayersProtectionActs(string what, Action<PlayerController> change, float damage, float loss)
    {
        Open();
        change(Player);
        Player.playerHealth.HPChange(-damage);
        Assert.Equal((what, loss), (what, MathF.Round(Player.playerHealth.maxHP - Player.playerHealth.HP, 3)));
    }

    [Fact]
    public void DeathRunsItsCallbacksOnceAndTheNextLifeBeginsWithoutThem()
    {
        Open();
        int drops = 0;
        var enemy = Place(5, 5, 10);
        enemy.AddDeadAction(() => drops++);
        enemy.onHurt.Add(change => // a hurt that hurts again must not kill twice
        {
            if (change != -5)
            {
                enemy.HPChange(-5);
            }
        });
        enemy.HPChange(-8);
        Assert.Equal((1, false), (drops, enemy.Object.ActiveSelf));

        ObjectPooler.SharedInstance!.DeActiveAllPoolObject("TestEnemy");
        enemy.Object.SetActive(true);
        Assert.Equal(10, enemy.HP);
        enemy.HPChange(-10);
        Assert.Equal(1, drops);
    }

    [Fact]
    public void ABossThatOnlyHidesKeepsItsCallbacksAndItsWounds()
    {
        Open();
        bool ended = false;
        var boss = Place(5, 5, 100);
        boss.AddDeadAction(() => ended = true);
        boss.HPChange(-40);
        boss.checkLoadHp = true;
        boss.Object.SetActive(false);
        boss.Object.SetActive(true);
        Assert.Equal(60, boss.HP);
        boss.HPChange(-60);
        Assert.True(ended);
    }

    [Fact]
    public void BurnsDieWithTheirBearer()
    {
        Open();
        Player.disableAction.Flip();
        var enemy = Place(5, 5, 10);
        BurnSystem.SharedInstance.Burn(enemy.Object, 3);
        Run(1.5f);
        Assert.Equal(6, enemy.HP); // one tick of 3 + 1
        enemy.HPChange(-10);

        enemy.Object.SetActive(true); // the pool gives the body to the next one
        Run(3);
        Assert.Equal(10, enemy.HP);
    }

    /// <summary>"30 % slower" leaves 70 % of the way, whoever moves the body, and two slows do not end each other.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ASlowActsOnce(bool crowd)
    {
        Open();
        Player.disableAction.Flip();
        var enemy = Place(15, 0);
        var (ai, body) = (enemy.Get<AIComponent>()!, enemy.Get<MoveComponent2D>()!);
        ai.maxMoveSpeed = 2;
        if (crowd)
        {
            ai.agent = enemy.Object.Add(new NavAgent());
        }
        float free = Walk();
        body.AddSlow(0.3f);
        Assert.Equal(0.7f, Walk() / free, 0.02f);
        body.AddSlow(0.2f);
        body.RemoveSlow(0.3f);
        Assert.Equal(0.8f, Walk() / free, 0.02f);

        float Walk()
        {
            float from = enemy.Position2.X;
            Run(2);
            return from - enemy.Position2.X;
        }
    }

    /// <summary>A slowed enemy is pushed by so much less, not by less in every step.</summary>
    [Fact]
    public void ASlowActsOnceOnAPushToo()
    {
        Open();
        Player.disableAction.Flip();
        float Pushed(float slow)
        {
            var enemy = Place(8, 0);
            var body = enemy.Get<MoveComponent2D>()!;
            enemy.Get<AIComponent>()!.maxMoveSpeed = 2;
            body.percentSlowDown = slow;
            Run(0.02f);
            float from = enemy.Position2.X;
            Knockback.Push(body, Vector2.UnitX, 4);
            Run(0.38f);
            float way = enemy.Position2.X - from;
            enemy.Object.SetActive(false);
            return way;
        }
        Assert.Equal(0.7f, Pushed(0.3f) / Pushed(0), 0.02f);
    }

    /// <summary>Frames do not divide a second: what a tick leaves over counts for the next one.</summary>
    [Theory]
    [InlineData(0.02f)]
    [InlineData(0.07f)]
    public void ABurnTicksOnceASecond(float frame)
    {
        Open();
        Player.disableAction.Flip();
        var enemy = Place(15, 0);
        BurnSystem.SharedInstance.baseBurnDuration = 30;
        BurnSystem.SharedInstance.Burn(enemy.Object, 9);
        Run(30.5f, frame);
        Assert.Equal(1000 - 30 * 10, enemy.HP);
    }

    /// <summary>Who has no force to be pushed with is not stopped either, whatever pushes him.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(0, false)]
    public void APushMovesOnlyWhoCanBePushed(float force, bool pushed)
    {
        Open();
        var body = Place(5, 0).Get<MoveComponent2D>()!;
        body.knockbackForce = force;
        body.vector = -Vector2.UnitX;
        Arena.PushAway(body.Object, 3);
        Assert.Equal((pushed, pushed), (body.timeKnockback > 0, body.vector.X > 0));
    }

    [Fact]
    public void TheSecondLifeHoldsForTwoSecondsOfRealTimeAndOnlyOnce()
    {
        Open();
        GameDataManager.LoginData!.evolve = new Evolve { keyEvolve = [8] };
        SaveSystem.data.countSelectSkill_keyEvoLv20 = 1;
        var health = Player.playerHealth;
        health.HPChange(-1000);
        health.HPChange(-1000);
        Assert.Equal(1, health.HP);
        Time.Scale = 0;
        Run(2.1f);
        Time.Scale = 1;
        health.HPChange(-1000);
        Assert.True(health.isDead);
    }

    /// <summary>Healed in the moment of his death he would lie there alive, and nobody would offer a way back.</summary>
    [Fact]
    public void OnlyARevivalWakesTheDead()
    {
        Open();
        var health = Player.playerHealth;
        health.HPChange(-1000);
        health.HPChange(10);
        Arena.Heal(Player, 10, Player.Position2);
        health.maxHP += 20;
        Assert.True(health.isDead);
        Assert.DoesNotContain(ObjectPooler.SharedInstance!.GetAllPooledObjects("PF_HPPoppup")!, number => number.ActiveInHierarchy);
        Player.OnRevival(30);
        Assert.Equal(30, health.HP);
    }
}
