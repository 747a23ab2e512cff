/*
 * Checks the effect files of the game, the particles they produce and the floating numbers shown
 * above hits. The static calls Effects.Show and FloatingNumbers.Show act on the stage created just
 * before them, so a test makes its Stage first. It then advances time with Update and reads the
 * outcome from EffectWorld, NumberLayer or the returned play. Several tests go through the content
 * folder itself, so a new or changed effect file is tested without a change here.
 */
using System.Numerics;

namespace Krelo.Engine.Tests.Painting;

public class EffectsTests
{
    static void RunFor(Stage stage, float seconds)
    {
        // Rounds to whole updates, 60 to the second: 0.55 seconds are 33 updates.
        for (int i = 0; i < (int)MathF.Round(seconds * 60); i++) stage.Update();
    }

    static EffectWorld World(Stage stage) => stage.Service<EffectWorld>();

    /// <summary>
    /// Describes the particles alive now by shape and first colour, such as "star gold", with
    /// duplicates removed so that the number of particles doesn't matter.
    /// </summary>
    static IEnumerable<string> Shapes(Stage stage) => World(stage).Particles.ToArray().Select(p => $"{p.Emitter.Shape} {p.Emitter.Colours[0]}").Distinct();

    [Fact]
    public void Every_effect_of_the_game_can_be_read_and_shown()
    {
        using var stage = new Stage();
        var kinds = EffectKind.ReadAll(Path.Combine(stage.Options.Content, "effects"));
        // Guards against a wrong or empty folder, with which the loop would check nothing.
        Assert.True(kinds.Count > 20);
        var art = stage.Service<Art>();
        foreach (var (name, kind) in kinds)
        {
            foreach (var emitter in kind.Emitters)
            {
                // A shape may come from four sources: the built-in slash, a drawing, a brush mark
                // or a painted mark. One of them has to know the name, or the message tells which
                // effect and shape failed.
                Assert.True(emitter.Shape == "slash" || emitter.IsDrawing || stage.Service<BrushMarks>().Get(emitter.Shape) != null
                    || stage.Service<PaintedMarks>().Get(emitter.Shape, Pigment.Gamboge, 0) != null, $"{name}: {emitter.Shape}");
                // A colour is valid if it starts with "own", names a pigment or can be read as a
                // colour.
                Assert.All(emitter.Colours, c => Assert.True(c.StartsWith("own") || Pigment.TryParse(c, out _) || Colour.TryParse(c, out _), $"{name}: {c}"));
            }
            var play = Effects.Show(name, default);
            RunFor(stage, 0.3f);
            // Stop alone may leave particles to fade out, so Clear follows to give the next effect
            // an empty world.
            play.Stop();
            Effects.Clear();
            Assert.False(play.IsShown);
        }
        // Asked last, after each effect has been shown, so that it covers the art they requested
        // on the way.
        Assert.Empty(art.Missing);
    }

    [Fact]
    public void Effects_and_sounds_that_clips_name_exist()
    {
        using var stage = new Stage();
        var figures = stage.Service<Figures>();
        var moments = figures.Names.Select(name =>
            figures.Find(name)!).SelectMany(kind => kind.Clips.SelectMany(clip => kind.Find(clip)!.Events)).Select(e => e.Name).Distinct().ToList();
        // Picks the events that start with the mark and cuts it off, so "fx_dust" would become
        // "dust".
        List<string> NamesWith(string mark) => [.. moments.Where(name => name.StartsWith(mark)).Select(name => name[mark.Length..])];
        // Clip events name an effect without its pigment; the lookup adds one, here madder.
        Assert.All(NamesWith("fx_"), wish => Assert.NotNull(stage.Service<EffectWorld>().Find(wish + "_madder")));
        // The wildcard accepts numbered variants: "step" is satisfied by "step2.ogg".
        Assert.All(NamesWith("hear_"), wish => Assert.NotEmpty(Directory.GetFiles(Path.Combine(stage.Options.Content, "sounds"), wish + "*.ogg")));
    }

    [Fact]
    public void Hit_effect_loses_its_star_first_and_its_flecks_last()
    {
        using var stage = new Stage();
        var play = Effects.Show("hit_vermilion", default);
        // The checks below fall at 0.1, 0.15, 0.25, 0.35 and 0.45 seconds after the hit. Changing
        // one wait shifts those after it.
        RunFor(stage, 0.1f);
        Assert.Contains("star gold", Shapes(stage));
        RunFor(stage, 0.05f);
        Assert.DoesNotContain("star gold", Shapes(stage));
        RunFor(stage, 0.1f);
        Assert.Contains("blot ink", Shapes(stage));
        Assert.DoesNotContain("blot own", Shapes(stage));
        RunFor(stage, 0.1f);
        Assert.Equal(["fleck gold"], Shapes(stage));
        RunFor(stage, 0.1f);
        Assert.False(play.IsShown);
    }

