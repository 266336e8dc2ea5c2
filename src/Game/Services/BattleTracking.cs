/*
 * Declares the static calls for a battle's reports: funnel steps, kills, saved progress, and the
 * start of stages and waves. The bodies are empty, so a call has no effect.
 */
namespace AshBastion.Game;

/// <summary>
/// The numbers are written out, so a new member does not shift the others.
/// </summary>
public enum FUNNEL_DEFAULT_STEP
{
    LOGIN = 0,
    GAME_ENTER = 2,
}

public static partial class PellowTracking
{
    public static void Track_Client_Reachability_Funnel_FTUE(FUNNEL_DEFAULT_STEP step) { }
    public static void Track_Client_Kill_Enemies(string typeEnemy) { }
    public static void Track_Client_Save_Stage_Process(List<SkillData> skillSelecteds) { }
}

/// <summary>Reports to the analytics service.</summary>
public static partial class AnalyticsTracking
{
    public static void Track_Stage_Start(int stage, string mode) { }
    public static void Track_Wave_Start(int stage, int bioFuel, int wave) { }
    public static void Track_Wave_End(string result, int stage, int bioFuel, int wave) { }
}
