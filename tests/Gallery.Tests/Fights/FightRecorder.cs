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

    readonly Stage stage;
    readonly Dictionary<BaseCharacterController, Fighter> fighters = [];
    readonly HashSet<EffectKind> shownEffects = [];
    readonly SortedDictionary<string, float> counts = new(StringComparer.Ordinal);
    readonly SortedSet<string> sounds = new(StringComparer.Ordinal);
    int heard;

    public FightRecorder(Stage stage)
    {
        (this.stage, current) = (stage, this);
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

    /// <summary>Discards what was counted during the preparation.</summary>
    public void Begin() => counts.Clear();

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
        var all = stage.Service<Sound>().RequestedSounds;
        if (all.Count < heard) heard = Math.Max(0, heard - 1000);
        for (; heard < all.Count; heard++) sounds.Add(all[heard]);
        foreach (var loop in stage.Service<Sound>().Loops) sounds.Add(loop + " in a loop");
    }

    /// <summary>The lines of the summary. Numbers behind " @" are measurements, which <see cref="RecordedSummary"/> compares with a tolerance.</summary>
    public List<string> Summarize()
    {
        if (OwnSummary != null) return [.. OwnSummary, .. counts.Keys.Where(what => what.StartsWith("error"))];
        var world = stage.Service<EffectWorld>();
        return
        [
            .. fighters.Values.Select(fighter => fighter.Summarize()),
            .. counts.Select(one => $"{one.Key} @{RoundToInteger(one.Value)}"),
            .. effects.Value.Where(name => world.Find(name) is { } found && shownEffects.Contains(found.Kind)).Select(name => "shows " + name),
            .. sounds.Select(name => "sounds " + name),
            .. stage.Service<Sound>().Loops.Select(name => $"sounds {name} at the end"),
            .. effects.Value.Where(IsStillShown).Select(name => $"shows {name} at the end"),
        ];
    }

    /// <summary>Whether an effect that only ends when it is stopped has been shown for some time, and still is.</summary>
    bool IsStillShown(string name)
    {
        var world = stage.Service<EffectWorld>();
        foreach (ref readonly var particle in world.Particles)
            if (particle.Run is { IsOver: false, Kind.Length: < 0, Age: > 2 } && particle.Run.Kind == world.Find(name)?.Kind) return true;
        return false;
    }

    internal static string Round(float number, int digits = 1) => (MathF.Round(number, digits) + 0f).ToString(CultureInfo.InvariantCulture);
    internal static string RoundToInteger(float number) => Round(number, 0);
    internal static string FormatPosition(Vector2 at) => $"{Round(at.X)},{Round(at.Y)}";
}
