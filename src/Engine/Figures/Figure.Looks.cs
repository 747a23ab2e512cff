using System.Numerics;
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>Drawing of the figure: groups of parts from back to front, in each group first all ink, then all colour, so that joints show no seam.</summary>
public sealed partial class Figure
{
    const float RimWidth = 5;
    static readonly Vector2[] rimDirections = [.. Enumerable.Range(0, 8).Select(i =>
        new Vector2(MathF.Cos(i * MathF.PI / 4), MathF.Sin(i * MathF.PI / 4)) * RimWidth)];

    /// <summary>An afterimage: the pose of the figure a moment ago.</summary>
    sealed class Ghost(int bones)
    {
        public readonly Matrix3x2[] Bones = new Matrix3x2[bones];
        public readonly short[] Drawings = new short[bones];
        public Matrix3x2 Place;
        public float Age = float.MaxValue;
    }

    const float FlashFade = 0.06f;
    const int MostRims = 6;                                // at a time, because rims are slow to draw and aren't missed in a crowd
    const int GhostCount = 4;
    const float GhostEvery = 0.035f, GhostLife = 0.2f;

    Outfit? outfit;
    Dictionary<int, (short Number, string Path)>? attached;
    Ghost[]? ghosts;
    int latestGhost;
    Vector2 shiftBefore, shiftNow, lastPosition;
    float flash, flashAmount, sinceGhost;
    Matrix3x2 framePlace;

    /// <summary>A flat colour that is mixed into the colour layer, as far as <see cref="FillAmount"/> says, from 0 to 1. The ink stays.</summary>
    public Colour Fill { get; set; } = Colour.White;
    public float FillAmount { get; set; }
    /// <summary>The colour of the rim around the figure while it is filled.</summary>
    public Colour Rim { get; set; } = Colour.White;
    /// <summary>Adds a rim of this colour around the figure, with an ink contour around it.</summary>
    public Colour? OutlineColour { get; set; }
    /// <summary>Multiplied with all colours of the figure; the alpha fades it.</summary>
    public Colour Tint { get; set; } = Colour.White;
    /// <summary>Makes the figure look farther away: the share of its ink and colours that is replaced by the colour of the paper, from 0 to 1.</summary>
    public float Haze { get; set; }
    /// <summary>Whether the figure leaves afterimages, as during a dash.</summary>
    public bool HasAfterimages { get; set; }
    /// <summary>The colour of the afterimages; by default the pigment of the figure.</summary>
    public Colour? AfterimageColour { get; set; }

    /// <summary>Whether the figure turns round like a sheet of paper when it changes its direction, which takes less than a tenth of a second.</summary>
    public bool AnimatesTurns { get; set; }

    /// <summary>Whether the figure is drawn complete. Enemies lack a piece, which their death clip paints.</summary>
    public bool HasAllParts { get; set; }
    /// <summary>Used by portraits: hides everything outside this convex polygon of up to 12 corners, in the space of the object.</summary>
    public Vector2[]? Frame { get; set; }

    /// <summary>Shows a hit: the figure flashes in a colour and gets a rim for a moment.</summary>
    public void Flash(Colour fill, Colour rim, float seconds = 0.08f, float amount = 0.8f)
    {
        Fill = fill;
        Rim = rim;
        FillAmount = amount;
        flashAmount = amount;
        flash = seconds;
    }

    /// <summary>Replaces the drawing of a part: by another one from the figure's folder, by any other with its path ("equipment/lantern"), or by nothing ("").
    /// Null restores the original.</summary>
    public void Attach(string part, string? drawing)
    {
        if (Kind is not { } own || own.Rig.Find(part) is not (>= 0 and var bone)) return;
        attached ??= [];
        if (drawing == null) attached.Remove(bone); else attached[bone] = drawing.Contains('/') ? (Pose.Own, drawing) : (own.Number(drawing), "");
    }

    /// <summary>The drawings that replace parts of the figure.</summary>
    public IEnumerable<string> AttachedDrawings =>
        attached == null ? [] : attached.Values.Select(one => one.Path != "" ? one.Path : Kind!.DrawingName(one.Number));

    void FadeFlash(float seconds)
    {
        if (flash <= 0) return;
        flash -= seconds;
        FillAmount = flashAmount * Math.Clamp(flash / FlashFade, 0, 1);
    }

