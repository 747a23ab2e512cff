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
    [ThreadStatic] static FightRecorder? here;

    readonly Stage stage;
    readonly Dictionary<BaseCharacterController, Fighter> fighters = [];
    readonly HashSet<EffectKind> shown = [];
    readonly SortedDictionary<string, float> counted = new(StringComparer.Ordinal);
    readonly SortedSet<string> sounds = new(StringComparer.Ordinal);
    int heard;

    public FightRecorder(Stage stage)
    {
        (this.stage, here) = (stage, this);
        Journal.Written += Hear;
    }

    public void Dispose()
    {
        Journal.Written -= Hear;
        here = null;
    }

    /// <summary>The lines of the summary, if the fight determines them itself. Setting it ends the fight.</summary>
    public List<string>? Sum { get; set; }

    public void Count(string what, float times = 1) => counted[what] = counted.GetValueOrDefault(what) + times;

    void Hear(LogLevel weight, string text)
    {
        if (weight == LogLevel.Error && here == this) Count("error: " + text.ReplaceLineEndings(" ").Split(" at ")[0]);
    }

    /// <summary>Gives a character a name for the summary.</summary>
    public T Call<T>(T who, string name) where T : BaseCharacterController
    {
        fighters[who] = new(who, name);
        return who;
    }

    /// <summary>Discards what was counted during the preparation.</summary>
    public void Begin() => counted.Clear();

    /// <summary>Called after every update.</summary>
    public void Update()
    {
        foreach (var list in (List<BaseCharacterController>[])[Battle.Instance.listPlayers, Battle.Instance.listEnemies, Battle.Instance.listPets])
            foreach (var who in list)
            {
                if (fighters.ContainsKey(who)) continue;
                int alike = fighters.Keys.Count(other => other.Object.Name == who.Object.Name);
                Call(who, who.Object.Name + (alike > 0 ? alike + 1 : ""));
            }
        foreach (var fighter in fighters.Values) fighter.Look();
        foreach (ref readonly var particle in stage.Service<EffectWorld>().Particles) shown.Add(particle.Run.Kind);
        var all = stage.Service<Sound>().RequestedSounds;
        if (all.Count < heard) heard = Math.Max(0, heard - 1000);
        for (; heard < all.Count; heard++) sounds.Add(all[heard]);
    }

    /// <summary>The lines of the summary. Numbers behind " @" are measurements, which <see cref="RecordedSummary"/> compares with a tolerance.</summary>
    public List<string> Tell()
    {
        if (Sum != null) return [.. Sum, .. counted.Keys.Where(what => what.StartsWith("error"))];
        var world = stage.Service<EffectWorld>();
        return
        [
            .. fighters.Values.Select(fighter => fighter.Sum()),
            .. counted.Select(one => $"{one.Key} @{Whole(one.Value)}"),
            .. effects.Value.Where(name => world.Find(name) is { } found && shown.Contains(found.Kind)).Select(name => "shows " + name),
            .. sounds.Select(name => "sounds " + name),
        ];
    }

    internal static string Round(float number, int digits = 1) => (MathF.Round(number, digits) + 0f).ToString(CultureInfo.InvariantCulture);
    internal static string Whole(float number) => Round(number, 0);
    internal static string Place(Vector2 at) => $"{Round(at.X)},{Round(at.Y)}";
}
