namespace Krelo.Ui;

/// <summary>Figures that consist of several ones, such as a horse and its rider.</summary>
public static class CompositeFigures
{
    static readonly Dictionary<string, (string Name, string Clip)[]> others = new()
    {
        ["general-backwards-horse"] = [("general-backwards", "ride")],
        ["two-man-yak"] = [("two-man-yak-back", "idle")],
        ["the-committee"] = [("committee-hand-left", "idle"), ("committee-hand-right", "idle")],
    };

    /// <summary>The additional figures that belong to a figure, with their animation clips.</summary>
    public static IReadOnlyList<(string Name, string Clip)> From(string figure) => others.GetValueOrDefault(figure) ?? [];
}
