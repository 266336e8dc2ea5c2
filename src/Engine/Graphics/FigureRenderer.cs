using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>
/// Shows a creature whose groups move: <c>Play("Walk")</c>. States: Idle, Walk, Run, Aim, Shot, Hit, Death, Attack,
/// Blow, Windup, Special, Skill1, Skill2 ... An unknown state is shown as the nearest known one.
/// </summary>
public sealed partial class FigureRenderer : Drawable
{
    public FigureRenderer()
    {
    }

    public FigureRenderer(string path) => Sprite = ArtLibrary.Find(path);

    public Sprite? Sprite { get; set; }

    public string State { get; private set; } = "Idle";

    /// <summary>Playback speed; 0 stands still.</summary>
    public float Speed { get; set; } = 1;

    public bool FlipX { get; set; }

    /// <summary>The gun in hand, "weapons/gun_1110000"; only for figures with a group "gun".</summary>
    public Sprite? Gun { get; set; }

    /// <summary>Where the gun points, in degrees; the figure turns round by itself. None = ahead.</summary>
    public float? Aim { get; set; }

    /// <summary>Raised with the state's name when a state that does not repeat has ended.</summary>
    public EventList<string> Ended { get; } = new();

    /// <summary>Plays a state from its start, also when it is the current one.</summary>
    public void Play(string state) => State = state;

    /// <summary>Like <see cref="Play"/>, but leaves a state alone that is playing already.</summary>
    public void SetTrigger(string state)
    {
        if (State != state)
        {
            Play(state);
        }
    }

    public void ResetTrigger(string state)
    {
    }
}
