namespace AshBastion.Game;

public static partial class SkillTemplates
{
    /// <summary>What a Guard Shield stops in flight.</summary>
    static readonly List<string> EnemyShots = [.. EnemyTemplates.ShotTags];

    static void AddChest() => Templates.Add("SkillChest", o =>
    {
        o.Tag = Tags.Pickup;
        o.Layer = Layers.Pickup;
        o.Add(new Collider { Radius = 0.5f });
        // Neither a crowd nor a prop hides it.
        var ground = Looks.Picture(o, "pickups/skill_chest_closed", DrawLayer.Figure + 1);
        PickupTemplates.Light(ground, 5.5f);
        ground.Add(new ScaleBounce { scaleTo = new Vector3(1.08f), bouncePerSecond = 1.5f });
        var indicator = new SceneObject("Arrow", o, active: false);
        var pointer = Looks.Part(indicator, "ui/battle/pointer-chest", "tip", DrawLayer.Text);
        var bubble = Looks.Part(indicator, "ui/battle/pointer-chest", "base", DrawLayer.Text + 1);
        o.Add(new SkillChest { typePickUp = CrateType.ChestSkill, ground = ground, indicator = indicator, bubble = bubble, pointer = pointer });
    });
}
