using System.Runtime.InteropServices;
using AshBastion.Engine.Synthesis;
using Microsoft.Xna.Framework.Audio;

namespace AshBastion.Engine;

/// <summary>A sound or a piece of music, made from its recipe in the background once somebody needs it.</summary>
public sealed class AudioClip
{
    readonly Synth synth;
    readonly string recipe;
    readonly List<SoundEffect> takes = [];
    readonly List<Stack<SoundEffectInstance>> idle = [];        // of each take
    int isBeingMade;            // 0 or 1; asked by several threads

    internal AudioClip(string name, string recipe, Synth synth)
    {
        (Name, this.recipe, this.synth) = (name, recipe, synth);
        IsMusic = Synth.Loops(recipe);
        Length = synth.Length(recipe);
    }

    public string Name { get; }

    /// <summary>Seconds.</summary>
    public float Length { get; }

    public bool IsMusic { get; }

    public bool IsReady => takes.Count > 0;

    /// <summary>Whether it has a second version that sounds as if through a wall.</summary>
    internal bool HasMuffled { get; private set; }

    /// <summary>Begins to make the samples, unless they are there.</summary>
    public void Prepare()
    {
        if (!IsReady && AudioOutput.IsOpen) Task.Run(Make);
    }

    /// <summary>Makes the samples on the calling thread, unless another one is at it.</summary>
    internal void Make()
    {
        if (Interlocked.Exchange(ref isBeingMade, 1) == 1) return;
        try
        {
            Sound[] sounds = synth.Render(recipe);
            if (sounds[0].Loops) sounds = [sounds[0], sounds[0].Muffled()];
            // Handing megabytes to the device takes longer than a frame, so that is done here too.
            SoundEffect[] made = [.. sounds.Select(sound =>
                new SoundEffect(MemoryMarshal.AsBytes<short>(sound.Samples).ToArray(), Sound.Rate, (AudioChannels)sound.Channels))];
            MainThread.Post(() =>
            {
                takes.AddRange(made);
                idle.AddRange(made.Select(_ => new Stack<SoundEffectInstance>()));
                HasMuffled = sounds[0].Loops;
            });
        }
        catch (Exception e)
        {
            Log.Error($"Sound \"{Name}\" cannot be made", e);
        }
    }

    /// <summary>Gives the memory back. The next use makes the samples again.</summary>
    public void Release()
    {
        if (!IsReady) return;
        foreach (Stack<SoundEffectInstance> instances in idle) foreach (SoundEffectInstance instance in instances) instance.Dispose();
        foreach (SoundEffect take in takes) take.Dispose();
        takes.Clear();
        idle.Clear();
        isBeingMade = 0;
    }

    /// <summary>An instance to play, of the muffled version or of any take. Hand it back with <see cref="Return"/>.</summary>
    internal (SoundEffectInstance Instance, int Take) Borrow(bool muffled)
    {
        int take = HasMuffled ? muffled ? 1 : 0 : Random.Shared.Next(takes.Count);
        return (idle[take].TryPop(out SoundEffectInstance? instance) ? instance : takes[take].CreateInstance(), take);
    }

    internal void Return(SoundEffectInstance instance, int take)
    {
        if (instance.IsDisposed) return;
        instance.Stop();
        if (take < idle.Count) idle[take].Push(instance);
        else instance.Dispose();
    }
}
