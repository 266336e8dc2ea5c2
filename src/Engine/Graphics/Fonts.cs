/*
 * Loads Inter Regular and Bold from the program's embedded resources and serves font files and
 * letter widths for three weights. Bold is handed out as read; the two heavier weights are
 * computed when first asked for, by carrying every outline point and width beyond Bold along the
 * line from Regular. FontFile does the work: it splits a file into its tables, maps letters to
 * glyph numbers, and Heavier builds a new table set from two fonts, which Write turns back into a
 * file. Both source fonts must agree in glyph order, contours, points and composite parts, because
 * they are read side by side. Table arrays are shared between fonts, so code must clone one before
 * changing it.
 */
using System.Buffers.Binary;

namespace AshBastion.Engine;

/// <summary>Whose shapes Chinese characters have.</summary>
public enum Han { Japanese, Simplified, Traditional }

/// <summary>
/// The typeface of the game as font files in memory, and the widths of its letters, which need no window.
/// There are Inter Regular and Bold. They are drawn point for point alike, so that the heavier weights are found by going on
/// along the way from one to the other.
/// </summary>
public static class Fonts
{
    /// <summary>Distance of two lines, and of the letters' top and foot from the base line, as parts of the size.</summary>
    public const float LineHeight = 1.21f, Ascent = 0.96875f, Descent = 0.2412f;

    /// <summary>The player's language decides it.</summary>
    public static Han Han { get; set; }

    /// <summary>
    /// Regular is only a starting point for the heavier weights and is not served itself.
    /// </summary>
    static readonly Lazy<FontFile> regular = new(() => Read("Inter-Regular"));
    /// <summary>
    /// Indexed by FontWeight, so the order must follow that enum. On the usual scale Regular is 400
    /// and Bold 700; an amount of 4/3 therefore reaches 400 + 300 * 4/3 = 800, and 5/3 reaches 900.
    /// The lambdas read the array only when a value is first wanted, by which time it has been
    /// assigned.
    /// </summary>
    static readonly Lazy<FontFile>[] files =
    [
        new(() => Read("Inter-Bold")),
        new(() => FontFile.Heavier(regular.Value, files![0].Value, 4 / 3f)),
        new(() => FontFile.Heavier(regular.Value, files![0].Value, 5 / 3f)),
    ];

    /// <summary>A TrueType file.</summary>
    public static byte[] File(FontWeight weight) => files[(int)weight].Value.Bytes;

    /// <summary>
    /// Glyph 0 means a missing letter. Asking Bold is enough, since the heavier weights take over
    /// its letter table.
    /// </summary>
    public static bool Has(int letter) => files[0].Value.Glyph(letter) != 0;

    /// <summary>Width of a letter as a part of the size. Letters that come from the player's system count as square.</summary>
    public static float Advance(FontWeight weight, int letter)
    {
        var file = files[(int)weight].Value;
        int glyph = file.Glyph(letter);
        // A letter the font lacks still needs a width for the layout: 0.6 of the size below
        // 0x2e80, where the East Asian blocks begin, and the full size from there on.
        return glyph != 0 ? file.Advance(glyph) : letter < 0x2e80 ? 0.6f : 1;
    }

    static FontFile Read(string name)
    {
        // The name must be that of an embedded resource; otherwise there is no stream and the next
        // line throws.
        using var stream = typeof(Fonts).Assembly.GetManifestResourceStream(name)!;
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return new FontFile(bytes);
    }
}

sealed class FontFile
{
    /// <summary>
    /// Keyed by the four-letter tag. A heavier font holds the very arrays of Bold for the tables it
    /// does not replace, so treat them as read-only.
    /// </summary>
    readonly Dictionary<string, byte[]> tables;
    readonly int unitsPerEm, advances;
    readonly Dictionary<int, int> glyphs = [];
    /// <summary>
    /// Glyph numbers of the letters below 0x600, copied out of the dictionary so that common text
    /// needs only an array access.
    /// </summary>
    readonly int[] small = new int[0x600];
    byte[]? bytes;

    /// <summary>
    /// A font read from a file keeps those bytes, so Bytes returns them unchanged; one made from
    /// tables has none until Bytes calls Write, once.
    /// </summary>
    public FontFile(byte[] file) : this(ReadTables(file)) => bytes = file;

    FontFile(Dictionary<string, byte[]> tables)
    {
        this.tables = tables;
        unitsPerEm = U16(tables["head"], 18);
        advances = U16(tables["hhea"], 34);
        ReadLetters(tables["cmap"]);
        for (int i = 0; i < small.Length; i++)
        {
            small[i] = glyphs.GetValueOrDefault(i);
        }
    }

    public byte[] Bytes => bytes ??= Write();

