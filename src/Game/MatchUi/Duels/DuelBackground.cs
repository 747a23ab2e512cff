using System.Numerics;
using Krelo.Engine;
using Krelo.Ui;
using SkiaSharp;

namespace Krelo.MatchUi;

/// <summary>Background for two heroes: each side is painted in the colour of its hero, with a torn edge between them.</summary>
public sealed class DuelBackground : Widget
{
    const float Lean = 56, TearWidth = 72;

    Sprite? left, right, tear;
    int mine, theirs = 1;
    float share = 0.5f;

    /// <summary>The player's share of the width, from 0 to 1.</summary>
    public float Share { get => share; set => share = value; }

    /// <summary>Sets the heroes of both sides. The rival's side is always darker, so that equal heroes can be told apart.</summary>
    public void Show(int mine, int theirs)
    {
        this.mine = mine;
        this.theirs = theirs;
        left = null;
        right = null;
    }

    /// <summary>Returns the x position of the torn edge at a height of the widget.</summary>
    public float TearAt(float y) => Width * share + Lean - 2 * Lean * y / Height;

    protected override void OnResized()
    {
        left = null;
        right = null;
        tear = null;
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        painter.Draw(left ??= Light(HeroPreview.ColourOf(mine)), corner, Tint);
        float top = TearAt(0), bottom = TearAt(Height);
        if (top < Width || bottom < Width)
            painter.Draw(right ??= Dark(HeroPreview.ColourOf(theirs)),
                [new(top, 0), new(Width, 0), new(Width, Height), new(bottom, Height)], corner, Tint);
        tear ??= Tear(MathF.Sqrt(Height * Height + 4 * Lean * Lean) + 40);
        var turn = Matrix3x2.CreateRotation(MathF.Atan2(2 * Lean, Height));
        painter.Draw(tear, Matrix3x2.CreateTranslation(-TearWidth / 2, -20) * turn * Matrix3x2.CreateTranslation(top, 0) * corner, Tint);
    }

    Sprite Light(Colour own) => Side(Colour.Mix(own, Pigment.Paper, 0.42f), Colour.Mix(own, Pigment.Paper, 0.66f), isRight: false);
    Sprite Dark(Colour own) => Side(Colour.Mix(own.Shade(), Pigment.Night, 0.3f), Colour.Mix(own, own.Shade(), 0.5f), isRight: true);

    /// <summary>Paints one side: a plain ground with broad, dry brush strokes.</summary>
    Sprite Side(Colour ground, Colour stroke, bool isRight)
    {
        float w = Width, h = Height;
        return Stage.Service<Art>().Paint($"duel/side {w} {h} {ground} {stroke} {isRight}", new(w, h), canvas =>
        {
            using var paint = new SKPaint { Color = new(ground.R, ground.G, ground.B) };
            canvas.ClipRect(new(0, 0, w, h));              // the texture atlas has other sprites beside it
            canvas.DrawPaint(paint);
            paint.IsAntialias = true;
            paint.Color = new(stroke.R, stroke.G, stroke.B, 150);
            if (isRight) canvas.Scale(-1, 1, w / 2, 0);
            for (int i = 0; i < 7; i++)
            {
                float y = h * (-0.1f + i * 0.19f), bend = 40 - i * 12;
                using var way = Brush.Smooth([BrushPoint.Curve(-60, y + 90), BrushPoint.Curve(w * 0.24f, y + 40 + bend), BrushPoint.Curve(w * 0.58f, y - 40)],
                    closed: false);
                using var dry = Brush.Dry(way, h * 0.15f, hairs: 15, i * 3 + 2, ragged: 0.5f);
                canvas.DrawPath(dry, paint);
            }
        });
    }

    /// <summary>Paints the torn edge: white paper with a shadow.</summary>
    Sprite Tear(float length) => Stage.Service<Art>().Paint($"duel/tear {length}", new(TearWidth, length), canvas =>
    {
        var random = new Random(4);
        float middle = TearWidth / 2;
        var (near, far) = (new List<BrushPoint>(), new List<BrushPoint>());
        for (float y = -10; y < length + 30; y += 13 + random.Next(22))
        {
            near.Add(new(new(middle - 7 - random.Next(7), y), random.Next(3) == 0));
            far.Add(new(new(middle + 4 + random.Next(13), y + random.Next(9)), random.Next(2) == 0));
        }
        far.Reverse();
        using var shape = Brush.Smooth([.. near, .. far], closed: true);
        new Cutout("tear", weight: 6).Fill(Pigment.White, shape, shade: 5).Draw(canvas);
    }, margin: 8);
}
