namespace AshBastion.Game;

/// <summary>The family of timed offers: a row and a class each.</summary>
public static class TimedOffers
{
    /// <summary>Who can get it, and its screen. Their buttons stand in this order.</summary>
    static readonly (Func<GameSegmentABTestSetting, bool> IsFor, Func<Canvas, PopupInteration2_3_Base> Make)[] rows =
    [
        (setting => setting.PurpleGauntlet, layer => layer.Panel<PurpleGauntletPopup>()),
        (setting => setting.GoldPopup || setting.GoldPopupUpgrade, layer => layer.Panel<OutOfGoldPopup>()),
        (setting => setting.GoldPopup || setting.GoldPopupUpgrade, layer => layer.Panel<NeedMoreUpgradePopup>()),
        (setting => setting.KickStart299, layer => layer.Panel<KickStartPack299Control>()),
        (setting => setting.KickStart499, layer => layer.Panel<KickStartPack499Control>()),
        (setting => setting.StarterNewbieUpSale, layer => layer.Panel<NewbieUpSaleControl>()),
    ];

    /// <summary>Only those that this player can get: one that is not there has no button and is never asked for.</summary>
    public static List<PopupInteration2_3_Base> Build(Canvas layer) =>
        [.. rows.Where(row => row.IsFor(GameDataManager.GameSegmentSetting)).Select(row => row.Make(layer))];
}

/// <summary>Comfort after a lost chapter.</summary>
public sealed class PurpleGauntletPopup : PopupInteration2_3_Base
{
    public override string Path => Api.PurpleGauntlet;
    public override string Icon => "Equipments/Icon/Equipment_2120002_0";       // just what is sold
    public override string Title => Texts.Say("Powder Fist");
    protected override string Art => "violet-gauntlet";
    protected override int Light => 0xc86aff;
    public override string Source => "PurpleGauntlet";

    public override bool IsDue => GameDataManager.Instance! is { isDefeat: StateStatus.Defeat, purpleGauntletShowed: false };

    protected override bool OpensByItself()
    {
        bool opens = IsDue;
        GameDataManager.Instance!.purpleGauntletShowed |= opens;
        return opens;
    }
}

/// <summary>An offer for somebody who cannot pay. It opens only when it has just begun; afterwards there is its button.</summary>
public abstract class ShortageOffer : PopupInteration2_3_Base
{
    const int JustBegun = 7186, JustBegunShort = 1786;      // seconds left of two hours, of half an hour
    const int Pause = 22 * 60 * 60;

    protected override int Light => 0xffb53e;
    public override string Source => "OutOfGold";

    /// <summary>Something was too dear: shows the offer, unless there was one lately.</summary>
    public void Help() => Ask(true, last =>
    {
        if (last is not null && (last.Expiry is not { } end || ServerTime.Now >= end + Pause))
        {
            SetUp(true, false);
        }
    }, () => Log.Trace("No offer for who cannot pay"));

    protected override bool OpensByItself()
    {
        int left = Expiry - ServerTime.Now;
        return left >= JustBegun || (GameDataManager.GameSegmentSetting.packageExpireFaster && left >= JustBegunShort);
    }
}

public sealed class OutOfGoldPopup : ShortageOffer
{
    public override string Path => Api.OutOfGold;
    public override string Icon => "out-of-gold";
    public override string Title => Texts.Say("Gold");
    protected override string Art => "out-of-gold";
}

public sealed class NeedMoreUpgradePopup : ShortageOffer
{
    public override string Path => Api.NeedMoreUpgrade;
    public override string Icon => "need-upgrade";
    public override string Title => Texts.Say("Spare Parts");
    protected override string Art => "need-upgrade";
}

/// <summary>For somebody who has bought exactly once. It comes by itself once in a run of the program.</summary>
public sealed class NewbieUpSaleControl : PopupInteration2_3_Base
{
    public override string Path => Api.EmbralPack;
    public override string Icon => "newbie-pack";
    public override string Title => Texts.Say("One More");
    protected override string Art => "newbie-pack";
    public override string Source => "NewbieUpsale";
    protected override bool IsCounted => false;     // all who bought once see it

    public override bool IsDue => GameDataManager.showSurPack && GameDataManager.LoginData.purchaseCount == 1;

    public override void Show()
    {
        GameDataManager.showSurPack = false;
        base.Show();
    }
}

/// <summary>After a lost battle, once in a run of the program.</summary>
public abstract class KickStartOffer : PopupInteration2_3_Base
{
    public override string Title => Texts.Say("Kick-Start");

    public override bool IsDue => GameDataManager.Instance!.isDefeat == StateStatus.Defeat && GameDataManager.showKickStart
        && Lobby.mainGameUI!.currentTutorialStep >= TutorialStep.TargetEquipmentEquip;

    public override void Show()
    {
        GameDataManager.showKickStart = false;
        base.Show();
    }
}

public sealed class KickStartPack299Control : KickStartOffer
{
    public override string Path => Api.KickStart299;
    public override string Icon => "kick-start";
    protected override string Art => "kick-start";
    public override string Source => "KickStart299";
}

public sealed class KickStartPack499Control : KickStartOffer
{
    public override string Path => Api.KickStart499;
    public override string Icon => "kick-start-big";
    protected override string Art => "kick-start-big";
    public override string Source => "KickStart499";

    /// <summary>The smaller one goes before it.</summary>
    public override bool IsDue => base.IsDue && !Lobby.kickStartPack299Popup.Alive();
}
