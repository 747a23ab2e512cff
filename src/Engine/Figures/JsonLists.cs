using System.Text.Json;

namespace Krelo.Engine;

/// <summary>Lists in the files of figures. Plain loops: the first picture waits for them, and .NET compiles a query anew for every kind of entry.</summary>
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
