/*
 * Poses as the recorder of a Painter that has no device, so that drawing a stage yields text. Of
 * lets the renderer draw; BeginComponent opens a line for a component, PageOf hands out pages that
 * stand for a sprite or text, and Record adds polygons to the open line by looking up their page.
 * The open line, its component and the set of those already drawn are shared by these calls, so
 * one list serves one drawing at a time. What was not drawn is added afterwards.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Gallery.Tests;

/// <summary>Lists everything that a frame draws: which sprite or text, where on the screen, and in which colour. Nothing is rendered.</summary>
sealed class DrawingList : IDrawRecorder
{
    /// <summary>Polygons in one line: few enough to find the one that has changed.</summary>
    const int PolygonsPerLine = 6;

    /// <summary>
    /// Holds pages weakly: what is known of a page goes when nobody else keeps the page.
    /// </summary>
    readonly ConditionalWeakTable<Page, PageContent> pageContents = [];
    readonly List<string> lines = [];
    readonly HashSet<VisibleComponent> done = [];
    readonly Painter painter;
    readonly LineWriter line = new();
    /// <summary>
    /// The component whose line is open; null means that polygons are ignored.
    /// </summary>
    VisibleComponent? now;
    int polygonsInLine;

    /// <summary>A sprite or a text. The width of an account's number is ignored, because the number is random.</summary>
    sealed record PageContent(string Name, Vector2 Size, bool IsAccount = false);

    public DrawingList() => painter = new(null) { Recorder = this };

    /// <summary>Lists all components from back to front, then those that draw nothing at the moment.</summary>
    public List<string> Of(Stage stage)
    {
        lines.Clear();
        done.Clear();
        Renderer.Of(stage).Draw(painter);
        // Closes the last component, which no further BeginComponent would do.
        End();
        foreach (var root in stage.Roots.ToArray()) AddOthers(root);
        if (stage.Service<WidgetInput>().Focus.Widget is { } widget)
            lines.Add(line.Add($"The keys speak to {widget.GetType().Name} {widget.Object.Name}").Finish());
        // A copy, because the next call clears the list.
        return [.. lines];
    }

    void AddOthers(SceneObject thing)
    {
        // Hides the whole branch, children included.
        if (!thing.IsShown) return;
        // Fighters are listed even if they were drawn, for their health; other components only if
        // the renderer didn't reach them.
        foreach (var part in thing.Components)
            if (part is BaseCharacterController || part is VisibleComponent other and not SpeechBubble && !done.Contains(other))
                lines.Add(ComponentText.Of(line, part).Finish());
        foreach (var child in thing.Children) AddOthers(child);
    }

    void End()
    {
        if (now != null) lines.Add(line.Finish());
        now = null;
        polygonsInLine = 0;
    }

    /// <summary>Speech bubbles are left out, because their texts are random.</summary>
    public void BeginComponent(VisibleComponent to)
    {
        // Comes before the test for bubbles: otherwise their polygons would be added to the line
        // of the component before.
        End();
        if (to is SpeechBubble) return;
        now = to;
        done.Add(to);
        ComponentText.Of(line, to);
    }

    /// <summary>
    /// Drops what was listed so far and begins the current component anew. Finish is called only to
    /// empty the line.
    /// </summary>
    public void Forget()
    {
        lines.Clear();
        line.Finish();
        if (now != null) ComponentText.Of(line, now);
    }

    public Page PageOf(Sprite sprite) => Make(new(sprite.Name, sprite.Bounds.Size));

    public Page PageOf(TextBlock text)
    {
        var style = text.Style;
        // Needs a writer of its own, since "line" may hold a component that is still being drawn.
        var words = new LineWriter().Add($"{ComponentText.Quote(text.Text.ToString())} {style.Face}").Add(text.LetterSize).Add(style.Colour);
        if (style.OutlineWidth > 0) words.Add(" in").Add(style.OutlineWidth).Add(style.Outline);
        if (style.Lower is { } lower) words.Add(" on").Add(lower);
        if (text.LineCount != 1) words.Add($" {text.LineCount} lines");
        return Make(new(words.Finish(), text.Size, ComponentText.HasAccount(text.Text)));
    }

    /// <summary>
    /// The page holds no picture; it is only the key by which Record finds the content again.
    /// </summary>
    Page Make(PageContent thing)
    {
        var page = new Page(device: null, 1024, 1024);
        pageContents.Add(page, thing);
        return page;
    }

    public void Record(Page page, ReadOnlySpan<Vector2> at, ReadOnlySpan<Vector2> uv, Colour tint, float fillAmount, Colour fill)
    {
        if (now == null) return;
        // Finds the box around the texture corners, then turns it from shares of the page into
        // pixels, counted from behind the reserved edge.
        var (low, high) = (uv[0], uv[0]);
        foreach (var one in uv) (low, high) = (Vector2.Min(low, one), Vector2.Max(high, one));
        (low, high) = (low * 1024 - new Vector2(Page.Reserved), high * 1024 - new Vector2(Page.Reserved));
        // A box that ends within the reserved edge shows no sprite or text, and is listed as plain
        // colour.
        var thing = high.X >= 0 && pageContents.TryGetValue(page, out var found) ? found : null;
        Write(thing, at, low, high, tint, fillAmount, fill);
    }

    void Write(PageContent? thing, ReadOnlySpan<Vector2> at, Vector2 low, Vector2 high, Colour tint, float soaked, Colour soakedIn)
    {
        // The seventh polygon closes the full line and opens the next, where it is already
        // counted, hence 1.
        if (polygonsInLine++ == PolygonsPerLine)
        {
            lines.Add(line.Finish());
            polygonsInLine = 1;
        }
        line.Add("; ").Add(thing?.Name ?? "colour");
        // Place and size would change with the random number's width, so only the name is kept.
        if (thing?.IsAccount == true) return;
        // Up to 0.6 pixels are put down to rounding. A sprite of 64 by 32 shown up to 32, 32 is
        // listed as a part.
        if (thing != null && (low.Length() > 0.6f || (high - thing.Size).Length() > 0.6f))
            line.Add(" part").Add(low).Add(high);
        line.Add(" at");
        // Two opposite corners are enough for an upright box: 10,20 50,20 50,40 10,40 becomes
        // 10,20 and 50,40.
        bool isBox = at.Length == 4 && at[0].Y == at[1].Y && at[1].X == at[2].X && at[2].Y == at[3].Y;
        if (isBox) line.Add(at[0]).Add(at[2]);
        else foreach (var corner in at) line.Add(corner);
        if (tint != Colour.White) line.Add(tint);
        if (soaked > 0) line.Add(" soaked").Add(soaked * 10).Add(soakedIn);
    }
}
