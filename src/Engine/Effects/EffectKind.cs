using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Krelo.Engine;

/// <summary>What an effect is made of, as content/effects tells it. Lengths are px of a 720 px picture, y down; times are seconds.</summary>
sealed class EffectKind
{
    /// <summary>Fills much of the picture: only a few of these are shown at once.</summary>
    public bool Big;
    /// <summary>How long it goes on to throw; 0 throws once, -1 until it is stopped.</summary>
    public float Length;
    public Emitter[] Emitters = [];

    static readonly JsonSerializerOptions options = new()
    {
        IncludeFields = true, PropertyNameCaseInsensitive = true, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow, Converters = { new BetweenText(), new PairText() },
    };

    public static Dictionary<string, EffectKind> ReadAll(string folder)
    {
        var all = new Dictionary<string, EffectKind>();
        if (!Directory.Exists(folder)) return all;
        foreach (var file in Directory.GetFiles(folder, "*.json").Order(StringComparer.Ordinal))
        {
            try
            {
                foreach (var (name, kind) in JsonSerializer.Deserialize<Dictionary<string, EffectKind>>(File.ReadAllText(file), options)!) all[name] = kind;
            }
            catch (Exception error) when (error is JsonException or IOException)
            {
                Journal.Error($"Effects of {Path.GetFileName(file)} can't be read: {error.Message}");
            }
        }
        return all;
    }

    sealed class BetweenText : JsonConverter<Between>
    {
        public override Between Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType == JsonTokenType.Number) return new(reader.GetSingle(), reader.GetSingle());
            var pair = JsonSerializer.Deserialize<Vector2>(ref reader, options);
            return new(pair.X, pair.Y);
        }

        public override void Write(Utf8JsonWriter writer, Between value, JsonSerializerOptions options) => throw new NotSupportedException();
    }

    sealed class PairText : JsonConverter<Vector2>
    {
        public override Vector2 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            JsonSerializer.Deserialize<float[]>(ref reader) is [var x, var y] ? new(x, y) : throw new JsonException("Two numbers are needed here.");

        public override void Write(Utf8JsonWriter writer, Vector2 value, JsonSerializerOptions options) => throw new NotSupportedException();
    }
}

/// <summary>Any number between two.</summary>
readonly record struct Between(float From, float To)
{
    public float Pick(Random random) => From == To ? From : From + (To - From) * random.NextSingle();
}

/// <summary>Throws particles of one sort.</summary>
sealed class Emitter
{
    /// <summary>A brush mark of <see cref="BrushMarks"/> or <see cref="PaintedMarks"/>, or a drawing of content/art.</summary>
    public string Shape = "blot";
    public bool IsDrawing => Shape.Contains('/');
    /// <summary>"ink", a pigment, "#rrggbb", or "own", "own lit", "own shade" for the pigment that the effect is shown in. One of them is picked.</summary>
    public string[] Colours = ["own"];
    public float Alpha = 1;
    /// <summary>Width of an ink contour around all of its particles together.</summary>
    public float Outline;
    /// <summary>Behind the figures.</summary>
    public bool Behind;

    /// <summary>How many at once, and how many a second while the effect goes on.</summary>
    public Between Count = new(1, 1);
    public float Rate;
    public float Delay;
    /// <summary>They move on with the object that the effect is shown on.</summary>
    public bool Rides;

    /// <summary>Where they begin, and how far around that.</summary>
    public Vector2 At, Spread;
    /// <summary>Degrees from the x axis, clockwise.</summary>
    public Between Way, Speed;
    public float Gravity, Drag;
    /// <summary>An ellipse that they run around, and how often a second.</summary>
    public Vector2 Orbit;
    public float Rounds;

    public Between Life = new(0.3f, 0.3f);
    /// <summary>The last seconds, in which they pale.</summary>
    public float Fade = 0.1f;
    public Between Size = new(40, 40);
    public Vector2 Stretch = Vector2.One;
    /// <summary>From which share of their size to which they spring, and in how many seconds.</summary>
    public Vector2 Grow = Vector2.One;
    public float Pop = 0.06f;
    /// <summary>Share of their size at the end.</summary>
    public float End = 1;
    public Between Turn, Spin;
    /// <summary>Points where it flies.</summary>
    public bool Along;
    /// <summary>Seconds in which the brush draws it, from left to right.</summary>
    public float Wipe;
}
