using System.Numerics;

namespace Krelo.Engine.Tests.Moving;

public class PhysicsTests
{
    sealed class TouchRecorder : Component, ITouchListener
    {
        public readonly List<string> Touches = [];
        public Action<Touch>? OnTouched;
        public int Stays;

        public void OnTouch(in Touch touch)
        {
            if (touch.Phase == TouchPhase.Stay) Stays++;
            else Touches.Add($"{touch.Phase} {touch.Object.Name}");
            OnTouched?.Invoke(touch);
        }
    }

    sealed class ConstantMover : Component
    {
        protected internal override void OnUpdate() => Object.X += 0.1f;
    }

    static (SceneObject Thing, TouchRecorder TouchRecorder) Zone(string name, Vector2 at, BodyKind? kind = null, bool trigger = true)
    {
        var thing = new SceneObject(name) { Position = at };
        if (kind is { } k) thing.Add<Body>(b => { b.Kind = k; b.GravityScale = 0; });
        thing.Add<BoxShape>(s => s.IsTrigger = trigger);
        return (thing, thing.Add<TouchRecorder>());
    }

    static void RunFor(Stage stage, float seconds)
    {
        for (int i = 0; i < (int)MathF.Round(seconds * 60); i++) stage.Update();
    }

    [Theory]
    [InlineData(null, null)]
    [InlineData(BodyKind.Kinematic, BodyKind.Kinematic)]
    [InlineData(BodyKind.Dynamic, BodyKind.Kinematic)]
    [InlineData(BodyKind.Dynamic, null)]
    public void Triggers_touch_each_other_with_any_kind_of_body(BodyKind? mine, BodyKind? other)
    {
        using var stage = new Stage();
        var (a, ear) = Zone("a", default, mine);
        var (b, far) = Zone("b", new(3, 0), other);
        RunFor(stage, 0.1f);
        Assert.Empty(ear.Touches);
        a.Position = new(2.5f, 0);
        RunFor(stage, 0.1f);
        b.X = 9;
        RunFor(stage, 0.1f);
        Assert.Equal(["Enter b", "Exit b"], ear.Touches);
        Assert.Equal(["Enter a", "Exit a"], far.Touches);
        Assert.InRange(ear.Stays, 3, 5);                   // once for each physics step
    }

    /// <summary>The physics sorts shapes, so that it needn't compare each with every other one.</summary>
    [Fact]
    public void Touches_among_many_shapes_are_found_wherever_they_are()
    {
        using var stage = new Stage();
        var random = new Random(3);
        Vector2 Somewhere() => new Vector2(random.Next(40), random.Next(14)) * 0.3f;
        var zones = Enumerable.Range(0, 40).Select(i => Zone($"{i}", Somewhere(), BodyKind.Kinematic)).ToList();
        for (int round = 0; round < 3; round++)
        {
            RunFor(stage, 0.1f);
            foreach (var (thing, ear) in zones)
            {
                var near = zones.Where(other => other.Thing != thing && Vector2.Abs(other.Thing.Position - thing.Position) is { X: < 1, Y: < 1 })
                    .Select(other => "Enter " + other.Thing.Name);
                Assert.Equal(near.Order(), ear.Touches.Where(touch => touch.StartsWith("Enter")).Order());
            }
            foreach (var (thing, _) in zones) thing.Position = new(100 + 10 * zones.FindIndex(zone => zone.Thing == thing), 0);
            RunFor(stage, 0.1f);
            foreach (var (thing, ear) in zones)
            {
                ear.Touches.Clear();
                thing.Position = Somewhere();
            }
        }
    }

