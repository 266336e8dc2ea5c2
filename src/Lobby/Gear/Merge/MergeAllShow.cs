using System.Collections;

namespace AshBastion.Game;

/// <summary>All merges at once: some of what was used spirals into the furnace, it bursts, and the results drop in and pop one by one.</summary>
public abstract class MergeAllShow : Panel, IFullScreen, IWide, ILayout
{
    const int FakeItems = 5;
    protected const float CellSize = 226;

    // Canvas units; so much of many rows is seen at once.
    const float RowPitch = 250;
    static float Shown => Canvas.IsWide ? 780 : 850;
    static int Columns => Canvas.IsWide ? 7 : 4;
    static protected float Pitch => Canvas.IsWide ? 290 : 250;

    public Button closeBtn = null!;

    protected readonly List<Component> _items = [], _fakeItem = [];

    /// <summary>Seconds from the start until the burst.</summary>
    protected float delayAnimationRotate = 5;

    /// <summary>The cells lie in these, which move.</summary>
    readonly List<FakeMergeItem> spirals = [];
    readonly List<SceneObject> places = [];

    (int Results, int Used, Rarity Highest) content;
    MergeEffectControl mergeEffectControl = null!;
    GainShow gains = null!;
    SceneObject furnace = null!, resultGroup = null!, glow = null!, ribbon = null!;
    Element frame = null!;
    ScrollView view = null!;
    Vector3 resultHome;

    /// <summary>A cell with its middle at its parent's zero.</summary>
    protected abstract Component MakeCell(EngineObject parent, float size);

    protected abstract string Title { get; }

    /// <summary>Room under each result for what there is to say about it.</summary>
    protected virtual float Words => 0;

    protected static TitleScreenController Lobby => TitleScreenController.instance!;

    /// <param name="results">Best first.</param>
    /// <param name="consumed">Some of what was used.</param>
    protected void Play<TResult, TUsed>(IReadOnlyList<TResult> results, Action<Component, TResult> draw, IReadOnlyList<TUsed> consumed, Action<Component, TUsed> drawUsed, Rarity highest)
    {
        while (_items.Count < results.Count)
        {
            places.Add(view.Content.Group(0, 0, 0, 0, "Result").Object);
            _items.Add(MakeCell(places[^1], CellSize));
        }
        for (int i = 0; i < _items.Count; i++)
        {
            if (i < results.Count)
            {
                draw(_items[i], results[i]);
            }
        }
        Arrange(results.Count);
        for (int i = 0; i < FakeItems; i++)
        {
            spirals[i].Hidden();
            if (i < consumed.Count)
            {
                drawUsed(_fakeItem[i], consumed[i]);
                spirals[i].startAngle = 90 - 360f * i / Math.Min(FakeItems, consumed.Count);
            }
        }
        content = (results.Count, Math.Min(FakeItems, consumed.Count), highest);
        Replay();
    }

    /// <summary>From the beginning, with what the cells show.</summary>
    public void Replay()
    {
        Tweens.Cancel(resultGroup);     // many results may still be waiting when the player goes on
        places.ForEach(static place => place.SetActive(false));
        resultGroup.SetActive(false);
        closeBtn.Hidden();
        ribbon.SetActive(false);
        glow.SetActive(false);
        furnace.SetActive(true);
        furnace.LocalScale = Vector3.One;
        Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        StopAllRoutines();
        StartRoutine(MergeAnim(content.Results, content.Used, content.Highest));
    }

