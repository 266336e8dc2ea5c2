namespace AshBastion.Game;

// Granting, evolving and restoring, and who dealt how much.
public sealed partial class SkillGenerator
{
    static SceneObject PlayerObject => AIController.SharedInstance!.Player.Object;

    /// <summary>One level more, applied to the player; nothing at the highest level.</summary>
    public void OnConfirmUpdateSkill(SkillData e)
    {
        if (e.currentLevel + 1 > (e is EvoSkill ? 1 : MaxLevel))
        {
            return;
        }
        e.currentLevel++;
        e.ApplyAndNotify(PlayerObject);
        if (e is EvoSkill evolution)
        {
            TakeEvolution(evolution);
            return;
        }
        AddTotalDamageSkill(e.id);
        if (!skillSelecteds.Contains(e))
        {
            skillSelecteds.Add(e);
        }
    }

    /// <summary>
    /// What a taken evolution changes: it stands in the place of its first base, the bases lay down their weapons,
    /// and what they had dealt counts as its own.
    /// </summary>
    public void TakeEvolution(EvoSkill evolution)
    {
        AddTotalDamageSkill(evolution.id);
        int place = -1;
        for (int i = 0; i < skillSelecteds.Count; i++)
        {
            if (skillSelecteds[i] is not ActiveSkill active || active.evoId != evolution.id)
            {
                continue;
            }
            totalSkillDamages[evolution.id] += totalSkillDamages.GetValueOrDefault(active.id);
            totalSkillDamages.Remove(active.id);
            if (activeSkillPrefs.TryGetValue(active.id, out var weapon) && weapon.Alive())
            {
                weapon.SetActive(false);
            }
            if (place < 0)
            {
                skillSelecteds[place = i] = evolution;
            }
            else
            {
                skillSelecteds.RemoveAt(i--);
            }
        }
        if (place < 0 && !skillSelecteds.Contains(evolution))
        {
            skillSelecteds.Add(evolution);
        }
    }

    /// <summary>Grants a skill of a kind at level 1, one that the player has not got yet.</summary>
    public void ApplyRandomSkill(PowerupType powerupType)
    {
        // The saved skills of a continued run, and those of a checkpoint, hold what was granted at the start.
        if (GameDataManager.Instance!.isLoadStageProgress || CheckPoint() is not null)
        {
            return;
        }
        int gun = Loadout.GunSelection?.id ?? 0, evolvedGun = Loadout.GunSelection?.evoId ?? 0;
        var candidates = _skillDatas.FindAll(s => s.powerupType == powerupType && !skillSelecteds.Contains(s)
            && s.id != gun && s.id != evolvedGun
            && !IsBaseOfOwnedEvolution(s));
        if (candidates.Count == 0)
        {
            return;
        }
        var skill = candidates[Rng.Range(0, candidates.Count)];
        if (skill is EvoSkill)
        {
            tempActiveSkills.RemoveAll(s => s.evoId == skill.id);
            _skillDatas.RemoveAll(s => s is ActiveSkill active && active.evoId == skill.id);
        }
        skill.currentLevel = 1;
        skill.ApplyAndNotify(PlayerObject);
        this.PostNotification(SkillData.AppliedNotifcation, skill);
        skillSelecteds.Add(skill);
        AddTotalDamageSkill(skill.id);
    }

    public void AddTotalDamageSkill(int id) => totalSkillDamages.TryAdd(id, 0);

    /// <summary>Shots that are still flying when their skill evolves count for the evolution.</summary>
    public void AddSkillDamage(int id, float damage)
    {
        if (GetEvolution(id) is { partOf: not 0 } part)
        {
            id = part.partOf; // the player sees one skill
        }
        if (totalSkillDamages.TryGetValue(id, out float total))
        {
            totalSkillDamages[id] = total + damage;
        }
        else if (GetSkillById(id) is ActiveSkill active && totalSkillDamages.TryGetValue(active.evoId, out total))
        {
            totalSkillDamages[active.evoId] = total + damage;
        }
    }

    /// <summary>Brings back the skills of a run that was interrupted.</summary>
    public void LoadSkillProgress()
    {
        if (!GameDataManager.Instance!.isLoadStageProgress)
        {
            return;
        }
        GameDataManager.Instance!.LoadDataSegment();
        foreach (var saved in SaveSystem.data.totalSkillDamages)
        {
            totalSkillDamages[saved.idSkill] = saved.totalDamage;
        }
        Restore(SaveSystem.data.skills.ToArray());
    }

    /// <summary>Brings back the skills that were owned at a checkpoint.</summary>
    public void LoadSkillFromCheckPointData()
    {
        if (CheckPoint()?.skillData is { } saved)
        {
            Restore(saved.ToArray());
        }
    }

    void Restore(SkillData[] saved)
    {
        foreach (var wanted in saved)
        {
            if (GetSkillById(wanted.id) is not { } skill)
            {
                continue;
            }
            if (!skillSelecteds.Contains(skill))
            {
                skill.currentLevel = 0;
            }
            for (int levels = wanted.currentLevel - skill.currentLevel; levels > 0; levels--)
            {
                OnConfirmUpdateSkill(skill);
            }
        }
    }

    /// <summary>Holds the active skills while the player walks to the next floor.</summary>
    public void StopPlayActiveSkills()
    {
        stopPlayActiveSkill = true;
        foreach (var shot in Find.AllWithTag(Tags.PlayerShot))
        {
            shot.SetActive(false);
        }
    }

    public void ContinueActiveSkills()
    {
        stopPlayActiveSkill = false;
        foreach (var skill in activeSkills.Values.Concat<SkillSummon>(evoSkills.Values))
        {
            skill.Renew();
        }
    }
}
