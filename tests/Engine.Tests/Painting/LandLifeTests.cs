namespace Krelo.Engine.Tests.Painting;

public sealed class LandLifeTests
{
    static readonly string lands = Path.Combine(Folders.Content, "art", "lands");

    public static TheoryData<string> Texts =>
        [.. Directory.GetFiles(lands, "alive*.txt", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(lands, file))];

    /// <summary>A drawing without a line would be missing from the scene, and so would a line without a drawing.</summary>
    [Theory, MemberData(nameof(Texts))]
    public void Every_moving_part_of_a_land_has_a_line_and_a_drawing(string text)
    {
        var file = Path.Combine(lands, text);
        var faults = new List<string>();
        var moving = MovingPart.Read(file, "", faults.Add).Select(p => p.Drawing.TrimStart('#'));
        Assert.Empty(faults);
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
            Assert.Equal([("x#tree", 3, true, Motion.Stand, 7f, 0), ("x#tuft", 4, false, Motion.Grass, 6f, 2)],
                parts.Select(p => (p.Drawing, p.Sheet, p.IsBehind, p.Motion, p.By, p.At.Length)));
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
        Assert.Equal(0, grass.At(-300));
        for (int i = 0; i < 400; i++) grass.Advance(Clock.Tick);
        Assert.Equal(0, grass.At(-500));
        grass.Land(1000, 1);
        grass.Advance(Clock.Tick);
        Assert.True(grass.At(950) < 0 && grass.At(1050) > 0);
    }

    /// <summary>A game may run for days, and its clouds must still move in each frame.</summary>
    [Fact]
    public void Wind_moves_evenly_even_after_days()
    {
        using var stage = new Stage();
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
        for (int i = 0; i < 7; i++) stage.Advance(0.021);
        Assert.Equal(before, WindState.FairWeather(stage.Clock));
    }
}
