/*
 * Builds sprites on demand from one archive file. The first use of the index runs Open, which
 * reads the header and keeps a building function for each path; Find applies the skin, then
 * answers from the cache or has Load build the sprite and keep it. Entry.Make only wraps paint
 * callbacks, so no drawing is read until a picture is painted, which the atlas does on its worker
 * threads. Those callbacks share one file handle that stays open, and the position where the
 * drawings begin.
 */
using System.Collections.Concurrent;
using System.Collections.ObjectModel;
using System.Text;
using Microsoft.Win32.SafeHandles;
using Microsoft.Xna.Framework;
using SkiaSharp;

namespace AshBastion.Engine;

/// <summary>
/// All pictures by path. A missing one gives none and is logged once. The file is written by src/ArtBuilder.
/// </summary>
public static class ArtLibrary
{
    const int Version = 1;

    /// <summary>
    /// If Open throws, Lazy keeps the exception and throws it again at each later use.
    /// </summary>
    static readonly Lazy<Dictionary<string, Func<Sprite>>> index = new(Open);
    /// <summary>
    /// Keyed by the path after the skin. A missing picture is kept as null, so it is not searched
    /// for again.
    /// </summary>
    static readonly ConcurrentDictionary<string, Sprite?> found = new(StringComparer.Ordinal);

    public static string File { get; } = Path.Combine(AppContext.BaseDirectory, "Content", "art.bin");

    public static IEnumerable<string> Paths => index.Value.Keys;

    /// <summary>
    /// Plain colours and gradients that are stretched over half a window. With more pixels they look the same, and were the largest
    /// textures of a battle.
    /// </summary>
    static readonly HashSet<string> soft =
    [
        "effects/dusk", "effects/vignette", "ui/battle/hud-shade", "ui/common/glow", "ui/wide/popup-shade",
        "world/common/outside-dark", "world/common/outside-foot", "world/common/outside-shade",
    ];

    /// <summary>A skin: what is drawn in place of a picture.</summary>
    public static IReadOnlyDictionary<string, string> Skin { get; set; } = ReadOnlyDictionary<string, string>.Empty;

    public static bool Has(string path) => index.Value.ContainsKey(path);

    /// <summary>"world/common/gate#frame" is one group of a picture, in its place.</summary>
    public static Sprite? Find(string path)
    {
        path = Skin.GetValueOrDefault(path, path);
        return found.TryGetValue(path, out Sprite? sprite) ? sprite : Load(path);
    }

    static Sprite? Load(string path)
    {
        int mark = path.IndexOf('#');
        // For "world/common/gate#frame" the mark is 17: Find gets "world/common/gate", skin
        // included, and Layer gets "frame". Without such a layer, or when it has no picture, the
        // full path goes on to the index.
        if (mark >= 0 && Find(path[..mark]) is { } whole && whole.Layer(path[(mark + 1)..]) is { Picture: { } picture })
        {
            return found.GetOrAdd(path, _ => new Sprite(path, whole.Size, picture) { BaseLine = whole.BaseLine, Foot = whole.Foot });
        }
        if (!index.Value.TryGetValue(path, out Func<Sprite>? make))
        {
            Log.Once("warning", $"There is no picture \"{path}\".");
        }
        // Threads that race here may each build a sprite, but all get the one that was stored, and
        // so share its picture.
        return found.GetOrAdd(path, _ => make?.Invoke());
    }

    static Dictionary<string, Func<Sprite>> Open()
    {
        var result = new Dictionary<string, Func<Sprite>>(StringComparer.Ordinal);
        if (!System.IO.File.Exists(File))
        {
            Log.Error($"{File} is missing: there are no pictures.");
            return result;
        }
        using FileStream stream = System.IO.File.OpenRead(File);
        using var r = new BinaryReader(stream);
        if (Encoding.ASCII.GetString(r.ReadBytes(6)) != "ASHART" || r.ReadInt32() != Version)
        {
            throw new InvalidDataException($"{File} was written by another version of the game.");
        }
        // A second handle, because the stream closes when Open returns while the entries go on
        // reading.
        SafeFileHandle blobs = System.IO.File.OpenHandle(File);
        // The entries are made before the end of the header is known, so they hold this array and
        // see the number once it is filled in.
        var start = new long[1];
        var entries = new Dictionary<string, Entry>(StringComparer.Ordinal);
        for (int left = r.ReadInt32(); left > 0; left--)
        {
            string path = r.ReadString();
            var v = new float[10];
            for (int i = 0; i < v.Length; i++)
            {
                v[i] = r.ReadSingle();
            }
            var groups = new Group[r.ReadInt32()];
            for (int i = 0; i < groups.Length; i++)
            {
                groups[i] = new Group(r.ReadString(), r.ReadString(), new Vector2(r.ReadSingle(), r.ReadSingle()), r.ReadInt64(), r.ReadInt32());
            }
            var entry = entries[path] = new Entry(v, groups, blobs, start);
            result[path] = () => entry.Make(path, false);
        }
        for (int left = r.ReadInt32(); left > 0; left--)
        {
            string path = r.ReadString();
            bool grey = r.ReadBoolean();
            // Must name a picture of the first list: anything else throws, another path of this
            // second list included.
            Entry entry = entries[r.ReadString()];
            result[path] = () => entry.Make(path, grey);
        }
        // Offsets of groups count from here, the first byte after the header.
        start[0] = stream.Position;
        return result;
    }

