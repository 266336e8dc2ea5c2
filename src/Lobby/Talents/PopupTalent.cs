using System.Globalization;

namespace AshBastion.Game;

/// <summary>Tells about a talent beside it, and sells it.</summary>
public sealed partial class PopupTalent : Component
{
    public Label name = null!;
    public Label effectChange = null!, description = null!;

    /// <summary>Only the popup that sells has these.</summary>
    public Button? upLevelBtn;
    public Image? iconCoin;
    public Label? costText;

    /// <summary>Only the popup that does not sell has this.</summary>
    public Label? levelNeeded;

    /// <summary>The row of the price.</summary>
    public Element? parent;

    public BtnPopupTalent? btnPopupTalent;

    /// <summary>What the screen keeps in view.</summary>
    public Element rectContentBound = null!;

    public Element body = null!;

    /// <summary>Beside which it stands, in a tall window.</summary>
    public TalentNode? talent;

    /// <summary>It has a place of its own, and a tap beside it does not close it.</summary>
    bool stays;

    /// <summary>That he has too little gold for this talent was reported.</summary>
    bool isShortageKnown;

    /// <summary>A hint stood there in the frame before.</summary>
    bool wasHinted;

    BonusStat? bonusStat;
    KeyEvolve? keyEvolve;

    static LoginData Login => GameDataManager.LoginData;
    static TitleScreenController? Lobby => TitleScreenController.instance.OrNone();

    public override void OnStarted() => upLevelBtn.OrNone()?.AddListener(UpLevelTalent);

    // ---- opening ----

    /// <param name="isAsked">The player chose it himself; what he cannot pay may then be offered. Otherwise it may once he wants to buy.</param>
    public void Init(BonusStat thisBonusStat, bool isAsked = true)
    {
        (string title, string gain, string says) = thisBonusStat.statType switch
        {
            StatTypeTalent.Atk => ("Strength", "ATK+", "Smashes in your enemy\u2019s face"),
            StatTypeTalent.Hp => ("Stamina", "HP+", "Stronger means more power"),
            StatTypeTalent.Armor => ("Tenacity", "Armor+", "No pain, no gain"),
            StatTypeTalent.MeatHeal => ("Restoration", "Meat heal+", "We thank Him for this offering"),
            _ => (name.Text, effectChange.Text, description.Text),
        };
        name.Text = Texts.Say(title);
        effectChange.Text = Texts.Say(gain + thisBonusStat.bonusValue.ToString(CultureInfo.InvariantCulture));
        description.Text = Texts.Say(says);
        (bonusStat, keyEvolve) = (thisBonusStat, null);
        isShortageKnown = false;
        if (ShowPrice(ResourceType.Gold, thisBonusStat.cost.value, Login.gold) && isAsked)
        {
            LacksGold();
        }
        Open(isAsked ? () => TutorialManager.Instance?.OnCheckTutorial(TutorialStep.TargetEvolveItemUnlock) : null);
    }

    public void Init(KeyEvolve thisKeyEvo)
    {
        (name.Text, effectChange.Text, description.Text) = (Texts.Say(thisKeyEvo.name), Texts.Say(thisKeyEvo.mechanics), Texts.Say(thisKeyEvo.description));
        (bonusStat, keyEvolve) = (null, thisKeyEvo);
        if (ShowPrice(ResourceType.Dna, thisKeyEvo.cost.value, Login.dna))
        {
            if (Lobby?.talentPanel.OrNone()?.upgradeThread == true)
            {
                Lobby.outOfGoldPopup.OrNone()?.SetUp(true, false);
            }
            ReportShortage(resource: 4);
        }
        Open(null);
    }

    /// <summary>Says why there is no button, if the talent's level is above the player's.</summary>
    public void ShowLevelNeeded(int level)
    {
        if (levelNeeded.OrNone() is { } text)
        {
            text.Text = Texts.Say($"This talent needs adventure level {level}.");
            text.Object.Parent!.SetActive(Login.level < level);
        }
    }

    /// <summary>True when the player cannot pay.</summary>
    bool ShowPrice(ResourceType type, int cost, int owned)
    {
        if (iconCoin.OrNone() is { } icon)
        {
            icon.Sprite = LoadResourcesController.Instance.LoadIconCurrency(type);
        }
        if (costText.OrNone() is not { } text)
        {
            return false;
        }
        bool isShort = owned < cost;
        text.Text = string.Create(CultureInfo.InvariantCulture, $"x<color={(isShort ? "red" : "white")}>{cost}</color>");
        return isShort;
    }

    void LacksGold()
    {
        if (!isShortageKnown)
        {
            isShortageKnown = true;
            CheckHaveOutOfGold();
            ReportShortage(resource: 1);
        }
    }

    static void ReportShortage(int resource)
    {
        CampaignFacts.OutOfResource(resource, CRMFeature.EVOLVE);
        Lobby?.crmPopupPanel.OrNone()?.CheckCampaign(CRMLocationCheckEnum.NEC);
    }

