namespace AshBastion.Game;

/// <summary>
/// What the running battle tells about itself. Reports, tracking and analytics read it here and know no battle; outside of
/// one everything is 0.
/// </summary>
public class RunFacts
{
    public static RunFacts Now { get; set; } = new();

    static RunFacts() => World.WasReset += () => Now = new();

    public virtual bool IsRunning => false;
    public virtual int Level => 0;
    public virtual float Experience => 0;
    public virtual float HitPoints => 0;

    /// <summary>Seconds on the run clock.</summary>
    public virtual float Time => 0;
    public virtual int Wave => 0;
    public virtual int BossesKilled => 0;
    public virtual int Designs => 0;
    public virtual int Equipments => 0;
    public virtual int Gadgets => 0;

    /// <summary>Items that a talent made enemies drop.</summary>
    public virtual int EquipmentsByTalent => 0;

    /// <summary>The checkpoint from which the run started.</summary>
    public virtual MilestoneCheckPoint StartedFrom => MilestoneCheckPoint.START;

    public virtual Weapon? Gun => Loadout.GunSelection;
    public virtual List<SkillData> Skills => [];

    /// <summary>Owned or not.</summary>
    public virtual List<SkillData> AllSkills => [];
}
