/*
 * Turns CSV texts into lists of avatar parts, colours and bots, and packs an avatar's look into
 * bytes. LoadTextAsset has CSVReader split the text, wraps each record in a Row and hands it to
 * the subclass's Read, which names the columns it wants. The result replaces the former list, so a
 * table is empty until it is loaded and a second load does not add to the first. CharacterData
 * uses none of the tables and holds plain numbers.
 */
using System.Globalization;

namespace AshBastion.Game.Toolkit;

public enum CustomizeType { Species, Face, Eye, Clothes, Color, Hair }

public enum TypeClothes { All, Helmet, Top, Bottom, Gloves, Shoes }

public sealed class BotData
{
    public string botName = "";
    public int humanId;
}

public abstract class CustomizeData
{
    public int id;
    public CustomizeType customizeType;
    public string name = "";
}

public sealed class CharacterCreationData : CustomizeData;

public sealed class ColorData : CustomizeData
{
    public string colorCode = "";
}

public sealed class HairData : CustomizeData;

public sealed class ClothesData
{
    public int id;
    public TypeClothes type;
    public string name = "";
    public bool isCustomize;
}

/// <summary>A list that is filled from a text with a row for each record. What a row leaves out or spoils keeps its standard.</summary>
public abstract class AvatarTable<T>
{
    protected List<T> list = [];

    /// <summary>
    /// The new list is built whole before it is assigned, so a reference taken earlier, through
    /// botDatas for example, still shows the old records. Column names must match the header
    /// exactly, because this overload of CSVReader.Read neither trims them nor changes their case.
    /// </summary>
    public void LoadTextAsset(string dataText) => list = [.. CSVReader.Read(dataText).Select(row => Read(new Row(row)))];

    protected abstract T Read(Row row);

    protected readonly struct Row(Dictionary<string, string> fields)
    {
        /// <summary>
        /// CSVReader pairs names with fields only as far as both go, so a short row has no entry
        /// for its last columns; they read as "".
        /// </summary>
        public string Field(string name) => fields.GetValueOrDefault(name, "");

        /// <summary>
        /// Spaces around the number and a leading sign are accepted; "", "1.5" or a number too
        /// large for int gives 0.
        /// </summary>
        public int Number(string name) => int.TryParse(Field(name), NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) ? number : 0;

        /// <summary>
        /// Enum.TryParse takes a name in any case or a number: "gloves" and "4" both give
        /// TypeClothes.Gloves. An unreadable text gives the member with the value 0, such as
        /// Species or All.
        /// </summary>
        public TKind Kind<TKind>(string name) where TKind : struct, Enum => Enum.TryParse(Field(name), ignoreCase: true, out TKind kind) ? kind : default;

        /// <summary>
        /// Text other than "true" or "false", in any case, counts as false, and so does "1".
        /// </summary>
        public bool Flag(string name) => bool.TryParse(Field(name), out bool flag) && flag;
    }
}

public sealed class BotDatas : AvatarTable<BotData>
{
    public List<BotData> botDatas => list;

    protected override BotData Read(Row row) => new() { humanId = row.Number("bot_id"), botName = row.Field("bot_name") };
}

public sealed class CharacterCreation : AvatarTable<CharacterCreationData>
{
    public List<CharacterCreationData> characterCreationDatas => list;

    protected override CharacterCreationData Read(Row row) =>
        new() { id = row.Number("customize_id"), customizeType = row.Kind<CustomizeType>("customize_type"), name = row.Field("customize_name") };
}

public sealed class Clothes : AvatarTable<ClothesData>
{
    public List<ClothesData> clothesDatas => list;

    /// <summary>The first one where the id is unknown: nobody goes without.</summary>
    public ClothesData? GetDataByID(int id) => list.Find(c => c.id == id) ?? list.FirstOrDefault();

    protected override ClothesData Read(Row row) => new()
    {
        id = row.Number("clothes_id"),
        type = row.Kind<TypeClothes>("clothes_type"),
        name = row.Field("clothes_name"),
        isCustomize = row.Flag("is_customize"),
    };
}

public sealed class ColorsData : AvatarTable<ColorData>
{
    public List<ColorData> colorDatas => list;

    /// <summary>
    /// Of two rows with the same id the first wins; null comes back only from an empty table.
    /// </summary>
    public ColorData? GetDataByID(int id) => list.Find(c => c.id == id) ?? list.FirstOrDefault();

    protected override ColorData Read(Row row) => new()
    {
        id = row.Number("color_id"),
        name = row.Field("color_name"),
        colorCode = row.Field("color_code"),
        customizeType = row.Kind<CustomizeType>("customize_type"),
    };
}

public sealed class HairDatas : AvatarTable<HairData>
{
    public List<HairData> hairDatas => list;

    public HairData? GetDataByID(int id) => list.Find(h => h.id == id) ?? list.FirstOrDefault();

    protected override HairData Read(Row row) => new() { id = row.Number("hair_id"), name = row.Field("hair_name"), customizeType = row.Kind<CustomizeType>("customize_type") };
}

/// <summary>What an avatar looks like. Eight of its parts travel as one byte each.</summary>
public sealed class CharacterData
{
    const int Length = 8;

    public int species, body_type, skin_tone, face, eyes, eyes_color, hair, hair_color, nose, mouth, cheeks, helmet, topWare, botWare, gloves, shoes;

    public static byte[] Serialize(CharacterData customType)
    {
        var c = customType;
        // The position in the array is the format, and Deserialize reads the same order, so change
        // both together. The cast keeps the low eight bits: 255 survives, 256 becomes 0 and 300
        // becomes 44. The other eight fields are not sent and are 0 after a round trip.
        return unchecked([(byte)c.helmet, (byte)c.topWare, (byte)c.botWare, (byte)c.gloves, (byte)c.shoes, (byte)c.hair, (byte)c.skin_tone, (byte)c.face]);
    }

    /// <summary>Whatever is missing at the end is 0.</summary>
    public static CharacterData Deserialize(byte[] data)
    {
        Span<byte> all = stackalloc byte[Length];
        // Three bytes fill helmet, topWare and botWare and leave the other five at 0; bytes after
        // the eighth are ignored.
        data.AsSpan(0, Math.Min(Length, data.Length)).CopyTo(all);
        return new CharacterData { helmet = all[0], topWare = all[1], botWare = all[2], gloves = all[3], shoes = all[4], hair = all[5], skin_tone = all[6], face = all[7] };
    }
}
