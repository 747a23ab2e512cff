/*
 * Turns object graphs into compact bytes and back by walking their fields through reflection.
 * Write puts a hash of the record's layout first, then a table of strings, then the field values;
 * Read checks the hash and takes the parts in the same order. Each type gets a cached Serializer,
 * and composite ones delegate to those of their elements or fields. The stream holds no field
 * names, so both sides must visit the same fields in the same order, and each Write method must be
 * mirrored exactly by its Read.
 */
using System.Collections;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using Krelo.Engine;

namespace Krelo.Data;

/// <summary>Binary serializer for the content tables. It writes all fields of a record in order, and each string once. It needs no code for new
/// types.</summary>
/// <remarks>The build writes the tables and the game reads them at startup. A hash of all field names rejects data of another version.</remarks>
public static class DataPack
{
    /// <summary>
    /// DeclaredOnly matters because FieldsOf walks the base types itself; without it, inherited
    /// public and protected fields would be listed again for each subclass. Private fields,
    /// including those behind auto-properties, are part of the data.
    /// </summary>
    const BindingFlags Fields = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    public static void Write(Stream stream, object record)
    {
        var serializer = Serializer.Of(record.GetType());
        // The body goes to memory first, because the string table is complete only after all
        // values are written, yet it has to precede them for the reader.
        var body = new MemoryStream();
        var texts = new StringTable();
        serializer.WriteFields(new(body), texts, record);
        var writer = new BinaryWriter(stream);
        writer.Write(Serializer.HashOf(record.GetType()));
        texts.Write(writer);
        writer.Write(body.ToArray());
        // Flushes without disposing, so the stream stays open and remains the caller's to close.
        writer.Flush();
    }

    /// <summary>Fills the fields of an existing record. Throws if the data was written for other record types.</summary>
    public static void Read(byte[] bytes, object record)
    {
        var reader = new BinaryReader(new MemoryStream(bytes));
        // Checked before any field is set, so a mismatch leaves the record as it was. The hash
        // uses the record's runtime type, so pass the same type as was written.
        if (reader.ReadUInt64() != Serializer.HashOf(record.GetType())) throw new InvalidDataException("The baked tables don't fit this game. Build it again.");
        // The string table is read while the arguments are evaluated, which leaves the reader at
        // the start of the body when ReadFields begins.
        Serializer.Of(record.GetType()).ReadFields(reader, StringTable.Read(reader), record);
    }

    /// <summary>
    /// Works one way at a time: writing numbers the strings in known, reading fills all and looks
    /// them up by that number.
    /// </summary>
    sealed class StringTable
    {
        readonly Dictionary<string, int> known = [];
        string[] all = [];

        public int Of(string text)
        {
            // The count is taken before the entry is added, so the first string gets 0, the second
            // 1, and a repeated one keeps its number.
            if (!known.TryGetValue(text, out int place)) known[text] = place = known.Count;
            return place;
        }

        public string this[int place] => all[place];

        public void Write(BinaryWriter writer)
        {
            writer.Write7BitEncodedInt(known.Count);
            // The reader numbers strings by position, so they must come out in the order in which
            // Of added them. Entries must not be removed from known.
            foreach (var text in known.Keys) writer.Write(text);
        }

        public static StringTable Read(BinaryReader reader)
        {
            var texts = new StringTable { all = new string[reader.Read7BitEncodedInt()] };
            for (int i = 0; i < texts.all.Length; i++) texts.all[i] = reader.ReadString();
            return texts;
        }
    }

    /// <summary>Serializer for one type of value.</summary>
    abstract class Serializer
    {
        static readonly System.Collections.Concurrent.ConcurrentDictionary<Type, Serializer> serializers = new();

        /// <summary>
        /// One serializer per type is shared by all calls. Make may call Of again for an element
        /// type.
        /// </summary>
        public static Serializer Of(Type type) => serializers.GetOrAdd(type, Make);

