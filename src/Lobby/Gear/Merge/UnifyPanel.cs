namespace AshBastion.Game;

/// <summary>Merges items into the next rarity.</summary>
public sealed class UnifyPanel : MergeScreen<MergePiece, UnifyItem>, ILayout
{
    const string JustMerged = "JUST_MERGE_FINISHED";

    public ConfirmMergePopup _confirmMergePopup = null!;

    List<EquipmentData> equipmentDatas = [], mergeAbleDatas = [];
    List<MaterialData> materialDatas = [];

    /// <summary>For quick answers: a list of hundreds is drawn from these.</summary>
    HashSet<EquipmentData> mergeAble = [];
    HashSet<string> worn = [];

    bool mergeableExilentItems;
    EquipmentType sortType = EquipmentType.All;
    Image sortImg = null!;

    static LoginData Login => GameDataManager.LoginData;

    public EquipmentType SortType
    {
        get => sortType;
        set
        {
            sortType = value;
            sortImg.Sprite = LoadResourcesController.Instance.LoadIconDesign(value);
            filters.Hidden();
            ShowList(Owned());
        }
    }

    public override void OnStarted()
    {
        base.OnStarted();
        _confirmMergePopup._confirmButton.AddListener(() =>
        {
            _confirmMergePopup.Hide();
            ConfirmMergeItem();
        });
    }

    public override void Show()
    {
        OnLoadData();
        base.Show();
    }

    /// <summary>New gear joins the list, unless he has begun to choose.</summary>
    public void Correct()
    {
        if (Object.ActiveInHierarchy && Main is null)
        {
            OnLoadData();
            EndSelection();
        }
    }

    /// <summary>Takes the player's items anew.</summary>
    public void OnLoadData()
    {
        var gear = Login.equipmentDataResponse;
        equipmentDatas = [.. gear.equipmentDatas];
        materialDatas = [.. gear.materials];
        mergeAbleDatas = MergeRules.MergeAble(equipmentDatas, materialDatas, out mergeableExilentItems);
        mergeAble = [.. mergeAbleDatas];
        worn = [.. BattleStats.Worn(gear).OfType<EquipmentData>().Select(item => item.dataId)];
        sortType = EquipmentType.All;
        sortImg.Sprite = LoadResourcesController.Instance.LoadIconDesign(sortType);
    }

    // ---- the list ----

    protected override bool CanMergeAll => mergeableExilentItems;

    protected override bool IsMergeable(MergePiece piece) => piece.Item is { } item && mergeAble.Contains(item);

    protected override bool IsOwned(MergePiece piece) => piece.Item is { } item
        ? Login.equipmentDataResponse.equipmentDatas.Exists(own => own.dataId == item.dataId && own.currentRarity == item.currentRarity)
        : Login.equipmentDataResponse.materials.Exists(own => own.id == piece.Material!.id && own.quantity == piece.Material.quantity);

    protected override bool IsWorn(MergePiece piece) => piece.Item is { } item && worn.Contains(item.dataId);

    protected override bool IsLast(MergePiece piece) => piece.Item is { currentRarity: Rarity.Legend };

    protected override List<MergePiece> Owned() => [.. equipmentDatas
        .Where(item => sortType == EquipmentType.All || item.equipmentType == sortType)
        .OrderByDescending(mergeAble.Contains).ThenByDescending(item => item.currentRarity).ThenBy(item => item.equipmentType)
        .ThenByDescending(item => item.currentLevel).ThenBy(item => item.equipmentId)
        .Select(item => new MergePiece(item))];

    protected override void Offer(MergePiece main) => ShowList(CandidatesFor(main));

    List<MergePiece> CandidatesFor(MergePiece main)
    {
        var item = main.Item!;
        var material = materialDatas.Find(m => m.rarity == MergeRules.MaterialFor(item.currentRarity) && m.type == item.equipmentType);
        return
        [
            .. Enumerable.Range(0, material?.quantity ?? 0).Select(unit => new MergePiece(null, material, unit)),
            .. MergeRules.Candidates(equipmentDatas, item, MergeRules.RuleOf(item.currentRarity)!).Select(candidate => new MergePiece(candidate)),
        ];
    }

    protected override int IngredientsOf(MergePiece main) => MergeRules.RuleOf(main.Item!.currentRarity)?.requireItemCount ?? 0;

    protected override void Choose(UnifyItem cell, MergePiece piece)
    {
        if (IngredientsOf(piece) > 0)
        {
            base.Choose(cell, piece);
        }
    }

    protected override void Draw(UnifyItem cell, MergePiece piece) => cell.SetData(piece);

    protected override void DrawWanted(Image ghost, MergePiece main)
    {
        var icons = LoadResourcesController.Instance;
        bool isSameKind = MergeRules.RuleOf(main.Item!.currentRarity) is { numberItemRequire: > 0 };
        ghost.Sprite = isSameKind ? icons.LoadIconEquipment(main.Item.equipmentId, (int)main.Item.currentRarity) : icons.LoadIconMergeItem(main.Item.equipmentType.ToString());
    }

    protected override Rarity RarityWanted(MergePiece main) => MergeRules.RuleOf(main.Item!.currentRarity)!.itemRariryRequire;

