using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>The speech bubble of a creature: a scrap of paper above its head, or beside it if there is no room above. A hit cuts it short.</summary>
public sealed class EnemySpeech : VisibleComponent
{
    const float MaxWidth = 240, Padding = 18, HeadGap = 40, SideGap = 14, SizeStep = 8;
    const float HudHeight = 128, ComboBottom = 212, ComboWidth = 210;  // space at the top of the screen for the interface, and at its right end for the combo counter
    const float AutoTop = 190, AutoBottom = 366, AutoWidth = 124; // vertical position and width of the switches for Auto at the left edge
    const float MinSeconds = 0.7f, LetterSeconds = 0.06f, FadeSeconds = 0.15f;
    const int SyllableLetters = 3;

    static readonly TextStyle style = new(22, Align: Align.Centre, Wrap: true);

    TextBlock? text;
    Sprite? paper;
    Vector2 size, corner, root;
    float age, endAge;
    string spoken = "";
    int heard;

    /// <summary>Called for each syllable, so that it can be heard.</summary>
    public Action? SyllableSpoken;

    public EnemySpeech() => Order = DrawLayers.Numbers;

    public bool IsSpeaking => age < endAge;

    /// <summary>Name of the head that speaks, if there are several.</summary>
    public string Speaker = "head";
    /// <summary>Whether it hangs in front of the speaker, and not behind, if there is no room above.</summary>
    public bool IsAhead;

    public void Say(string words)
    {
        var setter = Stage.Service<Typesetter>();
        var room = setter.Measure(words, style, new(MaxWidth, 0));
        size = new(MathF.Ceiling((room.X + 2 * Padding) / SizeStep) * SizeStep, MathF.Ceiling((room.Y + Padding) / SizeStep) * SizeStep);
        var head = Get<Figure>()!.BoundsOf(Speaker);
        bool left = Object.World.M11 < 0;
        float middle = left ? -head.Centre.X : head.Centre.X, tail = 0.5f;
        corner = new(middle - size.X / 2, head.Y - HeadGap - size.Y);
        root = new(size.X / 2, size.Y);
        if (corner.Y < MinTop(corner.X))
        {
            float aside = head.Width / 2 + SideGap;
            float X(bool onRight) => onRight ? middle + aside : middle - aside - size.X;
            bool right = left != IsAhead;
            if (!IsOnScreen(X(right)) && IsOnScreen(X(!right))) right = !right;
            corner = new(X(right), MathF.Max(MinTop(X(right)), head.Y - size.Y / 2));
            tail = right ? 0 : 1;
            root = new(tail * size.X, size.Y / 2);
        }
        text = setter.Set(words, style, size);
        paper = Paper.Speech(size.X, size.Y, tail);
        age = 0;
        endAge = 1 + words.Length * LetterSeconds;
        spoken = words;
        heard = 0;
    }

    /// <summary>Whether all of it would be visible there.</summary>
    bool IsOnScreen(float x) => Renderer.Of(Stage).Camera is not { } camera
        || MathF.Abs(Middle(camera, x)) + size.X / 2 / Camera.PixelsPerUnit < camera.HalfWidth;

    /// <summary>Distance of its middle from that of the screen, in units.</summary>
    float Middle(Camera camera, float x) => Object.WorldPosition.X - camera.Object.WorldPosition.X + (x + size.X / 2) / Camera.PixelsPerUnit;

    /// <summary>Highest position of its upper edge there, in px from the position of its speaker.</summary>
    float MinTop(float x)
    {
        if (Renderer.Of(Stage).Camera is not { } camera) return float.MinValue;
        float free = (camera.HalfWidth - Middle(camera, x)) * Camera.PixelsPerUnit - size.X / 2;
        return UpperEdge(camera) + (free * camera.Zoom < ComboWidth ? ComboBottom : HudHeight) / camera.Zoom;
    }

    /// <summary>Upper edge of the screen, in px from the position of its speaker.</summary>
    float UpperEdge(Camera camera) => (Object.WorldPosition.Y - camera.Object.WorldPosition.Y - camera.HalfHeight) * Camera.PixelsPerUnit;

    /// <summary>Amount by which it is moved aside to stay on the screen, in px. It isn't moved if its speaker is far outside; then it is invisible.</summary>
    float ShiftOntoScreen()
    {
        if (Renderer.Of(Stage).Camera is not { } camera) return 0;
        float middle = Middle(camera, corner.X) * Camera.PixelsPerUnit, room = MathF.Max(0, camera.HalfWidth * Camera.PixelsPerUnit - size.X / 2);
        float high = (corner.Y - UpperEdge(camera)) * camera.Zoom;
        float taken = high < AutoBottom && high + size.Y * camera.Zoom > AutoTop ? AutoWidth / camera.Zoom : 0;
        float aside = Math.Clamp(middle, MathF.Min(room, taken - room), room) - middle;
        return aside > -size.X && aside < size.X + taken ? aside : 0;
    }

    public void CutShort() => endAge = MathF.Min(endAge, MathF.Max(age, MinSeconds));

    protected override void OnEnable()
    {
        base.OnEnable();
        endAge = 0;
    }

    protected override void OnUpdate()
    {
        age += Time.Delta;
        if (age >= endAge || heard >= spoken.Length || age < heard * LetterSeconds) return;
        if (char.IsLetter(spoken[heard])) SyllableSpoken?.Invoke();
        heard += SyllableLetters;
    }

    public override void Draw(Painter painter, in Matrix3x2 transform)
    {
        if (age >= endAge + FadeSeconds || paper == null || Get<Figure>()!.Tint.A == 0) return;          // it disappears together with its speaker
        var tint = Colour.White.Fade(Math.Clamp((endAge + FadeSeconds - age) / FadeSeconds, 0, 1));
        var upright = Matrix3x2.CreateScale(transform.M11 < 0 ? -1 : 1, 1) * transform;            // not mirrored if the speaker is
        // the same size for small and large speakers
        float large = FloatingNumbers.Pop(age) / MathF.Max(0.1f, new Vector2(Object.World.M21, Object.World.M22).Length());
        var hangs = corner + root + new Vector2(ShiftOntoScreen(), 0);
        var at = Matrix3x2.CreateTranslation(-root) * Matrix3x2.CreateScale(large) * Matrix3x2.CreateTranslation(hangs) * upright;
        painter.Draw(paper, at, tint);
        text!.Draw(painter, at, tint);
    }
}
