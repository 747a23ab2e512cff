using System.Numerics;

namespace Krelo.Engine;

/// <summary>The camera of the world. It follows its targets smoothly, stays within its bounds and can shake. A world unit is 100 px, y points up.</summary>
public sealed class Camera : Component
{
    readonly record struct Target(SceneObject Thing, Vector2 Influence, Vector2 Offset);

    readonly List<Target> targets = [];
    readonly CameraShake shake = new();
    Vector2 before, now, speed;
    long frame = -2;
    bool hasJumped;

    public const float PixelsPerUnit = 100;

    /// <summary>Magnification: 2 shows everything twice as large.</summary>
    public float Zoom { get; set; } = 1;

    /// <summary>How far the camera lags behind a moving target, horizontally and vertically, in seconds.</summary>
    public Vector2 Lag { get; set; } = new(0.16f, 0.12f);

    /// <summary>The part of the world that the camera may show.</summary>
    public CameraBounds Bounds { get; } = new();

    /// <summary>The presets of <see cref="Shake(int)"/>: 0 is a heavy landing, 1 a critical hit.</summary>
    public List<ShakePreset> Shakes { get; } = [new(new(0.05f, 0.2f), 0.5f), new(new(0.1f, 0.06f), 0.22f, 26)];

    /// <summary>Half of the visible height in world units.</summary>
    public float HalfHeight => Stage.Service<Screen>().Size.Y / 2 / PixelsPerUnit / Zoom;
    public float HalfWidth => Stage.Service<Screen>().Size.X / 2 / PixelsPerUnit / Zoom;

    // ---- following

    /// <summary>Keeps an object in view. Several targets are averaged, weighted by their influence; an influence of 0 ignores the target on that
    /// axis.</summary>
    public void Follow(SceneObject target, Vector2? influence = null, Vector2 offset = default)
    {
        Unfollow(target);
        targets.Add(new(target, influence ?? Vector2.One, offset));
    }

    public void Unfollow(SceneObject target) => targets.RemoveAll(t => t.Thing == target);
    public void UnfollowAll() => targets.Clear();

    /// <summary>Moves to the targets at once, without smoothing. Used at the start of a scene.</summary>
    public void Jump()
    {
        Object.WorldPosition = Bounds.Clamp(TargetPosition(), HalfWidth, HalfHeight);
        speed = default;
        frame = -2;
        hasJumped = true;
    }

    Vector2 TargetPosition()
    {
        var sum = Vector2.Zero;
        var weight = Vector2.Zero;
        var here = Object.WorldPosition;
        for (int i = targets.Count - 1; i >= 0; i--)
        {
            var (thing, influence, offset) = targets[i];
            if (thing.IsDestroyed) { targets.RemoveAt(i); continue; }
            sum += (thing.WorldPosition + offset) * influence;
            weight += influence;
        }
        return new(weight.X > 0 ? sum.X / weight.X : here.X, weight.Y > 0 ? sum.Y / weight.Y : here.Y);
    }

    protected internal override void OnLateUpdate()
    {
        float time = Stage.Clock.Delta;
        shake.Advance(time > 0 ? Clock.Tick : 0);          // slow motion doesn't slow down the shaking
        if (time == 0) return;
        if (hasJumped)                                      // the scene may have changed the bounds since Jump
        {
            Jump();
            hasJumped = false;
            return;
        }
        var here = Object.WorldPosition;
        var wish = Bounds.Clamp(TargetPosition(), HalfWidth, HalfHeight);
        var next = new Vector2(SmoothDamp(here.X, wish.X, ref speed.X, Lag.X, time), SmoothDamp(here.Y, wish.Y, ref speed.Y, Lag.Y, time));
        // Inside its bounds the camera never leaves them. If a bound has moved past it, it moves back in smoothly.
        if (Bounds.Clamp(here, HalfWidth, HalfHeight) == here) next = Bounds.Clamp(next, HalfWidth, HalfHeight);
        if (next != here) Object.WorldPosition = next;
    }

    /// <summary>A critically damped spring, which never overshoots its target.</summary>
    static float SmoothDamp(float at, float to, ref float speed, float lag, float time)
    {
        if (lag <= 0) { speed = 0; return to; }
        float pull = 2 / lag, fade = MathF.Exp(-pull * time), away = at - to, swing = (speed + pull * away) * time;
        speed = (speed - pull * swing) * fade;
        float next = to + (away + swing) * fade;
        if (MathF.Abs(next - to) > 0.0005f || MathF.Abs(speed) > 0.005f) return next;
        speed = 0;
        return to;
    }

    // ---- shaking

    /// <summary>Shakes the image, not the objects, with one of the <see cref="Shakes"/>.</summary>
    public void Shake(int preset) => Shake(Shakes[Math.Clamp(preset, 0, Shakes.Count - 1)]);
    public void Shake(ShakePreset preset) => shake.Add(preset);

    // ---- conversion between world and screen

    /// <summary>Transforms world coordinates into screen units, for a camera at this position.</summary>
    public Matrix3x2 View(Vector2 at)
    {
        var middle = Stage.Service<Screen>().Size / 2;
        float scale = PixelsPerUnit * Zoom;
        return new(scale, 0, 0, -scale, middle.X - at.X * scale, middle.Y + at.Y * scale);
    }

    public Vector2 ToScreen(Vector2 world) => Vector2.Transform(world, View(Object.WorldPosition));

    public Vector2 ToWorld(Vector2 screen) =>
        Matrix3x2.Invert(View(Object.WorldPosition), out var back) ? Vector2.Transform(screen, back) : default;

    /// <summary>Stores the position after an update, for interpolation.</summary>
    internal void StorePosition(long update)
    {
        var place = Object.WorldPosition + shake.Offset;
        // nothing is drawn below the bottom bound, so a shake that would show it goes up instead
        if (place.Y - HalfHeight < Bounds.Bottom) place.Y = Object.WorldPosition.Y + MathF.Abs(shake.Offset.Y);
        before = frame == update - 1 && Vector2.DistanceSquared(now, place) < 4 ? now : place;
        now = place;
        frame = update;
    }

    /// <summary>Whether the camera hasn't moved or shaken since the last update.</summary>
    internal bool IsStill => before == now;

    /// <summary>The position interpolated between the last two updates.</summary>
    internal Vector2 InterpolatedPosition(float between) => frame < 0 ? Object.WorldPosition : Vector2.Lerp(before, now, between);

    protected internal override void OnEnable() => Renderer.Of(Stage).Camera = this;

    protected internal override void OnDestroy()
    {
        var renderer = Renderer.Of(Stage);
        if (renderer.Camera == this) renderer.Camera = null;
    }
}
