using System.Numerics;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>Somebody's live face on a round sign. It shows whatever he feels.</summary>
public sealed class FaceSign : Widget
{
    const float Inner = 0.83f;

    Figure figure = null!;
    Sprite? sign;
    Colour ground = Pigment.Plum;

    public Colour Ground { get => ground; set => (ground, sign) = (value, null); }
    public Figure Figure => figure;

    public void Build() => figure = new SceneObject("figure", Object).Add<Figure>();

    /// <summary>Looks at the place between neck and crown, as near as the face needs.</summary>
    public void Show(string name, string skin = "", float near = 0.95f, bool left = false)
    {
        (figure.Name, figure.Skin, figure.Size, figure.Frame) = (name, skin, 1, null);
        (figure.Object.Position, figure.Object.IsFlipped) = (default, left);
        if (figure.Kind == null) return;
        Vector2 neck = figure.Object.ToLocal(figure.Mark("head")), top = figure.Object.ToLocal(figure.Mark("top"));
        float high = MathF.Max(10, MathF.Abs(neck.Y - top.Y));
        figure.Size = near * Height / high;
        var face = Vector2.Lerp(neck, top, 0.36f) * figure.Size;
        figure.Frame = HudArt.Circle(face, Height / 2 * Inner);
        figure.Object.Position = Area.Centre - (left ? face with { X = -face.X } : face);
    }

    protected override void OnResized() => sign = null;

    protected override void Paint(Painter painter, in Matrix3x2 place) =>
        painter.Draw(sign ??= Paper.Round(Width, ground), Matrix3x2.CreateTranslation(Area.X, Area.Y) * place, Tint);
}
