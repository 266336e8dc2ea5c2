using Xunit;

namespace AshBastion.Game.Tests;

public sealed class ChoiceTests : SkillTest
{
    [Fact]
    public void TheFirstTwoLevelsOfferOnlyWeapons()
    {
        OpenWithSkills();
        for (int draw = 0; draw < 2; draw++)
        {
            var choices = Skills.GetRandom(3, false);
            Assert.Equal(3, choices.Distinct().Count());
            Assert.All(choices, choice => Assert.IsType<ActiveSkill>(choice));
        }
    }

    /// <summary>The lobby says so after the battle that opens a skill, and only then.</summary>
    [Theory]
    [InlineData(1000000, 1, false, "")]
    [InlineData(1000003, 9, false, "1120028 1120029")]
    [InlineData(1000000, 1, true, "1120005 1120008")]
    [InlineData(1000004, 9, true, "1120003 1120004")]
    public void ABattleAnnouncesWhatItOpens(int stage, int battles, bool isLimited, string announced)
    {
        OpenWithSkills(prepare: () => GameDataManager.GameSegmentSetting.limitPoolSkill2 = isLimited);
        SaveSystem.data = new SaveData();
        PlayerDataPrefs.PlayBattleCount = battles;
        new SceneObject("Data").Add(new GameDataManager()).CheckUnlockSkill(new Stage { stageID = stage }, true);
        Assert.Equal(announced, string.Join(' ', SaveSystem.data.unlockSkillFeature.newSkills.Order()));
    }

    /// <summary>Whole runs by chance: whatever is offered can be taken, and it ends with rewards. The first battles have a script beside it.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(30, true)]
    public void WhateverIsOfferedCanBeTaken(int seed, bool scripted = false)
    {
        OpenWithSkills(prepare: () => GameDataManager.segmentID = scripted ? 1001 : 1000);
        SelectedMap.Stage!.stageID = ChapterId.First;
        GameDataManager.Instance!.LoadDataSegment();
        Rng.Seed(seed);
        for (int level = 0; level < 200; level++)
        {
            Player.playerXP.level = level + 2;
            var choices = Skills.GetRandom(3, ClickRefesh: level % 5 == 0);
            Assert.NotEmpty(choices);
            if (choices[0] is RewardSkill)
            {
                Assert.True(level > 30, "rewards came while there was something to raise");
                Assert.All(Skills.skillSelecteds, s => Assert.True(s is EvoSkill || s.currentLevel == 5));
                return;
            }
            Assert.Equal(choices.Count, choices.Distinct().Count());
            Assert.All(choices, c => Assert.True(c.currentLevel < (c is EvoSkill ? 1 : 5), $"{c.id} is at its end"));
            var evolved = Skills.skillSelecteds.OfType<EvoSkill>().Select(e => e.id).ToHashSet();
            Assert.All(choices.OfType<ActiveSkill>(), c => Assert.DoesNotContain(c.evoId, evolved));
            var pick = choices[Rng.Range(0, choices.Count)];
            if (pick is EvoSkill)
            {
                Evolve(pick.id);
            }
            else
            {
                Skills.OnConfirmUpdateSkill(pick);
            }
            Assert.InRange(Skills.skillSelecteds.Count(s => s is PassiveEffects), 0, 6);
            Assert.InRange(Skills.skillSelecteds.Count(s => s is not PassiveEffects), 0, 6);
        }
        Assert.Fail("the skills never came to an end");
    }

    /// <summary>All weapons are full, and the last of them can evolve.</summary>
    [Fact]
    public void AReadyEvolutionDoesNotComeWithEveryLevel()
    {
        OpenWithSkills();
        foreach (int weapon in new[] { GunId.Revolver, 1120000, 1120001, 1120002, 1120005, 1120009 })
        {
            Take(weapon, 5);
        }
        Take(1130005);
        Assert.Equal([false, true], Enumerable.Range(0, 50).Select(_ => Skills.GetRandomSkill(3).Exists(s => s is EvoSkill)).Distinct().Order());
    }

