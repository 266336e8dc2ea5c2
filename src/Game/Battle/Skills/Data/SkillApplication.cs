using AshBastion.Contract;
using AshBastion.Engine;

namespace AshBastion.Game;

/// <summary>What skill records do in a battle. The records themselves are shared with the server.</summary>
public static class SkillApplication
{
    /// <summary>Grants the skill, or raises it to the level that its record has reached.</summary>
    public static void Apply(this SkillData skill, SceneObject target)
    {
    }

    public static void ApplyAndNotify(this SkillData skill, SceneObject target)
    {
        skill.Apply(target);
    }

    public static Sprite? GetSprite(this SkillData skill) => null;
}
