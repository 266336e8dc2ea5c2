/*
 * Renders pairs of SVG input and PNG output from the command line. Draw first takes the options
 * off the front of the arguments, then works through the pairs, so scale and background hold for
 * all of them.
 */
using System.Globalization;
using SkiaSharp;
using Svg.Skia;

namespace AshBastion.ArtBuilder;

/// <summary>Draws SVG files to PNG, to look at them without the game. See tools/art/render.</summary>
static class Png
{
    public static int Draw(ReadOnlySpan<string> args)
    {
        float scale = 1;
        SKColor background = SKColors.Transparent;
        // Each round takes off an option with its value; of a repeated option the last one counts.
        while (args is ["-s" or "-bg", var value, .. var rest])
        {
            if (args[0] == "-s")
            {
                scale = float.Parse(value, CultureInfo.InvariantCulture);
            }
            else
            {
                background = SKColor.Parse(value);
            }
            args = rest;
        }
        while (args is [var from, var to, .. var rest])
        {
            using var svg = new SKSvg();
            if (svg.Load(from) is not { } picture)
            {
                Console.Error.WriteLine($"{from}: nothing to draw");
                // Ends the whole run; pairs before this one are already written.
                return 1;
            }
            SKRect size = picture.CullRect;
            // The canvas is scaled by the same factor, so the drawing fills the bitmap: 100 by 60
            // at scale 0.5 gives 50 by 30 pixels.
            using var bitmap = new SKBitmap((int)MathF.Round(size.Width * scale), (int)MathF.Round(size.Height * scale));
            using (var canvas = new SKCanvas(bitmap))
            {
                canvas.Clear(background);
                canvas.Scale(scale);
                canvas.DrawPicture(picture);
            }
            using FileStream file = File.Create(to);
            bitmap.Encode(file, SKEncodedImageFormat.Png, 100);
            args = rest;
        }
        return 0;
    }
}
