using System.Collections;

namespace AshBastion.Game;

/// <summary>What a run was worth, line by line.</summary>
public sealed class ScorePanels : Component
{
    public Label timeSurvivedText = null!, enemiesKilledText = null!, levelsEarnedText = null!;
    public Label timeSurvivedScoreText = null!, enemiesKilledScoreText = null!, levelsEarnedScoreText = null!, totalScoreText = null!;
    public List<Panel> scorePanels = [];
    public Panel screenCoverPanel = null!, quitButtonPanel = null!;

    public void SetScores(Score score)
    {
        Line(timeSurvivedText, "score_time_survived", score.timeSurvivedString, timeSurvivedScoreText, score.timeSurvivedScore);
        Line(enemiesKilledText, "score_enemies_killed", Texts.Number(score.enemiesKilled), enemiesKilledScoreText, score.enemiesKilledScore);
        Line(levelsEarnedText, "score_levels_earned", Texts.Number(score.levelsEarned), levelsEarnedScoreText, score.levelsEarnedScore);
        totalScoreText.Text = Texts.Number(score.totalScore);

        static void Line(Label label, string key, string value, Label worth, int points)
        {
            label.Text = $"{SpareTexts.Of(key)} <color=#F5D6C1>({value})</color>";
            worth.Text = Texts.Number(points);
        }
    }

    public IEnumerator ShowPanelsCR()
    {
        yield return Wait.RealSeconds(1.5f);
        foreach (var panel in scorePanels)
        {
            panel.Show();
            yield return Wait.RealSeconds(0.1f);
        }
        yield return Wait.RealSeconds(0.9f);
        screenCoverPanel.Show();
        quitButtonPanel.Show();
    }
}
