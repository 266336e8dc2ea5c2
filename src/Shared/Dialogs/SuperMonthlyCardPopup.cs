namespace AshBastion.Game;

/// <summary>Offers the super monthly card.</summary>
public sealed partial class SuperMonthlyCardPopup : Panel;
