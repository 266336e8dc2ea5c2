using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

public readonly record struct RayHit(Collider Collider, Vector2 Point, float Distance);

/// <summary>
/// Finds who touches whom. Colliders stand in one list a layer, sorted by their left edge, and only layers that may
/// touch are compared, so that hundreds of gems never test each other.
/// </summary>
public static class Physics
{
    const int LayerCount = 32;

    /// <summary>
    /// What moved since the last step is still about where it was; what came since stands behind the sorted ones.
    /// </summary>
    const float Moved = 1;

    sealed class Contact
    {
        public Collider A = null!, B = null!;
        public int Step, Place;
        public bool Told, Gone;
    }

    static readonly List<Collider>[] layers = [.. Enumerable.Range(0, LayerCount).Select(_ => new List<Collider>())];
    static readonly int[] sorted = new int[LayerCount];
    static readonly float[] widest = new float[LayerCount];
    static readonly uint[] touches = [.. Enumerable.Repeat(uint.MaxValue, LayerCount)];
    static readonly Dictionary<ulong, Contact> byPair = [];
    static readonly List<Contact> contacts = [], now = [];
    static readonly Stack<Contact> spare = new();
    static int step;

    static Physics() => World.AfterPhysicsTicks += FindContacts;

    /// <summary>Says whether colliders of two layers hear of each other. All do at first.</summary>
    public static void SetTouching(int layerA, int layerB, bool value)
    {
        (touches[layerA], touches[layerB]) = value
            ? (touches[layerA] | 1u << layerB, touches[layerB] | 1u << layerA)
            : (touches[layerA] & ~(1u << layerB), touches[layerB] & ~(1u << layerA));
    }

    public static bool AreTouching(int layerA, int layerB) => (touches[layerA] >> layerB & 1) != 0;

    /// <summary>Lets each of these layers touch only those that its row names, or whose own row names it.</summary>
    public static void SetTouchingOnly(ReadOnlySpan<(int Layer, int[] Touched)> rows)
    {
        foreach (var (layer, _) in rows)
        {
            for (int i = 0; i < LayerCount; i++)
            {
                SetTouching(layer, i, false);
            }
        }
        foreach (var (layer, touched) in rows)
        {
            foreach (int other in touched)
            {
                SetTouching(layer, other, true);
            }
        }
    }

    // ---- questions; they see the places of this moment ----

    /// <summary>All colliders that lie in a circle at least in part, on the layers whose bits are set.</summary>
    public static List<Collider> OverlapCircle(Vector2 centre, float radius, int layerMask, List<Collider> into) =>
        Overlap(new Shape { X = centre.X, Y = centre.Y, Radius = Math.Max(radius, 1e-6f) }, radius, layerMask, into);

    public static List<Collider> OverlapBox(Vector2 centre, Vector2 size, int layerMask, List<Collider> into) =>
        Overlap(new Shape { X = centre.X, Y = centre.Y, HalfWidth = size.X / 2, HalfHeight = size.Y / 2, Cos = 1 }, size.X / 2, layerMask, into);

    static List<Collider> Overlap(in Shape area, float reach, int layerMask, List<Collider> into)
    {
        into.Clear();
        for (int layer = 0; layer < LayerCount; layer++)
        {
            if ((layerMask >> layer & 1) == 0)
            {
                continue;
            }
            var list = layers[layer];
            float to = area.X + reach + Moved;
            for (int i = FirstAtLeast(layer, area.X - reach - widest[layer] - Moved); i < list.Count; i++)
            {
                var c = list[i];
                if (i < sorted[layer] && c.left > to)
                {
                    i = sorted[layer] - 1;
                    continue;
                }
                c.Refresh();
                if (Shape.Touch(area, c.shape))
                {
                    into.Add(c);
                }
            }
        }
        return into;
    }

    static int FirstAtLeast(int layer, float x)
    {
        int low = 0, high = sorted[layer];
        while (low < high)
        {
            int middle = (low + high) / 2;
            if (layers[layer][middle].left < x)
            {
                low = middle + 1;
            }
            else
            {
                high = middle;
            }
        }
        return low;
    }

    /// <summary>The nearest collider on a ray, or none.</summary>
    public static RayHit? Raycast(Vector2 from, Vector2 direction, float distance, int layerMask)
    {
        direction = direction.Unit();
        Collider? best = null;
        for (int layer = 0; layer < LayerCount; layer++)
        {
            if ((layerMask >> layer & 1) == 0)
            {
                continue;
            }
            var list = layers[layer];
            float low = Math.Min(from.X, from.X + direction.X * distance), to = Math.Max(from.X, from.X + direction.X * distance) + Moved;
            for (int i = FirstAtLeast(layer, low - widest[layer] - Moved); i < list.Count; i++)
            {
                var c = list[i];
                if (i < sorted[layer] && c.left > to)
                {
                    i = sorted[layer] - 1;
                    continue;
                }
                c.Refresh();
                float at = c.shape.Ray(from.X, from.Y, direction.X, direction.Y);
                if (at >= 0 && at <= distance)
                {
                    (best, distance) = (c, at);
                }
            }
        }
        return best is null ? null : new RayHit(best, from + direction * distance, distance);
    }

    // ---- contacts ----

    internal static void Add(Collider c)
    {
        c.layer = c.Object.Layer & LayerCount - 1;
        c.place = layers[c.layer].Count;
        layers[c.layer].Add(c);
    }

