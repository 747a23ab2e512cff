/*
 * Builds the fights that show the creatures of the content folder, several for each creature. A
 * fight has a name, a setup that gets the recorder and, except for the late boss fight, a callback
 * that gets the time and plays the hero. The setup opens a TestBattle and stores a delegate in its
 * Begin, so enemies are added there and not while the battle is being opened. Standing and evading
 * heroes share CreateFight and differ only in their script of keys.
 */
using Krelo.Ai;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>Every enemy and boss against a hero who stands still, one who evades, and one who fights back.</summary>
static class CreatureBouts
{
    /// <summary>
    /// Negative ids are dropped, and sorting by id keeps the order of the fights stable. A boss is
    /// known only by this list of ids: one that is left out gets the crowd fight instead of the
    /// late one, and the shorter variants of the others.
    /// </summary>
    static readonly (int Id, string Name, bool IsBoss)[] creatures =
        [.. CreatureReader.ReadAll(Path.Combine(Folders.Content, "creatures")).All.Where(one => one.Id >= 0).OrderBy(one => one.Id)
            .Select(one => (one.Id, one.Name.ToLowerInvariant().Replace(' ', '-'), one.Id is 7 or 14 or 15 or 23 or 31 or 38 or 46))];

    public static IEnumerable<TestFight> All =>
    [
        .. creatures.Select(one => CreateFight(one, "stands", "")),
        .. creatures.Select(one => CreateFight(one, "leaves", "A@2-3 L@3.2 D@4-6 K@5 K@6.5 L@7 D@8-9 A@9.2-11 L@10 K@11.5")),
        .. creatures.Select(one => FightToDeath(one)),
        .. creatures.Select(one => CreateFight(one, "twice", "K@3 J@3.2 J@5-7", special: true)),
        .. creatures.Where(one => !one.IsBoss).Select(one => FightWithOthers(one)),
        .. creatures.Where(one => one.IsBoss).Select(one => FightAtLowHealth(one)),
    ];

    /// <summary>Distance from the hero at which it starts.</summary>
    static float StartDistance((int Id, string Name, bool IsBoss) one) => one.Id switch { 7 => -7, 23 => 7.4f, 31 or 38 => 5, 46 => 4, 43 => 2, _ => 3.2f };

    /// <summary>One enemy against a hero whose keys follow a script.</summary>
    static TestFight CreateFight((int Id, string Name, bool IsBoss) one, string how, string keys, bool special = false)
    {
        var script = new Script(keys);
        return new($"creatures/{one.Id:00}-{one.Name}/{how}", one.IsBoss ? 30 : 14, recorder =>
        {
            // The remainder varies the hero among five: id 8 meets hero 3 here, hero 4 in the
            // crowd and hero 0 in the fight to the death.
            var field = TestBattle.Open(recorder, one.Id % 5, isIcy: LandOf(one.Id) == 2);
            field.Begin = () => field.Add("it", one.Id, StartDistance(one), special: special);
        }, script.Play);
    }

    static int LandOf(int id) => TestField.Data.LandOf(id);

    /// <summary>A hero fights the enemy until it is dead.</summary>
    static TestFight FightToDeath((int Id, string Name, bool IsBoss) one)
    {
        // The setup assigns both variables and the callback reads them at each step, so the setup
        // has to run first.
        SimpleFighter? fighter = null;
        TestBattle field = null!;
        return new($"creatures/{one.Id:00}-{one.Name}/beaten", one.IsBoss ? 40 : 16, recorder =>
        {
            field = TestBattle.Open(recorder, (one.Id + 2) % 5, skills: [1, 3, 4, 3], isIcy: LandOf(one.Id) == 2);
            field.Begin = () =>
            {
                field.KeepsAlive = false;
                // The base value is raised before SetFullHp, which then fills the health up to the
                // new maximum.
                field.Hero.stat.health.BaseValue = 60_000;
                field.Hero.stat.SetFullHp();
                field.Add("it", one.Id, StartDistance(one), health: one.IsBoss ? 9000 : 1500);
            };
            fighter = new(Stage.Current);
        }, time => { if (time > 1.5f && field.listEnemies.Count > 0) fighter!.Play(); });
    }

    /// <summary>The enemy comes from the left with one of its kind and another enemy of its land.</summary>
    static TestFight FightWithOthers((int Id, string Name, bool IsBoss) one)
    {
        var script = new Script("J@4-6 A@6-6.2 J@6.3-9");
        return new($"creatures/{one.Id:00}-{one.Name}/crowd", 10, recorder =>
        {
            var field = TestBattle.Open(recorder, (one.Id + 1) % 5, isIcy: LandOf(one.Id) == 2);
            field.Begin = () =>
            {
                field.Add("it", one.Id, -4);
                field.Add("another", one.Id, 6);
                // The index runs from 0 to 4 and must exist in the list of the land. Id 12 takes
                // the entry at index 2, which may be its own kind.
                field.Add("friend", TestField.Data.listEnemyCollection[LandOf(one.Id)].enemyIds[one.Id % 5], -5);
            };
        }, script.Play);
    }

    /// <summary>A boss below half of its health, where some attacks change, until its death.</summary>
    static TestFight FightAtLowHealth((int Id, string Name, bool IsBoss) one) => new($"creatures/{one.Id:00}-{one.Name}/late", 45, recorder =>
    {
        var field = TestBattle.Open(recorder, 0, isIcy: LandOf(one.Id) == 2);
        field.Begin = () =>
        {
            field.KeepsAlive = false;
            field.Hero.stat.health.BaseValue = 1e6f;
            field.Hero.bonusDef = 0;
            field.Hero.stat.SetFullHp();
            var boss = field.Add("it", one.Id, StartDistance(one));
            // The boss is added with its own health, and its phases are then forced by time: 45%
            // after 1 second, 20% after 16.
            boss.After(1, () => boss.stat.health.SetPercent(0.45f));
            boss.After(16, () => boss.stat.health.SetPercent(0.2f));
            // Repeated every quarter of a second, so that a blow which doesn't kill the boss is
            // followed by another.
            boss.After(32, () => boss.TakeDamageCharacter(new() { damage = 1e7f, canHurt = true, reduceDamage = 1 }), every: 0.25f);
        };
    });
}
