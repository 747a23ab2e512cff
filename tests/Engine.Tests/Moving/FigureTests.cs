using System.Numerics;

namespace Krelo.Engine.Tests.Moving;

public class FigureTests
{
    static Figure Make(string name, Stage stage, SceneObject? parent = null) => new SceneObject(name, parent, stage).Add<Figure>(f => f.Name = name);

    static void Play(Figure figure, int updates) { for (int i = 0; i < updates; i++) figure.Advance(Clock.Tick); }

    [Fact]
    public void Every_clip_of_every_figure_plays_without_errors()
    {
        var lines = new List<string>();
        int thread = Environment.CurrentManagedThreadId;
        void Listen(LogLevel logLevel, string text) { if (Environment.CurrentManagedThreadId == thread) lines.Add(text); }
        Journal.Written += Listen;
        using var stage = new Stage();
        var names = stage.Service<Figures>().Names.ToList();
        foreach (var name in names)
        {
            var figure = Make(name, stage);
            Assert.NotNull(figure.Kind);
            foreach (var clip in figure.Kind.Clips)
            {
                figure.Play(0, clip);
                Play(figure, 30);
                foreach (var bone in figure.Bones) Assert.True(float.IsFinite(bone.M11 + bone.M22 + bone.M31 + bone.M32), $"{name} {clip}");
            }
            Assert.True(figure.Kind.Has(figure.Role("a_idle")), name);
            foreach (var attack in figure.Kind.Roles("attacks")) Assert.True(figure.Kind.Has(attack), $"{name} {attack}");
        }
        Journal.Written -= Listen;
        Assert.Empty(lines);
        Assert.NotEmpty(names);
    }

    /// <summary>What lies behind the end of its clip would never happen.</summary>
    [Fact]
    public void Events_and_hits_are_within_their_clips()
    {
        using var stage = new Stage();
        var late = new List<string>();
        foreach (var kind in stage.Service<Figures>().Names.Select(name => stage.Service<Figures>().Find(name)!))
            foreach (var clip in kind.Clips.Select(name => kind.Find(name)!))
            {
                late.AddRange(clip.Events.Where(e => e.Time > clip.Length).Select(e => $"{kind.Name} {clip.Name}: {e.Name} at {e.Time}"));
                late.AddRange(clip.HitWindows.Where(hit => hit.To > clip.Length || hit.From >= hit.To)
                    .Select(hit => $"{kind.Name} {clip.Name}: hits from {hit.From} to {hit.To}"));
            }
        Assert.Equal([], late);
    }

    [Fact]
    public void Queued_clip_follows_and_both_events_are_raised()
    {
        using var stage = new Stage();
        var hero = Make("hero0", stage);
        var told = new List<string>();
        hero.Completed += e => told.Add($"{e.Name} complete, {(e.Next == null ? "nothing" : "more")} to come");
        hero.Ended += e => told.Add($"{e.Name} over");
        hero.ClipEvent += (e, name) => told.Add(name);
        hero.Play(0, "jump_start");                         // 0.34 s
        hero.Add(0, "jump_fall");                          // loops
        hero.Add(0, "air_land", loop: false, delay: 0.1f); // has an event at 0
        Play(hero, 20);
        Assert.Empty(told);
        Play(hero, 1);
        Assert.Equal(["jump_start complete, more to come", "jump_start over"], told);
        Play(hero, 35);
        Assert.Equal(["jump_fall complete, more to come"], told[2..]);
        Play(hero, 2);
        Assert.Equal(["jump_fall over", "quake", "fx_thump"], told[3..]);
        hero.Play(0, "idle");
        Assert.Equal("air_land over", told[^1]);
        hero.Clear(0);
        hero.Clear(0);
        Assert.Equal("idle over", told[^1]);
        Assert.Equal(8, told.Count);
    }

    [Fact]
    public void Clip_queued_after_the_end_of_the_last_one_begins_at_once()
    {
        using var stage = new Stage();
        var hero = Make("hero0", stage);
        hero.Play(0, "jump_start");
        Play(hero, 60);
        hero.Add(0, "die");
        Play(hero, 1);
        Assert.Equal("die", hero.Playing(0)?.Name);
    }

