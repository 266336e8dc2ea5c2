namespace AshBastion.Game;

/// <summary>A pool of fire on the ground, the player's or an enemy's.</summary>
public class MolotovBurn : Component
{
    public string hitTag = "Enemy";
    public float damage, interval;
    public float timeOpacity;
    public int IDForCalculateTotalDamage;
    public float radiusTrigger = 0.5f;
    public bool isEnemySkill, isBoss;
    public float offsetDistance;
    public bool checkGadgetSkill;

    public void SetValue(float dmg, float i, int idSkill) { }
    public void SetDamage(float dmg) => damage = dmg;
    public void ColorOpacity() { }
}
