using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>One thing to look at, alone: a scene, a window, a creature, an effect.</summary>
/// <param name="Name">Its group and name, "menu/shop".</param>
/// <param name="Build">Creates it on the current stage.</param>
public sealed record Exhibit(string Name, Action Build)
{
    /// <summary>Second at which the picture is taken.</summary>
    public float PictureTime { get; init; } = 1;
    /// <summary>Whether the picture can be taken earlier.</summary>
    public Func<bool>? Ready { get; init; }
    /// <summary>Seconds between the pictures of a strip.</summary>
    public float FrameInterval { get; init; } = 0.1f;
    /// <summary>Size of the window in pixels.</summary>
    public (int Width, int Height) Size { get; init; } = (1280, 720);
    /// <summary>Called before every update with the elapsed seconds, to simulate input.</summary>
    public Action<float>? Play { get; init; }
    /// <summary>Called after the last picture.</summary>
    public Action<Stage>? Seen { get; init; }
}

/// <summary>All exhibits, by group.</summary>
public static class Exhibits
{
    /// <summary>All exhibits, sorted by name. Created anew each time, because some hold the state of a simulated player, which two threads mustn't
    /// share.</summary>
    public static IReadOnlyList<Exhibit> All =>
    [
        .. Groups().SelectMany(g => g).OrderBy(e => e.Name, StringComparer.Ordinal),
    ];

    /// <summary>The exhibits of every class with a property <c>All</c>.</summary>
    static IEnumerable<IEnumerable<Exhibit>> Groups() =>
        from type in typeof(Exhibits).Assembly.GetTypes()
        where type != typeof(Exhibits) && type.GetProperty("All")?.PropertyType.IsAssignableTo(typeof(IEnumerable<Exhibit>)) == true
        select (IEnumerable<Exhibit>)type.GetProperty("All")!.GetValue(null)!;

    /// <summary>Finds an exhibit by name; null if there is none. Besides the listed ones, "clip/hero0/dash" shows one clip of any figure, and "clips/high-hen"
    /// all its clips.</summary>
    public static Exhibit? Find(string name) =>
        All.FirstOrDefault(e => e.Name.Equals(name, StringComparison.OrdinalIgnoreCase))
        ?? name.Split('/') switch
        {
            ["clip", var figure, var clip] => FigureExhibits.Clip(figure, clip),
            ["clips", var figure] => FigureExhibits.Clips(figure),
            _ => null,
        };
}
