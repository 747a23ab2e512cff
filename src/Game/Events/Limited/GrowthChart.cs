using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Events;

/// <summary>Who is measured in the door frame, how tall he is by now, and what that pays.</summary>
static class GrowthChart
{
    static GameManager Hub => GameManager.Instance;
    static UserDataEventLevelChallenges Records => Hub.dataAccount.dataEventLevelChallenges;

    /// <summary>A hero's marks, from the lowest.</summary>
    public static List<EventLevelChallengesRewardData> Marks(int hero) =>
        ObjectDataManager.Instance.generalGameData.allDataEventLevelChallenges.ElementAtOrDefault(hero)?.dataEvent ?? [];

    public static ChallengesEventSelected? Of(int hero) => Records.GetEventData(hero);
    public static ChallengesEventSelected? Running => Records.GetCurrentData();

    static DataCreatePlayerInfo? Slot(ChallengesEventSelected challenge) =>
        Hub.dataPlayerCreated.listPlayerCreated.Find(slot => slot.indexCreate == challenge.createIndexSlot);

    /// <summary>The level that counts: the highest that was ever seen. 0 when it is over.</summary>
    public static int LevelOf(ChallengesEventSelected? challenge) =>
        challenge is null or { isEnd: true } ? 0 : Math.Max(Slot(challenge) is { } slot ? ShownLevel(slot) : 0, challenge.levelMaxReach);

    static int ShownLevel(DataCreatePlayerInfo slot) =>
        1 + (slot == Hub.GetCurrDataPlayerCreated() ? Hub.HeroLv.Lv : slot.dataPlayer?.Level ?? slot.LvPlayer);

    /// <summary>Notes how tall he is. Asked before a challenge ends, too: a mark that was reached stays reached.</summary>
    public static void Measure()
    {
        if (Running is not { } challenge || LevelOf(challenge) is var level && level <= challenge.levelMaxReach) return;
        challenge.levelMaxReach = level;
        Hub.SaveDataAccount();
    }

    /// <summary>One hero at a time, and each only once; but who was rubbed out may send another in his place.</summary>
    public static bool CanChallenge(int hero) => Running is { } now ? now.heroId == hero && Slot(now) == null : Of(hero) == null;

    public static bool IsReached(EventLevelChallengesRewardData mark, ChallengesEventSelected? challenge) =>
        challenge != null && !challenge.rewarded.Contains(mark.id) && LevelOf(challenge) >= mark.levelRequired;

    /// <summary>What a mark pays. Something else comes in place of a costume that the player has.</summary>
    public static ItemGroup GiftOf(EventLevelChallengesRewardData mark, ChallengesEventSelected? challenge) =>
        challenge?.rewardedSkinIds.Contains(mark.id) == true ? mark.rewards : Payment.WithoutOwned(mark.rewards, mark.overrideSkin);

    /// <summary>Nobody stands in the door, and somebody could.</summary>
    public static bool IsFree => Running == null && Enumerable.Range(0, UtilityGame.MAX_HERO).Any(CanChallenge);

    /// <summary>Marks that can be taken now.</summary>
    public static int Waiting => Running is not { } now ? 0 : Marks(now.heroId).Count(mark => IsReached(mark, now));
}
