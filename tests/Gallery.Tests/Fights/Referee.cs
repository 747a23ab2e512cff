/*
 * Keeps a timed log of a fight and boils it down to a short sum at the end. Look does the
 * watching: it finds new characters, lets each Fighter look for itself, then notes effects, sounds
 * and things that came, went or changed, while events and errors arrive through listeners in
 * between. These write through Note into Lines, and Count also adds to the totals in counted. Sum
 * reads Lines back by the position of their words, so the form "time sign name" binds those who
 * write as well as those who read.
 */
using System.Globalization;
using System.Numerics;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>Sees a fight and writes down whatever changes: who loses how much, what everybody does and suffers from, what flies, sounds and is told.</summary>
sealed partial class Referee : IDisposable
{
    const float Often = 0.5f;

    static readonly EventID[] untold = [EventID.ChangeHP, EventID.None];
    static readonly Lazy<string[]> effects = new(() => [.. EffectKind.ReadAll(Path.Combine(Folders.Content, "effects")).Keys]);
    /// <summary>
    /// One for each thread, because Journal.Written calls every referee that listens: Hear takes
    /// only errors written on the thread that made it. So a referee has to be made, used and
    /// disposed of on one thread, one at a time.
    /// </summary>
    [ThreadStatic] static Referee? here;

    readonly Stage stage;
    readonly Dictionary<BaseCharacterController, Fighter> fighters = [];
    /// <summary>
    /// The look last noted for each thing that is there, or "" until its first timed look.
    /// </summary>
    readonly Dictionary<SceneObject, string> things = [];
    readonly Dictionary<EffectRun, int> shown = [];
    readonly Dictionary<EffectKind, string> names = [];
    readonly Dictionary<string, int> counted = [];
    EventDispatcher? bus;
    int heard;
    float next;

    public Referee(Stage stage)
    {
        (this.stage, here) = (stage, this);
        Journal.Written += Hear;
    }

    public void Dispose()
    {
        Journal.Written -= Hear;
        here = null;
    }

    /// <summary>What has happened, moment by moment.</summary>
    public List<string> Lines { get; } = [];
    public bool HasSeenEnough { get; set; }
    /// <summary>The sum speaks of heroes only.</summary>
    public bool IsBrief { get; set; }
    /// <summary>What the sum says besides what has become of everybody.</summary>
    public List<string> More { get; set; } = [];

    public void Note(string what) => Lines.Add(string.Create(CultureInfo.InvariantCulture, $"{stage.Clock.RealNow:0.00} {what}"));

    /// <summary>Also counts it for the sum.</summary>
    public void Count(string what, float times = 1)
    {
        Note(times == 1 ? what : $"{what} {Whole(times)}");
        // Rounds as Whole does, halves to the even number, so note and total agree: 2.5 is noted
        // as 2 and adds 2, while 0.4 adds 0.
        counted[what] = counted.GetValueOrDefault(what) + (int)MathF.Round(times);
    }

    void Hear(Weight weight, string text)
    {
        // Cut at the first " at ", where a stack trace would begin, so that the same message is
        // counted under one key whatever path led to it.
        if (weight == Weight.Error && here == this) Count("error: " + text.ReplaceLineEndings(" ").Split(" at ")[0]);
    }

    /// <summary>Gives somebody a name by which he is told of.</summary>
    public T Call<T>(T who, string name) where T : BaseCharacterController
    {
        // Look names whoever isn't in here yet, so a name of one's own has to be given before it
        // sees the character. Calling again starts a new Fighter.
        fighters[who] = new(who, name);
        return who;
    }

    /// <summary>
    /// Other objects give only their type: a string is told as "String", whatever it says. Null
    /// gives "", and Listen trims the space that is left.
    /// </summary>
    string NameOf(object? what) => what switch
    {
        BaseCharacterController who => fighters.TryGetValue(who, out var fighter) ? fighter.Name : who.Object.Name,
        Component part => part.Object.Name,
        null => "",
        _ when what.GetType().IsPrimitive => Convert.ToString(what, CultureInfo.InvariantCulture)!,
        _ => what.GetType().Name,
    };

