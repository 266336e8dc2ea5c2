/*
 * Turns a reward record into background, picture, badges and amount of one cell. The setters for
 * rewards differ mainly in the Look they hand to Draw, which stores the record and the click
 * action, resets the parts, branches on the resource type and writes the amount last. The drawing
 * steps rely on that reset, because they change only what differs from it. An owned item is drawn
 * on a path of its own without Draw, so the stored record and click stay as they were there.
 */
using System.Globalization;

namespace AshBastion.Game;

/// <summary>
/// The cell that shows a reward, a price or an owned item in every list of the game. <see cref="Kit.Item"/> makes one with
/// all its parts. A cell is reused: every drawing first resets the parts that it knows.
/// </summary>
public sealed class BasicItem : Component
{
    /// <summary>
    /// First id of boxKinds: an id minus this number is the index into that table.
    /// </summary>
    const int RandomWeapon = 2400019;
    const int LargePart = 2161003;      // its picture is larger than the others

    /// <summary>
    /// Children found by name, not by field. Reset hides them, and DrawBox and DrawGadget show the
    /// one they need; a new marker child must be added here or it stays visible when the cell is
    /// reused.
    /// </summary>
    static readonly string[] markers = ["EqptRandom", "TechPartRandom", "TechPartReward"];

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
    /// <summary>
    /// Parts declared nullable may be missing from a cell; go through Show or check for null before
    /// touching them.
    /// </summary>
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
    /// <summary>
    /// Base sizes of the picture by kind of content. Some cases scale them, as event tokens do with
    /// 1.1, so a change here moves those too.
    /// </summary>
    public Vector2 sizeDeltaEquipment, sizeDeltaDesign, sizeDeltaResources;

    /// <summary>What a click on the cell runs.</summary>
    public Action? showInfoAction;

    /// <summary>
    /// The record of the last Draw, kept for SetClaimEffect. It is null until then, and drawing an
    /// owned item does not set it.
    /// </summary>
    public BaseRewardData? _data;
    /// <summary>
    /// Tint for design pictures and for the sign that stands in for an item without a picture;
    /// Reset puts the picture back to white.
    /// </summary>
    public Color designColor = Color.White;

    /// <summary>Background of a task's reward that is not yet claimed.</summary>
    public Sprite? itemOff;

    public Image? BGTypeGG, iconTypeGG, bgSkillGG, iconSkillGG;

    static LoadResourcesController Icons => LoadResourcesController.Instance;

    /// <summary>
    /// The listener reads showInfoAction at the moment of the click, so the action can be replaced
    /// at any time without registering again, and null makes the click do nothing.
    /// </summary>
    public override void OnStarted() => _button.AddListener(() => showInfoAction?.Invoke());

    // ---- the lists, and what they show in their own way ----

    /// <param name="Boxes">How a box shows what it may hold.</param>
    /// <param name="IsRefund">Designs and materials that come back lie on a plate of their own.</param>
    readonly record struct Look(Boxes Boxes, Parts Parts, Rarity Gems = Rarity.Excellent, bool IsRefund = false);

    /// <summary>A sign in place of the icon, a small sign, or the one that goes with the box.</summary>
    enum Boxes { Sign, Small, Either }

    /// <summary>A tech part with its badges or without, a mark for an unknown one, or the daily challenge's own drawing.</summary>
    enum Parts { Badges, Plain, Mark, Challenge }

    /// <summary>
    /// Each list's choices in one place. For box id 2400021 (index 2, a necklace), Sign shows the
    /// "EqptRandom" child, while Small and Either show a shrunken necklace sign; Either also
    /// changes the background. For index 0, 6 or 7, Either uses the child instead.
    /// </summary>
    static readonly Look
        list = new(Boxes.Sign, Parts.Badges),
        pack = new(Boxes.Small, Parts.Badges),
        discount = new(Boxes.Either, Parts.Mark),
        pass = new(Boxes.Either, Parts.Plain),
        refund = new(Boxes.Small, Parts.Badges, IsRefund: true),
        challenge = new(Boxes.Small, Parts.Challenge),
        result = new(Boxes.Small, Parts.Badges, Gems: Rarity.Epic);

    /// <summary>
    /// With just a record and a bool, C# picks the chest overload, which needs no optional
    /// arguments; this one runs for a record alone or when further arguments are given. A missing
    /// callback clears the former click action, and the default status hides both claim marks.
    /// </summary>
    public void SetData(BaseRewardData data, bool activeOnSetData = false, Action? callback = null, int index = 0, TaskStatus status = TaskStatus.None, bool isRandomTechPart = false) =>
        Draw(data, list, activeOnSetData, callback, (index, status), isRandomTechPart);

