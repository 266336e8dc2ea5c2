namespace AshBastion.Game;

/// <summary>Something that lies on the ground, hops and flies into the player, and then takes effect.</summary>
public class Pickup : Component
{
    const float FlightTime = 0.4f, MagnetTimePerUnit = 0.02f;
    const float LongestFlight = 2; // open ground has no end, and the next wave waits for what lies thousands of steps behind
    const float HopTime = 0.25f, HopLength = 2;

    // A flight is counted here and not by tweens: a magnet calls hundreds of gems at once.
    SceneObject? pickupper;     // to whom it flies
    Vector3 from, hop;
    float flown, flightTime;
    bool picking;

    /// <summary>Names this drop in the reports of what was found and used.</summary>
    public string contextID = "";

    public CrateType typePickUp;

    /// <summary>A star shines where it is picked up by touch.</summary>
    public bool onVfx;

    SceneObject? starGem;
    public Color colorStarGem = Color.White;
    Action? completion;

    public override void OnActivated()
    {
        ResetFlight();
        PellowTracking.Track_Client_Get_Ingame_Item(typePickUp, ref contextID);
    }

    public override void OnDeactivated() => ResetFlight();

    /// <summary>On its way to somebody.</summary>
    public bool IsFlying => pickupper is not null;

    protected void ResetFlight()
    {
        contextID = "";
        picking = false;
        EndFlight();
        HideStar();
        // Whoever counts on its arrival must not wait for ever.
        var waiting = completion;
        completion = null;
        if (!Scenes.IsChanging)
        {
            waiting?.Invoke();
        }
    }

    public override void OnContact(Collider other)
    {
        if (pickupper is null && other.Tag == Tags.PickupRange && Object.ActiveInHierarchy)
        {
            Fly(other.Object, false, null);
        }
    }

    /// <summary>Calls it to somebody. A magnet starts a running flight anew.</summary>
    public void OnPickup(SceneObject target, bool isMagnetPick, Action? onComplete)
    {
        if (isMagnetPick)
        {
            picking = false;
            // Whoever waited for the first flight waits for this one.
            onComplete = completion + onComplete;
            completion = null;
        }
        if (!picking)
        {
            picking = true;
            Fly(target, isMagnetPick, onComplete);
        }
    }

    void Fly(SceneObject pickupper, bool isMagnetPick, Action? onComplete)
    {
        EndFlight();
        completion = onComplete;
        flightTime = isMagnetPick ? Math.Min((pickupper.Position2 - Position2).Length() * MagnetTimePerUnit, LongestFlight) : FlightTime;
        Object.SetParent(pickupper.Parent ?? pickupper);
        if (onVfx && !isMagnetPick)
        {
            SetStarGem(pickupper);
        }
        from = Object.LocalPosition;
        hop = from + new Vector3(from.XY().Unit() * HopLength, 0);
        flown = 0;
        this.pickupper = pickupper;
        flying.Add(this);
    }

    static readonly List<Pickup> flying = [];

    void EndFlight()
    {
        if (pickupper is not null)
        {
            pickupper = null;
            flying.Remove(this);
        }
    }

    /// <summary>Moves all that fly, once a frame.</summary>
    internal static void FlyOn()
    {
        for (int i = flying.Count - 1; i >= 0; i--)
        {
            if (i < flying.Count) // an arrival may end other flights
            {
                flying[i].Advance();
            }
        }
    }

    internal static void ForgetFlights() => flying.Clear();

    void Advance()
    {
        flown += Time.Delta;
        if (flown < HopTime)
        {
            Object.LocalPosition = Vector3.LerpPrecise(from, hop, Ease.OutQuad.At(flown / HopTime));
            return;
        }
        HideStar();
        float t = flightTime <= 0 ? 1 : (flown - HopTime) / flightTime;
        if (t < 1)
        {
            Object.LocalPosition = Vector3.LerpPrecise(hop, Vector3.Zero, Ease.InQuad.At(t));
            return;
        }
        Object.LocalPosition = Vector3.Zero;
        var target = pickupper!;
        EndFlight();
        Arrive(target);
    }

    void Arrive(SceneObject pickupper)
    {
        UsePickup(pickupper);
        if (this is not XPPickup)
        {
            PellowTracking.Track_Client_Get_Ingame_Item(typePickUp, ref contextID);
        }
        var arrived = completion;
        completion = null;
        Object.Park();
        arrived?.Invoke();
    }

    void HideStar()
    {
        starGem.OrNone()?.SetActive(false);
        starGem = null;
    }

    public void SetStarGem(SceneObject player)
    {
        starGem = Arena.Spawn("StarGem", player.Position2 + (Position2 - player.Position2).Unit() * 1.3f);
        if (starGem?.GetInChildren<Drawable>() is { } star)
        {
            star.Color = colorStarGem;
        }
    }

