using Krelo.Core;
using Krelo.Profile;

namespace Krelo.MatchUi;

/// <summary>Carries what was chosen in the menus into the next match.</summary>
public sealed class DataSceneManager : SingletonMonoDontDestroy<DataSceneManager>
{
    public int heroId = -1;
    public DataPlayerInGamePlay? dataPlayer;
    public TypeLevelMap typeLevelMap;
    public int mapId, stageId;
    /// <summary>The match is the first one of all, which teaches how to fight.</summary>
    public bool isTutorialTryHero;
    /// <summary>That match was completed; the hero scene says so once.</summary>
    public bool finishTutorialTryHero;

    protected override void OnCreate() => className = nameof(DataSceneManager);

    public void Init() { }

    /// <summary>Prepares the first match of all.</summary>
    public void SaveDataHeroTryingTutorial()
    {
        (mapId, typeLevelMap, heroId) = (1, TypeLevelMap.Normal, 0);
    }
}
