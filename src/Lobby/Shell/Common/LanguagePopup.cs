/*
 * Offers the languages as a grid of buttons, with the one in use in gold. A press closes the
 * popup; if the language is another one, it is set and the lobby's screens are built anew.
 */
namespace AshBastion.Game;

/// <summary>The languages, each under its own name.</summary>
public sealed class LanguagePopup : Panel, ILayout
{
    void ILayout.Build()
    {
        opens = SoundName.Popup_Show;
        var setter = Object.Add<LanguageSetter>();
        (LocalizationSystem.Language Language, Action Choose)[] languages =
        [
            (LocalizationSystem.Language.English, setter.SetEN), (LocalizationSystem.Language.German, setter.SetGR),
            (LocalizationSystem.Language.French, setter.SetFR), (LocalizationSystem.Language.Spanish, setter.SetSP),
            (LocalizationSystem.Language.Italian, setter.SetIT), (LocalizationSystem.Language.BrazilPortuguese, setter.SetBR),
            (LocalizationSystem.Language.Polish, setter.SetPL), (LocalizationSystem.Language.Turkish, setter.SetTR),
            (LocalizationSystem.Language.Russian, setter.SetRU), (LocalizationSystem.Language.Japanese, setter.SetJP),
            (LocalizationSystem.Language.Chinese, setter.SetCH), (LocalizationSystem.Language.TChinese, setter.SetTC),
        ];
        // Two buttons share a row, and adding 1 rounds an odd count up: 12 languages make 6 rows
        // and a height of 208 + 152 * 6 = 1120.
        var box = this.Popup(Texts.Of("settings_language"), 900, 208 + 152 * ((languages.Length + 1) / 2), out closeButton);
        this.ClosesBeside();
        for (int i = 0; i < languages.Length; i++)
        {
            // These are declared inside the loop, so each button's listener keeps its own choice.
            var (language, choose) = languages[i];
            bool isChosen = language == LocalizationSystem.language;
            var button = box.Button(isChosen ? ButtonKind.Gold : ButtonKind.Blue, LocalizationSystem.GetLocalizedValue("language_name", language),
                250 + 400 * (i % 2), 210 + 152 * (i / 2), 370, 126, textSize: 42);
            // The language in use passes null, so pressing it closes the popup without a rebuild.
            // For index 3 the button stands at x 650, y 362.
            button.AddListener(() => Choose(isChosen ? null : choose));
            if (isChosen)
            {
                gamepadDefaultSelectable = button;
            }
        }
    }

    /// <summary>The screens are built anew: that is when they take their texts.</summary>
    void Choose(Action? choose)
    {
        Hide();
        if (choose is not null)
        {
            // The language has to be set before the rebuild, or the new screens would take their
            // texts in the old one.
            choose();
            TitleScreenController.instance!.BuildAnew();
        }
    }
}