    /// <summary>
    /// Passes null as the click, so an action set earlier is lost; set one after this call.
    /// </summary>
    public void SetData(BaseRewardData data, TaskStatus status) => Draw(data, list, false, null, (0, status));

    /// <summary>The result screens of a battle.</summary>
    public void SetData(ResourceData data, EquipmentType designType) =>
        Draw(new BaseRewardData { type = data.type, value = (int)data.value, itemType = designType }, result, false, showInfoAction);

    /// <summary>Value packs.</summary>
    public void SetDataUI(BaseRewardData data, bool activeOnSetData = false, Action? callback = null) => Draw(data, pack, activeOnSetData, callback);

    /// <summary>Rewards that come out of a chest.</summary>
    public void SetData(BaseRewardData data, bool activeOnSetData) => Draw(data, pack, activeOnSetData, showInfoAction);

    /// <summary>Discount packs, log-in rewards, the rewards of a level-up.</summary>
    public void SetDataDailyDiscountItem(BaseRewardData data, bool activeOnSetData = false) => Draw(data, discount, activeOnSetData, showInfoAction);

    /// <summary>What levelling an item down, or restoring it, gives back.</summary>
    public void SetDataRestoreEquipment(BaseRewardData data, EquipmentType type, bool activeOnSetData = false, Action? callback = null, int index = 0, TaskStatus status = TaskStatus.None)
    {
        // Must come before Draw, which takes the kind for the icons from the record alone.
        data.itemType = type;
        Draw(data, refund, activeOnSetData, callback, (index, status));
    }

    /// <summary>Shows another amount than the record's.</summary>
    public void SetDataFakeWithValue(BaseRewardData data, int value, bool activeOnSetData = false, Action? callback = null, int index = 0, TaskStatus status = TaskStatus.None)
    {
        Draw(data, pass, activeOnSetData, callback, (index, status));
        // Draw has just written the record's own amount, so this has to come after it to win.
        SetAmount(value);
    }

    /// <summary>The cell of the daily challenge, which has the child "TechPartReward".</summary>
    public void LoadDailyChallengeReward(BaseRewardData data) => Draw(data, challenge, true, showInfoAction);

    /// <summary>An owned item, or the material that a merge leaves.</summary>
    public void SetData(EquipmentData data, bool activeOnSetData, bool isMaterial)
    {
        // Only the material backgrounds are reset on this path. The picture's tint, place and
        // scale, the markers and the click action stay as the last drawing left them.
        HideMaterialOption();
        int rarity = (int)data.currentRarity;
        bg.Sprite = Icons.LoadIconBackgroundEquipment(rarity);
        bgEquipmentType.Sprite = Icons.LoadIconBackgroundTypeEquipment(rarity);
        equipmentType.Sprite = Icons.LoadIconDesign(data.equipmentType);
        if (isMaterial)
        {
            // Only the Excellent and Epic ranges have a material picture here; with another rarity
            // the cell keeps the picture it had. Level, super sign and badge are not touched for a
            // material.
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
            // Unlike Draw, this also makes the cell opaque again, in case its group was faded out.
            canvasGroup.Alpha = 1;
        }
    }

    // ---- the drawing ----

    /// <param name="place">In a list of tasks: the cell's number, and whether its task is done.</param>
    void Draw(BaseRewardData data, Look look, bool activates, Action? click, (int Index, TaskStatus Status)? place = null, bool isRandomPart = false)
    {
        // Order matters below: Reset must precede the drawing by type, or it would hide what that
        // has shown, and the amount comes last because a gadget may change the value.
        _data = data;
        showInfoAction = click;
        // Without a place the claim marks are left alone, so they keep the state of an earlier
        // drawing.
        if (place is { } at)
        {
            ShowStatus(at.Index, at.Status);
        }
        // Either flag is enough for the super sign.
        Reset(data.isSupper || data.supperReward);
        switch (data.type)
        {
            case ResourceType.Equipment:
                // Draws every equipment record as a plain item first; the two cases below then
                // replace the parts that a box or a choice shows differently.
                DrawEquipment(data);
                if (data.itemType == EquipmentType.All)
                {
                    DrawBox(data, look.Boxes);
                }
                else if (data.itemType == EquipmentType.Choice)
                {
                    // Replaces the sign from DrawEquipment with a chest, and brings back the
                    // amount which that step has hidden.
                    reward.Sprite = Icons.LoadChest("choice_equipment");
                    Show(bgEquipmentType, false);
                    Show(valueTxt, true);
                }
                break;
            case ResourceType.Gadget:
                HideTypeIcon();
                DrawGadget(data, look.Parts, isRandomPart);
                break;
            default:
                HideTypeIcon();
                DrawResource(data, look);
                break;
        }
        // Material that comes back is counted in quantity: with value 1 and quantity 12, a refund
        // shows the amount for 12 and other lists show it for 1. The text is written even where
        // the label is hidden.
        SetAmount(look.IsRefund && data.type == ResourceType.Material ? data.quantity : data.value);
        // False does not hide the cell; it leaves it active or inactive as it was.
        if (activates)
        {
            Object.SetActive(true);
        }
    }

