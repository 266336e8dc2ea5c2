namespace AshBastion.Game;

// Players who were further than a new version's screens are introduced to them, too: one at each visit to the lobby.
public sealed partial class TutorialManager
{
    const string MissedKey = "tutorial_missed", Unknown = "?";

    /// <summary>Steps that passed while there was nothing to show.</summary>
    static List<TutorialStep> MissedSteps
    {
        get => News.ReadSteps(MissedKey);
        set => News.WriteSteps(MissedKey, value);
    }

    /// <summary>One of them whose screen is there now.</summary>
    public TutorialStep? MissedNews
    {
        get
        {
            if (Lobby?.newsPopup.OrNone() is not { HasTold: false, HasLate: false })
            {
                return null;
            }
            var features = Lobby.mainGameUI!.features.All;
            if (Preferences.GetString(MissedKey, Unknown) == Unknown)
            {
                // The first versions kept no list. They had talents and equipment.
                MissedSteps = [.. features.Where(static feature => feature.Screen is not (TalentPanel or EquipmentPanel)).SelectMany(static feature => feature.News).Select(static news => news.Step).Where(step => step <= _tutorialStep)];
            }
            return MissedSteps.Where(step => features.Exists(feature => feature.IsThere && feature.News.Any(news => news.Step == step))).Cast<TutorialStep?>().FirstOrDefault();
        }
    }

    public void IntroduceLate()
    {
        if (MissedNews is { } step)
        {
            var news = Lobby!.newsPopup!;
            news.HasLate = true;
            MissedSteps = [.. MissedSteps.Where(missed => missed != step)];
            News.Add(step);
            news.Tell(isAtRest: true);
        }
    }
}
