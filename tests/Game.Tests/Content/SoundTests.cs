using AshBastion.Engine.Synthesis;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class SoundTests
{
    static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "Content", "audio");
    static readonly Synth synth = new(File.ReadAllText(Path.Combine(Folder, "instruments.txt")));

    [Fact]
    public void EveryEffectIsHeard()
    {
        Parallel.ForEach(Directory.GetFiles(Path.Combine(Folder, "sounds")), path =>
        {
            string recipe = File.ReadAllText(path);
            Sound[] takes = synth.Render(recipe);
            foreach (Sound take in takes)
            {
                int loudest = take.Samples.ToArray().Max(sample => Math.Abs((int)sample));
                float seconds = (float)take.Samples.Length / take.Channels / Sound.Rate;
                Assert.True(loudest > 300 && seconds <= synth.Length(recipe) + 0.01f, $"{path}: {loudest} at the loudest, {seconds} s");
            }
        });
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
