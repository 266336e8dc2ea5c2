namespace AshBastion.Game;

public sealed partial class SettingPopup : ILayout
{
    void ILayout.Build()
    {
        var box = this.Popup(Texts.Of("settings_title"), 860, DeveloperMode.IsOn ? 1210 : 1126, out closeButton);
        this.ClosesBeside();
        sound = Row(Texts.Of("settings_sound"), "Sound/UI_icon_sound_on", 220);
        music = Row(Texts.Of("settings_music"), "ui/common/music-on", 370);
        vibration = Row(Texts.Of("settings_vibration"), "ui/common/vibration-on", 520);
        fullScreen = Row(Texts.Of("option_fullscreen"), "ui/common/full-screen", 670);
        var row = box.Inset(430, 820, 740, 126);
        row.Image("ui/home/language", 80, 63, 84, 84).KeepsProportions = true;
        row.Title(Texts.Of("settings_language"), 300, 63, 300, 44).Left();
        language = row.Button(ButtonKind.Blue, Texts.Of("language_name"), 580, 63, 270, 96, textSize: 36);
        gamepadDefaultSelectable = sound;
        versionTxt = Line(950);
        seqIdText = Line(998);
        variationTxt = Line(1040);
        testSegmentIDTxt = Line(1082);
        crmId = Line(1124);

        Button Row(string name, string icon, float y)
        {
            var row = box.Inset(430, y, 740, 126);
            row.Image(icon, 80, 63, 84, 84).KeepsProportions = true;
            row.Title(name, 320, 63, 340, 44).Left();
            var button = row.Button("ui/common/toggle-on", 640, 58, 144, 80);
            button.Caption("ON", 72, 94, 120, 24).Colour(Kit.QuietText);
            return button;
        }

        Label Line(float y) => box.Text("", 430, y, 740, 30).Colour(Kit.QuietText);
    }
}
