using System.Globalization;

namespace AshBastion.Game;

/// <summary>An owned item, in a slot or in the grid. <see cref="Make"/> builds one with all its parts.</summary>
public sealed class EquipmentItem : Component
{
    public CanvasGroup canvasGroup = null!;
    public Button button = null!;
    public Image icon = null!, iconType = null!, bgType = null!, rarityIcon = null!;

    /// <summary>The marks: super, can be levelled up, better than what is worn.</summary>
    public Image sLevel = null!, levelUp = null!, clothes = null!;

    public Label levelTxt = null!, rarityText = null!;

    /// <summary>One of the six slots of the gunner.</summary>
    public bool isEquipedItem;

    /// <summary>A slot knows its kind before anything is worn in it.</summary>
    public EquipmentType _equipmentType;

    /// <summary>What a click does on screens of their own; without it the item's card opens.</summary>
    public Action? clicked;

    /// <summary>None while the cell is empty.</summary>
    public EquipmentData? Data { get; set; }

    public EquipmentType EquipmentType => _equipmentType;

    static LoadResourcesController Icons => LoadResourcesController.Instance;

    static TitleScreenController? Lobby => TitleScreenController.instance.OrNone();

    public override void OnStarted() => button.AddListener(OnShowPopup);

    public void OnShowPopup()
    {
        if (clicked is not null)
        {
            clicked();
        }
        else if (Data is not null)
        {
            Lobby?.equipmentLevelUpPopup.OrNone()?.SetData(this, show: true, checkLevelUp: false);
        }
    }

    public void SetData(EquipmentData data)
    {
        Draw(data, data.currentRarity, data.currentLevel);
        if (isEquipedItem)
        {
            levelUp.Hidden(!CanLevelUp(data));
        }
    }

    /// <summary>The item as a downgrade would leave it.</summary>
    public void SetDataDowngrade(EquipmentData data, Rarity newRarity, int newLevel) => Draw(data, newRarity, newLevel);

    /// <summary>Nothing lies here, and nothing can be asked of it.</summary>
    public void Clear()
    {
        Data = null;
        Object.SetActive(false);
    }

    void Draw(EquipmentData data, Rarity rarity, int level)
    {
        Data = data;
        _equipmentType = data.equipmentType;
        icon.Sprite = Icons.LoadIconEquipment(data.equipmentId, (int)data.currentRarity);
        levelTxt.Text = Texts.Say($"LV.{level}");
        button.Face!.Sprite = Icons.LoadIconBackgroundEquipment((int)rarity);
        bgType.Sprite = Icons.LoadIconBackgroundTypeEquipment((int)rarity);
        iconType.Sprite = Icons.LoadIconDesign(data.equipmentType);
        sLevel.Hidden(!data.isSupper);
        var rank = Icons.LoadIconBackgroundLevelEquipment((int)rarity);
        rarityIcon.Hidden(rank is null);
        if (rank is not null)
        {
            rarityIcon.Sprite = rank;
            rarityText.Text = Icons.LoadIconBackgroundLevelEquipmentText((int)rarity);
        }
        clothes.Hidden(Lobby?.equipmentPanel.OrNone() is not { } screen || isEquipedItem
            || screen.GetEquipedItemByType(data.equipmentType)?.Data is { } worn && worn.currentRarity >= rarity);
        Object.SetActive(true);
        canvasGroup.Alpha = 1;
    }

    public static bool CanLevelUp(EquipmentData data) =>
        data.currentLevel != data.maxLevel && data.levelUpPrice is { Count: > 0 } prices
        && prices.TrueForAll(price => GameDataManager.Instance!.GetResourceValueByType(price.type, data.equipmentType) >= price.value);

    // ---- layout ----

    public const float CellSize = 184;

    public static EquipmentItem Make(EngineObject parent, float x = 0, float y = 0)
    {
        var root = parent.Group(x, y, CellSize, CellSize, "Equipment");
        var o = root.Object;
        var item = new EquipmentItem { canvasGroup = o.Add<CanvasGroup>() };
        var face = root.Image("Equipments/BackgroundRarity/1", CellSize / 2, CellSize / 2, CellSize, CellSize).Named("Background");
        item.button = o.Add(new Button { Face = face, PressMove = 4 });
        item.icon = Part(null, 92, 80, 122, 122, "Icon");
        item.icon.KeepsProportions = true;
        item.bgType = Part("Equipments/BackgroundTypeRarity/1", 23, 23, 52, 52, "Type");
        item.iconType = item.bgType.Image(null, 26, 25, 36, 36);
        item.iconType.KeepsProportions = true;
        item.rarityIcon = Part("Equipments/BackgroundLevelRarity/4", 150, 26, 64, 48, "Rank");
        item.rarityText = item.rarityIcon.Title("", 32, 22, 56, 27);
        item.sLevel = Part("ui/gear/super", 24, 130, 56, 56, "Super");
        item.sLevel.Title("S", 28, 26, 40, 26);
        item.levelUp = Part("ui/common/upgrade", 156, 118, 60, 60, "LevelUp").Hidden();
        item.clothes = Part("ui/common/upgrade", 156, 118, 60, 60, "Better").Hidden();
        item.levelTxt = root.Title("", CellSize / 2, 157, 150, 30).Named("Level");
        return o.Add(item);

        Image Part(string? sprite, float px, float py, float w, float h, string name) => root.Image(sprite, px, py, w, h).Named(name);
    }
}

