using AshBastion.Server;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class WeaponTests : SkillTest
{
    /// <summary>Records that only hold the values of another skill's later shots.</summary>
    static bool IsValuesOnly(int id) => id is 1120018 or 1120022 or 1120023 or 1120031;

    public static TheoryData<int, int> AllWeapons()
    {
        var data = new TheoryData<int, int>();
        foreach (var skill in GameTables.Skill.activeSkills.Where(s => !SkillApplication.IsGun(s.id)))
        {
            data.Add(skill.id, 1);
            data.Add(skill.id, 5);
        }
        foreach (var skill in GameTables.Skill.evoSkills.Where(s => !SkillApplication.IsGunEvolution(s.id) && !IsValuesOnly(s.id)))
        {
            data.Add(skill.id, 1);
        }
        return data;
    }

    [Fact]
    public void EverySkillHasItsWeaponItsIconAndItsTexts()
    {
        CombatTemplates.Add();
        var faults = new List<string>();
        var all = GameTables.Skill.activeSkills.Concat<SkillData>(GameTables.Skill.passiveEffects).Concat(GameTables.Skill.evoSkills).Concat(GameTables.Skill.rewardSkills);
        foreach (var skill in all.Where(s => !IsValuesOnly(s.id)))
        {
            bool gun = SkillApplication.IsGun(skill.id) || SkillApplication.IsGunEvolution(skill.id);
            string template = gun ? $"Weapons/Weapon_{skill.id}" : $"Skills/PF_Skill_{skill.id}";
            Expect(skill is RewardSkill || Templates.Has(template), template);
            Expect(ArtLibrary.Has($"Icon/icon_skill_{skill.id}"), $"icon of {skill.id}");
            Expect(skill.name is { Length: > 0 } && skill.listDescription is { Count: > 0 } texts && texts.TrueForAll(t => t.Length > 0), $"texts of {skill.id}");
        }
        Assert.Empty(faults);

        void Expect(bool found, string what)
        {
            if (!found)
            {
                faults.Add(what);
            }
        }
    }

    [Theory]
    [MemberData(nameof(AllWeapons))]
    public void EveryWeaponHurtsWhoStandsAroundAndIsCreditedWithIt(int id, int level)
    {
        OpenWithSkills(prepare: () =>
        {
            GameDataManager.segmentID = id is >= 1120024 and <= 1120027 ? 1002 : 1000;
            GameDataManager.LoginData = new LoginData();
        });
        Player.disableAction.Flip(); // the gun is silent
        if (Skills.GetSkillById(id) is null)
        {
            var late = Skills.Records.activeSkills.Concat<SkillData>(Skills.Records.evoSkills).First(s => s.id == id);
            Skills._skillDatas.Add(late);
        }
        for (int i = 0; i < 12; i++)
        {
            var place = Vec.FromAngle(i * 30) * (1.5f + i % 3 * 1.7f);
            Place(place.X, place.Y, 1_000_000);
        }
        Take(id, level);
        Run(14);
        Assert.True(Skills.totalSkillDamages[id] > 0, "it dealt nothing");
        float lost = AIController.aiComponents.Sum(ai => ai.Object.Get<Health>()!.maxHP - ai.Object.Get<Health>()!.HP);
        Assert.InRange(Skills.totalSkillDamages[id], lost * 0.9f, lost * 1.1f + 30);
    }

    [Fact]
    public void AVolleyKeepsItsRhythmAndNoBonusStopsTime()
    {
        var neutral = new StatMod();
        var schedule = new Schedule();
        schedule.Set(3, 0.2f, 2, single: false);
        Assert.Equal([0.2f, 0.2f, 1.6f], schedule.Waits.Select(w => MathF.Round(w, 3)));
        Assert.True(schedule.Advance(0.001f, neutral), "a new level attacks at once");

        schedule.SetCycle(0.2f, 0.1f);
        var hasty = new StatMod();
        hasty.AddMultiplierBonus(1e6f);
        int attacks = 0;
        for (int i = 0; i < 50; i++)
        {
            attacks += schedule.Advance(0.02f, hasty) ? 1 : 0;
        }
        Assert.InRange(attacks, 1, 25);
    }

    [Fact]
    public void AGadgetChangesOneBattleAndNotTheConfiguration()
    {
        int before = GameTables.Skill.activeSkills.Find(s => s.id == 1120007)!.listNumberOfProjecttiles[0];
        for (int battle = 0; battle < 2; battle++)
        {
            World.Reset();
            OpenWithSkills(prepare: () => GameDataManager.GadgetEquip = [new Gadget { itemRelateSkill = [1120007], current_rarity = Rarity.Epic }]);
            GameDataManager.GadgetEquip = [new Gadget { itemRelateSkill = [1120007], current_rarity = Rarity.Epic }];
            Take(1120007);
            Assert.Equal(before + 2, Skills.activeSkills[1120007].numProjectiles);
        }
        Assert.Equal(before, GameTables.Skill.activeSkills.Find(s => s.id == 1120007)!.listNumberOfProjecttiles[0]);
    }
}
