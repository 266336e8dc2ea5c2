using System.Globalization;

namespace AshBastion.Game;

/// <summary>The lobby's bar of name, level, energy, gold and gems.</summary>
public sealed partial class Header : SceneSingleton<Header>
{
    /// <summary>Seconds until the reminder that the energy is full.</summary>
    public const int ReminderDelay = 21600;

    const int HighestLevel = 50, EnergyTime = 1200;

    public Label goldTxt = null!, gemTxt = null!, nameUser = null!, levelUser = null!, energyText = null!, timeRestoreText = null!, dnaText = null!;

    /// <summary>By this number support finds a player: names are alike.</summary>
    public Label seqIdText = null!;

    public Image fillLevel = null!;
    public Button? addEnergyBtn, addGoldBtn, addGemBtn, settingBtn;

    /// <summary>Sells energy.</summary>
    public Panel? energyPanel;

    /// <summary>Where rewards fly to.</summary>
    public SceneObject iconGold = null!, iconGem = null!, iconEnergy = null!;

    /// <summary>The energy's counter gives its place to the DNA's on the talents' screen.</summary>
    public SceneObject uiEnergy = null!, uiDna = null!;

    /// <summary>Keeps the counters readable where lists scroll below them.</summary>
    public SceneObject shade = null!;

    /// <summary>A level-up is being celebrated, or will be when the bar is full: it must not jump ahead, and nothing opens by itself. Set it only where rewards open: their closing ends it.</summary>
    public bool checkLevelUpFx;

    internal int currentGold, currentGem;
    Tween? goldCount, levelCount;

    static TitleScreenController? Lobby => TitleScreenController.instance.OrNone();

    public override void OnStarted() => settingBtn.OrNone()?.AddListener(() => Lobby?.settingPopup.OrNone()?.Show());

    /// <summary>Shows the log, or takes it from before the lobby. Only developers have a button for it.</summary>
    public void ShowProfilePanel()
    {
        if (DeveloperMode.Console.OrNone() is { } console)
        {
            console.SetActive(!console.ActiveSelf);
            PellowTracking.Track_Client_Enter_Meta("profile", "lobby_button");
        }
    }

    /// <summary>There is too little energy: offers some.</summary>
    public void OfferEnergy() => energyPanel.OrNone()?.Show();

    // ---- name, level, gold, gems ----

    /// <summary>There is more gold than the counter shows.</summary>
    public bool IsBehind => goldTxt.Text != UtilityGame.ConvertKMT(currentGold);

    public void UpdateResources()
    {
        UpdateInfoUser();
        var login = GameDataManager.LoginData;
        if (currentGold != 0 && currentGold < login.gold)
        {
            // The count-up that follows the flying coins brings the text up.
            currentGold = login.gold;
        }
        else
        {
            currentGold = login.gold;
            Lobby?.bottomTabGroup.CheckGoldAndDNA(login.gold, login.dna);
            goldCount?.Cancel();
            goldTxt.Text = UtilityGame.ConvertKMT(login.gold);
        }
        currentGem = login.gem;
        gemTxt.Text = UtilityGame.ConvertKMT(login.gem);
        if (GameDataManager.userEnergyData is { } state)
        {
            // A reward may have brought some: the start button must know it, too.
            state.energy = login.energy;
            DrawEnergy(login.energy, state.maxEnergy);
        }
        dnaText.Text = UtilityGame.ConvertKMT(login.dna);
    }

    public void UpdateInfoUser()
    {
        var login = GameDataManager.LoginData;
        string name = login.playerID ?? "";
        nameUser.Text = name.Length > 6 ? Texts.Say($"Player {name[..5]}...") : name;
        seqIdText.Text = $"Seq_ID: {login.seq_id}";
        if (login.level > HighestLevel)
        {
            Log.Error("Level is greater than 50 -> return !");
            return;
        }
        if (PlayerDataPrefs.levelPlayer < login.level)
        {
            checkLevelUpFx = false;
            Lobby?.CheckTutorialSoon();
        }
        int level = PlayerDataPrefs.levelPlayer;
        fillLevel.FillAmount = login.exp / RequiredAt(level - 1);
        levelUser.Text = level.ToString(CultureInfo.InvariantCulture);
    }

    static float RequiredAt(int row) =>
        GameDataManager.playerAccountLevelData?.config is { Count: > 0 } rows ? Math.Max(1, rows[Math.Clamp(row, 0, rows.Count - 1)].exp_required) : 1;

