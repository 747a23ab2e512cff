/*
 * Runs tweens on a real stage and compares the values they leave behind with worked numbers. Each
 * test starts a tween, lets time pass through Seconds, which calls Update on the stage sixty times
 * for a second, and then checks the object or widget. Time is counted in updates and not by a
 * clock, so results don't depend on the machine's speed. The test framework creates the class anew
 * for each case, so the stage and the object in the fields are shared only within one.
 */
using System.Collections;
using System.Numerics;

namespace Krelo.Engine.Tests.Moving;

public sealed class TweensTests : IDisposable
{
    /// <summary>
    /// Field initializers run from top to bottom, so the stage exists before the object, which is
    /// given no stage and yet is moved by its updates.
    /// </summary>
    readonly Stage stage = new();
    readonly SceneObject thing = new("thing");

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Rounding keeps the number of updates exact: 0.35 s is 21 updates, even if the product comes
    /// out slightly above 21.
    /// </summary>
    void Seconds(float seconds)
    {
        for (int i = 0; i < MathF.Round(seconds * 60); i++) stage.Update();
    }

    [Fact]
    public void Tween_begins_after_its_delay_and_calls_back_at_its_end()
    {
        int done = 0;
        var run = Tween.Move(thing, new(6, 0), 0.5f, Ease.Linear).Delay(0.5f).Then(() => done++);
        // The tween reads its start when the delay is over, so it goes from 1 to 6 and is at 3.5
        // halfway. A start read at creation would give 3.
        thing.Position = new(1, 0);
        Seconds(0.5f);
        Assert.Equal(1, thing.X, 3);
        Seconds(0.25f);
        Assert.Equal(3.5f, thing.X, 3);
        Assert.False(run.IsDone);
        Seconds(0.25f);
        Assert.Equal((6f, true, 1), (thing.X, run.IsDone, done));
        // Neither call may move an object whose tween has already ended.
        run.Stop();
        run.Reverse();
        Assert.Equal(6, thing.X);
    }

