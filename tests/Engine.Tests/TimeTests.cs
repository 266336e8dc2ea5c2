/*
 * Checks the engine's clocks and what hangs on them: the waits of routines, physics steps, long
 * pictures, tweens and the clock of a new scene. Time passes through World.Frame, World.Picture
 * and Run with given seconds, not by the computer's clock, so a test can play an hour in one call.
 * Routines are local iterator methods that write into captured variables, and they run on a bare
 * Host component. Some tests also count the bytes allocated on this thread, after a first round
 * has filled whatever is reused, and two check EventList, whose listeners may change it while it
 * runs.
 */
using System.Collections;
using Microsoft.Xna.Framework;

namespace AshBastion.Engine.Tests;

public sealed class TimeTests : WorldTest
{
    sealed class Host : Component;

    static Host NewHost() => new SceneObject("host").Add<Host>();

    /// <summary>
    /// At scale 1 a frame adds 0.02 s, so 0.1 s takes five frames; at scale 5 it adds 0.1 s and one
    /// is enough. Real time takes five even at scale 0. A framesAfter of -1 means that the wait
    /// does not end.
    /// </summary>
    [Theory]
    [InlineData("null", 1, 1)]
    [InlineData("scaled 0", 1, 1)]
    [InlineData("scaled 0.1", 5, 1)]
    [InlineData("scaled 0.1", 1, 5)]
    [InlineData("scaled 0", -1, 0)] // never, while time stands still
    [InlineData("real 0.1", 5, 0)]
    [InlineData("end", 0, 1)]
    public void A_wait_ends_on_a_later_frame_in_its_own_time(string wait, int framesAfter, float scale)
    {
        Time.Scale = scale;
        var host = NewHost();
        int endedAfter = -1, frame = 0;
        host.StartRoutine(Steps());
        // No wait ends inside StartRoutine, not even one of 0 seconds.
        Assert.Equal(-1, endedAfter);
        for (; frame < 20; frame++)
        {
            World.Frame(0.02f);
        }
        // Started between two frames: the first frame that runs is the first later one, number 0.
        Assert.Equal(framesAfter < 0 ? -1 : Math.Max(0, framesAfter - 1), endedAfter);

        IEnumerator Steps()
        {
            // "scaled " has seven characters, so wait[7..] leaves the number.
            yield return wait switch
            {
                "null" => null,
                "end" => Wait.EndOfFrame,
                _ when wait.StartsWith("real", StringComparison.Ordinal) => Wait.RealSeconds(0.1f),
                _ => Wait.Seconds(float.Parse(wait[7..])),
            };
            endedAfter = frame;
        }
    }

    [Theory]
    [InlineData(25, false)]
    [InlineData(144, false)]
    [InlineData(25, true)]
    [InlineData(144, true)]
    public void What_a_routine_repeats_comes_as_often_on_every_screen(int framesASecond, bool inRealTime)
    {
        int beats = 0;
        NewHost().StartRoutine(Beat());
        Run(30, 1f / framesASecond);
        // 30 s hold 200 beats of 0.15 s. At 25 frames a second a wait ends after four frames, 0.16
        // s; if the next one began from there, only 187 would fit. So what a wait ran over must be
        // taken off the next one.
        Assert.InRange(beats, 199, 201);

        IEnumerator Beat()
        {
            for (; ; beats++)
            {
                yield return inRealTime ? Wait.RealSeconds(0.15f) : Wait.Seconds(0.15f);
            }
        }
    }

    [Fact]
    public void A_wait_in_real_time_that_begins_after_a_hitch_lasts()
    {
        bool isOver = false;
        NewHost().StartRoutine(Show());
        // This frame ends the first wait with a whole second to spare. Were that second taken off
        // the next wait, it would be over at once, and the player would not see what it shows.
        World.Frame(1.5f);
        Run(0.8f);
        Assert.False(isOver);
        Run(0.3f);
        Assert.True(isOver);

        IEnumerator Show()
        {
            yield return Wait.RealSeconds(0.5f);
            yield return Wait.RealSeconds(1);
            isOver = true;
        }
    }

