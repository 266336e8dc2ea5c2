/*
 * Builds the skill chest's own part of the roll screen: a gold counter with a coin fountain, and
 * the boss trial icon on the same spot, of which SetIconBossTrial shows one. CoinShower reuses a
 * fixed set of coins: activation staggers their ages, and each frame moves, fades and throws them
 * again. The roll turns the fountain off through vfxCoin when the count ends.
 */
namespace AshBastion.Game;

public sealed partial class SkillRollUI : ILayout, IWide
{
    void ILayout.Build()
    {
        BuildRing("roll_title_skill");
        bgGold = ring.Group(500, 690, 460, 240, "Gold").Object;
        vfxCoin = bgGold.Group(230, 120, 0, 0, "Coins").Object;
        vfxCoin.Add(new CoinShower());
        bgGold.Image("pickups/coin_3", 230, 62, 130, 130).KeepsProportions = true;
        goldText = bgGold.Title("0", 230, 172, 420, 76).Colour(Kit.NumberText);
        iconBossTrials = ring.Image("IconBossTrial/1", 500, 690, 300, 300).Hidden();

        evolutionShow = RollEvolution.Make(ShowStats);
        BuildLines();
        evolutionShow.MakeParents(ShowStats);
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
            // An age above Life is waiting time: coin 7 starts at 0.9 × 1.5 = 1.35 and stays
            // hidden for 0.45 seconds, so the coins do not appear together.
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
            // Opaque until the last third of its life: at age 0.15 it is 0.15 / 0.9 × 3 = 0.5.
            coin.Picture.Alpha = Math.Min(1, coin.Age / Life * 3);
        }
    }
}
