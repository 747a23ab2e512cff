/*
 * Finds by reflection each concrete action and decision class of the AI assembly and creates it
 * once for each combination of its simple settings. Give puts the actions into a hero's mind in
 * turn, chosen by the time, while Answers asks the decisions and writes a digit for each. Both
 * lists are sorted by name, so that the positions stay the same from run to run.
 */
using System.Reflection;
using Krelo.Ai;
using Krelo.Combat;

namespace Krelo.Gallery.Tests;

/// <summary>All that a mind's text can tell a hero to do, and all that it can ask, with each choice of their words.</summary>
static class Orders
{
    /// <summary>
    /// Must stand above the two lists: static initializers run in the order of the text, and Each
    /// reads these values.
    /// </summary>
    static readonly int[] numbers = [1, 4];

    public static IReadOnlyList<AIAction> All { get; } = Each<AIAction>();
    static readonly IReadOnlyList<AIDecision> questions = Each<AIDecision>();

    /// <summary>One order after the other, each for some seconds.</summary>
    public static void Give(PlayerController hero, float time, float each)
    {
        if (PlayerAI.Of(hero) is not { stateController: { } text }) return;
        // With 2 seconds each, time 7 gives order 3; after the last order it begins again.
        string name = "order " + (int)(time / each) % All.Count;
        // The state is replaced only when the order changes, so a running action is not restarted
        // at every call.
        if (text.currentState.name != name) text.currentState = new(name) { action = All[(int)(time / each) % All.Count] };
    }

    /// <summary>"0110…": what he would answer now.</summary>
    public static string Answers(PlayerController hero)
    {
        if (PlayerAI.Of(hero) is not { } mind) return "";
        int slot = mind.SkillIndexCanUse;
        var alone = new AIStateController(mind, new("asked"));
        string answers = string.Concat(questions.Select(question => question.Decide(alone) ? '1' : '0'));
        // Deciding may change the chosen skill, so it is put back, and asking leaves that choice
        // as it was.
        mind.SkillIndexCanUse = slot;
        return answers;
    }

    static List<T> Each<T>() where T : class
    {
        List<T> all = [];
        foreach (var type in typeof(T).Assembly.GetTypes().Where(type => type.IsAssignableTo(typeof(T)) && !type.IsAbstract)
            .OrderBy(type => type.Name, StringComparer.Ordinal))
        {
            List<T> ways = [(T)Activator.CreateInstance(type)!];
            foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Instance).OrderBy(field => field.Name, StringComparer.Ordinal))
            {
                object[] values = field.FieldType == typeof(bool) ? [false, true] : field.FieldType.IsEnum ? [.. Enum.GetValues(field.FieldType).Cast<object>()]
                    : field.FieldType == typeof(int) ? [.. numbers.Cast<object>()] : field.FieldType == typeof(float) ? [1.5f, 4f] : [];
                // Each field multiplies the ways: a bool and an int make 2 * 2 = 4. Fields of
                // other types keep their defaults.
                if (values.Length > 0) ways = [.. from way in ways from value in values select With(way, field, value)];
            }
            all.AddRange(ways);
        }
        return all;
    }

    static T With<T>(T way, FieldInfo field, object value) where T : class
    {
        var copy = (T)Activator.CreateInstance(way.GetType())!;
        foreach (var other in way.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance)) other.SetValue(copy, other.GetValue(way));
        field.SetValue(copy, value);
        return copy;
    }
}
