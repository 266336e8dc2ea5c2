namespace AshBastion.Game;

/// <summary>
/// Makes one better tech part of three alike. A tap picks the first, two of its like fly into their slots by themselves, and it
/// can be merged. All others stay in the list, locked.
/// </summary>
public sealed class MergeGadgetPanel : MergeScreen<Gadget, ItemMergeGadget>, ILayout
{
    const float FirstFlight = 0.4f;
    const int Group = 3;

    public TechPartPanel screen = null!;
    public MergeGadgetSuccessPanel mergeGadgetSuccessPanel = null!;
    public MergeAllTechPartSuccessPanel mergeAllTechPartSuccessPanel = null!;

    /// <summary>0 all, 1 attack, 2 defence.</summary>
    int filter;

    /// <summary>Others that go with the chosen one have been looked for, whether there are any or not.</summary>
    bool hasLooked;

    Label statusText = null!;

    static List<Gadget> Parts => GameDataManager.LoginData.equipmentDataResponse.gadgets;

    public void ShowMergeGadgetPanel()
    {
        SetFilter(0);
        Show();
    }

    protected override void OnBack()
    {
        base.OnBack();
        screen.LoadDataTechPart();
    }

    /// <summary>Marks what can be merged; true where nothing can.</summary>
    public static bool CheckGadgetMerge(List<Gadget> parts)
    {
        foreach (var group in parts.GroupBy(part => (part.itemID, part.current_rarity)))
        {
            bool isMergeable = group.Key.current_rarity <= Rarity.Better && group.Count() >= Group;
            foreach (var part in group)
            {
                part.isNotified = isMergeable;
            }
        }
        return !parts.Exists(part => part.isNotified);
    }

    void SetFilter(int type)
    {
        filter = type;
        statusText.Text = Texts.Say(type == 0 ? "All" : type == 1 ? "ATK" : "DEF");
    }

    protected override bool CanMergeAll => !CheckGadgetMerge(Parts);

    protected override bool IsMergeable(Gadget piece) => piece.isNotified;

    protected override bool IsOwned(Gadget piece) => Parts.Exists(part => part._id == piece._id && part.current_rarity == piece.current_rarity);

    protected override bool IsWorn(Gadget piece) => screen.techPartEquipments.Exists(part => part?._id == piece._id);

    protected override bool IsLast(Gadget piece) => false;

    /// <summary>In the order in which they are owned. Parts from Excellent on cannot be merged.</summary>
    protected override List<Gadget> Owned() => [.. Parts.Where(part => part.current_rarity <= Rarity.Better && (filter == 0 || part.itemType == filter))];

    protected override void Offer(Gadget main) => RedrawList();

    static bool IsAlike(Gadget part, Gadget main) => part.itemID == main.itemID && part.current_rarity == main.current_rarity;

    protected override bool IsLocked(Gadget piece) => Main is not null && hasLooked;

    protected override int IngredientsOf(Gadget main) => Group - 1;

    protected override bool CanTakeBack => false;

    protected override float MainFlight => FirstFlight;

    protected override void Choose(ItemMergeGadget cell, Gadget piece)
    {
        hasLooked = false;
        base.Choose(cell, piece);
        this.StartDelayMethod(FirstFlight, () =>
        {
            if (Main != piece)
            {
                return;     // given up meanwhile
            }
            var others = listed.Where(part => part != piece && IsAlike(part, piece)).Take(Group - 1).ToList();
            hasLooked = true;
            for (int i = 0; i < others.Count; i++)
            {
                slots[i + 1] = others[i];
            }
            for (int i = 0; i < others.Count; i++)
            {
                Fly(PlaceOf(others[i]), i + 1, FirstFlight);
            }
            RedrawList();
        });
    }

    /// <summary>The others were in the list all the time, so it stays where it is.</summary>
    protected override void EndSelection(bool atOnce = false)
    {
        float place = atOnce ? 0 : list.Offset;
        base.EndSelection(atOnce);
        list.Offset = place;
    }

