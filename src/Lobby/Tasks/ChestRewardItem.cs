using System.Globalization;

namespace AshBastion.Game;

/// <summary>A chest for points: closed until they are reached, then it glows, then it stands open.</summary>
public sealed class ChestRewardItem : Component
{
    const float LidTime = 0.35f;

    public Button _button = null!;
    public Image chest = null!;
    public SceneObject glow = null!, claimed = null!, badge = null!;
    public Label valueTxt = null!;

    /// <summary>Stands in place of the chest where its one reward shall be seen.</summary>
    public BasicItem _item = null!;

    public TaskData _data = null!;
    EventRequestData key = null!;
    BlockRewards tooltip = null!;
    string picture = "";
    float nextNudge, home;

    public TaskStatus TaskStatus => _data.status;

    /// <summary>Its points.</summary>
    public int Goal => _data.conditions[0].conditionValue;

    public override void OnStarted()
    {
        home = _button.Object.LocalPosition.Y;
        _button.AddListener(OnClaim);
    }

    /// <param name="splendour">1 to 5.</param>
    public void SetData(TaskData milestone, EventRequestData request, BlockRewards blockRewards, int splendour)
    {
        (_data, key, tooltip, picture) = (milestone, request, blockRewards, $"ui/events/chest-{splendour}");
        valueTxt.Text = Goal.ToString(CultureInfo.InvariantCulture);
        bool isClaimed = milestone.status == TaskStatus.Claimed;
        Light(isReached: true);
        claimed.SetActive(isClaimed);
        chest.Object.SetActive(!milestone.isShowItemIcon);
        chest.Sprite = ArtLibrary.Find(isClaimed ? picture + "-open" : picture);
        _item.Object.SetActive(milestone.isShowItemIcon);
        if (milestone.isShowItemIcon)
        {
            _item.SetData(milestone.rewards[0]);
            _item.canvasGroup.BlocksInput = false;      // the chest takes the click
            _item.canvasGroup.Alpha = isClaimed ? 0.5f : 1;
        }
    }

    public void OnClaim()
    {
        PellowTracking.Track_Client_Popup(TitleScreenController.instance!.rewardPopup!.currentPopUpName, "click");
        switch (TaskStatus)
        {
            case TaskStatus.Claimed:
                break;
            case TaskStatus.Completed:
                Goals.Open(_button, key, Burst);
                break;
            // A reward that stands there itself needs no tooltip with the same picture.
            case var _ when _data is { isShowItemIcon: true, rewards: [var only] }:
                TitleScreenController.instance!.ShowCard(only, _button.Object.Position);
                break;
            default:
                tooltip.OnShow(_data, _button.Element.WorldCentre + new Vector2(0, _button.Element.Height / 2 / Canvas.UnitsPerWorldUnit));
                break;
        }
    }

    /// <summary>The lid flies open; then comes what was inside.</summary>
    void Burst(List<BaseRewardData> rewards)
    {
        var screen = GetInParents<Panel>()!;
        screen.GoDeaf();
        Tweens.Value(chest.Object, 1, 0, LidTime, light =>
        {
            chest.Flash = light;
            chest.Object.LocalScale = new Vector3(1 + 0.35f * light);
        }).SetUnscaled();
        Tweens.Call(LidTime, () =>
        {
            screen.interactable = screen.Object.ActiveInHierarchy;
            Goals.ShowRewards(rewards, "ChestItem");
        }).SetUnscaled();
    }

    void Light(bool isReached)
    {
        valueTxt.Color = Colors.Rgb(isReached && TaskStatus >= TaskStatus.Completed ? Kit.NumberText : 0xffffff);
        glow.SetActive(isReached && TaskStatus == TaskStatus.Completed);
        badge.SetActive(glow.ActiveSelf);
    }

    /// <summary>The points for it are still on their way along the bar.</summary>
    public void Wait() => Light(isReached: false);

