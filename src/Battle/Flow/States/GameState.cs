namespace AshBastion.Game;

/// <summary>A stretch of the battle's flow, with short ways to what the controller holds.</summary>
public abstract class GameState : State
{
    public GameController owner = null!;

    protected SceneObject player => owner.player;
    protected Health playerHealth => owner.playerHealth;
    protected PlayerXP playerXP => owner.playerXP;
    protected PlayerGold playerGold => owner.playerGold;
    protected PauseController pauseController => owner.pauseController;
    protected SkillGenerator skillGenerator => owner.skillGenerator;
    protected Panel hud => owner.hud;
    protected PowerupMenu powerupMenu => owner.powerupMenu;
    protected EndScreenUIC endScreenUIC => owner.endScreenUIC;
    protected Panel pauseMenu => owner.pauseMenu;

    protected static AudioManager Sound => AudioManager.Instance;

    public override void OnCreated() => owner = GetInParents<GameController>()!;
}
