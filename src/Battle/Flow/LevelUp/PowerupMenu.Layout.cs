namespace AshBastion.Game;

/// <summary>A new level: three cards, what the player owns, and the one chance to draw anew.</summary>
static class PowerupMenuLayout
{
    public static void Build(GameController game)
    {
        var panel = Canvas.Make("Level up", ScreenOrder.LevelUp, wide: true).Panel<PowerupMenuPanel>();
        game.powerupMenuPanel = panel;

        var plate = panel.WholeLayer("Plate");
        plate.Cover(0x1a1029, 0.78f);
        plate.Image("ui/battle/level-glow", 540, 400, 1240, 840).Wide(1280, 380, 1760, 1100).IsExpected = true;
        var rays = plate.Image("ui/battle/level-rays", 540, 400, 1680, 1680).Wide(1280, 330, 2000, 2000);
        rays.IsExpected = true;
        rays.Object.Add(new Turning { speed = 6 });

        // Apart from the choice, which comes after its jump. In a wide window it grows downward: the upper edge is near.
        var jump = panel.WholeLayer("Level").Group(540, 220, 0, 0, "Jump").Wide(1280, 50);
        var hex = jump.Image("ui/common/level-hex-orange", 0, 0, 224, 238).Wide(0, 90);
        var group = panel.WholeLayer("Choice");
        var menu = new PowerupMenu { toggleGroup = group.Object.Add(new ToggleGroup()) };
        var level = hex.Title("", 112, 116, 160, 104);
        menu.lvlTxt = level.Object.Add(new SetLabelToInt { label = level });
        menu.bgRibbon = group.Image("ui/common/ribbon", 540, 394, 740, 152).Wide(1280, 314);
        menu.bgRibbon.Title(Texts.Of("levelup_title"), 370, 62, 560, 74);
        menu.heading = group.Title("", 540, 506, 900, 40).Wide(1280, 414).Colour(0xffe2b0);

        var reveal = new EvolutionReveal
        {
            menu = menu,
            aura = group.Image("ui/battle/roll-aura", 540, 916, 1240, 1240).Wide(1280, 840).Hidden(),
            glow = group.Image("ui/battle/level-glow", 540, 916, 760, 1100).Wide(1280, 840).Hidden(),
        };
        var cards = group.WholeLayer("Cards");
        menu.cards = cards.Object;
        menu.toggles = [.. Enumerable.Range(0, 3).Select(i => Card(cards, 188 + 352 * i, 916, menu.toggleGroup).Wide(904 + 376 * i, 840))];
        for (int i = 0; i < menu.toggles.Length; i++)
        {
            var (card, index) = (menu.toggles[i], i);
            // Not to the tech part in its own corner, from the last one neither.
            card.Next = way => way.X == 0 ? null : menu.toggles.ElementAtOrDefault(index + Math.Sign(way.X)) is { Object.ActiveSelf: true } next ? next : card;
        }
        menu.owned = SkillRows.Make(group, 540, 1465, parts: true);
        reveal.ownedRows = menu.owned.Object.GetOrAdd<CanvasGroup>();
        menu.refreshBtn = group.Button(ButtonKind.Blue, Texts.Of("levelup_refresh"), 540, 1734, 376, 122).Wide(1280, 1278);
        game.powerupRerollButton = group.Button(ButtonKind.Blue, Texts.Of("levelup_refresh"), 540, 1734, 376, 122).Wide(1280, 1278).Hidden();
        menu.refreshAdsBtn = group.Button(ButtonKind.Green, Texts.Of("levelup_refresh"), 540, 1734, 420, 122).Wide(1280, 1278).Hidden();
        menu.refreshAdsBtn.Film(56, 62);
        menu.oncePerBattle = menu.refreshAdsBtn.Caption(Texts.Of("levelup_refresh_once"), 210, 148, 420, 28);

        menu.tween = new PowerupMenuTween { levelTxt = jump.Object, choiceGroup = group.Object, plate = plate.Object.Add(new CanvasGroup()), menu = menu };
        game.powerupMenu = group.Object.Add(menu);
        menu.reveal = group.WholeLayer("Evolution").Object.Add(reveal);
        panel.Object.Add(menu.tween);
        panel.gamepadDefaultSelectable = menu.toggles[0];
    }

    static Toggle Card(Element parent, float x, float y, ToggleGroup group)
    {
        const float Width = 328, Height = 700, Middle = Width / 2;
        var slot = parent.Group(x, y, Width, Height, "Choice");
        var toggle = slot.Object.Add<Toggle>();
        toggle.Group = group;
        var face = slot.Group(Middle, Height / 2, Width, Height, "Card");
        var card = new PowerupDescription { face = face.Object };
        card.panelImg = face.Image("PopupSkill/Active", Middle, Height / 2, Width, Height);
        card.icon = face.Image(null, Middle, 190, 132, 132);
        card.icon.KeepsProportions = true;
        card.nameText = face.Title("", Middle, 57, 280, 36);

        var stars = face.Group(Middle, 347, 280, 60, "Stars");
        card.starlevelImage = [.. Enumerable.Range(0, 5).Select(i => stars.Image("BGStat/star", 140 + 48 * (i - 2), 30, 48, 48))];
        card.starPanel = stars.Object;
        card.redStar = face.Image("BGStat/star_red", Middle, 347, 58, 58).Hidden();
        card.descriptionText = face.Paragraph("", Middle, 492, 268, 168, 30).Colour(0xf4ecff);
        card.descriptionText.Row = TextRow.Top;

        var partners = face.Group(Middle, 620, 280, 74, "Evolves with");
        partners.Image("ui/battle/card-partners", 140, 37, 260, 76);
        partners.Caption(Texts.Of("levelup_evolves_with"), 94, 37, 164, 24).Colour(Kit.QuietText);
        card.iconEvoCoresponse = [.. Enumerable.Range(0, 2).Select(i => partners.Image(null, 205 + 50 * i, 36, 50, 50))];
        card.evoCoresponse = partners.Object;

        card.newSkillImage = face.Tag(Texts.Of("label_new"), 268, 116).Object;
        card.bestSkillImg = face.Image("ui/common/tag-best", 40, 110, 96, 96).Hidden().Object;
        card.starFx = face.Image("ui/battle/star-new", Middle, 347, 110, 110).Hidden();
        // In the shape of the card, so that its corners stay round.
        card.shade = face.Image("PopupSkill/Active", Middle, Height / 2, Width, Height).Colour(0x000000, 0).Hidden();
        card.blackPanel = card.shade.Object;
        card.back = face.Image("ui/battle/card-back-active", Middle, Height / 2, Width, Height).Hidden();
        face.Object.Add(card);

        // The part that works on this skill. A press tells what it does, and chooses nothing.
        var plate = face.Image(null, 268, 246, 92, 92);
        var part = plate.Image(null, 46, 46, 72, 72);
        part.KeepsProportions = true;
        card.back.Object.MoveToLastSibling();
        slot.Object.Add(new PowerupIcon { description = card, techPartBG = plate, techPartIcon = part, techPartBtn = plate.Object.Add(new Button { Face = plate, PressMove = 4 }) });
        return toggle;
    }
}

public sealed class PowerupMenuPanel : Panel, IWide
{
    /// <summary>The menu can only be left by a choice.</summary>
    public override bool OnCancel() => true;
}