        static Serializer Make(Type type)
        {
            // The order of the tests matters, as the last line takes whatever is left as a record
            // with fields. A new simple type, such as long, needs its own case above it.
            if (type == typeof(int) || type.IsEnum) return new IntSerializer(type);
            if (type == typeof(float)) return new FloatSerializer();
            if (type == typeof(bool)) return new BoolSerializer();
            if (type == typeof(string)) return new StringSerializer();
            if (type == typeof(Vector2)) return new VectorSerializer();
            if (type == typeof(Colour)) return new ColourSerializer();
            if (type.IsArray) return ListSerializerOf(type.GetElementType()!, isArray: true);
            if (type.IsAssignableTo(typeof(IDictionary))) return new DictionarySerializer(type);
            // Matches List itself; a class derived from it does not pass this test and is treated
            // as a record.
            if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>)) return ListSerializerOf(type.GetGenericArguments()[0], isArray: false);
            return new RecordSerializer(type);
        }

        /// <summary>
        /// The element type is known only at run time, so the generic class is built by reflection.
        /// Being typed, it can create a true T[] or List&lt;T&gt;.
        /// </summary>
        static Serializer ListSerializerOf(Type element, bool isArray) =>
            (Serializer)Activator.CreateInstance(typeof(ListSerializer<>).MakeGenericType(element), [isArray])!;

        public abstract void Write(BinaryWriter writer, StringTable texts, object? value);
        public abstract object? Read(BinaryReader reader, StringTable texts);
        /// <summary>
        /// RecordSerializer alone overrides this and ReadFields, so the outermost object must be a
        /// record: passing a bare list or dictionary throws.
        /// </summary>
        public virtual void WriteFields(BinaryWriter writer, StringTable texts, object record) => throw new NotSupportedException();
        public virtual void ReadFields(BinaryReader reader, StringTable texts, object record) => throw new NotSupportedException();
        /// <summary>
        /// The named parts that HashOf descends into. Simple types have none and add just their
        /// type name.
        /// </summary>
        protected virtual IEnumerable<(string Name, Type Type)> Parts => [];

        /// <summary>Hash (FNV-1a) of the names of all fields and types, including those of nested records.</summary>
        public static ulong HashOf(Type type)
        {
            var seen = new HashSet<Type>();
            ulong hash = 14695981039346656037;
            Add(type);
            return hash;

            void Add(Type part)
            {
                Mix(part.Name);
                // The name is mixed in before this test, so a repeated type still counts at each
                // use but is expanded once. This also ends the recursion for records that contain
                // their own type.
                if (!seen.Add(part)) return;
                // Renaming, adding or reordering a field changes the hash and so calls for newly
                // written data. Enum members are not mixed in, just the enum's type name.
                foreach (var (name, next) in Of(part).Parts)
                {
                    Mix(name);
                    Add(next);
                }
            }

            void Mix(string text)
            {
                foreach (char letter in text) hash = (hash ^ letter) * 1099511628211;
            }
        }

        sealed class IntSerializer(Type type) : Serializer
        {
            /// <summary>Cache of boxed small numbers, which are the most frequent ones.</summary>
            readonly object?[] small = new object?[256];

            public override void Write(BinaryWriter writer, StringTable texts, object? value)
            {
                int number = Convert.ToInt32(value);
                // Moves the sign to the lowest bit, so that small negative numbers stay short too:
                // 0, -1, 1, -2 become 0, 1, 2, 3. Unchanged, a negative number would take five
                // bytes.
                writer.Write7BitEncodedInt(number << 1 ^ number >> 31);
            }

            public override object Read(BinaryReader reader, StringTable texts)
            {
                int code = reader.Read7BitEncodedInt();
                // The cast turns negative codes into large ones, so a single comparison covers
                // both ends. Codes 0 to 255 stand for the numbers -128 to 127.
                if ((uint)code < small.Length && small[code] is { } known) return known;
                // Undoes the sign step of Write: code 5 gives 2 ^ -1 = -3, and code 4 gives 2 ^ 0
                // = 2.
                int number = (int)((uint)code >> 1) ^ -(code & 1);
                var value = type.IsEnum ? Enum.ToObject(type, number) : number;
                // The cache belongs to the serializer of one type, so boxed values of different
                // enums do not mix.
                return (uint)code < small.Length ? small[code] = value : value;
            }
        }

        sealed class FloatSerializer : Serializer
        {
            static readonly object zero = 0f;

            public override void Write(BinaryWriter writer, StringTable texts, object? value) => writer.Write((float)value!);
            /// <summary>
            /// Zeros share one box instead of allocating a new one each time.
            /// </summary>
            public override object Read(BinaryReader reader, StringTable texts) => reader.ReadSingle() is var number and not 0 ? number : zero;
        }

        sealed class BoolSerializer : Serializer
        {
            static readonly object yes = true, no = false;

            public override void Write(BinaryWriter writer, StringTable texts, object? value) => writer.Write((bool)value!);
            public override object Read(BinaryReader reader, StringTable texts) => reader.ReadBoolean() ? yes : no;
        }

        sealed class StringSerializer : Serializer
        {
            /// <summary>
            /// 0 stands for null and other strings are shifted by one, so null and an empty string
            /// stay distinct. The first string of the table is written as 1.
            /// </summary>
            public override void Write(BinaryWriter writer, StringTable texts, object? value) =>
                writer.Write7BitEncodedInt(value == null ? 0 : texts.Of((string)value) + 1);

            public override object? Read(BinaryReader reader, StringTable texts) => reader.Read7BitEncodedInt() is var place and > 0 ? texts[place - 1] : null;
        }

        sealed class VectorSerializer : Serializer
        {
            public override void Write(BinaryWriter writer, StringTable texts, object? value)
            {
                var point = (Vector2)value!;
                writer.Write(point.X);
                writer.Write(point.Y);
            }

            public override object Read(BinaryReader reader, StringTable texts) => new Vector2(reader.ReadSingle(), reader.ReadSingle());
        }

        sealed class ColourSerializer : Serializer
        {
            /// <summary>
            /// Stored as text in place, not through the string table. Colour.Parse must accept what
            /// ToString produces.
            /// </summary>
            public override void Write(BinaryWriter writer, StringTable texts, object? value) => writer.Write(value!.ToString()!);
            public override object Read(BinaryReader reader, StringTable texts) => Colour.Parse(reader.ReadString());
        }

        /// <summary>An array or a list.</summary>
        sealed class ListSerializer<T>(bool isArray) : Serializer
        {
            readonly Serializer item = Of(typeof(T));

            /// <summary>
            /// Elements have no field name, but their type must still enter the hash.
            /// </summary>
            protected override IEnumerable<(string, Type)> Parts => [("", typeof(T))];

            public override void Write(BinaryWriter writer, StringTable texts, object? value)
            {
                var list = (IList<T>?)value;
                // The length is shifted by one to make room for null: null is 0, an empty list 1,
                // three items 4. Read subtracts 1 and returns null for -1.
                writer.Write7BitEncodedInt(list == null ? 0 : list.Count + 1);
                for (int i = 0; i < list?.Count; i++) item.Write(writer, texts, list[i]);
            }

            public override object? Read(BinaryReader reader, StringTable texts)
            {
                int count = reader.Read7BitEncodedInt() - 1;
                if (count < 0) return null;
                if (isArray)
                {
                    var array = new T[count];
                    for (int i = 0; i < count; i++) array[i] = (T)item.Read(reader, texts)!;
                    return array;
                }
                var list = new List<T>(count);
                for (int i = 0; i < count; i++) list.Add((T)item.Read(reader, texts)!);
                return list;
            }
        }

        sealed class DictionarySerializer(Type type) : Serializer
        {
            readonly Type[] pair = Ancestor(type).GetGenericArguments();

            /// <summary>
            /// Climbs the base types until it reaches Dictionary, so that subclasses of it work as
            /// well. Fields added by such a subclass are not stored, just its entries.
            /// </summary>
            static Type Ancestor(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>) ? type : Ancestor(type.BaseType!);

            protected override IEnumerable<(string, Type)> Parts => pair.Select(part => ("", part));

            public override void Write(BinaryWriter writer, StringTable texts, object? value)
            {
                // The count is written as it is, with no code for null, so dictionary fields must
                // hold a map when written.
                var map = (IDictionary)value!;
                writer.Write7BitEncodedInt(map.Count);
                foreach (DictionaryEntry entry in map)
                {
                    Of(pair[0]).Write(writer, texts, entry.Key);
                    Of(pair[1]).Write(writer, texts, entry.Value);
                }
            }

            public override object Read(BinaryReader reader, StringTable texts)
            {
                // Unlike a record, the map is created through its parameterless constructor, which
                // the type must therefore have.
                var map = (IDictionary)Activator.CreateInstance(type)!;
                for (int left = reader.Read7BitEncodedInt(); left > 0; left--)
                {
                    var key = Of(pair[0]).Read(reader, texts)!;
                    map[key] = Of(pair[1]).Read(reader, texts);
                }
                return map;
            }
        }

        /// <summary>An object. Its type name is written only if it differs from the type of the field.</summary>
        sealed class RecordSerializer : Serializer
        {
            /// <summary>
            /// Marks for the byte before each nested record: null, exactly the declared type, or
            /// another type whose name follows.
            /// </summary>
            const byte None = 0, Same = 1, Other = 2;

            readonly Type type;
            readonly (FieldInfo Field, Serializer Serializer)[] fields;

            public RecordSerializer(Type type)
            {
                this.type = type;
                fields = [.. FieldsOf(type).Select(field => (field, (Serializer)new LazySerializer(field.FieldType)))];
            }

#pragma warning disable SYSLIB0050 // IsNotSerialized is obsolete only together with the old formatters
            /// <summary>
            /// Base class fields come first. The walk stops at object and at types in the namespace
            /// of Component, whose fields are left out. Fields marked NonSerialized, such as
            /// SkillCollection._skillDict, are skipped too; in nested records they start as null or
            /// zero after reading, because initializers do not run.
            /// </summary>
            static IEnumerable<FieldInfo> FieldsOf(Type? type) => type == null || type == typeof(object) || type.Namespace == typeof(Component).Namespace ? []
                : FieldsOf(type.BaseType).Concat(type.GetFields(Fields).Where(field => !field.IsNotSerialized));
#pragma warning restore

            protected override IEnumerable<(string, Type)> Parts => fields.Select(part => (part.Field.Name, part.Field.FieldType));

            public override void WriteFields(BinaryWriter writer, StringTable texts, object record)
            {
                // No names or separators are written, so the order of fields is the format itself.
                foreach (var (field, serializer) in fields) serializer.Write(writer, texts, field.GetValue(record));
            }

            public override void ReadFields(BinaryReader reader, StringTable texts, object record)
            {
                foreach (var (field, serializer) in fields) field.SetValue(record, serializer.Read(reader, texts));
            }

            public override void Write(BinaryWriter writer, StringTable texts, object? value)
            {
                // Uses the runtime type, so a SkillActive kept in a List<Skill> is written with
                // its extra fields and comes back as a SkillActive.
                var own = value?.GetType();
                writer.Write(own == null ? None : own == type ? Same : Other);
                if (own == null) return;
                // The type name goes through the string table, so repeated uses cost just a short
                // number.
                if (own != type) writer.Write7BitEncodedInt(texts.Of(own.FullName!));
                Of(own).WriteFields(writer, texts, value!);
            }

            public override object? Read(BinaryReader reader, StringTable texts)
            {
                var mark = reader.ReadByte();
                if (mark == None) return null;
                // The name is looked up in the assembly of the declared type, so a subclass stored
                // in such a field has to live in the same assembly.
                var own = mark == Same ? type : type.Assembly.GetType(texts[reader.Read7BitEncodedInt()])!;
                var record = RuntimeHelpers.GetUninitializedObject(own);            // no constructor is needed, because every field is read
                (own == type ? this : Of(own)).ReadFields(reader, texts, record);
                return record;
            }
        }

        /// <summary>Finds the serializer of a field at its first use, because records may contain their own type.</summary>
        sealed class LazySerializer(Type type) : Serializer
        {
            Serializer? serializer;
            Serializer Known => serializer ??= Of(type);

            public override void Write(BinaryWriter writer, StringTable texts, object? value) => Known.Write(writer, texts, value);
            public override object? Read(BinaryReader reader, StringTable texts) => Known.Read(reader, texts);
        }
    }
}
