using AshBastion.Server;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class EffectTests : WorldTest
{
    [Theory]
    [InlineData(20, 10, 255, 255, 255)]
    [InlineData(21, 10, 239, 193, 37)]
    [InlineData(100, 10, 250, 98, 37)]
    [InlineData(101, 10, 255, 0, 0)]
    [InlineData(0, 0, 255, 255, 255)]
    [InlineData(1, 0, 255, 0, 0)]
    public void DamageIsColouredByItsSize(float damage, float usual, int r, int g, int b) =>
        Assert.Equal(new Color(r, g, b), DamagePopupSpawner.ColorOf(damage, usual));

    [Fact]
    public void DamageNumberReturnsToItsPool()
    {
        EffectTemplates.Add();
        var pool = new SceneObject("Pool").Add<ObjectPooler>();
        ObjectPooler.SharedInstance = pool;
        pool.AddObject(EffectTemplates.DamagePopup, EffectTemplates.DamagePopup, 2, true);
        var enemy = new SceneObject("Enemy").Add<DamagePopupSpawner>();
        enemy._isCritical = true;
        enemy.OnDamageTaken(-12.7f);

        SceneObject number = pool.GetAllPooledObjects(EffectTemplates.DamagePopup)!.Single(o => o.ActiveInHierarchy);
        Assert.Equal("12", number.Get<WorldText>()!.Text);
        Assert.True(number.Children[0].ActiveInHierarchy);
        Run(0.2f);
        Assert.InRange(number.LocalScale.X, 1.5f, 2);
        Run(0.5f);
        Assert.False(number.ActiveInHierarchy);
    }

    [Fact]
    public void EveryHitHasANumberOfItsOwn()
    {
        EffectTemplates.Add();
        var pool = new SceneObject("Pool").Add<ObjectPooler>();
        ObjectPooler.SharedInstance = pool;
        pool.AddObject(EffectTemplates.DamagePopup, EffectTemplates.DamagePopup, 4, false);
        var enemy = new SceneObject("Enemy").Add<DamagePopupSpawner>();
        foreach (int damage in new[] { 1234, 10, 10, 10, 10, 10 })
        {
            enemy.OnDamageTaken(-damage);
        }
        string[] shown = [.. pool.GetAllPooledObjects(EffectTemplates.DamagePopup)!.Where(o => o.ActiveInHierarchy).Select(o => o.Get<WorldText>()!.Text).Order()];
        Assert.Equal(["10", "10", "10", "1234"], shown);
    }

    [Fact]
    public void HitFlashEndsAndLeavesNoTrace()
    {
        var o = new SceneObject("Mob");
        var picture = o.Add<SpriteRenderer>();
        var flash = o.Add<FlashSprite>();
        flash.Flash(Color.Red);
        Run(0.06f);
        Assert.True(picture.Flash > 0.9f);
        Assert.Equal(Color.Red, picture.Color);
        flash.Flash();
        Run(0.08f);
        Assert.True(picture.Flash > 0.9f);
        Run(0.1f);
        Assert.Equal((0, Color.White), (picture.Flash, picture.Color));

        flash.Flash(Color.Red);
        o.SetActive(false);
        Assert.Equal((0, Color.White), (picture.Flash, picture.Color));
        flash.Flash();
        Assert.Equal(0, picture.Flash);
    }

    /// <summary>Its pictures have times of their own. None is cut off by a shorter one, and all are back at the next use.</summary>
    [Fact]
    public void AnEffectEndsWhenAllItsPicturesHaveFaded()
    {
        CombatTemplates.Add();
        FlowTemplates.Add();
        EnemyTemplates.Add(GameTables.Enemy);
        foreach (string name in (string[])[.. StatusTemplates.Pools.Concat(FlowTemplates.Pools).Select(static pool => pool.objectToPool), "Weapons/Thunder", MobBursts.Small])
        {
            var o = Templates.Make(name)!;
            var pictures = o.GetAllInChildren<Pop>(true).ConvertAll(static pop => pop.Get<Drawable>()!);
            for (int use = 1; use < 3 && pictures.Count > 0; use++)
            {
                o.SetActive(true);
                Assert.True(pictures.TrueForAll(static picture => picture.Object.ActiveInHierarchy && picture.Color.A > 0), $"{name}, use {use}");
                int left = 255;
                for (int frame = 0; o.ActiveSelf && frame < 120; frame++)
                {
                    left = pictures.Max(static picture => picture.Color.A);
                    World.Frame(1 / 60f);
                }
                Assert.True(left < 50, $"{name} ends with an opacity of {left}");
                o.SetActive(false);
            }
        }
    }

    [Fact]
    public void ScreenFlashAlwaysEndsHidden()
    {
        ScreenFlash flash = EffectTemplates.MakeScreenFlash();
        flash.FlashEffect(16);
        Run(7.7f);
        Assert.Equal(1, flash.flashPanel.canvasGroup.Alpha);
        Run(0.3f);
        Assert.Equal(0, flash.flashPanel.canvasGroup.Alpha);

        Time.Scale = 0;                     // blinks go on in a pause
        flash.Flash(2);
        Run(0.06f);
        Assert.Equal(1, flash.flashPanel.canvasGroup.Alpha);
        flash.Flash(2);
        Run(0.7f);
        Assert.Equal(0, flash.flashPanel.canvasGroup.Alpha);
    }

    [Fact]
    public void WhatBeckonsDoesSoAsMuchAfterItWasHidden()
    {
        SceneObject start = new("Start"), arrow = new("Arrow"), core = new("Core"), sign = new("Sign");
        start.Add(new Breathing());
        arrow.Add(new Nudging { way = new Vector2(10, 0) });
        core.Add(new ScaleBounce { scaleTo = new Vector3(1.1f), bouncePerSecond = 2 });
        sign.Add(new VerticleBounce { bounceHeight = 0.25f, bouncePerSecond = 3 });
        float[] Stand() => [start.LocalScale.X, arrow.LocalPosition.X, core.LocalScale.X, sign.LocalPosition.Y];
        for (int i = 0; i < 8; i++)
        {
            Run(0.7f);
            Array.ForEach([start, arrow, core, sign], o => o.SetActive(false));
            Run(0.3f);
            Array.ForEach([start, arrow, core, sign], o => o.SetActive(true));
        }
        var seen = Enumerable.Range(0, 100).Select(_ =>
        {
            Run(0.02f);
            return Stand();
        }).ToList();
        Assert.Equal([0.03f, 10, 0.1f, 0.25f], Enumerable.Range(0, 4).Select(i => seen.Max(s => s[i]) - seen.Min(s => s[i])), (a, b) => Math.Abs(a - b) < 0.01f * a);
        Assert.Equal(0.25f, seen.Max(s => s[3]), 0.01f);        // and where it did
    }
}
