namespace AshBastion.Game;

/// <summary>What character, talents, equipment and gadgets give the player in a battle. Lobby and equipment screen both build it here.</summary>
public static class BattleStats
{
    /// <summary>None while an item that is worn has no stats.</summary>
    public static StatsHolder? Build(LoginData login)
    {
        var gear = login.equipmentDataResponse;
        if (GameDataManager.character?.baseStats is not { } character)
        {
            return null;
        }
        var stats = new StatsHolder();
        stats[StatType.BulletDamage].UpdateBaseValue(character.attack);
        stats[StatType.MaxHP].UpdateBaseValue(character.hp);
        if (login.evolve.bonusStatsData is [var hp, var attack, ..])
        {
            stats[StatType.MaxHP].UpdateTalentTreeValue(hp.value);
            stats[StatType.BulletDamage].UpdateTalentTreeValue(attack.value);
        }
        foreach (var item in Worn(gear))
        {
            if (item is null)
            {
                continue;
            }
            if (item.baseDatas is not { } values)
            {
                return null;
            }
            foreach (var value in values.Concat(item.levelBonus ?? []))
            {
                stats[value.type].AddBaseValue(value.value);
            }
            // The bonuses go with the base values one by one; their own type says nothing.
            for (int i = 0; i < Math.Min(values.Count, item.effectBonus?.Count ?? 0); i++)
            {
                stats[values[i].type].AddEquipmentBonus(item.effectBonus![i].value / 100);
            }
        }
        float gadgetAttack = 0, gadgetHp = 0;
        foreach (var gadget in Parts(gear).OfType<Gadget>())
        {
            gadgetAttack += gadget.bonusAtk;
            gadgetHp += gadget.bonusHP;
        }
        stats[StatType.BulletDamage].UpdateGadgetValue(gadgetAttack);
        stats[StatType.MaxHP].UpdateGadgetValue(gadgetHp);
        return stats;
    }

    /// <summary>By <see cref="EquipmentType"/>: weapon, armor, necklace, belt, gloves, shoes. None where nothing is worn.</summary>
    public static EquipmentData?[] Worn(EquipmentDataResponse gear)
    {
        var slots = gear.equipedData;
        string?[] ids = [slots.equipedWeapon, slots.equipedArmor, slots.equipedNecklace, slots.equipedBelt, slots.equipedGloves, slots.equipedShoes];
        return [.. ids.Select(id => string.IsNullOrEmpty(id) ? null : gear.equipmentDatas.Find(item => item.dataId == id))];
    }

    /// <summary>The tech parts by slot: three of attack, three of defence. None where a slot is empty.</summary>
    public static List<Gadget?> Parts(EquipmentDataResponse gear)
    {
        var slots = gear.gadgetSlots;
        string?[] ids = [slots.attack_1, slots.attack_2, slots.attack_3, slots.defense_1, slots.defense_2, slots.defense_3];
        return [.. ids.Select(id => string.IsNullOrEmpty(id) ? null : gear.gadgets.Find(gadget => gadget._id == id))];
    }
}