    [Fact]
    public void AnEvolutionTakesThePlaceAndTheDamageOfAllItsBases()
    {
        OpenWithSkills();
        Take(1120003, 5);
        Take(1120005, 1);
        Take(1120004, 5);
        Skills.AddSkillDamage(1120003, 100);
        Skills.AddSkillDamage(1120004, 50);
        Evolve(1120014);
        Assert.Equal([GunId.Revolver, 1120014, 1120005], Skills.skillSelecteds.Select(s => s.id));
        Skills.AddSkillDamage(1120003, 7); // a missile that was still flying
        Assert.Equal(157, Skills.totalSkillDamages[1120014]);
    }

    [Fact]
    public void AContinuedRunHasItsSkillsAndItsDamageAndNoNewGifts()
    {
        OpenWithSkills();
        GameDataManager.Instance!.isLoadStageProgress = true;
        SaveSystem.data.skills = [Saved(GunId.Revolver, 3), Saved(1120009, 2), Saved(1130001, 5), Saved(1120015, 1)];
        SaveSystem.data.totalSkillDamages = [new(GunId.Revolver, 900), new(1120015, 70)];
        Skills.LoadSkillProgress();
        Skills.ApplyRandomSkill(PowerupType.Evo);

        Assert.Equal([(GunId.Revolver, 3), (1120009, 2), (1130001, 5), (1120015, 1)], Skills.skillSelecteds.Select(s => (s.id, s.currentLevel)));
        Assert.Equal(900, Skills.totalSkillDamages[GunId.Revolver]);
        Assert.Equal(70, Skills.totalSkillDamages[1120015]);
        Assert.True(Skills.evoSkills.ContainsKey(1120015));
        Run(0.1f);
        float rocket = ((ActiveSkill)Skills.GetSkillById(1120009)!).listCooldown[1];
        Assert.Equal(0.75f * rocket, Skills.activeSkills[1120009].listAttackCooldown.Sum(), 0.001f); // taken before the faster reload
    }

    [Fact]
    public void ACheckpointHoldsTheGiftsOfItsStart()
    {
        OpenWithSkills();
        var hub = GameDataManager.Instance!;
        (GameDataManager.GameSegmentSetting.CheckPointChapter, hub.playMode, hub.checkPoint) = (true, PlayMode.Normal, MilestoneCheckPoint.FIVE_MIN);
        var stored = SaveLoadLocalDataSystem.CheckPointChapterData;
        (stored.idStage, stored.listCheckPoint) = (ChapterId.First, [new CheckPoint { milestone = MilestoneCheckPoint.FIVE_MIN, skillData = [Saved(1120009, 2)] }]);
        stored.SaveToLocal();
        Skills.ApplyRandomSkill(PowerupType.Active);
        Skills.LoadSkillFromCheckPointData();
        Assert.Equal([GunId.Revolver, 1120009], Skills.skillSelecteds.Select(s => s.id));
    }

    [Theory]
    [InlineData(false, GunId.Scattergun, 5)]
    [InlineData(true, GunId.Gatling, 1)]
    public void TheGunAtACheckpointBecomesTheNextGun(bool isEvolved, int next, int level)
    {
        OpenWithSkills();
        Take(GunId.Revolver, 5);
        if (isEvolved)
        {
            Evolve(GunId.Chatterguns);
        }
        var stored = SaveLoadLocalDataSystem.CheckPointChapterData;
        var stage = new Stage { stageID = ChapterId.First, listDataSpawn = [.. Enumerable.Range(0, 3).Select(_ => new DataSpawn { isLastWave = true })] };
        Assert.True(stored.Reach(stage, stage.FloorOfChest(0), 9, GunId.Revolver, Skills.skillSelecteds));
        stored.UpdateWeaponSkill(GunId.Scattergun);
        Assert.Equal([(next, level)], stored.GetDataCheckPoint(MilestoneCheckPoint.FIVE_MIN)!.skillData.Select(s => (s.id, s.currentLevel)));
    }

    static SkillData Saved(int id, int level) => new PassiveEffects { id = id, currentLevel = level };
}
