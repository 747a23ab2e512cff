/*
 * Checks what moves in a painted land: the parts listed in its text files, the grass and the wind.
 * Parsing and bending are tested on MovingPart and BentGrass directly. The tests with a figure
 * build a scene with MakeLand, move the figure by hand and call Update after each step, so that
 * the land sees a speed. A Stage must exist before MakeLand is called, because it works on
 * Stage.Current.
 */
using System.Numerics;

namespace Krelo.Engine.Tests.Painting;

public sealed class LandLifeTests
{
    static readonly string lands = Path.Combine(Folders.Content, "art", "lands");

    /// <summary>
    /// Yields one case for each file, named by its path below `lands`, so a failure tells which
    /// land is wrong.
    /// </summary>
    public static TheoryData<string> Texts =>
        [.. Directory.GetFiles(lands, "alive*.txt", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(lands, file))];

    /// <summary>A drawing without a line would be missing from the scene, and so would a line without a drawing.</summary>
    [Theory, MemberData(nameof(Texts))]
    public void Every_moving_part_of_a_land_has_a_line_and_a_drawing(string text)
    {
        var file = Path.Combine(lands, text);
        var faults = new List<string>();
        // With an empty prefix the drawings are called "#name". The sign is cut off to compare
        // them with the bare names from the .svg file beside the text.
        var moving = MovingPart.Read(file, "", faults.Add).Select(p => p.Drawing.TrimStart('#'));
        Assert.Empty(faults);
        // Both sides are sorted but not made distinct, so the order in the files doesn't matter,
        // but the number of times a name occurs does.
        Assert.Equal(Drawing.ReadParts(Path.ChangeExtension(file, ".svg")).Order(), moving.Order());
    }

    [Fact]
    public void Unreadable_lines_are_reported_and_skipped()
    {
        var file = Path.GetTempFileName();
        try
        {
            File.WriteAllText(file, """
                # a remark
                behind 3_near
                    tree stand every 6 by 7      # and another
                    tree dance
                    tree stand every
                    tree stand often 3
                near
                4_ground
                    tuft grass at 20;40,50
                """);
            var faults = new List<string>();
            var parts = MovingPart.Read(file, "x", faults.Add);
            Assert.Equal([4, 5, 6, 7], faults.Select(f => int.Parse(f.Split("line ")[1].Split(':')[0])));
            // The tree stands under "behind 3_near", which gives sheet 3 and IsBehind. The tuft
            // has no "by" and gets 6. Its places "20;40,50" are two points.
            Assert.Equal([("x#tree", 3, true, Motion.Stand, 7f, 0), ("x#tuft", 4, false, Motion.Grass, 6f, 2)],
                parts.Select(p => (p.Drawing, p.Sheet, p.IsBehind, p.Motion, p.By, p.At.Length)));
            // The first place, "20", has no height, which is kept as NaN and not as 0, since 0
            // would be a real height.
            Assert.True(float.IsNaN(parts[1].At[0].Y));
        }
        finally { File.Delete(file); }
    }

    [Fact]
    public void Grass_bends_in_the_running_direction_and_straightens_up()
    {
        var grass = new BentGrass();
        for (int i = 0; i < 6; i++) grass.Press(-500, 1);
        Assert.InRange(grass.At(-500), 0.7f, 1);
        // The place is 200 px away from the pressed one and must not bend with it.
        Assert.Equal(0, grass.At(-300));
        for (int i = 0; i < 400; i++) grass.Advance(Clock.Tick);
        Assert.Equal(0, grass.At(-500));
        // A landing pushes the blades away from its middle: those on the left lean left
        // (negative), those on the right lean right.
        grass.Land(1000, 1);
        grass.Advance(Clock.Tick);
        Assert.True(grass.At(950) < 0 && grass.At(1050) > 0);
    }

