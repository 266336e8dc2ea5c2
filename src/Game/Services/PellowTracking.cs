namespace AshBastion.Game;

/// <summary>Reports of what players do.</summary>
public static partial class PellowTracking
{
    public static void Track_Client_Upgrade_Skill(List<SkillData> skillSelecteds, List<SkillData> listRnd, int idSkill)
    {
    }
}
