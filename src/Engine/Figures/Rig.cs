using System.Numerics;
using System.Text.Json;

namespace Krelo.Engine;

/// <summary>The build of a kind of figure: bones, drawing order, legs that reach for the ground, cloth that is simulated. It never changes.</summary>
sealed class Rig
{
    /// <summary>Parents precede their children; -1 is no parent.</summary>
    public readonly record struct Bone(string Name, int Parent, Vector2 Joint);
    /// <summary>A bone whose angle is given in world space. A blade has a length, so that it can lie on the ground instead of sinking in.</summary>
    public readonly record struct Aim(int Channel, int Bone, float Along, float Length);
    /// <summary>A leg that reaches for the ground. Step is the first of its channels, Length that of thigh and shin together.</summary>
    public readonly record struct Leg(int Step, int Thigh, int Shin, int Foot, float Length);
    /// <summary>A bone that is simulated as cloth or hair.</summary>
    /// <param name="Tail">The direction of its free end.</param>
    /// <param name="Lag">How slowly it follows, in seconds.</param>
    /// <param name="Stiff">Damping ratio of its spring.</param>
    /// <param name="Drag">How far movement bends it.</param>
    /// <param name="Hang">0 follows its parent, 1 always hangs down.</param>
    /// <param name="Flutter">How far it swings by itself, in degrees.</param>
    /// <param name="Max">The largest angle, in degrees.</param>
    public readonly record struct Cloth(int Bone, Vector2 Tail, float Lag, float Stiff, float Drag, float Hang, float Flutter, float Max);
    /// <summary>A point on a bone, or a box that begins there. Bone -1 stands for the ground point.</summary>
    public readonly record struct BonePoint(int Bone, Vector2 At, Vector2 Size);

    /// <summary>The parts that hold a bow and its string, and the points where the string is attached.</summary>
    public sealed record Archery(int Torso, int Weapon, int Hand, Vector2 TipA, Vector2 TipB, Vector2 Nock, Vector2 Grip);

    public readonly Bone[] Bones;
    public readonly Dictionary<string, int> Names = [];
    public readonly Channels Channels;
    /// <summary>Sorted by bone, like the cloths.</summary>
    public readonly Aim[] Aims;
    public readonly Leg[] Legs;
    public readonly Cloth[] Cloths;
    /// <summary>The points that rest on the ground.</summary>
    public readonly (int Bone, Vector2 Point)[] Soles = [];
    public readonly Dictionary<string, BonePoint> Marks = [], Boxes = [];
    /// <summary>Groups of parts, from back to front.</summary>
    public readonly int[][] Draw;
    /// <summary>Whether a part has a missing piece, for which there is a finished drawing.</summary>
    public readonly bool[] Unpainted;
    public readonly Archery? Bow;
    public readonly int Head;
    public readonly Vector2 Ground, Canvas, Grip;
    public readonly float Scale, Hem;
    public readonly bool Flies;
    /// <summary>For a figure that is attached to another one: to which kind, at which point, and whether it is flipped.</summary>
    public readonly (string To, BonePoint At, string Bone, bool Flip)? Link;

