/*
 * Turns everything that moves or is painted into lines of rounded numbers and compares them with
 * "moved.txt". The test first collects named functions, then runs them in parallel and gathers
 * their lines by name. The Watch methods open a stage of their own, advance it by a fixed number
 * of updates and ask a MotionRecorder which drawings a frame has; others paint a raster and
 * measure its pixels. DescribeSize, DescribeTrack, DescribePath and Round shorten the results to
 * text. Since the functions run at the same time, they must not share anything that changes.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>Compares how lands, effects and figures move with "moved.txt".</summary>
public partial class MotionTests
{
    /// <summary>
    /// The form "12,60/-3,-30" is written by DescribePath, so the two have to change together.
    /// </summary>
    const string legend = """
        A place is a land, an effect or a figure. Lengths are in px of a 720 px high screen, y down; 60 updates are a second. During a clip, "hat 12,60/-3,-30"
        moves 12 px across and 60 px up or down, and is on average 3 px to the left and 30 px above its first place.
        To look at it: dotnet run -c Release --project tests/Gallery -- lands/the-spill, effects/quake or clip/hero0/dash, with --out picture.png
        """;

    [Fact]
    public void Motion_matches_its_summary()
    {
        // Nothing is watched yet: the functions run only in the parallel loop below. Each name has
        // to be unique, because a second result of the same name would replace the first.
        var places = new List<(string Name, Func<List<string>> Watch)> { ("lands/almost-village, storm", () => WatchLand("almost-village", TimeOfDay.Day, 1)) };
        foreach (var land in World.Lands.Append("title").Append("lantern-theatre"))
        {
            places.Add(($"lands/{land}", () => WatchLand(land, TimeOfDay.Day, WindState.Calm)));
            places.Add(($"lands/{land}, evening", () => WatchLand(land, TimeOfDay.Evening, WindState.Calm)));
        }
        foreach (var effect in EffectKind.ReadAll(Path.Combine(Folders.Content, "effects")).Keys) places.Add(($"effects/{effect}", () => WatchEffect(effect)));
        foreach (var fight in new[] { "effects/weapon", "effects/numbers", "effects/fight" })
            places.Add((fight + ", drawn", () =>
            {
                using var stage = Pictures.Open(device: null, Exhibits.Find(fight)!, (int)Screen.MinWidth, (int)Screen.MinHeight);
                // Fifteen frames with four updates each are 60 updates, one second of the fight.
                return WatchDrawings(stage, 15, 4);
            }));
        places.Add(("widgets", () => [.. animations.Select(animation => $"{animation.Name} @{WatchWidget(animation.Start)}")]));
        places.Add(("figures/hero0, in a match", () => [.. effectsOfFigures.Select(effect => $"{effect.Name} @{WatchEffectOnFigure(effect.Start)}")]));
        places.Add(("lands/almost-village, on the map scroll", () => WatchScroll("almost-village")));
        // WatchButton returns null for types that it can't draw, and OfType drops these.
        places.Add(("buttons", () => [.. RepaintTests.WidgetTypes.Where(type => type.IsSubclassOf(typeof(Pressable))).Select(WatchButton).OfType<string>()]));
        places.Add(("pictures", DescribePictures));
        places.Add(("marks", DescribeMarks));
        places.Add(("paper grain", DescribeGrain));
        // Samples the curve at 1/8 to 7/8 in percent and leaves out both ends. A straight line
        // reads 12 25 38 50 62 75 88, as halves are rounded to the even number.
        places.Add(("easing", () => [.. Enum.GetValues<Ease>().Select(ease =>
            $"{ease} @ " + string.Join(' ', Enumerable.Range(1, 7).Select(i => Round(100 * ease.At(i / 8f)))))]));
        // This stage only supplies the names. WatchFigure opens another one for each figure.
        using (var stage = new Stage())
            foreach (var figure in stage.Service<Figures>().Names) places.Add(($"figures/{figure}", () => WatchFigure(figure)));
        var seen = new ConcurrentDictionary<string, List<string>>();
        // Without buffering each thread takes one place at a time, so that a slow place doesn't
        // hold up others already handed to the same thread.
        Parallel.ForEach(Partitioner.Create(places, EnumerablePartitionerOptions.NoBuffering), place => seen[place.Name] = place.Watch());
        RecordedSummary.Compare("moved.txt", legend, seen);
    }

    // ---- lands

    /// <summary>Describes 20 seconds of a land in a match.</summary>
    static List<string> WatchLand(string land, TimeOfDay hour, float wind)
    {
        using var stage = new Stage(new() { Seed = 7 }) { HasWindow = true };
        // The widest screen shows as much of the land as possible.
        stage.Service<Screen>().Resize((int)Screen.MaxWidth, (int)Screen.MinHeight);
        stage.Build(() =>
        {
            // Half a screen to the right, so that the left edge of the picture is where the land's
            // x is 0.
            new SceneObject("camera") { Position = new(Screen.MaxWidth / 2 / Camera.PixelsPerUnit, 3.6f - Land.EarthDepth) }.Add<Camera>();
            Land.Make(land, hour).Wind = wind;
        });
        // 80 frames with 15 updates each are 1200 updates, which are 20 seconds.
        return WatchDrawings(stage, 80, 15);
    }

    /// <summary>Describes how a land on the map scroll is drawn, which is painted halfway.</summary>
    static List<string> WatchScroll(string land)
    {
        using var stage = new Stage(new() { Seed = 7 });
        stage.Build(ClipSheets.Screen);
        stage.Roots[^1].Put<LandStrip>("land", new(100, 100, 900, 400), strip =>
        {
            strip.Land = land;
            strip.From = 2000;
            strip.SkyFrom = 300;
            strip.Ground = 320;
            // Half of the strip's width of 900.
            strip.Painted = 450;
        });
        return WatchDrawings(stage, 5, 60);
    }

    /// <summary>Describes for each drawing how far it moves, how often it turns back, and where it is on average.</summary>
    static List<string> WatchDrawings(Stage stage, int frames, int updatesPerFrame)
    {
        var recorder = new MotionRecorder(stage);
        // By short name, then by copy, then by frame.
        var tracks = new Dictionary<string, List<List<DrawnShape>>>();
        for (int frame = 0; frame < frames; frame++)
        {
            // The updates come first, so the first frame shows the stage after updatesPerFrame
            // updates and not at its start.
            for (int i = 0; i < updatesPerFrame; i++) stage.Update();
            foreach (var copies in recorder.Look().GroupBy(shape => ShortName(shape.Name)))
            {
                if (!tracks.TryGetValue(copies.Key, out var track)) tracks[copies.Key] = track = [];
                // Copies are told apart only by their order in the frame: the second "leaf" of
                // each frame continues the second track. If a frame has fewer copies, the last
                // tracks get no entry for it, so tracks can differ in length.
                foreach (var (copy, shape) in copies.Index())
                {
                    // Copies are counted up from 0, so a track is missing exactly when the count
                    // equals the index.
                    if (track.Count == copy) track.Add([]);
                    track[copy].Add(shape);
                }
            }
        }
        return [.. tracks.Select(track => $"{track.Key}: @ {DescribeTrack(track.Value)}")];
    }

    /// <param name="copies">For each copy of a drawing, its shape in each frame.</param>
    static string DescribeTrack(List<List<DrawnShape>> copies)
    {
        float left = Range(shape => shape.Low.X), right = Range(shape => shape.High.X), top = Range(shape => shape.Low.Y), bottom = Range(shape => shape.High.Y);
        // In percent, and of the first copy only. An alpha of 253 still gives 99, so the text
        // below mentions opacity only from 252 downwards.
        var alpha = copies[0].ConvertAll(shape => shape.Tint.A * 100 / 255);
        // Follows the first copy: sideways if an edge moves further that way than the top does,
        // otherwise up and down. The sum of both edges is twice the centre, which turns back at
        // the same moments.
        int turns = CountTurns(copies[0].ConvertAll(shape => MathF.Max(left, right) > top ? shape.Low.X + shape.High.X : shape.Low.Y));
        // Below half a pixel at every edge a drawing counts as still, so that tiny shifts don't
        // fill the summary.
        return (MathF.Max(MathF.Max(left, right), MathF.Max(top, bottom)) < 0.5f ? "still"
                : $"left edge moves {Round(left)}, right {Round(right)}, top {Round(top)}, bottom {Round(bottom)}, turns back {turns} times")
            + (alpha.Min() < 99 ? $", opacity {alpha.Min()} to {alpha.Max()}" : "")
            + ", at " + string.Join(' ', copies.Select(copy => Round(copy.Average(shape => shape.Centre.X), copy.Average(shape => shape.Centre.Y))));

        // Takes the range of each copy separately and then the largest, so the distance between
        // two copies isn't mistaken for movement.
        float Range(Func<DrawnShape, float> edge) => copies.Max(copy => copy.Max(edge) - copy.Min(edge));
    }

    /// <summary>
    /// Counts changes of direction and ignores pauses: 0, 2, 2, 5, 3, 4 goes up, up, down, up and
    /// so turns twice. Fewer than three values give 0.
    /// </summary>
    static int CountTurns(List<float> values)
    {
        var steps = values.Zip(values.Skip(1), (one, next) => MathF.Sign(next - one)).Where(step => step != 0).ToList();
        return steps.Zip(steps.Skip(1)).Count(pair => pair.First != pair.Second);
    }

    // ---- effects

    /// <summary>Describes for each kind of particle how many there are and where, after some updates, and when the effect is over.</summary>
    static List<string> WatchEffect(string name)
    {
        // At half size, effects that reach beyond the screen still fit. DescribeSize divides by
        // the zoom again, so the numbers are in unzoomed pixels.
        const float zoom = 0.5f;
        // Endless effects are stopped after update "last". None is watched beyond "most", which is
        // 20 seconds.
        const int last = 60, most = 1200;
        int[] moments = [1, 6, 18, last];
        using var stage = new Stage(new() { Seed = 7 });
        stage.Build(() => new SceneObject("camera").Add<Camera>(camera => camera.Zoom = zoom));
        var recorder = new MotionRecorder(stage);
        var play = Effects.Show(name, default);
        // A negative length marks an effect that runs until it is stopped.
        bool isEndless = stage.Service<EffectWorld>().Find(name)!.Value.Kind.Length < 0;
        var lines = new SortedDictionary<string, string>(StringComparer.Ordinal);
        int update = 1;
        for (; update < most && play.IsShown; update++)
        {
            stage.Update();
            if (moments.Contains(update))
                foreach (var kind in recorder.Look().GroupBy(shape => ShortName(shape.Name)))
                {
                    // Sorted and without repetitions, so the text doesn't depend on the order in
                    // which particles are drawn.
                    var colours = string.Join('+', kind.Select(shape => PaintedSprites.NameOf(shape.Tint)).Distinct().Order());
                    // Each kind has one line, to which every moment adds a piece. A moment at
                    // which the kind isn't drawn adds nothing.
                    lines[kind.Key] = lines.GetValueOrDefault(kind.Key, "@") + $" after {update}: {kind.Count()} {colours} "
                        + $"{DescribeSize(kind, stage.Service<Screen>().Size / 2, zoom)} opacity {kind.Average(shape => shape.Tint.A) * 100 / 255:0};";
                }
            // Stops only after the look at update 60, so that moment still shows the running
            // effect. The last line then counts the updates that it takes to fade.
            if (isEndless && update == last) play.Stop();
        }
        return [.. lines.Select(line => $"{line.Key} {line.Value.TrimEnd(';')}"),
            isEndless ? $"lasts until it is stopped, then @ {update - last} updates" : $"lasts @ {update} updates"];
    }

    /// <summary>Describes which part of its canvas each brush mark covers.</summary>
    static List<string> DescribeMarks()
    {
        using var stage = new Stage();
        var marks = stage.Service<BrushMarks>();
        var painted = stage.Service<PaintedMarks>();
        var lines = new List<string>();
        // Several emitters can use the same shape, which is listed once. A variant that neither
        // service has is left out.
        foreach (var shape in EffectKind.ReadAll(Path.Combine(Folders.Content, "effects")).Values.SelectMany(kind => kind.Emitters).Select(emitter => emitter.Shape)
            .Distinct())
            for (int variant = 0; variant < BrushMarks.Variants; variant++)
                if ((marks.Get(shape, variant) ?? painted.Get(shape, Pigment.Vermilion, variant)) is { } mark)
                    lines.Add($"{shape} {variant}: @ {DescribePainted(mark)}");
        foreach (bool dry in new[] { false, true }) lines.Add($"{(dry ? "dry " : "")}ribbon: @ {DescribePainted(marks.Ribbon(Pigment.Vermilion, dry))}");
        return lines;
    }

    /// <summary>
    /// Paints a mark and measures its pixels in sprite units from the centre of its canvas. The
    /// sprite needs a paint method, and at least one pixel that is half opaque, because the mean
    /// divides by their count.
    /// </summary>
    static string DescribePainted(Sprite sprite)
    {
        // Half the size means a quarter of the pixels, and each stands for two units.
        const float scale = 0.5f;
        var raster = Raster.Paint(sprite.Frame, scale, sprite.PaintMethod!);
        var low = new Vector2(float.MaxValue);
        var high = new Vector2(float.MinValue);
        var sum = Vector2.Zero;
        var count = 0;
        for (int i = 0; i < raster.Width * raster.Height; i++)
        {
            // The fourth byte of a pixel is its opacity. Faint edges below half of it don't count.
            if (raster.Pixels[raster.Start + i * 4 + 3] < 128) continue;
            // In a raster 100 wide, pixel 205 is column 5 of row 2. Divided by the scale that is
            // 10,4, which is then moved by the corner of the raster and the centre of the canvas.
            var at = new Vector2(i % raster.Width, i / raster.Width) / scale + new Vector2(raster.Bounds.X, raster.Bounds.Y) - sprite.Canvas.Centre;
            low = Vector2.Min(low, at);
            high = Vector2.Max(high, at);
            sum += at;
            count++;
        }
        // The 2 adds the width of the last pixel, and the squared scale turns units into pixels: a
        // full block of 10 x 10 pixels spans 18 units, 20 with the addition, and 20 x 20 / 4 = 100
        // pixels, so it covers 100 %.
        return $"from {Round(low.X, low.Y)} to {Round(high.X, high.Y)}, centre {Round(sum.X / count, sum.Y / count)}, "
            + $"covers {Round(100 * count / ((high.X - low.X + 2) * (high.Y - low.Y + 2) * scale * scale))} %";
    }

    /// <summary>Describes what each kind of paper grain makes of a grey sheet: its mean colour and opacity, and how much neighbours differ.</summary>
    static List<string> DescribeGrain() => [.. Enum.GetValues<Grain>().Select(grain =>
    {
        const int side = 200;
        var raster = Raster.Paint(new(0, 0, side, side), 1, canvas =>
        {
            canvas.Clear(new(128, 128, 128));
            PaperGrain.Apply(canvas, grain);
        });
        // Skips the first row and column of the raster, hence the 1 added to both places. The part
        // is 0 to 2 for the colours and 3 for opacity.
        int Part(int x, int y, int part) => raster.Pixels[raster.Start + ((y + 1) * raster.Width + x + 1) * 4 + part];
        // Leaves out the last row and column of the sheet, because Change also reads the neighbour
        // one further on.
        var dots = Enumerable.Range(0, (side - 1) * (side - 1)).Select(i => (X: i % (side - 1), Y: i / (side - 1))).ToList();
        double Mean(int part) => dots.Average(at => Part(at.X, at.Y, part));
        // The mean difference in the second colour channel, times 100: "250" means that neighbours
        // differ by 2.5 of 255 steps.
        double Change(int x, int y) => 100 * dots.Average(at => Math.Abs(Part(at.X + x, at.Y + y, 1) - Part(at.X, at.Y, 1)));
        return FormattableString.Invariant($"{grain} @ {Mean(0):0.0} {Mean(1):0.0} {Mean(2):0.0}, opacity {Mean(3):0.0}, changes by {Change(1, 0):0} across, ")
            + FormattableString.Invariant($"{Change(0, 1):0} down, {Change(1, 1):0} aslant");
    })];

    // ---- widgets

    static readonly (string Name, Action<Widget> Start)[] animations =
    [
        ("HopIn", what => what.HopIn(0.1f)), ("StampIn", what => what.StampIn(0.1f)), ("SlideIn", what => what.SlideIn(new(24, 0), 0.1f)),
        ("FadeIn", what => what.FadeIn(0.1f)), ("Breathe", what => what.Breathe()), ("Punch", what => Tween.Punch(what.Object, 0.2f, 0.5f)),
        ("Shake", what => Tween.Shake(what.Object, new(20, 10), 0.5f)),
        ("window opens", what => what.Object.Add<WindowAnimation>().Play()),
        ("window closes", what =>
        {
            // The window has to be open before it can close, so the animation jumps to its end and
            // then plays backwards.
            var animation = what.Object.Add<WindowAnimation>();
            animation.Jump(open: true);
            animation.Play(backwards: true);
        }),
    ];

    /// <summary>Describes the size and opacity of a square of 100 px, after some updates from the start of its animation.</summary>
    static string WatchWidget(Action<Widget> start)
    {
        using var stage = new Stage(new() { Seed = 7 });
        stage.Build(ClipSheets.Screen);
        // The centre is at 550,350, from which sizes are measured below. The square at rest
        // therefore reads "from -50,-50 to 50,50".
        var widget = stage.Roots[^1].Put<Picture>("square", new(500, 300, 100, 100), picture =>
        {
            picture.Name = "ui/coin_gold";
            picture.Fit = PictureFit.Stretch;
        });
        start(widget);
        return DescribeMoments(stage, new(550, 350));
    }

    /// <summary>
    /// The order matters: each action begins in the state that the one before has left, and the
    /// button is pressed where "hovered" has put the pointer.
    /// </summary>
    static readonly (string Name, Action<Input> Do)[] mouseActions =
    [
        ("hovered", input => input.MovePointer(new(550, 260))), ("pressed", input => input.PressPointer()), ("released", input => input.PressPointer(false)),
        ("left", input => input.MovePointer(new(10, 10))),
    ];

    /// <summary>Describes how far the upper left corner of a button moves, in tenths of a pixel, soon and later after actions of the mouse. Null if it can't be
    /// drawn without its data.</summary>
    static string? WatchButton(Type type)
    {
        using var stage = RepaintTests.Open();
        // Any exception means that the type can't be described. That includes a button that draws
        // nothing, because Aggregate in CornerAfter throws without shapes.
        try
        {
            ((Pressable)RepaintTests.Put(new("page", stage: stage), type)).Clicked += () => { };
            var recorder = new MotionRecorder(stage);
            // Thirty updates let the button come to rest before its place is taken as the start.
            var start = CornerAfter(30);
            // Join runs the actions one after another. The second number is taken 20 updates after
            // the first, so 23 after the action.
            var moves = string.Join("; ", mouseActions.Select(action =>
            {
                action.Do(stage.Service<Input>());
                return $"{action.Name} {Shift(3)}, then {Shift(20)}";
            }));
            // Comes after Join has finished all mouse actions. The focus is then recognised by a
            // drawing whose name begins with "widgets/rim".
            stage.Service<Input>().Tap(Key.Tab);
            stage.Update();
            return $"{type.Name} @ {moves}{(recorder.Look().Find(shape => shape.Name.StartsWith("widgets/rim")) is { } rim ? $"; focused: {rim.Name}" : "")}";

            string Shift(int updates)
            {
                // In tenths of a pixel, so that a shift of 0.3 px reads as 3 instead of being
                // rounded away.
                var shift = 10 * (CornerAfter(updates) - start);
                return Round(shift.X, shift.Y);
            }

            // The least x and the least y of all drawings, which may come from two different ones.
            Vector2 CornerAfter(int updates)
            {
                for (int i = 0; i < updates; i++) stage.Update();
                return recorder.Look().Select(shape => shape.Low).Aggregate(Vector2.Min);
            }
        }
        catch (Exception) { return null; }
    }

    /// <summary>Describes where a picture is drawn in a box of 200 x 100 px: with each fit, and partly filled in each direction.</summary>
    static List<string> DescribePictures()
    {
        using var stage = new Stage();
        stage.Build(ClipSheets.Screen);
        var recorder = new MotionRecorder(stage);
        var lines = new List<string>();
        foreach (var fit in Enum.GetValues<PictureFit>()) Describe($"fit {fit}", picture => picture.Fit = fit);
        foreach (var fill in Enum.GetValues<PictureFill>())
            Describe($"filled {fill}", picture =>
            {
                picture.Fill = fill;
                // Less than half, so that the numbers show from which side each direction fills.
                picture.Filled = 0.3f;
                picture.Fit = PictureFit.Stretch;
            });
        Describe("flipped", picture => { picture.IsFlipped = true; picture.Filled = 0.3f; });
        return lines;

        void Describe(string name, Action<Picture> setUp)
        {
            var picture = stage.Roots[^1].Put<Picture>("picture", new(100, 100, 200, 100), picture => picture.Name = "ui/coin_gold");
            setUp(picture);
            stage.Update();
            var shapes = recorder.Look();
            // The box alone doesn't tell how a shape is cut. The mean of its corners moves when a
            // corner is missing, even if the box stays the same.
            var middle = shapes.Select(shape => shape.MeanCorner).Aggregate(Vector2.Add) / shapes.Count;
            lines.Add($"{name} @ {DescribeSize(shapes, new(100, 100))}, corners around {Round(middle.X - 100, middle.Y - 100)}");
            // Otherwise the next look would list this picture as well.
            picture.Object.Hide();
        }
    }

    static readonly (string Name, Action<Figure> Start)[] effectsOfFigures =
    [
        ("turns round", figure =>
        {
            // Set before the flip, so that the turn is animated.
            figure.AnimatesTurns = true;
            figure.Object.IsFlipped = true;
        }), ("is squashed", figure => figure.Squash(0.3f)),
        ("flashes", figure => figure.Flash(Pigment.Vermilion, Pigment.White, 0.2f)), ("is finished", figure => figure.HasAllParts = true),
        ("leaves afterimages", figure =>
        {
            figure.HasAfterimages = true;
            // Afterimages show only behind something that moves, so the figure runs and is moved
            // along.
            figure.Play(0, "run");
            Tween.MoveBy(figure.Object, new(4, 0), 1, Ease.Linear);
        }),
    ];

    /// <summary>Describes the size of a figure in a match, after some updates from the start of an effect on it.</summary>
    static string WatchEffectOnFigure(Action<Figure> start)
    {
        using var stage = new Stage(new() { Seed = 7 });
        stage.Build(() => new SceneObject("camera").Add<Camera>());
        var figure = new SceneObject("hero", stage: stage).Add<Figure>(f => f.Name = "hero0");
        figure.Play(0, "idle");
        // Half a second of standing, so that the effect starts from a settled pose.
        for (int i = 0; i < 30; i++) stage.Update();
        start(figure);
        // Figure and camera both stand at the origin, which is the middle of the screen.
        return DescribeMoments(stage, stage.Service<Screen>().Size / 2);
    }

    /// <summary>Describes the size and looks of everything that is drawn, after some updates.</summary>
    static string DescribeMoments(Stage stage, Vector2 from)
    {
        var recorder = new MotionRecorder(stage);
        var text = "";
        for (int update = 1; update <= 100; update++)
        {
            stage.Update();
            // Close together at first, when an animation changes most, and further apart later.
            if (update is not (2 or 5 or 10 or 15 or 20 or 50 or 100)) continue;
            var shapes = recorder.Look();
            text += $"{(text == "" ? "" : ";")} after {update}: {DescribeSize(shapes, from)}";
            // Average and Max would throw without shapes. DescribeSize has already written
            // "invisible".
            if (shapes.Count == 0) continue;
            text += $" opacity {shapes.Average(shape => shape.Tint.A) * 100 / 255:0}";
            // The strongest fill of any drawing, mentioned only if there is one.
            if (shapes.Max(shape => shape.Fill) is > 0 and var fill) text += $" filled by {fill * 100:0}";
        }
        return text;
    }

    // ---- figures

    /// <summary>Describes the duration of each clip, the size of the figure at its beginning, and how far each drawing moves.</summary>
    static List<string> WatchFigure(string name)
    {
        // A clip is divided into 12 x 3 = 36 steps. Drawings are taken at the beginning and at
        // every third step up to 33, which makes 12 looks, while hits are checked at each step so
        // that short ones aren't missed.
        const int frames = 12, steps = 3;
        using var stage = new Stage(new() { Seed = 7 });
        stage.Service<Screen>().Resize((int)Screen.MaxWidth, (int)Screen.MaxHeight);
        var kind = stage.Service<Figures>().Find(name)!;
        var recorder = new MotionRecorder(stage);
        var lines = new List<string>();
        foreach (var clip in kind.Clips.Select(clip => kind.Find(clip)!))
        {
            stage.Build(ClipSheets.Screen);
            var thing = new SceneObject(name, stage.Roots[^1], stage) { Position = new(Screen.MaxWidth / 2, 700) };
            var figure = thing.Add<Figure>(f =>
            {
                f.Name = name;
                // Only Advance moves the figure, so each clip is divided evenly whatever its
                // length.
                f.IsPaused = true;
                f.RootMotion = RootMotion.Drawn;
            });
            figure.Play(clip.Track, clip.Name);
            // Takes the pose of the clip's beginning without letting time pass.
            figure.Advance(0);
            var shapes = recorder.Look();
            // Has to be worked out here, because the loop adds the drawings of later frames to the
            // same list.
            var size = DescribeSize(shapes, thing.Position);
            var hits = new List<(int Step, Box Bounds)>();
            for (int step = 1; step < frames * steps; step++)
            {
                figure.Advance(clip.Length / (frames * steps));
                if (step % steps == 0) shapes.AddRange(recorder.Look());
                foreach (var hit in figure.Hits) hits.Add((step, hit.Bounds));
            }
            // A clip of half a second is given as 30 updates.
            lines.Add($"{clip.Name} {(clip.Loop ? "loops" : "lasts")} @ {Round(clip.Length * 60)} updates, {size}");
            // The shapes are in order of time, so the first one of each group belongs to the
            // earliest frame in which the part is drawn. DescribePath measures from there.
            lines.Add($"{clip.Name} moves @ " + string.Join(", ", shapes.GroupBy(shape => ShortName(shape.Name)).OrderBy(part => part.Key, StringComparer.Ordinal)
                .Select(part => $"{part.Key} {DescribePath([.. part.Select(shape => shape.Centre)])}")));
            // Gives the first and last step with a hit in percent of the clip, so steps 9 and 18
            // read 25 % to 50 %, and then one box around all hits, measured from the figure's
            // position.
            if (hits.Count > 0)
                lines.Add($"{clip.Name} hits @ from {100 * hits[0].Step / (frames * steps)} % to {100 * hits[^1].Step / (frames * steps)} %, "
                    + $"from {Round(hits.Min(hit => hit.Bounds.X) - thing.X, hits.Min(hit => hit.Bounds.Y) - thing.Y)} "
                    + $"to {Round(hits.Max(hit => hit.Bounds.Right) - thing.X, hits.Max(hit => hit.Bounds.Bottom) - thing.Y)}");
            // Hides the whole screen of this clip, as the next clip builds another one on the same
            // stage.
            thing.Parent!.Hide();
        }
        if (kind.Rig.Link is { } link) lines.Add(DescribeAttached(name, link.To));
        return lines;

        // Writes the range and, behind the slash, the mean distance from the first place: 0,0 then
        // 12,0 then 12,60 gives "12,60/8,20".
        static string DescribePath(List<Vector2> places)
        {
            var range = places.Aggregate(Vector2.Max) - places.Aggregate(Vector2.Min);
            var mean = places.Aggregate(Vector2.Add) / places.Count - places[0];
            return $"{Round(range.X, range.Y)}/{Round(mean.X, mean.Y)}";
        }
    }

    /// <summary>Describes how a figure is drawn that is attached to another one, as a rider to a horse.</summary>
    static string DescribeAttached(string name, string host)
    {
        using var stage = new Stage(new() { Seed = 7 });
        stage.Build(() => new SceneObject("camera").Add<Camera>());
        var horse = Make(host);
        var rider = Make(name);
        rider.AttachTo(horse);
        stage.Update();
        var shapes = new MotionRecorder(stage).Look();
        // The names of a figure's drawings contain its own name as a folder, which separates rider
        // and horse.
        var own = shapes.FindAll(shape => shape.Name.Contains($"/{name}/"));
        // Drawings are listed from back to front, so the rider is in front if the very last one is
        // his. He must have at least one.
        return $"drawn {(shapes[^1] == own[^1] ? "in front of" : "behind")} {host}, @ {DescribeSize(own, stage.Service<Screen>().Size / 2)}";

        Figure Make(string name)
        {
            var figure = new SceneObject(name, stage: stage).Add<Figure>(f => f.Name = name);
            // Serves both figures: whichever has a clip "ride" plays it, the other stands.
            figure.Play(0, figure.Kind!.Has("ride") ? "ride" : "idle");
            return figure;
        }
    }

    // ---- text

    /// <summary>The name without its folder, its layer and the number of its variant.</summary>
    static string ShortName(string name) => name.StartsWith("marks/") ? name.Split('/')[1].TrimEnd('0', '1', '2')
        : Layers().Replace(name[(name.LastIndexOf('/') + 1)..], "");

    /// <summary>The box around some drawings, relative to a place on the screen.</summary>
    static string DescribeSize(IEnumerable<DrawnShape> shapes, Vector2 from, float zoom = 1)
    {
        // Aggregate would throw on an empty sequence. The shapes are gone through several times,
        // so they have to be a list or a group that can be read again.
        if (!shapes.Any()) return "invisible";
        // At a zoom of 0.5, an edge 50 px from the given place is written as 100.
        var (low, high) = ((shapes.Select(shape => shape.Low).Aggregate(Vector2.Min) - from) / zoom,
            (shapes.Select(shape => shape.High).Aggregate(Vector2.Max) - from) / zoom);
        return $"from {Round(low.X, low.Y)} to {Round(high.X, high.Y)}";
    }

    /// <summary>
    /// Adding 0 turns a negative zero into a plain one, so -0.3 is written "0" and not "-0". The
    /// invariant culture keeps the text the same on each machine.
    /// </summary>
    static string Round(float number) => (MathF.Round(number) + 0f).ToString(CultureInfo.InvariantCulture);
    static string Round(float x, float y) => $"{Round(x)},{Round(y)}";

    /// <summary>
    /// Reduces "alive#hat#ink" to "hat", so the layers of one drawing share a name and are counted
    /// as its copies.
    /// </summary>
    [GeneratedRegex("^alive(_late)?#|#(ink|colour)$")]
    private static partial Regex Layers();
}
