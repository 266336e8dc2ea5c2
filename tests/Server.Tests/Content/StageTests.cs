/*
 * Checks that the stages of every mode can be played to their end and that a run pays the gold it
 * can show. Waves holds the rules that all modes share for the rows of a stage, and calls Summons
 * for each row; the tests add what is special to their mode. Most rules are noted in faults and
 * reported together by AssertNone, while a plain Assert stops its test at once. In a row, -1 marks
 * the two of mob, elite and boss that it does not use.
 */
using AshBastion.Contract;
using Xunit;

namespace AshBastion.Server.Tests;

public sealed class StageTests
{
    /// <summary>
    /// Upper limit for the enemies of one row together with those that may be left when it starts.
    /// </summary>
    const int MostEnemies = 240;

    readonly Faults faults = new();
    readonly HashSet<int> mobs = [.. GameTables.Enemy.listMob.Select(mob => mob.id)];
    readonly Dictionary<int, Elite> elites = GameTables.Enemy.listElite.ToDictionary(elite => elite.id);
    readonly Dictionary<int, Boss> bosses = GameTables.Enemy.listBoss.ToDictionary(boss => boss.id);

    [Fact]
    public void ChaptersCanBePlayedToTheEnd()
    {
        // Ten chapters, with ids from 1000000 to 1000009 in this order.
        Assert.Equal(Enumerable.Range(1000000, 10), GameTables.Stages.Select(stage => stage.stageID));
        foreach (var stage in GameTables.Stages.Concat(GameTables.ShortStages.Values.SelectMany(list => list)))
        {
            faults.Need(stage.stageType == MapType.kiln5 && stage.mapTile > 0, stage.name, "layout of floors, and a ground for its trials");
            faults.Need(stage.stageStatsmultiplier > 0 && stage.stageAtkMultiplier > 0, stage.name, "multipliers");
            faults.Need(stage.GetTotalFloor() is >= 4 and <= 8, stage.name, $"{stage.GetTotalFloor()} floors");
            Waves(stage);
        }
        faults.AssertNone();
    }

    [Fact]
    public void OtherModesCanBePlayedToTheEnd()
    {
        foreach (var stage in GameTables.GoldMine.Concat(GameTables.DailyChallenge.dailyChallengeMapConfigs))
        {
            faults.Need(stage.stageType != MapType.kiln5 && stage.mapTile > 0, stage.name, "an open layout with a ground");
            faults.Need(stage.listDataSpawn.All(row => !row.isLastWave), stage.name, "a last wave waits for a gate that is not there");
            // Waves wants a boss in the last row, so this one boss can only be that one.
            faults.Need(stage.listDataSpawn.Count(row => row.boss > 0) == 1, stage.name, "one boss, at the end");
            Waves(stage);
        }
        Assert.Equal(3, GameTables.DailyChallenge.dailyChallengeMapConfigs.Select(stage => stage.stageType).Distinct().Count());
        foreach (var stage in GameTables.DailyChallenge.dailyChallengeMapConfigs)
        {
            var lastChest = ServerTables.DailyChallengeChests.Max(chest => chest.milestone);
            // The last row is the boss by the rule in Waves. It must start later than the highest
            // milestone, not at the same time.
            faults.Need(stage.listDataSpawn[^1].timeStart > lastChest, stage.name, "the boss stops the clock before the last chest");
        }
        faults.AssertNone();
    }

    /// <summary>How many cards there are decides whether the days bring all of them.</summary>
    [Fact]
    public void EveryDailyChallengeHasOtherCards()
    {
        var cards = GameTables.DailyChallenge;
        // As many days as there are pairs of a buff and a debuff: 5 and 4 cards would give 20
        // days.
        int[][] days = [.. Enumerable.Range(0, cards.buffDatas.Count * cards.debuffDatas.Count)
            .Select(day => DailyChallenges.BattleOf(day, ChapterId.Sixth).buff_debuff.Select(card => card.id).ToArray())];
        // No card may come on two days in a row.
        Assert.Equal(0, days.Zip(days.Skip(1)).Count(two => two.First.Intersect(two.Second).Any()));
        // No pair may come twice within these days.
        Assert.Equal(days.Length, days.Select(today => (today[0], today[1])).Distinct().Count());
    }

