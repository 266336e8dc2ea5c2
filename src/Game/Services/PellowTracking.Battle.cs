/*
 * Declares the static calls that report a battle's course, from entering it through skills and
 * pickups to respawning. The bodies are empty, so a call has no effect.
 */
namespace AshBastion.Game;

public sealed partial class PellowTracking
{
    public static void Track_Client_Enter_Game(Stage? stageData, BaseStats statsPlayer) { }
    public static void Track_Client_Reach_Checkpoint(Stage dataStage, CheckPoint checkpoint) { }
    public static void Track_Client_LevelUp_InGame(List<SkillData> skillSelecteds) { }
    public static void Track_Client_Upgrade_Skill(List<SkillData> skillSelecteds, List<SkillData> listRnd, int idSkill) { }
    /// <summary>
    /// Wants the skills from before and after the change, so a caller has to keep the old list.
    /// </summary>
    public static void Track_Client_Refresh_Skill(string type, string cause_type, List<SkillData> previousSkills, List<SkillData> changedSkills) { }
    public static void Track_Client_Get_Ingame_Item(Pickup pickup) { }
    /// <summary>
    /// For an item given by name and amount, without a Pickup at hand.
    /// </summary>
    public static void Track_Client_Get_Ingame_Item(string typeItem, float earnAmount) { }
    public static void Track_Client_Kill_Enemies(string typeEnemy) { }
    public static void Track_Client_Save_Stage_Process(List<SkillData> skillSelecteds) { }
    public static void Track_Client_Respawn(string type, int spent_gem, int spent_live) { }
}
