using System.Globalization;

namespace AshBastion.Game;

/// <summary>A chest from which the player takes what he wants, as often as it says.</summary>
public sealed partial class ChoiceChestPopup : Panel
{
    public Image iconBg = null!, icon = null!;
    public Label countChestUse = null!, nameTxt = null!, des = null!;
    public Button useButton = null!;
    public Cells<ChoiceChestItem> items = null!;

    /// <summary>What was picked, in the order of the picks.</summary>
    public List<BaseRewardData> choiceItems = [];

    BaseRewardData chestData = null!;
    Element ground = null!, list = null!;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public int MaxValue { get; private set; }

    public int CurrentValue => choiceItems.Count;

    public override void OnStarted()
    {
        base.OnStarted();
        useButton.AddListener(Use);
    }

    /// <param name="viewOnly">Only to see what it offers.</param>
    public void ShowInfo(BaseRewardData chest, bool viewOnly)
    {
        (chestData, MaxValue) = (chest, Math.Max(1, chest.value));
        choiceItems.Clear();
        if (chest.type is ResourceType.Gadget or ResourceType.Equipment)
        {
            icon.Sprite = LoadResourcesController.Instance.LoadChest(chest.type == ResourceType.Gadget ? "choice_techpart" : "choice_equipment");
        }
        iconBg.Sprite = LoadResourcesController.Instance.LoadIconBackgroundEquipment((int)chest.currentRarity);
        (nameTxt.Text, des.Text) = (Texts.Say(chest.name), Texts.Say(chest.description));
        countChestUse.Object.Parent!.SetActive(!viewOnly);
        useButton.Hidden(viewOnly);
        // The list takes the button's room, or it would cut the last row.
        float height = viewOnly ? 1000 : 880;
        (ground.Height, list.Height) = (height, height - 20);
        ground.Place(490, 350 + height / 2);
        list.Place(490, 350 + height / 2);
        Transaction.Run(null, () => Protocol_Set.Protocol_GetChoiceChest_Request(chest.itemId, reply =>
        {
            items.Fill(reply.data.Rewards, (row, option) => row.SetUp(option, this, !viewOnly));
            CountPicks();
            Show();
            AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        }, null));
    }

    public void AddItem(BaseRewardData option)
    {
        choiceItems.Add(option);
        CountPicks();
    }

    public void RemoveItem(BaseRewardData option)
    {
        choiceItems.Remove(option);
        CountPicks();
    }

    void CountPicks()
    {
        countChestUse.Text = string.Create(CultureInfo.InvariantCulture, $"{CurrentValue}/{MaxValue}");
        useButton.Interactable = CurrentValue > 0;
        foreach (var row in items.Shown)
        {
            row.Draw();
        }
    }

    void Use()
    {
        if (CurrentValue > 0)
        {
            Transaction.Run(useButton, () => Protocol_Set.Protocol_UseChoiceChest_Request(new ChoiceItemPostData { items = [.. choiceItems] }, chestData.itemId, ClaimSuccess, null));
        }
    }

    void ClaimSuccess(ChoiceChestDataResponse reply)
    {
        Hide();
        Lobby.myBagPopup.OrNone()?.Hide();
        Lobby.Receive(reply.data.user, reply.data.Rewards, $"Choose chest {chestData.itemType}");
    }
}

/// <summary>One of the things to choose from.</summary>
public sealed class ChoiceChestItem : Component
{
    public BasicItem item = null!;
    public Button add = null!, sub = null!;
    public Label count = null!;

    ChoiceChestPopup masterPopup = null!;
    BaseRewardData currentData = null!;
    bool isOpen;

    int Picks => masterPopup.choiceItems.Count(pick => ReferenceEquals(pick, currentData));

    public override void OnStarted()
    {
        add.AddListener(Add);
        sub.AddListener(Sub);
    }

    public void SetUp(BaseRewardData option, ChoiceChestPopup popup, bool canPick)
    {
        (currentData, masterPopup, isOpen) = (option, popup, canPick);
        item.SetData(option);
        item.BasicItem_AddListener(() => TitleScreenController.instance!.ShowCard(option, item.Object.Position));
        Draw();
    }

    public void Draw()
    {
        add.Hidden(!isOpen);
        sub.Hidden(!isOpen);
        count.Hidden(!isOpen);
        count.Text = Picks.ToString(CultureInfo.InvariantCulture);
        add.Interactable = masterPopup.CurrentValue < masterPopup.MaxValue;
        sub.Interactable = Picks > 0;
    }

    public void Add()
    {
        if (masterPopup.CurrentValue < masterPopup.MaxValue)
        {
            masterPopup.AddItem(currentData);
        }
    }

    public void Sub()
    {
        if (Picks > 0)
        {
            masterPopup.RemoveItem(currentData);
        }
    }

    public static ChoiceChestItem Make(EngineObject grid)
    {
        var place = grid.Image("ui/common/panel-inset", 0, 0, 270, 300);
        var row = new ChoiceChestItem
        {
            item = place.Item(135, 108, 176),
            sub = place.Button(ButtonKind.Blue, "−", 48, 250, 84, 84, textSize: 52),
            count = place.Title("0", 135, 246, 80, 44),
            add = place.Button(ButtonKind.Green, "+", 222, 250, 84, 84, textSize: 52),
        };
        return place.Object.Add(row);
    }
}

public sealed partial class ChoiceChestPopup : ILayout
{
    void ILayout.Build()
    {
        this.Spans(204, 1680);
        Popups.Ground(this, 500).Colour(0xb83ee0, 0.35f);
        var box = Popups.Frame(this, 960, 980, 1400, out nameTxt);
        iconBg = box.Image("Equipments/BackgroundRarity/4", 170, 220, 220, 220);
        icon = iconBg.Image("Equipments/Chest/choice_equipment", 110, 104, 160, 160);
        icon.KeepsProportions = true;
        des = box.Paragraph("", 590, 180, 560, 100, 32).Colour(Kit.QuietText);
        var pill = box.Image("ui/common/pill", 420, 288, 220, 68);
        countChestUse = pill.Title("", 110, 33, 190, 42).Colour(Kit.NumberText);
        ground = box.Inset(490, 790, 900, 880).Element;
        var scroll = box.Scroll(490, 790, 880, 860);
        list = scroll.Element;
        var grid = scroll.Content.Grid(3, 270, 300, 18, 18);
        grid.X = Along.Middle;
        grid.Padding = new Vector4(0, 0, 12, 12);
        items = new(() => ChoiceChestItem.Make(grid));
        useButton = box.Button(ButtonKind.Gold, Texts.Say("Take these"), 490, 1336, 560, 168, textSize: 60);
        closeButton = box.CloseButton(946, 110);
        gamepadDefaultSelectable = useButton;
    }
}
