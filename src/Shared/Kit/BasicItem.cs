using System.Globalization;

namespace AshBastion.Game;

/// <summary>
/// The cell that shows a reward, a price or an owned item in every list of the game. <see cref="Kit.Item"/> makes one with
/// all its parts. A cell is reused: every drawing first resets the parts that it knows.
/// </summary>
public sealed class BasicItem : Component
{
    const int RandomWeapon = 2400019;

    /// <summary>What the boxes of a kind hold, from id 2400019 on.</summary>
    static readonly EquipmentType[] boxKinds =
    [
        EquipmentType.Weapon, EquipmentType.Armor, EquipmentType.Necklace, EquipmentType.Belt, EquipmentType.Gloves, EquipmentType.Shoes,
        EquipmentType.Random, EquipmentType.Random,
        EquipmentType.All, EquipmentType.All, EquipmentType.All, EquipmentType.All, EquipmentType.All, EquipmentType.All,
        EquipmentType.All, EquipmentType.All, EquipmentType.All, EquipmentType.All, EquipmentType.All, EquipmentType.All,
        EquipmentType.Weapon, EquipmentType.Armor, EquipmentType.Necklace, EquipmentType.Belt, EquipmentType.Gloves, EquipmentType.Shoes,
    ];

    public Button _button = null!;
    public Image bg = null!;
    public Image reward = null!;
    public Image equipmentType = null!;
    public Image bgEquipmentType = null!;
    public Image designBg = null!;
    public Image? matExcellentBg, matEpicBg;
    public Image? sLevel;
    public Image patronGold = null!;
    public Image? rarityBG;
    public Label valueTxt = null!;
    public Label levelTxt = null!;
    public Label? rarityText;
    public Label? indexText;
    public SceneObject? claimed, canClaim;
    public CanvasGroup canvasGroup = null!;
    public Vector2 sizeDeltaEquipment, sizeDeltaDesign, sizeDeltaResources;

    /// <summary>What a click on the cell runs.</summary>
    public Action? showInfoAction;

    public BaseRewardData? _data;
    public Color designColor = Color.White;

    /// <summary>Background of a task's reward that is not yet claimed.</summary>
    public Sprite? itemOff;

    public Image? BGTypeGG, iconTypeGG, bgSkillGG, iconSkillGG;

    public SceneObject? Claimed => claimed;
    public Image Reward => reward;

    static LoadResourcesController Icons => LoadResourcesController.Instance;

    public override void OnStarted() => _button.AddListener(() => showInfoAction?.Invoke());

    // ---- the full drawing ----

    public void SetData(BaseRewardData data, bool activeOnSetData = false, Action? callback = null, int index = 0, TaskStatus status = TaskStatus.None, bool isRandomTechPart = false)
    {
        Show(Object.Child("EqptRandom"), false);
        Show(Object.Child("TechPartRandom"), false);
        ShowStatus(index, status);
        _data = data;
        showInfoAction = callback;
        ResetMarks();
        ResetBadges();
        ResetIcon(data.isSupper || data.supperReward);
        switch (data.type)
        {
            case ResourceType.Equipment:
                DrawEquipment(data);
                DrawBoxOrChest(data);
                break;
            case ResourceType.Gadget:
                DrawGadget(data, isRandomTechPart);
                HideTypeIcon();
                break;
            case ResourceType.EventToken or ResourceType.EventTicket:
                DrawToken(data.type, GameDataManager.runningEvent ?? data.itemId);
                reward.Element.Size = sizeDeltaResources * 1.1f;
                break;
            default:
                DrawCommon(data);
                if (data.type == ResourceType.Key)
                {
                    reward.Element.Size = sizeDeltaResources * 1.02f;
                }
                break;
        }
        Finish(data.value, activeOnSetData);
    }

    public void SetData(BaseRewardData data, TaskStatus status)
    {
        Show(claimed, status == TaskStatus.Claimed);
        SetData(data, false, null, 0, status, false);
    }

    // ---- variants ----

