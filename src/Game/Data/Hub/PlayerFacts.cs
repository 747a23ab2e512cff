using Krelo.Engine;

namespace Krelo.Data;

/// <summary>What the tables ask about the player. The profile puts its own answers in place of these, which are a new player's.</summary>
public class PlayerFacts
{
    public static PlayerFacts Instance => Stage.Current.Service<PlayerFacts>();

    /// <summary>The edition that was paid for once.</summary>
    public virtual bool isBuyVersion => false;
    public virtual int selectedHeroId => 0;
    /// <summary>The level of the hero now playing, counted from 0.</summary>
    public virtual int currentLevel => 0;
    /// <summary>The highest level that any hero of the player has reached, as it is shown.</summary>
    public virtual int bestLevel => 1;
    /// <summary>Which welcome gift comes next.</summary>
    public virtual int currentGift => 0;
    /// <summary>The daily quests given out today.</summary>
    public virtual int numberQuest => 0;
    /// <summary>Drops by enemy, as they once were.</summary>
    public virtual bool EnableOldDropRateOld => false;
    public virtual int GetStarStage(TypeLevelMap typeMap, int mapId, int stageId) => 0;
    public virtual bool IsClaimedAchievement(int id) => false;
    /// <summary>How far the player is towards an achievement.</summary>
    public virtual int GetCurrentStepAchievement(AchievementCsv achievement) => achievement.isIncremental ? 0 : -1;
}
