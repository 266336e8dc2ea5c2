using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Text;
using System.Text.Json.Serialization;

namespace AshBastion.Contract;

/// <summary>
/// A table of content, one row a line, as a person edits it. Columns are named like the keys of the records that they
/// fill: "cost.type" is a record inside the row, "|" separates the entries of a list, and an empty cell leaves a value as it is.
/// </summary>
public sealed class Table
{
    readonly string name;
    readonly string[] columns;
    readonly List<string[]> rows;

    Table(string name, string[] columns, List<string[]> rows)
    {
        this.name = name;
        this.columns = columns;
        this.rows = rows;
    }

    public static Table Parse(string name, string text)
    {
        var lines = Cells(text);
        if (lines.Count == 0)
        {
            throw new FormatException($"{name}: no header");
        }
        var columns = lines[0];
        for (var i = 1; i < lines.Count; i++)
        {
            if (lines[i].Length != columns.Length)
            {
                throw new FormatException($"{name} row {i}: {lines[i].Length} cells instead of {columns.Length}");
            }
        }
        lines.RemoveAt(0);
        return new Table(name, columns, lines);
    }

    /// <summary>Every row as a record.</summary>
    /// <exception cref="FormatException">A column that the record does not have, or a cell of the wrong kind.</exception>
    /// <param name="without">Columns that belong to another record of the same row.</param>
    public List<T> Read<T>(params string[] without) where T : new()
    {
        var cells = Plan(typeof(T), without);
        var list = new List<T>(rows.Count);
        for (var i = 0; i < rows.Count; i++)
        {
            list.Add(ReadRow<T>(i, cells));
        }
        return list;
    }

    /// <summary>The rows by their parent's key, which is not part of the record. Two columns make the key "a-b".</summary>
    public Dictionary<string, List<T>> ReadGroups<T>(params string[] keyColumns) where T : new()
    {
        var keys = Array.ConvertAll(keyColumns, key => Array.IndexOf(columns, key));
        if (keys.Contains(-1))
        {
            throw new FormatException($"{name}: no column {string.Join(" or ", keyColumns)}");
        }
        var cells = Plan(typeof(T), keyColumns);
        var groups = new Dictionary<string, List<T>>();
        for (var i = 0; i < rows.Count; i++)
        {
            var key = string.Join('-', keys.Select(k => rows[i][k]));
            if (!groups.TryGetValue(key, out var group))
            {
                groups[key] = group = [];
            }
            group.Add(ReadRow<T>(i, cells));
        }
        return groups;
    }

    T ReadRow<T>(int index, List<Cell> cells) where T : new()
    {
        object record = new T();
        foreach (var cell in cells)
        {
            var text = rows[index][cell.Column];
            if (text.Length == 0)
            {
                continue;
            }
            try
            {
                cell.Fill(record, text);
            }
            catch (Exception error) when (error is FormatException or OverflowException)
            {
                throw new FormatException($"{name} row {index + 1}, {columns[cell.Column]}: \"{text}\" does not fit", error);
            }
        }
        return (T)record;
    }

    List<Cell> Plan(Type type, string[] without)
    {
        var cells = new List<Cell>();
        for (var i = 0; i < columns.Length; i++)
        {
            if (without.Contains(columns[i]))
            {
                continue;
            }
            var path = new List<FieldInfo>();
            var owner = type;
            foreach (var part in columns[i].Split('.'))
            {
                var field = Find(owner, part) ?? throw new FormatException($"{name}: {owner.Name} has no {part}");
                path.Add(field);
                owner = field.FieldType;
            }
            cells.Add(new Cell(i, [.. path], ParserOf(owner)));
        }
        return cells;
    }

    static FieldInfo? Find(Type type, string key)
    {
        var fields = type.GetFields(BindingFlags.Public | BindingFlags.Instance);
        return Array.Find(fields, field => (field.GetCustomAttribute<JsonPropertyNameAttribute>()?.Name ?? field.Name) == key)
            ?? Array.Find(fields, field => string.Equals(field.Name, key.Replace("_", ""), StringComparison.OrdinalIgnoreCase));
    }

    static Func<string, object> ParserOf(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string))
        {
            return text => text.Replace("\\n", "\n");
        }
        if (type.IsEnum)
        {
            // Enum.Parse reads numbers too, but also "1,2".
            return text => int.TryParse(text, out var number) ? Enum.ToObject(type, number)
                : Enum.TryParse(type, text, out var value) ? value
                : throw new FormatException();
        }
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
        {
            var parse = ParserOf(type.GetGenericArguments()[0]);
            return text =>
            {
                var list = (IList)Activator.CreateInstance(type)!;
                foreach (var part in text.Split('|'))
                {
                    list.Add(parse(part));
                }
                return list;
            };
        }
        return text => Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
    }

    /// <summary>The cells of every line. Quoted cells may hold commas, doubled quotes and line breaks.</summary>
    public static List<string[]> Cells(string text)
    {
        var lines = new List<string[]>();
        var line = new List<string>();
        var cell = new StringBuilder();
        var quoted = false;
        for (var i = 0; i < text.Length; i++)
        {
            var c = text[i];
            if (quoted)
            {
                if (c != '"')
                {
                    cell.Append(c);
                }
                else if (i + 1 < text.Length && text[i + 1] == '"')
                {
                    cell.Append('"');
                    i++;
                }
                else
                {
                    quoted = false;
                }
            }
            else if (c == '"')
            {
                quoted = true;
            }
            else if (c is ',' or '\n')
            {
                line.Add(cell.ToString());
                cell.Clear();
                if (c == '\n')
                {
                    lines.Add([.. line]);
                    line.Clear();
                }
            }
            else if (c != '\r')
            {
                cell.Append(c);
            }
        }
        if (line.Count > 0 || cell.Length > 0)
        {
            line.Add(cell.ToString());
            lines.Add([.. line]);
        }
        return lines;
    }

    sealed record Cell(int Column, FieldInfo[] Path, Func<string, object> Parse)
    {
        public void Fill(object record, string text)
        {
            foreach (var field in Path.AsSpan(0, Path.Length - 1))
            {
                var inner = field.GetValue(record);
                if (inner == null)
                {
                    inner = Activator.CreateInstance(field.FieldType)!;
                    field.SetValue(record, inner);
                }
                record = inner;
            }
            Path[^1].SetValue(record, Parse(text));
        }
    }
}