    /// <summary>
    /// The cast to uint turns a negative letter into a huge number, so one comparison guards both
    /// ends of the array.
    /// </summary>
    public int Glyph(int letter) => (uint)letter < (uint)small.Length ? small[letter] : glyphs.GetValueOrDefault(letter);

    /// <summary>
    /// A width entry takes 4 bytes: the width, then the left bearing. Glyphs past the last full
    /// entry share its width, hence the Min.
    /// </summary>
    public float Advance(int glyph) => U16(tables["hmtx"], 4 * Math.Min(glyph, advances - 1)) / (float)unitsPerEm;

    static int U16(ReadOnlySpan<byte> b, int at) => BinaryPrimitives.ReadUInt16BigEndian(b[at..]);
    static int I16(ReadOnlySpan<byte> b, int at) => BinaryPrimitives.ReadInt16BigEndian(b[at..]);
    static int U32(ReadOnlySpan<byte> b, int at) => (int)BinaryPrimitives.ReadUInt32BigEndian(b[at..]);

    // ---- reading ----

    static Dictionary<string, byte[]> ReadTables(byte[] file)
    {
        var tables = new Dictionary<string, byte[]>();
        // The directory starts after a 12-byte header; its 16-byte entries hold tag, checksum,
        // offset and length. The slice copies, so the tables do not depend on the file array.
        for (int entry = 12; entry < 12 + 16 * U16(file, 4); entry += 16)
        {
            int offset = U32(file, entry + 8);
            tables[System.Text.Encoding.ASCII.GetString(file, entry, 4)] = file[offset..(offset + U32(file, entry + 12))];
        }
        return tables;
    }

    void ReadLetters(byte[] map)
    {
        for (int i = 0; i < U16(map, 2); i++)
        {
            // Map entries are 8 bytes long, with the offset of the subtable in the last four.
            // Formats 12 and 4 are read and others passed over; where two subtables name the same
            // letter, the later one wins.
            var t = map.AsSpan(U32(map, 4 + 8 * i + 4));
            if (U16(t, 0) == 12)
            {
                for (int g = 0; g < U32(t, 12); g++)
                {
                    // A group maps a run of letters to a run of glyphs: from 100 to 102 with glyph
                    // 7 gives 7, 8 and 9.
                    int from = U32(t, 16 + 12 * g), to = U32(t, 20 + 12 * g), glyph = U32(t, 24 + 12 * g);
                    for (int c = from; c <= to; c++)
                    {
                        glyphs[c] = glyph + c - from;
                    }
                }
            }
            else if (U16(t, 0) == 4)
            {
                int n = U16(t, 6) / 2;
                for (int s = 0; s < n; s++)
                {
                    // Format 4 keeps four parallel arrays of n entries: ends, starts, deltas and
                    // range offsets. Two unused bytes follow the ends, which is why the starts
                    // begin at 16 and not 14.
                    int end = U16(t, 14 + 2 * s), start = U16(t, 16 + 2 * (n + s)), delta = U16(t, 16 + 2 * (2 * n + s));
                    int rangeAt = 16 + 2 * (3 * n + s), range = U16(t, rangeAt);
                    // 0xffff only closes the list of segments and is no letter.
                    for (int c = start; c <= end && c != 0xffff; c++)
                    {
                        // A range offset counts from its own position in the table, so rangeAt is
                        // part of the sum.
                        int glyph = range == 0 ? c : U16(t, rangeAt + range + 2 * (c - start));
                        // A 0 found through the range offset means no glyph and must not get the
                        // delta added, or it would point at some other glyph.
                        if (glyph != 0 || range == 0)
                        {
                            // Deltas wrap at 16 bits: letter 65 with delta 65504 gives 65569,
                            // masked to 33.
                            glyphs[c] = (glyph + delta) & 0xffff;
                        }
                    }
                }
            }
        }
    }

    // ---- making a heavier weight ----

