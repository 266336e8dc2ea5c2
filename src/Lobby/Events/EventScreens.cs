namespace AshBastion.Game;

// What the lobby asks of the menu's and the daily challenge's screens.

/// <summary>The daily challenge's part of the home screen.</summary>
public abstract class DailyChallengeControl : Component
{
    public abstract void Show();

    public abstract void Hide();

    public abstract void UpdateColorRequireEnergy(int currentEnergy);
}

public abstract class MenuPanel : Panel
{
    public abstract void CheckNotiInbox();

    public abstract void SetNotiByIndex(int index, bool shown);
}

public abstract class AnnouncementPanel : Panel
{
    public SceneObject? noti;

    /// <summary>Tells whether the event has not yet ended.</summary>
    public abstract bool SetUp(LiveOpsDataResponse data);
}

/// <summary>Chooses where a main stage begins.</summary>
public abstract class CheckPointSelectPanel : Panel
{
    public Button btn_start = null!;
    public Label text_Energy = null!;
}
