using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Events;

/// <summary>State of the level challenge event: which hero takes part, the level that counts, and the rewards for it.</summary>
static class LevelChallenges
{
    static GameManager Hub => GameManager.Instance;
    static UserDataEventLevelChallenges Records => Hub.dataAccount.dataEventLevelChallenges;

    /// <summary>Reward levels of a hero, in ascending order.</summary>
    public static List<EventLevelChallengesRewardData> RewardLevels(int hero) =>
        ObjectDataManager.Instance.generalGameData.allDataEventLevelChallenges.ElementAtOrDefault(hero)?.dataEvent ?? [];

    public static ChallengesEventSelected? ChallengeOf(int hero) => Records.GetEventData(hero);
    public static ChallengesEventSelected? Running => Records.GetCurrentData();

    static DataCreatePlayerInfo? Slot(ChallengesEventSelected challenge) =>
        Hub.dataPlayerCreated.listPlayerCreated.Find(slot => slot.indexCreate == challenge.createIndexSlot);

    /// <summary>The level that counts for a challenge: the highest one that the hero has reached during it. 0 if there is no running challenge.</summary>
    public static int LevelOf(ChallengesEventSelected? challenge) =>
        challenge is null or { isEnd: true } ? 0 : Math.Max(Slot(challenge) is { } slot ? ShownLevel(slot) : 0, challenge.levelMaxReach);

    static int ShownLevel(DataCreatePlayerInfo slot) =>
        1 + (slot == Hub.GetCurrDataPlayerCreated() ? Hub.HeroLv.Lv : slot.dataPlayer?.Level ?? slot.LvPlayer);

    /// <summary>Stores the level that the hero has reached. Must also be called before a challenge ends, so that its rewards aren't lost.</summary>
    public static void StoreReachedLevel()
    {
        if (Running is not { } challenge) return;
        int level = LevelOf(challenge);
        if (level <= challenge.levelMaxReach) return;
        challenge.levelMaxReach = level;
        Hub.SaveDataAccount();
    }

    /// <summary>Whether a challenge can be started: one hero at a time, and each only once. If the participant was deleted, another hero of the same kind can
    /// take over.</summary>
    public static bool CanChallenge(int hero) => Running is { } now ? now.heroId == hero && Slot(now) == null : ChallengeOf(hero) == null;

    public static bool IsReached(EventLevelChallengesRewardData mark, ChallengesEventSelected? challenge) =>
        challenge != null && !challenge.rewarded.Contains(mark.id) && LevelOf(challenge) >= mark.levelRequired;

    /// <summary>Reward of a level. Costumes that the player already owns are replaced.</summary>
    public static ItemGroup GiftOf(EventLevelChallengesRewardData mark, ChallengesEventSelected? challenge) =>
        challenge?.rewardedSkinIds.Contains(mark.id) == true ? mark.rewards : EventRewards.WithoutOwned(mark.rewards, mark.overrideSkin);

    /// <summary>No challenge is running, and one could be started.</summary>
    public static bool CanStartAny => Running == null && Enumerable.Range(0, UtilityGame.MAX_HERO).Any(CanChallenge);

    /// <summary>Number of rewards that can be claimed now.</summary>
    public static int Waiting => Running is not { } now ? 0 : RewardLevels(now.heroId).Count(mark => IsReached(mark, now));
}
