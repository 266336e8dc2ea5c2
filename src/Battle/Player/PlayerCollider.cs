namespace AshBastion.Game;

/// <summary>Contact damage, the blood of a hit, and the player's death.</summary>
/// <remarks>Ticks after the shots: what protects him from the one that hits him covers a touch in the same step, too.</remarks>
[RunOrder(Tick = 115)]
public sealed class PlayerCollider : Component
{
    const float Tick = 0.1f;
    const float EliteReach = 2, MobReach = 1.2f;

    public PlayerController playerController = null!;
    public Health health = null!;
    public FlashSprite? flasher;
    public ParticleEmitter? deathParticles;
    public ScreenFlash? damageScreenFlash;
    public bool godMode;

    float damagePerStick;
    float time;

    /// <summary>Set by the death, cleared by the revival.</summary>
    public bool deathAnimPlayed { get => health.liesDead; set => health.liesDead = value; }

    public override void OnStarted()
    {
        health.onDeath.Add(OnDeath);
        if (Get<NavObstacle>() is { } obstacle)
        {
            obstacle.Size = new Vector2(0.05f); // enemies come close enough to touch
        }
    }

    public override void OnDestroyed() => health.OrNone()?.onDeath.Remove(OnDeath);

    public override void PhysicsTick()
    {
        if (deathAnimPlayed || godMode || playerController.isImmortal || FindContact() is not { } contact)
        {
            return;
        }
        var o = contact.Object;
        bool fence = o.Is(Tags.Fence);
        if (fence && health.isInvincible.value)
        {
            playerController.Object.Position2 += (Position2 - o.Position2).Unit();
        }
        if (!fence && !o.IsEnemy() && !o.Is(Tags.EnemyShot))
        {
            return;
        }
        var move = o.Get<MoveComponent2D>();
        if (move is null ? !fence : move.thisBlackhole.Alive())
        {
            return;
        }
        time += Time.Step;
        if (time < Tick - 0.001f)
        {
            return;
        }
        time -= Tick;
        // Whoever has touched the strongest once keeps its sting.
        damagePerStick = Math.Max(damagePerStick, contact.damageToPlayer * Tick);
        health.HPChangeFromCollision(-damagePerStick);
        if (contact.damageToPlayer != 0)
        {
            SpawnHitBlood();
        }
    }

    AIComponent? FindContact()
    {
        var here = playerController.Position2;
        using var found = Arena.Around(here, 2);
        AIComponent? contact = null;
        foreach (var o in found)
        {
            if (o.Get<AIComponent>() is not { IsAloft: false } ai)
            {
                continue;
            }
            float distance = (o.Position2 - here).Length();
            switch (ai.enemyType)
            {
                case EnemyType.Elite when distance < EliteReach:
                case EnemyType.Boss when ai.radiusObject == 0 || ai.radiusObject > 0 && distance < ai.radiusObject:
                    return ai;
                case EnemyType.Mob when distance < MobReach:
                    contact = ai;
                    break;
            }
        }
        return contact;
    }

    public void SpawnHitBlood()
    {
        if (Arena.Spawn("HitBlood", playerController.Position2) is { } blood)
        {
            playerController.StartDelayMethod(0.8f, Once.With(blood, static blood => blood.SetActive(false)));
        }
    }

    void OnDeath()
    {
        if (deathAnimPlayed)
        {
            return;
        }
        deathAnimPlayed = true;
        playerController.disableMove.Flip();
        playerController.disableAction.Flip();
        deathParticles.OrNone()?.Play();
        playerController.PlayOnce("Die");
        playerController.gun.gunObj.OrNone()?.SetActive(false);
        damageScreenFlash.OrNone()?.Flash(2);
        if (SelectedMap.Stage is { } stage && MapInitializer.instance.OrNone() is { } map)
        {
            AnalyticsTracking.Track_Wave_End("lose", stage.stageID, map.BioFuelCount, Arena.Enemies?.hordeSpawner?.indexCurrentWave ?? 0);
        }
    }

    /// <summary>Every way back to life gives back all that the death took.</summary>
    public void TakeBackDeath()
    {
        if (!deathAnimPlayed)
        {
            return;
        }
        deathAnimPlayed = false;
        playerController.disableMove.UnFlip();
        playerController.disableAction.UnFlip();
        playerController.gun.gunObj.OrNone()?.SetActive(true);
        playerController.PlayOnce("Idle");
        playerController.Get<Fall>()?.TakeBack();
    }
}
