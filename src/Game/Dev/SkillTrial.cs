using Microsoft.Xna.Framework.Input;

namespace AshBastion.Game;

/// <summary>
/// Skills for a single battle: <c>--trial skills=1120009:2,1120015 chest=5</c> gives one at level 2 and one at its highest.
/// N takes all weapons away and gives the next one at its highest level, L raises all owned skills, C opens a skill chest,
/// X drops one beyond the view.
/// </summary>
public sealed class SkillTrial : Component
{
    int next;

    /// <summary>Reads the arguments of the trial that is about to open.</summary>
    public static void Prepare(string[] args) => Scenes.Changed += _ =>
    {
        string Value(string key) => args.FirstOrDefault(a => a.StartsWith(key + "=", StringComparison.Ordinal))?[(key.Length + 1)..] ?? "";
        var trial = new SceneObject("Skill trial").Add(new SkillTrial());
        foreach (string entry in Value("skills").Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = entry.Split(':');
            Give(int.Parse(parts[0]), parts.Length > 1 ? int.Parse(parts[1]) : 5);
        }
        if (int.TryParse(Value("chest"), out int number))
        {
            GameDataManager.rewardInGame!.listSkillChestReward = [new ChestReward { rewardItem = number, weight = 1 }];
            trial.StartDelayMethod(1, () => GameController.instance!.skillRollUI.Open());
        }
    };

    /// <summary>Grants a skill, whether this run would offer it or not.</summary>
    public static void Give(int id, int level)
    {
        var service = SkillGenerator.Instance!;
        var skill = service.Records.activeSkills.Concat<SkillData>(service.Records.passiveEffects).Concat(service.Records.evoSkills).First(s => s.id == id);
        if (!service._skillDatas.Contains(skill))
        {
            service._skillDatas.Add(skill);
        }
        for (int before = -1; skill.currentLevel < level && skill.currentLevel != before;)
        {
            before = skill.currentLevel;
            service.OnConfirmUpdateSkill(skill);
        }
    }

    void Next()
    {
        var service = SkillGenerator.Instance!;
        var player = AIController.SharedInstance!.Player;
        var all = service.Records.activeSkills.Concat<SkillData>(service.Records.evoSkills)
            .Where(s => Templates.Has($"Skills/PF_Skill_{s.id}"))
            .OrderBy(s => s is EvoSkill evolution ? (int)evolution.combine + 0.5f : s.id - 0f).ToList();
        foreach (var summon in player.Object.GetAllInChildren<SkillSummon>())
        {
            summon.Object.SetActive(false);
        }
        player.disableAction.Flip();
        var skill = all[next++ % all.Count];
        Log.Info($"{skill.id} {skill.name}");
        Give(skill.id, 5);
    }

    public override void FrameTick()
    {
        if (Input.Pressed(Keys.N))
        {
            Next();
        }
        if (Input.Pressed(Keys.L))
        {
            foreach (var skill in SkillGenerator.Instance!.skillSelecteds.ToArray())
            {
                SkillGenerator.Instance.OnConfirmUpdateSkill(skill);
            }
        }
        if (Input.Pressed(Keys.X))
        {
            Arena.Spawn("SkillChest", AIController.SharedInstance!.Player.Position2 + new Vector2(-9, 22));
        }
        if (Input.Pressed(Keys.C))
        {
            GameController.instance!.skillRollUI.Open();
        }
    }
}
