namespace AshBastion.Game;

/// <summary>Stages from a script that comes with the game, for whoever wants to play without the server's.</summary>
public sealed class LoadDataAsh : Component
{
    static LoadDataAsh? instance;

    static LoadDataAsh() => World.WasReset += () => instance = null;

    public static LoadDataAsh? Instance => instance.OrNone();

    /// <summary>None without the script.</summary>
    public Stages? stages;

    public override void OnCreated()
    {
        if (Instance is null)
        {
            instance = this;
        }
        Object.KeepAcrossScenes();
        stages = Json.TryRead<Stages>(Resources.Load<string>("JsonDemo/stages"));
    }
}
