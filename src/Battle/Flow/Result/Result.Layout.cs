/*
 * Builds the defeat and victory screens and moves their decoration. Build makes one canvas with a
 * cover and both panels and hands them to the GameController. Defeat and Victory each make a
 * popup, let Common lay out and fill in what both share, and add lines of their own to the facts
 * box it returns. Places and starting texts are set here; ResultPopup later shrinks the pieces,
 * fills them, grows them and shifts some. Confetti, Fireworks and the emblem movers run by
 * themselves on the frame tick.
 */
namespace AshBastion.Game;

/// <summary>How both result screens are built: an emblem, what was reached, what it gave, and the way home.</summary>
static class ResultLayout
{
    public static void Build(GameController game)
    {
        var canvas = Canvas.Make("Results", ScreenOrder.Results, wide: true);
        var cover = canvas.Panel<CoverPanel>();
        cover.Cover(0x150c22, 0.82f);
        game.endScreenUIC = canvas.Object.Add(new EndScreenUIC
        {
            screenCoverPanel = cover,
            youDiedPanel = Defeat(canvas, game),
            youSurvivedPanel = Victory(canvas, game),
        });
    }

    static Panel Defeat(Canvas canvas, GameController game)
    {
        var panel = canvas.Panel<ResultPanel>();
        var popup = new DefeatPopup();
        var facts = Common<DefeatEmblem>(panel, popup, "end_defeat", "ui/battle/defeat", out var trial);

        popup.textFloorProgress = facts.Title("", 450, 48, 760, 46).Colour(Kit.NumberText);
        popup.newRecord = facts.Image("ui/battle/new-record", 800, 70, 150, 150).Object;
        popup.checkpointProgressHolder = CheckPointBar.Make(facts, 450, 64, 800, 60);
        popup.timeTrailText = trial.Title("", 450, 660, 400, 50).Wide(450, 465);
        panel.Object.Add(popup);
        game.retryRunButton = popup.confirmBtn;
        game.noThanksD = popup.noThanksBtn;
        game.piggyDeBtn = popup.piggyBtn = Piggy(panel);
        return panel;
    }

    static Panel Victory(Canvas canvas, GameController game)
    {
        var panel = canvas.Panel<ResultPanel>();
        var sky = panel.WholeLayer("Sky"); // behind what one reads
        sky.Image("ui/battle/level-glow", 540, 640, 1500, 1300).Wide(700, 640).ForWide();
        sky.Object.Add<Fireworks>();
        sky.Object.Add<Confetti>();
        var popup = new VictoryPopup();
        var facts = Common<VictoryEmblem>(panel, popup, "end_victory", "ui/battle/victory", out _);
        popup.mapName = facts.Title("", 450, 76, 760, 54).Colour(Kit.NumberText);
        panel.Object.Add(popup);
        game.retrySurvivalButton = popup.confirmBtn;
        game.noThanksV = popup.noThanksBtn;
        game.piggyVicBtn = popup.piggyBtn = Piggy(panel);
        return panel;
    }

    /// <summary>Seen once the piggy bank is known, and something is in it.</summary>
    static Button Piggy(Panel panel)
    {
        var tile = panel.Tile("ui/common/icon-piggy", "", 950, 1730, size: 120).Wide(2426, 1340);
        // Decided once, while the screen is built; without a GameDataManager the mode is null and
        // the tile stays off. OfferMore grows it in any case, so it is this flag that hides it.
        tile.Object.SetActive(GameDataManager.LoginData.tutorialStep >= TutorialStep.UnlockGrowFund
            && GameDataManager.Instance.OrNone()?.playMode == PlayMode.Normal
            && GameDataManager.PiggyBankUserResponse is not null && Preferences.GetInt("UNLOCK_ALL_PIGGY_BANK") == 0);
        return tile;
    }

    static BasicItem Reward(Element place, float x, float y)
    {
        var cell = place.Item(x, y, 180);
        cell._button.Enabled = false;       // a press would tell nothing, and no focus needs to stop there
        return cell;
    }

