/*
 * Shows one task of a TaskListPanel as a row whose button, face and brightness follow the task's
 * status. Build makes the parts once; SetData fills them again for whatever task the row is to
 * stand for, so each part that depends on the task has to be set there or in ShowStatus. Clicks
 * are reported through the list, which is also hidden when the player sets out for the task. Glide
 * has to come after SetData, because SetData stops any glide and puts the row at home.
 */
using System.Globalization;

namespace AshBastion.Game;

/// <summary>A task with its progress, its reward and the points that it gives.</summary>
public sealed class MissionRewardItem : BaseMissionItem
{
    public const float Height = 156;
    /// <summary>
    /// Stands on the label when none of the task's rewards is of type TaskPoint; it grants nothing.
    /// </summary>
    const int UsualPoints = 20;

    public Button goNowBtn = null!;
    public Image processImg = null!, face = null!;
    public Label taskTxt = null!, processTxt = null!, taskPointTxt = null!;
    public BasicItem _item = null!;
    public CanvasGroup content = null!;
    public SceneObject points = null!, body = null!, light = null!;

    /// <summary>The list that holds it. It makes room for the place that the row leads to.</summary>
    public TaskListPanel list = null!;

    /// <summary>
    /// ShowStatus takes the number of the TaskStatus as index, so the entries must keep the enum's
    /// order, and a status beyond the fourth would throw there.
    /// </summary>
    static readonly string[] faces = ["ui/events/task-row", "ui/events/task-row", "ui/events/task-row-ready", "ui/events/task-row-done"];

    public override void OnStarted()
    {
        base.OnStarted();
        claimBtn.AddListener(() => list.Report("click"));
        goNowBtn.AddListener(OnGoNow);
    }

    /// <summary>Comes to its place from elsewhere.</summary>
    /// <param name="from">Canvas units, y up.</param>
    public void Glide(Vector2 from, float delay = 0)
    {
        // Home is zero inside the row's place, so this is an offset: (0, -166) starts 166 units
        // lower and rises.
        body.LocalPosition = new Vector3(from, 0);
        Tweens.MoveLocal(body, Vector3.Zero, 0.25f).SetEase(Ease.OutCubic).SetDelay(delay).SetUnscaled();
    }

    /// <summary>
    /// Needs at least one condition and one reward, as the first of each is read unchecked. The
    /// glide is cancelled before the body goes home, or its next step would carry the body off
    /// again.
    /// </summary>
    public override void SetData(TaskData task, EventRequestData request)
    {
        base.SetData(task, request);
        Tweens.Cancel(body);
        body.LocalPosition = Vector3.Zero;
        var condition = task.conditions[0];
        taskTxt.Text = Texts.Say(task.taskName);
        processTxt.Text = list.ProgressOf(condition);
        processImg.FillAmount = Goals.Share(condition);
        taskPointTxt.Text = (task.rewards.Find(reward => reward.type == ResourceType.TaskPoint)?.value ?? UsualPoints).ToString(CultureInfo.InvariantCulture);
        _item.SetData(task.rewards[0]);
        _item.ActiveShowInforReward(task.rewards[0]);
        TaskStatus = task.status;
    }

    protected override void ShowStatus(TaskStatus status)
    {
        goNowBtn.Object.SetActive(status is TaskStatus.None or TaskStatus.Inprogress);
        // With None the go button stays in sight but can't be pressed; Inprogress makes it work.
        goNowBtn.Interactable = status != TaskStatus.None;
        light.SetActive(status == TaskStatus.Completed);
        face.Sprite = ArtLibrary.Find(faces[(int)status]);
        processImg.Sprite = ArtLibrary.Find(status is TaskStatus.Completed or TaskStatus.Claimed ? "ui/common/bar-fill-hp" : "ui/common/bar-fill-xp");
        content.Alpha = status == TaskStatus.Claimed ? 0.5f : 1;
    }

    /// <summary>A list without points leaves their place to the text.</summary>
    public void ShowPoints(bool hasPoints)
    {
        points.SetActive(hasPoints);
        // The left edge stays at 156 and the centres move: 440 puts them at 376, 560 at 436. The
        // wide text then ends at 716, over the ground that the points held from 618 to 718.
        float w = hasPoints ? 440 : 560;
        taskTxt.Element.Width = w;
        taskTxt.Element.Place(156 + w / 2, 52);
        processImg.Stretch(156, w);
        processTxt.Element.Place(156 + w / 2, 96);
    }

    public override void OnGoNow()
    {
        list.Hide();
        list.Report("click");
        base.OnGoNow();
    }

    public static MissionRewardItem Build(SceneObject parent, TaskListPanel list)
    {
        var place = parent.Group(512, 78, 1024, Height, "Task");
        // The row is a group inside its place, so that a glide moves what is seen while the place
        // keeps the position its list gave it.
        var row = place.Group(512, 78, 1024, Height, "Row");
        var light = row.Image("ui/common/glow", 512, 78, 1180, 290).Colour(0xff9a3a, 0.34f);
        var face = row.Image("ui/events/task-row", 512, 78, 1024, Height);
        var content = row.Group(512, 78, 1024, Height, "Content");
        var points = content.Group(668, 78, 100, Height, "Points");
        points.Image("Currency/7", 50, 54, 70, 70);
        var item = new MissionRewardItem
        {
            list = list,
            body = row.Object,
            light = light.Object,
            face = face,
            content = content.Object.Add(new CanvasGroup()),
            points = points.Object,
            _item = content.SmallItem(82, 74, 118),
            taskTxt = content.Title("", 380, 52, 446, 32).Left(),
            processImg = content.Bar("xp", 376, 97, 440, 46),
            taskPointTxt = points.Title("", 50, 112, 100, 32).Colour(Kit.NumberText),
            claimBtn = row.Button(ButtonKind.Green, Texts.Of("btn_claim"), 874, 74, 248, 108),
            goNowBtn = row.Button(ButtonKind.Blue, Texts.Of("btn_go"), 874, 74, 248, 108),
            tickIcon = row.Image("ui/common/check", 874, 74, 92, 92).Object,
        };
        item.processTxt = content.Title("", 376, 96, 400, 26);
        item.claimBtn.Badge(238, 12, 54).Object.SetActive(true);
        item.claimBtn.Object.Add(new Breathing());
        return place.Object.Add(item);
    }
}