    /// <summary>The result screens of a battle.</summary>
    public void SetData(ResourceData data, EquipmentType designType)
    {
        Show(designBg, false);
        reward.Color = Color.White;
        switch (data.type)
        {
            case ResourceType.Gold:
                DrawCurrency(ResourceType.Gold, Rarity.Better);
                break;
            case ResourceType.Gem:
                DrawCurrency(ResourceType.Gem, Rarity.Epic);
                break;
            case ResourceType.Design:
                DrawDesign(Icons.LoadIconDesign(designType));
                break;
            default:
                SetAmount(data.value);
                return;
        }
        HideTypeIcon();
        SetAmount(data.value);
    }

    /// <summary>An owned item, or the material that a merge leaves.</summary>
    public void SetData(EquipmentData data, bool activeOnSetData, bool isMaterial)
    {
        HideMaterialOption();
        int rarity = (int)data.currentRarity;
        bg.Sprite = Icons.LoadIconBackgroundEquipment(rarity);
        bgEquipmentType.Sprite = Icons.LoadIconBackgroundTypeEquipment(rarity);
        equipmentType.Sprite = Icons.LoadIconDesign(data.equipmentType);
        if (isMaterial)
        {
            reward.Sprite = data.currentRarity switch
            {
                >= Rarity.Excellent and <= Rarity.Excellent_2 => Icons.LoadIconMaterial_Excellent(data.equipmentType),
                >= Rarity.Epic and <= Rarity.Epic_3 => Icons.LoadIconMaterial_Epic(data.equipmentType),
                _ => reward.Sprite,
            };
        }
        else
        {
            reward.Sprite = Icons.LoadIconEquipment(data.equipmentId, rarity);
            levelTxt.Text = Texts.Say($"LV.{data.currentLevel}");
            Show(sLevel, data.isSupper);
            DrawRarityBadge(rarity);
        }
        if (activeOnSetData)
        {
            Object.SetActive(true);
            canvasGroup.Alpha = 1;
        }
    }

    /// <summary>Value packs.</summary>
    public void SetDataUI(BaseRewardData data, bool activeOnSetData = false, Action? callback = null)
    {
        showInfoAction = callback;
        DrawSimple(data, activeOnSetData, tintsMissing: false);
    }

    /// <summary>Rewards that come out of a chest.</summary>
    public void SetData(BaseRewardData data, bool activeOnSetData) => DrawSimple(data, activeOnSetData, tintsMissing: true);

    void DrawSimple(BaseRewardData data, bool activeOnSetData, bool tintsMissing)
    {
        _data = data;
        ResetMarks();
        ResetIcon(data.isSupper);
        switch (data.type)
        {
            case ResourceType.Equipment:
                DrawEquipment(data, tintsMissing);
                if (data.itemType == EquipmentType.All)
                {
                    DrawSmallKind(SimpleKind(data.itemId));
                }
                break;
            default:
                DrawCommon(data);
                break;
        }
        Finish(data.value, activeOnSetData);
    }

    /// <summary>Discount packs, log-in rewards, the rewards of a level-up.</summary>
    public void SetDataDailyDiscountItem(BaseRewardData data, bool activeOnSetData = false)
    {
        var box = Object.Child("EqptRandom");
        var techPart = Object.Child("TechPartRandom");
        Show(box, false);
        Show(techPart, false);
        _data = data;
        ResetMarks();
        ResetIcon(data.isSupper);
        switch (data.type)
        {
            case ResourceType.Equipment:
                DrawEquipment(data, tintsMissing: true);
                if (data.itemType == EquipmentType.All)
                {
                    DrawDiscountBox(data, box);
                }
                break;
            case ResourceType.Gadget:
                if (techPart is not null)
                {
                    techPart.SetActive(true);
                    FirstImage(techPart)?.SetNativeSize();
                }
                DrawSmallKind(data.itemType);
                break;
            case ResourceType.EventToken or ResourceType.EventTicket:
                DrawToken(data.type, GameDataManager.Instance.OrNone()?.currentEventId ?? 0);
                break;
            default:
                DrawCommon(data);
                break;
        }
        Finish(data.value, activeOnSetData);
    }

