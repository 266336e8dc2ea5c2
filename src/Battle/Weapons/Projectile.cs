/*
 * Moves a pooled shot through its life: launch, search for targets, hit, and return to rest.
 * PhysicsTick does the searching, along one path for shots that hunt the player and another for
 * those that hunt enemies, and both lead to OnTriggerTarget. There the harm is done and piercing,
 * then bounce, is spent until End switches the shot off. OnActivated and OnDeactivated reset the
 * state of one flight, but not piercing, bounce, hitTag or the radii, so whoever launches a reused
 * shot must set those. Subclasses change single steps through the virtual methods.
 */
namespace AshBastion.Game;

/// <summary>Base of every shot, the player's and the enemies'. Shots are pooled and find their targets by themselves.</summary>
[RunOrder(Tick = 110)]
public class Projectile : Component
{
    /// <summary>
    /// Posted by OnTriggerTarget with the target as argument, before piercing or bounce is reduced,
    /// so a listener still sees the old counts.
    /// </summary>
    public const string ImpactEvent = "Projectile.ImpactEvent";
    public const string KillEvent = "Projectile.KillEvent";

    /// <summary>Part of the tag of what this shot hurts.</summary>
    public string hitTag = Tags.Enemy;

    public Harmful? harm;
    public Knockback? kb;
    public MoveComponent2D? move;
    public TrailRenderer? trail;
    public TimeToLive? _timeToLive;
    public int bounce;
    public int piercing;
    public bool isSecondary;

    /// <summary>An enemy shot shrinks before it goes.</summary>
    public bool scalingOnDisable = true;

    /// <summary>
    /// Works together with amountBounce, which counts down with assignments to vector.
    /// </summary>
    bool isMultiBounce;

    /// <summary>An enemy shot that is turned to where it flies, whoever fires it.</summary>
    public bool looksAhead;

    /// <summary>Weapons of the player may destroy this enemy shot.</summary>
    public bool isDestroyable = true;

    public FigureRenderer? animator;

    /// <summary>Hit radius at scale 1.</summary>
    public float radiusTrigger = 0.5f;

    /// <summary>Strikes the closest enemy in every step.</summary>
    public bool isTriggerClosest;

    /// <summary>Half the angle of the hit cone about the shot's up axis; 0 = all round.</summary>
    public float weaponAngle;

    /// <summary>
    /// The ordinary search rewrites both in every step. With isTriggerClosest that line is not
    /// reached, so finalRadiusTrigger must be set from outside.
    /// </summary>
    public float normalRadius, finalRadiusTrigger;
    public bool followerPlayer;
    public float speed;

    /// <summary>The enemy skill that fired this shot.</summary>
    public EnemySkill? enemySkill;

    public bool thisIsBow;

    /// <summary>Names of the enemy shots that this one destroys.</summary>
    public List<string> _blockEnemyProjectTile = [];

    public bool BackToBoss, BossProjectile;
    public ProjectileLimit? projectileLimit;
    public bool isGadgetSkill, firstPick, ignoreSkillMC;
    public ImpactEdgeLimit currentEdgeImpact;

    /// <summary>Hit already, and still inside the radius.</summary>
    public readonly List<SceneObject> _triggedObjects = new(16);

    /// <summary>The skill that shot it.</summary>
    int idSkill;

    /// <summary>
    /// True while the player was within reach at the last step; it has nothing to do with anger. It
    /// limits an enemy shot to one hit per entry.
    /// </summary>
    bool isPlayerInRage;

    /// <summary>
    /// Lives in the Harmful component. Without one it reads 0 and ignores writes, and an enemy shot
    /// with 0 damage never touches the player.
    /// </summary>
    public virtual float damage
    {
        get => harm?.damageAmount ?? 0;
        set
        {
            if (harm is not null)
            {
                harm.damageAmount = value;
            }
        }
    }

    public float knockback
    {
        set
        {
            if (kb is not null)
            {
                kb.knockbackForce = value;
            }
        }
    }

