/*
 * Drops copies of a leading sprite at even intervals and fades them out. The pictures are made
 * once in OnStarted and then wander between a queue of free ones and a list of those in use, which
 * also holds their ages. Nothing is dropped until SetEnabled(true); after switching off, pictures
 * already out still fade to their end.
 */
namespace AshBastion.Game;

/// <summary>Leaves fading pictures of a figure behind.</summary>
public sealed class SpriteTrail : Component
{
    public FigureRenderer mLeadingSprite = null!;
    public int mTrailSegments = 5;
    public float mTrailTime = 0.5f;
    public Color mStartColor = Color.White, mEndColor = Color.Transparent;

    readonly List<(SpriteRenderer Picture, float Age)> mTrailObjectsInUse = [];
    readonly Queue<SpriteRenderer> mTrailObjectsNotInUse = [];
    float mSpawnTimer;
    bool mbEnabled;

    public override void OnStarted()
    {
        // Makes one more than mTrailSegments. With 0.5 seconds and 5 segments one is dropped about
        // each 0.1 seconds, so five are out and the sixth covers the overlap.
        for (int i = 0; i <= mTrailSegments; i++)
        {
            mTrailObjectsNotInUse.Enqueue(new SceneObject("After-image", active: false).Add(new SpriteRenderer()));
        }
    }

    public void SetEnabled(bool enabled)
    {
        mbEnabled = enabled;
        if (enabled)
        {
            // Fills the timer, so the next frame drops a picture without waiting.
            mSpawnTimer = mTrailTime / mTrailSegments;
        }
    }

    public override void FrameTick()
    {
        // Runs backwards because RemoveAt shifts the later entries down.
        for (int i = mTrailObjectsInUse.Count - 1; i >= 0; i--)
        {
            var (picture, age) = mTrailObjectsInUse[i];
            age += Time.Delta;
            // The tuple is a copy, so the new age must be written back.
            mTrailObjectsInUse[i] = (picture, age);
            picture.Color = Color.Lerp(mStartColor, mEndColor, Math.Min(1, age / mTrailTime));
            if (age >= mTrailTime)
            {
                picture.Object.SetActive(false);
                mTrailObjectsNotInUse.Enqueue(picture);
                mTrailObjectsInUse.RemoveAt(i);
            }
        }
        mSpawnTimer += Time.Delta;
        // TryDequeue comes last so that a picture leaves the queue only when it is due. If none is
        // free the timer stays full and the next frame tries again.
        if (!mbEnabled || mSpawnTimer < mTrailTime / mTrailSegments || !mTrailObjectsNotInUse.TryDequeue(out var free))
        {
            return;
        }
        mSpawnTimer = 0;
        free.Sprite = mLeadingSprite.Sprite;
        free.FlipX = mLeadingSprite.FlipX;
        free.Order = mLeadingSprite.Order;
        free.Color = mStartColor;
        free.Object.Position = Position;
        free.Object.LocalScale = mLeadingSprite.Object.WorldScale;
        free.Object.SetActive(true);
        mTrailObjectsInUse.Add((free, 0));
    }

    public override void OnDestroyed()
    {
        foreach (var picture in mTrailObjectsNotInUse.Concat(mTrailObjectsInUse.Select(t => t.Picture)))
        {
            picture.Object.Destroy();
        }
    }
}
