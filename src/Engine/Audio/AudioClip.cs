using AshBastion.Engine.Synthesis;
using Microsoft.Xna.Framework.Audio;

namespace AshBastion.Engine;

/// <summary>A sound or a piece of music, made from its recipe in the background once somebody needs it.</summary>
public sealed class AudioClip
{
    const double Apart = 0.03;          // seconds; the same sound again sooner is no second sound, only a louder one
    const double Row = 0.4;             // seconds; sounds that follow each other sooner climb

    readonly Synth synth;
    readonly string recipe;
    readonly List<SoundEffect> takes = [];
    readonly List<Stack<SoundEffectInstance>> idle = [];        // of each take
    readonly bool climbs;
    int isBeingMade;            // 0 or 1; asked by several threads
    int take;                   // the one sounded last
    int lent;                   // instances that somebody plays
    double begun = -1;

    internal AudioClip(string name, string recipe, Synth synth)
    {
        (Name, this.recipe, this.synth) = (name, recipe, synth);
        IsMusic = Synth.Loops(recipe);
        climbs = Synth.Climbs(recipe);
        Length = synth.Length(recipe);
    }

    public string Name { get; }

    /// <summary>Seconds.</summary>
    public float Length { get; }

    public bool IsMusic { get; }

    public bool IsReady => takes.Count > 0;

    /// <summary>Somebody plays it: the samples are in use.</summary>
    internal bool IsSounding => lent > 0;

    /// <summary>Whether it has a second version that sounds as if through a wall.</summary>
    internal bool HasMuffled { get; private set; }

    /// <summary>Begins to make the samples, unless they are there, or soon will be.</summary>
    public void Prepare()
    {
        if (!IsReady && isBeingMade == 0 && AudioOutput.IsOpen)
        {
            Task.Run(Make);
        }
    }

    /// <summary>Makes the samples on the calling thread, unless another one is at it.</summary>
    internal void Make()
    {
        if (Interlocked.Exchange(ref isBeingMade, 1) == 1)
        {
            return;
        }

        try
        {
            Sound[] sounds = synth.Render(recipe);
            // Handing megabytes to the device takes longer than a frame, so that is done here too.
            List<SoundEffect> made = [.. sounds.Select(sound => new SoundEffect(sound.Data, Sound.Rate, (AudioChannels)sound.Channels))];
            if (sounds[0].Loops)
            {
                made.Add(new SoundEffect(sounds[0].Muffled().Data, Sound.MuffledRate, AudioChannels.Mono));
            }
            MainThread.Post(() =>
            {
                takes.AddRange(made);
                idle.AddRange(made.Select(_ => new Stack<SoundEffectInstance>()));
                HasMuffled = IsMusic;
            });
            if (IsMusic)
            {
                // The samples lie with the device now, and a game that makes little garbage would keep the first copy for long.
                sounds = [];
                GC.Collect(2, GCCollectionMode.Forced, blocking: false);
            }
        }
        catch (Exception e)
        {
            Log.Error($"Sound \"{Name}\" cannot be made", e);
        }
    }

    /// <summary>Gives the memory back. The next use makes the samples again.</summary>
    public void Release()
    {
        if (!IsReady)
        {
            return;
        }

        foreach (Stack<SoundEffectInstance> instances in idle)
        {
            foreach (SoundEffectInstance instance in instances)
            {
                instance.Dispose();
            }
        }

        foreach (SoundEffect take in takes)
        {
            take.Dispose();
        }

        takes.Clear();
        idle.Clear();
        isBeingMade = 0;
    }

    /// <summary>Chooses the next take, never one twice in a row; false right after the same sound.</summary>
    internal bool Begin()
    {
        double since = Time.Real - begun;
        if (since < Apart)
        {
            return false;
        }

        begun = Time.Real;
        take = climbs && since > Row ? 0 : (take + (climbs ? 1 : Random.Shared.Next(1, takes.Count))) % takes.Count;
        return true;
    }

    /// <summary>An instance to play, of the muffled version or of the take that is due. Hand it back with <see cref="Return"/>.</summary>
    internal (SoundEffectInstance Instance, int Take) Borrow(bool muffled)
    {
        lent++;
        int take = HasMuffled ? muffled ? 1 : 0 : this.take;
        return (idle[take].TryPop(out SoundEffectInstance? instance) ? instance : takes[take].CreateInstance(), take);
    }

    internal void Return(SoundEffectInstance instance, int take)
    {
        lent--;
        if (instance.IsDisposed)
        {
            return;
        }

        instance.Stop();
        if (take < idle.Count)
        {
            idle[take].Push(instance);
        }
        else
        {
            instance.Dispose();
        }
    }
}
