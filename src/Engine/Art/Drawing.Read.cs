/*
 * Turns the text of an SVG file into the node tree, named nodes, gradients and paths of a drawing,
 * in one pass over the tags. Read runs ReadAll, which offers each opening tag first to ReadFrame
 * and then to ReadNode, and nests nodes by a stack of open elements. The helpers below work on a
 * tag without its angle brackets and search it again for each attribute. ReadCanvas and ReadParts
 * build no drawing: they take just the canvas size or the group names from a file.
 */
using System.Globalization;
using SkiaSharp;

namespace Krelo.Engine;

sealed partial class Drawing
{
    /// <summary>The gradient that is being read: its stops follow.</summary>
    Gradient? latest;

    /// <summary>
    /// Throws nothing but FormatException for damaged text: other errors, such as a bad index or
    /// colour, are wrapped in one. The half-read drawing is disposed first.
    /// </summary>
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
        // The root at the bottom has an empty tag and is never popped.
        var open = new Stack<(string Tag, Node Node)>();
        open.Push(("", root));
        for (int at = text.IndexOf('<'); at >= 0; at = text.IndexOf('<', at))
        {
            int end = text.IndexOf('>', at);
            if (end < 0) throw new FormatException("a tag is not closed");
            var tag = text.AsSpan(at + 1, end - at - 1);
            at = end;
            if (tag.Length == 0 || tag[0] is '?' or '!') continue;
            if (tag[0] == '/')
            {
                // Closing tags of elements that were never pushed, such as svg, linearGradient or
                // path, don't match the top and are ignored.
                if (open.Count > 1 && tag[1..].SequenceEqual(open.Peek().Tag)) open.Pop();
                continue;
            }
            int cut = tag.IndexOfAny(" /\n\r\t");
            var name = cut < 0 ? tag : tag[..cut];
            // Comes first because ReadNode throws for these tags. As svg isn't pushed, its
            // children go directly to the root.
            if (ReadFrame(name, tag)) continue;
            var node = ReadNode(name, tag);
            if (node.Id != "") named[node.Id] = node;
            // Contents of defs and clipPath stay out of the tree and are reached by id only,
            // through the line above.
            if (name is not ("defs" or "clipPath")) open.Peek().Node.Children!.Add(node);
            // A tag that closes itself has no closing tag that would pop it.
            if (tag[^1] != '/' && node.Children != null) open.Push((name.ToString(), node));
        }
        if (Canvas == default) throw new FormatException("it has no <svg> with a size");
    }

    /// <summary>Reads the canvas and the gradients, which are no nodes of the drawing. Returns false for other tags.</summary>
    bool ReadFrame(ReadOnlySpan<char> name, ReadOnlySpan<char> tag)
    {
        switch (name)
        {
            case "svg":
                Canvas = CanvasOf(tag);
                return true;
            case "linearGradient":
                // Without coordinates the gradient runs from left to right, from x 0 to 1.
                latest = new(new(Number(tag, "x1"), Number(tag, "y1")), new(Number(tag, "x2", 1), Number(tag, "y2")), [], []);
                gradients[Value(tag, "id").ToString()] = latest;
                return true;
            case "stop":
                // Offsets are plain numbers such as 0.5; a percentage can't be parsed.
                latest!.At.Add(Number(tag, "offset"));
                latest.Colours.Add(ColourOf(Value(tag, "stop-color"), Number(tag, "stop-opacity", 1)));
                return true;
            default: return false;
        }
    }

    Node ReadNode(ReadOnlySpan<char> name, ReadOnlySpan<char> tag)
    {
        var node = new Node { Id = Value(tag, "id").ToString(), Clip = Reference(Value(tag, "clip-path")) };
        if (Value(tag, "transform") is { IsEmpty: false } transform) node.Matrix = Transform(transform);
        switch (name)
        {
            case "g" or "defs" or "clipPath":
                node.Children = [];
                break;
            case "use":
                node.Use = Value(tag, "href").TrimStart('#').ToString();
                // Only the id is kept and nothing is looked up here, so the target may follow
                // later in the text.
                break;
            case "path":
                node.Path = SKPath.ParseSvgPathData(Value(tag, "d").ToString()) ?? throw new FormatException("a path can't be read");
                if (Value(tag, "fill-rule") is "evenodd") node.Path.FillType = SKPathFillType.EvenOdd;
                break;
            case "rect":
                node.Path = new();
                node.Path.AddRect(SKRect.Create(Number(tag, "x"), Number(tag, "y"), Number(tag, "width"), Number(tag, "height")));
                break;
            // An unknown element makes the whole drawing fail instead of being left out.
            default: throw new FormatException($"<{name}> is not known");
        }
        if (node.Path != null)
        {
            paths.Add(node.Path);
            ReadFill(node, tag);
        }
        return node;
    }

    /// <summary>
    /// Runs only for nodes with a path, so a fill on a group has no effect. The opacity scales the
    /// alpha and is rounded: 255 at 0.5 gives 128.
    /// </summary>
    static void ReadFill(Node node, ReadOnlySpan<char> tag)
    {
        var fill = Value(tag, "fill");
        if (fill is "none") node.Painted = false;
        else if (fill.StartsWith("url")) node.Gradient = Reference(fill);
        else if (!fill.IsEmpty) node.Colour = ColourOf(fill, 1);
        node.Colour = node.Colour.WithAlpha((byte)(node.Colour.Alpha * Number(tag, "fill-opacity", 1) + 0.5f));
    }

    /// <summary>Reads only the size of the canvas, which is fast.</summary>
    public static Box ReadCanvas(string file)
    {
        using var reader = new StreamReader(file);
        // The whole svg tag must lie within these characters, or the method throws.
        var start = new char[400];
        var text = start.AsSpan(0, reader.ReadBlock(start));
        int at = text.IndexOf("<svg"), end = at < 0 ? -1 : text[at..].IndexOf('>');
        if (end < 0) throw new FormatException("it has no <svg>");
        return CanvasOf(text.Slice(at + 1, end - 1));
    }

    /// <summary>
    /// A viewBox counts only with exactly four numbers; otherwise the canvas starts at 0, 0.
    /// </summary>
    static Box CanvasOf(ReadOnlySpan<char> tag) =>
        Numbers(Value(tag, "viewBox")) is [var x, var y, var w, var h] ? new(x, y, w, h) : new(0, 0, Number(tag, "width"), Number(tag, "height"));

    /// <summary>The names of the groups that begin a line of the file.</summary>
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
            // Skips matches inside longer names, such as "id" in "width". The colon lets "href"
            // find "xlink:href". Only values in double quotes are found.
            if (at == 0 || tag[at - 1] is not (' ' or ':' or '\n' or '\t') || from + 1 >= tag.Length || tag[from] != '=' || tag[from + 1] != '"')
                continue;
            var rest = tag[(from + 2)..];
            return rest[..rest.IndexOf('"')];
        }
    }

    /// <summary>
    /// A missing or empty attribute gives the default, but an unreadable one throws.
    /// </summary>
    static float Number(ReadOnlySpan<char> tag, string name, float otherwise = 0) =>
        Value(tag, name) is { IsEmpty: false } text ? float.Parse(text, CultureInfo.InvariantCulture) : otherwise;

    static List<float> Numbers(ReadOnlySpan<char> text)
    {
        var numbers = new List<float>(4);
        // "1, 2" yields an empty piece between comma and space, which is skipped.
        foreach (var range in text.SplitAny(' ', ','))
            if (text[range] is { IsEmpty: false } number) numbers.Add(float.Parse(number, CultureInfo.InvariantCulture));
        return numbers;
    }

    /// <summary>
    /// "url(#a)" becomes "a"; text without # gives an empty string.
    /// </summary>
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
            // The last transform in the list acts on a point first: "translate(10 0) scale(2)"
            // moves x = 3 to 16, not 26. A single scale factor holds for both axes, and rotate
            // uses a centre only if it has all three numbers.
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
}
