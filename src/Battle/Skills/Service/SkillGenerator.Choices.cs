namespace AshBastion.Game;

// What a level-up offers.
public sealed partial class SkillGenerator
{
    const int MaxLevel = 5;

    static int MaxActive => GameController.instance.OrNone()?.maxActiveSkill ?? 6;
    static int MaxPassive => GameController.instance.OrNone()?.maxPassiveSkill ?? 6;

    /// <param name="num">How many choices.</param>
    /// <param name="ClickRefesh">The player asked for other ones: nothing scripted then.</param>
    public List<SkillData> GetRandom(int num, bool ClickRefesh)
    {
        int forced = PlayerDataPrefs.NumberForcedSkill;
        bool scripted = forced <= 2 && !Flags.forceSkill2 || forced is 2 or 3 && Mode == PlayMode.Normal;
        return Segment.IsFirstLesson && !Flags.LimitPoolSkill && !ClickRefesh && scripted ? GetDataSkillLevelUp() : GetRandomSkill(num);
    }

    /// <summary>The first run's choices by script, filled up by chance.</summary>
    public List<SkillData> GetDataSkillLevelUp()
    {
        var data = GameDataManager.Instance!;
        var table = !Flags.forceSkill2 ? data.skillLevelUp : PlayerDataPrefs.NumberForcedSkill == 2 ? data.ForceSkill1 : data.ForceSkill2;
        int level = AIController.SharedInstance!.Player.playerXP.level;
        var row = table?.data?.FindLast(r => r.skillSelectTime + 1 == level);
        var evolution = ForcedEvolution();

        var result = new List<SkillData>();
        if (row is not null)
        {
            foreach (int id in new[] { row.skill_1, row.skill_2, row.skill_3 })
            {
                var skill = GetSkillById(id == 0 ? Loadout.GunSelection?.id ?? 0 : id);
                if (skill is { currentLevel: < MaxLevel } && !IsMaxNumberSkill(skill) && !result.Contains(skill) && !IsBaseOfOwnedEvolution(skill))
                {
                    result.Add(skill);
                }
            }
        }
        if (result.Count < 3)
        {
            var drawn = Draw(3 - result.Count, result);
            if (evolution is not null && !drawn.Contains(evolution) && drawn.Count > 0)
            {
                drawn[0] = evolution;
            }
            result.AddRange(drawn);
        }
        return listSkillRnd = result;
    }

    /// <summary>The choices of a battle that was broken off over them. None where one of them cannot be taken any more.</summary>
    public List<SkillData> OfferAgain(List<int> ids)
    {
        var same = ids.ConvertAll(id => GetSkillById(id) ?? Records.rewardSkills.Find(reward => reward.id == id));
        return same.TrueForAll(skill => skill is RewardSkill || skill is not null && skill.currentLevel < (skill is EvoSkill ? 1 : MaxLevel))
            ? listSkillRnd = same!
            : [];
    }

    public List<SkillData> GetRandomSkill(int num) => listSkillRnd = Draw(num, []);

    /// <param name="beside">Choices that stand already.</param>
    List<SkillData> Draw(int num, List<SkillData> beside)
    {
        var actives = new List<SkillData>(tempActiveSkills);
        var pool = new List<SkillData>(_skillDatas);
        var owned = new List<SkillData>(skillSelecteds);
        var evolution = Segment.IsFirstLesson && Mode == PlayMode.Normal ? ForcedEvolution() : null;
        var taken = new List<SkillData>(beside);
        var result = new List<SkillData>();
        if (numActiveSelect <= 2)
        {
            numActiveSelect++;
        }
        for (int i = 0; i < num; i++)
        {
            SkillData? pick;
            if (numActiveSelect < 3 && skillSelecteds.Count < 6)
            {
                pick = SetSkillData(actives, taken);
            }
            else if (skillSelecteds.Count < MaxActive + MaxPassive)
            {
                // Now and then a choice is surely something that the player has already.
                bool upgrade = result.Count <= 1 && Rng.Range(0, 101) <= 10 && skillSelecteds.Exists(s => CanBeRaised(s, taken));
                pick = SetSkillData(upgrade ? owned : pool, taken);
            }
            else
            {
                pick = SetSkillData(owned, taken);
            }
            if (pick is not null)
            {
                result.Add(pick);
                taken.Add(pick);
            }
        }
        if (taken.Count == 0)
        {
            return Rewards();
        }
        if (result.Count == 3 && result.TrueForAll(s => s.powerupType == PowerupType.Passive) && ActiveInstead(taken) is { } active)
        {
            result[Rng.Range(0, 3)] = active;
        }
        if (evolution is not null && result.Count > 0 && !result.Contains(evolution))
        {
            result[0] = evolution;
        }
        return result;
    }

