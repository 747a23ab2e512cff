using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Descriptions of all campaign maps. They are read when the first match is prepared.</summary>
sealed class MapTexts
{
    public MapTexts()
    {
        foreach (var text in All)
            foreach (var (line, fault) in text.Faults) Journal.Error($"{text.Land}.txt({line}): {fault}.");
    }

    public List<MapText> All { get; } = MapText.ReadAll(Path.Combine(Stage.Current.Options.Content, "stages"));
    public MapText? Find(int map) => All.Find(text => text.Map == map);
}
