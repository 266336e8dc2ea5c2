namespace AshBastion.Engine.Synthesis;

/// <summary>Notes and chords as numbers: semitones, A4 being 69.</summary>
static class Pitch
{
    static readonly Dictionary<string, int[]> Chords = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["5"] = [0, 7],
        ["7"] = [0, 4, 7, 10],
        ["m7"] = [0, 3, 7, 10],
        ["maj7"] = [0, 4, 7, 11],
        ["6"] = [0, 4, 7, 9],
        ["m6"] = [0, 3, 7, 9],
        ["sus4"] = [0, 5, 7],
        ["dim"] = [0, 3, 6],
        ["dim7"] = [0, 3, 6, 9],
        ["aug"] = [0, 4, 8],
    };

    public static float Frequency(float note) => 440 * MathF.Pow(2, (note - 69) / 12);

    /// <summary>"A4", "C#5", "Eb3"; without an octave, the note lies in <paramref name="octave"/>.</summary>
    public static int Parse(string name, int octave = 4)
    {
        int note = "C D EF G A B".IndexOf(name[0]);
        int i = 1;
        for (; i < name.Length && name[i] is '#' or 'b'; i++)
        {
            note += name[i] == '#' ? 1 : -1;
        }

        return note + 12 * ((i < name.Length ? name[i] - '0' : octave) + 1);
    }

    /// <summary>The tones of "F", "Am7", "Bb7", as semitones, the root first.</summary>
    public static int[] Chord(string name)
    {
        int quality = name.Length > 1 && name[1] is '#' or 'b' ? 2 : 1;
        if (name[0] is < 'A' or > 'G' || !Chords.TryGetValue(name[quality..], out int[]? tones))
        {
            throw Words.Unknown(name);
        }

        int root = Parse(name[..quality]);
        return [.. tones.Select(tone => root + tone)];
    }
}
