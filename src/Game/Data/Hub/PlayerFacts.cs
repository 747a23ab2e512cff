using Krelo.Engine;

namespace Krelo.Data;

/// <summary>Data about the player that the tables need. The profile replaces this service; the defaults describe a new player.</summary>
public class PlayerFacts
{
    public static PlayerFacts Instance => Stage.Current.Service<PlayerFacts>();

    /// <summary>Whether the player bought the paid edition.</summary>
    public virtual bool isBuyVersion => false;
    public virtual int selectedHeroId => 0;
    /// <summary>Level of the current hero, from 0.</summary>
    public virtual int currentLevel => 0;
    /// <summary>Highest level among the player's heroes, as displayed (from 1).</summary>
    public virtual int bestLevel => 1;
    /// <summary>Index of the next welcome gift.</summary>
    public virtual int currentGift => 0;
    /// <summary>Number of daily quests of today.</summary>
    public virtual int numberQuest => 0;
    /// <summary>Whether drops depend on the enemy, as in older versions, and not on the stage.</summary>
    public virtual bool EnableOldDropRateOld => false;
    public virtual int GetStarStage(TypeLevelMap typeMap, int mapId, int stageId) => 0;
    public virtual bool IsClaimedAchievement(int id) => false;
    /// <summary>The player's progress towards an achievement.</summary>
    public virtual int GetCurrentStepAchievement(AchievementCsv achievement) => achievement.isIncremental ? 0 : -1;
}
