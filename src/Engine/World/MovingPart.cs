using System.Globalization;
using System.Numerics;

namespace Krelo.Engine;

/// <summary>How a part of a land moves.</summary>
enum Motion
{
    /// <summary>Doesn't move: it is only drawn between parts that do.</summary>
    Still,
    /// <summary>Fixed at the top, with a swinging lower end: washing.</summary>
    Hang,
    /// <summary>Fixed at the bottom, with a top that leans and rustles: trees, feathers.</summary>
    Stand,
    /// <summary>Fixed at both ends: a string of flags.</summary>
    Flags,
    /// <summary>Fixed at one end: a flag on a pole.</summary>
    Pennant,
    /// <summary>Rotates about the middle of its upper edge: a bucket.</summary>
    Swing,
    /// <summary>Curls upwards and fades: steam.</summary>
    Rise,
    /// <summary>Moves sideways: clouds.</summary>
    Drift,
    /// <summary>Moves sideways, beats its wings and glides: birds.</summary>
    Fly,
    /// <summary>Is blown about in many copies: leaves.</summary>
    Blow,
    /// <summary>Grows in tufts that bend under feet.</summary>
    Grass,
    /// <summary>Changes its brightness: windows.</summary>
    Glow,
}

/// <summary>A moving part of a land, as a line of its "alive.txt" defines it.</summary>
sealed class MovingPart
{
    public string Drawing { get; init; } = "";
    /// <summary>The number of the layer that it moves with; 0 is the sky.</summary>
    public int Sheet { get; init; }
    /// <summary>Whether it is drawn behind its layer.</summary>
    public bool IsBehind { get; init; }
    public Motion Motion { get; init; }
    /// <summary>Seconds that one swing takes, approximately.</summary>
    public float Every { get; private set; } = 5;
    /// <summary>The largest movement on a fair day: in px, or in degrees for <see cref="Motion.Swing"/>.</summary>
    public float By { get; private set; } = 6;
    /// <summary>In px per second.</summary>
    public float Speed { get; private set; } = 4;
    /// <summary>Number of copies that are blown about.</summary>
    public int Count { get; private set; } = 6;
    /// <summary>The heights between which they are.</summary>
    public (float Top, float Bottom) Between { get; private set; } = (200, 590);
    /// <summary>The centre of each copy; empty for its place in the drawing. If Y is NaN, only X changes.</summary>
    public Vector2[] At { get; private set; } = [];

    Sprite? sprite;
    public Sprite SpriteOf(Art art) => sprite ??= art.Get(Drawing);

    /// <summary>Reads the file of a land. Lines that can't be read are reported and skipped.</summary>
    public static List<MovingPart> Read(string file, string drawings, Action<string> fault)
    {
        var parts = new List<MovingPart>();
        int sheet = 0, number = 0;
        bool behind = false;
        foreach (var raw in File.ReadLines(file))
        {
            number++;
            var line = raw.AsSpan();
            if (line.IndexOf('#') is >= 0 and var remark) line = line[..remark];
            var words = line.ToString().Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0) continue;
            try
            {
                if (!char.IsWhiteSpace(line[0]))
                {
                    behind = words[0] == "behind";
                    sheet = words[^1][0] - '0';
                    if (sheet is < 0 or > 4 || words.Length > (behind ? 2 : 1)) throw new FormatException();
                    continue;
                }
                var part = new MovingPart { Drawing = $"{drawings}#{words[0]}", Sheet = sheet, IsBehind = behind, Motion = Enum.Parse<Motion>(words[1], true) };
                for (int i = 2; i < words.Length; i += 2) part.Set(words[i], words[i + 1]);
                parts.Add(part);
            }
            catch (Exception error) when (error is FormatException or ArgumentException or IndexOutOfRangeException)
            {
                fault($"{Path.GetFileName(Path.GetDirectoryName(file))}/{Path.GetFileName(file)}, line {number}: \"{raw.Trim()}\" can't be read.");
            }
        }
        return parts;
    }

    void Set(string word, string value)
    {
        static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
        switch (word)
        {
            case "every": Every = Number(value); break;
            case "by": By = Number(value); break;
            case "speed": Speed = Number(value); break;
            case "count": Count = (int)Number(value); break;
            case "between": Between = value.Split("..") is [var top, var bottom] ? (Number(top), Number(bottom)) : throw new FormatException(); break;
            case "at":
                At = [.. value.Split(';').Select(place =>
                    place.Split(',') is [var x, var y] ? new Vector2(Number(x), Number(y)) : new(Number(place), float.NaN))];
                break;
            default: throw new FormatException();
        }
    }
}