    [Fact]
    public void No_more_than_three_big_effects_are_shown_at_once()
    {
        using var stage = new Stage();
        // ToArray shows the five effects now and once; a lazy query would show them only when the
        // last line reads it.
        var plays = Enumerable.Range(0, 5).Select(i => Effects.Show("hit_indigo", new(i, 0))).ToArray();
        RunFor(stage, 0.1f);
        // The newest three stay, and the two oldest give way.
        Assert.Equal([false, false, true, true, true], plays.Select(p => p.IsShown));
    }

    [Fact]
    public void Effects_run_in_game_time_or_real_time_and_end_with_their_object()
    {
        using var stage = new Stage();
        var hero = new SceneObject("hero");
        var aura = Effects.Show("aura_woad", default, on: hero);
        RunFor(stage, 1);
        Assert.True(aura.IsShown);
        stage.Clock.Scale = 0;
        var still = Effects.Show("flecks", default);
        var real = Effects.Show("flecks", default, realTime: true);
        RunFor(stage, 1);
        // With the clock at 0, game time stands still and the first effect can't end, while the
        // one in real time runs out.
        Assert.Equal((true, false), (still.IsShown, real.IsShown));
        // Game time has to run again before the aura is tested, as it is shown in game time.
        stage.Clock.Scale = 1;
        hero.Hide();
        RunFor(stage, 1);
        Assert.False(aura.IsShown);
    }

    /// <summary>
    /// The last four values are the matrix expected for the angle, flip and size. Mirroring comes
    /// before turning: with 90 degrees and a flip, (x, y) becomes (-x, y) and then (y, x), which is
    /// the third case.
    /// </summary>
    [Theory]
    [InlineData(0, true, 1, -1, 0, 0, 1)]
    [InlineData(90, false, 1, 0, -1, 1, 0)]
    [InlineData(90, true, 1, 0, 1, 1, 0)]
    [InlineData(0, false, 2, 2, 0, 0, 2)]
    public void Effects_are_mirrored_turned_and_scaled_about_their_position(float angle, bool flipped, float size, float xx, float xy, float yx, float yy)
    {
        var changed = new Matrix3x2(xx, xy, yx, yy, 0, 0);
        // Pairs the particles by their place in the two lists, which works because both runs emit
        // them in the same order.
        foreach (var ((name, one), (_, other)) in ShowAll(0, flipped: false, 1).Zip(ShowAll(angle, flipped, size)))
        {
            // Particles use 100 units per stage unit with y downwards: the hero at (3, 1) plus the
            // offset (0, 1) is (3, 2), hence (300, -200). Riding particles are measured from the
            // effect itself, so their middle is zero.
            var middle = one.Emitter.Rides ? default : new Vector2(300, -200);
            Near(Vector2.Transform(one.At - middle, changed), other.At - middle, $"{name}: position");
            Near(Vector2.Transform(one.Velocity, changed), other.Velocity, $"{name}: velocity");
            Assert.Equal(one.Size * size, other.Size, 0.01f);
        }

        // the random numbers are the same on each new stage
        static List<(string Name, Particle Particle)> ShowAll(float angle, bool flipped, float size)
        {
            using var stage = new Stage();
            var hero = new SceneObject("hero") { Position = new(3, 1) };
            var all = new List<(string, Particle)>();
            foreach (var name in EffectKind.ReadAll(Path.Combine(stage.Options.Content, "effects")).Keys)
            {
                Effects.Show(name, new(0, 1), angle, flipped, size, on: hero);
                foreach (var particle in World(stage).Particles) all.Add((name, particle));
                // Without this the next effect's list would also contain the particles of this
                // one.
                Effects.Clear();
            }
            return all;
        }
        static void Near(Vector2 expected, Vector2 actual, string what) =>
            Assert.True(Vector2.Distance(expected, actual) < 0.1f, $"{what} {actual} instead of {expected}");
    }

    [Fact]
    public void Stopped_endless_effects_disappear_within_a_second()
    {
        using var stage = new Stage();
        // A negative length marks an effect that runs until it is stopped.
        var endless = EffectKind.ReadAll(Path.Combine(stage.Options.Content, "effects")).Where(kind => kind.Value.Length < 0).Select(kind => kind.Key).ToList();
        Assert.NotEmpty(endless);
        var remaining = new List<string>();
        foreach (var name in endless)
        {
            var play = Effects.Show(name, default);
            RunFor(stage, 1);
            Assert.True(play.IsShown, name);
            play.Stop();
            RunFor(stage, 1);
            // Names are collected rather than asserted here, so that a failure lists all the
            // effects that linger.
            if (World(stage).Particles.Length > 0) remaining.Add(name);
            Effects.Clear();
        }
        Assert.Equal([], remaining);
    }

