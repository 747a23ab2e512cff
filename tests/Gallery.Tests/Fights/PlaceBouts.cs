/*
 * Enters a land or an arena, empties it of enemies, strengthens the heroes and then hands over to
 * one of two routines. WalkAbout moves the hero by a script and counts the pooled objects that
 * appear, and ThrowPickups measures how thrown pickups fly and how long they last. Steps prepares
 * the match and runs the routine one step at a time; Visit wraps that as a TestFight. Recording
 * begins only after the preparation.
 */
using System.Numerics;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Gallery.Tests;

/// <summary>Matches without enemies. In every land and every arena of duels, a hero walks to and fro: what do ground, weather, traps and potions do to him?
/// One more match shows how pickups fall, and when they disappear.</summary>
static class PlaceBouts
{
    const float Seconds = 100;

    public static IEnumerable<TestFight> All =>
    [
        .. from map in Enumerable.Range(0, 6) select Visit($"places/land-{map + 1}", map * 15, () => MatchBouts.EnterStage(map, stage: 0), WalkAbout),
        .. from arena in Enumerable.Range(0, ManagerPVPMode.countMapRandom)
           select Visit($"places/arena-{arena + 1}", 40, () => MatchBouts.EnterDuel(TypeMode.PVPMode, 2, arena), WalkAbout),
        Visit("places/pickups", 0, () => MatchBouts.EnterStage(0, stage: 0), ThrowPickups),
    ];

    /// <param name="won">Number of stages that the player has won before.</param>
    static TestFight Visit(string name, int won, Action enter, Func<FightRecorder, IEnumerable<bool>> stay)
    {
        // Created by the setup callback; the step callback relies on it being there.
        IEnumerator<bool>? visit = null;
        return new(name, 2 * Seconds, recorder =>
        {
            Menus.CreatePlayer(won, 0);
            visit = Steps(recorder, enter, stay);
        }, _ => visit!.MoveNext());
    }

    static IEnumerator<bool> Steps(FightRecorder recorder, Action enter, Func<FightRecorder, IEnumerable<bool>> stay)
    {
        yield return true;
        enter();
        while (ManagerModeBase.Instance == null) yield return true;
        var match = ManagerModeBase.Instance;
        // Only campaign lands have spawn sections. Their turns are emptied before the hero gets
        // control, so that no enemies come from them.
        if (ManagerMapBase.Instance is ManagerMapPVE land)
            foreach (var section in land.SpawnPoint) section.listTurnEnemy = new(0);
        // In a duel the rival remains, but without a mind he does not act.
        match.GetEnemy()?.autoController.RemoveAI();
        while (!match.mController.isControl) yield return true;
        foreach (var hero in match.listPlayers)
        {
            // The base value is raised first, because SetFullHp fills up to the maximum that holds
            // at that moment.
            hero.stat.health.BaseValue = 10_000;
            hero.stat.physicalDamage.BaseValue = 200;
            hero.stat.physicalDefense.BaseValue = 40;
            hero.stat.SetFullHp();
        }
        recorder.Begin();
        foreach (var _ in stay(recorder))
        {
            ManagerMapBase.Instance.numEnemy = 1;          // keeps the gates closed
            yield return true;
        }
        // ThrowPickups writes a summary of its own, which is kept; WalkAbout leaves it null and
        // gets the recorder's.
        recorder.OwnSummary ??= recorder.Summarize();
    }

    /// <summary>
    /// (int)Seconds / 8 gives 12 rounds, starting at 0 to 88. The script thus ends at 96, and the
    /// last four seconds have no input.
    /// </summary>
    static IEnumerable<bool> WalkAbout(FightRecorder recorder)
    {
        // every eight seconds: some steps to the right, an attack, some steps to the left, an attack
        var script = new Script(string.Join(' ', Enumerable.Range(0, (int)Seconds / 8).Select(round => 8 * round)
            .Select(start => $"D@{start}-{start + 2} J@{start + 2}-{start + 4} A@{start + 4}-{start + 6} J@{start + 6}-{start + 8}")));
        var health = ManagerModeBase.Instance!.mController.stat.health;
        var present = new HashSet<PoolIdentify>();
        for (float time = 0; time < Seconds; time += Clock.Tick)
        {
            script.Play(time);
            // Refilled below half, so that traps and weather can go on hurting him for the whole
            // visit without wearing him down.
            if (health.GetPercent() < 0.5f) health.SetPercent(1);
            var now = Engine.Stage.Current.FindAll<PoolIdentify>().ToHashSet();
            // Compared with the step before, so a thing counts once when it appears, and again if
            // it disappears and comes back.
            foreach (var thing in now.Except(present)) recorder.Count("meets " + NameOf(thing));
            present = now;
            yield return true;
        }
    }

    /// <summary>The name of a pooled object without its number.</summary>
    static string NameOf(Component thing) => thing.Object.Name.TrimEnd("_0123456789".ToCharArray());

    /// <summary>Throws ten of each pickup, out of the hero's reach.</summary>
    static IEnumerable<bool> ThrowPickups(FightRecorder recorder)
    {
        var match = ManagerModeBase.Instance!;
        var from = new Vector2(10, 1);
        // Per name, the greatest height, the greatest distance to either side and the time last
        // seen. Pickups with the same name share one entry.
        var seen = new SortedDictionary<string, (float Up, float Aside, float Seconds)>(StringComparer.Ordinal);
        for (int i = 0; i < 10; i++)
        {
            match.DropGold(1, new(1, 1), from);
            ManagerModeBase.ThrowEventCoin(from, 1);
            SmartPool.Instance.Spawn("Pickup/Soul", from).Get<SoulInGame>()!.ThrowSoul(1);
            match.CreateAccessory(new Item(TypeResources.Materials, 1, 1), from);
            match.CreateBonus(TypeBonusInMap.HP, from);
        }
        for (float time = 0; time < 25; time += Clock.Tick)
        {
            foreach (var thing in Engine.Stage.Current.FindAll<Pickup>())
            {
                // A name not seen before starts at zeros, so a pickup that only falls has a height
                // of 0, not a negative one.
                var (up, aside, _) = seen.GetValueOrDefault(NameOf(thing));
                var way = thing.Object.WorldPosition - from;
                // The time is overwritten at each sight and so ends as the last moment at which
                // one of them was there. Watching stops at 25 seconds, so a pickup that outlasts
                // this shows about 25.
                seen[NameOf(thing)] = (MathF.Max(up, way.Y), MathF.Max(aside, MathF.Abs(way.X)), time);
            }
            yield return true;
        }
        // Distances are multiplied by 100 for centimetres: 1.5 becomes 150 cm.
        recorder.OwnSummary = [.. seen.Select(one => FormattableString.Invariant(
            $"{one.Key} flies up, aside, and is gone after @{100 * one.Value.Up:0} cm, {100 * one.Value.Aside:0} cm, {one.Value.Seconds:0.0} s"))];
    }
}