    public Rig(JsonElement rig, FigureText text)
    {
        static string Text(JsonElement json) => json.GetString()!;
        static Vector2 Point(JsonElement row, int i) => new(row[i].GetSingle(), row[i + 1].GetSingle());

        var bones = rig.GetProperty("bones");
        foreach (var bone in bones.EnumerateArray()) Names[Text(bone.GetProperty("name"))] = Names.Count;
        Bones = bones.Read(b => new Bone(Text(b.GetProperty("name")), b.GetProperty("parent").GetString() is { } parent ? Names[parent] : -1,
            new(b.GetProperty("x").GetSingle(), b.GetProperty("y").GetSingle())));
        Channels = new(Names.Keys, text["world"].Keys, text["legs"].Keys);
        Head = Find("head");

        Ground = Point(rig.GetProperty("ground"), 0);
        var box = Text(rig.GetProperty("viewBox")).Split(' ');
        Canvas = new(float.Parse(box[2]), float.Parse(box[3]));
        Scale = rig.GetProperty("scale").GetSingle() * text.Number("manner", "size", 1);
        Hem = text.Number("manner", "hem", 0);
        Draw = rig.GetProperty("draw").Read(group => group.Read(part => Names[Text(part)]));
        Unpainted = new bool[Bones.Length];
        if (rig.TryGetProperty("unpainted", out var bare)) foreach (var part in bare.EnumerateArray()) Unpainted[Names[Text(part)]] = true;
        Flies = rig.TryGetProperty("flies", out _);
        if (rig.TryGetProperty("soles", out var soles)) Soles = soles.Read(p => (Names[Text(p[0])], Point(p, 1)));
        if (rig.TryGetProperty("link", out var link))
            Link = (Text(link.GetProperty("to")), new(-1, Point(link.GetProperty("at"), 1), default), Text(link.GetProperty("at")[0]),
                link.TryGetProperty("flip", out _));

        var world = text["world"];
        var legs = text["legs"];
        var sway = text["sway"];
        Aims = [.. world.Keys.Where(name => Names.ContainsKey(Text(world[name][0])))
            .Select(name => AimOf(Channels.Find(name), world[name])).OrderBy(aim => aim.Bone)];
        Legs = Array.ConvertAll([.. legs.Keys], name => LegOf(Channels.Find(name + ".x"), legs[name].Read(bone => Names[Text(bone)])));
        Cloths = Array.ConvertAll([.. Names.Keys.Where(sway.ContainsKey)], bone => ClothOf(Names[bone], sway[bone]));
        foreach (var (name, m) in text["marks"])
            if (SpotOf(m) is { } spot) Marks[name] = spot;
        foreach (var (name, b) in text["boxes"])
            if (SpotOf(b) is { } spot) Boxes[name] = spot;
        if (Marks.TryGetValue("hold", out var hold)) Grip = hold.At;
        if (Marks.TryGetValue("tip_a", out var tipA) && Marks.TryGetValue("tip_b", out var tipB) && Marks.TryGetValue("nock", out var nock))
            Bow = new(Names["torso"], tipA.Bone, nock.Bone, tipA.At, tipB.At, nock.At, Marks["grip"].At);
        AddCommonMarks();
        foreach (var (name, at) in text["joints"])         // for parts that have another shape in each figure
            if (Names.TryGetValue(name, out int bone)) Bones[bone] = Bones[bone] with { Joint = Point(at, 0) };
    }

    /// <summary>Adds the points that every figure has, unless its files define them.</summary>
    void AddCommonMarks()
    {
        float top = float.MaxValue;
        foreach (var bone in Bones) top = MathF.Min(top, bone.Joint.Y);
        top = top - 0.1f * Canvas.Y - Ground.Y;
        Marks.TryAdd("ground", new(-1, default, default));
        Marks.TryAdd("top", new(-1, new(0, top), default));
        Marks.TryAdd("centre", new(-1, new(0, top / 2), default));
        if (!Boxes.TryGetValue("front", out var front)) return;
        Marks.TryAdd("tip", front with { At = front.At + front.Size * 0.4f, Size = default });       // where projectiles start
    }

    Aim AimOf(int channel, JsonElement aim) =>
        new(channel, Names[aim[0].GetString()!], aim[1].GetSingle(), aim.GetArrayLength() > 2 ? aim[2].GetSingle() : 0);

    Leg LegOf(int step, int[] leg) => new(step, leg[0], leg[1], leg[2],
        0.992f * (Vector2.Distance(Bones[leg[0]].Joint, Bones[leg[1]].Joint) + Vector2.Distance(Bones[leg[1]].Joint, Bones[leg[2]].Joint)));

    static Cloth ClothOf(int bone, JsonElement json)
    {
        float Number(string name, float otherwise) => json.TryGetProperty(name, out var v) ? v.GetSingle() : otherwise;
        var tail = json.GetProperty("tail");
        return new(bone, Vector2.Normalize(new(tail[0].GetSingle(), tail[1].GetSingle())), Number("lag", 0.08f), Number("stiff", 0.6f),
            Number("drag", 0.03f), Number("hang", 0), Number("flutter", 0), Number("max", 30));
    }

    BonePoint? SpotOf(JsonElement row)
    {
        int bone = -1;
        if (row[0].GetString() is { Length: > 0 } name && !Names.TryGetValue(name, out bone))
            return null;
        return new(bone, new(row[1].GetSingle(), row[2].GetSingle()), row.GetArrayLength() > 4 ? new(row[3].GetSingle(), row[4].GetSingle()) : default);
    }

    public int Find(string bone) => Names.GetValueOrDefault(bone, -1);
}
