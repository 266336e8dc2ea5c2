using System.Collections;

namespace AshBastion.Game;

public sealed partial class TrialsPanel : ILayout, IWide
{
    const float Top = 316, Bottom = 1712, Gap = 4;

    ScrollView scroll = null!;
    LayoutGroup list = null!;

    static int Columns => Canvas.IsWide ? 2 : 1;

    /// <summary>Free room around the rows; in a wide window the list reaches behind the tab bar.</summary>
    static Vector4 Margin => Canvas.IsWide ? new Vector4(0, 0, 16, 140) : new Vector4(0, 0, 14, 40);

    void ILayout.Build()
    {
        if (Canvas.IsWide)
        {
            BuildArena();
        }
        else
        {
            var arena = this.Puppet("ui/trials/background", 540, 960, 1080, 1920);
            arena.BlocksInput = true;
            arena.Object.Add(new Torches { arena = arena });
        }
        this.Layer("Embers").Object.Add(new Embers());
        scroll = Canvas.IsWide ? this.Scroll(1280, 825, 4000, 1050).Wide(1280, 825, reaches: Edge.Bottom) : this.Scroll(540, (Top + Bottom) / 2, 1080, Bottom - Top);
        list = Canvas.IsWide ? scroll.Content.Grid(Columns, TrialsChapterItem.Width, TrialsChapterItem.Height, 32, Gap) : scroll.Content.Column(Gap);
        list.X = Along.Middle;
        list.Padding = Margin;
        _chapterItems = new(() => TrialsChapterItem.Build(list));
        this.Ribbon(Texts.Of("tab_trials"), 540, 236, 640, 70).Object.Parent!.Get<Element>()!.Wide(1280, 222);
    }

    /// <summary>Only its stands are seen, above the list; they go on to both sides, mirrored, without the torches.</summary>
    void BuildArena()
    {
        Torches torches = null!;
        const float Seen = 460, Lift = 16, Pitch = 1076;
        var stands = this.Group(Canvas.WideWidth / 2, Seen / 2, 3 * Canvas.WideWidth, Seen, "Stands");
        stands.Wide(Canvas.WideWidth / 2, Seen / 2, keeps: Edge.Top);
        stands.Object.Add<Mask>();
        float middle = 1.5f * Canvas.WideWidth;
        foreach (int i in (int[])[-3, -2, -1, 1, 2, 3, 0])
        {
            var piece = stands.Puppet("ui/trials/background", middle + i * Pitch, 960 - Lift, 1080, 1920);
            piece.Object.LocalScale = new Vector3(i % 2 == 0 ? 1 : -1, 1, 1);
            if (i == 0)
            {
                torches = piece.Object.Add(new Torches { arena = piece });
            }
            else
            {
                piece["torch-0"].Scale = piece["torch-1"].Scale = Vector2.Zero;
            }
        }
        // The torches' light falls a little beyond the picture in the middle.
        const float Spill = 54, TorchY = 236 - Lift;
        foreach (int side in (int[])[-1, 1])
        {
            var beyond = stands.Group(middle + side * (540 + Spill / 2), TorchY, Spill, 300, "Light");
            beyond.Object.Add<Mask>();
            torches.Beyond.Add(beyond.Image("ui/wide/torch-light", Spill / 2 - side * (540 + Spill / 2 - 444), 150, 300, 300).Object);
        }
        this.Image("ui/wide/arena-shade", Canvas.WideWidth / 2, 680, 3 * Canvas.WideWidth, 440).Wide(Canvas.WideWidth / 2, 680, keeps: Edge.Top);
    }

    /// <summary>The first chapter with something to collect, or else the last one that can be played on.</summary>
    TrialsChapterItem? Next => _chapterItems.Shown.FirstOrDefault(static row => row.Has(TaskStatus.Completed)) ?? _chapterItems.Shown.LastOrDefault(static row => row.Has(TaskStatus.Inprogress));

    void ScrollToNext()
    {
        if (Next is { } row)
        {
            if (row.First is { } item)
            {
                gamepadDefaultSelectable = item;
                if (Focus.IsShown)
                {
                    Focus.Show(item);
                }
            }
            StartRoutine(ScrollTo(_chapterItems.Shown.ToList().IndexOf(row) / Columns));
        }
    }

