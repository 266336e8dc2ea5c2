namespace AshBastion.Game;

/// <summary>Reads the services of the battle that runs now.</summary>
public sealed class BattleFacts : RunFacts
{
    static GameController? Game => GameController.instance.OrNone();
    static MapInitializer? Map => MapInitializer.instance.OrNone();

    public override bool IsRunning => Game is not null;
    public override int Level => Game?.playerXP.OrNone()?.level ?? 0;
    public override float Experience => Game?.playerXP.OrNone()?.xp ?? 0;
    public override float HitPoints => Game?.playerHealth.OrNone()?.HP ?? 0;
    public override float Time => Map?.gameTimer.OrNone()?.timer ?? 0;
    public override int Wave => Map?.hordeSpawner.OrNone()?.indexCurrentWave ?? 0;
    public override int BossesKilled => Map?.bossKilled ?? 0;
    public override int Designs => Map?.numberDesignDrop ?? 0;
    public override int Equipments => Map?.numberEquipmentDrop ?? 0;
    public override int Gadgets => Map?.numberGadGetDrop ?? 0;
    public override int EquipmentsByTalent => Map?.numberEquipmentDropTalent ?? 0;
    public override MilestoneCheckPoint StartedFrom => Game?.checkPoint_endGame ?? MilestoneCheckPoint.START;
    public override Weapon? Gun => SkillGenerator.Instance.OrNone() is { } skills ? skills.weaponSelected : base.Gun;
    public override List<SkillData> Skills => SkillGenerator.Instance.OrNone()?.skillSelecteds ?? [];
    public override List<SkillData> AllSkills => SkillGenerator.Instance.OrNone()?._skillDatas ?? [];
}
