using System.Numerics;

namespace Krelo.Engine;

/// <summary>The shadow of a figure, a dry brush stroke. It stays on the ground when the figure jumps, and becomes smaller and paler. In a window it lies where
/// its object is.</summary>
public sealed class Shadow : VisibleComponent
{
    /// <summary>In px: as wide as the figure stands.</summary>
    public float Width { get; set; } = 120;
    /// <summary>The height above the ground at which the shadow disappears, in units. Things that fall on the hero need a large value, because their shadow is
    /// the warning.</summary>
    public float VanishHeight { get; set; } = 4;
    /// <summary>Opacity, from 0 to 1.</summary>
    public float Dark { get; set; } = 0.34f;
    /// <summary>The height of the ground in the world; by default that of the land.</summary>
    public float? Ground { get; set; }

    public Shadow() => Order = DrawLayers.Shadows;

    bool inWindow;

    protected internal override void OnEnable()
    {
        base.OnEnable();
        inWindow = Object.GetInAncestors<ScreenRoot>() != null;
    }

    protected internal override void OnStart() => Ground ??= Stage.Find<Land>()?.Object.WorldPosition.Y ?? Object.WorldPosition.Y;

    public override void Draw(Painter painter, in Matrix3x2 transform)
    {
        if (inWindow) { Draw(painter, 1, 1, transform); return; }
        if (Ground is not { } ground || Renderer.Of(Stage).Camera is not { } camera) return;
        var feet = Vector2.Transform(default, transform);      // on the screen, as interpolated for this frame
        float scale = Camera.PixelsPerUnit * camera.Zoom;
        float floor = camera.View(camera.InterpolatedPosition(Stage.Clock.Interpolation)).M32 - ground * scale,
            height = Math.Clamp((floor - feet.Y) / scale / VanishHeight, 0, 1);
        if (height >= 1) return;
        Draw(painter, (1 - 0.5f * height) * camera.Zoom, 1 - height, Matrix3x2.CreateTranslation(feet.X, floor));
    }

    void Draw(Painter painter, float size, float strength, in Matrix3x2 transform)
    {
        var stroke = Stage.Service<BrushMarks>().Get("ground")!;
        size *= Width / stroke.Size.X;
        painter.Draw(stroke, Matrix3x2.CreateTranslation(-stroke.Canvas.Centre) * Matrix3x2.CreateScale(size, size * 0.8f) * transform,
            new Colour(0x2a, 0x1b, 0x33).Fade(Dark * strength));
    }
}
