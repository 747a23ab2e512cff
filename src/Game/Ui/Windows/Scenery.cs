using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A landscape as the background of a window. Wider windows show more of it, higher ones more sky. The ground stays at the lower edge.</summary>
public sealed class Scenery : Widget
{
    /// <summary>Horizontal offset between the centre of the drawings and that of the window.</summary>
    const float OffsetX = 40;
    const float FrontStart = -60;
    static readonly (string Name, float Parallax)[] layers = [("0_sky", 0), ("1_far", 0.15f), ("2_mid", 0.35f), ("3_near", 0.7f), ("4_ground", 1)];

    readonly Sprite?[] sheets = new Sprite?[layers.Length + 1];
    string land = "title";
    LandMotion? life;
    bool isRead, isEvening;

    /// <summary>Folder name in content/art/lands.</summary>
    public string Land
    {
        get => land;
        set
        {
            land = value;
            life = null;
            isRead = false;
            Array.Clear(sheets);
        }
    }
    /// <summary>Whether to use the evening version, if the land has one.</summary>
    public bool IsEvening { get => isEvening; set { isEvening = value; Land = land; } }
    /// <summary>Horizontal scroll position, which moves the layers by different distances (parallax).</summary>
    public float ScrollPosition { get; set; }
    /// <summary>Draws only the foreground layer, in both lower corners.</summary>
    public bool IsFront { get; set; }

    Sprite Sheet(int layer) => sheets[layer] ??= Stage.Service<Art>().Get(Drawing(layer < layers.Length ? layers[layer].Name : "5_front"));

    string Drawing(string layer)
    {
        string day = $"lands/{Land}/{layer}";
        return isEvening && Stage.Service<Art>().Has(day + "_late") ? day + "_late" : day;
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        if (IsFront) { PaintFront(painter, corner); return; }
        if (!isRead) { life = LandMotion.Of(Stage, Land, isEvening ? TimeOfDay.Evening : TimeOfDay.Day); isRead = true; }
        var air = WindState.FairWeather(Stage.Clock);
        for (int i = 0; i < layers.Length; i++)
        {
            var sheet = Sheet(i);
            float grow = MathF.Max(Width / sheet.Size.X, i == 0 ? Height / sheet.Size.Y : 1), wide = sheet.Size.X * grow;
            float left = Math.Clamp(Width / 2 + OffsetX - wide / 2 - ScrollPosition * layers[i].Parallax, MathF.Min(0, Width - wide), 0);
            var where = Matrix3x2.CreateScale(grow) * Matrix3x2.CreateTranslation(left, i == 0 ? 0 : Height - sheet.Size.Y * grow) * corner;
            life?.Draw(painter, i, behind: true, where, sheet.Size.X, -1, air, tint: Tint);
            painter.Draw(sheet, where, Tint);
            life?.Draw(painter, i, behind: false, where, sheet.Size.X, -1, air, tint: Tint);
        }
    }

    void PaintFront(Painter painter, in Matrix3x2 corner)
    {
        var sheet = Sheet(layers.Length);
        float half = Width / 2, top = Height - sheet.Size.Y;
        var (left, right) = (new Box(-FrontStart, 0, half, sheet.Size.Y), new Box(sheet.Size.X + FrontStart - half, 0, half, sheet.Size.Y));
        painter.Draw(sheet, left, left with { X = 0, Y = top }, corner, Tint);
        painter.Draw(sheet, right, right with { X = half, Y = top }, corner, Tint);
    }
}
