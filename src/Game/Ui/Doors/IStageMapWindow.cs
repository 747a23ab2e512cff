namespace Krelo.Ui;

/// <summary>The campaign map window, <see cref="TypeWindowInMainMenu.MapSelect"/>.</summary>
public interface IStageMapWindow
{
    /// <summary>Scrolls to a stage and asks whether to play it.</summary>
    void ShowStage(TypeLevelMap typeMap, int mapId, int stageId);
}
