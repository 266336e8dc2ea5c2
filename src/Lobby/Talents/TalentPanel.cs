using System.Globalization;

namespace AshBastion.Game;

/// <summary>
/// The tree of talents: it grows upward, three stat talents to a row and a key talent beside some rows. Rows open with the
/// account level, and talents are bought one after the other: stat talents with gold, key talents with DNA.
/// </summary>
public sealed partial class TalentPanel : Panel
{
    const int PerRow = 3;
    const float Step = 300, First = 590;            // from one stat talent to the next; from the bottom to the first
    const float PurchaseTime = 0.3f, FocusSpeed = 1.5f;

    /// <summary>The shape that it was built for: the window may have the other one for a moment.</summary>
    readonly bool isWide = Canvas.IsWide;

    public List<BonusLevelTalent> _bonusLevelTalents = [];
    public PopupTalent popupTalent = null!;

    /// <summary>For talents that cannot be bought now: it has no button.</summary>
    public PopupTalent popupTalentInfo = null!;

    public SceneObject popupGold = null!, popupDna = null!;
    public Label descriptionGold = null!, descriptionDna = null!;
    public Button goNowGoldBtn = null!, closePopupGoldBtn = null!, goNowDnaBtn = null!, closePopupDnaBtn = null!;
    public ScrollView scrollRect = null!;

    /// <summary>Light behind the bought part, its upper edge, and the lines between bought talents.</summary>
    public Image bgYellow = null!, borderLine = null!, lineEvo = null!, lineKeyEvo = null!;

    /// <summary>Dots on the talents that can be bought now.</summary>
    public SceneObject notiImg = null!, notiKeyEvo = null!;

    /// <summary>What the tutorial points at: the first talent.</summary>
    public Button? demoBtn;

    /// <summary>The key talent that was pressed last.</summary>
    public StatTalentEvo? statTalentEvo;

    /// <summary>A stat talent was bought since the screen was opened.</summary>
    public bool upgradeThread;

    Evolve dataTalent = new();
    EvolveTalentConfig? evolveTalent;
    int levelKeyEvo_min, levelKeyEvo_max, currentLevelKeyEvo;
    int goldNextLevel, dnaNextLevel;
    int scrollRoutineCount;

    /// <summary>The talent that the player has chosen himself.</summary>
    TalentNode? asked;

    /// <summary>What each kind of talent had added up to before the last one was bought.</summary>
    readonly int[] totals = new int[4];
    GainShow gains = null!;

    static LoginData Login => GameDataManager.LoginData;
    static TitleScreenController? Lobby => TitleScreenController.instance.OrNone();

    int RowCount => _bonusLevelTalents.Count;
    float ContentHeight => scrollRect.ContentElement.Height;

    public override void OnStarted()
    {
        closePopupGoldBtn.AddListener(() => popupGold.SetActive(false));
        closePopupDnaBtn.AddListener(() => popupDna.SetActive(false));
        goNowGoldBtn.AddListener(GoToShop);
        goNowDnaBtn.AddListener(GoToTrials);
    }

    public override void Show()
    {
        base.Show();
        ShowDna(true);
        upgradeThread = false;
        popupGold.SetActive(false);
        popupDna.SetActive(false);
        CloseTalentPopups();
        ReadState();
        ReadTotals();
        bgYellow.FillAmount = OwnedShare();
        MoveBorder(Math.Max(0, dataTalent.currentEvolveID - 1), 0);
        SetUITalent();
        if (isWide)
        {
            ChooseNext();
        }
        else
        {
            gamepadDefaultSelectable = Node(NextTalent)?.statBtn;       // up from the tab lies the header, past the tree
        }
        if (Focus.IsShown && gamepadDefaultSelectable is { } first)
        {
            Focus.Show(first);
        }
        var tutorial = TutorialManager.Instance;
        tutorial?.OnCheckTutorial(TutorialStep.TargetEvolveItem);
        if (tutorial?.TutorialStep == TutorialStep.TargetEvolveItem && popupTalent.Object.ActiveSelf)
        {
            tutorial.OnCheckTutorial(TutorialStep.TargetEvolveItemUnlock);      // beside the wide tree the talent's card is open already
        }
    }

    public override void Hide()
    {
        bool wasOpen = Object.ActiveInHierarchy;
        base.Hide();
        if (wasOpen)
        {
            ShowDna(false);
        }
    }