    void DrawDiscountBox(BaseRewardData data, SceneObject? box)
    {
        bg.Sprite = ArtLibrary.Find("Equipments/BackgroundRarity/7");
        int number = data.itemId - RandomWeapon;
        var kind = number switch
        {
            >= 0 and <= 5 => boxKinds[number],
            20 => EquipmentType.Weapon,
            21 => EquipmentType.Armor,
            _ => EquipmentType.All,
        };
        if (number is 0 or 6 or 7)
        {
            Show(box, true);
            Show(reward, false);
            bg.Sprite = Icons.LoadIconBackgroundEquipment((int)data.currentRarity);
            if (number == 0)
            {
                SetFirstSprite(box, ArtLibrary.Find("Equipments/DesignIcon/0"));
            }
            else
            {
                RaiseAmount();
            }
        }
        FirstImage(box)?.SetNativeSize();
        if (reward.Enabled)
        {
            DrawSmallKind(kind);
        }
        Show(bgEquipmentType, false);
    }

    /// <summary>What levelling an item down, or restoring it, gives back.</summary>
    public void SetDataRestoreEquipment(BaseRewardData data, EquipmentType type, bool activeOnSetData = false, Action? callback = null, int index = 0, TaskStatus status = TaskStatus.None)
    {
        ShowStatus(index, status);
        _data = data;
        showInfoAction = callback;
        data.itemType = type;
        ResetMarks();
        ResetIcon(data.isSupper);
        SetAmount(data.value);
        switch (data.type)
        {
            case ResourceType.Design:
                DrawDesign(Icons.LoadIconMergeItem(type.ToString()));
                HideTypeIcon();
                break;
            case ResourceType.Equipment:
                DrawEquipment(data, tintsMissing: true);
                if (type == EquipmentType.All)
                {
                    DrawSmallKind(SimpleKind(data.itemId));
                }
                break;
            case ResourceType.Material:
                reward.Color = Color.White;
                reward.Element.Size = sizeDeltaDesign;
                SetAmount(data.quantity);
                SetIconMaterial(ref reward, data);
                Show(designBg, true);
                bg.Sprite = Icons.LoadIconBackgroundEquipment((int)data.currentRarity);
                HideTypeIcon();
                break;
            default:
                DrawCommon(data);
                break;
        }
        if (activeOnSetData)
        {
            Object.SetActive(true);
        }
    }

    /// <summary>Shows another amount than the record's.</summary>
    public void SetDataFakeWithValue(BaseRewardData data, int value, bool activeOnSetData = false, Action? callback = null, int index = 0, TaskStatus status = TaskStatus.None)
    {
        var box = Object.Child("EqptRandom");
        Show(box, false);
        Show(Object.Child("TechPartRandom"), false);
        ShowStatus(index, status);
        _data = data;
        showInfoAction = callback;
        ResetMarks();
        ResetIcon(data.isSupper || data.supperReward);
        switch (data.type)
        {
            case ResourceType.Equipment:
                DrawEquipment(data, tintsMissing: true);
                if (data.itemType == EquipmentType.All)
                {
                    int number = data.itemId - RandomWeapon;
                    bg.Sprite = ArtLibrary.Find("Equipments/BackgroundRarity/7");
                    if (number is 6 or 7)
                    {
                        Show(box, true);
                        Show(reward, false);
                        bg.Sprite = Icons.LoadIconBackgroundEquipment((int)data.currentRarity);
                        RaiseAmount();
                    }
                    DrawSmallKind(SimpleKind(data.itemId));
                }
                break;
            case ResourceType.Gadget:
                bg.Sprite = Icons.LoadIconBackgroundTechPart((int)data.currentRarity);
                bg.SetNativeSize();
                reward.Sprite = Icons.LoadIconTechPart(data.itemId.ToString(CultureInfo.InvariantCulture), (int)data.currentRarity);
                HideTypeIcon();
                Show(valueTxt, false);
                break;
            case ResourceType.EventToken or ResourceType.EventTicket:
                DrawToken(data.type, GameDataManager.Instance.OrNone()?.currentEventId ?? 0);
                break;
            default:
                DrawCommon(data);
                break;
        }
        Finish(value, activeOnSetData);
    }