    /// <summary>Runs when the pickup has reached the player.</summary>
    /// <param name="pickupper">The player's pickup range.</param>
    public virtual void UsePickup(SceneObject pickupper) { }

    protected static PlayerController? PlayerOf(SceneObject pickupper) => pickupper.Root.GetInChildren<PlayerController>();

    protected static MapInitializer? Map => MapInitializer.instance.OrNone();
}

/// <summary>Moves the pickups that fly to the player.</summary>
public sealed class PickupFlights : Component
{
    public override void OnCreated() => Pickup.ForgetFlights();

    public override void FrameTick() => Pickup.FlyOn();
}

public enum XPType
{
    XP_GREEN = 0,
    XP_BLUE = 1,
    XP_YELLOW = 2,
    XP_MINI = 3,
}

/// <summary>An experience gem.</summary>
public sealed class XPPickup : Pickup
{
    public const string XPPickupEvent = "XPPickup.XPPickupEvent";

    public float amount = 1;
    public SpriteRenderer? xpSpriteRenderer;
    public Sprite?[] xpSprites = [];

    public override void OnActivated()
    {
        ResetFlight();
        Object.LocalScale = Vector3.One;
        xpSpriteRenderer?.Color = Color.White;
    }

    public void setExp(XPType type)
    {
        (amount, int picture, float scale, colorStarGem) = type switch
        {
            XPType.XP_GREEN => (4, 0, 1f, new Color(0, 255, 255)),
            XPType.XP_BLUE => (10, 1, 1f, new Color(0, 255, 255)),
            XPType.XP_YELLOW => (200, 2, 1f, new Color(0, 0, 255)),
            _ => (1, 0, 0.7f, new Color(0, 255, 255)),
        };
        Object.LocalScale = new Vector3(scale);
        if (xpSpriteRenderer is not null && picture < xpSprites.Length)
        {
            xpSpriteRenderer.Sprite = xpSprites[picture];
            xpSpriteRenderer.Size = type == XPType.XP_YELLOW ? xpSprites[picture]?.WorldSize * 1.15f : null;
        }
        ExpAutoSpawner.listExp.Add(this);
    }

    public override void OnDeactivated()
    {
        base.OnDeactivated();
        ExpAutoSpawner.listExp.Remove(this);
    }

    public override void UsePickup(SceneObject pickupper)
    {
        if (GameController.instance.OrNone()?.endGame == true)
        {
            return;
        }
        if (PlayerOf(pickupper)?.playerXP.OrNone() is { } experience)
        {
            Arena.Play(SoundName.EXP_Pick_Up);
            experience.GainXP(amount);
            if (Map is { } map)
            {
                map.BioFuelCount--;
            }
        }
        this.PostNotification(XPPickupEvent);
    }
}

/// <summary>Coins for the run's purse.</summary>
public sealed class GoldPickup : Pickup
{
    public const string GoldPickupEvent = "GoldPickup.GoldPickupEvent";

    public float amount;
    public SpriteRenderer? goldSpriteRenderer;
    public Sprite?[] goldSprites = [];

    /// <summary>Coins are too many to report each one that appears.</summary>
    public override void OnActivated() => ResetFlight();

    /// <param name="index">The <see cref="CrateType"/> of the coins.</param>
    public void setGold(int index, float amount)
    {
        this.amount = amount;
        int tier = index switch { (int)CrateType.BagCoin => 2, (int)CrateType.PileCoin => 1, _ => 0 };
        if (goldSpriteRenderer is not null && tier < goldSprites.Length)
        {
            goldSpriteRenderer.Sprite = goldSprites[tier];
        }
        if (GameDataManager.Instance.OrNone()?.playMode == PlayMode.GoldMine)
        {
            int stage = GameDataManager.LoginData.dataStage.idStageCurrent;
            int place = Math.Max(0, GameDataManager.stages?.listStages.FindLastIndex(s => s.stageID == stage) ?? 0);
            this.amount += place * (tier switch { 2 => 10, 1 => 3, _ => 1 });
        }
    }

    public override void UsePickup(SceneObject pickupper)
    {
        if (PlayerOf(pickupper)?.playerGold.OrNone() is { } purse)
        {
            Arena.Play(SoundName.Gold_Pick_Up);
            purse.GainGold(amount);
        }
        this.PostNotification(GoldPickupEvent);
    }
}

/// <summary>Meat: heals.</summary>
public sealed class HPPickup : Pickup
{
    const int HeartyTalent = 4;

    /// <summary>Share of all hit points.</summary>
    public float amountRate = 0.3f;

