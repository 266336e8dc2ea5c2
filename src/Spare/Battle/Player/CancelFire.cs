namespace AshBastion.Game;

public static class CancelFire
{
    /// <summary>For a fire button that is let go: as with an empty magazine, he reloads as soon as the gun is ready and does not fire.</summary>
    public static Routine OnCancelFire(this ShootingState state) => state.StartRoutine(state.WaitForReload());
}
