namespace AshBastion.Game;

public sealed partial class LoadingScenePanel : Panel;
public sealed partial class ShowRewardItemsPanel : Panel
{
    public void SetData(List<BaseRewardData> datas, string source) { }
    public void SetData(BaseRewardData data, string source) { }
    public void SetDataRestoreEquipment(List<BaseRewardData> datas, EquipmentType selectedType, string source) { }
}
public sealed partial class ChestRewardUI : Panel;
public sealed partial class LevelUpPanel : Panel;
public sealed partial class NewFeaturePopup : Panel;
public sealed partial class RatePopup : Panel;
public sealed partial class SettingPopup : Panel;
public sealed partial class LoadStageProgressPopup : Panel;
public sealed partial class CongratsPopup : Panel;
public sealed partial class UITutorial : Panel;
public sealed partial class NotifiDialog : Component;
public sealed partial class BottomTabGroup : Component
{
    public const string BottomNotification = "Notification.BottomNotification";
    public void SelectBottom(int value, float valueScrollbar) { }
    public void SelectBottom(int value, ScreenType type) { }
}

/// <summary>Name and description of a reward, shown above its cell.</summary>
public sealed partial class BlockInfo : Component
{
    public void OnShow(BaseRewardData data, Vector3 targetPos) { }
}

/// <summary>Leads a new player through the lobby, one step after the other.</summary>
public sealed partial class TutorialManager : PersistentSingleton<TutorialManager>
{
    public TutorialStep tutorialStep { get; set; }
    public TutorialStep TargetStep { get; set; }

    /// <summary>Raised with the current step after every check.</summary>
    public static EventList<TutorialStep> onReachStep { get; } = new();

    public void OnCheckTutorial(TutorialStep stepCheck, Action? callback = null) { }
    public void HideTutorial() { }

    /// <param name="callback">Loads the lobby. A new player goes into his first battle instead.</param>
    public void SetTutorialStepOnLoadData(TutorialStep currentStep, Action callback) => callback();
}