    IEnumerator MergeAnim(int results, int used, Rarity highest)
    {
        for (int i = 0; i < used; i++)
        {
            spirals[i].Show();
            yield return Wait.RealSeconds(0.06f);
        }
        yield return Wait.RealSeconds(delayAnimationRotate - 0.06f * used);
        gains.Burst(furnace.Position2, 230, count: 28, strikes: true, shines: false, colour: EquipmentLevelUpPopup.GetColorByRarity(highest));
        mergeEffectControl.CallEffect(highest);
        AudioManager.Instance.PlaySound(SoundName.Equip_Combine);
        Tweens.Scale(furnace, 0, 0.7f).SetEase(Ease.InBack).SetUnscaled();
        yield return Wait.RealSeconds(0.05f);
        spirals.GetRange(0, used).ForEach(static spiral => spiral.Melt());
        yield return Wait.RealSeconds(0.9f);

        AudioManager.Instance.PlaySound(SoundName.Show_Reward);
        furnace.SetActive(false);
        resultGroup.SetActive(true);
        resultGroup.LocalPosition = resultHome + new Vector3(0, 1714, 0);
        Tweens.MoveLocal(resultGroup, resultHome, 0.4f).SetEase(Ease.OutBack).SetUnscaled();
        glow.SetActive(true);
        glow.LocalScale = new Vector3(1, 0, 1);
        Tweens.ScaleY(glow, 1, 0.15f).SetUnscaled();
        yield return Wait.RealSeconds(0.4f);

        ribbon.SetActive(true);
        for (int i = 0; i < results; i++)
        {
            var cell = places[i];
            var (row, column) = (i / Columns, i % Columns);
            Tweens.Call(0.2f * (i + 1), () =>
            {
                if (column == 0)
                {
                    ShowRow(row);
                }
                cell.SetActive(true);
                cell.LocalScale = new Vector3(1.4f);
                Tweens.Scale(cell, 1, 0.2f).SetUnscaled();
            }, resultGroup).SetUnscaled();
        }
        yield return Wait.RealSeconds(0.3f);
        if (GameDataManager.GameSegmentSetting.StarterNewbieUpSale)
        {
            NewbieOffer.LookForIt();
        }
        closeBtn.Show();
        closeBtn.Object.LocalScale = new Vector3(0.7f);
        Tweens.Scale(closeBtn.Object, 1, 0.2f).SetEase(Ease.OutBack).SetUnscaled();
        if (Focus.IsShown)
        {
            Focus.Show(closeBtn);
        }
    }

    /// <summary>Nobody must scroll to see what comes. Who has gone back to look at something stays there.</summary>
    void ShowRow(int row)
    {
        float pitch = RowPitch + Words, end = (row + 1) * pitch + 14 - view.Element.Height;
        if (view.Offset.Y < end && view.Offset.Y > end - 1.5f * pitch && !view.IsDragged)
        {
            view.GlideTo(new Vector2(0, end), 0.2f);
        }
    }

    /// <summary>Rows round the middle; many rows scroll.</summary>
    void Arrange(int count)
    {
        int rows = Math.Max(1, (count + Columns - 1) / Columns);
        float pitch = RowPitch + Words, height = Math.Min(rows * pitch, Shown) + 70;
        float x = 540, top = 694, width = 1032, toButton = 194;
        if (Canvas.IsWide)      // ribbon, frame and button in the middle together
        {
            (x, top, width, toButton) = (1280, 720 - (height + 50) / 2, Math.Max(900, Math.Min(count, Columns) * Pitch + 80), 150);
        }
        frame.Size = new Vector2(width, height);
        frame.Place(x, top + height / 2);
        view.Element.Size = new Vector2(width - 32, height - 56);
        view.Element.Place(x, top + height / 2);
        ribbon.Get<Element>()!.Place(x, top - 104);
        view.ContentElement.Size = new Vector2(view.Element.Width, rows * pitch + 14);
        view.Offset = Vector2.Zero;
        closeBtn.Face!.Element.Place(x, top + height + toButton);
        for (int i = 0; i < count; i++)
        {
            int inRow = Math.Min(Columns, count - i / Columns * Columns);
            places[i].Get<Element>()!.Place(view.Element.Width / 2 + (i % Columns - (inRow - 1) / 2f) * Pitch, 7 + RowPitch / 2 + i / Columns * pitch);
        }
    }

    /// <summary>Only its button closes it, and only at the end.</summary>
    public override bool OnCancel()
    {
        if (closeBtn.Object.ActiveInHierarchy)
        {
            closeBtn.Press();
        }
        return true;
    }

    void ILayout.Build()
    {
        this.MergeNight(900, 1800, 1280, 720);
        furnace = this.Puppet("ui/gear/merge-furnace", 540, 900, 600, 600).Wide(1280, 720).Object;
        for (int i = 0; i < FakeItems; i++)
        {
            var holder = this.Group(540, 900, 0, 0, "Spiral").Wide(1280, 720);
            holder.Object.SetActive(false);
            holder.Object.Add(new CanvasGroup { Interactable = false });       // no focus runs after them
            var light = holder.Image("ui/gear/glow", 0, 0, 420, 420).Colour(0xffe2b0);
            _fakeItem.Add(MakeCell(holder, CellSize));
            spirals.Add(holder.Object.Add(new FakeMergeItem { glow = light }));
        }
        mergeEffectControl = MergeEffectControl.Make(this.Group(540, 900, 0, 0, "Middle").Wide(1280, 720), 0, 0);
        gains = GainShow.Make(this);
        glow = this.Image("ui/gear/glow", 540, 900, 1700, 900).Wide(1280, 720, 3000, 1300).Colour(0xffe2b0, 0.55f).Object;

        var group = this.Layer("Results");
        resultGroup = group.Object;
        resultHome = resultGroup.LocalPosition;
        frame = group.Frame(540, 900, 1032, 500).Element;
        view = group.Scroll(540, 900, 1000, 440);
        ribbon = this.Group(540, 590, 640, 150, "Merged").Object;
        ribbon.Ribbon(Title, 320, 75, 640);
        var (x, y) = Canvas.IsWide ? (1280, 1200) : (540, 1500);        // until the results tell its place
        closeBtn = closeButton = this.Button(ButtonKind.Gold, Texts.Of("btn_continue"), x, y, 560, 172);
        gamepadDefaultSelectable = closeBtn;
    }
}