    /// <summary>The cell of the daily challenge, which has the child "TechPartReward".</summary>
    public void LoadDailyChallengeReward(BaseRewardData data)
    {
        _data = data;
        Show(designBg, false);
        Show(patronGold, false);
        Show(rarityBG, false);
        var techPart = Object.Child("TechPartReward");
        Show(techPart, false);
        ResetIcon(false);
        switch (data.type)
        {
            case ResourceType.Gold:
                DrawCurrency(ResourceType.Gold, Rarity.Better);
                HideTypeIcon();
                break;
            case ResourceType.Gem:
                DrawCurrency(ResourceType.Gem, Rarity.Excellent);
                HideTypeIcon();
                break;
            case ResourceType.PatrolGold:
                DrawCommon(data);
                break;
            case ResourceType.Gadget:
                foreach (var child in Object.Children)
                {
                    child.SetActive(false);
                }
                bg.Sprite = Icons.LoadIconBackgroundEquipment((int)data.currentRarity);
                Show(bg, true);
                Show(techPart, true);
                break;
        }
        Show(valueTxt, true);
        Finish(data.value, true);
    }

    // ---- steps ----

    void ShowStatus(int index, TaskStatus status)
    {
        if (indexText is not null)
        {
            indexText.Text = index.ToString(CultureInfo.InvariantCulture);
        }
        if (status is TaskStatus.None or TaskStatus.Inprogress or TaskStatus.Completed && itemOff is not null && bg is not null)
        {
            bg.Sprite = itemOff;
        }
        Show(canClaim, status == TaskStatus.Completed);
        Show(claimed, status == TaskStatus.Claimed);
    }

    void ResetMarks()
    {
        Show(designBg, false);
        Show(patronGold, false);
        Show(rarityBG, false);
        Show(valueTxt, true);
    }

    void ResetBadges()
    {
        Show(BGTypeGG, false);
        Show(iconTypeGG, false);
        Show(bgSkillGG, false);
        Show(iconSkillGG, false);
        HideMaterialOption();
    }

    void ResetIcon(bool isSuper)
    {
        Show(reward, true); // a box may have hidden it
        reward.Color = Color.White;
        reward.Object.LocalPosition = Vector3.Zero;
        reward.Object.LocalScale = Vector3.One;
        Show(sLevel, isSuper);
    }

    void HideTypeIcon()
    {
        Show(equipmentType, false);
        Show(bgEquipmentType, false);
    }

    /// <summary>The kinds that look the same in every variant. One that it does not know changes nothing.</summary>
    void DrawCommon(BaseRewardData data)
    {
        switch (data.type)
        {
            case ResourceType.Gold or ResourceType.Energy or ResourceType.EXP:
                DrawCurrency(data.type, Rarity.Better);
                break;
            case ResourceType.Gem or ResourceType.ReviveToken or ResourceType.TaskPoint:
                DrawCurrency(data.type, Rarity.Excellent);
                break;
            case ResourceType.PatrolGold:
                DrawCurrency(ResourceType.Gold, Rarity.Better);
                Show(patronGold, true);
                break;
            case ResourceType.Dna:
                DrawCurrency(data.type, Rarity.Epic);
                break;
            case ResourceType.Key:
                bg.Sprite = Icons.LoadIconBackgroundEquipment((int)data.currentRarity);
                reward.Sprite = Icons.LoadIconKey((int)data.currentRarity);
                break;
            case ResourceType.Design:
                DrawDesign(Icons.LoadIconDesign(AllAsRandom(data.itemType)));
                break;
            case ResourceType.Material:
                bg.Sprite = Icons.LoadIconBackgroundEquipment((int)data.currentRarity);
                SetIconMaterial(ref reward, data);
                reward.Element.Size = sizeDeltaDesign;
                break;
            default:
                return;
        }
        HideTypeIcon();
    }

    void DrawCurrency(ResourceType type, Rarity background)
    {
        bg.Sprite = Icons.LoadIconBackgroundEquipment((int)background);
        reward.Sprite = Icons.LoadIconCurrency(type);
        reward.Element.Size = sizeDeltaResources;
    }

    void DrawToken(ResourceType type, int eventId)
    {
        bg.Sprite = Icons.LoadIconBackgroundEquipment((int)Rarity.Excellent);
        reward.Sprite = type == ResourceType.EventTicket ? Icons.LoadLiveOpsTicketIcon(eventId) : Icons.LoadLiveOpsTokenIcon(eventId);
        HideTypeIcon();
    }

