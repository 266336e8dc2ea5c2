/*
 * Draws a line through moving objects, makes it touchable and animates its picture. LineController
 * rewrites the renderer's points from its targets each frame. LineCollider reads those points in
 * its late tick and lays one box along each stretch. LineAnimator works apart from both and only
 * changes the renderer's sprite.
 */
using System.Collections;

namespace AshBastion.Game;

/// <summary>A line from object to object.</summary>
public sealed class LineController : Component
{
    public LineRenderer lineRenderer = null!;
    public SceneObject[] targets = [];

    public override void OnStarted() => SetLinePositions();

    public override void FrameTick() => SetLinePositions();

    /// <summary>
    /// Hands out the renderer's own points, which the next SetLinePositions clears and refills;
    /// don't keep them as a snapshot.
    /// </summary>
    public IReadOnlyList<Vector2> GetPositions() => lineRenderer.Points;

    public float GetWidth() => lineRenderer.StartWidth;

    public void SetLinePositions()
    {
        lineRenderer.Points.Clear();
        foreach (var target in targets)
        {
            lineRenderer.Points.Add(target.Position2);
        }
    }
}

/// <summary>Makes a line touchable: a box along each of its pieces.</summary>
public sealed class LineCollider : Component
{
    public LineController lineController = null!;

    /// <summary>Also from the last point to the first.</summary>
    public bool loop;

    readonly List<SceneObject> pieces = [];

    public override void LateFrameTick()
    {
        var points = lineController.GetPositions();
        // Four points need 3 boxes when open and 4 when looped; fewer than two need none.
        int count = points.Count < 2 ? 0 : loop ? points.Count : points.Count - 1;
        while (pieces.Count < count)
        {
            // Tag and layer are copied so that contact code checking them treats a box like the
            // line itself.
            var piece = new SceneObject("Piece", Object) { Tag = Object.Tag, Layer = Object.Layer };
            piece.Add<Collider>();
            pieces.Add(piece);
        }
        for (int i = 0; i < pieces.Count; i++)
        {
            // Boxes are not destroyed when the line gets shorter; the surplus is switched off and
            // used again later.
            pieces[i].SetActive(i < count);
            if (i < count)
            {
                // The remainder leads the last point of a loop back to the first: with 4 points, i
                // = 3 joins point 3 to point 0.
                Vector2 from = points[i], to = points[(i + 1) % points.Count];
                pieces[i].Position2 = (from + to) / 2;
                pieces[i].Rotation = (to - from).Angle();
                pieces[i].Get<Collider>()!.Size = new Vector2((to - from).Length(), lineController.GetWidth());
            }
        }
    }
}

/// <summary>Plays pictures along a line.</summary>
public sealed class LineAnimator : Component
{
    public LineRenderer lineRenderer = null!;
    public Sprite?[] textures = [];
    public float secPerFrame = 0.1f;
    public bool loop;

    public override void OnStarted() => StartRoutine(Animate());

    IEnumerator Animate()
    {
        if (textures.Length == 0)
        {
            // With no pictures a looping run would never reach a yield and would hang the game.
            yield break;
        }
        do
        {
            foreach (var picture in textures)
            {
                lineRenderer.Sprite = picture;
                yield return Wait.Seconds(secPerFrame);
            }
        }
        while (loop);
    }
}
