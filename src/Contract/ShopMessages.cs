/*
 * Gives the shop's answers their JSON shape, from pack lists and timed offers to monthly cards,
 * growth funds, piggy banks and campaigns. An envelope pairs an error code with data, which nests
 * packs, prices and lists of BaseRewardData; answers to claims may add the player's state.
 * System.Text.Json skips public fields unless its options set IncludeFields, and JsonPropertyName
 * alone does not change that. A field without the attribute goes by its own name and the options'
 * naming policy. Missing keys leave 0, false or null, so callers check lists and nested objects
 * before using them.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace AshBastion.Contract;

/// <summary>
/// Shared by shop items, starter packs, timed and endless offers, growth funds, piggy banks and
/// campaigns, so a changed key here reaches them all. Monthly cards use PriceMonthlyCard instead.
/// </summary>
public sealed class PriceData
{
    /// <summary>
    /// An enum here, while PriceMonthlyCard reads the same key as text. Without a converter for
    /// enum names, System.Text.Json takes only a number.
    /// </summary>
    [JsonPropertyName("price_type")] public CostType priceType;
    /// <summary>
    /// A float holds about seven digits: 4.99 read here and widened to double no longer equals the
    /// double 4.99, so round before comparing or adding up.
    /// </summary>
    [JsonPropertyName("value")] public float priceValue;
    [JsonPropertyName("buy_limit_per_day")] public int countLimitPerDay;
    [JsonPropertyName("price_rarity")] public Rarity priceRarity;
    [JsonPropertyName("_id")] public string dataId;
}

public sealed class ShopDataResponse
{
    /// <summary>
    /// Without an attribute the key is "errorCode" itself, not the "error_code" that
    /// TimedOfferResponse reads. Code that treats the envelopes alike has to know both.
    /// </summary>
    public int errorCode;
    public List<GroupData> data;
}

public sealed class GroupData
{
    [JsonPropertyName("item_group_ID")] public PackageType groupId;
    [JsonPropertyName("item_group_order")] public int groupOrder;
    [JsonPropertyName("item_group_start")] public int groupStart;
    [JsonPropertyName("item_group_start_value")] public int groupStartValue;
    [JsonPropertyName("item_group_expiry")] public int groupExpiry;
    [JsonPropertyName("item_group_expiry_value")] public int groupExpiryValue;
    [JsonPropertyName("item_group_special_condition")] public int groupSpecialCondition;
    [JsonPropertyName("item_group_special_condition_value")] public int groupSpecialConditionValue;
    [JsonPropertyName("items")] public List<GroupItemData> packItems;
    /// <summary>
    /// Null when the key is absent or null, which keeps "no expiry given" apart from 0. A plain int
    /// would fail on a JSON null.
    /// </summary>
    public int? starter_pack_expiry;
}

public sealed class GroupItemData
{
    [JsonPropertyName("pack_id")] public int packId;
    public string itemName;
    [JsonPropertyName("value_up_open")] public int upOpen;
    [JsonPropertyName("value_down_open")] public int downOpen;
    [JsonPropertyName("free_ads_cooldown")] public int adsCoolDown;
    [JsonPropertyName("is_x2_value")] public bool isX2Value;
    public int discount;
    [JsonPropertyName("item_list")] public List<BaseRewardData> rewards;
    /// <summary>
    /// A list under the key "cost", so one item can have several prices; the other packs here have
    /// a single object under "price".
    /// </summary>
    [JsonPropertyName("cost")] public List<PriceData> price;
    [JsonPropertyName("time_remaining")] public int timeRemaining;
}

public sealed class BuyPackDataResponse
{
    public int errorCode;
    public RewardData data;
}

/// <summary>
/// The item comes back in the type that GroupData.packItems holds, so its packId can be matched
/// with the entry in a list loaded earlier.
/// </summary>
public sealed class RewardData
{
    [JsonPropertyName("item_list")] public List<BaseRewardData> rewards;
    [JsonPropertyName("group_item")] public GroupItemData itemData;
    [JsonPropertyName("user")] public LoginData userData;
}

public sealed class StarterPackDataResponse
{
    public int error_code;
    public List<StarterPackData> data;
}

/// <summary>
/// The expiry belongs to the offer, not to a pack: all entries of Pack share it.
/// </summary>
public sealed class StarterPackData
{
    [JsonPropertyName("offer_id")] public int OfferId;
    [JsonPropertyName("items")] public List<StarterIapPack> Pack;
    [JsonPropertyName("pack_expiry")] public int Expiry;
}

public sealed class StarterIapPack
{
    [JsonPropertyName("pack_id")] public int PackId;
    [JsonPropertyName("iap_id")] public string IapID;
    [JsonPropertyName("price")] public PriceData Price;
    [JsonPropertyName("item_list")] public List<BaseRewardData> Items;
}

/// <summary>The answer to all that ask for a timed offer.</summary>
public sealed class TimedOfferResponse
{
    public int error_code;
    public List<TimedOfferData> data;
}

/// <summary>
/// One shape serves offers whose expiry keys differ. Keys that match no field land in More, and
/// Expiry takes the first there that ends in "_expiry": "out_of_gold_expiry": 1700000000 gives
/// 1700000000. It is null when More is null, when no key matches, or when the matched value is not
/// a number, even if a second key would fit. A number that is no whole int makes GetInt32 throw on
/// access, not on reading. A field added here for such a key would keep it out of More, and Expiry
/// would miss it.
/// </summary>
public sealed class TimedOfferData
{
    [JsonPropertyName("pack_id")] public int PackId;
    [JsonPropertyName("iap_id")] public string IapId;
    [JsonPropertyName("pack_name")] public string PackName;
    [JsonPropertyName("price")] public PriceData Price;
    [JsonPropertyName("item_list")] public List<BaseRewardData> ItemList;
    [JsonPropertyName("discount_value")] public int DiscountValue;

    /// <summary>Each offer's end has a key of its own, such as "out_of_gold_expiry".</summary>
    [JsonExtensionData] public Dictionary<string, JsonElement> More;

    /// <summary>Unix seconds. Without it the offer could begin, but has not.</summary>
    [JsonIgnore] public int? Expiry => More?.FirstOrDefault(pair => pair.Key.EndsWith("_expiry", StringComparison.Ordinal)).Value is { ValueKind: JsonValueKind.Number } end ? end.GetInt32() : null;
}

/// <summary>The answer to a claim: what was granted, and the player's new state.</summary>
public sealed class GrantedResponse
{
    public int error_code;
    public GrantedRewards data;
}

/// <summary>
/// UserData is a whole LoginData, unlike the "user" in a monthly card's claim, which has two values
/// only.
/// </summary>
public sealed class GrantedRewards
{
    [JsonPropertyName("user")] public LoginData UserData;
    [JsonPropertyName("item_list")] public List<BaseRewardData> ItemList;
}

public sealed class EndlessGoodiesDataResponse
{
    public int error_code;
    public EndlessGoodiesData data;
}

/// <summary>
/// The expiry applies to the whole list, while opensAt is set for each pack, so a pack can still be
/// closed in a list that already runs.
/// </summary>
public sealed class EndlessGoodiesData
{
    [JsonPropertyName("shop_live_ops_expiry")] public int Expiry;
    [JsonPropertyName("shop_live_ops")] public List<IapEndlessGoodies> packs;
}

public sealed class IapEndlessGoodies
{
    [JsonPropertyName("pack_id")] public int packId;
    [JsonPropertyName("iap_id")] public string iapId;
    public PriceData price;
    [JsonPropertyName("item_list")] public List<BaseRewardData> ItemDatas;

    /// <summary>Unix seconds from which it can be taken; 0 where it can now.</summary>
    [JsonPropertyName("opens_at")] public int opensAt;
}

public sealed class BuyEndlessDataResponse
{
    public int error_code;
    public BuyEndlessData data;
}

/// <summary>
/// Repeats the two "shop_live_ops" keys of EndlessGoodiesData beside the rewards, so a caller can
/// renew its list of packs from the answer to a purchase.
/// </summary>
public sealed class BuyEndlessData
{
    [JsonPropertyName("item_list")] public List<BaseRewardData> rewardData;
    [JsonPropertyName("shop_live_ops_expiry")] public int Expiry;
    [JsonPropertyName("shop_live_ops")] public List<IapEndlessGoodies> packs;
    public LoginData user;
}

public sealed class ChoiceChestDataResponse
{
    public int error_code;
    public ChoiceChestData data;
}

public sealed class ChoiceChestData
{
    [JsonPropertyName("item_list")] public List<BaseRewardData> Rewards;
    public LoginData user;
}

public sealed class IAPMonthlyCardDataResponse
{
    public int error_code;
    public List<IAPMonthlyCardData> data;
}

public sealed class IAPMonthlyCardData
{
    [JsonPropertyName("iap_id")] public string iapID;
    [JsonPropertyName("pack_id")] public int packID;
    [JsonPropertyName("pack_name")] public string packName;
    /// <summary>
    /// 0 when the key is missing, whereas timeLeftIAP is then null; test that one to tell "not
    /// given" from "none left".
    /// </summary>
    [JsonPropertyName("expiry_date")] public int expiryDate;
    public PriceMonthlyCard price;
    [JsonPropertyName("item_list")] public List<BaseRewardData> itemList;
    [JsonPropertyName("daily_reward")] public List<BaseRewardData> dailyReward;
    public List<Bonus> bonus;
    [JsonPropertyName("time_left")] public int? timeLeftIAP;
    [JsonPropertyName("is_claim_daily_reward")] public bool isClaim;
}

/// <summary>
/// Apart from PriceData because the price type is text here. A daily limit or rarity in the JSON
/// has no field to go to and is skipped by default.
/// </summary>
public sealed class PriceMonthlyCard
{
    [JsonPropertyName("_id")] public string id;
    [JsonPropertyName("price_type")] public string priceType;
    public float value;
}

public sealed class Bonus
{
    [JsonPropertyName("bonus_id")] public int bonusID;
    [JsonPropertyName("bonus_content")] public string bonusContent;
    /// <summary>
    /// Text, so a kind that the game does not know is still read without an error, and the code
    /// that uses it must cope with it.
    /// </summary>
    [JsonPropertyName("bonus_type")] public string bonusType;
    public int value;
}

public sealed class MonthlyCardRewardResponse
{
    public int error_code;
    public MonthlyCardReward data;
}

public sealed class MonthlyCardReward
{
    [JsonPropertyName("item_list")] public List<BaseRewardData> itemList;
    [JsonPropertyName("monthly_card")] public List<IAPMonthlyCardData> monthlyCardData;
    public userMonthlyCard user;
}

/// <summary>
/// Not a LoginData, although it comes under the same key "user". It has only these two values, so
/// copy them into the player's state; putting it in place of that state would lose the rest.
/// </summary>
public sealed class userMonthlyCard
{
    public int gem;
    [JsonPropertyName("skip_ads")] public bool skipAds;
}

public sealed class IAPDataResponse
{
    [JsonPropertyName("error_code")] public int errorCode;
    public IAPData data;
}

public sealed class IAPData
{
    public string name;
    [JsonPropertyName("file_name")] public string fileName;
    public string version;
    public string md5;
    public IAPConfig config;
}

/// <summary>
/// A section that the JSON leaves out is null here, so check each before going down into its
/// groups.
/// </summary>
public sealed class IAPConfig
{
    [JsonPropertyName("growth_funds")] public GrowthFundsData growthFundsData;
    [JsonPropertyName("daily_discount")] public DailyDiscountData dailyDiscountData;
}

/// <summary>
/// Describes what is for sale: groups, then packages, then rewards. How far a player has come is in
/// GrowthFundsDataUser, and pack_id is the key that both sides have.
/// </summary>
public sealed class GrowthFundsData
{
    [JsonPropertyName("offer_id")] public int offerID;
    [JsonPropertyName("offer_start_condition")] public int offerStartCondition;
    [JsonPropertyName("offer_expiry_value")] public int offerExpiryValue;
    [JsonPropertyName("offer_special_condition")] public int offerSpecialCondition;
    [JsonPropertyName("offer_special_condition_value")] public int offerSpecialConditionValue;
    [JsonPropertyName("packages_group")] public List<GroupPackageData> groupPackages;
}

/// <summary>
/// Needed as a level of its own because each group in the JSON is an object with a "packages" key,
/// not a bare list.
/// </summary>
public sealed class GroupPackageData
{
    public List<PackageData> packages;
}

public sealed class PackageData
{
    [JsonPropertyName("pack_id")] public int packID;
    [JsonPropertyName("iap_id")] public string iapID;
    [JsonPropertyName("item_list")] public List<BaseRewardData> rewardDatas;
    [JsonPropertyName("price")] public PriceData priceData;
}

public sealed class GrowthFundsDataUserResponse
{
    [JsonPropertyName("error_code")] public int errorCode;
    public List<GrowthFundsDataUser> data;
}

public sealed class GrowthFundsDataUser
{
    /// <summary>
    /// A number here, while the "_id" of PriceData and PiggyBankUserData is text. A quoted number
    /// fails unless the options allow reading numbers from strings.
    /// </summary>
    [JsonPropertyName("_id")] public int id;
    [JsonPropertyName("pack_id")] public int packID;
    /// <summary>
    /// An enum, unlike the text under "pack_name" in timed offers, monthly cards and piggy banks.
    /// </summary>
    [JsonPropertyName("pack_name")] public TypePack packName;
    public List<int> progress;
    public bool status;
}

public sealed class GrowthFundsRewardDataResponse
{
    [JsonPropertyName("error_code")] public int errorCode;
    public GrowthFundsRewardData data;
}

public sealed class GrowthFundsRewardData
{
    [JsonPropertyName("item_list")] public List<BaseRewardData> rewardDatas;
    /// <summary>
    /// The key "growth_funds" holds the player's entries here, but the fund's description in
    /// IAPConfig. The two types cannot stand in for each other.
    /// </summary>
    [JsonPropertyName("growth_funds")] public List<GrowthFundsDataUser> data;
    [JsonPropertyName("user")] public LoginData userData;
}

public sealed class PiggyBankUserResponse
{
    [JsonPropertyName("error_code")] public int ErrorCode;
    [JsonPropertyName("data")] public List<PiggyBankUserData> PiggyBankUserDataConfig;
}

/// <summary>
/// Gems are whole numbers, values are floats, and nothing here keeps the current ones between their
/// bounds. With missing keys minimum and maximum are both 0, so guard a division by the maximum or
/// by the span.
/// </summary>
public sealed class PiggyBankUserData
{
    [JsonPropertyName("_id")] public string Id;
    [JsonPropertyName("iap_id")] public string IAPId;
    [JsonPropertyName("pack_name")] public string PackName;
    [JsonPropertyName("pack_id")] public int PackId;
    [JsonPropertyName("price")] public PriceData Price;
    [JsonPropertyName("current_gem")] public int CurrentGem;
    [JsonPropertyName("description")] public string Description;
    [JsonPropertyName("current_progress")] public float CurrentProgress;
    [JsonPropertyName("current_value")] public float CurrentValue;
    [JsonPropertyName("min_gem")] public int MinGem;
    [JsonPropertyName("max_gem")] public int MaxGem;
    [JsonPropertyName("min_value")] public float MinValue;
    [JsonPropertyName("max_value")] public float MaxValue;
    /// <summary>
    /// Null when no end is given; do not read that as 0, which would look long past.
    /// </summary>
    [JsonPropertyName("expiry_date")] public int? ExpiryDate;
}

public sealed class PiggyBankPurchaseData
{
    [JsonPropertyName("error_code")] public int ErrorCode;
    [JsonPropertyName("data")] public PiggyBankItemList PiggyBankItemLists;
}

/// <summary>
/// Returns one bank where PiggyBankUserResponse has a list, so find the entry to replace by its Id.
/// There is no "user" here, so the rewards alone tell what the player gained.
/// </summary>
public sealed class PiggyBankItemList
{
    [JsonPropertyName("item_list")] public List<BaseRewardData> BaseRewardDatas;
    [JsonPropertyName("piggy_bank")] public PiggyBankUserData PiggyBankUserData;
}

public sealed class CRMCampaignDataResponse
{
    public int error_code;
    public List<CRMCampaignData> data;
}

/// <summary>
/// A campaign with its packs, conditions, restrictions and pictures as plain data. Nothing here
/// evaluates a trigger or a restriction; that is left to the code that reads them.
/// </summary>
public sealed class CRMCampaignData
{
    [JsonPropertyName("id")] public int campaignID;
    [JsonPropertyName("description")] public string campaignDescription;
    [JsonPropertyName("iap_pack")] public List<CRMCampaignIAPPack> IapPacks;
    [JsonPropertyName("appear")] public List<string> campaignAppearLocation;
    [JsonPropertyName("trigger_condition")] public List<CRMCapaignTriggerCondition> CampaignTriggerConditions;
    [JsonPropertyName("trigger_rule")] public string campaignRule;
    /// <summary>
    /// Start, end and timer are long, while the other expiries here are int. Narrowing one to int
    /// would lose values above 2147483647.
    /// </summary>
    [JsonPropertyName("start")] public long campaignStart;
    [JsonPropertyName("end")] public long campaignEnd;
    [JsonPropertyName("timer")] public long campaignTimer;
    [JsonPropertyName("buy_chances")] public int campaignBuyChances;
    [JsonPropertyName("order")] public int campaignOrder;
    [JsonPropertyName("repeat_condition")] public List<CRMCampaignRepeatCondition> campaignRepeatCondition;
    [JsonPropertyName("repeat")] public bool campaignRepeat;
    [JsonPropertyName("repeat_times")] public long campaignRepeatTimes;
    [JsonPropertyName("repeat_cooldown")] public long campaignRepeatCooldown;
    [JsonPropertyName("repop_mainmenu")] public bool campaignRepopupMainMenu;
    [JsonPropertyName("restriction")] public List<CRMCampaignRestriction> campaignRestrictions;
    [JsonPropertyName("restriction_tag")] public List<string> campaignRestrictionTags;
    [JsonPropertyName("asset")] public List<CRMCampaignAsset> campaignAssets;
    [JsonPropertyName("template")] public int campaignTemplate;
}

public sealed class CRMCampaignIAPPack
{
    [JsonPropertyName("name")] public string campaignName;
    /// <summary>
    /// The pack's id, under the same key "id" as the campaign's own one level up. Keep the two
    /// apart when claiming or looking up.
    /// </summary>
    [JsonPropertyName("id")] public int packId;
    [JsonPropertyName("sku")] public string campaignSku;
    [JsonPropertyName("price")] public PriceData campaignPrice;
    /// <summary>
    /// Null when the JSON gives no earlier price, so there may be nothing to strike through.
    /// </summary>
    [JsonPropertyName("original_price")] public float? campaignOiginalPrice;
    [JsonPropertyName("discount_percentage")] public float campaignDiscountPercentage;
    [JsonPropertyName("item_list")] public List<BaseRewardData> campaignRewardList;
}

/// <summary>
/// Has the same three keys as CRMCampaignRepeatCondition, but the type is another enum, so the same
/// number need not mean the same in both.
/// </summary>
public sealed class CRMCapaignTriggerCondition
{
    public CRMTriggerConditionEnum condition_type;
    public string condition_operation;
    public int condition_value;
}

public sealed class CRMCampaignRepeatCondition
{
    public CRMRepeatConditionType condition_type;
    public string condition_operation;
    public int condition_value;
}

/// <summary>
/// Its keys lack the "condition_" of the trigger and repeat conditions, and the type is a bare int,
/// so any number is accepted.
/// </summary>
public sealed class CRMCampaignRestriction
{
    [JsonPropertyName("type")] public int restriction_type;
    [JsonPropertyName("operation")] public string restriction_operation;
    [JsonPropertyName("value")] public int restriction_value;
}

public sealed class CRMCampaignAsset
{
    [JsonPropertyName("type")] public int asset_type;
    [JsonPropertyName("width")] public int asset_width;
    [JsonPropertyName("height")] public int asset_height;
    [JsonPropertyName("x")] public int asset_x;
    [JsonPropertyName("y")] public int asset_y;
    [JsonPropertyName("online")] public bool asset_online;
    [JsonPropertyName("value")] public string asset_value;
}

public sealed class CRMPopupDataClaimResponse
{
    public int error_code;
    public CRMPopupDataClaim data;
}

public sealed class CRMPopupDataClaim
{
    [JsonPropertyName("item_list")] public List<BaseRewardData> Items;
    public LoginData user;
}
