namespace AshBastion.Game;

/// <summary>Short ways to the services of the running battle. Outside a battle they give none and do nothing.</summary>
public static class Arena
{
    public static AIController? Enemies => AIController.SharedInstance.OrNone();

    public static PlayerController? Player =>
        Enemies is { } enemies && enemies.followTransform.Alive() ? enemies.Player : null;

    public static ObjectPooler? Pool => ObjectPooler.SharedInstance.OrNone();

    /// <summary>Pools that weapons make for themselves bear the names of their templates.</summary>
    public static string TagOf(string template) => tags.TryGetValue(template, out string? tag) ? tag : tags[template] = template[(template.LastIndexOf('/') + 1)..];

    static readonly Dictionary<string, string> tags = new(StringComparer.Ordinal);     // asked for with every shot

    /// <summary>Credits a skill with what it dealt.</summary>
    public static void Credit(int idSkill, float damage) => SkillGenerator.Instance.OrNone()?.AddSkillDamage(idSkill, damage);

    public static void Play(SoundName sound)
    {
        if (sound != SoundName.None)
        {
            AudioManager.Instance.PlaySound(sound);
        }
    }

    /// <summary>A sound that comes from its side of the player.</summary>
    public static void Play(SoundName sound, Vector2 at)
    {
        if (sound != SoundName.None)
        {
            AudioManager.Instance.PlaySound(sound, PanOf(at));
        }
    }

    public static float PanOf(Vector2 at)
    {
        const float Edge = 8;       // units from the player; there a sound is all the way to the side
        return Player is { } player ? Math.Clamp((at.X - player.Position2.X) / Edge, -1, 1) : 0;
    }

    /// <summary>Takes a pooled object, places and activates it.</summary>
    public static SceneObject? Spawn(string tag, Vector2 at, float scale = 1)
    {
        var o = Pool?.GetPooledObject(tag);
        if (o is null)
        {
            return null;
        }
        o.Position2 = at;
        o.LocalScale = new Vector3(scale);
        o.SetActive(true);
        return o;
    }

    /// <summary>Shows a pooled effect on somebody for some seconds and gives it back.</summary>
    public static void ShowOn(this Component host, string tag, Vector2 offset, float seconds, float scale = 1, bool attached = true)
    {
        var o = Pool?.GetPooledObject(tag);
        if (o is null)
        {
            return;
        }
        if (attached)
        {
            o.SetParent(host.Object, false);
            o.LocalPosition = new Vector3(offset, 0);
        }
        else
        {
            o.Position2 = host.Position2 + offset;
        }
        o.LocalScale = new Vector3(scale);
        o.SetActive(true);
        host.StartDelayMethod(seconds, Once.With(o, static o =>
        {
            o.LocalScale = Vector3.One;
            o.Park();
        }));
    }

    /// <summary>Back under the pool and off.</summary>
    public static void Park(this SceneObject? o)
    {
        if (!o.Alive())
        {
            return;
        }
        o.SetActive(false);
        if (Pool is { } pool && o.Parent != pool.Object)
        {
            o.SetParent(pool.Object, false);
            o.LocalPosition = Vector3.Zero;
        }
    }

    /// <summary>
    /// The fighters in a square, in a borrowed list: <c>using var found = Arena.Around(..)</c>. What happens to them may
    /// ask again meanwhile.
    /// </summary>
    public static Found<SceneObject> Around(Vector2 centre, float radius)
    {
        var found = Found<SceneObject>.Borrow();
        Enemies?.GetArenaAI(centre, radius, false, found.List);
        return found;
    }

    /// <summary>Forgets those who are not here any more: whoever comes back is met anew.</summary>
    public static void KeepOnly(this List<SceneObject> met, List<SceneObject> here)
    {
        for (int i = met.Count - 1; i >= 0; i--)
        {
            if (!here.Contains(met[i]))
            {
                met.RemoveAt(i);
            }
        }
    }

    /// <summary>All active objects of a tag, in a borrowed list.</summary>
    public static Found<SceneObject> Tagged(string tag)
    {
        var found = Found<SceneObject>.Borrow();
        Find.AllWithTag(tag, found.List);
        return found;
    }

    /// <summary>Enemy shots and bosses that a circle touches, by their real size.</summary>
    public static Found<Collider> Touching(Vector2 centre, float radius)
    {
        var found = Found<Collider>.Borrow();
        Physics.OverlapCircle(centre, radius, 1 << Layers.BossAndEnemyShot, found.List);
        return found;
    }

    /// <summary>Drives an enemy away from the player, as far as it can be driven.</summary>
    public static void PushAway(SceneObject target, float force)
    {
        if (target.Get<MoveComponent2D>() is { knockbackImmune: false } body && Player is { } player)
        {
            Knockback.Push(body, (target.Position2 - player.Position2).Unit(), force);
        }
    }

    /// <summary>Heals the player and lets the number rise. A dead one gets neither.</summary>
    public static void Heal(PlayerController player, float amount, Vector2 at)
    {
        if (!player.playerHealth.liesDead)
        {
            player.playerHealth.HPChange(amount);
            HealNumber(amount, at);
        }
    }

    public static void HealNumber(float amount, Vector2 at)
    {
        if (Spawn("PF_HPPoppup", at + new Vector2(0, 0.5f))?.GetInChildren<WorldText>(true) is { } text)
        {
            text.Text = amount == (int)amount ? UtilityGame.Whole((int)amount)
                : amount.ToString("0.##", System.Globalization.CultureInfo.InvariantCulture).Replace('.', LocalizationSystem.NumberSigns.Point);
        }
    }
}

/// <summary>A borrowed list of what was found; dispose of it to give it back.</summary>
public readonly struct Found<T> : IDisposable
{
    static readonly Stack<List<T>> spare = [];

    public readonly List<T> List;

    Found(List<T> list) => List = list;

    public static Found<T> Borrow() => new(spare.Count > 0 ? spare.Pop() : []);

    public List<T>.Enumerator GetEnumerator() => List.GetEnumerator();

    public void Dispose()
    {
        List.Clear();
        spare.Push(List);
    }
}
