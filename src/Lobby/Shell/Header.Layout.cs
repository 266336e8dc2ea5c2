namespace AshBastion.Game;

public sealed partial class Header
{
    /// <summary>A counter has a "+" where something sells what it counts.</summary>
    public static Header Build(EngineObject parent, TitleScreenController lobby, Panel? energyPanel)
    {
        // In a wide window the gunner stands in one corner, the counters in the other.
        var bar = Canvas.IsWide ? parent.Group(Canvas.WideWidth / 2, 75, Canvas.WideWidth, 150, "Header").Wide(Canvas.WideWidth / 2, 75, keeps: Edge.Top)
            : parent.Group(Canvas.Width / 2, 75, Canvas.Width, 150, "Header");
        var gunner = bar.Group(540, 75, 1080, 150, "Gunner").Wide(580, 59);
        var counters = bar.Group(540, 75, 1080, 150, "Counters").Wide(1954, 53);
        var header = new Header { energyPanel = energyPanel };
        bar.Object.SetActive(false);

        header.shade = gunner.Plate(540, 68, 1080, 148, 0x1c1228, Canvas.IsWide ? 0 : 0.72f).Hidden().Object;
        header.settingBtn = gunner.Area(84, 82, 140, 140);
        var window = header.settingBtn.Plate(70, 67, 92, 90, 0x3f4f8f);
        window.Object.Add<Mask>();
        window.Puppet("figures/player", 46, 70, 150, 150);
        header.settingBtn.Image("ui/common/avatar-frame", 70, 70, 140, 140);
        header.fillLevel = gunner.Bar("xp", 250, 108, 190, 40);
        var hex = gunner.Image("ui/common/level-hex-blue", 140, 108, 58, 62);
        header.levelUser = hex.Title("1", 29, 31, 46, 26);
        header.nameUser = gunner.Title("", 262, 62, 190, 28).Left();
        header.seqIdText = gunner.Caption("", 262, 34, 190, 24).Left().Colour(Kit.QuietText);

        bool shop = lobby.shopPanel.Alive();
        (header.energyText, header.iconEnergy, header.addEnergyBtn, header.uiEnergy) = Counter("Currency/6", 475, energyPanel.Alive() ? header.OfferEnergy : null);
        (header.gemTxt, header.iconGem, header.addGemBtn, _) = Counter("Currency/1", 719, shop ? header.ShowShopGem : null);
        (header.goldTxt, header.iconGold, header.addGoldBtn, _) = Counter("Currency/0", 959, shop ? header.ShowShopGold : null);
        (header.dnaText, _, _, header.uiDna) = Counter("Currency/10", 475, null);
        header.uiDna.SetActive(false);
        header.timeRestoreText = header.uiEnergy.Caption("", 113, 84, 160, 27).Colour(0xa9f5e0);

        if (DeveloperMode.IsOn)
        {
            bar.Area(262, 62, 190, 60, header.ShowProfilePanel);
        }

        bar.Object.Add(header);
        bar.Object.SetActive(true);
        return header;

        (Label Text, SceneObject Icon, Button? Plus, SceneObject Whole) Counter(string icon, float x, Action? onPlus)
        {
            var place = counters.Group(x, 76, 226, 68, "Counter");
            var text = place.Pill(icon, "0", 113, 34, 226, onPlus);
            return (text, text.Object.Parent!.Children[0], place.GetInChildren<Button>(includeInactive: true), place.Object);
        }
    }
}