    /// <summary>A tap on one of the chosen parts gives them up.</summary>
    protected override void Add(ItemMergeGadget cell, Gadget piece)
    {
        if (cell.State != UnifyItemState.Locked && IsAlike(piece, Main!))
        {
            EndSelection();
        }
    }

    protected override void Draw(ItemMergeGadget cell, Gadget piece) => cell.SetDataGadget(piece);

    protected override void DrawWanted(Image ghost, Gadget main) => ghost.Sprite = ItemTechPart.PictureOf(main);

    protected override Rarity RarityWanted(Gadget main) => main.current_rarity;

    protected override void Describe(Gadget main)
    {
        var next = GameDataManager.gadgetsData?.Find(part => part.itemID == main.itemID && part.current_rarity == main.current_rarity + 1);
        levelUpItem.Hidden(next is null);
        string bonus = Texts.Say(main.itemType == 1 ? "ATK" : "HP");
        left.Say($"{bonus} {TechPartInfoPopup.BonusOf(main)}", next is null ? "" : $"{TechPartInfoPopup.BonusOf(next)}");
        right.Say(Texts.Say(main.itemName), "");
        string effect = next is null ? "" : Effect(next);
        newEffectTxt.Text = effect;
        newEffectTxt.Object.Parent!.SetActive(effect.Length > 0);
        requireTxt.Text = Texts.Say($"Required materials: {Group - 1}x {GameDataManager.Instance!.GetRichTextWithRarity(main.current_rarity)}");
        if (next is not null)
        {
            levelUpItem.SetDataGadget(next);
        }
    }

    /// <summary>What a part of this rarity does for its skill.</summary>
    public static string Effect(Gadget part) => part.current_rarity > Rarity.Better ? Texts.Say(part.techPartDescriptions?.ElementAtOrDefault((int)part.current_rarity - 3)) : "";

    // ---- merging ----

    protected override void OnMergeItems()
    {
        List<Gadget> chosen = [.. slots.OfType<Gadget>()];
        Transaction.Run(mergeBtn, () => Protocol_Set.Protocol_MergeGadget_Request(chosen, reply => ReloadMergeData(reply, chosen, false)), LookAgain);
    }

    protected override void OnMergeAllItems()
    {
        if (CanMergeAll)
        {
            Transaction.Run(mergeAllBtn, () => Protocol_Set.Protocol_MergeAllGadget_Request(reply => ReloadMergeData(reply, [], true)), LookAgain);
        }
    }

    void LookAgain() => Protocol_Set.Protocol_GetProfile_Request(GameDataManager.LoginData.token, reply =>
    {
        GameDataManager.Instance!.ReloadLoginData(reply);
        screen.LoadDataTechPart();
        if (!IsChoiceLeft)
        {
            EndSelection();
        }
    }, () => { });

    void ReloadMergeData(MergeGadgetsDataResponse reply, List<Gadget> used, bool isAll)
    {
        GameDataManager.Instance!.ReloadLoginData(reply.data.loginData);
        screen.LoadDataTechPart();
        SetFilter(0);
        EndSelection();
        var results = reply.data.gadgetsData ?? [];
        if (results is [var result] && !isAll)
        {
            mergeGadgetSuccessPanel.ShowMergeSuccess(result, used);
        }
        else
        {
            mergeAllTechPartSuccessPanel.SetData(results);
        }
        var style = isAll ? CRMMergeStyle.ALL : CRMMergeStyle.SINGLE;
        CampaignFacts.Note(CRMTriggerConditionEnum.MERGE_GADGET_TYPE, (int)style);
        CampaignFacts.Merged(CRMItemType.GADGET, style, results.Count > 0 ? results.Max(part => part.current_rarity) : Rarity.Normal);
    }

    // ---- layout ----

