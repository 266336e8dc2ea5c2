/*
 * Looks a text up through SpareTexts.Of at the moment it is needed and repeats that for a label on
 * LanguageSetter.ChangedEvent, so what is stored is the key and not its text.
 */
namespace AshBastion.Game;

/// <summary>A text named by its key.</summary>
public readonly record struct LocalizedString(string key)
{
    public static implicit operator LocalizedString(string key) => new(key);

    /// <summary>
    /// A default value of the struct has a null key, which is looked up as an empty one.
    /// </summary>
    public override string ToString() => SpareTexts.Of(key ?? "");
}

/// <summary>Keeps the label of its object in the chosen language.</summary>
public sealed class TextLocalizerUI : Component
{
    public LocalizedString localizedString;
    Label? tmp;

    public override void OnStarted()
    {
        tmp = Get<Label>();
        Show();
        this.AddObserver(OnLanguageChanged, LanguageSetter.ChangedEvent);
    }

    public override void OnDestroyed() => this.RemoveObserver(OnLanguageChanged, LanguageSetter.ChangedEvent);

    void OnLanguageChanged(object? sender, object? args) => Show();

    void Show()
    {
        if (tmp is not null)
        {
            tmp.Text = SpareTexts.Of(localizedString.key ?? "");
        }
    }
}
