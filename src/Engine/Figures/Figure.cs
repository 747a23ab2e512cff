using System.Numerics;
using System.Runtime.InteropServices;

namespace Krelo.Engine;

/// <summary>An animated figure of the game: <c>Name = "hero0"</c> or <c>"five-leg-goat"</c>, then <c>Set(0, "idle")</c>. It stands at the position of its
/// object and looks right, or left if the object is flipped.</summary>
public sealed partial class Figure : VisibleComponent
{
    const float MaxMovement = 100;                                // px in one update: a longer distance isn't movement, the figure was put there

    string name = "", skin = "";
    FigureKind? kind;
    Skeleton? skeleton;
    Vector2 place, smoothVelocity;                                   // the object's last position; velocity in figure units per second, ahead and down
    float freezeTime;
    bool inWindow, hasPosition;

    /// <summary>The kind of figure. It can change at any time.</summary>
    public string Name
    {
        get => name;
        set { if (name != value)
        {
            name = value;
            kind = null;
            skeleton = null;
        } }
    }

    /// <summary>The folder of its costume, beside its own: "hero0_skin". Empty for its own drawings.</summary>
    public string Skin
    {
        get => skin;
        set { if (skin != value) { skin = value; outfit = null; } }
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
    public void Freeze(float seconds) => freezeTime = MathF.Max(freezeTime, seconds);
    internal bool IsFrozen => freezeTime > 0;

    void Build()
    {
        kind = name == "" ? null : Object.Stage.Service<Figures>().Find(name);
        if (kind == null) return;
        inWindow = Object.GetInAncestors<ScreenRoot>() != null;
        var rig = kind.Rig;
        skeleton = new(rig);
        now = new(rig.Channels.Count, rig.Bones.Length);
        before = new(rig.Channels.Count, rig.Bones.Length);
        restPose = new(rig.Channels.Count, rig.Bones.Length);
        outfit = null;
        attached = null;
        ghosts = null;
        skipsBlend = true;
        EndAllTracks();
        var first = kind.Role("a_idle");                   // shown until a clip is set
        if (kind.Has(first)) kind.Find(first)!.Sample(0, loop: false, restPose);
        now.Copy(restPose);
        skeleton.Solve(now, 0, default, default);
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        inWindow = Object.GetInAncestors<ScreenRoot>() != null;
        hasPosition = false;
        smoothVelocity = default;
        isLeft = null;
        _ = Kind;
    }

    /// <summary>Discards the recent past, so that a pooled figure doesn't show it when it is reused.</summary>
    protected internal override void OnDisable()
    {
        base.OnDisable();
        skipsBlend = true;
        weaponHistory.Clear();
        weaponTrail.Clear();
        if (ghosts != null) foreach (var ghost in ghosts) ghost.Age = float.MaxValue;
    }

    protected internal override void OnUpdate()
    {
        float seconds = RealTime || inWindow ? Time.RealDelta : Time.Delta;
        FadeFlash(seconds);
        if (seconds > 0) MeasureVelocity(seconds);
        freezeTime = MathF.Max(0, freezeTime - seconds);
        if (!IsPaused && freezeTime == 0) Advance(seconds);
    }

    /// <summary>Measures the object's velocity, for the cloth and for feet that must not slide.</summary>
    void MeasureVelocity(float seconds)
    {
        var at = Object.WorldPosition;
        var way = at - place;
        place = at;
        if (!hasPosition || way.LengthSquared() > MaxMovement * MaxMovement / (inWindow ? 1 : Camera.PixelsPerUnit * Camera.PixelsPerUnit))
        {
            hasPosition = true;
            return;
        }
        if (way == default && smoothVelocity == default) return;
        var now = Matrix3x2.Invert(CanvasToWorld, out var back) ? Vector2.TransformNormal(way, back) / seconds : default;
        smoothVelocity = Vector2.DistanceSquared(smoothVelocity, now) < 1 ? now : Vector2.Lerp(smoothVelocity, now, 0.3f);      // smoothed, because bodies move in physics steps
    }

    // ---- positions

    /// <summary>Transforms the figure's canvas into px of a 720 px high screen, relative to the object.</summary>
    Matrix3x2 CanvasToObject(Vector2 shift)
    {
        float scale = (kind?.Scale ?? 1) * Size;
        var corner = (shift - (kind?.Rig.Ground ?? default)) * scale;
        return new(scale, 0, 0, scale, corner.X, corner.Y);
    }

    Matrix3x2 CanvasToWorld => inWindow ? CanvasToObject(Shift) * Object.World : CanvasToObject(Shift) * PixelsToWorld * Object.World;

    /// <summary>The position of a named point, in the world or window. All figures have "ground", "centre", "top" and "tip", where projectiles start; others
    /// are the joints of their bones, or defined in their files.</summary>
    public Vector2 PositionOf(string pointName)
    {
        if (Kind is not { } own) return Object.WorldPosition;
        var rig = own.Rig;
        if (!rig.Marks.TryGetValue(pointName, out var spot))
            spot = rig.Find(pointName) is >= 0 and var bone ? new(bone, rig.Bones[bone].Joint, default) : rig.Marks["centre"];
        return Vector2.Transform(skeleton!.Place(spot.Bone, spot.At), CanvasToWorld);
    }

    /// <summary>The bounds of a part relative to the object, such as those of the face. If the figure has no such part, its file may name another one as a role
    /// ("head": "upper").</summary>
    public Box BoundsOf(string part)
    {
        if (Kind is not { } own || Math.Max(own.Rig.Find(part), own.Rig.Find(own.Role(part))) is not (>= 0 and var bone))
            return default;
        outfit ??= own.GetOutfit(skin);
        if (LayersOf(bone, Pose.Own).Colour is not { } sprite) return default;
        var drawn = Stage.Service<Art>().PaintedBounds(sprite);
        var place = skeleton!.Bones[bone] * CanvasToObject(default);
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
            var outward = CanvasToWorld;
            foreach (var entry in playing)
                for (int i = 0; i < entry.Clip.hitWindows.Length; i++)
                {
                    var blow = entry.Clip.hitWindows[i];
                    // also once if it began and ended between two updates
                    bool now = blow.From <= entry.Time && (entry.Time <= blow.To || entry.PreviousTime < blow.From);
                    if (!now || entry.FirstHit < 0 || !own.Rig.Boxes.TryGetValue(blow.Box, out var box))
                        continue;
                    Vector2 Corner(float x, float y) => Vector2.Transform(skeleton!.Place(box.Bone, box.At + box.Size * new Vector2(x, y)), outward);
                    hits.Add(new(entry, blow, entry.FirstHit + i, Corner(0, 0), Corner(1, 0), Corner(1, 1), Corner(0, 1)));
                }
            return hits;
        }
    }