    [Fact]
    public void Disabled_shapes_end_their_touches_and_enabled_ones_begin_new_ones()
    {
        using var stage = new Stage();
        var (_, ear) = Zone("here", default);
        var (switched, _) = Zone("switched", default);
        var (pooled, _) = Zone("pooled", default, BodyKind.Dynamic);
        var (destroyed, _) = Zone("destroyed", default, BodyKind.Kinematic);
        var (solid, _) = Zone("solid", default, trigger: false);
        RunFor(stage, 0.1f);
        Assert.Equal(["Enter switched", "Enter pooled", "Enter destroyed", "Enter solid"], ear.Touches);
        ear.Touches.Clear();

        switched.Get<BoxShape>()!.Enabled = false;
        pooled.Hide();
        destroyed.Destroy();
        RunFor(stage, 0.1f);
        Assert.Equal(["Exit switched", "Exit pooled", "Exit destroyed"], ear.Touches);
        ear.Touches.Clear();

        switched.Get<BoxShape>()!.Enabled = true;
        solid.Hide();
        solid.Show();                                      // pooled and reused within one frame: this counts as a new touch
        RunFor(stage, 0.1f);
        Assert.Equal(["Exit solid", "Enter switched", "Enter solid"], ear.Touches);
    }

    [Fact]
    public void Projectile_that_pools_itself_hits_only_one_target()
    {
        using var stage = new Stage();
        var (shot, shotEar) = Zone("shot", default);
        var (_, first) = Zone("first", default);
        var (_, second) = Zone("second", default);
        shotEar.OnTouched = _ => shot.Hide();
        RunFor(stage, 0.1f);
        Assert.Equal(["Enter first"], shotEar.Touches);
        Assert.Equal(["Enter second", "Enter shot", "Exit shot"], first.Touches.Order(StringComparer.Ordinal));
        Assert.Equal(["Enter first"], second.Touches);
    }

    [Fact]
    public void Ignored_layers_and_shapes_of_one_body_do_not_touch()
    {
        using var stage = new Stage();
        Physics.SetCollision(3, 4, collide: false);
        var (a, ear) = Zone("a", default, BodyKind.Dynamic);
        var (b, _) = Zone("b", default);
        new SceneObject("blade", a).Add<CircleShape>(s => s.IsTrigger = true);
        (a.Layer, b.Layer) = (3, 4);
        RunFor(stage, 0.1f);
        Assert.Empty(ear.Touches);
        b.Layer = 5;
        RunFor(stage, 0.1f);
        Assert.Equal(["Enter b"], ear.Touches);
    }

    [Fact]
    public void Height_and_duration_of_a_jump_follow_the_formula()
    {
        using var stage = new Stage();
        new SceneObject("ground") { Position = new(0, -1), Tag = "ground" }.Add<BoxShape>(s => s.Size = new(40, 2));
        var hero = new SceneObject("hero") { Position = new(0, 0.96f) };
        var body = hero.Add<Body>(b => b.FixedRotation = true);
        hero.Add<BoxShape>(s => s.Size = new(0.8f, 1.92f));
        RunFor(stage, 0.5f);
        Assert.InRange(hero.Y, 0.93f, 0.99f);

        body.Velocity = new(0, 10);
        float floor = hero.Y, top = 0, time = 0;
        do
        {
            stage.Update();
            time += Clock.Tick;
            top = MathF.Max(top, hero.Y - floor);
        }
        while (time < 0.1f || hero.Y > floor + 0.02f && time < 3);
        float gravity = -Physics.Gravity.Y;
        Assert.InRange(top, 100 / (2 * gravity) - 0.12f, 100 / (2 * gravity) + 0.02f);
        Assert.InRange(time, 20 / gravity - 0.05f, 20 / gravity + 0.05f);
    }

    [Fact]
    public void Ball_reports_each_bounce_and_comes_to_rest()
    {
        using var stage = new Stage();
        new SceneObject("ground") { Position = new(0, -1) }.Add<BoxShape>(s => s.Size = new(40, 2));
        var ball = new SceneObject("ball") { Position = new(0, 3) };
        ball.Add<Body>();
        ball.Add<CircleShape>(s => { s.Radius = 0.3f; s.Bounce = 0.6f; });
        var ear = ball.Add<TouchRecorder>();
        RunFor(stage, 1.4f);
        Assert.InRange(ear.Touches.Count(h => h == "Enter ground"), 2, 6);
        RunFor(stage, 3);
        Assert.Equal(0.3f, ball.Y, 2);
        Assert.Equal("Enter ground", ear.Touches[^1]);
    }

