using AshBastion.Server;

namespace AshBastion.Game.Tests;

/// <summary>An arena with the real skills, guns and chests.</summary>
public abstract class SkillTest : ArenaTest
{
    protected static SkillGenerator Skills => SkillGenerator.Instance!;

    protected void OpenWithSkills(int gun = GunId.Revolver, Action? prepare = null)
    {
        GameDataManager.skill = GameTables.Skill;
        GameDataManager.rewardInGame = GameTables.Reward;
        GameDataManager.segmentID = 1000;
        GameDataManager.GameSegmentSetting = new GameSegmentABTestSetting();
        GameDataManager.GadgetEquip = [];
        prepare?.Invoke();
        Open(GameTables.Weapons.Find(w => w.id == gun));
        Player.stats[StatType.BulletDamage].UpdateBaseValue(20);
        new SceneObject("Game").Add(new GameController { player = Player.Object, playerHealth = Player.playerHealth }).Enabled = false; // without screens it has nothing to start
        new SceneObject("Pause").Add(new PauseController());
        new SceneObject("Camera").Add(new Camera());
    }

    /// <summary>Takes levels of a skill as a level-up does.</summary>
    protected static SkillData Take(int id, int level = 1)
    {
        var skill = Skills.GetSkillById(id)!;
        while (skill.currentLevel < level)
        {
            Skills.OnConfirmUpdateSkill(skill);
        }
        return skill;
    }

    protected static void Evolve(int id)
    {
        var evolution = (EvoSkill)Skills.GetSkillById(id)!;
        evolution.currentLevel++;
        evolution.ApplyAndNotify(AIController.SharedInstance!.Player.Object);
        Skills.TakeEvolution(evolution);
    }
}
