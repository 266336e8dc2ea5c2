/*
 * Holds one rolled result and hands it over at the moment it is shown. StartAfter stores the skill
 * in waiting and starts a delay, OpenNow empties waiting, and SetStatSkill grants the skill before
 * it fills in the card. StatGold uses the same card for the gold roll, but pays at once and
 * bypasses waiting.
 */
namespace AshBastion.Game;

/// <summary>A result card: shows what was rolled and gives it to the player.</summary>
public sealed class StatSkill : Component
{
    /// <summary>
    /// Ids of the reward records. SkillGenerator.Rewards writes 1100 out to limit the gold reward
    /// to certain modes, so the two must agree.
    /// </summary>
    const int GoldSkill = 1100, HealSkill = 1101;

    public Image BG = null!, icon = null!;
    public Label name = null!;
    public Label decription = null!;
    public Image[] stars = [];

    /// <summary>
    /// The skill that is rolled but not yet given; null when nothing is due.
    /// </summary>
    SkillData? waiting;

    public static StatSkill Make(EngineObject parent, float x, float y)
    {
        var card = parent.Image("BGStat/1", x, y).Named("Result").Hidden();
        var icon = card.Image(null, 99, 86, 118, 118);
        icon.KeepsProportions = true;
        var result = new StatSkill
        {
            BG = card,
            icon = icon,
            name = card.Title("", 400, 48, 410, 42).Left(),
            decription = card.Paragraph("", 530, 118, 670, 90, 32).Left(),
        };
        result.decription.Row = TextRow.Middle;
        result.stars = [.. Enumerable.Range(0, 5).Select(i => card.Image("BGStat/star", 658 + 46 * i, 46, 44, 44))];
        return card.Object.Add(result);
    }

    /// <summary>Opens after some seconds of real time.</summary>
    public void StartAfter(float seconds, SkillData skill)
    {
        waiting = skill;
        // Stays at size zero until SetStatSkill scales it up, or for an evolution its own scene.
        Object.LocalScale = Vector3.Zero;
        Object.SetActive(true);
        this.StartDelayMethodRealTime(seconds, OpenNow);
    }

    /// <summary>Gives what it still holds, once.</summary>
    public void OpenNow()
    {
        if (waiting is { } skill)
        {
            // Emptied before the grant, so that a timer that fires after an early call finds
            // nothing and the level is not given twice.
            waiting = null;
            SetStatSkill(skill);
        }
    }

    public void SetStatSkill(SkillData skill)
    {
        if (skill is EvoSkill)
        {
            AudioManager.Instance.PlaySound(SoundName.Unlock_New_Feature); // its own scene turns it open
        }
        else
        {
            Tweens.Scale(Object, 1, 0.2f).SetUnscaled().SetEase(Ease.OutBack);
        }
        // Comes before the texts and stars, which read the new level: a skill going from 2 to 3
        // shows three stars and texts[2].
        Grant(skill);
        BG.Sprite = ArtLibrary.Find($"BGStat/{Tier(skill)}");
        icon.Sprite = skill is EvoSkill ? ArtLibrary.Find($"Icon/icon_skill_{skill.id}") : skill.GetSprite();
        name.Text = Texts.Say(skill.name);
        var texts = skill.listDescription;
        // The clamp repeats the last text for levels beyond the list; a null or empty list gives
        // no text.
        decription.Text = texts is { Count: > 0 } ? Texts.Say(texts[Math.Clamp(skill.currentLevel - 1, 0, texts.Count - 1)]) : "";
        // Evolutions and rewards have no levels to show, so only the middle one of the five stars
        // is lit.
        bool single = skill is EvoSkill or RewardSkill;
        for (int i = 0; i < stars.Length; i++)
        {
            stars[i].Object.SetActive(single ? i == 2 : i < skill.currentLevel);
            stars[i].Sprite = ArtLibrary.Find(skill is EvoSkill ? "BGStat/star_red" : "BGStat/star");
        }
    }

    static void Grant(SkillData skill)
    {
        var service = SkillGenerator.Instance!;
        var player = Arena.Player!;
        // There is no check against the highest level here; for the chest, CanTakeOneMore has kept
        // to it. A skill rolled twice comes through two cards and rises by one each time.
        skill.currentLevel++;
        skill.ApplyAndNotify(player.Object);
        switch (skill)
        {
            case EvoSkill evolution:
                service.TakeEvolution(evolution);
                break;
            case RewardSkill:
                // Undoes the increment, since the same reward record can be taken again and again.
                skill.currentLevel = 1;
                GiveReward(skill.id, player);
                break;
            default:
                // Unlike OnConfirmUpdateSkill this does not add to skillSelecteds, as the chest
                // draws ordinary skills from that list. A damage total that exists already is
                // kept.
                service.AddTotalDamageSkill(skill.id);
                break;
        }
    }

    /// <summary>What the choices do that are no skills. The level-up menu gives the same.</summary>
    public static void GiveReward(int id, PlayerController player)
    {
        if (id == HealSkill)
        {
            // Heals 30% of the maximum, rounded down: 255 gives 76.
            Arena.Heal(player, (int)(player.playerHealth.maxHP * 0.3f), player.Position2);
        }
        else if (id == GoldSkill)
        {
            player.playerGold.OrNone()?.GainGold(50);
            player.PostNotification(GoldPickup.GoldPickupEvent);
        }
    }

    /// <summary>
    /// The number of the card's background; 4 is also the one StatGold uses.
    /// </summary>
    static int Tier(SkillData skill) => skill switch
    {
        ActiveSkill => 1,
        PassiveEffects => 3,
        RewardSkill => 4,
        _ => 2,
    };

    /// <summary>A result of the gold roll.</summary>
    public void StatGold(int idGold, int GoldReward)
    {
        Object.SetActive(true);
        Tweens.Scale(Object, 1, 0.2f).SetUnscaled().SetEase(Ease.OutBack);
        // Each call pays, so it must be made once per result.
        Arena.Player?.playerGold.OrNone()?.GainGold(GoldReward);
        this.PostNotification(GoldPickup.GoldPickupEvent);
        BG.Sprite = ArtLibrary.Find("BGStat/4");
        icon.Sprite = GoldRollUI.Pack(idGold);
        name.Text = Texts.Say("Gold Reward");
        decription.Text = Texts.Say($"{GoldReward:#,0} Gold");
        foreach (var star in stars)
        {
            star.Object.SetActive(false);
        }
    }
}
