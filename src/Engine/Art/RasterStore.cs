using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using Microsoft.Xna.Framework;
using SkiaSharp;

namespace AshBastion.Engine;

/// <summary>
/// Keeps the pixels of the first screen's few large pictures on the disk: drawing them anew takes the processor's time from
/// everything else that a start does. One file for each, as large as the window last showed it.
/// </summary>
static class RasterStore
{
    const int HashSize = 32, Numbers = 4;

    /// <summary>None where there is nothing, or something of another drawing, another size or damaged.</summary>
    public static unsafe (nint Pixels, Rectangle Part)? Read(string name, ReadOnlySpan<byte> drawing, float scale)
    {
        try
        {
            using FileStream file = File.OpenRead(PathOf(name));
            Span<byte> head = stackalloc byte[HashSize + Numbers * 4];
            file.ReadExactly(head);
            Span<int> part = MemoryMarshal.Cast<byte, int>(head[HashSize..]);
            long size = (long)part[2] * part[3] * 4;
            if (size <= 0 || size != file.Length - head.Length)
            {
                return null;
            }
            var pixels = (byte*)NativeMemory.Alloc((nuint)size);
            var dots = new Span<byte>(pixels, (int)size);
            file.ReadExactly(dots);
            if (Seal(drawing, scale, head[HashSize..], dots).AsSpan().SequenceEqual(head[..HashSize]))
            {
                return ((nint)pixels, new Rectangle(part[0], part[1], part[2], part[3]));
            }
            NativeMemory.Free(pixels);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // It is drawn, then.
        }
        return null;
    }

    public static unsafe void Write(string name, ReadOnlySpan<byte> drawing, float scale, nint pixels, Rectangle part)
    {
        try
        {
            string path = PathOf(name);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            var dots = new ReadOnlySpan<byte>((void*)pixels, part.Width * part.Height * 4);
            ReadOnlySpan<byte> numbers = MemoryMarshal.AsBytes<int>([part.X, part.Y, part.Width, part.Height]);
            File.Delete(path + ".new");     // it may be a link, see SafeFile
            using (FileStream file = File.Create(path + ".new"))
            {
                file.Write(Seal(drawing, scale, numbers, dots));
                file.Write(numbers);
                file.Write(dots);
            }
            File.Move(path + ".new", path, true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // A full disk costs the next start a moment.
        }
    }

    static string PathOf(string name) => DataFolder.File(Path.Combine("pictures", name.Replace('/', '-')));

    static byte[] Seal(ReadOnlySpan<byte> drawing, float scale, ReadOnlySpan<byte> numbers, ReadOnlySpan<byte> dots)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        Span<byte> size = stackalloc byte[4];
        BinaryPrimitives.WriteSingleLittleEndian(size, scale);
        hash.AppendData(size);
        hash.AppendData(System.Text.Encoding.UTF8.GetBytes(typeof(SKCanvas).Assembly.FullName!));     // it may draw otherwise
        hash.AppendData(drawing);
        hash.AppendData(numbers);
        hash.AppendData(dots);
        return hash.GetHashAndReset();
    }
}