    [Theory]
    [InlineData("fold"), InlineData("unfold"), InlineData("pass_by", "idle"), InlineData("idle", "pass_by"), InlineData("stuck", "die")]
    public void Figure_is_never_in_pieces_while_its_drawings_change(string clip, string? next = null)
    {
        using var stage = new Stage();
        var queen = Make("the-flat-queen", stage).Kind!;
        var rig = queen.Rig;
        var length = queen.Find(clip)!.Length;
        int body = rig.Find("body"), aside = rig.Channels.Find("body.x");
        Pose pose = new(rig.Channels.Count, rig.Bones.Length), before = new(rig.Channels.Count, rig.Bones.Length);
        queen.Find(clip)!.Sample(0, loop: false, before);
        for (float part = 0; part < 1; part += 0.005f)
        {
            pose.Clear();
            queen.Find(next ?? clip)!.Sample(next == null ? part * length : 0, loop: false, pose);
            if (next != null) pose.BlendFrom(before, part, rig.Channels);
            bool isOnEdge = pose.Drawings[body] != Pose.Own && pose.Drawings[body] != body;
            Assert.True(pose.Get(aside) == (isOnEdge ? 215 : 0), $"{part:0.000}: {pose.Get(aside)}");
        }
    }

    [Fact]
    public void Long_frame_raises_all_events_in_order()
    {
        using var stage = new Stage();
        var hero = Make("hero0", stage);
        var told = new List<string>();
        hero.ClipEvent += (e, name) => told.Add($"{name} {e.Name}");
        hero.Completed += e => told.Add(e.Name);
        hero.Play(1, "attack_d", loop: true);               // swing at 0.1, quake at 0.16, thump at 0.17, 0.42 long
        hero.Advance(1);
        string[] round = ["swing attack_d", "quake attack_d", "fx_thump attack_d", "attack_d"];
        Assert.Equal([.. round, .. round, .. round[..2]], told);
    }

    [Fact]
    public void Attack_that_begins_during_hit_stop_counts_as_one_hit()
    {
        using var stage = new Stage();
        var figure = new SceneObject().Add<Figure>(f => f.Name = "hero0");
        figure.Play(1, "attack_a");
        stage.Update();
        figure.Freeze(0.05f);
        figure.Play(1, "air_land");
        var numbers = new HashSet<int>();
        for (int i = 0; i < 30; i++)
        {
            for (int hit = 0; hit < figure.Hits.Count; hit++) numbers.Add(figure.Hits[hit].Number);
            stage.Update();
        }
        Assert.Single(numbers);
    }

    [Fact]
    public void Squeezed_figure_springs_back_and_stays_on_the_ground()
    {
        using var stage = new Stage();
        var hero = Make("hero0", stage);
        var calm = Make("hero0", stage);
        hero.Play(0, "stun");
        calm.Play(0, "stun");
        hero.Squash(0.2f);
        float Lower(int updates)
        {
            Play(hero, updates);
            Play(calm, updates);
            Assert.Equal(calm.PositionOf("ground"), hero.PositionOf("ground"));
            return (calm.PositionOf("head") - hero.PositionOf("head")).Y;
        }
        Assert.InRange(Lower(1), 0.15f, 0.4f);
        Assert.InRange(Lower(6), -0.2f, -0.01f);           // overshoots
        Assert.Equal(0, Lower(40));
    }

    [Fact]
    public void Caller_can_override_whether_a_clip_loops()
    {
        using var stage = new Stage();
        var hero = Make("hero0", stage);
        int rounds = 0;
        hero.Completed += _ => rounds++;
        hero.Play(0, "run", loop: false);
        Play(hero, 120);
        Assert.Equal(1, rounds);
        hero.Play(0, "jump_land", loop: true);              // 0.22 s
        Play(hero, 60);
        Assert.Equal(1 + 4, rounds);
    }

    [Fact]
    public void Figure_keeps_its_pose_after_its_last_track_was_cleared()
    {
        using var stage = new Stage();
        var goat = Make("five-leg-goat", stage);
        goat.Play(0, "walk");
        Play(goat, 60);
        goat.Play(3, "die");
        goat.Completed += e => { if (e.Track == 3) goat.Clear(3); };
        goat.Clear(0);
        Play(goat, 100);
        Assert.Null(goat.Playing(3));
        var down = goat.Bones.ToArray();
        Play(goat, 60);
        Assert.Equal(down, goat.Bones.ToArray());
        goat.Play(0, "idle");
        Play(goat, 30);
        Assert.NotEqual(down, goat.Bones.ToArray());
    }

    [Fact]
    public void Missing_clip_is_logged_once_and_changes_nothing()
    {
        using var stage = new Stage();
        var lines = new List<string>();
        void Listen(LogLevel logLevel, string text) { if (text.Contains("cartwheel")) lines.Add(text); }
        var hero = Make("hero0", stage);
        hero.Play(0, "run");
        Journal.Written += Listen;
        Assert.True(hero.Play(0, "cartwheel").IsOver);
        hero.Add(0, "cartwheel");
        Journal.Written -= Listen;
        Assert.Single(lines);
        Assert.Equal("run", hero.Playing(0)?.Name);
        Assert.Null(Make("nobody", stage).Play(0, "idle").Figure.Kind);
    }

