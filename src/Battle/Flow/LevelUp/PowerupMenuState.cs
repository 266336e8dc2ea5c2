using System.Collections;

namespace AshBastion.Game;

/// <summary>The player chooses a skill: after a level-up, or as a gift at the start.</summary>
public sealed class PowerupMenuState : GameState
{
    const float PauseAfter = 0.1f;          // seconds of real time, as all here: the burst of the level-up starts to move
    const float ShowsChoice = 0.5f, Fades = 0.4f, Shrinks = 0.25f, Immortal = 1.25f;
    const string RefreshVideo = "Refesh_Ads_Skill_Video";

    /// <summary>Shown now. Each time another list.</summary>
    public List<SkillData>? powerupChoices;

    /// <summary>Choices left in this level-up, with the one that is shown.</summary>
    public int count;

    bool checkClick, isOpen, hasChosen;
    int choices;

    /// <summary>Choices that are still to be made.</summary>
    public int Owed => hasChosen ? count - 1 : count;

    static GameSegmentABTestSetting? Flags => GameDataManager.GameSegmentSetting;
    static PlayerController Player => AIController.SharedInstance!.Player;

    public override void OnStarted()
    {
        powerupMenu.refreshBtn.AddListener(OnFreeRefresh);
        powerupMenu.refreshAdsBtn.AddListener(OnAdsRefresh);
        powerupMenu.oncePerBattle.Object.SetActive(Flags?.ReRollPerBattle == true);
        owner.powerupRerollButton.OrNone()?.AddListener(OnReroll);
    }

    static bool HasFreeRefresh => GameDataManager.LoginData.evolve.keyEvolve.Contains(2);

    public override void Enter()
    {
        base.Enter();
        isOpen = hasChosen = false;
        playerXP.WaitForChoice();
        (count, owner.restOfPick) = (owner.restOfPick > 0 ? owner.restOfPick : owner.numberSkillPickOnLevelUp, 0);
        // Nobody would see a death in this moment, and no way back to life would be offered.
        playerHealth.isInvincible.Flip();
        this.StartDelayMethodRealTime(PauseAfter, () =>
        {
            pauseController.Pause();
            playerHealth.isInvincible.UnFlip();
        });
        StartRoutine(OpenNextFrame());
        Sound.SetLowPassFilter(true);
        Player.IsShowTutorialBox = false;
    }

    public override void Exit()
    {
        base.Exit();
        Sound.SetLowPassFilter(false);
    }

    IEnumerator OpenNextFrame()
    {
        yield return null;
        owner.OpenModal(PlayLevelUpAnimation);
    }

    void PlayLevelUpAnimation()
    {
        Sound.PlaySound(SoundName.Popup_Show);
        isOpen = true;
        if (skillGenerator.OfferAgain(owner.offered) is { Count: > 0 } same)
        {
            checkClick = owner.isOfferedForFilm;
            Offer(same);
        }
        else
        {
            GeneratePowerups(false);
        }
        owner.powerupMenuPanel.Show();
        owner.powerupRerollButton.OrNone()?.Object.SetActive(SkillGenerator.CanReroll && !HasFreeRefresh);
        powerupMenu.ConfirmEvent -= OnConfirm;
        powerupMenu.ConfirmEvent += OnConfirm;
    }

    // ---- what is offered ----

    public void GeneratePowerups(bool ClickRefesh)
    {
        var drawn = skillGenerator.GetRandom(owner.numPowerupChoices, ClickRefesh);
        // The menu can only be left by a choice.
        Offer(drawn.Count > 0 ? drawn : [.. skillGenerator.Records.rewardSkills.Take(1)]);
    }

    void Offer(List<SkillData> choices)
    {
        Input.Ignore(Panel.Surprise);       // a press that was still meant for the fight, or for the cards before, must not choose
        powerupChoices = choices;
        (owner.offered, owner.isOfferedForFilm) = (choices.ConvertAll(static skill => skill.id), checkClick);
        powerupMenu.ShowChoices(powerupChoices, owner.numPowerupChoices, Recommended(powerupChoices));
        bool hasOthers = skillGenerator.HasOthers(choices);
        powerupMenu.refreshBtn.Object.SetActive(HasFreeRefresh && !owner.hasRefreshed && hasOthers);
        powerupMenu.refreshAdsBtn.Object.SetActive(CheckShowRefeshAds() && hasOthers);
        Focus.Forget(owner.powerupMenuPanel.Object);        // after a refresh, too, the frame begins on the first card
        RunSnapshot.KeepSoon();     // closing the game deals no other cards
    }

    /// <summary>On the scripted first stage one choice is marked: the index, or -1.</summary>
    int Recommended(List<SkillData> choices)
    {
        var table = GameDataManager.Instance!.skillPriority?.data;
        if (!Segment.IsFirstLesson || GameDataManager.Instance.playMode != PlayMode.Normal || table is null)
        {
            return -1;
        }
        int best = -1, lowest = 10;
        for (int i = 0; i < choices.Count; i++)
        {
            var choice = choices[i];
            bool counts = choice is ActiveSkill || choice is PassiveEffects && !skillGenerator.skillSelecteds.Contains(choice);
            foreach (var entry in table)
            {
                if (counts && entry.skill == choice.id && entry.priority < lowest)
                {
                    (best, lowest) = (i, entry.priority);
                }
            }
        }
        return best;
    }

