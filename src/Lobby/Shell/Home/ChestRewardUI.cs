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

    public sealed record Milestone(SceneObject Node, Label Goal, Label Chapter);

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
        float limit = n > 0 ? stages[n - 1].timeLimit : 0, nextLimit = n < stages.Count ? stages[n].timeLimit : 0;
        (int m1, int m2) = limit >= 15 ? (5, 10) : (2, 6);
        foreach (var node in currentRewardUI)
        {
            node.Chapter.Text = Short(n);
            node.Node.SetActive(true);
        }
        var (before, current, after) = (currentRewardUI[0], currentRewardUI[1], currentRewardUI[2]);
        int goal = 0;       // a floor, or 0 for the whole chapter
        // A short chapter ends before the floors of its first chests: they open with the victory.
        int last = n > 0 ? stages[n - 1].GetTotalFloor() - 1 : 0;
        string Floor(int floor) => floor < last ? Texts.Of("label_stage") + " " + floor : Clear;
        int Task(int floor) => floor < last ? floor : 0;
        switch (progress.currentReward)
        {
            case 0:
                Labels(Clear, Floor(m1), Floor(m2));
                before.Chapter.Text = Short(n - 1);
                before.Node.SetActive(n > 1);
                goal = Task(m1);
                break;
            case 1:
                Labels(Floor(m1), Floor(m2), Clear);
                goal = Task(m2);
                break;
            case 2:
                Labels(Floor(m2), Clear, NextGoal());
                after.Chapter.Text = Short(n + 1);
                after.Node.SetActive(nextLimit != 0);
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
        condition1ChestUITxt.Text = goal == 0 ? Texts.Say($"Clear chapter {n}") : Texts.Say($"Clear stage {goal} of chapter {n}");
        condition2ChestUITxt.Text = goal == 0 ? Texts.Say($"Clear chapter {n} to claim") : Texts.Say($"Clear stage {goal} of chapter {n} to claim");

        string NextGoal()
        {
            int first = nextLimit >= 15 ? 5 : 2;
            return n < stages.Count && first < stages[n].GetTotalFloor() - 1 ? Texts.Of("label_stage") + " " + first : Clear;
        }

        void Labels(string a, string b, string c) => (before.Goal.Text, current.Goal.Text, after.Goal.Text) = (a, b, c);
    }

    void SetActiveButtonClaim(DataStage progress)
    {
        int threshold = StageVariants.Shorten(SelectedMap.Stage?.stageType switch
        {
            MapType.kiln5 => progress.currentReward * 5 + 5,
            MapType.square => progress.currentReward switch { 0 => 120, 1 => 360, _ => 0 },
            MapType.open or MapType.vertical => progress.currentReward * 300 + 300,
            _ => 300,
        });
        bool isCleared = progress.idStageReward < progress.idStageCurrent || (progress.idStageReward == progress.idStageCurrent && progress.endStage);
        claimBtn.Object.SetActive((progress.currentReward <= 1 && progress.timeSurvived >= threshold) || (isCleared && !progress.endReward));
        condition2ChestUITxt.Object.SetActive(!claimBtn.Object.ActiveSelf);
    }

    public void ClaimReward() => Transaction.Run(claimBtn, () => Protocol_Set.Protocol_GetRewardStage_Request(reply =>
    {
        var lobby = TitleScreenController.instance!;
        var claimed = rewardStageData!.rewards;
        GameDataManager.Instance!.ReloadLoginData(reply.data.loginData);
        lobby.showRewardItemsPanel.OrNone()?.SetData(claimed, "RewardStage");
        rewardStageData.rewards = reply.data.rewards;
        rewardStageData.dataStage = reply.data.loginData.dataStage;
        LoadDataUIChestReward();
        lobby.OnCheckNotification();
        lobby.mainGameUI.OrNone()?.RedrawStage();
    }));
}
