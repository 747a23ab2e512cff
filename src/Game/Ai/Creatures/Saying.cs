/*
 * Shows one speech at a time, timed by two shared fields: age, the seconds since it began, and
 * ends, the age at which it is over. Say lays out text and paper and restarts both, OnUpdate
 * advances age, and CutShort or OnEnable brings ends forward. Draw keeps the scrap visible while
 * it fades after ends.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>What a creature has to say, on a scrap of paper above its head. A hit cuts it short.</summary>
public sealed class Saying : Drawn
{
    const float Widest = 240, Air = 18, Above = 40, FromEdge = 12, Step = 8;
    const float Least = 0.7f, EachLetter = 0.06f, Fade = 0.15f;

    static readonly TextStyle style = new(22, Align: Align.Centre, Wrap: true);

    TextBlock? text;
    Sprite? paper;
    Vector2 size, head;
    float age, ends;

    public Saying() => Order = Bands.Numbers;

    public bool IsSpeaking => age < ends;

    public void Say(string words)
    {
        var setter = Stage.Service<Typesetter>();
        var room = setter.Measure(words, style, new(Widest, 0));
        // Rounds up to whole steps: a text 101 px wide needs 137 with air at both sides, so the
        // paper becomes 144.
        size = new(MathF.Ceiling((room.X + 2 * Air) / Step) * Step, MathF.Ceiling((room.Y + Air) / Step) * Step);
        (text, paper) = (setter.Set(words, style, size), Paper.Speech(size.X, size.Y));
        var face = Get<Figure>()!.RoomOf("head");
        head = new(face.Centre.X, face.Y - Above);
        (age, ends) = (0, 1 + words.Length * EachLetter);
    }

    /// <summary>
    /// A hit at 0.2 s lets it last until 0.7 s; one at 1.5 s starts the fade at once.
    /// </summary>
    public void CutShort() => ends = MathF.Min(ends, MathF.Max(age, Least));

    protected override void OnEnable()
    {
        base.OnEnable();
        ends = 0;
    }

    protected override void OnUpdate() => age += Time.Delta;

    public override void Draw(Painter painter, in Matrix3x2 place)
    {
        if (age >= ends + Fade || paper == null) return;
        var tint = Colour.White.Fade(Math.Clamp((ends + Fade - age) / Fade, 0, 1));
        float flip = place.M11 < 0 ? -1 : 1;               // it is read from the left, wherever its owner looks
        // The flip in the matrix below mirrors this again, which keeps the tip over the head.
        var tip = new Vector2(head.X * flip, head.Y);
        if (Renderer.Of(Stage).Camera is { } camera)       // the tallest speak below their hats
        {
            float above = (camera.Object.WorldPosition.Y + camera.HalfHeight - Object.WorldPosition.Y) * Camera.PixelsPerUnit;
            // Y grows downwards here, so the larger value is the lower position.
            tip.Y = MathF.Max(tip.Y, size.Y + FromEdge - above);
        }
        var at = Matrix3x2.CreateTranslation(-size.X / 2, -size.Y) * Matrix3x2.CreateScale(Numbers.Pop(age)) * Matrix3x2.CreateTranslation(tip) * Matrix3x2.CreateScale(flip, 1) * place;
        painter.Draw(paper, at, tint);
        text!.Draw(painter, at, tint);
    }
}