    /// <summary>
    /// Whether another choice can be had for a video, once the free one is used: both have the same place. Asking forgets the
    /// last press of its button.
    /// </summary>
    public bool CheckShowRefeshAds()
    {
        bool clicked = checkClick;
        checkClick = false;
        return Flags is { } flags
            && !powerupMenu.refreshBtn.Object.ActiveSelf
            && GameDataManager.LoginData.tutorialStep >= TutorialStep.TargetEvolveTab
            && (flags.ReRollPerBattle && !owner.hasRefreshedForFilm || flags.ReRollPerLevel && !clicked || flags.ReRollNoLimit);
    }

    void OnFreeRefresh()
    {
        var before = powerupChoices!;
        RefreshSkill();
        PellowTracking.Track_Client_Refresh_Skill("reroll_free", "free", before, powerupChoices!);
    }

    public void RefreshSkill()
    {
        if (!isOpen)
        {
            return; // a video that ended after the choice
        }
        // The first choices offer weapons only; a refresh must not use one of them up.
        skillGenerator.numActiveSelect--;
        owner.hasRefreshed = true;
        GeneratePowerups(true);
        powerupMenu.Deal();
        owner.powerupRerollButton.OrNone()?.Object.SetActive(false);
        SkillGenerator.CanReroll = false;
    }

    void OnAdsRefresh()
    {
        if (checkClick)
        {
            return;
        }
        checkClick = true;
        powerupMenu.refreshAdsBtn.Object.SetActive(false);
        var before = powerupChoices!;
        AdsManager.instance.OrNone()?.ShowRewardAds(() =>
        {
            owner.hasRefreshedForFilm = true;
            RefreshSkill();
            PellowTracking.Track_Client_Refresh_Skill("reroll_ads", "video_ad", before, powerupChoices!);
        }, RefreshVideo, null, () =>
        {
            checkClick = false;
            powerupMenu.refreshAdsBtn.Object.SetActive(isOpen);
        });
    }

    public void OnReroll()
    {
        var before = powerupChoices!;
        GeneratePowerups(false);
        powerupMenu.Deal();
        owner.powerupRerollButton.OrNone()?.Object.SetActive(false);
        if (Input.HasPad)
        {
            owner.powerupMenuPanel.SelectDefault();
        }
        SkillGenerator.CanReroll = false;
        PellowTracking.Track_Client_Refresh_Skill("reroll_free", "free", before, powerupChoices!);
    }

    // ---- the choice ----

    void OnConfirm(object? sender, SkillData? skill)
    {
        if (skill is null || !isOpen)
        {
            return;
        }
        isOpen = false;
        owner.offered = [];
        Sound.PlaySound(SoundName.Button_Click);
        StartRoutine(EndLevelUpAnimationCR());
        skill.currentLevel++;
        skill.ApplyAndNotify(player);
        Take(skill);
        hasChosen = true;
        RunSnapshot.KeepSoon();
    }

    void Take(SkillData skill)
    {
        switch (skill)
        {
            case RewardSkill { id: 1101 }:
                float healed = playerHealth.maxHP * 0.3f;
                playerHealth.HPChange((int)healed, Color.Transparent);
                Arena.HealNumber(healed, player.Position2);
                break;
            case RewardSkill { id: 1100 }:
                playerGold.GainGold(50);
                this.PostNotification(GoldPickup.GoldPickupEvent);
                break;
            case RewardSkill:
                break;
            case EvoSkill evolution:
                skillGenerator.TakeEvolution(evolution);
                break;
            default:
                skillGenerator.AddTotalDamageSkill(skill.id);
                if (!skillGenerator.skillSelecteds.Contains(skill))
                {
                    skillGenerator.skillSelecteds.Add(skill);
                }
                break;
        }
    }

    IEnumerator EndLevelUpAnimationCR()
    {
        powerupMenu.ConfirmEvent -= OnConfirm;
        owner.powerupRerollButton.OrNone()?.Object.SetActive(false);
        powerupMenu.refreshAdsBtn.Object.SetActive(false);
        yield return Wait.RealSeconds(ShowsChoice);

        var tween = powerupMenu.tween;
        Tweens.Value(tween.plate.Object, 1, 0, Fades, a => tween.plate.Alpha = a).SetUnscaled();
        Tweens.Scale(tween.choiceGroup, 0, Shrinks).SetUnscaled().SetEase(Ease.InBack).OnComplete(OnMenuClosed);
        owner.ModalClosed();    // a chest that waits opens while the cards go
        Player.isImmortal = true;
        int last = ++choices;
        yield return Wait.RealSeconds(Immortal);
        Player.isImmortal = last != choices;    // the next choice protects him anew
    }

    void OnMenuClosed()
    {
        owner.powerupMenuPanel.Hide();
        if (count >= 2)
        {
            count--;
            hasChosen = false;
            pauseController.Pause();
            StartRoutine(OpenNextFrame());
            Sound.SetLowPassFilter(true);
            return;
        }
        pauseController.UnPause();
        if (owner.IsLost)
        {
            owner.ChangeState<PlayerDeadState>();
        }
        else
        {
            owner.ChangeState<CombatState>();
        }
        playerXP.CheckLevelUp();
    }
}
