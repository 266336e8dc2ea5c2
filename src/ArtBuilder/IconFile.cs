/*
 * Draws one SVG at several sizes and packs the PNG results by hand into the icon containers. Write
 * loads the drawing once, Png renders it for each size, and WriteIco and WriteIcns put the headers
 * before the finished bytes.
 */
using SkiaSharp;
using Svg.Skia;

namespace AshBastion.ArtBuilder;

/// <summary>The program's picture in the forms that the systems want: .png, .ico, .icns. The last two hold PNG pictures of several sizes.</summary>
static class IconFile
{
    public static void Write(string drawing, string folder)
    {
        using var svg = new SKSvg();
        var picture = svg.Load(drawing) ?? throw new InvalidDataException("nothing to draw: " + drawing);
        Directory.CreateDirectory(folder);
        File.WriteAllBytes(Path.Combine(folder, "AshBastion.png"), Png(picture, 256));
        WriteIco(Path.Combine(folder, "AshBastion.ico"), [.. new[] { 16, 24, 32, 48, 64, 128, 256 }.Select(size => (size, Png(picture, size)))]);
        WriteIcns(Path.Combine(folder, "AshBastion.icns"), [("ic07", Png(picture, 128)), ("ic08", Png(picture, 256)), ("ic09", Png(picture, 512)), ("ic10", Png(picture, 1024))]);
    }

    /// <summary>
    /// The longer side fills the square and the proportions stay: a drawing of 200 by 100 at size
    /// 64 is scaled by 0.32 to 64 by 32, and the rest stays transparent.
    /// </summary>
    static byte[] Png(SKPicture picture, int size)
    {
        using var bitmap = new SKBitmap(size, size);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        canvas.Scale(size / Math.Max(picture.CullRect.Width, picture.CullRect.Height));
        canvas.DrawPicture(picture);
        using var data = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    /// <summary>
    /// All entries of 16 bytes stand before the pictures, so the first picture's offset is known
    /// beforehand: with seven sizes it is 6 + 16 * 7 = 118.
    /// </summary>
    static void WriteIco(string file, (int Size, byte[] Png)[] pictures)
    {
        using var w = new BinaryWriter(File.Create(file));
        w.Write([0, 0, 1, 0, (byte)pictures.Length, 0]);
        int offset = 6 + 16 * pictures.Length;
        foreach (var (size, png) in pictures)
        {
            byte side = (byte)(size % 256);     // 0 stands for 256
            w.Write([side, side, 0, 0, 1, 0, 32, 0]);
            w.Write(png.Length);
            w.Write(offset);
            offset += png.Length;
        }
        foreach (var (_, png) in pictures)
        {
            w.Write(png);
        }
    }

    /// <summary>
    /// Each length includes its own header of 8 bytes.
    /// </summary>
    static void WriteIcns(string file, (string Kind, byte[] Png)[] pictures)
    {
        using var w = new BinaryWriter(File.Create(file));
        w.Write("icns"u8);
        WriteLength(8 + pictures.Sum(picture => 8 + picture.Png.Length));
        foreach (var (kind, png) in pictures)
        {
            w.Write(System.Text.Encoding.ASCII.GetBytes(kind));
            WriteLength(8 + png.Length);
            w.Write(png);
        }

        // The format wants the highest byte first, while BinaryWriter writes integers lowest
        // first: 1008 becomes 0, 0, 3, 240.
        void WriteLength(int length) => w.Write([(byte)(length >> 24), (byte)(length >> 16), (byte)(length >> 8), (byte)length]);
    }
}
