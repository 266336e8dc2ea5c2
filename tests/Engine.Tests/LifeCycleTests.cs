/*
 * Checks when components hear their callbacks, and what becomes of objects that are copied, moved,
 * switched off or destroyed. Teller writes each callback into the static list said, and Said joins
 * the list into one string and empties it, so an assertion sees what came since the last one. The
 * base class resets the world before and after each test, and World.Frame moves it on by the given
 * seconds. Other small components act from inside their own callbacks, where changes to the
 * running lists are hardest.
 */
using System.Collections;
using Microsoft.Xna.Framework;

namespace AshBastion.Engine.Tests;

public sealed class LifeCycleTests : WorldTest
{
    /// <summary>
    /// Static, so that the nested components reach it without a reference. It therefore outlives a
    /// test, and the constructor clears it after the base class has reset the world.
    /// </summary>
    static readonly List<string> said = [];

    class Teller : Component
    {
        public string name = "";
        void Say(string what) => said.Add($"{name}.{what}");
        public override void OnCreated() => Say("created");
        public override void OnActivated() => Say("on");
        public override void OnStarted() => Say("started");
        public override void PhysicsTick() => Say("physics");
        public override void FrameTick() => Say("frame");
        public override void LateFrameTick() => Say("late");
        public override void OnDeactivated() => Say("off");
        public override void OnDestroyed() => Say("destroyed");
    }

    /// <summary>
    /// Created = -1 puts y before x in "created" and "on", while 1 for Started and Tick puts it
    /// after x in the rest. The expected string below depends on both directions.
    /// </summary>
    [RunOrder(Created = -1, Started = 1, Tick = 1)]
    sealed class Ordered : Teller;

    public LifeCycleTests() => said.Clear();

    static string Said()
    {
        string all = string.Join(' ', said);
        said.Clear();
        return all;
    }

    [Fact]
    public void A_scene_creates_all_then_starts_all_then_ticks_in_declared_order()
    {
        Scenes.Add("a", () =>
        {
            new SceneObject("1").Add(new Teller { name = "x" });
            new SceneObject("2").Add(new Ordered { name = "y" });
            new SceneObject("3", active: false).Add(new Teller { name = "asleep" });
        });
        Scenes.Add("b", () => { });
        Scenes.Load("a");
        World.Frame(0.02f);
        Assert.Equal("y.created x.created y.on x.on x.started y.started x.physics y.physics x.frame y.frame x.late y.late", Said());

        // With time standing still no physics step falls due, but the frame callbacks go on.
        Time.Scale = 0;
        World.Frame(0.02f);
        Assert.Equal("x.frame y.frame x.late y.late", Said());

        Scenes.Load("b");
        World.Frame(0.02f);
        Assert.Equal("x.off y.off x.destroyed y.destroyed", Said());
    }

    [Fact]
    public void A_template_copy_is_silent_until_it_is_activated_and_starts_once()
    {
        Templates.Add("test/copy", o => new SceneObject("child", o).Add(new Teller { name = "c" }));
        var copy = Templates.Make("test/copy")!;
        // The copy is inactive, so its component has not even heard OnCreated. That comes with the
        // first activation, directly before OnActivated.
        World.Frame(0.02f);
        Assert.Equal("", Said());
        copy.SetActive(true);
        Assert.Equal("c.created c.on", Said());
        // A millisecond is too short for a physics step, so "c.physics" is missing from what is
        // expected.
        World.Frame(0.001f);
        Assert.Equal("c.started c.frame c.late", Said());
        copy.SetActive(false);
        copy.SetActive(true);
        World.Frame(0.001f);
        Assert.Equal("c.off c.on c.frame c.late", Said());
        Assert.Null(Templates.Make("test/none"));
    }

    [RunOrder(Tick = -7)]
    sealed class Early : Teller;

    sealed class Caller : Component
    {
        public int ticks;

        public override void FrameTick()
        {
            // Just the first tick adds an object. Its order of -7 comes before the Caller's, so it
            // goes in ahead of the one that is ticking. A loop that simply counted on from its old
            // place would then meet the Caller again and make ticks 2.
            if (ticks++ == 0)
            {
                new SceneObject("o").Add(new Early());
            }
        }
    }

    [Fact]
    public void Who_comes_as_the_first_of_an_order_makes_nobody_tick_twice()
    {
        var caller = new SceneObject("o").Add(new Caller());
        World.Frame(0.02f);
        Assert.Equal(1, caller.ticks);
    }