    /// <summary>What both have. The pieces of the main panel come in one after the other, in this order.</summary>
    /// <typeparam name="T">Moves the emblem.</typeparam>
    /// <param name="card">What a trial tells.</param>
    static Image Common<T>(Panel panel, ResultPopup popup, string title, string emblem, out Element card) where T : Component, new()
    {
        // In a wide window the moment stands left, and right what it brought and the way on.
        var main = panel.WholeLayer("Main");
        // PlayAnim grows the direct children of this layer one by one, a quarter of a second each,
        // and confirmBtn only after them. Another child here delays that button; a piece nested in
        // a group does not.
        popup.mainPanel = main.Object;
        Head(main);
        // The wide places of the chapter, facts, rewards and lower buttons are repeated in
        // ResultPopup.FitFrame, so change both together. A shift of 100 there cuts the frame from
        // 1080 to 880 and moves the chapter from 250 to 350.
        popup.frame = main.Frame(540, 960, 1080, 1080).Wide(1816, 720).ForWide().Element;
        popup.chapterTxt = main.Title("", 540, 760, 900, 52).Wide(1816, 250);

        var facts = main.Inset(540, 910, 900, 230).Wide(1816, 407);
        popup.facts = facts.Element;
        // The popup hides this line through the parent of bestTimeRecordTxt, so the text has to
        // stay directly inside this group.
        var best = facts.Group(450, 104, 760, 50, "Best");
        best.Caption(Texts.Of("end_best"), 260, 25, 220, 34).Right().Colour(Kit.QuietText);
        popup.bestTimeRecordTxt = best.Title("", 500, 25, 220, 38).Left();
        popup.chest = facts.Caption("", 450, 48, 820, 36).Colour(Kit.NumberText);
        // What he has found lies among the rewards.
        var numbers = popup.numbers = facts.Group(450, 176, 640, 80, "Numbers");
        numbers.Image("ui/common/kills", 110, 40, 70, 70);
        popup.numberEnemyKilledTxt = numbers.Title("0", 234, 40, 150, 42).Left();
        // A group of its own, because the checkpoint view hides it through the parent of timeTxt.
        // The kills left over span 75 to 309, with their middle at 192; the popup then moves
        // numbers by 128, which brings that to 320, the middle of the 640.
        var time = numbers.Group(473, 40, 232, 80, "Time");
        time.Image("ui/common/timer", 33, 40, 66, 66);
        popup.timeTxt = time.Title("", 157, 40, 150, 42).Left();

        var rewards = main.Group(540, 1245, 960, 400, "Rewards").Wide(1816, 768);
        popup.rewards = rewards;
        for (int i = 0; i < 16; i++)        // gold, experience, designs of six kinds, four pieces of gear and, for a film, four more
        {
            // ShowCells places them later. Five at a pitch of 192 fill the 960 of the group;
            // sixteen make two rows of eight at 5/8 size, and a pitch of 120 fills it again.
            popup._items.Add(Reward(rewards, 480, 96));
        }

        popup.tip = rewards.Paragraph("", 480, 150, 820, 200, 38).Centred().Colour(Kit.QuietText);

        var trial = panel.WholeLayer("Trial");
        popup.trialPanel = trial.Object;
        Head(trial);
        trial.Frame(540, 960, 1080, 880).Wide(1816, 720).ForWide();
        card = trial.Group(540, 1140, 900, 1000, "Result").Wide(1816, 860);
        popup.iconTrial = card.Image("IconBossTrial/1", 450, 270, 260, 260).Wide(450, 100, 220, 220);
        popup.chapterTrialText = card.Title("", 450, 445, 860, 50).Wide(450, 250);
        popup.rules = card.Caption("", 450, 505, 860, 36).Wide(450, 308).Colour(Kit.QuietText);
        card.Image("ui/common/kills", 380, 580, 74, 74).Wide(380, 385);
        popup.numberEnemyKilledText = card.Title("0", 530, 580, 180, 50).Wide(530, 385).Left();

        // What stands on the panel itself is passed by when PlayAnim goes through a layer's
        // children. OnCreated shrinks these pieces by name and each is grown by name, so a new one
        // needs both.
        popup.smcPopup = panel.Group(540, 1500, 900, 110, "Card").Wide(700, 1250).Object;
        popup.smcBtn = popup.smcPopup.Button(ButtonKind.Blue, Texts.Of("card_super"), 450, 55, 620, 100);

        // Having no size, it counts its children from its middle, so one x serves both as a
        // label's place and as the argument of BonusAt.
        popup.randomReward = panel.Group(540, 1500, 0, 0, "Bonus").Wide(700, 1250).Object;
        // Has to be the first child: the popup slides Children[0] from here to 385 and back, and
        // reads its x when the button is pressed.
        popup.randomReward.Image("ui/battle/bonus-arrow", -385, -106, 80, 112);
        popup.randomReward.Image("ui/battle/bonus-bands", 0, 0, 810, 128);
        // BonusAt gives 1.3 at 307, 2 at 152 and 2.5 at 0. Its limits, 230 and 75, lie about
        // halfway between the labels.
        foreach (float x in new[] { -307f, -152f, 0, 152f, 307f })
        {
            popup.randomReward.Title("x" + Texts.Number(ResultPopup.BonusAt(x)), x, 0, 130, 40);
        }
        popup._piggyBankEndMainStage = PiggyBankEndMainStage.Make(panel);
        popup.archivementBtn = panel.IconButton(ButtonKind.Blue, "ui/battle/icon-damage", 130, 1730, 130).Wide(1412, 1108);
        popup.confirmBtn = panel.Button(ButtonKind.Gold, Texts.Of("btn_continue"), 540, 1730, 560, 190).Wide(1900, 1114, 780);
        // How much more the arrow tells, where there is one.
        popup.x2RewardBtn = panel.Button(ButtonKind.Green, Texts.Of(GameDataManager.GameSegmentSetting.X2Reward ? "roll_double" : "end_more_loot"), 540, 1660, 560, 160);
        popup.x2RewardBtn.Film(74, 72);
        popup.x2RewardBtn.Wide(1900, 1114, 780);
        popup.noThanksBtn = panel.Button(ButtonKind.Blue, Texts.Of("btn_no_thanks"), 540, 1830, 380, 110).Wide(1816, 1340);
        return facts;

        void Head(Element layer)
        {
            // Two groups, since PlayAnim sets the scale of the outer one to 1. The wide factor of
            // 1.25 sits on the inner one, where that cannot overwrite it.
            var place = layer.Group(540, 400, 1080, 600, "Head").Wide(700, 702);
            var head = place.Group(540, 300, 1080, 600, "Emblem").Wide(540, 300, scale: 1.25f);
            head.Puppet(emblem, 540, 260).Object.Add(new T());
            head.Ribbon(Texts.Of(title), 540, 520, 800, 84);
        }
    }
}

