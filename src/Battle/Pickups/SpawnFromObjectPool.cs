namespace AshBastion.Game;

/// <summary>What an enemy leaves behind: experience, a chest, its remains.</summary>
public sealed class SpawnFromObjectPool : Component
{
    /// <summary>Pool tag of its remains.</summary>
    public string tagEnemyDeath = "";

    /// <summary>Rolls the gem of a mob by the weights of its record.</summary>
    public void SpawnExp(int idMob)
    {
        if (GameDataManager.enemy is not { } records || HordeSpawner.FindById(records.listMob, idMob) is not { } mob)
        {
            return;
        }
        int gems = mob.weightGreen + mob.weightBlue + mob.weightYellow, sum = gems + mob.weightNothing;
        float rate = GameController.instance.OrNone()?.bioFuelDropRate ?? 1;
        if (sum <= 0 || rate <= 0)
        {
            return;
        }
        float draw = (int)(sum / rate) * Rng.Value;
        ReadOnlySpan<int> weights = [mob.weightGreen, mob.weightBlue, mob.weightYellow];
        for (int i = 0; i < weights.Length; i++)
        {
            if (draw < weights[i])
            {
                DropGem((XPType)i);
                return;
            }
            draw -= weights[i];
        }
    }

    void DropGem(XPType type)
    {
        if (Arena.Spawn("SmallXP", Position2)?.Get<XPPickup>() is not { } gem)
        {
            return;
        }
        gem.setExp(type);
        GemShine.Instance.OrNone()?.Leap(gem);
        if (MapInitializer.instance.OrNone() is { } map)
        {
            map.BioFuelCount++;
        }
    }

    public SkillChest? SpawnSkillChest() => Arena.Spawn("SkillChest", Position2)?.Get<SkillChest>();

    /// <summary>The remains slide on the way on which the enemy was pushed.</summary>
    public void SpawnEnemyDeathFX(Color color)
    {
        var split = Get<AIComponent>() is { bossMini: { } rider } body && body.Lacks("head") ? rider : null;
        if (tagEnemyDeath.Length == 0 || Arena.Pool?.GetPooledObject(split is null ? tagEnemyDeath : "Boss_002_Death 2") is not { } remains)
        {
            return;
        }
        remains.Position2 = Position2;
        remains.LocalScale = Object.LocalScale;
        if (remains.Get<EnemyRemains>() is { } fallen && Get<AIComponent>()?.animator is { } living)
        {
            fallen.figure.Sprite = living.figure.Sprite;
            fallen.Throw(Arena.Player is { } player ? Position2 - player.Position2 : Vector2.UnitX, Get<DamagePopupSpawner>()?.LastDamage / Get<Health>()?.maxHP ?? 0);
        }
        remains.SetActive(true);
        if (split is not null && Arena.Pool.GetPooledObject("MiniBoss_Death") is { } head)
        {
            remains.Get<EnemyRemains>()?.figure.Part("head").Visible = false;
            head.Position2 = split.Position2;
            head.LocalScale = Object.LocalScale;
            head.Get<EnemyRemains>()?.Throw(split.Position2 - Position2, 1);
            head.SetActive(true);
        }
        if (remains.Get<SpriteFX>()?.spriteRenderer.OrNone() is { } picture)
        {
            picture.Color = color;
        }
        if (Get<MoveComponent2D>() is { timeKnockback: > 0 } move)
        {
            var to = Position2 + move.vectorBeforeKnockback * move.timeBefore;
            Tweens.Move(remains, new Vector3(to, remains.Position.Z), move.timeBefore).SetEase(Ease.OutQuad);
        }
    }
}