    /// <summary>What has happened until now was only to prepare it.</summary>
    public void Begin()
    {
        // Only the log and the totals are emptied. Fighters, things, effect runs and the position
        // in the list of sounds stay known, so what is already there isn't told as new.
        Lines.Clear();
        counted.Clear();
    }

    // ---- every update

    public void Look()
    {
        Listen();
        foreach (var list in (List<BaseCharacterController>[])[Battle.Instance.listPlayers, Battle.Instance.listEnemies, Battle.Instance.listPets])
            foreach (var who in list)
            {
                if (fighters.ContainsKey(who)) continue;
                // The first of a kind keeps the bare name, the second gets a 2, the third a 3.
                int alike = fighters.Values.Count(other => other.Kind == who.Object.Name);
                Call(who, who.Object.Name + (alike > 0 ? alike + 1 : ""));
            }
        bool isTime = stage.Clock.RealNow >= next;
        // Goes on from the last due time, not from now, so that timed looks keep to a grid of 0,
        // 0.5, 1 and so on. After a long gap, the following updates are timed until it has caught
        // up.
        if (isTime) next += Often;
        foreach (var fighter in fighters.Values) fighter.Look(this, isTime);
        Effects();
        Sounds();
        Things(isTime);
    }

    void Listen()
    {
        // Registering twice with the same dispatcher would count each event twice, but a new
        // dispatcher needs the listeners again.
        if (bus == EventDispatcher.Instance) return;
        bus = EventDispatcher.Instance;
        // The "!" keeps events out of the totals in Sum, though they still stand in Lines.
        foreach (var id in Enum.GetValues<EventID>().Except(untold)) bus.RegisterListener(id, (_, what) => Count($"!{id} {NameOf(what)}".TrimEnd()));
    }

    void Effects()
    {
        var world = stage.Service<EffectWorld>();
        // A run knows its kind but the log needs a name, so the names are turned round once. Where
        // two names lead to one kind, the first stays.
        if (names.Count == 0)
            foreach (var name in effects.Value)
                if (world.Find(name) is { } found) names.TryAdd(found.Kind, name);
        foreach (ref readonly var particle in world.Particles)
        {
            var run = particle.Run;
            // A run may have many particles but is noted once for each Turn. With -1 for an
            // unknown run, the first particle on Turn 0 is noted, the others are skipped, and Turn
            // 1 is noted again.
            if (shown.GetValueOrDefault(run, -1) == run.Turn) continue;
            shown[run] = run.Turn;
            var at = run.Start / Camera.PixelsPerUnit;
            string how = (run.IsFlipped ? " flipped" : "") + (run.On == null ? "" : " on " + run.On.Name);
            Note($"* {names.GetValueOrDefault(run.Kind)} {run.Pigment} {Place(new(at.X, -at.Y))} {Round(run.Angle, 0)} {Round(run.Size)}{how}");
        }
    }

    void Sounds()
    {
        var all = stage.Service<Sound>().Heard;
        // A list that became shorter is taken to have lost its oldest 1000: with heard at 2000 and
        // 1003 left, reading goes on at 1000 and notes three sounds.
        if (all.Count < heard) heard = Math.Max(0, heard - 1000);
        for (; heard < all.Count; heard++) Note("~ " + all[heard]);
    }

    /// <summary>Shots, traps, prizes: what stands on the stage by itself, and where it is by now.</summary>
    void Things(bool isTime)
    {
        foreach (var thing in stage.Roots)
        {
            bool isThere = thing is { IsShown: true, IsGone: false };
            // Only a change passes: there but unknown, or known but no longer there. Characters
            // are left to their Fighter.
            if (isThere == things.ContainsKey(thing) || thing.Get<BaseCharacterController>()) continue;
            // No real look is empty, so the next timed look writes a "=" line even for a thing
            // that hasn't moved, unless it is scenery.
            if (isThere) things[thing] = ""; else things.Remove(thing);
            Note($"{(isThere ? "+" : "-")} {thing.Name} {(IsScenery(thing) ? "" : string.Join(' ', Looks(thing, isThere ? 2 : 0)))}");
        }
        if (!isTime) return;
        foreach (var thing in things.Keys.ToArray())
        {
            if (thing.IsGone || IsScenery(thing)) continue;
            string look = string.Join(' ', Looks(thing, 2));
            if (things[thing] == look) continue;
            things[thing] = look;
            Note($"= {thing.Name} {look}");
        }
    }

