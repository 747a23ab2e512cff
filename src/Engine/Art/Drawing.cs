using System.Globalization;
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>
/// One vector drawing. Reads the few things our own drawings use: path, rect, g, use, linearGradient down a shape, clipPath;
/// flat fills, no strokes. Reading a small language ourselves takes a tenth of the time that a general reader needs to start.
/// </summary>
sealed class Drawing : IDisposable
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

    /// <summary>The whole sheet, in its own units. What it is drawn about (a joint, the ground, the middle) may be its 0, 0.</summary>
    public Box Canvas { get; private set; }

    /// <summary>Has the layers "ink" and "colour".</summary>
    public bool HasLayers => named.ContainsKey("ink") && named.ContainsKey("colour");

    // ---- reading

    public static Drawing Read(string text)
    {
        var drawing = new Drawing();
        try { drawing.ReadAll(text); }
        catch (Exception error)
        {
            drawing.Dispose();
            throw error as FormatException ?? new FormatException("it is damaged", error);
        }
        return drawing;
    }

    void ReadAll(string text)
    {
        var open = new Stack<(string Tag, Node Node)>();
        open.Push(("", root));
        Gradient? gradient = null;
        bool found = false;
        for (int at = text.IndexOf('<'); at >= 0; at = text.IndexOf('<', at))
        {
            int end = text.IndexOf('>', at);
            if (end < 0) throw new FormatException("a tag is not closed");
            var tag = text.AsSpan(at + 1, end - at - 1);
            at = end;
            if (tag.Length == 0 || tag[0] is '?' or '!') continue;
            if (tag[0] == '/')
            {
                if (open.Count > 1 && tag[1..].SequenceEqual(open.Peek().Tag)) open.Pop();
                continue;
            }
            bool closed = tag[^1] == '/';
            int cut = tag.IndexOfAny(" /\n\r\t");
            var name = cut < 0 ? tag : tag[..cut];
            switch (name)
            {
                case "svg":
                    Canvas = Numbers(Value(tag, "viewBox")) is [var x, var y, var w, var h] ? new(x, y, w, h) : new(0, 0, Number(tag, "width"), Number(tag, "height"));
                    found = true;
                    continue;
                case "linearGradient":
                    gradient = new(new(Number(tag, "x1"), Number(tag, "y1")), new(Number(tag, "x2", 1), Number(tag, "y2")), [], []);
                    gradients[Value(tag, "id").ToString()] = gradient;
                    continue;
                case "stop":
                    gradient!.At.Add(Number(tag, "offset"));
                    gradient.Colours.Add(ColourOf(Value(tag, "stop-color"), Number(tag, "stop-opacity", 1)));
                    continue;
            }
            var node = new Node { Id = Value(tag, "id").ToString(), Clip = Reference(Value(tag, "clip-path")) };
            if (Value(tag, "transform") is { IsEmpty: false } transform) node.Matrix = Transform(transform);
            switch (name)
            {
                case "g" or "defs" or "clipPath":
                    node.Children = [];
                    break;
                case "use":
                    node.Use = Value(tag, "href").TrimStart('#').ToString();
                    break;
                case "path":
                    node.Path = SKPath.ParseSvgPathData(Value(tag, "d").ToString()) ?? throw new FormatException("a path can't be read");
                    if (Value(tag, "fill-rule") is "evenodd") node.Path.FillType = SKPathFillType.EvenOdd;
                    break;
                case "rect":
                    node.Path = new();
                    node.Path.AddRect(SKRect.Create(Number(tag, "x"), Number(tag, "y"), Number(tag, "width"), Number(tag, "height")));
                    break;
                default: throw new FormatException($"<{name}> is not known");
            }
            if (node.Path != null)
            {
                paths.Add(node.Path);
                var fill = Value(tag, "fill");
                if (fill is "none") node.Painted = false;
                else if (fill.StartsWith("url")) node.Gradient = Reference(fill);
                else if (!fill.IsEmpty) node.Colour = ColourOf(fill, 1);
                node.Colour = node.Colour.WithAlpha((byte)(node.Colour.Alpha * Number(tag, "fill-opacity", 1) + 0.5f));
            }
            if (node.Id != "") named[node.Id] = node;
            if (name is not ("defs" or "clipPath")) open.Peek().Node.Children!.Add(node);
            if (!closed && node.Children != null) open.Push((name.ToString(), node));
        }
        if (!found) throw new FormatException("it has no <svg>");
    }

    /// <summary>Only the sheet's size: quick, for those who need no picture.</summary>
    public static Box ReadCanvas(string file)
    {
        using var reader = new StreamReader(file);
        var start = new char[400];
        var text = start.AsSpan(0, reader.ReadBlock(start));
        int at = text.IndexOf("<svg"), end = at < 0 ? -1 : text[at..].IndexOf('>');
        if (end < 0) throw new FormatException("it has no <svg>");
        var tag = text.Slice(at + 1, end - 1);
        return Numbers(Value(tag, "viewBox")) is [var x, var y, var w, var h] ? new(x, y, w, h) : new(0, 0, Number(tag, "width"), Number(tag, "height"));
    }

    /// <summary>The names of the groups that begin a line.</summary>
    public static string[] ReadParts(string file) =>
        [.. File.ReadLines(file).Where(line => line.StartsWith("<g id=\"")).Select(line => Value(line.AsSpan(1, line.IndexOf('>') - 1), "id").ToString())];

    static ReadOnlySpan<char> Value(ReadOnlySpan<char> tag, string name)
    {
        for (int from = 0; ;)
        {
            int at = tag[from..].IndexOf(name);
            if (at < 0) return default;
            at += from;
            from = at + name.Length;
            if (at == 0 || tag[at - 1] is not (' ' or ':' or '\n' or '\t') || from + 1 >= tag.Length || tag[from] != '=' || tag[from + 1] != '"') continue;
            var rest = tag[(from + 2)..];
            return rest[..rest.IndexOf('"')];
        }
    }

    static float Number(ReadOnlySpan<char> tag, string name, float otherwise = 0) =>
        Value(tag, name) is { IsEmpty: false } text ? float.Parse(text, CultureInfo.InvariantCulture) : otherwise;

    static List<float> Numbers(ReadOnlySpan<char> text)
    {
        var numbers = new List<float>(4);
        foreach (var range in text.SplitAny(' ', ','))
            if (text[range] is { IsEmpty: false } number) numbers.Add(float.Parse(number, CultureInfo.InvariantCulture));
        return numbers;
    }

    static string Reference(ReadOnlySpan<char> url) => url.IndexOf('#') is >= 0 and var at ? url[(at + 1)..].TrimEnd(')').ToString() : "";

    static SKColor ColourOf(ReadOnlySpan<char> text, float opacity)
    {
        var colour = SKColor.Parse(text.ToString());
        return colour.WithAlpha((byte)(colour.Alpha * opacity + 0.5f));
    }

    static SKMatrix Transform(ReadOnlySpan<char> text)
    {
        var matrix = SKMatrix.Identity;
        while (text.IndexOf('(') is > 0 and var open)
        {
            int close = text.IndexOf(')');
            var name = text[..open].Trim(" ,");
            var n = Numbers(text[(open + 1)..close]);
            matrix = matrix.PreConcat(name switch
            {
                "translate" => SKMatrix.CreateTranslation(n[0], n.Count > 1 ? n[1] : 0),
                "scale" => SKMatrix.CreateScale(n[0], n.Count > 1 ? n[1] : n[0]),
                "rotate" => SKMatrix.CreateRotationDegrees(n[0], n.Count > 2 ? n[1] : 0, n.Count > 2 ? n[2] : 0),
                _ => throw new FormatException($"\"{name}\" is no transform we know"),
            });
            text = text[(close + 1)..];
        }
        return matrix;
    }

    // ---- drawing

    Node Layer(string? layer) => layer == null ? root : named.TryGetValue(layer, out var node) ? node : throw new FormatException($"it has no layer \"{layer}\"");

    public bool Has(string layer) => named.ContainsKey(layer);

    /// <summary>What the drawing covers, in its own units.</summary>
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
                using var shader = SKShader.CreateLinearGradient(In(gradient.From), In(gradient.To), [.. gradient.Colours], [.. gradient.At], SKShaderTileMode.Clamp);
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
