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
    bool isBeingMade;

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
        if (isBeingMade || !AudioOutput.IsOpen) return;
        isBeingMade = true;
        MainThread.Run(Render, Store);
    }

    /// <summary>Gives the memory back. The next use makes the samples again.</summary>
    public void Release()
    {
        if (!IsReady) return;
        foreach (Stack<SoundEffectInstance> instances in idle) foreach (SoundEffectInstance instance in instances) instance.Dispose();
        foreach (SoundEffect take in takes) take.Dispose();
        takes.Clear();
        idle.Clear();
        isBeingMade = false;
    }

    internal Sound[] Render()
    {
        Sound[] sounds = synth.Render(recipe);
        return sounds[0].Loops ? [sounds[0], sounds[0].Muffled()] : sounds;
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

    void Store(Sound[] sounds)
    {
        foreach (Sound sound in sounds)
        {
            takes.Add(new SoundEffect(MemoryMarshal.AsBytes<short>(sound.Samples).ToArray(), Sound.Rate, (AudioChannels)sound.Channels));
            idle.Add(new());
        }
        HasMuffled = sounds[0].Loops;
    }
}
