/*
 * Leads the player through the rewards of an opened crate, one by one, and then shows them
 * together. SetData stores the list and starts Next, which goes to OnLoadData at once or, for a
 * super reward, after its entrance. OnLoadData plays the opening and, after Reveal seconds, calls
 * OnShowReward, which lets taps through again. A tap brings the next item or, after the last, the
 * same ending as Skip. With more than one reward, that ending opens the received panel, which
 * reveals its cells in turn.
 */
namespace AshBastion.Game;

/// <summary>A crate opens: one thing after the other comes out of it, in the light of its rarity.</summary>
public sealed partial class ShopOpenPackPanel : Panel, IFullScreen
{
    const float Reveal = 0.55f, Entrance = 3, Pulse = 0.12f;       // seconds
    /// <summary>
    /// Hide books one opened crate when the list holds at most this many rewards. A list of ten is
    /// left to the received panel, whose OnClose books ten.
    /// </summary>
    const int MostSingle = 9;

    public Button tapToContinueBtn = null!, skipBtn = null!;
    public BasicItem item = null!;
    public Label rarityTxt = null!, nameTxt = null!;

    List<BaseRewardData> _datas = [];
    /// <summary>
    /// How many rewards have been taken out, and so the index of the next. OnLoadData raises it.
    /// </summary>
    int _count;
    Rarity _chestRarity;

    /// <summary>The next thing is still on its way. "Continue" is there meanwhile, or keys and a pad would be left with "Skip".</summary>
    bool isOpening;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public override void OnStarted()
    {
        base.OnStarted();
        tapToContinueBtn.onClick.Add(() =>
        {
            // Taps during the opening are dropped, or an item could be passed over before it was
            // seen.
            if (!isOpening)
            {
                Extension.PlayClick(OnShowNextItem);
            }
        });
        skipBtn.AddListener(OnSkip);
    }

    public void SetData(List<BaseRewardData> rewards, Rarity chestRarity)
    {
        // Next reads the first reward without a check, so an empty list must not open the panel.
        if (rewards.Count == 0)
        {
            return;
        }
        (_datas, _count, _chestRarity) = (rewards, 0, chestRarity);
        SetCrate(PictureOfCrate());
        Show();
        // With one reward there is nothing to skip to; OnShowReward brings the button back once
        // the item is out.
        skipBtn.Hidden(rewards.Count == 1);
        Next();
        TutorialManager.Instance?.HideTutorial();
    }

    /// <summary>What the lobby before this one was showing.</summary>
    public void GoOn(ShopOpenPackPanel left) => SetData(left._datas, left._chestRarity);

    /// <summary>
    /// A crate noted as S decides first; otherwise the rarity does, with one picture for Normal and
    /// another for all else.
    /// </summary>
    string PictureOfCrate() => GameDataManager.CRMTriggerCheck.GetValueOrDefault(CRMTriggerConditionEnum.OPEN_CRATE_CRATE) == (int)CRMCrateType.CRATE_S ? "Shop/supply_crate_7"
        : _chestRarity == Rarity.Normal ? "Shop/supply_crate_1" : "Shop/supply_crate_4";

    /// <summary>
    /// Expects a reward to be left: callers make sure that _count is below the length of the list.
    /// </summary>
    void Next()
    {
        var reward = _datas[_count];
        if (reward.isSupper)
        {
            PlayEntrance();
            // The same length as the crest's tween, so the spark starts when the crest has shrunk.
            this.StartDelayMethod(Entrance, () => OnLoadData(reward, false));
        }
        else
        {
            OnLoadData(reward, true);
        }
    }

    void OnLoadData(BaseRewardData reward, bool runAnim)
    {
        // Clears the item before, so its name and picture are not seen changing.
        HideReward();
        nameTxt.Text = Texts.Say(reward.name);
        rarityTxt.Text = GameDataManager.Instance!.GetRichTextWithRarity(reward.currentRarity);
        item.SetData(reward);
        _count++;
        isOpening = true;
        if (runAnim)
        {
            PlayCrate(RarityLooks.Frames[Colour(reward.currentRarity)]);
        }
        else
        {
            PlaySpark();
        }
        // Remembers which reward this delayed call belongs to. If the panel is opened anew
        // meanwhile and _count is 1 instead of 2, the old call does nothing.
        int shown = _count;
        Tweens.Call(Reveal, () =>
        {
            if (Object.ActiveInHierarchy && shown == _count)    // the player may have skipped it
            {
                OnShowReward(reward);
            }
        }, Object).SetUnscaled();
    }

    void OnShowReward(BaseRewardData reward)
    {
        var sound = reward.currentRarity switch
        {
            Rarity.Excellent => SoundName.Open_Chest_Quality_Purple,
            Rarity.Better => SoundName.Open_Chest_Quality_Blue,
            Rarity.Good => SoundName.Open_Chest_Quality_Green,
            _ => SoundName.None,
        };
        if (sound != SoundName.None)
        {
            AudioManager.Instance.PlaySound(sound);
        }
        if (reward.currentRarity == Rarity.Excellent && DeviceSettings.Vibration.Value)
        {
            Input.Rumble = 1;
            Tweens.Call(Pulse, static () => Input.Rumble = 0).SetUnscaled();
        }
        PlayReward(reward);
        // From here on a tap moves to the next item.
        isOpening = false;
        skipBtn.Hidden(false);
    }

