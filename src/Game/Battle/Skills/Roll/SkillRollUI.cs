using AshBastion.Contract;
using AshBastion.Engine;

namespace AshBastion.Game;

/// <summary>The skill chest's roll.</summary>
public sealed partial class SkillRollUI : Component
{
    public void Open() { }
    public void Show() { }
    public void Hide() { }
    public void SetIconBossTrial() { }
}

public sealed class StatSkill : Component
{
    public void SetStatSkill(SkillData skill) { }
    public void StatGold(int idGold, int GoldReward) { }
}
