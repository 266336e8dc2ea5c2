namespace AshBastion.Game;

/// <summary>Into a main stage without a loading picture, once the music has gone.</summary>
public sealed class WaitToLoadIntoBattleState : TitleScreenState
{
    const float Fade = 1;       // seconds

    public override void Enter()
    {
        base.Enter();
        AudioManager.Instance.FadeOutMusic(Fade);
        this.StartDelayMethod(Fade, static () => Scenes.LoadAsync(SceneNames.Floors));
    }
}

/// <summary>Ways between the lobby's states to which no button is bound.</summary>
public static class LobbyStateExtras
{
    const int TestAttack = 40, TestHp = 200, ToughHp = 50000;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public static void OnClickBack(this LoadoutSelectState _) => Lobby.ChangeState<TitleMainMenuState>();

    public static void Save(this LoadoutSelectState _) => SaveSystem.Save();

    public static void OnClickBack(this ModeSelectState _) => Lobby.ChangeState<LoadoutSelectState>();

    /// <summary>A battle for testers, without energy or server. The character's new values count from the next time that the stats are built.</summary>
    public static void OnClickPlayMode1(this ModeSelectState _)
    {
        var character = GameDataManager.character!.baseStats;
        (character.attack, character.hp) = (TestAttack, TestHp);
        Lobby.ChangeState<LoadingState>();
    }

    /// <summary>A battle for testers, in which he can hardly die.</summary>
    public static void OnClickPlayMode2(this ModeSelectState _)
    {
        Loadout.stats[StatType.MaxHP].UpdateBaseValue(ToughHp);
        Lobby.ChangeState<LoadingState>();
    }
}
