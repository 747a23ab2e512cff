using System.Numerics;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Gallery.Tests;

/// <summary>Summarizes a frame: which widgets and figures are visible, their texts and colours, in which part of the screen, and which texts are covered. Nothing is
/// rendered.</summary>
sealed partial class ScreenSummary : IDrawRecorder
{
    /// <summary>Share of a text that may be covered.</summary>
    const float MaxCoveredShare = 0.2f;
    /// <summary>Borders of the middle of the screen, chosen so that no widget is centred on them.</summary>
    const float MiddleStart = 0.337f, MiddleEnd = 0.671f;
    /// <summary>Sprites that are mixed with more of another colour, as things that can't be used are, count as faded.</summary>
    const float MinFaded = 0.2f;
    /// <summary>Widgets with less opacity count as transparent.</summary>
    const float MinOpaque = 0.95f;

    /// <summary>A text with its bounds on the screen.</summary>
    sealed record Reading(VisibleComponent Of, string Text, Vector2 Low, Vector2 High);

    /// <summary>The text for which a page stands; and the folder of the drawing, the kind of the painted sprite, or the colour of the text.</summary>
    readonly ConditionalWeakTable<Page, string> texts = [], parts = [];
    /// <summary>The bright colours of a sprite or text, and of everything that a component draws. Ink and paper aren't listed.</summary>
    readonly ConditionalWeakTable<Page, string[]> pageColours = [];
    readonly Dictionary<VisibleComponent, SortedSet<string>> colours = [];
    readonly Dictionary<VisibleComponent, (Vector2 Low, Vector2 High)> drawn = [];
    readonly List<Reading> readings = [];
    readonly HashSet<(VisibleComponent Part, string Text)> faults = [];
    readonly Painter painter;
    readonly PaintedSprites paintedSprites;
    readonly LayoutSummary layout;
    readonly Stage stage;
    readonly string exhibit;
    VisibleComponent? now;
    int frames;

    public ScreenSummary(string exhibit, Stage stage, PaintedSprites paintedSprites, LayoutSummary layout)
    {
        this.exhibit = exhibit;
        this.stage = stage;
        this.paintedSprites = paintedSprites;
        this.layout = layout;
        painter = new(null) { Recorder = this };
    }

    string Frame => $"{exhibit} {frames}";

    /// <param name="isFight">Leaves out colours and progress, which change during a fight.</param>
    public IEnumerable<string> Summarize(bool isFight)
    {
        Forget();
        frames++;
        layout.AddParts(Frame, stage);
        Renderer.Of(stage).Draw(painter);
        var behind = ListBehindFrontWindow();
        foreach (var part in behind) drawn.Remove((VisibleComponent)part);
        foreach (var (part, words) in new ChangeRecorder(stage, []).Read())
            if (behind.Contains(part) || behind.Count > 0 && part is Figure && part.Object.GetInAncestors<Window>() == null) continue;
            else if (part is Figure figure)
                yield return $"{words} {string.Join('+', Enumerable.Range(0, 4).Select(track => figure.Playing(track)?.Name).OfType<string>())}".TrimEnd()
                    + (isFight || figure.HasAllParts || figure.Kind?.Rig.Unpainted.Contains(true) != true ? "" : ", unfinished")
                    + (!isFight && figure.FillAmount > 0 ? $", covered with {PaintedSprites.NameOf(figure.Fill)}" : "")
                    + (figure.OutlineColour is { } outline ? $", outlined {PaintedSprites.NameOf(outline)}" : "");
            else if (part is Widget widget and not SpeechBubble && drawn.TryGetValue(widget, out var room) && Describe(widget, words) is { Length: > 0 } said)
                yield return $"{said}, {DescribePosition((room.Low + room.High) / 2)}{(isFight ? "" : DescribeLook(widget))}";
        foreach (var line in faults.Where(fault => !behind.Contains(fault.Part)).Select(fault => fault.Text).Distinct().Concat(Buttons()))
            yield return line;
        if (stage.Service<WidgetInput>().Focus.Widget is { } focus) yield return "the keys speak to " + focus.Object.Name;
        foreach (var sound in stage.Service<Sound>().RequestedSounds.Distinct()) yield return "heard " + sound;
        foreach (var sound in stage.Service<Sound>().Loops.Distinct()) yield return $"heard {sound} in a loop";
    }

    /// <summary>What was drawn before the front window that darkens it. It is left out, because other exhibits show it.</summary>
    HashSet<Component> ListBehindFrontWindow()
    {
        var windows = drawn.Keys.Select(part => part.Object.GetInAncestors<Window>()).ToList();
        return windows.FindLast(window => window is { IsOpen: true, Dim: > 0 }) is { } front ? [.. drawn.Keys.Take(windows.IndexOf(front))] : [];
    }

    /// <summary>Lists the buttons of each window that are visible together, and those of them that are disabled.</summary>
    IEnumerable<string> Buttons() => drawn.Keys.OfType<Pressable>().Where(button => button.IsActive && !PlayerSimulation.commonButtons.Contains(button.Object.Name))
        .GroupBy(button => button.Object.GetInAncestors<Window>()?.Object.Name ?? "outside of windows")
        .Select(window => $"buttons of {window.Key}: " + string.Join(", ", window
            .Select(button => ComponentText.WithoutNumber(button.Object.Name) + (button.IsDisabled ? " (disabled)" : ""))
            .Distinct().Order(StringComparer.Ordinal)));

