using AshBastion.Contract;
using AshBastion.Engine;
using AshBastion.Game;
using AshBastion.Server;
using Microsoft.Xna.Framework.Input;
using Input = AshBastion.Engine.Input;

namespace AshBastion.Desktop;

/// <summary>
/// For developers: a battle at once, without server and lobby. <c>--battle 1000000 1120009:5 1120015 chest</c> begins a stage
/// with these skills at these levels. The player cannot die; C opens a skill chest, L gives a level of every owned skill,
/// N takes all weapons away and gives the next one at its highest level.
/// </summary>
static class TestBattle
{
    public static void Open(string[] words)
    {
        GameDataManager.enemy = Config<DataEnemyResponse>("enemy").data.enemy;
        GameDataManager.stages = Config<StageDataResponse>("stage").data.config;
        GameDataManager.character = Config<CharacterDataResponse>("character").data.c;
        GameDataManager.skill = Config<SkillDataRespond>("skill").data.skill;
        GameDataManager.weaponDatas = Config<WeaponDataResponse>("weapon").weaponDatas.datas;
        GameDataManager.rewardInGame = Config<InGameRewardDataRespond>("reward").data.reward;
        GameDataManager.LoginData = new LoginData { dataStage = new DataStage { idStageCurrent = 1000009 } };
        Templates.Add("Managers/GameDataManager", o => o.Add(new GameDataManager()));
        BattleScene.Add();

        var numbers = words.Select(w => w.Split(':')).Where(w => int.TryParse(w[0], out _)).Select(w => (Id: int.Parse(w[0]), Level: w.Length > 1 ? int.Parse(w[1]) : 1)).ToList();
        int stage = numbers.Find(n => n.Id is >= 1000000 and < 1100000).Id;
        int gun = numbers.Find(n => SkillApplication.IsGun(n.Id)).Id;
        var character = GameDataManager.character.baseStats;
        SelectedMap.Stage = GameDataManager.stages.listStages.Find(s => s.stageID == stage) ?? GameDataManager.stages.listStages[0];
        Loadout.CharacterSelection = character;
        Loadout.GunSelection = GameDataManager.weaponDatas.weapons.Find(w => w.id == gun) ?? GameDataManager.weaponDatas.weapons[0];
        Loadout.skill = GameDataManager.skill;
        Loadout.stats = new StatsHolder();
        Loadout.stats[StatType.BulletDamage].UpdateBaseValue(character.attack);
        Loadout.stats[StatType.MaxHP].UpdateBaseValue(character.hp * 1000);
        Scenes.Changed += _ =>
        {
            if (MapBeginConfigure.Instance.OrNone() is { currentMap: null } floors)
            {
                floors.InitNextFloor();
            }
            var helper = new SceneObject("Developer").Add(new Helper());
            foreach (var (id, level) in numbers)
            {
                helper.Give(id, level);
            }
            if (words.Contains("chest"))
            {
                GameController.instance!.skillRollUI.Open();
            }
        };
        Scenes.Load(BattleScene.For(PlayMode.Normal));
    }

    static T Config<T>(string name) => Json.Read<T>(ConfigFiles.Find(name)!.Bytes)!;

    sealed class Helper : Component
    {
        public void Give(int id, int level)
        {
            var skills = SkillGenerator.Instance!;
            var skill = skills._skillDatas.Find(s => s.id == id)
                ?? skills.Records.activeSkills.Concat<SkillData>(skills.Records.evoSkills).FirstOrDefault(s => s.id == id);
            if (skill is null)
            {
                return;
            }
            if (!skills._skillDatas.Contains(skill))
            {
                skills._skillDatas.Add(skill);
            }
            while (skill.currentLevel < (skill is EvoSkill ? 1 : level))
            {
                skills.OnConfirmUpdateSkill(skill);
            }
        }

        int next;

        void Next()
        {
            var skills = SkillGenerator.Instance!;
            var all = skills.Records.activeSkills.Concat<SkillData>(skills.Records.evoSkills)
                .Where(s => Templates.Has($"Skills/PF_Skill_{s.id}")).OrderBy(s => s is EvoSkill e ? (int)e.combine * 10 + 1 : s.id * 10).ToList();
            foreach (var summon in AIController.SharedInstance!.Player.Object.GetAllInChildren<SkillSummon>())
            {
                summon.Object.SetActive(false);
            }
            AIController.SharedInstance.Player.disableAction.Flip();
            var skill = all[next++ % all.Count];
            Log.Info($"{skill.id} {skill.name}");
            Give(skill.id, 5);
        }

        public override void FrameTick()
        {
            if (Input.Pressed(Keys.C))
            {
                GameController.instance!.skillRollUI.Open();
            }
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
        }
    }
}
