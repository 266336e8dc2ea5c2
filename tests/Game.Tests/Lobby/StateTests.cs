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
        "StartTimes.marks", "GamePerformanceManager.hasStarted", "LocalizationSystem.isInit", "SaveSystem.newest",
        "Protocol_Set.scene",       // numbers that must not come again
        "IntExtensions.spare", "AIController.ids", "Gun.tagId", "Gun.tag",
    ];

    [Fact]
    public void A_new_world_remembers_no_battle_and_no_lobby()
    {
        var before = Remembered();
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
        }
        World.Reset();
        var left = Remembered().Where(now => !lasting.Contains(now.Key) && (now.Value.StartsWith("old", StringComparison.Ordinal) || before[now.Key] != now.Value)).Select(now => $"{now.Key}: {before[now.Key]} -> {now.Value}").ToList();
        Assert.True(left.Count == 0, string.Join('\n', left));
    }

    static Dictionary<string, string> Remembered()
    {
        var all = new Dictionary<string, string>();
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
                    all[$"{type.ToString()[(type.Namespace!.Length + 1)..]}.{field.Name}"] = Describe(field.GetValue(null));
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
