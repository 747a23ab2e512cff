namespace Krelo.Ui;

/// <summary>Some never stand in a picture alone: a horse and its rider, two halves of a yak, a body and its hands.</summary>
public static class Inseparable
{
    static readonly Dictionary<string, (string Name, string Clip)[]> others = new()
    {
        ["general-backwards-horse"] = [("general-backwards", "ride")],
        ["two-man-yak"] = [("two-man-yak-back", "idle")],
        ["the-committee"] = [("committee-hand-left", "idle"), ("committee-hand-right", "idle")],
    };

    /// <summary>Who comes along with a figure, and what he does there.</summary>
    public static IReadOnlyList<(string Name, string Clip)> From(string figure) => others.GetValueOrDefault(figure) ?? [];
}
