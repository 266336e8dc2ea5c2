namespace AshBastion.Game;

public sealed partial class TitleScreenController
{
    /// <summary>Music, and what this device remembers.</summary>
    public sealed class InitState : TitleScreenState
    {
        public override void Enter()
        {
            base.Enter();
            AudioManager.Instance.PlayMusic(SoundName.Lobby_BGM);
            AudioManager.Instance.SetLowPassFilter(false);      // he may have left a battle from its pause menu
            AudioManager.Instance.FadeInMusic(5);
            SaveSystem.Load();
            SaveLoadLocalDataSystem.CheckPointChapterData.LoadFromLocal();
            // The battle's piece is ready long before anybody presses Play.
            owner.StartDelayMethod(6, () => AudioManager.Instance.PrepareMusic(SoundName.Stage_1_BGM));
            GoOn<TitleMainMenuState>();
        }
    }
}
