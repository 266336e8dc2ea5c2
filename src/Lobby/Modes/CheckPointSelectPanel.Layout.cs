/*
 * Lays out the checkpoint pop-up as two groups in the same place, the main view with boss,
 * checkpoint bar and start button, and a sheet of saved skills, of which ShowSkills lets one be
 * seen at a time. PointAt moves the arrow along the bar whenever a checkpoint is selected.
 */
using System.Globalization;

namespace AshBastion.Game;

public sealed partial class CheckPointSelectPanel : ILayout
{
    void ILayout.Build()
    {
        var box = this.Popup(Texts.Of("dialog_checkpoint_title"), 1040, 1240, out closeButton);
        var main = box.Group(520, 620, 1040, 1240, "Main");
        mainPanel = main.Object;
        main.Image("ui/common/glow-rays", 520, 330, 620, 620).Colour(0xff7a3a, 0.5f).Object.Add(new Spinning { spin = new Vector3(0, 0, 6) });
        img_avatarBoss = main.Image(null, 520, 330, 400, 400);
        img_avatarBoss.KeepsProportions = true;
        text_NameBoss = main.Title("", 520, 566, 860, 54).Colour(Kit.NumberText);
        main.Inset(520, 770, 940, 280);
        way = CheckPointBar.Make(main, 520, 790, 880, 100);
        img_Select = way.Image("ui/common/arrow-down", 0, 0, 60, 54);
        img_Select.Object.Add(new Nudging { way = new Vector2(0, 10) });
        btn_skillCheck = main.Button(ButtonKind.Blue, Texts.Say("Saved skills"), 220, 1080, 320, 140, textSize: 40);
        // The place for a checkpoint, beside the skills button; SelectCheckPoint centres it for
        // the start.
        btn_start = main.PriceButton(ButtonKind.Gold, Texts.Of("btn_start"), "Currency/6", ModeSelectState.Price.ToString(CultureInfo.InvariantCulture), 680, 1080, 520, 210, out text_Energy);

        var sheet = box.Group(520, 620, 1040, 1240, "Skills");
        inforSkillPanel = sheet.Object;
        skills = SkillRows.Make(sheet, 520, 480);
        // Belongs to the box and not to the sheet, so ShowSkills has to hide it separately.
        btn_closeInforSkill = box.Button(ButtonKind.Blue, Texts.Of("btn_back"), 520, 1080, 400, 150);
        gamepadDefaultSelectable = btn_start;
    }

    void PointAt(CheckPointChapterIcon point)
    {
        var at = point.Object.Get<Element>()!.PlaceInParent;
        var nudging = img_Select.Object.Get<Nudging>()!;
        Tweens.Cancel(img_Select.Object);
        // Arrow and points must share a parent for this place to fit. The nudging restarts only
        // after the move, so that it begins at the new point.
        img_Select.Element.Place(at.X, at.Y - 80);
        nudging.Restart();
    }
}
