using System.Globalization;

namespace AshBastion.Game;

public enum EquipmentPanelSortType
{
    Rarity = 0,
    Slot = 1,
    Level = 2,
}

/// <summary>What the player wears and owns. Everything is sent to the server, whose state of the player then replaces ours.</summary>
public sealed partial class EquipmentPanel : Panel
{
    /// <summary>A row of the grid after the first, and how far from the shown part cells stay switched on.</summary>
    const float RowPitch = 209, FirstRow = 184, Band = 1100;

    const int SpareCells = 6, CellsWithoutCulling = 15, SortTypes = 3;

    public Button sortBtn = null!, unifyBtn = null!;
    public Button? techPartBtn;

    /// <summary>The six slots in the order of <see cref="EquipmentType"/>.</summary>
    public List<EquipmentItem> equipedItems = [];

    public Label atkTxt = null!, hpTxt = null!, sortTxt = null!, countTxt = null!;
    public List<EquipmentItem> _equipmentItems = [];
    public List<DesignItem> designItems = [];
    public List<MaterialItem> materialItems = [];

    /// <summary>The grid of items, in the content that scrolls.</summary>
    public LayoutGroup equipmentGroup = null!;
    public ScrollView content = null!;

    /// <summary>The copy that flies from its slot into the grid.</summary>
    public EquipmentItem _equipmentItemPref = null!;

    /// <summary>Attack and hit points as they are shown.</summary>
    public (int Attack, int Hp) Totals { get; private set; }

    GainShow gains = null!;
    public SceneObject notiIcon = null!;
    public CharacterPreview characterAnimator = null!;

    /// <summary>By slot; none where it is empty.</summary>
    public List<EquipmentData?> equipedDatas = [];

    /// <summary>Owned, but not worn.</summary>
    public List<EquipmentData> equipmentDatas = [];

    public List<DesignData> designDatas = [];
    public List<MaterialData> materialDatas = [];

    EquipmentPanelSortType _sortType = EquipmentPanelSortType.Rarity;
    bool isCheckDisableItems;

    /// <summary>The slots and the grid may show what the server does not hold.</summary>
    bool isWrong;

    static LoginData Login => GameDataManager.LoginData;
    static TitleScreenController? Lobby => TitleScreenController.instance.OrNone();

    public EquipmentPanelSortType SortType
    {
        get => _sortType;
        set
        {
            _sortType = value;
            sortTxt.Text = Texts.Say(value.ToString());
            LoadEquipmentItems();
        }
    }

    public override void OnStarted()
    {
        base.OnStarted();
        sortBtn.AddListener(SortNext);
        unifyBtn.AddListener(ShowMergePanel);
        if (Lobby?.mergePanel.Alive() != true)
        {
            unifyBtn.Hidden();
            sortBtn.Object.LocalPosition = unifyBtn.Object.LocalPosition;
        }
        techPartBtn.OrNone()?.AddListener(() => Lobby?.techPartPanel.OrNone()?.Show());
    }

    public override void Show()
    {
        base.Show();
        PellowTracking.Track_Client_Enter_Meta("equipment", "lobby_button");
        OnLoadData(true);
    }

    public override void Hide()
    {
        bool wasOpen = Object.ActiveInHierarchy;
        base.Hide();
        if (wasOpen)
        {
            LoadCharacterData();
            Protocol_Set.Protocol_UpdateEquipedSlot_Request([.. equipedItems.Select(slot => slot.Data?.dataId)], GameDataManager.Instance!.ReloadLoginData);
        }
    }

    public void ShowMergePanel() => Lobby?.mergePanel.OrNone()?.Show();

    void SortNext()
    {
        SortType = (EquipmentPanelSortType)(((int)_sortType + 1) % SortTypes);
        PellowTracking.Track_Client_Sort_Equipments(_sortType.ToString());
    }

    // ---- drawing all ----

    public void OnLoadData(bool isCheckTutorial)
    {
        isWrong = false;
        UpdateEquipmentItems();
        notiIcon.SetActive(IsMergeAble());
        LoadCharacterData();    // a player who never opens this screen takes his gun along, too
        var tutorial = TutorialManager.Instance;
        var step = tutorial?.TutorialStep ?? Login.tutorialStep;
        if (isCheckTutorial && step < TutorialStep.TargetFirstEquipment)
        {
            this.StartDelayMethod(0, () => tutorial?.OnCheckTutorial(TutorialStep.TargetFirstEquipment));
        }
        else if (isCheckTutorial && step == TutorialStep.TechPartTab)
        {
            Lobby?.CheckTutorialSoon();
        }
        if (techPartBtn.OrNone() is { } techParts)
        {
            techParts.Hidden(step <= TutorialStep.UnlockDailyChallenge_Start || Lobby?.techPartPanel.Alive() != true);
            Kit.BadgeOf(techParts)?.SetActive(IsMergeGadget());
        }
    }

