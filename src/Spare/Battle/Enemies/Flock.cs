namespace AshBastion.Game;

/// <summary>Who stands next to an enemy, and how deep it lies in the picture.</summary>
public static class Flock
{
    const int maxContactPoint = 100;    // bodies that one question looks at
    const float Itself = 0.0001f;       // squared units

    static readonly List<Collider> array = new(maxContactPoint);

    extension(AIController controller)
    {
        /// <summary>The nearest other enemy, or the player, whose body lies within the flock's distance.</summary>
        public SceneObject? GetClosestAI(AIComponent ai)
        {
            Physics.OverlapCircle(ai.Position2, controller.flockDistance, 1 << Layers.Enemy | 1 << Layers.Player, array);
            SceneObject? best = null;
            float nearest = float.MaxValue;
            for (int i = 0; i < Math.Min(array.Count, maxContactPoint); i++)
            {
                float squared = (array[i].Position2 - ai.Position2).LengthSquared();
                // The range in which the player picks things up shares his layer, and is no body.
                if (squared > Itself && squared < nearest && array[i].Tag != Tags.PickupRange)
                {
                    (best, nearest) = (array[i].Object, squared);
                }
            }
            array.Clear(); // one enemy left in it would hold the whole battle
            return best;
        }

        /// <summary>The farther above or below the player, the deeper.</summary>
        public void AILayerFollowPlayer(AIComponent aIComponent) =>
            aIComponent.Position = new Vector3(aIComponent.Position2, Math.Abs(controller.followTransform.Position2.Y - aIComponent.Position2.Y) / 10 - 8);
    }
}