    readonly List<HitBox> hits = [];

    /// <summary>The path of the weapon in the last 0.2 seconds, oldest point first; empty while its trail isn't visible.</summary>
    public ReadOnlySpan<WeaponTrailPoint> WeaponTrail => CollectionsMarshal.AsSpan(weaponTrail);

    readonly List<WeaponTrailPoint> weaponTrail = new(128);
    readonly List<(Vector2 Grip, float Angle, float Length, double Time)> weaponHistory = new(24);       // the weapon at each update
    double clock;

    void RecordWeapon(float seconds)
    {
        const float memory = 0.2f;
        clock += seconds;
        int old = 0;
        while (old < weaponHistory.Count && weaponHistory[old].Time < clock - memory) old++;
        if (old > 0) weaponHistory.RemoveRange(0, old);
        if (IsCutting)
        {
            Vector2 grip = PositionOf("grip"), blade = PositionOf("tip") - grip;
            if (now.Get(Channels.Turn) % 360 is not 0 and var turn && !ProjectSpin(turn, ref grip, ref blade))
                return;
            float angle = Angles.Of(blade);
            if (weaponHistory.Count > 0) angle = weaponHistory[^1].Angle + Angles.Normalize(angle - weaponHistory[^1].Angle);
            weaponHistory.Add((grip, angle, blade.Length(), clock));
        }
        if (weaponHistory.Count > 0 || weaponTrail.Count > 0) SmoothWeaponTrail();
    }

