using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>One thing to look at, alone: a scene, a window, a creature, an effect.</summary>
public sealed record Exhibit(string Name, Action Build)
{
    /// <summary>Seconds that pass before the picture is taken.</summary>
    public float At { get; init; } = 1;
    /// <summary>What there is to see has come: a single picture is taken now.</summary>
    public Func<bool>? Ready { get; init; }
    /// <summary>Seconds between the pictures of a strip.</summary>
    public float Every { get; init; } = 0.1f;
    /// <summary>Of the window, in pixels.</summary>
    public (int Width, int Height) Size { get; init; } = (1280, 720);
    /// <summary>Called before every update: plays the exhibit by itself.</summary>
    public Action<float>? Play { get; init; }
    /// <summary>Called when the last picture is taken.</summary>
    public Action<Stage>? Seen { get; init; }
}

/// <summary>All exhibits, by group.</summary>
public static class Exhibits
{
    /// <summary>New ones each time: some have somebody who plays, and two who look at once would share him.</summary>
    public static IReadOnlyList<Exhibit> All =>
    [
        .. Groups().SelectMany(g => g).OrderBy(e => e.Name, StringComparer.Ordinal),
    ];

    /// <summary>Every class of the Gallery that has an <c>All</c>.</summary>
    static IEnumerable<IEnumerable<Exhibit>> Groups() =>
        from type in typeof(Exhibits).Assembly.GetTypes()
        where type != typeof(Exhibits) && type.GetProperty("All")?.PropertyType.IsAssignableTo(typeof(IEnumerable<Exhibit>)) == true
        select (IEnumerable<Exhibit>)type.GetProperty("All")!.GetValue(null)!;

    /// <summary>Besides those of the list: "clip/hero0/dash" shows one clip of anybody, moment by moment, "clips/high-hen" all clips of somebody.</summary>
    public static Exhibit? Find(string name) =>
        All.FirstOrDefault(e => e.Name.Equals(name, StringComparison.OrdinalIgnoreCase))
        ?? name.Split('/') switch
        {
            ["clip", var figure, var clip] => FigureExhibits.Clip(figure, clip),
            ["clips", var figure] => FigureExhibits.Clips(figure),
            _ => null,
        };
}