    /// <summary>So no timer of a slow machine runs over its end by more than that. What the player does counts once all the same.</summary>
    [Theory]
    [InlineData(240, 1)]
    [InlineData(50, 1)]
    [InlineData(40, 2)]
    [InlineData(25, 2)]
    [InlineData(10, 5)]
    [InlineData(4, 5)]      // more than is caught up
    public void A_picture_that_took_long_passes_in_frames_as_long_as_a_step(int picturesASecond, int frames)
    {
        // A step is 0.02 s: 1/40 s needs two frames, 1/10 s five. 1/4 s would need more, but is
        // cut to Time.MaxCatchUp, so it gets five as well and passed stays at that limit.
        var counter = new SceneObject("c").Add<FrameCounter>();
        Input.Click(1, 1);
        World.Picture(1f / picturesASecond);
        // The press shows in one frame of the picture, however many there are, and the release is
        // held back until the next picture, so a quick click is seen as both.
        Assert.Equal((frames, 1, 0), (counter.frames, counter.presses, counter.releases));
        Assert.Equal(Math.Min(1f / picturesASecond, Time.MaxCatchUp), counter.passed, 1e-6f);
        World.Picture(1f / picturesASecond);
        Assert.Equal((1, 1), (counter.presses, counter.releases));
    }

    sealed class FrameCounter : Component
    {
        public int frames, presses, releases;
        public float passed;

        public override void FrameTick()
        {
            frames++;
            passed += Time.Delta;
            presses += Input.WasPressed ? 1 : 0;
            releases += Input.WasReleased ? 1 : 0;
        }
    }

    [Fact]
    public void A_routine_runs_to_its_first_wait_at_once_and_waits_for_inner_ones()
    {
        var host = NewHost();
        var steps = new List<int>();
        host.StartRoutine(Outer());
        // Both routines have run up to Inner's wait before StartRoutine returns. Outer goes on
        // when Inner has ended, so 4 comes after 3.
        Assert.Equal([1, 2], steps);
        Run(0.1f);
        Assert.Equal([1, 2, 3, 4], steps);

        IEnumerator Outer()
        {
            steps.Add(1);
            yield return Inner();
            steps.Add(4);
        }

        IEnumerator Inner()
        {
            steps.Add(2);
            yield return null;
            steps.Add(3);
        }
    }

    [Theory]
    [InlineData(1f, 50)]
    [InlineData(0.5f, 25)]
    [InlineData(0f, 0)]
    public void Physics_steps_follow_the_time_scale(float scale, int steps)
    {
        var counter = new SceneObject("c").Add<StepCounter>();
        Time.Scale = scale;
        // 60 frames of 1/60 s against steps of 0.02 s: some frames bring a step and some none. The
        // rest left at the end may cost or add one.
        Run(1, 1 / 60f);
        Assert.InRange(counter.steps, steps - 1, steps + 1);
    }

    [Fact]
    public void After_a_hitch_late_time_is_dropped()
    {
        var counter = new SceneObject("c").Add<StepCounter>();
        World.Frame(3);
        // Three seconds would be 150 steps. Five are made, and the others are not caught up later.
        Assert.Equal(5, counter.steps);
    }

    [Fact]
    public void What_is_under_way_waits_while_the_computer_sleeps()
    {
        var host = NewHost();
        bool isOver = false;
        host.StartRoutine(Wait());
        // An hour in one frame must count for less than the one second waited for, although the
        // hitch of 1.5 s above did end a wait of 0.5 s.
        World.Frame(3600);
        Assert.False(isOver);
        Run(1);
        Assert.True(isOver);

        IEnumerator Wait()
        {
            // The local function Wait hides the class of that name, so the namespace is needed.
            yield return Engine.Wait.RealSeconds(1);
            isOver = true;
        }
    }

    sealed class StepCounter : Component
    {
        public int steps;
        public override void PhysicsTick() => steps++;
    }

    [Fact]
    public void A_tween_starts_from_where_its_target_is_when_it_begins()
    {
        var o = new SceneObject("o");
        bool completed = false;
        Tweens.MoveLocalX(o, 10, 0.1f).SetEase(Ease.Linear).SetDelay(0.1f).OnComplete(() => completed = true);
        // Moved after the tween was made but within its delay, so it has to start from 4. At 0.14
        // s it is 0.04 s under way, 0.4 of its length: 4 + 6 * 0.4 = 6.4.
        o.LocalPosition = new Vector3(4, 0, 0);
        Run(0.14f);
        Assert.Equal(4 + 6 * 0.4f, o.LocalPosition.X, 1e-3);
        Run(0.08f);
        Assert.Equal(10, o.LocalPosition.X, 1e-4);
        Assert.True(completed);
    }

