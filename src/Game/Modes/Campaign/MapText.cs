using System.Globalization;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Description of a campaign map, read from content/stages, where the format is explained.</summary>
public sealed class MapText
{
    public string Land { get; private init; } = "";
    public int Map { get; private set; }
    public TypeGround Ground { get; private set; }
    public string Trap { get; private set; } = "";
    /// <summary>An effect that appears now and then, and the average seconds between two of them.</summary>
    public (string Effect, float Every) Weather { get; private set; }
    /// <summary>Drawing of a harmless flying animal, without the suffix _0 or _1 of its wing positions.</summary>
    public string FlyingAnimal { get; private set; } = "";
    /// <summary>The first stages that take place in the afternoon and in the evening, counted from 1.</summary>
    int firstAfternoonStage = int.MaxValue, firstEveningStage = int.MaxValue;
    public List<float> Sections { get; } = [];
    /// <summary>Props of each stage, counted from 1: drawing and position.</summary>
    public Dictionary<int, List<(string Drawing, float X)>> Props { get; } = [];
    /// <summary>Mistakes and their lines; line 0 is the whole file.</summary>
    public List<(int Line, string Text)> Faults { get; } = [];

    public static List<MapText> ReadAll(string folder) =>
        Directory.Exists(folder)
            ? [.. Directory.GetFiles(folder, "*.txt")
                .Order(StringComparer.Ordinal)
                .Select(file => Read(Path.GetFileNameWithoutExtension(file), File.ReadAllText(file)))]
            : [];

    public static MapText Read(string land, string text)
    {
        var map = new MapText { Land = land };
        List<(string, float)>? props = null;
        int number = 0;
        foreach (var raw in text.Split('\n'))
        {
            number++;
            var line = raw.Trim();
            if (line == "" || line[0] == '#') continue;
            var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            try
            {
                if (char.IsWhiteSpace(raw[0])) foreach (var x in words.Skip(1)) props!.Add((words[0], Number(x)));
                else if (words[0] == "stage") map.Props.Add(int.Parse(words[1]), props = []);
                else map.Set(words[0], words[1..]);
            }
            catch (Exception error) when (error is FormatException or ArgumentException or IndexOutOfRangeException or NullReferenceException)
            {
                map.Faults.Add((number, $"\"{line}\" is invalid or repeated; almost-village.txt explains the format"));
            }
        }
        if (map.Sections.Count == 0) map.Faults.Add((0, "the line \"sections\" is missing"));
        return map;
    }

    void Set(string word, string[] values)
    {
        switch (word)
        {
            case "map": Map = int.Parse(values[0]); break;
            case "ground": Ground = Enum.Parse<TypeGround>(values[0]); break;
            case "trap": Trap = string.Join(' ', values); break;
            case "weather": Weather = (values[0], Number(values[1])); break;
            case "flies": FlyingAnimal = values[0]; break;
            case "afternoon": firstAfternoonStage = int.Parse(values[0]); break;
            case "late": firstEveningStage = int.Parse(values[0]); break;
            case "sections": Sections.AddRange(values.Select(Number)); break;
            default: throw new FormatException(word);
        }
    }

    /// <summary>The time of day of a stage, counted from 1.</summary>
    public TimeOfDay HourOf(int stage) => stage >= firstEveningStage ? TimeOfDay.Evening : stage >= firstAfternoonStage ? TimeOfDay.Afternoon : TimeOfDay.Day;

    static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
