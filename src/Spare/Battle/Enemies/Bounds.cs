namespace AshBastion.Game;

/// <summary>Lines over the battle that show how the register of enemies divides the ground.</summary>
public static class Bounds
{
    extension<T>(QuadTree<T> tree) where T : IHasRect, IHasID
    {
        /// <summary>All cells, for one frame.</summary>
        public void ShowBoundries()
        {
            var cell = tree.boundry;
            Show(cell.x, cell.y, cell.radius, cell.radius, Color.Red, 0);
            if (tree.divided)
            {
                tree.northEast!.ShowBoundries();
                tree.northWest!.ShowBoundries();
                tree.southEast!.ShowBoundries();
                tree.southWest!.ShowBoundries();
            }
        }

        /// <summary>A rectangle of half the height h and half the width w, for some seconds.</summary>
        public void ShowBound(float x, float y, float h, float w) => Show(x, y, h, w, Color.Blue, 5);
    }

    extension(AIController controller)
    {
        /// <summary>The square in which the controller looks for enemies around a place, for one frame.</summary>
        /// <param name="radius">Half its edge.</param>
        public void ShowBound(float x, float y, float radius) => Show(x, y, radius, radius, Color.Blue, 0);
    }

    static void Show(float x, float y, float h, float w, Color colour, float seconds)
    {
        var line = new SceneObject("Bound").Add(new LineRenderer { Closed = true, Color = colour });
        line.Set(new(x - w, y - h), new(x + w, y - h), new(x + w, y + h), new(x - w, y + h));
        line.StartDelayMethod(seconds, line.Object.Destroy);
    }
}
