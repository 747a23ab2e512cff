using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A speech bubble above a character. It disappears after a moment.</summary>
public sealed class SpeechBubble : Widget
{
    const float MaxWidth = 280, Padding = 18;

    Sprite? label;
    TextBlock? block;
    string text = "";

    /// <summary>Position of the tail, as a share of the width. The tail stays in place, and the bubble grows around it.</summary>
    public float Tail { get => Pivot.X; set => Pivot = new(value, 1); }

    /// <summary>One of the two phrases of a hero.</summary>
    public static string PhraseOf(int hero, int which) => Localize.GetLocalizedString($"hero_bark_{hero}_{which}");

    public void Say(string words, float delay = 0)
    {
        text = words;
        label = null;
        block = null;
        Size = new(MathF.Ceiling(Block.Size.X) + 2 * Padding, MathF.Ceiling(Block.Size.Y) + 16);
        Object.Show(text != "");
        Tween.Stop(Object);
        this.HopIn(delay).Then(() => Tween.Fade(this, 0, 0.3f).Delay(1.4f + words.Length * 0.05f));
    }

    TextBlock Block => block ??= Stage.Service<Typesetter>().Set(text, new(18, Face.Display, Align: Align.Top, Wrap: true), new(MaxWidth, 0));

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        if (text == "") return;
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        painter.Draw(label ??= Paper.Speech(Width, Height, Tail), corner, Tint);
        Block.Draw(painter, Matrix3x2.CreateTranslation(Padding - Block.Corner.X, 8) * corner, Tint);
    }
}