    /// <summary>Fills the bar up to the current experience; level by level where there were several.</summary>
    /// <param name="checkFxExp">At once.</param>
    public void LevelUpFX(bool checkFxExp)
    {
        int level = PlayerDataPrefs.levelPlayer;
        var login = GameDataManager.LoginData;
        bool isBehind = level < login.level;
        if (fillLevel.FillAmount >= 1)
        {
            fillLevel.FillAmount = 0;
        }
        float needed = RequiredAt(level), from = isBehind ? 1 : fillLevel.FillAmount * needed;
        levelUser.Text = level.ToString(CultureInfo.InvariantCulture);
        levelCount?.Cancel();
        levelCount = Tweens.Value(Object, from, login.exp, checkFxExp ? 0.5f : 0.4f, exp => fillLevel.FillAmount = exp / needed)
            .SetDelay(checkFxExp ? 0 : 1)
            .OnComplete(() =>
            {
                if (isBehind)
                {
                    fillLevel.FillAmount = 1;
                }
                if (PlayerDataPrefs.levelPlayer < GameDataManager.LoginData.level)
                {
                    Lobby?.levelUpPanel.OrNone()?.ComeUp();
                }
                else
                {
                    checkLevelUpFx = false;
                    UpdateResources();      // the levels have brought gems
                }
            });
    }

    /// <summary>Counts the gold up while its coins arrive; from 0 where thousands are shortened, as "12.5K" has no way to count on from.</summary>
    public void FxGold()
    {
        currentGold = GameDataManager.LoginData.gold;
        _ = int.TryParse(goldTxt.Text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int shown);
        goldCount?.Cancel();
        goldCount = Tweens.Value(Object, shown, currentGold, 0.3f, gold => goldTxt.Text = UtilityGame.ConvertKMT(Math.Round(gold))).SetDelay(1)
            .OnComplete(() => goldTxt.Text = UtilityGame.ConvertKMT(currentGold));
        Lobby?.bottomTabGroup.UpdateNotificationEvolveBottom();
    }

    // ---- energy ----

    public void UpdateEnergyUI()
    {
        if (GameDataManager.userEnergyData is not { } data)
        {
            return;
        }
        if (Reachability.IsReachable)
        {
            PlayerDataPrefs.currentEnergy = data.energy;
        }
        int energy = PlayerDataPrefs.currentEnergy;
        DrawEnergy(energy, data.maxEnergy);
        if (energy < data.maxEnergy)
        {
            int next = Reachability.IsReachable ? data.timeNextDay - ServerTime.Now : EnergyTime;
            GameDataManager.Instance!.CountEnergy(next);
            if (Clock.UnixSeconds + next + (data.maxEnergy - energy - 1) * EnergyTime > NotificationScript.FullEnergyAt)
            {
                NotificationScript.Withdraw?.Invoke((int)NotificationID.FullEnergy6H);      // it would not be full by then
            }
        }
        else
        {
            NotificationScript.Instance.SetNotificationFullEnergy6H(Clock.UnixSeconds + ReminderDelay);
        }
    }

    void DrawEnergy(int energy, int most)
    {
        energyText.Text = $"{energy}/{most}";
        if (energy >= most)
        {
            GameDataManager.Instance!.StopCountingEnergy();
            timeRestoreText.Text = "";
        }
        if (Lobby is { } lobby)
        {
            var colour = energy >= ModeSelectState.Price ? Color.White : Color.Red;
            foreach (var cost in (Label?[])[lobby.modeSelectStartButtonEnergyText, lobby.checkPointSelectPanel?.text_Energy])
            {
                if (cost.Alive())
                {
                    cost.Color = colour;
                }
            }
            lobby.mainGameUI.OrNone()?.DailyChallengePanel.OrNone()?.UpdateColorRequireEnergy(energy);
        }
    }

    /// <param name="currentTime">Seconds until the next point of energy.</param>
    public void LoadEnergyUI(int currentTime)
    {
        int left = Math.Max(0, currentTime);    // below 0 after a long absence
        timeRestoreText.Text = string.Create(CultureInfo.InvariantCulture, $"{left / 60:00}:{left % 60:00}");
        if (currentTime > 0)
        {
            return;
        }
        if (Reachability.IsReachable)
        {
            RequestEnergy();
        }
        else
        {
            PlayerDataPrefs.currentEnergy++;
            UpdateEnergyUI();
        }
    }

    public void RequestEnergy() => Protocol_Set.Protocol_GetEnergyUserData_Request(LoadUIEnergy, null);

    public void LoadUIEnergy(UserEnergyDataResponse dataEnergy)
    {
        GameDataManager.userEnergyData = dataEnergy.data;
        PlayerDataPrefs.currentEnergy = GameDataManager.LoginData.energy = dataEnergy.data.energy;
        UpdateEnergyUI();
    }

    // ---- buttons ----

    public void ShowShopGold() => ShowShop(ScreenType.Shop);

    public void ShowShopGem() => ShowShop(ScreenType.GemPackShop);

    static void ShowShop(ScreenType place)
    {
        PellowTracking.Track_Client_Enter_Shop("0", false);
        Lobby?.ShowpanelByType(place);
        BottomTabGroup.Uncover();       // it may be the shop that they lie over
    }

    public void ShowDna()
    {
        uiEnergy.Hide();
        uiDna.Show();
        dnaText.Text = UtilityGame.ConvertKMT(GameDataManager.LoginData.dna);
    }

    public void HideDna()
    {
        uiEnergy.Show();
        uiDna.Hide();
    }
}
