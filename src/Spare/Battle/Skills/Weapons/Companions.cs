/*
 * Moves a companion in the player's local space: it lags against the stick, glides home after
 * release, then bobs.
 */
namespace AshBastion.Game;

/// <summary>Trails behind the player and bobs when he rests.</summary>
public sealed class FakeDroneFollowPlayer : Component
{
    public float litmitDistance = 5, moveSpeed = 5;
    Vector3 localPos;
    bool checkMove;

    public override void OnStarted() => localPos = Object.LocalPosition;

    public override void FrameTick()
    {
        if (Time.Scale == 0 || Arena.Player is not { playerHealth.isDead: false } player)
        {
            return;
        }
        var p = Object.LocalPosition;
        Object.LocalScale = Object.LocalScale with { X = p.X >= 0 ? -1 : 1 };
        var stick = player.PlayerDirection;
        var off = (localPos - p).XY();
        bool moves = stick != Vector2.Zero, isOff = off.LengthSquared() > 0.0001f;
        // Only agreement switches the mode. Stick released but still off keeps checkMove true, so
        // it travels home first.
        if (moves == isOff)
        {
            checkMove = moves;
        }
        // The pull home balances the stick at litmitDistance: with a full stick of 1 it settles 5
        // units behind.
        Object.LocalPosition = checkMove
            ? p + new Vector3((off / litmitDistance - stick) * moveSpeed * Time.Delta, 0)
            : new Vector3(p.X, p.Y + MathF.Sin(3 * (float)Time.Now) * 0.003f, 0);
    }
}
