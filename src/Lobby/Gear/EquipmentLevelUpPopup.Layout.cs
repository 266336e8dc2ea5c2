namespace AshBastion.Game;

public sealed partial class EquipmentLevelUpPopup : ILayout
{
    const float Width = 980, Height = 1270, Inner = 860;

    static readonly Rarity[] openedBy = [Rarity.Good, Rarity.Better, Rarity.Excellent, Rarity.Epic, Rarity.Legend];

    void ILayout.Build()
    {
        this.Spans(279, 1565);
        var cover = this.Cover();
        defaultCloseBtn = cover.Object.Add(new Button { PressMove = 0 });
        var box = this.Frame(540, 930, Width, Height);
        box.Object.Add(new GeneralPopupTweener { duration = 0.18f });

        // The head has the rarity's colour.
        rarityImg = box.Image("ui/gear/rarity-head", Width / 2, 176, Width - 56, 290);
        _equipmentItem = EquipmentItem.Make(box, 160, 178);
        _equipmentItem.Object.LocalScale = new Vector3(1.1f);
        _equipmentItem.button.Enabled = false;
        white = _equipmentItem.Plate(92, 92, 176, 176, 0xffffff, 0.8f).Hidden();
        itemNameTxt = box.Title("", 590, 92, 560, 50).Left();
        rarityTxt = box.Title("", 590, 152, 560, 36).Left();
        levelTxt = box.Title("", 590, 208, 560, 36).Left().Colour(Kit.NumberText);
        small = Flash(box, 400, 208, 1.6f);
        atkImg = StatIcon(box, "Equipments/Icon/Equipment_1110000_0");
        hpImg = StatIcon(box, "ui/battle/heart");
        mainStatTxt = box.Title("", 620, 268, 480, 42).Left();
        closeButton = box.CloseButton(Width - 34, 30);

        itemDescriptionTxt = box.Paragraph("", Width / 2, 376, Inner, 84, 28).Centred().Colour(Kit.QuietText);

        var lines = box.Group(Width / 2, 430 + 260, Inner, 520, "Powers");
        _contentEquipmentSkillDescription = lines.Column(10, fits: false);
        foreach (var rarity in openedBy)
        {
            _skillDescriptions.Add(EquipmentSkillDescription.Make(lines, Inner, rarity));
        }

        goldRequireTxt = PriceOf(box, 275, out var gold);
        gold.Sprite = ArtLibrary.Find("Currency/0");
        designRequireTxt = PriceOf(box, 705, out designTypeImg);
        designTypeImg.Element.Size = new Vector2(40);
        designTypeImg.Object.Parent!.Image("Equipments/DesignIcon/bg", 52, 42, 70, 70).Object.SiblingIndex = 0;
        textLevelMax = box.Title(Texts.Of("item_level_cap"), Width / 2, 1012, 600, 48).Colour(Kit.NumberText).Object;

        equipBtn = box.Button(ButtonKind.Blue, Texts.Of("item_equip"), 190, 1142, 280, 128, textSize: 44);
        equipTxt = Kit.TextOf(equipBtn)!;
        levelUpBtn = box.Button(ButtonKind.Gold, Texts.Of("item_level_up"), 490, 1142, 300, 128, textSize: 44);
        maxLevelBtn = box.Button(ButtonKind.Green, Texts.Of("item_max"), 790, 1142, 280, 128, textSize: 44);
        levelUpBtn.Costs = maxLevelBtn.Costs = true;
        downBtn = box.IconButton(ButtonKind.Grey, "ui/common/refresh", Width - 100, 250, 92);
        gamepadDefaultSelectable = equipBtn;
        big = GainShow.Make(box);
        GrowsFromLeft(levelTxt);
        GrowsFromLeft(mainStatTxt);

        static void GrowsFromLeft(Label label)
        {
            var place = label.Element.PlaceInParent;
            label.Element.Pivot = new Vector2(0, 0.5f);
            label.Element.Place(place.X, place.Y);
        }
    }

    /// <summary>For what the player does not own yet: it ends above prices and buttons.</summary>
    public EquipmentLevelUpPopup OnlyToRead()
    {
        const float Foot = 280;
        var box = closeButton!.Object.Parent!;
        foreach (var part in (SceneObject[])[equipBtn.Object, levelUpBtn.Object, maxLevelBtn.Object, downBtn.Object, textLevelMax, goldRequireTxt.Object.Parent!, designRequireTxt.Object.Parent!])
        {
            part.SetActive(false);
        }
        box.Get<Element>()!.Height = Height - Foot;
        foreach (var part in box.Children)
        {
            part.LocalPosition -= new Vector3(0, Foot / 2, 0);
        }
        gamepadDefaultSelectable = closeButton;
        return this;
    }

    static SceneObject StatIcon(EngineObject box, string picture)
    {
        var icon = box.Image(picture, 340, 266, 56, 56);
        icon.KeepsProportions = true;
        return icon.Object;
    }

    static Label PriceOf(EngineObject box, float x, out Image icon)
    {
        var row = box.Inset(x, 1012, 400, 84);
        icon = row.Image(null, 52, 42, 62, 62);
        icon.KeepsProportions = true;
        return row.Title("", 230, 41, 280, 38);
    }

    static LevelUpFlash Flash(EngineObject box, float x, float y, float reach)
    {
        var light = box.Image("ui/common/glow-rays", x, y, 200, 200).Colour(0xffe27a).Hidden();
        return light.Object.Add(new LevelUpFlash { light = light, reach = reach });
    }
}
