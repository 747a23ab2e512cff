using Krelo.Modes;

namespace Krelo.Bake;

// Checks the descriptions of the campaign maps.
sealed partial class Bakery
{
    /// <summary>Reports invalid lines, and maps that don't describe each stage exactly once.</summary>
    internal void CheckMaps(IEnumerable<MapText> maps)
    {
        var stages = Enumerable.Range(1, UtilityGame.MAX_STAGE_ID + 1).ToList();
        foreach (var map in maps)
        {
            foreach (var (line, text) in map.Faults) Add(line, text);
            foreach (int stage in stages.Except(map.Props.Keys)) Add(0, $"stage {stage} is missing");
            foreach (int stage in map.Props.Keys.Except(stages)) Add(0, $"there is no stage {stage}");

            void Add(int line, string message) => Problems.Add(new($"content/stages/{map.Land}.txt", line, message));
        }
    }
}
