/*
 * Gathers loose settings, reward flags and counters into one plain object for a backup and writes
 * them back on restore. SetData reads them from the settings, the GameManager, the counters and
 * the page rewards; GetData puts them back, starting with the general settings and going on to the
 * values that have fields of their own. IsOtherSetting filters the general settings in both
 * directions. Several lists hold bare numbers matched by position, so the order of heroes,
 * spending steps and achievements is part of the format.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

/// <summary>Part of a backup: settings and counters that belong to no record.</summary>
public sealed class ShortDataOthers
{
    /// <summary>
    /// Positional lists: ls follows the created heroes, la follows Steps and lae follows
    /// EventSteps. Reordering those sources would give a stored number to the wrong entry.
    /// </summary>
    public List<int> ls = [], la = [], lae = [];
    public List<ListAchievement> lac = [];
    public List<ShortAllTimeCounterData> tc = [];
    public float mo;
    public int ft, lfb, jfb, cr, ad, ub, ip;
    public List<int> bip = [], ewi = [];
    public int ro, ic;
    /// <summary>All other settings of the game.</summary>
    public Dictionary<string, string> st = [];

    /// <summary>Format of older backups: 1 for each achievement whose reward was taken.</summary>
    public sealed class ListAchievement { public List<int> la = []; }

    public sealed class AchievementPrefData { public List<AchievementPref> achievementPrefs = []; }

    public sealed class AchievementPref
    {
        public string id = "";
        public bool isRewarded, isUnlockedSync;
    }

    static Settings Settings => Stage.Current.Service<Settings>();
    static GameManager Hub => GameManager.Instance;
    static GameCounter Counter => GameCounter.Instance;
    static List<AccumulateSpendData> Steps => ObjectDataManager.Instance.listAccumulateSpendData;
    static List<AccumulateSpendData> EventSteps => ObjectDataManager.Instance.dataNoelEvent.spendDataEvent;

    /// <summary>Collects the current values.</summary>
    public void SetData()
    {
        // The filter keeps out keys that other records carry, so a restore has one source for
        // them.
        st = Settings.Export(IsOtherSetting);
        ad = Hub.removeAds ? 1 : 0;
        ft = Settings.Has(UtilityGame.FirstTime) ? 1 : 0;
        // Stores just the numbers, without the slot they belong to; GetData needs the heroes in
        // this same order to find the keys again.
        ls = [.. Hub.dataPlayerCreated.listPlayerCreated.Select(slot => Settings.GetInt(ServerManager.KeySession + slot.indexCreate))];
        mo = Counter.spentMoneyCounter.SpentMoney;
        la = [.. Steps.Select(RewardOf)];
        lae = [.. EventSteps.Select(RewardOf)];
        var pages = OnlineNeeds.Instance.PageRewards;
        lfb = pages.Likes ? 1 : 0;
        jfb = pages.Joined ? 1 : 0;
        cr = pages.CanReceive ? 1 : 0;
        ub = Settings.GetInt(UtilityGame.UnlockBetFeature);
        // Reduces any nonzero setting to 1.
        ip = Settings.GetInt(UtilityGame.KeyIsBoughtStarterPackage) != 0 ? 1 : 0;
        // Shares the counter's list instead of copying it, so a purchase added before the backup
        // is written out appears in it too.
        bip = Counter.buyItemPremiumUserData.listId;
    }

    /// <summary>True for settings that aren't part of another record and don't belong to the device, the account or its backups.</summary>
    static bool IsOtherSetting(string key) => !UtilityGame.IsDeviceSetting(key) && !key.Contains(".copy") && !key.Contains(".damaged")
        && !recordKeys.Any(key.StartsWith) && !excludedKeys.Contains(key);

    /// <summary>
    /// Matched as prefixes, so keys that continue with a suffix are left out as well; excludedKeys
    /// must match in full.
    /// </summary>
    static readonly string[] recordKeys =
    [
        UtilityGame.DataAccountObscured, UtilityGame.DataCreatePlayerObscured, UtilityGame.DataPlayerObscured, UtilityGame.DataPlayer,
        UtilityGame.KeyGroupLadder, UtilityGame.KeyTimeGetGroupDataLadder, UtilityGame.KeyTimeGetLeaderBoard, UtilityGame.KeyDataLadderLeaderBoard,
    ];

    static readonly string[] excludedKeys = [UtilityGame.KeyIdUser, UtilityGame.KeyTimeAutoBackup, UtilityGame.KeyEnableRestore,
        UtilityGame.KeyVersionDataBackup, ServerManager.KeySentBackups];

    static int RewardOf(AccumulateSpendData step) => Settings.GetInt(UtilityGame.AccumulateSpendRewarded + step.keyRewarded);

    /// <summary>Restores all values.</summary>
    /// <param name="slots">Heroes of the backup.</param>
    public void GetData(IReadOnlyList<DataCreatePlayerInfo> slots)
    {
        // Filters again, so a backup that contains an excluded key can't overwrite it here. This
        // goes first so that the values written below win over the same key in st.
        Settings.Import(st.Where(one => IsOtherSetting(one.Key)).ToDictionary());
        // The single = is an assignment: removeAds takes the result of ad == 1, and the setting is
        // written only if that is true.
        if (Hub.removeAds = ad == 1) Settings.SetInt(UtilityGame.RemoveAds, 1);
        Settings.SetInt(UtilityGame.FirstTime, ft);
        // The slot number comes from the restored hero, not from i. With ls = 5, 2 and heroes in
        // slots 0 and 3, slot 0 gets 5 and slot 3 gets 2. Surplus entries on either side are
        // ignored.
        for (int i = 0; i < Math.Min(ls.Count, slots.Count); i++) Settings.SetInt(ServerManager.KeySession + slots[i].indexCreate, ls[i]);
        Counter.spentMoneyCounter.SpentMoney = mo;
        Counter.SaveSpentMoneyCounter();
        // Covers all steps, with 0 for those that the backup lacks: la = 1 with three steps writes
        // 1, 0, 0. The event steps below are written only as far as lae reaches.
        for (int i = 0; i < Steps.Count; i++) Settings.SetInt(UtilityGame.AccumulateSpendRewarded + Steps[i].keyRewarded, la.ElementAtOrDefault(i));
        for (int i = 0; i < Math.Min(lae.Count, EventSteps.Count); i++)
            Settings.SetInt(UtilityGame.AccumulateSpendRewarded + EventSteps[i].keyRewarded, lae[i]);
        // An empty list is skipped, so it doesn't replace the record with one that holds no
        // achievements.
        foreach (var hero in lac.Where(hero => hero.la.Count > 0)) Settings.SetRecord("player_0_AchievementData", ToAchievements(hero.la));
        // The position in tc selects the record key, so entries can't be removed or reordered.
        for (int i = 0; i < tc.Count; i++) Settings.SetRecord(Counter.GetAllTimeCounterDataKey(i), new AllTimeCounterData(tc[i]));
        OnlineNeeds.Instance.PageRewards = (lfb == 1, jfb == 1, cr == 1);
        Settings.SetInt(UtilityGame.UnlockBetFeature, ub);
        Settings.SetInt(UtilityGame.KeyIsBoughtStarterPackage, ip);
        Counter.buyItemPremiumUserData.listId = bip;
        Counter.SaveBuyItemPremiumUserData();
    }

    static AchievementPrefData ToAchievements(List<int> taken)
    {
        // The old format has no ids, so each number takes the id at its position in the table: 1,
        // 0, 1 marks the first and third as rewarded. Numbers beyond the end of the table are
        // dropped, which keeps the index in range.
        var table = ObjectDataManager.Instance.listAchievement;
        return new() { achievementPrefs = [.. taken.Take(table.Count).Select((number, i) =>
            new AchievementPref { id = table[i].idString, isRewarded = number == 1 })] };
    }
}