    /// <summary>Goes on from <paramref name="a"/> through <paramref name="b"/>: 1 gives b, more gives heavier letters.</summary>
    public static FontFile Heavier(FontFile a, FontFile b, float amount)
    {
        // With amount 4/3, 100 in a and 130 in b give 140.
        int Mix(int x, int y) => (int)MathF.Round(x + (y - x) * amount);
        var tables = new Dictionary<string, byte[]>(b.tables);
        int count = U16(b.tables["maxp"], 4);
        // The widths are cloned because the loop writes into them, and the array belongs to b.
        byte[] glyphsA = a.tables["glyf"], glyphsB = b.tables["glyf"], widthsA = a.tables["hmtx"], widths = (byte[])b.tables["hmtx"].Clone();
        var outlines = new Writer();
        var places = new Writer();
        for (int g = 0; g < count; g++)
        {
            // Noted before the outline is written; an empty glyph such as the space thus gets the
            // same place as its successor, which marks it as empty.
            places.U32(outlines.Length);
            var one = glyphsA.AsSpan(a.PlaceOf(g)..a.PlaceOf(g + 1));
            var two = glyphsB.AsSpan(b.PlaceOf(g)..b.PlaceOf(g + 1));
            // Gives 0 for an empty glyph; for others the value is replaced below by the left edge
            // of the new outline.
            int left = I16(two.IsEmpty ? [0, 0, 0, 0] : two, 2);
            if (!two.IsEmpty)
            {
                left = I16(two, 0) >= 0 ? Simple(one, two, outlines, Mix) : Composite(one, two, outlines, Mix);
            }
            outlines.Align();
            if (g < b.advances)
            {
                BinaryPrimitives.WriteUInt16BigEndian(widths.AsSpan(4 * g), (ushort)Mix(U16(widthsA, 4 * g), U16(widths, 4 * g)));
                // The bearing must equal the outline's new left edge, since renderers may shift a
                // glyph by the difference of the two.
                BinaryPrimitives.WriteInt16BigEndian(widths.AsSpan(4 * g + 2), (short)left);
            }
        }
        // One place more than there are glyphs, so that the last glyph has an end too.
        places.U32(outlines.Length);
        var head = (byte[])b.tables["head"].Clone();
        head[50] = 0;
        head[51] = 1; // long offsets
        tables["head"] = head;
        tables["hmtx"] = widths;
        tables["glyf"] = outlines.ToArray();
        tables["loca"] = places.ToArray();
        return new FontFile(tables);
    }

    /// <summary>
    /// The short form stores half the offset, so 150 means byte 300. Asking for the glyph after the
    /// last is valid and gives the end of the outlines.
    /// </summary>
    int PlaceOf(int glyph) =>
        I16(tables["head"], 50) == 0 ? 2 * U16(tables["loca"], 2 * glyph) : U32(tables["loca"], 4 * glyph);

    static int Simple(ReadOnlySpan<byte> one, ReadOnlySpan<byte> two, Writer to, Func<int, int, int> mix)
    {
        // The list of contour ends starts at byte 10; its last entry is the index of the last
        // point, hence + 1.
        int contours = I16(two, 0), points = U16(two, 10 + 2 * (contours - 1)) + 1;
        var flags = new byte[points];
        int[] x1 = new int[points], y1 = new int[points], x = new int[points], y = new int[points];
        ReadPoints(one, contours, flags, x1, y1);
        // Overwrites the flags read from the first font, so those written out are from the second.
        // Both outlines must have the same number of points.
        ReadPoints(two, contours, flags, x, y);
        for (int i = 0; i < points; i++)
        {
            x[i] = mix(x1[i], x[i]);
            y[i] = mix(y1[i], y[i]);
        }
        to.U16(contours);
        to.U16(x.Min());
        to.U16(y.Min());
        to.U16(x.Max());
        to.U16(y.Max());
        to.Bytes(two.Slice(10, 2 * contours));
        to.U16(0); // no hints
        foreach (byte flag in flags)
        {
            // Clearing the other bits is what declares two-byte differences and no repeated flags,
            // matching the loops below.
            to.Bytes([(byte)(flag & 0x41)]); // on the curve, overlapping; every coordinate as two bytes
        }
        // Coordinates are stored as differences: 10, 30, 25 is written as 10, 20, -5. The step of
        // the loop saves the current value before moving on.
        for (int i = 0, last = 0; i < points; last = x[i++])
        {
            to.U16(x[i] - last);
        }
        for (int i = 0, last = 0; i < points; last = y[i++])
        {
            to.U16(y[i] - last);
        }
        return x.Min();
    }

    static void ReadPoints(ReadOnlySpan<byte> g, int contours, byte[] flags, int[] x, int[] y)
    {
        int at = 10 + 2 * contours;
        // Jumps over the hinting instructions and their two-byte length.
        at += 2 + U16(g, at);
        for (int i = 0; i < flags.Length;)
        {
            byte flag = flags[i++] = g[at++];
            if ((flag & 8) != 0)
            {
                // The repeat count names further copies: a count of 3 fills four flags in all.
                for (int again = g[at++]; again > 0; again--)
                {
                    flags[i++] = flag;
                }
            }
        }
        // All x differences come before all y differences, so the read position runs on from one
        // axis to the next.
        for (int axis = 0; axis < 2; axis++)
        {
            int brief = axis == 0 ? 2 : 4, same = axis == 0 ? 16 : 32, value = 0;
            for (int i = 0; i < flags.Length; i++)
            {
                // With the brief bit the difference is one byte and the same bit is its sign: 20
                // without it means -20. Without the brief bit, same means the value is unchanged
                // and takes no bytes; otherwise two signed bytes follow.
                if ((flags[i] & brief) != 0)
                {
                    value += (flags[i] & same) != 0 ? g[at] : -g[at];
                    at++;
                }
                else if ((flags[i] & same) == 0)
                {
                    value += I16(g, at);
                    at += 2;
                }
                (axis == 0 ? x : y)[i] = value;
            }
        }
    }

