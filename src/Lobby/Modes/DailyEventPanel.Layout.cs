namespace AshBastion.Game;

public sealed partial class DailyEventPanel : ILayout
{
    void ILayout.Build()
    {
        this.Spans(264, 1540);
        this.Cover(0x150c26, 0.78f);
        var box = this.Frame(540, 930, 1020, 1220);
        box.Object.Add(new GeneralPopupTweener { duration = 0.25f });
        box.Image("ui/events/goldmine-entrance", 510, 330, 956, 552);
        box.Image("ui/common/pill", 510, 610, 660, 88).Image("ui/common/timer", 40, 42, 84, 84).Object.Add(new Swaying());
        timeDailyEventText = box.Title("", 540, 608, 540, 36);
        countdown = Countdown.On(timeDailyEventText, left => Texts.Say($"Today’s event ends: {Countdown.Digits(left)}"));
        box.Paragraph(Texts.Of("mine_text"), 510, 716, 860, 90, 42).Centred();
        var left = box.Inset(510, 852, 860, 130);
        left.Image("Currency/0", 110, 64, 104, 104).KeepsProportions = true;
        left.Image("Currency/0", 750, 64, 104, 104).KeepsProportions = true;
        var play = box.Button(ButtonKind.Gold, Texts.Of("btn_start"), 510, 1060, 560, 190, textSize: 84);
        play.Object.Add(new Breathing());
        var dot = play.Image("ui/common/level-hex-orange", 540, 16, 84, 84);
        goldMineUI = box.Object.Add(new GoldMineUI
        {
            challengesLeftText = left.Title("", 430, 64, 500, 50).Colour(Kit.NumberText),
            playGoldMineBtn = play,
            notiPlayGoldMine = dot.Object,
            notiText = dot.Title("", 42, 41, 60, 40),
        });
        box.Ribbon(Texts.Of("home_gold_mine"), 510, 20, 720, 70);
        closeButton = box.CloseButton(974, 40, 96);
        gamepadDefaultSelectable = play;
    }
}
