namespace AshBastion.Engine.Synthesis;

/// <summary>Layers that sound together, and their place in the mix. An effect is an instrument that plays one note.</summary>
public sealed class Instrument
{
    readonly List<Layer> layers = [];

    public float Volume { get; private set; } = 1;
    public float Pan { get; private set; }              // -1 left, 1 right
    public int Lowest { get; private set; } = 48;       // semitone from which the notes of a chord are counted
    public float EchoTime { get; private set; }
    public float EchoLevel { get; private set; }
    public float Room { get; private set; }
    public float RoomTime { get; private set; }

    /// <summary>Reads a file of instruments: a line with the name and its words, then its layers, indented.</summary>
    public static Dictionary<string, Instrument> ParseAll(string text)
    {
        var all = new Dictionary<string, Instrument>();
        var current = new Instrument();
        foreach (string line in Words.Lines(text))
        {
            if (line[0] == ' ')
            {
                current.Add(new Layer(line));
                continue;
            }
            var words = Words.Read(line).ToList();
            current = all[words[0].Word] = new Instrument();
            foreach ((string word, string[] values) in words.Skip(1))
            {
                current.Set(word, values);
            }
        }
        return all;
    }

    public void Add(Layer layer) => layers.Add(layer);

    public void Set(string word, string[] values)
    {
        switch (word)
        {
            case "vol": Volume = values.Number(0); break;
            case "pan": Pan = values.Number(0); break;
            case "low": Lowest = Pitch.Parse(values[0]); break;
            case "echo": (EchoTime, EchoLevel) = (values.Number(0), values.Number(1)); break;
            case "room": (Room, RoomTime) = (values.Number(0), values.Number(1, 0.5f)); break;
            default: throw Words.Unknown(word);
        }
    }

    /// <summary>Adds a note to <paramref name="output"/>. The same seed makes the same noise.</summary>
    public void Play(Span<float> output, Note note, uint seed)
    {
        foreach (Layer layer in layers)
        {
            for (int time = 0; time < layer.Times; time++)
            {
                int start = (int)((layer.Start + time * layer.Interval) * Sound.Rate);
                if (start >= output.Length)
                {
                    break;
                }

                Note again = note with
                {
                    Held = note.Held > 0 ? note.Held : layer.Hold,
                    Shift = note.Shift * MathF.Pow(2, time * layer.Climb / 12),
                };
                for (int i = 0; i < layer.Modes.Length; i++)
                {
                    new Voice(layer, ++seed).AddTo(output[start..], again with { Volume = note.Volume / (i + 1) }, layer.Modes[i]);
                }
            }
        }
    }

    /// <summary>Seconds until nothing is heard any more, when only the layers say how long they are held.</summary>
    public float Length()
    {
        float last = layers.Max(layer => layer.Start + (layer.Times - 1) * layer.Interval + layer.Length(layer.Hold));
        float echoes = EchoLevel > 0 ? EchoTime * MathF.Log(0.01f) / MathF.Log(EchoLevel) : 0;
        return last + echoes + 0.6f * RoomTime;     // the rest of the room is too weak beside the sound
    }
}
