using System.Collections;

namespace AshBastion.Game;

/// <summary>The way back to life for tokens, gems or a video. Each offer of a battle costs twice the one before.</summary>
public sealed class RevivalUI : UITweener
{
    public const int GEM_VALUE_REVIVAL = 80;

    const int Countdown = 10; // it only urges: the offer stays, and the 0 with it

    public SceneObject popupRevival = null!;
    public Button closeBtn = null!, adsRevivalBtn = null!, gemRevivalBtn = null!, coinRevivalBtn = null!;
    public Label numberText = null!, gemText = null!, livesAmount = null!, gemsAmount = null!, tokenText = null!, freeText = null!;

    /// <summary>Why nothing is left to press. Stands where the seconds and what he owns do.</summary>
    public Label usedUp = null!;

    int countRevival, priceTokenRevival, priceGemRevival;
    bool checkClick;
    Routine? counting;

    static GameController Game => GameController.instance!;
    static LoginData Player => GameDataManager.LoginData;

    /// <summary>An answer got lost: the server may have taken the price. The same press is another attempt, and costs no more.</summary>
    static bool MayBePaid => Protocol_Set.MayBeDone(Api.Revive);

    public override void OnCreated()
    {
        closeBtn.AddListener(CloseRevival);
        adsRevivalBtn.AddListener(WatchAdsRevival);
        gemRevivalBtn.AddListener(GemBuyRevival);
        coinRevivalBtn.AddListener(CoinRevival);
    }

    public override void Show()
    {
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        PellowTracking.Track_Client_Popup("revival", "open");
        priceTokenRevival = 1 << countRevival;
        priceGemRevival = GEM_VALUE_REVIVAL << countRevival;
        countRevival++;
        checkClick = false;
        ShowUsedUp(false);
        adsRevivalBtn.Interactable = coinRevivalBtn.Interactable = true;

        bool hasTokens = Player.reviveToken >= priceTokenRevival;
        coinRevivalBtn.Object.SetActive(hasTokens);
        gemRevivalBtn.Object.SetActive(!hasTokens);
        gemRevivalBtn.Interactable = Player.gem >= priceGemRevival; // one press counts: none is lost on what he cannot pay
        Game.revivalUI.gamepadDefaultSelectable = hasTokens ? coinRevivalBtn : adsRevivalBtn;
        gemText.Text = Kit.Number(priceGemRevival);
        gemText.Colour(Player.gem >= priceGemRevival ? 0xffffff : 0xff0000);
        tokenText.Text = Kit.Number(priceTokenRevival);
        Array.ForEach([gemText, tokenText, freeText], Centre);
        livesAmount.Text = $"{Player.reviveToken}/{priceTokenRevival}";
        gemsAmount.Text = UtilityGame.ConvertKMT(Player.gem);
        StopRoutine(counting);
        counting = StartRoutine(CountDown());
    }

    /// <summary>An icon and its price stand in the middle of their button, however long the price is.</summary>
    static void Centre(Label price) => price.Object.Parent!.Get<Element>()!.Place(320 - (68 + price.PreferredWidth) / 2, 104);

    IEnumerator CountDown()
    {
        for (int left = Countdown; left >= 0; left--)
        {
            numberText.Text = left.ToString();
            numberText.Object.LocalScale = new Vector3(1.3f);
            Tweens.Scale(numberText.Object, 1, 0.3f).SetUnscaled();
            yield return Wait.RealSeconds(1);
        }
    }

    public override void Hide() { }

    public override void SetOff() { }

    // ---- the three prices. Only the first press of a showing counts, whatever comes of it but a lost answer ----

    public override void FrameTick()
    {
        if (checkClick)
        {
            adsRevivalBtn.Interactable = gemRevivalBtn.Interactable = coinRevivalBtn.Interactable = false;     // the end of a payment gives its button back
            ShowUsedUp(!Transaction.IsRunning);
        }
    }

    void ShowUsedUp(bool isUsedUp)
    {
        usedUp.Hidden(!isUsedUp);
        numberText.Hidden(isUsedUp);
        livesAmount.Object.Parent!.SetActive(!isUsedUp);
        gemsAmount.Object.Parent!.SetActive(!isUsedUp);
    }

    bool Choose()
    {
        if (checkClick)
        {
            return false;
        }
        checkClick = true;
        PellowTracking.Track_Client_Popup("revival", "click");
        return true;
    }