    /// <summary>No further than it takes to see this row, and by whole rows: the uppermost keeps its titles.</summary>
    IEnumerator ScrollTo(int row)
    {
        const float Pitch = TrialsChapterItem.Height + Gap;
        float room = scroll.Element.Height - Margin.Z + Gap;
        int inView = (int)((room - Margin.W) / Pitch);
        list.Padding = Margin with { W = room - inView * Pitch };       // else the list would end half a row too early
        list.Rebuild();
        var place = new Vector2(0, Math.Max(0, row + 1 - inView) * Pitch);
        scroll.GlideTo(place, 0);
        yield return null;      // the focus scrolls too
        scroll.GlideTo(place, 0);
    }

    sealed class Torches : Component
    {
        public Puppet arena = null!;

        /// <summary>Their light beyond the picture. Where it goes on the torches keep their width, or a line would show.</summary>
        public readonly List<SceneObject> Beyond = [];

        public override void FrameTick()
        {
            float t = (float)(Time.Real % 1000);
            for (int i = 0; i < 2; i++)
            {
                float flicker = 0.05f * MathF.Sin(t * 11 + i * 2) + 0.03f * MathF.Sin(t * 23 + i);
                arena[i == 0 ? "torch-0" : "torch-1"].Scale = new Vector2(Beyond.Count > 0 ? 1 : 1 - flicker / 2, 1 + flicker);
                if (i < Beyond.Count)
                {
                    Beyond[i].LocalScale = new Vector3(1, 1 + flicker, 1);
                }
            }
        }
    }
}

public sealed partial class TrialsChapterItem
{
    internal const float Width = 1048, Height = 412, LockedHeight = 148;

    Element place = null!;

    public static TrialsChapterItem Build(EngineObject parent)
    {
        var place = parent.Group(0, 0, Width, Height, "Chapter");
        place.Pivot = new Vector2(0.5f, 1);     // what lies in it hangs from the upper edge
        var row = new TrialsChapterItem { place = place };
        var chapter = place.Image("ui/trials/chapter-row", Width / 2, Height / 2, Width, Height);
        row.chapterBlock = chapter.Object;
        row.chapterName = chapter.Title("", 544, 52, 680, 45);
        for (int i = 0; i < 3; i++)
        {
            row._items.Add(TrialsStageItem.Build(chapter, 28 + 334 * i + 162, 92 + 145));
        }
        var plank = place.Image("ui/trials/chapter-locked", Width / 2, LockedHeight / 2, Width, LockedHeight)
            .Wide(Width / 2, 0.37f * LockedHeight, scale: 0.75f);      // its words stay above the tab bar
        plank.Image("ui/common/lock", 110, 70, 92, 92).KeepsProportions = true;
        row.nextText = plank.Title("", 564, 72, 620, 42).Colour(Kit.QuietText);
        row.nextStageTrialBlock = plank.Object;
        return place.Object.Add(row);
    }

    public bool Has(TaskStatus status) => chapterBlock.ActiveSelf && _items.Exists(item => item.Object.ActiveSelf && item.Status == status);

    /// <summary>What can be claimed, or else played.</summary>
    public Selectable? First => (_items.Find(item => item.Status == TaskStatus.Completed) ?? _items.Find(item => item.Status == TaskStatus.Inprogress))?._button;

    void SetLocked(bool isLocked)
    {
        nextStageTrialBlock.SetActive(isLocked);
        chapterBlock.SetActive(!isLocked);
        place.Height = isLocked && !Canvas.IsWide ? LockedHeight : Height;
    }
}

public sealed partial class TrialsStageItem
{
    const float PictureWidth = 284, PictureHeight = 184, ChapterSize = 640;

