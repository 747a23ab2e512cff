using System.Collections.Concurrent;
using System.Numerics;
using System.Reflection;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Gallery.Tests;

/// <summary>Summarizes how each type of widget looks, whatever it contains: where it places its parts, and which sprites and colours it draws.</summary>
sealed class LayoutSummary
{
    public const string Legend = "A place is a type of widget. \"badge/times @ 2 0 52 28\": position and size of the part \"times\" of its part \"badge\", in pixels, "
        + "followed by the edges that it is anchored to. "
        + "\"draws paper/cell IsChosen @ -2 -2 104 104 %\": the area of its own drawing if IsChosen is set, from 0 0 to 100 100 for the widget itself.";

    /// <summary>Maximum number of exhibits that count if one thing differs between them, and maximum number of parts, and of texts, with the same name.</summary>
    const int MaxVariants = 3, MaxSiblings = 2, MaxTexts = 8;
    /// <summary>Smaller angles, in degrees, and changes of scale aren't listed.</summary>
    const float MinAngle = 0.7f, MinScaling = 0.07f;

    static readonly Assembly engine = typeof(Widget).Assembly;
    static readonly ConcurrentDictionary<Type, PropertyInfo[]> stateProperties = [];

    /// <summary>For each exhibit, the position and size of a part or drawing. Empty for texts and drawings without a size.</summary>
    readonly ConcurrentDictionary<(string Type, string Part), ConcurrentDictionary<string, (float[] Area, string Details)>> seen = [];

    public Dictionary<string, List<string>> All =>
        seen.GroupBy(one => one.Key.Type).ToDictionary(type => type.Key, type => type.SelectMany(part => Lines(part.Key.Part, part.Value)).ToList());

    static IEnumerable<string> Lines(string part, IDictionary<string, (float[] Area, string Details)> exhibits)
    {
        var lines = new List<string>();
        foreach (var (_, (area, details)) in exhibits.OrderBy(one => one.Key, StringComparer.Ordinal))
        {
            var line = area.Length == 0 ? part : $"{part} @ {string.Join(' ', area.Select(number => LineWriter.RoundToInteger(number)))}{details}";
            if (lines.Count < MaxVariants && !lines.Exists(other => RecordedSummary.IsNear(line, other)))
                lines.Add(line);
        }
        return lines;
    }

    // ---- parts

    /// <summary>Adds the positions of all visible widgets and figures.</summary>
    public void AddParts(string exhibit, Stage stage)
    {
        foreach (var root in stage.Roots.ToArray()) AddParts(exhibit, root, "", "");
    }

    void AddParts(string exhibit, SceneObject thing, string type, string path)
    {
        if (!thing.IsShown || thing.Get<SpeechBubble>() != null) return;             // its size depends on its text, which is random
        if (type != "" && Measure(thing) is { } part) seen.GetOrAdd((type, path + part.Words), _ => []).TryAdd(exhibit, (part.Area, part.Details));
        if (thing.Components.FirstOrDefault(component => component.GetType().Assembly != engine)?.GetType() is { } own)
        {
            type = own.Name;
            path = "";
        }
        foreach (var siblings in thing.Children.GroupBy(child => ComponentText.WithoutNumber(child.Name)))
            foreach (var (index, child) in siblings.Take(siblings.Key == "text" ? MaxTexts : MaxSiblings).Index())
                AddParts(exhibit, child, type, (path == "" ? "" : path + "/") + siblings.Key + (index > 0 ? $" {index + 1}" : ""));
    }

    static (string Words, float[] Area, string Details)? Measure(SceneObject thing)
    {
        var details = (MathF.Abs(thing.Angle) > MinAngle ? $", turned {thing.Angle:0}" : "")
            + ((thing.Scale - Vector2.One).Length() > MinScaling ? $", scaled {100 * thing.Scale.X:0} {100 * thing.Scale.Y:0} %" : "");
        if (thing.Get<Widget>() is { Frame: var frame } widget)
        {
            float[] area = [frame.X, frame.Y, frame.Width, frame.Height];
            if (widget.Anchors != Edges.None) details += $", {widget.Anchors}";
            return widget is Label label ? ($", text {label.Style.Align}", area, $", size {label.TextSize:0}{details}") : ("", area, details);
        }
        return thing.Get<Figure>() == null ? null : ("", [thing.X, thing.Y], details);
    }

    // ---- drawings

    /// <summary>Adds a polygon that a component draws.</summary>
    /// <param name="kind">The colour, or the group of the sprite or text.</param>
    /// <param name="corners">In units of the screen.</param>
    public void AddDrawing(string exhibit, VisibleComponent component, string kind, ReadOnlySpan<Vector2> corners)
    {
        if (component is SpeechBubble) return;
        var type = component.GetType();
        var state = string.Concat(stateProperties.GetOrAdd(type, static type => [.. type.GetProperties()
            .Where(one => one.PropertyType == typeof(bool) && one.CanWrite && !ChangeRecorder.ignoredMembers.Contains(one.Name))])
            .Where(one => one.GetValue(component) is true).Select(one => " " + one.Name));
        var all = seen.GetOrAdd((type.Name, $"draws {kind}{state}"), _ => []);
        if (component is not Widget { Area: { Width: > 1, Height: > 1 } area }) all.TryAdd(exhibit, ([], ""));
        else if (kind.Contains(" text "))          // its size varies, so only the edge or middle by which it is aligned counts
        {
            var (low, high) = (At(corners[0]), At(corners[2]));
            all.TryAdd(exhibit, ([kind.EndsWith("Left") ? low.X : kind.EndsWith("Right") ? high.X : (low.X + high.X) / 2,
                kind.Contains("Top") ? low.Y : kind.Contains("Bottom") ? high.Y : (low.Y + high.Y) / 2], " %"));
        }
        else
            foreach (var corner in corners)
            {
                var at = At(corner);
                all[exhibit] = (all.TryGetValue(exhibit, out var known) && known.Area is var box
                    ? [MathF.Min(box[0], at.X), MathF.Min(box[1], at.Y), MathF.Max(box[2], at.X), MathF.Max(box[3], at.Y)] : [at.X, at.Y, at.X, at.Y], " %");
            }

        Vector2 At(Vector2 corner) => 100 * (component.Object.ToLocal(corner) - new Vector2(area.X, area.Y)) / area.Size;
    }
}
