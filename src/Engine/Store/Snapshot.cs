using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.InteropServices;

namespace Krelo.Engine;

/// <summary>Makes deep copies of records, fast enough to be used during a match.</summary>
/// <remarks>Converting a long record to JSON takes milliseconds, copying it a twentieth of that: so the game's thread copies, and another thread
/// converts.</remarks>
static class Snapshot
{
    static readonly Func<object, object> shallow =
        typeof(object).GetMethod("MemberwiseClone", BindingFlags.Instance | BindingFlags.NonPublic)!.CreateDelegate<Func<object, object>>();
    static readonly ConcurrentDictionary<Type, Func<object, object>> copiers = new();

    public static object Of(object record) => CopierOf(record.GetType())(record);

    static Func<object, object> CopierOf(Type type) => copiers.TryGetValue(type, out var known) ? known : copiers[type] = Make(type);

    static Func<object, object> Make(Type type)
    {
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>)) return MethodFor(nameof(CopyList), type.GenericTypeArguments[0]);
        if (type.IsArray) return MethodFor(nameof(CopyArray), type.GetElementType()!);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>))
            return MethodFor(nameof(CopyTable), type.GenericTypeArguments);
        var parts = FieldsOf(type).Where(field => NeedsCopy(field.FieldType) && !field.IsDefined(typeof(NonSerializedAttribute))).ToArray();
        if (parts.Length == 0) return shallow;
        return record =>
        {
            var copy = shallow(record);
            foreach (var part in parts)
                if (part.GetValue(record) is { } value) part.SetValue(copy, Of(value));
            return copy;
        };
    }

    /// <summary>Whether a value of this type could change after the copy was made, and so has to be copied as well.</summary>
    static bool NeedsCopy(Type type) => !type.IsValueType && type != typeof(string) && !type.IsAssignableTo(typeof(Delegate));

    static IEnumerable<FieldInfo> FieldsOf(Type? type)
    {
        for (; type != null && type != typeof(object); type = type.BaseType)
            foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                yield return field;
    }

    static Func<object, object> MethodFor(string method, params Type[] items) =>
        typeof(Snapshot).GetMethod(method, BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(items).CreateDelegate<Func<object, object>>();

    static object CopyList<T>(object list)
    {
        var copy = new List<T>((List<T>)list);
        CopyItems(CollectionsMarshal.AsSpan(copy));
        return copy;
    }

    static object CopyArray<T>(object array)
    {
        var copy = (T[])((T[])array).Clone();
        CopyItems<T>(copy);
        return copy;
    }

    // Not field by field: a dictionary caches its key collection, which refers to the dictionary itself.
    static object CopyTable<TKey, T>(object table) where TKey : notnull
    {
        var from = (Dictionary<TKey, T>)table;
        var copy = new Dictionary<TKey, T>(from, from.Comparer);
        if (!NeedsCopy(typeof(T))) return copy;
        foreach (var (key, value) in from)
            if (value != null) copy[key] = (T)Of(value);
        return copy;
    }

    static void CopyItems<T>(Span<T> items)
    {
        if (!NeedsCopy(typeof(T))) return;
        var copier = CopierOf(typeof(T));
        foreach (ref var item in items)
            if (item != null) item = (T)copier(item);
    }
}
