using System.Text.Json;

namespace Krelo.Engine;

/// <summary>What all figures of one kind share: bones, clips, roles and drawings. Clips are read when they are first played.</summary>
public sealed class FigureKind
{
    readonly FigureText text;
    readonly ClipReader reader;
    readonly Dictionary<string, Clip?> clips = [];
    readonly Dictionary<string, Outfit> outfits = [];
    readonly Stage stage;
    readonly Art art;
    readonly List<string> drawings = [];
    readonly short[] finished;

    internal FigureKind(Stage stage, Art art, string name, string folder, JsonElement rig, FigureText text)
    {
        this.stage = stage;
        this.art = art;
        Name = name;
        Folder = folder;
        this.text = text;
        Rig = new(rig, text);
        foreach (var bone in Rig.Bones) drawings.Add(bone.Name);        // a part's own drawing has the number of its bone
        if (art.Has(folder + "/head_blink")) Blink = Number("head_blink");
        finished = new short[Rig.Bones.Length];
        for (short i = 0; i < finished.Length; i++) finished[i] = Rig.Unpainted[i] ? Number(Rig.Bones[i].Name + "_done") : i;
        Pigment = text["manner"].TryGetValue("pigment", out var colour) ? colour.GetString()! : "#6f6a86";
        reader = new(text, Rig.Channels, Rig.Names, Number);
    }

    public string Name { get; }
    /// <summary>The folder of its drawings: "heroes/hero0".</summary>
    public string Folder { get; }
    /// <summary>The size of one drawing unit in a match, in px of a 720 px high screen.</summary>
    public float Scale => Rig.Scale;
    /// <summary>The size of its canvas, in drawing units.</summary>
    public System.Numerics.Vector2 Canvas => Rig.Canvas;
    /// <summary>The figure's own colour, used for its brush, its skills and its afterimages.</summary>
    public Colour Pigment { get; }
    /// <summary>A number from the section "manner" of its file, such as the pitch of its voice or the height of its hat.</summary>
    public float Manner(string name, float otherwise = 0) => text.Number("manner", name, otherwise);
    /// <summary>How far the centre of everything that belongs to it lies in front of its feet: dogs run ahead of a sledge. In px at size 1.</summary>
    public float CentreOffset => Manner("middle") * Scale;
    /// <summary>Its height when it stands, with everything that it wears and carries. In px at size 1.</summary>
    public float Height => height ??= Reach();
    public IEnumerable<string> Clips => text["clips"].Keys;
    internal Rig Rig { get; }
    /// <summary>The drawing of the head with closed eyes; <see cref="Pose.Own"/> if the figure never blinks.</summary>
    internal short Blink { get; } = Pose.Own;
    /// <summary>The drawing of a part with its missing piece painted.</summary>
    internal short Finished(int part) => finished[part];

    float? height;

    float Reach()
    {
        var pose = new Pose(Rig.Channels.Count, Rig.Bones.Length);
        Find(Role("a_idle"))?.Sample(0, loop: false, pose);
        var skeleton = new Skeleton(Rig);
        skeleton.Solve(pose, 0, default, default);
        float top = Rig.Ground.Y;
        foreach (int part in Rig.Draw.SelectMany(group => group))
        {
            if (GetOutfit("")[pose.Drawings[part] == Pose.Own ? part : pose.Drawings[part]].Ink is not { } sprite)
                continue;
            var drawn = art.PaintedBounds(sprite);
            var bone = skeleton.Bones[part];
            top = MathF.Min(top, bone.M32 + MathF.Min(drawn.X * bone.M12, drawn.Right * bone.M12) + MathF.Min(drawn.Y * bone.M22, drawn.Bottom * bone.M22));
        }
        return (Rig.Ground.Y - top) * Scale;
    }

    /// <summary>A clip by name. Logs a warning and returns null if there is none. An empty name stands for no clip.</summary>
    public Clip? Find(string clip)
    {
        if (clip == "") return null;
        if (clips.TryGetValue(clip, out var known)) return known;
        try
        {
            if (text["clips"].TryGetValue(clip, out var json)) return clips[clip] = reader.Read(clip, json);
            Journal.Warn($"{Name} has no clip \"{clip}\".");
        }
        catch (Exception error) when (error is FormatException or KeyNotFoundException or InvalidOperationException or ArgumentException)
        {
            Journal.Error($"Clip \"{clip}\" of {Name} can't be read: {error.Message}");
        }
        return clips[clip] = null;
    }

