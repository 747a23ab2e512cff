using System.Numerics;

namespace Krelo.Engine;

/// <summary>What looks at the world. The world counts in units of 100 px, upwards.</summary>
public sealed class Camera : Component
{
    Vector2 before, now;
    long frame = -2;

    public const float PixelsPerUnit = 100;

    /// <summary>2 shows everything twice as large.</summary>
    public float Zoom { get; set; } = 1;

    /// <summary>Half of the visible height in world units.</summary>
    public float HalfHeight => Stage.Service<Screen>().Size.Y / 2 / PixelsPerUnit / Zoom;
    public float HalfWidth => Stage.Service<Screen>().Size.X / 2 / PixelsPerUnit / Zoom;

    /// <summary>Leads from the world to the units of the screen.</summary>
    public Matrix3x2 View(Vector2 at)
    {
        var middle = Stage.Service<Screen>().Size / 2;
        float scale = PixelsPerUnit * Zoom;
        return new(scale, 0, 0, -scale, middle.X - at.X * scale, middle.Y + at.Y * scale);
    }

    public Vector2 ToScreen(Vector2 world) => Vector2.Transform(world, View(Object.WorldPosition));

    public Vector2 ToWorld(Vector2 screen) =>
        Matrix3x2.Invert(View(Object.WorldPosition), out var back) ? Vector2.Transform(screen, back) : default;

    internal void Remember(long update)
    {
        var place = Object.WorldPosition;
        before = frame == update - 1 && Vector2.DistanceSquared(now, place) < 4 ? now : place;
        (now, frame) = (place, update);
    }

    /// <summary>Where it looks at between the last two updates.</summary>
    internal Vector2 Seen(float between) => frame < 0 ? Object.WorldPosition : Vector2.Lerp(before, now, between);

    protected internal override void OnEnable() => Renderer.Of(Stage).Camera = this;
}
