/*
 * Checks the skill and weapon tables in three ways: every list has five levels and every reference
 * a row, a volley is over before the next can start, and the descriptions tell the numbers of the
 * tables. Guns also have rows among the active skills, but their numbers are read from
 * GameTables.Weapons, so the tests leave them out of the one loop and take them up in another.
 * Levels, Volley and Texts do the comparing and note faults, which AssertNone reports at the end
 * of a test.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using AshBastion.Contract;
using Xunit;

namespace AshBastion.Server.Tests;

public sealed class SkillTests
{
    static readonly int[] Guns = [.. GameTables.Weapons.Select(gun => gun.id)];

    /// <summary>Made once and kept: they must outlast a battle.</summary>
    static readonly int[] Auras = [1120005, 1120015];

    /// <summary>One attack sends everything out at once.</summary>
    static readonly int[] AllAtOnce = [1120006, 1120012, 1120014, 1120016, 1120026, 1120027, 1120032];

    /// <summary>Equipment, passives and a buff together can cut a cooldown to this part.</summary>
    const float Shortest = 0.25f;

    readonly Faults faults = new();

    [Fact]
    public void EverySkillHasItsFiveLevelsAndItsEvolution()
    {
        var skill = GameTables.Skill;
        var passives = skill.passiveEffects.Select(row => row.id).ToHashSet();
        var actives = skill.activeSkills.Select(row => row.id).ToHashSet();
        var evolutions = skill.evoSkills.Select(row => row.id).ToHashSet();
        // One list for all three kinds, so an evolution may not reuse the id of an active skill or
        // a passive.
        faults.Unique(skill.activeSkills.Select(row => row.id).Concat(skill.passiveEffects.Select(row => row.id)).Concat(skill.evoSkills.Select(row => row.id)), "ids");
        foreach (var row in skill.activeSkills)
        {
            faults.Need(row.listDescription.Count == 5, row.name, $"{row.listDescription.Count} descriptions");
            faults.Need(evolutions.Contains(row.evoId), row.name, $"its evolution {row.evoId} has no row in skill.evo_skill.csv");
            // The partner that an evolution asks for may be a passive or another active skill.
            faults.Need(passives.Contains(row.prereqId) || actives.Contains(row.prereqId), row.name, $"unknown partner {row.prereqId}");
            faults.Picture($"Icon/icon_skill_{row.id}", row.name);
            if (!Guns.Contains(row.id))
            {
                Levels(row.name, row.listDamageMultiplier, row.listFireRate, row.listCooldown, row.listProjectilesFlightSpeed, row.listBulletSize, row.listDuration, row.listInterval, row.listKnockback);
                Levels(row.name, row.listNumberOfProjecttiles, row.listPiercing);
            }
        }
        foreach (var row in skill.passiveEffects)
        {
            Levels(row.name, row.listLevelUp);
            faults.Need(row.listDescription.Count == 5, row.name, $"{row.listDescription.Count} descriptions");
            faults.Need(skill.activeSkills.Any(active => active.prereqId == row.id), row.name, "unlocks no evolution");
            faults.Picture($"Icon/icon_skill_{row.id}", row.name);
        }
        faults.AssertNone();
    }

    [Fact]
    public void EveryGunIsComplete()
    {
        // Compares the order too, and stops the test at once instead of noting a fault: each gun
        // needs its kind of item, at the same place in the list.
        Assert.Equal(Guns, Items.AllKinds.Where(kind => kind.itemType == EquipmentType.Weapon).Select(kind => kind.itemId));
        foreach (var gun in GameTables.Weapons)
        {
            var where = $"gun {gun.id}";
            Levels(where, gun.damageMultiplier, gun.spread, gun.fire_rate, gun.cooldown, gun.projectilesFightSpeed, gun.bulletSize, gun.areaSize, gun.range, gun.duration, gun.interval, gun.knockback);
            Levels(where, gun.numberOfProjectiles, gun.piercing);
            faults.Need(Items.Kind(gun.id)?.itemType == EquipmentType.Weapon, where, "cannot be worn");
        }
        faults.AssertNone();
    }

    [Fact]
    public void VolleysEndBeforeTheNextOne()
    {
        foreach (var row in GameTables.Skill.activeSkills.Where(row => !Guns.Contains(row.id)))
        {
            for (var level = 0; level < 5; level++)
            {
                Volley($"{row.name} level {level + 1}", row.id, row.listNumberOfProjecttiles[level], row.listFireRate[level], row.listCooldown[level], row.listDuration[level]);
            }
        }
        // Evolutions have a single value instead of five levels. Without a cooldown there is no
        // next volley to run into, so those are skipped.
        foreach (var row in GameTables.Skill.evoSkills.Where(row => row.id >= 1120000 && row.cooldown > 0))
        {
            Volley(row.name, row.id, row.numberOfProjectiles, row.fireRate, row.cooldown, row.duration);
        }
        faults.AssertNone();
    }

    [Fact]
    public void TextsTellTheNumbersOfTheTables()
    {
        foreach (var row in GameTables.Skill.activeSkills.Where(row => !Guns.Contains(row.id)))
        {
            // Piercing goes in apart from the other lists because Texts also accepts it with one
            // added.
            Texts(row.name, row.listDescription, row.listPiercing, row.listDamageMultiplier, Floats(row.listNumberOfProjecttiles), row.listFireRate, row.listCooldown, row.listProjectilesFlightSpeed, row.listBulletSize, row.listAreaSize, row.listDuration, row.listInterval, row.listKnockback);
        }
        foreach (var gun in GameTables.Weapons)
        {
            // How much the whip heals is part of its shot, not of the table.
            Texts($"gun {gun.id}", gun.description.ConvertAll(text => Regex.Replace(text, @"heals [\d.]+%", "heals")), gun.piercing, gun.damageMultiplier, Floats(gun.numberOfProjectiles), gun.fire_rate, gun.cooldown, gun.projectilesFightSpeed, gun.bulletSize, gun.areaSize, gun.duration, gun.interval, gun.knockback);
        }
        foreach (var row in GameTables.Skill.passiveEffects)
        {
            for (var level = 0; level < 5; level++)
            {
                faults.Need(row.listDescription[level].Contains($"{row.listLevelUp[level]}%"), row.name, $"level {level + 1} is {row.listLevelUp[level]}%");
            }
        }
        faults.AssertNone();
    }

    /// <summary>A percentage is the step from the level before, a plain number the value itself.</summary>
    void Texts(string where, List<string> texts, List<int> piercing, params List<float>?[] lists)
    {
        for (var level = 0; level < 5; level++)
        {
            // Lists that are missing or not five long are left out, so a number must be found in
            // the others. Level 1 has 0 as its value before; dividing by it gives infinity or NaN,
            // which matches nothing, so a percentage in the first text is a fault.
            var values = lists.Where(list => list?.Count == 5).Select(list => (Now: list![level], Before: level > 0 ? list[level - 1] : 0)).ToList();
            values.Add((piercing[level], level > 0 ? piercing[level - 1] : 0));
            foreach (Match match in Regex.Matches(texts[level], @"(\d+(?:\.\d+)?)(%?)"))
            {
                // The tables' texts write a decimal point, which a machine with another culture
                // would misread.
                var number = float.Parse(match.Groups[1].Value, CultureInfo.InvariantCulture);
                // From 1.5 to 2 is a step of 33.3%, which the tolerance of 0.6 lets a text round
                // to 33%. A plain number may also be the inverse, as 4 per second for a pause of
                // 0.25, or the piercing plus one, as 3 enemies hit for a piercing of 2.
                var told = match.Groups[2].Length > 0
                    ? values.Exists(value => Math.Abs(100 * (value.Now / value.Before - 1) - number) <= 0.6f)
                    : values.Exists(value => Math.Abs(value.Now - number) < 0.001f || (value.Now > 0 && Math.Abs(1 / value.Now - number) < 0.001f)) || number == piercing[level] + 1;
                faults.Need(told, $"{where} level {level + 1}", $"\"{match.Value}\" is not in the table");
            }
        }
    }

    /// <summary>
    /// Lets whole numbers go into the same list of arguments as the others in Texts.
    /// </summary>
    static List<float> Floats(List<int> numbers) => numbers.ConvertAll(number => (float)number);

    void Volley(string where, int id, int shots, float pause, float cooldown, float duration)
    {
        // Both cooldown and duration must reach the limit. An aura has no row of shots to fit in,
        // so the rest is skipped.
        if (Auras.Contains(id))
        {
            faults.Need(Math.Min(cooldown, duration) >= 7200, where, "an aura must outlast the battle");
            return;
        }
        // Tech parts can add two shots, or take half a second off.
        var most = AllAtOnce.Contains(id) ? 1 : shots + (id is 1120007 or 1120017 ? 2 : 0);
        // The half second comes off before the factor: a cooldown of 4 becomes 3.5, and then
        // 0.875.
        var shortest = cooldown - (id is 1120009 or 1120020 ? 0.5f : 0);
        // Between n shots lie n - 1 pauses: 5 shots 0.1 s apart take 0.4 s, so the cooldown must
        // be above 1.6 s. With everything sent out at once that time is 0, and any cooldown above
        // 0 will do.
        faults.Need(shortest * Shortest > (most - 1) * pause, where, $"{most} shots, {pause} s apart, do not fit into the shortest cooldown");
    }

    /// <summary>
    /// All lists of one call share the type T, which is why callers pass the lists of floats and of
    /// ints in two calls. A null list counts as 0 entries and is a fault.
    /// </summary>
    void Levels<T>(string where, params List<T>?[] lists)
    {
        foreach (var list in lists)
        {
            faults.Need(list?.Count == 5, where, $"a list of {list?.Count ?? 0} entries for 5 levels");
        }
    }
}
