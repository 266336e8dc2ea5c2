using System.Collections;

namespace AshBastion.Game;

/// <summary>
/// A screen or popup. Its object carries a <see cref="CanvasGroup"/>; the <see cref="UITweener"/>s on it and below it
/// animate its coming and going. <see cref="Kit.Panel{T}"/> makes one.
/// </summary>
public abstract class Panel : Component, ICancel, IFirstChoice
{
    /// <summary>Seconds for which a screen that nobody asked for ignores presses.</summary>
    public const float Surprise = 0.5f;

    /// <summary>Gets the focus when the panel is shown to somebody with a gamepad.</summary>
    public Selectable? gamepadDefaultSelectable;

    Selectable? IFirstChoice.FirstChoice => gamepadDefaultSelectable.OrNone();

    public Button? defaultCloseBtn;
    public Button? closeButton;

    /// <summary>Heard when it opens; most screens play their own.</summary>
    protected SoundName opens;

    public CanvasGroup canvasGroup = null!;

    /// <summary>Run once, by the next <see cref="Hide"/>.</summary>
    public Action? closeCallback;

    /// <summary>The panels now open, the last one on top; one that was shown twice stands here twice. Each scene begins without.</summary>
    public static List<Panel> Opened { get; } = [];

    static Panel() => World.SceneEnded += Opened.Clear;

    bool wasShown;

    /// <summary>Shown whole. False while a fade is under way.</summary>
    public bool active => Object.ActiveInHierarchy && canvasGroup.Alive() && canvasGroup.Alpha == 1;

    /// <summary>Open, and not deaf.</summary>
    public bool interactable
    {
        get => Object.ActiveInHierarchy && canvasGroup.Interactable;
        set => canvasGroup.Interactable = canvasGroup.BlocksInput = value;
    }

    /// <summary>Nothing in it can be pressed any more, but clicks still end here: they must not reach what lies below.</summary>
    public void GoDeaf() => canvasGroup.Interactable = false;

    public override void OnCreated()
    {
        canvasGroup = Object.GetOrAdd<CanvasGroup>();
        interactable = false;
    }

    public override void OnStarted()
    {
        StartRoutine(DelayStartCR());
        defaultCloseBtn.OrNone()?.AddListener(() => Hide());
        closeButton.OrNone()?.AddListener(() => Hide());
    }

    public virtual void Show()
    {
        wasShown = true;
        Focus.Forget(Object);
        Object.SetActive(true);
        canvasGroup.Alpha = 1;
        interactable = true;
        if (opens != SoundName.None)
        {
            AudioManager.Instance.PlaySound(opens);
        }
        foreach (var tweener in GetTweeners())
        {
            tweener.Show();
        }
        if (Input.HasPad)
        {
            SelectDefault();
        }
        else if (Focus.IsShown && gamepadDefaultSelectable.OrNone() is { } first)
        {
            Focus.Show(first);
        }
        Opened.Add(this);
    }

    /// <summary>
    /// Opens without having been asked for: a press that was meant for what lay there before does not hit it, and Enter or A does
    /// at once what the screen wants first.
    /// </summary>
    public virtual void ComeUp()
    {
        Input.Ignore(Surprise);
        Show();
        (gamepadDefaultSelectable.OrNone() ?? closeButton.OrNone())?.Select();
    }

    public virtual void Hide()
    {
        if (!Object.ActiveInHierarchy)
        {
            return;
        }
        bool wasSeen = canvasGroup.Alpha > 0;
        HideKeepAlive();
        Object.SetActive(false);
        if (wasSeen)
        {
            Canvas.FadeOut(Object);
        }
        closeCallback?.Invoke();
        closeCallback = null;
        Opened.RemoveAll(p => ReferenceEquals(p, this));
        OnHidden();
    }

    /// <summary>It was open, and has closed.</summary>
    protected virtual void OnHidden() { }

    /// <summary>Makes it invisible and deaf, but its object works on, and the close callback keeps waiting.</summary>
    public void HideKeepAlive()
    {
        if (!Object.ActiveInHierarchy)
        {
            return;
        }
        canvasGroup.Alpha = 0;
        interactable = false;
        foreach (var tweener in GetTweeners())
        {
            tweener.Hide();
        }
    }

    public void SelectDefault() => gamepadDefaultSelectable.OrNone()?.Select();

    public void SetCloseCallBack(Action? callback) => closeCallback = callback;

    /// <summary>The cancel key presses the close button, here or on the panel that was opened over this one.</summary>
    public virtual bool OnCancel()
    {
        // A hint leaves a hole through which this panel was chosen.
        if (Opened is [.., var front] && !ReferenceEquals(front, this) && front.OnCancel())
        {
            return true;
        }
        var button = closeButton.OrNone() ?? defaultCloseBtn.OrNone();
        if (button is null || !button.IsInteractable)
        {
            return false;
        }
        button.Press();
        return true;
    }

    List<UITweener> GetTweeners() => Object.GetAllInChildren<UITweener>();

    IEnumerator DelayStartCR()
    {
        yield return null;
        if (wasShown)
        {
            yield break; // it would jump to its hidden pose before the player's eyes
        }
        foreach (var tweener in GetTweeners())
        {
            tweener.SetOff();
        }
    }
}
