using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Krelo.Balance;

/// <summary>Finds all records of the tables that have a price, by reflection, so that new kinds of offers are checked without a change here.</summary>
static class PricedRecords
{
    static readonly ConditionalWeakTable<ObjectDataManager, List<object>> known = [];

    public static IReadOnlyList<object> In(ObjectDataManager data) => known.GetValue(data, static data =>
    {
        var found = new List<object>();
        Search(data, found, new(ReferenceEqualityComparer.Instance));
        return found;
    });

    /// <summary>Searches an object and everything that it refers to.</summary>
    static void Search(object thing, List<object> found, HashSet<object> seen)
    {
        var type = thing.GetType();
        if (type.IsPrimitive || type.IsEnum || thing is string || !seen.Add(thing)) return;
        if (thing is IEnumerable all)
        {
            foreach (var one in all)
                if (one != null) Search(one, found, seen);
        }
        else if (IsRecordType(type))
        {
            var fields = FieldsOf(type);
            if (fields.Exists(IsPrice)) found.Add(thing);
            foreach (var field in fields)
                if (field.GetValue(thing) is { } inside) Search(inside, found, seen);
        }
    }

    static bool IsRecordType(Type type) => type.Namespace == typeof(ObjectDataManager).Namespace;

    static readonly Dictionary<Type, List<FieldInfo>> fields = [];

    static List<FieldInfo> FieldsOf(Type type)
    {
        if (fields.TryGetValue(type, out var known)) return known;
        known = [];
        for (var part = type; part != null && IsRecordType(part); part = part.BaseType)
            known.AddRange(part.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly));
        return fields[type] = known;
    }

    static readonly Type[] priceTypes = [typeof(int), typeof(float), typeof(Item), typeof(List<Item>), typeof(ItemGroup)];

    /// <summary>Whether a field is a price to pay. What the player gets for selling an item is none.</summary>
    static bool IsPrice(FieldInfo field) => priceTypes.Contains(field.FieldType)
        && field.Name.Contains("price", StringComparison.OrdinalIgnoreCase) && !field.Name.Contains("sell", StringComparison.OrdinalIgnoreCase);
}