    /// <summary>The land begins anywhere in the world, and the grass is measured in px from there.</summary>
    [Theory]
    [InlineData(4, true)]
    [InlineData(-4, true)]
    [InlineData(0.3f, false)]                              // too slow
    public void Figure_bends_the_grass_at_its_feet(float speed, bool bends)
    {
        using var stage = new Stage { HasWindow = true };
        var (land, walker) = MakeLand(new(8, 1));
        for (int i = 0; i < 15; i++)
        {
            walker.X += speed * Clock.Tick;
            stage.Update();
        }
        // Converts a place in the world to px from the land's origin. The land stands at x = 3, so
        // the figure's start at x = 8 is 5 units into it.
        float GrassAt(float x) => land.Get<LandWind>()!.Grass.At((x - land.X) * Camera.PixelsPerUnit);
        Assert.Equal(bends ? MathF.Sign(speed) : 0, MathF.Sign(GrassAt(walker.X)));
        Assert.Equal((0, 0), (GrassAt(walker.X - 2), GrassAt(walker.X + 2)));
    }

    [Theory]
    [InlineData(600, 6, true)]
    [InlineData(100, 6, false)]                            // too light
    [InlineData(600, 2, false)]                            // too slow
    public void Heavy_fall_raises_pollen_and_blows_the_grass_aside(float width, float speed, bool raises)
    {
        using var stage = new Stage { HasWindow = true };
        var (land, faller) = MakeLand(new(8, 3));
        faller.Get<Shadow>()!.Width = width;
        // Lowers the figure from 3 to 1, the height at which the land lies. Max makes it end
        // exactly there, whatever the step.
        while (faller.Y > 1)
        {
            faller.Y = MathF.Max(1, faller.Y - speed * Clock.Tick);
            stage.Update();
        }
        // Copied before the next update, so the pollen is still close to x = 8, where it rose.
        var pollen = stage.Service<EffectWorld>().Particles.ToArray();
        Assert.Equal(raises, pollen.Length > 0);
        Assert.All(pollen, particle => Assert.InRange(particle.At.X / Camera.PixelsPerUnit, 7, 9));
        stage.Update();
        var grass = land.Get<LandWind>()!.Grass;
        float middle = (8 - land.X) * Camera.PixelsPerUnit;
        // Depends on the speed alone: the light figure of width 100 raises no pollen, but still
        // parts the grass.
        Assert.Equal(speed > 4 ? (-1, 1) : (0, 0), (MathF.Sign(grass.At(middle - 50)), MathF.Sign(grass.At(middle + 50))));
    }

    static (SceneObject Land, SceneObject Figure) MakeLand(Vector2 figure)
    {
        new SceneObject("camera").Add<Camera>();
        var land = Land.Make("almost-village").Object;
        land.Position = new(3, 1);
        var thing = new SceneObject("figure") { Position = figure };
        thing.Add<Shadow>();
        // One update with the figure at rest, before the tests begin to move it.
        Stage.Current.Update();
        return (land, thing);
    }

    /// <summary>A game may run for days, and its clouds must still move in each frame.</summary>
    [Fact]
    public void Wind_moves_evenly_even_after_days()
    {
        using var stage = new Stage();
        // 432000 seconds. A float has steps of 1/32 s there, longer than a frame, so a time kept
        // as float would stand still in some frames and jump in others.
        stage.Clock.Now = 5 * 24 * 3600;
        for (int i = 0; i < 20; i++)
        {
            var before = WindState.FairWeather(stage.Clock);
            stage.Update();
            var after = WindState.FairWeather(stage.Clock);
            Assert.Equal(Clock.Tick, after.Time - before.Time, 1e-6);
            Assert.Equal(Clock.Tick * WindState.Calm * WindState.Speed, after.Distance - before.Distance, 1e-4);
        }
    }

    /// <summary>While the game is paused, nothing in the land moves.</summary>
    [Fact]
    public void Wind_stands_still_while_the_game_is_paused()
    {
        using var stage = new Stage();
        for (int i = 0; i < 10; i++) stage.Update();
        stage.Clock.Scale = 0;
        stage.Update();
        var before = WindState.FairWeather(stage.Clock);
        // Steps that are no whole number of ticks must not leak any time into the wind either.
        for (int i = 0; i < 7; i++) stage.Advance(0.021);
        Assert.Equal(before, WindState.FairWeather(stage.Clock));
    }
}