    readonly record struct Group(string Id, string On, Vector2 Pivot, long Offset, int Length);

    /// <summary>
    /// Values holds width, height, scale, base line, foot x and y, then four borders; all but the
    /// scale are in units before scaling.
    /// </summary>
    sealed record Entry(float[] Values, Group[] Groups, SafeFileHandle File, long[] Start)
    {
        /// <summary>
        /// The weights add up to 1, so white stays white, and pure red of 255 becomes about 77 in
        /// all three channels. Alpha is kept.
        /// </summary>
        static readonly SKColorFilter greyFilter = SKColorFilter.CreateColorMatrix(
        [
            0.30f, 0.59f, 0.11f, 0, 0, 0.30f, 0.59f, 0.11f, 0, 0, 0.30f, 0.59f, 0.11f, 0, 0, 0, 0, 0, 1, 0,
        ]);

        public Sprite Make(string path, bool grey)
        {
            float scale = Values[2];
            Vector2 size = new Vector2(Values[0], Values[1]) * scale;
            var layers = new SpriteLayer[Groups is [{ Id: "" }] ? 0 : Groups.Length];
            for (int i = 0; i < layers.Length; i++)
            {
                Group g = Groups[i];
                // Each layer is as large as the whole picture, so its drawing keeps its place.
                layers[i] = new SpriteLayer(g.Id, g.On, g.Pivot * scale) { Picture = g.Length == 0 ? null : new Picture(size, canvas => Paint(canvas, g, scale)) };
            }
            // A soft picture of 1080 x 1920 gives 256 / 1920 = 0.133, rounded down to 1/8: at most
            // 135 x 240 pixels.
            return new Sprite(path, size, new Picture(size, canvas => PaintAll(canvas, scale, grey)) { Drawing = Read, Sharpest = soft.Contains(path) ? EnoughFor(size) : float.PositiveInfinity })
            {
                // A negative base line means none was given: half the height is taken.
                BaseLine = Values[3] < 0 ? size.Y / 2 : Values[3] * scale,
                Foot = new Vector2(Values[4], Values[5]) * scale,
                Borders = new Vector4(Values[6], Values[7], Values[8], Values[9]) * scale,
                Layers = [.. layers],
            };
        }

        /// <summary>At most 256 pixels. A power of two, so that the picture ends with a whole one.</summary>
        static float EnoughFor(Vector2 size) => MathF.Pow(2, MathF.Floor(MathF.Log2(256 / Math.Max(size.X, size.Y))));

        byte[] Read()
        {
            var all = new byte[Groups.Sum(static g => g.Length)];
            int at = 0;
            foreach (Group g in Groups)
            {
                at += RandomAccess.Read(File, all.AsSpan(at, g.Length), Start[0] + g.Offset);
            }
            return all;
        }

        void PaintAll(SKCanvas canvas, float scale, bool grey)
        {
            using var paint = new SKPaint { ColorFilter = greyFilter };
            // The groups blend in colour on a layer of their own, which turns grey as a whole when
            // it is restored.
            int outer = grey ? canvas.SaveLayer(paint) : canvas.Save();
            foreach (Group g in Groups)
            {
                if (g.Length > 0)
                {
                    Paint(canvas, g, scale);
                }
            }
            canvas.RestoreToCount(outer);
        }

        void Paint(SKCanvas canvas, Group g, float scale)
        {
            using SKData data = SKData.Create(g.Length); // thousands of these as arrays would stay in memory for long
            unsafe
            {
                // Reads at a given offset and moves no shared position, so several threads can use
                // the one handle.
                RandomAccess.Read(File, new Span<byte>((void*)data.Data, g.Length), Start[0] + g.Offset);
            }
            using SKPicture picture = SKPicture.Deserialize(data);
            // Restored below, or the scale would multiply from group to group.
            int outer = canvas.Save();
            canvas.Scale(scale);
            canvas.DrawPicture(picture);
            canvas.RestoreToCount(outer);
        }
    }
}
