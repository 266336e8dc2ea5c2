using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>What a class remembers of one run of the program must not reach the next.</summary>
public sealed class StateTests : WorldTest
{
    static readonly Assembly[] game = [typeof(BaseRewardData).Assembly, typeof(BasicItem).Assembly, typeof(GameController).Assembly, typeof(TitleScreenController).Assembly, typeof(GameStart).Assembly];

    /// <summary>What belongs to the process, or is the same in every run.</summary>
    static readonly string[] lasting =
    [
        "StartTimes.marks", "StartTimes.isFinished", "LocalizationSystem.isInit", "LocalizationSystem.csvLoader", "GameSettings.Current", "SaveSystem.newest",
        "Protocol_Set.scene",       // numbers that must not come again
        "IntExtensions.spare", "DelayedCall.spare", "Gun.tagId", "Gun.tag", "Arena.tags", "UtilityGame.counted", "UtilityGame.last", "UIBar.percents",
        "AIController.ids", "AIController.around", "AIController.touched", "EnemyMoves.blasted", "Knockback.found", // emptied before each use
    ];

    [Fact]
    public void A_new_world_remembers_no_battle_and_no_lobby()
    {
        var before = Remembered();
        Dictionary<string, (object? Value, string Text)> during;
        string folder = DataFolder.Path;
        using (WholeGame.After(folder, _ => { }))
        {
            WholeGame.Run(1);
        }
        using (new WholeGame(Directory.CreateTempSubdirectory("ash-game-").FullName))
        {
            WholeGame.UntilScene(SceneNames.Floors);
            Pilot.TakeOver();
            WholeGame.Run(15);
            during = Remembered();
        }
        World.Reset();
        // A record that the run filled must be another one now, even where it looks the same.
        bool IsOld(string name, object? value, string text) => text.StartsWith("old", StringComparison.Ordinal) || before[name].Text != text
            || (value is not (null or string or ValueType or ICollection or Delegate or Task) && ReferenceEquals(value, during[name].Value) && !ReferenceEquals(value, before[name].Value));
        var left = Remembered().Where(now => !lasting.Contains(now.Key) && IsOld(now.Key, now.Value.Value, now.Value.Text))
            .Select(now => $"{now.Key}: {before[now.Key].Text} -> {now.Value.Text}").ToList();
        Assert.True(left.Count == 0, string.Join('\n', left));
    }

    static Dictionary<string, (object? Value, string Text)> Remembered()
    {
        var all = new Dictionary<string, (object?, string)>();
        foreach (var type in game.SelectMany(a => a.GetTypes()).SelectMany(WithBases).Distinct())
        {
            if (type.ContainsGenericParameters || type.IsDefined(typeof(CompilerGeneratedAttribute), false))
            {
                continue;
            }
            foreach (var field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                if (!field.IsLiteral)
                {
                    all[$"{type.ToString()[(type.Namespace!.Length + 1)..]}.{field.Name.Replace("<", "").Replace(">k__BackingField", "")}"] = (field.GetValue(null), Describe(field.GetValue(null)));
                }
            }
        }
        return all;
    }

    static IEnumerable<Type> WithBases(Type type)
    {
        for (Type? t = type; t is not null && game.Contains(t.Assembly); t = t.BaseType)
        {
            yield return t;
        }
    }

    static string Describe(object? value) => value switch
    {
        null => "null",
        EngineObject gone => $"old {gone.GetType().Name}",
        Task => "work",
        DateTime => "a time",
        string text => $"\"{text}\"",
        ICollection list => $"{list.Count} entries",
        Delegate handlers => $"{handlers.GetInvocationList().Length} handlers",
        ValueType => value.ToString()!,
        _ => value.GetType().Name,
    };
}