    public override void Draw(Painter painter, in Matrix3x2 transform)
    {
        if (Kind is not { } own || Tint.A == 0) return;
        outfit ??= own.GetOutfit(skin);
        if (ghosts != null && inWindow) DrawGhosts(painter, transform);
        var body = CanvasToObject(inWindow ? Shift : Vector2.Lerp(shiftBefore, shiftNow, Stage.Clock.Interpolation)) * transform;
        if (sinceTurn < TurnTime)
            body = CanvasToObject(Vector2.Lerp(shiftBefore, shiftNow, Stage.Clock.Interpolation))
                * Matrix3x2.CreateScale(-MathF.Cos(MathF.PI * sinceTurn / TurnTime), 1)
                * transform;
        if (Frame != null && Matrix3x2.Invert(body, out var back)) framePlace = transform * back;
        if (!CanBeSeen(painter, body)) return;

        var rig = own.Rig;
        if (FillAmount > 0)
        {
            if (painter.RimCount++ < MostRims) DrawRim(painter, body, 1, Rim);
        }
        else if (OutlineColour is { } coat)
        {
            DrawRim(painter, body, 1.9f, Colour.Mix(Pigment.Ink, Pigment.Paper, Haze));
            DrawRim(painter, body, 1.1f, coat);
        }
        var (fillAmount, fill) = FillAmount > Haze ? (FillAmount, Fill) : (Haze, Pigment.Paper);
        foreach (var group in rig.Draw)
        {
            foreach (int part in group) DrawPart(painter, part, body, ink: true, Haze, Pigment.Paper);
            foreach (int part in group) DrawPart(painter, part, body, ink: false, fillAmount, fill);
            if (rig.Bow != null && Frame == null && group[0] == rig.Bow.Torso) DrawString(painter, rig.Bow, body);
        }
    }

    /// <summary>Draws a rim: all ink, moved a little in every direction.</summary>
    void DrawRim(Painter painter, in Matrix3x2 body, float width, Colour colour)
    {
        foreach (var group in kind!.Rig.Draw)
            foreach (int part in group)                    // part by part: all have the same colour, and the page changes less often
                foreach (var way in rimDirections) DrawPart(painter, part, Matrix3x2.CreateTranslation(way * width) * body, ink: true, 1, colour);
    }

    /// <summary>Whether the figure may be on the screen. Arms and weapons can reach beyond its canvas, by no more than its width.</summary>
    bool CanBeSeen(Painter painter, in Matrix3x2 body)
    {
        var sheet = kind!.Rig.Canvas;
        Vector2 middle = Vector2.Transform(sheet / 2, body), x = new(body.M11, body.M12), y = new(body.M21, body.M22);
        var reach = (Vector2.Abs(x) + Vector2.Abs(y)) * MathF.Max(sheet.X, sheet.Y);
        return new Box(middle.X - reach.X, middle.Y - reach.Y, reach.X * 2, reach.Y * 2).Overlaps(painter.Visible);
    }

    void DrawPart(Painter painter, int part, in Matrix3x2 body, bool ink, float fillAmount = 0, Colour fill = default)
    {
        var layers = LayersOf(part, Blinks(part) ? kind!.Blink : now.Drawings[part]);
        var sprite = ink ? layers.Ink : layers.Colour;
        var place = skeleton!.Bones[part] * body;
        float done = !kind!.Rig.Unpainted[part] ? 0 : HasAllParts ? 1 : Math.Clamp(now.Get(Channels.Done), 0, 1);
        if (done <= 0)
        {
            if (sprite == null) return;
            if (Frame != null) DrawFramed(painter, sprite, skeleton.Bones[part], place, fillAmount, fill);
            else painter.Draw(sprite, place, Tint, fillAmount, fill);
            return;
        }
        // the missing piece is just being painted: the finished drawing is left of the brush, the old one right of it
        float brush = done * kind.Rig.Canvas.X;
        var twin = outfit![kind.Finished(part)];
        if (sprite != null && done < 1) DrawSide(painter, sprite, brush, float.MaxValue, place, fillAmount, fill);
        if ((ink ? twin.Ink : twin.Colour) is { } finished) DrawSide(painter, finished, float.MinValue, brush, place, fillAmount, fill);
    }

    /// <summary>Whether the eyes are shut. The two periods make the blinking look irregular. A head with another expression never blinks.</summary>
    bool Blinks(int part)
    {
        const double shut = 0.11, often = 3.7, seldom = 5.9;
        if (kind!.Blink == Pose.Own || part != kind.Rig.Head || now.Drawings[part] != Pose.Own && now.Drawings[part] != part)
            return false;
        return ((clock + 1.3) % often < shut || (clock + 2) % seldom < shut) && outfit![kind.Blink].Colour != null;
    }

