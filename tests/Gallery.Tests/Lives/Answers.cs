/*
 * Turns objects and method results into short text rows. Below walks an object depth-first and
 * yields plain values with their paths; Parts supplies the members, and Plain decides where the
 * walk ends. Asked calls a type's methods with combinations from samples and sends the results
 * through Below. Rows groups either kind of pair by name. Below and Asked are lazy, so calls
 * happen while the caller enumerates.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>Asks things whatever can be asked with a few small values, and says what they answer.</summary>
static class Answers
{
    const int Deepest = 14, MostWords = 60, MostCalls = 250, Shown = 60;
    /// <summary>
    /// DeclaredOnly, because Parts climbs the base types itself and would otherwise list inherited
    /// members repeatedly.
    /// </summary>
    const BindingFlags Own = BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    /// <summary>
    /// The keys also decide what is asked: IsQuestion rejects a method with a parameter that is
    /// neither an enum nor of a type listed here.
    /// </summary>
    static readonly Dictionary<Type, object[]> samples = new()
    {
        [typeof(int)] = [0, 1, 2, 5, 14, 60, -1], [typeof(long)] = [0L, 1L, 999L, 1_234_567L], [typeof(bool)] = [false, true], [typeof(float)] = [0f, 0.5f, 3f, 100f],
        [typeof(double)] = [0d, 0.5, 3d, 100d], [typeof(string)] = ["", "gold", "12"], [typeof(TimeSpan)] = [TimeSpan.Zero, TimeSpan.FromSeconds(100_000)],
        [typeof(DateTime)] = [new DateTime(2026, 6, 1, 12, 0, 0), new DateTime(2026, 12, 31, 23, 59, 59)],
    };

    /// <summary>What lies in a thing and below it, each with its path. The places in lists aren't told: values are told in their order.</summary>
    public static IEnumerable<(string Path, string Value)> Below(string path, object? thing, HashSet<object>? above = null)
    {
        // Holds the objects on the current path, compared by reference, so that two equal records
        // aren't taken for a loop.
        above ??= new(ReferenceEqualityComparer.Instance);
        if (Plain(thing) is { } said) yield return (path, said);
        else if (above.Count < Deepest && above.Add(thing!))
        {
            foreach (var (name, part) in Parts(thing!))
                foreach (var found in Below(path + name, part, above)) yield return found;
            // Only ancestors block, so an object that two siblings share is told under both.
            above.Remove(thing!);
        }
    }

    /// <summary>
    /// Null tells Below to look inside. Floats come before IFormattable to be rounded to five
    /// digits: 1234567f becomes 1.2346E+06. Scene objects and widgets give only their type's name,
    /// which ends the walk there.
    /// </summary>
    static string? Plain(object? value) => value switch
    {
        null => "none",
        string text => Witness.Plain(text.ReplaceLineEndings("|")),
        float or double => Convert.ToDouble(value).ToString("G5", CultureInfo.InvariantCulture),
        DateTime time => time.ToString("s", CultureInfo.InvariantCulture),
        SceneObject or Delegate or Type or Stage or Widget => value.GetType().Name,
        IFormattable number => number.ToString(null, CultureInfo.InvariantCulture),
        _ => value.GetType().IsPrimitive ? value.ToString() : null,
    };

    static IEnumerable<(string Name, object? Value)> Parts(object thing)
    {
        // Must precede IEnumerable, which a dictionary is too. Values keep the map's own path, so
        // Rows doesn't mix them with the keys.
        if (thing is IDictionary map)
            foreach (DictionaryEntry entry in map)
            {
                yield return (".key", entry.Key);
                yield return ("", entry.Value);
            }
        else if (thing is IEnumerable list)
            foreach (var one in list) yield return ("", one);
        else
            for (var type = thing.GetType(); type is { Namespace: not null } && type.Namespace.StartsWith("Krelo") && type != typeof(Component); type = type.BaseType)
            {
                foreach (var field in type.GetFields(Own).Where(field => !field.IsStatic)) yield return ("." + field.Name, field.GetValue(thing));
                // Getters run through Ask, so one that throws contributes the exception's name
                // instead of ending the walk.
                foreach (var property in type.GetProperties(Own).Where(one => one.CanRead && one.GetIndexParameters().Length == 0 && !one.GetMethod!.IsStatic))
                    yield return ("." + property.Name, Ask(property.GetMethod!, thing));
            }
    }

    static object? Ask(MethodInfo question, object? thing, params object[] values)
    {
        try { return question.Invoke(thing, values); }
        catch (TargetInvocationException error) { return error.InnerException!.GetType().Name; }
    }

    /// <summary>Each name with all its values: the first of them, how many there are, and numbers added up.</summary>
    public static List<string> Rows(IEnumerable<(string Name, string Value)> all) => [.. all.GroupBy(one => one.Name, one => one.Value).Select(row => $"{row.Key} {Row([.. row])}".Trim())];

    static string Row(List<string> values)
    {
        // Merges only neighbours, which keeps the order visible: 1 1 2 1 becomes 1*2 2 1.
        var runs = new List<(string Value, int Times)>();
        foreach (var value in values)
            if (runs.Count > 0 && runs[^1].Value == value) runs[^1] = (value, runs[^1].Times + 1);
            else runs.Add((value, 1));
        var text = string.Join(' ', runs.Select(run => run.Times == 1 ? run.Value : $"{run.Value}*{run.Times}"));
        if (text.Length <= Shown) return text;
        double sum = 0;
        // Parses and adds in one pass; a value that isn't a number, or a sum that isn't finite,
        // ends it and no sum is shown.
        bool isSum = values.TrueForAll(value => double.TryParse(value, CultureInfo.InvariantCulture, out double number) && double.IsFinite(sum += number));
        return string.Create(CultureInfo.InvariantCulture, $"{text[..Shown]}… {values.Count}{(isSum ? $" make {sum:G6}" : "")} {Letters.Of(string.Join(' ', values))}");
    }

    /// <summary>Each method that hands something out, with its answers.</summary>
    public static IEnumerable<(string Name, string Answer)> Asked(Type type, object? thing) =>
        from method in type.GetMethods(Own)
        where IsQuestion(method) && (method.IsStatic || thing != null)
        orderby method.ToString()
        let answers = Choices(method.GetParameters()).Take(MostCalls)
            .Select(values => string.Join(' ', Below("", Ask(method, thing, values)).Take(MostWords).Select(word => word.Value)))
        from answer in answers
        select (method.Name, answer);

    /// <summary>
    /// Property accessors have special names, generic methods can't be invoked without type
    /// arguments, and overrides such as ToString are traced to object by their base definition.
    /// </summary>
    static bool IsQuestion(MethodInfo method) => method.ReturnType != typeof(void) && method.ReturnType != typeof(IEnumerator) && !method.IsSpecialName && !method.IsGenericMethod && !method.Name.StartsWith('<')
        && method.GetCustomAttribute<OfferedAttribute>() == null && method.GetBaseDefinition().DeclaringType != typeof(object)
        && Array.TrueForAll(method.GetParameters(), one => one.ParameterType.IsEnum || samples.ContainsKey(one.ParameterType));

    /// <summary>
    /// Without parameters there is one empty choice, so the method is called once. The last
    /// parameter varies fastest: three ints make 7*7*7 = 343 choices, and MostCalls ends them while
    /// the first is 60, before -1.
    /// </summary>
    static IEnumerable<object[]> Choices(ParameterInfo[] parameters) =>
        parameters.Length == 0 ? [[]]
            : from first in parameters[0].ParameterType.IsEnum ? Enum.GetValues(parameters[0].ParameterType).Cast<object>() : samples[parameters[0].ParameterType]
              from rest in Choices(parameters[1..])
              select (object[])[first, .. rest];
}
