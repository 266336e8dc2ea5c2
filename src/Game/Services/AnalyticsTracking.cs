/*
 * Gives the game one static call for each kind of event: ads, tutorial, stages, waves, resources,
 * purchases and campaigns. The bodies are empty, so a call has no effect beyond evaluating its
 * arguments.
 */
namespace AshBastion.Game;

/// <summary>The analytics of the game: events and properties of its players.</summary>
public sealed partial class AnalyticsTracking : Component
{
    public static void Track_Ad_Rv_Click(string? location) { }
    public static void Track_Ad_Rv_Success(string? location) { }
    public static void Track_Ad_Watched(double revenue) { }
    public static void Track_Tutorial_Start(string step) { }
    public static void Track_Tutorial_End(string step) { }
    public static void Track_Stage_Start(int stage, string mode) { }
    /// <summary>
    /// Takes the stage itself, or null, where the start takes its number.
    /// </summary>
    public static void Track_Stage_End(Stage? stage, string result, List<SkillData> skillSelecteds) { }
    public static void Track_Wave_Start(int stage, int bioFuel, int wave) { }
    /// <summary>
    /// The result comes first, then the same three numbers as at the start; being ints, they can be
    /// swapped without a compiler error.
    /// </summary>
    public static void Track_Wave_End(string result, int stage, int bioFuel, int wave) { }
    public static void Track_Buy_Resource(string itemId, ResourceType type, int value, string package) { }
    public static void Track_Spend_Resource(string itemId, ResourceType type, int value, string package) { }
    /// <summary>
    /// Names a source and its id where buying and spending name a package.
    /// </summary>
    public static void Track_Earn_Resource(string itemId, ResourceType type, int value, string source, int sourceId) { }
    public static void Track_First_Purchase(string productId, decimal price, string currency) { }
    public static void Track_Chapter_Complete(long stageId) { }
    public static void Track_Admin_Tool_Campaigns(CRMCampaignData campaign) { }
    public static void UpdateUserProperties(LoginData data) { }
}