    void DrawDesign(Sprite? icon)
    {
        bg.Sprite = Icons.LoadIconBackgroundEquipment((int)Rarity.Normal);
        reward.Sprite = icon;
        reward.Color = designColor;
        reward.Element.Size = sizeDeltaDesign;
        Show(designBg, true);
    }

    void DrawEquipment(BaseRewardData data, bool tintsMissing = false)
    {
        int rarity = (int)data.currentRarity;
        bg.Sprite = Icons.LoadIconBackgroundEquipment(rarity);
        reward.Element.Size = sizeDeltaEquipment;
        reward.Sprite = Icons.LoadIconEquipment(data.itemId, rarity);
        if (reward.Sprite is null)
        {
            reward.Sprite = Icons.LoadIconDesign(data.itemType);
            if (tintsMissing)
            {
                reward.Color = designColor;
            }
        }
        equipmentType.Sprite = Icons.LoadIconDesign(data.itemType);
        bgEquipmentType.Sprite = Icons.LoadIconBackgroundTypeEquipment(rarity);
        Show(equipmentType, true);
        Show(bgEquipmentType, true);
        Show(valueTxt, false);
        DrawRarityBadge(rarity);
    }

    void DrawRarityBadge(int rarity)
    {
        if (rarityBG is null)
        {
            return;
        }
        var badge = Icons.LoadIconBackgroundLevelEquipment(rarity);
        if (badge is not null)
        {
            rarityBG.Sprite = badge;
            if (rarityText is not null)
            {
                rarityText.Text = Icons.LoadIconBackgroundLevelEquipmentText(rarity);
            }
        }
        Show(rarityBG, badge is not null);
    }

    void DrawBoxOrChest(BaseRewardData data)
    {
        if (data.itemType == EquipmentType.All)
        {
            bg.Sprite = Icons.LoadIconBackgroundEquipment((int)data.currentRarity);
            if (data.itemId != RandomWeapon)
            {
                var box = Object.Child("EqptRandom");
                Show(reward, false);
                Show(box, true);
                SetFirstSprite(box, Icons.LoadNewIconDesign(BoxKind(data.itemId)));
                RaiseAmount();
            }
            Show(bgEquipmentType, false);
        }
        else if (data.itemType == EquipmentType.Choice)
        {
            reward.Sprite = Icons.LoadChest("choice_equipment");
            Show(bgEquipmentType, false);
            Show(valueTxt, true);
        }
    }

    void DrawGadget(BaseRewardData data, bool isRandom)
    {
        int rarity = (int)data.currentRarity;
        if (isRandom)
        {
            bg.Sprite = Icons.LoadIconBackgroundEquipment(rarity);
            reward.Sprite = Icons.LoadRandomTechPart("random_techpart");
            reward.Element.Size = sizeDeltaResources * 1.1f;
        }
        else
        {
            bg.Sprite = Icons.LoadIconBackgroundTechPart(rarity);
            reward.Sprite = Icons.LoadIconTechPart(data.itemId.ToString(CultureInfo.InvariantCulture), rarity);
            var gadget = GameDataManager.gadgetsData?.Find(g => g.itemID == data.itemId && g.current_rarity == data.currentRarity);
            if (gadget is not null)
            {
                DrawGadgetBadges(gadget);
            }
            if (data.itemId == 2161003)
            {
                reward.Element.Size = sizeDeltaResources * 0.8f; // drawn larger than the others
            }
            Show(valueTxt, false);
            if (data.itemType != EquipmentType.Choice)
            {
                data.value = 1;
            }
        }
        if (data.itemType == EquipmentType.Choice)
        {
            bg.Sprite = Icons.LoadIconBackgroundEquipment(rarity);
            reward.Sprite = Icons.LoadChest("choice_techpart");
            reward.Element.Size = sizeDeltaResources * 1.1f;
            Show(valueTxt, true);
        }
        bg.SetNativeSize();
    }

