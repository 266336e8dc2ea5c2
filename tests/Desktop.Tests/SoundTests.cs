using AshBastion.Engine;
using AshBastion.Game;
using Xunit;

namespace AshBastion.Desktop.Tests;

/// <summary>With a device that nobody hears: without any, no samples are made, and none can be missing.</summary>
public sealed class SoundTests
{
    public SoundTests() => DataFolder.Path = Directory.CreateTempSubdirectory("ash-sound-").FullName;

    /// <summary>After a chest's roll the battle was silent once: its piece had been thrown out while it rested.</summary>
    [Fact]
    public void MusicThatRestsKeepsItsSamples()
    {
        string[] lost = Host.Do(_ =>
        {
            AudioOutput.Open();
            Assert.True(AudioOutput.IsOpen);
            var audio = AudioManager.Instance;
            Play(SoundName.Stage_1_BGM);
            AudioSource battle = audio.musicSource;
            Play(SoundName.Lucky_Train_BGM);
            // More pieces than are kept: whatever comes meanwhile, this one is still in use.
            foreach (string other in new[] { "Result_BGM", "Boss_BGM" })
            {
                var source = audio.Add<AudioSource>();
                (source.Loop, source.Clip) = (true, AudioLibrary.Find(other));
                source.Play();
                Wait(source);
                source.Stop();
            }
            string[] silent = battle.IsPlaying && battle.Clip!.IsReady ? [] : [battle.Clip!.Name];
            audio.PlayMusic(SoundName.Stage_1_BGM);
            World.Frame(0.1f);
            return audio.musicSource == battle && battle.Clip.IsReady ? silent : [.. silent, "after the roll"];

            void Play(SoundName piece)
            {
                audio.PlayMusic(piece);
                Wait(audio.musicSource);
            }
        });
        Assert.Empty(lost);
    }

    /// <summary>On a slow machine the first battle's piece takes seconds, and then set in at full volume.</summary>
    [Fact]
    public void MusicFadesInOnceItIsMade()
    {
        float volume = Host.Do(_ =>
        {
            AudioOutput.Open();
            AudioManager.Instance.PlayMusic(SoundName.Lobby_BGM);
            AudioManager.Instance.FadeInMusic(0.1f);
            Wait(AudioManager.Instance.musicSource);
            return AudioManager.Instance.musicSource.Volume;
        });
        Assert.InRange(volume, 0, 0.3f);
    }

    static void Wait(AudioSource source)
    {
        for (int i = 0; i < 6000 && !source.Clip!.IsReady; i++)
        {
            World.Frame(0.01f);
            Thread.Sleep(10);
        }
        Assert.True(source.Clip!.IsReady, $"{source.Clip.Name} was never made");
        World.Frame(0.01f);
    }
}
