/*
 * Checks how a stage runs its objects: hand-over between threads, order of component steps,
 * scenes, templates, sequences, timers, the fixed update rate and the cost of an update. The tests
 * open their own stages, and a new SceneObject joins the stage that is current on its thread, so
 * the stage has to exist first. Components such as CallRecorder and Worker write into lists, which
 * are compared after a known number of stage.Update calls. Game time moves with these calls and
 * not with the wall clock: one update counts as 1/60 s, so waits can be counted in updates.
 */
using System.Collections;

namespace Krelo.Engine.Tests;

public class StageTests
{
    /// <summary>
    /// Recorders of several objects can share one list, so the order of its entries shows the order
    /// of steps across objects and not just within one.
    /// </summary>
    sealed class CallRecorder : Component
    {
        public required List<string> Calls;
        public string Name = "";
        protected internal override void OnCreate() => Calls.Add(Name + " create");
        protected internal override void OnEnable() => Calls.Add(Name + " enable");
        protected internal override void OnStart() => Calls.Add(Name + " start");
        protected internal override void OnUpdate() => Calls.Add(Name + " update");
        protected internal override void OnLateUpdate() => Calls.Add(Name + " late");
        protected internal override void OnPhysicsStep() => Calls.Add(Name + " physics");
        protected internal override void OnDisable() => Calls.Add(Name + " disable");
        protected internal override void OnDestroy() => Calls.Add(Name + " destroy");
    }

    [Fact]
    public void Stage_can_be_lent_to_another_thread()
    {
        using var stage = new Stage();
        SceneObject? made = null;
        // No stage is passed to the new object: it finds the lent one through the thread it is
        // made on, which is why FindByName sees it later.
        stage.RunOnOtherThread(() =>
        {
            made = new("far away");
            stage.Update();
        });
        Assert.False(Stage.Exists);                        // this thread may not use the stage now
        stage.WaitForOtherThread();
        Assert.Same(stage, Stage.Current);
        Assert.Same(made, stage.FindByName("far away"));
        // The exception is kept until WaitForOtherThread throws it with its own type;
        // Assert.Throws would reject a wrapper such as AggregateException. The stage has to come
        // back to this thread even then.
        stage.RunOnOtherThread(() => throw new IOException());
        Assert.Throws<IOException>(stage.WaitForOtherThread);
        Assert.Same(stage, Stage.Current);
    }

    [Fact]
    public void Steps_run_in_order_and_all_objects_are_created_before_any_starts()
    {
        using var stage = new Stage();
        var told = new List<string>();
        var first = stage.Build(() =>
        {
            var a = new SceneObject("a");
            a.Add(new CallRecorder { Calls = told, Name = "a" });
            new SceneObject("b", a).Add(new CallRecorder { Calls = told, Name = "b" });
            return a;
        });
        Assert.Equal(["a create", "a enable", "b create", "b enable"], told);
        stage.Update();
        stage.Update();
        // The four entries checked above are skipped. Starts come once, before the first update
        // step, and a kind of step runs for both objects before the next kind begins. Two updates
        // bring one physics step here, after the late steps of the second.
        Assert.Equal(["a start", "b start", "a update", "b update", "a late", "b late", "a update", "b update", "a late", "b late", "a physics", "b physics"],
            told[4..]);
        told.Clear();
        first.Destroy();
        // Destroy takes effect in the next update. Disable then goes from parent to child but
        // destroy from child to parent, so the destroy step of a parent comes after that of its
        // child.
        Assert.False(first.IsDestroyed);
        stage.Update();
        Assert.Equal(["a disable", "b disable", "b destroy", "a destroy"], told[^4..]);
        Assert.False((bool)first);
    }

    [Fact]
    public void A_hidden_object_is_created_when_it_is_first_shown()
    {
        using var stage = new Stage();
        var told = new List<string>();
        var thing = new SceneObject();
        thing.Hide();
        // The object is already hidden, so create and enable are held back even through an update.
        // Showing it a second time repeats enable but not create.
        thing.Add(new CallRecorder { Calls = told });
        stage.Update();
        Assert.Empty(told);
        thing.Show();
        thing.Hide();
        thing.Show();
        Assert.Equal([" create", " enable", " disable", " enable"], told);
    }

    interface IGreeter;
    class Greeter : Component, IGreeter;
    sealed class LoudGreeter : Greeter;

