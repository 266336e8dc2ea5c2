namespace AshBastion.Game;

/// <summary>Circles its parent, in the steps in which it strikes; between them it is drawn further on.</summary>
[RunOrder(Tick = -1)]
public sealed class Orbital : Component
{
    const string HeadEffect = "VFX_PlasmaHead_Yellow";

    public SceneObject? center;

    /// <summary>Positive z turns counter-clockwise.</summary>
    public Vector3 axis = new(0, 0, 1);

    /// <summary>Without the mushroom.</summary>
    public float radius = 2;

    public float radiusSpeed = 0.5f;        // units a second
    public float rotationSpeed = 80;        // degrees a second
    public bool dontRotate;

    /// <summary>Pool tag of the effect at the end of an arm of orbitals.</summary>
    public string vfx_tag = "";

    public float vfx_radius;
    public SceneObject? vfx;

    float ahead;    // seconds by which it has turned beyond the last step

    internal static float Mushroom => AIController.SharedInstance.OrNone()?.Player.OrNone()?.mushroomBonus ?? 1;

    public override void OnStarted()
    {
        center ??= Object.Parent;
        MoveOntoCircle();
    }

    /// <summary>For pooled orbitals, once they have their new parent.</summary>
    public void ManualOnEnable()
    {
        center = Object.Parent;
        MoveOntoCircle();
    }

    void MoveOntoCircle()
    {
        if (center.OrNone() is { } c)
        {
            Position2 = OnCircle(c);
        }
    }

    Vector2 OnCircle(SceneObject c) => c.Position2 + (Position2 - c.Position2).Unit() * radius * Mushroom;

    public override void PhysicsTick()
    {
        ahead -= Time.Step;
        Turn(0);
    }

    /// <param name="since">Seconds since the last step.</param>
    void Turn(float since)
    {
        if (center.OrNone() is { } c)
        {
            float own = Object.Rotation;
            Object.RotateAround(c.Position2, rotationSpeed * (since - ahead) * (axis.Z < 0 ? -1 : 1));
            if (dontRotate)
            {
                Object.Rotation = own;
            }
        }
        ahead = since;
    }

    public override void FrameTick()
    {
        if (center.OrNone() is not { } c)
        {
            return;
        }
        Turn(Time.BetweenSteps * Time.Step);
        Position2 = Vec.MoveTowards(Position2, OnCircle(c), radiusSpeed * Time.Delta);
        if (vfx.OrNone() is { ActiveSelf: true })
        {
            PlaceHead();
        }
    }

    /// <summary>The effect sits on the outermost orbital and looks outwards.</summary>
    public void EnableVFX(float vfxRadius)
    {
        vfx_radius = vfxRadius;
        vfx = ObjectPooler.SharedInstance.OrNone()?.GetPooledObject(vfx_tag.Length == 0 ? HeadEffect : vfx_tag);
        if (vfx is not null)
        {
            vfx.SetParent(Object, false);
            PlaceHead();
            vfx.SetActive(true);
        }
    }

    void PlaceHead()
    {
        vfx!.LocalPosition = Vector3.Zero;
        if (center.OrNone() is { } c)
        {
            vfx.Rotation = (Position2 - c.Position2).Angle();
        }
    }

    public override void OnDeactivated()
    {
        if (vfx.OrNone() is { } head)
        {
            head.SetActive(false);
            head.SetParent(ObjectPooler.SharedInstance.OrNone()?.Object, false);
        }
        (vfx, ahead) = (null, 0);
    }
}
