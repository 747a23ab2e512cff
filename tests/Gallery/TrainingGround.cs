/*
 * Builds a small fighting scene from a hero, a dummy and, in the fuller exhibit, a crowd of foes,
 * with timed key taps in place of a player. Trainee turns input into clips on numbered tracks: 0
 * for stance and movement, 1 for blows, 3 for the dash. The clips in turn drive the fight: their
 * completion continues or ends a chain of blows, and their hit boxes are tested against each
 * dummy, which then shows the damage itself. Brawl strikes its foes only for show, with flashes,
 * effects and numbers.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Madder and a straw dummy: everything the stage offers in one small fight. A D walk, K jumps, L dashes, J or a click strikes.</summary>
static class TrainingGround
{
    public static IEnumerable<Exhibit> All =>
    [
        new("training-ground", Build) { At = 2.86f, Every = 0.12f, Play = Play },
        new("training-ground/full", () => { Build(); new SceneObject("brawl").Add<Brawl>(); }) { At = 2.86f, Play = Fight },
    ];

    static void Build()
    {
        var stage = Stage.Current;
        Land.Make("almost-village");
        stage.Service<Sound>().Music("almost-village");

        var floor = new SceneObject("floor") { Position = new(0, -0.5f), Tag = "ground" };
        floor.Add<BoxShape>(s => s.Size = new(400, 1));

        var dummy = new SceneObject("dummy") { Position = new(2.6f, 0) };
        dummy.Add<StrawDummy>();

        var hero = new SceneObject("Madder") { Position = new(-1.5f, 0) };
        hero.Add<Trainee>();

        var camera = new SceneObject("camera") { Position = new(0, 2.5f) }.Add<Camera>();
        camera.Follow(hero, new(1, 0.3f), new(1.2f, 0));
        camera.Jump();
    }

    /// <summary>Blow after blow, without an end.</summary>
    static void Fight(float time)
    {
        // The remainder is below one tick only at the start of each 0.3 seconds, which gives one
        // tap per interval instead of one per update.
        if (time % 0.3f < Clock.Tick) Stage.Current.Service<Input>().Tap(Key.J);
    }

    /// <summary>What a player would do: run up, three blows, a leap, a dash.</summary>
    static void Play(float time)
    {
        var input = Stage.Current.Service<Input>();
        // Time moves in steps and rarely equals a moment exactly; half a tick to either side lets
        // the nearest update match.
        bool At(float moment) => MathF.Abs(time - moment) < Clock.Tick / 2;
        if (At(0.3f)) input.Press(Key.D);
        if (At(1.1f)) input.Press(Key.D, false);
        // Taps at 1.2, 1.5 and so on to 2.7. One that comes during a blow is kept by Strike for
        // the next.
        for (int i = 0; i < 6; i++) if (At(1.2f + i * 0.3f)) input.Tap(Key.J);
        if (At(3.2f)) input.Tap(Key.K);
        if (At(3.5f)) input.Tap(Key.J);
        if (At(4.6f)) input.Tap(Key.L);
    }
}

/// <summary>A hero who can run, jump, dash and strike three times in a row.</summary>
sealed class Trainee : Component
{
    const float Speed = 3.3f, Leap = 9.5f;
    static readonly string[] chain = ["attack_a", "attack_b", "attack_c"];

    Figure figure = null!;
    Body body = null!;
    int blow, landed = -1;
    bool again, aloft;

    protected override void OnCreate()
    {
        Object.Add<BoxShape>(s => (s.Size, s.Offset) = (new(0.7f, 1.7f), new(0, 0.85f)));
        body = Object.Add<Body>(b => b.FixedRotation = true);
        figure = Object.Add<Figure>(f => (f.Name, f.Order) = ("hero0", Bands.Heroes));
        Object.Add<Shadow>();
        Object.Add<WeaponStroke>();
        figure.Completed += Finished;
        figure.Passed += (_, name) => { if (name == "swing") Stage.Service<Sound>().Play("sword_swing_heavy", at: Object.WorldPosition); };
    }

    protected override void OnUpdate()
    {
        var input = Stage.Service<Input>();
        // The speed test keeps the first updates of a leap, still close to the floor, from
        // counting as a landing.
        bool ground = Object.Y < 0.02f && body.Velocity.Y <= 0.01f;
        bool busy = figure.Playing(1) != null || figure.Playing(3) != null;
        int way = (input.IsDown(Key.D) ? 1 : 0) - (input.IsDown(Key.A) ? 1 : 0);
        if (way != 0 && !busy) Object.IsFlipped = way < 0;
        // A blow on the ground stops him, while in the air he can still steer. During a dash the
        // velocity is left as it is.
        if (figure.Playing(3) == null) body.Velocity = new(busy && ground ? 0 : way * Speed, body.Velocity.Y);

        if (input.WasPressed(Key.J) || input.PointerPressed) Strike(ground);
        if (input.WasPressed(Key.L) && figure.Playing(3) == null)
        {
            // A dash needs no free hands: it clears the blow's track and so cuts the blow off.
            figure.Clear(1);
            figure.Ghosts = true;
            figure.Set(3, "dash");
            Stage.Service<Sound>().Play("dash", at: Object.WorldPosition);
        }
        if (input.WasPressed(Key.K) && ground && !busy)
        {
            body.Velocity = new(body.Velocity.X, Leap);
            figure.Set(0, "jump_start");
            // In this update ground still holds the value from before the leap; the else branches
            // keep him from landing at once.
            aloft = true;
        }
        else if (aloft && ground) Land();
        else if (!aloft) Stand(way != 0 && !busy ? "run" : "idle");
        Hit();
    }

    void Stand(string clip)
    {
        // A clip that already plays isn't restarted. An unfinished jump_land holds off idle, but
        // run cuts it short.
        if (figure.Playing(0) is not { } now || now.Name != clip && (now.Name != "jump_land" || now.IsComplete || clip == "run")) figure.Set(0, clip);
    }

    void Land()
    {
        aloft = false;
        figure.Set(0, "jump_land");
        if (figure.Playing(1)?.Name == "air_middle") figure.Set(1, "air_land");
        Effects.Show("dust", Object.WorldPosition);
    }

    void Strike(bool ground)
    {
        // However many presses come during a blow, one is remembered, and Finished redeems it when
        // the blow ends.
        if (figure.Playing(1) != null) { again = true; return; }
        again = false;
        if (!ground)
        {
            figure.Set(1, "air_start");
            figure.Add(1, "air_middle");
            return;
        }
        figure.Set(1, chain[blow]);
        // Runs 0, 1, 2 and back to 0, so a fourth blow in a row is attack_a again.
        blow = (blow + 1) % chain.Length;
    }

    void Finished(TrackEntry entry)
    {
        // Loops go on, an entry with a successor hands over by itself, and track 0 is left to
        // OnUpdate.
        if (entry.Loop || entry.Next != null || entry.Track == 0) return;
        // Has to come before Strike, which would find the track occupied and only remember another
        // press.
        figure.Clear(entry.Track);
        if (entry.Track == 3) figure.Ghosts = false;
        if (entry.Track == 1 && again) Strike(true); else if (entry.Track == 1) blow = 0;
    }

    /// <summary>Each blow lands once on everybody whom its box touches.</summary>
    void Hit()
    {
        var hits = figure.Hits;
        for (int i = 0; i < hits.Count; i++)
        {
            // Tested before the loop over the dummies, so one blow can strike several in the same
            // update, but isn't counted again in the next.
            if (hits[i].Number == landed) continue;
            foreach (var dummy in StrawDummy.Standing(Stage))
            {
                if (!dummy.Body.Overlaps(hits[i].Bounds)) continue;
                landed = hits[i].Number;
                dummy.Take(hits[i].Blow.Push, Object.IsFlipped ? -1 : 1, figure.Mark("tip"));
                figure.Freeze(hits[i].Entry.Clip.Freeze);
                Renderer.Of(Stage).Camera?.Shake(1);
            }
        }
    }
}

/// <summary>It was built to be hit, and takes it well.</summary>
sealed class StrawDummy : Component
{
    Prop look = null!;
    float struck;

    public static IEnumerable<StrawDummy> Standing(Stage stage) => stage.FindAll<StrawDummy>();

    public Box Body => new(Object.X - 0.35f, Object.Y, 0.7f, 1.7f);

    protected override void OnCreate()
    {
        look = Object.Add<Prop>(s => (s.Drawing, s.Order) = ("props/dummy_whole", Bands.Enemies));
        Object.Add<Shadow>();
    }

    public void Take(float push, int way, Vector2 blade)
    {
        // Keeps the splash on the dummy even if the blade's tip is beyond it, and at least 0.4
        // above its foot.
        var at = Vector2.Clamp(blade, new(Body.X, Body.Y + 0.4f), new(Body.Right, Body.Bottom));
        struck = 0.25f;
        look.Drawing = "props/dummy_struck";
        // Next excludes its upper bound: 300 to 399, or 900 to 1197 for a push above 1.
        int damage = Stage.Random.Next(300, 400) * (push > 1 ? 3 : 1);
        Effects.Show("hit", at, flipped: way < 0);
        Numbers.Show(Object.WorldPosition + new Vector2(0, 2), damage, push > 1 ? NumberKind.Critical : NumberKind.Damage);
        Stage.Service<Sound>().Play("sword_hit_heavy", at: Object.WorldPosition);
        // Tilted at once, then swung back upright by the tween; the sign of way makes it lean with
        // the blow.
        Object.Angle = -14 * way;
        Tween.Turn(Object, 0, 0.35f, Ease.OutElastic);
    }

    protected override void OnUpdate()
    {
        // Counts down only while struck is positive, so the whole drawing is put back once, in the
        // update that reaches zero. A new blow restarts the time.
        if (struck <= 0 || (struck -= Time.Delta) > 0) return;
        look.Drawing = "props/dummy_whole";
    }
}

/// <summary>The fullest honest moment: a whole wave in sight, everybody striking, numbers, splashes, drops and shots.</summary>
sealed class Brawl : Component
{
    readonly List<Figure> foes = [];
    int next;

    protected override void OnCreate()
    {
        // Sorted, because the order of a directory listing isn't guaranteed and the same eight
        // should appear each time. At least one folder is needed, since the loop takes a remainder
        // by their number.
        var names = Directory.GetDirectories(Path.Combine(Stage.Options.Content, "art", "monsters")).Select(Path.GetFileName).Order().Take(8).ToArray();
        for (int i = 0; i < 24; i++)
        {
            // The row reaches from -5 to 6.5; every third foe starts 1.5 above the floor, and
            // neighbours face opposite ways.
            var foe = new SceneObject("foe") { Position = new(-5 + i * 0.5f, i % 3 == 0 ? 1.5f : 0), IsFlipped = i % 2 == 0 };
            foe.Add<BoxShape>(s => (s.Size, s.Offset) = (new(0.6f, 1), new(0, 0.5f)));
            foe.Add<Body>(b => b.FixedRotation = true);
            foe.Add<Shadow>();
            foes.Add(foe.Add<Figure>(f => (f.Name, f.Order) = (names[i % names.Length]!, Bands.Enemies)));
            foes[i].Set(0, foes[i].Role(i % 2 == 0 ? "a_walk" : "a_idle"));
        }
        for (int i = 0; i < 20; i++) new SceneObject("coin") { Position = new(-6 + i * 0.6f, 0.2f) }.Add<Prop>(p => p.Drawing = "props/coin_0");
    }

    protected override void OnUpdate()
    {
        if (Stage.Clock.Frame % 4 != 0) return;
        // One foe every fourth frame, in turn: all 24 are struck within 96 frames.
        var foe = foes[next++ % foes.Count];
        foe.Flash("#ff421a", Colour.White);
        var at = foe.Mark("centre");
        Effects.Show(next % 3 == 0 ? "hit" : "hit_small", at);
        // next is already advanced here. The number runs from 300 to 396, and every seventh is
        // shown as critical.
        Numbers.Show(at, 300 + next % 97, next % 7 == 0 ? NumberKind.Critical : NumberKind.Damage);
    }
}
