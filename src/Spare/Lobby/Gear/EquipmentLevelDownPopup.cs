namespace AshBastion.Game;

/// <summary>Takes an item's levels back, without the choice that <see cref="RestoreEquipmentPopup"/> gives.</summary>
public sealed class EquipmentLevelDownPopup : Panel, ILayout
{
    public Button levelDownBtn = null!;
    public EquipmentItem mainItem = null!, downItem = null!;
    public List<BasicItem> basicItems = [];

    EquipmentItem? _item;

    static TitleScreenController? Lobby => TitleScreenController.instance.OrNone();

    public override void OnStarted()
    {
        closeButton.OrNone()?.AddListener(Close);
        levelDownBtn.AddListener(OnLevelDown);
    }

    public void SetData(EquipmentItem item)
    {
        _item = item;
        var data = item.Data!;
        mainItem.SetData(data);
        downItem.SetDataDowngrade(data, data.currentRarity, 0);
        var refund = data.levelDownReward ?? [];
        for (int i = 0; i < basicItems.Count; i++)
        {
            basicItems[i].Hidden(i >= refund.Count);
            if (i < refund.Count)
            {
                basicItems[i].SetDataRestoreEquipment(refund[i], data.equipmentType);
            }
        }
        Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
    }

    public void OnLevelDown()
    {
        if (_item?.Data is { } data)
        {
            Transaction.Run(levelDownBtn, () => Protocol_Set.Protocol_LevelDownEquipment_Request(data.dataId, OnRefreshItem));
        }
    }

    public void OnRefreshItem(LoginDataResponse reply)
    {
        var item = _item!;
        var data = item.Data!;
        Lobby?.showRewardItemsPanel.OrNone()?.SetDataRestoreEquipment(data.levelDownReward ?? [], item.EquipmentType, "LevelDown");
        GameDataManager.Instance!.ReloadLoginData(reply.data);
        if (reply.data.equipmentDataResponse?.equipmentDatas?.Find(other => other.dataId == data.dataId) is { } lowered)
        {
            item.SetData(lowered);
            Close();
            Lobby?.equipmentLevelUpPopup.OrNone()?.Close();
        }
    }

    public void Close()
    {
        Lobby?.equipmentPanel.OrNone()?.OnLoadData(false);
        Hide();
    }

    void ILayout.Build()
    {
        var box = this.Popup(Texts.Of("item_restore"), 900, 800, out closeButton);
        mainItem = EquipmentItem.Make(box, 270, 240);
        downItem = EquipmentItem.Make(box, 630, 240);
        box.Image("ui/common/arrow-right", 450, 240, 80, 80).KeepsProportions = true;
        var row = box.Group(450, 470, 780, 184, "Refund").Row(16, fits: false);
        row.X = Along.Middle;
        for (int i = 0; i < 4; i++)
        {
            basicItems.Add(row.Item().Hidden());
        }
        levelDownBtn = box.Button(ButtonKind.Gold, Texts.Of("item_restore"), 450, 670, 380, 130);
    }
}

public static class EquipmentLevelUpPopupExtras
{
    /// <summary>The item's card to read only. What is too dear is no news for campaigns.</summary>
    public static void ShowDataEquipment(this EquipmentLevelUpPopup card, EquipmentItem item)
    {
        if (card.Draw(item, item.Data!, isNoted: false) && card.upgradeThread)
        {
            TitleScreenController.instance.OrNone()?.needMoreUpgradePopup.OrNone()?.SetUp(true, false);
        }
        card.levelUpBtn.Hide();
        card.maxLevelBtn.Hide();
        card.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
    }
}
