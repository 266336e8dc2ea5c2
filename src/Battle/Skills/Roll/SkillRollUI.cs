/*
 * Runs a skill chest from opening to payout, with the outcome fixed before the ring turns. Open
 * queues Show, where Prepare fills skillLuckyRoll in order of precedence: evolutions, the scripted
 * favourite, random level-ups, then plain rewards. OnRolling draws the gold and animates the
 * count, and Results stops the ring, pays the gold and sends a card to each result line. Entry i
 * of skillLuckyRoll, posSkillRoll and results belong together, so their order must not change in
 * between. The levels themselves are given by StatSkill when a line opens.
 */
using System.Collections;

namespace AshBastion.Game;

/// <summary>The skill chest's roll: one, three or five levels for what the player owns, and run gold.</summary>
public sealed partial class SkillRollUI : RollPanel
{
    /// <summary>
    /// GunFavourite is the prioritySkill value by which a script row asks for the player's chosen
    /// gun.
    /// </summary>
    const int MaxLevel = 5, GunFavourite = 0;

    public Label goldText = null!;
    public Image iconBossTrials = null!;
    public SceneObject bgGold = null!;
    RollEvolution evolutionShow = null!;

    /// <summary>What was rolled, in the order of the roll. A skill that stands in it twice gains two levels.</summary>
    public List<SkillData> skillLuckyRoll = [];

    /// <summary>The ring's slot of each.</summary>
    public List<int> posSkillRoll = [];

    /// <summary>
    /// Drawn when the roll starts and paid in Results; the running count in between is only for
    /// show.
    /// </summary>
    public int goldReward;

    /// <summary>Chests that wait for their roll, with the one that is rolled.</summary>
    public int owed;

    /// <summary>Chests opened in this battle, on the scripted first stage.</summary>
    public int numberOpenLuckytrain;

    /// <summary>
    /// Both also supply the pictures for the ring slots that are not hit.
    /// </summary>
    List<SkillData> skillEvo = [], skillCanUp = [];
    SkillData? addSkill;        // favoured by the script
    Tween? gold;

    static SkillGenerator Service => SkillGenerator.Instance!;

    protected override List<int> Picks => posSkillRoll;

    /// <summary>Shows it now, or after the screen that is open.</summary>
    public void Open()
    {
        owed++;
        var game = GameController.instance!;
        game.OpenChest(() => game.OpenModal(Show));
    }

    public override void Show()
    {
        base.Show();
        Prepare();
        SetIconBossTrial();
        goldText.Text = "0";
        Tweens.Value(Object, 0, Night, 0.3f, a => BGImg.Alpha = a).SetUnscaled();
        evolutionShow.End();
        ring.Open();
        GrowIn(nextBtn);
    }

    void GrowIn(Button button)
    {
        // The shrink started in OnRolling ends by hiding its button, so a leftover one must go
        // before the button is shown again.
        Tweens.Cancel(button.Object);
        button.Object.LocalScale = Vector3.Zero;
        button.Object.SetActive(true);
        Tweens.Scale(button.Object, 1, 0.4f).SetUnscaled().SetDelay(0.35f).SetEase(Ease.OutBack);
        Choose(button);
    }

    public void SetIconBossTrial()
    {
        var data = GameDataManager.Instance!;
        bool trial = data.playMode == PlayMode.Trials;
        bgGold.SetActive(!trial);
        iconBossTrials.Object.SetActive(trial);
        if (trial)
        {
            iconBossTrials.Sprite = ArtLibrary.Find($"IconBossTrial/{data.trialsRequestData?.difficultyLevel}");
        }
    }

    // ---- what is rolled ----

    void Prepare()
    {
        skillEvo = [];
        skillCanUp = [];
        skillLuckyRoll = [];
        // At least one pick, and no more than there are result lines to show them.
        int left = Math.Clamp(numberSelectRnd(), 1, results.Length);
        foreach (var skill in Service.skillSelecteds)
        {
            // An owned skill below level 5 can gain a level. An active one at level 5 offers its
            // evolution instead, if CheckPrereqs agrees, and only once where two bases share it.
            if (skill.currentLevel < MaxLevel && skill is not EvoSkill)
            {
                skillCanUp.Add(skill);
            }
            else if (skill is ActiveSkill active && Service.CheckPrereqs(active) && Service.GetSkillById(active.evoId) is { } evolution
                && !skillEvo.Contains(evolution) && !Service.skillSelecteds.Contains(evolution))
            {
                skillEvo.Add(evolution);
            }
        }
        // Has to stand between the two steps: it looks for the gun in the finished skillCanUp, and
        // may replace the count before anything is taken from it.
        FollowScript(ref left);

        foreach (var evolution in skillEvo.Take(left))
        {
            skillLuckyRoll.Add(evolution);
        }
        left -= skillLuckyRoll.Count;
        // On the second scripted chest the favourite takes all the levels it has room for. At
        // level 3 with three picks left it takes two, and the third is left to chance.
        if (numberOpenLuckytrain == 2 && addSkill is { } favourite)
        {
            for (; left > 0 && CanTakeOneMore(favourite); left--)
            {
                skillLuckyRoll.Add(favourite);
            }
        }
        // Passes a copy, since SelectSkill removes entries while SetItemLuckTrain still needs the
        // whole list.
        SelectSkill([.. skillCanUp], left);
        SetItemLuckTrain();
    }

