namespace AshBastion.Game;

/// <summary>What the player wears and owns.</summary>
public sealed partial class EquipmentPanel : Panel
{
    /// <summary>By slot; none where it is empty.</summary>
    public List<EquipmentData?> equipedDatas = [];

    /// <summary>Owned, but not worn.</summary>
    public List<EquipmentData> equipmentDatas = [];

    public Button? techPartBtn;

    public void OnLoadData(bool isCheckTutorial)
    {
    }

    public bool IsMergeAble() => false;

    public bool IsMergeGadget() => false;

    /// <summary>What the tutorial points at.</summary>
    public Image? GetFirstEquipmentItem() => null;
}
