/*
 * Holds the shapes of the messages about discount packs, their milestones and value packs: plain
 * fields without behaviour. A reply carries its payload in data beside an error code, and the
 * payload nests packs, prices and lists of BaseRewardData. MileStone and PackPrice serve several
 * replies each, so a field changed there changes all of them. The lists have no initializer and
 * stay null when nothing fills them.
 */
namespace AshBastion.Contract;

public enum TypeDailyDiscount
{
    Daily = 0,
    Weekly = 1,
    Monthly = 2,
}

public sealed class DailyDiscountRespone
{
    public int error_code;
    public List<DailyDiscountData> data;
}

public sealed class DailyDiscountData
{
    public int total_day;
    public List<MileStone> totalDaysPurchase;
    public List<PackDiscount> packsDiscount;
}

public sealed class PackDiscount
{
    public int packID;
    public string iapID;
    public TypeDailyDiscount packType;
    public float refreshTime;
    public PackPrice packPrice;
    public string value;
    public List<BaseRewardData> itemList;
}

public sealed class PackPrice
{
    public string priceID;
    /// <summary>
    /// CostType.Free is 0, so a price whose type was never set reads as free.
    /// </summary>
    public CostType priceType;
    public float value;
    public int buyLimit;
}

public sealed class MileStone
{
    public int taskName;
    public int conditionValue;
    public TaskStatus status;
    public bool isShowItemIcon;
    public List<BaseRewardData> itemList;
}

public sealed class DailyDiscountReturn
{
    public int error_code;
    public DailyRewardReturn data;
}

public sealed class DailyRewardReturn
{
    public PackDiscount packDiscount;
    public int value;
    public List<BaseRewardData> itemList;
    public LoginData user;
    public int totalDay;
    public List<MileStone> milestone;
}

public sealed class GetMilestoneRewardRespone
{
    public int error_code;
    public List<MileStone> data;

    /// <summary>What was granted, and the player who has it now.</summary>
    public List<BaseRewardData> item_list;
    public LoginData user;
}

public sealed class IAPValuePackRespone
{
    /// <summary>
    /// Spelled errorCode here and in IAPValuePackBuyRespone, but error_code in the discount and
    /// milestone replies. Where names are matched as they stand, one spelling does not fill the
    /// other.
    /// </summary>
    public int errorCode;
    public List<IAPValuePackData> data;
}

public sealed class IAPValuePackData
{
    public int packID;
    public string iapID;
    public string packName;
    public PackPrice packPrice;
    public string value;
    public List<BaseRewardData> itemList;
    public long eqptQualityExpiry;
    public long adventureExpiry;
    public long combatCareExpiry;
    public bool isFirstGet;
}

public sealed class IAPValuePackBuyRespone
{
    public int errorCode;
    public List<IAPValuePackBuyData> data;
}

public sealed class IAPValuePackBuyData
{
    public List<BaseRewardData> itemList;
    public LoginData loginData;
}

public sealed class ChoiceItemPostData
{
    public List<BaseRewardData> items;
}
