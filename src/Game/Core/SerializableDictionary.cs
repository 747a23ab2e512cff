/*
 * Stores a dictionary as a JSON object with two arrays, in which equal positions form an entry.
 * Serializing a subclass leads through its converter attribute to the factory, which builds a
 * converter for that exact type; this in turn calls the map through a non-generic interface. The
 * lists are only a copy for storage: writing refills them from the dictionary, and reading
 * replaces them and then rebuilds the dictionary.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Krelo.Core;

/// <summary>A dictionary that is stored as two parallel lists, <c>keys</c> and <c>values</c>. The stored subclasses name the JSON converter.</summary>
public class SerializableDictionary<TKey, TValue> : Dictionary<TKey, TValue>, ITwoLists where TKey : notnull
{
    public List<TKey> keys = [];
    public List<TValue> values = [];

    /// <summary>Fills the two lists from the dictionary.</summary>
    public void BeforeSaving()
    {
        keys.Clear();
        values.Clear();
        foreach (var (key, value) in this)
        {
            keys.Add(key);
            values.Add(value);
        }
    }

    /// <summary>Fills the dictionary from the two lists. Surplus elements of the longer list are ignored.</summary>
    public void AfterLoading()
    {
        Clear();
        // The indexer lets a repeated key keep its last value, where Add would throw: keys 1, 2, 1
        // with values 5, 6, 7 give 1:7 and 2:6.
        for (int i = 0; i < Math.Min(keys.Count, values.Count); i++) this[keys[i]] = values[i];
    }

    /// <summary>The content as it was last saved or loaded, without later changes.</summary>
    public override string ToString()
    {
        var text = string.Join("&", keys.Zip(values, (key, value) => UtilityGame.Format("{0}:{1}", key, value)));
        return text == "" ? "Empty!" : text;
    }

    void ITwoLists.Write(Utf8JsonWriter writer, JsonSerializerOptions options)
    {
        // Without this, changes made since the last save or load would be missing from the output.
        BeforeSaving();
        writer.WriteStartObject();
        // The field names are the stored names, so renaming a field makes existing data
        // unreadable.
        writer.WritePropertyName(nameof(keys));
        JsonSerializer.Serialize(writer, keys, options);
        writer.WritePropertyName(nameof(values));
        JsonSerializer.Serialize(writer, values, options);
        writer.WriteEndObject();
    }

    void ITwoLists.Read(JsonElement record, JsonSerializerOptions options)
    {
        // A missing property leaves the list as it was, and a JSON null empties it.
        if (record.TryGetProperty(nameof(keys), out var list)) keys = list.Deserialize<List<TKey>>(options) ?? [];
        if (record.TryGetProperty(nameof(values), out list)) values = list.Deserialize<List<TValue>>(options) ?? [];
        AfterLoading();
    }
}

[JsonConverter(typeof(TwoListsConverter))]
public sealed class DictionaryOfStringAndString : SerializableDictionary<string, string>;

[JsonConverter(typeof(TwoListsConverter))]
public sealed class DictionaryOfNumberAndNumber : SerializableDictionary<int, int>;

/// <summary>
/// Spares the converter from knowing the key and value types.
/// </summary>
interface ITwoLists
{
    void Write(Utf8JsonWriter writer, JsonSerializerOptions options);
    void Read(JsonElement record, JsonSerializerOptions options);
}

sealed class TwoListsConverter : JsonConverterFactory
{
    public override bool CanConvert(Type typeToConvert) => typeToConvert.IsAssignableTo(typeof(ITwoLists));

    public override JsonConverter CreateConverter(Type typeToConvert, JsonSerializerOptions options) =>
        (JsonConverter)Activator.CreateInstance(typeof(Converter<>).MakeGenericType(typeToConvert))!;

    sealed class Converter<T> : JsonConverter<T> where T : ITwoLists, new()
    {
        public override T Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
        {
            var map = new T();
            // Parsing consumes the whole value, which leaves the reader on its last token, as the
            // serializer requires.
            map.Read(JsonElement.ParseValue(ref reader), options);
            return map;
        }

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => value.Write(writer, options);
    }
}
