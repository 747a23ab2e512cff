using System.Globalization;
using System.Numerics;

namespace Krelo.Engine;

/// <summary>What a floating number stands for.</summary>
public enum NumberKind { Damage, Critical, Heal, Combo, Loss }

/// <summary>Floating combat text: numbers that pop up at a hit, rise and fade out. They are drawn above everything else in the world.</summary>
public static class FloatingNumbers
{
    const string White = "#ffffff";
    /// <summary>The age, in seconds, with which the sum of two numbers appears, so that it doesn't pop up from small again.</summary>
    const float MergedAge = 0.05f;

    static readonly TextStyle[] styles =
    [
        new(26, Face.Display, White, OutlineWidth: 3.5f, Align: Align.Centre),
        new(50, Face.Display, "#fff3b0", "#8a1a1a", OutlineWidth: 5.5f, Align.Centre, Pigment.Gold),
        new(24, Face.Display, "#a6f0b4", "#0b4a44", OutlineWidth: 3.4f, Align.Centre),
        new(40, Face.Display, "#fff3b0", Pigment.Ink, OutlineWidth: 5, Align.Centre, Pigment.Gold),
        new(30, Face.Display, "#ff8f7a", "#5c0f14", OutlineWidth: 4, Align.Centre),
    ];

    static readonly TextStyle caption = new(17, Face.Display, "#fff3b0", "#8a1a1a", OutlineWidth: 3.2f, Align.Centre);

    /// <summary>Shows a number at a position in the world. Heals get a plus sign. The caption, such as "CRITICAL", stands above it.</summary>
    /// <param name="sumOf">Numbers with the same object that follow each other quickly are added up and shown as one.</param>
    public static void Show(Vector2 at, long value, NumberKind kind = NumberKind.Damage, string caption = "", object? sumOf = null)
    {
        var layer = NumberLayer.Of(Stage.Current);
        var earlier = layer.TakeSum(sumOf);
        var sum = new NumberSum(sumOf, value, kind, caption).With(earlier);
        Span<char> text = stackalloc char[32];
        text[0] = '+';
        int sign = kind == NumberKind.Heal && value >= 0 ? 1 : 0;
        sum.Value.TryFormat(text[sign..], out int length, provider: CultureInfo.InvariantCulture);
        layer.Show(at, text[..(length + sign)], styles[(int)sum.Kind], sum.Caption, FloatingNumbers.caption, sum, age: earlier.Of == null ? 0 : MergedAge);
    }

    /// <summary>Shows any short text in the same way.</summary>
    public static void Show(Vector2 at, ReadOnlySpan<char> text, NumberKind kind = NumberKind.Damage, string caption = "") =>
        Show(at, text, styles[(int)kind], caption);

    public static void Show(Vector2 at, ReadOnlySpan<char> text, in TextStyle style, string caption = "") =>
        NumberLayer.Of(Stage.Current).Show(at, text, style, caption, FloatingNumbers.caption);

    /// <summary>The scale of a number that pops up, by its age in seconds: it starts small, overshoots and settles at 1.</summary>
    public static float Pop(float age) => age switch
    {
        < 0.07f => 0.6f + 0.55f * Ease.OutQuad.At(age / 0.07f),
        < 0.12f => 1.15f - 0.15f * Ease.InOutSine.At((age - 0.07f) / 0.05f),
        _ => 1,
    };
}

/// <summary>A number to which further ones can be added.</summary>
readonly record struct NumberSum(object? Of, long Value, NumberKind Kind, string Caption)
{
    /// <summary>Adds an earlier number. If one of them was a critical hit, the sum looks like one.</summary>
    public NumberSum With(in NumberSum earlier) =>
        earlier.Of == null ? this : (earlier.Kind == NumberKind.Critical || Caption == "" ? earlier : this) with { Value = Value + earlier.Value };
}

/// <summary>Draws the floating numbers.</summary>
sealed class NumberLayer : VisibleComponent
{
    internal const float MergeSeconds = 0.22f, Lifetime = 0.6f, Fade = 0.2f, RiseHeight = 46, PushSpeed = 24;
    const int MaxNumbers = 48;

    sealed class Number
    {
        public required TextBlock Text, Caption;
        public Vector2 At;
        public float Age, Width, Height;
        /// <summary>How far later numbers push this one up, and how far it has moved already.</summary>
        public float Lift, Lifted;
        public NumberSum Sum;
    }

    readonly List<Number> shown = [], idle = [];

    public static NumberLayer Of(Stage stage)
    {
        var latest = stage.Service<Latest<NumberLayer>>();
        return latest.Current ??= new SceneObject("numbers", stage: stage).Add(new NumberLayer { Order = DrawLayers.Numbers });
    }

