/*
 * Connects the profile to the stage and to the content tables. Register adds the managers and
 * provides ProfileFacts, whose properties read GameManager at each access. Nothing is cached, so
 * the answers follow the current profile.
 */
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Profile;

/// <summary>Registers the managers and services of this folder.</summary>
public static class ProfileParts
{
    public static void Register(Stage stage)
    {
        stage.AddManager<GameManager>();
        stage.AddManager<ResourcesUtil>();
        stage.AddManager<GameCounter>();
        // Registered under the base type, so code that asks for PlayerFacts gets these answers
        // without knowing the profile's classes.
        stage.Provide<PlayerFacts>(new ProfileFacts());
    }
}

/// <summary>Provides the player's data that the content tables need.</summary>
public class ProfileFacts : PlayerFacts
{
    static GameManager Hub => GameManager.Instance;

    public override bool isBuyVersion => Hub.isBuyVersion;
    public override int selectedHeroId => Hub.selectedHeroId;
    public override int currentLevel => Hub.HeroLv.Lv;
    /// <summary>
    /// At least 1, even while bonusLevelUp is still 0.
    /// </summary>
    public override int bestLevel => Math.Max(1, Hub.dataPlayerCreated.bonusLevelUp);
    public override int currentGift => Hub.dataAccount.playGiftData.currentGift;
    public override int numberQuest => Hub.dataAccount.questData.allQuestState.Count;
    public override int GetStarStage(TypeLevelMap typeMap, int mapId, int stageId) => Hub.dataPlayerCreated.GetStarStage(typeMap, mapId, stageId);
    public override bool IsClaimedAchievement(int id) => Hub.dataAccount.achievementData.achievementClaimed.Contains(id);
}
