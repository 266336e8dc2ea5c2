namespace AshBastion.Game;

public static partial class PellowTracking
{
    public static void Track_Client_Enter_Game(Stage? stage, BaseStats player)
    {
    }

    public static void Track_Client_LevelUp_InGame(List<SkillData> skills)
    {
    }

    public static void Track_Client_Get_Ingame_Item(Pickup pickup)
    {
    }
}