    /// <summary>The bar has reached it.</summary>
    public void Pass()
    {
        Light(isReached: true);
        Tweens.Cancel(_button.Object);
        Tweens.Value(_button.Object, 0, 1, 0.3f, t => _button.Object.LocalPosition = _button.Object.LocalPosition with { Y = home + 26 * MathF.Sin(t * MathF.PI) }).SetUnscaled();
    }

    public override void OnActivated() => nextNudge = 1;

    /// <summary>One that can be opened rocks now and then.</summary>
    public override void FrameTick()
    {
        if (_data is { status: TaskStatus.Completed } && (nextNudge -= Engine.Time.UnscaledDelta) < 0)
        {
            nextNudge = 2;
            Tweens.Value(Object, 0, 1, 0.5f, t => _button.Object.LocalRotation = 5 * MathF.Sin(t * 4 * MathF.PI) * (1 - t)).SetUnscaled();
        }
    }

    /// <param name="lights">Lies behind all chests, so that none shines over its neighbour.</param>
    /// <param name="x">Middle of the chest on its bar; the bar lies at its feet.</param>
    public static ChestRewardItem Build(EngineObject parent, EngineObject lights, float x, float barTop, float size)
    {
        var place = parent.Group(x, barTop - size / 2 + 10, size, size, "Chest");
        var glow = lights.Image("ui/common/glow-rays", x, barTop - size / 2 + 10, size * 1.9f, size * 1.9f);
        glow.Object.Add(new Spinning { spin = new Vector3(0, 0, 14) });
        var button = place.Area(size / 2, size / 2, size + 16, size + 20);
        var item = button.SmallItem(size / 2 + 8, size / 2 + 4, size * 0.88f);
        var chest = button.Image("ui/events/chest-1", size / 2 + 8, size / 2 + 10, size, size);
        return place.Object.Add(new ChestRewardItem
        {
            _button = button,
            glow = glow.Object,
            chest = chest,
            _item = item,
            claimed = button.Image("ui/common/check", size / 2 + 8, size * 0.62f, size * 0.52f, size * 0.52f).Object,
            badge = button.Badge(size + 2, 22, 50).Object,
            valueTxt = place.Title("", size / 2, size + 62, 110, 32),
        });
    }
}

/// <summary>What is in a chest, above it, until the next tap elsewhere, or until an arrow leads away from both.</summary>
public sealed class BlockRewards : Component
{
    const float Pitch = 142, Edge = 18;

    public Element box = null!;
    public Cells<BasicItem> _items = null!;

    Selectable? chest;

    /// <param name="p">Where the tail points, in the world.</param>
    public void OnShow(TaskData milestone, Vector2 p)
    {
        chest = Focus.Current;
        Object.Position = new Vector3(p, Object.Position.Z);
        _items.Fill(milestone.rewards, (cell, reward, i) =>
        {
            cell.SetData(reward);
            cell.ActiveShowInforReward(reward);
            cell.Object.Get<Element>()!.Place(Pitch * i + 82, 80);
        });
        box.Width = Pitch * milestone.rewards.Count + 22;
        box.KeepInWindow(Edge);
        Object.SetActive(false);        // a tap that leads from one chest to the next must not close it
        Object.SetActive(true);
        Object.LocalScale = new Vector3(0.8f);
        Tweens.Scale(Object, 1, 0.12f).SetEase(Ease.OutBack).SetUnscaled();
    }

    public override void FrameTick()
    {
        bool isLeft = Focus.IsShown && Focus.Current is { } at && !ReferenceEquals(at, chest) && at.GetInParents<BlockRewards>() is null;
        if (isLeft || Input.TappedOutside(box))
        {
            Object.SetActive(false);
        }
    }

    public static BlockRewards Build(EngineObject parent)
    {
        var place = parent.Group(540, 960, 0, 0, "Chest's content");
        place.Object.SetActive(false);
        var box = place.Image("ui/common/tooltip", 0, -106, 164, 164).Blocks().Element;
        place.Image("ui/common/tooltip-tail", 0, -6, 72, 56);
        return place.Object.Add(new BlockRewards { box = box, _items = new(() => box.SmallItem(0, 0, 128)) });
    }
}
