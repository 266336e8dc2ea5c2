/*
 * Turns SVG text into serialized Skia pictures and keeps them between builds in recorded.bin. The
 * constructor loads the earlier pictures, Of may then be called from many threads, and Save
 * belongs at the end, when all pictures have been asked for.
 */
using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using SkiaSharp;
using Svg.Skia;

namespace AshBastion.ArtBuilder;

/// <summary>Drawings as recorded pictures. Those of the last build are kept beside its result: one changed drawing costs one recording.</summary>
sealed class Recorded
{
    /// <summary>Another version may record otherwise.</summary>
    static readonly string library = typeof(SKPicture).Assembly.FullName + typeof(SKSvg).Assembly.FullName;

    /// <summary>
    /// Filled in the constructor and only read afterwards, so parallel calls of Of share it without
    /// a lock.
    /// </summary>
    readonly Dictionary<string, byte[]> before = [];
    /// <summary>
    /// Holds just what this build asked for. Save writes this one, so pictures of deleted or
    /// changed drawings drop out.
    /// </summary>
    readonly ConcurrentDictionary<string, byte[]> now = new();
    readonly string file;

    public Recorded(string folder)
    {
        file = Path.Combine(folder, "recorded.bin");
        if (!File.Exists(file))
        {
            return;
        }
        try
        {
            using var r = new BinaryReader(File.OpenRead(file));
            for (int count = r.ReadInt32(); count > 0; count--)
            {
                string key = r.ReadString();
                before[key] = r.ReadBytes(r.ReadInt32());
            }
        }
        catch (EndOfStreamException)
        {
            before.Clear();     // a build was broken off
        }
    }

    public byte[] Of(string svg)
    {
        // The key covers the library versions and the whole text, so a change in either leads to a
        // new recording.
        string key = Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(library + svg)));
        // Two threads with the same new text may both record it, but one result is kept and both
        // get that.
        return now.GetOrAdd(key, _ => before.GetValueOrDefault(key) ?? Record(svg));
    }

    public void Save()
    {
        using var w = new BinaryWriter(File.Create(file));
        w.Write(now.Count);
        foreach (var (key, picture) in now)
        {
            w.Write(key);
            w.Write(picture.Length);
            w.Write(picture);
        }
    }

    static byte[] Record(string text)
    {
        using var svg = new SKSvg();
        using var stream = new MemoryStream(Encoding.UTF8.GetBytes(text));
        using SKPicture picture = svg.Load(stream) ?? throw new InvalidDataException("nothing to draw");
        using SKData data = picture.Serialize();
        return data.ToArray();
    }
}
