namespace AshBastion.Engine.Synthesis;

/// <summary>A sound that is not music: some layers, sounding once. Its takes differ a little, so that a row of shots does not rattle.</summary>
public sealed class Effect
{
    const float LowestHeard = 30;       // Hz; below it is only what pushes the speaker aside

    readonly Instrument instrument = new();
    readonly float loudness = -20;      // dB, of the loudest moment
    readonly float[] takes = [0];       // semitones by which each take is shifted

    public Effect(string recipe)
    {
        foreach (string line in Words.Lines(recipe))
        {
            (string word, string[] values) = Words.Read(line).First();
            if (word == "loud")
            {
                loudness = values.Number(0);
            }
            else if (word == "takes")
            {
                takes = [.. values.Select((_, i) => values.Number(i))];
            }
            else if (word is "echo" or "room")
            {
                instrument.Set(word, values);
            }
            else
            {
                instrument.Add(new Layer(line));
            }
        }
    }

    /// <summary>Seconds, the room and echoes included.</summary>
    public float Length => instrument.Length();

    public Sound[] Render() => [.. takes.Select((shift, take) => Render(shift, (uint)take))];

    Sound Render(float shift, uint take)
    {
        var sound = new float[(int)(instrument.Length() * Sound.Rate)];
        instrument.Play(sound, new Note(440, Held: 0, Shift: MathF.Pow(2, shift / 12)), seed: take * 1000);
        if (instrument.EchoLevel > 0)
        {
            Space.Echo(sound, instrument.EchoTime, instrument.EchoLevel);
        }

        if (instrument.Room > 0)
        {
            Space.Room(sound, sound, instrument.Room, instrument.RoomTime);
        }

        new Filter().Run(Shape.High, sound, LowestHeard, 0.7f);
        return Sound.Master(sound, [], loudness, loops: false);
    }
}
