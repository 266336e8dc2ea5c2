namespace AshBastion.Game;

/// <summary>Thunder strikes and chain lightning.</summary>
public sealed class ThunderGenerator : Component
{
    public const string ThunderHitEvent = "ThunderGenerator.ThunderHitEvent";

    const float ChainReach = 5;
    const int LaserBeam = 1120007;

    public static ThunderGenerator SharedInstance { get; private set; } = null!;

    static ThunderGenerator() => World.SceneEnded += () => SharedInstance = null!;

    public string objectPoolTag = "Thunder", beamObjectPoolTag = "ThunderETBeam";
    public string lightningPoolTag = "Lightning", evolightningPoolTag = "LightningEvo";
    public StatMod damageMod = new();
    public float sizeMultiplier = 1;

    public override void OnCreated() => SharedInstance = this;

    public override void OnStarted()
    {
        Pool(objectPoolTag, 10);
        Pool(beamObjectPoolTag, 10);
        Pool(lightningPoolTag, 20);
        Pool(evolightningPoolTag, 20);

        static void Pool(string tag, int amount)
        {
            if (Templates.Has(ResourcesFolderPath.FOLDER_WEAPONS + tag))
            {
                Arena.Pool?.AddObject(tag, ResourcesFolderPath.FOLDER_WEAPONS + tag, amount, true);
            }
        }
    }

    /// <summary>Calls down one strike. It hurts through its own area, so others near the target suffer too.</summary>
    /// <param name="idSkill">Whose damage it is.</param>
    public void GenerateAt(SceneObject target, int damage, string? poolTag = null, int idSkill = LaserBeam)
    {
        bool plain = string.IsNullOrEmpty(poolTag);
        if (Arena.Pool?.GetPooledObject(plain ? objectPoolTag : poolTag!) is { } strike)
        {
            strike.Position2 = target.Position2;
            if (strike.GetInChildren<Harmful>(true) is { } harm)
            {
                harm.damageAmount = damage;
                harm.IDForCalculateTotalDamage = idSkill;
                harm.Object.LocalScale = new Vector3(sizeMultiplier * (Arena.Player?.mushroomBonus ?? 1));
            }
            strike.SetActive(true);
            if (strike.GetInChildren<SpriteRenderer>() is { } picture)
            {
                picture.FlipX = Rng.Range(0, 2) == 0;
            }
        }
        this.PostNotification(ThunderHitEvent, target);
    }

    /// <summary>Strikes the target and jumps on as often as the recipe pierces, each time to the nearest. It never turns back: where that is the one it came from, it ends.</summary>
    public void GenerateLightning(SceneObject fromObject, SceneObject targetObject, ProjectileRecipe recipe, string poolTag, bool isChain)
    {
        Vector2 from = fromObject.Position2, to = targetObject.Position2;
        if (targetObject.Get<Health>() is { } health)
        {
            health.HPChange(-recipe.damage);
            Arena.Credit(recipe.idSkill, recipe.damage);
        }
        if (Arena.Pool?.GetPooledObject(poolTag) is { } bolt)
        {
            bolt.Position2 = to;
            bolt.SetActive(true);
            bolt.Get<ChainLightning>()?.SetPoint(from, to, isChain);
        }
        if (recipe.piercing <= 0)
        {
            return;
        }
        recipe.piercing--;
        this.StartDelayMethod(recipe.lifeTimeDuration, Once.With((me: this, fromObject, targetObject, to, recipe, poolTag), static x =>
        {
            // He may have been pushed meanwhile, and must not be taken for his own neighbour.
            var place = x.targetObject.ActiveInHierarchy ? x.targetObject.Position2 : x.to;
            if (Arena.Enemies?.GetClosestAI(place, ChainReach, false) is { } next && next != x.fromObject)
            {
                x.me.GenerateLightning(x.targetObject, next, x.recipe, x.poolTag, true);
            }
        }));
    }
}

/// <summary>Draws a bolt, frame by frame, and gives it back.</summary>
public sealed class ChainLightning : Component
{
    public LineRenderer lineRenderer = null!;

    /// <summary>Seven looks: 0, 5 and 6 for a jump, 1 to 4 for a direct bolt.</summary>
    public Sprite?[] chainMaterial = [];

    System.Collections.IEnumerable? strike, jump;

    public void SetPoint(Vector2 srcPoint, Vector2 targetPoint, bool isChain)
    {
        lineRenderer.Points.Clear();
        lineRenderer.Points.Add(srcPoint);
        lineRenderer.Points.Add(targetPoint);
        lineRenderer.StartWidth = lineRenderer.EndWidth = isChain ? 1 : 2;
        StopAllRoutines();
        StartRoutine(isChain ? jump ??= Flicker(true) : strike ??= Flicker(false));
    }

    System.Collections.IEnumerable Flicker(bool isChain)
    {
        if (isChain)
        {
            Look(0);
            yield return Wait.Seconds(0.25f);
            Look(5);
            yield return Wait.Seconds(0.1f);
            Look(6);
            yield return Wait.Seconds(0.1f);
        }
        else
        {
            for (int i = 1; i <= 4; i++)
            {
                Look(i);
                yield return Wait.Seconds(0.1f);
            }
        }
        Object.SetActive(false);
    }

    void Look(int i)
    {
        if (i < chainMaterial.Length)
        {
            lineRenderer.Sprite = chainMaterial[i];
        }
    }
}
