using System.Text.Json;

namespace Krelo.Engine;

/// <summary>Reads lists from the files of figures. LINQ would delay the first frame, because .NET compiles its methods for each type of entry.</summary>
static class JsonLists
{
    public static T[] Read<T>(this JsonElement list, Func<JsonElement, T> read)
    {
        var all = new T[list.GetArrayLength()];
        int i = 0;
        foreach (var entry in list.EnumerateArray()) all[i++] = read(entry);
        return all;
    }
}
