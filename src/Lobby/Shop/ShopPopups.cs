/*
 * Shows the player what a purchase lacks and offers the way to the part of the shop that sells it.
 * Either SetData first lets DrawKind choose text, icon, colours and seller, then calls Open, which
 * writes the headings, decides from the seller whether the button is of use, and shows the panel.
 * Pressing the button closes the popup and goes to that seller. The panel is used again for every
 * kind, so each opening has to set or hide what the last one left. Popups holds the ground, light
 * and frame from which the layout is put together.
 */
using System.Globalization;

namespace AshBastion.Game;

/// <summary>Tells how much of something is missing, and leads to where there is more.</summary>
public sealed partial class ShopInsufficientPopup : Panel
{
    public Button goNowBtn = null!;
    public Image bgItem = null!, itemIcon = null!, bgDesign = null!;
    public Label insufficientTxt = null!, packTxt = null!, nameTxt = null!;

    /// <summary>
    /// The name serves twice: in the sentence with the missing amount and on the button after
    /// "Buy".
    /// </summary>
    static readonly (string Title, string Name) Gems = ("Not enough gems", "Gems"), Gold = ("Not enough gold", "Gold");

    static TitleScreenController Lobby => TitleScreenController.instance!;
    static LoginData Login => GameDataManager.LoginData;

    /// <summary>
    /// Written by DrawKind and read by Open and OnGoBuy, so DrawKind has to come first.
    /// </summary>
    ScreenType seller;

    public override void OnStarted()
    {
        base.OnStarted();
        goNowBtn.AddListener(OnGoBuy);
    }

    /// <summary>
    /// Every cost other than gems and gold counts as chest keys. It has no resource type, so
    /// DrawKind gets null, leaves the sentence empty and hides the item.
    /// </summary>
    public void SetData(CostType type, int price)
    {
        DrawKind(type switch { CostType.Gem => ResourceType.Gem, CostType.Gold => ResourceType.Gold, _ => null }, price);
        Open(type switch { CostType.Gem => Gems, CostType.Gold => Gold, _ => ("Not enough chest keys", "Key") });
    }

    public void SetData(ResourceData price)
    {
        // The cast drops any fraction of the price.
        DrawKind(price.type, (int)price.value);
        Open(price.type switch { ResourceType.Gem => Gems, ResourceType.Gold => Gold, _ => ("Not enough designs", "Design") });
    }

    /// <summary>
    /// Expects a price above what the player owns, as the difference is shown as it is: a price of
    /// 500 with 320 gold says 180. Designs are named without an amount.
    /// </summary>
    void DrawKind(ResourceType? kind, int price)
    {
        var icons = LoadResourcesController.Instance;
        switch (kind)
        {
            case ResourceType.Gold:
                DrawKind(MissingText(price - Login.gold, Gold.Name), icons.LoadIconCurrency(ResourceType.Gold), Rarity.Better, PellowTracking.IAM_ID.NEC_GOLD);
                break;
            case ResourceType.Gem:
                DrawKind(MissingText(price - Login.gem, Gems.Name), icons.LoadIconCurrency(ResourceType.Gem), Rarity.Epic, PellowTracking.IAM_ID.NEC_GEM);
                break;
            case ResourceType.Design:
                DrawKind(Texts.Say("You need more materials"), icons.LoadIconDesign(EquipmentType.Random), Rarity.Normal, PellowTracking.IAM_ID.NEC_DESIGN);
                break;
            default:
                insufficientTxt.Text = kind is null ? "" : Texts.Say($"You need more {kind.ToString()!}");
                // The icon and the design's ground are children of this one and vanish with it, so
                // nothing of an earlier kind stays visible.
                bgItem.Hidden();
                break;
        }
        // Gold has no place of its own in this choice and leads to the shop in general.
        seller = kind switch { ResourceType.Gem => ScreenType.GemPackShop, ResourceType.Design => ScreenType.DailyShop, _ => ScreenType.Shop };
        bool isDesign = kind == ResourceType.Design;
        bgDesign.Hidden(!isDesign);
        // A design's icon lies small upon bgDesign; the others fill the plate alone.
        itemIcon.Element.Size = new Vector2(isDesign ? 110 : 222);
        int light = kind == ResourceType.Gem ? 0xffbc17 : 0x329bfe;
        rays.Colour(light, 0.4f);
        inner.Colour(light, 0.6f);
    }

