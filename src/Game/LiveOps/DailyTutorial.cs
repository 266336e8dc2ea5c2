namespace AshBastion.Game;

/// <summary>Introduces a play mode, or skills that are new.</summary>
public sealed partial class DailyTutorial : Component
{
    public void Show() => Object.SetActive(true);

    public void NewSkillStage5(int id1, int id2)
    {
    }
}