    public void OnShowNextItem()
    {
        if (_count >= _datas.Count)
        {
            OnSkip();
        }
        else
        {
            Next();
        }
    }

    public void OnSkip()
    {
        // The opening panel closes before the tutorial goes on or the received panel appears.
        Hide();
        // Goes on with the tutorial if it has not passed the crate step and the player owns some
        // equipment; a missing list counts as none.
        if (TutorialManager.Instance is { TutorialStep: <= TutorialStep.TargetShopCrate } tutorial && GameDataManager.LoginData.equipmentDataResponse.equipmentDatas is { Count: > 0 })
        {
            Lobby.equipmentPanel.OrNone()?.OnLoadData(false);
            tutorial.OnCheckTutorial(TutorialStep.UnlockEquipment);
        }
        if (_datas.Count > 1)
        {
            // Gets the whole list, so rewards that were skipped are still shown.
            Lobby.shopPackReceivedPanel.OrNone()?.SetData(_datas);
        }
    }

    public override void Hide()
    {
        // Read before base.Hide, so that hiding a closed panel does not count a crate again.
        bool wasOpen = Object.ActiveInHierarchy;
        StopAllRoutines();
        base.Hide();
        if (wasOpen && _datas.Count <= MostSingle)
        {
            Lobby.equipmentPanel.OrNone()?.OnLoadData(false);
            Lobby.bottomTabGroup.UpdateNotificationEquipmentBottom();
            CrateFacts.Opened(CRMCrateAmount.CRATE_1, 1);
        }
    }

    public override void OnDestroyed() => Input.Rumble = 0;     // the scene may end within the pulse

    public override bool OnCancel()
    {
        OnSkip();
        return true;
    }
}

/// <summary>All that came out of a crate at once.</summary>
public sealed partial class ShopPackReceivedPanel : Panel, IFullScreen
{
    const float NextCell = 0.1f;

    public Button closeBtn = null!;
    public List<BasicItem> _items = [];

    List<BaseRewardData> shown = [];

    public override void OnStarted()
    {
        base.OnStarted();
        closeBtn.AddListener(OnClose);
    }

    /// <summary>What the lobby before this one was showing.</summary>
    public void GoOn(ShopPackReceivedPanel left) => SetData(left.shown);

    public void SetData(List<BaseRewardData> rewards)
    {
        // Kept so that GoOn can show the same rewards in another panel.
        shown = rewards;
        // Cells are filled while hidden, and ShowItems reveals them. Those beyond the list stay
        // hidden and dark.
        for (int i = 0; i < _items.Count; i++)
        {
            if (i < rewards.Count)
            {
                _items[i].SetData(rewards[i]);
                _items[i].ActiveShowInforReward(rewards[i]);
            }
            _items[i].Hidden();
            Light(i, null);
        }
        closeBtn.Hidden();
        Show();
        // A reveal still running from an earlier call would bring out cells alongside the new one.
        StopAllRoutines();
        StartRoutine(ShowItems(rewards));
        AudioManager.Instance.PlaySound(SoundName.Show_Reward);
    }

    System.Collections.IEnumerator ShowItems(List<BaseRewardData> rewards)
    {
        // Rewards beyond the number of cells are not shown.
        for (int i = 0; i < Math.Min(rewards.Count, _items.Count); i++)
        {
            Light(i, rewards[i]);
            _items[i].ShowWithTweenScale();
            yield return Wait.Seconds(NextCell);
        }
        // Appears after the last cell, about a second in for ten rewards.
        closeBtn.Hidden(false);
        closeBtn.Object.LocalScale = new Vector3(0.6f);
        Tweens.Scale(closeBtn.Object, 1, 0.16f).SetEase(Ease.OutBack).SetUnscaled();
    }

    public void OnClose()
    {
        TitleScreenController.instance!.equipmentPanel.OrNone()?.OnLoadData(false);
        TitleScreenController.instance.bottomTabGroup.UpdateNotificationEquipmentBottom();
        Hide();
        CrateFacts.Opened(CRMCrateAmount.CRATE_10, 10);
    }

    public override bool OnCancel()
    {
        OnClose();
        return true;
    }
}

/// <summary>
/// Tells the campaigns about opened crates, for both panels.
/// </summary>
static class CrateFacts
{
    public static void Opened(CRMCrateAmount amount, int times)
    {
        CampaignFacts.Note(CRMTriggerConditionEnum.OPEN_CRATE_AMOUNT, (int)amount);
        // The noted crate type is part of the key, so each type has its own count; without a note
        // the default value is used.
        CampaignFacts.Count(CampaignFacts.Opened + GameDataManager.CRMTriggerCheck.GetValueOrDefault(CRMTriggerConditionEnum.OPEN_CRATE_CRATE), times);
        TitleScreenController.instance?.mainGameUI.OrNone()?.SetValueCRM(CRMLocationCheckEnum.EXIT_OPEN_CRATE, true);
    }
}