    /// <summary>What there is to take when no skill can be raised any more. The gold mine and the trials pay their gold themselves.</summary>
    public List<SkillData> Rewards() =>
        Records.rewardSkills.FindAll(r => r.id != 1100 || Mode is PlayMode.Normal or PlayMode.DailyChallenge).ConvertAll<SkillData>(r => r);

    /// <summary>Whether a refresh could deal anything but what is shown: late in a battle little is left to raise.</summary>
    public bool HasOthers(List<SkillData> shown) => _skillDatas.Exists(s => Offer(s, shown) is not null);

    /// <summary>Three passives would be a dull choice. Of the evolutions only the first weapon's steps in: with all of them one would come every time.</summary>
    SkillData? ActiveInstead(List<SkillData> taken)
    {
        bool free = skillSelecteds.Count(s => s.powerupType != PowerupType.Passive) < MaxActive;
        IEnumerable<SkillData> source = free ? tempActiveSkills : skillSelecteds.OfType<ActiveSkill>();
        return source.Where(s => s.currentLevel < MaxLevel && Offer(s, taken) is not null).FirstOrDefault()
            ?? skillSelecteds.OfType<ActiveSkill>().Select(s => Offer(s, taken)).FirstOrDefault();
    }

    /// <summary>One pick from a list, none where nothing in it can be offered. What cannot is taken out of the list.</summary>
    public SkillData? SetSkillData(List<SkillData> listSkill, List<SkillData> curentList)
    {
        listSkill.RemoveAll(s => Offer(s, curentList) is null);
        return listSkill.Count == 0 ? null : Offer(listSkill[Rng.Range(0, listSkill.Count)], curentList);
    }

    /// <summary>As what a skill can be offered now: as itself, at full level as its evolution, or not at all.</summary>
    SkillData? Offer(SkillData skill, List<SkillData> taken)
    {
        if (skill is EvoSkill || IsBaseOfOwnedEvolution(skill))
        {
            return null;
        }
        if (skill.currentLevel >= MaxLevel)
        {
            return skill is ActiveSkill active && CheckPrereqs(active) && GetSkillById(active.evoId) is { } evolution
                && !skillSelecteds.Contains(evolution) && !taken.Contains(evolution)
                ? evolution
                : null;
        }
        return IsMaxNumberSkill(skill) || taken.Exists(t => t.id == skill.id) ? null : skill;
    }

    bool CanBeRaised(SkillData skill, List<SkillData> taken) => Offer(skill, taken) is not null;

    bool IsBaseOfOwnedEvolution(SkillData skill)
    {
        if (skill is ActiveSkill { evoId: not 0 } active)
        {
            foreach (var owned in skillSelecteds)
            {
                if (owned.id == active.evoId)
                {
                    return true;
                }
            }
        }
        return false;
    }

    /// <summary>What the skill needs beside it to evolve.</summary>
    public bool CheckPrereqs(ActiveSkill activeSkill)
    {
        if (GetSkillById(activeSkill.prereqId) is not { } needed)
        {
            return false;
        }
        bool owned = skillSelecteds.Contains(needed);
        return needed is ActiveSkill
            ? owned && needed.currentLevel >= MaxLevel
            : owned || Flags.NoRequirementEvo && activeSkill.currentLevel >= MaxLevel;
    }

    /// <summary>The slots of this kind are full, and this skill is not in one of them.</summary>
    public bool IsMaxNumberSkill(SkillData data)
    {
        bool passive = data.powerupType == PowerupType.Passive;
        int count = skillSelecteds.Count(s => s.powerupType == PowerupType.Passive == passive);
        return count >= (passive ? MaxPassive : MaxActive) && !skillSelecteds.Contains(data);
    }

    /// <summary>The first evolution of the first run is sure to be on offer.</summary>
    EvoSkill? ForcedEvolution()
    {
        if (firstSkillEvo)
        {
            return null;
        }
        if (skillSelecteds.Exists(s => s is EvoSkill))
        {
            firstSkillEvo = true;
            return null;
        }
        EvoSkill? last = null;
        foreach (var skill in skillSelecteds)
        {
            if (skill is ActiveSkill { currentLevel: MaxLevel } active && CheckPrereqs(active))
            {
                last = GetSkillById(active.evoId) as EvoSkill ?? last;
            }
        }
        return last;
    }
}
