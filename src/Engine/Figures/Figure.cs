using System.Numerics;
using System.Runtime.InteropServices;

namespace Krelo.Engine;

/// <summary>Plays any figure of the game on bones: <c>Name = "hero0"</c> or <c>"five-leg-goat"</c>, then <c>Set(0, "idle")</c>.
/// It stands on its object's place and looks right; a flipped object looks left.</summary>
public sealed partial class Figure : Drawn
{
    const float Leap = 100;                                // px in one update: nobody runs that fast, he was put there

    string name = "", skin = "";
    FigureKind? kind;
    Skeleton? skeleton;
    Vector2 place, flow;                                   // where the object was; how fast it moves, in units a second, ahead and down
    float pause;
    bool inWindow, placed;

    /// <summary>The kind of figure. It can change at any time.</summary>
    public string Name
    {
        get => name;
        set { if (name != value) (name, kind, skeleton) = (value, null, null); }
    }

    /// <summary>A folder of drawings beside its own, "hero0_skin"; empty for its own.</summary>
    public string Skin
    {
        get => skin;
        set { if (skin != value) (skin, outfit) = (value, null); }
    }

    /// <summary>What it shares with all others of its kind; nothing if there is no such figure.</summary>
    public FigureKind? Kind
    {
        get
        {
            if (skeleton == null) Build();
            return kind;
        }
    }

    /// <summary>1 is its true size in a match.</summary>
    public float Size { get; set; } = 1;

    /// <summary>Speed of its clips: 2 plays them twice as fast. A walk or run follows the speed of the object instead, while that moves.</summary>
    public float Rate { get; set; } = 1;

    /// <summary>Stands still and stays visible. (A component that is switched off isn't drawn.)</summary>
    public bool Still { get; set; }

    /// <summary>Plays on while the game is paused or slowed down; in a window it always does.</summary>
    public bool RealTime { get; set; }

    /// <summary>What becomes of leaps and charges in a clip.</summary>
    public ClipWay Way { get; set; }

    internal ReadOnlySpan<Matrix3x2> Bones => Kind == null ? [] : skeleton!.Bones;

    public string Role(string path) => Kind?.Role(path) ?? "";

    /// <summary>Stands still for a moment, as both sides do when a blow lands.</summary>
    public void Freeze(float seconds) => pause = MathF.Max(pause, seconds);
    internal bool IsHeld => pause > 0;

    void Build()
    {
        kind = name == "" ? null : Object.Stage.Service<Figures>().Find(name);
        if (kind == null) return;
        inWindow = Object.GetAbove<ScreenRoot>() != null;
        var rig = kind.Rig;
        skeleton = new(rig);
        (now, before, held) = (new(rig.Channels.Count, rig.Bones.Length), new(rig.Channels.Count, rig.Bones.Length), new(rig.Channels.Count, rig.Bones.Length));
        (outfit, attached, ghosts, fresh) = (null, null, null, true);
        DropAll();
        var first = kind.Role("a_idle");                   // until somebody sets a clip
        if (kind.Has(first)) kind.Find(first)!.Sample(0, false, held);
        now.Copy(held);
        skeleton.Solve(now, 0, default, default);
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        (inWindow, placed, flow, isLeft) = (Object.GetAbove<ScreenRoot>() != null, false, default, null);
        _ = Kind;
    }