    [Fact]
    public void Numbers_at_the_same_place_never_overlap()
    {
        using var stage = new Stage();
        for (int i = 0; i < 40; i++)
        {
            FloatingNumbers.Show(new(i % 3 * 0.1f, 2), 100 + i, i % 5 == 0 ? NumberKind.Critical : NumberKind.Damage);
            for (int update = 0; update < 4; update++) stage.Update();
            var heights = NumberLayer.Of(stage).Heights.Order().ToArray();
            // The lowest number stays at the requested height of 2; others make room above it.
            Assert.Equal(2, heights[0]);
            // Zipping the sorted heights with themselves shifted by one compares each number with
            // the next one up.
            Assert.All(heights.Zip(heights[1..]), pair => Assert.True(pair.Second - pair.First > 0.25f));
        }
        // Forty numbers were shown over 160 updates, so a count this low means that old ones go
        // away.
        Assert.InRange(NumberLayer.Of(stage).Count, 3, 9);
    }

    [Theory]
    [InlineData("Untouchable!", 1.1f, 2)]
    [InlineData("995", 1.1f, 1)]
    [InlineData("995", 0.54f, 2)]                          // side by side they would look like one number
    public void Texts_side_by_side_make_room_if_they_would_touch(string text, float apart, int lines)
    {
        using var stage = new Stage();
        FloatingNumbers.Show(new(0, 2), text);
        FloatingNumbers.Show(new(apart, 2), text);
        // Two texts on one line share a height, so the count of distinct heights is the number of
        // lines.
        Assert.Equal(lines, NumberLayer.Of(stage).Heights.Distinct().Count());
    }

    [Fact]
    public void Numbers_of_quick_hits_on_one_target_add_up()
    {
        using var stage = new Stage();
        var (one, other) = (new object(), new object());
        // The victim serves only as a key: hits that pass the same object are summed.
        void Hit(object victim, int value, NumberKind kind = NumberKind.Damage) => FloatingNumbers.Show(default, value, kind, sumOf: victim);
        Hit(one, 100);
        RunFor(stage, 0.1f);
        Hit(one, 30, NumberKind.Critical);
        Hit(other, 7);
        RunFor(stage, 0.1f);
        Hit(one, 5);
        // 100 + 30 + 5 makes 135, across different kinds. The sum comes after the 7 although it
        // was begun earlier.
        Assert.Equal(["7", "135"], NumberLayer.Of(stage).Texts);
        RunFor(stage, 0.3f);
        Hit(one, 100);
        // After 0.3 seconds without a hit a new number begins, while the old sum is still shown.
        Assert.Equal(["7", "135", "100"], NumberLayer.Of(stage).Texts);
    }

    [Fact]
    public void Numbers_are_plain_digits_in_every_language()
    {
        using var stage = new Stage();
        FloatingNumbers.Show(default, 1284);
        FloatingNumbers.Show(default, 12_840, NumberKind.Heal);
        Assert.Equal(["1284", "+12840"], NumberLayer.Of(stage).Texts);
    }

    [Fact]
    public void Numbers_pop_up_and_disappear()
    {
        // The size starts at 0.6, overshoots to 1.15 and settles at 1 after 0.12 seconds.
        Assert.Equal([0.6f, 1.15f, 1], new[] { 0, 0.07f, 0.12f }.Select(FloatingNumbers.Pop));
        using var stage = new Stage();
        FloatingNumbers.Show(default, 1284, NumberKind.Critical, "CRITICAL");
        // The number is still there after 33 updates and gone after 39, so it lives for about 0.6
        // seconds.
        RunFor(stage, 0.55f);
        Assert.Equal(1, NumberLayer.Of(stage).Count);
        RunFor(stage, 0.1f);
        Assert.Equal(0, NumberLayer.Of(stage).Count);
    }

    [Fact]
    public void A_steady_fight_allocates_nothing()
    {
        using var stage = new Stage();
        void Fight(float seconds)
        {
            for (int i = 0; i < seconds * 60; i++)
            {
                if (i % 6 == 0)
                {
                    Effects.Show("hit_vermilion", new(i % 7, 1));
                    Effects.Show("dust", new(i % 5, 0));
                    FloatingNumbers.Show(new(i % 7, 2), 100 + i % 50, i % 4 == 0 ? NumberKind.Critical : NumberKind.Damage);
                }
                stage.Update();
            }
        }
        // Warms up first: code is compiled and buffers grow. The second fight starts again at i =
        // 0 and repeats values already shown, so it needs no new texts.
        Fight(5);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Fight(2);
        // The counter covers this thread only, so tests running in parallel don't disturb it. One
        // object of 24 bytes in each of the 120 updates would make 2880 bytes and fail.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1000);
    }
}
