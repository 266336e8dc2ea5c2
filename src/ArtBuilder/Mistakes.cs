/*
 * Checks a parsed SVG against the narrow set of elements, attributes and colours that the art may
 * use. Find walks the tree, and Refuse throws at the first mistake, so a drawing reports one at a
 * time; ArtFile turns the exception into a build fault.
 */
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace AshBastion.ArtBuilder;

/// <summary>What the renderer passes over in silence: a part would be missing, black or in another place, and nobody be told.</summary>
static partial class Mistakes
{
    static readonly HashSet<string> elements =
    [
        "svg", "title", "desc", "defs", "g", "path", "use", "circle", "ellipse", "rect", "clipPath", "linearGradient", "radialGradient", "stop",
    ];

    /// <summary>How many numbers each has.</summary>
    static readonly Dictionary<string, int> numbers = new()
    {
        ["viewBox"] = 4, ["data-slice"] = 4, ["data-foot"] = 2, ["data-pivot"] = 2, ["data-scale"] = 1, ["data-base"] = 1,
    };

    public static void Find(XElement svg)
    {
        HashSet<string> ids = [], groups = [.. svg.Elements().Select(e => (string?)e.Attribute("id") ?? "")];
        // All names are gathered before any reference is checked, because a reference may stand
        // before the thing it names.
        foreach (XAttribute id in svg.Descendants().Attributes("id"))
        {
            Refuse(!ids.Add(id.Value), $"two things are called '{id.Value}'");
        }
        string[] size = ((string?)svg.Attribute("viewBox") ?? "").Split(' ');
        // Compared as text: for the viewBox "0 0 64 64" a width of "64" passes, "64px" does not.
        Refuse(size.Length != 4 || (string?)svg.Attribute("width") != size[2] || (string?)svg.Attribute("height") != size[3],
            "width and height must be those of the viewBox");
        foreach (XElement e in svg.DescendantsAndSelf())
        {
            Refuse(!elements.Contains(e.Name.LocalName), $"<{e.Name.LocalName}> is not drawn");
            foreach (XAttribute a in e.Attributes())
            {
                string name = a.Name.LocalName, value = a.Value;
                // Both "#a" in an href and "url(#a)" elsewhere give "a". Any other value gives an
                // empty target, which passes.
                string target = name == "href" ? value.TrimStart('#') : Target().Match(value).Groups[1].Value;
                Refuse(target != "" && !ids.Contains(target), $"nothing is called '{target}'");
                Refuse(name is "fill" or "stroke" or "stop-color" && !Colour().IsMatch(value), $"{name} \"{value}\" is no colour");
                if (name == "data-on")
                {
                    // Checked on top-level elements, the ones whose data-on ArtFile reads.
                    Refuse(e.Parent == svg && !groups.Contains(value), $"data-on: there is no group '{value}'");
                }
                else if (numbers.TryGetValue(name, out int count))
                {
                    // Numbers must be parted by exactly one space: "10,20" counts as one number
                    // and is refused for a pivot.
                    Refuse(value.Split(' ').Length != count, $"{name} has {count} numbers, not \"{value}\"");
                }
                else
                {
                    // Catches misspelt names such as "data-pivto", which would otherwise have no
                    // effect.
                    Refuse(name.StartsWith("data-"), $"{name} means nothing");
                }
            }
        }
    }

    static void Refuse(bool isWrong, string text)
    {
        if (isWrong)
        {
            throw new InvalidDataException(text);
        }
    }

    [GeneratedRegex(@"^url\(#(.*)\)$")]
    private static partial Regex Target();

    [GeneratedRegex(@"^(#[0-9a-fA-F]{3}|#[0-9a-fA-F]{6}|none|url\(#.*\))$")]
    private static partial Regex Colour();
}
