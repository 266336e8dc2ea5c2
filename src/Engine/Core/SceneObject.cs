using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>
/// A thing in a scene: name, tag, layer, place in the hierarchy, transform and components.
/// An object made below an inactive parent sleeps until the parent is activated.
/// </summary>
public sealed class SceneObject : EngineObject
{
    readonly List<SceneObject> children = [];
    readonly List<Component> components = [];
    SceneObject? parent;
    string tag = "";
    internal int tweens;
    internal bool destroyPending;

    // Transform: local values, and the world matrix [a c x; b d y] made from them on demand.
    Vector3 localPosition;
    Vector3 localScale = Vector3.One;
    float localRotation;
    bool dirty = true;
    float a = 1, b, c, d = 1, x, y, z, worldRotation;

    internal Vector2 previousPosition;
    bool interpolated;

    /// <summary>Makes an active object; without a parent it belongs to the scene that is being built or running.</summary>
    public SceneObject(string name = "", SceneObject? parent = null, bool active = true)
    {
        Name = name;
        ActiveSelf = active;
        this.parent = parent.OrNone();
        if (this.parent is not null)
        {
            this.parent.children.Add(this);
        }
        else
        {
            World.roots.Add(this);
        }
        ActiveInHierarchy = active && (this.parent is null ? !World.IsBuilding : this.parent.ActiveInHierarchy);
        if (ActiveInHierarchy)
        {
            World.Tagged(this, true);
        }
    }

    public string Name { get; set; }

    /// <summary>Free text by which others find this object; see <see cref="Find"/>.</summary>
    public string Tag
    {
        get => tag;
        set
        {
            if (tag == value)
            {
                return;
            }
            if (ActiveInHierarchy)
            {
                World.Tagged(this, false);
            }
            tag = value;
            if (ActiveInHierarchy)
            {
                World.Tagged(this, true);
            }
        }
    }

    /// <summary>Number of the physics layer, 0 to 31.</summary>
    public int Layer { get; set; }

    /// <summary>Set for objects that are reused: their tweens end when they are deactivated.</summary>
    public bool Pooled { get; set; }

    /// <summary>True for an object that outlives scene loads.</summary>
    public bool Persistent { get; private set; }

    public IReadOnlyList<SceneObject> Children => children;
    public IReadOnlyList<Component> Components => components;

    /// <summary>The object's own flag, whatever its parents say.</summary>
    public bool ActiveSelf { get; private set; }

    /// <summary>True when the object and all its parents are active.</summary>
    public bool ActiveInHierarchy { get; internal set; }

    public SceneObject Root => Parent?.Root ?? this;

    public void SetActive(bool value)
    {
        if (ActiveSelf == value || IsDestroyed)
        {
            return;
        }
        ActiveSelf = value;
        if (World.IsBuilding && !ActiveInHierarchy)
        {
            return;
        }
        if (parent is null || parent.ActiveInHierarchy)
        {
            World.Switch(this, value);
        }
    }

    // ---- hierarchy ----

    public SceneObject? Parent
    {
        get => parent.OrNone();
        set => SetParent(value, true);
    }

    /// <summary>Moves this object below another (or to the top). It keeps its place in the world, or its local values.</summary>
    public void SetParent(SceneObject? newParent, bool keepWorldPosition = true)
    {
        newParent = newParent.OrNone();
        if (ReferenceEquals(newParent, parent) || IsDestroyed)
        {
            return;
        }
        for (var p = newParent; p is not null; p = p.parent)
        {
            if (ReferenceEquals(p, this))
            {
                throw new InvalidOperationException($"\"{Name}\" cannot be put below itself.");
            }
        }
        var world = Position;
        float rotation = Rotation;
        var scale = WorldScale;
        (parent?.children ?? World.roots).Remove(this);
        parent = newParent;
        (parent?.children ?? World.roots).Add(this);
        MarkDirty();
        if (keepWorldPosition)
        {
            var parentScale = parent?.WorldScale ?? Vector3.One;
            localScale = new Vector3(Ratio(scale.X, parentScale.X), Ratio(scale.Y, parentScale.Y), localScale.Z);
            Rotation = rotation;
            Position = world;
        }
        previousPosition = new Vector2(localPosition.X, localPosition.Y);
        bool active = ActiveSelf && (parent is null ? !World.IsBuilding : parent.ActiveInHierarchy);
        if (active != ActiveInHierarchy)
        {
            World.Switch(this, active);
        }

        static float Ratio(float a, float b) => Math.Abs(b) < 1e-9f ? a : a / b;
    }

