using System.Globalization;

namespace AshBastion.Game;

/// <summary>What the event asks for; it pays with its tokens and tickets. Claimable missions stand on top, the last of them first.</summary>
public sealed class LiveOpsGeneralMission : Component, ILiveOpsSection
{
    public Cells<LiveOpsGeneralMissionItem> items = null!;

    List<int> order = [];

    public void SetData(LiveOpsGeneralPanel master, LiveOpsData data)
    {
        var missions = data.LiveOpsMission.OrderBy(static mission => TaskListPanel.Rank(mission.State)).ToList();
        missions.Reverse(0, missions.Count(static mission => mission.State == TaskStatus.Completed));
        items.Fill(missions, (row, mission, i) =>
        {
            row.SetData(master, mission);
            row.Glide(order.IndexOf(mission.TabName) is >= 0 and var before ? i - before : 0);
        });
        order = missions.ConvertAll(static mission => mission.TabName);
    }

    public static LiveOpsGeneralMission Build(SceneObject parent)
    {
        var column = parent.Group(0, 0, 1020, 100, "Missions").Column(10);
        return column.Object.Add(new LiveOpsGeneralMission { items = new(() => LiveOpsGeneralMissionItem.Build(column)) });
    }
}

public sealed class LiveOpsGeneralMissionItem : Component
{
    const float Height = 156, Pitch = Height + 10;
    const int OpenChest = 5;

    public Label nameTxt = null!, progress = null!;
    public Image progressBar = null!, face = null!;
    public Button claim = null!, goNow = null!;
    public SceneObject tick = null!, eventEnd = null!, body = null!;
    public Cells<BasicItem> rewardItem = null!;

    LiveOpsGeneralPanel masterPanel = null!;
    LiveOpsMissionData mission = null!;

    public override void OnStarted()
    {
        claim.AddListener(BtnClaim_OnClick);
        goNow.AddListener(BtnGoNow_OnClick);
    }

    public void SetData(LiveOpsGeneralPanel master, LiveOpsMissionData data)
    {
        (masterPanel, mission) = (master, data);
        var step = data.Step;
        bool isReady = data.State == TaskStatus.Completed, isTaken = data.State == TaskStatus.Claimed, isOpen = !isReady && !isTaken;
        nameTxt.Text = Texts.Say(data.TaskName);
        progress.Text = string.Create(CultureInfo.InvariantCulture, $"{Math.Min(data.Conditions.CurrentValue, step.ConditionValue)}/{step.ConditionValue}");
        progressBar.FillAmount = data.Conditions.CurrentValue / (float)step.ConditionValue;
        progressBar.Sprite = ArtLibrary.Find(isOpen ? "ui/common/bar-fill-xp" : "ui/common/bar-fill-hp");
        claim.Object.SetActive(isReady && master.expiry);
        goNow.Object.SetActive(isOpen && master.expiryMission);
        eventEnd.SetActive(isOpen && !master.expiryMission);
        tick.SetActive(isTaken);
        face.Sprite = ArtLibrary.Find(isReady ? "ui/events/task-row-ready" : isTaken ? "ui/events/task-row-done" : "ui/events/task-row");
        rewardItem.Fill(step.Items, (cell, reward, i) =>
        {
            cell.Object.Get<Element>()!.Place(82 + 122 * i, 74);
            cell.SetData(reward);
            cell.ActiveShowInforReward(reward);
        });
        float left = 150 + 122 * (step.Items.Count - 1), w = 734 - left;
        nameTxt.Element.Width = w;
        nameTxt.Element.Place(left + w / 2, 50);
        progressBar.Stretch(left, w);
        progress.Element.Place(left + w / 2, 96);
    }

    /// <summary>Comes from where it stood.</summary>
    /// <param name="rows">How much lower its place is now.</param>
    public void Glide(int rows)
    {
        Tweens.Cancel(body);
        body.LocalPosition = new Vector3(0, rows * Pitch, 0);
        if (rows != 0)
        {
            body.AfterRewards(() => Tweens.MoveLocal(body, Vector3.Zero, 0.25f).SetEase(Ease.OutCubic).SetUnscaled());
        }
    }

    void BtnClaim_OnClick()
    {
        int step = mission.Step.TaskName;
        Transaction.Run(claim, () => Protocol_Set.Protocol_ClaimMissionLiveOps_Request(masterPanel.eventId, new MissionLiveOpsRequestBody(mission.TabName, step),
            reply => masterPanel.Take(reply, "MissionLiveOps")), masterPanel.LookAgain);
    }