    void DrawFramed(Painter painter, Sprite sprite, in Matrix3x2 bone, in Matrix3x2 transform, float fillAmount, Colour fill)
    {
        if (!Matrix3x2.Invert(bone, out var back)) return;
        var way = framePlace * back;
        Span<Vector2> shape = stackalloc Vector2[Frame!.Length];
        for (int i = 0; i < shape.Length; i++) shape[i] = Vector2.Transform(Frame[i], way);
        painter.Draw(sprite, shape, transform, Tint, fillAmount, fill);
    }

    void DrawSide(Painter painter, Sprite sprite, float from, float to, in Matrix3x2 transform, float fillAmount, Colour fill)
    {
        if (sprite.Page == null) painter.Draw(sprite, transform, Colour.Clear);      // requests the sprite: its bounds aren't known earlier
        if (sprite.Page == null) return;
        var all = sprite.Bounds;
        float left = MathF.Max(all.X, from), right = MathF.Min(all.Right, to);
        if (right <= left) return;
        var side = new Box(left, all.Y, right - left, all.Height);
        painter.Draw(sprite, side, side, transform, Tint, fillAmount, fill);
    }

    Outfit.Layers LayersOf(int part, short drawing)
    {
        if (attached != null && attached.TryGetValue(part, out var other))
            return other.Path != "" ? outfit!.Get(other.Path) : outfit![other.Number];
        return outfit![drawing == Pose.Own ? part : drawing];
    }

    /// <summary>Draws the string of a bow, from its tips to the drawing hand, and an arrow if the bow is drawn.</summary>
    void DrawString(Painter painter, Rig.Archery bow, in Matrix3x2 body)
    {
        if (LayersOf(bow.Weapon, now.Drawings[bow.Weapon]).Ink == null) return;
        var art = Stage.Service<Art>();
        Vector2 a = skeleton!.Place(bow.Weapon, bow.TipA), b = skeleton.Place(bow.Weapon, bow.TipB), grip = skeleton.Place(bow.Weapon, bow.Grip);
        float pull = now.Get(Channels.Pull);
        var middle = Vector2.Lerp((a + b) / 2, skeleton.Place(bow.Hand, bow.Nock), pull);
        var line = art.Paint("figures/bowstring", new(64, 8), PaintString);
        DrawAlong(painter, line, a, middle, body);
        DrawAlong(painter, line, b, middle, body);
        if (pull >= 0.15f)
            DrawAlong(painter, art.Paint("figures/arrow", new(125, 20), PaintArrow), middle, middle + Vector2.Normalize(grip - middle) * 125, body);
    }

    /// <summary>Stretches a sprite from one point to another, centred on the line between them.</summary>
    void DrawAlong(Painter painter, Sprite sprite, Vector2 from, Vector2 to, in Matrix3x2 body)
    {
        Vector2 way = to - from, x = way / sprite.Size.X, y = way == default ? default : Vector2.Normalize(new(-way.Y, way.X));
        var corner = from - y * sprite.Size.Y / 2;
        painter.Draw(sprite, new Matrix3x2(x.X, x.Y, y.X, y.Y, corner.X, corner.Y) * body, Tint);
    }

    static void PaintString(SKCanvas canvas)
    {
        using var line = new SKPaint { Color = SKColor.Parse("#fff8e8"), StrokeWidth = 3, IsAntialias = true };
        canvas.DrawLine(0, 4, 64, 4, line);
    }

    static void PaintArrow(SKCanvas canvas)
    {
        using var paint = new SKPaint { Color = SKColor.Parse("#1d1823"), StrokeWidth = 7, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round,
            IsAntialias = true };
        using var head = SKPath.ParseSvgPathData("M122 10 L104 3.5 L108 10 L104 16.5 Z");
        using var feather = SKPath.ParseSvgPathData("M6 10 L2 4.5 L13 4.5 L18 10 L13 15.5 L2 15.5 Z");
        canvas.DrawLine(5, 10, 106, 10, paint);
        paint.Style = SKPaintStyle.StrokeAndFill;
        paint.StrokeWidth = 3.5f;
        canvas.DrawPath(head, paint);
        canvas.DrawPath(feather, paint);
        paint.Color = SKColor.Parse("#e3a02c");
        paint.StrokeWidth = 3;
        canvas.DrawLine(5, 10, 106, 10, paint);
        paint.Style = SKPaintStyle.Fill;
        canvas.DrawPath(head, paint);
        paint.Color = SKColor.Parse("#fff8e8");
        canvas.DrawPath(feather, paint);
    }