    /// <summary>The widget's description, followed by all other texts drawn on it in reading order.</summary>
    string Describe(Widget widget, string words) =>
        string.Join(' ', readings.Where(one => one.Of == widget).OrderBy(one => (int)one.Low.Y / 16).ThenBy(one => one.Low.X).Select(one => one.Text)
            .Where(text => !words.Contains(text)).Prepend(words == "" ? widget.Object.Name : words));

    /// <summary>The colours of a widget, and its progress and opacity in percent.</summary>
    string DescribeLook(Widget widget)
    {
        float shown = widget switch { Bar bar => bar.Value, Slider slider => slider.Value, Picture picture => picture.Filled, _ => 1 };
        return string.Concat(colours.GetValueOrDefault(widget, []).Select(colour => ", " + colour))
            + (shown < 1 || widget.Alpha < MinOpaque ? $" @ {100 * shown:0} % at {100 * widget.Alpha:0} % opacity" : "");
    }

    string DescribePosition(Vector2 at)
    {
        var share = at / new Vector2(stage.Service<Screen>().PixelWidth, stage.Service<Screen>().PixelHeight);
        return (share.Y < MiddleStart ? "above" : share.Y > MiddleEnd ? "below" : "")
            + (share.X < MiddleStart ? " left" : share.X > MiddleEnd ? " right" : "") is { Length: > 0 } side ? side.Trim() : "in the middle";
    }

    public void BeginComponent(VisibleComponent to) => now = to;

    public void Forget()
    {
        drawn.Clear();
        colours.Clear();
        readings.Clear();
        faults.Clear();
    }

    public Page PageOf(Sprite sprite)
    {
        var page = new Page(device: null, 1024, 1024);
        pageColours.Add(page, [.. HexColours().Matches(sprite.Name).Select(colour => PaintedSprites.NameOf(Colour.Parse(colour.Value))).Where(IsBright)]);
        if (now is not SpeechBubble) paintedSprites.Add(sprite);           // the width of a speech bubble depends on its text, which is random
        parts.Add(page, ComponentText.WithoutNumber(sprite.Name.Split(sprite.PaintMethod == null ? '/' : ' ')[0]));
        return page;
    }

    public Page PageOf(TextBlock text)
    {
        var page = new Page(device: null, 1024, 1024);
        var colour = PaintedSprites.NameOf(text.Style.Colour);
        parts.Add(page, $"{colour} text {text.Style.Align}");
        pageColours.Add(page, IsBright(colour) ? [colour + " text"] : []);
        if (!ComponentText.HasAccount(text.Text)) texts.Add(page, ComponentText.Quote(text.Text.ToString()));
        return page;
    }

    public void Record(Page page, ReadOnlySpan<Vector2> at, ReadOnlySpan<Vector2> uv, Colour tint, float fillAmount, Colour fill)
    {
        if (now is null or SpeechBubble || tint.A < 128) return;
        var part = uv[0].X * page.Width < Page.Reserved ? PaintedSprites.NameOf(tint) : parts.TryGetValue(page, out var name) ? name : null;
        if (part != null) layout.AddDrawing(Frame, now, part, at);
        AddColours(PaintedSprites.NameOf(tint), pageColours.TryGetValue(page, out var named) ? named : []);
        if (fillAmount > MinFaded && part != null) colours[now].Add("faded " + part);
        var (low, high) = (at[0], at[0]);
        foreach (var corner in at) (low, high) = (Vector2.Min(low, corner), Vector2.Max(high, corner));
        drawn[now] = drawn.TryGetValue(now, out var room) ? (Vector2.Min(room.Low, low), Vector2.Max(room.High, high)) : (low, high);
        ReportCovered(low, high);
        if (texts.TryGetValue(page, out var text)) readings.Add(new(now, text, low, high));
    }

    void AddColours(string tint, string[] ofPage)
    {
        var all = colours.TryGetValue(now!, out var known) ? known : colours[now!] = new(StringComparer.Ordinal);
        if (IsBright(tint)) all.Add(tint);
        all.UnionWith(ofPage);
    }

    static bool IsBright(string colour) => colour is "red" or "orange" or "yellow" or "green" or "blue" or "violet";

    /// <summary>Reports texts that are partly covered. One that is completely covered, or lies behind another window, is hidden on purpose.</summary>
    void ReportCovered(Vector2 low, Vector2 high)
    {
        for (int i = readings.Count - 1; i >= 0; i--)
        {
            var (of, text, from, to) = readings[i];
            var share = Vector2.Max(default, Vector2.Min(high, to) - Vector2.Max(low, from));
            var all = to - from;
            if (of == now || share.X * share.Y < MaxCoveredShare * all.X * all.Y) continue;
            if (share == all) readings.RemoveAt(i);
            else if (now is Widget && now.Object.GetInAncestors<Window>() == of.Object.GetInAncestors<Window>())
                faults.Add((now, $"{now.Object.Name} covers {of.Object.Name} {text}"));
        }
    }

    [GeneratedRegex("#[0-9a-f]{8}")]
    private static partial Regex HexColours();
}
