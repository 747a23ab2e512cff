/*
 * Lays out frozen figures in a grid of 1280 by 720 on the current stage. `Draw` gives each clip a
 * row, or half a row when there are many, and `DrawClip` spreads a single clip over the whole
 * sheet. Both derive a figure size from the cell, then create paused figures and leave it to the
 * last `At` to play each one up to its moment. Only figures made by the longer `At` also show
 * their weapon trail.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Frames of clips side by side, to judge a movement at a glance.</summary>
static class ClipSheets
{
    sealed class Line : VisibleComponent
    {
        public float Width;
        public override void Draw(Painter painter, in Matrix3x2 transform) => painter.Fill(new(0, 0, Width, 1), transform, "#b99f72");
    }

    /// <summary>The trail of the weapon.</summary>
    sealed class Path : VisibleComponent
    {
        public override void Draw(Painter painter, in Matrix3x2 transform)
        {
            // Needs a `Figure` on the same object.
            var smear = Object.Get<Figure>()!.WeaponTrail;
            // Each quad joins two neighbouring samples, so fewer than two draw nothing.
            for (int i = 1; i < smear.Length; i++)
            {
                // The band widens towards later samples. With four samples, the last quad reaches
                // from 0.3 to 0.45 of the way to the grip. `before` equals the previous `now`, so
                // the quads join without steps.
                float before = (i - 1f) / smear.Length, now = i / (float)smear.Length;
                painter.FillShape([smear[i - 1].Tip, smear[i].Tip, Vector2.Lerp(smear[i].Tip, smear[i].Grip, 0.6f * now),
                    Vector2.Lerp(smear[i - 1].Tip, smear[i - 1].Grip, 0.6f * before)], Matrix3x2.Identity, new(214, 48, 58, 120));
            }
        }
    }

    /// <summary>One row of frames for each clip of a figure; without names, all its clips.</summary>
    public static void Draw(string figure, int count, params string[] clips)
    {
        var kind = Stage.Current.Service<Figures>().Find(figure);
        if (kind == null) return;
        // "blow" is left out only here; it can still be asked for by name.
        if (clips.Length == 0) clips = [.. kind.Clips.Where(c => c != "blow")];
        // Rows are rounded up: 7 clips give 2 columns and 4 rows.
        int columns = clips.Length > 5 ? 2 : 1, rows = (clips.Length + columns - 1) / columns;
        float wide = 1280f / columns, high = 720f / rows, cell = wide / count;
        // The tighter of height and width decides. Figures may be 15% wider than their cell, so
        // neighbours can overlap a little.
        float size = MathF.Min(high * 0.8f / kind.Canvas.Y, cell * 1.15f / kind.Canvas.X) / kind.Scale;
        var home = Screen();
        for (int i = 0; i < clips.Length; i++)
        {
            // Fills columns from top to bottom. With 7 clips, clip 5 lands in the second column,
            // second row: x = 640, ground = 1.92 * 180 = 345.6.
            float x = i / rows * wide, ground = (i % rows + 0.92f) * high;
            new SceneObject("ground", home) { Position = new(x + 4, ground) }.Add<Line>(l => l.Width = wide - 8);
            for (int m = 0; m < count; m++) At(home, figure, clips[i], m, count, new(x + (m + 0.45f) * cell, ground), size);
        }
    }

    /// <summary>One clip in up to 24 evenly spaced frames, as large as possible.</summary>
    public static void DrawClip(string name, string clip)
    {
        const int columns = 6, rows = 4;
        const float wide = 1280f / columns, high = 720f / rows, space = 0.78f;
        if (Stage.Current.Service<Figures>().Find(name) is not { } kind || kind.Find(clip) is not { } found)
            return;
        // The step is a whole number of ticks and at least one. At 1/60 second per tick, a clip of
        // 1 second gets 60 / 23 = 2.6, rounded to 3 ticks.
        float step = MathF.Max(1, MathF.Round(found.Length / (columns * rows - 1) / Clock.Tick)) * Clock.Tick, size = wide * space / kind.Canvas.X / kind.Scale;
        var home = Screen();
        // The extra step lets in a frame past the end, which is clamped below for clips that don't
        // loop. A clip of 0.21 seconds gets 14 frames, the last cut from 0.217 to 0.21.
        for (int i = 0; i < columns * rows && i * step < found.Length + step; i++)
        {
            float x = i % columns * wide, ground = (i / columns + 0.94f) * high;
            new SceneObject("ground", home) { Position = new(x + 4, ground) }.Add<Line>(l => l.Width = wide - 8);
            var thing = new SceneObject(name, home) { Position = new(x + wide * 0.45f, ground) };
            // Paused and without root motion, the figure keeps its pose and its cell; only `At`
            // advances it.
            var figure = thing.Add<Figure>(f =>
            {
                f.Name = name;
                f.Size = size;
                f.IsPaused = true;
                f.RootMotion = RootMotion.Ignored;
            });
            At(figure, found, found.Loop ? found.Length + i * step : MathF.Min(i * step, found.Length));
        }
    }

    public static SceneObject Screen()
    {
        var screen = new SceneObject("screen");
        screen.Add<ScreenRoot>();
        return screen;
    }

    /// <summary>A figure in one frame of a clip. Loops are shown in their second cycle, when hair and cloth have settled into their swing.</summary>
    public static Figure At(SceneObject home, string name, string clip, int moment, int count, Vector2 place, float size = 1)
    {
        var thing = new SceneObject(name, home) { Position = place };
        var figure = thing.Add<Figure>(f =>
        {
            f.Name = name;
            f.Size = size;
            f.IsPaused = true;
            f.RootMotion = RootMotion.Ignored;
        });
        thing.Add<Path>();
        // An unknown figure or clip is returned unposed.
        if (figure.Kind?.Find(clip) is not { } found) return figure;
        // A loop divides by `count`, as its end would repeat its start; other clips divide by
        // `count - 1` to include their end. With 5 frames, the last shows 1.8 or 1 lengths. A
        // single frame shows time 0.
        return At(figure, found, found.Loop ? found.Length * (1 + moment / (float)count) : found.Length * moment / Math.Max(1, count - 1));
    }

    /// <summary>Plays a clip up to a time and stops there.</summary>
    public static Figure At(Figure figure, Clip clip, float time)
    {
        // Clips on higher tracks get the idle clip beneath them on track 0.
        if (clip.Track > 0) figure.Play(0, figure.Role("a_idle"));
        figure.Play(clip.Track, clip.Name);
        // Applies the first pose even when `time` is 0 and the loop doesn't run.
        figure.Advance(0);
        // Goes tick by tick, as hair and cloth need the steps in between to settle. The last step
        // is shortened to end at `time`, and the tolerance avoids a tiny extra one from rounding.
        for (float t = 0; t < time - 0.0001f; t += Clock.Tick) figure.Advance(MathF.Min(Clock.Tick, time - t));
        return figure;
    }
}