    // ---- steps ----

    void ShowStatus(int index, TaskStatus status)
    {
        if (indexText is not null)
        {
            indexText.Text = index.ToString(CultureInfo.InvariantCulture);
        }
        // The "or" joins patterns, so both null checks apply to all three states. A claimed task
        // is the one left out.
        if (status is TaskStatus.None or TaskStatus.Inprogress or TaskStatus.Completed && itemOff is not null && bg is not null)
        {
            bg.Sprite = itemOff;
        }
        Show(canClaim, status == TaskStatus.Completed);
        Show(claimed, status == TaskStatus.Claimed);
    }

    /// <summary>
    /// Undoes what single drawings do to a reused cell: the tint, the offset and shrinking from
    /// DrawSmallKind, and the picture hidden for a box sign. A step that changes another part needs
    /// its counterpart here. The type icon is missing on purpose, as Draw settles it in each
    /// branch.
    /// </summary>
    void Reset(bool isSuper)
    {
        foreach (var part in new Component?[] { designBg, patronGold, rarityBG, BGTypeGG, iconTypeGG, bgSkillGG, iconSkillGG, matEpicBg, matExcellentBg })
        {
            Show(part, false);
        }
        foreach (string marker in markers)
        {
            Show(Object.Child(marker), false);
        }
        Show(valueTxt, true);
        Show(reward, true);
        Show(sLevel, isSuper);
        reward.Color = Color.White;
        reward.Object.LocalPosition = Vector3.Zero;
        reward.Object.LocalScale = Vector3.One;
    }

    /// <summary>
    /// Needed for all but equipment, since a cell that showed an item before would keep its type
    /// icon.
    /// </summary>
    void HideTypeIcon()
    {
        Show(equipmentType, false);
        Show(bgEquipmentType, false);
    }

    /// <summary>A kind that it does not know changes nothing.</summary>
    void DrawResource(BaseRewardData data, Look look)
    {
        switch (data.type)
        {
            case ResourceType.Gold or ResourceType.Energy or ResourceType.EXP:
                DrawCurrency(data.type, Rarity.Better);
                break;
            case ResourceType.PatrolGold:
                DrawCurrency(ResourceType.Gold, Rarity.Better);
                Show(patronGold, true);
                break;
            case ResourceType.Gem:
                // The background follows the list: Epic on the result screens, Excellent
                // elsewhere.
                DrawCurrency(data.type, look.Gems);
                break;
            case ResourceType.ReviveToken or ResourceType.TaskPoint:
                DrawCurrency(data.type, Rarity.Excellent);
                break;
            case ResourceType.Dna:
                DrawCurrency(data.type, Rarity.Epic);
                break;
            case ResourceType.EventToken:
                Draw(Rarity.Excellent, Icons.LoadLiveOpsTokenIcon(EventOf(data)), sizeDeltaResources * 1.1f);
                break;
            case ResourceType.EventTicket:
                Draw(Rarity.Excellent, Icons.LoadLiveOpsTicketIcon(EventOf(data)), sizeDeltaResources * 1.1f);
                break;
            case ResourceType.Key:
                Draw(data.currentRarity, Icons.LoadIconKey((int)data.currentRarity), sizeDeltaResources * 1.02f);
                break;
            case ResourceType.Design:
                // A refund takes the merge picture by the kind's name and other lists take the
                // design sign, where "All" is shown as "Random". The background is Normal whatever
                // rarity the record has.
                Draw(Rarity.Normal, look.IsRefund ? Icons.LoadIconMergeItem(data.itemType.ToString()) : Icons.LoadIconDesign(AllAsRandom(data.itemType)), sizeDeltaDesign);
                reward.Color = designColor;
                Show(designBg, true);
                break;
            case ResourceType.Material:
                // Sets background and size only; the null picture is filled by the next call,
                // which also shows the background that suits the rarity.
                Draw(data.currentRarity, null, sizeDeltaDesign);
                SetIconMaterial(ref reward, data);
                Show(designBg, look.IsRefund);
                break;
        }
    }

