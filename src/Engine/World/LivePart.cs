using System.Globalization;
using System.Numerics;

namespace Krelo.Engine;

/// <summary>How a part of a land moves.</summary>
enum Motion
{
    /// <summary>Not at all: it only stands between two that do.</summary>
    Still,
    /// <summary>Held above, its lower end swings: washing.</summary>
    Hang,
    /// <summary>Held below, its top leans and rustles: trees, feathers.</summary>
    Stand,
    /// <summary>Held at both ends: a string of flags.</summary>
    Flags,
    /// <summary>Held at its left end: a flag on a pole.</summary>
    Pennant,
    /// <summary>Turns about the middle of its upper edge: a bucket.</summary>
    Swing,
    /// <summary>Curls upwards and fades: steam.</summary>
    Rise,
    /// <summary>Slides along: clouds.</summary>
    Drift,
    /// <summary>Slides along, beats its wings and glides.</summary>
    Fly,
    /// <summary>Is blown about in some numbers: leaves.</summary>
    Blow,
    /// <summary>Grows in tufts that bend under feet.</summary>
    Grass,
    /// <summary>Gets brighter and darker: windows.</summary>
    Glow,
}

/// <summary>One thing that moves in a land, as a line of its text says.</summary>
sealed class LivePart
{
    public string Drawing { get; init; } = "";
    /// <summary>The sheet that it moves with, 0 the sky.</summary>
    public int Sheet { get; init; }
    /// <summary>All of its sheet is drawn over it.</summary>
    public bool IsBehind { get; init; }
    public Motion Motion { get; init; }
    /// <summary>Seconds that one swing takes, more or less.</summary>
    public float Every { get; private set; } = 5;
    /// <summary>How far it moves at most on a fair day: px, degrees when it turns.</summary>
    public float By { get; private set; } = 6;
    /// <summary>Px a second.</summary>
    public float Speed { get; private set; } = 4;
    /// <summary>How many are blown about.</summary>
    public int Count { get; private set; } = 6;
    /// <summary>Between which heights they are.</summary>
    public (float Top, float Bottom) Between { get; private set; } = (200, 590);
    /// <summary>Where the middle of each copy is; empty: where it is drawn. Without a height only its place along the sheet changes.</summary>
    public Vector2[] At { get; private set; } = [];

    Sprite? sprite;
    public Sprite SpriteOf(Art art) => sprite ??= art.Get(Drawing);

    /// <summary>Reads the text of a land. What can't be read is told, and left out.</summary>
    public static List<LivePart> Read(string file, string drawings, Action<string> fault)
    {
        var parts = new List<LivePart>();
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
                var part = new LivePart { Drawing = $"{drawings}#{words[0]}", Sheet = sheet, IsBehind = behind, Motion = Enum.Parse<Motion>(words[1], true) };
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