/// <summary>Scrolls that level up the items of one kind.</summary>
public sealed class DesignItem : Component
{
    public Button _button = null!;
    public Image icon = null!;
    public Label quantity = null!;
    public DesignData? _data;

    public void SetData(DesignData data)
    {
        _data = data;
        quantity.Text = "x" + data.quantity.ToString(CultureInfo.InvariantCulture);
        icon.Sprite = LoadResourcesController.Instance.LoadIconDesign(data.type);
    }

    public static DesignItem Make(EngineObject parent)
    {
        var root = parent.Group(0, 0, EquipmentItem.CellSize, EquipmentItem.CellSize, "Design");
        var item = new DesignItem { _button = root.Object.Add(new Button { Face = root.Image("Equipments/BackgroundRarity/1", 92, 92, 184, 184), PressMove = 4 }) };
        root.Image("Equipments/DesignIcon/bg", 92, 78, 124, 124);
        item.icon = root.Image(null, 92, 78, 72, 72);
        item.icon.KeepsProportions = true;
        item.quantity = root.Title("", 92, 157, 150, 30);
        item._button.AddListener(() => SceneScreens.Now?.ShowInfo(new BaseRewardData { name = NameOf(item._data!.type), description = "Levels up gear of this slot." }, root.Object.Position));
        return root.Object.Add(item);
    }

    /// <summary>As the server names it in rewards.</summary>
    static string NameOf(EquipmentType type) => type switch { EquipmentType.Gloves => "Glove Design", EquipmentType.Shoes => "Shoe Design", _ => $"{type} Design" };
}

/// <summary>What replaces an item in a merge.</summary>
public sealed class MaterialItem : Component
{
    public Button _button = null!;
    public Image icon = null!, frame = null!, bg = null!;
    public Label quantity = null!;
    public MaterialData? _data;

    public void SetData(MaterialData data)
    {
        _data = data;
        quantity.Text = "x" + data.quantity.ToString(CultureInfo.InvariantCulture);
        var icons = LoadResourcesController.Instance;
        switch (data.rarity)
        {
            case >= Rarity.Excellent and <= Rarity.Excellent_2:
                icon.Sprite = icons.LoadIconMaterial_Excellent(data.type);
                bg.Sprite = icons.LoadIconMaterial_Background_Excellent();
                frame.Sprite = icons.LoadIconBackgroundEquipment((int)data.rarity);
                break;
            case >= Rarity.Epic and <= Rarity.Epic_3:
                icon.Sprite = icons.LoadIconMaterial_Epic(data.type);
                bg.Sprite = icons.LoadIconMaterial_Background_Epic();
                frame.Sprite = icons.LoadIconBackgroundEquipment((int)data.rarity);
                break;
        }
    }

    public static MaterialItem Make(EngineObject parent)
    {
        var root = parent.Group(0, 0, EquipmentItem.CellSize, EquipmentItem.CellSize, "Material");
        var item = new MaterialItem { frame = root.Image("Equipments/BackgroundRarity/4", 92, 92, 184, 184) };
        item._button = root.Object.Add(new Button { Face = item.frame, PressMove = 4 });
        item.bg = root.Image(null, 92, 78, 128, 128);
        item.icon = root.Image(null, 92, 78, 84, 84);
        item.icon.KeepsProportions = true;
        item.quantity = root.Title("", 92, 157, 150, 30);
        return root.Object.Add(item);
    }
}

/// <summary>One power of an item in its popup.</summary>
public sealed class EquipmentSkillDescription : Component
{
    const float Margin = 22;

    public SceneObject lockedIcon = null!;
    public Label description = null!;
    public Element _rect = null!;

    /// <summary>What lies behind an open line and, darker, behind a locked one.</summary>
    public SceneObject openPlate = null!, lockedPlate = null!;

    public bool IsLocked
    {
        set
        {
            lockedIcon.SetActive(value);
            lockedPlate.SetActive(value);
            openPlate.SetActive(!value);
        }
    }

    public void SetData(string? des, bool isLocked)
    {
        if (string.IsNullOrEmpty(des))
        {
            Object.SetActive(false);
            return;
        }
        description.Text = (isLocked ? "<color=#9F97BA>" : "<color=white>") + Texts.Say(des) + "</color>";
        IsLocked = isLocked;
        Object.SetActive(true);
        UpdateSize();
    }

    /// <summary>The line is as high as its text.</summary>
    public void UpdateSize()
    {
        float height = description.PreferredHeight;
        description.Element.Height = height;
        _rect.Height = Math.Max(64, height + Margin);
        foreach (var plate in new[] { openPlate, lockedPlate })
        {
            plate.Get<Element>()!.Size = _rect.Size;
        }
    }

    /// <param name="rarity">Of the rarity that opens the line: its colour stands before it.</param>
    public static EquipmentSkillDescription Make(EngineObject parent, float width, Rarity rarity)
    {
        var root = parent.Group(0, 0, width, 64, "Power");
        var line = new EquipmentSkillDescription { _rect = root };
        line.openPlate = root.Image("ui/gear/power", width / 2, 32, width, 64).Object;
        line.lockedPlate = root.Image("ui/gear/power-locked", width / 2, 32, width, 64).Object;
        root.Image($"Equipments/BackgroundTypeRarity/{(int)rarity}", 38, 32, 40, 40);
        line.lockedIcon = root.Image("ui/common/lock", 38, 32, 44, 44).Object;
        line.description = root.Paragraph("", width / 2 + 28, 32, width - 92, 0, 26).Left();
        line.description.Shrinks = false;
        return root.Object.Add(line);
    }
}
