using System.Numerics;

namespace Krelo.Engine;

/// <summary>A text in its box, with colour tags `[FF0606FF]…[-]` and icons `:gold:`.</summary>
public class Label : Widget
{
    string? text = "";
    TextStyle style = new(18);
    TextBlock? block;

    public string Text
    {
        get => text ??= block!.Text.ToString();
        set
        {
            text = value ?? "";
            block?.Set(text);
        }
    }

    public TextStyle Style
    {
        get => style;
        set
        {
            style = value;
            if (block != null) block.Style = value;
        }
    }

    public float TextSize { get => style.Size; set => Style = style with { Size = value }; }
    public Colour Colour { get => style.Colour; set => Style = style with { Colour = value }; }

    /// <summary>Sets the text without allocating a string, for numbers that change all the time.</summary>
    public void Set(ReadOnlySpan<char> next)
    {
        Block.Set(next);
        text = null;
    }

    /// <summary>The size of the text in its box.</summary>
    public Vector2 TextRoom => Block.Size;

    /// <summary>The area of the text itself, relative to its object.</summary>
    public Box TextArea => new(Area.X + Block.Corner.X, Area.Y + Block.Corner.Y, Block.Size.X, Block.Size.Y);

    TextBlock Block => block ??= Stage.Service<Typesetter>().Set(text ?? "", style, Size);

    /// <summary>Makes the box as high as the text, and returns the height.</summary>
    public float FitHeight() => Height = MathF.Ceiling(TextRoom.Y);

    /// <summary>Makes the box as wide as the text in one line, and returns the width.</summary>
    public float FitWidth()
    {
        var box = Block.Box;
        Block.Box = box with { X = 0 };
        float width = MathF.Ceiling(Block.Size.X) + 1;
        Block.Box = box;
        return Width = width;
    }

    protected override void OnResized()
    {
        if (block != null) block.Box = Size;
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform) =>
        Block.Draw(painter, Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform, Tint);
}
