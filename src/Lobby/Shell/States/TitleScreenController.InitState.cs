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
            AudioManager.Instance.FadeInMusic(5);
            SaveSystem.Load();
            SaveLoadLocalDataSystem.CheckPointChapterData.LoadFromLocal();
            After<TitleMainMenuState>(0.5f);
        }
    }
}
