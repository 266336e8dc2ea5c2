using System.Collections.Concurrent;
using System.Diagnostics;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace AshBastion.Engine;

/// <summary>
/// Rasterises pictures on worker threads at the size at which the window shows them, and packs them into few textures.
/// A picture that is needed at once holds up the frame for a moment; those of a new
/// scene's objects, pooled ones too, are made in advance.
/// </summary>
public static class Atlas
{
    const int PageWidth = 4096, PageHeight = 1024, LetterHeight = 512;
    internal const int Largest = 400 * 400; // pixels; larger pictures get a texture of their own: among others they leave holes
    const float Widest = 4000; // pixels of a picture
    const long Budget = 256L << 20; // bytes of textures, above which pages go that were not used for a while
    const int MostSpare = 4; // pages

    static readonly ConcurrentQueue<Raster> done = new();

    /// <summary>What the game's thread has found there, and no frame had time for.</summary>
    static readonly List<Raster> ready = [];

    static readonly ConcurrentQueue<Order> urgent = new(), later = new();
    static readonly AutoResetEvent arrived = new(false);
    static readonly List<Page> pages = [];

    /// <summary>Of the scenes before. Without a graphics card it takes several frames to make a page, in the middle of a battle too.</summary>
    static readonly List<Texture2D> spare = [];

    static readonly SemaphoreSlim waiting = new(0);
    static bool hasWorkers;
    static int working;
    static double drawnAt;
    static float sinceDrawn;        // seconds from one picture of the window to the next: several frames may lie between them
    static readonly int[] upload = new int[PageWidth * 32];     // textures take arrays only, and a large one would stay in memory

    /// <param name="Pixels">Of the system's memory, which takes them back at once; 0 = it could not be drawn.</param>
    sealed record Raster(Picture Picture, RegionKind Kind, nint Pixels, Rectangle Part, float Scale);

    internal sealed record Order(Picture Picture, RegionKind Kind, float Scale)
    {
        /// <summary>0 or 1: an order that became urgent stands in both queues.</summary>
        public int Taken;
    }

    internal static GraphicsDevice? Device { get; set; }

    /// <summary>What the textures take.</summary>
    public static long Bytes { get; private set; }

    /// <summary>Pictures that are being rasterised.</summary>
    public static int Working => Volatile.Read(ref working);

    /// <summary>False in a game without a window: nothing will ever be drawn.</summary>
    public static bool IsOn => Device is not null;

    /// <summary>What the last frame had to leave out, because it was not rasterised yet.</summary>
    public static int Lacking { get; internal set; }

    /// <summary>Pixels of the window for one unit of the 1080 x 1920 canvas.</summary>
    public static float CanvasScale { get; internal set; } = 1;

    /// <summary>Begins to rasterise a picture of the first screen while the window is still opening. It is kept for the whole run.</summary>
    public static void PrepareFirst(string path, float scale)
    {
        if (ArtLibrary.Find(path)?.Picture is { } picture)
        {
            picture.Lasts = path;
            Request(picture, RegionKind.Trimmed, scale, later);
        }
    }

    /// <summary>Begins to rasterise a picture that nobody has asked for yet, or only for a much smaller place: an icon may stand large in a popup.</summary>
    internal static void Prepare(Picture? picture, RegionKind kind, float scale)
    {
        const float Coarse = 0.75f;
        if (picture is null)
        {
            return;
        }
        scale = Math.Min(scale, Sharpest(picture));
        float has = picture.Pending == 0 ? 0 : picture.Ordered;
        foreach (Region region in picture.Regions)
        {
            has = Math.Max(has, region.Page.Dead ? 0 : region.Scale);
        }
        if (has == 0 || (has < scale * Coarse && !picture.IsLetter))
        {
            Request(picture, kind, scale, later);
        }
    }

    /// <summary>Shades and beams are stretched far beyond the window: nobody sees more of them than fits into it.</summary>
    static float Sharpest(Picture picture) =>
        Math.Min(picture.Sharpest, Math.Min(1.25f * Canvas.Height * CanvasScale, Widest) / Math.Max(picture.Size.X, picture.Size.Y));

