/*
 * Opens a stage for each folder in parallel, asks the types of that namespace through Answers, and
 * gathers the rows in one shared dictionary, which is compared once all folders are done.
 * Instances come from a type's own Instance property or else from Find, which searches the tables
 * and the player's data beforehand.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using Krelo.Boot;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Gallery.Tests;

/// <summary>What the tables hold when the game has read them, and what the rules answer, each by itself: in "answers.txt".</summary>
public class AnswersTests
{
    /// <summary>
    /// Matched as the whole namespace after "Krelo.", so nested namespaces don't count. "Data" also
    /// brings in the tables.
    /// </summary>
    static readonly string[] folders = ["Core", "Data", "Profile", "Ui", "Combat", "Skills", "Heroes", "Modes", "HeroRooms", "Charms", "Shop", "Events", "Quests", "Pvp", "Menu"];

    [Fact]
    public void Tables_and_rules_say_what_they_said()
    {
        var answers = new ConcurrentDictionary<string, List<string>>();
        // Without buffering, threads take one folder at a time, so none waits in a batch behind a
        // slow one.
        Parallel.ForEach(Partitioner.Create(folders, EnumerablePartitionerOptions.NoBuffering), folder =>
        {
            using var stage = Open();
            // The second name in a path is the table, or the only name if there is just one:
            // ".units.rows.cost" goes to "tables rows" as "cost".
            if (folder == "Data")
                foreach (var table in Answers.Below("", ObjectDataManager.Instance).GroupBy(cell => cell.Path.Split('.')[..Math.Min(3, cell.Path.Count(c => c == '.') + 1)].Last()))
                    answers["tables " + table.Key] = Answers.Rows(table.Select(cell => (cell.Path[(cell.Path.IndexOf(table.Key) + table.Key.Length)..].TrimStart('.'), cell.Value)));
            var known = new Dictionary<Type, object>();
            foreach (var root in (object[])[ObjectDataManager.Instance, GameManager.Instance.dataPlayerCreated, GameManager.Instance.dataAccount, GameManager.Instance.currentDataPlayer!])
                Find(root, known, 0);
            // The ordinal order keeps calls in the same sequence on each run, in case one affects
            // a later one. Without an instance, only static methods are asked.
            foreach (var type in typeof(GameParts).Assembly.GetTypes().Where(type => type.Namespace == "Krelo." + folder && !type.Name.StartsWith('<')).OrderBy(type => type.FullName, StringComparer.Ordinal))
                if (Answers.Asked(type, One(type) ?? known.GetValueOrDefault(type)).ToList() is { Count: > 0 } said) answers[$"{folder} {type.Name}"] = Answers.Rows(said);
        });
        Book.Compare("answers.txt", answers);
    }

    /// <summary>
    /// Seed, calendar and server time are fixed, so that answers don't depend on when the test
    /// runs.
    /// </summary>
    static Stage Open()
    {
        var stage = new Stage(new() { Seed = 7, Calendar = () => new(2026, 6, 1, 12, 0, 0) });
        Menus.Open(40);
        LanguageManager.Instance.SetLanguage(LanguageType.English);
        (UtilityGame.currentTimeServerTimeZoneZero, UtilityGame.haveTimeServer) = (new(2026, 6, 1, 12, 0, 0), true);
        for (int i = 0; i < 30; i++) stage.Update();
        return stage;
    }

    /// <summary>
    /// FlattenHierarchy finds an Instance inherited from a base class; the type check refuses one
    /// that returns another type.
    /// </summary>
    static object? One(Type type) =>
        !type.ContainsGenericParameters && type.GetProperty("Instance", BindingFlags.Static | BindingFlags.Public | BindingFlags.FlattenHierarchy) is { } one && one.PropertyType == type ? one.GetValue(null) : null;

    /// <summary>The first thing of each kind.</summary>
    static void Find(object? thing, Dictionary<Type, object> known, int depth)
    {
        // Strings must stop here, because they are enumerable too. Below, TryAdd keeps the first
        // object of a type and also ends loops, as a known type isn't entered again.
        if (thing is null or string or Delegate || depth > 8 || thing.GetType().IsPrimitive) return;
        if (thing is IEnumerable list)
            foreach (var one in list.Cast<object?>().Take(3)) Find(one, known, depth + 1);
        else if (thing.GetType().Namespace?.StartsWith("Krelo") == true && known.TryAdd(thing.GetType(), thing))
            foreach (var field in thing.GetType().GetFields()) Find(field.GetValue(thing), known, depth + 1);
    }
}
