namespace AshBastion.Game;

/// <summary>Shows each hit that its object takes as a number that flies up. Nothing here takes from the battle's dice.</summary>
public sealed class DamagePopupSpawner : Component
{
    static readonly Color Much = new(239, 193, 37), VeryMuch = new(250, 98, 37), Enormous = new(255, 0, 0);

    public string popupOpTag = "DamagePopup";
    public bool _isCritical;

    /// <summary>The last hit; the way in which its object falls depends on it.</summary>
    public float LastDamage { get; private set; }

    public override void OnActivated() => LastDamage = 0;

    /// <summary>While all numbers of the pool are flying, a hit has none.</summary>
    public void OnDamageTaken(float amount)
    {
        LastDamage = MathF.Abs(amount);
        if (ObjectPooler.SharedInstance.OrNone()?.GetPooledObject(popupOpTag) is not { } number)
        {
            return;
        }
        number.Position = new Vector3(NumberPlaces.Find(Position2, _isCritical), Position.Z);
        number.SetActive(true);
        number.Get<DamagePopup>()?.Show(LastDamage, _isCritical);
    }

    /// <param name="usual">What a bullet of the player does by itself.</param>
    public static Color ColorOf(float damage, float usual) =>
        damage <= 2 * usual ? Color.White : damage <= 5 * usual ? Much : damage <= 10 * usual ? VeryMuch : Enormous;

    /// <summary>Twice the damage is a number a quarter larger.</summary>
    public static float SizeOf(float damage, float usual) =>
        usual <= 0 || damage <= 0 ? 1 : Math.Clamp(1 + 0.25f * MathF.Log2(damage / usual), 0.9f, 2.1f);

    internal static float PlayersDamage()
    {
        if (AIController.SharedInstance.OrNone()?.Player.OrNone() is not { } player)
        {
            return 0;
        }

        StatMod stat = player.stats[StatType.BulletDamage];
        return MathF.Round((stat.baseValue + stat.talentTree) * stat.GetEquipmentBonusValue());
    }
}

/// <summary>Keeps the numbers of a crowd apart where there is room: each remembers its place for as long as it is read.</summary>
static class NumberPlaces
{
    const double ReadingTime = 0.45;    // seconds

    static readonly Vector2 size = new(1.6f, 0.7f);
    static readonly Vector2[] ways = [.. Around()];
    static readonly (Vector2 Place, double Until)[] taken = new (Vector2, double)[48];
    static int next;

    static NumberPlaces() => World.SceneEnded += () =>
    {
        Array.Clear(taken);
        next = 0;
    };

    /// <summary>The nearest first. A lone boss is struck thirty times a second: his numbers cover him, not each other.</summary>
    static IEnumerable<Vector2> Around() =>
        from row in Enumerable.Range(-3, 8)
        from column in Enumerable.Range(-2, 5)
        let way = new Vector2(column, row + 0.3f * Math.Abs(column)) * size * 1.01f
        orderby way.Length()
        select way;

    /// <param name="isCritical">Such a number stands higher, and is as high as two.</param>
    public static Vector2 Find(Vector2 about, bool isCritical)
    {
        var wanted = about + Vec.FromAngle(137.5f * next) * 0.4f;
        var place = wanted + ways[next % ways.Length];
        foreach (var way in ways)
        {
            if (IsFree(wanted + way))
            {
                place = wanted + way;
                break;
            }
        }
        Take(place);
        if (isCritical)
        {
            Take(place + new Vector2(0, 1.5f * size.Y));
        }
        return place;
    }

    static void Take(Vector2 place) => taken[next++ % taken.Length] = (place, Time.Now + ReadingTime);

    static bool IsFree(Vector2 place)
    {
        // Never on the gunner's face; numbers rise.
        if (Arena.Player is { } player && Math.Abs(place.X - player.Position2.X) < 1.2f && Math.Abs(place.Y + 0.7f - player.Position2.Y) < 1.4f)
        {
            return false;
        }
        foreach (var (other, until) in taken)
        {
            if (until > Time.Now && Math.Abs(place.X - other.X) < size.X && Math.Abs(place.Y - other.Y) < size.Y)
            {
                return false;
            }
        }
        return true;
    }
}

/// <summary>
/// The number: it rises and grows, then shrinks and goes back to its pool. A critical one bangs onto a plate instead.
/// </summary>
public sealed class DamagePopup : Component
{
    const float Growth = 3.5f;          // of the scale, a second