    /// <summary>The best there is of a picture. Asks for a better one where the size has settled.</summary>
    /// <param name="need">Pixels for one canvas unit now.</param>
    /// <param name="wish">The same without passing changes, such as a popup that is just opening.</param>
    internal static Region? Get(Picture picture, RegionKind kind, float need, float wish)
    {
        float sharpest = Sharpest(picture);
        (need, wish) = (Math.Min(need, sharpest), Math.Min(wish, sharpest));
        Region? best = null;
        List<Region> regions = picture.Regions;
        for (int i = regions.Count - 1; i >= 0; i--)
        {
            Region r = regions[i];
            if (r.Page.Dead)
            {
                regions.RemoveAt(i);
            }
            else if (r.Kind == kind && (best is null || (best.Scale < need * 0.98f ? r.Scale > best.Scale : r.Scale < best.Scale && r.Scale >= need * 0.98f)))
            {
                best = r;
            }
        }
        if (best is null)
        {
            if ((picture.Pending & OneOf(kind) * 255) == 0)
            {
                Request(picture, kind, wish, urgent);
            }
            else if (picture.InAdvance is { } order && order.Kind == kind)
            {
                // It is still behind others, or being made already.
                picture.InAdvance = null;
                Enqueue(order, urgent);
            }
            return null;
        }
        best.Page.LastUsed = Time.Frame;
        if (best.Scale < need * 0.98f || best.Scale > need * 1.3f)
        {
            Miss(picture, kind, need);
        }
        return best;
    }

    /// <summary>
    /// There is nothing of the right size. A letter may stand in several sizes on one screen: the largest that is
    /// missing comes first, once it has kept its size for a moment. A button that breathes counts as keeping it.
    /// </summary>
    static void Miss(Picture picture, RegionKind kind, float need)
    {
        const float Breath = 0.3f;      // of its size in a second; measured by frames a slow machine would never see it rest
        const float Rest = 0.09f, Pause = 1;      // seconds
        if (picture.LastFrame == Time.Frame)
        {
            picture.Need = Math.Max(picture.Need, need);
            return;
        }
        bool isSettled = Math.Abs(picture.LastNeed / picture.Need - 1) <= Breath * sinceDrawn;
        picture.Steady = isSettled ? picture.Steady + sinceDrawn : 0;
        picture.LastNeed = picture.Need;
        if (picture.Steady > Rest && picture.Pending == 0 && picture.Need > 0.05f)
        {
            picture.Steady = -Pause;
            Request(picture, kind, picture.Need, later);
        }
        (picture.Need, picture.LastFrame) = (need, Time.Frame);
    }

    /// <summary>Takes over what is ready.</summary>
    /// <param name="milliseconds">After so many the rest is left for the next frame: a new texture takes a while, and several at once are felt.</param>
    internal static void TakeOver(int milliseconds)
    {
        (sinceDrawn, drawnAt) = ((float)(Time.Real - drawnAt), Time.Real);
        Collect();
        int taken = 0;
        for (long start = Stopwatch.GetTimestamp(); taken < ready.Count && Stopwatch.GetElapsedTime(start).TotalMilliseconds < milliseconds; taken++)
        {
            Place(ready[taken]);
        }
        ready.RemoveRange(0, taken);
        Interlocked.Add(ref working, -taken);
    }

    /// <summary>Takes over a picture that is to be seen now. False when it is not ready.</summary>
    internal static bool TakeOver(Picture picture)
    {
        Collect();
        int at = ready.FindIndex(raster => raster.Picture == picture);
        if (at < 0)
        {
            return false;
        }
        Place(ready[at]);
        ready.RemoveAt(at);
        Interlocked.Decrement(ref working);
        return true;
    }

    static void Collect()
    {
        while (done.TryDequeue(out Raster? raster))
        {
            ready.Add(raster);
        }
    }

