namespace AshBastion.Game;

/// <summary>The gunner on his pedestal, with the gun that he wears.</summary>
public sealed class CharacterPreview : Component
{
    const float ShowTime = 0.35f, FirstShot = 0.45f;

    public FigureRenderer figure = null!;

    /// <summary>Shines in the colour of a weapon that is worth it.</summary>
    public Image glow = null!;

    /// <param name="weaponId">0 shows the gun that everybody has.</param>
    public void Show(int weaponId, Rarity? rarity)
    {
        figure.Gun = ArtLibrary.Find($"weapons/gun_{(weaponId == 0 ? Loadout.BareGun : weaponId)}") ?? ArtLibrary.Find($"weapons/gun_{Loadout.BareGun}");
        glow.Color = EquipmentLevelUpPopup.GetColorByRarity(rarity ?? Rarity.Normal).WithAlpha(rarity >= Rarity.Excellent ? 0.55f : 0);
        if (!Object.ActiveInHierarchy)
        {
            return;
        }
        Tweens.Cancel(Object);
        Object.LocalScale = new Vector3(0.9f, 1.1f, 1);
        Tweens.Scale(Object, 1, ShowTime).SetEase(Ease.OutBack).SetUnscaled();
        Tweens.Call(FirstShot, () => figure.Play("Shot"), Object).SetUnscaled();
    }

    public override void FrameTick() => glow.Object.LocalRotation += 12 * Time.UnscaledDelta;
}
