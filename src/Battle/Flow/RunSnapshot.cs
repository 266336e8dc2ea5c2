namespace AshBastion.Game;

/// <summary>
/// Notes where a battle stands, so that it goes on there after the program was closed. Taken with each wave, level-up, chest
/// and revival, and when the program ends.
/// </summary>
public static class RunSnapshot
{
    /// <summary>Where what had lain on the ground lies again: the player looks around before it flies to him.</summary>
    const float Around = 4;     // units

    static readonly (XPType Type, int Worth)[] gems = [(XPType.XP_YELLOW, 200), (XPType.XP_BLUE, 10), (XPType.XP_GREEN, 4), (XPType.XP_MINI, 1)];

    static GameController? Game => GameController.instance.OrNone();
    static MapInitializer Map => MapInitializer.instance!;

    /// <summary>A run that was broken off is still being put together: what it had is in the save, and not yet in the battle.</summary>
    public static bool IsRestoring => GameDataManager.Instance.OrNone()?.isLoadStageProgress == true && Game is { isComplete: false };

    /// <summary>Writes it down without holding up the battle.</summary>
    public static void KeepSoon()
    {
        if (Take())
        {
            SaveSystem.SaveSoon();
        }
    }

    /// <summary>The program may end: what is being handed over is handed over now.</summary>
    public static void Keep()
    {
        Game?.DeliverChests();
        Take();
        SaveSystem.Save();
    }

    /// <summary>The run was reported, and nothing may bring it back.</summary>
    public static void End()
    {
        SaveSystem.data.countContinue = 0;
        SaveSystem.data.run.isOwed = false;
        Game?.isReported = true;
    }

    internal static bool Take()
    {
        if (IsRestoring || Game?.isReported == true || !MapInitializer.instance.Alive())
        {
            return false;
        }
        var save = SaveSystem.data;
        var horde = Map.hordeSpawner;
        save.stageTimeMilestone = horde.currentWave?.timeStart ?? save.stageTimeMilestone;
        save.enemyKilled = Map.enemyKilled;
        if (GameDataManager.Instance.OrNone()?.isLoadStageProgress != true)
        {
            save.countContinue = 3;     // and no more: one that goes on has what is left of them
        }
        var run = save.run = new BrokenOffRun
        {
            isOwed = true,
            session = GameDataManager.userEnergyData?.gameSessionID ?? "",
            time = Map.gameTimer.timer,
            dailyTime = Map.gameTimer.dailyChallengeTimer,
            fallen = horde.Fallen,
            bossesLeft = Map.bossSpawner.HealthLeft,
            isCleared = horde.isClearedFloor || Map.bossSpawner.isOver,
            elites = Map.eliteKilled,
            bosses = Map.bossKilled,
            designs = Map.numberDesignDrop,
            equipments = Map.numberEquipmentDrop,
            gadgets = Map.numberGadGetDrop,
            bombs = Map.numberBomb,
            magnets = Map.numberMagnet,
            hearts = Map.numberHeart,
            hasGoldChest = Map.OwesGoldChest,
        };
        NoteGround(run);
        if (Game is { } game)
        {
            NoteFlow(game, save);
        }
        if (horde.playerController is { } player && player.Alive() && player.playerXP.Alive())
        {
            save.playerLevel = player.playerXP.level;
            save.exp = player.playerXP.xp;
            save.currentHP_inGame = player.playerHealth.HP;
        }
        if (SkillGenerator.Instance.OrNone() is { skillSelecteds.Count: > 0 } skills)
        {
            save.skills = skills.skillSelecteds.ConvertAll(s => s.Clone()); // the battle goes on raising its own
            save.totalSkillDamages = [.. skills.totalSkillDamages.Select(d => new TotalSkillDamageData(d.Key, d.Value))];
        }
        return true;
    }

