/*
 * Shows drawings from the art folder, either as the layers of a land or as a table of a whole
 * folder. Show hangs each group of names on an object under a common screen, and its Row asks the
 * Art service for them at every draw.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Drawings of content/art, by folder.</summary>
static class Arts
{
    sealed class Row : VisibleComponent
    {
        public string[] Names = [];
        public float Size = 1;
        public override void Draw(Painter painter, in Matrix3x2 transform)
        {
            // All names share one transform, so later ones cover earlier ones. Scaling comes first
            // in the product and therefore leaves the object's position alone.
            var art = Stage.Service<Art>();
            foreach (var name in Names) painter.Draw(art.Get(name), Matrix3x2.CreateScale(Size) * transform);
        }
    }

    static void Show(float x, float y, float size, params string[] names) => Show(Home(), x, y, size, names);

    static void Show(SceneObject home, float x, float y, float size, params string[] names) =>
        new SceneObject("art", home) { Position = new(x, y) }.Add<Row>(r => { r.Names = names; r.Size = size; });

    /// <summary>
    /// The first drawing creates the screen and later ones find it by name, so an exhibit has one
    /// screen.
    /// </summary>
    static SceneObject Home() => Stage.Current.FindByName("screen") ?? Screen();

    static SceneObject Screen()
    {
        var screen = new SceneObject("screen");
        screen.Add<ScreenRoot>();
        return screen;
    }

    static string[] Files(string folder) =>
        [.. Directory.GetFiles(Path.Combine(Stage.Current.Options.Content, "art", folder), "*.svg")
            .Order(StringComparer.Ordinal)
            .Select(f => $"{folder}/{Path.GetFileNameWithoutExtension(f)}")];

    static void Table(string folder, int columns, float cell)
    {
        int i = 0;
        foreach (var name in Files(folder))
        {
            var canvas = Stage.Current.Service<Art>().Get(name).Canvas;
            // Fits the longer side into 92 % of the cell: a canvas 500 wide and 250 high in a cell
            // of 250 gets 0.46.
            float size = cell * 0.92f / MathF.Max(canvas.Width, canvas.Height);
            // Puts the centre of the canvas on the centre of the cell. With 5 columns of 250,
            // drawing 7 is in column 2, row 1, centred at 625, 375.
            Show((i % columns + 0.5f) * cell - canvas.Centre.X * size, (i / columns + 0.5f) * cell - canvas.Centre.Y * size, size, name);
            i++;
        }
    }

    public static IEnumerable<Exhibit> All =>
    [
        new("art/land", () =>
        {
            foreach (var layer in new[] { "0_sky", "1_far", "2_mid", "3_near", "4_ground", "5_front" })
                Show(-160, 0, 1, "lands/almost-village/" + layer);
        }),
        new("art/ui", () => Table("ui", 12, 105)),
        new("art/icons", () => Table("icons", 7, 180)),
        new("art/props", () => Table("props", 12, 105)),
        new("art/fx", () => Table("fx", 5, 250)),
        new("art/events", () => Table("events", 5, 250)),
        new("art/places", () => Table("places", 5, 250)),
    ];
}
