/*
 * Puts together a chest, a rune tree, the title menus and the starter pack news from kit elements
 * and the game's own components, with sample data in place of a running game. Each builder gets
 * the page's element, makes the labels and buttons, hands them to the components and connects the
 * clicks. The builders don't call each other, but they write static state such as
 * PointsTracker.pts and the lobby of MakeLobby, which outlives the page.
 */
using AshBastion.Game.Title;

namespace AshBastion.Game;

public static partial class Gallery
{
    /// <summary>A chest with something to take or to leave.</summary>
    static void BuildChest(Element page)
    {
        var chest = ChestUIController.Make(page.Group(540, 800, 1080, 1920));
        var said = page.Text("", 540, 60, 900, 34);
        var powerup = new StatPowerup { nameStringID = "rune_stats_name", icon = Resources.Load<Sprite>("ui/common/icon-gift"), statChanges = [new StatChange(StatType.BulletDamage, 0.2f)] };
        // The icon of a skill for everything taken.
        Templates.Add("Gallery/SkillIcon", o =>
        {
            // The template makes its object from nothing, so it needs a size of its own before the
            // icon is put in.
            o.GetOrAdd<Element>().Size = new Vector2(100, 100);
            o.Add(new PowerupIcon { iconImage = o.Add(new Image()) });
        });
        var taken = page.Group(540, 190, 900, 110);
        taken.Row(10);
        taken.Object.Add(new PowerupListUI { powerupIconTemplate = new Template("Gallery/SkillIcon") });
        // The click handler captures this variable and raises it after each use: the first chest
        // taken posts skill 1110000, the second 1110001. Building the page again starts over.
        int skill = 1110000;
        chest.TakeClickEvent += (_, _) => new ActiveSkill { id = skill++ }.PostNotification(SkillData.AppliedNotifcation);
        void End(string text)
        {
            said.Text = text;
            chest.Hide();
        }
        // Added after the handler that posts the skill. Handlers run in the order they were added,
        // so the skill is posted before the chest hides.
        chest.TakeClickEvent += (_, _) => End("taken");
        chest.LeaveClickEvent += (_, _) => End("left");
        page.Button(ButtonKind.Gold, "Open", 540, 1560, 400, 140, () =>
        {
            // The contents are set before the chest is shown, and again at each opening, so it can
            // be opened any number of times.
            chest.SetToPowerup(powerup);
            chest.Show();
        });
    }

    /// <summary>Hold a rune to raise it. Rows open with the levels of all.</summary>
    static void BuildRunes(Element page)
    {
        // Static, so it is set at each build: whoever comes back to the page has 100 points again.
        PointsTracker.pts = 100;
        page.Object.Add(new PointsUI { ptsText = page.Title("", 540, 50, 400, 60) });
        var box = page.Inset(540, 1440, 900, 260);
        // One description serves all nine runes; the RuneDescriptionSetOnSelect on each button
        // points to it.
        var description = box.Object.Add(new RuneDescription
        {
            iconImage = box.Image("ui/common/icon-gift", 130, 130, 160, 160),
            nameText = box.Title("", 520, 60, 560, 44),
            descriptionText = box.Paragraph("", 520, 160, 560, 110, 30),
            costText = box.Title("", 840, 60, 100, 44),
        });
        string[] names = ["stats", "high_health", "last_ammo", "sight_damage", "companion"];
        // Nine icons for three rows of three, read without wrapping round: a fourth row would run
        // past the end. The five names do wrap round.
        string[] icons = ["ui/common/icon-gift", "ui/common/icon-card", "ui/common/icon-events", "ui/common/icon-missions", "ui/common/icon-bag", "ui/common/icon-piggy", "ui/common/icon-mail", "ui/common/icon-menu", "ui/common/icon-gift"];
        var rows = new RuneRowUI[3];
        for (int y = 0; y < rows.Length; y++)
        {
            var row = page.Group(540, 300 + 380 * y, 1000, 360);
            // A group for each row, so that a choice in one row leaves the other rows alone.
            var group = row.Object.Add(new ToggleGroup { AllowsNone = true });
            // The rows require levels 0, 3 and 6. The array of runes is still empty here and is
            // filled by the loop below.
            rows[y] = row.Object.Add(new RuneRowUI { levelRequirement = 3 * y, runes = new RuneUnlocker[3] });
            for (int x = 0; x < 3; x++)
            {
                var button = row.Button(ButtonKind.Blue, "", 180 + 320 * x, 150, 260, 260);
                var icon = button.Object.Add(new RuneIcon { iconImage = button.Image(null, 130, 110, 150, 150), levelText = button.Title("", 210, 210, 80, 44) });
                // The rune's number is 3 * y + x. The last one in the second row is 5: it takes
                // the sixth icon, the name at 5 % 5 = 0, "stats", and costs 5 + 3 = 8 per level.
                icon.data = new RuneData { icon = Resources.Load<Sprite>(icons[3 * y + x]), nameStringID = $"rune_{names[(3 * y + x) % 5]}_name", descriptionStringID = $"rune_{names[(3 * y + x) % 5]}_desc", costPerLevel = 5 + 3 * y };
                button.Object.Add(new RuneDescriptionSetOnSelect { runeIcon = icon, runeDescription = description });
                rows[y].runes[x] = button.Object.Add(new RuneUnlocker
                {
                    rune = icon,
                    button = button,
                    toggle = row.Toggle("ui/common/checkbox-on", "ui/common/checkbox-off", 90 + 320 * x, 320, 60, 60, group),
                    levelupSlider = row.Bar("xp", 220 + 320 * x, 320, 180, 36),
                });
            }
        }
        // Comes last, when each row has its three runes; earlier the arrays would still hold
        // nulls.
        page.Object.Add(new RuneTreeUI { rows = rows });
    }