    internal int Count => shown.Count;
    internal IEnumerable<string> Texts => shown.Select(n => n.Text.Text.ToString());
    /// <summary>Over whom each damage number is shown, its kind, and where.</summary>
    internal IEnumerable<(object? Over, NumberKind Kind, Vector2 At)> Hits => shown.Select(n => (n.Sum.Of, n.Sum.Kind, n.At));
    /// <summary>The height of each number in the world, once it has moved up.</summary>
    internal IEnumerable<float> Heights => shown.Select(n => n.At.Y + n.Lift);

    public void Show(Vector2 at, ReadOnlySpan<char> text, in TextStyle style, string caption, in TextStyle captionStyle, in NumberSum sum = default,
        float age = 0)
    {
        if (!float.IsFinite(at.X + at.Y)) return;          // a position that isn't a number would make PushUp endless
        if (shown.Count == MaxNumbers) Drop(0);
        if (idle.Count == 0)
        {
            var setter = Stage.Service<Typesetter>();
            const string usual = "1234567890";               // reserves memory for later numbers
            idle.Add(new() { Text = setter.Set(usual, style), Caption = setter.Set(usual, captionStyle) });
        }
        var number = idle[^1];
        idle.RemoveAt(idle.Count - 1);
        number.Text.Style = style;
        number.Text.Set(text);
        number.Caption.Set(caption);
        number.At = at;
        number.Age = age;
        number.Height = style.Size + (caption != "" ? captionStyle.Size : 0);
        number.Lift = 0;
        number.Lifted = 0;
        number.Width = MathF.Max(number.Text.Size.X, caption != "" ? number.Caption.Size.X : 0);
        number.Sum = sum;
        PushUp(number);
        shown.Add(number);
    }

    /// <summary>Removes the number to which a new one will be added, and returns it.</summary>
    public NumberSum TakeSum(object? sumOf)
    {
        if (sumOf == null) return default;
        int index = shown.Count - 1;
        // no FindLastIndex: its lambda would allocate memory
        while (index >= 0 && !(shown[index].Sum.Of == sumOf && shown[index].Age < MergeSeconds))
            index--;
        if (index < 0) return default;
        Drop(index);
        return idle[^1].Sum;
    }

    /// <summary>Keeps numbers at the same place readable: the new one appears below and pushes earlier ones up.</summary>
    void PushUp(Number below)
    {
        const float most = 1.1f, gap = 14;                 // px between neighbours: without it, 560 beside 549 would look like 560549
        foreach (var other in shown)
        {
            if (other == below || MathF.Abs(other.At.X - below.At.X) > ((other.Width + below.Width) * 0.5f + gap) / Camera.PixelsPerUnit)
                continue;
            float room = (other.Height + below.Height) * 0.5f / Camera.PixelsPerUnit, apart = other.At.Y + other.Lift - below.At.Y - below.Lift;
            if (MathF.Abs(apart) >= room - 0.001f) continue;               // the tolerance prevents endless recursion due to rounding errors
            other.Lift += room - apart;
            if (other.Lift > most) other.Age = MathF.Max(other.Age, Lifetime - Fade);          // numbers that are pushed up too far fade out early
            PushUp(other);
        }
    }

    void Drop(int index)
    {
        idle.Add(shown[index]);
        shown.RemoveAt(index);
    }

    protected internal override void OnLateUpdate()
    {
        float time = Stage.Clock.Delta;
        for (int i = shown.Count - 1; i >= 0; i--)
        {
            var number = shown[i];
            number.Lifted += (number.Lift - number.Lifted) * MathF.Min(1, time * PushSpeed);
            if ((number.Age += time) >= Lifetime) Drop(i);
        }
    }

    public override void Draw(Painter painter, in Matrix3x2 transform)
    {
        float back = Stage.Clock.Delta * (1 - Stage.Clock.Interpolation);
        foreach (var number in shown)
        {
            float age = MathF.Max(0, number.Age - back);
            var tint = Colour.White.Fade(MathF.Min(1, (Lifetime - age) / Fade));
            var at = new Vector2(number.At.X, -number.At.Y - number.Lifted) * Camera.PixelsPerUnit
                - new Vector2(0, RiseHeight * Ease.OutQuad.At(age / Lifetime));
            var where = Matrix3x2.CreateScale(FloatingNumbers.Pop(age)) * Matrix3x2.CreateTranslation(at) * transform;
            number.Text.Draw(painter, where, tint);
            if (number.Caption.Text.Length > 0) number.Caption.Draw(painter, Matrix3x2.CreateTranslation(0, -number.Text.Style.Size * 0.78f) * where, tint);
        }
    }
}
