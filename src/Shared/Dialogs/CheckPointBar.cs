namespace AshBastion.Game;

/// <summary>A checkpoint on the way through a chapter: open, lit, or still ahead.</summary>
public sealed class CheckPointChapterIcon : Component
{
    public Label namePoint = null!;
    public Button click = null!;
    public Image img_glow = null!, img_ON = null!, img_OFF = null!, img_Clear = null!;

    /// <summary>The last one that was reached.</summary>
    public void Active(bool enableBtn) => Draw(enableBtn, glow: enableBtn, on: true);

    /// <summary>Not reached yet.</summary>
    public void Deactive(bool enableBtn) => Draw(enableBtn, off: true);

    public void SetClear() => Draw(true, glow: true, clear: true);

    void Draw(bool canPress, bool glow = false, bool on = false, bool off = false, bool clear = false)
    {
        click.Interactable = canPress;
        img_glow.Hidden(!glow);
        img_ON.Hidden(!on);
        img_OFF.Hidden(!off);
        img_Clear.Hidden(!clear);
    }

    public static CheckPointChapterIcon Make(EngineObject parent, float x, float y, float size)
    {
        var area = parent.Area(x, y, size * 1.5f, size * 1.5f);
        float half = size * 0.75f;
        Image Part(string sprite, float scale) => area.Image(sprite, half, half, size * scale, size * scale);
        return area.Object.Add(new CheckPointChapterIcon
        {
            click = area,
            img_glow = Part("ui/common/glow-rays", 1.9f).Colour(0xffd84a, 0.7f),
            img_OFF = Part("ui/home/map-stop-locked", 1),
            img_Clear = Part("ui/home/map-stop-open", 1),
            img_ON = Part("ui/home/map-stop-next", 1),
            namePoint = area.Caption("", half, half + size * 0.78f, size * 2.2f, size * 0.32f),
        });
    }
}

/// <summary>The way through a chapter with its checkpoints; its boss waits at the end.</summary>
public sealed class CheckPointBar : Component
{
    const float Pause = 3, Walk = 2;      // seconds

    public Image img_fillProgress = null!, img_avatarBoss = null!, icon_character = null!;

    /// <summary>Start, first and second.</summary>
    public CheckPointChapterIcon[] points = [];

    float left, width;

    static CheckPointChapterData Reached => SaveLoadLocalDataSystem.CheckPointChapterData;

    public static CheckPointBar Make(EngineObject parent, float x, float y, float width, float size)
    {
        var place = parent.Group(x, y, width, size * 2, "Checkpoints");
        float left = size * 0.6f, way = width - left - size * 1.5f;
        var bar = new CheckPointBar { left = left, width = way };
        bar.img_fillProgress = place.Bar("energy", left + way / 2, size, way, size * 0.44f);
        bar.points = [.. Enumerable.Range(0, 3).Select(_ => CheckPointChapterIcon.Make(place, 0, size, size))];
        bar.img_avatarBoss = place.Image(null, width - size * 0.8f, size * 0.8f, size * 1.9f, size * 1.9f);
        bar.img_avatarBoss.KeepsProportions = true;
        bar.icon_character = place.Image("figures/player", left, size * 0.5f, size * 1.2f, size * 1.2f).Hidden();
        bar.icon_character.KeepsProportions = true;
        return place.Object.Add(bar);
    }

    static MilestoneCheckPoint Of(Stage stage, int point) => point == 0 ? MilestoneCheckPoint.START : CheckPointChapterData.MilestonesOf(stage)[point - 1];

    float Share(Stage stage, int floor) => Math.Clamp(floor / (float)Math.Max(1, stage.GetTotalFloor()), 0, 1);

    /// <summary>Draws what was reached in earlier runs.</summary>
    public void Draw(Stage stage)
    {
        int furthest = 0;
        for (int i = 0; i < points.Length; i++)
        {
            var milestone = Of(stage, i);
            int floor = CheckPointChapterData.FloorOf(stage, milestone);
            var place = points[i].Object.Get<Element>()!;
            place.Place(left + width * Share(stage, floor), place.PlaceInParent.Y);
            points[i].namePoint.Text = i == 0 ? Texts.Of("btn_start") : $"{Texts.Of("label_stage")} {floor}";
            if (i == 0 || Reached.listCheckPoint.Exists(c => c.milestone == milestone))
            {
                points[i].SetClear();
                furthest = i;
            }
            else
            {
                points[i].Deactive(false);
            }
        }
        if (furthest > 0)
        {
            points[furthest].Active(true);
        }
        var last = Of(stage, furthest);
        img_fillProgress.FillAmount = Share(stage, CheckPointChapterData.FloorOf(stage, last));
        ShowBoss(Reached.GetBossNext(last));
    }

    public void ShowBoss(Boss? boss)
    {
        img_avatarBoss.Sprite = boss is null ? null : ArtLibrary.Find($"figures/bosses/{boss.id}");
        img_avatarBoss.Hidden(boss is null);
    }

    /// <summary>Walks as far as the player came, once he has reached a checkpoint; until then his next boss is all there is to see.</summary>
    public void ShowWay(Stage stage, int floor)
    {
        Draw(stage);
        foreach (var point in points)
        {
            point.click.Interactable = false;
        }
        img_fillProgress.FillAmount = 0;
        if (Reached.listCheckPoint.Count == 0)
        {
            return;
        }
        float to = Share(stage, floor);
        icon_character.Hidden(false);
        float y = icon_character.Element.PlaceInParent.Y;
        Tweens.Value(Object, 0, to, Walk, share =>
        {
            img_fillProgress.FillAmount = share;
            icon_character.Element.Place(left + width * share, y);
        }).SetDelay(Pause).SetUnscaled();
    }
}