    void DrawCurrency(ResourceType type, Rarity background) => Draw(background, Icons.LoadIconCurrency(type), sizeDeltaResources);

    void Draw(Rarity background, Sprite? icon, Vector2 size)
    {
        bg.Sprite = Icons.LoadIconBackgroundEquipment((int)background);
        reward.Sprite = icon;
        reward.Element.Size = size;
    }

    /// <summary>
    /// A running event wins over the event named in the record, so tokens and tickets take the
    /// current event's picture; the record's id counts only when none is running.
    /// </summary>
    static int EventOf(BaseRewardData data) => GameDataManager.runningEvent ?? data.itemId;

    void DrawEquipment(BaseRewardData data)
    {
        int rarity = (int)data.currentRarity;
        // A box of any, a random or a chosen item has no picture of its own.
        bool isBox = data.itemType >= EquipmentType.All || data.itemId == 0;
        Draw(data.currentRarity, isBox ? null : Icons.LoadIconEquipment(data.itemId, rarity), sizeDeltaEquipment);
        // Also catches a known item whose picture was not found: it gets the sign of its kind
        // instead of an empty cell.
        if (reward.Sprite is null)
        {
            // The record of a box may not tell what comes out of it, but its id does.
            reward.Sprite = Icons.LoadIconDesign(data.itemType == EquipmentType.All ? KindOfBox(data.itemId) : data.itemType);
            reward.Color = designColor;
        }
        equipmentType.Sprite = Icons.LoadIconDesign(data.itemType);
        bgEquipmentType.Sprite = Icons.LoadIconBackgroundTypeEquipment(rarity);
        Show(equipmentType, true);
        Show(bgEquipmentType, true);
        // A single item has no amount. Boxes drawn with the "EqptRandom" sign and choice chests
        // show the label again afterwards.
        Show(valueTxt, false);
        DrawRarityBadge(rarity);
    }

    /// <summary>
    /// A rarity without a badge picture hides the badge. The text is changed only together with a
    /// picture, so the two cannot disagree.
    /// </summary>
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

    /// <summary>
    /// The pattern names the difference, so it is computed once and checked at both ends. Id
    /// 2400021 gives 2, a necklace; 2400040 gives 21, armor; ids below the first or past the
    /// table's 26 entries give All.
    /// </summary>
    static EquipmentType KindOfBox(int id) => id - RandomWeapon is >= 0 and var number && number < boxKinds.Length ? boxKinds[number] : EquipmentType.All;

    /// <summary>An item that is not known yet: a sign tells of what kind it will be.</summary>
    void DrawBox(BaseRewardData data, Boxes look)
    {
        // Runs after DrawEquipment and relies on it for the background, the sign and the hidden
        // amount.
        Show(bgEquipmentType, false);
        int number = data.itemId - RandomWeapon;
        var kind = KindOfBox(data.itemId);
        // The first box keeps the large tinted weapon sign that DrawEquipment has drawn, without
        // an amount.
        if (look == Boxes.Sign && number == 0)
        {
            return;
        }
        // Indices 6 and 7 are the entries of boxKinds that hold Random. In an Either list they and
        // index 0 use the sign child; the others fall through to the small sign.
        if (look == Boxes.Sign || (look == Boxes.Either && number is 0 or 6 or 7))
        {
            var box = Object.Child("EqptRandom");
            Show(reward, false);
            Show(box, true);
            // A cell without this child, or whose first child has no image, is left without a
            // sign, but still shows its amount.
            if (box?.Children.FirstOrDefault()?.Get<Image>() is { } sign)
            {
                sign.Sprite = Icons.LoadNewIconDesign(kind);
            }
            // DrawEquipment has hidden the label; here the number of boxes matters.
            Show(valueTxt, true);
            valueTxt.Object.MoveToLastSibling();
            return;
        }
        if (look == Boxes.Either)
        {
            bg.Sprite = ArtLibrary.Find("Equipments/BackgroundRarity/7");
        }
        DrawSmallKind(kind);
    }

