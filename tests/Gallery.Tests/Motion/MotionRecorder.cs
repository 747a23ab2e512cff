using System.Collections.Concurrent;
using System.Numerics;
using System.Runtime.CompilerServices;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>A drawing in one frame, in screen units. If it was bent, it consists of several polygons.</summary>
/// <param name="fill">How much of a flat colour is mixed in, from 0 to 1.</param>
sealed class DrawnShape(string name, Colour tint, float fill)
{
    readonly HashSet<Vector2> corners = [];

    public string Name => name;
    public Colour Tint => tint;
    public float Fill => fill;
    public Vector2 Low { get; private set; } = new(float.MaxValue);
    public Vector2 High { get; private set; } = new(float.MinValue);
    public Vector2 Centre => (Low + High) / 2;
    public Vector2 MeanCorner => corners.Aggregate(Vector2.Add) / corners.Count;

    /// <summary>Adds a polygon if it belongs to this drawing, because it shares a corner with it.</summary>
    public bool TryAdd(string of, ReadOnlySpan<Vector2> polygon)
    {
        if (of != name || corners.Count > 0 && !Touches(polygon)) return false;
        foreach (var corner in polygon)
        {
            corners.Add(corner);
            (Low, High) = (Vector2.Min(Low, corner), Vector2.Max(High, corner));
        }
        return true;
    }

    bool Touches(ReadOnlySpan<Vector2> polygon)
    {
        foreach (var corner in polygon)
            if (corners.Contains(corner)) return true;
        return false;
    }
}

/// <summary>Lists the drawings of single frames with their places. Nothing is rendered.</summary>
sealed class MotionRecorder : IDrawRecorder
{
    static readonly ConcurrentDictionary<string, Box> bounds = [];

    readonly ConditionalWeakTable<Page, string> names = [];
    readonly Painter painter;
    readonly Stage stage;
    List<DrawnShape> frame = [];

    public MotionRecorder(Stage stage)
    {
        this.stage = stage;
        painter = new(null) { Recorder = this };
    }

    /// <summary>Returns the drawings of the current frame, from back to front.</summary>
    public List<DrawnShape> Look()
    {
        frame = [];
        Renderer.Of(stage).Draw(painter);
        return frame;
    }

    public void BeginComponent(VisibleComponent to) { }
    public void Forget() => frame.Clear();

    public Page PageOf(TextBlock text) => PageOf($"\"{text.Text}\"");

    public Page PageOf(Sprite sprite)
    {
        if (sprite.PaintMethod == null) sprite.Bounds = bounds.GetOrAdd(sprite.Name, _ => stage.Service<Art>().PaintedBounds(sprite));
        return PageOf(sprite.Name);
    }

    Page PageOf(string name)
    {
        var page = new Page(device: null, 1024, 1024);
        names.Add(page, name);
        return page;
    }

    public void Record(Page page, ReadOnlySpan<Vector2> at, ReadOnlySpan<Vector2> uv, Colour tint, float fillAmount, Colour fill)
    {
        if (!names.TryGetValue(page, out var name) || frame.Count > 0 && frame[^1].TryAdd(name, at))
            return;
        frame.Add(new(name, tint, fillAmount));
        frame[^1].TryAdd(name, at);
    }
}