/// <summary>Shakes, then spirals into the middle of its place.</summary>
public sealed class FakeMergeItem : Component
{
    const float Radius = 424, ShakeFrom = 0.4f, ShakeTo = 0.9f, TurnFrom = 1.1f, TurnTo = 5, GlowFrom = 3;     // canvas units; seconds
    const float TurnSpeed = 200, Strength = 25;     // degrees a second

    public Image glow = null!;
    public float startAngle;

    float age, size;
    Vector3 centre;
    bool isPlaced;

    public override void OnActivated()
    {
        if (!isPlaced)
        {
            (centre, isPlaced) = (Object.LocalPosition, true);
        }
        (age, size) = (0, 1);
        FrameTick();
    }

    public void Melt() => Tweens.Value(Object, 1, 0, 0.1f, left => size = left).SetUnscaled().OnComplete(() => Object.SetActive(false));

    public override void FrameTick()
    {
        age += Time.UnscaledDelta;
        float way = Math.Clamp((age - TurnFrom) / (TurnTo - TurnFrom), 0, 1), radius = Radius * (1 - way);
        float angle = (startAngle - TurnSpeed * Math.Max(0, age - TurnFrom)) * (MathF.PI / 180);
        var place = centre + new Vector3(radius * MathF.Cos(angle), radius * MathF.Sin(angle), 0);
        if (age is > ShakeFrom and < ShakeTo)
        {
            float left = Strength * (ShakeTo - age) / (ShakeTo - ShakeFrom);
            place += new Vector3(left * MathF.Sin(age * 97), left * MathF.Sin(age * 131), 0);
        }
        Object.LocalPosition = place;
        Object.LocalScale = new Vector3(size * Ease.OutBack.At(Math.Min(1, age / 0.2f)) * (1 - 0.35f * way));
        glow.Alpha = 0.8f * Math.Clamp((age - GlowFrom) / 0.7f, 0, 1);
    }
}

/// <summary>Shows what merging all items has made.</summary>
public sealed class MergeAllSuccessPanel : MergeAllShow
{
    List<BaseRewardData> downRewards = [];

    protected override string Title => Texts.Of("merge_success");
    protected override float Words => 112;

    /// <param name="consumed">What could be merged before.</param>
    public void SetData(MergeData data, List<EquipmentData> consumed)
    {
        downRewards = data.downRewards ?? [];
        List<BaseRewardData> results = [.. (data.rewards ?? []).OrderByDescending(reward => reward.currentRarity)];
        List<EquipmentData> used = [.. Enumerable.Reverse(consumed).Where(item => item.currentRarity <= Rarity.Better).Take(5)];
        Play(results, Draw, used, (cell, item) => ((BasicItem)cell).SetData(item, true, false),
            results.Count > 0 ? results[0].currentRarity : Rarity.Good);
    }

    /// <summary>A new power stands under its item.</summary>
    static void Draw(Component cell, BaseRewardData reward)
    {
        ((BasicItem)cell).SetData(reward);
        var item = GameDataManager.LoginData.equipmentDataResponse.equipmentDatas.Find(item => item.equipmentId == reward.itemId && item.currentRarity == reward.currentRarity);
        cell.Object.Child("Power")!.Get<Label>()!.Text = item is null ? "" : Texts.Say(MergeRules.EffectOf(item));
    }

    public override void Hide()
    {
        bool wasOpen = Object.ActiveInHierarchy;
        base.Hide();
        if (wasOpen && downRewards.Count > 0)
        {
            Lobby.showRewardItemsPanel.OrNone()?.SetData(downRewards, "MergeAll");
        }
    }

    protected override Component MakeCell(EngineObject parent, float size)
    {
        var cell = parent.Item(0, 0, size);
        var power = cell.Paragraph("", size / 2, size + 58, Pitch - 10, 100, Canvas.IsWide ? 30 : 24).Centred().Outlined().Colour(Kit.QuietText).Named("Power");
        power.Row = TextRow.Top;
        return cell;
    }
}
