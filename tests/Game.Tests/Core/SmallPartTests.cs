/*
 * Tests small components one by one, each on a fresh stage with a fixed seed. A test typically
 * builds an object, adds the component, sets its fields in the callback of Add and lets the stage
 * run; then it checks the position, scale or visibility that results. Input is simulated through
 * the Input service and the window size through Screen.
 */
using System.Numerics;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Tests.Core;

public class SmallPartTests : IDisposable
{
    readonly Stage stage = new(new() { Seed = 1 });

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData(1440, 720, 4 / 3f), InlineData(1280, 960, 1)]
    public void FixScaleScreen_enlarges_an_object_in_wide_windows(int width, int height, float scale)
    {
        stage.Service<Screen>().Resize(width, height);
        var thing = new SceneObject("thing");
        // The scale is the aspect ratio of the window divided by min_W_H, but not less than 1:
        // 1440 / 720 = 2, and 2 / 1.5 = 4/3, while 1280 / 960 = 1.33 is below 1.5 and leaves 1.
        thing.Add<FixScaleScreen>(f => f.min_W_H = 1.5f);
        stage.Update();
        Assert.Equal(scale, thing.Scale.X, 3);
    }

    [Theory]
    [InlineData(false, "0,-10 -10,0 0,10 10,0"), InlineData(true, "0,-10 10,0 0,10 -10,0")]
    public void FixedPositionSkill_arranges_children_in_a_ring(bool toTheRight, string places)
    {
        var ring = new SceneObject("ring");
        // All five begin at 3,3. The first child isn't part of the ring and must stay there; the
        // other four are spread 90 degrees apart at a distance of 10, beginning at 0,-10, and
        // deriction chooses which way round they go.
        for (int i = 0; i < 5; i++) _ = new SceneObject("thing", ring) { Position = new(3, 3) };
        ring.Add<FixedPositionSkill>(f => f.deriction = toTheRight).Fix();
        Assert.Equal(new(3, 3), ring.Children[0].Position);
        // Rounding a tiny negative number gives -0, which would be printed as "-0"; adding 0 turns
        // it into 0.
        Assert.Equal(places, string.Join(' ', ring.Children.Skip(1).Select(c => $"{MathF.Round(c.Position.X) + 0f},{MathF.Round(c.Position.Y) + 0f}")));
    }

    /// <summary>
    /// Moving right by 150 goes back and moving left by 150 goes on. A movement of 50 is too short,
    /// and a vertical one doesn't count.
    /// </summary>
    [Theory]
    [InlineData(150, 0, "back"), InlineData(-150, 0, "next"), InlineData(50, 0, ""), InlineData(0, 150, "")]
    public void Horizontal_swipe_turns_the_page(float x, float y, string turned)
    {
        var told = "";
        var page = new SceneObject("page");
        page.Add<ScreenRoot>();
        page.Put<TestSwipeNextBack>("pages", new(100, 100, 800, 500), p =>
        {
            p.moveBack += () => told += "back";
            p.moveNext += () => told += "next";
        });
        stage.Update();
        var input = stage.Service<Input>();
        input.MovePointer(new(500, 300));
        input.PressPointer();
        // The pointer covers the way in five equal parts with a frame before each, so that the
        // page sees a drag and not a single jump.
        for (int i = 1; i <= 5; i++)
        {
            stage.Update();
            input.MovePointer(new Vector2(500, 300) + new Vector2(x, y) * i / 5);
        }
        // The page must see the last position before the button is released.
        stage.Update();
        input.PressPointer(false);
        stage.Update();
        Assert.Equal(turned, told);
    }

    [Fact]
    public void SavePosSpine_moves_an_object_to_the_bone_at_the_event()
    {
        var hero = new SceneObject("hero") { Position = new(4, 2) };
        var figure = hero.Add<Figure>(f => f.Name = "hero0");
        var shot = new SceneObject("shot");
        int arrived = 0;
        hero.Add<SavePosSpine>(s =>
        {
            s._transform = shot;
            s.bone = "tip";
            s.e_SavePos = "swing";
            s.finisSetPos = () => arrived++;
        });
        // Takes the first clip that contains the event, whatever its name, so the test doesn't
        // depend on the names of clips.
        figure.Play(0, figure.Kind!.Clips.First(clip => figure.Kind.Find(clip)!.Events.Any(e => e.Name == "swing")), loop: false);
        Vector2 tip = default;
        // The bone moves on with the clip, so its place is noted during the event itself. Once the
        // shot has arrived, a later swing must not overwrite it.
        figure.ClipEvent += (_, name) => { if (name == "swing" && arrived == 0) tip = figure.PositionOf("tip"); };
        for (int i = 0; i < 120 && arrived == 0; i++) stage.Update();
        Assert.True(arrived > 0);
        Assert.Equal(tip, shot.WorldPosition);
        // Guards against a tip that was never set: 0,0 is 4.47 away from the hero at 4,2.
        Assert.True(Vector2.Distance(tip, hero.WorldPosition) < 4);
    }

    [Theory]
    [InlineData(1280, 720), InlineData(1680, 720)]
    public void FixedPos_places_a_hero_behind_its_ui_frame(int width, int height)
    {
        stage.Service<Screen>().Resize(width, height);
        // The camera is away from the origin, so a calculation that ignores its position fails.
        var camera = new SceneObject("camera") { Position = new(7, 3) }.Add<Camera>();
        var page = new SceneObject("page");
        page.Add<ScreenRoot>();
        var frame = page.Put<Group>("frame", new(900, 300, 100, 100), g => g.Anchors = Edges.Right);
        var hero = new SceneObject("hero");
        hero.Add<FixedPos>(f => { f.cameraMain = camera; f.posShowPlayerUI = frame.Object; });
        stage.RunFor(0.3f);
        // The frame and the hero live in different coordinates, so the hero's position is
        // converted to the screen before the two are compared.
        Assert.True(Vector2.Distance(frame.Object.ToWorld(default), camera.ToScreen(hero.WorldPosition)) < 0.1f);
        Assert.NotEqual(default, hero.WorldPosition);
    }

    [Fact]
    public void Balance_shows_the_latest_amount_even_if_it_was_shown_before()
    {
        var balance = new SceneObject("balance").Add<BalanceView>();
        // The second 100 is the case that matters: a view that skips amounts it has shown before
        // would stay at 50.
        foreach (long amount in (long[])[0, 100, 50, 100])
        {
            balance.Show(amount);
            Assert.Equal(amount, balance.Amount);
        }
    }

    [Fact]
    public void Rotate_spins_and_TurnOffZoomCam_hides_after_its_time()
    {
        // The width follows the cosine of the angle, at 100 degrees a second: 2 at the start, 0
        // after 0.4 + 0.5 s and -2 after 1.8 s. The height doesn't change.
        var coin = new SceneObject("coin") { Scale = new(2, 2) };
        coin.Add<Rotate>();
        var sign = new SceneObject("sign");
        sign.Add<TurnOffZoomCam>(t => t.time = 0.5f);
        stage.RunFor(0.4f);
        Assert.True(sign.IsShown);
        stage.RunFor(0.5f);
        Assert.False(sign.IsShown);
        Assert.Equal(0, coin.Scale.X, 0.05f);              // edge-on after 0.9 s
        stage.RunFor(0.9f);
        Assert.Equal(-2, coin.Scale.X, 0.05f);
        Assert.Equal(2, coin.Scale.Y);
    }
}
