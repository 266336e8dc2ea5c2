namespace AshBastion.Game;

/// <summary>A tech part's card: in the lobby with what can be done with it, in a battle only what it does for its skill.</summary>
public sealed partial class TechPartInfoPopup : Panel
{
    const float HighCard = 1000, LowCard = 880;

    public Image rarityContent = null!, iconTypeValue = null!;
    public Label rarityText = null!, nameTechPart = null!, typeValueText = null!, valueText = null!, typeText = null!;
    public ItemTechPart part = null!;
    public Button unequipBtn = null!, replaceBtn = null!;
    public List<TechPartLine> contentDescriptions = [];

    public Gadget? thisGatget;
    public int slotReplace;

    /// <param name="isEquip">It lies in a slot.</param>
    public void Show(Gadget techPartData, bool isEquip, int slot)
    {
        (thisGatget, slotReplace) = (techPartData, slot);
        DrawHead(techPartData);
        for (int k = 0; k < contentDescriptions.Count; k++)
        {
            contentDescriptions[k].Show(techPartData.techPartDescriptions?.ElementAtOrDefault(k), IsLocked(techPartData, k));
        }
        SetButtons(isEquip);
        Show();
    }

    /// <summary>The second line opens at Excellent, and so on. The bonus works from the start.</summary>
    public static bool IsLocked(Gadget gadget, int line) => (int)gadget.current_rarity - 3 < line && !IsBonus(gadget.techPartDescriptions?.ElementAtOrDefault(line));

    /// <summary>A line that only repeats the part's attack or hit points.</summary>
    public static bool IsBonus(string? line) => line is not null && (line.StartsWith("Health +", StringComparison.Ordinal) || line.StartsWith("Attack +", StringComparison.Ordinal));

    public void ShowInfoBattle(Gadget techPartData)
    {
        thisGatget = techPartData;
        DrawHead(techPartData);
        for (int k = 0; k < contentDescriptions.Count; k++)
        {
            contentDescriptions[k].Show(k == 1 ? techPartData.techPartDescriptions?.ElementAtOrDefault(1) : null, isLocked: false);
        }
        SetButtons(false, rows: 1);
        Show();
    }

    void DrawHead(Gadget gadget)
    {
        bool isAttack = gadget.itemType == 1;
        rarityContent.Color = GetColorByRarity(gadget.current_rarity);
        rarityText.Text = string.Join(' ', gadget.current_rarity.ToString().Split('_').Select(Texts.Say));
        nameTechPart.Text = Texts.Say(gadget.itemName);
        part.SetDataTechPart(gadget);
        iconTypeValue.Sprite = ArtLibrary.Find($"Equipments/IconTypeTechPart/{gadget.itemType + 4}");
        typeValueText.Text = Texts.Say(isAttack ? "ATK" : "HP");
        valueText.Text = $"+{BonusOf(gadget)}";
        typeText.Text = Texts.Of(isAttack ? "tech_filter_attack" : "tech_filter_defense");
    }

    /// <summary>A part for attack brings attack, one for defence hit points.</summary>
    public static float BonusOf(Gadget gadget) => gadget.itemType == 1 ? gadget.bonusAtk : gadget.bonusHP;

    public static Color GetColorByRarity(Rarity rarity) => GameUtilities.GetColorByRarity(rarity);
}

/// <summary>One line of what a part does, closed until its rarity is reached.</summary>
public sealed class TechPartLine : Component
{
    SceneObject open = null!, closed = null!, lockMark = null!;
    Label text = null!;

    public void Show(string? line, bool isLocked)
    {
        Object.SetActive(!string.IsNullOrEmpty(line));
        text.Text = Texts.Say(line);
        text.Color = Colors.Rgb(isLocked ? 0x9f97ba : 0xffffff);
        open.SetActive(!isLocked);
        closed.SetActive(isLocked);
        lockMark.SetActive(isLocked);
    }

    public static TechPartLine Make(EngineObject parent, float width, float height, Rarity rarity)
    {
        var root = parent.Group(0, 0, width, height, "Line");
        var line = new TechPartLine
        {
            open = root.Image("ui/gear/power", width / 2, height / 2, width, height).Object,
            closed = root.Image("ui/gear/power-locked", width / 2, height / 2, width, height).Object,
        };
        root.Image($"Equipments/BackgroundTypeRarity/{(int)rarity}", 42, height / 2, 42, 42);
        line.lockMark = root.Image("ui/common/lock", 42, height / 2, 46, 46).Object;
        line.text = root.Paragraph("", width / 2 + 32, height / 2, width - 104, height - 16, 29).Left();
        line.text.Row = TextRow.Middle;
        return root.Object.Add(line);
    }
}
