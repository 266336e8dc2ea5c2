namespace AshBastion.Game;

/// <summary>A sound as a part of an object, for whoever needs something to call.</summary>
public sealed class PlaySoundEffect : Component
{
    public SoundName soundFX;

    public void Play() => AudioManager.Instance.PlaySound(soundFX);
}

/// <summary>Plays this object's sound when somebody of a kind touches it.</summary>
public sealed class PlaySFXOnCollision : Component
{
    public string hitTag = "";

    public override void OnContact(Collider other)
    {
        if (other.Tag == hitTag)
        {
            Get<PlaySoundEffect>()?.Play();
        }
    }
}