    /// <summary>What the game has shown must be paid: coins, and the gold of the skill chests that elites and bosses leave.</summary>
    [Fact]
    public void AllTheGoldOfARunIsPaid()
    {
        const int OfMob = 10, OfElite = 30, OfBoss = 100, OfChest = 220;
        // The last level of the passive is a percentage on top: 50 makes the factor 1.5.
        var most = 1 + GameTables.Skill.passiveEffects.Single(skill => skill.effect == PassiveEffect.Gold).listLevelUp[^1] / 100f;
        var chest = OfChest * GameTables.Reward.listSkillChestReward.Max(row => row.rewardItem);
        foreach (var stage in GameTables.Stages)
        {
            // Each row is worth its whole number of enemies. An elite pays its chest, its own gold
            // and that of its pieces; a boss comes once, with one chest. A row that names neither
            // mob nor elite is read as a boss.
            var gold = stage.listDataSpawn.Sum(row => row.mob > 0 ? row.totalMonster * Left(GameTables.Enemy.listMob.Find(mob => mob.id == row.mob)!)
                : row.elite > 0 ? row.totalMonster * (chest + (OfElite * elites[row.elite].gold) + Broken(elites[row.elite].skillTwo))
                : (OfBoss * bosses[row.boss].gold) + chest);
            faults.Need(ServerTables.RunRewards[stage.stageID].runGoldCap >= gold * most, stage.name, $"{gold * most} gold can lie in a run");
        }
        faults.AssertNone();

        // A mob that breaks up pays through its pieces instead of its own gold. Four pieces of
        // gold 2 give 4 * 10 * 2 = 80. If each piece breaks into others worth 30 together, it
        // counts 3 * 30, and the four give 360. Mobs must not break up into each other in a
        // circle, or Broken never returns.
        int Left(Mob mob) => Broken(mob.skillID) is > 0 and var pieces ? pieces : OfMob * mob.gold;

        // Who breaks up himself does so three times when he has come out of another one.
        int Broken(int id) => GameTables.Enemy.listEnemySkill.Find(skill => skill.id == id && skill.way == EnemyWay.BreakUp) is not { } skill ? 0
            : (int)skill.projectilesEachShoot * (GameTables.Enemy.listMob.Find(mob => mob.id == skill.summons) is var piece && Broken(piece!.skillID) is > 0 and var more ? 3 * more : OfMob * piece!.gold);
    }

    void Waves(Stage stage)
    {
        var rows = stage.listDataSpawn;
        faults.Need(rows.Count > 0 && rows[^1].boss > 0, stage.name, "the last row must name a boss, or the run never ends");
        // The same boss may not come twice in a stage.
        faults.Unique(rows.Where(row => row.boss > 0).Select(row => row.boss), stage.name);
        for (var i = 0; i < rows.Count; i++)
        {
            var row = rows[i];
            var where = $"{stage.name} row {i}";
            faults.Need(new[] { row.mob, row.elite, row.boss }.Count(id => id != -1) == 1, where, "exactly one of mob, elite and boss, -1 for the others");
            faults.Need(row.mob == -1 || mobs.Contains(row.mob), where, $"unknown mob {row.mob}");
            faults.Need(row.elite == -1 || elites.ContainsKey(row.elite), where, $"unknown elite {row.elite}");
            faults.Need(row.boss == -1 || bosses.ContainsKey(row.boss), where, $"unknown boss {row.boss}");
            faults.Need(row.hp > 0 && row.damage > 0, where, "hit points and damage");
            faults.Need(i == 0 || row.timeStart > rows[i - 1].timeStart, where, "rows must follow each other in time: a run goes on by it");
            if (row.boss != -1)
            {
                // A boss comes alone, so the rules for groups below do not apply, but its skills
                // may still summon.
                Summons(rows, i, where);
                continue;
            }
            // Asking for more than 0 first also keeps the remainder from dividing by zero.
            faults.Need(row.limitPerInterval > 0 && row.totalMonster % row.limitPerInterval == 0, where, "whole groups only");
            // With whole groups this means two or more: 20 mobs in tens pass, 10 do not. Elites
            // may come as a single group.
            faults.Need(row.elite != -1 || row.totalMonster > row.limitPerInterval, where, "one group alone lets the next row in at once");
            faults.Need(row.nextWaveLimit + row.totalMonster <= MostEnemies, where, "too many enemies at once");
            faults.Need(row.spawnRadius is >= 17 and <= 18, where, "spawn radius: outside the view, but not so far that they are moved back");
            faults.Need(!row.commingWarning || row.delayStartWave >= 2, where, "no time for the warning");
            Summons(rows, i, where);
        }
    }

    /// <summary>Skills that summon mobs take them from the pools of earlier rows.</summary>
    void Summons(List<DataSpawn> rows, int index, string where)
    {
        var row = rows[index];
        // A boss id of -1 is not in the dictionary, so the row is tried as an elite next; a row of
        // mobs ends with no skills. Empty slots stay in, as Summoned finds nothing for them.
        int[] own = bosses.TryGetValue(row.boss, out var boss) ? [boss.skillOne, boss.skillTwo, boss.skillThree]
            : elites.TryGetValue(row.elite, out var elite) ? [elite.skillID, elite.skillTwo] : [];
        foreach (var skill in own)
        {
            var summoned = Summoned(skill);
            // Take(index) leaves out the row itself, so the mob must come in a row before it.
            faults.Need(summoned.All(mob => rows.Take(index).Any(earlier => earlier.mob == mob)), where, $"skill {skill} summons a mob that no earlier row holds");
        }
    }

    /// <summary>
    /// Follows the chain: a skill that brings mob 5, whose own skill breaks it up into mob 6, gives
    /// 5 and 6. It ends at a mob whose skill brings nothing, so a circle would never end, and each
    /// summoned id must be in listMob.
    /// </summary>
    static List<int> Summoned(int skill)
    {
        var enemy = GameTables.Enemy;
        var brings = enemy.listEnemySkill.Find(s => s.id == skill && s.way is (EnemyWay.Bring or EnemyWay.BreakUp or EnemyWay.FillArena));
        return brings is null ? [] : [brings.summons, .. Summoned(enemy.listMob.Find(mob => mob.id == brings.summons)!.skillID)];
    }
}
