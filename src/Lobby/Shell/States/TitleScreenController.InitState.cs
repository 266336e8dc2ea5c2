namespace AshBastion.Game;

public sealed partial class TitleScreenController
{
    /// <summary>Music, and what this device remembers.</summary>
    public sealed class InitState : TitleScreenState
    {
        public override void Enter()
        {
            base.Enter();
            var audio = AudioManager.Instance;
            if (audio.MusicSound != SoundName.Lobby_BGM || !audio.musicSource.IsPlaying)     // it goes on in a lobby that is built anew
            {
                audio.PlayMusic(SoundName.Lobby_BGM);
                audio.FadeInMusic(5);
            }
            SaveSystem.Load();
            SaveLoadLocalDataSystem.CheckPointChapterData.LoadFromLocal();
            // The battle's piece is ready long before anybody presses Play.
            owner.StartDelayMethod(6, () => AudioManager.Instance.PrepareMusic(SoundName.Stage_1_BGM));
            GoOn<TitleMainMenuState>();
        }
    }
}
