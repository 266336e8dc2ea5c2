namespace AshBastion.Game;

/// <summary>Lights the whole screen for a moment: bombs, the mushroom, a return to life.</summary>
public sealed class FlashScreen : Component
{
    /// <summary>How bright it gets. A full white flash hurts the eyes.</summary>
    const float Brightest = 0.75f;

    public Cover flashImg = null!;

    public void Flash(int numTimes, float timeDurationPerFlash, float brightest = Brightest)
    {
        Tweens.Cancel(Object);
        Object.SetActive(true);
        flashImg.Alpha = 0;
        float half = timeDurationPerFlash / 2;
        Tweens.Value(Object, 0, brightest, half, a => flashImg.Alpha = a).SetLoops(numTimes, backAndForth: true).OnComplete(() =>
            Tweens.Value(Object, flashImg.Alpha, 0, half, a => flashImg.Alpha = a).OnComplete(() => Object.SetActive(false)));
    }
}
