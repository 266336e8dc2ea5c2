using System.Text.RegularExpressions;
using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>Looks over all labels of all screens, open or not.</summary>
public sealed partial class LanguageTests
{
    [GeneratedRegex("<[^<>]*>")]
    static partial Regex Tag { get; }

    static string PathOf(SceneObject o) => (o.Parent is { } parent ? PathOf(parent) + "/" : "") + o.Name;

    [Theory]
    [InlineData(LocalizationSystem.Language.Japanese)]
    [InlineData(LocalizationSystem.Language.German)]
    [InlineData(LocalizationSystem.Language.Russian)]
    [InlineData(LocalizationSystem.Language.French)]
    public void Screens_speak_the_language_and_have_room_for_it(LocalizationSystem.Language language)
    {
        using var game = new WholeGame(Directory.CreateTempSubdirectory("ash-language-").FullName);
        Preferences.SetInt("Language", (int)language);
        LocalizationSystem.language = language;
        var faults = new List<string>();
        WholeGame.UntilScene(SceneNames.Floors);
        WholeGame.Run(1);
        Look("battle");
        TutorialManager.Instance!.TutorialStep = TutorialStep.CountStep;
        Scenes.Load(SceneNames.Lobby);
        WholeGame.UntilLobbyIsOpen();
        Look("lobby");
        LocalizationSystem.language = LocalizationSystem.Language.English;
        Assert.True(faults.Count == 0, string.Join("\n", faults));

        void Look(string scene)
        {
            Label[] player = TitleScreenController.instance.Alive() ? [Header.Instance.nameUser, Header.Instance.seqIdText] : [];     // the same in every language
            foreach (var label in World.Roots.SelectMany(root => root.GetAllInChildren<Label>(includeInactive: true)))
            {
                string text = Tag.Replace(label.Text, "");
                if (language == LocalizationSystem.Language.Japanese && Regex.IsMatch(text, "[A-Za-z]{3}") && text != Texts.Of("label_new")
                    && !player.Contains(label) && !PathOf(label.Object).Contains(nameof(LanguagePopup)))
                {
                    faults.Add($"{scene}, {PathOf(label.Object)}: in English: {text}");
                }
                if (label.Shrinks && label.ShownSize < label.FontSize * 0.66f)
                {
                    faults.Add($"{scene}, {PathOf(label.Object)}: {label.ShownSize / label.FontSize:P0} of its size: {text}");
                }
            }
        }
    }
}
