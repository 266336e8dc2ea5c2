/*
 * Checks that RasterStore gives back the pixels and rectangle it was given, and null when the
 * name, the drawing's bytes or the scale differ or the file is damaged.
 */
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Xunit;

namespace AshBastion.Engine.Tests;

public sealed class RasterStoreTests
{
    [Fact]
    public void KeptPixelsComeBackAndDamagedOrOtherOnesDoNot()
    {
        DataFolder.Path = Directory.CreateTempSubdirectory("ash-pixels-").FullName;
        int[] dots = [.. Enumerable.Range(1, 12)];
        byte[] drawing = [1, 2, 3];
        // The store gets a bare address, so the array must not move during Write. It is freed
        // directly afterwards, so Write may not keep the address. Twelve numbers fill the 4 by 3
        // rectangle.
        GCHandle pixels = GCHandle.Alloc(dots, GCHandleType.Pinned);
        RasterStore.Write("title/logo", drawing, 0.5f, pixels.AddrOfPinnedObject(), new Rectangle(7, 8, 4, 3));
        pixels.Free();
        var (kept, part) = RasterStore.Read("title/logo", drawing, 0.5f)!.Value;
        var back = new int[dots.Length];
        Marshal.Copy(kept, back, 0, back.Length);
        Assert.Equal(dots, back);
        Assert.Equal(new Rectangle(7, 8, 4, 3), part);

        Assert.Null(RasterStore.Read("title/logo", drawing, 0.6f));
        Assert.Null(RasterStore.Read("title/logo", [1, 2, 4], 0.5f));
        Assert.Null(RasterStore.Read("title/other", drawing, 0.5f));
        // Single also proves that one picture makes one file.
        string file = Directory.GetFiles(DataFolder.Path, "*", SearchOption.AllDirectories).Single();
        byte[] whole = File.ReadAllBytes(file);
        foreach (int length in new[] { 0, 20, whole.Length - 4 })
        {
            File.WriteAllBytes(file, whole[..length]);
            Assert.Null(RasterStore.Read("title/logo", drawing, 0.5f));
        }
        // The length is right again and one bit is wrong, which a check of the length alone would
        // let pass.
        whole[^1] ^= 1;
        File.WriteAllBytes(file, whole);
        Assert.Null(RasterStore.Read("title/logo", drawing, 0.5f));
    }
}
