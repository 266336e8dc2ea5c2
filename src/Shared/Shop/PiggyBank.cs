using System.Globalization;

namespace AshBastion.Game;

/// <summary>What lobby and battle both know of the piggy bank.</summary>
public static class PiggyBank
{
    public const string UNLOCK_ALL_PIGGY_BANK = "UNLOCK_ALL_PIGGY_BANK";
    public const int Last = 30001504;

    /// <summary>All of them are broken.</summary>
    public static bool IsOver
    {
        get => Preferences.GetInt(UNLOCK_ALL_PIGGY_BANK) == 1;
        set => Preferences.SetInt(UNLOCK_ALL_PIGGY_BANK, value ? 1 : 0);
    }

    public static bool IsFull(PiggyBankUserData bank) => bank.CurrentGem >= bank.MaxGem && bank.CurrentProgress >= 100;

    /// <summary>The last one waits only once. Who let it go gets no other.</summary>
    public static bool HasGone(PiggyBankUserData bank) => bank.PackId == Last && IsFull(bank) && bank.ExpiryDate <= ServerTime.Now;
}

/// <summary>How full the piggy bank is.</summary>
public sealed class PiggyBankPopupContent : Component
{
    const float Follow = 0.2f;

    public Image fillProgress = null!;
    public Label minGemValueTxt = null!, maxGemValueTxt = null!, currentGemValueTxt = null!;
    public Label? description;

    /// <summary>Rides on the end of the bar.</summary>
    public SceneObject followFillObject = null!;

    float length;

    public static PiggyBankPopupContent Make(EngineObject parent, float x, float y, float width)
    {
        var place = parent.Group(x, y, width, 130, "Savings");
        var content = new PiggyBankPopupContent { length = width - 20, fillProgress = place.Bar("xp", width / 2, 60, width, 62) };
        content.minGemValueTxt = place.Caption("", 60, 112, 120, 28).Colour(Kit.QuietText);
        content.maxGemValueTxt = place.Caption("", width - 60, 112, 120, 28).Colour(Kit.QuietText);
        content.followFillObject = place.Image("Currency/1", 10, 56, 84, 84).Object;
        content.currentGemValueTxt = place.Title("", width / 2, 58, width - 120, 38);
        return place.Object.Add(content);
    }

    public void SetUp(PiggyBankUserData data, bool animation)
    {
        float share = Math.Clamp(data.CurrentProgress / 100, 0, 1);
        minGemValueTxt.Text = data.MinGem.ToString(CultureInfo.InvariantCulture);
        maxGemValueTxt.Text = data.MaxGem.ToString(CultureInfo.InvariantCulture);
        bool isFull = data.CurrentProgress >= 100;
        currentGemValueTxt.Text = isFull ? Texts.Say("Complete") : data.CurrentGem.ToString(CultureInfo.InvariantCulture);
        currentGemValueTxt.Colour(isFull ? 0x00ff00 : 0xffffff);
        if (description is not null)
        {
            description.Text = Texts.Say(data.Description);
        }
        Tweens.Value(Object, animation ? fillProgress.FillAmount : share, share, animation ? Follow : 0, at =>
        {
            fillProgress.FillAmount = at;
            followFillObject.LocalPosition = followFillObject.LocalPosition with { X = (at - 0.5f) * length };
        }).SetUnscaled();
    }
}