    /// <summary>Where each difficulty looks into the picture of its chapter: left, top, width.</summary>
    static readonly (float X, float Y, float Width)[][] views =
    [
        [(196, 432, 300), (100, 100, 320), (312, 180, 328)],
        [(236, 424, 320), (56, 300, 320), (304, 216, 330)],
        [(330, 420, 310), (70, 80, 320), (320, 14, 320)],
        [(330, 424, 310), (60, 330, 320), (170, 100, 350)],
        [(40, 424, 320), (110, 180, 310), (250, 110, 340)],
        [(300, 424, 330), (320, 84, 320), (0, 300, 330)],
        [(230, 424, 320), (20, 270, 320), (250, 230, 340)],
        [(230, 424, 320), (90, 290, 320), (280, 120, 340)],
        [(60, 420, 320), (290, 210, 320), (0, 150, 340)],
        [(0, 400, 320), (170, 410, 320), (150, 40, 340)],
    ];

    Image frame = null!, picture = null!, emblem = null!, sign = null!, chest = null!, rays = null!;
    Cover tint = null!;
    Label claim = null!;
    Vector2? home;

    public static TrialsStageItem Build(EngineObject parent, float x, float y)
    {
        var item = new TrialsStageItem { _button = parent.Area(x, y, 324, 290) };
        var button = item._button;
        var window = button.Group(20 + PictureWidth / 2, 20 + PictureHeight / 2, PictureWidth, PictureHeight, "Window");
        window.Object.Add<Mask>();
        item.picture = window.Image(null, 0, 0, ChapterSize, ChapterSize);
        item.tint = window.Plate(PictureWidth / 2, PictureHeight / 2, PictureWidth, PictureHeight, 0);
        item.rays = window.Image("ui/common/glow-rays", 160, 98, 420, 420);
        item.rays.Object.Add(new Spinning { spin = new Vector3(0, 0, 12) });
        item.frame = button.Image(null, 162, 145, 324, 290);
        item.chest = button.Image("pickups/chest", 180, 118, 170, 170);
        item.chest.KeepsProportions = true;
        item.chest.Object.Add(new Hopping { isOn = true });
        item.emblem = button.Image(null, 64, 210, 118, 118);
        item.emblem.KeepsProportions = true;
        item.sign = button.Image("ui/common/play", 190, 242, 60, 60);
        item.sign.KeepsProportions = true;
        item.claim = button.Title(Texts.Of("btn_claim"), 204, 242, 190, 44).Bold(0x7a2f1c);
        button.Badge(304, 14, 54);
        return button.Object.Add(item);
    }

    void DrawPicture(int stage, int difficulty)
    {
        picture.Sprite = LoadResourcesController.Instance.LoadIconTrials(stage);
        var chapter = views[Math.Clamp(stage - ChapterId.First, 0, views.Length - 1)];
        var (x, y, width) = chapter[Math.Clamp(difficulty - 1, 0, chapter.Length - 1)];
        float scale = PictureWidth / width, size = ChapterSize * scale;
        picture.Element.Size = new Vector2(size);
        picture.Element.Place(size / 2 - x * scale, size / 2 - y * scale);
        emblem.Sprite = ArtLibrary.Find($"IconBossTrial/{difficulty}");
    }

    void Draw(TaskStatus status)
    {
        bool isReady = status == TaskStatus.Completed;
        frame.Sprite = ArtLibrary.Find("ui/trials/trial-" + status switch
        {
            TaskStatus.Inprogress => "next",
            TaskStatus.Completed => "claim",
            TaskStatus.Claimed => "claimed",
            _ => "locked",
        });
        tint.Color = status switch
        {
            TaskStatus.Inprogress => Colors.Rgb(0, 0),
            TaskStatus.Completed => Colors.Rgb(0xc4501f, 0.55f),
            TaskStatus.Claimed => Colors.Rgb(0x12382f, 0.42f),
            _ => Colors.Rgb(0x1d1040, 0.7f),
        };
        emblem.Alpha = status == TaskStatus.None ? 0.8f : 1;
        sign.Sprite = ArtLibrary.Find(status switch { TaskStatus.Inprogress => "ui/common/play", TaskStatus.Claimed => "ui/common/check", _ => "ui/common/lock" });
        sign.Hidden(isReady);
        chest.Hidden(!isReady);
        rays.Hidden(!isReady);
        claim.Hidden(!isReady);
        Kit.BadgeOf(_button)!.SetActive(isReady);
    }

