/*
 * Lets the player spend points on runes and choose which of them are on. Holding a rune's button
 * fills a timer; when it is full, the points are paid and the level is written into the rune's
 * data. That change travels by events from the rune to its row and from the row to the tree, which
 * adds up the levels again and locks or opens the rows. Selections leave and enter the tree as one
 * index for each row, and the point label follows the tracker's own event.
 */
namespace AshBastion.Game;

/// <summary>The points that the battles have earned.</summary>
public sealed class PointsUI : Component
{
    public Label ptsText = null!;

    public override void OnStarted()
    {
        // The event tells of changes alone, so the present value is drawn first.
        Draw(PointsTracker.pts);
        PointsTracker.PointsChangedEvent += Draw;
    }

    /// <summary>
    /// The tracker's event is static and would otherwise keep calling a label that is gone.
    /// </summary>
    public override void OnDestroyed() => PointsTracker.PointsChangedEvent -= Draw;

    void Draw(int points) => ptsText.Text = points.ToString();
}

public sealed class RuneIcon : DataUIBinding<RuneData>
{
    public Image iconImage = null!;
    public Label levelText = null!;

    public override void Refresh()
    {
        iconImage.Sprite = data?.icon;
        levelText.Text = data?.level.ToString() ?? "";
    }
}

public sealed class RuneDescription : DataUIBinding<RuneData>
{
    public Image iconImage = null!;
    public Label costText = null!, nameText = null!, descriptionText = null!;

    public override void Refresh()
    {
        // Without a rune the last description stays in place, whereas the icon above empties
        // itself.
        if (data is not null)
        {
            iconImage.Sprite = data.icon;
            costText.Text = data.costPerLevel.ToString();
            nameText.Text = SpareTexts.Of(data.nameStringID);
            descriptionText.Text = SpareTexts.Of(data.descriptionStringID);
        }
    }
}

/// <summary>Describes the rune on which the player is, with whatever device.</summary>
public sealed class RuneDescriptionSetOnSelect : Component, IFocusEvents, IPointerEnter
{
    public RuneIcon runeIcon = null!;
    public RuneDescription runeDescription = null!;

    public void OnSelect() => runeDescription.data = runeIcon.data;

    public void OnDeselect() { }

    public void OnPointerEnter(PointerEvent e) => OnSelect();
}

/// <summary>A rune that gains a level while its button is held long enough. Only one that has a level can be switched on.</summary>
public sealed class RuneUnlocker : TieredUnlockable, IFocusEvents, IPointerEnter, IPointerExit
{
    static readonly InputAction submit = Actions.Get("Submit");

    public RuneIcon rune = null!;
    public Toggle toggle = null!;
    public Button button = null!;
    public Image levelupSlider = null!;
    public ParticleEmitter? levelupParticles;
    public int maxLevel = 5;
    public float holdToUnlockTime = 0.6f;

    public EventList onLevel { get; } = new();

    bool _isSelected, _isPointerOn, isPressed, isSpent;
    float timer;

    /// <summary>
    /// The level lives in the rune's data, which must be set before this is read or written.
    /// Writing it also redraws the icon and tells the row, so a change made directly in the data
    /// would leave the locks of the tree as they were.
    /// </summary>
    public override int level
    {
        get => rune.data!.level;
        set
        {
            rune.data!.level = value;
            toggle.Interactable = value > 0;
            rune.Refresh();
            onLevel.Invoke();
        }
    }

    bool MayLevelUp => level < maxLevel && rune.data!.costPerLevel < PointsTracker.pts;

    public override void OnStarted() => toggle.Interactable = level > 0;

    public void OnSelect() => _isSelected = true;

    public void OnDeselect() => _isSelected = false;

    public void OnPointerEnter(PointerEvent e) => _isPointerOn = true;

    public void OnPointerExit(PointerEvent e) => _isPointerOn = false;

