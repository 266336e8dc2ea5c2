namespace AshBastion.Game;

/// <summary>A cell that shows an owned skill with its level.</summary>
public sealed class PauseItem : Component
{
    public Image icon = null!;

    /// <summary>Holds a star a level; an evolution has a red one of its own.</summary>
    public SceneObject yellowStar = null!, redStar = null!;
    public Image[] yellowStars = [];

    int currentLevel;
    float starWidth, middle;

    public int Skill { get; private set; }

    public int CurrentLevel
    {
        get => currentLevel;
        set
        {
            currentLevel = value;
            for (int i = 0; i < yellowStars.Length; i++)
            {
                yellowStars[i].Object.SetActive(i < value);
                yellowStars[i].Element.Place(middle + (i - (value - 1) / 2f) * starWidth, yellowStars[i].Element.PlaceInParent.Y);
            }
        }
    }

    public void SetSkillData(SkillData data, bool isWeapon)
    {
        Skill = data.id;
        icon.Sprite = data.GetSprite();
        icon.Object.LocalScale = Vector3.One;
        yellowStar.SetActive(data is not EvoSkill);
        redStar.SetActive(data is EvoSkill);
        CurrentLevel = data.currentLevel;
        icon.Object.SetActive(true);
    }

    public void Clear()
    {
        Skill = 0;
        icon.Object.SetActive(false);
        yellowStar.SetActive(false);
        redStar.SetActive(false);
    }

    public static PauseItem Make(EngineObject parent, float x, float y, float size)
    {
        var cell = parent.Inset(x, y, size, size * 1.08f);
        float k = size / 108, width = 21 * k;
        var stars = cell.Group(54 * k, 101 * k, 108 * k, 26 * k, "Stars");
        return cell.Object.Add(new PauseItem
        {
            icon = cell.Image(null, 54 * k, 50 * k, 78 * k, 78 * k),
            yellowStar = stars.Object,
            yellowStars = [.. Enumerable.Range(0, 5).Select(i => stars.Image("BGStat/star", 0, 13 * k, 25 * k, 25 * k))],
            redStar = cell.Image("BGStat/star_red", 54 * k, 100 * k, 32 * k, 32 * k).Object,
            starWidth = width,
            middle = 54 * k,
        });
    }
}

/// <summary>The skills that the player owns: weapons in the first row, passives in the second.</summary>
public sealed class SkillRows : Component
{
    public List<PauseItem> activeItems = [], passiveItems = [];

    /// <summary>On the last cell of each row, where a run has one place less.</summary>
    public SceneObject _lockSkill = null!, _lockPassive = null!;

    /// <summary>Behind both rows; where they stand apart, each has its own.</summary>
    public Image[] frames = [];

    readonly List<Tween> highlights = [];

    public void ShowOwned()
    {
        highlights.ForEach(h => h.Cancel());
        highlights.Clear();
        int active = 0, passive = 0;
        foreach (var skill in RunFacts.Now.Skills)
        {
            if (skill is PassiveEffects && passive < passiveItems.Count)
            {
                passiveItems[passive++].SetSkillData(skill, false);
            }
            else if (skill is ActiveSkill or EvoSkill && active < activeItems.Count)
            {
                activeItems[active++].SetSkillData(skill, false);
            }
        }
        for (; active < activeItems.Count; active++)
        {
            activeItems[active].Clear();
        }
        for (; passive < passiveItems.Count; passive++)
        {
            passiveItems[passive].Clear();
        }
    }

    /// <summary>Makes an owned skill beckon; false where the player does not own it.</summary>
    public bool Highlight(int skill)
    {
        var cell = activeItems.Find(c => c.Skill == skill) ?? passiveItems.Find(c => c.Skill == skill);
        if (cell is null)
        {
            return false;
        }
        highlights.Add(Motions.Beckon(cell.icon.Object, 0.8f));
        return true;
    }

    public void ShowLocks()
    {
        _lockSkill.SetActive(true);
        _lockPassive.SetActive(true);
    }

    /// <summary>A frame of 960 x 330 with both rows.</summary>
    /// <param name="parts">In a wide window the skills stand left and the passives right of the screen's middle.</param>
    public static SkillRows Make(EngineObject parent, float x, float y, bool parts = false)
    {
        const float Apart = 1728;
        var frame = parent.Frame(x, y, 960, 330);
        var rows = new SkillRows { frames = [frame] };
        if (parts)
        {
            frame.Wide(416, 840, 520, 470);
            rows.frames = [frame, frame.Frame(480, 165, 520, 470).Wide(260 + Apart, 235).ForWide()];
        }
        rows._lockSkill = Row(Texts.Of("levelup_skills"), 94, rows.activeItems);
        rows._lockPassive = Row(Texts.Of("levelup_passives"), 228, rows.passiveItems);
        return frame.Object.Add(rows);

        SceneObject Row(string name, float at, List<PauseItem> cells)
        {
            float left = cells == rows.activeItems ? 0 : Apart;
            var caption = frame.Caption(name, 124, at, 160, 32).Colour(Kit.QuietText);
            var locked = frame.Image("ui/battle/skill-lock", 262 + 118 * 5, at, 104, 104);
            for (int i = 0; i < 6; i++)
            {
                var cell = PauseItem.Make(frame, 262 + 118 * i, at, 108);
                cells.Add(cell);
                if (parts)
                {
                    cell.Wide(left + 260 + 142 * (i % 3 - 1), 172 + 154 * (i / 3), scale: 130 / 108f);
                }
            }
            if (parts)
            {
                caption.Wide(left + 260, 62, 400);
                locked.Wide(left + 260 + 142, 326, scale: 130 / 108f);
            }
            locked.Object.MoveToLastSibling();
            return locked.Hidden().Object;
        }
    }
}
