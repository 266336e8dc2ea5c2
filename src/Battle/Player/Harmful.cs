namespace AshBastion.Game;

/// <summary>Deals a fixed damage; in area mode once to each fighter that comes into its reach.</summary>
public sealed class Harmful : Component
{
    /// <summary>Tag of the fighters that it may hit. Bosses and fences are hit as well.</summary>
    public string hitTag = Tags.Enemy;

    public float damageAmount;
    public Color colorFlash = Color.White;
    public int IDForCalculateTotalDamage;

    /// <summary>Area mode.</summary>
    public bool isUseFixedUpdate;

    readonly List<SceneObject> _healths = new(16);

    public override void OnActivated() => _healths.Clear();

    /// <summary>Hits somebody once.</summary>
    public void X(SceneObject other, bool thisIsBow)
    {
        string tag = other.Tag;
        if (tag != hitTag && tag != Tags.Boss && tag != Tags.Fence || other.Get<Health>() is not { } health)
        {
            return;
        }
        if (hitTag == Tags.Player)
        {
            health.isFromProjectile = true;
            health.HPChange(-damageAmount, colorFlash);
            Arena.Player?.playerCollider.SpawnHitBlood();
        }
        else
        {
            health.HPChange(-damageAmount, colorFlash);
        }
        if (thisIsBow && health.isDead)
        {
            Arena.Player?.gun.RestoreBows();
        }
        Arena.Credit(IDForCalculateTotalDamage, damageAmount);
        if (isUseFixedUpdate)
        {
            _healths.Add(other);
        }
    }

    public override void PhysicsTick()
    {
        if (!isUseFixedUpdate || Arena.Enemies is not { } enemies)
        {
            return;
        }
        // Bosses in their arena are larger than the point at which they are registered.
        float reach = Math.Abs(Object.WorldScale.X);
        using var found = Arena.Around(Position2, reach + (enemies.Player.isBossSpawning ? enemies.bossRadius : 0));
        for (int i = found.List.Count - 1; i >= 0; i--)
        {
            var away = found.List[i].Position2 - Position2;
            if (found.List[i].Tag != Tags.Boss && Math.Max(Math.Abs(away.X), Math.Abs(away.Y)) > reach)
            {
                found.List.RemoveAt(i);
            }
        }
        _healths.KeepOnly(found.List);
        foreach (var other in found)
        {
            if (!_healths.Contains(other))
            {
                X(other, false);
            }
        }
    }
}
