using System.Globalization;
using System.Numerics;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>Records a fight: the fate of each character, counted events, effects and sounds.</summary>
sealed partial class FightRecorder : IDisposable
{
    static readonly Lazy<string[]> effects = new(() => [.. EffectKind.ReadAll(Path.Combine(Folders.Content, "effects")).Keys]);
    [ThreadStatic] static FightRecorder? current;
    /// <summary>Number of clips that a figure may play at the same time.</summary>
    const int Tracks = 5;
    /// <summary>Number of updates after which the visible props are recorded.</summary>
    const int PropInterval = 4;
    /// <summary>Number of successive updates in which a sound may start.</summary>
    const int MaxSuccessiveStarts = 10;

    readonly Stage stage;
    readonly Dictionary<BaseCharacterController, Fighter> fighters = [];
    readonly HashSet<EffectKind> shownEffects = [];
    readonly SortedDictionary<string, float> counts = new(StringComparer.Ordinal);
    readonly SortedSet<string> sounds = new(StringComparer.Ordinal), numbers = new(StringComparer.Ordinal), clips = new(StringComparer.Ordinal);
    readonly List<string> defeated = [];
    /// <summary>Each drawing of a prop, with the greatest scale at which it was visible.</summary>
    readonly SortedDictionary<string, float> drawings = new(StringComparer.Ordinal);
    readonly Dictionary<string, int> successiveStarts = [];
    int heard, updates;

    public FightRecorder(Stage stage)
    {
        this.stage = stage;
        current = this;
        Journal.Written += CountLoggedError;
    }

    public void Dispose()
    {
        Journal.Written -= CountLoggedError;
        current = null;
    }

    /// <summary>The lines of the summary, if the fight determines them itself. Setting it ends the fight.</summary>
    public List<string>? OwnSummary { get; set; }

    public void Count(string what, float times = 1) => counts[what] = counts.GetValueOrDefault(what) + times;

    /// <summary>Records the order in which enemies are defeated.</summary>
    public void AddDefeated(string name) => defeated.Add(name);

    void CountLoggedError(LogLevel logLevel, string text)
    {
        if (logLevel == LogLevel.Error && current == this) Count("error: " + text.ReplaceLineEndings(" ").Split(" at ")[0]);
    }

    /// <summary>Gives a character a name for the summary.</summary>
    public T SetName<T>(T who, string name) where T : BaseCharacterController
    {
        fighters[who] = new(who, name);
        return who;
    }

    /// <summary>Records also which clips a character plays, and how far the camera lags behind it.</summary>
    public void Watch(BaseCharacterController who) => fighters[who].IsWatched = true;

    /// <summary>Discards what was counted during the preparation.</summary>
    public void Begin()
    {
        counts.Clear();
        drawings.Clear();
        fighters.Clear();
    }

    /// <summary>Called after every update.</summary>
    public void Update()
    {
        foreach (var list in (List<BaseCharacterController>[])[Battle.Instance.listPlayers, Battle.Instance.listEnemies, Battle.Instance.listPets])
            foreach (var who in list)
            {
                if (fighters.ContainsKey(who)) continue;
                int alike = fighters.Keys.Count(other => other.Object.Name == who.Object.Name);
                SetName(who, who.Object.Name + (alike > 0 ? alike + 1 : ""));
            }
        foreach (var fighter in fighters.Values) fighter.Update();
        foreach (ref readonly var particle in stage.Service<EffectWorld>().Particles) shownEffects.Add(particle.Run.Kind);
        AddNumbers();
        foreach (var who in fighters.Where(one => one.Value.IsWatched).Select(one => one.Key.skeletonAnimation))
            for (int track = 0; track < Tracks; track++)
                if (who.Playing(track) is { } clip) clips.Add($"{who.Name} {clip.Name}");
        if (updates++ % PropInterval == 0) AddDrawings();
        var all = stage.Service<Sound>().RequestedSounds;
        if (all.Count < heard) heard = Math.Max(0, heard - 1000);
        var started = new HashSet<string>();
        for (; heard < all.Count; heard++) started.Add(all[heard]);
        sounds.UnionWith(started);
        FindStuckSounds(started);
        foreach (var loop in stage.Service<Sound>().Loops) sounds.Add(loop + " in a loop");
    }

