using System.Globalization;

namespace AshBastion.Game;

/// <summary>A screen that sells packs.</summary>
public interface ISells
{
    /// <summary>A pack was delivered without it: a payment that had been cut off. What is sold once must not be sold again.</summary>
    void Delivered(int item);
}

/// <summary>What all offers look like: a figure that stands out of the frame, the name, what is in it, its end and its price.</summary>
public abstract partial class OfferPopup : Panel, ISells
{
    const int LastMinutes = 600;

    /// <summary>The rarities of the plates on which rewards lie, by the plates' numbers.</summary>
    static readonly Rarity[] plates = [Rarity.Normal, Rarity.Normal, Rarity.Good, Rarity.Better, Rarity.Excellent, Rarity.Epic, Rarity.Legend];

    public Label packName = null!, priceValue = null!, endDateTxt = null!, discountValue = null!;
    public Button buyBtn = null!;
    public Cells<BasicItem> items = null!;

    protected static TitleScreenController Lobby => TitleScreenController.instance!;

    public override void OnStarted()
    {
        base.OnStarted();
        buyBtn.AddListener(Buy);
    }

    public abstract void Delivered(int item);

    public abstract void Buy();

    /// <summary>Its time is over, before the player's eyes or while it was closed.</summary>
    protected virtual void OutDateEvent() => Hide();

    /// <param name="end">Unix seconds of the server.</param>
    protected void Draw(string name, int packId, IReadOnlyList<BaseRewardData> rewards, int end, int discount = 0)
    {
        packName.Text = Texts.Say(name);
        priceValue.Text = IAPManager.instance.OrNone()?.FindIapPack_Price(packId) ?? "";
        discountValue.Text = Texts.Say($"{discount}%\nOFF");
        discountValue.Object.Parent!.SetActive(discount > 0);
        DrawRewards(rewards);
        time.Run(end, OutDateEvent);
    }

    void DrawRewards(IReadOnlyList<BaseRewardData> rewards)
    {
        items.Fill(rewards, (cell, reward) =>
        {
            cell.SetData(reward);
            cell.ActiveShowInforReward(reward);
        });
        glows.Fill(rewards, (glow, _, i) => glow.Color = GameUtilities.GetColorByRarity(plates[items[i].bg.Sprite?.Path[^1] - '0' ?? 0]).WithAlpha(0.8f));
        ArrangeRewards();
    }

    protected void ArrangeRewards()
    {
        var (size, pitch) = items.Shown.Count() switch { > 4 => (164f, 174f), 4 => (200f, 222f), 3 => (232f, 290f), _ => (232f, 320f) };
        ArrangeRewards(140, size, pitch);
    }

    /// <summary>In one row, in the middle.</summary>
    protected void ArrangeRewards(float y, float size, float pitch)
    {
        int count = items.Shown.Count();
        for (int i = 0; i < count; i++)
        {
            foreach (var part in (SceneObject[])[items[i].Object, glows[i].Object])
            {
                part.Get<Element>()!.Place(452 + (i - (count - 1) / 2f) * pitch, y);
                part.LocalScale = new Vector3(size / CellSize);
            }
        }
    }

    string TimeLeft(int seconds)
    {
        endDateTxt.Colour(seconds < LastMinutes ? 0xff8a6a : 0xffe27a);
        endDateTxt.Text = Texts.Say($"Time left: {Left(seconds)}");
        ToolHelper.ChangeTextWidth(endDateTxt);     // it stands in the middle together with its clock
        return endDateTxt.Text;
    }

    /// <summary>How its time is written, here and on its button.</summary>
    public virtual string Left(int seconds) => Countdown.Hours(seconds);

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        Enter();
    }

    /// <summary>Tells the statistics that the pack was seen.</summary>
    /// <param name="message">Its number among the messages; without one, that of the pack.</param>
    protected static void TrackShown(int packId, float price, int? message = null)
    {
        PellowTracking.Track_Client_Trigger_Iam(message ?? packId);
        PellowTracking.Track_Client_Click_Item("main_menu", packId.ToString(CultureInfo.InvariantCulture), "", 0, "cash", price);
    }

    /// <summary>What was bought is here: the popup goes, the rewards are shown.</summary>
    protected void Granted(LoginData? player, List<BaseRewardData> rewards, string source)
    {
        Hide();
        Lobby.Receive(player, rewards, source);
    }
}
