using System.Globalization;

namespace AshBastion.Game;

/// <summary>All about one item: what it gives, and what can be done with it. Other screens show their rewards on such a card too.</summary>
public sealed partial class EquipmentLevelUpPopup : Panel
{
    /// <summary>Above 0 until the tutorial has pointed at the button that puts an item on.</summary>
    public const string PointerPreference = "TutorialStep.TargetEquipmentEquip";

    public Button equipBtn = null!, levelUpBtn = null!, maxLevelBtn = null!, downBtn = null!;
    public Label rarityTxt = null!, itemNameTxt = null!, itemDescriptionTxt = null!, levelTxt = null!;
    public Label goldRequireTxt = null!, designRequireTxt = null!, mainStatTxt = null!, equipTxt = null!;
    public List<EquipmentSkillDescription> _skillDescriptions = [];
    public EquipmentItem _equipmentItem = null!;

    /// <summary>Tell whether the main stat is attack or hit points.</summary>
    public SceneObject atkImg = null!, hpImg = null!;

    public Image designTypeImg = null!, rarityImg = null!;
    public LayoutGroup _contentEquipmentSkillDescription = null!;

    /// <summary>Light round the item, and a flash over the level when it goes up.</summary>
    public GainShow big = null!;
    public LevelUpFlash small = null!;

    /// <summary>White over the cell, for two frames.</summary>
    public Cover white = null!;

    public SceneObject textLevelMax = null!;

    /// <summary>The equipment screen must be drawn anew when this closes.</summary>
    public bool onChanged;

    /// <summary>An item has gone up a level: now an offer for more may come.</summary>
    public bool upgradeThread;

    EquipmentItem? _item;

    /// <summary>The main stat that is shown.</summary>
    float power;

    /// <summary>Attack and hit points when the card was opened.</summary>
    (int Attack, int Hp) before;

    static TitleScreenController? Lobby => TitleScreenController.instance.OrNone();

    public override void OnStarted()
    {
        // The close buttons do more than hide.
        closeButton.OrNone()?.AddListener(CloseByPlayer);
        defaultCloseBtn.OrNone()?.AddListener(CloseByPlayer);
        equipBtn.AddListener(OnEquipItem);
        levelUpBtn.AddListener(OnLevelUpItem);
        maxLevelBtn.AddListener(OnMaxLevelItem);
        downBtn.AddListener(OnDownItem);
    }

    void CloseByPlayer()
    {
        if (onChanged)
        {
            Lobby?.equipmentPanel.OrNone()?.OnLoadData(false);
        }
        Close();
    }

    public void Close()
    {
        Lobby?.uiTutorial.OrNone()?.Hide();
        Hide();
    }

    /// <summary>Also where a level is too dear: the next card must not tell of this item.</summary>
    public override void Hide()
    {
        base.Hide();
        if (onChanged)
        {
            onChanged = false;
            Lobby?.equipmentPanel.OrNone()?.ShowRise(_item?.Data?.dataId, before);
        }
    }

    // ---- drawing ----

    public void SetData(EquipmentItem item, bool show, bool checkLevelUp)
    {
        if (item.Data is not { } data)
        {
            return;
        }
        int levels = checkLevelUp && _equipmentItem.Data?.dataId == data.dataId ? data.currentLevel - _equipmentItem.Data!.currentLevel : 0;
        float oldPower = power;
        bool isShort = Draw(item, data);
        if (checkLevelUp)
        {
            Rise(data, levels, oldPower);
        }
        equipTxt.Text = Lobby?.equipmentPanel.OrNone()?.IsEquipedItem(item) == true ? Texts.Of("item_take_off") : Texts.Of("item_equip");
        if (CheckInteractiveLevelUpButton() && isShort && upgradeThread)
        {
            // It waits until the better item has been seen.
            Tweens.Call(checkLevelUp ? 1.8f : 0, CheckNeedMoreUpgrade, Object).SetUnscaled();
        }
        if (show)
        {
            Show();
            upgradeThread = false;
            before = Lobby?.equipmentPanel.OrNone()?.Totals ?? default;
        }
        else
        {
            var cell = _equipmentItem.Object;
            Tweens.Cancel(cell);
            Tweens.Sequence(cell).Append(Tweens.Scale(cell, 1.25f, 0.15f)).Append(Tweens.Scale(cell, 1.1f, 0.15f)).SetUnscaled();
        }
        // What comes after this step is announced at home, not over the item.
        if (TutorialManager.Instance is { TutorialStep: < TutorialStep.TargetEquipmentEquip } tutorial)
        {
            tutorial.OnCheckTutorial(TutorialStep.TargetEquipmentEquip, PointAtEquip);
        }
        AudioManager.Instance.PlaySound(checkLevelUp ? SoundName.Equip_Level_Up : SoundName.Popup_Show);
    }