    void ILayout.Build()
    {
        BuildStage(Texts.Of("merge_title"), Texts.Of("merge_nothing"));
        idle.Title(Texts.Say("Choose a tech part to merge."), 540, 186, 900, 40).Wide(540, 290, scale: 1.2f).Named("chooseTextOb");
        const float Word = 192;     // wide enough for "Savunma"
        statusText = sortBtn.Title("", 84, 72, 128, 34);
        sortArrow.Element.Place(84, 32);
        string[] names = ["All", "ATK", "DEF"];
        BuildFilters([.. Enumerable.Range(0, names.Length).Select<int, Action<Button>>(type => entry =>
        {
            entry.Title(Texts.Say(names[type]), Word / 2, 54, Word - 36, 34);
            entry.AddListener(() =>
            {
                SetFilter(type);
                EndSelection(atOnce: true);
            });
        })], Word);
        mergeGadgetSuccessPanel = this.Panel<MergeGadgetSuccessPanel>();
        mergeAllTechPartSuccessPanel = this.Panel<MergeAllTechPartSuccessPanel>();
    }

    protected override ItemMergeGadget MakeCell(EngineObject parent, float x, float y) => ItemMergeGadget.Make(parent, x, y);
}

/// <summary>A tech part on the merge screen.</summary>
public sealed class ItemMergeGadget : MergeCell
{
    ItemTechPart part = null!;

    public void SetDataGadget(Gadget gadget) => part.SetDataTechPart(gadget);

    public static ItemMergeGadget Make(EngineObject parent, float x, float y)
    {
        var root = parent.Group(x, y, Size, Size, "Piece");
        var cell = new ItemMergeGadget { part = ItemTechPart.Make(root, Size / 2, Size / 2) };
        cell.part.clicked = _ => cell.clicked?.Invoke();
        cell.AddMarks(root, "Equipments/BackGroundTechPart/1");
        return root.Object.Add(cell);
    }
}

/// <summary>Shows one merged tech part until the player goes on.</summary>
public sealed class MergeGadgetSuccessPanel : MergeShow
{
    public Button closeBtn = null!;

    Gadget merged = null!;

    public void ShowMergeSuccess(Gadget result, List<Gadget> used)
    {
        merged = result;
        ((ItemTechPart)targetItem).SetDataTechPart(used[0]);
        for (int i = 0; i < 2; i++)
        {
            ((ItemTechPart)_items[i]).SetDataTechPart(used[i + 1]);
        }
        lines[0].Say("", "", "");
        lines[1].Say(Texts.Say(result.itemType == 1 ? "ATK" : "HP"), $"{TechPartInfoPopup.BonusOf(used[0])}", $"{TechPartInfoPopup.BonusOf(result)}");
        lines[2].Say(Texts.Say("Unlock Skill"), MergeGadgetPanel.Effect(result));
        closeBtn.Hidden();
        AnimateAnim(2, result.current_rarity, true, () => closeBtn.Show());
    }

    /// <summary>Before its button has come the key does nothing: it must not close the screen below.</summary>
    public override bool OnCancel()
    {
        base.OnCancel();
        return true;
    }

    protected override void DrawResult() => ((ItemTechPart)targetItem).SetDataTechPart(merged);

    protected override Component MakeCell(EngineObject parent, float size) => ItemTechPart.Make(parent, 0, 0, size);

    public override void Build()
    {
        base.Build();
        closeBtn = GoOnButton();
    }
}

/// <summary>Shows what merging all tech parts has made.</summary>
public sealed class MergeAllTechPartSuccessPanel : MergeAllShow
{
    protected override string Title => Texts.Of("merge_success");

    /// <summary>Any plain parts of the player's spiral into the furnace.</summary>
    public void SetData(List<Gadget> data)
    {
        var plain = GameDataManager.LoginData.equipmentDataResponse.gadgets.FindAll(static part => part.current_rarity == Rarity.Normal);
        List<Gadget> results = [.. data.OrderByDescending(part => part.current_rarity)];
        Play(results, (cell, part) => ((ItemTechPart)cell).SetDataTechPart(part), [.. plain.Take(5).Select(_ => plain[Rng.Range(0, plain.Count)])], (cell, part) => ((ItemTechPart)cell).SetDataTechPart(part),
            results.Count > 0 ? results[0].current_rarity : Rarity.Good);
    }

    protected override Component MakeCell(EngineObject parent, float size) => ItemTechPart.Make(parent, 0, 0, size);
}
