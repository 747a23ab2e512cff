/*
 * Turns each figure into an exhibit that shows its clips at evenly numbered moments. All only
 * collects the names; Show does the work later, when an exhibit is built, in whatever stage is
 * current then. Beside the pictures it places a Notice that draws nothing and carries the clip's
 * timing as text.
 */
using System.Globalization;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>Everybody in every clip he has: how he stands in some moments of it, and what the game is told meanwhile.</summary>
static class Clips
{
    const int Moments = 4;

    public static IEnumerable<Exhibit> All()
    {
        // This stage serves only to read the names. They are copied into the list before it is
        // disposed, and Show looks the figure up again.
        using var stage = new Stage();
        return [.. stage.Service<Figures>().Names.Select(name => new Exhibit($"clips/{name}", () => Show(name)) { At = 0 })];
    }

    static void Show(string name)
    {
        var kind = Stage.Current.Service<Figures>().Find(name)!;
        var home = Strips.Screen();
        foreach (var clip in kind.Clips)
        {
            new SceneObject(clip, home).Add<Notice>(notice => notice.Text = Tell(kind.Find(clip)!));
            for (int moment = 0; moment < Moments; moment++) Strips.At(home, name, clip, moment, Moments, new(640, 600));
        }
    }

    /// <summary>What happens in a clip besides what is seen.</summary>
    public sealed class Notice : Drawn
    {
        /// <summary>
        /// A public string that can be read and set, which is what ComponentText lists.
        /// </summary>
        public string Text { get; set; } = "";
        public override void Draw(Painter painter, in System.Numerics.Matrix3x2 place) { }
    }

    /// <summary>
    /// Blows and moves join two entries without a space: a move at 0.5 by 3 and 4 reads
    /// "0.50:30.00:4".
    /// </summary>
    static string Tell(Clip clip) => string.Create(CultureInfo.InvariantCulture,
        $"{clip.Name} on {clip.Track}{(clip.Loop ? ", again and again" : "")}, {clip.Length:0.000} s, fades {clip.Fade:0.000} {clip.Leave:0.000}, stops {clip.Freeze:0.000}, runs {clip.Speed:0}: ")
        + string.Join(' ', [.. clip.Events.Select(one => Short(one.Time, one.Name)), .. clip.Blows.Select(one => Short(one.From, one.Box) + Short(one.To, one.Push)),
            .. clip.Smears.Select(one => Short(one.From, one.To)), .. clip.Moves.Select(one => Short(one.Time, one.Way.X) + Short(0, one.Way.Y))]);

    static string Short(float time, object what) => string.Create(CultureInfo.InvariantCulture, $"{time:0.00}:{what}");
}