    /// <summary>Who had millions saw a few coins less than none before they were counted.</summary>
    [Fact]
    public void A_tween_never_begins_before_its_start()
    {
        float least = 0;
        // During the delay the tween's own time lies before zero. At an even pace, 0.02 s before
        // the start would already give about -133,000.
        Tweens.Value(null, 0, 2e6f, 0.3f, value => least = Math.Min(least, value)).SetDelay(1);
        Run(1.1f);
        Assert.Equal(0, least);
    }

    [Fact]
    public void A_tween_without_duration_applies_at_once_and_a_cancelled_one_never_completes()
    {
        var o = new SceneObject("o") { Pooled = true };
        Tweens.Scale(o, 0, 0);
        // No frame has run: a duration of 0 takes effect within the call.
        Assert.Equal(0, o.LocalScale.X);
        int completed = 0;
        Tweens.Scale(o, 1, 1).OnComplete(() => completed++);
        Tweens.Scale(o, 1, 1).OnComplete(() => completed++);
        Run(0.1f);
        // Switching a pooled object off cancels its tweens where they are. The scale stays as it
        // was then, and neither callback runs.
        o.SetActive(false); // a pooled object's next life must not meet them
        o.SetActive(true);
        float scale = o.LocalScale.X;
        Run(2);
        Assert.Equal((0, scale, false), (completed, o.LocalScale.X, Tweens.IsTweening(o)));
    }

    [Fact]
    public void Paused_time_stops_scaled_tweens_only()
    {
        var o = new SceneObject("o");
        Time.Scale = 0;
        Tweens.MoveLocalX(o, 1, 0.1f);
        Tweens.MoveLocalY(o, 1, 0.1f).SetUnscaled();
        Run(0.2f);
        // X waits with the stopped time, while Y, set to unscaled, has arrived.
        Assert.Equal(new Vector3(0, 1, 0), o.LocalPosition);
    }

    [Fact]
    public void A_sequence_plays_its_steps_in_turn_and_loops_end_where_they_began()
    {
        var o = new SceneObject("o");
        var order = new List<string>();
        Tweens.Sequence(o)
            .Append(Tweens.MoveLocalX(o, 1, 0.1f).OnComplete(() => order.Add("x")))
            .Join(Tweens.MoveLocalY(o, 1, 0.04f).OnComplete(() => order.Add("y")))
            .AppendInterval(0.1f)
            .AppendCallback(() => order.Add("call"))
            .Append(Tweens.Scale(o, 2, 0.1f).SetLoops(2, backAndForth: true))
            .OnComplete(() => order.Add("end"));
        // The steps lie at 0 to 0.1 s for x, with y joined until 0.04, a pause until 0.2, the
        // call, and two runs of the scale until 0.4. So 0.18 s falls in the pause, and 0.58 s is
        // past the end.
        Run(0.18f);
        Assert.Equal(["y", "x"], order);
        Run(0.4f);
        Assert.Equal(["y", "x", "call", "end"], order);
        // The second run goes back, so the scale ends at 1 and not at 2.
        Assert.Equal(1, o.LocalScale.X, 1e-4);
    }

    [Fact]
    public void What_is_begun_again_makes_no_garbage()
    {
        var host = NewHost();
        var heard = new EventList();
        int ended = 0;
        // One delegate for both rounds, since a new one made inside Begin would count as garbage
        // itself.
        Action end = () => ended++;
        var steps = Steps();
        void Begin()
        {
            Tweens.Sequence(host.Object).Append(Tweens.Scale(host.Object, 2, 0.05f).OnComplete(end)).Append(Tweens.Move(host.Object, default, 0.02f));
            host.StartRoutine(steps);
            heard.Add(end);
            heard.Invoke();
            heard.Remove(end);
            Run(0.1f);
        }
        Begin();
        long before = GC.GetAllocatedBytesForCurrentThread();
        Begin();
        // The first round may allocate, the second may not. In each, end is called by the tween
        // and by the list, and the routine adds one more: 3 * 2 = 6.
        Assert.Equal((0, 6), (GC.GetAllocatedBytesForCurrentThread() - before, ended));

        // IEnumerable and not IEnumerator, so that the one object in steps can be begun a second
        // time.
        IEnumerable Steps()
        {
            yield return Wait.Seconds(0.03f);
            ended++;
        }
    }

