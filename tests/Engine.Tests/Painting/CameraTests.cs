/*
 * Checks where a Camera comes to rest, how evenly it gets there and what its bounds and shake do
 * to the view. Each test builds its own Stage, puts a camera on it and advances it by calling
 * Update, 60 times for a second. Object.Position is the camera's place without shake, while
 * InterpolatedPosition includes it.
 */
using System.Numerics;

namespace Krelo.Engine.Tests.Painting;

public class CameraTests
{
    static Camera Make(Stage stage) => new SceneObject("camera", stage: stage).Add<Camera>();

    static void RunFor(Stage stage, float seconds)
    {
        // Rounding matters because a product just below a whole number would lose an update in the
        // cast.
        for (int i = 0; i < (int)MathF.Round(seconds * 60); i++) stage.Update();
    }

    [Fact]
    public void Camera_averages_its_targets_by_their_influence()
    {
        using var stage = new Stage();
        var camera = Make(stage);
        var (a, b) = (new SceneObject { Position = new(2, 1) }, new SceneObject { Position = new(8, 5) });
        camera.Follow(a, offset: new(0, 1.5f));
        camera.Jump();
        Assert.Equal(new Vector2(2, 2.5f), camera.Object.Position);
        // Following the same object again replaces its entry: the offset of 1.5 no longer counts
        // in the result below.
        camera.Follow(a);
        camera.Follow(b, new(2, 0));
        RunFor(stage, 2);
        // Influence works per axis: x is (1 * 2 + 2 * 8) / 3 = 6, and y is 1 because b has no
        // influence there.
        Assert.Equal(new Vector2(6, 1), camera.Object.Position);
        a.Destroy();
        b.Destroy();
        RunFor(stage, 1);
        // With no target left the camera stays where it was.
        Assert.Equal(new Vector2(6, 1), camera.Object.Position);
    }

    [Fact]
    public void Camera_follows_a_runner_evenly()
    {
        using var stage = new Stage();
        var camera = Make(stage);
        var hero = new SceneObject();
        hero.Add<Body>(b => { b.GravityScale = 0; b.Velocity = new(5, 0); });
        camera.Follow(hero);
        // The camera needs this time to reach the hero's speed; only then are its steps even.
        RunFor(stage, 1.5f);
        for (int i = 0; i < 60; i++)
        {
            float was = camera.Object.X;
            stage.Update();
            // A speed of 5 at 60 updates a second is 0.0833 per update.
            Assert.InRange(camera.Object.X - was, 0.0823f, 0.0843f);
        }
        Assert.InRange(hero.X - camera.Object.X, 0.5f, 1);
    }

    [Fact]
    public void Camera_shows_nothing_beyond_its_bounds()
    {
        using var stage = new Stage();
        var camera = Make(stage);
        var hero = new SceneObject { Position = new(100, -50) };
        camera.Follow(hero);
        camera.Bounds.Left = 0;
        camera.Bounds.Right = 20;
        camera.Bounds.Bottom = -1;
        for (int i = 0; i < 120; i++)
        {
            stage.Update();
            Assert.InRange(camera.Object.X, 0, 20 - camera.HalfWidth);
        }
        // The view is 12.8 by 7.2, so its centre stops 6.4 before the right bound and 3.6 above
        // the bottom one.
        Assert.Equal(new Vector2(20 - 6.4f, -1 + 3.6f), camera.Object.Position);

        camera.Bounds.Right = null;                        // the way to the next part opens: the camera moves there smoothly
        stage.Update();
        // One update may not carry the camera all the way to the hero at 100.
        Assert.InRange(camera.Object.X, 13.6f, 30);
        RunFor(stage, 3);
        Assert.Equal(100, camera.Object.X);

        (camera.Bounds.Left, camera.Bounds.Right) = (4, 8);
        RunFor(stage, 3);
        // Bounds 4 wide can't hold a view of 12.8, so the camera takes their middle, (4 + 8) / 2.
        Assert.Equal(6, camera.Object.X);
        stage.Service<Screen>().Resize(1024, 768);         // a higher window shows more sky, not more ground
        RunFor(stage, 3);
        // The width stays 12.8, so at 4:3 the height is 9.6 and half of it 4.8. The last argument
        // is a number of decimal places.
        Assert.Equal(-1 + 4.8f, camera.Object.Y, 4);
    }

    [Fact]
    public void Shake_shows_nothing_below_the_land()
    {
        using var stage = new Stage();
        var camera = Make(stage);
        camera.Bounds.Bottom = -1;
        RunFor(stage, 1);
        // At rest the view already touches the bottom bound, so the shake can only go up from
        // here.
        float low = camera.InterpolatedPosition(1).Y, high = low;
        camera.Shake(0);
        for (int i = 0; i < 30; i++)
        {
            stage.Update();
            Assert.True(camera.InterpolatedPosition(1).Y >= low - 0.0001f);
            high = MathF.Max(high, camera.InterpolatedPosition(1).Y);
        }
        // Without a visible shake the loop above would pass for nothing.
        Assert.True(high > low + 0.1f);
    }

    [Fact]
    public void Shake_ignores_slow_motion_and_does_not_move_the_camera_object()
    {
        using var stage = new Stage();
        var camera = Make(stage);
        stage.Clock.Scale = 0.2f;
        camera.Shake(0);
        float most = 0;
        for (int i = 0; i < 29; i++)
        {
            stage.Update();
            most = MathF.Max(most, camera.InterpolatedPosition(1).Length());
            Assert.Equal(default, camera.Object.Position);
        }
        Assert.InRange(most, 0.1f, 0.21f);
        RunFor(stage, 0.1f);
        // After 35 updates, 0.58 real seconds, the shake is over. In game time only 0.12 seconds
        // have passed, so a shake tied to the slowed clock would still be running.
        Assert.Equal(default, camera.InterpolatedPosition(1));
    }
}