    /// <summary>Each tween begins at the current value and changes nothing else. The reused state keeps nothing of an earlier tween.</summary>
    [Theory]
    [InlineData("move", "at 2 4", "at 5 10"), InlineData("by", "at 2 4", "at 5 10"), InlineData("x", "at 2 2", "at 5 2"), InlineData("y", "at 1 4", "at 1 10")]
    [InlineData("scale", "scale 2.5 3.25", "scale 4 4"), InlineData("punch", "scale 2.71 4.06", ""), InlineData("turn", "angle 45", "angle 90")]
    [InlineData("fade", "alpha 0.4", "alpha 0.1"), InlineData("tint", "#305880ff", "#60a0e0ff"), InlineData("slide", "offset 6 3", "")]
    [InlineData("path", "at 1.75 2", "at 4 2"), InlineData("value", "told 2.5", "told 4")]
    public void Each_kind_of_tween_changes_only_its_own_value(string kind, string quarter, string end)
    {
        var root = new SceneObject("windows");
        root.Add<ScreenRoot>();
        var widget = root.Put<Group>("w", new(0, 0, 0, 0));
        var what = widget.Object;
        float told = 0;
        int others = 0;
        // The second round repeats the same tween after others have run, so anything left in
        // reused state would show.
        for (int round = 0; round < 2; round++)
        {
            what.Position = new(1, 2);
            what.Scale = new(2, 3);
            what.Angle = 30;
            widget.Alpha = 0.5f;
            widget.Tint = "#204060";
            told = 0;
            // After a quarter of the time, "move" is at 1 + 4 / 4 = 2 and 2 + 8 / 4 = 4. "punch"
            // is at 2 × (1 + 0.5 × sin 45°) = 2.71 and ends where it began, so Seen returns
            // nothing.
            var run = kind switch
            {
                "move" => Tween.Move(what, new(5, 10), 1), "by" => Tween.MoveBy(what, new(4, 8), 1),
                "x" => Tween.MoveX(what, 5, 1), "y" => Tween.MoveY(what, 10, 1),
                "scale" => Tween.Scale(what, 4, 1), "punch" => Tween.Punch(what, 0.5f, 1),
                "turn" => Tween.Turn(what, 90, 1), "fade" => Tween.Fade(widget, 0.1f, 1),
                "tint" => Tween.Tint(widget, "#60a0e0", 1), "slide" => Tween.SlideIn(widget, new(8, 4), 1), "path" => Tween.Path(what, [new(4, 2)], 1),
                _ => Tween.Value(what, 2, 4, 1, value => told = value),
            };
            run.Ease(Ease.Linear);
            Seconds(0.25f);
            Assert.Equal(quarter, Seen());
            Seconds(0.75f);
            Assert.Equal((end, true), (Seen(), run.IsDone));
            // This sets a delay, a loop, real time, a callback and a reversal, which must not leak
            // into the next round's tween. Its callback has to come once per round.
            Tween.Move(new SceneObject("other"), new(9, 9), 0.1f).Delay(0.1f).Loop(2, pingPong: true).RealTime().Then(() => others++).Reverse();
            Seconds(1);
            Assert.Equal(round + 1, others);
        }

        // Lists only what differs from the values set at the start of the round, so a tween that
        // also touched something else would add an entry.
        string Seen()
        {
            var all = new List<string>();
            void Tell(string name, Vector2 now, Vector2 before) { if (Vector2.Distance(now, before) > 0.001f) all.Add(FormattableString.Invariant($"{name} {now.X:0.##} {now.Y:0.##}")); }
            Tell("at", what.Position, new(1, 2));
            Tell("scale", what.Scale, new(2, 3));
            Tell("offset", widget.Offset, default);
            if (MathF.Abs(what.Angle - 30) > 0.001f) all.Add(FormattableString.Invariant($"angle {what.Angle:0.##}"));
            if (widget.Alpha != 0.5f) all.Add(FormattableString.Invariant($"alpha {widget.Alpha:0.##}"));
            if (widget.Tint != "#204060") all.Add(widget.Tint.ToString());
            if (told != 0) all.Add(FormattableString.Invariant($"told {told:0.##}"));
            return string.Join(", ", all);
        }
    }

    [Fact]
    public void Ping_pong_loop_can_be_reversed_and_completed()
    {
        int done = 0;
        var run = Tween.MoveBy(thing, new(1, 0), 1, Ease.Linear).Loop(2, pingPong: true).Then(() => done++);
        // One second goes up to 1, and the next quarter comes down to 0.75.
        Seconds(1.25f);
        Assert.Equal(0.75f, thing.X, 3);
        // Played backwards for 0.5 s, it climbs to 1 again and is at 0.75 of the first leg.
        run.Reverse();
        Seconds(0.5f);
        Assert.Equal(0.75f, thing.X, 3);
        run.Reverse();
        // The end of the second leg is the starting point, hence 0.
        run.Complete();
        Assert.Equal((0f, 1, true), (thing.X, done, run.IsDone));
        var back = Tween.Move(thing, new(1, 0), 1, Ease.Linear).Then(() => done++);
        Seconds(0.5f);
        back.Reverse();
        // Going back takes the 0.5 s already played. Arriving at the start also counts as an end
        // and calls back.
        Seconds(0.6f);
        Assert.Equal((0f, 2), (thing.X, done));
    }

    [Fact]
    public void Tweens_of_windows_run_while_the_game_is_paused()
    {
        // With game time standing still, the plain move stays at 0. The fade of a widget runs
        // without being asked to, while the turn of an ordinary object needs RealTime.
        stage.Clock.Scale = 0;
        var root = new SceneObject("windows");
        root.Add<ScreenRoot>();
        var widget = root.Put<Group>("w", new(0, 0, 100, 100));
        Tween.Move(thing, new(1, 0), 0.5f);
        Tween.Fade(widget, 0, 0.5f);
        var real = new SceneObject("real");
        Tween.Turn(real, 90, 0.5f).RealTime();
        Seconds(0.6f);
        Assert.Equal((0f, 0f, 90f), (thing.X, widget.Alpha, real.Angle));
    }