    /// <summary>Records sounds that start again and again without a pause.</summary>
    void FindStuckSounds(HashSet<string> started)
    {
        foreach (var name in successiveStarts.Keys.Except(started).ToList()) successiveStarts.Remove(name);
        foreach (var name in started)
            if ((successiveStarts[name] = successiveStarts.GetValueOrDefault(name) + 1) == MaxSuccessiveStarts) Count($"{name} starts in every update");
    }

    /// <summary>Records the damage numbers that are displayed now.</summary>
    void AddNumbers()
    {
        foreach (var (over, kind, at) in NumberLayer.Of(stage).Hits)
        {
            if (fighters.Values.FirstOrDefault(one => one.Who.stat != null && one.Who.stat == over) is not { } hit)
                continue;
            numbers.Add($"{kind.ToString().ToLowerInvariant()} over {(hit.Who is PlayerController ? "heroes" : "enemies")}");
            hit.AddNumber(at);
        }
    }

    /// <summary>Records the props that are visible now.</summary>
    void AddDrawings()
    {
        const float visible = 0.1f;
        foreach (var prop in stage.FindAll<Prop>())
        {
            if (prop.Sprite == null || prop.Alpha < visible) continue;
            float scale = new Vector2(prop.Object.World.M11, prop.Object.World.M12).Length();
            if (scale > visible) drawings[prop.Sprite.Name] = MathF.Max(drawings.GetValueOrDefault(prop.Sprite.Name), scale);
        }
    }

    /// <summary>The lines of the summary. Numbers behind " @" are measurements, which <see cref="RecordedSummary"/> compares with a tolerance.</summary>
    public List<string> Summarize()
    {
        if (OwnSummary != null) return [.. OwnSummary, .. counts.Keys.Where(what => what.StartsWith("error"))];
        var world = stage.Service<EffectWorld>();
        return
        [
            .. fighters.Values.Select(fighter => fighter.Summarize()),
            .. defeated.Count > 0 ? [$"defeats {string.Join(", ", defeated)}"] : (string[])[],
            .. counts.Select(one => $"{one.Key} @{RoundToInteger(one.Value)}"),
            .. effects.Value.Where(name => world.Find(name) is { } found && shownEffects.Contains(found.Kind)).Select(name => "shows " + name),
            .. numbers.Select(name => "shows number of " + name),
            .. sounds.Select(name => "sounds " + name),
            .. stage.Service<Sound>().Loops.Select(name => $"sounds {name} at the end"),
            .. effects.Value.Where(IsStillShown).Select(name => $"shows {name} at the end"),
            .. clips.Select(name => "plays " + name),
            .. drawings.Select(one => $"draws {one.Key.Replace("props/", "").Replace(' ', '-')} {Round(one.Value)}"),
        ];
    }

    /// <summary>Whether an effect that only ends when it is stopped has been shown for some time, and still is.</summary>
    bool IsStillShown(string name)
    {
        var world = stage.Service<EffectWorld>();
        foreach (ref readonly var particle in world.Particles)
            if (particle.Run is { IsOver: false, Kind.Length: < 0, Age: > 2 } && particle.Run.Kind == world.Find(name)?.Kind)
                return true;
        return false;
    }

    internal static string Round(float number, int digits = 1) => (MathF.Round(number, digits) + 0f).ToString(CultureInfo.InvariantCulture);
    internal static string RoundToInteger(float number) => Round(number, 0);
    internal static string FormatPosition(Vector2 at) => $"{Round(at.X)},{Round(at.Y)}";
}
