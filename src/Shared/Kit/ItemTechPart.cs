/*
 * Builds a square tech part cell and draws a gadget into it. Make creates the images and the
 * button without data; SetDataTechPart then picks the sprites from the gadget's rarity, type and
 * first related skill. A press goes through OnClickTechPart to whatever clicked holds, handing
 * over the cell itself.
 */
namespace AshBastion.Game;

/// <summary>A tech part: its picture, whether it is for attack or defence, and the skill that it works on.</summary>
public sealed class ItemTechPart : Component
{
    public const float Size = 184;

    public Image bgTechPart = null!, BGType = null!, iconType = null!, iconSkill = null!, iconTechPart = null!;
    public Button thisBtn = null!;
    public Gadget? thisGadget;

    /// <summary>One of the six slots, and which.</summary>
    public bool isEquip;
    public int slot;

    /// <summary>The lobby opens the part's card.</summary>
    public Action<ItemTechPart>? clicked;

    public override void OnStarted() => thisBtn.AddListener(OnClickTechPart);

    public void OnClickTechPart() => clicked?.Invoke(this);

    public void SetDataTechPart(Gadget gadget)
    {
        thisGadget = gadget;
        int rarity = (int)gadget.current_rarity;
        bgTechPart.Sprite = ArtLibrary.Find($"Equipments/BackGroundTechPart/{rarity}");
        BGType.Sprite = ArtLibrary.Find($"Equipments/BackgroundTypeRarity/{rarity}");
        iconType.Sprite = ArtLibrary.Find($"Equipments/IconTypeTechPart/{gadget.itemType + 2}");
        iconTechPart.Sprite = PictureOf(gadget);
        // Only the first related skill is shown; an empty or null list clears the icon. Below
        // Excellent the picture comes from the grey folder.
        iconSkill.Sprite = gadget.itemRelateSkill is [var skill, ..] ? ArtLibrary.Find($"{(gadget.current_rarity < Rarity.Excellent ? "IconGray" : "Icon")}/icon_skill_{skill}") : null;
    }

    /// <summary>
    /// The picture number stops at 3, so a rarity of 5 still loads the one ending in _3.
    /// </summary>
    public static Sprite? PictureOf(Gadget gadget) => ArtLibrary.Find($"Equipments/IconTechPart/{gadget.itemID}_{Math.Min((int)gadget.current_rarity, 3)}");

    public static ItemTechPart Make(EngineObject parent, float x, float y, float size = Size)
    {
        // Positions and sizes below are written for a cell of 184; at size 92, k is 0.5 and the
        // 142 wide picture becomes 71.
        float k = size / Size;
        var root = parent.Group(x, y, size, size, "Tech part");
        var cell = new ItemTechPart { bgTechPart = Part(92, 92, 184) };
        cell.iconTechPart = Part(92, 92, 142);
        cell.BGType = Part(30, 30, 56);
        cell.iconType = Part(30, 30, 38);
        root.Image("Equipments/BackgroundTypeRarity/1", 148 * k, 150 * k, 74 * k, 74 * k).Colour(0x5a4c88);
        cell.iconSkill = Part(148, 150, 54);
        // The button is set before the cell is added, because OnStarted uses thisBtn.
        cell.thisBtn = root.Object.Add(new Button { Face = cell.bgTechPart, PressMove = 4 });
        return root.Object.Add(cell);

        Image Part(float px, float py, float width)
        {
            var image = root.Image(null, px * k, py * k, width * k, width * k);
            image.KeepsProportions = true;
            return image;
        }
    }
}
