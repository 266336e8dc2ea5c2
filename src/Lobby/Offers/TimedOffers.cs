namespace AshBastion.Game;

// The family of timed offers, a class each.

/// <summary>Comfort after a lost chapter.</summary>
public sealed class PurpleGauntletPopup : PopupInteration2_3_Base
{
    protected override string Art => "violet-gauntlet";
    protected override int Light => 0xc86aff;
    protected override string Source => "PurpleGauntlet";

    protected override void Ask(bool check, Action<Offer?> answer, Action failed) =>
        Protocol_Set.Protocol_GetPurpleGauntlet_Request(check, reply => answer(reply.data is [var pack, ..] ? new(pack, pack.Expiry) : null), failed);

    protected override void Claim() => Protocol_Set.Protocol_BuyPurpleGauntlet_Request<RewardPurpleGauntletData>(reply => ClaimReward(reply.data.UserData, reply.data.ItemList), null);

    protected override bool OpensByItself()
    {
        var game = GameDataManager.Instance!;
        bool opens = !game.purpleGauntletShowed && game.isDefeat == StateStatus.Defeat && base.OpensByItself();
        game.purpleGauntletShowed |= opens;
        return opens;
    }
}

/// <summary>An offer for somebody who cannot pay. It opens only when it has just begun; afterwards there is its button.</summary>
public abstract class ShortageOffer : PopupInteration2_3_Base
{
    const int JustBegun = 7186, JustBegunShort = 1786;      // seconds left of two hours, of half an hour

    protected override int Light => 0xffb53e;
    protected override string Source => "OutOfGold";

    protected override bool OpensByItself()
    {
        int left = Expiry - ServerTime.Now;
        return left >= JustBegun || (GameDataManager.GameSegmentSetting.packageExpireFaster && left >= JustBegunShort);
    }
}

public sealed class OutOfGoldPopup : ShortageOffer
{
    protected override string Art => "out-of-gold";

    protected override void Ask(bool check, Action<Offer?> answer, Action failed) =>
        Protocol_Set.Protocol_GetOutOfGold_Request(check, reply => answer(reply.data is [var pack, ..] ? new(pack, pack.Expiry, pack.DiscountValue) : null), failed);

    protected override void Claim() => Protocol_Set.Protocol_BuyOutOfGold_Request<RewardOutOfGoldData>(reply => ClaimReward(reply.data.UserData, reply.data.ItemList), null);
}

public sealed class NeedMoreUpgradePopup : ShortageOffer
{
    protected override string Art => "need-upgrade";

    protected override void Ask(bool check, Action<Offer?> answer, Action failed) =>
        Protocol_Set.Protocol_GetNeedMoreUpgrade_Request(check, reply => answer(reply.data is [var pack, ..] ? new(pack, pack.Expiry, pack.DiscountValue) : null), failed);

    protected override void Claim() => Protocol_Set.Protocol_BuyNeedMoreUpgrade_Request<RewardNeedMoreUpgradeData>(reply => ClaimReward(reply.data.UserData, reply.data.ItemList), null);
}

/// <summary>For somebody who has bought exactly once. Its button is all that comes by itself.</summary>
public sealed class NewbieUpSaleControl : PopupInteration2_3_Base
{
    protected override string Art => "newbie-pack";
    protected override string Source => "NewbieUpsale";

    protected override void Ask(bool check, Action<Offer?> answer, Action failed) =>
        Protocol_Set.Protocol_GetNewbieUpSale_Request(check, reply => answer(reply.data is [var pack, ..] ? new(pack, pack.Expiry) : null), failed);

    protected override void Claim() => Protocol_Set.Protocol_BuyNewbieUpSale_Request<RewardNewbieUpSaleData>(reply => ClaimReward(reply.data.UserData, reply.data.ItemList), null);
}

/// <summary>After a lost battle, once in a run of the program.</summary>
public abstract class KickStartOffer : PopupInteration2_3_Base
{
    public override void Show()
    {
        GameDataManager.showKickStart = false;
        base.Show();
    }
}

public sealed class KickStartPack299Control : KickStartOffer
{
    protected override string Art => "kick-start";
    protected override string Source => "KickStart299";

    protected override void Ask(bool check, Action<Offer?> answer, Action failed) =>
        Protocol_Set.Protocol_GetKS299_Request(check, reply => answer(reply.data is [var pack, ..] ? new(pack, pack.Expiry) : null), failed);

    protected override void Claim() => Protocol_Set.Protocol_BuyKS299_Request<KickStartPack299DataClaimResponse>(reply => ClaimReward(reply.data.user, reply.data.Items), null);
}

public sealed class KickStartPack499Control : KickStartOffer
{
    protected override string Art => "kick-start-big";
    protected override string Source => "KickStart499";

    protected override void Ask(bool check, Action<Offer?> answer, Action failed) =>
        Protocol_Set.Protocol_GetKS499_Request(check, reply => answer(reply.data is [var pack, ..] ? new(pack, pack.Expiry) : null), failed);

    protected override void Claim() => Protocol_Set.Protocol_BuyKS499_Request<KickStartPack499DataClaimResponse>(reply => ClaimReward(reply.data.user, reply.data.Items), null);
}
