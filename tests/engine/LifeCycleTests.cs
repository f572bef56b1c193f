/*
 * Checks when the engine calls components, and how objects are copied, turned and moved, by
 * running it frame by frame. The probes append a word to one shared list whenever the engine calls
 * them, and the tests compare that list with the expected order. Creating a component on a shown
 * object records its first two calls at once, while the later ones need Host.Step or Host.Run. A
 * test therefore clears the list after its setup if the records of the setup would get in the way.
 * The tests of coroutines, copies, rotations and parents look at the objects themselves instead.
 */
using System.Collections;
using System.Numerics;

namespace Ironveil.Tests;

/// <summary>When components are created, run and destroyed, and how objects are copied and placed.</summary>
public class LifeCycleTests : EngineFixture
{
    /// <summary>
    /// Static, so that the nested components can write to it without a reference to the test. It
    /// outlives a single test for the same reason.
    /// </summary>
    static readonly List<string> Calls = [];

    /// <summary>
    /// xUnit creates a new instance for each test, so this removes the records of the test before.
    /// </summary>
    public LifeCycleTests() => Calls.Clear();

    /// <summary>Records the calls that the engine makes to a component.</summary>
    class Probe : Component
    {
        /// <summary>What the records of this component begin with.</summary>
        public string Mark = "";

        protected internal override void WhenCreated() => Calls.Add(Mark + "created");

        protected internal override void WhenEnabled() => Calls.Add(Mark + "enabled");

        protected internal override void WhenStarted() => Calls.Add(Mark + "started");

        protected internal override void EveryFrame() => Calls.Add(Mark + "frame");

        protected internal override void AfterFrame() => Calls.Add(Mark + "after");

        protected internal override void WhenDisabled() => Calls.Add(Mark + "disabled");

        protected internal override void WhenDestroyed() => Calls.Add(Mark + "destroyed");
    }

    /// <summary>A component that runs after those with the default order 0.</summary>
    sealed class Late : Probe
    {
        protected internal override int Order => 50;
    }

    sealed class Faulty : Component
    {
        protected internal override void EveryFrame() => throw new InvalidOperationException("on purpose");
    }

    /// <summary>Hands its first child over to another object when it is shown.</summary>
    sealed class Giver : Component
    {
        /// <summary>
        /// Must be set before the object is first shown, because WhenEnabled uses it. The test adds
        /// this component to a hidden object for that reason.
        /// </summary>
        public Transform Receiver = null!;

        /// <summary>
        /// This changes the parent's children in the middle of showing them, and needs at least one
        /// child.
        /// </summary>
        protected internal override void WhenEnabled() => Transform.Child(0).SetParent(Receiver);
    }

    /// <summary>A component with references and private fields. Only fields marked as stored are copied.</summary>
    sealed class Holder : Component
    {
        public Probe? Inside;
        public SceneObject? Outside;
        public List<Transform> Parts = [];
        [Stored] int stored = 3;
        int notStored = 4;

        /// <summary>
        /// Gives the test access to both private fields. Their initial values 3 and 4 tell it
        /// whether a copy received a value or kept the one from the initializer.
        /// </summary>
        public (int Stored, int NotStored) Values
        {
            get => (stored, notStored);
            set => (stored, notStored) = value;
        }
    }

    /// <summary>
    /// On a shown object, WhenCreated and WhenEnabled have already run when this returns. Anything
    /// the caller sets afterwards, such as Mark, comes too late for these two records.
    /// </summary>
    static T Make<T>(string name = "it", Transform? parent = null) where T : Component, new() =>
        SceneObject.Create(name, parent).Add<T>();

    [Fact]
    public void Component_methods_run_in_order_and_start_waits_for_the_first_frame()
    {
        var late = Make<Late>();
        late.Mark = "late ";
        // The first two records of the late component were made before it had its mark, so they
        // are dropped.
        Calls.Clear();
        Make<Probe>();
        Assert.Equal(["created", "enabled"], Calls);

        Calls.Clear();
        Host.Step();
        // WhenStarted ignores the order: the component that was enabled first starts first.
        Assert.Equal(["late started", "started", "frame", "late frame", "after", "late after"], Calls);

        Calls.Clear();
        // Hiding and showing within one frame gives one record each, but neither "created" nor
        // "started" a second time.
        late.Owner.SetActive(false);
        late.Owner.SetActive(true);
        Host.Step();
        Assert.Equal(["late disabled", "late enabled", "frame", "late frame", "after", "late after"], Calls);
    }

