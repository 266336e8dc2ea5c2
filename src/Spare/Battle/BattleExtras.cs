using System.Collections;
using System.Text.Json;

namespace AshBastion.Game;

/// <summary>What the classes of a battle can do besides, and nobody asks of them.</summary>
public static class BattleExtras
{
    // ---- enemies ----

    public static bool IsBoss(this SceneObject o) => o.Is("Champion");

    /// <summary>The objects of all fighters in the square, or null where it is empty. Makes a new list.</summary>
    public static List<SceneObject>? GetArenaAI(this AIController ai, Vector2 center, float radius, bool isOnlyTargetEnemy)
    {
        var found = new List<SceneObject>();
        return ai.GetArenaAI(center, radius, isOnlyTargetEnemy, found) ? found : null;
    }

    extension(AIController)
    {
        /// <summary>Where the enemy stands that is nearest to the player, or zero.</summary>
        public static Vector2 GetClosestAIPos() =>
            AIController.SharedInstance.OrNone() is { } ai ? AIController.GetClosestAIPos(ai.followTransform.Position2) : Vector2.Zero;
    }

    extension<T>(QuadTree<T> tree) where T : IHasRect, IHasID
    {
        /// <summary>Held by this cell itself.</summary>
        public int numberOfNodesInserted => tree.root ? 0 : tree.Count();

        /// <summary>Ids of all whose squares overlap the given one.</summary>
        public List<int> Query(Rectangle searchingArea)
        {
            var found = new List<int>();
            tree.Query(searchingArea, found);
            return found;
        }

        public int Count() => tree.Query(tree.boundry).Count;
    }

    extension<T>(Found<T> found)
    {
        /// <summary>False where nobody is there.</summary>
        public bool Any => found.List.Count > 0;
    }

    public static bool IsBurning(this BurnSystem fires, SceneObject target) => fires.Entry(target) is not null;

    public static void IsCriticalDamage(this DamagePopupSpawner numbers, bool isCritical) => numbers._isCritical = isCritical;

    // ---- the player ----

    extension(LoadoutInitializer loadout)
    {
        public PlayerController Player => loadout.player;
    }

    /// <summary>Whether a point lies outside the floor.</summary>
    public static bool CheckOverLimit(this PlayerController _, float x, float y) => MapBeginConfigure.Instance.OrNone() is { } floor
        && (x < floor.LimitBottomLeft.X || x > floor.LimitTopRight.X || y < floor.LimitBottomLeft.Y || y > floor.LimitTopRight.Y);

    public static void PickUpAllXp(this PlayerController player, Action? onComplete) =>
        player.Magnetise(onComplete, static pickup => pickup is XPPickup ? 0 : null);

    public static IEnumerator KnockbackCR(this PlayerCollider body, Vector3 direction, float duration)
    {
        var player = body.playerController;
        player.disableMove.Flip();
        if (player.playerSprite.OrNone() is { } picture)
        {
            Tweens.MoveLocalY(picture, picture.LocalPosition.Y + 0.35f, duration / 2).SetLoops(2, backAndForth: true);
        }
        for (float t = 0; t < duration; t += Time.Delta)
        {
            player.Position += direction * (7 * Time.Delta);
            yield return null;
        }
        player.disableMove.UnFlip();
    }

    public static IEnumerator InvicibilityCR(this PlayerCollider body, float duration)
    {
        body.health.isInvincible.Flip();
        for (float t = 0; t < duration; t += 0.2f)
        {
            body.flasher.OrNone()?.Flash();
            yield return Wait.Seconds(0.2f);
        }
        body.health.isInvincible.UnFlip();
    }

    public static void OnValueChanged(this PlayerSlideBar bar, float v) => bar.Value = v;

    public static void OnMaxValueChanged(this PlayerSlideBar bar, float v) => bar.maxValue = v;

    // ---- weapons and skills ----

    public static void LoadStats(this Gun gun, StatsHolder newStats) => gun.stats ??= newStats;

    public static void GetPointDirection(this Gun gun)
    {
        if (AIController.GetClosestAIPos(gun.player.Position2) is var enemy && enemy != Vector2.Zero)
        {
            gun.pointDirection = enemy - gun.Position2;
        }
    }

    /// <summary>The recoil.</summary>
    public static void ShotGunAnim(this WeaponShooter shooter) =>
        Tweens.To(shooter.Object, () => shooter.modifyRotate, 10, 0.1f, v => shooter.modifyRotate = v)
            .OnComplete(() => Tweens.To(shooter.Object, () => shooter.modifyRotate, 0, 0.1f, v => shooter.modifyRotate = v));

    public static void SetRecipe(this OrbitalWeapon weapon, ProjectileRecipe rec) => weapon.recipe = rec;

    extension(Projectile shot)
    {
        /// <summary>Shots turn by themselves.</summary>
        public float angle { set { } }
    }

    public static void SetDamage(this MolotovBurn fire, float dmg) => fire.damage = dmg;

    public static bool IsCollisionFence(this MolotovBurn _, SceneObject o) => o.Tag == Tags.Fence;

    public static bool IsCollisionFence(this TrailBurn _, SceneObject o) => o.Tag == Tags.Fence;

