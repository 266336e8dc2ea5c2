using System.Collections;

namespace AshBastion.Game;

/// <summary>Plays every sound by its name, and one piece of music. It lives as long as the program.</summary>
public sealed class AudioManager : Component
{
    const int FloodLimit = 10;          // hits, or pick-ups, until the flood is held back
    const float FloodPause = 0.8f;      // seconds

    static AudioManager? _instance;

    static AudioManager() => World.WasReset += () => _instance = null;

    Routine? _musicFadeCR;
    int numberHitMonster, numberEXPPickUp;
    bool isHushed, isMuffled;
    SoundData? table;
    readonly List<AudioSource> sounds = [];
    AudioSource? resting;       // the battle's music: it runs on unheard while the skill roll has its own, and so is there at once afterwards

    public AudioSource musicSource;

    /// <summary>Made when somebody first needs a sound.</summary>
    public static AudioManager Instance => _instance.Alive() ? _instance : _instance = new SceneObject("AudioManager").Add<AudioManager>();

    /// <summary>The piece that was started last; none once it is to fade out.</summary>
    public SoundName MusicSound { get; private set; }

    /// <summary>What the player has chosen, 0 to 1.</summary>
    public float MusicVolume
    {
        get => DeviceSettings.Music.Value;
        set
        {
            DeviceSettings.Music.Value = value;
            musicSource.Volume = MusicLevel;
        }
    }

    /// <summary>Sounds that play already keep theirs. A siren that waits does not play.</summary>
    public float SFXVolume
    {
        get => DeviceSettings.Sounds.Value;
        set
        {
            DeviceSettings.Sounds.Value = value;
            sounds.FindAll(Waits).ForEach(siren => siren.Volume = value);
        }
    }

    public void SetMusic() => MusicVolume = MusicVolume == 0 ? Element(MusicSound)?.volume ?? 1 : 0;

    public void SetSound() => SFXVolume = SFXVolume == 1 ? 0 : 1;

    /// <summary>The player's choice times the volume of the piece itself, which must not creep into the setting.</summary>
    float MusicLevel => isHushed ? 0 : MusicVolume * (Element(MusicSound)?.volume ?? 1);

    public override void OnCreated()
    {
        if (!_instance.Alive())
        {
            _instance = this;
        }
        else if (!ReferenceEquals(_instance, this))
        {
            Object.Destroy();
        }

        Object.KeepAcrossScenes();
        musicSource ??= Add<AudioSource>();
        musicSource.Loop = true;
        if (PlayerDataPrefs.FirstTimeLoadSound == 0)
        {
            PlayerDataPrefs.FirstTimeLoadSound = 1;
        }

        musicSource.Volume = MusicLevel;
        StartRoutine(PrepareInTime());
    }

    /// <summary>A battle needs them with its first shot. The program's start needs all cores for the lobby, which can be seen first.</summary>
    IEnumerator PrepareInTime()
    {
        while (Scenes.Active == SceneNames.Lobby && LoadingScenePanel.CoversAll)
        {
            yield return null;
        }
        PrepareSounds();
    }

    public override void FrameTick()
    {
        // Nobody listens to a window that is put away.
        const float FadeTime = 0.3f;        // seconds
        float goal = App.IsPaused ? 0 : 1, step = Engine.Time.UnscaledDelta / FadeTime;
        AudioOutput.Level = Math.Clamp(goal, AudioOutput.Level - step, AudioOutput.Level + step);

        foreach (AudioSource source in sounds)
        {
            source.IsHeld = Waits(source);
        }
    }

    /// <summary>The siren does not wail behind a menu. It goes on with its banner.</summary>
    static bool Waits(AudioSource source) => Engine.Time.Scale == 0 && source.Clip?.Name == nameof(SoundName.Warning_Sign);

    /// <summary>A piece takes up to a second to make: whoever knows that it is coming says so.</summary>
    public void PrepareMusic(SoundName soundName) => (OtherPiece(soundName) ?? Element(soundName)?.clip)?.Prepare();

    /// <summary>From its start, also where it had been playing.</summary>
    public void PlayMusic(SoundName soundName)
    {
        StopMusicFade(); // the end of the old piece would silence the new one
        AudioClip? clip = OtherPiece(soundName) ?? Element(soundName)?.clip;
        bool isInterlude = soundName == SoundName.Lucky_Train_BGM;
        if (isInterlude != (resting?.IsPlaying ?? false))
        {
            (musicSource, resting) = (resting ?? Add<AudioSource>(), musicSource);
            (musicSource.Loop, musicSource.Pitch) = (true, resting.Pitch);
            if (isInterlude)
            {
                resting.Volume = 0;
            }
            else
            {
                resting.Stop();
            }
        }
        MusicSound = soundName;
        SetLowPassFilter(isMuffled);
        musicSource.Volume = MusicLevel;
        musicSource.Clip = clip;
        musicSource.Play();
    }

    /// <summary>Where there are further pieces, "NAME-2" and so on, they take turns from chapter to chapter.</summary>
    static AudioClip? OtherPiece(SoundName soundName)
    {
        int pieces = 1;
        while (AudioLibrary.Has($"{soundName}-{pieces + 1}"))
        {
            pieces++;
        }
        int turn = (SelectedMap.Stage?.stageID ?? 0) % 10 % pieces;
        return turn > 0 ? AudioLibrary.Find($"{soundName}-{turn + 1}") : null;
    }

    public void FadeInMusic(float fadeDuration)
    {
        _musicFadeCR?.Stop();
        _musicFadeCR = StartRoutine(FadeIn(fadeDuration));
    }