    /// <summary>After a hint, what lies over the tree closes first. Beside a wide one the talent's card stays.</summary>
    public override bool OnCancel()
    {
        if (base.OnCancel())
        {
            return true;
        }
        SceneObject[] over = isWide ? [popupGold, popupDna] : [popupGold, popupDna, popupTalent.Object, popupTalentInfo.Object];
        var open = Array.Find(over, static o => o.ActiveSelf);
        open?.SetActive(false);
        return open is not null;
    }

    static void ShowDna(bool shown)
    {
        if (Header.IsNull)
        {
            return;
        }
        if (shown)
        {
            Header.Instance.ShowDna();
        }
        else
        {
            Header.Instance.HideDna();
        }
    }

    void ReadState()
    {
        dataTalent = Login.evolve;
        evolveTalent = GameDataManager.evolveTalent;
    }

    void CloseTalentPopups()
    {
        asked = null;
        popupTalent.Object.SetActive(false);
        popupTalentInfo.Object.SetActive(false);
    }

    /// <summary>The edge of the light goes to a talent.</summary>
    void MoveBorder(int talent, float seconds)
    {
        if (isWide)
        {
            Tweens.MoveLocalX(borderLine.Object, PlaceOf(talent) - borderLine.Object.Parent!.Get<Element>()!.Width / 2, seconds);
        }
        else
        {
            Tweens.MoveLocalY(borderLine.Object, NodeHeight(talent), seconds);
        }
    }

    float OwnedShare() => isWide ? WideShare() : (Math.Max(0, dataTalent.currentEvolveID - 1) * Step + First) / ContentHeight;

    /// <summary>Where a stat talent stands in the content, counted from 0.</summary>
    float NodeHeight(int index) => First + index * Step - ContentHeight;

    List<TalentNode> Nodes => [.. _bonusLevelTalents.SelectMany(static level => level.bonusTalents.Cast<TalentNode?>().Append(level.statTalentEvo)).OfType<TalentNode>()];

    TalentNode? NodeAt(Vector2 place) => Nodes.Find(node => Vector2.Distance(node.Object.Position2, place) < 0.01f);

    /// <summary>Which of the talents the player has chosen and still reads about; below 0 none.</summary>
    public int Chosen => popupTalent.Object.ActiveInHierarchy || popupTalentInfo.Object.ActiveInHierarchy ? Nodes.FindIndex(node => node == asked) : -1;

    public void Choose(int talent)
    {
        var node = Nodes[talent];
        node.ClickStat();
        if (Focus.IsShown)
        {
            Focus.Show(node.statBtn);       // beside the wide tree the card follows it
        }
    }

    StatTalent? Node(int index) => index >= 0 && index / PerRow < RowCount ? _bonusLevelTalents[index / PerRow].bonusTalents[index % PerRow] : null;

    // ---- drawing ----

    public void SetUITalent()
    {
        var rows = evolveTalent?.bonusStats ?? [];
        Component? focus = Node(0);
        for (int i = 0; i < RowCount; i++)
        {
            var row = _bonusLevelTalents[i];
            row.levelText.Text = (i + 1).ToString(CultureInfo.InvariantCulture);
            row.lineRed.Hidden();
            if (i >= rows.Count)
            {
                continue;
            }
            var data = rows[i];
            for (int j = 0; j < row.bonusTalents.Count && j < data.bonusStat.Count; j++)
            {
                bool isOwned = data.bonusStat[j].evolveID <= dataTalent.currentEvolveID;
                row.bonusTalents[j].SetStat(data.bonusStat[j], isOwned, data.level);
                focus = isOwned ? row.bonusTalents[j] : focus;
            }
            if (row.statTalentEvo is { } key && data.keyEvolve is { } talent)
            {
                key.SetUIKeyEvo(talent, talent.keyEvoID <= dataTalent.currentKeyEvolveID, data.level);
            }
        }
        MarkLevel(rows.Count);
        UpdateLineEvo();
        UpdateLineKeyEvo();
        UpdateNotification();
        ScrollToNext();         // at once too, or the first picture would show where it stood before
        this.StartDelayMethod(0.01f, ScrollToNext);

        void ScrollToNext()
        {
            if ((asked ?? (isWide ? Node(NextTalent) : focus)).OrNone()?.Get<Element>() is { } item)
            {
                HelperUI.FocusOnItem(scrollRect, item);
            }
        }
    }

