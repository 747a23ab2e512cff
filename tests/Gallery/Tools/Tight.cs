using System.Reflection;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Finds texts that outgrow their places: in another language nobody looks at every window.</summary>
static class Tight
{
    const float LeastShare = 0.8f;                        // of its size, before a text looks lost

    /// <summary>Names every text on the stage that is too wide, too high, broken or very small.</summary>
    public static void Report(Stage stage, string exhibit)
    {
        foreach (var widget in stage.FindAll<Widget>())
            foreach (var text in Texts(widget))
                if (Fault(text) is { } fault) Console.WriteLine($"{exhibit}: {fault}: {widget.Object.Name} \"{text.Text.ToString().ReplaceLineEndings("|")}\"");
    }

    static IEnumerable<TextBlock> Texts(Widget widget)
    {
        for (var type = widget.GetType(); type != typeof(Component) && type != null; type = type.BaseType)
            foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public | BindingFlags.DeclaredOnly))
                if (field.GetValue(widget) is TextBlock { Text.Length: > 0 } text) yield return text;
    }

    static string? Fault(TextBlock text)
    {
        var (room, taken, style) = (text.Box, text.Size, text.Style);
        int written = 1 + text.Text.Count('\n');
        if (room.X > 0 && taken.X > room.X + 1) return $"{taken.X - room.X:0} too wide";
        if (room.Y > 0 && taken.Y > room.Y + 0.4f * text.LetterSize) return $"{taken.Y - room.Y:0} too high";
        if (!style.Wrap && text.LineCount > written) return "broken";
        return text.LetterSize < LeastShare * style.Size ? $"shrunk from {style.Size:0} to {text.LetterSize:0}" : null;
    }
}