    /// <summary>How many skills this chest holds.</summary>
    public static int numberSelectRnd()
    {
        var rows = GameDataManager.rewardInGame?.listSkillChestReward ?? [];
        // A draw by weight: with weights 70, 25 and 5, r = 80 becomes 10 after the first row and
        // -15 after the second, so the second row wins. Without rows the loop is skipped and the
        // chest holds one.
        int r = Rng.Range(0, rows.Sum(row => row.weight));
        foreach (var row in rows)
        {
            r -= row.weight;
            if (r < 0)
            {
                return row.rewardItem;
            }
        }
        return 1;
    }

    void FollowScript(ref int number)
    {
        // Outside the first lesson the counter stands still and the rolled number is kept.
        if (!Segment.IsFirstLesson)
        {
            return;
        }
        numberOpenLuckytrain++;
        foreach (var row in GameDataManager.Instance!.skillLuckyTrain?.data ?? [])
        {
            if (row.timeUse == numberOpenLuckytrain)
            {
                number = Math.Clamp(row.type, 1, results.Length);
                if (row.prioritySkill == GunFavourite)
                {
                    // Null when the gun is not owned or is already at level 5; the picks are then
                    // drawn in the usual way.
                    addSkill = skillCanUp.Find(s => s.id == Loadout.GunSelection?.id);
                }
            }
        }
    }

    /// <summary>
    /// Counts the levels this roll has already promised, as currentLevel rises only when the lines
    /// open: level 3 rolled once gives 4 and may be taken again, rolled twice gives 5 and may not.
    /// </summary>
    bool CanTakeOneMore(SkillData skill) => skill.currentLevel + skillLuckyRoll.Count(s => s.id == skill.id) < MaxLevel;

    void SelectSkill(List<SkillData> skills, int left)
    {
        // Each pass either uses up a pick or drops a skill with no room left, so the loop ends. A
        // drawn skill stays in the list and can come again.
        while (left > 0 && skills.Count > 0)
        {
            int k = Rng.Range(0, skills.Count);
            if (CanTakeOneMore(skills[k]))
            {
                skillLuckyRoll.Add(skills[k]);
                left--;
            }
            else
            {
                skills.RemoveAt(k);
            }
        }
        // Picks that no skill could use become rewards, which may repeat. They join skillCanUp so
        // that the ring can show them in other slots too. With no rewards the roll stays shorter.
        if (left > 0)
        {
            var rewards = Service.Rewards();
            for (; left > 0 && rewards.Count > 0; left--)
            {
                skillLuckyRoll.Add(rewards[Rng.Range(0, rewards.Count)]);
            }
            skillCanUp.AddRange(rewards);
        }
    }

    void SetItemLuckTrain()
    {
        posSkillRoll = RollRing.DrawSlots(skillLuckyRoll.Count);
        var others = skillCanUp.Concat(skillEvo).ToList();
        for (int slot = 0; slot < RollRing.Slots; slot++)
        {
            // Turns a slot back into a roll index: with posSkillRoll [3, 1], slot 1 shows
            // skillLuckyRoll[1], slot 3 shows skillLuckyRoll[0], and slot 0 gets -1 and a random
            // filler.
            int at = posSkillRoll.IndexOf(slot);
            var shown = at >= 0 ? skillLuckyRoll[at] : others.Count > 0 ? others[Rng.Range(0, others.Count)] : null;
            ring.icons[slot].Sprite = shown?.GetSprite();
        }
    }

    // ---- the roll ----

    protected override void OnRolling()
    {
        Tweens.Scale(nextBtn.Object, 0, 0.4f).SetUnscaled().SetDelay(0.2f).SetEase(Ease.InBack).OnComplete(() => nextBtn.Object.SetActive(false));
        // The upper bound is exclusive and one draw serves the whole chest: three picks give 420
        // to 657 gold, in steps of three.
        goldReward = Rng.Range(140, 220) * skillLuckyRoll.Count;
        var counter = goldText.Object;
        // Forty legs of 0.15 seconds make 6 seconds, the length of the count below.
        Tweens.Scale(counter, 1.1f, 0.15f).SetUnscaled().SetEase(Ease.InOutSine).SetLoops(40, true);
        gold = Tweens.Value(Object, 0, goldReward, 6, v => goldText.Text = Kit.Number((int)v)).SetUnscaled().SetEase(Ease.Linear)
            .OnComplete(() => vfxCoin.SetActive(false));
    }

