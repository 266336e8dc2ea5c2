/*
 * Lets a ring roll for packs of gold, then pays them out as cards and may offer the sum again for
 * watching a film. Open marks the gold as owed and queues Show, which draws slots and tiers before
 * the ring opens. Results, once the ring has stopped, turns the draw into amounts and starts one
 * Deliver per card. The lists posGolds and Golds run in parallel, and owedGold holds what the
 * cards have yet to hand over.
 */
using System.Collections;

namespace AshBastion.Game;

/// <summary>The gold chest's roll: three or five packs of run gold.</summary>
public sealed partial class GoldRollUI : RollPanel
{
    const string Video = "X2_Reward_Gold_Chest";

    public Button AdsX2Btn = null!, nextNoAdsBtn = null!;

    /// <summary>The worth of each pick, 0 to 2, and its slot on the ring.</summary>
    public List<int> Golds = [], posGolds = [];

    /// <summary>
    /// Sum of this roll's cards, set to 0 in Show and filled in Results; Double grants it once
    /// more.
    /// </summary>
    public int allGoldReward;

    /// <summary>It was opened and has given nothing yet; then what its cards still bring.</summary>
    public bool isOwed;
    /// <summary>
    /// Results raises it by each card's amount and Deliver takes the same amount off, so it returns
    /// to its old value when all cards have opened.
    /// </summary>
    public int owedGold;

    protected override List<int> Picks => posGolds;

    public override void OnStarted()
    {
        base.OnStarted();
        AdsX2Btn.AddListener(Double);
        nextNoAdsBtn.AddListener(() =>
        {
            PellowTracking.Track_Client_Popup("Gold_Chest", "close");
            Hide();
        });
    }

    /// <summary>After what is open already: a level-up may have come in the same moment.</summary>
    public void Open()
    {
        // Set before queuing, so the gold already counts as owed while the chest waits behind
        // another screen.
        isOwed = true;
        var game = GameController.instance!;
        game.OpenChest(() => game.OpenModal(Show));
    }

    public override void Show()
    {
        base.Show();
        allGoldReward = 0;
        AdsX2Btn.Object.SetActive(false);
        nextNoAdsBtn.Object.SetActive(false);
        Draw();
        ring.Open();
        GrowIn(nextBtn, 1);
        gamepadDefaultSelectable = nextBtn;
    }

    /// <summary>
    /// A roll of 69 gives tier 0, 70 gives tier 1 and 90 gives tier 2.
    /// </summary>
    static int Tier() => Rng.Range(0, 100) switch { < 70 => 0, < 90 => 1, _ => 2 };

    void Draw()
    {
        int count = Rng.Range(0, 100) < 70 ? GoldRoll.FewPacks : GoldRoll.ManyPacks;
        posGolds = RollRing.DrawSlots(count);
        Golds = [.. posGolds.Select(_ => Tier())];
        for (int slot = 0; slot < RollRing.Slots; slot++)
        {
            // With posGolds [4, 0, 2], slot 0 is found at index 1 and shows Golds[1]; a slot that
            // was not drawn gives -1 and shows a random tier that pays nothing.
            int at = posGolds.IndexOf(slot);
            ring.icons[slot].Sprite = Pack(at >= 0 ? Golds[at] : Tier());
        }
    }

    internal static Sprite? Pack(int tier) => ArtLibrary.Find($"Shop/pack_gold_{tier}");

    static void GrowIn(Button button, float delay = 0)
    {
        // A tween still running on the button would fight the new one over its scale.
        Tweens.Cancel(button.Object);
        button.Object.LocalScale = Vector3.Zero;
        button.Object.SetActive(true);
        Tweens.Scale(button.Object, 1, 0.2f).SetDelay(delay).SetUnscaled().SetEase(Ease.OutBack);
    }

    // ---- the roll ----

    protected override void OnRolling() =>
        Tweens.Scale(nextBtn.Object, 0, 0.2f).SetUnscaled().SetEase(Ease.InBack).OnComplete(() => nextBtn.Object.SetActive(false));

    protected override void OfferSkip()
    {
        GrowIn(tapToSkipBtn);
        Choose(tapToSkipBtn);
    }

    static int Smallest()
    {
        bool daily = GameDataManager.Instance!.playMode == PlayMode.DailyChallenge;
        int stage = daily ? GameDataManager.LoginData.dataStage.idStageCurrent : RunReport.StageId;
        return GoldRoll.Smallest(RunReport.NumericalOrder(stage), daily);
    }

