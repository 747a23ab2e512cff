namespace Krelo.Ui;

/// <summary>The map of the campaign: <see cref="TypeWindowInMainMenu.MapSelect"/>.</summary>
public interface IStageDoor
{
    /// <summary>Turns to a stage and asks whether to play it.</summary>
    void ShowStage(TypeLevelMap typeMap, int mapId, int stageId);
}
