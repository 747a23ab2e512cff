using System.Numerics;

namespace Krelo.Engine;

/// <summary>The dry stroke below a figure's feet. It stays on the ground when the figure leaps, and gets smaller and paler. In a
/// window it lies where it is put.</summary>
public sealed class Shadow : Drawn
{
    /// <summary>As wide as the stance, in px.</summary>
    public float Width { get; set; } = 120;
    /// <summary>Whoever is that far above the ground has none. What falls on somebody's head is announced by it, from high up.</summary>
    public float Gone { get; set; } = 4;
    /// <summary>0 to 1.</summary>
    public float Dark { get; set; } = 0.34f;
    /// <summary>Height of the ground in the world; that of the land unless it is set.</summary>
    public float? Ground { get; set; }

    public Shadow() => Order = Bands.Shadows;

    bool inWindow;

    protected internal override void OnEnable()
    {
        base.OnEnable();
        inWindow = Object.GetAbove<ScreenRoot>() != null;
    }

    protected internal override void OnStart() => Ground ??= Stage.Find<Land>()?.Object.WorldPosition.Y ?? Object.WorldPosition.Y;

    public override void Draw(Painter painter, in Matrix3x2 place)
    {
        if (inWindow) { Draw(painter, 1, 1, place); return; }
        if (Ground is not { } ground || Renderer.Of(Stage).Camera is not { } camera) return;
        var feet = Vector2.Transform(default, place);      // on the screen, where it is drawn just now
        float scale = Camera.PixelsPerUnit * camera.Zoom;
        float floor = camera.View(camera.Seen(Stage.Clock.Between)).M32 - ground * scale, height = Math.Clamp((floor - feet.Y) / scale / Gone, 0, 1);
        if (height >= 1) return;
        Draw(painter, (1 - 0.5f * height) * camera.Zoom, 1 - height, Matrix3x2.CreateTranslation(feet.X, floor));
    }

    void Draw(Painter painter, float size, float strength, in Matrix3x2 place)
    {
        var stroke = Stage.Service<BrushMarks>().Get("ground")!;
        size *= Width / stroke.Size.X;
        painter.Draw(stroke, Matrix3x2.CreateTranslation(-stroke.Canvas.Centre) * Matrix3x2.CreateScale(size, size * 0.8f) * place,
            new Colour(0x2a, 0x1b, 0x33).Fade(Dark * strength));
    }
}