    /// <summary>A line shows how far the account level goes, while there are talents left below it.</summary>
    /// <param name="rows">Up to which row it may stand.</param>
    void MarkLevel(int rows)
    {
        foreach (var row in _bonusLevelTalents)
        {
            row.lineRed.Hidden();
        }
        int level = Login.level;
        if (level >= 1 && level <= Math.Min(RowCount, rows) && level * PerRow != dataTalent.currentEvolveID)
        {
            _bonusLevelTalents[level - 1].lineRed.Hidden(false);
        }
    }

    public void UpdateLineEvo() => lineEvo.FillAmount = (dataTalent.currentEvolveID - 1) / (RowCount * PerRow - 1f);

    /// <param name="grows">It is seen to get there.</param>
    public void UpdateLineKeyEvo(bool grows = false)
    {
        var rows = GameDataManager.evolveTalent?.bonusStats ?? [];
        for (int i = 0; i < RowCount && i < rows.Count; i++)
        {
            if (_bonusLevelTalents[i].statTalentEvo is null || rows[i].keyEvolve is not { } key)
            {
                continue;
            }
            if (key.keyEvoID == dataTalent.currentKeyEvolveID)
            {
                currentLevelKeyEvo = i + 1;
            }
            levelKeyEvo_min = levelKeyEvo_min == 0 ? i + 1 : levelKeyEvo_min;
            levelKeyEvo_max = i + 1;
        }
        float share = levelKeyEvo_max > levelKeyEvo_min
            ? (currentLevelKeyEvo - levelKeyEvo_min) / (float)(levelKeyEvo_max - levelKeyEvo_min) : 0;
        if (grows)
        {
            Tweens.Value(lineKeyEvo.Object, lineKeyEvo.FillAmount, share, 0.5f, filled => lineKeyEvo.FillAmount = filled).SetUnscaled();
        }
        else
        {
            lineKeyEvo.FillAmount = share;
        }
    }

    // ---- a talent's popup ----

    public void ShowPopupTalent(Vector2 pos, BonusStat Stat, int levelStat) =>
        Open(pos, levelStat, Stat.evolveID == dataTalent.currentEvolveID + 1).Init(Stat);

    public void ShowPopupTalent(Vector2 pos, KeyEvolve Stat, int levelEvo) =>
        Open(pos, levelEvo, Stat.keyEvoID == dataTalent.currentKeyEvolveID + 1).Init(Stat);

    PopupTalent Open(Vector2 pos, int level, bool isNext)
    {
        hasNews = false;
        CloseTalentPopups();
        asked = NodeAt(pos);
        var popup = isNext && Login.level >= level ? popupTalent : popupTalentInfo;
        popup.ShowLevelNeeded(level);
        if (!isWide)
        {
            popup.Object.Position = new Vector3(pos, 0);
            popup.talent = asked;
        }
        else if (asked is { } node)
        {
            Frame(node);
        }
        return popup;
    }

    /// <summary>Scrolls once when the open popup is not seen whole.</summary>
    public override void LateFrameTick()
    {
        if (isWide)
        {
            DrawStrands();
            FollowFocus();
            return;
        }
        var popup = popupTalentInfo.Object.ActiveSelf ? popupTalentInfo : popupTalent;
        if (!popup.Object.ActiveSelf)
        {
            return;
        }
        if (HelperUI.IsFullyVisibleFrom(popup.rectContentBound))
        {
            scrollRoutineCount = 0;
        }
        else if (scrollRoutineCount <= 0)
        {
            FocusTalent(popup.rectContentBound);
        }
    }

    public void FocusTalent(Element rect)
    {
        StartRoutine(HelperUI.FocusOnItemRoutine(scrollRect, rect, FocusSpeed));
        scrollRoutineCount++;
    }

    // ---- after a purchase ----

    /// <summary>After a failure: a talent whose answer got lost is bought all the same.</summary>
    public void Correct()
    {
        if (!Object.ActiveInHierarchy)
        {
            return;
        }
        var owned = Login.evolve;
        if (owned.currentEvolveID > dataTalent.currentEvolveID)
        {
            LoadNewDataTalent();
        }
        else if (owned.currentKeyEvolveID > dataTalent.currentKeyEvolveID)
        {
            LoadNewDataKeyEvoTalent();
            statTalentEvo.OrNone()?.UpLevel();
        }
    }