    extension(SkillSummon summon)
    {
        public float finalAttackCooldown => summon.schedule.Wait(summon.summonAtkSpdMod);
    }

    extension(QuantumDiscProjectile disc)
    {
        public int CountEvoId => disc.countEvoID;

        public void OnOverideShoot(Projectile projectile) => ((QuantumDiscProjectile)projectile).countEvoID = disc.countEvoID;
    }

    /// <summary>What a burst does to all in its square, from the shot that made the hole.</summary>
    public static void SetValue(this ExplodesBlackHole burst, ProjectileRecipe recipe, int idSkill)
    {
        burst.damage = 7 * Math.Max(recipe.damage * recipe.damageMultiplier, 1);
        burst.IDForCalculateTotalDamage = idSkill;
    }

    /// <summary>Its picture takes one colour and, some seconds later, turns to the other.</summary>
    public static void ColorOpacity(this BlackHole hole, Color beginColor, Color endColor, float timeOpacity)
    {
        var picture = hole.Object.Children[0].GetInChildren<SpriteRenderer>()!;
        picture.Color = beginColor;
        Tweens.Cancel(picture.Object);
        Tweens.Value(picture.Object, 0.1f, 1, 0.35f, share => picture.Color = Color.Lerp(beginColor, endColor, share)).SetDelay(timeOpacity);
    }

    extension(SkillGenerator)
    {
        /// <summary>The weapon that the player wears.</summary>
        public static SkillWeaponData? skillWeapon =>
            SkillPictures.EquippedWeapon() is { } worn ? new SkillWeaponData { id = worn.equipmentId, rarity = worn.currentRarity } : null;
    }

    public static bool CheckLevelChoice(this SkillGenerator skills, SkillData powerup) =>
        skills.skillSelecteds.Count > 2 || powerup.powerupType == PowerupType.Active;

    /// <summary>Fetches a chest without the hop of other finds. Its roll opens at once, whatever else is open.</summary>
    public static IEnumerator Pickup(this SkillChest chest, SceneObject pickupper)
    {
        chest.ground.SetActive(false);
        chest.Object.SetParent(pickupper.Parent ?? pickupper);
        yield return Wait.For(Tweens.MoveLocal(chest.Object, Vector3.Zero, 0.4f).SetEase(Ease.InBack));
        chest.Object.Park(); // or his reach would bring it once more
        var roll = GameController.instance!.skillRollUI;
        roll.owed++;
        roll.Show();
    }

    // ---- the stage ----

    public static string TimeRemainingToString(this GameTimer clock) => clock.TimeToString(clock.timeLimit - clock.timer);

    /// <summary>Zooms alone: the view stays in the box that it has.</summary>
    public static void SetUpCamera(this CameraMap map, Vector2 bottomLeft, Vector2 topRight, float size, float duration)
    {
        var camera = map.camera;
        if (duration <= 0)
        {
            camera.Size = size;
            return;
        }
        Tweens.Value(map.Object, camera.Size, size, duration, value => camera.Size = value);
    }

    extension(StageProgress progress)
    {
        public int CurrentFloor => progress.currentFloor;
    }

    extension(HordeSpawner spawner)
    {
        public DataSpawn? CurrentWave => spawner.currentWave;
        public int IndexCurrentWave => spawner.indexCurrentWave;

        public void ResumeSpawn() => spawner.isPauseSpawn = false;
    }

    extension(MapDesign floor)
    {
        public float HalfWidth => floor.width / 2f;
        public float HalfHeight => floor.height / 2f;
    }

    extension(MapInitializer map)
    {
        public int EnemyKilled { get => map.enemyKilled; set => map.enemyKilled = value; }
        public GameTimer GameTimer => map.gameTimer;

        /// <summary>An empty record under the key of an earlier save format.</summary>
        public void SaveData() => Preferences.SetString("DataSaveGame", JsonSerializer.Serialize(new
        {
            currentTime = 0,
            currentLevelPlayer = 0,
            currentExpPlayer = 0,
            DataSkills = Array.Empty<int>(),
            currentGold = 0,
            currentEnemy = 0,
        }));
    }

    // ---- screens ----

    extension(GameController game)
    {
        public ShootDetector? shootDetector => game.Get<ShootDetector>();
        public HitlessDetector? hitlessDetector => game.Get<HitlessDetector>();
    }

    public static void ScaleMask(this EvernightPanel darkness, float percent, float time) =>
        Tweens.Scale(darkness.unmask, darkness.unmask.LocalScale * percent, time);

    public static void SetUIBestSkill<T>(this ToggleGroupMenu<T> menu, int index, bool active) =>
        menu.entries[index].Get<PowerupIcon>()?.description.OrNone()?.bestSkillImg.OrNone()?.SetActive(active);

    /// <summary>Dies at once: the ways back to life are offered as after any death.</summary>
    public static void OnGiveUp(this PauseState state)
    {
        var game = state.Get<GameController>()!;
        game.ChangeState<CombatState>();
        game.playerHealth.AutoKill(true);
        game.pauseController.UnPause();
        game.powerupListUI.OrNone()?.Hide();
    }

    public static void OnClickQuit(this PlayerSurvivedState state) => state.OnClickRetry();
}