    [Fact]
    public void An_object_is_created_when_it_or_its_parent_is_first_shown()
    {
        var parent = SceneObject.Create("parent");
        parent.SetActive(false);
        var child = Make<Probe>("child", parent.Transform);
        Assert.Empty(Calls);
        // Active is the object's own switch, whereas IsShown also depends on the parents. Here the
        // first is true and the second false.
        Assert.True(child.Owner.Active);
        Assert.False(child.Owner.IsShown);
        Assert.Null(SceneObject.Find("child"));

        parent.SetActive(true);
        Assert.Equal(["created", "enabled"], Calls);
        Assert.Same(child, SceneObject.FindOne<Probe>());
    }

    [Fact]
    public void Destroyed_objects_equal_null_at_the_end_of_the_frame()
    {
        var probe = Make<Probe>();
        SceneObject.Destroy(probe.Owner);
        // This has to use the operator of the component. Assert.NotNull would only look at the
        // reference, which doesn't change when the object is destroyed.
        Assert.True(probe != null);

        Host.Step();
        Assert.True(probe == null);
        // OrNull turns a destroyed component into a real null, which Assert.Null can recognise.
        Assert.Null(probe.OrNull());
        // The list still begins with "created" and "enabled", so only its last two records are
        // compared.
        Assert.Equal(["disabled", "destroyed"], Calls[^2..]);
    }

    [Fact]
    public void An_exception_in_one_component_does_not_stop_the_others()
    {
        Make<Faulty>();
        Make<Probe>();
        Host.Step();
        Host.Step();
        // Two frames with two errors also show that the faulty component keeps being called after
        // its first exception.
        Assert.Equal(2, Calls.Count(c => c == "frame"));
        ExpectError("on purpose", times: 2);
    }

    [Fact]
    public void References_inside_a_copied_object_point_into_the_copy()
    {
        var outside = SceneObject.Create("outside");
        var holder = Make<Holder>("holder");
        holder.Inside = Make<Probe>("child", holder.Transform);
        holder.Outside = outside;
        holder.Parts.Add(holder.Inside.Transform);
        // Both values differ from the initial 3 and 4, so the copy reveals where its own values
        // come from.
        holder.Values = (Stored: 7, NotStored: 8);

        var copy = SceneObject.Copy(holder);
        Assert.Equal("holder(Clone)", copy.Name);
        Assert.NotSame(holder.Inside, copy.Inside);
        Assert.Same(copy.Transform.Child(0).Owner, copy.Inside!.Owner);
        Assert.Same(copy.Inside.Transform, copy.Parts[0]);
        Assert.Same(outside, copy.Outside);
        // The 7 was copied. The 4 is the initial value of a new Holder, not the 8 of the copied
        // one.
        Assert.Equal((Stored: 7, NotStored: 4), copy.Values);
    }