    public float size { set => SetSize(value); }
    public float explosionSize { set => SetExplosionSize(value); }

    public Vector2 vector
    {
        get => move?.vector ?? Vector2.Zero;
        set
        {
            if (move is null)
            {
                return;
            }
            move.vector = value;
            // A new course through this setter uses up one bounce. ReflectBlock and the bounce in
            // OnTriggerTarget write move.vector directly and so use up none.
            if (isMultiBounce && amountBounce > 0)
            {
                amountBounce--;
            }
        }
    }

    /// <summary>Where it flies now; zero while it is about to turn.</summary>
    public virtual Vector2 Heading => vector;

    public bool IsMultiBounce => isMultiBounce;
    public int amountBounce { get; set; }

    public void SetMultiBounce(int amount)
    {
        isMultiBounce = true;
        amountBounce = amount;
    }

    /// <summary>
    /// Also sets the hit radius, since PhysicsTick multiplies radiusTrigger by the scale: 0.5 at
    /// size 2 reaches 1.
    /// </summary>
    public virtual void SetSize(float size)
    {
        Object.LocalScale = new Vector3(size);
    }

    public virtual void SetExplosionSize(float size) { }

    public virtual void SetLifeTime(float value) => _timeToLive?.SetLifeTime(value);

    /// <summary>
    /// The skill's id is needed twice: by Harmful for the damage total, and here for AdjustDamage.
    /// Direction and position are there for overrides.
    /// </summary>
    public virtual void SetUpPrivateData(ProjectileRecipe recipe, Vector2 direction, Vector3 position)
    {
        if (harm is not null)
        {
            harm.IDForCalculateTotalDamage = recipe.idSkill;
        }
        idSkill = recipe.idSkill;
    }

    /// <summary>Shots that fly for long follow the player's strength and their skill's level.</summary>
    protected void AdjustDamage()
    {
        if (SkillGenerator.Instance.OrNone() is not { } skills || Arena.Player is not { } player)
        {
            return;
        }
        // An evolution's multiplier goes before the list by level. Level 1 reads entry 0, and
        // levels outside the list take its nearest end: with five entries level 7 reads the fifth.
        // If neither source has a value the result is 0, and the damage stays as it was.
        float multiplier = skills.GetEvolution(idSkill)?.damageMultiplier
            ?? (skills.GetSkillById(idSkill) is ActiveSkill { listDamageMultiplier: { Count: > 0 } levels } skill ? levels[Math.Clamp(skill.currentLevel - 1, 0, levels.Count - 1)] : 0);
        if (multiplier > 0)
        {
            damage = player.stats[StatType.BulletDamage].ModifyMultiplier(multiplier);
        }
    }

    public override void OnActivated()
    {
        // A reused shot would otherwise pass over enemies that it hit in its last flight.
        _triggedObjects.Clear();
        isPlayerInRage = false;
        currentEdgeImpact = ImpactEdgeLimit.None;
        projectileLimit ??= Get<ProjectileLimit>();
    }

    public override void OnDeactivated()
    {
        isDestroyable = true;
        followerPlayer = false;
        BackToBoss = BossProjectile = ignoreSkillMC = false;
        isMultiBounce = false;
        amountBounce = 0;
        growTime = 0;
        if (enemySkill is { } skill)
        {
            // Cleared before EndShot is called, so that one flight reports its end once and the
            // next starts without a skill. During a scene change nothing is reported.
            enemySkill = null;
            if (!Scenes.IsChanging && SkillEnemySummon.instance.Alive())
            {
                EnemyShots.EndShot(skill, damage, Position);
            }
        }
        thisIsBow = false;
    }

    float growTo, growTime, grown;

    /// <summary>Appears small and reaches its size after some seconds.</summary>
    public void Grow(float size, float seconds)
    {
        (growTo, growTime, grown) = (size, seconds, 0);
        // The hit radius grows along with the picture, because both come from the scale.
        SetSize(0);
    }