    [Fact]
    public void Hero_who_runs_against_a_wall_stands_still()
    {
        using var stage = new Stage();
        new SceneObject("wall") { Position = new(3, 0) }.Add<BoxShape>(s => s.Size = new(1, 9));
        var hero = new SceneObject("hero");
        hero.Add<Body>(b => b.GravityScale = 0);
        hero.Add<BoxShape>();
        var legs = hero.Add<ConstantMover>();
        RunFor(stage, 0.5f);
        for (int i = 0; i < 30; i++)
        {
            stage.Update();
            Assert.Equal(2.1f, hero.X, 3);                 // as deep in the wall as one step goes, and the same in each frame
        }
        legs.Enabled = false;
        RunFor(stage, 0.1f);
        Assert.Equal(2, hero.X, 3);
    }

    [Fact]
    public void Push_depends_on_mass_and_a_stopped_body_stays_where_it_is_visible()
    {
        using var stage = new Stage();
        var thing = new SceneObject { Position = new(1, 1) };
        var body = thing.Add<Body>(b => { b.Mass = 2; b.GravityScale = 0; });
        body.ApplyForce(new(1000, 500));
        Assert.Equal(new Vector2(10, 5), body.Velocity);
        RunFor(stage, 0.5f);
        Assert.InRange(thing.X, 5.6f, 6.01f);
        var seen = thing.Position;
        body.Stop();
        RunFor(stage, 0.2f);
        Assert.Equal(seen, thing.Position);

        body.Spin(20);
        RunFor(stage, 0.1f);
        Assert.True(thing.Angle > 5);
        body.Kind = BodyKind.Kinematic;
        body.ApplyForce(new(1000, 0));
        Assert.Equal(default, body.Velocity);
    }

    [Fact]
    public void Overlapping_bodies_are_pushed_apart_by_their_masses()
    {
        using var stage = new Stage();
        var (light, heavy) = (Make(-0.3f, 1), Make(0.3f, 3));
        RunFor(stage, 0.2f);
        Assert.Equal(-0.6f, light.X, 0.02f);
        Assert.Equal(0.4f, heavy.X, 0.02f);

        static SceneObject Make(float x, float mass)
        {
            var thing = new SceneObject { Position = new(x, 0) };
            thing.Add<Body>(body => { body.Mass = mass; body.GravityScale = 0; });
            thing.Add<BoxShape>();
            return thing;
        }
    }

    [Fact]
    public void Body_reused_from_a_pool_keeps_no_velocity()
    {
        using var stage = new Stage();
        var shot = new SceneObject();
        var body = shot.Add<Body>(b => b.GravityScale = 0);
        body.Velocity = new(5, 2);
        body.TurnSpeed = 90;
        RunFor(stage, 0.2f);
        shot.Hide();
        (shot.Position, shot.Angle) = (new(2, 3), 10);
        shot.Show();
        RunFor(stage, 0.2f);
        Assert.Equal((new Vector2(2, 3), 10f), (shot.Position, shot.Angle));
        foreach (float angle in new[] { 30, 50, -20 })     // setting its angle works as well
        {
            shot.Angle = angle;
            RunFor(stage, 0.1f);
            Assert.Equal(angle, shot.Angle, 3);
        }
    }

    [Theory, InlineData(0, 5), InlineData(0.5f, 0)]
    public void Body_added_later_stands_on_the_ground_and_slides_by_friction(float friction, float speed)
    {
        using var stage = new Stage();
        new SceneObject("ground") { Position = new(0, -1) }.Add<BoxShape>(s => { s.Size = new(90, 2); s.Friction = friction; });
        var box = new SceneObject("box") { Position = new(0, 0.5f) };
        box.Add<BoxShape>(s => s.Friction = friction);
        RunFor(stage, 0.1f);
        var body = box.Add<Body>(b => b.FixedRotation = true);
        body.Velocity = new(5, 0);
        RunFor(stage, 3);
        Assert.Equal((0.5f, speed), (MathF.Round(box.Y, 1), MathF.Round(body.Velocity.X, 2)));
    }

