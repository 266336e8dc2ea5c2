using AshBastion.Contract;

namespace AshBastion.Server.Tests;

/// <summary>What melts into what. "A4" is one kind of weapon at the fourth rarity, "B4" another weapon, "S4" shoes; a number is a material.</summary>
public sealed class MergeTests
{
    static readonly Dictionary<char, int> kinds = new() { ['A'] = 1110000, ['B'] = 1110001, ['S'] = 2150000 };

    static OwnedItem Item(string text, int number) => new() { Id = "i" + number, Kind = kinds[text[0]], Rarity = (Rarity)int.Parse(text[1..]) };

    static string Owned(TestServer test)
    {
        var left = "";
        test.Change(player => left = string.Join(' ', player.Gear.Select(item => $"{kinds.First(kind => kind.Value == item.Kind).Key}{(int)item.Rarity}")
            .Concat(player.Materials.Where(material => material.Value > 0).Select(material => $"{material.Value}x{material.Key}"))));
        return left;
    }

    [Fact]
    public async Task Only_what_fits_is_melted()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        (string Before, string After)[] cases =
        [
            ("A1 A1 A1", "A2"),
            ("A3 A3 A3", "A4"),
            ("A1 A1", "refused"),
            ("A1 A1 B1", "refused"),
            ("A2 A2 A1", "refused"),
            ("A4 B4", "A5"),            // from here on any weapon will do
            ("A4 S4", "refused"),
            ("A4 2170040", "A5"),
            ("A4 2170045", "refused"),  // for shoes
            ("A4 2170070", "refused"),  // of another rarity
            ("A3 2170040 2170040", "refused"),
            ("A7 2170070", "A8"),
            ("A7 2170040", "refused"),
            ("A11 A11", "refused"),
        ];
        List<(string, string)> seen = [];
        foreach (var (before, _) in cases)
        {
            var parts = before.Split(' ');
            var gear = parts.Where(part => part.Length < 4).Select(Item).ToList();
            var materials = parts.Where(part => part.Length > 3).ToList();
            test.Change(player => (player.Gear, player.Materials) = (gear, materials.GroupBy(int.Parse).ToDictionary(group => group.Key, group => group.Count())));
            var (status, _) = await client.Send(HttpMethod.Post, Api.MergeEquipment, new { id = "i0", sacrifice = gear.Skip(1).Select(item => item.Id).Concat(materials) });
            seen.Add((before, status == System.Net.HttpStatusCode.OK ? Owned(test) : "refused"));
        }
        Assert.Equal(cases, seen);
        test.Change(player => Assert.Equal(4, player.Counts[TaskConditionType.TASK_CONDITION_18_GET_TOTAL_X_EXCELLENT_EQUIPMENT]));
    }

    [Fact]
    public async Task All_that_can_be_melted_at_once_keeps_what_is_left_over()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        (string Before, string After)[] cases =
        [
            ("A1 A1 A1 A1 A1 A1 A1 A1 B1", "A2 A2 A1 A1 B1"),
            ("A1 A1 A1 A2 A2 S3", "A3 S3"),
            ("A4 A4 A4", "refused"),
        ];
        List<(string, string)> seen = [];
        foreach (var (before, _) in cases)
        {
            test.Change(player => player.Gear = [.. before.Split(' ').Select(Item)]);
            var (status, _) = await client.Send(HttpMethod.Post, Api.MergeAllEquipment);
            seen.Add((before, status == System.Net.HttpStatusCode.OK ? Owned(test) : "refused"));
        }
        Assert.Equal(cases, seen);
    }
}