    public void LoadNewDataTalent()
    {
        float paid = isWide ? PlateLands : 0.16f;
        gains.Stop();
        if (isWide)
        {
            hasNews = true;         // the card stays, and tells of the next talent when the last one has been seen
        }
        else
        {
            CloseTalentPopups();
        }
        ReadState();
        int bought = dataTalent.currentEvolveID - 1;
        if (!isWide && Focus.IsShown && Node(bought) is { } last && ReferenceEquals(Focus.Current, last.statBtn))
        {
            Focus.Show(Node(NextTalent)!.statBtn);      // the last one's card would lie over it, and keys lead past it
        }
        if (bought >= 1)
        {
            MoveBorder(bought, PurchaseTime);
        }
        AudioManager.Instance.PlaySound(SoundName.Talent_Accquire);
        bool isLit = false;
        Tweens.Value(Object, bgYellow.FillAmount, OwnedShare(), PurchaseTime, share =>
        {
            bgYellow.FillAmount = share;
            UpdateLineEvo();
            if (!isLit)
            {
                isLit = true;
                Node(bought)?.UpLevel();
            }
        }).SetDelay(paid);
        if (Node(bought) is { Stat: { } stat } node)
        {
            Pay(node, 188, paid);
            int kind = (int)stat.statType, before = totals[kind];
            ReadTotals();
            gains.Total(StatTalent.SignOf(stat.statType), before, totals[kind], paid);
        }
        this.StartDelayMethodRealTime(paid + 0.3f, () => GoOn(bought));
        MarkLevel((evolveTalent?.bonusStats.Count ?? 0) - 1);        // at the last level nothing lies beyond the line
        UpdateNotification();
        this.PostNotification(BottomTabGroup.BottomNotification, ScreenType.Evolve);
    }

    /// <summary>The price flies from where it was written into the talent, which bursts with light.</summary>
    void Pay(TalentNode node, float size, float seconds, int sparks = 14)
    {
        var at = node.Object.Position2;
        if (popupTalent.iconCoin.OrNone() is { } coin)
        {
            gains.Fly(coin.Sprite, coin.Object.Position2, plate?.Object.Position2 ?? at, 5, plate is null ? seconds - 0.06f : 0.1f);
        }
        ThrowPlate(node, size, seconds);
        gains.Burst(at, size, seconds, sparks, strikes: true);
        node.Spring(seconds);
    }

    /// <summary>The next talent comes to where the last one stood, unless the player has gone somewhere else meanwhile.</summary>
    void GoOn(int bought)
    {
        bool isSame = bought == dataTalent.currentEvolveID - 1 && (isWide ? hasNews : !popupTalent.Object.ActiveSelf && !popupTalentInfo.Object.ActiveSelf);
        if (isSame && Login.level * PerRow > bought + 1 && Node(bought + 1)?.Get<Element>() is { } next && !scrollRect.IsDragged)
        {
            StartRoutine(HelperUI.FocusOnItemRoutine(scrollRect, next, 1 / PurchaseTime));
        }
        if (isSame && isWide)
        {
            ChooseNext();
            RaisePlate();
        }
    }

    /// <summary>Attack and hit points as on the page of the gear; armour and meat are what the talents give.</summary>
    void ReadTotals()
    {
        var stats = BattleStats.Build(Login);
        for (int i = 0; i < totals.Length; i++)
        {
            var kind = (StatTypeTalent)i;
            totals[i] = kind switch
            {
                StatTypeTalent.Atk when stats is not null => Sum(stats[StatType.BulletDamage]),
                StatTypeTalent.Hp when stats is not null => Sum(stats[StatType.MaxHP]),
                _ => Login.evolve.bonusStatsData.Find(bonus => bonus.statType == kind)?.value ?? 0,
            };
        }

        static int Sum(StatMod stat) => (int)MathF.Round(stat.Modify(0), MidpointRounding.ToEven);
    }