    [Fact]
    public void Body_advances_evenly_in_each_frame_even_if_code_moves_it_too()
    {
        using var stage = new Stage();
        var thing = new SceneObject();
        thing.Add<Body>(b => { b.GravityScale = 0; b.Velocity = new(6, 0); });
        RunFor(stage, 0.2f);
        for (int i = 0; i < 30; i++)
        {
            float was = thing.X;
            thing.X += 0.05f;
            Assert.Equal(was + 0.05f, thing.X);
            stage.Update();
            Assert.InRange(thing.X - was, 0.149f, 0.151f);
        }
    }

    [Fact]
    public void Shapes_rotate_flip_and_scale_with_their_object()
    {
        using var stage = new Stage();
        var found = new List<Shape>();
        var thing = new SceneObject { Position = new(10, 0) };
        thing.Add<Body>(b => b.Kind = BodyKind.Kinematic);
        thing.Add<BoxShape>(s => (s.Offset, s.Size) = (new(2, 0), new(1, 1)));
        Assert.Equal(1, Physics.Overlap(new Vector2(12, 0), Physics.AllLayers, found));
        thing.IsFlipped = true;
        Assert.Equal(0, Physics.Overlap(new Vector2(12, 0), Physics.AllLayers, found));
        Assert.Equal(1, Physics.Overlap(new Vector2(8, 0), Physics.AllLayers, found));
        thing.Scale = new(2, 2);
        Assert.Equal(1, Physics.Overlap(new Vector2(5.1f, 0.9f), Physics.AllLayers, found));
        thing.IsFlipped = false;
        thing.Angle = 90;
        Assert.Equal(1, Physics.Overlap(new Vector2(10, 4), Physics.AllLayers, found));
    }

    [Fact]
    public void Queries_respect_layers_and_order()
    {
        using var stage = new Stage();
        new SceneObject("near") { Position = new(0, -2), Layer = 1 }.Add<BoxShape>();
        new SceneObject("ground") { Position = new(0, -5), Layer = 2 }.Add<BoxShape>(s => s.Size = new(9, 1));
        var found = new List<Shape>();

        Assert.Equal("near", Physics.Ray(default, -Vector2.UnitY, 20)!.Value.Object.Name);
        var hit = Physics.Ray(default, -Vector2.UnitY, 20, 1 << 2)!.Value;
        Assert.Equal(("ground", 4.5f, Vector2.UnitY), (hit.Object.Name, MathF.Round(hit.Distance, 2), hit.Normal));
        Assert.Null(Physics.Ray(default, -Vector2.UnitY, 4.4f, 1 << 2));
        Assert.Equal(0, Physics.Ray(new(0, -5), Vector2.UnitX, 1, 1 << 2)!.Value.Distance);

        Assert.Equal(2, Physics.Overlap(new Vector2(0, -3.5f), radius: 1.2f, Physics.AllLayers, found));
        Assert.Equal(["near", "ground"], found.Select(s => s.Object.Name));
        Assert.Equal(1, Physics.Overlap(new(2, -4), new Vector2(2, 2), Physics.AllLayers, found));
        Assert.Equal(0, Physics.Overlap(new(1.2f, -3.2f), new Vector2(1, 1), Physics.AllLayers, found));
        Assert.Equal(1, Physics.Overlap(new(1.1f, -2), new Vector2(1, 1), 1 << 1, found, angle: 45));
    }

    [Fact]
    public void Sixty_bodies_step_without_allocating()
    {
        using var stage = new Stage(new() { Seed = 1 });
        new SceneObject("ground") { Position = new(0, -1) }.Add<BoxShape>(s => s.Size = new(80, 2));
        for (int i = 0; i < 60; i++)
        {
            var thing = new SceneObject { Position = new(i * 0.4f - 12, 1) };
            thing.Add<Body>(b => b.FixedRotation = true);
            thing.Add<BoxShape>(s => s.Size = new(0.3f, 1));
            new SceneObject("area", thing).Add<BoxShape>(s => { s.IsTrigger = true; s.Size = new(1, 1.5f); });
            thing.Add<TouchRecorder>().Enabled = false;
        }
        RunFor(stage, 2);
        long before = GC.GetAllocatedBytesForCurrentThread();
        RunFor(stage, 1);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1000);
    }
}
