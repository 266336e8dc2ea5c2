using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>The tables of the folder "Data", built into the program.</summary>
public static class Tables
{
    public static Table Open(string name)
    {
        using var stream = typeof(Tables).Assembly.GetManifestResourceStream(name + ".csv")
            ?? throw new FileNotFoundException($"There is no table {name}");
        using var reader = new StreamReader(stream);
        return Table.Parse(name, reader.ReadToEnd());
    }

    public static List<T> Read<T>(string name, params string[] without) where T : new() => Open(name).Read<T>(without);

    /// <summary>Lists that belong to the rows of another table, by the key of that row.</summary>
    public static Dictionary<string, List<T>> Groups<T>(string name, params string[] keyColumns) where T : new() => Open(name).ReadGroups<T>(keyColumns);

    /// <summary>Reward lists by the key of what pays them, each reward with its name.</summary>
    public static Dictionary<string, List<BaseRewardData>> Rewards(string name, params string[] keyColumns)
    {
        var groups = Groups<BaseRewardData>(name, keyColumns);
        foreach (var reward in groups.Values.SelectMany(list => list))
        {
            Items.Describe(reward);
        }
        return groups;
    }

    public static List<T> Of<T>(this Dictionary<string, List<T>> groups, object key) => groups.TryGetValue(key.ToString()!, out var list) ? list : [];
}