    internal static void Remove(Collider c)
    {
        if (c.place < 0)
        {
            return;
        }
        // Keeps the order of the sorted part: the gap is closed by moving the rest down.
        var list = layers[c.layer];
        list.RemoveAt(c.place);
        for (int i = c.place; i < list.Count; i++)
        {
            list[i].place = i;
        }
        if (c.place < sorted[c.layer])
        {
            sorted[c.layer]--;
        }
        c.place = -1;
        while (c.contacts > 0)
        {
            int i = contacts.Count - 1;
            while (!ReferenceEquals(contacts[i].A, c) && !ReferenceEquals(contacts[i].B, c))
            {
                i--;
            }
            End(contacts[i]);
        }
    }

    static void FindContacts()
    {
        step++;
        for (int layer = 0; layer < LayerCount; layer++)
        {
            Sort(layer);
        }
        for (int a = 0; a < LayerCount; a++)
        {
            for (int b = a; b < LayerCount; b++)
            {
                if (layers[a].Count > 0 && layers[b].Count > 0 && AreTouching(a, b))
                {
                    Compare(layers[a], layers[b], a == b);
                }
            }
        }
        for (int i = 0; i < contacts.Count; i++)
        {
            now.Add(contacts[i]);
        }
        for (int i = 0; i < now.Count; i++)
        {
            var contact = now[i];
            if (contact.Gone)
            {
                continue; // one of the two went during an earlier call
            }
            if (contact.Step != step)
            {
                End(contact);
            }
            else if (contact.Told)
            {
                Tell(contact.A, contact.B, Hook.Stay);
                Tell(contact.B, contact.A, Hook.Stay, contact);
            }
            else
            {
                contact.Told = true;
                Tell(contact.A, contact.B, Hook.Enter);
                Tell(contact.B, contact.A, Hook.Enter, contact);
            }
        }
        for (int i = 0; i < now.Count; i++)
        {
            if (now[i].Gone)
            {
                (now[i].A, now[i].B) = (null!, null!);
                spare.Push(now[i]);
            }
        }
        now.Clear();
    }

    static void Sort(int layer)
    {
        var list = layers[layer];
        float width = 0;
        for (int i = 0; i < list.Count; i++)
        {
            var c = list[i];
            if ((c.Object.Layer & LayerCount - 1) != layer)
            {
                list.RemoveAt(i);
                Add(c);
                i--;
                continue;
            }
            float reach = c.Refresh();
            (c.left, c.right) = (c.shape.X - reach, c.shape.X + reach);
            width = Math.Max(width, 2 * reach);
            int j = i - 1;
            while (j >= 0 && list[j].left > c.left)
            {
                list[j + 1] = list[j];
                list[j + 1].place = j + 1;
                j--;
            }
            list[j + 1] = c;
            c.place = j + 1;
        }
        sorted[layer] = list.Count;
        widest[layer] = width;
    }

    /// <summary>Walks two sorted lists side by side: each collider meets those whose span begins within its own.</summary>
    static void Compare(List<Collider> first, List<Collider> second, bool same)
    {
        int i = 0, j = 0;
        while (i < first.Count && (same || j < second.Count))
        {
            if (same)
            {
                Meet(first[i], first, i + 1);
                i++;
            }
            else if (first[i].left <= second[j].left)
            {
                Meet(first[i++], second, j);
            }
            else
            {
                Meet(second[j++], first, i);
            }
        }
    }

    static void Meet(Collider c, List<Collider> others, int from)
    {
        bool listens = c.Listens;
        for (int k = from; k < others.Count && others[k].left <= c.right; k++)
        {
            var other = others[k];
            if ((listens || other.Listens) && Shape.Touch(c.shape, other.shape) && c.Object != other.Object)
            {
                Found(c, other);
            }
        }
    }

    static void Found(Collider a, Collider b)
    {
        if (a.Id > b.Id)
        {
            (a, b) = (b, a);
        }
        ulong key = (ulong)(uint)a.Id << 32 | (uint)b.Id;
        if (!byPair.TryGetValue(key, out var contact))
        {
            contact = spare.Count > 0 ? spare.Pop() : new Contact();
            (contact.A, contact.B, contact.Told, contact.Gone, contact.Place) = (a, b, false, false, contacts.Count);
            byPair[key] = contact;
            contacts.Add(contact);
            a.contacts++;
            b.contacts++;
        }
        contact.Step = step;
    }

    static void End(Contact contact)
    {
        var (a, b) = (contact.A, contact.B);
        byPair.Remove((ulong)(uint)a.Id << 32 | (uint)b.Id);
        contacts[contact.Place] = contacts[^1];
        contacts[contact.Place].Place = contact.Place;
        contacts.RemoveAt(contacts.Count - 1);
        a.contacts--;
        b.contacts--;
        contact.Gone = true;
        if (contact.Told)
        {
            Tell(a, b, Hook.Exit);
            Tell(b, a, Hook.Exit);
        }
        if (now.Count == 0)
        {
            (contact.A, contact.B) = (null!, null!); // outside the walk nobody else holds it
            spare.Push(contact);
        }
    }

    enum Hook { Enter, Stay, Exit }

    static void Tell(Collider to, Collider about, Hook hook, Contact? stillOf = null)
    {
        if (stillOf is { Gone: true } || to.IsDestroyed || !to.Listens)
        {
            return;
        }
        var components = to.Object.Components;
        for (int i = 0; i < components.Count; i++)
        {
            var c = components[i];
            if (!c.Facts.Contacts || !c.created || !c.Enabled)
            {
                continue;
            }
            try
            {
                switch (hook)
                {
                    case Hook.Enter:
                        c.OnContact(about);
                        break;
                    case Hook.Stay:
                        c.OnContactStay(about);
                        break;
                    default:
                        c.OnContactExit(about);
                        break;
                }
            }
            catch (Exception e) when (!World.ThrowErrors)
            {
                Log.Once("error", $"{c}: {e}");
            }
        }
    }
}
