using AshBastion.Game.Title;

namespace AshBastion.Game;

public static partial class SpareGallery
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
            o.GetOrAdd<Element>().Size = new Vector2(100, 100);
            o.Add(new PowerupIcon { iconImage = o.Add(new Image()) });
        });
        var taken = page.Group(540, 190, 900, 110);
        taken.Row(10);
        taken.Object.Add(new PowerupListUI { powerupIconTemplate = new Template("Gallery/SkillIcon") });
        int skill = 1110000;
        chest.TakeClickEvent += (_, _) => new ActiveSkill { id = skill++ }.PostNotification(SkillData.AppliedNotifcation);
        void End(string text)
        {
            said.Text = text;
            chest.Hide();
        }
        chest.TakeClickEvent += (_, _) => End("taken");
        chest.LeaveClickEvent += (_, _) => End("left");
        page.Button(ButtonKind.Gold, "Open", 540, 1560, 400, 140, () =>
        {
            chest.SetToPowerup(powerup);
            chest.Show();
        });
    }

    /// <summary>Hold a rune to raise it. Rows open with the levels of all.</summary>
    static void BuildRunes(Element page)
    {
        PointsTracker.pts = 100;
        page.Object.Add(new PointsUI { ptsText = page.Title("", 540, 50, 400, 60) });
        var box = page.Inset(540, 1440, 900, 260);
        var description = box.Object.Add(new RuneDescription
        {
            iconImage = box.Image("ui/common/icon-gift", 130, 130, 160, 160),
            nameText = box.Title("", 520, 60, 560, 44),
            descriptionText = box.Paragraph("", 520, 160, 560, 110, 30),
            costText = box.Title("", 840, 60, 100, 44),
        });
        string[] names = ["stats", "high_health", "last_ammo", "sight_damage", "companion"];
        string[] icons = ["ui/common/icon-gift", "ui/common/icon-card", "ui/common/icon-events", "ui/common/icon-missions", "ui/common/icon-bag", "ui/common/icon-piggy", "ui/common/icon-mail", "ui/common/icon-menu", "ui/common/icon-gift"];
        var rows = new RuneRowUI[3];
        for (int y = 0; y < rows.Length; y++)
        {
            var row = page.Group(540, 300 + 380 * y, 1000, 360);
            var group = row.Object.Add(new ToggleGroup { AllowsNone = true });
            rows[y] = row.Object.Add(new RuneRowUI { levelRequirement = 3 * y, runes = new RuneUnlocker[3] });
            for (int x = 0; x < 3; x++)
            {
                var button = row.Button(ButtonKind.Blue, "", 180 + 320 * x, 150, 260, 260);
                var icon = button.Object.Add(new RuneIcon { iconImage = button.Image(null, 130, 110, 150, 150), levelText = button.Title("", 210, 210, 80, 44) });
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
        var group = page.Object.GetOrAdd<ToggleGroup>();
        var toggles = new Toggle[guns.Length];
        for (int i = 0; i < guns.Length; i++)
        {
            toggles[i] = page.Toggle("ui/common/checkbox-on", "ui/common/checkbox-off", 440 + 200 * i, 130, 100, 100, group);
            toggles[i].Object.Add(new GunEntry { data = guns[i] });
        }
        var menu = page.Object.Add(new GunMenu { toggles = toggles, toggleGroup = group });
        Array.ForEach(toggles, t => t.onValueChanged.Add(_ => description.data = menu.toggledData));

        var difficulty = page.Object.Add(new DifficultyController
        {
            darknessLabel = "difficulty_darkness",
            modList = [new DifficultyModifier(), new SmallEnemyHPModifier(), new SmallEnemySpeedModifier()],
            labelText = page.Title("", 540, 760, 500, 54),
            descriptionText = page.Text("", 540, 840, 900, 32),
            unlockText = page.Text("", 540, 900, 900, 30),
        });
        difficulty.Init(SaveSystem.data.difficultyUnlocked);
        page.Button(ButtonKind.Gold, "Won", 540, 980, 240, 100, () =>
        {
            PlayerSurvivedState.CheckDifficultyUnlock();
            difficulty.Init(SaveSystem.data.difficultyUnlocked);
        });
        page.IconButton(ButtonKind.Blue, "ui/common/arrow-left", 180, 760, 110, difficulty.DecreaseDifficulty);
        page.IconButton(ButtonKind.Blue, "ui/common/arrow-right", 900, 760, 110, difficulty.IncreaseDifficulty);

        // These give the window the form that was chosen last. Whoever only turns the pages keeps his.
        var box = page.Group(540, Gallery.Height / 2, Gallery.Width, Gallery.Height, "Options");
        box.Object.SetActive(false);
        Button open = null!;
        open = page.Button(ButtonKind.Blue, "Options", 540, 1320, 300, 110, () =>
        {
            open.Hide();
            box.Object.SetActive(true);
        });
        var options = box.Object.Add(new OptionsSetter
        {
            bgmLabel = "settings_music",
            sfxLabel = "settings_sound",
            cameraShakeLabel = "option_camera_shake",
            onString = "option_on",
            offString = "option_off",
            bgmText = box.Text("", 400, 1080, 460, 38),
            sfxText = box.Text("", 400, 1200, 460, 38),
            cameraShakeText = box.Text("", 400, 1320, 460, 38),
            fullscreenLabel = "option_fullscreen",
            resolutionLabel = "option_resolution",
            fullscreenText = box.Text("", 400, 1440, 460, 38),
            resolutionText = box.Text("", 400, 1560, 460, 38),
        });
        Action[] clicks = [options.OnBGMClick, options.OnSFXClick, options.OnCameraShakeClick, options.OnFullscreenClick, options.OnResolutionClick];
        for (int i = 0; i < clicks.Length; i++)
        {
            options.resolutionButton = box.IconButton(ButtonKind.Green, "ui/common/refresh", 800, 1080 + 120 * i, 104, clicks[i]);
        }

        Label Value(string name, float x)
        {
            card.Text(name, x, 250, 170, 26).Colour(Kit.QuietText);
            return card.Title("", x, 305, 170, 44);
        }
    }

    /// <summary>Who goes, and where to: the plain form of two choices.</summary>
    static void BuildPickers(Element page)
    {
        Title.CharacterData Hero(string name, int health, string picture) =>
            new() { nameStringID = $"character_{name}_name", descriptionStringID = $"character_{name}_desc", startHP = health, portrait = ArtLibrary.Find(picture) };
        Title.CharacterData[] heroes = [Hero("wren", 200, "figures/player"), Hero("dash", 160, "figures/mobs/1210016"), Hero("spray", 240, "figures/mobs/1210022")];
        var card = page.Inset(540, 420, 900, 460);
        var hero = card.Object.Add(new CharacterDescription
        {
            portrait = card.Image("figures/player", 180, 230, 300, 300),
            nameText = card.Title("", 600, 80, 540, 52),
            healthText = card.Title("", 600, 150, 300, 40).Colour(Kit.NumberText),
            descriptionText = card.Paragraph("", 600, 290, 540, 190, 32),
        });
        var who = Choices<CharacterMenu, Title.CharacterData>(page.Group(540, 110, 1080, 120), heroes, toggle => toggle.Object.Add(new CharacterEntry()));
        Array.ForEach(who.toggles, toggle => toggle.onValueChanged.Add(_ => hero.data = who.toggledData));
        hero.data = heroes[0];

        MapData[] maps = [.. Enumerable.Range(1000000, 3).Select(id => new MapData { nameStringID = $"map_{id}_name", descriptionStringID = $"map_{id}_desc" })];
        var box = page.Inset(540, 1220, 900, 240);
        var map = box.Object.Add(new MapDescription { descriptionText = box.Paragraph("", 450, 120, 800, 180, 36).Centred() });
        var where = Choices<GameModeMenu, MapData>(page.Group(540, 900, 1080, 120), maps, toggle => toggle.Object.Add(new MapEntry { labelText = toggle.Text("", 50, 150, 300, 34) }));
        Array.ForEach(where.toggles, toggle => toggle.onValueChanged.Add(_ => map.data = where.toggledData));
        map.data = maps[0];
    }

    static TMenu Choices<TMenu, T>(Element row, T[] data, Func<Toggle, DataUIBinding<T>> entry) where TMenu : ToggleGroupMenu<T>, new()
    {
        var group = row.Object.Add(new ToggleGroup());
        var toggles = new Toggle[data.Length];
        for (int i = 0; i < data.Length; i++)
        {
            toggles[i] = row.Toggle("ui/common/checkbox-on", "ui/common/checkbox-off", 540 + 320 * (i - 1), 60, 100, 100, group);
            entry(toggles[i]).data = data[i];
        }
        return row.Object.Add(new TMenu { toggles = toggles, toggleGroup = group });
    }

    /// <summary>What goes with what, a gun that follows the mouse, and stats as factors.</summary>
    static void BuildSynergy(Element page)
    {
        Powerup Simple(string name, string picture, params Powerup[] needs) =>
            new StatPowerup { nameStringID = $"rune_{name}_name", descriptionStringID = $"rune_{name}_desc", icon = ArtLibrary.Find(picture), prereqs = [.. needs] };
        var card = page.Inset(540, 210, 900, 360);
        card.Object.Add(new SynergyDescription
        {
            icon = card.Image(null, 150, 180, 200, 200),
            nameText = card.Title("", 560, 60, 600, 48),
            descriptionText = card.Paragraph("", 560, 170, 600, 130, 30),
            prereqsText = card.Text("", 560, 300, 600, 32).Colour(Kit.NumberText),
        }).data = Simple("companion", "Icon/icon_skill_1120007", Simple("stats", "ui/common/icon-gift"), Simple("high_health", "ui/common/icon-card"));

        PowerupIcon Skill(float x, float y, int id)
        {
            var picture = page.Image(null, x, y, 150, 150);
            var icon = picture.Object.Add(new PowerupIcon { iconImage = picture });
            icon.data = new ActiveSkill { id = id };
            return icon;
        }
        page.Object.Add(new PowerupTreeUI
        {
            startingPowerup = Skill(540, 830, 1110000),
            leftPowerup = Skill(340, 660, 1130000),
            rightPowerup = Skill(740, 660, 1130001),
            finalPowerup = Skill(540, 500, 1110005),
        }).data = new ActiveSkill { id = 1110000 };

        var holder = page.Group(540, 1080, 300, 160, "Gun");
        var hand = holder.Group(150, 80, 10, 10);
        hand.Image("weapons/gun_1110000", 5, 5, 300, 200).KeepsProportions = true;
        hand.Group(5, 5, 0, 0).Object.Add(new PointAtMouse());

        var stats = page.Object.Add(new PlayerStats());
        (string Name, Multiplier Factor)[] rows = [("Fire rate", stats.fireRate), ("Damage", stats.damageMulti), ("Walking", stats.walkspeedMulti)];
        for (int i = 0; i < rows.Length; i++)
        {
            var (name, factor) = rows[i];
            float y = 1290 + 120 * i;
            var shown = page.Title($"{name} x1", 540, y, 420, 44);
            factor.ChangedEvent += (_, value) => shown.Text = string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{name} x{value:0.##}");
            var sound = shown.Object.Add(new PlaySoundEffect { soundFX = SoundName.Level_Up });
            page.Button(ButtonKind.Red, "-20 %", 200, y, 210, 100, () => factor.Decrease(0.2f));
            page.Button(ButtonKind.Green, "+20 %", 880, y, 210, 100, () =>
            {
                factor.Increase(0.2f);
                sound.Play();
            });
        }
    }

    /// <summary>What campaigns count, and a reward with its description.</summary>
    static void BuildCampaigns(Element page)
    {
        Gallery.MakeLobby();
        GameDataManager.crmCampaignData = [new() { campaignID = 101 }, new() { campaignID = 104 }];
        GameDataManager.CRMTriggerCount["OOR_TIMES_4"] = 2;
        var box = page.Inset(540, 620, 940, 820);
        var text = box.Paragraph("", 470, 400, 860, 740, 32);
        page.Object.Add(new TriggerCRMCount
        {
            open = page.Button(ButtonKind.Green, "Open", 380, 110, 280, 110),
            close = page.Button(ButtonKind.Red, "Close", 700, 110, 280, 110),
            info = text,
            oj = box.Object,
        }).Show();
        var card = page.Inset(540, 1260, 940, 280);
        var reward = page.Object.Add(new RewardDescription { parent = card.Object, rewardIcon = card.Item(150, 140, 200), tmp_Name = card.Title("", 580, 70, 600, 46), tmp_Description = card.Paragraph("", 580, 175, 600, 130, 32) });
        page.Button(ButtonKind.Blue, "What is it?", 540, 1510, 420, 120, () => reward.Show(new BaseRewardData
        {
            type = ResourceType.Equipment, itemId = 2130000, itemType = EquipmentType.Armor, currentRarity = Rarity.Excellent, name = "Road Warden's Coat", description = "Worn by those who came back.",
        }));
    }

    /// <summary>The announcement of the pack for new players.</summary>
    static void BuildStarterNews(Element page)
    {
        var lobby = Gallery.MakeLobby();
        lobby.newFeaturePopup = page.Group(540, 800, 1080, 1920).Panel<NewFeaturePopup>();
        page.Button(ButtonKind.Gold, "Open", 540, 880, 400, 160, () => lobby.newFeaturePopup.SetOpenNewFeatureStarterPack(TutorialStep.UnlockStarterPack)).Object.SiblingIndex = 0;
        lobby.newFeaturePopup.SetOpenNewFeatureStarterPack(TutorialStep.UnlockStarterPack);
    }
}
