using System.Numerics;
using Krelo.Engine;

namespace Krelo.Pvp;

/// <summary>Compares two heroes line by line. The better value is golden.</summary>
public sealed class DuelComparison : Widget
{
    public const float Step = 41;
    const float High = 32, SignWidth = 128, Padding = 14;

    readonly List<(TextBlock Mine, TextBlock Name, TextBlock Theirs, float X)> lines = [];
    Sprite? sign;

    /// <summary>Returns the horizontal offset for a line at a height, so that the lines follow the slanted edge between the heroes.</summary>
    public Func<float, float>? Follow { get; set; }

    /// <param name="lines">Better is positive if the player's value is better, negative if the rival's is.</param>
    public void Show(params ReadOnlySpan<(string Name, string Mine, string Theirs, float Better)> lines)
    {
        this.lines.Clear();
        var setter = Stage.Service<Typesetter>();
        float room = (Width - SignWidth) / 2 - Padding;
        for (int i = 0; i < lines.Length; i++)
        {
            var (name, mine, theirs, better) = lines[i];
            TextStyle Number(bool best, Align align) =>
                new(best ? 30 : 25, Face.Display, best ? Pigment.Gold : Pigment.White, Pigment.Ink, best ? 4 : 3, align, ShrinkToFit: true);
            this.lines.Add((setter.Set(mine, Number(better > 0, Align.Right), new(room, High)),
                setter.Set(name, new(17, Colour: Pigment.Umber, Align: Align.Centre, ShrinkToFit: true), new(SignWidth - 16, High)),
                setter.Set(theirs, Number(better < 0, Align.Left), new(room, High)), Follow?.Invoke(i * Step + High / 2) ?? 0));
        }
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        sign ??= Paper.Patch(SignWidth, High, Pigment.White, radius: 12);
        for (int i = 0; i < lines.Count; i++)
        {
            var (mine, name, theirs, x) = lines[i];
            var corner = Matrix3x2.CreateTranslation(Area.X + x, Area.Y + i * Step) * transform;
            float left = (Width - SignWidth) / 2;
            painter.Draw(sign, Matrix3x2.CreateTranslation(left, 0) * corner, Tint);
            name.Draw(painter, Matrix3x2.CreateTranslation(left + 8, 0) * corner, Tint);
            mine.Draw(painter, corner, Tint);
            theirs.Draw(painter, Matrix3x2.CreateTranslation(left + SignWidth + Padding, 0) * corner, Tint);
        }
    }
}
