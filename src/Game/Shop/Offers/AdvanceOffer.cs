using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Shop;

/// <summary>Schedules the offers that contain a hero. They come one after the other, each for some hours, after its stage was won and while the player doesn't
/// own the hero.</summary>
static class AdvanceOffer
{
    static GameManager Hub => GameManager.Instance;
    static UserAdvancePackData SavedState => Hub.dataAccount.advancePackData;
    static List<AdvancePackData> Packs => ObjectDataManager.Instance.generalGameData.advancePackageData;

    /// <summary>The current offer and its remaining time; null if there is none.</summary>
    public static (AdvancePackData Pack, TimeSpan Left)? Current(DateTime now)
    {
        for (int tries = Packs.Count; tries > 0; tries--)
        {
            if (SavedState.indexPackCurrent < 0 && !Next()) return null;
            if (SavedState.indexPackCurrent >= Packs.Count) return null;
            var pack = Packs[SavedState.indexPackCurrent];
            if (pack.hero == null) return null;
            if (Hub.dataPlayerCreated.IsUnlockedHero(pack.hero.id))                 // the player got the hero in another way
            {
                SavedState.NextPack();
                continue;
            }
            if (!pack.stageConditions.Exists(IsWon)) return null;
            if (SavedState.stageSet < 0) SavedState.stageSet = Packs[0].stageConditions.Find(IsWon);
            if (!IsWon(SavedState.stageSet)) return null;                                 // skipped offers return after a later stage
            if (SavedState.dayShow is { IsKnown: true } day && day.Since(now, TimeSpan.FromDays(1)) > now) return null;    // starts tomorrow
            if (SavedState.isAutoShow || SavedState.dayShow is not { IsKnown: true }) return (pack, TimeSpan.FromHours(pack.lifeHours));
            var left = SavedState.dayShow.DateTime.AddHours(pack.lifeHours) - now;
            if (left > TimeSpan.Zero) return (pack, left);
            SavedState.heroSkip.Add(pack.hero.id);                                        // expired without a purchase
            SavedState.NextPack();
            Hub.SaveDataAccount();
        }
        return null;
    }

    static bool Next()
    {
        if (!SavedState.SetPackAvailable()) return false;
        SavedState.isAutoShow = true;
        return true;
    }

    static bool IsWon(int stage) =>
        stage >= 0
            && MapLevelManager.Instance.IsCompletedStage(TypeLevelMap.Normal, stage / UtilityGame.MAX_STAGE_IN_MAP, stage % UtilityGame.MAX_STAGE_IN_MAP);

    /// <summary>Marks a new offer as seen and returns true, if it should open by itself. True once for each offer.</summary>
    public static bool TryAutoShow(DateTime now)
    {
        if (!MarkSeen(now)) return false;
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventAdvancePackageAutoShow);
        return true;
    }

    /// <summary>Marks the offer as seen, which starts its time. Returns false if it was seen before.</summary>
    public static bool MarkSeen(DateTime now)
    {
        if (!SavedState.isAutoShow) return false;
        SavedState.isAutoShow = false;
        SavedState.dayShow = new(now);
        Hub.SaveDataAccount();
        return true;
    }
}