    sealed class Leaver : Component
    {
        public SceneObject? shelter;
        public int steps;

        /// <summary>
        /// Changes the parent while the object is being switched off, so the engine must bear a
        /// change of the tree in the middle of that work.
        /// </summary>
        public override void OnDeactivated() => Object.SetParent(shelter);

        public IEnumerator Leave()
        {
            yield return null;
            Object.SetActive(false);
            steps++; // the step that ends its own object still finishes
            yield return null;
            steps++;
        }
    }

    [Fact]
    public void An_object_may_move_and_end_itself_in_its_own_callbacks()
    {
        var parent = new SceneObject("parent");
        var shelter = new SceneObject("shelter");
        var leaver = new SceneObject("o", parent).Add(new Leaver { shelter = shelter });
        var routine = leaver.StartRoutine(leaver.Leave());
        Run(0.1f);
        // The first frame resumes Leave, which switches its object off and still counts to 1. The
        // routine ends there: in the frames that follow, the second step is not reached.
        Assert.Equal((1, false, shelter), (leaver.steps, routine.IsRunning, leaver.Object.Parent));
        // On an inactive object the routine does not run, and the caller gets a handle that says
        // so, not an exception.
        Assert.False(leaver.StartRoutine(leaver.Leave()).IsRunning);
    }

    [Fact]
    public void What_is_destroyed_counts_as_none()
    {
        var o = new SceneObject("o") { Tag = "Enemy" };
        var c = o.Add(new Teller { name = "c" });
        Assert.Same(o, Find.FirstWithTag("Enemy"));
        o.Destroy();
        Assert.True(c != null, "it lives until the end of the frame");
        World.Frame(0.02f);
        // The variables still hold their references. The component's == counts a destroyed one as
        // null, but "is null" looks at the bare reference, so OrNone has to turn it into a real
        // null first.
        Assert.True(o == null && c == null && c.OrNone() is null);
        Assert.Null(Find.FirstWithTag("Enemy"));
    }

    [Fact]
    public void What_was_begun_before_a_reset_does_not_reach_the_next_world()
    {
        int reached = 0;
        // The promise belongs to the world in which it was made. Called after the reset it is
        // dropped, so reached ends at 10 and not at 11.
        var late = MainThread.Promise();
        World.Reset();
        late(() => reached++);
        MainThread.Promise()(() => reached += 10);
        World.Frame(0.02f);
        Assert.Equal(10, reached);
    }

    [Fact]
    public void Closing_the_program_saves_before_it_ends()
    {
        var heard = new List<string>();
        new SceneObject("o").Add(new Hears { heard = heard });
        App.SendQuit();
        // The second call must tell nobody anything: the list below holds each message once.
        App.SendQuit();
        App.Reset();
        Assert.Equal(["focus False", "pause True", "quit"], heard);
    }

    sealed class Hears : Component
    {
        public List<string> heard = [];
        public override void OnAppFocus(bool focused) => heard.Add($"focus {focused}");
        public override void OnAppPause(bool paused) => heard.Add($"pause {paused}");
        public override void OnAppQuit() => heard.Add("quit");
    }

    [Theory]
    [InlineData(0, 1, 1)]
    [InlineData(90, 2, 2)]
    [InlineData(35, -1, 3)] // a mirrored parent
    public void A_change_of_parent_keeps_the_place_in_the_world(float rotation, float scaleX, float scaleY)
    {
        var parent = new SceneObject("p") { LocalPosition = new Vector3(3, 4, 0), LocalRotation = rotation, LocalScale = new Vector3(scaleX, scaleY, 0) };
        var child = new SceneObject("c") { LocalPosition = new Vector3(-2, 7, 1), LocalRotation = 20 };
        // Without a parent, local and world place are the same, so the child's numbers above are
        // those expected afterwards. SetParent has to work out new local values through the
        // parent's shift, turn and scale, mirrored in the last case.
        child.SetParent(parent);
        Assert.Equal(-2, child.Position.X, 1e-4);
        Assert.Equal(7, child.Position.Y, 1e-4);
        Assert.Equal(20, child.Rotation, 1e-3);
        var point = parent.TransformPoint(parent.InverseTransformPoint(new Vector2(5, 6)));
        Assert.Equal(5, point.X, 1e-4);
        // The parent has no parent itself, so its shift is in world units whatever its rotation,
        // and the child goes from -2 to -1.
        parent.LocalPosition += new Vector3(1, 0, 0);
        Assert.Equal(-1, child.Position.X, 1e-4);
    }
}