    internal void Open(Action? opened)
    {
        Object.SetActive(true);
        ToolHelper.ValidateHorizontalText(5, parent);
        Tweens.Cancel(Object);
        if (stays)
        {
            Object.LocalScale = Vector3.One;
            opened?.Invoke();
            return;
        }
        body.KeepInWindow(20);      // beside a talent near the edge only the tail stays at the talent
        Object.LocalScale = Vector3.Zero;
        Tweens.ScaleX(Object, 1, 0.15f).OnComplete(() => opened?.Invoke());
        Tweens.ScaleY(Object, 1, 0.08f);
    }

    /// <summary>Offers gold, if an offer is live and was not shown lately.</summary>
    public static void CheckHaveOutOfGold() => Lobby?.outOfGoldPopup.OrNone()?.Help();

    // ---- buying ----

    public void UpLevelTalent()
    {
        TutorialManager.Instance?.HideTutorial();
        var screen = Lobby?.talentPanel.OrNone();
        bool wasKey = keyEvolve is not null;
        if (screen?.EndNews() == true && (wasKey || !Object.ActiveInHierarchy))
        {
            Input.Ignore(Panel.Surprise);
            return;     // what comes next costs gold, not DNA, or needs a higher level: it is shown first
        }
        if (bonusStat is { } stat)
        {
            if (Login.gold < stat.cost.value)
            {
                LacksGold();
                screen?.ShowPopupNotEnoughGold(stat.cost.value - Login.gold);
                return;
            }
            Transaction.Run(upLevelBtn, () => Protocol_Set.Protocol_LevelUpTalent_Request(stat.evolveID.ToString(CultureInfo.InvariantCulture), UpdateTalent));
        }
        else if (keyEvolve is { } key)
        {
            if (Login.dna < key.cost.value)
            {
                screen?.ShowPopupNotEnoughDna(key.cost.value - Login.dna);
                return;
            }
            Transaction.Run(upLevelBtn, () => Protocol_Set.Protocol_LevelUpEvoTalent_Request(key.keyEvoID.ToString(CultureInfo.InvariantCulture), UpdateEvoTalent));
        }
    }

    public static void UpdateTalent(LoginDataResponse data)
    {
        GameDataManager.Instance!.ReloadLoginData(data);
        if (Lobby?.talentPanel.OrNone() is { } screen)
        {
            screen.upgradeThread = true;
            screen.LoadNewDataTalent();
        }
        Report(CRMEvolveType.NORMAL, MainGameUI.CheckLoadTut());
    }

    public static void UpdateEvoTalent(LoginDataResponse data)
    {
        GameDataManager.Instance!.ReloadLoginData(data);
        Header.Instance.ShowDna();
        if (Lobby?.talentPanel.OrNone() is { } screen)
        {
            screen.LoadNewDataKeyEvoTalent();
            screen.statTalentEvo.OrNone()?.UpLevel();
        }
        Report(CRMEvolveType.EVOLUTION, checkTutorial: true);
    }

    static void Report(CRMEvolveType type, bool checkTutorial)
    {
        CampaignFacts.Note(CRMTriggerConditionEnum.EVOLVE_TYPE, (int)type);
        CampaignFacts.Note(CRMTriggerConditionEnum.EVOLVE_TIMES, CampaignFacts.Count("EVOLVE_TIMES_" + (int)type));
        Lobby?.mainGameUI.OrNone()?.SetValueCRM(CRMLocationCheckEnum.EXIT_EVOLVE, checkTutorial);
    }

    // ---- closing ----

    /// <summary>Who has come to its button with keys is at the talent again: from the tabs below they lead past the tree.</summary>
    public override void OnDeactivated()
    {
        if (Focus.IsShown && upLevelBtn is { } learn && ReferenceEquals(Focus.Current, learn) && talent.OrNone() is { Object.ActiveInHierarchy: true } beside)
        {
            Focus.Show(beside.statBtn);
        }
    }

    /// <summary>A tap beside it closes it, but for a tap on the tutorial's hint, which ends that.</summary>
    public override void FrameTick()
    {
        bool isHinted = MainGameUI.IsOpen(Lobby?.uiTutorial);
        if (!stays && !isHinted && !wasHinted && Input.TappedOutside(body) && btnPopupTalent.OrNone()?.checkClickBtn != true)
        {
            Object.SetActive(false);
        }
        wasHinted = isHinted;
    }
}

/// <summary>Knows whether the pointer is over it.</summary>
public sealed class BtnPopupTalent : Component, IPointerEnter, IPointerExit
{
    public bool checkClickBtn;

    public void OnPointerEnter(PointerEvent e) => checkClickBtn = true;

    public void OnPointerExit(PointerEvent e) => checkClickBtn = false;

    public override void OnDeactivated() => checkClickBtn = false;
}

/// <summary>Makes what is pressed smaller, whichever way it looks.</summary>
public sealed class effectBtn : Component, IPointerDown, IPointerUp
{
    public void OnPointerDown(PointerEvent e) => Press(0.9f);

    public void OnPointerUp(PointerEvent e) => Press(1);

    void Press(float size) => Object.LocalScale = new Vector3(Object.LocalScale.X < 0 ? -size : size, size, 1);
}
