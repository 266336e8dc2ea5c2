using System.Globalization;

namespace AshBastion.Game;

/// <summary>One of the two monthly cards: what it gives, how long it still runs, and the buttons for it.</summary>
public sealed partial class CardPlate : Component
{
    const int Day = 86400, LastDays = 3;

    public bool isSuper;
    public Button buyBtn = null!, renewBtn = null!, claimBtn = null!;
    public SceneObject claimed = null!;
    public Label timeleft = null!;

    Countdown time = null!;

    /// <summary>A card was bought, or its gems of the day were taken.</summary>
    public Action<MonthlyCardReward>? changed;

    IAPMonthlyCardData card = null!;

    /// <summary>A day that has begun counts whole; 0 when the card does not run.</summary>
    public static int DaysLeft(IAPMonthlyCardData card) => Math.Max(0, (card.expiryDate - ServerTime.Now + Day - 1) / Day);

    public override void OnStarted()
    {
        buyBtn.AddListener(() => Buy(buyBtn));
        renewBtn.AddListener(() => Buy(renewBtn));
        claimBtn.AddListener(() => Transaction.Run(claimBtn, () => Protocol_Set.Protocol_ClaimMonthlyCard_Request(card.packID, Take), Draw));
    }

    void Buy(Button button) => Transaction.ForMoney(button, card.packID, () => Protocol_Set.Protocol_BuyMonthlyCard_Request(card.packID, Take, null), card.itemList);

    void Take(MonthlyCardRewardResponse reply)
    {
        Apply(reply.data);
        changed?.Invoke(reply.data);
    }

    /// <summary>The answer holds the cards and the gems, but not the whole player: he comes back from an upload.</summary>
    public static void Apply(MonthlyCardReward reply)
    {
        GameDataManager.MonthlyCard = reply.monthlyCardData;
        var login = GameDataManager.LoginData;
        login.subscriptions = reply.monthlyCardData.FindAll(card => DaysLeft(card) > 0);
        (login.gem, login.skipADS) = (reply.user.gem, reply.user.skipAds);
        // Whoever has the better card may hold more energy. It is known before the player's state is drawn anew.
        Protocol_Set.Protocol_GetEnergyUserData_Request(energy =>
        {
            GameDataManager.userEnergyData = energy.data;
            if (energy.data.energy < energy.data.maxEnergy)
            {
                // What was full grows again, and faster.
                GameDataManager.Instance?.CountEnergy(energy.data.timeNextDay - ServerTime.Now);
            }
            Upload();
        }, Upload);

        static void Upload() => Protocol_Set.Protocol_UpdateProfile_Request(GameDataManager.LoginData, player => GameDataManager.Instance?.ReloadLoginData(player));
    }

    /// <param name="hasBetter">Another card on the screen is the one to look at.</param>
    /// <returns>Its gems of the day were taken since it was drawn last.</returns>
    public bool SetData(IAPMonthlyCardData data, bool hasBetter = false)
    {
        bool wasReady = card is not null && claimBtn.Object.ActiveSelf;
        card = data;
        buyBtn.Face!.Sprite = ArtLibrary.Find(hasBetter ? "ui/common/button-blue" : "ui/common/button-gold");
        Draw();
        return wasReady && claimed.ActiveSelf;
    }

    void Draw()
    {
        int days = DaysLeft(card);
        bool isOwned = days > 0;
        if (isOwned)
        {
            time.Run(card.expiryDate, Draw);
        }
        else
        {
            time.Stop();
        }
        timeleft.Colour(isOwned ? Kit.GoodText : 0xffffff);
        buyBtn.Hidden(isOwned);
        Kit.TextOf(buyBtn)!.Text = IAPManager.instance.OrNone()?.FindIapPack_Price(card.packID) ?? "";
        renewBtn.Hidden(days is < 1 or > LastDays);
        claimBtn.Hidden(!isOwned || card.isClaim);
        claimed.SetActive(isOwned && card.isClaim);
        atOnce.Text = Gems(card.itemList);
        everyDay.Text = Gems(card.dailyReward);
        for (int i = 0; i < lines.Count; i++)
        {
            int value = i < 3 ? card.bonus.ElementAtOrDefault(i)?.value ?? 0 : 2;
            lines[i].Text = string.Create(CultureInfo.InvariantCulture, $"+{value}{(i == 0 ? "%" : "")}");
        }
    }

    static string Gems(List<BaseRewardData>? rewards) => "x " + (rewards?.FirstOrDefault()?.value ?? 0).ToString(CultureInfo.InvariantCulture);
}

public sealed partial class CardPlate
{
    const float Width = 504, Height = 1190, Middle = Width / 2;

    Label atOnce = null!, everyDay = null!;
    Image dailyGem = null!;
    readonly List<Label> lines = [];

