namespace AshBastion.Game;

public enum TabType
{
    Mission = 0,
    Lottery = 1,
    Exchange = 2,
    Signin = 3,
}

/// <summary>A tab inside a popup.</summary>
public class TabItem : Component
{
    public Button _button = null!;
    public Image? activeImg, notiImg, icon;
    public TabType tabType;

    /// <summary>Grows while its tab is chosen.</summary>
    public SceneObject? tmp;

    public Action? callback;

    bool isActive, isClaimable;

    public bool IsActive
    {
        get => isActive;
        set
        {
            if (isActive != value)
            {
                isActive = value;
                activeImg.OrNone()?.Object.SetActive(value);
            }
        }
    }

    public bool IsClaimable
    {
        get => isClaimable;
        set
        {
            isClaimable = value;
            notiImg.OrNone()?.Object.SetActive(value);
        }
    }

    public override void OnStarted() => _button.AddListener(OnSelect);

    public void OnSelect() => callback?.Invoke();

    public void RegisterSelectAction(Action callback) => this.callback = callback;
}
