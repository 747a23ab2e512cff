/*
 * Builds a playable clip from JSON in two stages. First each keyframe's pose is composed by
 * channel name, from inherited poses, halves between two poses and local changes; then the names
 * are resolved to indices and the values copied into arrays with a row per keyframe and a column
 * per moved channel. The order of steps matters: a loop is closed before its angles are unwound,
 * angles are unwound before the values are copied, and slopes are computed from the finished rows.
 * An unknown pose or a clip without keys throws a FormatException.
 */
using System.Numerics;
using System.Text.Json;

namespace Krelo.Engine;

/// <summary>Converts the JSON of a clip into arrays that can be played fast.</summary>
sealed class ClipReader(FigureText text, Channels channels, Dictionary<string, int> bones, Func<string, short> drawing)
{
    /// <summary>A pose with named channels, while it is being composed.</summary>
    sealed class NamedPose
    {
        public readonly Dictionary<string, float> Values = [];
        public readonly Dictionary<string, string> Drawings = [];
        /// <summary>
        /// A channel that was never set reads as its rest value, while the keys of Values still
        /// tell which ones were set. Between depends on that difference.
        /// </summary>
        public float this[string channel] => Values.TryGetValue(channel, out float v) ? v : Channels.RestOf(channel);

        /// <summary>
        /// TurnTheShortWay changes poses in place, so the keyframe that closes a loop needs
        /// dictionaries of its own, or the first keyframe would change with it.
        /// </summary>
        public NamedPose Copy()
        {
            var copy = new NamedPose();
            foreach (var (name, value) in Values) copy.Values[name] = value;
            foreach (var (part, file) in Drawings) copy.Drawings[part] = file;
            return copy;
        }
    }

    /// <summary>
    /// Builds a new pose on each call, so callers may overlay changes without affecting other
    /// keyframes.
    /// </summary>
    NamedPose Read(string pose)
    {
        // Two names separated by a space mean the pose halfway between them.
        if (pose.Split(' ') is [var one, var other]) return Between(Read(one), Read(other));
        if (!text["poses"].TryGetValue(pose, out var json)) throw new FormatException($"there is no pose \"{pose}\"");
        // Without "from", a pose builds on "stand" if there is one. "stand" itself starts empty,
        // otherwise it would read itself forever.
        var namedPose = json.TryGetProperty("from", out var from) ? Read(from.GetString()!)
            : pose == "stand" || !text["poses"].ContainsKey("stand") ? new() : Read("stand");
        ApplyJson(namedPose, json);
        return namedPose;
    }

    NamedPose Between(NamedPose a, NamedPose b)
    {
        var namedPose = new NamedPose();
        foreach (var name in a.Values.Keys.Union(b.Values.Keys))
        {
            bool world = text["world"].ContainsKey(name);
            // A "world" channel has no useful rest value to blend with: if only a sets it, it is
            // left out, and if only b sets it, b's value is taken whole.
            if (world && !b.Values.ContainsKey(name)) continue;
            float from = a.Values.ContainsKey(name) || !world ? a[name] : b[name], step = b[name] - from;
            // Angles are halved along the short way: from 170 to -170 the step of -340 becomes 20,
            // which gives 180 and not 0.
            namedPose.Values[name] = from + (Channels.IsTurn(name) ? Angles.Normalize(step) : step) / 2;
        }
        foreach (var (part, file) in b.Drawings) namedPose.Drawings[part] = file;
        return namedPose;
    }

    static void ApplyJson(NamedPose namedPose, JsonElement json)
    {
        // Later calls overwrite earlier values. Texts that aren't drawings, such as "from", are
        // skipped, and missing entries of a step array count as 0.
        foreach (var p in json.EnumerateObject())
        {
            if (p.Value.ValueKind == JsonValueKind.Number) namedPose.Values[p.Name] = p.Value.GetSingle();
            else if (p.Name.EndsWith(".file")) namedPose.Drawings[p.Name[..^5]] = p.Value.GetString()!;
            else if (p.Name.StartsWith("step"))
                for (int i = 0; i < 3; i++)
                    namedPose.Values[p.Name + (i == 0 ? ".x" : i == 1 ? ".up" : ".pitch")] = p.Value.GetArrayLength() > i ? p.Value[i].GetSingle() : 0;
        }
    }

