using System.Numerics;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Lands and what happens in them.</summary>
static class World
{
    public static readonly string[] Lands = ["almost-village", "pressed-woods", "paperwhite", "loose-leaf-cliffs", "sealwax-court", "the-spill"];

    public static IEnumerable<Exhibit> All =>
    [
        .. Lands.SelectMany(land => new[] { false, true }.Select(late => new Exhibit($"lands/{land}{(late ? "_late" : "")}", () => Scene(land, late, 3)))),
        .. Lands.Select(land => new Exhibit($"lands/{land}_far", () => Scene(land, false, 41))),
    ];

    /// <summary>A camera that looks at a land, with its left edge some units from the land's beginning.</summary>
    public static Camera Scene(string land, bool late = false, float from = 0)
    {
        var camera = new SceneObject("camera") { Position = new(from + 6.4f, 3.6f - Land.EarthDepth) }.Add<Camera>();
        Land.Make(land, late);
        return camera;
    }
}
