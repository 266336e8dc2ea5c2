/*
 * Holds which choices are locked or open and shows it on screen. The managers load saved data into
 * their choices by index and build fresh data from the current state, so the order of their arrays
 * ties a save to its choices. A single choice changes tint, padlock and selectability in Lock and
 * Unlock, and can be bought with points from PointsTracker. The row of victory marks is matched by
 * index too.
 */
namespace AshBastion.Game;

/// <summary>A choice behind a padlock that points open.</summary>
public sealed class Unlockable : Component
{
    public int unlockCost;
    public Selectable targetSelectable;
    public Image targetSprite;
    public Image lockSprite;
    public Color lockMaterial = Colors.Rgb(0x35304a);       // tint of a locked picture
    public Button unlockButton;
    public Label unlockCostLabel;
    public Toggle toggle;

    /// <summary>
    /// Tint of the picture at creation. Unlock puts it back, so OnCreated has to run before the
    /// first Lock.
    /// </summary>
    Color _originalMaterial;
    bool _isLocked;

    public bool IsLocked => _isLocked;

    public override void OnCreated()
    {
        _originalMaterial = targetSprite.Color;
        unlockCostLabel.Text = Texts.Say($"Unlock<br>{unlockCost}");
    }

    public void Lock()
    {
        targetSelectable.Interactable = false;
        targetSprite.Color = lockMaterial;
        lockSprite.Show();
        _isLocked = true;
    }

    public void Unlock()
    {
        // Has to come before _isLocked is cleared, because HideUnlockButton does nothing for an
        // open choice.
        HideUnlockButton();
        targetSelectable.Interactable = true;
        targetSprite.Color = _originalMaterial;
        lockSprite.Hide();
        _isLocked = false;
    }

    /// <summary>The button that calls this can only be pressed with enough points.</summary>
    public void UnlockWithPoints()
    {
        PointsTracker.pts -= unlockCost;
        toggle.IsOn = true;
        Unlock();
    }

    public void ShowUnlockButton()
    {
        if (!_isLocked)
        {
            return;
        }

        unlockButton.Show();
        // Exactly the cost is enough. The test is made only here, so a change of points shows
        // after the next call.
        unlockButton.Interactable = PointsTracker.pts >= unlockCost;
    }

    public void HideUnlockButton()
    {
        if (_isLocked)
        {
            unlockButton.Hide();
        }
    }
}

public sealed class UnlockablesManager : Component
{
    public Unlockable[] unlockables = [];

    public UnlockData unlockData => new() { unlocks = [.. unlockables.Select(choice => !choice.IsLocked)] };

    public void LoadData(UnlockData? data)
    {
        data ??= new UnlockData(unlockables.Length);
        data.unlocks ??= [];
        // Fits the save to the present choices: a missing entry becomes false and so locked, a
        // surplus one is cut. With three choices, a save of just true turns into true, false,
        // false. If the length differs, the caller's object receives the new array.
        Array.Resize(ref data.unlocks, unlockables.Length);
        for (int i = 0; i < unlockables.Length; i++)
        {
            if (data.unlocks[i])
            {
                unlockables[i].Unlock();
            }
            else
            {
                unlockables[i].Lock();
            }
        }
    }
}

/// <summary>A choice that is unlocked level by level.</summary>
public abstract class TieredUnlockable : Component
{
    public virtual int level { get; set; }
}

public sealed class TieredUnlockManager : Component
{
    public TieredUnlockable[] unlockables = [];

    public TieredUnlockData unlockData => new() { unlocks = [.. unlockables.Select(choice => choice.level)] };

    public void LoadData(TieredUnlockData? data)
    {
        data ??= new TieredUnlockData(unlockables.Length);
        data.unlocks ??= [];
        // Levels missing from a shorter save become 0.
        Array.Resize(ref data.unlocks, unlockables.Length);
        for (int i = 0; i < unlockables.Length; i++)
        {
            unlockables[i].level = data.unlocks[i];
        }
    }
}

/// <summary>A row of marks: the highest difficulty won with each choice.</summary>
public sealed class VictoryAchievedUI : Component
{
    public SceneObject[] uiObjs = [];
    public Color normalTextColor = Color.White;
    public Color maxVictoryTextColor = Colors.Rgb(0xffd040);
    public int maxVictoryPossible;

    Label?[]? achievedUIs;

    public int[] victories { get; private set; } = [];

    public override void OnStarted() => FindLabels();

    /// <param name="victoryAchieved">-1, and what is missing at the end, shows no mark.</param>
    public void SetProperties(int[]? victoryAchieved)
    {
        // Padded to at least one entry per mark: three marks and a single 2 give 2, -1, -1.
        // Entries beyond the marks stay in victories but are not drawn.
        victories = [.. victoryAchieved ?? [], .. Enumerable.Repeat(-1, Math.Max(0, uiObjs.Length - (victoryAchieved?.Length ?? 0)))];
        Label?[] labels = FindLabels();
        for (int i = 0; i < uiObjs.Length; i++)
        {
            uiObjs[i].SetActive(victories[i] != -1);
            if (labels[i] is not { } label)
            {
                continue;
            }

            label.Text = victories[i].ToString();
            label.Color = victories[i] == maxVictoryPossible ? maxVictoryTextColor : normalTextColor;
        }
    }

    /// <summary>
    /// Looked up once and kept, so it works whether OnStarted or SetProperties comes first. Hidden
    /// marks are searched too, and a mark without a label holds null.
    /// </summary>
    Label?[] FindLabels() => achievedUIs ??= [.. uiObjs.Select(mark => mark.GetInChildren<Label>(includeInactive: true))];
}
