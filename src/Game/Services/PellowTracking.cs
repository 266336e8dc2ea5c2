namespace AshBastion.Game;

/// <summary>Reports what players do to the publisher's event service: in batches, signed, and again until they arrive.</summary>
public sealed partial class PellowTracking : Component
{
    public static PellowTracking? Instance { get; private set; }

    public string platform = "", OS_VERSION = "";

    // Where the player is, as far as his address tells.
    public string nameCountry = "", nameCity = "", namestate = "", ipAddress = "";

    // How he came to the game.
    public string trackName = "", netWork = "", campaign = "", adgroup = "", creative = "";

    /// <summary>Marks everything from an offer or a shop's opening to the purchase.</summary>
    public string context_id_purchase_flow = "";

    /// <summary>The store's id of the purchase that is being granted.</summary>
    public string transaction_id_purchase_flow = "";

    /// <summary>The running battle, as the server named it.</summary>
    public string game_session_id = "";

    public string contextIDPN = "";
    public bool isInited;
}
