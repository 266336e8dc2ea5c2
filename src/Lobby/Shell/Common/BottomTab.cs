namespace AshBastion.Game;

public enum NotificationType
{
    None = 0,
    Default = 1,
    LevelUp = 2,
    HigherRarity = 3,
}

/// <summary>One of the lobby's tabs: shows its screen, opens at a step of the tutorial, carries a badge.</summary>
public sealed partial class BottomTab : Component
{
    const float MoveTime = 0.1f;

    static readonly Vector3 normalPlace = new(0, 90, 0), activePlace = new(0, 150, 0);

    public Button _button = null!;
    public Image icon = null!, notiImg = null!, plate = null!;

    /// <summary>Large while the tab is chosen; a small one stands under the others.</summary>
    public Label tabName = null!, quietName = null!;

    public Sprite? lockedIcon;
    public SceneObject lockSign = null!;

    public TutorialStep stepToUnlockTab;

    /// <summary>None where the tab's screen is not in this game: the tab stays locked.</summary>
    public Panel? _panel;

    public Action<BottomTab>? callback;

    public EventList selectEvent { get; } = new();

    NotificationType _notificationType;
    bool isActive, isUnlocked;
    Sprite? unlockedIcon;

    public NotificationType NotificationType
    {
        get => _notificationType;
        set
        {
            _notificationType = value;
            notiImg.Object.SetActive(value != NotificationType.None && isUnlocked);
            if (value != NotificationType.None)
            {
                notiImg.Sprite = ArtLibrary.Find(badges[(int)value - 1]);
            }
        }
    }

    static readonly string[] badges = ["ui/home/badge-default", "ui/home/badge-levelup", "ui/home/badge-rarity"];

    public bool IsActive
    {
        get => isActive;
        set
        {
            isActive = value;
            tabName.Object.SetActive(value);
            quietName.Object.SetActive(!value);
            plate.Object.SetActive(value);
            Tweens.MoveLocal(icon.Object, value ? activePlace : normalPlace, MoveTime).SetUnscaled();
            Tweens.Scale(icon.Object, value ? 1.5f : 0.9f, MoveTime).SetUnscaled();
            if (value)
            {
                Object.MoveToLastSibling(); // the chosen one stands out over its neighbours
            }
        }
    }

    public bool IsUnlocked
    {
        get => isUnlocked;
        set
        {
            isUnlocked = _button.Interactable = value;
            icon.Sprite = value ? unlockedIcon : lockedIcon;
            lockSign.SetActive(!value);
            NotificationType = _notificationType;
        }
    }

    public override void OnCreated()
    {
        unlockedIcon = icon.Sprite;
        TutorialManager.onReachStep.Add(OnCheckTutorialStep);
        IsUnlocked = stepToUnlockTab == TutorialStep.None;
    }

    public override void OnStarted() => _button.AddListener(Select);

    public override void OnDestroyed() => TutorialManager.onReachStep.Remove(OnCheckTutorialStep);

    public void OnCheckTutorialStep(TutorialStep step) => IsUnlocked = step >= stepToUnlockTab && _panel.Alive();

    public void Select()
    {
        if (!isUnlocked)
        {
            TitleScreenController.instance.OrNone()?.OnShowNotifiDialog("This opens later. Play on!");      // "+" beside gold leads here before there is a shop
            return;
        }
        if (isActive || !_panel.Alive())
        {
            return;
        }
        _panel.Show();
        IsActive = true;
        callback?.Invoke(this);
        selectEvent.Invoke();
        if (TitleScreenController.instance.OrNone() is { } lobby)
        {
            lobby.CheckShowButtonSuperMonthlyCard();
            lobby.popupOpenning.RemoveAll(panel => ReferenceEquals(panel, _panel));        // a tab's screen lies over nothing
        }
    }

    public void UnSelect()
    {
        if (_panel.OrNone() is { } page)
        {
            page.Hide();
            Canvas.FadeOut(page.Object, 0);     // at once: the next page is there already, and both would be seen
        }
        IsActive = false;
    }
}
