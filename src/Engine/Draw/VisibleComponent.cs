using System.Numerics;

namespace Krelo.Engine;

/// <summary>A visible component. In the world it is drawn by <see cref="Order"/> and depth, in a window in the order of the object tree.</summary>
public abstract class VisibleComponent : Component
{
    Matrix3x2 before, now;
    long frame = -2;

    /// <summary>Drawing layer in the world: one of the <see cref="DrawLayers"/>.</summary>
    public int Order { get; set; }

    /// <summary>Draws the component. <paramref name="transform"/> transforms its drawing (px of a 720 px high screen, y down, origin at the object) into screen
    /// units.</summary>
    public abstract void Draw(Painter painter, in Matrix3x2 transform);

    internal static readonly Matrix3x2 PixelsToWorld = Matrix3x2.CreateScale(1 / Camera.PixelsPerUnit, -1 / Camera.PixelsPerUnit);

    protected internal override void OnEnable() => Renderer.Of(Stage).Add(this);
    protected internal override void OnDisable() => Renderer.Of(Stage).Remove(this);

    /// <summary>Stores the position after an update, for interpolation.</summary>
    internal void StorePosition(long update)
    {
        var place = Object.World;
        before = frame == update - 1 ? now : place;
        now = place;
        frame = update;
    }

    /// <summary>The distance moved since the last update.</summary>
    internal Vector2 Travelled => frame == Stage.Clock.Frame - 1 ? Object.World.Translation - now.Translation : default;

    /// <summary>The transform interpolated between the last two updates, so that movement looks smooth. Jumps and turns aren't interpolated.</summary>
    internal Matrix3x2 Place(float between)
    {
        if (frame < 0) return Object.World;
        if (between >= 1 || before == now) return now;
        if (Vector2.DistanceSquared(before.Translation, now.Translation) > 4 || before.GetDeterminant() * now.GetDeterminant() < 0)
            return now;
        return Matrix3x2.Lerp(before, now, between);
    }
}

/// <summary>The drawing layers of a match, from back to front.</summary>
public static class DrawLayers
{
    public const int Land = 0, Shadows = 10, Traps = 20, Enemies = 30, Heroes = 40, Effects = 50, Front = 60, Numbers = 70;
}