    /// <summary>A gun, a difficulty and the sound, as plain choices.</summary>
    static void BuildTitleMenus(Element page)
    {
        var card = page.Inset(540, 420, 900, 360);
        var description = card.Object.Add(new GunDescription
        {
            nameText = card.Title("", 450, 60, 800, 48),
            descriptionText = card.Paragraph("", 450, 150, 800, 110, 30),
            damageText = Value("Damage", 90),
            fireRateText = Value("Shots/s", 270),
            projectilesText = Value("Bullets", 450),
            ammoText = Value("Magazine", 630),
            reloadTimeText = Value("Reload", 810),
        });
        GunData[] guns =
        [
            new() { nameStringID = "gun_1110000_name", descriptionStringID = "gun_1110000_desc", damage = 8, shotCooldown = 0.4f, maxAmmo = 6, reloadDuration = 1.2f },
            new() { nameStringID = "gun_1110001_name", descriptionStringID = "gun_1110001_desc", damage = 25, shotCooldown = 1.5f, numOfProjectiles = 5, maxAmmo = 2, reloadDuration = 2 },
        ];
        // The page's object is the same for all pages, so it may have a group already, which is
        // then used again.
        var group = page.Object.GetOrAdd<ToggleGroup>();
        var toggles = new Toggle[guns.Length];
        for (int i = 0; i < guns.Length; i++)
        {
            toggles[i] = page.Toggle("ui/common/checkbox-on", "ui/common/checkbox-off", 440 + 200 * i, 130, 100, 100, group);
            // The gun's data sits on the toggle's own object, which ties the choice to the gun
            // that GunMenu returns as toggledData.
            toggles[i].Object.Add(new GunEntry { data = guns[i] });
        }
        var menu = page.Object.Add(new GunMenu { toggles = toggles, toggleGroup = group });
        // The handler ignores whether its toggle went on or off and asks the menu again, so the
        // description follows the menu's present choice.
        Array.ForEach(toggles, t => t.onValueChanged.Add(_ => description.data = menu.toggledData));

        var difficulty = page.Object.Add(new DifficultyController
        {
            darknessLabel = "difficulty_darkness",
            modList = [new EnemyHPModifier { descriptionStringID = "modifier_none" }, new EnemyHPModifier { descriptionStringID = "modifier_mob_health" }, new BossHPModifier { descriptionStringID = "modifier_mob_speed" }],
            labelText = page.Title("", 540, 760, 500, 54),
            descriptionText = page.Text("", 540, 840, 900, 32),
            unlockText = page.Text("", 540, 900, 900, 30),
        });
        // Called once the list and the three labels are set; the arrows below act on this same
        // controller.
        difficulty.Init(2);
        page.IconButton(ButtonKind.Blue, "ui/common/arrow-left", 180, 760, 110, difficulty.DecreaseDifficulty);
        page.IconButton(ButtonKind.Blue, "ui/common/arrow-right", 900, 760, 110, difficulty.IncreaseDifficulty);

        var options = page.Object.Add(new OptionsSetter
        {
            bgmLabel = "settings_music",
            sfxLabel = "settings_sound",
            cameraShakeLabel = "option_camera_shake",
            onString = "option_on",
            offString = "option_off",
            bgmText = page.Text("", 400, 1080, 460, 38),
            sfxText = page.Text("", 400, 1230, 460, 38),
            cameraShakeText = page.Text("", 400, 1380, 460, 38),
        });
        // In the order of the three labels above: button i stands at 1080 + 150 * i, the height of
        // its label, so a new option needs its place in both.
        Action[] clicks = [options.OnBGMClick, options.OnSFXClick, options.OnCameraShakeClick];
        for (int i = 0; i < clicks.Length; i++)
        {
            page.IconButton(ButtonKind.Green, "ui/common/refresh", 800, 1080 + 150 * i, 110, clicks[i]);
        }

        // Writes the small name at once and returns only the empty label below it, which
        // GunDescription fills. It uses card, so card has to exist before the first call.
        Label Value(string name, float x)
        {
            card.Text(name, x, 250, 170, 26).Colour(Kit.QuietText);
            return card.Title("", x, 305, 170, 44);
        }
    }

    /// <summary>The announcement of the pack for new players.</summary>
    static void BuildStarterNews(Element page)
    {
        var lobby = MakeLobby();
        lobby.newFeaturePopup = page.Group(540, 800, 1080, 1920).Panel<NewFeaturePopup>();
        // The button is made after the popup and would lie over it; as the first sibling it goes
        // behind, and can be pressed once the popup is closed.
        page.Button(ButtonKind.Gold, "Open", 540, 880, 400, 160, () => lobby.newFeaturePopup.SetOpenNewFeatureStarterPack(TutorialStep.UnlockStarterPack)).Object.SiblingIndex = 0;
        lobby.newFeaturePopup.SetOpenNewFeatureStarterPack(TutorialStep.UnlockStarterPack);
    }
}