    void DrawGadget(BaseRewardData data, Parts look, bool isRandom)
    {
        int rarity = (int)data.currentRarity;
        // Returns before the background is set, so the cell keeps the one it had. The kind is
        // shown by the small sign, and the amount stays visible from Reset.
        if (look == Parts.Mark)
        {
            Show(Object.Child("TechPartRandom"), true);
            DrawSmallKind(data.itemType);
            return;
        }
        if (look == Parts.Challenge)
        {
            // Everything goes off first, so that only the background, the challenge's own child
            // and the amount remain, whatever other children the cell has.
            foreach (var child in Object.Children)
            {
                child.SetActive(false);
            }
            bg.Sprite = Icons.LoadIconBackgroundEquipment(rarity);
            Show(bg, true);
            Show(Object.Child("TechPartReward"), true);
            Show(valueTxt, true);
            return;
        }
        // An unknown part keeps its amount visible, as Reset left it; a known one hides it further
        // down.
        if (isRandom || data.itemType == EquipmentType.Choice)
        {
            Draw(data.currentRarity, data.itemType == EquipmentType.Choice ? Icons.LoadChest("choice_techpart") : Icons.LoadRandomTechPart("random_techpart"), sizeDeltaResources * 1.1f);
            return;
        }
        bg.Sprite = Icons.LoadIconBackgroundTechPart(rarity);
        reward.Sprite = Icons.LoadIconTechPart(data.itemId.ToString(CultureInfo.InvariantCulture), rarity);
        reward.Element.Size = sizeDeltaResources * (data.itemId == LargePart ? 0.8f : 1);
        Show(valueTxt, false);
        if (look == Parts.Badges)
        {
            // Comes before Draw writes the amount, so the hidden label gets 1 and not the record's
            // former value.
            data.value = 1;
            // The id alone is not enough, as the rarity must match too. If the list is not loaded
            // or has no such part, the badges stay hidden from Reset.
            if (GameDataManager.gadgetsData?.Find(g => g.itemID == data.itemId && g.current_rarity == data.currentRarity) is { } gadget)
            {
                DrawGadgetBadges(gadget);
            }
        }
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
            // The picture's number is the gadget's type plus two.
            iconTypeGG.Sprite = ArtLibrary.Find($"Equipments/IconTypeTechPart/{gadget.itemType + 2}");
        }
        if (iconSkillGG is not null && gadget.itemRelateSkill is { Count: > 0 } skills)
        {
            // Only the first related skill is shown, from the gray folder below Excellent and from
            // the normal one from Excellent on.
            iconSkillGG.Sprite = ArtLibrary.Find($"{(gadget.current_rarity < Rarity.Excellent ? "IconGray" : "Icon")}/icon_skill_{skills[0]}");
        }
    }

    void DrawSmallKind(EquipmentType kind)
    {
        // Moves the sign 25 units down and shrinks it to 0.6 of its size; the next Reset undoes
        // both.
        reward.Object.LocalPosition = new Vector3(0, -25, 0);
        reward.Object.LocalScale = new Vector3(0.6f, 0.6f, 1);
        reward.Sprite = Icons.LoadIconDesign(kind);
        Show(bgEquipmentType, false);
    }

    void SetAmount(double value) => valueTxt.Text = "x" + UtilityGame.ConvertKMT(value);

    static EquipmentType AllAsRandom(EquipmentType type) => type == EquipmentType.All ? EquipmentType.Random : type;

    /// <summary>
    /// Callers pass optional parts and children looked up by name without a check, and count on
    /// this to skip the missing ones.
    /// </summary>
    static void Show(SceneObject? part, bool shown) => part.OrNone()?.SetActive(shown);

    static void Show(Component? part, bool shown) => part.OrNone()?.Object.SetActive(shown);

    // ---- the rest ----

    public void SetIconMaterial(ref Image icon, BaseRewardData data)
    {
        // Every rarity below Epic counts as Excellent here, so there is always a picture to load,
        // unlike the owned-item path, which keeps the old one outside its ranges. Exactly one of
        // the two backgrounds is shown, and it is this cell's own, even when the icon passed in
        // belongs elsewhere.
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
        // Position and screen are read at the click, not now, so the tooltip follows a cell that
        // has scrolled or moved. Call this after the drawing, since several setters replace the
        // click action.
        showInfoAction = () => SceneScreens.Now?.ShowInfo(reward, transform.Position);
    }

    public void ActiveShowInforReward(BaseRewardData reward) => ActiveShowInforReward(reward, Object);

    public void BasicItem_AddListener(Action callBack) => showInfoAction = callBack;

    public void ShowWithTweenScale()
    {
        Object.SetActive(true);
        // Starts at one and a half times the size and shrinks to 1 within 0.1 s, in unscaled time.
        // It ends at 1 whatever scale the cell had before.
        Object.LocalScale = new Vector3(1.5f);
        Tweens.Scale(Object, 1, 0.1f).SetUnscaled();
    }

    /// <summary>The lobby knows where each kind flies to.</summary>
    public void SetClaimEffect(Vector3 targetPosition)
    {
        // Before the first Draw there is no record, and nothing flies.
        if (_data is not null)
        {
            SceneScreens.Now?.FlyToCounter(_data);
        }
    }
}
