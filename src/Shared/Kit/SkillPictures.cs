namespace AshBastion.Game;

public static class SkillPictures
{
    /// <summary>The gun's own skill shows the weapon that the player wears, at its rarity.</summary>
    public static Sprite? GetSprite(this SkillData skill)
    {
        var gun = RunFacts.Now.Gun;
        if (gun is not null && gun.id == skill.id && EquippedWeapon() is { } worn)
        {
            return LoadResourcesController.Instance.LoadIconEquipment(worn.equipmentId, (int)worn.currentRarity);
        }
        return LoadResourcesController.Instance.LoadIconSkill(skill.id);
    }

    public static EquipmentData? EquippedWeapon()
    {
        var equipment = GameDataManager.LoginData.equipmentDataResponse;
        string? worn = equipment.equipedData.equipedWeapon;
        return string.IsNullOrEmpty(worn) ? null : equipment.equipmentDatas.Find(item => item.dataId == worn);
    }
}