    public void UpdateEquipmentItems()
    {
        GetDatas();
        for (int i = 0; i < equipedItems.Count; i++)
        {
            if (equipedDatas[i] is { } worn)
            {
                equipedItems[i].SetData(worn);
            }
            else
            {
                equipedItems[i].Clear();
            }
        }
        LoadEquipmentItems();
        LoadDesignItems();
        LoadMaterialItems();
        LoadEquipedData();
    }

    public void GetDatas()
    {
        var gear = Login.equipmentDataResponse;
        equipedDatas = [.. BattleStats.Worn(gear)];
        equipmentDatas = [.. gear.equipmentDatas.Where(item => !equipedDatas.Contains(item))];
        designDatas = [.. gear.designs];
        materialDatas = [.. gear.materials];
    }

    // ---- the grid ----

    public static List<EquipmentData> Sorted(IEnumerable<EquipmentData> items, EquipmentPanelSortType by) => [.. (by switch
    {
        EquipmentPanelSortType.Slot => items.OrderBy(i => i.equipmentType).ThenByDescending(i => i.isSupper)
            .ThenByDescending(i => i.currentRarity).ThenByDescending(i => i.currentLevel),
        EquipmentPanelSortType.Level => items.OrderByDescending(i => i.currentLevel).ThenByDescending(i => i.isSupper)
            .ThenByDescending(i => i.currentRarity).ThenBy(i => i.equipmentType),
        _ => items.OrderByDescending(i => i.currentRarity).ThenByDescending(i => i.isSupper)
            .ThenBy(i => i.equipmentType).ThenByDescending(i => i.currentLevel),
    }).ThenBy(i => i.equipmentId)];

    public static float GridHeight(int count) => (count - 1) / 5 * RowPitch + FirstRow;

    public void LoadEquipmentItems()
    {
        equipmentDatas = Sorted(equipmentDatas, _sortType);
        int count = equipmentDatas.Count;
        countTxt.Text = count.ToString(CultureInfo.InvariantCulture);
        while (_equipmentItems.Count < count + SpareCells)
        {
            _equipmentItems.Add(EquipmentItem.Make(equipmentGroup));
        }
        for (int i = 0; i < _equipmentItems.Count; i++)
        {
            if (i < count)
            {
                _equipmentItems[i].SetData(equipmentDatas[i]);
            }
            else
            {
                _equipmentItems[i].Clear();
            }
        }
        equipmentGroup.Element.Height = GridHeight(count);
        // Placed once, the cells can be switched off without moving the others.
        equipmentGroup.Enabled = true;
        equipmentGroup.Rebuild();
        equipmentGroup.Enabled = false;
        isCheckDisableItems = true;
        SwitchOffFarItems();
    }

    public override void FrameTick()
    {
        // Something may fly to a cell, or wait for an answer about what lies in it.
        if (isWrong && !_equipmentItemPref.Object.ActiveSelf && !Transaction.IsRunning && Lobby?.restoreEquipmentPopup.OrNone() is not { Object.ActiveInHierarchy: true })
        {
            DrawAnew();
        }
        SwitchOffFarItems();
    }

    /// <summary>After a failure: shows what the server holds, also what was put on and is not.</summary>
    public void Correct()
    {
        isWrong = Object.ActiveInHierarchy;
        if (!isWrong)
        {
            DrawAnew();
        }
    }

    void DrawAnew()
    {
        var (place, gun) = (content.Offset, equipedItems[0].Data?.dataId);
        OnLoadData(false);
        content.Offset = place;
        if (equipedItems[0].Data is var worn && worn?.dataId != gun)
        {
            SaveLoadLocalDataSystem.CheckPointChapterData.UpdateWeaponSkill(worn?.equipmentId ?? Loadout.BareGun);
        }
        Lobby?.equipmentLevelUpPopup.OrNone()?.Correct();
    }

    void SwitchOffFarItems()
    {
        if (!interactable || !isCheckDisableItems || _equipmentItems.Count <= CellsWithoutCulling)
        {
            return;
        }
        float top = equipmentGroup.Element.Height / 2 - content.Offset.Y;
        for (int i = 0; i < equipmentDatas.Count && i < _equipmentItems.Count; i++)
        {
            var cell = _equipmentItems[i].Object;
            cell.SetActive(Math.Abs(cell.LocalPosition.Y - top) < Band);
        }
    }

    public void LoadDesignItems() => Fill(designItems, designDatas, d => d.quantity, (cell, data) => cell.SetData(data));

    public void LoadMaterialItems() => Fill(materialItems, materialDatas, d => d.quantity, (cell, data) => cell.SetData(data));

