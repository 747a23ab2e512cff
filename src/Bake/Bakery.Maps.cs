using Krelo.Modes;

namespace Krelo.Bake;

// Checks the descriptions of the campaign maps.
sealed partial class Bakery
{
    /// <summary>Reports invalid lines, maps that don't describe each stage exactly once, props that aren't listed from left to right, and the only map with
    /// other sections or times of day. Each map has its own trap.</summary>
    internal void CheckMaps(IReadOnlyList<MapText> maps)
    {
        var stages = Enumerable.Range(1, UtilityGame.MAX_STAGE_ID + 1).ToList();
        foreach (var map in maps)
        {
            foreach (var (line, text) in map.Faults) Add(line, text);
            foreach (int stage in stages.Except(map.Props.Keys)) Add(0, $"stage {stage} is missing");
            foreach (int stage in map.Props.Keys.Except(stages)) Add(0, $"there is no stage {stage}");
            foreach (var (stage, props) in map.Props)
                foreach (var (left, right) in props.Zip(props.Skip(1)))
                    if (left.Drawing == right.Drawing && left.X >= right.X)
                        Add(0, $"stage {stage}: {left.Drawing} at {right.X} is listed after {left.X}; positions should rise");
            if (maps.FirstOrDefault(other => other != map && other.Trap == map.Trap && map.Trap != "") is { } twin)
                Add(0, $"the trap {map.Trap} belongs to {twin.Land}");
            CompareWithOthers("sections", other => string.Join(' ', other.Sections));
            CompareWithOthers("times of day, from stage 1 on,", other => string.Join(' ', stages.Select(other.HourOf)));

            void CompareWithOthers(string what, Func<MapText, string> valueOf)
            {
                var others = maps.Where(other => other != map).Select(valueOf).Distinct().ToList();
                if (maps.Count > 2 && others is [var usual] && usual != valueOf(map)) Add(0, $"the {what} are {valueOf(map)}; in all other maps {usual}");
            }

            void Add(int line, string message) => Problems.Add(new($"content/stages/{map.Land}.txt", line, message));
        }
    }
}
