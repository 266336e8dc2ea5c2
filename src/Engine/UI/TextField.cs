using Microsoft.Xna.Framework.Input;

namespace AshBastion.Engine;

/// <summary>A line of text that the player types: click it, type, Enter or a click elsewhere ends it.</summary>
public sealed class TextField : Selectable, IPointerClick
{
    string text = "";
    long beganAt;

    public EventList<string> onValueChanged { get; } = new();

    /// <summary>Raised when the player has finished.</summary>
    public EventList<string> onEndEdit { get; } = new();

    public Label? Label { get; set; }

    /// <summary>Shown while there is no text.</summary>
    public Label? Hint { get; set; }

    public int MaxLength { get; set; } = 24;

    /// <summary>Shows dots in place of the letters.</summary>
    public bool IsSecret { get; set; }

    /// <summary>Which letters it takes; none = all.</summary>
    public Func<char, bool>? Allows { get; set; }

    public bool IsTyping { get; private set; }

    public string Text
    {
        get => text;
        set
        {
            value ??= "";
            if (value.Length > MaxLength)
            {
                value = value[..MaxLength];
            }
            bool changed = value != text;
            text = value;
            Show();
            if (changed)
            {
                onValueChanged.Invoke(text);
            }
        }
    }

    internal void Type(char letter)
    {
        if (IsTyping && !char.IsControl(letter) && letter is not ('<' or '>') && text.Length < MaxLength && (Allows?.Invoke(letter) ?? true))
        {
            Text += letter;
        }
    }

    public override void FrameTick()
    {
        base.FrameTick();
        if (!IsTyping)
        {
            return;
        }
        if (Input.Pressed(Keys.Back) && text.Length > 0)
        {
            Text = text[..^1];
        }
        if (Time.Frame > beganAt && (Input.Pressed(Keys.Enter) || Input.Pressed(Keys.Escape)))
        {
            End();
        }
        else
        {
            Show();
        }
    }

    void Show()
    {
        if (Label is not null)
        {
            bool mark = IsTyping && (int)(Time.Real * 2) % 2 == 0;
            string shown = IsSecret ? new string('•', text.Length) : text;
            Label.Text = mark ? shown + "|" : shown;
        }
        Hint.OrNone()?.Object.SetActive(text.Length == 0 && !IsTyping);
    }

    void Begin()
    {
        if (IsInteractable)
        {
            IsTyping = true;
            beganAt = Time.Frame;
            Select();
            Show();
        }
    }

    void End()
    {
        if (IsTyping)
        {
            IsTyping = false;
            Show();
            onEndEdit.Invoke(text);
        }
    }

    public void OnPointerClick(PointerEvent e) => Begin();

    public override void OnSubmit() => Begin();

    public override void OnDeselect() => End();

    public override void OnDeactivated()
    {
        base.OnDeactivated();
        End();
    }
}
