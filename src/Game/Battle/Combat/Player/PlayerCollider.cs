namespace AshBastion.Game;

/// <summary>Contact damage, the blood of a hit, and the player's death.</summary>
public sealed class PlayerCollider : Component
{
    public bool godMode;

    public bool deathAnimPlayed { get; set; }

    public void SpawnHitBlood() { }
}
