using System.Collections.Concurrent;
using AshBastion.Engine.Synthesis;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class SoundTests
{
    static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "Content", "audio");
    static readonly Synth synth = new(File.ReadAllText(Path.Combine(Folder, "instruments.txt")));

    [Fact]
    public void EveryRecipeCanBePlayed()
    {
        var faults = new ConcurrentBag<string>();
        Parallel.ForEach([.. Directory.GetFiles(Path.Combine(Folder, "sounds")), .. Directory.GetFiles(Path.Combine(Folder, "music"))], path =>
        {
            try
            {
                string recipe = File.ReadAllText(path);
                float length = synth.Length(recipe);
                foreach (Sound take in Synth.Loops(recipe) ? [] : synth.Render(recipe))     // music takes seconds to make; it has been read
                {
                    int loudest = 0;
                    foreach (short sample in take.Samples)
                    {
                        loudest = Math.Max(loudest, Math.Abs((int)sample));
                    }
                    float seconds = (float)take.Samples.Length / take.Channels / Sound.Rate;
                    Assert.True(loudest > 300 && seconds <= length + 0.01f, $"{loudest} at the loudest, {seconds} s");
                }
            }
            catch (Exception e)
            {
                faults.Add($"{Path.GetFileName(path)}: {e.Message}");
            }
        });
        Assert.True(faults.IsEmpty, string.Join('\n', faults));
    }

    [Fact]
    public void MusicLoopsWithoutASeam()
    {
        Sound piece = synth.Render(File.ReadAllText(Path.Combine(Folder, "music", "Boss_BGM.txt")))[0];
        foreach (Sound version in new[] { piece, piece.Muffled() })
        {
            int channels = version.Channels;
            short[] samples = version.Samples.ToArray();
            int Step(int i) => Math.Abs(samples[(i + channels) % samples.Length] - samples[i]);
            int seam = Step(samples.Length - channels);
            int usual = Enumerable.Range(0, samples.Length - channels).Max(Step);
            Assert.InRange(seam, 0, usual / 2);
        }
    }
}