    public override void UsePickup(SceneObject pickupper)
    {
        Arena.Play(SoundName.Recover_HP);
        if (Map is { } map)
        {
            map.numberHeart++;
        }
        if (PlayerOf(pickupper) is not { } player)
        {
            return;
        }
        player.onPickup.Invoke();
        float factor = GameDataManager.LoginData.evolve.keyEvolve.Contains(HeartyTalent) ? 1.1f : 1;
        float heal = factor * (amountRate * player.playerHealth.maxHP * player.stats[StatType.HealingEffect].baseValue)
            + player.stats[StatType.MeatHeal].talentTree;
        Arena.Heal(player, MathF.Floor(heal), Position2);
    }
}

/// <summary>Draws all gems.</summary>
public sealed class MagnetPickup : Pickup
{
    public override void UsePickup(SceneObject pickupper)
    {
        if (Map is { } map)
        {
            map.numberMagnet++;
        }
        Draw(pickupper, false);
    }

    internal static void Draw(SceneObject pickupper, bool goldToo)
    {
        Arena.Play(SoundName.Magnet_Pick_Up);
        PlayerOf(pickupper)?.ShowVFXMagnet();
        using var found = Arena.Tagged(Tags.Pickup);
        foreach (var o in found)
        {
            if (o.Get<Pickup>() is XPPickup or GoldPickup && (goldToo || o.Get<XPPickup>() is not null))
            {
                o.Get<Pickup>()!.OnPickup(pickupper, true, null);
            }
        }
    }
}

/// <summary>Draws all gems and coins.</summary>
public sealed class MagnetGoldPickup : Pickup
{
    public override void UsePickup(SceneObject pickupper) => MagnetPickup.Draw(pickupper, true);
}

/// <summary>Hurts every enemy and clears the air of their shots.</summary>
public sealed class BombPickup : Pickup
{
    /// <summary>Times the player's bullet damage.</summary>
    public float multiDamage = 10;

    public override void UsePickup(SceneObject pickupper)
    {
        Arena.Play(SoundName.Bomb_Explode);
        if (Map is { } map)
        {
            map.numberBomb++;
        }
        GameController.instance.OrNone()?.flashScreen.OrNone()?.Flash(1, 0.5f);
        CameraShaker.Instance.Explosion2D(0.3f, 0.5f, 0.5f);
        if (PlayerOf(pickupper) is not { } player)
        {
            return;
        }
        int damage = (int)player.stats[StatType.BulletDamage].ModifyMultiplier(multiDamage);
        foreach (string tag in new[] { Tags.Enemy, Tags.Boss })
        {
            using var enemies = Arena.Tagged(tag);
            foreach (var enemy in enemies)
            {
                enemy.Get<Health>()?.HPChange(-damage);
                if (tag == Tags.Enemy && enemy.Get<AIComponent>() is not { enemyType: EnemyType.Elite })
                {
                    enemy.Get<Health>()?.RemoveDeadAction(); // who survives has nothing left to drop
                }
            }
        }
        PlayerController.ClearEnemyShots();
        using var fires = Arena.Tagged(Tags.PlayerShot);
        foreach (var fire in fires)
        {
            if (fire.Get<MolotovBurn>()?.hitTag == Tags.Player)
            {
                fire.SetActive(false);
            }
        }
    }
}

public sealed class MushroomPickup : Pickup
{
    public override void UsePickup(SceneObject pickupper)
    {
        Arena.Play(SoundName.Mushroom_PickUp);
        PlayerOf(pickupper)?.ActiveMushroom();
    }
}

/// <summary>Fire for a while.</summary>
public sealed class ChiliPickup : Pickup
{
    public override void UsePickup(SceneObject pickupper)
    {
        if (PlayerOf(pickupper) is not { } player)
        {
            return;
        }
        Arena.Play(SoundName.Chili_Pepper_PickUp);
        if (!player.chiliPepperSkill.Alive())
        {
            if (LoadResourcesController.Instance.LoadPrefSkillByName("ChiliPepper") is not { } template)
            {
                return;
            }
            var made = template.Make(player.Object);
            made.LocalPosition = Vector3.Zero;
            player.chiliPepperSkill = made.Get<ChiliPepperSkill>();
            made.SetActive(true);
        }
        else
        {
            player.chiliPepperSkill.Object.SetActive(false);
            player.chiliPepperSkill.Object.SetActive(true);
        }
        player.chiliPepperSkill.OrNone()?.Begin();
    }
}

/// <summary>Loot that the server will hand over: it comes by itself.</summary>
public sealed class RewardPickup : Pickup
{
    /// <summary>Waits a little longer, once.</summary>
    public bool checkEquipmentDropE;

    public override void UsePickup(SceneObject pickupper) => Arena.Play(SoundName.Find_Pick_Up);

    public override void OnActivated()
    {
        ResetFlight();
        float wait = checkEquipmentDropE ? 1 : 0.5f;
        checkEquipmentDropE = false;
        this.StartDelayMethod(wait, () =>
        {
            if (Find.FirstWithTag(Tags.PickupRange) is { } range)
            {
                OnPickup(range, false, null);
            }
        });
    }
}