    /// <summary>The land, and windows, whose words are longer in some languages.</summary>
    static bool IsScenery(SceneObject thing) => thing.Get<Land>() || thing.GetBelow<ScreenRoot>(hidden: true) || thing.GetBelow<Widget>(hidden: true);

    /// <summary>How it lies, and what is to be seen of it.</summary>
    static IEnumerable<string> Looks(SceneObject thing, int depth)
    {
        yield return $"{Place(thing.WorldPosition)} {Round(thing.Angle, 0)} {Place(thing.Scale)}";
        if (thing.Get<Prop>() is { } prop) yield return $"{prop.Drawing} {Round(prop.Alpha)} {Round(prop.Soaked)} {prop.Order}";
        if (thing.Get<Figure>()?.Playing(0) is { } clip) yield return clip.Name;
        // Depth 2 reaches children and grandchildren, 0 only the thing itself.
        if (depth == 0) yield break;
        foreach (var part in thing.Children)
            if (part.IsShown)
                foreach (var look in Looks(part, depth - 1)) yield return look;
    }

    /// <summary>All that can be read now.</summary>
    public void Read()
    {
        foreach (var label in stage.FindAll<Label>())
            if (label.Text != "") Note($"{label.Object.Name}: {label.Text.ReplaceLineEndings("/")}");
    }

    // ---- at the end

    /// <summary>What has become of everybody, what was counted, which effects and sounds there were, and letters for each moment of it.</summary>
    public List<string> Sum()
    {
        // Meant to be called once, at the end: it appends the fighters' lines to Lines, so a
        // second call would append them again and change the letters.
        List<string> sum = [];
        foreach (var fighter in fighters.Values)
        {
            (!IsBrief || fighter.IsHero ? sum : Lines).Add(fighter.Sum());
            foreach (var line in fighter.Numbers()) Lines.Add($"{fighter.Name} {line}");
        }
        sum.AddRange(counted.Where(one => !one.Key.StartsWith('!')).OrderBy(one => one.Key, StringComparer.Ordinal).Select(one => $"{one.Key} {one.Value}"));
        sum.AddRange(More);
        if (!IsBrief)
        {
            // Sorted before counting, so the order in which they happened doesn't matter here:
            // hit, blast, hit gives "blast hit*2".
            sum.Add("effects " + string.Join(' ', All("*").CountBy(name => name).Select(one => one.Value == 1 ? one.Key : $"{one.Key}*{one.Value}")));
            sum.Add("sounds " + string.Join(' ', All("~").Distinct().Where(name => !name.StartsWith("step_"))));
        }
        // The letters are a short hash of the joined Lines, so a shifted time or place can show
        // here even when the rest of the sum is unchanged.
        sum.Add($"{News.Moments} {Lines.Count} {Letters.Of(Words.WithoutAccounts(string.Join('\n', Lines)))}");
        return sum;

        IEnumerable<string> All(string sign) => Lines.Select(line => line.Split(' ')).Where(line => line[1] == sign).Select(line => line[2]).Order(StringComparer.Ordinal);
    }

    /// <summary>
    /// Adding 0 turns negative zero into zero: -0.04 gives "0", not "-0".
    /// </summary>
    internal static string Round(float number, int digits = 1) => (MathF.Round(number, digits) + 0f).ToString(CultureInfo.InvariantCulture);
    internal static string Whole(float number) => Round(number, 0);
    internal static string Place(Vector2 at) => $"{Round(at.X)},{Round(at.Y)}";
}
