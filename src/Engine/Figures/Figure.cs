using System.Numerics;
using System.Runtime.InteropServices;

namespace Krelo.Engine;

/// <summary>An animated figure of the game: <c>Name = "hero0"</c> or <c>"five-leg-goat"</c>, then <c>Set(0, "idle")</c>. It stands at the position of its
/// object and looks right, or left if the object is flipped.</summary>
public sealed partial class Figure : VisibleComponent
{
    const float Leap = 100;                                // px in one update: a longer distance isn't movement, the figure was put there

    string name = "", skin = "";
    FigureKind? kind;
    Skeleton? skeleton;
    Vector2 place, flow;                                   // the object's last position; velocity in figure units per second, ahead and down
    float pause;
    bool inWindow, placed;

    /// <summary>The kind of figure. It can change at any time.</summary>
    public string Name
    {
        get => name;
        set { if (name != value) (name, kind, skeleton) = (value, null, null); }
    }

    /// <summary>The folder of its costume, beside its own: "hero0_skin". Empty for its own drawings.</summary>
    public string Skin
    {
        get => skin;
        set { if (skin != value) (skin, outfit) = (value, null); }
    }

    /// <summary>What all figures of its kind share; null if there is no figure of this name.</summary>
    public FigureKind? Kind
    {
        get
        {
            if (skeleton == null) Build();
            return kind;
        }
    }

    /// <summary>1 is the normal size in a match.</summary>
    public float Size { get; set; } = 1;

    /// <summary>Playback speed: 2 plays clips twice as fast. While the object moves, a walk or run follows its speed instead.</summary>
    public float Rate { get; set; } = 1;

    /// <summary>Whether the animation stands still while the figure stays visible. (A disabled component isn't drawn.)</summary>
    public bool IsPaused { get; set; }

    /// <summary>Whether the figure moves at normal speed while the game is paused or slowed down. In a window it always does.</summary>
    public bool RealTime { get; set; }

    /// <summary>How the root motion of leaps and charges is applied.</summary>
    public RootMotion RootMotion { get; set; }

    internal ReadOnlySpan<Matrix3x2> Bones => Kind == null ? [] : skeleton!.Bones;

    public string Role(string path) => Kind?.Role(path) ?? "";

    /// <summary>Hit-stop: stops the animation for a moment, as on both sides when an attack hits.</summary>
    public void Freeze(float seconds) => pause = MathF.Max(pause, seconds);
    internal bool IsFrozen => pause > 0;

    void Build()
    {
        kind = name == "" ? null : Object.Stage.Service<Figures>().Find(name);
        if (kind == null) return;
        inWindow = Object.GetInAncestors<ScreenRoot>() != null;
        var rig = kind.Rig;
        skeleton = new(rig);
        (now, before, held) = (new(rig.Channels.Count, rig.Bones.Length), new(rig.Channels.Count, rig.Bones.Length), new(rig.Channels.Count, rig.Bones.Length));
        (outfit, attached, ghosts, fresh) = (null, null, null, true);
        DropAll();
        var first = kind.Role("a_idle");                   // shown until a clip is set
        if (kind.Has(first)) kind.Find(first)!.Sample(0, false, held);
        now.Copy(held);
        skeleton.Solve(now, 0, default, default);
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        (inWindow, placed, flow, isLeft) = (Object.GetInAncestors<ScreenRoot>() != null, false, default, null);
        _ = Kind;
    }

    /// <summary>Discards the recent past, so that a pooled figure doesn't show it when it is reused.</summary>
    protected internal override void OnDisable()
    {
        base.OnDisable();
        fresh = true;
        cuts.Clear();
        smear.Clear();
        if (ghosts != null) foreach (var ghost in ghosts) ghost.Age = float.MaxValue;
    }

    protected internal override void OnUpdate()
    {
        float seconds = RealTime || inWindow ? Time.RealDelta : Time.Delta;
        FadeFlash(seconds);
        if (seconds > 0) Travel(seconds);
        pause = MathF.Max(0, pause - seconds);
        if (!IsPaused && pause == 0) Advance(seconds);
    }

    /// <summary>Measures the object's velocity, for the cloth and for feet that must not slide.</summary>
    void Travel(float seconds)
    {
        var at = Object.WorldPosition;
        var way = at - place;
        place = at;
        if (!placed || way.LengthSquared() > Leap * Leap / (inWindow ? 1 : Camera.PixelsPerUnit * Camera.PixelsPerUnit))
        {
            placed = true;
            return;
        }
        if (way == default && flow == default) return;
        var now = Matrix3x2.Invert(Outward, out var back) ? Vector2.TransformNormal(way, back) / seconds : default;
        flow = Vector2.DistanceSquared(flow, now) < 1 ? now : Vector2.Lerp(flow, now, 0.3f);      // smoothed, because bodies move in physics steps
    }

