/*
 * Pairs a numeric id with a rarity, as plain data without behaviour.
 */
namespace AshBastion.Game;

public sealed class SkillWeaponData
{
    public int id;
    public Rarity rarity;
}