    [Fact]
    public void An_old_handle_does_not_touch_what_runs_now()
    {
        var host = NewHost();
        int steps = 0;
        var tween = Tweens.Scale(host.Object, 2, 0.02f);
        var routine = host.StartRoutine(Wait3());
        Run(0.2f);
        Tweens.Scale(host.Object, 5, 0.02f);
        steps = 0;
        host.StartRoutine(Wait3());
        // Both handles belong to runs that are over. Should the engine have put the same objects
        // to use again for the new runs, the handles must notice and leave them alone: the scale
        // still reaches 5 and the routine makes both its steps.
        tween.Cancel();
        routine.Stop();
        Assert.False(tween.IsRunning || routine.IsRunning);
        Run(0.2f);
        Assert.Equal((5, 2), (host.Object.LocalScale.X, steps));

        IEnumerator Wait3()
        {
            yield return null;
            steps++;
            yield return null;
            steps++;
        }
    }

    [Fact]
    public void A_warm_frame_makes_no_garbage()
    {
        for (int i = 0; i < 200; i++)
        {
            var host = NewHost();
            host.Object.Add<StepCounter>();
            host.StartRoutine(Forever());
            Tweens.MoveLocalX(host.Object, 1, 1).SetLoops(-1, true);
        }
        // One second lets the engine's lists grow to the size that 200 hosts need. The second that
        // is measured then has nothing left to grow.
        Run(1);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Run(1);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        static IEnumerator Forever()
        {
            while (true)
            {
                yield return Wait.Seconds(0.05f);
            }
        }
    }

    [Fact]
    public void A_listener_removed_during_the_call_is_not_called_any_more()
    {
        var list = new EventList();
        int second = 0;
        Action other = () => second++;
        list.Add(() => list.Remove(other));
        list.Add(other);
        list.Invoke();
        // The removed listener was in the list when the call began, and is passed over all the
        // same.
        Assert.Equal((0, 1), (second, list.Count));
    }

    [Fact]
    public void A_list_that_changes_while_it_runs_goes_on_as_it_was_and_makes_no_garbage()
    {
        var list = new EventList();
        // Room for 100 from the start, so that the measured call does not make this list grow.
        var heard = new List<char>(100);
        bool inner = false;
        Action b = () => heard.Add('b'), c = () => heard.Add('c');
        list.Add(() =>
        {
            heard.Add('a');
            if (!inner)
            {
                list.Remove(b);
                inner = true;
                list.Invoke();
                inner = false;
                list.Add(b); // to the end
            }
        });
        list.Add(b);
        list.Add(c);
        list.Invoke();
        list.Invoke();
        long before = GC.GetAllocatedBytesForCurrentThread();
        list.Invoke();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // First call: a, the inner call a c, then b c, for b is back in the list and keeps its old
        // place in the call under way. After that the order is a, c, b, so the later calls give a,
        // a c, c b.
        Assert.Equal("aacbc" + "aaccb" + "aaccb", string.Concat(heard));
    }

    [Fact]
    public void The_clock_of_a_new_scene_begins_at_nothing_and_who_outlives_the_old_one_waits_no_longer()
    {
        Scenes.Add("next", static () => { });
        var host = NewHost();
        host.Object.KeepAcrossScenes();
        bool rang = false;
        // Brings the old clock well away from zero, so that a wait that merely kept its end on
        // that clock, at 6 s, would show.
        Run(5);
        host.StartRoutine(Ring());
        Run(0.6f);
        Scenes.Load("next");
        Run(0.2f);
        Assert.Equal(0.2, Time.Now, 0.001);
        Assert.False(rang);
        // 0.6 s before the change and 0.5 s after it make 1.1 s, so the wait of one second must be
        // over, although the new clock stands at 0.5.
        Run(0.3f);
        Assert.True(rang);

        IEnumerator Ring()
        {
            yield return Wait.Seconds(1);
            rang = true;
        }
    }
}
