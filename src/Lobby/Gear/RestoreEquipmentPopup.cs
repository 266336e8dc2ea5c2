namespace AshBastion.Game;

/// <summary>Gives back what was spent on an item: its levels, or its rank within the rarity.</summary>
public sealed partial class RestoreEquipmentPopup : Panel
{
    public List<TabItem> _tabItems = [];
    public LevelDownControl _levelDown = null!;
    public DowngradeItemControl _downgradeItem = null!;

    internal EquipmentItem? _selectedItem;

    public override void OnStarted()
    {
        base.OnStarted();
        for (int i = 0; i < _tabItems.Count; i++)
        {
            var tab = _tabItems[i];
            int index = i;
            tab.callback = () => OnSelectTab(tab, index);
        }
    }

    public void SetData(EquipmentItem item)
    {
        _selectedItem = item;
        _levelDown.SetData(item);
        bool canDowngrade = ItemCanDowngrade(item);
        _tabItems[1].Hidden(!canDowngrade);
        if (canDowngrade)
        {
            _downgradeItem.SetData(item);
        }
    }

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        OnSelectTab(_tabItems[0], 0);
    }

    public void OnSelectTab(TabItem tab, int index)
    {
        foreach (var other in _tabItems)
        {
            other.IsActive = ReferenceEquals(other, tab);
        }
        _levelDown.Hidden(index != 0);
        _downgradeItem.Hidden(index != 1);
    }

    public static bool ItemCanDowngrade(EquipmentItem item) =>
        item.Data is { currentLevel: > 0, currentRarity: Rarity.Excellent_1 or Rarity.Excellent_2 or Rarity.Epic_1 or Rarity.Epic_2 or Rarity.Epic_3 };
}

/// <summary>One way to restore an item: what it is, what it will be, and what comes back.</summary>
public abstract class RestoreControl : Component
{
    public Button levelDownBtn = null!;
    public EquipmentItem mainItem = null!, downItem = null!;
    public List<BasicItem> refunds = [];

    protected static TitleScreenController? Lobby => TitleScreenController.instance.OrNone();

    public override void OnStarted() => levelDownBtn.AddListener(OnLevelDown);

    public abstract void SetData(EquipmentItem item);

    public abstract void OnLevelDown();

    protected void ShowRefund(IReadOnlyList<BaseRewardData> rewards)
    {
        for (int i = 0; i < refunds.Count; i++)
        {
            refunds[i].Hidden(i >= rewards.Count);
            if (i < rewards.Count)
            {
                refunds[i].SetDataRestoreEquipment(rewards[i], mainItem.EquipmentType);
            }
        }
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
    }

    /// <summary>Shows what came back, takes the player's new state over and leaves the item's popups.</summary>
    protected void Apply(LoginData state, List<BaseRewardData> rewards, string source)
    {
        if (Lobby?.equipmentLevelUpPopup.OrNone() is { } card)
        {
            card.onChanged = true;
        }
        Lobby?.showRewardItemsPanel.OrNone()?.SetDataRestoreEquipment(rewards, mainItem.EquipmentType, source);
        GameDataManager.Instance!.ReloadLoginData(state);
        if (state.equipmentDataResponse.equipmentDatas.Exists(data => data.dataId == mainItem.Data?.dataId))
        {
            Close();
            Lobby?.equipmentLevelUpPopup.OrNone()?.Close();
        }
    }

    public void Close()
    {
        Lobby?.equipmentPanel.OrNone()?.OnLoadData(false);
        Lobby?.restoreEquipmentPopup.OrNone()?.Hide();
    }
}

public sealed class LevelDownControl : RestoreControl
{
    public override void SetData(EquipmentItem item)
    {
        var data = item.Data!;
        mainItem.SetData(data);
        downItem.SetDataDowngrade(data, data.currentRarity, LowestLevel);
        ShowRefund(data.levelDownReward ?? []);
    }

    const int LowestLevel = 0;

    public override void OnLevelDown()
    {
        if (mainItem.Data is { } data)
        {
            var rewards = data.levelDownReward ?? [];
            Transaction.Run(levelDownBtn, () => Protocol_Set.Protocol_LevelDownEquipment_Request(data.dataId, reply => Apply(reply.data, rewards, "LevelDown")));
        }
    }
}

public sealed class DowngradeItemControl : RestoreControl
{
    public GetDowngradeResponse? newData;

    public override void SetData(EquipmentItem item)
    {
        var data = item.Data!;
        mainItem.SetData(data);
        downItem.Hidden();
        refunds.ForEach(static cell => cell.Hidden());      // those of the item before
        Transaction.ForScreen(() => Protocol_Set.Protocol_GetRewardDowngrade_Request(data.dataId, reply =>
        {
            if (mainItem.Data == data)      // else he looks at another one by now
            {
                GetRewardItem(reply);
            }
        }));
    }

    public void GetRewardItem(GetDowngradeResponse reply)
    {
        newData = reply;
        var rewards = reply.data.listReward;
        if (rewards.Find(static reward => reward.type == ResourceType.Equipment) is { } after)
        {
            rewards.Remove(after);
            downItem.SetDataDowngrade(mainItem.Data!, after.currentRarity, after.currentLevel);
        }
        ShowRefund(rewards);
    }

    public override void OnLevelDown()
    {
        if (mainItem.Data is { } data)
        {
            Transaction.Run(levelDownBtn, () => Protocol_Set.Protocol_SetRewardDowngrade_Request(data.dataId, reply => Apply(reply.data.user, reply.data.listReward, "Downgrade")));
        }
    }
}