    sealed record Key(float Time, NamedPose Pose, KeyEase Ease);

    public Clip Read(string name, JsonElement json)
    {
        // "like" takes missing fields from another clip, "swap" replaces some of its poses, "with" lays the values of a pose over all keyframes
        string Swap(string pose) => json.TryGetProperty("swap", out var swap) && swap.TryGetProperty(pose, out var other) ? other.GetString()! : pose;
        // The clip's own field wins. "like" is followed for one level only, and "swap" and "with"
        // are not inherited because they are read without this method.
        bool Find(string field, out JsonElement v) =>
            json.TryGetProperty(field, out v) || json.TryGetProperty("like", out var like) && text["clips"][like.GetString()!].TryGetProperty(field, out v);
        float Number(string field, float otherwise = 0) => Find(field, out var v) ? v.GetSingle() : otherwise;
        T[] Rows<T>(string field, Func<JsonElement, T> read) => Find(field, out var v) ? v.Read(read) : [];

        var keys = new List<Key>();
        foreach (var row in Rows("keys", row => row))      // [time, pose, ease, { changes }]
        {
            var pose = Read(Swap(row[1].GetString()!));
            if (row.GetArrayLength() > 3) ApplyJson(pose, row[3]);
            // Comes last, so it beats the changes in the row. Only the values written in that pose
            // itself are laid over, not those it inherits.
            if (json.TryGetProperty("with", out var with)) ApplyJson(pose, text["poses"][with.GetString()!]);
            keys.Add(new(row[0].GetSingle(), pose, row.GetArrayLength() > 2 ? Enum.Parse<KeyEase>(row[2].GetString()!, true) : KeyEase.Soft));
        }
        if (keys.Count == 0) throw new FormatException("it has no keys");
        // The minimum keeps Clip from dividing by zero when it wraps the time or computes the
        // phase of a gait.
        float length = MathF.Max(Number("length", keys[^1].Time), 0.001f);
        bool loop = Find("loop", out var l) && l.GetBoolean();
        // The ease of the first keyframe thus governs the way back to it: keys at 0 and 0.4 with a
        // length of 0.6 get a third at 0.6.
        if (loop && keys[^1].Time < length) keys.Add(new(length, keys[0].Pose.Copy(), keys[0].Ease));        // a loop ends with its first pose
        TurnTheShortWay(keys);

        string covers = Find("covers", out var c) ? c.GetString()! : "all";
        var set = covers == "all" ? null : text["covers"][covers].EnumerateArray().Select(e => e.GetString()!).ToHashSet();
        // Columns are the union over all keyframes, so a keyframe that lacks one gets the rest
        // value. Sorting by delay puts equal delays side by side, as GroupsOf requires.
        var moved = keys.SelectMany(k => k.Pose.Values.Keys).Distinct()
            .Where(n => channels.Find(n) >= 0 && (set == null || set.Contains(n))).OrderBy(text.DelayOf).ToArray();
        // Steps holds columns of a row, whereas Gait holds channel indices and writes three values
        // in succession from each. A "covers" set with a foot's ".up" must also contain its ".x",
        // because LiftFeet reads both columns.
        var clip = new Clip
        {
            Name = name, Track = (int)Number("track"), Loop = loop, Length = length, IsPartial = set != null,
            Fade = Number("fade", 0.06f), FadeOut = Number("leave", Number("fade", 0.06f)), Speed = Number("speed"), HitStop = Number("freeze"),
            events = SortByTime(Rows("events", e => (e[0].GetSingle(), e[1].GetString()!))),
            hitWindows = Rows("hits", h => new HitWindow(h[0].GetSingle(), h[1].GetSingle(), h[2].GetString()!, h[3].GetSingle())),
            weaponTrails = Rows("smear", s => (s[0].GetSingle(), s[1].GetSingle())),
            rootMotionKeys = Rows("move", m => (m[0].GetSingle(), new Vector2(m[1].GetSingle(), m.GetArrayLength() > 2 ? m[2].GetSingle() : 0))),
            Times = Each(k => k.Time),
            Eases = Each(k => k.Ease),
            ChannelIndices = Array.ConvertAll(moved, channels.Find),
            Values = Each(k => Array.ConvertAll(moved, n => k.Pose[n])),
            Groups = GroupsOf(Array.ConvertAll(moved, text.DelayOf)),
            Steps = Array.ConvertAll(Array.FindAll(moved, n => n.EndsWith(".up")), n => (Array.IndexOf(moved, n), Array.IndexOf(moved, n[..^2] + "x"))),
            Drawings = Each(k => Array.ConvertAll([.. k.Pose.Drawings.Keys.Where(bones.ContainsKey)], part => (bones[part], drawing(k.Pose.Drawings[part])))),
            Gait = Find("gait", out var g) ? new(g[0].GetSingle(), g[1].GetSingle(), g[2].GetSingle(), g[3].GetSingle(), g[4].GetSingle(),
                channels.Find("step_f.x"), channels.Find("step_b.x")) : null,
        };
        if (Array.IndexOf(clip.Eases, KeyEase.Flow) >= 0) clip.Slopes = SlopesOf(clip);
        return clip;

        T[] Each<T>(Func<Key, T> read)
        {
            var all = new T[keys.Count];
            for (int i = 0; i < all.Length; i++) all[i] = read(keys[i]);
            return all;
        }
    }

