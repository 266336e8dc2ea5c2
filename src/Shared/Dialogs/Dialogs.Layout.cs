namespace AshBastion.Game;

public sealed partial class LoadingPanel : ILayout
{
    void ILayout.Build()
    {
        this.Cover(alpha: 0);       // most answers come so soon that a darker screen would only flicker
        var wait = this.Layer("Wait");
        wait.Cover(alpha: 0.4f);
        var spinner = wait.Group(Canvas.Width / 2, Canvas.Height / 2, 200, 200, "Spinner");
        spinner.Image("ui/common/spinner", 100, 100, 180, 180).Object.Add(new Spinning { spin = new Vector3(0, 0, -300) });
        networkLoading = wait.Hidden().Object;
    }
}

public sealed partial class NetworkErrorPanel : ILayout
{
    void ILayout.Build()
    {
        var box = this.Popup("", 880, 620, out var corner);
        corner.Hidden();        // how it is left depends on what went wrong
        titleTxt = box.Ribbon("", 440, 26, 760);
        picture = box.Image("ui/common/no-internet", 440, 190, 170, 170);
        picture.KeepsProportions = true;
        errorCodeTxt = box.Paragraph("", 440, 350, 740, 140, 38);
        closeBtn = box.Button(ButtonKind.Blue, Texts.Of("btn_close"), 440, 500, 340, 120).Hidden();
        retryBtn = box.Button(ButtonKind.Green, Texts.Of("btn_retry"), 440, 500, 340, 120).Hidden();

        var upgrade = box.Frame(440, 310, 880, 620);
        upgrade.Ribbon(Texts.Of("dialog_update_button"), 440, 26, 760);
        upgrade.Image("title/app-icon", 440, 200, 180, 180).KeepsProportions = true;
        upgrade.Paragraph(Texts.Of("dialog_update_text"), 440, 355, 740, 120, 38);
        goBtn = upgrade.Button(ButtonKind.Gold, Texts.Of("dialog_update_button"), 440, 500, 340, 120);
        upgradePanel = upgrade.Hidden().Object;
    }
}

public sealed partial class NoInternetPopup : ILayout
{
    void ILayout.Build()
    {
        opens = SoundName.Popup_Show;
        var box = this.Popup(Texts.Of("dialog_offline_title"), 880, 620, out var corner);
        corner.Hidden();        // there is nothing to go back to
        box.Image("ui/common/no-internet", 440, 190, 170, 170).KeepsProportions = true;
        box.Paragraph(Texts.Of("dialog_offline_text"), 440, 350, 740, 140, 38);
        retryButton = box.Button(ButtonKind.Green, Texts.Of("btn_retry"), 440, 500, 340, 120);
    }
}
