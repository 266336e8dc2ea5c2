namespace AshBastion.Game;

/// <summary>What comes in while the player is away. The server counts; this screen shows the time, the rates and the loot, and claims it.</summary>
public sealed partial class PatrolPanel : Panel
{
    const int FullAfter = 86400, ClaimAfter = 600;       // seconds
    const int ReminderPause = 21600, LatestFirstReminder = FullAfter - ClaimAfter;
    const int Growth = 60;      // seconds after which the open screen shows what has come in since
    const float PointAfter = 0.2f;

    public Label timePatrolText = null!, hourlyGoldBonusText = null!, hourlyExpBonusText = null!;
    public Button quickEarningsBtn = null!, claimBtn = null!;
    public PopupQuickPatrol popupQuickPatrol = null!;
    public PatrolLoot loot = null!;
    public PatrolScene scene = null!;

    /// <summary>The second that the clock shows. None while it has to be drawn.</summary>
    int? shownSecond;

    static TitleScreenController Lobby => TitleScreenController.instance!;
    static LoginData Login => GameDataManager.LoginData;

    /// <summary>Seconds since the last claim, by the server's clock.</summary>
    public static int timeCoutn => Math.Clamp(ServerTime.Now - (GameDataManager.patrolConfig?.last_received_patrol ?? ServerTime.Now), 0, FullAfter);

    static TutorialStep Step => TutorialManager.Instance?.TutorialStep ?? Login.tutorialStep;

    /// <summary>Quick patrols come later than the others.</summary>
    public static bool HasQuick => Step > TutorialStep.UnlockTrials;

    public override void OnStarted()
    {
        base.OnStarted();
        claimBtn.AddListener(ClaimPatrol);
        quickEarningsBtn.AddListener(popupQuickPatrol.LoadDataQuickEarnings);
    }

    /// <summary>Draws what the server said last.</summary>
    public void LoadPatrolUI()
    {
        hourlyGoldBonusText.Text = Texts.Say($"{GameDataManager.patrolConfig?.goldPerHour}/h");
        hourlyExpBonusText.Text = Texts.Say($"{GameDataManager.patrolConfig?.expPerHour}/h");
        loot.Draw(GameDataManager.patrolConfig?.listItems, isLarge: true);
        scene.Play();

        PlaceButtons(HasQuick);
        shownSecond = null;
        FrameTick();
        if (Step < TutorialStep.TargetPatrolClaim)
        {
            TutorialManager.Instance?.OnCheckTutorial(TutorialStep.TargetPatrolClaim, PointAtClaim);
        }
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        Remind();
    }

    void PointAtClaim() => this.StartDelayMethod(PointAfter, () =>
    {
        // Who comes early has nothing to claim yet.
        if (claimBtn.Interactable)
        {
            Lobby.uiTutorial.OrNone()?.FitToTargetCanClose(claimBtn.Face!);
        }
    });

    static void Remind()
    {
        int first = ServerTime.Now + (timeCoutn < LatestFirstReminder ? FullAfter - timeCoutn : ClaimAfter);
        for (int i = 0; i < 3; i++)
        {
            NotificationScript.Instance.SetNotificationMaxPatrol6H(first + i * ReminderPause);
        }
    }

    /// <summary>The clock, and the ways to the loot.</summary>
    public override void FrameTick()
    {
        quickEarningsBtn.Interactable = GameDataManager.quickPatrolConfig is { } quick && (quick.numberAdsQuickPatrol > 0 || quick.numberQuickPatrol > 0);
        int passed = timeCoutn;
        bool isFull = passed >= FullAfter, isReady = passed > ClaimAfter;
        if (Transaction.IsRunning)
        {
            claimBtn.SetBusy();
        }
        else
        {
            claimBtn.Interactable = isReady;
        }
        if (passed == shownSecond || GameDataManager.patrolConfig is null)
        {
            return;
        }
        if (passed / Growth > shownSecond / Growth)
        {
            Reload(static () => { });       // the next minute asks again
        }
        shownSecond = passed;
        timePatrolText.Text = isFull ? Texts.Say("Max time reached") : Texts.Say($"Patrol time: {Countdown.Units(passed)}");
        timePatrolText.Color = Colors.Rgb(isFull ? Kit.NumberText : 0xffffff);
        var label = Kit.TextOf(claimBtn)!;
        label.Text = isReady ? Texts.Of("btn_claim") : Countdown.Units(ClaimAfter - passed);
        label.FontSize = isReady ? 78 : 60;
        Kit.BadgeOf(claimBtn)!.SetActive(isReady);
    }

