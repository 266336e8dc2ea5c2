using System.Collections;
using System.Globalization;

namespace AshBastion.Game;

/// <summary>Shows what was just granted. When it closes, the rewards fly to their counters.</summary>
public sealed partial class ShowRewardItemsPanel : Panel
{
    const float NextCell = 0.1f;

    public Button closeBtn = null!;
    public List<BasicItem> _items = [];

    List<BaseRewardData> _rewardDatas = [];
    Action<BasicItem, BaseRewardData>? fillCell;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    /// <param name="source">Where they come from, for the statistics.</param>
    public void SetData(List<BaseRewardData> datas, string source) => SetData(datas, _ => source);

    /// <summary>For what several sources brought together.</summary>
    public void SetData(List<BaseRewardData> datas, Func<BaseRewardData, string> source)
    {
        foreach (var reward in datas)
        {
            Track(reward, source(reward));
            GameDataManager.tempRewardData.Add(reward);
            CampaignFacts.Count(CampaignFacts.Claimed + reward.itemId);
        }
        Fill(datas, (cell, reward) =>
        {
            cell.SetData(reward);
            cell.ActiveShowInforReward(reward, cell.Object);
        });
        Lobby.equipmentPanel.OrNone()?.OnLoadData(true);
        Lobby.equipmentLevelUpPopup.OrNone()?.Correct();        // new gear has moved the others on
        Lobby.mergePanel.OrNone()?.Correct();
        Lobby.bottomTabGroup.UpdateNotificationEquipmentBottom();
        if (datas.Exists(static reward => reward.type is ResourceType.Equipment or ResourceType.Gadget))
        {
            Lobby.OnLoadEventsData();       // it may have fulfilled a task
        }
        Open();
    }

    /// <summary>A single reward; campaigns do not count it.</summary>
    public void SetData(BaseRewardData data, string source)
    {
        Track(data, source);
        Fill([data], static (cell, reward) =>
        {
            cell.SetData(reward);
            cell.ActiveShowInforReward(reward);
        });
        Lobby.equipmentPanel.OrNone()?.OnLoadData(false);       // it may be an item
        Open();
    }

    /// <summary>What a piece of equipment gave back: parts of its kind.</summary>
    public void SetDataRestoreEquipment(List<BaseRewardData> datas, EquipmentType selectedType, string source)
    {
        datas.ForEach(reward => Track(reward, source));
        Fill(datas, (cell, reward) => cell.SetDataRestoreEquipment(reward, selectedType));
        Open();
    }

    /// <summary>What the lobby before this one was showing.</summary>
    public void GoOn(ShowRewardItemsPanel left)
    {
        Fill(left._rewardDatas, left.fillCell!);
        Open();
    }

    static void Track(BaseRewardData reward, string source) =>
        AnalyticsTracking.Track_Earn_Resource(reward.itemId.ToString(CultureInfo.InvariantCulture), reward.type, reward.value, source, 0);

    void Fill(List<BaseRewardData> datas, Action<BasicItem, BaseRewardData> fill)
    {
        AudioManager.Instance.PlaySound(SoundName.Show_Reward);
        if (Object.ActiveInHierarchy)
        {
            // Others lie there, and he has not put them away: he sees both.
            var (before, fillBefore, fillNew) = (_rewardDatas, fillCell!, fill);
            datas = [.. before, .. datas];
            fill = (cell, reward) => (before.Contains(reward) ? fillBefore : fillNew)(cell, reward);
        }
        (_rewardDatas, fillCell) = (datas, fill);
        while (_items.Count < datas.Count)
        {
            _items.Add(view.Content.Item());
        }
        for (int i = 0; i < _items.Count; i++)
        {
            _items[i].Object.SetActive(false);
            if (i < datas.Count)
            {
                fill(_items[i], datas[i]);
            }
        }
        Arrange(datas.Count);
    }

    void Open()
    {
        Show();
        SelectDefault();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
    }

    public override void Show()
    {
        base.Show();
        StopAllRoutines();
        StartRoutine(OnShowRewards());
    }

    IEnumerator OnShowRewards()
    {
        for (int i = 0; i < _rewardDatas.Count; i++)
        {
            if (i % Columns == 0)
            {
                ShowRow(i / Columns);
            }
            _items[i].ShowWithTweenScale();
            yield return Wait.Seconds(NextCell);
        }
    }

    public override void Hide()
    {
        if (!Object.ActiveInHierarchy)
        {
            return;
        }
        var shown = _items.Take(_rewardDatas.Count).Where(cell => view.Element.Contains(cell.Object.Position2)).ToList();     // also those that have not come up yet
        base.Hide();
        shown.ForEach(cell => cell.SetClaimEffect(Vector3.Zero));
        if (Header.Instance.checkLevelUpFx)
        {
            Header.Instance.LevelUpFX(false);
        }
        if (GameDataManager.GameSegmentSetting.CouponShop)
        {
            Protocol_Set.Protocol_UpdateProfile_Request(GameDataManager.LoginData, CheckShowCouponShop);
        }
        Lobby.mainGameUI.OrNone()?.SetValueCRM(CRMLocationCheckEnum.EXIT_CLAIM_REWARD, MainGameUI.CheckLoadTut());
    }

    public void CheckShowCouponShop(LoginDataResponse data)
    {
        GameDataManager.Instance!.ReloadLoginData(data.data);       // not as a whole: levels that are being celebrated go on
        var login = GameDataManager.LoginData;
        int now = ServerTime.Now;
        bool isOpen = now < login.couponShopExpiry && !login.isUseCoupon;
        var button = Lobby.mainGameUI.OrNone()?.couponShopBtn.OrNone();
        button?.Object.SetActive(isOpen);
        if (!isOpen || PlayerDataPrefs.ShowCouponPopup)
        {
            if (login.couponShopExpiry < now)
            {
                PlayerDataPrefs.ShowCouponPopup = false;
            }
            return;
        }
        HasCoupon = Lobby.congratsPopup.Alive();
    }

    /// <summary>The shop's coupon is new: the player is still to be told.</summary>
    public bool HasCoupon { get; private set; }

    public void ShowCoupon()
    {
        HasCoupon = false;
        PlayerDataPrefs.ShowCouponPopup = true;
        Lobby.congratsPopup!.ComeUp();
    }
}
