namespace AshBastion.Game;

/// <summary>The tutorial, as the battle knows it.</summary>
public interface ILessons
{
    TutorialStep TutorialStep { get; }

    void OnCheckTutorial(TutorialStep stepCheck, Action? callback = null);
}

public static class Lessons
{
    public static Func<ILessons?> Source { get; set; } = () => null;

    /// <summary>None where there is no tutorial.</summary>
    public static ILessons? Now => Source();
}