    void Shake()
    {
        var at = home ??= _button.Element.PlaceInParent;       // it may still shake
        Tweens.Cancel(_button.Object);
        Tweens.Value(_button.Object, 0, 1, 0.3f, t => _button.Element.Place(at.X + 8 * (1 - t) * MathF.Sin(t * 6 * MathF.PI), at.Y)).SetUnscaled();
    }

    /// <summary>The tick comes down on the paid trial.</summary>
    void Stamp()
    {
        sign.Object.LocalScale = new Vector3(1.6f);
        Tweens.Scale(sign.Object, 1, 0.15f).SetEase(Ease.InCubic).SetUnscaled();
    }
}

public sealed partial class TrialsInfoPopup : ILayout
{
    const float RulePitch = 164;

    Image box = null!, emblem = null!, rewardGround = null!;
    Cells<TrialRule> infoGroups = null!;
    Cells<BasicItem> rewardItems = null!;

    void ILayout.Build()
    {
        box = this.Popup(Texts.Of("trial_info_title"), 960, 1400, out closeButton);
        emblem = box.Image(null, 160, 180, 130, 130);
        emblem.KeepsProportions = true;
        chapterName = box.Title("", 560, 180, 620, 56);
        infoGroups = new(() => TrialRule.Build(box));
        rewardGround = box.Inset(480, 0, 860, 250);
        rewardItems = new(() => rewardGround.SmallItem(0, 0, 184, 36));
        startBtn = box.Button(ButtonKind.Gold, Texts.Of("btn_start"), 480, 0, 520, 180, textSize: 80);
        startBtn.Object.Add(new Breathing());
        gamepadDefaultSelectable = startBtn;
    }

    void Draw(TrialsStageData data)
    {
        startBtn.Interactable = true;
        emblem.Sprite = ArtLibrary.Find($"IconBossTrial/{data.difficultyLevel}");
        infoGroups.Fill(data.difficultDatas, (line, rule, i) => line.Draw(rule.difficultType));
        rewardItems.Fill(data.rewardDatas, (cell, reward, i) =>
        {
            cell.SetData(reward, data.status == TaskStatus.Claimed ? TaskStatus.Claimed : TaskStatus.None);
            cell.ActiveShowInforReward(reward);
            cell.Object.Get<Element>()!.Place(430 + (i - (data.rewardDatas.Count - 1) / 2f) * 206, 124);
        });
        // As high as the rules need.
        float rules = RulePitch * infoGroups.Count;
        box.Element.Height = 270 + rules + 290 + 240;
        float shift = 0;
        emblem.Element.Place(160, 180);
        chapterName.Element.Place(560, 180);
        foreach (var line in infoGroups.Shown)
        {
            line.Object.Get<Element>()!.Place(480, 340 + shift);
            shift += RulePitch;
        }
        rewardGround.Element.Place(480, 400 + rules);
        startBtn.Face!.Element.Place(480, 650 + rules);
        box.Object.Child("ribbon")?.Get<Element>()?.Place(480, 26);
        closeButton!.Face!.Element.Place(926, 30);
    }
}

/// <summary>One of a trial's rules.</summary>
public sealed class TrialRule : Component
{
    Image icon = null!;
    Label title = null!, text = null!;

    public static TrialRule Build(EngineObject parent)
    {
        var line = parent.Inset(480, 0, 860, 150);
        return line.Object.Add(new TrialRule
        {
            icon = line.Image(null, 90, 74, 120, 120),
            title = line.Title("", 500, 44, 660, 42).Left().Colour(Kit.NumberText),
            text = line.Paragraph("", 500, 106, 660, 76, 32).Left(),
        });
    }

    public void Draw(DifficultType type)
    {
        string key = "trial_" + type.ToString().ToLowerInvariant();
        icon.Sprite = ArtLibrary.Find($"ui/trials/difficulty-{(int)type}");
        title.Text = Texts.Of(key + "_name");
        text.Text = Texts.Of(key + "_desc");
    }
}