    public void WatchAdsRevival()
    {
        if (!Choose())
        {
            return;
        }
        Transaction.ForFilm(adsRevivalBtn, "RevivalRewardVideo", () => Protocol_Set.Protocol_Revival_Request("Ads", 0, reply =>
        {
            if (reply.errorCode == 0)
            {
                PellowTracking.Track_Client_Respawn("video_ad", 0, 0);
                Revival(true);
            }
        }, null), OnRefused);
    }

    public void GemBuyRevival()
    {
        int before = Player.gem;
        if (!Choose() || before < priceGemRevival && !MayBePaid)
        {
            return;
        }
        Transaction.Run(gemRevivalBtn, () => Protocol_Set.Protocol_Revival_Request("Gem", priceGemRevival, reply =>
        {
            if (reply.errorCode == 0)
            {
                Player.gem = reply.data.gem;
                PellowTracking.Track_Client_Respawn("gem", reply.data.gem - before, 0);
                Revival(false);
            }
        }, null), OnRefused, isOnlyChance: true);
    }

    public void CoinRevival()
    {
        int before = Player.reviveToken;
        if (!Choose())
        {
            return;
        }
        if (before <= 0 && !MayBePaid)
        {
            Log.Error("Not enough Revive Toke");
            return;
        }
        Transaction.Run(coinRevivalBtn, () => Protocol_Set.Protocol_Revival_Request("ReviveToken", priceTokenRevival, reply =>
        {
            if (reply.errorCode == 0)
            {
                Player.reviveToken = reply.data.revive_token;
                PellowTracking.Track_Client_Respawn("live", 0, reply.data.revive_token - before);
                Revival(false);
            }
        }, null), OnRefused, isOnlyChance: true);
    }

    /// <summary>The end of the payment has given its own button back, and no other.</summary>
    void OnRefused() => checkClick = !MayBePaid;

    bool IsOpen => this.Alive() && Object.ActiveInHierarchy;

    public void CloseRevival()
    {
        if (Transaction.IsRunning)
        {
            return; // what is being paid for must not be thrown away
        }
        PellowTracking.Track_Client_Popup("revival", "click");
        PauseController.SharedInstance!.UnPause();
        Game.numberRevival = 0;
        Game.revivalUI.Hide();
        PellowTracking.Track_Client_Popup("revival", "close");
        Game.ChangeState<PlayerDeadState>();
    }

    public void Revival(bool reviveWithHalfHP)
    {
        if (!IsOpen)
        {
            return;
        }
        Game.revivalUI.Hide();
        BackToLife.Run(reviveWithHalfHP);
    }
}

/// <summary>Brings the player back, with room to breathe.</summary>
public static class BackToLife
{
    const float Protected = 1; // seconds of real time

    public static void Run(bool withHalfHealth)
    {
        var game = GameController.instance!;
        var player = AIController.SharedInstance!.Player;
        var health = player.playerHealth;
        health.HP = withHalfHealth ? health.maxHP / 2f : health.maxHP;
        health.onMaxHealthChange.Invoke(health.maxHP);
        health.onHealthChange.Invoke(health.HP);
        player.playerCollider.TakeBackDeath();
        player.ChangeState<IdleState>();
        PauseController.SharedInstance!.UnPause();
        GameTimer.SharedInstance!.GoOn();
        player.ShowOn("Revive", new Vector2(0, 1.2f), 1.5f, attached: false);
        game.flashScreen.OrNone()?.Flash(1, 0.5f, 0.2f); // one wants to see him get up
        player.Protect(Protected, inRealTime: true); // some of those around him burst when they die
        Blast(player);
        PlayerController.ClearEnemyShots();
        RunSnapshot.KeepSoon();     // it was paid for
    }

    static void Blast(PlayerController player)
    {
        float bomb = GameDataManager.rewardInGame?.listCrateReward.Find(r => r.crateType == CrateType.Bomb)?.value ?? 0;
        int damage = (int)player.stats[StatType.BulletDamage].ModifyMultiplier(bomb);
        using var enemies = Arena.Tagged(Tags.Enemy);
        foreach (var enemy in enemies)
        {
            enemy.Get<Health>()?.HPChange(-damage, Color.Transparent);
        }
    }
}