    public override void FrameTick()
    {
        if (growTime > 0)
        {
            grown += Time.Delta;
            SetSize(growTo * Ease.OutQuad.At(Math.Min(1, grown / growTime)));
            // Becomes 0 only after the full size has been set, which ends the growth. Grow(2, 1)
            // gives size 1.5 after half a second, as the easing is fast at first.
            growTime = grown < growTime ? growTime : 0;
        }
        if (!followerPlayer || Arena.Player is not { } player)
        {
            return;
        }
        var v = vector;
        // Bends the course a little each frame towards the offset to the player. The offset keeps
        // its length, so a distant player pulls harder; the next line brings the result back to
        // the set speed.
        v += (player.Position2 - Position2 - v) * Math.Clamp(Time.Delta, 0, 1);
        vector = v.Unit() * speed;
    }

    public override void PhysicsTick()
    {
        if (Arena.Player is not { } player)
        {
            return;
        }
        if (hitTag.Contains(Tags.Player))
        {
            if (damage == 0)
            {
                return; // it is lobbed over him
            }
            // The 0.2 is added after scaling, so even a tiny shot keeps some reach: radius 0.5 at
            // scale 2 gives 1.2.
            float reach = radiusTrigger * Math.Abs(Object.LocalScale.X) + 0.2f;
            var target = player.playerHealth.Object;
            bool inside = (target.Position2 - Position2).LengthSquared() < reach * reach;
            // Only a change counts: a player who stays inside is hit once, and again only after
            // leaving and coming back.
            if (inside != isPlayerInRage)
            {
                isPlayerInRage = inside;
                if (inside)
                {
                    OnTriggerTarget(target);
                }
            }
            return;
        }
        if (_blockEnemyProjectTile.Count > 0)
        {
            DestroyEnemyShots();
        }
        if (isTriggerClosest)
        {
            // Does not look at _triggedObjects, so the same enemy can be struck in step after
            // step.
            if (Arena.Enemies!.GetClosestAI(Position2, finalRadiusTrigger, false) is { } closest)
            {
                OnTriggerTarget(closest);
            }
            return;
        }
        normalRadius = finalRadiusTrigger = radiusTrigger * Math.Abs(Object.LocalScale.X);
        // The list is released when the method ends, so an override of Strike must not keep it.
        using var found = Arena.Around(Position2, finalRadiusTrigger);
        if (Arena.Enemies!.hordeSpawner.OrNone()?.currentWave is { boss: > 0 })
        {
            AddBosses(found.List);
        }
        Strike(found.List);
    }

    /// <summary>Bosses are larger than the point at which they are registered.</summary>
    void AddBosses(List<SceneObject> targets)
    {
        using var touching = Arena.Touching(Position2, radiusTrigger);
        foreach (var collider in touching)
        {
            // A boss found by both searches stays in the list once.
            if (collider.Tag == Tags.Boss && !targets.Contains(collider.Object))
            {
                targets.Add(collider.Object);
            }
        }
    }

    protected virtual void Strike(List<SceneObject> targets)
    {
        // Forgets those who have left the radius, so that they can be hit again when they return.
        _triggedObjects.KeepOnly(targets);
        foreach (var target in targets)
        {
            // Asked before each target because the hit before may have ended the shot. With
            // piercing 1 and three enemies in reach, the first is passed through, the second ends
            // the shot and the third is spared.
            if (IsSpent)
            {
                return; // on those before
            }
            if (_triggedObjects.Contains(target) || !target.ActiveInHierarchy || !InCone(target))
            {
                continue;
            }
            if (kb is { byPassKnockBack: true })
            {
                Arena.PushAway(target, kb.knockbackForce);
            }
            OnTriggerTarget(target);
            _triggedObjects.Add(target);
        }
    }