    void BtnGoNow_OnClick()
    {
        masterPanel.Hide();
        GoToComponent.Open(mission.TabName == OpenChest ? ScreenType.SupplyCrateShop : ScreenType.MainScreen);
    }

    public static LiveOpsGeneralMissionItem Build(EngineObject parent)
    {
        var place = parent.Group(0, 0, 1020, Height, "Mission");
        var row = place.Group(510, Height / 2, 1020, Height, "Row");
        var item = new LiveOpsGeneralMissionItem
        {
            body = row.Object,
            face = row.Image("ui/events/task-row", 510, 78, 1020, 156),
            nameTxt = row.Title("", 440, 50, 560, 32).Left(),
            progressBar = row.Bar("xp", 440, 97, 560, 46),
            progress = row.Title("", 440, 96, 300, 26),
            rewardItem = new(() => row.SmallItem(0, 0, 114)),
            claim = row.Button(ButtonKind.Green, Texts.Of("btn_claim"), 874, 74, 236, 108),
            goNow = row.Button(ButtonKind.Blue, Texts.Of("btn_go"), 874, 74, 236, 108),
            tick = row.Image("ui/common/check", 874, 74, 92, 92).Object,
            eventEnd = row.Title(Texts.Of("liveops_ended"), 874, 74, 236, 40).Colour(Kit.BadText).Object,
        };
        item.claim.Badge(226, 12, 54).Object.SetActive(true);
        return place.Object.Add(item);
    }
}

/// <summary>Turns tokens into things, each a few times.</summary>
public sealed class LiveOpsGeneralExchange : Component, ILiveOpsSection
{
    public Cells<LiveOpsGeneralExchangeItem> items = null!;

    public void SetData(LiveOpsGeneralPanel master, LiveOpsData data) => items.Fill(data.LiveOpsExchange, (row, item) => row.SetData(master, item));

    public static LiveOpsGeneralExchange Build(SceneObject parent)
    {
        var column = parent.Group(0, 0, 1020, 100, "Exchange").Column(10);
        return column.Object.Add(new LiveOpsGeneralExchange { items = new(() => LiveOpsGeneralExchangeItem.Build(column)) });
    }
}

public sealed class LiveOpsGeneralExchangeItem : Component
{
    public Label chancesLeft = null!, tokenCost = null!;
    public BasicItem reward = null!, token = null!;
    public Button Exchange = null!;

    LiveOpsGeneralPanel masterPanel = null!;
    LiveOpsExchangeItemData item = null!;

    public override void OnStarted() => Exchange.AddListener(Exchange_OnClick);

    public void SetData(LiveOpsGeneralPanel master, LiveOpsExchangeItemData data)
    {
        (masterPanel, item) = (master, data);
        chancesLeft.Text = $"{data.ExchangeChance}/{data.MaxExchangeChance}";
        Price.Draw(tokenCost, data.TokenCost, master.totalToken, "x");
        reward.SetData(data.Items[0], isRandomTechPart: true);
        reward.ActiveShowInforReward(data.Items[0]);
        token.SetData(new BaseRewardData { type = ResourceType.EventToken, itemId = master.eventId });
        OnCheckButton();
    }

    public void OnCheckButton() => Exchange.Interactable = item.ExchangeChance > 0 && masterPanel.totalToken >= item.TokenCost && masterPanel.expiry;

    void Exchange_OnClick() => Transaction.Run(Exchange, () => Protocol_Set.Protocol_ClaimExchangeLiveOps_Request(masterPanel.eventId, new ExchangeLiveOpsRequestBody(item.ExchangeId),
        reply => masterPanel.Take(reply, "ExChangeLiveOps")), masterPanel.LookAgain);

    public static LiveOpsGeneralExchangeItem Build(EngineObject parent)
    {
        var row = parent.Group(0, 0, 1020, 184, "Exchange");
        row.Image("ui/liveops/exchange-row", 510, 92, 1020, 184);
        var made = new LiveOpsGeneralExchangeItem
        {
            token = row.RewardIcon(104, 70, 136),
            tokenCost = row.Title("", 104, 126, 150, 38),
            reward = row.SmallItem(420, 84, 134, 32),
            chancesLeft = row.Title("", 600, 84, 140, 38).Colour(Kit.QuietText),
            Exchange = row.Button(ButtonKind.Green, Texts.Of("btn_trade"), 848, 84, 272, 116),
        };
        made.Exchange.Costs = true;
        return row.Object.Add(made);
    }
}
