namespace AshBastion.Game;

// Which skills a run can offer: by gun, by the player's progress, and by the test group.
public sealed partial class SkillGenerator
{
    const int FirstStage = 1000000;

    /// <summary>Skills that come with a stage. <paramref name="New"/> is announced once; the second may be 0.</summary>
    sealed record Tier(int Stage, int[] Ids, (int, int) New);

    static readonly Tier[] Tiers =
    [
        new(FirstStage, [1120005, 1120006, 1120009, 1120002, 1120007, 1120015, 1120016, 1120020, 1120013, 1120017, 1120018,
            1130001, 1130008, 1130007, 1130010, 1130002, 1130003, 1130005, 1130000, 1130004], (0, 0)),
        new(1000001, [1120008, 1120019, 1130009], (1120008, 1130009)),
        new(1000002, [1120000, 1120011, 1130006], (1120000, 1130006)),
        new(1000003, [1120001, 1120012], (1120001, 0)),
        new(1000004, [1120028, 1120030], (1120028, 0)),
        new(1000005, [1120010, 1120021, 1120022, 1120023, 1130011], (1120010, 1130011)),
        new(1000006, [1120029, 1120032], (1120029, 0)),
        new(1000007, [1120003, 1120004, 1120014], (1120003, 1120004)),
    ];

    /// <summary>Another grouping under test: some skills wait for a number of battles, others for a stage.</summary>
    static readonly (int Battles, int Stage, int[] Ids)[] SlowerTiers =
    [
        (0, 0, [1120000, 1120001, 1120007, 1120009, 1120010, 1120011, 1120012, 1120017, 1120018, 1120020, 1120021,
            1130001, 1130003, 1130004, 1130005, 1130006, 1130007, 1130008, 1130010, 1130011]),
        (2, 0, [1120005, 1120015, 1130002]),
        (3, 0, [1120006, 1120016]),
        (0, 1000001, [1120008, 1120019, 1130009]),
        (0, 1000003, [1120002, 1120013, 1130000]),
        (0, 1000004, [1120029, 1120032, 1120028]),
        (0, 1000005, [1120003, 1120004, 1120014]),
    ];

    static int Progress => GameDataManager.LoginData?.dataStage?.idStageCurrent ?? 0;

    static List<int> Candidates()
    {
        List<int> ids = [Loadout.GunSelection?.id ?? 0, Loadout.GunSelection?.evoId ?? 0, 1120000, 1120001, 1120002];
        ids.AddRange(GameDataManager.segmentID == 1002
            ? [1120024, 1120026, 1120027, 1120005, 1120006, 1120007, 1120008, 1120009, 1120010, 1120011, 1120012, 1120013, 1120025]
            : Enumerable.Range(1120003, 12));
        ids.AddRange(Enumerable.Range(1120015, 9));
        ids.AddRange(Enumerable.Range(1130000, 12));
        const int late = 1000004;
        if (StageId == late && Mode == PlayMode.Normal || Progress > late
            || Progress == late && GameDataManager.LoginData!.dataStage.timeSurvived > 0)
        {
            ids.AddRange([1120028, 1120030, 1120029, 1120032]);
        }
        return ids;
    }

    public List<int> LoadSkillsSegment(List<int> currentList)
    {
        if (!Flags.LimitPoolSkill && !Flags.limitPoolSkill2)
        {
            return currentList;
        }
        List<int> ids = [Loadout.GunSelection?.id ?? 0, Loadout.GunSelection?.evoId ?? 0];
        if (!Flags.LimitPoolSkill)
        {
            foreach (var (battles, stage, more) in SlowerTiers)
            {
                if (PlayerDataPrefs.NumberPlayGame >= battles && Progress >= stage)
                {
                    ids.AddRange(more);
                }
            }
            return ids;
        }
        var announced = (0, 0);
        for (int i = 0; i < Tiers.Length; i++)
        {
            if (i > 0 && Progress < Tiers[i].Stage)
            {
                continue;
            }
            ids.AddRange(Tiers[i].Ids);
            if (i > 0 && PlayerDataPrefs.NewSkillSegmentSetting < i + 1)
            {
                PlayerDataPrefs.NewSkillSegmentSetting = i + 1;
                announced = Tiers[i].New;
            }
        }
        if (announced.Item1 != 0)
        {
            Announce(announced);
        }
        return ids;
    }

    void Announce((int First, int Second) skills)
    {
        if (MapInitializer.instance.OrNone() is { } map)
        {
            map.isShowNewSkill = true;
        }
        if (GameController.instance.OrNone()?.dailyTutorial.OrNone() is { } tutorial)
        {
            this.StartDelayMethodRealTime(2, () => tutorial.NewSkillStage5(skills.First, skills.Second));
        }
    }
}
