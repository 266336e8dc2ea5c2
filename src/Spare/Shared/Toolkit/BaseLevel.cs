/*
 * Keeps a level and its experience in step: experience that reaches the requirement pays for a
 * step up, and a debt below zero is met by a step down. The public calls that can move the level
 * run through Watch, which compares it before and after. ExpRequired belongs to the current Level
 * and is renewed with each step, so change the level by SetLevel rather than by the property.
 */
namespace AshBastion.Game.Toolkit;

/// <summary>A level with experience that carries over. The curve comes from whoever has the level.</summary>
public abstract class BaseLevel : Component
{
    public int Level { get; set; }
    public int LevelMin { get; set; }
    public int LevelMax { get; set; } = 100;
    public int ExpCurrent { get; set; }
    public int ExpRequired { get; set; }

    public event Action<int>? OnEntityExpGain;

    /// <summary>The new level and the one before. Up and down come with every single step, the change once at the end.</summary>
    public event Action<int, int>? OnEntityLevelChange, OnEntityLevelUp, OnEntityLevelDown;

    public abstract int GetExpRequiredForLevel(int level);

    public override void OnCreated() => ExpRequired = GetExpRequiredForLevel(Level);

    public void ModifyExp(int amount) => SetCurrentExp(ExpCurrent + amount);

    public void SetCurrentExp(int value)
    {
        int gained = value - ExpCurrent;
        ExpCurrent = value;
        // The gain is negative when experience is lost. Listeners run before the level is
        // adjusted, so ExpCurrent may still lie outside the range of the level.
        OnEntityExpGain?.Invoke(gained);
        CheckCurrentExp();
    }

    /// <summary>Brings the level into line with the experience.</summary>
    public void CheckCurrentExp() => Watch(CarryOver);

    public void IncreaseCurrentLevel() => Watch(StepUp);

    public void DecreaseCurrentLevel() => Watch(StepDown);

    public void SetLevel(int targetLevel, bool clearExp = true) => Watch(() =>
    {
        Level = targetLevel;
        ExpRequired = GetExpRequiredForLevel(targetLevel);
        if (clearExp)
        {
            SetCurrentExp(0);
        }
        else
        {
            CarryOver();
        }
    });

    void Watch(Action change)
    {
        int before = Level;
        change();
        if (Level != before)
        {
            OnEntityLevelChange?.Invoke(Level, before);
        }
    }

    /// <summary>
    /// With 100 required at level 1 and 150 at level 2, 270 at level 1 becomes 170 at level 2 and
    /// then 20 at level 3. Down the other way, -30 at level 2 becomes 70 at level 1.
    /// </summary>
    void CarryOver()
    {
        while (true)
        {
            if (ExpCurrent >= ExpRequired)
            {
                if (Level >= LevelMax)
                {
                    Level = LevelMax;
                    ExpCurrent = ExpRequired = GetExpRequiredForLevel(LevelMax);
                    return;
                }
                ExpCurrent -= ExpRequired;
                StepUp();
            }
            else if (ExpCurrent < 0)
            {
                // Added before StepDown, which lowers Level. At LevelMin nothing is added, and
                // StepDown sets the experience to 0, which ends the debt.
                ExpCurrent += Level > LevelMin ? GetExpRequiredForLevel(Level - 1) : 0;
                StepDown();
            }
            else
            {
                return;
            }
        }
    }

    void StepUp()
    {
        int before = Level++;
        // CarryOver steps up only below LevelMax, so this limit serves IncreaseCurrentLevel: at
        // the top the level stays and the experience is filled up.
        if (Level > LevelMax)
        {
            Level = LevelMax;
            ExpCurrent = GetExpRequiredForLevel(LevelMax);
        }
        ExpRequired = GetExpRequiredForLevel(Level);
        OnEntityLevelUp?.Invoke(Level, before);
    }

    void StepDown()
    {
        int before = Level--;
        if (Level < LevelMin)
        {
            (Level, ExpCurrent) = (LevelMin, 0);
        }
        ExpRequired = GetExpRequiredForLevel(Level);
        OnEntityLevelDown?.Invoke(Level, before);
    }
}
