namespace AshBastion.Game;

/// <summary>The tree of talents that gold and DNA buy.</summary>
public sealed partial class TalentPanel : Panel
{
    /// <summary>What the tutorial points at: the first talent.</summary>
    public Button? demoBtn;

    public PopupTalent? popupTalent;

    /// <summary>Puts the dots on what can be bought; true when there is any.</summary>
    public bool UpdateNotification() => false;

    public bool CheckGoldAndDNA(int gold, int dna) => false;
}

/// <summary>One talent with its price.</summary>
public sealed partial class PopupTalent : Component
{
    public Button? upLevelBtn;
}