    const float TurnTime = 0.085f;

    float sinceTurn = TurnTime;
    bool? isLeft;                                          // null before the figure was visible, so that it doesn't begin with a turn

    void UpdateTurn()
    {
        bool left = Object.World.M11 < 0;
        if (left != isLeft) { sinceTurn = AnimatesTurns && isLeft != null && !inWindow ? 0 : TurnTime; isLeft = left; }
        if (sinceTurn < TurnTime) sinceTurn += Time.Delta;
    }

    // ---- interpolation and afterimages

    /// <summary>Stores the root motion at the end of each update, for interpolation.</summary>
    void StoreRootMotion()
    {
        var at = Object.WorldPosition;
        bool hasJumped = Vector2.DistanceSquared(at, lastPosition) > 4;         // then the object isn't interpolated either
        shiftBefore = hasJumped ? Shift : shiftNow;
        shiftNow = Shift;
        lastPosition = at;
    }

    void UpdateAfterimages(float seconds)
    {
        if (ghosts != null) foreach (var ghost in ghosts) ghost.Age += seconds;
        if (!HasAfterimages || (sinceGhost += seconds) < GhostEvery) return;
        sinceGhost = 0;
        if (ghosts == null)
        {
            ghosts = [.. Enumerable.Range(0, GhostCount + 2).Select(_ => new Ghost(skeleton!.Bones.Length))];
            if (!inWindow && !Get<AfterimageRenderer>()) Object.Add<AfterimageRenderer>(w => w.figure = this);
        }
        latestGhost = (latestGhost + 1) % ghosts.Length;
        var oldest = ghosts[latestGhost];
        skeleton!.Bones.CopyTo(oldest.Bones, 0);
        now.Drawings.CopyTo(oldest.Drawings, 0);
        oldest.Place = CanvasToWorld;
        oldest.Age = 0;
    }

    /// <summary>Draws the afterimages in the world, behind all figures, so that they hide none.</summary>
    sealed class AfterimageRenderer : VisibleComponent
    {
        public Figure figure = null!;

        public AfterimageRenderer() => Order = DrawLayers.Shadows + 2;

        public override void Draw(Painter painter, in Matrix3x2 transform)
        {
            if (figure.ghosts != null && figure.Kind != null && figure.outfit != null) figure.DrawGhosts(painter, transform);
        }
    }

    /// <summary>Draws the afterimages in two tones of their colour, the oldest at the bottom.</summary>
    void DrawGhosts(Painter painter, in Matrix3x2 transform)
    {
        var here = inWindow ? Object.World : PixelsToWorld * Place(Stage.Clock.Interpolation);
        if (!Matrix3x2.Invert(here, out var back)) return;
        var view = back * transform;                           // from the world or window to the screen
        var colour = AfterimageColour ?? kind!.Pigment;
        for (int i = 1; i <= ghosts!.Length; i++)
        {
            var ghost = ghosts[(latestGhost + i) % ghosts.Length];
            if (ghost.Age > GhostLife) continue;
            var body = ghost.Place * view;
            if (!CanBeSeen(painter, body)) continue;
            float age = ghost.Age / GhostLife;             // fades out late: while it is transparent, overlapping limbs show
            var tint = Tint.Fade(MathF.Min(1, 2.5f * (1 - age)));
            Colour line = Colour.Mix(colour, "#fff8e8", 0.05f + 0.5f * age), wash = Colour.Mix(colour, "#fff8e8", 0.55f + 0.4f * age);
            DrawGhost(painter, ghost, body, tint, line, ink: true);
            DrawGhost(painter, ghost, body, tint, wash, ink: false);
        }
    }

    /// <summary>Draws an afterimage in a single tone, which needs few draw calls.</summary>
    void DrawGhost(Painter painter, Ghost ghost, in Matrix3x2 body, Colour tint, Colour tone, bool ink)
    {
        foreach (var group in kind!.Rig.Draw)
            foreach (int part in group)
            {
                var layers = LayersOf(part, ghost.Drawings[part]);
                if ((ink ? layers.Ink : layers.Colour) is { } sprite) painter.Draw(sprite, ghost.Bones[part] * body, tint, 1, tone);
            }
    }
}
