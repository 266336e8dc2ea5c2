/*
 * Checks what the painter draws by counting or comparing the pixels of a rendered picture. A test
 * hands its scene to Host.Do, which runs it on the one thread that owns the graphics device, with
 * the world emptied before and after; what the scene returns is asserted back on the test's own
 * thread. Host.Shot draws until the atlas has no work left and then reads the pixels, while
 * DrawOnly draws a single frame, for what Shot's waiting would hide. Places on a canvas are in
 * units of 1080 by 1920, which At turns into pixels of the half-sized picture.
 */
using AshBastion.Engine;
using Microsoft.Xna.Framework;
using Xunit;

namespace AshBastion.Desktop.Tests;

public sealed class DrawingTests
{
    [Fact]
    public void AFigureInPiecesLooksLikeItsPicture()
    {
        (double difference, double light) = Host.Do(host =>
        {
            AddCamera();
            var whole = new SceneObject("whole").Add(new SpriteRenderer("figures/mobs/1210002"));
            Color[] expected = host.Shot();
            // Both would stand in the second picture if this one stayed.
            whole.Destroy();
            new SceneObject("pieces").Add(new FigureRenderer("figures/mobs/1210002") { Shadow = false });
            World.Frame(0);
            Color[] shown = host.Shot();
            // The differences of the three channels are added for each pixel, so the scale goes up
            // to 765 and a mean of 0.3 is very little.
            return (expected.Zip(shown, (a, b) => Math.Abs(a.R - b.R) + Math.Abs(a.G - b.G) + Math.Abs(a.B - b.B)).Average(), expected.Average(c => c.R));
        });
        // Two black pictures would agree perfectly.
        Assert.True(light > 1, "nothing was drawn");
        Assert.InRange(difference, 0, 0.3);
    }

    /// <summary>His head was gone once.</summary>
    [Fact]
    public void WhoLiesOnTheGroundIsWhole()
    {
        (int falling, int lying) = Host.Do(host =>
        {
            AddCamera();
            var figure = new SceneObject("dead").Add(new FigureRenderer("figures/mobs/1210000") { StaysDown = true });
            World.Frame(0.01f);
            figure.Play("Death");
            // The tuple is filled from left to right: the first count comes about 0.34 s after
            // Play, the second about 0.84 s after it.
            return (Seen(0.34f), Seen(0.5f));

            int Seen(float seconds)
            {
                for (float time = 0; time < seconds; time += 0.02f)
                {
                    World.Frame(0.02f);
                }
                // The background is black, so what is brighter than this belongs to the figure.
                return host.Shot().Count(c => c.R + c.G + c.B > 60);
            }
        });
        Assert.InRange(lying, falling * 0.95, falling * 1.05);
    }

    [Fact]
    public void AHitWhitensTheFigureButNotItsOutline()
    {
        (int plain, int flashed, int outline) = Host.Do(host =>
        {
            AddCamera();
            var figure = new SceneObject("hit").Add(new SpriteRenderer("figures/mobs/1210002"));
            Color[] before = host.Shot();
            figure.Flash = 1;
            Color[] after = host.Shot();
            // The outline is what was near this dark colour before the hit and is still near it
            // afterwards.
            int ink = Enumerable.Range(0, before.Length).Count(i => Near(before[i], new Color(0x1c, 0x12, 0x28)) && Near(after[i], before[i]));
            return (before.Count(c => Near(c, Color.White)), after.Count(c => Near(c, Color.White)), ink);
        });
        Assert.True(flashed > plain + 1000, $"{plain} white pixels, then {flashed}");
        Assert.True(outline > 500, $"only {outline} pixels of the outline kept their colour");
    }

    [Fact]
    public void ClipsAndScreensStayInTheirPlaces()
    {
        Color[] shot = Host.Do(host =>
        {
            SceneObject screen = Canvas.Make("Test").Object;
            screen.Add<Clipped>();
            return host.Shot();
        });
        // The clip of 200 by 200 lies around the middle, 540, 960: it reaches from 440 to 640
        // across and from 860 to 1060 down. These two points are inside.
        Assert.Equal(Color.Red, At(shot, 540, 960));
        Assert.Equal(Color.Red, At(shot, 450, 900));
        // These two are outside, and would be red without the clip, because the fill is as large
        // as the screen.
        Assert.Equal(Color.Black, At(shot, 380, 960));
        Assert.Equal(Color.Black, At(shot, 540, 1200));
    }

