/*
 * Packs the SVG drawings of a folder into one binary file, art.bin. Build reads the drawings and
 * their recoloured variants in parallel, and Add turns each into a Drawing of one or more layers
 * whose pictures come from the shared Recorded cache. Drawings and faults gather in concurrent
 * bags, since many threads add to them. A single fault stops the build before anything is saved,
 * so the art.bin of an earlier build stays. Otherwise the cache is saved, and Write puts down the
 * index first and the pictures behind it.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Xml.Linq;

namespace AshBastion.ArtBuilder;

/// <summary>
/// Writes all drawings into one file, as recorded Skia pictures: parsing SVG would cost the game a second at every
/// start. The reader is ArtLibrary in src/Engine/Art; change both together.
/// </summary>
static class ArtFile
{
    public const int Version = 1;

    /// <summary>
    /// Id and On are empty where the SVG names no group or gives no data-on. Picture is empty for a
    /// named group without content, which then serves for its name and pivot alone.
    /// </summary>
    sealed record Layer(string Id, string On, float PivotX, float PivotY, byte[] Picture);

    /// <summary>
    /// Foot holds two numbers and Slice four, whatever the SVG gave: Write puts them down without a
    /// count.
    /// </summary>
    sealed record Drawing(string Path, float Width, float Height, float Scale, float Base, float[] Foot, float[] Slice, List<Layer> Layers);

    public static bool Build(string artFolder, string outputFolder)
    {
        string[] files = Directory.GetFiles(artFolder, "*.svg", SearchOption.AllDirectories);
        var drawings = new ConcurrentBag<Drawing>();
        var faults = new ConcurrentBag<string>();
        Directory.CreateDirectory(outputFolder);
        var recorded = new Recorded(outputFolder);
        // The path inside the file has forward slashes on every system and no ending:
        // "world\prop-a.svg" becomes "world/prop-a".
        Parallel.ForEach(files, file => Add(Path.GetRelativePath(artFolder, file).Replace('\\', '/')[..^4], file, null));
        Parallel.ForEach(Looks.Read(Path.Combine(artFolder, "looks.txt")), look =>
        {
            string file = Path.Combine(artFolder, look.Of + ".svg");
            if (File.Exists(file))
            {
                Add(look.Path, file, look);
            }
            else
            {
                faults.Add($"looks.txt : error ART003: no picture '{look.Of}'");
            }
        });
        // The bag's order depends on the threads. Sorting by ordinal value gives the same inputs
        // the same order in each build.
        List<Drawing> sorted = [.. drawings.OrderBy(d => d.Path, StringComparer.Ordinal)];
        // A drawing that failed is not in the list, so an entry of same.txt that points to it
        // would be reported as a second, misleading fault.
        List<(string Path, bool Grey, string Of)> same = faults.IsEmpty ? Same(Path.Combine(artFolder, "same.txt"), sorted, faults) : [];
        // Two looks of one missing picture give the same text twice; it is printed once.
        foreach (string fault in faults.Distinct().Order())
        {
            Console.Error.WriteLine(fault);
        }
        if (!faults.IsEmpty)
        {
            return false;
        }
        recorded.Save();
        string target = Path.Combine(outputFolder, "art.bin");
        // Written beside the target and then moved over it, so a build broken off while writing
        // leaves the old art.bin whole.
        string half = target + ".new";
        Write(half, sorted, same);
        File.Move(half, target, true);
        Console.WriteLine($"{sorted.Count} drawings, {new FileInfo(target).Length / 1024} KB");
        return true;

        // Runs on several threads. An exception becomes a fault instead of ending the loop, so one
        // run reports each faulty drawing.
        void Add(string path, string file, Looks? look)
        {
            try
            {
                string svg = File.ReadAllText(file);
                // The look comes first because its exchanges name the colours that stand in the
                // file; Tone would already have changed them.
                XDocument document = XDocument.Parse(Quiet.Tone(path, look?.Recolour(svg) ?? svg));
                if (look is null)
                {
                    Mistakes.Find(document.Root!);
                }
                drawings.Add(Read(path, document, recorded));
            }
            catch (Exception e)
            {
                faults.Add($"{file} : error ART001: {e.Message}");
            }
        }
    }

    /// <summary>
    /// Without a named group at the top level the whole drawing is one layer that turns about half
    /// its width and height. With one, the top-level elements are cut into layers in drawing order.
    /// </summary>
    static Drawing Read(string path, XDocument document, Recorded recorded)
    {
        XElement svg = document.Root!;
        float[] view = Numbers(svg, "viewBox");
        float[] foot = Numbers(svg, "data-foot");
        float[] slice = Numbers(svg, "data-slice");
        List<XElement> shown = [.. svg.Elements().Where(e => e.Name.LocalName is not ("defs" or "title" or "desc"))];
        var layers = new List<Layer>();
        if (!shown.Exists(e => Id(e) != ""))
        {
            layers.Add(new Layer("", "", view[2] / 2, view[3] / 2, recorded.Of(Text(document))));
        }
        else
        {
            // What stands between two named groups becomes one nameless layer, so that the order stays as drawn.
            for (int i = 0; i < shown.Count;)
            {
                // A named group stands alone, while nameless neighbours are taken together: path,
                // circle, g "arm", path gives three layers, "", "arm" and "", from the ranges
                // 0..2, 2..3 and 3..4.
                int end = i + 1;
                while (Id(shown[i]) == "" && end < shown.Count && Id(shown[end]) == "")
                {
                    end++;
                }
                float[] pivot = Numbers(shown[i], "data-pivot");
                bool pivoted = pivot.Length == 2;
                byte[] picture = Id(shown[i]) == "" || shown[i].HasElements ? recorded.Of(Text(Only(document, shown[i..end]))) : [];
                layers.Add(new Layer(Id(shown[i]), (string?)shown[i].Attribute("data-on") ?? "",
                    pivoted ? pivot[0] : view[2] / 2, pivoted ? pivot[1] : view[3] / 2, picture));
                i = end;
            }
        }
        return new Drawing(path, view[2], view[3], Number(svg, "data-scale", 1), Number(svg, "data-base", -1),
            foot.Length == 2 ? foot : [0, 0], slice.Length == 4 ? slice : [0, 0, 0, 0], layers);
    }

    /// <summary>
    /// Elements and attributes that already have a parent are copied when put into a new tree, so
    /// the document stays whole for the next layer. The defs go along, because gradients and clip
    /// paths are referred to from the kept elements.
    /// </summary>
    static XDocument Only(XDocument document, List<XElement> keep)
    {
        XElement svg = document.Root!;
        return new XDocument(new XElement(svg.Name, svg.Attributes(), svg.Elements().Where(e => e.Name.LocalName == "defs" || keep.Contains(e))));
    }

    /// <summary>
    /// Parsing dropped the white space between elements and none is added here, so new indentation
    /// alone does not change the text that Recorded takes its key from.
    /// </summary>
    static string Text(XDocument document) => document.ToString(SaveOptions.DisableFormatting);

    static List<(string, bool, string)> Same(string file, List<Drawing> drawings, ConcurrentBag<string> faults)
    {
        var result = new List<(string, bool, string)>();
        if (!File.Exists(file))
        {
            return result;
        }
        foreach (string line in File.ReadLines(file).Where(l => l.Contains('=') && !l.StartsWith('#')))
        {
            string[] sides = line.Split('=', StringSplitOptions.TrimEntries);
            bool grey = sides[1].StartsWith("grey ");
            string of = grey ? sides[1][5..].Trim() : sides[1];
            int before = result.Count;
            foreach (Drawing d in drawings.Where(d => of.EndsWith('*') ? d.Path.StartsWith(of[..^1]) : d.Path == of))
            {
                result.Add((sides[0].Replace("*", of.EndsWith('*') ? d.Path[(of.Length - 1)..] : ""), grey, d.Path));
            }
            if (result.Count == before)
            {
                faults.Add($"{file} : error ART002: no picture '{of}'");
            }
        }
        return result;
    }

    /// <summary>
    /// The offsets count from the first picture's first byte, not from the start of the file:
    /// pictures of 100, 0 and 50 bytes get 0, 100 and 100.
    /// </summary>
    static void Write(string file, List<Drawing> drawings, List<(string Path, bool Grey, string Of)> same)
    {
        using var stream = File.Create(file);
        using var w = new BinaryWriter(stream);
        w.Write("ASHART"u8);
        w.Write(Version);
        w.Write(drawings.Count);
        long offset = 0;
        foreach (Drawing d in drawings)
        {
            w.Write(d.Path);
            foreach (float f in (float[])[d.Width, d.Height, d.Scale, d.Base, .. d.Foot, .. d.Slice])
            {
                w.Write(f);
            }
            w.Write(d.Layers.Count);
            foreach (Layer layer in d.Layers)
            {
                w.Write(layer.Id);
                w.Write(layer.On);
                w.Write(layer.PivotX);
                w.Write(layer.PivotY);
                w.Write(offset);
                w.Write(layer.Picture.Length);
                offset += layer.Picture.Length;
            }
        }
        w.Write(same.Count);
        foreach ((string path, bool grey, string of) in same)
        {
            w.Write(path);
            w.Write(grey);
            w.Write(of);
        }
        // Must go through drawings and layers in the same order as the loop above, or the offsets
        // point to the wrong pictures.
        foreach (Layer layer in drawings.SelectMany(d => d.Layers))
        {
            w.Write(layer.Picture);
        }
    }

    /// <summary>
    /// Only a g element counts as named; a path with an id joins its nameless neighbours.
    /// </summary>
    static string Id(XElement e) => e.Name.LocalName == "g" ? (string?)e.Attribute("id") ?? "" : "";

    static float Number(XElement e, string name, float other) => Numbers(e, name) is [var n, ..] ? n : other;

    /// <summary>
    /// A missing attribute gives an empty array, which callers recognise by its length. Text that
    /// is no number throws, and Add reports it.
    /// </summary>
    static float[] Numbers(XElement e, string name) =>
        [.. ((string?)e.Attribute(name) ?? "").Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).Select(t => float.Parse(t, CultureInfo.InvariantCulture))];
}