    public void FadeOutMusic(float fadeDuration)
    {
        MusicSound = SoundName.None;
        _musicFadeCR?.Stop();
        _musicFadeCR = StartRoutine(FadeOut(fadeDuration));
    }

    public void StopMusicFade()
    {
        if (_musicFadeCR is not { IsRunning: true } fade)
        {
            return;
        }

        fade.Stop();
        _musicFadeCR = null;
        musicSource.Volume = MusicLevel;
    }

    /// <summary>Music as if heard through a wall. That of a chest's roll stays clear: what muffles the battle's waits behind it.</summary>
    public void SetLowPassFilter(bool isOn)
    {
        isMuffled = isOn;
        musicSource.IsMuffled = isOn && MusicSound != SoundName.Lucky_Train_BGM;
    }

    /// <summary>A film has sounds of its own: the music runs on unheard, and nothing rings on into it, or out of it.</summary>
    public void Hush(bool isOn)
    {
        isHushed = isOn;
        musicSource.Volume = MusicLevel;
        FadeOutSounds(0.3f);
    }

    /// <param name="pan">-1 left to 1 right.</param>
    /// <param name="pitch">1 is as recorded, 2 an octave higher.</param>
    /// <param name="voice">Who has one sounds different where there is a recipe "NAME-VOICE".</param>
    public void PlaySound(SoundName soundName, float pan = 0, float pitch = 1, string voice = "")
    {
        if (soundName == SoundName.Hit_Monster_Blood && IsFlooded(ref numberHitMonster, static sounds => sounds.numberHitMonster = 0)
            || soundName == SoundName.EXP_Pick_Up && IsFlooded(ref numberEXPPickUp, static sounds => sounds.numberEXPPickUp = 0))
        {
            return;
        }
        if (soundName == SoundName.None || Element(soundName) is not { } element)
        {
            return;
        }

        if (element.clip is null)
        {
            Log.Error("Missing sound clips for " + Object.Name);
            return;
        }
        AudioSource source = FreeSource();
        source.Clip = voice.Length > 0 && AudioLibrary.Find(element.clip.Name, voice) is { } own ? own : element.clip;
        source.Volume = element.volume * SFXVolume;
        source.Pan = pan;
        source.Pitch = pitch;
        source.Play();
        source.IsHeld = soundName == SoundName.Warning_Sign;        // until the next frame: a battle that begins with it still has to load
    }

    /// <summary>So many of one kind have sounded that the next ones are left out for a moment.</summary>
    bool IsFlooded(ref int count, Action<AudioManager> restart)
    {
        if (count >= FloodLimit)
        {
            return true;
        }
        if (++count == FloodLimit)
        {
            this.StartDelayMethod(FloodPause, Once.With(this, restart));
        }
        return false;
    }

    /// <summary>A fanfare lasts for seconds, and must not ring on in what comes after it.</summary>
    /// <param name="isOver">The battle is: a siren that waits goes, too.</param>
    public void FadeOutSounds(float duration, bool isOver = false)
    {
        List<AudioSource> old = sounds.FindAll(source => source.IsPlaying && (isOver || !Waits(source)));
        sounds.RemoveAll(old.Contains);     // none of them may begin another sound meanwhile
        StartRoutine(FadeOut(old, duration));
    }

    /// <summary>One that has ended its sound, or a new one: a battle plays some hundred a minute.</summary>
    AudioSource FreeSource()
    {
        foreach (AudioSource source in sounds)
        {
            if (!source.IsPlaying)
            {
                return source;
            }
        }
        AudioSource made = new SceneObject("Sound", Object).Add<AudioSource>();
        sounds.Add(made);
        return made;
    }

    /// <summary>Begins to make all effects, so that the first shot of a battle is on time.</summary>
    public void PrepareSounds() =>
        AudioLibrary.Prepare(Table.soundElements.Select(element => element.clip).OfType<AudioClip>().Where(clip => !clip.IsMusic));

    SoundData Table => table ??= LoadResourcesController.Instance.LoadSoundData() ?? new SoundData();

    // The table stands in the order of the names; a changed one is searched.
    internal SoundElement? Element(SoundName name)
    {
        List<SoundElement> elements = Table.soundElements;
        int at = (int)name - 1;
        if (at >= 0 && at < elements.Count && elements[at].soundName == name)
        {
            return elements[at];
        }

        foreach (SoundElement element in elements)
        {
            if (element.soundName == name)
            {
                return element;
            }
        }
        return null;
    }

    IEnumerator FadeIn(float duration)
    {
        musicSource.Volume = 0;
        while (AudioOutput.IsOpen && musicSource.Clip is { IsReady: false })
        {
            yield return null;      // a slow machine is still making it
        }
        while (musicSource.Volume < MusicLevel)
        {
            yield return null;
            musicSource.Volume = MathF.Min(MusicLevel, musicSource.Volume + MusicLevel * Time.UnscaledDelta / duration);
        }
        musicSource.Volume = MusicLevel;
    }

    IEnumerator FadeOut(float duration)
    {
        while (musicSource.Volume > 0)
        {
            yield return null;
            musicSource.Volume = MathF.Max(0, musicSource.Volume - MusicLevel * Time.UnscaledDelta / duration);
        }
        musicSource.Stop();
        musicSource.Volume = MusicLevel;
    }

    IEnumerator FadeOut(List<AudioSource> old, float duration)
    {
        for (float left = 1; left > 0;)
        {
            yield return null;
            float next = MathF.Max(0, left - Time.UnscaledDelta / duration);
            old.ForEach(source => source.Volume *= next / left);
            left = next;
        }
        old.ForEach(static source => source.Stop());
        sounds.AddRange(old);
    }
}