    [Fact]
    public void Objects_are_found_by_type_name_and_tag_and_some_outlive_their_scene()
    {
        using var stage = new Stage();
        stage.Scenes.Register("inn", () =>
        {
            var room = new SceneObject("room");
            new SceneObject("host", room) { Tag = "host" }.Add<LoudGreeter>();
            var cellar = new SceneObject("cellar", room);
            new SceneObject("guest", cellar).Add<Greeter>();
            // The guest is not hidden itself but sits below the cellar, so a search by name does
            // not find it, and a search by type needs hidden: true to count it.
            cellar.Hide();
            new SceneObject("purse") { OutlivesScenes = true };
        });
        stage.Scenes.Register("road", () => new SceneObject("road"));
        stage.Scenes.Load("inn");
        stage.Update();
        Assert.Equal("room/host", stage.Find<Greeter>()!.Object.ToString());
        Assert.Equal((1, 2), (stage.FindAll<IGreeter>().Count, stage.FindAll<Greeter>(hidden: true).Count));
        Assert.Same(stage.FindByName("host"), stage.FindByTag("host"));
        Assert.Null(stage.FindByName("guest"));
        var told = new List<string>();
        stage.FindByName("room")!.Add(new CallRecorder { Calls = told });         // the object exists already, so the create step runs at once
        Assert.Equal([" create", " enable"], told);

        var room = stage.FindByName("room");
        Assert.Same(room!.GetOrAdd<Prop>(), room.GetOrAdd<Prop>());
        // The room goes with its scene, and the recorder that was added later still gets its last
        // two steps. The purse stays because of OutlivesScenes and comes before the new road among
        // the roots.
        stage.Scenes.Load("road");
        stage.Update();
        Assert.Equal([" disable", " destroy"], told[^2..]);
        Assert.False((bool)room);
        Assert.Equal(["purse", "road"], stage.Roots.Select(r => r.Name));
    }

    [Fact]
    public void Random_numbers_are_repeated_only_with_a_seed()
    {
        int Draw(int? seed)
        {
            using var stage = new Stage(new() { Seed = seed });
            return stage.Random.Next();
        }
        Assert.Equal(Draw(3), Draw(3));
        int first = Draw(null);
        // Two draws without a seed may be equal by chance, so new stages are tried for up to 5
        // seconds until one gives another number.
        Assert.True(SpinWait.SpinUntil(() => Draw(null) != first, 5000));
    }

    /// <summary>Some rules of the game count updates, so their number must not depend on the monitor or the speed of the machine.</summary>
    [Theory]
    [InlineData(144, 10, 600)]
    [InlineData(60, 10, 600)]
    [InlineData(24, 10, 600)]
    [InlineData(2, 10, 100)]                               // even slower: the game slows down instead of freezing
    public void Game_makes_60_updates_a_second_at_any_frame_rate(int pictures, int seconds, int steps)
    {
        using var stage = new Stage();
        // At 24 pictures a second one call is worth 2.5 updates, so the remainder has to carry
        // over to reach 600. At 2 pictures a second a call covers 0.5 s, or 30 updates, but 20
        // calls give 100 in all, which is 5 a call.
        for (int i = 0; i < pictures * seconds; i++) stage.Advance(1.0 / pictures);
        Assert.Equal(steps, stage.Clock.Frame);
        Assert.InRange(stage.Clock.Interpolation, 0, 1);
    }

    [Fact]
    public void Template_is_complete_before_its_create_steps_run()
    {
        using var stage = new Stage();
        var told = new List<string>();
        stage.Templates.Register("UI/Shop", () =>
        {
            var shop = new SceneObject("shop");
            var teller = shop.Add(new CallRecorder { Calls = told });
            // The name is set after Add, yet the create entry already carries it, because Make
            // holds the create steps back until this function has returned.
            teller.Name = "late name";
            return shop;
        });
        var wall = new SceneObject("wall");
        Assert.Same(wall, stage.Templates.Make("UI/Shop", wall)!.Parent);
        Assert.Equal(["late name create", "late name enable"], told);
        Assert.Null(stage.Templates.Make("UI/Shpo"));
    }

    sealed class Worker : Component
    {
        public readonly List<string> Steps = [];

        /// <summary>
        /// Run executes this up to the first yield at once, so the first entry is there before an
        /// update. A yielded enumerator such as Inner has to finish before this one goes on.
        /// </summary>
        public IEnumerator Work()
        {
            Steps.Add("begun");
            yield return null;
            Steps.Add("next frame");
            yield return Wait.Seconds(0.5f);
            Steps.Add("later");
            yield return Inner();
            Steps.Add("done");
        }

