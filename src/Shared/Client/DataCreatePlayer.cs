using System.Text.Json.Serialization;

namespace AshBastion.Game;

public sealed class TimeInGame
{
    public int Day, Month, Year, Minutes, Hours, Second;
}

/// <summary>The record of a player that was made on this device.</summary>
public sealed class DataCreatePlayer
{
    public string userId = "";
    public long createdTimestamp;
    public TimeInGame lastTimeLogin = new();
    public int interstitialAds;
    public int numberAds;
    public int fakeWorldComplete = 1;
    public int fakeStageComplete = 1;
    public int testSegment = -1;
    public GraphicQuality graphicQuality = UtilityGame.GetDefaultGraphicQuality();
    public bool isJoineddrx;
    public string email = "";
    public bool isLogOut = true;
    public bool isPlayAsGuess;
    public Inventory inventoryNew = new();

    [JsonIgnore] public Inventory Inventory { get => inventoryNew; set => inventoryNew = value; }
    [JsonIgnore] public long CreatedTimestamp { get => createdTimestamp; set => createdTimestamp = value; }
    [JsonIgnore] public int NumberAds { get => numberAds; set => numberAds = value; }
    [JsonIgnore] public int InterstititialAdsCount { get => interstitialAds; set => interstitialAds = value; }
    [JsonIgnore] public GraphicQuality GraphicQuality { get => graphicQuality; set => graphicQuality = value; }
}