    protected override void Describe(MergePiece main)
    {
        var item = main.Item!;
        var next = MergeRules.Preview(item);
        levelUpItem.SetData(new MergePiece(next));
        left.Say(Texts.Say($"Max Level {item.maxLevel}"), $"{next.maxLevel}");
        var (stat, raised) = (item.baseDatas?.FirstOrDefault(), next.baseDatas?.FirstOrDefault());
        right.Say(stat is null ? "" : stat.type == StatType.MaxHP ? Texts.Say($"HP {stat.value}") : Texts.Say($"ATK {stat.value}"), $"{raised?.value}");
        string effect = MergeRules.NewEffect(item);
        newEffectTxt.Text = Texts.Say(effect);
        newEffectTxt.Object.Parent!.SetActive(effect.Length > 0);
        var rule = MergeRules.RuleOf(item.currentRarity)!;
        requireTxt.Text = Texts.Say($"Required materials: {rule.requireItemCount}x {GameDataManager.Instance!.GetRichTextWithRarity(rule.itemRariryRequire)}");
    }

    // ---- merging ----

    protected override void OnMergeItems()
    {
        if (slots.Skip(1).Any(piece => piece!.Item is { isSupper: true }))
        {
            _confirmMergePopup.Show();
        }
        else
        {
            ConfirmMergeItem();
        }
    }

    void ConfirmMergeItem()
    {
        // By the time of the answer he may have closed the screen, and the slots are empty.
        var main = Main!;
        List<MergePiece> used = [.. slots.Skip(1).OfType<MergePiece>()];
        Transaction.Run(mergeBtn, () => Protocol_Set.Protocol_MergeEquipment_Request(main.Id, [.. used.Select(piece => piece.Id)], reply => OnMergeSuccess(reply, main, used)), LookAgain);
    }

    /// <summary>What the server refused may rest on an old picture of the player's things. Otherwise he can try again at once.</summary>
    void LookAgain() => Protocol_Set.Protocol_GetProfile_Request(Login.token, reply =>
    {
        GameDataManager.Instance!.ReloadLoginData(reply);
        if (IsChoiceLeft)
        {
            Lobby.equipmentPanel.OrNone()?.OnLoadData(true);
        }
        else
        {
            Restart();
        }
    }, () => { });

    void Restart()
    {
        OnLoadData();
        EndSelection();
        Lobby.equipmentPanel.OrNone()?.OnLoadData(true);
    }

    void OnMergeSuccess(MergeSuccessDataResponse reply, MergePiece main, List<MergePiece> used)
    {
        var gun = Loadout.GunSelection;
        GameDataManager.Instance!.ReloadLoginData(reply.data.user);
        Restart();
        if (Loadout.GunSelection is { } other && other != gun)
        {
            SaveLoadLocalDataSystem.CheckPointChapterData.UpdateWeaponSkill(other.id);      // his own has melted into it
        }
        Lobby.mergeSuccessPanel.OrNone()?.SetData(main.Item!, used, reply.data.downRewards);
        Count(CRMMergeStyle.SINGLE, main.Item!.currentRarity + 1);
    }

    protected override void OnMergeAllItems()
    {
        if (mergeableExilentItems)
        {
            Transaction.Run(mergeAllBtn, () => Protocol_Set.Protocol_MergeAllEquipment_Request(OnMergeAllSuccess), LookAgain);
        }
    }

    void OnMergeAllSuccess(MergeSuccessDataResponse reply)
    {
        var consumed = mergeAbleDatas;
        GameDataManager.Instance!.ReloadLoginData(reply.data.user);
        Restart();
        Lobby.mergeAllSuccessPanel.OrNone()?.SetData(reply.data, consumed);
        Count(CRMMergeStyle.ALL, reply.data.rewards is { Count: > 0 } results ? results.Max(item => item.currentRarity) : Rarity.Normal);
    }

    static void Count(CRMMergeStyle style, Rarity rarity)
    {
        Preferences.SetInt(JustMerged, 1);
        CampaignFacts.Note(CRMTriggerConditionEnum.MERGE_EQUIPMENT_TYPE, (int)style);
        CampaignFacts.Merged(CRMItemType.EQUIPMENT, style, rarity);
    }

    // ---- layout ----

    void ILayout.Build()
    {
        BuildStage(Texts.Of("merge_title"), Texts.Of("merge_nothing"));
        sortImg = sortBtn.Image(null, 62, 58, 84, 84);
        sortImg.KeepsProportions = true;
        EquipmentType[] types = [EquipmentType.All, EquipmentType.Weapon, EquipmentType.Necklace, EquipmentType.Gloves, EquipmentType.Armor, EquipmentType.Belt, EquipmentType.Shoes];
        BuildFilters([.. types.Select<EquipmentType, Action<Button>>(type => entry =>
        {
            entry.Image($"Equipments/DesignIcon/NewDesignIcon/{(int)type}", 60, 54, 76, 76).KeepsProportions = true;
            entry.AddListener(() => SortType = type);
        })]);
        _confirmMergePopup = this.Panel<ConfirmMergePopup>();
    }

    protected override UnifyItem MakeCell(EngineObject parent, float x, float y) => UnifyItem.Make(parent, x, y);
}

/// <summary>Asks before a super item melts.</summary>
public sealed class ConfirmMergePopup : Panel, ILayout
{
    public Button _confirmButton = null!;

    void ILayout.Build()
    {
        opens = SoundName.Popup_Show;
        var box = this.Popup(Texts.Of("merge_title"), 880, 620, out closeButton);
        box.Image("ui/gear/super", 440, 180, 120, 120).Title("S", 60, 56, 80, 56);
        box.Paragraph(Texts.Of("merge_warning"), 440, 330, 740, 150, 40).Centred();
        _confirmButton = box.Button(ButtonKind.Gold, Texts.Of("btn_merge"), 440, 490, 480, 150);
    }
}
