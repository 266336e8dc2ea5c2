using AshBastion.Server;

namespace AshBastion.Game.Tests;

/// <summary>Whole battles with the server's configuration, without window and server. The pilot plays them.</summary>
public abstract class BattleTest : WorldTest
{
    protected BattleTest() => Trial.Configure(name => ConfigFiles.Find(name)!.Bytes);

    protected static void Start(int stage = 1000000, int seed = 1, PlayMode mode = PlayMode.Normal, float strength = 1, int row = 0, float? health = null)
    {
        Trial.Start(stage, seed, mode, strength, row, health);
        World.Frame(1 / 60f);
        Trial.TakeOver();
        for (int i = 0; i < 120 && GameController.instance!.CurrentState is not CombatState; i++)
        {
            World.Frame(1 / 60f); // behind the loading picture
        }
    }

    /// <summary>Runs until something holds. False when it never did.</summary>
    protected static bool RunUntil(Func<bool> condition, float limit = 1500)
    {
        for (float t = 0; t < limit && !condition(); t += 0.5f)
        {
            if (Trial.IsOver)
            {
                return condition();
            }
            Trial.Run(0.5f);
        }
        return condition();
    }
}