    /// <summary>The item and what its next level costs. True when something is short.</summary>
    /// <param name="isNoted">Campaigns hear of what is short.</param>
    internal bool Draw(EquipmentItem item, EquipmentData data, bool isNoted = true)
    {
        Calm();
        _item = item;
        downBtn.Hidden(data.levelDownReward is not { Count: > 0 } || Lobby?.restoreEquipmentPopup.Alive() != true);
        _equipmentItem.SetData(data);
        DrawItem(data);
        return DrawPrices(data, isNoted);
    }

    /// <summary>The item that lies open as the grid has it now.</summary>
    public void Correct()
    {
        if (Object.ActiveInHierarchy && Lobby?.equipmentPanel.OrNone()?.CellOf(_equipmentItem.Data?.dataId) is { Data: { } data } cell)
        {
            if (data.currentLevel != _equipmentItem.Data!.currentLevel)
            {
                Protocol_Set.ForgetLost();
            }
            Draw(cell, data, isNoted: false);
            CheckInteractiveLevelUpButton();
        }
    }

    /// <summary>The card of an item that a reward may bring.</summary>
    public void ShowInforEqptReward(BaseRewardData reward)
    {
        if (reward.type != ResourceType.Equipment)
        {
            return;
        }
        var data = new EquipmentData
        {
            dataId = reward.dataID,
            equipmentId = reward.itemId,
            name = reward.name,
            currentLevel = reward.currentLevel,
            description = reward.description,
            equipmentType = reward.itemType,
            isSupper = reward.isSupper,
            maxLevel = reward.maxLevel,
            currentRarity = reward.currentRarity,
            baseDatas = reward.baseDatas,
            effectBonus = reward.effectBonus,
            levelBonus = reward.levelBonus,
            equipmentEffectDescriptions = reward.equipmentEffectDescriptions,
        };
        Calm();
        _equipmentItem.SetData(data);
        DrawItem(data);
        Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
    }

    /// <summary>Once, after the tutorial has pointed at the item.</summary>
    void PointAtEquip()
    {
        if (Preferences.GetInt(PointerPreference, 1) > 0)
        {
            Lobby?.uiTutorial.OrNone()?.FitToTargetCanClose(equipBtn.Face!);
            Preferences.SetInt(PointerPreference, 0);
        }
    }

    /// <summary>Whatever still moves belongs to an item that was shown before.</summary>
    void Calm()
    {
        big.Stop();
        small.Hide();
        white.Hidden();
        foreach (var text in new[] { levelTxt, mainStatTxt })
        {
            Tweens.Cancel(text.Object);
            text.Object.LocalScale = Vector3.One;
        }
        (levelTxt.Color, mainStatTxt.Color) = (Colors.Rgb(Kit.NumberText), Color.White);
    }

