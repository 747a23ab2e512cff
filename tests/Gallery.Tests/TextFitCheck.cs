using System.Numerics;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>Finds texts that don't fit into their boxes. Nothing is rendered.</summary>
sealed class TextFitCheck : IDrawRecorder
{
    /// <summary>A text is too small if its letters were shrunk below this size and below this share of their normal size.</summary>
    const float MinLetterSize = 16, MinSizeShare = 0.75f;

    readonly Page page = new(device: null, 1024, 1024);
    /// <summary>Texts whose boxes were made to fit their width or height. Such a box doesn't change when only the language does.</summary>
    readonly HashSet<TextBlock> wide = [], high = [];
    readonly HashSet<(TextStyle, Vector2, string)> checkedTexts = [];
    readonly List<string> faults = [];
    readonly Stage stage;
    readonly Painter painter;
    TextGroups? textGroups;
    VisibleComponent now = null!;

    public TextFitCheck(Stage stage)
    {
        this.stage = stage;
        painter = new(null) { Recorder = this };
        Renderer.Of(stage).Draw(painter);
    }

    /// <summary>Texts that are too wide, too high or too small, including others that could be displayed in the same place.</summary>
    public IReadOnlyList<string> Faults(TextGroups others)
    {
        textGroups = others;
        faults.Clear();
        checkedTexts.Clear();
        Renderer.Of(stage).Draw(painter);
        return faults;
    }

    public Page PageOf(TextBlock text)
    {
        if (text.Text.Length == 0 || text.Style.Plain) return page;
        if (Follows(text.Box.X, text.Size.X)) wide.Add(text);
        if (Follows(text.Box.Y, text.Size.Y)) high.Add(text);
        if (textGroups == null) return page;
        var room = new Vector2(wide.Contains(text) ? 0 : text.Box.X, high.Contains(text) ? 0 : text.Box.Y);
        Check(text, room);
        if (now is not Widget or Title) return page;       // their boxes adapt to the text
        foreach (var family in textGroups.GroupsOf(text.Text.ToString()))
            if (checkedTexts.Add((text.Style, room, family)))
                foreach (var other in textGroups.Of(family)) Check(stage.Service<Typesetter>().Set(other, text.Style, new(text.Box.X, room.Y)), room);
        return page;

        static bool Follows(float room, float taken) => room >= taken && room - taken <= 2;
    }

    void Check(TextBlock text, Vector2 room)
    {
        var taken = text.Size;
        var size = text.Style.Size;
        var fault = room.X > 0 && taken.X > room.X + 1 ? "too wide"
            : room.Y > 0 && taken.Y > room.Y + 0.4f * text.LetterSize ? "too high"
            : text.LetterSize < MathF.Min(MinLetterSize, MinSizeShare * size) ? $"too small, {text.LetterSize:0} instead of {size:0}"
            : null;
        if (fault != null) faults.Add($"{now.Object.Name} {ComponentText.Quote(text.Text.ToString())} {fault}");
    }

    public void BeginComponent(VisibleComponent to) => now = to;
    public void Forget() => faults.Clear();
    public Page PageOf(Sprite sprite) => page;
    public void Record(Page page, ReadOnlySpan<Vector2> at, ReadOnlySpan<Vector2> uv, Colour tint, float fillAmount, Colour fill) { }
}
