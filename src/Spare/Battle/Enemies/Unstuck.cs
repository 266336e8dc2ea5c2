namespace AshBastion.Game;

/// <summary>Where somebody should walk to: to his goal, but aside while something slows him down.</summary>
public sealed class Unstuck : Component
{
    static readonly Vector2[] aside = [Vector2.UnitY, -Vector2.UnitY, Vector2.UnitX, -Vector2.UnitX];

    int directionRand;

    public Vector2 SetNewDestination(Vector2 destinationPoint)
    {
        var agent = Get<NavAgent>()!;
        float speed = agent.Velocity.Length();
        if (speed > 0.2f && speed < agent.Speed - 0.4f && directionRand < aside.Length)
        {
            return Position2 + aside[directionRand++];
        }
        directionRand = 0;
        return destinationPoint;
    }
}