    /// <summary>Gold and parts fly into the item, it bursts with light, and level and power run up to what they are now.</summary>
    void Rise(EquipmentData data, int levels, float oldPower)
    {
        const float Paid = 0.2f, Level = 0.15f, Longest = 0.9f;
        var cell = _equipmentItem.Object.Position2;
        big.Fly(ArtLibrary.Find("Currency/0"), goldRequireTxt.Object.Parent!.Position2, cell, 5, Paid - 0.08f);
        big.Fly(ArtLibrary.Find("Equipments/DesignIcon/bg"), designRequireTxt.Object.Parent!.Position2, cell, 3, Paid - 0.04f, first: 5);
        bool isMany = levels > 1;
        float all = isMany ? Math.Min(Longest, Level * levels) : 0;
        float newPower = power;
        int newLevel = data.currentLevel, shown = newLevel - levels;
        ShowValues(shown, oldPower);
        Tweens.Cancel(levelTxt.Object);
        Tweens.Value(levelTxt.Object, 0, 1, Math.Max(0.05f, all), share =>
        {
            int level = newLevel - levels + Math.Max(1, (int)MathF.Round(levels * share));
            if (level == shown)
            {
                return;
            }
            shown = level;
            ShowValues(level, level == newLevel ? newPower : MathF.Round(MathHelper.Lerp(oldPower, newPower, (level - newLevel + levels) / (float)levels)));
            AudioManager.Instance.PlaySound(SoundName.Card_Flip, pitch: 1 + 0.5f * share);
        }).SetEase(Ease.Linear).SetDelay(Paid).SetUnscaled().OnComplete(() =>
        {
            ShowValues(newLevel, newPower);
            if (isMany)
            {
                big.Burst(cell, 200, count: 16, reach: 0.9f);
                AudioManager.Instance.PlaySound(SoundName.Account_LeveUp);
            }
        });
        this.StartDelayMethodRealTime(Paid, () =>
        {
            if (_item?.Data?.dataId != data.dataId)
            {
                return;     // another card lies there by now
            }
            big.Burst(cell, 200, count: 12, reach: 0.75f);
            small.Play();
            white.Hidden(false);
            this.StartDelayMethodRealTime(0.033f, () => white.Hidden());
            foreach (var text in new[] { levelTxt, mainStatTxt })
            {
                var usual = text == levelTxt ? Colors.Rgb(Kit.NumberText) : Color.White;
                text.Color = Colors.Rgb(Kit.GoodText);
                Tweens.Value(text.Object, 0, 1, 0.4f, t =>
                {
                    text.Color = Color.Lerp(Colors.Rgb(Kit.GoodText), usual, t);
                    text.Object.LocalScale = new Vector3(1.2f - 0.2f * t);
                }).SetDelay(all).SetUnscaled();
            }
        });

        void ShowValues(int level, float value)
        {
            levelTxt.Text = string.Create(CultureInfo.InvariantCulture, $"{Texts.Of("label_level")}: {level}/{data.maxLevel}");
            mainStatTxt.Text = "+" + Texts.Number(value, "0.#");
            _equipmentItem.levelTxt.Text = Texts.Say($"LV.{level}");
        }
    }

    void DrawItem(EquipmentData data)
    {
        rarityTxt.Text = RarityExtensions.DisplayName(data.currentRarity);
        itemNameTxt.Text = Texts.Say(data.name);
        itemDescriptionTxt.Text = Texts.Say(data.description);
        var main = data.baseDatas?.FirstOrDefault();
        atkImg.SetActive(main?.type == StatType.BulletDamage);
        hpImg.SetActive(main?.type == StatType.MaxHP);
        power = (data.levelBonus?.FirstOrDefault()?.value ?? 0) + (main?.value ?? 0);
        mainStatTxt.Text = "+" + Texts.Number(power, "0.#");
        levelTxt.Text = string.Create(CultureInfo.InvariantCulture, $"{Texts.Of("label_level")}: {data.currentLevel}/{data.maxLevel}");
        rarityImg.Color = GetColorByRarity(data.currentRarity);
        int rarity = LoadResourcesController.GetIndexRarity((int)data.currentRarity);
        for (int i = 0; i < _skillDescriptions.Count; i++)
        {
            // A line that this item does not have must not keep another item's text.
            _skillDescriptions[i].SetData(data.equipmentEffectDescriptions?.ElementAtOrDefault(i), isLocked: rarity < i + 2);
        }
        _contentEquipmentSkillDescription.Rebuild();
    }

    /// <summary>True when something is short.</summary>
    bool DrawPrices(EquipmentData data, bool isNoted)
    {
        bool isShort = false;
        var game = GameDataManager.Instance!;
        foreach (var price in data.levelUpPrice ?? [])
        {
            if (price.type is not (ResourceType.Design or ResourceType.Gold))
            {
                continue;
            }
            bool isGold = price.type == ResourceType.Gold;
            int owned = game.GetResourceValueByType(price.type, data.equipmentType);
            string colour = game.GetRichTextUserResources(owned, price.value);
            (isGold ? goldRequireTxt : designRequireTxt).Text = string.Create(CultureInfo.InvariantCulture,
                $"{colour}{UtilityGame.ConvertKMT(owned)}</color>/{(isGold ? UtilityGame.ConvertKMT(price.value) : price.value)}");
            if (!isGold)
            {
                designTypeImg.Sprite = LoadResourcesController.Instance.LoadIconDesign(data.equipmentType);
            }
            if (owned < price.value)
            {
                isShort = true;
                if (isNoted)
                {
                    CampaignFacts.OutOfResource(isGold ? 1 : 2, CRMFeature.EQUIPMENT);
                }
            }
        }
        return isShort;
    }