    static void Fill<TCell, TData>(List<TCell> cells, List<TData> datas, Func<TData, int> quantity, Action<TCell, TData> draw) where TCell : Component
    {
        for (int i = 0; i < cells.Count; i++)
        {
            bool isOwned = i < datas.Count && quantity(datas[i]) != 0;
            cells[i].Hidden(!isOwned);
            if (isOwned)
            {
                draw(cells[i], datas[i]);
            }
        }
        if (cells.Count > 0)
        {
            // A row without cells takes no room.
            cells[0].Object.Parent!.SetActive(cells.Exists(cell => cell.Object.ActiveSelf));
        }
    }

    // ---- what it is good for ----

    /// <summary>The totals, and what the next battle begins with.</summary>
    public void LoadEquipedData()
    {
        this.PostNotification(BottomTabGroup.BottomNotification, ScreenType.Equipment);
        if (BattleStats.Build(Login) is not { } stats)
        {
            return;
        }
        Totals = (Total(stats[StatType.BulletDamage]), Total(stats[StatType.MaxHP]));
        foreach (var (label, total) in new[] { (atkTxt, Totals.Attack), (hpTxt, Totals.Hp) })
        {
            Tweens.Cancel(label.Object);        // it may still run up to what was worn before
            (label.Text, label.Color) = (Kit.Number(total), Color.White);
        }
        Loadout.stats = stats;
        LoadAnimation(equipedItems[0].Data);
        content.Offset = Vector2.Zero;

        // Without buffs a stat is just what the gunner brings along.
        static int Total(StatMod stat) => (int)MathF.Round(stat.Modify(0), MidpointRounding.ToEven);
    }

    /// <summary>What was made better on its card answers here, too: the slot, and the total that it raises.</summary>
    public void ShowRise(string? dataId, (int Attack, int Hp) before)
    {
        const float Delay = 0.1f, Flight = 0.25f;
        if (!Object.ActiveInHierarchy || equipedItems.Find(slot => slot.Data is not null && slot.Data.dataId == dataId) is not { } slot
            || Totals.Attack < before.Attack || Totals.Hp < before.Hp)     // levels were taken back
        {
            return;
        }
        var cell = slot.Object;
        Tweens.Value(cell, 1.16f, 1, 0.25f, size => cell.LocalScale = new Vector3(size)).SetEase(Ease.OutBack).SetDelay(Delay).SetUnscaled();
        gains.Burst(cell.Position2, 100, Delay, count: 10);
        foreach (var (label, from, to) in new[] { (atkTxt, before.Attack, Totals.Attack), (hpTxt, before.Hp, Totals.Hp) })
        {
            if (to > from)
            {
                gains.Fly(ArtLibrary.Find("ui/shop/open-spark"), cell.Position2, label.Object.Position2, 1, Delay + Flight);
                GainShow.RunUp(label, from, to, Delay + Flight);
            }
        }
    }

    public void LoadAnimation(EquipmentData? weaponEquiped) => characterAnimator.Show(weaponEquiped?.equipmentId ?? 0, weaponEquiped?.currentRarity);

    /// <summary>The gun of the next battle.</summary>
    public void LoadCharacterData()
    {
        var guns = GameDataManager.weaponDatas?.weapons;
        Loadout.GunSelection = equipedItems[0].Data is { } worn ? guns?.Find(gun => gun.id == worn.equipmentId) : guns?.FirstOrDefault();
        Loadout.skill = GameDataManager.skill;
    }

    // ---- hints ----

    public bool IsMergeAble() => Login.equipmentDataResponse.equipmentDatas
        .GroupBy(item => (item.equipmentId, item.currentRarity))
        .Any(group => group.Key.currentRarity == Rarity.Excellent ? group.Count() >= 2 : group.Key.currentRarity <= Rarity.Better && group.Count() >= 3);

    public bool IsMergeGadget() => Login.equipmentDataResponse.gadgets
        .Where(gadget => gadget.current_rarity < Rarity.Excellent)
        .GroupBy(gadget => (gadget.itemID, gadget.current_rarity))
        .Any(group => group.Count() > 2);

    public EquipmentItem? GetEquipedItemByType(EquipmentType type) => equipedItems.Find(cell => cell.EquipmentType == type);

    /// <summary>Where an owned item lies, in a slot or in the grid.</summary>
    public EquipmentItem? CellOf(string? dataId) => dataId is null ? null : equipedItems.Concat(_equipmentItems).FirstOrDefault(cell => cell.Data?.dataId == dataId);

    public bool IsEquipedItem(EquipmentItem item) => equipedItems.Contains(item);

    /// <summary>What the tutorial points at.</summary>
    public Image? GetFirstEquipmentItem() => _equipmentItems.FirstOrDefault()?.button.Face;
}
