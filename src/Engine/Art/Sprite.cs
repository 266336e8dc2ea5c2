using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>A picture by its resource path. Its size is known without a window; pixels are made when it is first drawn.</summary>
public sealed class Sprite
{
    /// <summary>Canvas units of a picture that make one world unit.</summary>
    public const float UnitsPerWorld = 64;

    internal Picture Picture;

    public Sprite(string path, Vector2 size)
        : this(path, size, new Picture(size, _ => { }))
    {
    }

    internal Sprite(string path, Vector2 size, Picture picture)
    {
        Path = path;
        Size = size;
        Picture = picture;
        BaseLine = size.Y / 2;
    }

    public string Path { get; }

    /// <summary>Size on a canvas 1080 wide.</summary>
    public Vector2 Size { get; }

    /// <summary>Size in the world.</summary>
    public Vector2 WorldSize => Size / UnitsPerWorld;

    /// <summary>Nine-slice borders in canvas units: left, right, top, bottom. All 0 for a picture that is stretched whole.</summary>
    public Vector4 Borders { get; init; }

    /// <summary>Where the thing stands, from the upper edge; half the height where the picture says nothing.</summary>
    public float BaseLine { get; init; }

    /// <summary>From where to where it touches the ground on its base line; both 0 where the picture says nothing.</summary>
    public Vector2 Foot { get; init; }

    /// <summary>
    /// The groups that can be moved one by one, from back to front. Empty for a simple picture. A plain list, because figures
    /// and guns walk it with every frame and shot, and one behind an interface makes something new each time.
    /// </summary>
    public List<SpriteLayer> Layers { get; init; } = [];

    /// <summary>Its pixels are made: it will be seen whole.</summary>
    public bool IsDrawn
    {
        get
        {
            foreach (SpriteLayer layer in Layers)
            {
                if (layer.Picture is { IsDrawn: false })
                {
                    return false;
                }
            }
            return Layers.Count > 0 || Picture.IsDrawn;
        }
    }

    /// <summary>The same where it is shown as one plain picture, whatever groups it has.</summary>
    public bool IsDrawnInOne => Picture.IsDrawn;

    public SpriteLayer? Layer(string id)
    {
        foreach (SpriteLayer layer in Layers)
        {
            if (layer.Id == id)
            {
                return layer;
            }
        }
        return null;
    }

    /// <summary>One group as a picture of its own, in its place on the same canvas.</summary>
    public Sprite? Group(string id) => Layer(id)?.Picture is { } picture ? new Sprite(Path, Size, picture) { BaseLine = BaseLine } : null;

    /// <summary>
    /// A PNG or JPEG from outside, a unit for each of its pixels. None where the bytes are no such picture, or one so large
    /// that it could only be meant to fill the memory.
    /// </summary>
    public static Sprite? Decode(string path, byte[] bytes)
    {
        const int Widest = 4096;
        using var data = SkiaSharp.SKData.CreateCopy(bytes);
        using var codec = SkiaSharp.SKCodec.Create(data);
        if (codec is null || codec.EncodedFormat is not (SkiaSharp.SKEncodedImageFormat.Png or SkiaSharp.SKEncodedImageFormat.Jpeg)
            || codec.Info.Width > Widest || codec.Info.Height > Widest)
        {
            return null;
        }
        using var bitmap = SkiaSharp.SKBitmap.Decode(codec);
        if (bitmap is null)
        {
            return null;
        }
        var image = SkiaSharp.SKImage.FromBitmap(bitmap);
        var smooth = new SkiaSharp.SKSamplingOptions(SkiaSharp.SKFilterMode.Linear, SkiaSharp.SKMipmapMode.Linear);
        var size = new Vector2(image.Width, image.Height);
        return new Sprite(path, size, new Picture(size, canvas => canvas.DrawImage(image, 0, 0, smooth)) { Sharpest = 1 });
    }

    public byte[] ToPng()
    {
        var info = new SkiaSharp.SKImageInfo((int)Size.X, (int)Size.Y, SkiaSharp.SKColorType.Rgba8888, SkiaSharp.SKAlphaType.Premul);
        using var surface = SkiaSharp.SKSurface.Create(info);
        Picture.Paint(surface.Canvas);
        using SkiaSharp.SKImage image = surface.Snapshot();
        using SkiaSharp.SKData data = image.Encode(SkiaSharp.SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    /// <summary>The picture as red, green, blue and alpha bytes, not premultiplied: for the system's own use, such as a window's icon.</summary>
    public byte[] ToBytes(int width, int height)
    {
        using var bitmap = new SkiaSharp.SKBitmap(new SkiaSharp.SKImageInfo(width, height, SkiaSharp.SKColorType.Rgba8888, SkiaSharp.SKAlphaType.Premul));
        using var canvas = new SkiaSharp.SKCanvas(bitmap);
        canvas.Clear(SkiaSharp.SKColors.Transparent);
        canvas.Scale(width / Size.X, height / Size.Y);
        Picture.Paint(canvas);
        var bytes = new byte[width * height * 4];
        using SkiaSharp.SKImage image = SkiaSharp.SKImage.FromBitmap(bitmap);
        unsafe
        {
            fixed (byte* to = bytes)
            {
                image.ReadPixels(new SkiaSharp.SKImageInfo(width, height, SkiaSharp.SKColorType.Rgba8888, SkiaSharp.SKAlphaType.Unpremul), (nint)to, width * 4, 0, 0);
            }
        }
        return bytes;
    }
}

/// <summary>A named group of a picture.</summary>
/// <param name="On">The group that carries it; empty for none.</param>
/// <param name="Pivot">Its turning point, from the upper left corner of the picture.</param>
public sealed record SpriteLayer(string Id, string On, Vector2 Pivot)
{
    Sprite? sprite;

    /// <summary>None for a group that only marks a place.</summary>
    internal Picture? Picture { get; init; }

    /// <summary>The group alone, in its place in a picture of the whole size.</summary>
    public Sprite? Sprite => Picture is null ? null : sprite ??= new Sprite(Id, Picture.Size, Picture);
}
