using System.Collections;

namespace AshBastion.Game;

/// <summary>The battle stands, but the loading picture still covers it.</summary>
public sealed class InitState : GameState
{
    const float LoadingTime = 0.5f; // seconds of real time

    public override void Enter()
    {
        base.Enter();
        pauseController.Pause();
        StartRoutine(WaitToShowStartBattle());
        Sound.SetLowPassFilter(true);
        // Where the battle begins with a boss, his siren has called for silence already.
        if (MapInitializer.instance.OrNone()?.warning.OrNone()?.Children[0].ActiveSelf != true)
        {
            Sound.PlayMusic(SoundName.Stage_1_BGM);
            Sound.FadeInMusic(0.5f);
        }
    }

    public override void Exit()
    {
        base.Exit();
        // The popup of new skills goes on with the pause, and ends it.
        if (MapInitializer.instance.OrNone()?.isShowNewSkill == true)
        {
            return;
        }
        pauseController.UnPause();
        Sound.SetLowPassFilter(false);
    }

    IEnumerator WaitToShowStartBattle()
    {
        yield return Wait.RealSeconds(LoadingTime);
        yield return owner.loadingPanel.UntilWhole(static () => true);
        owner.loadingPanel.Hide();
        hud.Show();
        owner.ChangeState<CombatState>();
        Introduce();
        MapBeginConfigure.Instance.OrNone()?.InitNextFloor();
        MapInitializer.instance.OrNone()?.LoadGoldChest();
        RunSnapshot.GoOn();
        // Without a step there is no account, and the first step would load a battle.
        if (Lessons.Now is { TutorialStep: > TutorialStep.None } tutorial)
        {
            tutorial.OnCheckTutorial(TutorialStep.MoveTutorial);
        }
    }

    /// <summary>The fifth chapter brings skills. Who gets his one after another is told of them where they come.</summary>
    public static bool TellsOfSkills => SelectedMap.Stage?.stageID == ChapterId.Fifth
        && Preferences.GetInt(FirstOpen.FIRST_OPEN_STAGE5) == 0 && !GameDataManager.GameSegmentSetting.LimitPoolSkill;

    /// <summary>What the player meets for the first time here. These screens pause for themselves.</summary>
    void Introduce()
    {
        if (owner.dailyTutorial.OrNone() is not { } tutorial)
        {
            return;
        }
        switch (GameDataManager.Instance!.playMode)
        {
            case PlayMode.DailyChallenge when GameDataManager.dailyChallengeData is not null:
                tutorial.ShowDailyChallengeTutorial();
                break;
            case PlayMode.Trials when GameTimer.SharedInstance!.timer < 1:
                tutorial.ShowDebuffTrials();
                break;
            case PlayMode.Normal when TellsOfSkills:
                tutorial.NewSkillStage5(0, 0);
                break;
        }
    }
}