    public bool Has(string clip) => text["clips"].ContainsKey(clip);

    /// <summary>The name that the figure's file gives for a role, mostly that of a clip: "a_run", "SwordQuake/NameAnimChar", "animAttacks/0/2". Empty if there
    /// is none.</summary>
    public string Role(string path)
    {
        if (!Find(path, out var json) || json.ValueKind != JsonValueKind.String) return "";
        var name = json.GetString()!;
        return path.StartsWith("a_") && !Has(name) ? "" : name;          // for example, rooted plants have no clip for walking
    }

    /// <summary>All names of a role with several of them: "attacks", "animAttacks/1".</summary>
    public IReadOnlyList<string> Roles(string path) => !Find(path, out var json) ? [] : json.ValueKind switch
    {
        JsonValueKind.String => [json.GetString()!],
        JsonValueKind.Array => [.. json.EnumerateArray().Where(e => e.ValueKind == JsonValueKind.String).Select(e => e.GetString()!)],
        _ => [],
    };

    /// <summary>Number of entries in the list of a role, such as the chains of "animAttacks".</summary>
    public int CountRoles(string path) => Find(path, out var json) && json.ValueKind == JsonValueKind.Array ? json.GetArrayLength() : 0;

    bool Find(string path, out JsonElement json)
    {
        var steps = path.Split('/');
        if (!text["roles"].TryGetValue(steps[0], out json)) return false;
        foreach (var step in steps.AsSpan(1))
            if (json.ValueKind == JsonValueKind.Array && int.TryParse(step, out int i) && i >= 0 && i < json.GetArrayLength()) json = json[i];
            else if (json.ValueKind != JsonValueKind.Object || !json.TryGetProperty(step, out json)) return false;
        return true;
    }

    /// <summary>The number of a drawing in poses. "" stands for an invisible part.</summary>
    internal short Number(string drawing)
    {
        int i = drawings.IndexOf(drawing);
        if (i < 0) { i = drawings.Count; drawings.Add(drawing); }
        return (short)i;
    }

    /// <summary>The name of a drawing in poses.</summary>
    internal string DrawingName(short number) => drawings[number];

    /// <summary>The drawings of a costume, whose folder lies beside the figure's own and contains the same names; "" for its own.</summary>
    internal Outfit GetOutfit(string skin)
    {
        if (outfits.TryGetValue(skin, out var known)) return known;
        var folder = skin == "" ? Folder : $"{Folder[..Folder.LastIndexOf('/')]}/{skin}";
        if (skin != "" && !Directory.Exists(Path.Combine(stage.Options.Content, "art", folder)))
        {
            Journal.Warn($"{Name} has no skin \"{skin}\".");
            return outfits[skin] = GetOutfit("");
        }
        return outfits[skin] = new(art, folder, drawings);
    }
}

/// <summary>The drawings of a folder, both layers of each. They are loaded when they are first drawn.</summary>
sealed class Outfit(Art art, string folder, IReadOnlyList<string> names)
{
    public readonly record struct Layers(Sprite? Ink, Sprite? Colour);

    readonly List<Layers?> known = [];
    readonly Dictionary<string, Layers> otherFolders = [];

    /// <summary>Empty for a part that this folder doesn't have.</summary>
    public Layers this[int drawing]
    {
        get
        {
            while (known.Count <= drawing) known.Add(null);
            return known[drawing] ??= Load($"{folder}/{names[drawing]}");
        }
    }

    /// <summary>A drawing from another folder, such as something that the figure holds.</summary>
    public Layers Get(string name) => otherFolders.TryGetValue(name, out var layers) ? layers : otherFolders[name] = Load(name);

    Layers Load(string name) => art.Has(name) ? new(art.Get(name + "#ink"), art.Get(name + "#colour")) : default;
}
