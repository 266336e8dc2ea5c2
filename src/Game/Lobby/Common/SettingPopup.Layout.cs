/*
 * Lays out the settings popup: three rows with a toggle each, and below them quiet lines of text
 * for ids and the version. The local functions Row and Line draw into the same box and return the
 * control, which Build stores in a field.
 */
namespace AshBastion.Game;

public sealed partial class SettingPopup : ILayout
{
    void ILayout.Build()
    {
        var box = this.Popup("Settings", 860, 960, out closeButton);
        sound = Row("Sound", "Sound/UI_icon_sound_on", 220);
        music = Row("Music", "ui/common/music-on", 370);
        vibration = Row("Vibration", "ui/common/vibration-on", 520);
        gamepadDefaultSelectable = sound;
        seqIdText = Line(680);
        versionTxt = Line(736);
        variationTxt = Line(792);
        testSegmentIDTxt = Line(848);
        crmId = Line(848);

        Button Row(string name, string icon, float y)
        {
            // Positions inside a row count from the row, so only y differs between the three
            // calls.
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