    /// <summary>For a figure that turns on the spot: its weapon draws a flat circle around it. Returns false for the half behind the figure.</summary>
    bool ProjectSpin(float turn, ref Vector2 grip, ref Vector2 blade)
    {
        const float tilt = 0.3f, least = 0.25f;
        var (sin, cos) = MathF.SinCos(turn * Angles.ToRadians);
        var axis = new Vector2(PositionOf("ground").X, grip.Y);
        if (MathF.Abs(cos) > least) weaponReach = (grip + blade - axis).X / cos;       // seen edge-on, its length can't be determined
        grip = axis;
        blade = new(weaponReach * cos, -MathF.Abs(weaponReach) * tilt * sin);
        return sin >= 0;
    }

    float weaponReach;

    /// <summary>An attack takes only a few updates: this adds points between them, so that the path is round.</summary>
    void SmoothWeaponTrail()
    {
        const int between = 8;
        weaponTrail.Clear();
        for (int i = 0; i < weaponHistory.Count; i++)
        {
            var a = weaponHistory[Math.Max(0, i - 1)];
            var b = weaponHistory[i];
            var c = weaponHistory[Math.Min(i + 1, weaponHistory.Count - 1)];
            var d = weaponHistory[Math.Min(i + 2, weaponHistory.Count - 1)];
            bool last = i == weaponHistory.Count - 1 || c.Time - b.Time > 2 * Clock.Tick;         // the next attack has a path of its own
            for (int k = 0; k < (last ? 1 : between); k++)
            {
                float u = k / (float)between;
                var grip = CatmullRom.At(a.Grip, b.Grip, c.Grip, d.Grip, u);
                var (sin, cos) = MathF.SinCos(CatmullRom.At(a.Angle, b.Angle, c.Angle, d.Angle, u) * Angles.ToRadians);
                float length = CatmullRom.At(a.Length, b.Length, c.Length, d.Length, u);
                weaponTrail.Add(new(grip, grip + new Vector2(cos, sin) * length, b.Time + (c.Time - b.Time) * u));
            }
        }
    }

    bool IsCutting
    {
        get
        {
            foreach (var entry in playing)
                foreach (var (from, to) in entry.Clip.weaponTrails)
                    if (from <= entry.Time && entry.Time <= to) return true;
            return false;
        }
    }

    // ---- attached figures

    /// <summary>Attaches the figure to another one, such as a rider to a horse, so that it moves, turns and disappears with it. Null detaches it and leaves it
    /// where it is.</summary>
    public void AttachTo(Figure? other)
    {
        var at = Object.WorldPosition;
        var left = Object.World.M11 < 0;
        Object.Parent = other?.Object ?? host?.Object.Parent;
        host = other;
        if (other != null) AnimatesTurns = other.AnimatesTurns = false;    // two figures can't turn round like one sheet of paper
        if (other == null)
        {
            Object.WorldPosition = at;
            Object.IsFlipped = left;
            Object.Depth = 0;
        }
        // riders are drawn in front, rear halves behind
        else if (Kind?.Rig.Link is { } link) { Order = other.Order; Object.Depth = link.Bone == "" ? 0.01f : -0.01f; }
        FollowHost();
    }

    Figure? host;

    protected internal override void OnLateUpdate()
    {
        FollowHost();
        StoreRootMotion();
        UpdateTurn();
    }

    void FollowHost()
    {
        if (host is not { IsDestroyed: false, Kind: { } hostKind } || Kind?.Rig.Link is not { } link)
            return;
        var spot = Vector2.Transform(host.skeleton!.Place(hostKind.Rig.Find(link.Bone), link.At.At), host.CanvasToObject(host.Shift));
        Object.Position = inWindow ? spot : Vector2.Transform(spot, PixelsToWorld);
        Object.IsFlipped = link.Flip;
    }
}
