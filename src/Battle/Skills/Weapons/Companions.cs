namespace AshBastion.Game;

/// <summary>A short burst of growing flames to where the player looks.</summary>
public sealed class ChiliPepperSkill : Component
{
    /// <summary>Its record among the skills of items.</summary>
    public int record;

    /// <summary>Shots left.</summary>
    public int numberShot;

    public string projectileTemplate = "Weapons/ChiliFlame";
    float _shotTimer;
    ItemSkill? found;

    ItemSkill? thisSkill => found ??= GameDataManager.skill?.itemSkill.Find(s => s.id == record);

    string PoolTag => Arena.TagOf(projectileTemplate);

    public override void OnStarted() => Arena.Pool?.AddObject(PoolTag, projectileTemplate, 50, true);

    public void Begin() => numberShot = thisSkill?.numberOfProjectiles ?? 0;

    public override void FrameTick()
    {
        if (PauseController.isPaused || numberShot <= 0 || thisSkill is not { } skill || Arena.Player is not { playerHealth.isDead: false } player)
        {
            return;
        }
        _shotTimer -= Time.Delta;
        if (_shotTimer > 0)
        {
            return;
        }
        _shotTimer += skill.fireRate;
        numberShot--;
        int half = (int)skill.spread / 2;
        var way = player.lastDirection.XY().Unit().Rotated(Rng.Range(-half, half));
        Arena.Play(SoundName.Chili_Pepper_PickUp);
        var flame = ProjectileFactory.SharedInstance!.SpawnProjectile(GetProjectileRecipe(), way, Position).Object;
        float up = way.X < 0 ? -1 : 1;
        flame.LocalScale = new Vector3(0.3f, 0.3f * up, 0);
        Tweens.Scale(flame, new Vector3(skill.bulletSize, skill.bulletSize * up, 0), skill.duration).SetEase(Ease.Linear);
    }

    public ProjectileRecipe GetProjectileRecipe()
    {
        var stats = Arena.Player!.stats;
        var skill = thisSkill!;
        return new ProjectileRecipe
        {
            objectPoolTag = PoolTag,
            damage = stats[StatType.BulletDamage].ModifyMultiplier(skill.damageMultiplier) * stats[StatType.RevolverBonus].baseValue,
            projectileSpeed = skill.projectilesFlightSpeed,
            size = skill.bulletSize,
            knockback = skill.knockback,
            piercing = skill.piercing,
            lifeTimeDuration = skill.duration,
            idSkill = record,
        };
    }
}
