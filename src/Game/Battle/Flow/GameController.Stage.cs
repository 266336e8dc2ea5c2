namespace AshBastion.Game;

/// <summary>What the stage, its spawners and its modifiers show or change.</summary>
public sealed partial class GameController
{
    /// <summary>Holds the <see cref="UIBar"/> of the bosses; takes the place of <see cref="XPbar"/>.</summary>
    public SceneObject? hpBoss;
    public SceneObject? XPbar;
    public Label? killedEnemyTxt;
    public StageProgress? stageProgress;
    public ClearFloorNotice? clearFloorNotice;
    public ChangeSceneFlash? changeSceneFlash;
    public EvernightPanel? evernightPanel;

    /// <summary>Lets the player choose a skill without a level-up.</summary>
    public void OpenExtraPick()
    {
    }

    /// <summary>Marks the places for skills that this run lacks, on the pause screen and in the level-up menu.</summary>
    public void ShowLockedSkills()
    {
    }
}
