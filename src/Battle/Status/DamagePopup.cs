using System.Globalization;

namespace AshBastion.Game;

/// <summary>Shows the damage that its object takes as a number that flies up.</summary>
public sealed class DamagePopupSpawner : Component
{
    static readonly Color Much = new(239, 193, 37), VeryMuch = new(250, 98, 37), Enormous = new(255, 0, 0);

    public string popupOpTag = "DamagePopup";
    public bool _isCritical;

    /// <summary>The last hit; the way in which its object falls depends on it.</summary>
    public float LastDamage { get; private set; }

    public void IsCriticalDamage(bool isCritical) => _isCritical = isCritical;

    public void OnDamageTaken(float amount)
    {
        LastDamage = MathF.Abs(amount);
        var place = new Vector3(NumberPlaces.Free(Position2 + new Vector2(Rng.Range(-0.5f, 0.5f), Rng.Range(-0.5f, 0.5f))), Position.Z);
        if (ObjectPooler.SharedInstance.OrNone()?.GetPooledObject(popupOpTag) is not { } number)
        {
            return;
        }

        number.Position = place;
        number.SetActive(true);

        float damage = LastDamage, usual = PlayersDamage();
        if (number.Get<DamagePopup>() is { label: { } label } popup)
        {
            label.Text = NumberTexts.Of((int)MathF.Floor(damage));
            label.Color = ColorOf(damage, usual);
            popup.Weigh(SizeOf(damage, usual), _isCritical);
        }
        if (number.Children.Count > 0)
        {
            number.Children[0].SetActive(_isCritical);
        }
    }

    /// <param name="usual">What a bullet of the player does by itself.</param>
    public static Color ColorOf(float damage, float usual) =>
        damage <= 2 * usual ? Color.White : damage <= 5 * usual ? Much : damage <= 10 * usual ? VeryMuch : Enormous;

    /// <summary>Twice the damage is a number a quarter larger.</summary>
    public static float SizeOf(float damage, float usual) =>
        usual <= 0 || damage <= 0 ? 1 : Math.Clamp(1 + 0.25f * MathF.Log2(damage / usual), 0.9f, 2.1f);

    static float PlayersDamage()
    {
        if (AIController.SharedInstance.OrNone()?.Player.OrNone() is not { } player)
        {
            return 0;
        }

        StatMod stat = player.stats[StatType.BulletDamage];
        return MathF.Round((stat.baseValue + stat.talentTree) * stat.GetEquipmentBonusValue());
    }
}

/// <summary>Keeps the numbers of a crowd apart: each remembers its place for as long as it is read.</summary>
static class NumberPlaces
{
    const double ReadingTime = 0.35;    // seconds

    static readonly Vector2 size = new(1.6f, 0.75f);
    static readonly Vector2[] ways = [new(0, 0), new(0, 1), new(0.9f, 0.3f), new(-0.9f, 0.3f), new(0.9f, 1.3f), new(-0.9f, 1.3f), new(0, 2), new(0.9f, -0.7f), new(-0.9f, -0.7f), new(0, 3)];
    static readonly (Vector2 Place, double Until)[] taken = new (Vector2, double)[32];
    static int next;

    static NumberPlaces() => World.WasReset += () =>
    {
        Array.Clear(taken);
        next = 0;
    };

    public static Vector2 Free(Vector2 wanted)
    {
        var found = wanted;
        foreach (var way in ways)
        {
            if (IsFree(wanted + way * size))
            {
                found = wanted + way * size;
                break;
            }
        }
        taken[next++ % taken.Length] = (found, Time.Now + ReadingTime);
        return found;
    }

    static bool IsFree(Vector2 place)
    {
        foreach (var (other, until) in taken)
        {
            // The clock starts anew with each scene, so a place far in the future is an old one.
            if (until > Time.Now && until <= Time.Now + ReadingTime && Math.Abs(place.X - other.X) < size.X && Math.Abs(place.Y - other.Y) < size.Y)
            {
                return false;
            }
        }
        return true;
    }
}

/// <summary>The number: it rises and grows, then shrinks and goes back to its pool.</summary>
public sealed class DamagePopup : Component
{
    const float Growth = 3.5f;          // of the scale, a second
    const float Depth = -9;             // in front of the field

    public WorldText? label;
    public float lifetime = 0.25f;      // seconds; it is seen for about twice as long

    float timer, scale, size = 1, stays;
    Vector3 newPos;

    public override void OnCreated() => label ??= Get<WorldText>();

    public override void OnActivated()
    {
        timer = 0;
        scale = size = 1;
        stays = lifetime;
        var place = new Vector3(Position.X, Position.Y + 0.5f, Depth);
        Position = place;
        newPos = place + new Vector3(Rng.Range(-0.5f, 0.5f), 0.5f, 0);
        Object.LocalScale = Vector3.One;
    }

    /// <summary>A critical hit is larger and stands longer.</summary>
    public void Weigh(float size, bool isCritical)
    {
        this.size = isCritical ? size * 1.35f : size;
        stays = isCritical ? lifetime * 1.7f : lifetime;
    }

    public override void FrameTick()
    {
        float seconds = Time.Delta;
        if (timer < stays)
        {
            timer += seconds;
            float speed = MathF.Max(0, 1 - timer / stays) * 0.5f;
            Position = new Vector3(Vec.MoveTowards(Position.XY(), newPos.XY(), seconds * speed), Depth);
            scale += seconds * Growth * lifetime / stays;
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
        Object.LocalScale = new Vector3(scale * size, scale * size, 0);
    }
}

/// <summary>Whole numbers as texts, kept: a battle shows hundreds a second.</summary>
public static class NumberTexts
{
    static readonly string?[] known = new string?[10000];

    public static string Of(int number) =>
        (uint)number < (uint)known.Length ? known[number] ??= number.ToString(CultureInfo.InvariantCulture) : number.ToString(CultureInfo.InvariantCulture);
}
