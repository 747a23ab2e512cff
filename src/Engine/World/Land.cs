using System.Numerics;

namespace Krelo.Engine;

/// <summary>The scenery of a match: painted layers with parallax scrolling, repeated as far as the camera goes. Its object is at ground level at the left
/// end.</summary>
public sealed class Land : Component
{
    /// <summary>Height of the ground that is visible below the feet, in units.</summary>
    public const float EarthDepth = 1.08f;

    static readonly (string Name, float Parallax, int Band)[] layers =
    [
        ("0_sky", 0, DrawLayers.Land), ("1_far", 0.15f, DrawLayers.Land + 1), ("2_mid", 0.35f, DrawLayers.Land + 2),
        ("3_near", 0.7f, DrawLayers.Land + 3), ("4_ground", 1, DrawLayers.Land + 4), ("5_front", 1.25f, DrawLayers.Front),
    ];

    /// <summary>Creates a land from its folder in content/art/lands.</summary>
    public static Land Make(string name, TimeOfDay hour = TimeOfDay.Day, SceneObject? parent = null)
    {
        var thing = new SceneObject(name, parent);
        var art = thing.Stage.Service<Art>();
        var life = LandMotion.Of(thing.Stage, name, hour);
        var breeze = LandWind.Make(thing);
        foreach (var drawing in Drawings(thing.Stage, name, hour))
        {
            int sheet = Array.FindIndex(layers, l => drawing.Contains("/" + l.Name));
            if (sheet < 0) continue;
            thing.Add(new LandLayer { Sprite = art.Get(drawing), Sheet = sheet, Parallax = layers[sheet].Parallax, Order = layers[sheet].Band, Life = life,
                Breeze = breeze });
        }
        return thing.Add<Land>();
    }

    /// <summary>The names of its drawings, to load them in advance: <c>art.Load(Land.Drawings(stage, "the-spill"))</c>.</summary>
    public static string[] Drawings(Stage stage, string name, TimeOfDay hour = TimeOfDay.Day)
    {
        var art = stage.Service<Art>();
        bool Has(string drawing) => art.Has($"lands/{name}/{drawing}");
        return [.. layers.Select(l => l.Name).Append("alive").Select(l => IsLate(l, hour)
            && Has(l + "_late") ? l + "_late" : l).Where(Has).Select(d => $"lands/{name}/{d}")];
    }

    static bool IsLate(string layer, TimeOfDay hour) => hour == TimeOfDay.Evening || hour == TimeOfDay.Afternoon && layer is "0_sky" or "1_far";

    /// <summary>The wind: -1 is a storm to the left, 1 one to the right. By default there is a breeze.</summary>
    public float Wind { set { if (Object.Get<LandWind>() is { } breeze) breeze.Wind = value; } }

    /// <summary>Limits the camera to the painted ground, unless the scene has set another limit.</summary>
    protected internal override void OnStart()
    {
        if (Renderer.Of(Stage).Camera is { } camera) camera.Bounds.Bottom ??= Object.WorldPosition.Y - EarthDepth;
    }
}

/// <summary>One layer of a land. All layers stand on the lower edge of the screen; only the sky grows with a higher window.</summary>
sealed class LandLayer : VisibleComponent
{
    const float SkyShare = 0.4f;                           // where a wide sky is cut off, so that no portrait or wallet covers its sun or moon

    public required Sprite Sprite { get; init; }
    public required int Sheet { get; init; }
    public required float Parallax { get; init; }
    public LandMotion? Life { get; init; }
    public LandWind? Breeze { get; init; }

    public override void Draw(Painter painter, in Matrix3x2 transform)
    {
        if (Renderer.Of(Stage).Camera is not { } camera) return;
        var screen = Stage.Service<Screen>().Size;
        var sheet = Sprite.Size;
        if (Parallax == 0)
        {
            float cover = MathF.Max(screen.X / sheet.X, screen.Y / sheet.Y);
            var sky = Matrix3x2.CreateScale(cover) * Matrix3x2.CreateTranslation((screen.X - sheet.X * cover) * SkyShare, 0);
            painter.Draw(Sprite, sky);
            Life?.Draw(painter, Sheet, behind: false, sky, sheet.X, -1, Breeze?.Now ?? default);
            return;
        }
        var land = Object.WorldPosition;
        var at = camera.InterpolatedPosition(Stage.Clock.Interpolation);
        float across = (at.X - camera.HalfWidth - land.X) * Camera.PixelsPerUnit * Parallax;
        float up = (at.Y - camera.HalfHeight - land.Y + Land.EarthDepth) * Camera.PixelsPerUnit * Parallax;
        float top = screen.Y - (sheet.Y - up) * camera.Zoom;
        DrawLife(painter, camera, behind: true, across, top);
        float end = float.MaxValue, pixel = 1 / Stage.Service<Screen>().Scale;
        for (float x = MathF.Floor(across / sheet.X) * sheet.X; (x - across) * camera.Zoom < screen.X; x += sheet.X)
        {
            var corner = Corner(camera, x - across, top);
            if (corner.X > end) corner.X -= pixel;         // each copy begins on a whole pixel, but must not leave a gap
            end = corner.X + sheet.X * camera.Zoom;
            float left = corner.X, half = sheet.X / 2 * camera.Zoom;
            var where = Matrix3x2.CreateScale(camera.Zoom) * Matrix3x2.CreateTranslation(corner);
            if (Parallax <= 1) { painter.Draw(Sprite, where); continue; }
            Front(painter, where, new(left, 0, half, screen.Y), left);
            Front(painter, where, new(left + half, 0, half, screen.Y), left + 2 * half);
        }
        DrawLife(painter, camera, behind: false, across, top);
    }

    /// <summary>The position of a copy of the drawing; on whole pixels while the camera stands still.</summary>
    Vector2 Corner(Camera camera, float away, float top)
    {
        var corner = new Vector2(away * camera.Zoom, top);
        return camera.IsStill ? Stage.Service<Screen>().OnPixel(corner) : corner;
    }

    void DrawLife(Painter painter, Camera camera, bool behind, float across, float top)
    {
        if (Life == null || Breeze == null) return;
        float width = Sprite.Size.X, end = across + Stage.Service<Screen>().Size.X / camera.Zoom + LandMotion.Reach;
        var air = Breeze.Now;
        for (int copy = (int)MathF.Floor((across - LandMotion.Reach) / width); copy * width < end; copy++)
            Life.Draw(painter, Sheet, behind, Matrix3x2.CreateScale(camera.Zoom) * Matrix3x2.CreateTranslation(Corner(camera, copy * width - across, top)),
                width, copy, air, Breeze.Grass);
    }

    /// <summary>Plants in front of the fight are painted at both ends of the drawing. They fade out where they would cover the middle of the screen.</summary>
    void Front(Painter painter, in Matrix3x2 where, in Box part, float plants)
    {
        float width = Stage.Service<Screen>().Size.X, aside = MathF.Abs(plants / width * 2 - 1);
        float alpha = Math.Clamp((aside - 0.62f) / 0.3f, 0, 1);
        if (alpha == 0) return;
        int marks = painter.StateCount;
        painter.Clip(part);
        painter.Draw(Sprite, where, Colour.White.Fade(alpha));
        painter.Restore(marks);
    }
}
