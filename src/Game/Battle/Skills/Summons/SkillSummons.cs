using AshBastion.Contract;
using AshBastion.Engine;

namespace AshBastion.Game;

public class SkillAttackingSummon : Component
{
    public ActiveSkill skillData;
    public virtual void UpgradeSkill(ActiveSkill skillData) => this.skillData = skillData;
    public void ShotPickSkill() { }
}

public class SkillEvoSummon : Component
{
    public EvoSkill skillData;
    public virtual void UpgradeSkill(EvoSkill skillData) => this.skillData = skillData;
}

public sealed class SkillPassiveSummon : Component
{
    public int skillID;
    public void UpgradeSkill(PassiveEffects skillData) { }
}
