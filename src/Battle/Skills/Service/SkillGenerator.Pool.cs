namespace AshBastion.Game;

// Which skills a run can offer: the gun's own, and what the rows open for this player and his test group.
public sealed partial class SkillGenerator
{
    static DataStage Progress => GameDataManager.LoginData.dataStage;

    static bool HasReached(int stage) => stage >= 0 && Progress.idStageCurrent >= stage;

    List<int> Candidates() => Offered(skill => skill.IsIn(GameDataManager.segmentID) && (skill.opens <= ChapterId.First
        || StageId == skill.opens && Mode == PlayMode.Normal
        || HasReached(skill.opens + 1) || HasReached(skill.opens) && Progress.timeSurvived > 0));

    /// <summary>The gun, all open skills, and the evolutions of all these.</summary>
    List<int> Offered(Predicate<SkillData> isOpen)
    {
        List<int> ids = [Loadout.GunSelection?.id ?? 0, Loadout.GunSelection?.evoId ?? 0];
        foreach (var skill in Records.activeSkills)
        {
            if (!GunKind.Has(skill.id) && isOpen(skill))
            {
                ids.AddRange([skill.id, skill.evoId]);
            }
        }
        foreach (var skill in Records.passiveEffects)
        {
            // More run gold, where nothing but gold is to be found, would be a dull choice.
            if (isOpen(skill) && !(skill.effect == PassiveEffect.Gold && Mode == PlayMode.GoldMine))
            {
                ids.Add(skill.id);
            }
        }
        return ids;
    }

    /// <summary>Two flags open the skills one after another.</summary>
    public List<int> LoadSkillsSegment(List<int> currentList)
    {
        if (Flags.LimitPoolSkill)
        {
            AnnounceNewest();
            return Offered(skill => HasReached(skill.opensInSteps));
        }
        return Flags.limitPoolSkill2
            ? Offered(skill => HasReached(skill.opensSlowly) && PlayerDataPrefs.NumberPlayGame >= skill.afterBattles)
            : currentList;
    }

    /// <summary>What the last stage has opened is shown once.</summary>
    void AnnounceNewest()
    {
        var open = Records.activeSkills.Concat<SkillData>(Records.passiveEffects).Where(skill => skill.opensInSteps > ChapterId.First && HasReached(skill.opensInSteps)).ToList();
        int newest = open.Select(skill => skill.opensInSteps).DefaultIfEmpty(ChapterId.First).Max(), step = newest - ChapterId.First + 1;
        if (step == 1 || PlayerDataPrefs.NewSkillSegmentSetting >= step)
        {
            return;
        }
        PlayerDataPrefs.NewSkillSegmentSetting = step;
        var ids = open.FindAll(skill => skill.opensInSteps == newest).ConvertAll(skill => skill.id);
        if (MapInitializer.instance.OrNone() is { } map)
        {
            map.isShowNewSkill = true;
        }
        if (GameController.instance.OrNone()?.dailyTutorial.OrNone() is { } tutorial)
        {
            tutorial.AwaitNewSkills();
            this.StartDelayMethodRealTime(2, () => tutorial.NewSkillStage5(ids[0], ids.ElementAtOrDefault(1)));
        }
    }
}