    protected override void OfferSkip() => GrowIn(tapToSkipBtn);

    protected override IEnumerator Results()
    {
        ring.Stop();
        // A skipped roll arrives here in the middle of the count. The tweens are stopped first, or
        // they would overwrite the final sum and size.
        gold?.Cancel();
        Tweens.Cancel(goldText.Object);
        goldText.Object.LocalScale = Vector3.One;
        goldText.Text = Kit.Number(goldReward);
        vfxCoin.SetActive(false);
        tapToSkipBtn.Object.SetActive(false);
        yield return Wait.RealSeconds(0.4f);

        LayCards(skillLuckyRoll.Count);
        ShowStats.Object.SetActive(true);
        Tweens.Value(ShowStats.Object, 0, Dark, 0.5f, a => ShowStats.Alpha = a).SetUnscaled();
        yield return Wait.RealSeconds(0.5f);

        LineUp(skillLuckyRoll.Count, remuseBtn);
        // From here on the lines hold what was rolled: before, the chest counts as closed.
        owed--;
        Arena.Player?.playerGold.OrNone()?.GainGold(goldReward);
        this.PostNotification(GoldPickup.GoldPickupEvent);
        // Lines open one after another: an evolution holds back the next by its whole scene, a
        // skill by 0.1 seconds. For evolution, skill, skill the delays are 0, Length and Length +
        // 0.1.
        float delay = 0;
        for (int i = 0; i < skillLuckyRoll.Count; i++)
        {
            if (skillLuckyRoll[i] is EvoSkill)
            {
                evolutionShow.Begin(results[i], skillLuckyRoll[i], ring.Object.LocalPosition, delay);
                delay += RollEvolution.Length;
            }
            else
            {
                Deliver(luckyTrainSelecteds[i], results[i], skillLuckyRoll[i], delay);
                delay += 0.1f;
            }
        }
        yield return Wait.RealSeconds(0.3f);
        GrowIn(remuseBtn);
    }

    /// <summary>A card flies from the ring to its place and opens there.</summary>
    static void Deliver(LuckyTrainSelected card, StatSkill result, SkillData skill, float delay)
    {
        card.SetData(skill);
        Tweens.Scale(card.Object, 1.2f, 0.25f).SetUnscaled().SetDelay(delay).SetEase(Ease.OutBack).OnStart(() =>
        {
            AudioManager.Instance.PlaySound(SoundName.Train_Pop_Up_Expand);
            Tweens.MoveLocal(card.Object, result.Object.LocalPosition, 0.25f).SetUnscaled().SetEase(Ease.OutQuad);
        }).OnComplete(() => Tweens.Scale(card.Object, 0.5f, 0.2f).SetUnscaled().OnComplete(() => card.Object.SetActive(false)));
        // Given by the clock and not by the picture: a level must not hang on a tween.
        result.StartAfter(delay + 0.45f, skill);
    }
}

/// <summary>Carries a result from the ring to its card.</summary>
public sealed class LuckyTrainSelected : Component
{
    public Image icon = null!;

    public static LuckyTrainSelected Make(EngineObject parent)
    {
        var card = parent.Image("ui/battle/roll-card", 540, 850).Hidden();
        var icon = card.Image(null, 104, 100, 140, 140);
        icon.KeepsProportions = true;
        return card.Object.Add(new LuckyTrainSelected { icon = icon });
    }

    /// <summary>The results may be closed while it still flies, or has not begun to.</summary>
    public override void OnDeactivated()
    {
        Tweens.Cancel(Object);
        Object.SetActive(false);
    }

    public void SetPosition(Vector3 place)
    {
        // A running tween would move the card away again, so it is cancelled before the reset. The
        // scale needs resetting because a finished flight leaves it at 0.5.
        Tweens.Cancel(Object);
        Object.LocalScale = Vector3.One;
        Object.LocalPosition = place;
        Object.SetActive(false);
    }

    public void SetData(SkillData skill)
    {
        icon.Sprite = skill.GetSprite();
        Object.SetActive(true);
    }

    /// <summary>
    /// The gold roll flies the same card; here the tier, and not a skill, decides the picture.
    /// </summary>
    public void SetDataGold(int tier)
    {
        icon.Sprite = GoldRollUI.Pack(tier);
        Object.SetActive(true);
    }
}
