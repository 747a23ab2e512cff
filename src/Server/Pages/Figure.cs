using System.Text;
using System.Text.Json;

namespace Krelo.Server;

/// <summary>Composes a character's picture from its parts. Their drawings share one coordinate system, so only the order matters.</summary>
static class Figure
{
    const string Ink = "<g id=\"ink\">", Colour = "<g id=\"colour\">", End = "</svg>";

    /// <param name="parts">Folder with the parts.</param>
    /// <param name="rig">File with the groups of parts. Within a group all outlines come first, then all colours, so that no joint shows.</param>
    public static string Compose(string parts, string rig)
    {
        using var bones = JsonDocument.Parse(File.ReadAllText(rig));
        var drawing = new StringBuilder($"<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"{bones.RootElement.GetProperty("viewBox").GetString()}\">\n");
        foreach (var group in bones.RootElement.GetProperty("draw").EnumerateArray())
        {
            var drawn = group.EnumerateArray().Select(part =>
                Path.Combine(parts, part.GetString() + ".svg")).Where(File.Exists).Select(File.ReadAllText).Select(SplitLayers).ToArray();
            foreach (var (ink, _) in drawn) drawing.Append(ink);
            foreach (var (_, colour) in drawn) drawing.Append(colour);
        }
        return drawing.Append(End).ToString();
    }

    /// <summary>Splits a part into its outline and its colours.</summary>
    static (string Ink, string Colour) SplitLayers(string part)
    {
        int ink = part.IndexOf(Ink, StringComparison.Ordinal), colour = part.IndexOf(Colour, StringComparison.Ordinal),
            end = part.LastIndexOf(End, StringComparison.Ordinal);
        return ink < 0 || colour < ink ? ("", "") : ("<g>" + part[(ink + Ink.Length)..colour], "<g>" + part[(colour + Colour.Length)..end]);
    }
}