    static int Composite(ReadOnlySpan<byte> one, ReadOnlySpan<byte> two, Writer to, Func<int, int, int> mix)
    {
        int left = mix(I16(one, 2), I16(two, 2));
        to.U16(-1);
        for (int i = 2; i < 10; i += 2)
        {
            // The box is mixed from both boxes, as a composite lists parts and has no points of
            // its own.
            to.U16(mix(I16(one, i), I16(two, i)));
        }
        int at1 = 10, at2 = 10;
        for (bool more = true; more;)
        {
            int flags1 = U16(one, at1), flags = U16(two, at2);
            more = (flags & 0x20) != 0;
            // Sets the bit for two-byte arguments, as written below, and clears the one announcing
            // instructions, which are not copied.
            to.U16(flags & ~0x100 | 1);
            to.U16(U16(two, at2 + 2));
            at1 += 4;
            at2 += 4;
            for (int i = 0; i < 2; i++)
            {
                // Each font is read by its own flags, because an offset may fit in one byte in
                // Regular and need two in Bold.
                int v1 = Argument(one, flags1, ref at1), v2 = Argument(two, flags, ref at2);
                // Only offsets can be mixed; without bit 2 the arguments are point numbers and are
                // taken over as they stand.
                to.U16((flags & 2) != 0 ? mix(v1, v2) : v2);
            }
            // Bytes of scaling after the arguments: one factor, two, or a 2 x 2 matrix. Both
            // positions advance by it, so the fonts must scale their parts in the same form.
            int scales = (flags & 8) != 0 ? 2 : (flags & 0x40) != 0 ? 4 : (flags & 0x80) != 0 ? 8 : 0;
            to.Bytes(two.Slice(at2, scales));
            at1 += scales;
            at2 += scales;
        }
        return left;

        static int Argument(ReadOnlySpan<byte> g, int flags, ref int at)
        {
            bool wide = (flags & 1) != 0, signed = (flags & 2) != 0;
            int value = wide ? signed ? I16(g, at) : U16(g, at) : signed ? (sbyte)g[at] : g[at];
            at += wide ? 2 : 1;
            return value;
        }
    }

    byte[] Write()
    {
        // The format wants its directory sorted by tag in byte order, hence the ordinal
        // comparison.
        var all = tables.OrderBy(t => t.Key, StringComparer.Ordinal).ToArray();
        int power = 1, log = 0;
        // Finds the largest power of two not above the table count, for the search fields of the
        // header: 14 tables give 8 and log 3, written as 128, 3 and 96.
        for (; power * 2 <= all.Length; power *= 2)
        {
            log++;
        }
        var file = new Writer();
        file.U32(0x00010000);
        file.U16(all.Length);
        file.U16(power * 16);
        file.U16(log);
        file.U16((all.Length - power) * 16);
        int at = 12 + 16 * all.Length;
        foreach (var (name, table) in all)
        {
            uint sum = 0;
            for (int i = 0; i < table.Length; i++)
            {
                // The checksum adds big-endian 32-bit words, wrapping on overflow and counting
                // missing end bytes as zero: 01 02 03 04 05 gives 0x06020304.
                sum += (uint)table[i] << (24 - 8 * (i & 3));
            }
            file.Bytes(System.Text.Encoding.ASCII.GetBytes(name));
            file.U32((int)sum);
            file.U32(at);
            file.U32(table.Length);
            // Rounds up to a multiple of 4, so 10 bytes take 12. It must agree with the Align
            // calls below, or the offsets would miss their tables; the length in the directory
            // stays unpadded.
            at += table.Length + 3 & ~3;
        }
        foreach (var (_, table) in all)
        {
            file.Bytes(table);
            file.Align();
        }
        return file.ToArray();
    }

    sealed class Writer
    {
        readonly MemoryStream stream = new();

        public int Length => (int)stream.Length;

        /// <summary>
        /// Keeps the low 16 bits, so negative numbers come out in two's complement: -5 becomes FF
        /// FB.
        /// </summary>
        public void U16(int v) => Bytes([(byte)(v >> 8), (byte)v]);

        public void U32(int v) => Bytes([(byte)(v >> 24), (byte)(v >> 16), (byte)(v >> 8), (byte)v]);

        public void Bytes(ReadOnlySpan<byte> b) => stream.Write(b);

        public void Align()
        {
            while ((stream.Length & 3) != 0)
            {
                stream.WriteByte(0);
            }
        }

        public byte[] ToArray() => stream.ToArray();
    }
}