    /// <summary>Waits until something more is ready.</summary>
    internal static void Wait(int milliseconds) => arrived.WaitOne(milliseconds);

    static void Request(Picture picture, RegionKind kind, float scale, ConcurrentQueue<Order> queue)
    {
        picture.Ordered = picture.Pending == 0 ? scale : Math.Max(picture.Ordered, scale);
        picture.Pending += OneOf(kind);
        Interlocked.Increment(ref working);
        var order = new Order(picture, kind, scale);
        picture.InAdvance = queue == later ? order : null;
        Enqueue(order, queue);
    }

    static int OneOf(RegionKind kind) => 1 << 8 * (int)kind;

    static void Enqueue(Order order, ConcurrentQueue<Order> queue)
    {
        queue.Enqueue(order);
        waiting.Release();
        if (!hasWorkers)
        {
            // Threads of their own: those of the pool make music and answer requests, and a frame may be waiting here.
            hasWorkers = true;
            for (int i = Math.Clamp(Environment.ProcessorCount - 1, 1, 6); i > 0; i--)
            {
                new Thread(Work) { IsBackground = true, Name = "Pictures" }.Start();
            }
        }
    }

    /// <summary>What a frame waits for goes before what was asked for in advance.</summary>
    static void Work()
    {
        while (true)
        {
            waiting.Wait();
            if ((urgent.TryDequeue(out Order? order) || later.TryDequeue(out order)) && Interlocked.Exchange(ref order.Taken, 1) == 0)
            {
                Make(order);
            }
        }
    }

    static void Make(Order order)
    {
        Raster raster;
        try
        {
            raster = order.Picture is { Lasts: { } name, Drawing: { } drawing } && order.Kind == RegionKind.Trimmed
                ? Recall(order, name, drawing())
                : Rasterise(order.Picture, order.Kind, order.Scale);
        }
        catch (Exception e)
        {
            Log.Once("error", $"A picture cannot be drawn: {e.Message}");
            raster = new Raster(order.Picture, order.Kind, 0, default, order.Scale);
        }
        done.Enqueue(raster);
        arrived.Set();
    }

    static Raster Recall(Order order, string name, byte[] drawing)
    {
        if (RasterStore.Read(name, drawing, order.Scale) is var (pixels, part))
        {
            return new Raster(order.Picture, order.Kind, pixels, part, order.Scale);
        }
        Raster made = Rasterise(order.Picture, order.Kind, order.Scale);
        RasterStore.Write(name, drawing, order.Scale, made.Pixels, made.Part);
        return made;
    }

    static unsafe Raster Rasterise(Picture picture, RegionKind kind, float scale)
    {
        scale = Math.Clamp(scale, 0.02f, Widest / Math.Max(picture.Size.X, picture.Size.Y));
        int edge = kind == RegionKind.Repeated ? 0 : 1;
        int w = Math.Max(1, (int)(kind == RegionKind.Repeated ? MathF.Round(picture.Size.X * scale) : MathF.Ceiling(picture.Size.X * scale - 0.01f)));
        int h = Math.Max(1, (int)(kind == RegionKind.Repeated ? MathF.Round(picture.Size.Y * scale) : MathF.Ceiling(picture.Size.Y * scale - 0.01f)));
        int stride = w + 2 * edge, rows = h + 2 * edge;
        nint pixels = (nint)NativeMemory.AllocZeroed((nuint)(stride * rows * 4));
        try
        {
            var info = new SKImageInfo(stride, rows, SKColorType.Rgba8888, SKAlphaType.Premul);
            using var surface = SKSurface.Create(info, pixels, stride * 4);
            SKCanvas canvas = surface.Canvas;
            canvas.ClipRect(new SKRect(edge, edge, edge + w, edge + h));
            canvas.Translate(edge, edge);
            if (kind == RegionKind.Repeated)
            {
                canvas.Scale(w / picture.Size.X, h / picture.Size.Y);
            }
            else
            {
                canvas.Scale(scale);
            }
            picture.Paint(canvas);
            canvas.Flush();
        }
        catch
        {
            NativeMemory.Free((void*)pixels);
            throw;
        }
        var part = new Rectangle(0, 0, stride, rows);
        if (edge > 0)
        {
            // Pictures that reach their edge get it doubled: neighbours then meet without a seam.
            Span<int> dots = new((void*)pixels, stride * rows);
            for (int y = 1; y <= h; y++)
            {
                dots[y * stride] = dots[y * stride + 1];
                dots[y * stride + w + 1] = dots[y * stride + w];
            }
            dots.Slice(stride, stride).CopyTo(dots);
            dots.Slice(h * stride, stride).CopyTo(dots[((h + 1) * stride)..]);
            if (kind == RegionKind.Trimmed)
            {
                part = Trim(dots, stride, rows);
            }
            for (int y = 0; y < part.Height; y++)
            {
                dots.Slice((part.Y + y) * stride + part.X, part.Width).CopyTo(dots[(y * part.Width)..]);
            }
        }
        return new Raster(picture, kind, pixels, part, scale);
    }

