namespace AshBastion.Game;

/// <summary>Putting items on and taking them off.</summary>
public sealed partial class EquipmentPanel
{
    const float FlightTime = 0.5f;

    /// <summary>The popup's button: wears an item of the grid, or takes off one of a slot.</summary>
    public void OnSelectItem(EquipmentItem item)
    {
        if (item.Data is not { } chosen || GetEquipedItemByType(item.EquipmentType) is not { } slot)
        {
            return;
        }
        bool isTakingOff = ReferenceEquals(item, slot), isWeapon = chosen.equipmentType == EquipmentType.Weapon;
        AudioManager.Instance.PlaySound(isTakingOff ? SoundName.Equip_Unwear : SoundName.Equip_Wear);
        if (isWeapon)
        {
            SaveLoadLocalDataSystem.CheckPointChapterData.UpdateWeaponSkill(isTakingOff ? Loadout.BareGun : chosen.equipmentId);
        }
        if (!isTakingOff && !slot.Object.ActiveSelf)
        {
            equipmentDatas.Remove(chosen);
            Wear(slot, chosen);
            return;
        }
        Lobby?.loadingPanel.OrNone()?.OnLoad();
        FlyToGrid(slot, () =>
        {
            if (isTakingOff)
            {
                equipmentDatas.Add(chosen);
                slot.Clear();
                UpdateEquipedDataResponse(chosen, isUnEquip: true);
                LoadEquipmentItems();
                LoadEquipedData();
            }
            else
            {
                if (slot.Data is { } old)
                {
                    // Rewards that came meanwhile have brought all items anew.
                    equipmentDatas.Replace(equipmentDatas.Find(item => item.dataId == chosen.dataId) ?? chosen, old);
                }
                Wear(slot, chosen);
            }
            Lobby?.loadingPanel.OrNone()?.Hide();
        });
    }

    void Wear(EquipmentItem slot, EquipmentData chosen)
    {
        slot.SetData(chosen);
        Tweens.Cancel(slot.Object);
        slot.Object.LocalScale = new Vector3(1.3f);
        Tweens.Scale(slot.Object, 1, 0.25f).SetEase(Ease.OutBack).SetUnscaled();
        UpdateEquipedDataResponse(chosen, isUnEquip: false);
        LoadEquipmentItems();
        LoadEquipedData();
    }

    void FlyToGrid(EquipmentItem slot, Action landed)
    {
        var copy = _equipmentItemPref;
        Tweens.Cancel(copy.Object);
        copy.SetData(slot.Data!);
        copy.Object.Position = slot.Object.Position;
        slot.Object.SetActive(false);
        Tweens.To(copy.Object, () => copy.canvasGroup.Alpha, 0, FlightTime, a => copy.canvasGroup.Alpha = a).SetUnscaled();
        Tweens.MoveLocal(copy.Object, Vector3.Zero, FlightTime).SetEase(Ease.OutCubic).SetUnscaled().OnComplete(() =>
        {
            copy.Clear();
            landed();
        });
    }

    /// <summary>Changes one slot here and on the server.</summary>
    public void UpdateEquipedDataResponse(EquipmentData data, bool isUnEquip)
    {
        var gear = Login.equipmentDataResponse;
        var slots = gear.equipedData ??= new EquipedData();
        string id = isUnEquip ? "" : data.dataId;
        switch (data.equipmentType)
        {
            case EquipmentType.Weapon: slots.equipedWeapon = id; break;
            case EquipmentType.Armor: slots.equipedArmor = id; break;
            case EquipmentType.Necklace: slots.equipedNecklace = id; break;
            case EquipmentType.Belt: slots.equipedBelt = id; break;
            case EquipmentType.Gloves: slots.equipedGloves = id; break;
            case EquipmentType.Shoes: slots.equipedShoes = id; break;
        }
        equipedDatas[(int)data.equipmentType] = isUnEquip ? null : gear.equipmentDatas.Find(item => item.dataId == data.dataId);
        CountWorn(data, isUnEquip);
        bool isNewWeapon = !isUnEquip && data.equipmentType == EquipmentType.Weapon;
        Protocol_Set.Protocol_UpdateEquipedSlot_Request([.. equipedItems.Select(slot => slot.Data?.dataId)], reply =>
        {
            if (isNewWeapon)
            {
                GameDataManager.Instance!.ReloadCRMData();
            }
            GameDataManager.Instance!.ReloadLoginData(reply);
        });
    }

    /// <summary>Campaigns may wait for an item that is worn. One that was changed for another and comes back does not count again.</summary>
    static void CountWorn(EquipmentData data, bool isUnEquip)
    {
        var worn = GameDataManager.tempEquipmentData;
        int known = worn.FindIndex(item => item.dataId == data.dataId);
        if (isUnEquip)
        {
            if (known >= 0)
            {
                worn.RemoveAt(known);
            }
        }
        else if (known < 0)
        {
            worn.Add(data);
            CampaignFacts.Note(CRMTriggerConditionEnum.WEAR_EQUIPMENT_TYPE, (int)data.equipmentType + 1);
            CampaignFacts.Note(CRMTriggerConditionEnum.WEAR_TIMES, CampaignFacts.Count(CampaignFacts.WornItem + data.equipmentId));
        }
    }
}