    void DrawKind(string text, Sprite? icon, Rarity ground, PellowTracking.IAM_ID report)
    {
        insufficientTxt.Text = text;
        itemIcon.Sprite = icon;
        bgItem.Sprite = LoadResourcesController.Instance.LoadIconBackgroundEquipment((int)ground);
        // An earlier opening without an item may have hidden it.
        bgItem.Hidden(false);
        PellowTracking.Track_Client_Trigger_Iam((int)report);
    }

    /// <summary>
    /// Groups by thousands whatever the device's language: 12500 becomes 12,500.
    /// </summary>
    static string MissingText(int missing, string name)
    {
        string amount = string.Create(CultureInfo.InvariantCulture, $"<color=#ffd84a>{missing:#,0}</color>");       // the sentence gives it the signs of the language
        return Texts.Say($"You need {amount} more {name}");
    }

    void Open((string Title, string Name) missing)
    {
        nameTxt.Text = Texts.Say(missing.Title);
        packTxt.Text = Texts.Say($"Buy {missing.Name}");
        // Designs come only from the shop of the day. Without a shop panel, before its catalogue
        // has come, or when they are sold out, the button would lead to nothing, so it is hidden
        // and the gamepad starts on the close button.
        bool isSold = seller != ScreenType.DailyShop || Lobby.shopPanel.OrNone() is { SellsDesigns: true };
        goNowBtn.Hidden(!isSold);
        gamepadDefaultSelectable = isSold ? goNowBtn : closeButton;
        Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
    }

    public void OnGoBuy()
    {
        Hide();
        Lobby.ShowpanelByType(seller);
        PellowTracking.Track_Client_Enter_Shop("0", true);
    }
}

public sealed partial class ShopInsufficientPopup : ILayout
{
    /// <summary>
    /// The rays behind the frame and those in its window. DrawKind gives both the colour of the
    /// kind, the inner ones stronger.
    /// </summary>
    Image rays = null!, inner = null!;

    void ILayout.Build()
    {
        this.Spans(504, 1444);
        rays = Popups.Ground(this, 886);
        var box = Popups.Frame(this, 960, 860, 800, out nameTxt);
        inner = Popups.Light(box);
        closeButton = box.CloseButton(822, 140);
        // The pictures of plate and icon are replaced by DrawKind before they are seen; the one of
        // bgDesign stays and is only shown or hidden.
        bgItem = box.Image("Equipments/BackgroundRarity/5", 430, 326, 340, 340);
        bgDesign = bgItem.Image("Currency/3", 170, 158, 260, 260);
        itemIcon = bgItem.Image("Currency/1", 170, 160, 222, 222);
        itemIcon.KeepsProportions = true;
        insufficientTxt = box.Title("", 430, 638, 780, 54);
        goNowBtn = box.Button(ButtonKind.Gold, " ", 430, 792, 600, 184, textSize: 84);
        // The button's own label, which Open fills.
        packTxt = Kit.TextOf(goNowBtn)!;
        Gloss.On(goNowBtn);
    }
}

/// <summary>The frame that the shop's questions share.</summary>
static class Popups
{
    /// <summary>The dark over the screen, with rays that turn behind what is shown.</summary>
    public static Image Ground(Panel panel, float y)
    {
        var cover = panel.Cover(0x150c26, 0.8f);
        // The whole dark area is a button, so a press beside the frame can close the panel.
        panel.defaultCloseBtn = cover.Object.Add(new Button { PressMove = 0 });
        var rays = panel.Image("ui/common/glow-rays", 540, y, 2000, 2000);
        rays.Object.Add(new Turning { speed = 4 });
        return rays;
    }

    /// <summary>A darker area with light in it, on which a thing is shown.</summary>
    public static Image Light(EngineObject box)
    {
        // The window is 20 smaller than its inset each way, which leaves a rim of 10. The mask is
        // needed because the rays, 760 high, and the embers, 1100 high, are both taller than its
        // 400.
        var window = box.Inset(430, 330, 780, 420).Group(390, 210, 760, 400, "Window");
        window.Object.Add<Mask>();
        var rays = window.Image("ui/common/glow-rays", 380, 200, 760, 760);
        rays.Object.Add(new Turning { speed = -6 });
        window.Group(380, 200, 760, 1100, "Embers").Object.Add(new Embers());
        return rays;
    }

    /// <summary>
    /// The title starts empty and is handed out for the panel to fill. Its ribbon is 100 wider than
    /// the frame and stands out 50 on each side.
    /// </summary>
    public static Image Frame(Panel panel, float y, float w, float h, out Label title)
    {
        var box = panel.Frame(540, y, w, h);
        box.Object.Add(new GeneralPopupTweener { duration = 0.22f });
        title = box.Ribbon("", w / 2, 20, w + 100, 66);
        return box;
    }
}
