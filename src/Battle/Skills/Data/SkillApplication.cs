/*
 * Turns a chosen skill record into something that works in the battle. Apply picks a branch by the
 * record's type; the branch raises what the player already has and otherwise makes a new weapon
 * for the target. The tables in SkillGenerator remember what is owned, so the next record with the
 * same id upgrades it instead of making a second weapon. Without a SkillGenerator nothing is
 * applied.
 */
namespace AshBastion.Game;

/// <summary>What skill records do in a battle. The records themselves are shared with the server.</summary>
public static class SkillApplication
{
    /// <summary>Grants the skill, or raises it to the level that its record has reached.</summary>
    public static void Apply(this SkillData skill, SceneObject target)
    {
        if (SkillGenerator.Instance.OrNone() is not { } service)
        {
            return;
        }
        switch (skill)
        {
            case ActiveSkill active: Apply(active, target, service); break;
            case PassiveEffects passive: Apply(passive, target, service); break;
            case EvoSkill evolution: Apply(evolution, target, service); break;
        }
    }

    /// <summary>
    /// The notification also goes out where Apply had nothing to do, for instance without a
    /// SkillGenerator.
    /// </summary>
    public static void ApplyAndNotify(this SkillData skill, SceneObject target)
    {
        skill.Apply(target);
        skill.PostNotification(SkillData.AppliedNotifcation);
    }

    static void Apply(ActiveSkill skill, SceneObject target, SkillGenerator service)
    {
        PellowTracking.Track_Client_Upgrade_Skill(service.skillSelecteds, service.listSkillRnd, skill.id);
        if (service.listSkillRnd.Count > 0)
        {
            // A new list instead of Clear(): whoever still holds the old one, which the tracking
            // call was just given, keeps its contents.
            service.listSkillRnd = [];
        }
        if (GunKind.Has(skill.id))
        {
            // Raising it raises the gun in the player's hand.
            var gun = AIController.SharedInstance!.Player.gun;
            // Level 5 is the top here: 4 becomes 5, and 5 stays, but the gun is reloaded either
            // way.
            if (gun.weaponLevel <= 4)
            {
                gun.weaponLevel++;
            }
            gun.ReloadGun();
            return;
        }
        if (service.activeSkills.TryGetValue(skill.id, out var owned))
        {
            owned.UpgradeSkill(skill);
            return;
        }
        if (MakeWeapon(skill.id, target) is not { } weapon)
        {
            return;
        }
        service.activeSkillPrefs[skill.id] = weapon;
        var summon = weapon.Get<SkillAttackingSummon>()!;
        summon.UpgradeSkill(skill);
        service.activeSkills[skill.id] = summon;
        SpaceOrbitals(weapon, target);
    }

    static void Apply(PassiveEffects skill, SceneObject target, SkillGenerator service)
    {
        PellowTracking.Track_Client_Upgrade_Skill(service.skillSelecteds, service.listSkillRnd, skill.id);
        if (!service.passiveSkills.TryGetValue(skill.id, out var summon))
        {
            if (MakeWeapon(skill.id, target) is not { } weapon)
            {
                return;
            }
            // Its slot is its place in this table, so it has to stand there before it counts.
            service.passiveSkills[skill.id] = summon = weapon.Get<SkillPassiveSummon>()!;
        }
        summon.UpgradeSkill(skill);
    }

    static void Apply(EvoSkill skill, SceneObject target, SkillGenerator service)
    {
        if (GunKind.Has(skill.id))
        {
            var gun = AIController.SharedInstance!.Player.gun;
            // Set before LoadGun, so that the new weapon is not loaded with the level of the old
            // one.
            gun.weaponLevel = 1;
            gun.LoadGun(EvoSkill.GetNewWeapon(skill));
            return;
        }
        if (service.evoSkills.TryGetValue(skill.id, out var owned))
        {
            owned.UpgradeSkill(skill);
            return;
        }
        if (MakeWeapon(skill.id, target) is not { } weapon)
        {
            return;
        }
        var summon = weapon.Get<SkillEvoSummon>()!;
        summon.UpgradeSkill(skill);
        service.evoSkills[skill.id] = summon;
        SpaceOrbitals(weapon, target);
    }

    /// <summary>
    /// Null when no prefab is found under that name; the callers then return before they enter the
    /// id, so a later record tries again.
    /// </summary>
    static SceneObject? MakeWeapon(int id, SceneObject target)
    {
        var weapon = LoadResourcesController.Instance.LoadPrefSkillByName($"PF_Skill_{id}")?.Make(target);
        if (weapon is not null)
        {
            weapon.LocalPosition = Vector3.Zero;
            weapon.SetActive(true);
        }
        return weapon;
    }

    /// <summary>Orbitals of one kind share their circle evenly.</summary>
    internal static void SpaceOrbitals(SceneObject weapon, SceneObject target)
    {
        if (weapon.Get<Orbital>() is null)
        {
            return;
        }
        // The weapon has to hang under target by now: if no orbital were found, the whole-number
        // division below would throw.
        var all = target.GetAllInChildren<Orbital>().FindAll(o => o.Object.Tag == weapon.Tag);
        // Whole degrees: 3 orbitals stand 120 apart, while 7 get a step of 51 and the last gap is
        // 54.
        int step = 360 / all.Count;
        var first = all[0].Object.LocalPosition.XY();
        for (int k = 1; k < all.Count; k++)
        {
            all[k].Object.LocalPosition = new Vector3(first.Rotated(step * k), 0);
        }
    }
}
