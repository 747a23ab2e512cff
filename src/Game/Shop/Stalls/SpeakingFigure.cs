using System.Numerics;
using Krelo.Engine;

namespace Krelo.Shop;

/// <summary>A figure with a speech bubble.</summary>
public sealed class SpeakingFigure : Widget
{
    /// <summary>Margins and maximum size of the text. Its height is limited to two lines, since goods are displayed above.</summary>
    const float Padding = 14, MaxTextWidth = 196, MaxTextHeight = 42;
    static readonly TextStyle style = new(16, Align: Align.Bottom, Wrap: true);

    Figure? figure;
    TextBlock? text;
    Sprite? paper;
    string words = "";

    /// <summary>Size of the figure, relative to its size in a match.</summary>
    public float FigureSize { get; set; } = 0.8f;
    public string FigureName { get; set; } = "five-leg-goat";
    /// <summary>Height of the bubble's lower edge above the feet.</summary>
    public float BubbleHeight { get; set; } = 150;
    public bool LooksLeft { get; set; } = true;

    public Figure Figure => figure ??= Build();

    Figure Build()
    {
        var place = new SceneObject("figure", Object) { Position = new(Area.Centre.X, Area.Bottom), IsFlipped = LooksLeft };
        place.Add<Shadow>(s => s.Width = 150 * FigureSize);
        return place.Add<Figure>(f =>
        {
            f.Name = FigureName;
            f.Size = FigureSize;
            f.HasAllParts = true;
        });
    }

    public void Say(string words)
    {
        _ = Figure;
        this.words = words;
        text = null;
        paper = null;
        if (IsActive) Tween.Punch(Figure.Object, 0.04f, 0.2f);
    }

    protected override void OnResized()
    {
        if (figure != null) figure.Object.Position = new(Area.Centre.X, Area.Bottom);
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        if (words == "") return;
        if (text == null)
        {
            float room = MathF.Min(MaxTextWidth, Width - 2 * Padding);
            text = Stage.Service<Typesetter>().Set(words, style, new(room, MaxTextHeight));
            paper = Paper.Speech(room + 2 * Padding, MathF.Ceiling(text.Size.Y) + Padding + 4, LooksLeft ? 0.42f : 0.58f);
        }
        var corner = Matrix3x2.CreateTranslation(Area.Centre.X - paper!.Size.X / 2, Area.Bottom - BubbleHeight - paper.Size.Y) * transform;
        painter.Draw(paper, corner, Tint);
        text.Draw(painter, Matrix3x2.CreateTranslation(Padding, paper.Size.Y - Padding / 2 - 2 - MaxTextHeight) * corner, Tint);
    }
}
