using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Krelo.Engine;

/// <summary>The definition of an effect, as content/effects contains it. Lengths are in px of a 720 px high screen, y down; times are in seconds, angles in
/// degrees.</summary>
sealed class EffectKind
{
    /// <summary>Whether the effect fills much of the screen: only a few of these are shown at once.</summary>
    public bool Big;
    /// <summary>Seconds during which particles are emitted; 0 emits them all at once, -1 goes on until the effect is stopped.</summary>
    public float Length;
    public Emitter[] Emitters = [];

    static readonly JsonSerializerOptions options = new()
    {
        IncludeFields = true, PropertyNameCaseInsensitive = true, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow, Converters = { new BetweenConverter(), new PairConverter() },
    };

    public static Dictionary<string, EffectKind> ReadAll(string folder)
    {
        var all = new Dictionary<string, EffectKind>();
        if (!Directory.Exists(folder)) return all;
        foreach (var file in Directory.GetFiles(folder, "*.json").Order(StringComparer.Ordinal))
        {
            try
            {
                foreach (var (name, kind) in JsonSerializer.Deserialize<Dictionary<string, EffectKind>>(File.ReadAllText(file), options)!)
                    all[name] = kind;
            }
            catch (Exception error) when (error is JsonException or IOException)
            {
                Journal.Error($"Effects of {Path.GetFileName(file)} can't be read: {error.Message}");
            }
        }
        return all;
    }

    sealed class BetweenConverter : JsonConverter<Between>
    {
        public override Between Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
        {
            if (reader.TokenType == JsonTokenType.Number) return new(reader.GetSingle(), reader.GetSingle());
            var pair = JsonSerializer.Deserialize<Vector2>(ref reader, options);
            return new(pair.X, pair.Y);
        }

        public override void Write(Utf8JsonWriter writer, Between value, JsonSerializerOptions options) => throw new NotSupportedException();
    }

    sealed class PairConverter : JsonConverter<Vector2>
    {
        public override Vector2 Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
            JsonSerializer.Deserialize<float[]>(ref reader) is [var x, var y] ? new(x, y) : throw new JsonException("Two numbers are needed here.");

        public override void Write(Utf8JsonWriter writer, Vector2 value, JsonSerializerOptions options) => throw new NotSupportedException();
    }
}

/// <summary>A range of random values.</summary>
readonly record struct Between(float From, float To)
{
    public float Pick(Random random) => From == To ? From : From + (To - From) * random.NextSingle();
}

/// <summary>Emits particles of one kind.</summary>
sealed class Emitter
{
    /// <summary>A brush mark of <see cref="BrushMarks"/> or <see cref="PaintedMarks"/>, or a drawing of content/art.</summary>
    public string Shape = "blot";
    public bool IsDrawing => Shape.Contains('/');
    /// <summary>"ink", a pigment, "#rrggbb", or "own", "own lit", "own shade" for the pigment of the effect. Each particle gets one of them at
    /// random.</summary>
    public string[] Colours = ["own"];
    public float Alpha = 1;
    /// <summary>Width of an ink outline around all its particles together.</summary>
    public float Outline;
    /// <summary>Whether the particles are drawn behind the figures.</summary>
    public bool Behind;

    /// <summary>Number of particles that are emitted at once, or per second while the effect lasts.</summary>
    public Between Count = new(1, 1);
    public float Rate;
    public float Delay;
    /// <summary>Whether the particles move along with the object that has the effect.</summary>
    public bool Rides;

    /// <summary>Where particles start, and the largest random distance from there.</summary>
    public Vector2 At, Spread;
    /// <summary>Direction of flight, clockwise from the x axis, and speed.</summary>
    public Between Way, Speed;
    public float Gravity, Drag;
    /// <summary>Radii of an ellipse around which the particles circle, and turns per second.</summary>
    public Vector2 Orbit;
    public float Rounds;

    public Between Life = new(0.3f, 0.3f);
    /// <summary>Seconds at the end of its life in which a particle fades out.</summary>
    public float Fade = 0.1f;
    public Between Size = new(40, 40);
    public Vector2 Stretch = Vector2.One;
    /// <summary>Scale at the beginning and after <see cref="Pop"/> seconds.</summary>
    public Vector2 Grow = Vector2.One;
    public float Pop = 0.06f;
    /// <summary>Scale at the end of its life, relative to the one before.</summary>
    public float End = 1;
    public Between Turn, Spin;
    /// <summary>Whether the particles point in the direction of their flight.</summary>
    public bool Along;
    /// <summary>Seconds in which the mark is revealed from left to right, as if a brush were drawing it.</summary>
    public float Wipe;
}
