using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;

namespace AshBastion.Engine.Synthesis;

/// <param name="Start">Beats since the part began.</param>
/// <param name="Length">Beats.</param>
/// <param name="Tone">Semitone, A4 being 69.</param>
/// <param name="SlideFrom">The tone it slides from, or 0.</param>
public readonly record struct ScoreNote(float Start, float Length, int Tone, float Volume, int SlideFrom);

/// <summary>A piece of music: parts of some bars, played in an order. FORMAT.md explains how it is written.</summary>
public sealed partial class Song
{
    const float Tail = 2.5f;            // seconds that notes and echoes may ring on after their part
    const float Hall = 1.5f;            // seconds of reverberation
    const float Late = 0.006f;          // seconds by which a player may be late
    const float Normal = 0.75f, Accent = 1, Soft = 0.45f;

    sealed record Row(Glide Volume, List<string> Bars);
    sealed record Part(int[][][] Chords, Dictionary<string, Row> Rows);

    readonly IReadOnlyDictionary<string, Instrument> instruments;
    readonly Dictionary<string, Part> parts = [];
    readonly string[] order = [];
    readonly bool loops;
    readonly float tempo = 120, swing, loudness = -20;
    readonly int beats = 4;

    [GeneratedRegex(@"~?(?:[A-G][#b]?\d?|[1-9rfRx])(?:\+(?:[A-G][#b]?\d?|[1-9rfR]))*[!?]?|[._]")]
    static partial Regex Step { get; }