    static Rectangle Trim(Span<int> dots, int width, int height)
    {
        int left = width, right = -1, top = height, bottom = -1;
        for (int y = 0; y < height; y++)
        {
            Span<int> row = dots.Slice(y * width, width);
            int first = row.IndexOfAnyExcept(0);
            if (first >= 0)
            {
                left = Math.Min(left, first);
                right = Math.Max(right, row.LastIndexOfAnyExcept(0));
                top = Math.Min(top, y);
                bottom = y;
            }
        }
        if (bottom < 0)
        {
            return new Rectangle(0, 0, 1, 1);
        }
        left = Math.Max(0, left - 1);
        top = Math.Max(0, top - 1);
        return new Rectangle(left, top, Math.Min(width, right + 2) - left, Math.Min(height, bottom + 2) - top);
    }

    static unsafe void Place(Raster raster)
    {
        Picture picture = raster.Picture;
        picture.Pending -= OneOf(raster.Kind);
        picture.IsLate = false;
        if (Device is null)
        {
            NativeMemory.Free((void*)raster.Pixels);
            return;
        }
        Rectangle part = raster.Pixels == 0 ? new Rectangle(0, 0, 1, 1) : raster.Part;
        Page page;
        int x = 0, y = 0;
        if (picture.Lasts is not null)
        {
            picture.Regions.ForEach(static region => region.Page.Lasts = false);        // of the window's size before
        }
        if (picture.Lasts is not null || raster.Kind == RegionKind.Repeated || part.Width * part.Height > Largest || part.Height > (picture.IsLetter ? LetterHeight : PageHeight) || part.Width > PageWidth)
        {
            page = NewPage(part.Width, part.Height, true);
            page.Lasts = picture.Lasts is not null;
        }
        else
        {
            page = Fit(picture.IsLetter, part.Width, part.Height, out x, out y);
        }
        page.LastUsed = Time.Frame;
        for (int row = 0, rows = upload.Length / part.Width; row < part.Height; row += rows)
        {
            rows = Math.Min(rows, part.Height - row);
            var dots = upload.AsSpan(0, part.Width * rows);
            if (raster.Pixels == 0)
            {
                dots.Clear();
            }
            else
            {
                new Span<int>((int*)raster.Pixels + part.Width * row, dots.Length).CopyTo(dots);
            }
            page.Texture.SetData(0, new Rectangle(x, y + row, part.Width, rows), upload, 0, dots.Length);
        }
        NativeMemory.Free((void*)raster.Pixels);

        float tw = page.Texture.Width, th = page.Texture.Height;
        var region = new Region { Kind = raster.Kind, Page = page, Scale = raster.Scale };
        if (raster.Kind == RegionKind.Repeated)
        {
            (region.Right, region.Bottom) = (picture.Size.X, picture.Size.Y);
            (region.PerUnitU, region.PerUnitV) = (1 / picture.Size.X, 1 / picture.Size.Y);
        }
        else
        {
            // Half of the empty pixel around the drawing belongs to it: it smooths the edge, and the next picture stays out.
            float s = raster.Scale;
            region.Left = Math.Max(0, part.X - 0.5f) / s;
            region.Top = Math.Max(0, part.Y - 0.5f) / s;
            region.Right = Math.Min(picture.Size.X, (part.Right - 1.5f) / s);
            region.Bottom = Math.Min(picture.Size.Y, (part.Bottom - 1.5f) / s);
            region.U = (x - part.X + 1) / tw;
            region.V = (y - part.Y + 1) / th;
            region.PerUnitU = s / tw;
            region.PerUnitV = s / th;
        }
        picture.Regions.Add(region);
        if (picture.Regions.Count > 12)
        {
            picture.Regions.RemoveAt(0);
        }
    }