    // ---- positions

    /// <summary>Transforms the figure's canvas into px of a 720 px high screen, relative to the object.</summary>
    Matrix3x2 Inward(Vector2 shift)
    {
        float scale = (kind?.Scale ?? 1) * Size;
        var corner = (shift - (kind?.Rig.Ground ?? default)) * scale;
        return new(scale, 0, 0, scale, corner.X, corner.Y);
    }

    Matrix3x2 Outward => inWindow ? Inward(Shift) * Object.World : Inward(Shift) * WorldArt * Object.World;

    /// <summary>The position of a named point, in the world or window. All figures have "ground", "centre", "top" and "tip", where projectiles start; others
    /// are the joints of their bones, or defined in their files.</summary>
    public Vector2 Mark(string mark)
    {
        if (Kind is not { } own) return Object.WorldPosition;
        var rig = own.Rig;
        if (!rig.Marks.TryGetValue(mark, out var spot))
            spot = rig.Find(mark) is >= 0 and var bone ? new(bone, rig.Bones[bone].Joint, default) : rig.Marks["centre"];
        return Vector2.Transform(skeleton!.Place(spot.Bone, spot.At), Outward);
    }

    /// <summary>The bounds of a part relative to the object, such as those of the face. If the figure has no such part, its file may name another one as a role
    /// ("head": "upper").</summary>
    public Box RoomOf(string part)
    {
        if (Kind is not { } own || Math.Max(own.Rig.Find(part), own.Rig.Find(own.Role(part))) is not (>= 0 and var bone)) return default;
        outfit ??= own.Dress(skin);
        if (LayersOf(bone, Pose.Own).Colour is not { } sprite) return default;
        var drawn = Stage.Service<Art>().PaintedBounds(sprite);
        var place = skeleton!.Bones[bone] * Inward(default);
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var corner in (ReadOnlySpan<Vector2>)[new(drawn.X, drawn.Y), new(drawn.Right, drawn.Y), new(drawn.X, drawn.Bottom),
            new(drawn.Right, drawn.Bottom)])
        {
            var at = Vector2.Transform(corner, place);
            (low, high) = (Vector2.Min(low, at), Vector2.Max(high, at));
        }
        return Box.FromEdges(low.X, low.Y, high.X, high.Y);
    }

    /// <summary>The hitboxes that are active now. Read them by index, which allocates no memory.</summary>
    public IReadOnlyList<HitBox> Hits
    {
        get
        {
            hits.Clear();
            if (Kind is not { } own) return hits;
            var outward = Outward;
            foreach (var entry in playing)
                for (int i = 0; i < entry.Clip.blows.Length; i++)
                {
                    var blow = entry.Clip.blows[i];
                    // also once if it began and ended between two updates
                    bool now = blow.From <= entry.Time && (entry.Time <= blow.To || entry.Before < blow.From);
                    if (!now || entry.FirstBlow < 0 || !own.Rig.Boxes.TryGetValue(blow.Box, out var box)) continue;
                    Vector2 Corner(float x, float y) => Vector2.Transform(skeleton!.Place(box.Bone, box.At + box.Size * new Vector2(x, y)), outward);
                    hits.Add(new(entry, blow, entry.FirstBlow + i, Corner(0, 0), Corner(1, 0), Corner(1, 1), Corner(0, 1)));
                }
            return hits;
        }
    }

    readonly List<HitBox> hits = [];

    /// <summary>The path of the weapon in the last 0.2 seconds, oldest point first; empty while its trail isn't visible.</summary>
    public ReadOnlySpan<WeaponTrailPoint> WeaponTrail => CollectionsMarshal.AsSpan(smear);

    readonly List<WeaponTrailPoint> smear = new(128);
    readonly List<(Vector2 Grip, float Angle, float Length, double Time)> cuts = new(24);       // the weapon at each update
    double clock;

    void FollowWeapon(float seconds)
    {
        const float memory = 0.2f;
        clock += seconds;
        int old = 0;
        while (old < cuts.Count && cuts[old].Time < clock - memory) old++;
        if (old > 0) cuts.RemoveRange(0, old);
        if (IsCutting)
        {
            Vector2 grip = Mark("grip"), blade = Mark("tip") - grip;
            if (now.Get(Channels.Turn) % 360 is not 0 and var turn && !Whirl(turn, ref grip, ref blade)) return;
            float angle = Angles.Of(blade);
            if (cuts.Count > 0) angle = cuts[^1].Angle + Angles.Normalize(angle - cuts[^1].Angle);
            cuts.Add((grip, angle, blade.Length(), clock));
        }
        if (cuts.Count > 0 || smear.Count > 0) DrawRound();
    }

    /// <summary>For a figure that turns on the spot: its weapon draws a flat circle around it. Returns false for the half behind the figure.</summary>
    bool Whirl(float turn, ref Vector2 grip, ref Vector2 blade)
    {
        const float tilt = 0.3f, least = 0.25f;
        var (sin, cos) = MathF.SinCos(turn * Angles.ToRadians);
        var axis = new Vector2(Mark("ground").X, grip.Y);
        if (MathF.Abs(cos) > least) whirl = (grip + blade - axis).X / cos;       // seen edge-on, its length can't be determined
        (grip, blade) = (axis, new(whirl * cos, -MathF.Abs(whirl) * tilt * sin));
        return sin >= 0;
    }

    float whirl;

    /// <summary>An attack takes only a few updates: this adds points between them (Catmull-Rom), so that the path is round.</summary>
    void DrawRound()
    {
        const int between = 8;
        smear.Clear();
        for (int i = 0; i < cuts.Count; i++)
        {
            var (a, b, c, d) = (cuts[Math.Max(0, i - 1)], cuts[i], cuts[Math.Min(i + 1, cuts.Count - 1)], cuts[Math.Min(i + 2, cuts.Count - 1)]);
            bool last = i == cuts.Count - 1 || c.Time - b.Time > 2 * Clock.Tick;         // the next attack has a path of its own
            for (int k = 0; k < (last ? 1 : between); k++)
            {
                float u = k / (float)between, u2 = u * u, u3 = u2 * u;
                float wa = (-u3 + 2 * u2 - u) / 2, wb = (3 * u3 - 5 * u2 + 2) / 2, wc = (-3 * u3 + 4 * u2 + u) / 2, wd = (u3 - u2) / 2;
                var (sin, cos) = MathF.SinCos((wa * a.Angle + wb * b.Angle + wc * c.Angle + wd * d.Angle) * Angles.ToRadians);
                var grip = wa * a.Grip + wb * b.Grip + wc * c.Grip + wd * d.Grip;
                smear.Add(new(grip, grip + new Vector2(cos, sin) * (wa * a.Length + wb * b.Length + wc * c.Length + wd * d.Length),
                    b.Time + (c.Time - b.Time) * u));
            }
        }
    }

    bool IsCutting
    {
        get
        {
            foreach (var entry in playing)
                foreach (var (from, to) in entry.Clip.smears)
                    if (from <= entry.Time && entry.Time <= to) return true;
            return false;
        }
    }

    // ---- attached figures

    /// <summary>Attaches the figure to another one, such as a rider to a horse, so that it moves, turns and disappears with it. Null detaches it and leaves it
    /// where it is.</summary>
    public void AttachTo(Figure? other)
    {
        var (at, left) = (Object.WorldPosition, Object.World.M11 < 0);
        Object.Parent = other?.Object ?? host?.Object.Parent;
        host = other;
        if (other != null) AnimatesTurns = other.AnimatesTurns = false;    // two figures can't turn round like one sheet of paper
        if (other == null) (Object.WorldPosition, Object.IsFlipped, Object.Depth) = (at, left, 0);
        // riders are drawn in front, rear halves behind
        else if (Kind?.Rig.Link is { } link) (Order, Object.Depth) = (other.Order, link.Bone == "" ? 0.01f : -0.01f);
        Sit();
    }

    Figure? host;

    protected internal override void OnLateUpdate()
    {
        Sit();
        StoreRootMotion();
        UpdateTurn();
    }

    void Sit()
    {
        if (host is not { IsDestroyed: false, Kind: { } seat } || Kind?.Rig.Link is not { } link) return;
        var spot = Vector2.Transform(host.skeleton!.Place(seat.Rig.Find(link.Bone), link.At.At), host.Inward(host.Shift));
        Object.Position = inWindow ? spot : Vector2.Transform(spot, WorldArt);
        Object.IsFlipped = link.Flip;
    }
}
