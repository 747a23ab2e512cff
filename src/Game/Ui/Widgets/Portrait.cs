using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A hero's face on a round sign. Hair and hat reach over its upper edge.</summary>
public sealed class Portrait : Widget
{
    const int ArcPoints = 12;
    static readonly Vector2 face = new(206, 116);          // its position on the drawings of the heroes
    static readonly string[] parts = ["hair_tip", "hair", "torso", "head"];
    /// <summary>Number of heroes whose hair consists of two parts.</summary>
    const int LongHaired = 2;
    /// <summary>Number of hair parts at the start of <see cref="parts"/>.</summary>
    const int Hairs = 2;
    static readonly Vector2 root = new(192, 100);
    /// <summary>Transformation for a long ponytail, so that it doesn't cover neighbouring widgets.</summary>
    static readonly Matrix3x2 ponytailTransform = Matrix3x2.CreateTranslation(-root) * Matrix3x2.CreateScale(0.6f) * Matrix3x2.CreateRotation(0.42f)
        * Matrix3x2.CreateTranslation(root);

    readonly Sprite?[] drawings = new Sprite?[parts.Length];
    readonly Vector2[] above = new Vector2[8], below = new Vector2[ArcPoints];
    Sprite? sign;
    Colour ground;
    /// <summary>Offset for high hats: the head is drawn lower and smaller.</summary>
    float hat;
    int hero;
    bool isLocked, hasPonytail;

    public int Hero { get => hero; set { hero = value; Refresh(); } }
    /// <summary>Whether the background is grey, for a hero who isn't available yet.</summary>
    public bool IsLocked { get => isLocked; set { isLocked = value; Refresh(); } }

    /// <summary>Background colour; null for the hero's own colour.</summary>
    public Colour? Ground { get; set { field = value; Refresh(); } }

    protected override void OnResized() => Refresh();

    void Refresh()
    {
        sign = null;
        var kind = HeroPreview.KindOf(hero);
        hat = kind?.Manner("hat") ?? 0;
        hasPonytail = kind?.Manner("tail") > 0;
        ground = Ground ?? (Pigment.TryParse(kind?.Role("sign") ?? "", out var own) ? own : HeroPreview.ColourOf(hero));
        Array.Clear(drawings);
        float r = Width / 2, scale = Scale;
        Vector2 Drawn(float x, float y) => (new Vector2(x * r, y * r) - Shift) / scale + face;
        above[0] = Drawn(-0.78f, 0);
        above[1] = Drawn(-1.6f, -0.3f);
        above[2] = Drawn(-2.2f, -1.2f);
        above[3] = Drawn(-1.6f, -2.2f);
        above[4] = Drawn(1.6f, -2.2f);
        above[5] = Drawn(2.2f, -1.2f);
        above[6] = Drawn(1.6f, -0.3f);
        above[7] = Drawn(0.78f, 0);
        for (int i = 0; i < ArcPoints; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / (ArcPoints - 1));
            below[i] = Drawn(0.8f * cos, 0.8f * sin);
        }
    }

    float Scale => Width / 92 * (1 - hat * 1.1f);
    Vector2 Shift => new Vector2(-0.06f, 0.12f + hat) * Width / 2;

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var middle = Matrix3x2.CreateTranslation(Area.Centre) * transform;
        painter.Draw(sign ??= Paper.Round(Width, isLocked ? Pigment.Cloud : ground), Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform, Tint);
        var head = Matrix3x2.CreateTranslation(-face) * Matrix3x2.CreateScale(Scale) * Matrix3x2.CreateTranslation(Shift) * middle;
        for (int i = hero < LongHaired ? 0 : 1; i < parts.Length; i++)
        {
            var drawing = drawings[i] ??= Stage.Service<Art>().Get($"heroes/hero{hero}/{parts[i]}");
            if (hasPonytail && i < Hairs) painter.Draw(drawing, ponytailTransform * head, Tint);
            else
            {
                painter.Draw(drawing, above, head, Tint);
                painter.Draw(drawing, below, head, Tint);
            }
        }
    }
}