    // A critical number, in seconds and canvas units.
    const float Bang = 0.06f, Settles = 0.14f, Fades = 0.45f, Gone = 0.57f;
    const float Rise = 60 / Sprite.UnitsPerWorld, Turn = 6;

    public static readonly TextStyle Usual = new(30) { Weight = FontWeight.Black, Outline = 3, Shadow = 2 };
    public static readonly TextStyle Critical = new(76) { Weight = FontWeight.Black, Outline = 7, Shadow = 5, Slant = 10 };

    public const int Layer = DrawLayer.Effect + 3;      // below the gunner and all that hurts him

    public WorldText? label;
    public SpriteRenderer? plate;
    public float lifetime = 0.25f;      // seconds; it is seen for about twice as long

    float timer, scale, size = 1, stays, banged;
    bool isCritical;
    Color color;
    Vector3 newPos;

    /// <summary>In front of the field, a critical one before all others.</summary>
    float Depth => isCritical ? -10 : -9;

    public override void OnCreated() => label ??= Get<WorldText>();

    public override void OnActivated()
    {
        isCritical = false;
        Begin(Position.XY() + new Vector2(0, 0.5f), lifetime);
        size = 1;
        Object.LocalRotation = 0;
        label?.Size = 1;
        label?.Style = Usual;
        label?.Order = Layer;
    }

    void Begin(Vector2 at, float seconds)
    {
        timer = 0;
        scale = 1;
        stays = seconds;
        newPos = new Vector3(at + new Vector2(0.5f * MathF.Sin(at.X * 7), 0.5f), Depth);
        Position = new Vector3(at, Depth);
        Object.LocalScale = Vector3.One;
    }

    /// <summary>What one hit took.</summary>
    public void Show(float damage, bool critical)
    {
        float usual = DamagePopupSpawner.PlayersDamage();
        color = DamagePopupSpawner.ColorOf(damage, usual);
        size = DamagePopupSpawner.SizeOf(damage, usual);
        isCritical = critical;
        if (critical)
        {
            banged = 0;
            Begin(Position.XY() + new Vector2(0, 0.8f), Gone / 2); // over the head: its face tells who was struck
            Object.LocalRotation = Turn;
            label?.Style = Critical;
            label?.Order = Layer + 1;       // its plate covers the others
            color = color == Color.White ? Looks.Gold : color;
            size = Math.Clamp(size, 0.85f, 1.2f);
        }
        if (label is not null)
        {
            label.Text = UtilityGame.Whole((int)MathF.Floor(damage));
            label.Color = color;
            label.Size = size;
        }
        plate?.Object.SetActive(critical);
        if (critical)
        {
            ShowCritical(0);
        }
    }

    public override void FrameTick()
    {
        float seconds = Time.Delta;
        if (timer < stays)
        {
            timer += seconds;
            float speed = MathF.Max(0, 1 - timer / stays) * 0.5f;
            Position = new Vector3(Vec.MoveTowards(Position.XY(), newPos.XY(), seconds * speed), Depth);
            scale += seconds * Growth;
        }
        else if (scale < 1)
        {
            Object.SetActive(false);
            return;
        }
        else
        {
            scale -= seconds * Growth;
        }
        Object.LocalScale = new Vector3(scale, scale, 0);
        if (isCritical)
        {
            ShowCritical(seconds);
        }
    }

    /// <summary>The object grows and shrinks like every number's; what it shows does not.</summary>
    void ShowCritical(float seconds)
    {
        banged += seconds;
        float wide = banged < Bang ? MathHelper.Lerp(0.4f, 1.3f, banged / Bang)
            : banged < Settles ? MathHelper.Lerp(1.3f, 1, (banged - Bang) / (Settles - Bang)) : 1;
        float alpha = 1 - Math.Clamp((banged - Fades) / (Gone - Fades), 0, 1);
        Position += new Vector3(0, seconds * Rise / Gone, 0);
        float drawn = wide * size / Math.Max(0.01f, Object.LocalScale.X);
        label?.Size = drawn;
        label?.Color = color.WithAlpha(alpha);
        if (plate is not null)
        {
            plate.Object.LocalScale = new Vector3(drawn * (label?.Text.Length > 3 ? 1.25f : 1), drawn, 1);
            plate.Color = Color.White.WithAlpha(alpha);
        }
    }
}