    public void LoadNewDataKeyEvoTalent()
    {
        gains.Stop();
        hasNews = isWide;
        popupTalent.Object.SetActive(isWide);
        ReadState();
        AudioManager.Instance.PlaySound(SoundName.Talent_Accquire);
        if (statTalentEvo.OrNone() is { } key)
        {
            Pay(key, 232, StatTalentEvo.Delay, 28);
        }
        if (isWide)
        {
            this.StartDelayMethodRealTime(1.5f, () =>
            {
                if (hasNews)
                {
                    ChooseNext();
                    RaisePlate();
                }
            });
        }
        UpdateNotification();
        this.PostNotification(BottomTabGroup.BottomNotification, ScreenType.Evolve);
    }

    // ---- what can be bought ----

    /// <summary>Puts the dots on what can be bought; true when there is any.</summary>
    public bool UpdateNotification()
    {
        var rows = GameDataManager.evolveTalent?.bonusStats ?? [];
        var owned = Login.evolve;
        bool hasKey = false, hasStat = false;

        if (rows.Find(row => row.keyEvolve?.keyEvoID == owned.currentKeyEvolveID + 1) is { level: > 0 } keyRow && Login.level >= keyRow.level && RowCount >= keyRow.level)
        {
            dnaNextLevel = keyRow.keyEvolve.cost.value;
            hasKey = Login.dna >= dnaNextLevel && _bonusLevelTalents[keyRow.level - 1].statTalentEvo is not null;
            if (hasKey)
            {
                notiKeyEvo.Position = _bonusLevelTalents[keyRow.level - 1].statTalentEvo!.Object.Position + Corner(0.6f, 92);
            }
        }

        int next = owned.currentEvolveID + 1, number = (next - 1) / PerRow + 1;
        if (Login.level * PerRow >= next && rows.Find(row => row.level == number)?.bonusStat.Find(stat => stat.evolveID == next) is { } talent)
        {
            goldNextLevel = talent.cost.value;
            hasStat = Login.gold >= goldNextLevel && number < RowCount;
            if (hasStat)
            {
                notiImg.Position = Node(next - 1)!.Object.Position + Corner(0.4f, 82);
            }
        }
        notiKeyEvo.SetActive(hasKey);
        notiImg.SetActive(hasStat);
        return hasStat || hasKey;
    }

    Vector3 Corner(float tall, float wide)
    {
        float away = isWide ? wide * Canvas.WideUnit : tall;
        return new Vector3(away, away, 0);
    }

    /// <summary>Whether given amounts buy something; it moves no dot.</summary>
    public bool CheckGoldAndDNA(int gold, int dna)
    {
        var (owned, rows) = (Login.evolve, GameDataManager.evolveTalent?.bonusStats ?? []);
        int next = owned.currentEvolveID + 1;
        goldNextLevel = rows.SelectMany(row => row.bonusStat).FirstOrDefault(stat => stat.evolveID == next)?.cost.value ?? goldNextLevel;
        return gold >= goldNextLevel && Login.level * PerRow >= next
            || rows.Find(row => row.keyEvolve?.keyEvoID == owned.currentKeyEvolveID + 1) is { } keyRow
                && dna != 0 && dna >= dnaNextLevel && Login.level > keyRow.level;
    }

    // ---- too little of something ----

    public void ShowPopupNotEnoughGold(int gold)
    {
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        popupGold.SetActive(true);
        descriptionGold.Text = Texts.Say($"You need <color=red>{gold}</color> more gold");
    }

    public void ShowPopupNotEnoughDna(int dna)
    {
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        popupDna.SetActive(true);
        descriptionDna.Text = Texts.Say($"You need <color=red>{dna}</color> more DNA");
    }

    void GoToShop()
    {
        if (Login.tutorialStep <= TutorialStep.TargetEvolveItemUnlock || Lobby?.shopPanel.Alive() != true)
        {
            Lobby?.OnShowNotifiDialog("This opens later. Play on!");
            return;
        }
        popupGold.SetActive(false);
        Hide();
        Lobby.bottomTabGroup.SelectBottom(0, 0f);
        PellowTracking.Track_Client_Enter_Shop("0", true);
    }

    void GoToTrials()
    {
        if (Login.tutorialStep <= TutorialStep.UnlockDailyMissions || Lobby?.trialsPanel.Alive() != true)
        {
            Lobby?.OnShowNotifiDialog("You have to unlock trial mode first");
            return;
        }
        popupDna.SetActive(false);
        Hide();
        Lobby.bottomTabGroup.SelectBottom(3, 0f);
    }
}
