/*
 * Picks the ground that fits the stage and keeps it under the player as he moves.
 * SetSpriteBackground switches on the matching map set and paints it; for a vertical stage it also
 * fills bg1, bg2 and size, which PhysicsTick needs. After that a physics step moves ground only
 * when a border is crossed: FollowOpen rearranges the tiles around currentTile, while the vertical
 * map swaps its two pieces. The square map stays where it is.
 */
namespace AshBastion.Game;

public enum Quadrant
{
    TopLeft,
    TopRight,
    BotLeft,
    BotRight,
}

/// <summary>Ground without an end: four tiles leapfrog around the player, or two above and below him.</summary>
public sealed class WorldScroller : SceneSingleton<WorldScroller>
{
    public float tileSize = 32;
    public SceneObject player = null!;
    public List<SceneObject> tiles = [];
    public SceneObject mapOpen = null!, mapSquare = null!, mapVertical = null!;
    /// <summary>
    /// -1 equals no Quadrant, so the first comparison in FollowOpen fails and the tiles get laid
    /// out.
    /// </summary>
    public Quadrant currentQuadrant = (Quadrant)(-1);
    public SceneObject? currentTile;
    public SceneObject bg1 = null!, bg2 = null!;
    public float size;

    public void SetSpriteBackground()
    {
        var stage = SelectedMap.Stage!;
        if (stage.mapTile == 0)
        {
            stage.mapTile = 1430000;
        }
        mapOpen.SetActive(stage.stageType == MapType.open);
        mapSquare.SetActive(stage.stageType == MapType.square);
        mapVertical.SetActive(stage.stageType == MapType.vertical);
        var sprite = Resources.Load<Sprite>("BackgroundMap/" + stage.mapTile);
        if (Segment.IsMoonlit)
        {
            // Moonlit art is optional: where none is found for this tile, the ordinary sprite
            // stays.
            sprite = ArtLibrary.Find("Segment/1002/BackgroundMap/" + stage.mapTile) ?? sprite;
        }
        var (set, extent) = stage.stageType switch
        {
            MapType.open => (mapOpen, new Vector2(tileSize)),
            MapType.vertical => (mapVertical, new Vector2(16, 38.4f)),
            _ => (mapSquare, new Vector2(48, 48)),
        };
        foreach (var renderer in set.GetAllInChildren<SpriteRenderer>(true))
        {
            // The square map has a floor of its own.
            renderer.Sprite = stage.stageType == MapType.square ? null : sprite;
            renderer.Mode = SpriteMode.Tiled;
            renderer.Size = extent;
        }
        if (stage.stageType == MapType.vertical)
        {
            (bg1, bg2, size) = (mapVertical.Children[0], mapVertical.Children[1], extent.Y);
            // bg1 has to be the upper piece and bg2 the lower, since PhysicsTick compares the
            // height with both on that assumption.
            bg1.LocalPosition = new Vector3(0, size, 0);
        }
        OpenGround.Make(Object, player, sprite);
    }

    public override void OnStarted() => currentTile = GetCurrentTile();

    /// <summary>
    /// The border itself does not count: on a tile of 32, an offset of 15.9 is inside and 16 is
    /// not.
    /// </summary>
    public bool IsPlayerOnTile(SceneObject tile)
    {
        var offset = player.Position2 - tile.Position2;
        return Math.Abs(offset.X) < tileSize / 2 && Math.Abs(offset.Y) < tileSize / 2;
    }

    /// <summary>
    /// Falls back to the first tile when the player is on none, so a caller has to test the result
    /// again, and the list must not be empty.
    /// </summary>
    public SceneObject GetCurrentTile()
    {
        foreach (var tile in tiles)
        {
            if (IsPlayerOnTile(tile))
            {
                return tile;
            }
        }
        Log.Once("error", "Player is not on any current tile");
        return tiles[0];
    }

    public Quadrant GetQuadrant(SceneObject tile)
    {
        var offset = player.Position2 - tile.Position2;
        return offset.Y < 0
            ? offset.X < 0 ? Quadrant.BotLeft : Quadrant.BotRight
            : offset.X < 0 ? Quadrant.TopLeft : Quadrant.TopRight;
    }

    public override void PhysicsTick()
    {
        if (mapOpen.ActiveInHierarchy)
        {
            FollowOpen();
        }
        else if (mapVertical.ActiveInHierarchy)
        {
            float y = Camera.Main.OrNone()?.Position2.Y ?? player.Position2.Y;
            // With centres at 0 and 38.4, reaching 38.4 sends the lower piece to 76.8, and the
            // swap then makes it bg1, the upper one.
            if (y >= bg1.Position2.Y)
            {
                bg2.Position = new Vector3(bg2.Position2.X, bg1.Position2.Y + size, 0);
                SwitchBg();
            }
            else if (y < bg2.Position2.Y)
            {
                bg1.Position = new Vector3(bg1.Position2.X, bg2.Position2.Y - size, 0);
                SwitchBg();
            }
        }
    }

    public void SwitchBg() => (bg1, bg2) = (bg2, bg1);

    void FollowOpen()
    {
        if (currentTile is null || !IsPlayerOnTile(currentTile))
        {
            currentTile = GetCurrentTile();
            if (!IsPlayerOnTile(currentTile))
            {
                // Thrown further than a tile: the ground comes after.
                var at = player.Position2 / tileSize;
                // Rounding keeps the tile on the grid: with tiles of 32, a player at (70, -20)
                // gives (2, -1), hence (64, -32).
                currentTile.Position = new Vector3(MathF.Round(at.X) * tileSize, MathF.Round(at.Y) * tileSize, 0);
            }
            // The centre has changed, so the others must be placed anew even if he stands in the
            // same quadrant of it.
            currentQuadrant = (Quadrant)(-1);
        }
        var quadrant = GetQuadrant(currentTile);
        if (quadrant == currentQuadrant)
        {
            return;
        }
        currentQuadrant = quadrant;
        var centre = currentTile.Position2;
        float x = quadrant is Quadrant.TopLeft or Quadrant.BotLeft ? -tileSize : tileSize;
        float y = quadrant is Quadrant.TopLeft or Quadrant.TopRight ? tileSize : -tileSize;
        int place = 0;
        foreach (var tile in tiles)
        {
            if (tile != currentTile)
            {
                // For a player at (5, -3) on a tile at (0, 0), the others go to (32, 0), (0, -32)
                // and (32, -32). That leaves at least half a tile of ground on every side of him.
                var offset = place++ switch { 0 => new Vector2(x, 0), 1 => new Vector2(0, y), _ => new Vector2(x, y) };
                tile.Position = new Vector3(centre + offset, 0);
            }
        }
    }
}