    /// <summary>Letters have pages of their own: a word that lay on several would be drawn in as many pieces.</summary>
    static Page Fit(bool isLetter, int w, int h, out int x, out int y)
    {
        foreach (Page page in pages)
        {
            if (!page.Single && page.HasLetters == isLetter && TryFit(page, w, h, out x, out y))
            {
                return page;
            }
        }
        Page added = NewPage(PageWidth, isLetter ? LetterHeight : PageHeight, false);
        added.HasLetters = isLetter;
        TryFit(added, w, h, out x, out y);
        return added;
    }

    /// <summary>Puts a picture where the heap of those before it is lowest.</summary>
    static bool TryFit(Page page, int w, int h, out int x, out int y)
    {
        List<(int X, int Y, int Width)> top = page.Top;
        (x, y) = (0, int.MaxValue);
        int first = -1;
        for (int i = 0; i < top.Count && top[i].X + w <= PageWidth; i++)
        {
            int under = 0;
            for (int k = i; k < top.Count && top[k].X < top[i].X + w; k++)
            {
                under = Math.Max(under, top[k].Y);
            }
            if (under < y && under + h <= page.Texture.Height)
            {
                (first, x, y) = (i, top[i].X, under);
            }
        }
        if (first < 0)
        {
            return false;
        }
        top.Insert(first, (x, y + h, w));
        for (int next = first + 1; next < top.Count && top[next].X < x + w;)
        {
            int right = top[next].X + top[next].Width;
            if (right <= x + w)
            {
                top.RemoveAt(next);
            }
            else
            {
                top[next] = (x + w, top[next].Y, right - x - w);
            }
        }
        return true;
    }

    static Page NewPage(int width, int height, bool single)
    {
        if (!single && spare.Find(texture => texture.Height == height) is { } kept)
        {
            spare.Remove(kept);
            return Add(kept);
        }
        Bytes += width * height * 4L;
        if (Bytes > Budget)
        {
            spare.ForEach(Dispose);
            spare.Clear();
        }
        for (int i = 0; Bytes > Budget && i < pages.Count;)
        {
            if (pages[i].LastUsed < Time.Frame - 300)
            {
                Drop(i);
            }
            else
            {
                i++;
            }
        }
        return Add(new Texture2D(Device, width, height, false, SurfaceFormat.Color));

        Page Add(Texture2D texture)
        {
            var page = new Page(width) { Texture = texture, Single = single };
            pages.Add(page);
            return page;
        }
    }

    /// <summary>A new scene shows other pictures, and packs its own close together.</summary>
    internal static void Clear()
    {
        for (int i = pages.Count - 1; i >= 0; i--)
        {
            if (!pages[i].Single && spare.Count < MostSpare)
            {
                spare.Add(pages[i].Texture);
                pages[i].Dead = true;
                pages.RemoveAt(i);
            }
            else if (!pages[i].Lasts)
            {
                Drop(i);
            }
        }
    }

    static void Drop(int index)
    {
        pages[index].Dead = true;
        Dispose(pages[index].Texture);
        pages.RemoveAt(index);
    }

    static void Dispose(Texture2D texture)
    {
        Bytes -= texture.Width * texture.Height * 4L;
        texture.Dispose();
    }
}