    [Fact]
    public void Event_handlers_may_change_clips_and_hide_the_figure()
    {
        using var stage = new Stage();
        var hero = Make("hero0", stage);
        var told = new List<string>();
        hero.Play(0, "idle");
        hero.Play(1, "attack_d");
        hero.ClipEvent += (e, name) =>
        {
            told.Add(name);
            hero.ClearAll();                               // discards the remaining events of the attack
            hero.Play(2, "hurt");
        };
        hero.Completed += e => { told.Add(e.Name); hero.Object.Hide(); };
        hero.Advance(0.2f);
        Assert.Equal(["swing"], told);
        hero.Play(3, "jump_land");
        hero.Advance(1);                                   // two clips end, the first one hides the figure
        Assert.Equal(["swing", "hurt"], told);
    }

    [Fact]
    public void Object_takes_over_root_motion_without_a_jump()
    {
        using var stage = new Stage();
        var hero = Make("hero0", stage);
        hero.Object.IsFlipped = true;
        hero.RootMotion = RootMotion.Drawn;
        hero.Play(3, "dash");
        Play(hero, 60);
        var centre = hero.PositionOf("centre");
        float way = hero.Kind!.Scale * -4.2f;              // the dash covers 420 units
        hero.Object.WorldPosition += hero.TakeRootMotion();
        Assert.Equal(way, hero.Object.Position.X, 3);
        Assert.True(Vector2.Distance(centre, hero.PositionOf("centre")) < 0.001f);
        hero.Clear(3);
        Assert.Equal(Vector2.Zero, hero.TakeRootMotion());

        hero.RootMotion = RootMotion.MovesObject;
        hero.Play(3, "dash");
        Play(hero, 60);
        Assert.Equal(2 * way, hero.Object.Position.X, 3);
        hero.Play(3, "dash", loop: true);                   // 0.38 s
        Play(hero, 43);
        Assert.Equal(4 * way, hero.Object.Position.X, 3);
    }

    [Fact]
    public void Run_animation_follows_the_speed_of_the_object()
    {
        using var stage = new Stage();
        var hero = Make("hero0", stage);
        hero.Play(0, "run");                                // made for 520 units per second
        int rounds = 0;
        hero.Completed += _ => rounds++;
        float speed = hero.Kind!.Find("run")!.Speed * hero.Kind.Scale / 100 * 1.5f;
        for (int i = 0; i < 120; i++)
        {
            hero.Object.X += speed * Clock.Tick;
            stage.Update();
        }
        Assert.InRange(rounds, 5, 6);                      // it would be 4 on the spot
    }

    [Fact]
    public void Attached_figure_moves_with_its_host()
    {
        using var stage = new Stage();
        var horse = Make("general-backwards-horse", stage);
        var rider = Make("general-backwards", stage);
        rider.AttachTo(horse);
        horse.Object.IsFlipped = true;
        horse.Object.Position = new(5, 1);
        stage.Update();
        Assert.True(Vector2.Distance(horse.PositionOf("seat"), rider.PositionOf("ground")) < 1.2f);
        Assert.True(rider.PositionOf("ground").Y > 1.5f);
        Assert.True(rider.Object.World.M11 > 0);           // the rider looks backwards
        var seat = rider.PositionOf("ground");
        rider.AttachTo(null);
        horse.Object.Position = default;
        stage.Update();
        Assert.True(Vector2.Distance(seat, rider.PositionOf("ground")) < 0.01f && rider.Object.World.M11 > 0);
    }

    [Fact]
    public void Crowd_updates_fast_and_allocates_nothing()
    {
        using var stage = new Stage();
        string[] kinds = ["hero1", "half-farmer", "five-leg-goat", "the-committee", "bookmoth", "spare-guard"];
        var crowd = Enumerable.Range(0, 30).Select(i => Make(kinds[i % kinds.Length], stage)).ToList();
        foreach (var figure in crowd)
        {
            figure.Play(0, figure.Role("a_run"));
            figure.Play(1, figure.Role("a_idle"), loop: true);
        }
        void Run(int updates) { for (int i = 0; i < updates; i++) { stage.Update(); foreach (var f in crowd) _ = f.Hits.Count; } }
        Run(600);
        double each = double.MaxValue;                     // the best of several rounds, because other tests run at the same time
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int round = 0; round < 15; round++)
        {
            long start = System.Diagnostics.Stopwatch.GetTimestamp();
            Run(20);
            each = Math.Min(each, System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds / 20);
        }
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        Assert.True(each < 4, $"{each:0.00} ms an update");
    }
}