    public override void FrameTick()
    {
        bool wasPressed = isPressed;
        // A press has to begin on this rune, under the pointer or with the focus.
        bool begins = _isPointerOn && Input.WasPressed || _isSelected && submit.WasPressed;
        // Once begun, it lasts while either input is held, even if the pointer slides off. A
        // locked row makes the button not interactable, which ends the press and empties the timer
        // in the next step.
        isPressed = button.IsInteractable && (wasPressed || begins) && (Input.IsHeld || submit.IsHeld);
        if (!isPressed)
        {
            (timer, isSpent) = (0, false);
        }
        else if (!wasPressed && level > 0)
        {
            // A rune that already has a level is switched on in the first frame of the press,
            // without waiting for the hold.
            toggle.IsOn = true;
        }
        // After a level is gained the press is spent: holding on neither fills the slider nor pays
        // again until release.
        if (isPressed && !isSpent && MayLevelUp)
        {
            timer += Time.Delta;
            if (timer >= holdToUnlockTime)
            {
                LevelUp();
            }
        }
        levelupSlider.FillAmount = timer / holdToUnlockTime;
    }

    public override void OnDeactivated() => (_isSelected, _isPointerOn, isPressed, timer) = (false, false, false, 0);

    /// <summary>One level for each press.</summary>
    void LevelUp()
    {
        (timer, isSpent) = (0, true);
        PointsTracker.pts -= rune.data!.costPerLevel;
        // Goes through the setter, so the toggle becomes interactable and the tree counts the new
        // level before the rune is switched on.
        level++;
        toggle.IsOn = true;
        levelupParticles?.Play();
    }
}

/// <summary>Runes of which one is on. The row opens with the levels of the whole tree.</summary>
public sealed class RuneRowUI : Component
{
    public int levelRequirement;
    public RuneUnlocker[] runes = [];

    public EventList onLevelChanged { get; } = new();

    /// <summary>-1 = none.</summary>
    public int toggleIndex
    {
        get => Array.FindIndex(runes, r => r.toggle.IsOn);
        set
        {
            for (int i = 0; i < runes.Length; i++)
            {
                // With -1 each rune is switched off. With an index that one alone is switched on,
                // and the others are not touched here.
                if (value == -1 || i == value)
                {
                    runes[i].toggle.IsOn = i == value;
                }
            }
        }
    }

    public RuneData? toggledRune => toggleIndex is >= 0 and var index ? runes[index].rune.data : null;

    public int totalLevel => runes.Sum(r => r.level);

    public override void OnStarted()
    {
        foreach (var rune in runes)
        {
            // Passes a rune's change on as the row's own, so the tree listens to rows and need not
            // know the runes.
            rune.onLevel.Add(onLevelChanged.Invoke);
        }
    }

    public void Lock() => SetInteractable(false);

    public void UnLock() => SetInteractable(true);

    /// <summary>
    /// Locks the buttons and not the toggles, so a rune that was on stays on in a locked row.
    /// </summary>
    void SetInteractable(bool value) => Array.ForEach(runes, r => r.button.Interactable = value);
}

public sealed class RuneTreeUI : Component
{
    public RuneRowUI[] rows = [];

    public override void OnStarted()
    {
        foreach (var row in rows)
        {
            row.onLevelChanged.Add(Refresh);
        }
        // Sets the locks once at the start, before any level has changed.
        Refresh();
    }

    public void Refresh()
    {
        int levels = rows.Sum(r => r.totalLevel);
        foreach (var row in rows)
        {
            // Reaching the requirement is enough: with 5 required, rows holding 3 and 2 levels
            // open it, as 5 > 5 is false.
            if (row.levelRequirement > levels)
            {
                row.Lock();
            }
            else
            {
                row.UnLock();
            }
        }
    }

    /// <summary>
    /// In the order of the rows, with -1 for a row without a choice; the setter below takes the
    /// same form.
    /// </summary>
    public int[] GetSelections() => [.. rows.Select(r => r.toggleIndex)];

    public void SetSelections(int[]? selections)
    {
        if (selections is not null)
        {
            // Lists of another length are accepted: surplus entries are ignored, and rows without
            // an entry keep their choice.
            for (int i = 0; i < Math.Min(rows.Length, selections.Length); i++)
            {
                rows[i].toggleIndex = selections[i];
            }
            Refresh();
        }
    }

    /// <summary>
    /// Rows without a choice yield null, which OfType drops, so the list can be shorter than the
    /// number of rows.
    /// </summary>
    public List<RuneData> GetActiveRunes() => [.. rows.Select(r => r.toggledRune).OfType<RuneData>()];
}