    public void ClaimPatrol()
    {
        TutorialManager.Instance?.HideTutorial();
        Transaction.Run(claimBtn, () => Protocol_Set.Protocol_PostPatrol_Request(GetRewardDataPatrol), () => Reload());
    }

    /// <summary>The loot has grown, or a claim was refused: the server knows better when the patrol left.</summary>
    void Reload(Action? failed = null) => Protocol_Set.Protocol_GetPatrol_Request(reply =>
    {
        GameDataManager.patrolConfig = reply.data;
        shownSecond = null;
        loot.Draw(reply.data.listItems, isLarge: false);
    }, failed);

    void GetRewardDataPatrol(DataRewardPatrolResponse reply)
    {
        if (reply.data is not { userData: not null } granted)
        {
            return;
        }
        // The experience is celebrated when the rewards have been looked at.
        Header.Instance.checkLevelUpFx = true;
        GameDataManager.Instance!.ReloadLoginData(granted.userData);
        GameDataManager.patrolConfig = granted.patrolConfig;
        LoadPatrolUI();
        if (granted.listItems is [{ value: > 0 }, ..])
        {
            Lobby.showRewardItemsPanel.OrNone()?.SetData(granted.listItems, "RewardPatrol");
        }
        Lobby.OnLoadEventsData();       // it may have fulfilled a task
        Lobby.OnCheckNotification();
    }
}

/// <summary>The rewards of a patrol: always the same four kinds in the same order, each with its own place.</summary>
public sealed class PatrolLoot : Component
{
    static readonly (int Rarity, string Picture, float Size)[] kinds =
    [
        (3, "Currency/0", 124), (3, "Currency/8", 124), (4, "Equipments/DesignIcon/bg", 132), (4, "ui/common/tab-gear", 128),
    ];

    const int Designs = 2;

    readonly List<(Element Cell, Label Amount)> cells = [];
    List<BaseRewardData> shown = [];

    public void Draw(List<BaseRewardData>? rewards, bool isLarge)
    {
        shown = rewards ?? [];
        for (int i = 0; i < cells.Count; i++)
        {
            int value = i < shown.Count ? shown[i].value : 0;
            var (cell, amount) = cells[i];
            amount.Text = "x" + UtilityGame.ConvertKMT(value);
            cell.Object.SetActive(value > 0);
            if (value > 0 && isLarge)
            {
                cell.Object.LocalScale = Vector3.Zero;
                Tweens.Scale(cell.Object, 1, 0.18f).SetDelay(0.2f + 0.07f * i).SetEase(Ease.OutBack).SetUnscaled();
            }
        }
    }

    /// <param name="x">Middle of the first cell.</param>
    public static PatrolLoot Make(EngineObject parent, float x, float y, float size, float pitch)
    {
        var loot = new PatrolLoot();
        float k = size / 184;
        for (int i = 0; i < kinds.Length; i++)
        {
            int index = i;
            var (rarity, picture, width) = kinds[i];
            var cell = parent.Group(x + pitch * i, y, size, size, "Loot");
            var face = cell.Image($"Equipments/BackgroundRarity/{rarity}", size / 2, size / 2, size, size);
            cell.Image(picture, size / 2, 82 * k, width * k, width * k).KeepsProportions = true;
            if (i == Designs)
            {
                cell.Image(null, size / 2, 82 * k, 70 * k, 70 * k).Sprite = LoadResourcesController.Instance.LoadIconDesign(EquipmentType.Random);
            }
            var amount = cell.Title("", size / 2, 157 * k, 170 * k, 35 * k);
            var button = cell.Object.Add(new Button { Face = face, PressMove = 4 });
            button.onClick.Add(() => SceneScreens.Now?.ShowInfo(loot.shown[index], cell.Object.Position));
            loot.cells.Add((cell, amount));
        }
        return (parent as SceneObject ?? ((Component)parent).Object).Add(loot);
    }
}