    protected override IEnumerator Results()
    {
        ring.Stop();
        vfxCoin.SetActive(false);
        tapToSkipBtn.Object.SetActive(false);
        yield return Wait.RealSeconds(0.8f);
        ShowStats.Object.SetActive(true);
        Tweens.Value(ShowStats.Object, 0, Dark, 1, a => ShowStats.Alpha = a).SetUnscaled();
        LineUp(Golds.Count, remuseBtn, AdsX2Btn, nextNoAdsBtn);
        LayCards(Golds.Count);
        int worth = Smallest();
        // No yield lies between here and the end of the loop, so the debt passes from isOwed to
        // owedGold within one step.
        isOwed = false;
        for (int k = 0; k < Golds.Count; k++)
        {
            int amount = GoldRoll.Tiers[Golds[k]] * worth;
            allGoldReward += amount;
            owedGold += amount;
            StartRoutine(Deliver(luckyTrainSelecteds[k], results[k], Golds[k], amount, 0.1f * k));
        }
        // The last card starts after 0.1 * (count - 1) seconds and needs 0.4, so the buttons
        // follow 0.2 seconds later: with three cards at 0.8 instead of 0.6.
        yield return Wait.RealSeconds(0.1f * Golds.Count + 0.5f);
        bool doubles = GameDataManager.Instance!.playMode == PlayMode.Normal && GameDataManager.GameSegmentSetting.X2GoldChest;
        if (doubles)
        {
            GrowIn(AdsX2Btn, Canvas.IsWide ? 0 : Surprise);     // in an upright window it comes under the pointer that has just skipped
            GrowIn(nextNoAdsBtn);
            Choose(nextNoAdsBtn);       // who hurries on wants to fight, not to watch a film
        }
        else
        {
            GrowIn(remuseBtn);
            Choose(remuseBtn);
        }
    }

    /// <summary>A card flies from the ring to its place and opens there.</summary>
    IEnumerator Deliver(LuckyTrainSelected card, StatSkill result, int tier, int amount, float delay)
    {
        yield return Wait.RealSeconds(delay);
        card.SetDataGold(tier);
        Tweens.Scale(card.Object, 1.2f, 0.2f).SetUnscaled();
        Tweens.MoveLocal(card.Object, result.Object.LocalPosition, 0.2f).SetUnscaled();
        yield return Wait.RealSeconds(0.2f);
        Tweens.Scale(card.Object, 0.5f, 0.2f).SetUnscaled();
        yield return Wait.RealSeconds(0.2f);
        card.Object.SetActive(false);
        result.Object.LocalScale = Vector3.Zero;
        // Taken off in the same step as the card pays, so no amount is both owed and given.
        owedGold -= amount;
        result.StatGold(tier, amount);
    }

    void Double()
    {
        PellowTracking.Track_Client_Popup("Ads_X2_Reward_Gold_Chest", "click");
        Transaction.ForFilm(AdsX2Btn, Video, () =>
        {
            // The panel may have closed before the film's callback arrives; then nothing is
            // granted or tracked.
            if (Object.ActiveInHierarchy)
            {
                GameController.instance!.player.GetInChildren<PlayerGold>()?.GainGold(allGoldReward);
                PellowTracking.Track_Client_Get_Ingame_Item("GoldChest", allGoldReward);
                Hide();
            }
        });
    }
}

public sealed partial class GoldRollUI : ILayout, IWide
{
    /// <summary>
    /// Must run before OnStarted and Results, which use the buttons and the coin group made here.
    /// </summary>
    void ILayout.Build()
    {
        BuildRing("roll_title_gold", "-gold");
        BGImg.Alpha = Night;
        ring.pace = RollRing.Pace.Gold;
        vfxCoin = ring.Group(500, 690, 0, 0, "Coins").Object;
        vfxCoin.Add(new CoinShower());
        BuildLines();
        AdsX2Btn = this.Button(ButtonKind.Gold, Texts.Of("roll_double"), 540, 1630, 480, 150);
        AdsX2Btn.Film(70, 64);
        AdsX2Btn.Wide(2030, 1106);
        nextNoAdsBtn = this.Button(ButtonKind.Blue, Texts.Of("btn_no_thanks"), 540, 1790, 360, 110).Wide(1580, 1106);
    }
}