/// <summary>Paper that rains on the winner.</summary>
public sealed class Confetti : Component
{
    const int Pieces = 46, WidePieces = 70;

    Vector2 Screen => Object.Get<Element>()!.Size;

    readonly (Image Picture, Vector2 Speed, float Spin, float Phase)[] pieces = new (Image, Vector2, float, float)[WidePieces];

    public override void OnActivated()
    {
        for (int i = 0; i < WidePieces; i++)
        {
            // The first activation makes the pictures; later ones reuse them and draw new places
            // and speeds.
            var picture = pieces[i].Picture ?? Object.Image($"ui/common/confetti-{i % 6 + 1}", 0, 0, 44, 44);
            // All start above the top edge, at different heights so that they arrive spread out:
            // from 1900 up at 460 a second it takes about four seconds.
            picture.Element.Place(Rng.Range(0f, Screen.X), Rng.Range(-1900f, -40f));
            picture.Object.SetActive(i < Pieces || Canvas.IsWide);
            pieces[i] = (picture, new Vector2(Rng.Range(-40f, 40f), -Rng.Range(260f, 460f)), Rng.Range(-240f, 240f), Rng.Range(0f, 6f));
        }
    }

    public override void FrameTick()
    {
        float t = (float)Time.Real;
        foreach (var (picture, speed, spin, phase) in pieces)
        {
            var o = picture.Object;
            // The sideways speed swings by 60 at 2 radians a second, which sways a piece 30 to
            // either side.
            o.LocalPosition += new Vector3(speed.X + 60 * MathF.Sin(t * 2 + phase), speed.Y, 0) * Time.UnscaledDelta;
            o.LocalRotation += spin * Time.UnscaledDelta;
            o.LocalScale = new Vector3(1, MathF.Cos(t * 5 + phase), 1);
            if (o.LocalPosition.Y < -Screen.Y / 2 - 60)
            {
                o.LocalPosition = new Vector3(Rng.Range(-0.5f, 0.5f) * Screen.X, Screen.Y / 2 + 60, 0);
            }
        }
    }
}

