namespace AshBastion.Game;

public sealed partial class TitleScreenController
{
    /// <summary>One reward's icon on its way to its counter.</summary>
    public const string RewardIcon = "Lobby/RewardIcon";

    const int MostCopies = 10;

    /// <summary>Opens a place of the lobby. One that this game lacks stays closed.</summary>
    public void ShowpanelByType(ScreenType type)
    {
        switch (type)
        {
            case ScreenType.MainScreen:
                bottomTabGroup.SelectBottom(BottomTabGroup.Home, 0f);
                if (mainGameUI.OrNone() is { DailyChallengePanel: { Object.ActiveSelf: true } } home)
                {
                    home.OnShowMainCampaign();      // its start is another one
                }
                break;
            case ScreenType.Shop:
                bottomTabGroup.SelectBottom(BottomTabGroup.Shop, 0f);
                break;
            case ScreenType.DailyShop or ScreenType.SupplyCrateShop or ScreenType.GemPackShop:
                bottomTabGroup.SelectBottom(BottomTabGroup.Shop, type);
                break;
            case ScreenType.Equipment:
                bottomTabGroup.SelectBottom(BottomTabGroup.Equipment, 0f);
                break;
            case ScreenType.Trials:
                bottomTabGroup.SelectBottom(BottomTabGroup.Trials, 0f);
                break;
            case ScreenType.Evolve:
                bottomTabGroup.SelectBottom(BottomTabGroup.Evolve, 0f);
                break;
            default:
                if (mainGameUI.OrNone()?.features.All.Find(feature => feature.Link == type) is { IsThere: true } feature)
                {
                    if (feature.Place != Place.None)
                    {
                        bottomTabGroup.SelectBottom(BottomTabGroup.Home, 0f);
                    }
                    feature.Go();
                }
                break;
        }
    }

    /// <summary>Something was collected, or a screen where that is done has closed: every dot of the home screen is looked at again.</summary>
    public void OnCheckNotification() => mainGameUI.OrNone()?.UpdateNotification();

    /// <summary>A short message. While all dialogs are busy it is dropped.</summary>
    public void OnShowNotifiDialog(string content) => notifiDialogs.Find(dialog => !dialog.Object.ActiveInHierarchy)?.OnShow(Texts.Say(content));

    // ---- rewards fly to their counters ----

    public void SetClaimEffect(ResourceType type, Vector3 targetPosition) => SetClaimEffect(new BaseRewardData { type = type, value = 10 }, targetPosition);

    /// <param name="targetPosition">Where to, for a reward that has no counter.</param>
    public void SetClaimEffect(BaseRewardData data, Vector3 targetPosition)
    {
        if (data.type is ResourceType.Equipment or ResourceType.Gadget)
        {
            return;
        }
        var (target, icon, copies) = FlightOf(data, targetPosition);
        if (data.type == ResourceType.Gold)
        {
            Header.Instance.FxGold();
        }
        for (int k = 0; k < Math.Min(copies, MostCopies); k++)
        {
            Fly(data, target, icon, 0.07f * k);
        }
    }

