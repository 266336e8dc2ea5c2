namespace AshBastion.Game;

public sealed partial class SkillRollUI : ILayout, IWide
{
    const float CardPitch = 212;


    void ILayout.Build()
    {
        BGImg = this.Cover(0x000000, 0);
        title = this.Title(LocalizationSystem.GetLocalizedValue("roll_title_skill"), 540, 150, 900, 74).Wide(1820, 560);
        ring = RollRing.Make(this, 540, 850).Wide(700, 716);

        bgGold = ring.Group(500, 690, 460, 240, "Gold").Object;
        vfxCoin = bgGold.Group(230, 120, 0, 0, "Coins").Object;
        vfxCoin.Add(new CoinShower());
        bgGold.Image("pickups/coin_3", 230, 62, 130, 130).KeepsProportions = true;
        goldText = bgGold.Title("0", 230, 172, 420, 76).Colour(Kit.NumberText);
        iconBossTrials = ring.Image("IconBossTrial/1", 500, 690, 300, 300).Hidden();

        nextBtn = this.Button(ButtonKind.Gold, LocalizationSystem.GetLocalizedValue("roll_spin"), 540, 1610, 520, 190).Wide(1820, 760);
        tapToSkipBtn = this.Button(ButtonKind.Blue, LocalizationSystem.GetLocalizedValue("btn_skip"), 540, 1610, 360, 130).Wide(1820, 760);
        gamepadDefaultSelectable = nextBtn;

        ShowStats = this.Cover(0x000000, 0);
        ShowStats.Object.Add(new FillsCanvas());
        evolutionShow = RollEvolution.Make(ShowStats);
        results = [.. Enumerable.Range(0, 5).Select(i => StatSkill.Make(ShowStats, 540, 500 + i * CardPitch))];
        luckyTrainSelecteds = [.. Enumerable.Range(0, 5).Select(_ => LuckyTrainSelected.Make(ShowStats))];
        evolutionShow.MakeParents(ShowStats);
        remuseBtn = this.Button(ButtonKind.Gold, LocalizationSystem.GetLocalizedValue("btn_continue"), 540, 1700, 480, 160).Wide(1820, 1106);
    }

}

/// <summary>Coins that jump out while the gold counts up.</summary>
sealed class CoinShower : Component
{
    const int Coins = 14;
    const float Life = 0.9f;        // seconds

    readonly (Image Picture, Vector2 Speed, float Age)[] coins = new (Image, Vector2, float)[Coins];

    public override void OnActivated()
    {
        for (int i = 0; i < Coins; i++)
        {
            var picture = coins[i].Picture ?? Object.Image("pickups/coin_1", 0, 0, 56, 56);
            coins[i] = (picture, default, Life * (1 + (float)i / Coins));
            picture.Object.SetActive(false);
        }
    }

    public override void FrameTick()
    {
        for (int i = 0; i < Coins; i++)
        {
            ref var coin = ref coins[i];
            coin.Age -= Time.UnscaledDelta;
            var o = coin.Picture.Object;
            if (coin.Age <= 0)
            {
                coin.Age = Life;
                coin.Speed = new Vector2(Rng.Range(-260f, 260f), Rng.Range(420f, 680f));
                o.LocalPosition = Vector3.Zero;
            }
            o.SetActive(coin.Age <= Life);
            coin.Speed.Y -= 1500 * Time.UnscaledDelta;
            o.LocalPosition += new Vector3(coin.Speed * Time.UnscaledDelta, 0);
            coin.Picture.Alpha = Math.Min(1, coin.Age / Life * 3);
        }
    }
}
