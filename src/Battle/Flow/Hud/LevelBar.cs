namespace AshBastion.Game;

/// <summary>Level and experience. Gains run in softly and light the bar up; a new level makes its plate jump.</summary>
public sealed class LevelBar : Component
{
    const float Speed = 6; // of the way to the new value, a second

    public PlayerXP playerXP = null!;
    public Image fill = null!, plate = null!;
    public Label level = null!;

    int shownLevel;
    float glow;

    public override void OnStarted()
    {
        playerXP.OnXPChanged.Add(_ => glow = 1);
        fill.FillAmount = Share;
        ShowLevel();
    }

    float Share => Math.Clamp(playerXP.xp / playerXP.xpToLevel, 0, 1);

    void ShowLevel()
    {
        shownLevel = playerXP.level;
        level.Text = UtilityGame.Whole(shownLevel);
    }

    public override void FrameTick()
    {
        float share = Share;
        if (playerXP.level != shownLevel)
        {
            ShowLevel();
            fill.FillAmount = 0;
            Tweens.Cancel(plate.Object);
            plate.Object.LocalScale = new Vector3(1.5f);
            Tweens.Scale(plate.Object, 1, 0.35f).SetEase(Ease.OutBack).SetUnscaled();
        }
        fill.FillAmount += (share - fill.FillAmount) * Math.Min(1, Speed * Time.Delta);
        glow = Math.Max(0, glow - 5 * Time.Delta);
        fill.Flash = glow * 0.45f;
    }
}
