using System.Collections;

namespace AshBastion.Game;

/// <summary>Marks a place for a second before an enemy appears on it.</summary>
public sealed class VFXSummonSetup : Component
{
    public SceneObject vfxSummon = null!, vfxWarning = null!;

    public override void OnActivated() => StartRoutine(Show());

    IEnumerator Show()
    {
        vfxSummon.SetActive(false);
        vfxWarning.SetActive(true);
        yield return Wait.Seconds(1);
        vfxSummon.SetActive(true);
        vfxWarning.SetActive(false);
    }
}