    public static CardPlate Make(EngineObject parent, float x, float y, bool isSuper)
    {
        var plate = parent.Image(isSuper ? "ui/shop/card-super" : "ui/shop/card-monthly", x, y, Width, Height).Blocks();
        var card = new CardPlate { isSuper = isSuper };
        float size = isSuper ? 330 : 290;
        plate.Image(isSuper ? "Shop/super_monthly_card" : "Shop/monthly_card", Middle, 232, size, size).Object.Add(new Floating());
        plate.Title(Texts.Of(isSuper ? "card_super" : "card_monthly"), Middle, 432, 460, isSuper ? 42 : 46);
        card.timeleft = plate.Caption("", Middle, 482, 440, 30);
        card.time = Countdown.On(card.timeleft, static seconds => Texts.Say($"Time left: {(seconds + Day - 1) / Day}d"));
        card.time.idle = Texts.Say("Unpurchased");
        (card.atOnce, _) = Tile(34 + 107, "card_at_once");
        (card.everyDay, card.dailyGem) = Tile(256 + 107, "card_every_day");

        // Those who may revive twice by it have one line more.
        bool revives = isSuper && GameDataManager.GameSegmentSetting.ReviveMonthlyCard;
        List<(string Icon, string Text)> bonus = [("ui/common/icon-patrol", Texts.Of("card_patrol_gold")), ("ui/common/timer", Texts.Of("card_quick_patrols"))];
        if (isSuper)
        {
            bonus.Add(("Currency/6", Texts.Of("card_max_energy")));
        }
        if (revives)
        {
            bonus.Add(("Currency/5", Texts.Say("Revives")));
        }
        float pitch = revives ? 66 : isSuper ? 74 : 88, high = revives ? 60 : isSuper ? 68 : 80;
        for (int i = 0; i < bonus.Count; i++)
        {
            var row = plate.Image(isSuper ? "ui/shop/card-row-gold" : "ui/shop/card-row", Middle, 694 + high / 2 + pitch * i, 436, high);
            row.Image(bonus[i].Icon, 46, high / 2, high * 0.8f, high * 0.8f).KeepsProportions = true;
            row.Caption(bonus[i].Text, 198, high / 2, 214, 28).Left().Colour(Kit.QuietText);
            card.lines.Add(row.Title("", 368, high / 2, 100, 36).Right().Colour(Kit.NumberText));
        }

        card.buyBtn = plate.Button(ButtonKind.Gold, " ", Middle, 1052, 420, 156, textSize: 66);
        card.renewBtn = plate.Button(ButtonKind.Blue, Texts.Of("card_renew"), Middle, isSuper ? 988 : 928, 300, isSuper ? 80 : 96);
        card.claimBtn = plate.Button(ButtonKind.Green, Texts.Of("btn_claim"), Middle, isSuper ? 1092 : 1062, 420, isSuper ? 124 : 136);
        card.claimBtn.Badge(404, 12).Hidden(false);
        var done = plate.Image("ui/common/button-grey", Middle, 1080, 420, 100);
        done.BorderScale = 0.8f;
        done.Image("ui/common/check", 76, 46, 66, 66);
        done.Title(Texts.Of("label_claimed"), 236, 44, 250, 40);
        card.claimed = done.Object;
        return plate.Object.Add(card);

        (Label, Image) Tile(float at, string text)
        {
            var tile = plate.Image(isSuper ? "ui/shop/card-row-gold" : "ui/shop/card-row", at, 508 + 87, 214, 174);
            tile.Caption(Texts.Of(text), 107, 28, 196, 27).Colour(Kit.QuietText);
            var gem = tile.Image("Currency/1", 107, 86, 92, 92);
            gem.KeepsProportions = true;
            return (tile.Title("", 107, 146, 196, 38).Colour(Kit.NumberText), gem);
        }
    }

    /// <summary>The gem of the day jumps, and the button turns over to its mark.</summary>
    public void PlayClaimed()
    {
        Tweens.Value(dailyGem.Object, 0, 1, 0.4f, t => dailyGem.Object.LocalScale = new Vector3(1 + 0.3f * MathF.Sin(t * MathF.PI))).SetUnscaled();
        claimed.LocalScale = new Vector3(0, 1, 1);
        Tweens.ScaleX(claimed, 1, 0.2f).SetEase(Ease.OutBack).SetDelay(0.1f).SetUnscaled();
    }
}

/// <summary>Floats up and down, also while the game stands still.</summary>
public sealed class Floating : Component
{
    const float Height = 8;         // canvas units
    const float Period = 2;         // seconds

    Vector3 home;

    public override void OnStarted() => home = Object.LocalPosition;

    public override void FrameTick() => Object.LocalPosition = home + new Vector3(0, Height * MathF.Sin((float)(Time.Real % Period) / Period * MathF.Tau), 0);
}