    [Fact]
    public void Coroutines_run_to_their_first_wait_at_once_and_end_when_hidden()
    {
        var steps = new List<string>();
        IEnumerator Inner()
        {
            steps.Add("inner");
            yield return null;
        }

        IEnumerator Run()
        {
            steps.Add("begin");
            yield return Inner();
            steps.Add("frame");
            yield return Wait.Seconds(0.5);
            steps.Add("half a second");
            yield return Wait.Seconds(10);
            steps.Add("never");
        }

        var owner = Make<Probe>();
        var routine = owner.StartRoutine(Run());
        // The inner coroutine starts within the same call, up to its own wait for the next frame.
        Assert.Equal(["begin", "inner"], steps);
        // The inner coroutine ends in this frame, and the outer one goes on in the same frame up
        // to its wait of half a second.
        Host.Step(0.1f);
        Assert.Equal("frame", steps[^1]);
        // Four steps of 0.1 seconds are still short of the half second. The fifth one below
        // reaches it.
        Host.Run(0.4, delta: 0.1f);
        Assert.Equal("frame", steps[^1]);
        Host.Step(0.1f);
        Assert.Equal("half a second", steps[^1]);

        // Hiding the object ends the coroutine for good.
        owner.Owner.SetActive(false);
        owner.Owner.SetActive(true);
        // Eleven seconds are longer than the last wait of ten, so a coroutine that was still alive
        // would add "never".
        Host.Run(11, delta: 0.5f);
        Assert.False(routine.IsRunning);
        Assert.Equal("half a second", steps[^1]);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Kept_objects_survive_a_scene_change()
    {
        var kept = Make<Probe>("kept");
        kept.Owner.KeepAcrossScenes();
        var left = Make<Probe>("left");
        Scenes.StartEmpty("next");
        Assert.True(kept != null && left == null);
        Assert.Equal("next", Scenes.Active.Name);
        Assert.Same(kept, SceneObject.FindOne<Probe>());
    }

    [Fact]
    public void Rotations_read_back_as_written_and_point_the_right_way()
    {
        var transform = SceneObject.Create("turned").Transform;
        transform.LocalEuler = new Vector3(12.345f, -30.1f, 0.7f);
        // Kept to show that a change of position leaves the angles exactly as they were.
        var read = transform.LocalEuler;
        transform.LocalPosition = new Vector3(1, 2, 3);
        Assert.Equal(read, transform.LocalEuler);
        // Angles are read back between 0 and 360.
        Assert.Equal(12.345f, read.X);
        // The yaw of -30.1 is read back as 360 - 30.1 = 329.9.
        Assert.InRange(read.Y, 329.89f, 329.91f);

        transform.LocalEuler = new Vector3(0, 90, 0);
        Assert.True((transform.Forward - Vector3.UnitX).Length() < 1e-5f, "positive yaw turns right");
        transform.LocalEuler = new Vector3(30, 0, 0);
        // At a pitch of 30 degrees, Y is -sin(30°) = -0.5.
        Assert.True(transform.Forward.Y < -0.49f, "positive pitch looks down");
        Assert.Throws<ArgumentException>(() => transform.LocalPosition = new Vector3(float.NaN, 0, 0));

        foreach (var euler in new Vector3[] { new(10, 20, 30), new(350, 200, 5), new(89, 0, 0), new(0, 359, 270) })
        {
            // The angles may differ, but they must mean the same rotation. A quaternion and its negative do.
            var rotation = Angles.ToRotation(euler);
            var angles = Angles.FromRotation(rotation);
            var readBack = Angles.ToRotation(angles);
            Assert.True((readBack - rotation).Length() < 1e-3f || (readBack + rotation).Length() < 1e-3f,
                $"{euler} came back as {angles}");
        }
    }

    [Fact]
    public void A_child_that_moves_away_while_its_parent_is_being_shown_is_enabled()
    {
        var parent = SceneObject.Create("parent");
        parent.SetActive(false);
        parent.Add<Giver>().Receiver = SceneObject.Create("receiver").Transform;
        Make<Probe>("child", parent.Transform);
        parent.SetActive(true);
        Host.Step();
        // The single "created" and "enabled" show that the child was neither left out nor enabled
        // twice when it changed parents.
        Assert.Equal(["created", "enabled", "started", "frame", "after"], Calls);
    }

    [Fact]
    public void Objects_keep_their_world_position_when_they_change_parents()
    {
        var parent = SceneObject.Create("parent").Transform;
        parent.Position = new Vector3(5, 0, 0);
        parent.Euler = new Vector3(0, 90, 0);
        var child = SceneObject.Create("child").Transform;
        var place = new Vector3(1, 2, 3);
        child.Position = place;
        child.SetParent(parent);
        // The parent is at x = 5 and turned by 90 degrees, so the local position has to become
        // (-3, 2, -4) for the child to stay at (1, 2, 3).
        Assert.True((child.Position - place).Length() < 1e-5f);
        Assert.True((parent.ToWorld(child.LocalPosition) - child.Position).Length() < 1e-5f);
        child.SetParent(null, keepWorld: false);
        Assert.Equal(child.LocalPosition, child.Position);
    }
}