    [Fact]
    public void New_tween_replaces_the_old_one_and_ends_with_its_object()
    {
        int done = 0;
        Tween.Scale(thing, 3, 1).Then(() => done++);
        Seconds(0.2f);
        // Only the second callback may count: 10, not 11.
        Tween.Scale(thing, 0.5f, 0.1f).Then(() => done += 10);
        Seconds(1);
        Assert.Equal((0.5f, 10), (thing.Scale.X, done));

        Tween.Punch(thing, 0.2f, 0.2f);
        Tween.Shake(thing, new(1, 0), 0.2f);
        Seconds(0.1f);
        // Halfway, the punch is near its peak of 0.5 × 1.2 = 0.6.
        Assert.InRange(thing.Scale.X, 0.55f, 0.7f);
        thing.Hide();                                      // nothing stays halfway
        stage.Update();
        Assert.Equal((0.5f, 0f), (thing.Scale.X, MathF.Round(thing.X, 4)));
        thing.Show();
        // This loop would go on forever, so the count of 0 shows that destroying the object
        // removed it.
        Tween.MoveBy(thing, new(0, 1), 0.1f).Loop(-1, pingPong: true);
        thing.Destroy();
        Seconds(0.1f);
        Assert.Equal(0, stage.Service<TweenRunner>().Count);
    }

    [Fact]
    public void Path_is_followed_at_constant_speed()
    {
        // The path is 10 long, so half the time leads to about 5. Equal time for each point would
        // only reach 1.
        Tween.Path(thing, [new(1, 0), new(10, 0)], 1, Ease.Linear, faces: true);
        Seconds(0.5f);
        Assert.InRange(thing.X, 4.6f, 5.4f);
        Assert.Equal(0, thing.Angle, 1);
        Seconds(0.5f);
        Assert.Equal(new Vector2(10, 0), thing.Position);
    }

    sealed class Waiter : Component
    {
        public int Done;
        public IEnumerator Work()
        {
            // The sequence stays here until the tween has ended, and only then sets 100.
            yield return Tween.Value(Object, 0, 10, 0.5f, v => Done = (int)v);
            Done = 100;
        }
    }

    [Fact]
    public void Sequence_can_wait_for_a_tween()
    {
        var waiter = thing.Add<Waiter>();
        waiter.Run(waiter.Work());
        Seconds(0.25f);
        Assert.InRange(waiter.Done, 5, 9);
        Seconds(0.35f);
        Assert.Equal(100, waiter.Done);
    }

    [Fact]
    public void Easing_functions_go_from_0_to_1_without_a_jump()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            float before = 0;
            for (int i = 1; i <= 1000; i++)
            {
                float now = ease.At(i / 1000f);
                // A step is a thousandth of the way, so this allows a slope of up to 30. The first
                // step is compared with 0, which also checks the start.
                Assert.True(MathF.Abs(now - before) < 0.03f, $"{ease} leaps at {i}");
                before = now;
            }
            Assert.Equal(1, before, 3);
        }
    }

    [Fact]
    public void Tweens_allocate_no_memory()
    {
        // Warms up first, so that compiling and filling reused storage aren't measured.
        for (int i = 0; i < 20; i++) Tween.Move(thing, new(i, 0), 0.05f);
        Seconds(0.5f);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++)
        {
            Tween.Move(thing, new(i, 0), 0.05f);
            stage.Update();
        }
        // That is 20 bytes per tween, less than the smallest object on a 64-bit runtime.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 2000);
    }
}