        IEnumerator Inner()
        {
            Steps.Add("inner");
            yield return Wait.RealSeconds(0.1f);
        }

        public IEnumerator Fail()
        {
            yield return null;
            throw new InvalidOperationException("on purpose");
        }

        public IEnumerator StopItself()
        {
            yield return null;
            // Stop does not cut off the code that is running: it goes on to the next yield and is
            // not resumed after that. The sequence is found by the name of its method.
            Stop(nameof(StopItself));
            Steps.Add("last words");
            yield return null;
            Steps.Add("never");
        }
    }

    [Fact]
    public void Sequences_wait_stop_when_hidden_and_fail_alone()
    {
        using var stage = new Stage();
        var worker = new SceneObject().Add<Worker>();
        // Throws in the first update while Work runs on the same component; neither Work nor
        // stage.Update may suffer from it.
        worker.Run(worker.Fail());
        var work = worker.Run(worker.Work());
        Assert.Equal(["begun"], worker.Steps);
        stage.Update();
        Assert.Equal("next frame", worker.Steps[^1]);
        stage.Clock.Scale = 0;
        // Wait.Seconds follows the scaled clock, so a second's worth of updates at scale 0 brings
        // its end no nearer.
        for (int i = 0; i < 60; i++) stage.Update();
        Assert.Equal("next frame", worker.Steps[^1]);
        stage.Clock.Scale = 1;
        // 0.5 s is 30 updates, and one more allows for rounding. Work then goes straight on into
        // Inner, whose 0.1 s is 6 updates, again with one to spare.
        for (int i = 0; i < 31; i++) stage.Update();
        Assert.Equal("inner", worker.Steps[^1]);
        for (int i = 0; i < 7; i++) stage.Update();
        Assert.True(work.IsDone);

        worker.Steps.Clear();
        worker.Run(worker.StopItself());
        stage.Update();
        stage.Update();
        Assert.Equal(["last words"], worker.Steps);

        var hidden = worker.Run(worker.Work());
        worker.Object.Hide();
        Assert.True(hidden.IsDone);
    }

    [Fact]
    public void Timers_run_on_while_hidden_until_cancelled()
    {
        using var stage = new Stage();
        var worker = new SceneObject().Add<Worker>();
        int rung = 0;
        void Ring() => rung++;
        worker.After(0.1f, Ring, every: 0.1f);
        worker.Object.Hide();
        // 31 updates are about 0.517 s, enough for the rings due at 0.1, 0.2, 0.3, 0.4 and 0.5 s
        // but not for the sixth.
        for (int i = 0; i < 31; i++) stage.Update();
        Assert.Equal(5, rung);
        // The timer is found by the name of its callback, which has to work for a local function
        // too. The 30 updates that follow would otherwise bring five more rings.
        worker.CancelTimer(nameof(Ring));
        for (int i = 0; i < 30; i++) stage.Update();
        Assert.Equal(5, rung);
    }
}

/// <summary>Runs alone, because other tests would distort the measured times.</summary>
[Collection("alone")]
public class SpeedTests
{
    /// <summary>
    /// Overrides no step, so these 4,500 of the 5,000 objects should add next to nothing to an
    /// update.
    /// </summary>
    sealed class Still : Component;

    sealed class Mover : Component
    {
        protected internal override void OnUpdate() => Object.X += 0.01f;
    }

    [Fact]
    public void Objects_without_steps_take_almost_no_time()
    {
        using var stage = new Stage();
        for (int i = 0; i < 5000; i++)
        {
            var thing = new SceneObject("thing");
            if (i % 10 == 0) thing.Add<Mover>(); else thing.Add<Still>();
        }
        double best = double.MaxValue;
        for (int round = 0; round < 20; round++)
        {
            var watch = System.Diagnostics.Stopwatch.StartNew();
            for (int i = 0; i < 20; i++) stage.Update();
            // The best round counts, because interruptions by the system and first-time
            // compilation can only make a round slower.
            best = Math.Min(best, watch.Elapsed.TotalMilliseconds / 20);
        }
        Assert.True(best < 0.5, $"{best:0.000} ms an update");

        // Counted after 400 updates, when one-time allocations are over, and for this thread
        // alone. A single object allocated in the next 100 updates fails the test.
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++) stage.Update();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}

/// <summary>
/// Test classes join through the same string in their Collection attribute. Classes in this
/// collection run one after another and not in parallel with other collections.
/// </summary>
[CollectionDefinition("alone", DisableParallelization = true)]
public class Alone;