/// <summary>They burst beside the emblem, half a second apart, and now and then again.</summary>
public sealed class Fireworks : Component
{
    const float Bloom = 0.35f, Fades = 0.7f, Lasts = 1.4f, Again = 3.6f;   // seconds

    /// <summary>
    /// Indexed together with wide, so both need the same count. The third burst ends at 2.9 + 1.4 =
    /// 4.3, just when the first returns at 0.7 + 3.6.
    /// </summary>
    static readonly (float X, float Y, float After)[] places = [(190, 240, 0.7f), (890, 190, 1.2f), (200, 170, 2.9f)];

    static readonly Vector2[] wide = [new(190, 330), new(1216, 250), new(330, 150)];

    readonly Image[] pictures = new Image[places.Length];
    float time;

    public override void OnCreated()
    {
        for (int i = 0; i < places.Length; i++)
        {
            pictures[i] = Object.Image($"ui/battle/firework-{i + 1}", places[i].X, places[i].Y, 380, 380).Wide(wide[i].X, wide[i].Y);
            pictures[i].BlocksInput = false;
        }
    }

    public override void OnActivated() => time = 0;

    public override void FrameTick()
    {
        float before = time;
        time += Time.UnscaledDelta;
        for (int i = 0; i < places.Length; i++)
        {
            // -1 means not yet burst. At time 5 the first stands at 4.3 % 3.6 = 0.7 of its second
            // round, where fading starts.
            float after = places[i].After, age = time < after ? -1 : (time - after) % Again;
            // True in the one frame that passes the first burst, however long that frame is; the
            // repeats are silent.
            if (before < after && time >= after)
            {
                AudioManager.Instance.PlaySound(SoundName.Lucky_Train_Firework);
            }
            pictures[i].Alpha = age < 0 || age > Lasts ? 0 : 1 - Math.Clamp((age - Fades) / (Lasts - Fades), 0, 1);
            // It opens at once, and then sinks a little.
            pictures[i].Object.LocalScale = new Vector3(0.15f + 0.85f * Ease.OutCubic.At(Math.Clamp(age / Bloom, 0, 1)) + 0.06f * Math.Max(0, age));
        }
    }
}

sealed class VictoryEmblem : Component
{
    public override void FrameTick()
    {
        var picture = Get<Puppet>()!;
        // One beat of about 2.1 seconds drives the wings, the crest and the hop of the hat, so
        // they stay in step. MathF.Abs makes the hat hop twice in it.
        float t = (float)Time.Real, beat = MathF.Sin(t * 3);
        picture["rays"].Turn = t * 10;
        picture["wing-left"].Turn = 5 * beat;
        picture["wing-right"].Turn = -5 * beat;
        picture["crest"].Scale = new Vector2(1 + 0.02f * beat);
        picture["hat"].Turn = 3 * MathF.Sin(t * 2.1f);
        picture["hat"].Move = new Vector2(0, 8 * MathF.Abs(beat));
    }
}

sealed class DefeatEmblem : Component
{
    public override void FrameTick()
    {
        var picture = Get<Puppet>()!;
        float t = (float)Time.Real;
        picture["cloud"].Move = new Vector2(14 * MathF.Sin(t * 0.7f), 0);
        // Sways exactly as the cloud does. The fall runs from 0 to -36 in about 0.14 seconds and
        // jumps back, so the picture has to repeat every 36 units or the jump shows.
        picture["rain"].Move = new Vector2(14 * MathF.Sin(t * 0.7f), -t * 260 % 36);
        picture["half-left"].Turn = 1.5f * MathF.Sin(t * 1.3f);
        picture["half-right"].Turn = -1.5f * MathF.Sin(t * 1.1f);
        picture["hat"].Turn = 2 * MathF.Sin(t * 1.6f);
    }
}

public sealed class CoverPanel : Panel, IWide;

public sealed class ResultPanel : Panel, IWide;