    /// <summary>True while the item can still go up.</summary>
    public bool CheckInteractiveLevelUpButton()
    {
        bool canRise = _item?.Data is { } data && data.currentLevel < data.maxLevel;
        if (!canRise && Focus.IsShown && (Focus.Current == levelUpBtn || Focus.Current == maxLevelBtn))
        {
            Focus.Show(closeButton!);       // the button beside them takes the item off
        }
        levelUpBtn.Hidden(!canRise);
        maxLevelBtn.Hidden(!canRise);
        goldRequireTxt.Object.Parent!.SetActive(canRise);
        designRequireTxt.Object.Parent!.SetActive(canRise);
        textLevelMax.SetActive(!canRise);
        return canRise;
    }

    public static Color GetColorByRarity(Rarity rarity) => GameUtilities.GetColorByRarity(rarity);

    // ---- what the buttons do ----

    public void OnEquipItem()
    {
        if (_item is not null)
        {
            Lobby?.equipmentPanel.OrNone()?.OnSelectItem(_item);
        }
        Close();
    }

    public void OnLevelUpItem()
    {
        if (IsValidPrice())
        {
            Transaction.Run(levelUpBtn, () => Protocol_Set.Protocol_LevelUpEquipment_Request(_item!.Data!.dataId, OnRefreshItem));
        }
    }

    public void OnMaxLevelItem()
    {
        if (IsValidPrice())
        {
            Transaction.Run(maxLevelBtn, () => Protocol_Set.Protocol_LevelUpMaxEquipment_Request(_item!.Data!.dataId, OnRefreshItem));
        }
    }

    public void OnDownItem()
    {
        if (_item is not null && Lobby?.restoreEquipmentPopup.OrNone() is { } restore)
        {
            restore.SetData(_item);
            restore.Show();
        }
    }

    /// <summary>What is too dear leads to the offer of the missing resource.</summary>
    public bool IsValidPrice()
    {
        if (_item?.Data is not { } data)
        {
            return false;
        }
        var missing = data.levelUpPrice?.Find(price => GameDataManager.Instance!.GetResourceValueByType(price.type, data.equipmentType) < price.value);
        return missing is null || Price.CoversOrOffers(missing, GameDataManager.Instance!.GetResourceValueByType(missing.type, data.equipmentType), this);
    }

    public void OnRefreshItem(LoginDataResponse reply)
    {
        upgradeThread = true;
        GameDataManager.Instance!.ReloadLoginData(reply.data);
        string? risen = _item?.Data?.dataId;
        var screen = Lobby?.equipmentPanel.OrNone();
        onChanged = true;
        screen?.UpdateEquipmentItems();
        // The grid is sorted by level, too: the item may lie in another cell now.
        if (screen?.CellOf(risen) is { } cell)
        {
            SetData(cell, show: false, checkLevelUp: true);
            Lobby?.mainGameUI.OrNone()?.SetValueCRM(CRMLocationCheckEnum.NEC, true);
        }
    }

    /// <summary>Offers more resources, if an offer is live and was not shown lately.</summary>
    public void CheckNeedMoreUpgrade() => Lobby?.needMoreUpgradePopup.OrNone()?.Help();
}

/// <summary>A ring of light that grows out of something and is gone.</summary>
public sealed class LevelUpFlash : Component
{
    const float Time = 0.45f;

    public Image light = null!;
    public float reach = 1;

    public void Play()
    {
        Object.SetActive(true);
        Tweens.Cancel(Object);
        Object.LocalScale = new Vector3(0.3f);
        Tweens.Scale(Object, reach, Time).SetEase(Ease.OutCubic).SetUnscaled();
        Tweens.Value(Object, 1, 0, Time, a => light.Alpha = a).SetUnscaled().OnComplete(() => Object.SetActive(false));
    }
}