    /// <summary>
    /// Fits the End below, which switches the object off. A subclass that ends in another way
    /// should override both, or Strike goes on hitting.
    /// </summary>
    protected virtual bool IsSpent => !Object.ActiveSelf;

    /// <summary>It has gone through as many as it could.</summary>
    protected virtual void End() => Object.SetActive(false);

    bool InCone(SceneObject target) => weaponAngle <= 0 || Vec.Between(Object.Up, target.Position2 - Position2) <= weaponAngle;

    void DestroyEnemyShots()
    {
        // Counts colliders looked at, not shots destroyed: after three the search stops until the
        // next step.
        int left = 3;
        using var touching = Arena.Touching(Position2, finalRadiusTrigger * 1.5f);
        foreach (var collider in touching)
        {
            if (left-- == 0)
            {
                break;
            }
            var o = collider.Object;
            // Matches by object name, so the list must hold the names exactly. Boss shots and
            // those outside the cone are spared.
            if (_blockEnemyProjectTile.Contains(o.Name) && o.Get<Projectile>() is not { BossProjectile: true } && InCone(o))
            {
                o.SetActive(false);
            }
        }
    }

    /// <summary>Hurts the target, and passes through it, bounces off it or ends.</summary>
    public virtual void OnTriggerTarget(SceneObject target)
    {
        string tag = target.Tag;
        // hitTag need only be a part of the tag, so one shot can hurt several kinds of target.
        bool meant = tag.Contains(hitTag, StringComparison.Ordinal);
        if (meant && harm is not null)
        {
            harm.X(target, thisIsBow);
        }
        // An enemy shot without piercing also stops at fences and at the player's shots. There is
        // no return here, so a hit on the player still posts the event below.
        if (piercing == 0 && hitTag == Tags.Player && tag is Tags.Fence or Tags.PlayerShot or Tags.Player)
        {
            Object.SetActive(false);
        }
        // A fence uses up neither piercing nor bounce and posts no event, even if it was hurt
        // above.
        if (!meant || tag == Tags.Fence)
        {
            return;
        }
        this.PostNotification(ImpactEvent, target);
        // Piercing goes first. A player's shot with piercing 2 and bounce 1 passes through two
        // enemies, bounces off the third and ends at the fourth.
        if (piercing > 0)
        {
            piercing--;
        }
        else if (bounce > 0)
        {
            bounce--;
            if (move is not null)
            {
                var v = move.vector;
                var n = -target.Position2;
                move.vector = (v - n * (2 * Vector2.Dot(v, n))).Unit() * v.Length();
            }
        }
        else
        {
            End();
        }
    }

    public virtual void ReflectBlock(ImpactEdgeLimit edge)
    {
        // The first edge stays recorded, so touching it for several steps does not turn the shot
        // back and forth. OnActivated clears it.
        if (currentEdgeImpact != ImpactEdgeLimit.None || edge == ImpactEdgeLimit.None)
        {
            return;
        }
        currentEdgeImpact = edge;
        if (move is not null)
        {
            var v = move.vector;
            // Top and bottom flip the vertical part, the sides the horizontal one: (3, 4) becomes
            // (3, -4) at the top.
            move.vector = edge is ImpactEdgeLimit.Top or ImpactEdgeLimit.Bottom ? new Vector2(v.X, -v.Y) : new Vector2(-v.X, v.Y);
        }
    }

    /// <summary>
    /// Without a ProjectileLimit the answer is None, which ReflectBlock ignores.
    /// </summary>
    public virtual ImpactEdgeLimit DetectLimitMap() => projectileLimit.OrNone()?.DetectLimit() ?? ImpactEdgeLimit.None;
}

/// <summary>An edge of the view or of the floor, off which shots and some bosses bounce.</summary>
public enum ImpactEdgeLimit
{
    /// <summary>
    /// Zero, so that a field never set means no edge.
    /// </summary>
    None = 0,
    Top = 1,
    Bottom = 2,
    Left = 3,
    Right = 4,
}
