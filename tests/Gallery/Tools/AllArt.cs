using Krelo.Engine;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Gallery;

/// <summary>Loads every drawing of the game in the resolution of some window size. Fails if one can't be painted.</summary>
static class AllArt
{
    const int FoldersAtOnce = 6;                                  // folders; all together would need more memory than a graphics card has

    public static void Load(GraphicsDevice device, int width, int height)
    {
        var art = Path.Combine(Folders.Content, "art");
        string Name(string path) => Path.GetRelativePath(art, path).Replace(Path.DirectorySeparatorChar, '/');
        var folders = Directory.GetDirectories(art, "*",
            SearchOption.AllDirectories).Where(folder => Directory.EnumerateFiles(folder, "*.svg").Any()).Select(Name).Order(StringComparer.Ordinal);
        var evenings = Directory.GetFiles(Path.Combine(art, "lands"), "*_late.svg", SearchOption.AllDirectories)
            .Select(file => Name(file)[..^4])
            .Order(StringComparer.Ordinal);
        foreach (var names in folders.Chunk(FoldersAtOnce).Concat(evenings.Chunk(FoldersAtOnce)))
        {
            device.Present();                              // frees the graphics memory of the previous stage
            using var stage = Pictures.Open(device, new("art", () => { }), width, height);
            var all = stage.Service<Art>();
            all.CacheFolder = null;
            all.Load(names).Finish();
            if (all.Missing.Count > 0) throw new InvalidDataException($"These can't be painted: {string.Join(", ", all.Missing)}");
        }
    }
}