    public int SiblingIndex
    {
        get => (parent?.children ?? World.roots).IndexOf(this);
        set
        {
            var list = parent?.children ?? World.roots;
            list.Remove(this);
            list.Insert(Math.Clamp(value, 0, list.Count), this);
        }
    }

    /// <summary>Draws this object above its siblings.</summary>
    public void MoveToLastSibling() => SiblingIndex = int.MaxValue;

    public SceneObject? Child(string name)
    {
        foreach (var child in children)
        {
            if (child.Name == name)
            {
                return child;
            }
        }
        return null;
    }

    /// <summary>Keeps the object, with all below it, when another scene is loaded.</summary>
    public void KeepAcrossScenes()
    {
        SetParent(null);
        Persistent = true;
    }

    // ---- components ----

    public T Add<T>() where T : Component, new() => Add(new T());

    /// <summary>Adds a component whose fields are already set: <c>o.Add(new Harmful { hitTag = "Player" })</c>.</summary>
    public T Add<T>(T component) where T : Component
    {
        component.Object = this;
        components.Add(component);
        if (ActiveInHierarchy)
        {
            World.Create(component);
            World.Activate(component);
        }
        return component;
    }

    public T? Get<T>() where T : class
    {
        foreach (var component in components)
        {
            if (component is T found && !component.IsDestroyed)
            {
                return found;
            }
        }
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>The nearest one on this object or above it.</summary>
    public T? GetInParents<T>() where T : class
    {
        for (var o = this; o is not null; o = o.parent)
        {
            if (o.Get<T>() is { } found)
            {
                return found;
            }
        }
        return null;
    }

    /// <summary>The first one on this object or below it, in the order of the hierarchy.</summary>
    public T? GetInChildren<T>(bool includeInactive = false) where T : class
    {
        if (Get<T>() is { } own)
        {
            return own;
        }
        foreach (var child in children)
        {
            if ((includeInactive || child.ActiveSelf) && child.GetInChildren<T>(includeInactive) is { } found)
            {
                return found;
            }
        }
        return null;
    }

    /// <summary>All on this object and below it, in the order of the hierarchy.</summary>
    public List<T> GetAllInChildren<T>(bool includeInactive = false, List<T>? into = null) where T : class
    {
        into ??= [];
        foreach (var component in components)
        {
            if (component is T found && !component.IsDestroyed)
            {
                into.Add(found);
            }
        }
        foreach (var child in children)
        {
            if (includeInactive || child.ActiveSelf)
            {
                child.GetAllInChildren(includeInactive, into);
            }
        }
        return into;
    }

    internal void Forget(Component component) => components.Remove(component);

    internal void Detach() => (parent?.children ?? World.roots).Remove(this);

    // ---- transform ----

    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            localPosition = value;
            MarkDirty();
        }
    }

    /// <summary>Depth 0 is legal: it does not hide the sprite.</summary>
    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            localScale = value;
            MarkDirty();
        }
    }

    /// <summary>Degrees about the depth axis, counter-clockwise.</summary>
    public float LocalRotation
    {
        get => localRotation;
        set
        {
            localRotation = value;
            MarkDirty();
        }
    }

    public Vector3 Position
    {
        get
        {
            Refresh();
            return new Vector3(x, y, z);
        }
        set
        {
            if (parent is null)
            {
                LocalPosition = value;
                return;
            }
            var local = parent.InverseTransformPoint(new Vector2(value.X, value.Y));
            LocalPosition = new Vector3(local, value.Z - parent.Position.Z);
        }
    }

    /// <summary>The place in the plane; setting it keeps the depth.</summary>
    public Vector2 Position2
    {
        get
        {
            Refresh();
            return new Vector2(x, y);
        }
        set => Position = new Vector3(value, Position.Z);
    }

    public float Rotation
    {
        get
        {
            Refresh();
            return worldRotation;
        }
        set => LocalRotation = parent is null ? value : parent.Mirrored ? parent.Rotation - value : value - parent.Rotation;
    }

    /// <summary>Scale in the world, with the signs of mirrored parents.</summary>
    public Vector3 WorldScale => parent is null ? localScale : new Vector3(parent.WorldScale.X * localScale.X, parent.WorldScale.Y * localScale.Y, localScale.Z);

    /// <summary>Unit vector to which the object's own x axis points.</summary>
    public Vector2 Right => Vec.FromAngle(Rotation);

    /// <summary>Unit vector to which the object's own y axis points.</summary>
    public Vector2 Up => Vec.FromAngle(Rotation + 90);

    public Vector2 TransformPoint(Vector2 local)
    {
        Refresh();
        return new Vector2(a * local.X + c * local.Y + x, b * local.X + d * local.Y + y);
    }

    public Vector2 InverseTransformPoint(Vector2 world)
    {
        Refresh();
        float det = a * d - b * c, dx = world.X - x, dy = world.Y - y;
        if (Math.Abs(det) < 1e-12f)
        {
            return Vector2.Zero;
        }
        return new Vector2((d * dx - c * dy) / det, (a * dy - b * dx) / det);
    }

    /// <summary>The world matrix in the plane: (m11, m12) is the x axis, (m21, m22) the y axis, (x, y) the place.</summary>
    public void WorldMatrix(out float m11, out float m12, out float m21, out float m22, out float tx, out float ty)
    {
        Refresh();
        (m11, m12, m21, m22, tx, ty) = (a, b, c, d, x, y);
    }

    /// <summary>Turns the object about a point, place and rotation together.</summary>
    public void RotateAround(Vector2 centre, float degrees)
    {
        Position2 = centre + (Position2 - centre).Rotated(degrees);
        Rotation += degrees;
    }

    /// <summary>
    /// Set for objects that move in physics steps: they are drawn between the last two steps,
    /// because 50 steps and 60 pictures a second would judder.
    /// </summary>
    public bool Interpolated
    {
        get => interpolated;
        set
        {
            if (interpolated == value)
            {
                return;
            }
            interpolated = value;
            World.Interpolate(this, value && ActiveInHierarchy);
        }
    }

    /// <summary>What to add to the world position when drawing.</summary>
    public Vector2 DrawOffset
    {
        get
        {
            const float Jump = 1.5f; // world units in one step: placed anew, not moved
            for (var o = this; o is not null; o = o.parent)
            {
                if (o.interpolated)
                {
                    var back = o.previousPosition - new Vector2(o.localPosition.X, o.localPosition.Y);
                    return back.LengthSquared() > Jump * Jump ? Vector2.Zero : back * (1 - Time.BetweenSteps);
                }
            }
            return Vector2.Zero;
        }
    }

    internal bool Mirrored
    {
        get
        {
            Refresh();
            return a * d - b * c < 0;
        }
    }

    internal void RememberPosition() => previousPosition = new Vector2(localPosition.X, localPosition.Y);

    void MarkDirty()
    {
        if (dirty)
        {
            return;
        }
        dirty = true;
        foreach (var child in children)
        {
            child.MarkDirty();
        }
    }

    void Refresh()
    {
        if (!dirty)
        {
            return;
        }
        float cos = 1, sin = 0;
        if (localRotation != 0)
        {
            (sin, cos) = MathF.SinCos(localRotation * (MathF.PI / 180));
        }
        float la = cos * localScale.X, lb = sin * localScale.X, lc = -sin * localScale.Y, ld = cos * localScale.Y;
        if (parent is null)
        {
            (a, b, c, d, x, y, z) = (la, lb, lc, ld, localPosition.X, localPosition.Y, localPosition.Z);
            worldRotation = localRotation;
        }
        else
        {
            parent.Refresh();
            a = parent.a * la + parent.c * lb;
            b = parent.b * la + parent.d * lb;
            c = parent.a * lc + parent.c * ld;
            d = parent.b * lc + parent.d * ld;
            x = parent.a * localPosition.X + parent.c * localPosition.Y + parent.x;
            y = parent.b * localPosition.X + parent.d * localPosition.Y + parent.y;
            z = parent.z + localPosition.Z;
            worldRotation = parent.worldRotation + (parent.a * parent.d - parent.b * parent.c < 0 ? -localRotation : localRotation);
        }
        dirty = false;
    }

    public void Destroy() => World.Destroy(this);

    /// <summary>Destroys at once, not at the end of the frame.</summary>
    public void DestroyNow() => World.DestroyNow(this);

    public override string ToString() => IsDestroyed ? "(destroyed)" : Name;
}