    static (float, string)[] SortByTime((float Time, string)[] events) => events.Length < 2 ? events : [.. events.OrderBy(e => e.Time)];

    /// <summary>The ranges of columns with the same delay, as delay and end. The row must be sorted by delay.</summary>
    static (float, int)[] GroupsOf(float[] late)
    {
        var groups = new List<(float, int)>();
        // A group closes where the next delay differs: delays 0, 0, 0.05 give (0, 2) and (0.05,
        // 3). Each end is exclusive and is where the next group starts.
        for (int i = 0; i < late.Length; i++)
            if (i + 1 == late.Length || late[i + 1] != late[i]) groups.Add((late[i], i + 1));
        return [.. groups];
    }

    /// <summary>Makes every angle turn the short way from keyframe to keyframe, unless "spin" says otherwise.</summary>
    static void TurnTheShortWay(List<Key> keys)
    {
        // Each keyframe builds on the one before, already unwound, so angles may leave the usual
        // range: 170, -170, -150 become 170, 190, 210.
        for (int i = 1; i < keys.Count; i++)
        {
            NamedPose before = keys[i - 1].Pose, pose = keys[i].Pose;
            float spin = pose["spin"];
            foreach (var channel in pose.Values.Keys.Where(c => Channels.IsTurn(c) && c is not ("turn" or "spin")).ToList())
            {
                float step = Angles.Normalize(pose[channel] - before[channel]);
                // Forces the direction given by the sign of "spin": a step of -90 with a positive
                // spin becomes 270. Steps of up to one degree are exempt, so that an arm that
                // hardly moves doesn't make a full turn.
                if (channel is "aim" or "arm_f" && spin * step < 0 && MathF.Abs(step) > 1)
                    step += 360 * MathF.Sign(spin);
                pose.Values[channel] = before[channel] + step;
            }
        }
    }

    /// <summary>The slopes that "flow" needs for a smooth curve through all keyframes.</summary>
    static float[][] SlopesOf(Clip clip)
    {
        var times = clip.Times;
        var values = clip.Values;
        var last = clip.Times.Length - 1;
        float Slope(int k, int c)
        {
            if (k > 0 && k < last) return (values[k + 1][c] - values[k - 1][c]) / (times[k + 1] - times[k - 1]);
            // First and last keyframe share one slope, so a loop passes its seam without a kink.
            // With times 0, 0.2, 0.4, 0.6 and values 0, 10, -6, 0 it is (10 + 6) / 0.4 = 40 per
            // second. Using differences keeps this right when an angle ends a full turn higher.
            // Other clips start and end at rest.
            return clip.Loop && last > 0
                ? (values[1][c] - values[0][c] + values[last][c] - values[last - 1][c]) / (times[1] + clip.Length - times[last - 1])
                : 0;
        }
        return [.. values.Select((row, k) => row.Select((_, c) => Slope(k, c)).ToArray())];
    }
}
