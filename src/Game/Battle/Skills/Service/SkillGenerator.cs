using AshBastion.Contract;
using AshBastion.Engine;

namespace AshBastion.Game;

/// <summary>The skills of the running battle: what is on offer, what is owned, what each one has dealt.</summary>
[RunOrder(Started = -30)]
public sealed partial class SkillGenerator : Component
{
    public static SkillGenerator? Instance { get; private set; }

    /// <summary>A free re-roll of the level-up choices is allowed.</summary>
    public static bool CanReroll { get; set; }

    /// <summary>Owned skills in the order of acquisition; the gun's own skill is the first.</summary>
    public List<SkillData> skillSelecteds = [];

    public Dictionary<int, SkillAttackingSummon> activeSkills = [];
    public Dictionary<int, SkillPassiveSummon> passiveSkills = [];
    public Dictionary<int, SkillEvoSummon> evoSkills = [];
    public Dictionary<int, SceneObject> activeSkillPrefs = [];
    public Dictionary<int, float> totalSkillDamages = [];
    public Weapon? weaponSelected;
    public List<SkillData> _skillDatas = [];
    public List<ActiveSkill> tempActiveSkills = [];
    public List<SkillData> listSkillRnd = [];
    public bool stopPlayActiveSkill;
    public int numActiveSelect;

    public List<SkillData> GetRandom(int num, bool ClickRefesh) => [];
    public SkillData? GetSkillById(int id) => _skillDatas.Find(s => s.id == id);
    public void OnConfirmUpdateSkill(SkillData e) { }
    public void ApplyRandomSkill(PowerupType powerupType) { }
    public void AddTotalDamageSkill(int id) => totalSkillDamages.TryAdd(id, 0);
    public void AddSkillDamage(int id, float damage) { }
    public void LoadSkillProgress() { }
    public void LoadSkillFromCheckPointData() { }
    public void StopPlayActiveSkills() { }
    public void ContinueActiveSkills() { }
}
