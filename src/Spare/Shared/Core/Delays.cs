/*
 * Starts delayed callbacks as routines on a component, and pauses or resumes the game by setting
 * time scale and pause flag together.
 */
namespace AshBastion.Game;

public static partial class GameHelperExtras
{
    extension(GameHelper)
    {
        /// <summary>Like <see cref="Extensions.StartDelayMethod"/>, but silent when there is nothing to call.</summary>
        public static void StartDelayMethod(Component mono, float time, Action? callback) => mono.StartRoutine(Extensions.Delay(time, callback ?? (() => { })));
    }
}

public static partial class UtilityGameExtras
{
    static bool isGamePause;

    extension(UtilityGame)
    {
        public static bool IsGamePause { get => isGamePause; set => isGamePause = value; }

        public static void PauseGame() => (Time.Scale, UtilityGame.IsGamePause) = (0, true);

        // Sets the scale to 1 whatever it was before the pause, so a slowed or quickened game does
        // not get its old speed back.
        public static void UnPauseGame() => (Time.Scale, UtilityGame.IsGamePause) = (1, false);
    }
}

public static partial class GameUtilitiesExtras
{
    extension(GameUtilities)
    {
        // Hands back the Routine, so the caller can stop it before the time is up.
        public static Routine StartDelayMethodRealTime(Component host, float time, Action? callback) => host.StartRoutine(Extensions.DelayReal(time, callback));
    }
}
