using System.Globalization;
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>What the game switches on for everybody on this server: a column of the table "profile".</summary>
public sealed class Profile
{
    const string GroupRow = "default_ab_test_version";

    public static readonly List<Profile> All = [Read("standard", row => row.standard), Read("variants", row => row.variants)];

    public string Name { get; private init; } = "";

    /// <summary>Number of the test group. The game chooses its skin and some of its skills by it.</summary>
    public int Group { get; private init; }

    public GameSegmentABTestSetting Flags { get; } = new();

    public static Profile Of(string name) => All.Find(profile => profile.Name == name)
        ?? throw new ArgumentException($"There is no profile \"{name}\", only {string.Join(" and ", All.Select(profile => profile.Name))}.");

    static Profile Read(string name, Func<ProfileRow, string> cell)
    {
        var rows = Tables.Read<ProfileRow>("server/profile", "note");
        var profile = new Profile { Name = name, Group = int.Parse(cell(rows.Find(row => row.flag == GroupRow)!), CultureInfo.InvariantCulture) };
        profile.Flags.ab_test_segment = profile.Group.ToString(CultureInfo.InvariantCulture);
        foreach (var row in rows.Where(row => row.flag != GroupRow))
        {
            var field = typeof(GameSegmentABTestSetting).GetField(row.flag) ?? throw new FormatException($"server/profile: the game has no flag {row.flag}");
            field.SetValue(profile.Flags, bool.Parse(cell(row)));
        }
        return profile;
    }

    sealed class ProfileRow
    {
        public string flag = "";
        public string standard = "";
        public string variants = "";
    }
}
