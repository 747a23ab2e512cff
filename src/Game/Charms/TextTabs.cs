/*
 * Set measures the names, lays out one Word toggle for each and selects the first. The toggles
 * share a group, whose changes are passed on as an index into the list of words; Chosen reads and
 * sets the same index. Each Word paints its own text and underline.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Charms;

/// <summary>Text tabs in a row, the selected one underlined, for switching between the lists of a page.</summary>
public sealed class TextTabs : Widget
{
    const float Gap = 28;

    readonly List<Word> words = [];
    readonly ToggleGroup group = new();

    public TextTabs()
    {
        Pivot = default;
        group.Changed += word => Changed?.Invoke(words.IndexOf((Word)word));
    }

    public event Action<int>? Changed;

    public int Chosen
    {
        // Gives -1 if no tab is on, as before the first call of Set.
        get => words.FindIndex(w => w.IsOn);
        set => words[value].IsOn = true;
    }

    /// <summary>Sets the tabs. If the texts are too wide, they are scaled down.</summary>
    public void Set(params ReadOnlySpan<string> names)
    {
        foreach (var word in words) word.Object.Destroy();
        words.Clear();
        Span<float> wide = stackalloc float[names.Length];
        // Starts one gap below zero, so that n tabs count n - 1 gaps: widths 100 and 60 give 188.
        float all = -Gap;
        for (int i = 0; i < names.Length; i++) all += Gap + (wide[i] = MathF.Ceiling(Stage.Service<Typesetter>().Measure(names[i], Word.Style(true)).X) + 6);
        // With a total of 188 and a Width of 94 the scale is 0.5, and the second tab starts at
        // (100 + 28) * 0.5 = 64. Tabs that fit are never stretched.
        float small = MathF.Min(1, Width / all), x = 0;
        for (int i = 0; i < names.Length; i++)
        {
            string name = names[i];
            words.Add(this.Put<Word>(name, new(x, 0, wide[i] * small, Height), w => { w.Text = name; w.Group = group; }));
            x += (wide[i] + Gap) * small;
        }
        // Requires at least one name.
        words[0].IsOn = true;
    }

    sealed class Word : Toggle
    {
        TextBlock? block;
        Sprite? stroke;

        public Word() => Look = ToggleLook.Invisible;

        public string Text = "";

        /// <summary>
        /// Both states differ only in colour, so Set can measure with the selected style for
        /// either.
        /// </summary>
        public static TextStyle Style(bool on) => new(21, Face.Display, on ? Pigment.Vermilion : Pigment.Umber, Align: Align.Centre, ShrinkToFit: true);

        protected override void OnResized()
        {
            // Text and underline are made for one size; the next Paint makes them again.
            block = null;
            stroke = null;
        }

        protected override void Paint(Painter painter, in Matrix3x2 transform)
        {
            var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
            block ??= Stage.Service<Typesetter>().Set(Text, Style(IsOn), new(Width, Height - 8));
            // The block is kept when the selection changes, so its colour has to be set at each
            // paint.
            block.Style = Style(IsOn);
            block.Draw(painter, corner, Tint);
            // Selected and hovered tabs share one cached stroke; hovering only draws it fainter.
            if (IsOn)
                painter.Draw(stroke ??= Paper.Swash(MathF.Round(Width), 7, Pigment.Vermilion, hasContour: false),
                    Matrix3x2.CreateTranslation(0, Height - 10) * corner, Tint);
            else if (IsHovered)
                painter.Draw(stroke ??= Paper.Swash(MathF.Round(Width), 7, Pigment.Vermilion, hasContour: false),
                    Matrix3x2.CreateTranslation(0, Height - 10) * corner, Tint.Fade(0.3f * HighlightAmount));
        }
    }
}