    public Song(string recipe, IReadOnlyDictionary<string, Instrument> instruments)
    {
        this.instruments = instruments;
        Part part = new([], []);
        foreach (string line in Words.Lines(recipe))
        {
            if (line[0] == ' ')
            {
                string[] row = line.TrimStart().Split(' ', 2);
                string[] name = row[0].Split('=');
                if (!instruments.ContainsKey(name[0]))
                {
                    throw Words.Unknown(name[0]);
                }

                if (!part.Rows.TryGetValue(name[0], out Row? known))
                {
                    part.Rows[name[0]] = known = new Row(name.Length > 1 ? Glide.Parse(name[1]) : new Glide(1), []);
                }

                foreach (string bar in row[1].Split('|').Select(bar => bar.Trim()))
                {
                    if (bar != "%" && Step.Replace(bar, "").Trim() != "")
                    {
                        throw Words.Unknown(bar);
                    }

                    known.Bars.Add(bar == "%" ? known.Bars[^1] : bar);
                }
            }
            else if (line.Split(':') is [string name, string chords])
            {
                parts[name] = part = new Part([.. chords.Split('|').Select(Chords)], []);
            }
            else
            {
                foreach ((string word, string[] values) in Words.Read(line))
                {
                    switch (word)
                    {
                        case "tempo": tempo = values.Number(0); break;
                        case "beats": beats = (int)values.Number(0); break;
                        case "swing": swing = values.Number(0); break;
                        case "loud": loudness = values.Number(0); break;
                        case "loop" or "once": (order, loops) = (values, word == "loop"); break;
                        default: throw Words.Unknown(word);
                    }
                }
            }
        }
        if (order.FirstOrDefault(name => !parts.ContainsKey(name)) is string missing)
        {
            throw Words.Unknown(missing);
        }

        static int[][] Chords(string bar) => [.. bar.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Pitch.Chord)];
    }

    /// <summary>Seconds until it begins anew or, when it does not loop, until the last note has surely died away.</summary>
    public float Length => (float)order.Sum(name => Samples(parts[name])) / Sound.Rate + (loops ? 0 : Tail + Hall);

    public Sound Render()
    {
        int length = order.Sum(name => Samples(parts[name]));
        Tape[] song = NewMix(length + (int)((Tail + Hall) * Sound.Rate));
        try
        {
            // Parts overlap by their tails only, but those of all must be there: one writes at a time.
            Parallel.ForEach(order.Distinct(), name =>
            {
                Tape[] mix = Mix(name);
                lock (song)
                {
                    int start = 0;
                    foreach (string played in order)
                    {
                        for (int i = 0; i < mix.Length && played == name; i++)
                        {
                            Add(mix[i].Samples, song[i].Samples[start..], 1);
                        }

                        start += Samples(parts[played]);
                    }
                }

                Array.ForEach(mix, tape => tape.Dispose());
            });
            return Finish(song, length);
        }
        finally
        {
            Array.ForEach(song, tape => tape.Dispose());
        }
    }

    Sound Finish(Tape[] song, int length)
    {
        Parallel.For(0, 2, side =>
        {
            Span<float> ear = song[side].Samples;
            Space.Room(song[2].Samples, ear, 1, Hall, side * 16);
            // What rings on after the end is heard when the piece begins anew: no seam.
            if (loops)
            {
                for (int i = length; i < ear.Length; i++)
                {
                    ear[i - length] += ear[i];
                }
            }
        });
        int heard = loops ? length : song[0].Length;
        return Sound.Master(song[0].Samples[..heard], song[1].Samples[..heard], loudness, loops);
    }

    /// <summary>What an instrument plays in a part.</summary>
    public List<ScoreNote> Notes(string partName, string instrument)
    {
        (int[][][] chords, Dictionary<string, Row> rows) = parts[partName];
        List<string> bars = rows[instrument].Bars;
        int lowest = instruments[instrument].Lowest;
        var notes = new List<ScoreNote>();
        int sounding = 0, octave = 4;                   // notes from index "sounding" on are still held
        for (int bar = 0; bar < chords.Length; bar++)
        {
            MatchCollection steps = Step.Matches(bars[bar % bars.Count]);
            float length = (float)beats / steps.Count;
            for (int i = 0; i < steps.Count; i++)
            {
                string step = steps[i].Value;
                if (step == "_")
                {
                    for (int n = sounding; n < notes.Count; n++)
                    {
                        notes[n] = notes[n] with { Length = notes[n].Length + length };
                    }

                    continue;
                }
                int before = sounding < notes.Count ? notes[sounding].Tone : 0;
                sounding = notes.Count;
                if (step == ".")
                {
                    continue;
                }

                int[] chord = chords[bar][i * chords[bar].Length / steps.Count];
                float volume = step[^1] switch { '!' => Accent, '?' => Soft, _ => Normal };
                foreach (string tone in step.Trim('~', '!', '?').Split('+'))
                {
                    if (char.IsAsciiDigit(tone[^1]) && tone.Length > 1)
                    {
                        octave = tone[^1] - '0';
                    }

                    notes.Add(new ScoreNote(bar * beats + i * length, length, Tone(tone, octave, chord, lowest), volume, step[0] == '~' ? before : 0));
                }
            }
        }
        return notes;
    }

    /// <summary>A note by its name, or one of the chord: "r" root, "f" fifth, "R" upper root, "1", "2"... from the lowest up.</summary>
    static int Tone(string tone, int octave, int[] chord, int lowest)
    {
        int Above(int note) => lowest + ((note - lowest) % 12 + 12) % 12;
        return tone[0] switch
        {
            'r' or 'x' => Above(chord[0]),
            'f' => Above(chord[0] + 7),
            'R' => Above(chord[0]) + 12,
            >= '1' and <= '9' => chord.Select(Above).Order().ElementAt((tone[0] - '1') % chord.Length) + (tone[0] - '1') / chord.Length * 12,
            _ => Pitch.Parse(tone, octave),
        };
    }

    Tape[] Mix(string name)
    {
        Part part = parts[name];
        float beat = 60 / tempo, length = part.Chords.Length * beats * beat;
        Tape[] mix = NewMix(Samples(part) + (int)(Tail * Sound.Rate));
        using var tape = new Tape(mix[0].Length);
        Span<float> track = tape.Samples;
        var hands = new Random(1);
        foreach ((string who, Row row) in part.Rows)
        {
            Instrument instrument = instruments[who];
            track.Clear();
            foreach (ScoreNote note in Notes(name, who))
            {
                float start = Swing(note.Start) * beat, end = Swing(note.Start + note.Length) * beat;
                int at = (int)((start + Late * hands.NextSingle()) * Sound.Rate);
                instrument.Play(track[at..], new Note(
                    Pitch.Frequency(note.Tone),
                    end - start,
                    note.Volume * row.Volume.At(start, length) * (0.94f + 0.12f * hands.NextSingle()),
                    note.SlideFrom > 0 ? Pitch.Frequency(note.SlideFrom) : 0), (uint)hands.Next());
            }
            if (instrument.EchoLevel > 0)
            {
                Space.Echo(track, instrument.EchoTime, instrument.EchoLevel);
            }

            float angle = (instrument.Pan + 1) * MathF.PI / 4;
            Add(track, mix[0].Samples, instrument.Volume * MathF.Cos(angle));
            Add(track, mix[1].Samples, instrument.Volume * MathF.Sin(angle));
            Add(track, mix[2].Samples, instrument.Volume * instrument.Room);
        }
        return mix;
    }

    /// <summary>Adds whole vectors only: the few samples left over lie at the end of a tail.</summary>
    static void Add(ReadOnlySpan<float> sound, Span<float> mix, float volume)
    {
        Vector<float> factor = new(volume);
        ReadOnlySpan<Vector<float>> from = MemoryMarshal.Cast<float, Vector<float>>(sound);
        Span<Vector<float>> to = MemoryMarshal.Cast<float, Vector<float>>(mix);
        for (int i = 0; i < from.Length; i++)
        {
            to[i] += from[i] * factor;
        }
    }

    /// <summary>Makes the first half of every beat longer than the second.</summary>
    float Swing(float beat)
    {
        float whole = MathF.Floor(beat), part = beat - whole, middle = 0.5f + swing / 2;
        return whole + (part < 0.5f ? part * 2 * middle : middle + (part - 0.5f) * 2 * (1 - middle));
    }

    int Samples(Part part) => (int)(part.Chords.Length * beats * 60 / tempo * Sound.Rate);

    static Tape[] NewMix(int length) => [new(length), new(length), new(length)];     // left, right, into the room
}
