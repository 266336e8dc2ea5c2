namespace AshBastion.Game;

/// <summary>A battle was interrupted: go on with it, or give it up.</summary>
public sealed partial class LoadStageProgressPopup : Panel
{
    public Button continueBtn = null!, cancelBtn = null!;

    public override void OnStarted()
    {
        base.OnStarted();
        SaveSystem.Load();
        continueBtn.AddListener(OnContinue);
        cancelBtn.AddListener(GiveUp);
    }

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
    }

    public override void Hide()
    {
        if (!Object.ActiveInHierarchy)
        {
            return;
        }
        base.Hide();
        TitleScreenController.instance.OrNone()?.OnCheckTutorial();
    }

    public void OnContinue()
    {
        var data = GameDataManager.Instance!;
        // Without a skill it had not begun yet: there is nothing to load, and it begins as it would have.
        data.isLoadStageProgress = SaveSystem.data.skills.Count > 0;
        SelectedMap.HasGoldChest |= !data.isLoadStageProgress;
        data.playMode = SaveSystem.data.playerMode;
        SaveSystem.data.countContinue--;
        TitleScreenController.instance.OrNone()?.loadingScenePanel.OrNone()?.Show();
        Scenes.LoadAsync(SceneNames.For(data.playMode));
    }

    /// <summary>The cancel key asks the button, too.</summary>
    public void GiveUp()
    {
        SaveSystem.data.countContinue = 0;
        SaveSystem.data.countRevival = 1;
        SaveSystem.Save();
        Hide();
    }
}