    /// <summary>When it comes back from a pool nobody must see what it did before.</summary>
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
        CoolDown(seconds);
        if (seconds > 0) Travel(seconds);
        pause = MathF.Max(0, pause - seconds);
        if (!Still && pause == 0) Advance(seconds);
    }

    /// <summary>Feels how its object moves, for cloth and for feet that hold the ground.</summary>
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
        flow = Vector2.DistanceSquared(flow, now) < 1 ? now : Vector2.Lerp(flow, now, 0.3f);      // bodies move in steps of their own
    }

    // ---- places

    /// <summary>From the figure's canvas to its drawing about the object: px of a 720 px screen.</summary>
    Matrix3x2 Inward(Vector2 shift)
    {
        float scale = (kind?.Scale ?? 1) * Size;
        var corner = (shift - (kind?.Rig.Ground ?? default)) * scale;
        return new(scale, 0, 0, scale, corner.X, corner.Y);
    }

    Matrix3x2 Outward => inWindow ? Inward(Shift) * Object.World : Inward(Shift) * WorldArt * Object.World;

    /// <summary>A named point in the space of the world or window it stands in. Everybody has "ground", "centre", "top" and "tip", where shots leave;
    /// others are the joints of his bones, or named in his file.</summary>
    public Vector2 Mark(string mark)
    {
        if (Kind is not { } own) return Object.WorldPosition;
        var rig = own.Rig;
        if (!rig.Marks.TryGetValue(mark, out var spot))
            spot = rig.Find(mark) is >= 0 and var bone ? new(bone, rig.Bones[bone].Joint, default) : rig.Marks["centre"];
        return Vector2.Transform(skeleton!.Place(spot.Bone, spot.At), Outward);
    }

    /// <summary>The room that a part takes about its object: where his face is. Who has no such part may name another as its role ("head": "upper").</summary>
    public Box RoomOf(string part)
    {
        if (Kind is not { } own || Math.Max(own.Rig.Find(part), own.Rig.Find(own.Role(part))) is not (>= 0 and var bone)) return default;
        outfit ??= own.Dress(skin);
        if (LayersOf(bone, Pose.Own).Colour is not { } sprite) return default;
        var drawn = Stage.Service<Art>().Drawn(sprite);
        var place = skeleton!.Bones[bone] * Inward(default);
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var corner in (ReadOnlySpan<Vector2>)[new(drawn.X, drawn.Y), new(drawn.Right, drawn.Y), new(drawn.X, drawn.Bottom),
            new(drawn.Right, drawn.Bottom)])
        {
            var at = Vector2.Transform(corner, place);
            (low, high) = (Vector2.Min(low, at), Vector2.Max(high, at));
        }
        return Box.Between(low.X, low.Y, high.X, high.Y);
    }

    /// <summary>The boxes that hurt right now. Read them by index: that costs no memory.</summary>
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
                    bool now = blow.From <= entry.Time && (entry.Time <= blow.To || entry.Before < blow.From);     // one that was jumped over counts once
                    if (!now || entry.FirstBlow < 0 || !own.Rig.Boxes.TryGetValue(blow.Box, out var box)) continue;
                    Vector2 Corner(float x, float y) => Vector2.Transform(skeleton!.Place(box.Bone, box.At + box.Size * new Vector2(x, y)), outward);
                    hits.Add(new(entry, blow, entry.FirstBlow + i, Corner(0, 0), Corner(1, 0), Corner(1, 1), Corner(0, 1)));
                }
            return hits;
        }
    }

    readonly List<HitBox> hits = [];

    /// <summary>The path of the weapon in the last tenths of a second, oldest first; empty unless it cuts the air.</summary>
    public ReadOnlySpan<SmearPoint> Smear => CollectionsMarshal.AsSpan(smear);

    readonly List<SmearPoint> smear = new(128);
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
            if (cuts.Count > 0) angle = cuts[^1].Angle + Angles.Short(angle - cuts[^1].Angle);
            cuts.Add((grip, angle, blade.Length(), clock));
        }
        if (cuts.Count > 0 || smear.Count > 0) DrawRound();
    }

    /// <summary>Who turns on the spot draws a flat round about himself, of which the half before him is seen.</summary>
    bool Whirl(float turn, ref Vector2 grip, ref Vector2 blade)
    {
        const float tilt = 0.3f, least = 0.25f;
        var (sin, cos) = MathF.SinCos(turn * Angles.ToRadians);
        var axis = new Vector2(Mark("ground").X, grip.Y);
        if (MathF.Abs(cos) > least) whirl = (grip + blade - axis).X / cos;       // edge-on, its length can't be told
        (grip, blade) = (axis, new(whirl * cos, -MathF.Abs(whirl) * tilt * sin));
        return sin >= 0;
    }

    float whirl;

    /// <summary>A blow takes few updates: points between them make its arc round.</summary>
    void DrawRound()
    {
        const int between = 8;
        smear.Clear();
        for (int i = 0; i < cuts.Count; i++)
        {
            var (a, b, c, d) = (cuts[Math.Max(0, i - 1)], cuts[i], cuts[Math.Min(i + 1, cuts.Count - 1)], cuts[Math.Min(i + 2, cuts.Count - 1)]);
            bool last = i == cuts.Count - 1 || c.Time - b.Time > 2 * Clock.Tick;         // the next blow has a path of its own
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

    // ---- bodies that belong together

    /// <summary>Puts it on the body that it belongs to: a rider on his horse, a hand beside its owner. From then on it moves, turns and goes with it.
    /// Null lets it go where it is.</summary>
    public void JoinTo(Figure? other)
    {
        var (at, left) = (Object.WorldPosition, Object.World.M11 < 0);
        Object.Parent = other?.Object ?? host?.Object.Parent;
        host = other;
        if (other != null) Turns = other.Turns = false;    // two sheets can't turn as one
        if (other == null) (Object.WorldPosition, Object.IsFlipped, Object.Depth) = (at, left, 0);
        // riders in front, back halves behind
        else if (Kind?.Rig.Link is { } link) (Order, Object.Depth) = (other.Order, link.Bone == "" ? 0.01f : -0.01f);
        Sit();
    }

    Figure? host;

    protected internal override void OnLateUpdate()
    {
        Sit();
        KeepShift();
        KeepSide();
    }

    void Sit()
    {
        if (host is not { IsGone: false, Kind: { } seat } || Kind?.Rig.Link is not { } link) return;
        var spot = Vector2.Transform(host.skeleton!.Place(seat.Rig.Find(link.Bone), link.At.At), host.Inward(host.Shift));
        Object.Position = inWindow ? spot : Vector2.Transform(spot, WorldArt);
        Object.IsFlipped = link.Flip;
    }
}