    /// <summary>A frame that waited for each of them in turn, though all were there, gave up half way.</summary>
    [Fact]
    public void ANewScreenIsWholeInItsFirstFrame()
    {
        // Row 0 holds U+0410 to U+0419 and U+00C0 to U+00C9, and each further row begins ten
        // letters later. So all 120 letters differ, and none can use the picture of another.
        string[] rows = [.. Enumerable.Range(0, 6).Select(row => string.Concat(Enumerable.Range('\u0410' + 10 * row, 10).Concat(Enumerable.Range('\u00c0' + 10 * row, 10)).Select(letter => (char)letter)))];
        (int drawn, int late) = Host.Do(host =>
        {
            SceneObject screen = Canvas.Make("Test").Object;
            for (int i = 0; i < rows.Length; i++)
            {
                screen.Text(rows[i], 540, 200 + 100 * i, 1000, 40);
            }
            // Shot would draw again until nothing is missing.
            host.DrawOnly();
            return (host.Painter.Drawn, Atlas.Working);
        });
        // A machine at its limits may not have made them all yet.
        Assert.InRange(drawn, rows.Sum(row => row.Length) - late, rows.Sum(row => row.Length));
    }

    /// <summary>An icon that was seen before stood coarse in a popup for a while.</summary>
    [Fact]
    public void AnIconIsSharpWhereItOpensLarge()
    {
        (Color[] first, Color[] settled) = Host.Do(host =>
        {
            SceneObject screen = Canvas.Make("Test").Object;
            Image icon = screen.Image("Shop/super_monthly_card", 540, 960, 60, 60);
            host.Shot();
            SceneObject popup = screen.Image("Shop/super_monthly_card", 540, 960, 600, 600).Hidden().Object;
            // The popup is prepared while hidden, and the Shot after it lets the atlas finish
            // before the popup opens.
            Canvas.Prepare(popup);
            host.Shot();
            icon.Object.Destroy();
            popup.SetActive(true);
            Color[] first = host.Shot();
            for (int i = 0; i < 20; i++)
            {
                World.Frame(0.016f);
                host.DrawOnly();
            }
            return (first, host.Shot());
        });
        Assert.Contains(first, c => c.R > 200);
        Assert.Equal(settled, first);
    }

    /// <summary>After the window grew while the lobby was loading, START stood coarse for many seconds.</summary>
    [Theory]
    [InlineData(60, 0.4f, "Q")]
    [InlineData(10, 0.4f, "X")]
    [InlineData(4, 2.5f, "Z")]
    public void AButtonThatBreathesGetsSharpLettersOnASlowMachineToo(int picturesASecond, float after, string letter)
    {
        (Color[] soon, Color[] settled) = Host.Do(host =>
        {
            SceneObject screen = Canvas.Make("Test").Object;
            Show(20, 0.5f);
            Show(60, 0.5f);
            SceneObject start = Show(300, 0);
            Tweens.Scale(start, 1.03f, 0.9f).SetEase(Ease.InOutSine).SetLoops(-1, backAndForth: true);
            Run(after);
            // Without the scale of one, the two pictures would differ in size and not just in
            // sharpness.
            Tweens.Cancel(start);
            start.LocalScale = Vector3.One;
            Color[] soon = host.Shot();
            Run(15);
            return (soon, host.Shot());

            SceneObject Show(float size, float seconds)
            {
                SceneObject label = screen.Text(letter, 540, 960, 600, size).Object;
                host.Shot();
                Run(seconds);
                // Only the label that is shown for 0 seconds stays visible. The ones of 20 and 60
                // were drawn before it and are then hidden.
                label.SetActive(seconds == 0);
                return label;
            }

            void Run(float seconds)
            {
                // At 4 pictures a second, 2.5 s are ten steps of 0.25 s.
                for (float t = 0; t < seconds; t += 1f / picturesASecond)
                {
                    World.Picture(1f / picturesASecond);
                    host.Shot();
                }
            }
        });
        Assert.Contains(settled, c => c.R > 200);
        Assert.Equal(settled, soon);
    }

