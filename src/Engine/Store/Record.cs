using System.Buffers;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Reflection;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Krelo.Engine;

/// <summary>Converts plain objects to JSON and back.</summary>
/// <remarks>
/// The keys are the public fields in the order of their declaration, those of base classes first; <c>[JsonInclude]</c> adds a private field or a property,
/// <c>[NonSerialized]</c> leaves a field out. Fields without a key keep the values of a new object; unknown keys are ignored.
/// </remarks>
public static class Record
{
    static readonly JsonSerializerOptions options = new()
    {
        IncludeFields = true,
        AllowTrailingCommas = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        NumberHandling = JsonNumberHandling.AllowReadingFromString | JsonNumberHandling.AllowNamedFloatingPointLiterals,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        Converters = { new PointConverter() },
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { KeepFields } },
    };

    public static string Write(object record) => JsonSerializer.Serialize(record, record.GetType(), options);

    /// <summary>Writes the same text as UTF-8.</summary>
    internal static void Write(object record, IBufferWriter<byte> to)
    {
        using var json = new Utf8JsonWriter(to, new() { Encoder = options.Encoder });
        JsonSerializer.Serialize(json, record, record.GetType(), options);
    }

    /// <summary>Throws a <see cref="JsonException"/> that names the field and its place in the text.</summary>
    public static T Read<T>(string json) => (T)Read(json, typeof(T));

    static object Read(string json, Type type)
    {
        try { return JsonSerializer.Deserialize(json, type, options) ?? throw new JsonException("There is no record in the text."); }
        catch (JsonException error)
        {
            throw new JsonException($"A text is no {type.Name}: {error.Message}", error.Path, error.LineNumber, error.BytePositionInLine, error);
        }
    }

    /// <summary>Returns false and logs a warning if the text can't be read.</summary>
    public static bool TryRead<T>(string json, [MaybeNullWhen(false)] out T record)
    {
        bool isRead = TryRead(json, typeof(T), out var found);
        record = isRead ? (T)found! : default;
        return isRead;
    }

    /// <summary>Reads a record of a type that is only known at run time. Returns false and logs a warning if the text can't be read.</summary>
    public static bool TryRead(string json, Type type, [NotNullWhen(true)] out object? record)
    {
        try
        {
            record = Read(json, type);
            return true;
        }
        catch (JsonException error)
        {
            Journal.Warn(error.Message);
            record = null;
            return false;
        }
    }

    static void KeepFields(JsonTypeInfo type)
    {
        if (type.Kind != JsonTypeInfoKind.Object) return;
        var kept = new List<(int Depth, int Order, JsonPropertyInfo Member)>();
        foreach (var member in type.Properties)
            if (member.AttributeProvider is MemberInfo info && FieldOf(info) is { } field && !field.IsDefined(typeof(NonSerializedAttribute)))
                kept.Add((DepthOf(field.DeclaringType), field.MetadataToken, member));
        kept.Sort((a, b) => (a.Depth, a.Order).CompareTo((b.Depth, b.Order)));
        type.Properties.Clear();
        foreach (var (_, _, member) in kept) type.Properties.Add(member);
    }

    /// <summary>The field itself, or the backing field of a property with <c>[JsonInclude]</c>.</summary>
    static FieldInfo? FieldOf(MemberInfo member) => member as FieldInfo
        ?? (member.IsDefined(typeof(JsonIncludeAttribute))
            ? member.DeclaringType!.GetField($"<{member.Name}>k__BackingField", BindingFlags.Instance | BindingFlags.NonPublic)
            : null);

    static int DepthOf(Type? type) => type == null ? 0 : 1 + DepthOf(type.BaseType);

    /// <summary>Points are stored as <c>{"x":1,"y":2}</c>.</summary>
    sealed class PointConverter : JsonConverter<Vector2>
    {
        struct Point { public float x, y; }

        public override Vector2 Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
        {
            var point = JsonSerializer.Deserialize<Point>(ref reader, options);
            return new(point.x, point.y);
        }

        public override void Write(Utf8JsonWriter writer, Vector2 value, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, new Point { x = value.X, y = value.Y }, options);
    }
}