    static void NoteFlow(GameController game, SaveData save)
    {
        var run = save.run;
        var menu = game.CurrentState as PowerupMenuState;
        (run.startedFrom, run.floor) = (game.checkPoint_endGame, RunReport.FloorReached);
        run.picks = game.extraPicks - (game.restOfPick > 0 ? 1 : 0);        // one that was begun is noted once, by its rest
        run.restOfPick = menu?.Owed ?? game.restOfPick;
        (run.offered, run.isOfferedForFilm) = (game.offered, game.isOfferedForFilm);
        run.chests += game.OwedChests;
        run.hasGoldChest |= game.goldRollUI.OrNone()?.isOwed == true;
        run.isWon = game.endGame && !game.IsLost;
        if (run.isWon)
        {
            save.countContinue = Math.Max(1, save.countContinue);       // a victory only has to be told, and is never given up
        }
        // Who is paying for his life when the program ends has paid.
        run.isDead = game.playerHealth.isDead && !run.isWon && !Transaction.IsSent;
        run.freeRevivals = game.numberRevivalFree;
        (run.hasRefreshed, run.hasRefreshedForFilm) = (game.hasRefreshed, game.hasRefreshedForFilm);
        save.countRevival = game.numberRevival + (run.isDead && game.RevivalIsOffered ? 1 : 0);
        save.gold = game.playerGold.OrNone() is { } purse ? purse.Gold + (int)purse.goldMultiplier.ModifyMultiplier(game.goldRollUI.OrNone()?.owedGold ?? 0) : save.gold;
    }

    static void NoteGround(BrokenOffRun run)
    {
        foreach (var gem in ExpAutoSpawner.listExp)
        {
            run.lyingExp += gem.amount;
        }
        using var found = Arena.Tagged(Tags.Pickup);
        foreach (var o in found)
        {
            run.lyingGold += o.Get<GoldPickup>()?.amount ?? 0;
        }
        run.chests = Arena.Pool?.GetAllPooledObjects("SkillChest")?.Count(chest => chest.ActiveInHierarchy) ?? 0;
    }

    // ---- and back again ----

    /// <summary>The floor stands and the player is on it: he gets what he had not taken yet, and goes on from there.</summary>
    public static void GoOn()
    {
        if (!IsRestoring)
        {
            Game?.isComplete = true;
            return;
        }
        var (game, run) = (Game!, SaveSystem.data.run);
        game.numberRevivalFree = run.freeRevivals;
        (game.hasRefreshed, game.hasRefreshedForFilm) = (run.hasRefreshed, run.hasRefreshedForFilm);
        game.extraPicks += run.picks;
        if (run.restOfPick > 0)
        {
            game.extraPicks++;
            game.restOfPick = run.restOfPick;
            (game.offered, game.isOfferedForFilm) = (run.offered, run.isOfferedForFilm);
        }
        // Who fell just before his last boss did has won as soon as he lives again.
        bool isOver = run.isWon || run.isCleared && Map.hordeSpawner.CheckIsLastFloor();
        if (!isOver)
        {
            LayOut(run);
        }
        game.isComplete = true;
        if (run.isDead)
        {
            game.playerHealth.AutoKill(true);
        }
        if (isOver)
        {
            game.endGame = game.victoryIsDue = Map.bossSpawner.isOver = true;
            if (GameDataManager.Instance!.playMode == PlayMode.GoldMine)
            {
                game.playerGold.GainGold(run.lyingGold);        // it was on its way to him
            }
        }
        else if (run.isCleared)
        {
            Map.hordeSpawner.ClearFloor();
        }
    }

    static void LayOut(BrokenOffRun run)
    {
        for (int i = 0; i < run.chests; i++)
        {
            Arena.Spawn("SkillChest", Place());
        }
        if (run.lyingGold > 0 && Templates.Make("PF_GoldXPPickup") is { } coins)
        {
            coins.Position2 = Place();
            coins.Get<GoldPickup>()!.setGold((int)CrateType.BagCoin, 0);
            coins.Get<GoldPickup>()!.amount = run.lyingGold;
            coins.SetActive(true);
        }
        int left = (int)run.lyingExp;       // the same worth in fewer gems
        foreach (var (type, worth) in gems)
        {
            for (; left >= worth; left -= worth)
            {
                Arena.Spawn("SmallXP", Place())?.Get<XPPickup>()?.setExp(type);
                Map.BioFuelCount++;
            }
        }
    }

    static Vector2 Place()
    {
        var player = Arena.Player!;
        var at = player.Position2 + Vec.FromAngle(Rng.Range(0f, 360f)) * Rng.Range(0.6f * Around, Around);
        return player.ClampInsideAreaLimit(at.X, at.Y);
    }
}
