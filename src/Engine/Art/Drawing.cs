using SkiaSharp;

namespace Krelo.Engine;

/// <summary>An SVG drawing. Only what the game's own drawings contain can be read: path, rect, g, use, clipPath and linearGradient, with fills
/// but no strokes. That takes a tenth of the time that a general SVG library needs to start.</summary>
sealed partial class Drawing : IDisposable
{
    sealed class Node
    {
        public string Id = "", Use = "", Clip = "", Gradient = "";
        public SKMatrix? Matrix;
        public SKPath? Path;
        public SKColor Colour = SKColors.Black;
        public bool Painted = true;
        public List<Node>? Children;
    }

    sealed record Gradient(SKPoint From, SKPoint To, List<float> At, List<SKColor> Colours);

    readonly Dictionary<string, Node> named = [];
    readonly Dictionary<string, Gradient> gradients = [];
    readonly List<SKPath> paths = [];
    readonly Node root = new() { Children = [] };

    /// <summary>The whole canvas, in its own units. Its origin may be the anchor of the drawing: a joint, the ground, the centre.</summary>
    public Box Canvas { get; private set; }

    /// <summary>Whether the drawing has the layers "ink" and "colour".</summary>
    public bool HasLayers => named.ContainsKey("ink") && named.ContainsKey("colour");

    Node Layer(string? layer) =>
        layer == null ? root : named.TryGetValue(layer, out var node) ? node : throw new FormatException($"it has no layer \"{layer}\"");

    public bool Has(string layer) => named.ContainsKey(layer);

    /// <summary>The bounds of everything painted, in units of the drawing.</summary>
    public Box Bounds(string? layer = null)
    {
        SKRect all = SKRect.Empty;
        Measure(Layer(layer), SKMatrix.Identity, ref all);
        return all.IsEmpty ? default : new(all.Left, all.Top, all.Width, all.Height);
    }

    void Measure(Node node, SKMatrix place, ref SKRect all)
    {
        if (node.Matrix is { } own) place = place.PreConcat(own);
        if (node.Path is { } path && node.Painted)
        {
            var box = place.MapRect(path.Bounds);
            if (all.IsEmpty) all = box; else all.Union(box);
        }
        if (node.Use != "" && named.TryGetValue(node.Use, out var used)) Measure(used, place, ref all);
        if (node.Children != null) foreach (var child in node.Children) Measure(child, place, ref all);
    }

    public void Draw(SKCanvas canvas, string? layer = null)
    {
        using var paint = new SKPaint { IsAntialias = true };
        Draw(Layer(layer), canvas, paint);
    }

    void Draw(Node node, SKCanvas canvas, SKPaint paint)
    {
        bool saved = node.Matrix != null || node.Clip != "";
        if (saved) canvas.Save();
        if (node.Matrix is { } matrix) canvas.Concat(in matrix);
        if (node.Clip != "" && named.TryGetValue(node.Clip, out var clip))
            foreach (var shape in clip.Children!) canvas.ClipPath(shape.Path, SKClipOperation.Intersect, true);
        if (node.Path != null && node.Painted)
        {
            paint.Color = node.Colour;
            if (gradients.TryGetValue(node.Gradient, out var gradient))
            {
                var box = node.Path.TightBounds;
                SKPoint In(SKPoint p) => new(box.Left + p.X * box.Width, box.Top + p.Y * box.Height);
                using var shader = SKShader.CreateLinearGradient(In(gradient.From), In(gradient.To), [.. gradient.Colours], [.. gradient.At],
                    SKShaderTileMode.Clamp);
                paint.Shader = shader;
                canvas.DrawPath(node.Path, paint);
                paint.Shader = null;
            }
            else canvas.DrawPath(node.Path, paint);
        }
        if (node.Use != "" && named.TryGetValue(node.Use, out var used)) Draw(used, canvas, paint);
        if (node.Children != null) foreach (var child in node.Children) Draw(child, canvas, paint);
        if (saved) canvas.Restore();
    }

    public void Dispose()
    {
        foreach (var path in paths) path.Dispose();
        paths.Clear();
    }
}