    (Vector3 Target, Sprite? Icon, int Copies) FlightOf(BaseRewardData data, Vector3 fallback)
    {
        var icons = LoadResourcesController.Instance;
        var header = Header.Instance;
        var home = mainGameUI.OrNone();
        var bag = (home?.myBagBtn.OrNone() ?? home?.btnMenu.OrNone())?.Object.Position ?? fallback;
        var live = currentLiveOps.OrNone() is { Object.ActiveInHierarchy: true } open ? open : null;
        var type = data.itemType == EquipmentType.All ? EquipmentType.Random : data.itemType;
        var currency = icons.LoadIconCurrency(data.type);
        int token = GameDataManager.runningEvent ?? data.itemId, tokens = data.value <= MostCopies ? data.value : 5;
        return data.type switch
        {
            ResourceType.Gold => (header.iconGold.Position, currency, MostCopies),
            ResourceType.Gem => (header.iconGem.Position, currency, MostCopies),
            ResourceType.Key => (bag, icons.LoadIconKey((int)data.currentRarity), data.value),
            ResourceType.Design => (bag, icons.LoadIconDesign(type), data.value),
            ResourceType.ReviveToken or ResourceType.Dna => (bag, currency, data.value),
            ResourceType.Energy => (header.iconEnergy.Position, currency, Math.Min(data.value, 5)),
            ResourceType.TaskPoint => ((popupOpenning.OfType<TaskListPanel>().LastOrDefault()?.iconStar.Position) ?? fallback, currency, MostCopies),
            ResourceType.EXP => (header.levelUser.Object.Position, currency, MostCopies),
            ResourceType.PatrolGold => (header.iconGold.Position, icons.LoadIconCurrency(ResourceType.Gold), data.value),
            ResourceType.Material => (bag, data.currentRarity < Rarity.Epic ? icons.LoadIconMaterial_Excellent(type) : icons.LoadIconMaterial_Epic(type), data.value),
            ResourceType.EventToken => (live?.token.Object.Position ?? bag, icons.LoadLiveOpsTokenIcon(token), tokens),
            ResourceType.EventTicket => (live?.ticket.Object.Position ?? bag, icons.LoadLiveOpsTicketIcon(token), tokens),
            _ => (fallback, currency, MostCopies),
        };
    }

    void Fly(BaseRewardData data, Vector3 target, Sprite? icon, float delay)
    {
        var copy = Templates.Make(RewardIcon, claimLayer)!;
        copy.Children[0].SetActive(data.type == ResourceType.Design);
        var image = copy.Children[1].Get<Image>()!;
        image.Sprite = icon;
        if (data.type is ResourceType.Design or ResourceType.Material)
        {
            image.Colour(0x99682e);
        }
        copy.LocalPosition = Vector3.Zero;
        copy.LocalScale = Vector3.Zero;
        copy.SetActive(true);
        this.StartDelayMethod(delay, () => AudioManager.Instance.PlaySound(data.type == ResourceType.Gem ? SoundName.Currency_Diamond : SoundName.Currency_Gold));
        Tweens.Scale(copy, 1.5f, 0.5f).SetEase(Ease.OutQuad).SetDelay(delay)
            .OnComplete(() => Tweens.Scale(copy, 1, 0.55f).SetEase(Ease.OutSine).SetDelay(0.1f));
        var burst = new Vector3(Rng.Range(-200f, 200f), Rng.Range(-200f, 200f), 0);
        Tweens.MoveLocal(copy, burst, 0.5f).SetEase(Ease.OutQuad).SetDelay(delay)
            .OnComplete(() => Tweens.Move(copy, target, 0.55f).SetEase(Ease.InCirc).SetDelay(0.13f).OnComplete(() =>
            {
                ShowCircleFadeAtPosition(copy.Position);
                copy.Destroy();
            }));
    }

    public void ShowCircleFadeAtPosition(Vector3 pos) => Flashes.ShowAt(this, poolCircle, pos);
}

/// <summary>Short rings of light from a pool. One too many is dropped.</summary>
public static class Flashes
{
    const float Duration = 0.5f;

    public static void ShowAt(Component host, List<SceneObject> pool, Vector3 pos)
    {
        if (pool.Find(flash => !flash.ActiveInHierarchy) is not { } flash)
        {
            return;
        }
        flash.Position = pos;
        flash.SetActive(true);
        host.StartDelayMethod(Duration, () => flash.SetActive(false));
    }
}

/// <summary>A ring that grows and fades as long as it is shown.</summary>
public sealed class RingFlash : Component
{
    public Image ring = null!;

    public override void OnActivated()
    {
        Object.LocalScale = new Vector3(0.4f);
        ring.Alpha = 1;
        Tweens.Scale(Object, 1.3f, 0.45f).SetEase(Ease.OutQuad).SetUnscaled();
        Tweens.Value(Object, 1, 0, 0.45f, alpha => ring.Alpha = alpha).SetUnscaled();
    }
}
