using System.Numerics;

namespace Krelo.Engine;

/// <summary>The dry stroke below a figure's feet. It stays on the ground when the figure leaps, and gets smaller and paler.</summary>
public sealed class Shadow : Drawn
{
    const float Gone = 4;                                  // units above the ground

    /// <summary>As wide as the stance, in px.</summary>
    public float Width { get; set; } = 120;
    /// <summary>Height of the ground in the world; that of the land unless it is set.</summary>
    public float? Ground { get; set; }

    public Shadow() => Order = Bands.Shadows;

    protected internal override void OnStart() => Ground ??= Stage.Find<Land>()?.Object.WorldPosition.Y ?? Object.WorldPosition.Y;

    public override void Draw(Painter painter, in Matrix3x2 place)
    {
        if (Ground is not { } ground || Renderer.Of(Stage).Camera is not { } camera) return;
        var feet = Vector2.Transform(default, place);      // on the screen, where it is drawn just now
        float scale = Camera.PixelsPerUnit * camera.Zoom;
        float floor = camera.View(camera.Seen(Stage.Clock.Between)).M32 - ground * scale, height = Math.Clamp((floor - feet.Y) / scale / Gone, 0, 1);
        if (height >= 1) return;
        var stroke = Stage.Service<BrushMarks>().Get("ground")!;
        float size = Width * (1 - 0.5f * height) / stroke.Size.X * camera.Zoom;
        painter.Draw(stroke, Matrix3x2.CreateTranslation(-stroke.Canvas.Centre) * Matrix3x2.CreateScale(size, size * 0.8f) * Matrix3x2.CreateTranslation(feet.X, floor),
            new Colour(0x2a, 0x1b, 0x33).Fade(0.34f * (1 - height)));
    }
}