    void DrawGadgetBadges(Gadget gadget)
    {
        Show(BGTypeGG, true);
        Show(iconTypeGG, true);
        Show(bgSkillGG, true);
        Show(iconSkillGG, true);
        if (BGTypeGG is not null)
        {
            BGTypeGG.Sprite = ArtLibrary.Find($"Equipments/BackgroundTypeRarity/{(int)gadget.current_rarity}");
        }
        if (iconTypeGG is not null)
        {
            iconTypeGG.Sprite = ArtLibrary.Find($"Equipments/IconTypeTechPart/{gadget.itemType + 2}");
        }
        if (iconSkillGG is not null && gadget.itemRelateSkill is { Count: > 0 } skills)
        {
            iconSkillGG.Sprite = ArtLibrary.Find($"{(gadget.current_rarity < Rarity.Excellent ? "IconGray" : "Icon")}/icon_skill_{skills[0]}");
        }
    }

    void DrawSmallKind(EquipmentType kind)
    {
        reward.Object.LocalPosition = new Vector3(0, -25, 0);
        reward.Object.LocalScale = new Vector3(0.6f, 0.6f, 1);
        reward.Sprite = Icons.LoadIconDesign(kind);
        Show(bgEquipmentType, false);
    }

    void RaiseAmount()
    {
        Show(valueTxt, true);
        valueTxt.Object.MoveToLastSibling();
    }

    void SetAmount(double value) => valueTxt.Text = "x" + UtilityGame.ConvertKMT(value);

    void Finish(int value, bool activeOnSetData)
    {
        SetAmount(value);
        if (activeOnSetData)
        {
            Object.SetActive(true);
        }
    }

    static EquipmentType BoxKind(int itemId)
    {
        int number = itemId - RandomWeapon;
        return number >= 0 && number < boxKinds.Length ? boxKinds[number] : EquipmentType.All;
    }

    static EquipmentType SimpleKind(int itemId) => itemId - RandomWeapon is >= 0 and <= 5 and var number ? (EquipmentType)number : EquipmentType.All;

    static EquipmentType AllAsRandom(EquipmentType type) => type == EquipmentType.All ? EquipmentType.Random : type;

    static Image? FirstImage(SceneObject? marker) => marker is { Children.Count: > 0 } ? marker.Children[0].Get<Image>() : null;

    static void SetFirstSprite(SceneObject? marker, Sprite? sprite)
    {
        if (FirstImage(marker) is { } image)
        {
            image.Sprite = sprite;
        }
    }

    static void Show(SceneObject? part, bool shown) => part.OrNone()?.SetActive(shown);

    static void Show(Component? part, bool shown) => part.OrNone()?.Object.SetActive(shown);

    // ---- the rest ----

    public void SetIconMaterial(ref Image icon, BaseRewardData data)
    {
        var type = AllAsRandom(data.itemType);
        bool isExcellent = data.currentRarity < Rarity.Epic;
        icon.Sprite = isExcellent ? Icons.LoadIconMaterial_Excellent(type) : Icons.LoadIconMaterial_Epic(type);
        Show(matExcellentBg, isExcellent);
        Show(matEpicBg, !isExcellent);
    }

    public void HideMaterialOption()
    {
        Show(matEpicBg, false);
        Show(matExcellentBg, false);
    }

    /// <summary>A click shows the lobby's tooltip at a thing's place.</summary>
    public void ActiveShowInforReward(BaseRewardData reward, SceneObject transform)
    {
        showInfoAction = () => SceneScreens.Now?.ShowInfo(reward, transform.Position);
    }

    public void ActiveShowInforReward(BaseRewardData reward) => ActiveShowInforReward(reward, Object);

    public void BasicItem_AddListener(Action callBack) => showInfoAction = callBack;

    public void ShowWithTweenScale()
    {
        Object.SetActive(true);
        Object.LocalScale = new Vector3(1.5f);
        Tweens.Scale(Object, 1, 0.1f).SetUnscaled();
    }

    public void Claim()
    {
        Show(claimed, true);
        Show(canClaim, false);
    }

    /// <summary>The lobby knows where each kind flies to.</summary>
    public void SetClaimEffect(Vector3 targetPosition)
    {
        if (_data is not null)
        {
            SceneScreens.Now?.FlyToCounter(_data);
        }
    }
}
