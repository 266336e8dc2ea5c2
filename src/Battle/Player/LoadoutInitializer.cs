namespace AshBastion.Game;

/// <summary>Puts the lobby's choices on the player when a battle begins.</summary>
[RunOrder(Started = -80)]
public sealed class LoadoutInitializer : Component
{
    public static LoadoutInitializer Instance { get; private set; } = null!;

    static LoadoutInitializer() => World.SceneEnded += () => Instance = null!;

    public PlayerController player = null!;
    public Health playerHealth = null!;
    public Gun gun = null!;

    /// <summary>What he came with, before his powers and the battle change anything.</summary>
    public StatsHolder? lobbyStats { get; private set; }

    public override void OnCreated()
    {
        if (Instance == null)
        {
            Instance = this;
        }
    }

    public override void OnStarted()
    {
        dataSkill();
        if (Loadout.CharacterSelection is { } character)
        {
            DressCharacter(character);
        }
        gun.LoadGun(Loadout.GunSelection);
        if (GameDataManager.Instance.OrNone()?.isLoadStageProgress != true)
        {
            SaveSystem.data.powers.Clear();
        }
        var gear = GameDataManager.LoginData.equipmentDataResponse;
        AddGadgets(gear); // before the items: a belt may give a weapon that one of them improves
        var worn = gear.equipedData;
        foreach (string? item in new[]
        {
            worn.equipedWeapon, worn.equipedNecklace, worn.equipedGloves, worn.equipedArmor, worn.equipedBelt, worn.equipedShoes,
        })
        {
            LoadEquipmentSkill(string.IsNullOrEmpty(item) ? null : gear.equipmentDatas.Find(owned => owned.dataId == item));
        }
        playerHealth.maxHP = (int)MathF.Floor(player.stats[StatType.MaxHP].Modify(0));
        var hub = GameDataManager.Instance.OrNone();
        if (SkillGenerator.Instance.OrNone() is { } skills)
        {
            if (!GameDataManager.GameSegmentSetting.CheckPointChapter || hub is null || hub.isLoadStageProgress || hub.playMode != PlayMode.Normal)
            {
                skills.LoadSkillProgress();
            }
            else
            {
                skills.LoadSkillFromCheckPointData();
            }
        }
        RestoreHealth(); // after the skills: some raise the maximum, and with it what is left
        ReportStart();
    }

    /// <summary>The effects and buffs of a battle end with it.</summary>
    public override void OnDestroyed()
    {
        if (lobbyStats is not null && ReferenceEquals(Loadout.stats, player.stats))
        {
            Loadout.stats = lobbyStats;
        }
    }

    /// <summary>Every skill begins at 0, the gun's own at 1.</summary>
    public void dataSkill()
    {
        Loadout.bonusSizePassive = 1;
        if (SkillGenerator.Instance.OrNone()?.Records is not { } records)
        {
            return;
        }
        foreach (var skill in records.passiveEffects ?? [])
        {
            skill.currentLevel = 0;
        }
        foreach (var skill in records.activeSkills ?? [])
        {
            skill.currentLevel = skill.id == Loadout.GunSelection?.id ? 1 : 0;
        }
    }

    void DressCharacter(BaseStats character)
    {
        lobbyStats = Loadout.stats.Copy();
        var stats = player.stats = Loadout.stats;
        stats[StatType.CritRate].UpdateBaseValue(character.critRate);
        stats[StatType.CritDamage].UpdateBaseValue(character.critDamage);
        var talents = GameDataManager.LoginData.evolve;
        StatType[] order = [StatType.MaxHP, StatType.BulletDamage, StatType.Armor, StatType.MeatHeal];
        for (int i = 0; i < order.Length && i < talents.bonusStatsData.Count; i++)
        {
            stats[order[i]].UpdateTalentTreeValue(talents.bonusStatsData[i].value);
        }
        if (talents.keyEvolve.Contains(3))
        {
            stats[StatType.MoveSpeed].AddTalentTreeValue(1);
        }
        playerHealth.maxHP = (int)MathF.Floor(stats[StatType.MaxHP].Modify(0));
        stats[StatType.MoveSpeed].UpdateBaseValue(character.movementSpeed);
        player.movementSpeed = MathF.Floor(stats[StatType.MoveSpeed].Modify(0));
        player.armor = character.armor;
        if (Find.FirstWithTag(Tags.PickupRange) is { } range)
        {
            range.LocalScale = new Vector3(character.itemLootRange * (GameController.instance.OrNone()?.multipleLootRange ?? 1));
        }
        player.loadedCharacter = character;
    }

    /// <summary>Attaches what an item can do: one power more at each rarity.</summary>
    public void LoadEquipmentSkill(EquipmentData? item)
    {
        if (item is null)
        {
            return;
        }
        int powers = LoadResourcesController.GetIndexRarity((int)item.currentRarity) - 1;
        for (int i = 0; i < powers; i++)
        {
            if (LoadResourcesController.Instance.LoadPrefEquipmentSkillByName($"PF_EquipmentSkill_{item.equipmentId}_{i}") is not { } template)
            {
                continue;
            }
            var copy = template.Make();
            copy.Position = player.Position;
            if (copy.Get<Rune>() is { } rune)
            {
                copy.SetActive(true);
                rune.Attach(player, 1);
            }
            else
            {
                copy.Destroy();
            }
        }
    }

    void AddGadgets(EquipmentDataResponse gear)
    {
        List<Gadget> worn = [.. BattleStats.Parts(gear).OfType<Gadget>()];
        GameDataManager.GadgetEquip = worn.FindAll(g => g.current_rarity > Rarity.Better);
        player.stats[StatType.BulletDamage].UpdateGadgetValue(worn.Sum(g => g.bonusAtk));
        player.stats[StatType.MaxHP].UpdateGadgetValue(worn.Sum(g => g.bonusHP));
    }

    /// <summary>At the start, once the maximum is known.</summary>
    public void RestoreHealth()
    {
        var save = SaveSystem.data;
        playerHealth.HP = playerHealth.maxHP;
        if (save.currentHP_inGame > 0 && GameDataManager.Instance.OrNone()?.isLoadStageProgress == true)
        {
            playerHealth.HP = Math.Min(save.currentHP_inGame, playerHealth.maxHP);
        }
        else
        {
            save.currentHP_inGame = -1;
        }
        playerHealth.onHealthChange.Invoke(playerHealth.HP);
    }

    void ReportStart()
    {
        var stats = player.stats;
        int Rounded(StatType type) => (int)MathF.Round(stats[type].Modify(0), MidpointRounding.ToEven);
        PellowTracking.Track_Client_Enter_Game(SelectedMap.Stage, new BaseStats
        {
            critRate = Rounded(StatType.CritRate),
            critDamage = Rounded(StatType.CritDamage),
            hp = Rounded(StatType.MaxHP),
            attack = Rounded(StatType.BulletDamage),
            armor = Rounded(StatType.Armor),
            movementSpeed = (int)MathF.Floor(stats[StatType.MoveSpeed].Modify(0)),
        });
    }
}
