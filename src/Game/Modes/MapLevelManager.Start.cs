using Krelo.Core;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Modes;

/// <summary>The way into a match.</summary>
public sealed partial class MapLevelManager
{
    /// <summary>Does what the player has chosen.</summary>
    public void Enter(StageWish wish)
    {
        DataSceneManager.Instance.heroId = wish.HeroId;
        DataSceneManager.Instance.dataPlayer = new() { h = wish.HeroId };
        StartMapLevel(wish.Difficulty, wish.MapId, wish.StageId, false);
    }

    /// <summary>Starts a stage of the campaign. <paramref name="powerUps"/>: with all four dumplings inside.</summary>
    public void StartMapLevel(TypeLevelMap typeMap, int mapId, int stageId, bool powerUps)
    {
        (mapIdSelected, stageIdSelected) = (mapId, stageId);
        DataSceneManager.Instance.SaveDataPVE(typeMap, mapId, stageId, powerUps ? 1 : 0, 1, 1, 0);
        Announce(mapId, stageId);
        SceneManager.Instance.LoadScence(NameScene.gameplayPVEMode, true);
    }

    /// <summary>What the loading scene shows on the way.</summary>
    void Announce(int mapId, int stageId)
    {
        var match = DataSceneManager.Instance;
        SceneManager.Instance.Journey = new(GetDataStageRaw(mapId, 0).bgAudio, Localize.GetLocalizedString($"stage_name_{mapId}_{stageId}"),
            $"{Localize.GetLocalizedString("map_name_" + mapId)} {mapId + 1}-{stageId + 1}", "hero" + (match.dataPlayer?.h ?? 0));
    }
}