    [Fact]
    public void ACrowdMakesNoGarbageAndFewBatches()
    {
        (long bytes, int batches, int drawn) = Host.Do(host =>
        {
            AddCamera();
            for (int i = 0; i < 200; i++)
            {
                // Fourteen to a row, from -7 to 6: number 199 stands at 3 - 7 = -4 and 14 * 1.8 -
                // 13 = 12.2.
                var place = new Vector3(i % 14 - 7, i / 14 * 1.8f - 13, 0);
                new SceneObject("mob") { Position = place }.Add(new FigureRenderer($"figures/mobs/{1210000 + i % 4}"));
                new SceneObject("gem") { Position = place }.Add(new SpriteRenderer("pickups/xp_green", DrawLayer.Pickup));
                new SceneObject("number") { Position = place }.Add(new WorldText { Text = (i * 7).ToString() });
            }
            // What is allocated once, on first use, must not count in the measurement below.
            for (int i = 0; i < 30; i++)
            {
                World.Frame(0.016f);
                host.DrawOnly();
            }
            long before = GC.GetAllocatedBytesForCurrentThread();
            for (int i = 0; i < 100; i++)
            {
                World.Frame(0.016f);
                host.DrawOnly();
            }
            return (GC.GetAllocatedBytesForCurrentThread() - before, host.Painter.Batches, host.Painter.Drawn);
        });
        Assert.True(drawn > 2000, $"only {drawn} pictures");
        Assert.InRange(batches, 1, 6);
        // That is 64 bytes a frame, over 100 frames.
        Assert.InRange(bytes, 0, 100 * 64);
    }

    /// <summary>Plates with a picture each, from two textures: all plates, then all pictures, show the same.</summary>
    [Fact]
    public void WhatDoesNotTouchIsDrawnTogetherAndWhatDoesKeepsItsOrder()
    {
        (Color[] shot, int batches) = Host.Do(host =>
        {
            SceneObject screen = Canvas.Make("Test").Object;
            for (int i = 0; i < 12; i++)
            {
                Line(null, Color.Red, i, 0.6f);
                Line("world/common/ground", Color.White, i, 0.3f);
            }
            // Row 5 lies at height 0, the middle of the screen. This line covers the picture drawn
            // there before it, so it cannot join the red plates and makes the third batch.
            Line(null, Color.Blue, 5, 0.1f);
            return (host.Shot(), host.Painter.Batches);

            void Line(string? picture, Color color, int row, float width)
            {
                var line = new SceneObject("line") { Parent = screen }.Add(new LineRenderer { Color = color, StartWidth = width, EndWidth = width });
                line.Sprite = picture is null ? null : ArtLibrary.Find(picture);
                line.Set(new Vector2(-3, row - 5), new Vector2(3, row - 5));
            }
        });
        Assert.Equal(3, batches);
        Assert.Equal(Color.Blue, At(shot, 540, 960));
        // 24 units below the middle is past the picture but still on its plate.
        Assert.Equal(Color.Red, At(shot, 540, 984));
        Assert.NotEqual(Color.Red, At(shot, 540, 1060));
    }

    sealed class Clipped : Graphic
    {
        public override void Paint(IPainter painter, in Placement at, Vector2 size, float alpha)
        {
            painter.PushClip(at, new Vector2(200, 200));
            painter.Fill(at, new Vector2(1080, 1920), Color.Red);
            painter.PopClip();
        }
    }

    static void AddCamera() => new SceneObject("Camera").Add(new Camera());

    /// <summary>
    /// Off by 3 in each channel gives 9 and is near; off by 4 gives 12 and is not.
    /// </summary>
    static bool Near(Color a, Color b) => Math.Abs(a.R - b.R) + Math.Abs(a.G - b.G) + Math.Abs(a.B - b.B) < 12;

    /// <summary>
    /// Pixels run row by row: 540, 984 is column 270 of row 492, at 492 * 540 + 270 = 265950.
    /// </summary>
    static Color At(Color[] shot, int x, int y) => shot[y / 2 * Host.Width + x / 2];
}
