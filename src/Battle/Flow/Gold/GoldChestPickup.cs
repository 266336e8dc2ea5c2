using System.Collections;

namespace AshBastion.Game;

/// <summary>Stands at the start of a battle; whoever walks up to it rolls for gold. In a daily challenge it is enough that he can reach it.</summary>
public sealed class GoldChestPickup : Component
{
    const float FlyTime = 0.4f; // seconds

    /// <summary>Small enough that he has to take a step towards it.</summary>
    const float RadiusInReach = 0.7f;

    Routine? pickup;

    static bool IsDaily => GameDataManager.Instance.OrNone()?.playMode == PlayMode.DailyChallenge;

    public override void OnActivated()
    {
        if (IsDaily)
        {
            Object.Tag = Tags.Pickup;
            Get<Collider>()!.Radius = RadiusInReach;
        }
    }

    public override void OnContact(Collider other)
    {
        if (pickup is null && Object.ActiveInHierarchy && other.Tag == (IsDaily ? Tags.PickupRange : Tags.Player))
        {
            pickup = StartRoutine(Pickup(other.Object));
        }
    }

    public IEnumerator Pickup(SceneObject pickupper)
    {
        var game = GameController.instance.OrNone();
        if (game is null || game.endGame)
        {
            yield break;
        }
        Object.Children[0].SetActive(false);
        Object.SetParent(pickupper.Parent);
        yield return Wait.For(Tweens.MoveLocal(Object, Vector3.Zero, FlyTime).SetEase(Ease.InBack));
        Object.SetActive(false);
        pickup = null;
        game.goldRollUI.Open();
    }

    public const string Template = "GoldChest";

    public static void AddTemplate() => Templates.Add(Template, o =>
    {
        o.Add(new Collider { Radius = 1.2f });
        var body = new SceneObject("Chest", o);
        body.Add(new SpriteRenderer("pickups/gold_chest_closed", DrawLayer.Figure + 1));
        PickupTemplates.Light(body, 5.5f);
        o.Add(new GoldChestPickup());
    });
}
