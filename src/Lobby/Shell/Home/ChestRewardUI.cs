namespace AshBastion.Game;

/// <summary>The chests that a chapter gives for getting far in it.</summary>
public sealed partial class ChestRewardUI : Panel
{
    public Label condition1ChestUITxt = null!, condition2ChestUITxt = null!;

    /// <summary>The chest taken last, the next one and the one after it.</summary>
    public Milestone[] currentRewardUI = new Milestone[3];

    public List<BasicItem> rewardUI = [];
    public Button claimBtn = null!;

    /// <summary>Set before it is shown.</summary>
    public RewardStageData? rewardStageData;

    public sealed record Milestone(SceneObject Node, Image Chest, Label Goal, Label Chapter);

    public override void OnStarted()
    {
        base.OnStarted();
        claimBtn.AddListener(ClaimReward);
    }

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        LoadDataUIChestReward();
    }

    static string Clear => Texts.Of("label_clear");
    static string Short(int chapter) => Texts.Say($"Ch.{chapter}");

    void LoadDataUIChestReward()
    {
        if (rewardStageData is not { dataStage: { } progress })
        {
            return;
        }
        var stages = GameDataManager.stages!.listStages;
        int n = SelectStageUI.numericalOrder(progress.idStageReward);
        claimBtn.Interactable = true;
        (int m1, int m2) = n > 0 ? (stages[n - 1].FloorOfChest(0), stages[n - 1].FloorOfChest(1)) : (0, 0);
        foreach (var node in currentRewardUI)
        {
            node.Chapter.Text = Short(n);
            node.Node.SetActive(true);
        }
        var (before, current, after) = (currentRewardUI[0], currentRewardUI[1], currentRewardUI[2]);
        int goal = 0;       // a floor, or 0 for the whole chapter
        string Floor(int floor) => Texts.Of("label_stage") + " " + floor;
        switch (progress.currentReward)
        {
            case 0:
                Labels(Clear, Floor(m1), Floor(m2));
                before.Chapter.Text = Short(n - 1);
                before.Node.SetActive(n > 1);
                goal = m1;
                break;
            case 1:
                Labels(Floor(m1), Floor(m2), Clear);
                goal = m2;
                break;
            case 2:
                Labels(Floor(m2), Clear, n < stages.Count ? Floor(stages[n].FloorOfChest(0)) : "");
                after.Chapter.Text = Short(n + 1);
                after.Node.SetActive(n < stages.Count);
                goal = 0;
                break;
        }
        for (int i = 0; i < rewardUI.Count; i++)
        {
            bool isUsed = i < (rewardStageData.rewards?.Count ?? 0);
            rewardUI[i].Object.SetActive(isUsed);
            if (isUsed)
            {
                rewardUI[i].SetData(rewardStageData.rewards![i], true);
                rewardUI[i].ActiveShowInforReward(rewardStageData.rewards[i]);
            }
        }
        SetActiveButtonClaim(progress);
        current.Chest.Sprite = ArtLibrary.Find(progress.endReward ? "pickups/chest-open" : "pickups/chest");
        condition1ChestUITxt.Text = progress.endReward ? Texts.Of("label_claimed") : goal == 0 ? Texts.Say($"Clear chapter {n}") : Texts.Say($"Clear stage {goal} of chapter {n}");
        condition2ChestUITxt.Text = goal == 0 ? Texts.Say($"Clear chapter {n} to claim") : Texts.Say($"Clear stage {goal} of chapter {n} to claim");

        void Labels(string a, string b, string c) => (before.Goal.Text, current.Goal.Text, after.Goal.Text) = (a, b, c);
    }

    void SetActiveButtonClaim(DataStage progress)
    {
        claimBtn.Object.SetActive(StageVariants.IsChestDue(progress));
        condition2ChestUITxt.Object.SetActive(!claimBtn.Object.ActiveSelf && !progress.endReward);
    }

    public void ClaimReward() => Transaction.Run(claimBtn, () => Protocol_Set.Protocol_GetRewardStage_Request(reply =>
    {
        var lobby = TitleScreenController.instance!;
        lobby.Receive(reply.data.loginData, reply.data.claimed, "RewardStage");
        rewardStageData!.rewards = reply.data.rewards;
        rewardStageData.dataStage = reply.data.loginData.dataStage;
        LoadDataUIChestReward();
        lobby.OnCheckNotification();
        lobby.mainGameUI.OrNone()?.RedrawStage();
    }));
}
