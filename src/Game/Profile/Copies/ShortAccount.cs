namespace Krelo.Profile;

// The account as stored in backups.

public sealed partial class ShortDataAccount
{
    public ShortUserBetData bd = new();
    public ShortUserQuestData qd = new();
    public ShortUserDataOnlineGift og = new();
    public ShortUserStarterPackData usp = new();
    public ShortUserAchievementData ad = new();
    public ShortUserAdsRewardData ard = new();
    public ShortUserFirstPurchaseData fp = new();
    public ShortUserPlayGiftData pg = new();
    public ShortUserAdvancePackData ap = new();
    [PublicApi] public int nq, iog, tog;
    [PublicApi] public bool isp;

    public ShortDataAccount() { }

    public ShortDataAccount(DataAccount d)
    {
        (bd, qd, og, usp, ad) = (new(d.betData), new(d.questData), new(d.dataOnlineGift), new(d.starterPackData), new(d.achievementData));
        (ard, fp, pg, ap) = (new(d.rewardAdsMain), new(d.firstpurchaseData), new(d.playGiftData), new(d.advancePackData));
        Pack(d);
    }
}

public sealed partial class DataAccount
{
    public DataAccount() { }

    public DataAccount(ShortDataAccount d)
    {
        (betData, questData, dataOnlineGift, starterPackData, achievementData) = (new(d.bd), new(d.qd), new(d.og), new(d.usp), new(d.ad));
        (rewardAdsMain, firstpurchaseData, playGiftData, advancePackData) = (new(d.ard), new(d.fp), new(d.pg), new(d.ap));
        Unpack(d);
    }
}

public sealed class ShortUserBetData
{
    public int ss, gbw, gbl, sbw, sbl;
    /// <summary>Missing in older backups.</summary>
    public bool ie = true;

    public ShortUserBetData() { }
    public ShortUserBetData(UserBetData d) =>
        (ss, gbw, gbl, sbw, sbl, ie) = (d.session, d.totalGoldBetWin, d.totalGoldBetLose, d.totalSoulBetWin, d.totalSoulBetLose, d.isEnable);
}

public sealed partial class UserBetData
{
    public UserBetData() { }
    public UserBetData(ShortUserBetData d) =>
        (session, totalGoldBetWin, totalGoldBetLose, totalSoulBetWin, totalSoulBetLose, isEnable) = (d.ss, d.gbw, d.gbl, d.sbw, d.sbl, d.ie);
}

public sealed class ShortUserQuestData
{
    public int lrq;
    public List<ShortUserQuestState> qs = [];

    public ShortUserQuestData() { }
    public ShortUserQuestData(UserQuestData d) => (lrq, qs) = (d.levelRewardQuest, [.. d.allQuestState.Select(quest => new ShortUserQuestState(quest))]);
}

public sealed class ShortUserQuestState
{
    public int id, vl, tg;
    public bool wc;

    public ShortUserQuestState() { }
    public ShortUserQuestState(UserQuestState d) => (id, vl, tg, wc) = (d.id, d.value, d.target, d.wasClaim);
}

public sealed partial class UserQuestData
{
    public UserQuestData() { }
    public UserQuestData(ShortUserQuestData d) => (levelRewardQuest, allQuestState) = (d.lrq, [.. d.qs.Select(quest => new UserQuestState(quest))]);
}

public sealed partial class UserQuestState
{
    public UserQuestState() { }
    public UserQuestState(ShortUserQuestState d) => (id, value, target, wasClaim) = (d.id, d.vl, d.tg, d.wc);
}

public sealed class ShortUserDataOnlineGift
{
    public int ioc, tlr;

    public ShortUserDataOnlineGift() { }
    public ShortUserDataOnlineGift(UserDataOnlineGift d) => (ioc, tlr) = (d.idOnlineGiftCurent, d.timeInGameFromLastReceive);
}

public sealed partial class UserDataOnlineGift
{
    public UserDataOnlineGift() { }
    public UserDataOnlineGift(ShortUserDataOnlineGift d) => (idOnlineGiftCurent, timeInGameFromLastReceive) = (d.ioc, d.tlr);
}

public sealed class ShortUserStarterPackData
{
    public int st;
    public bool icb, isa;
    public ShortTimeInGame ts = new();
    public bool wan, wa;

    public ShortUserStarterPackData() { }
    public ShortUserStarterPackData(UserStarterPackData d) =>
        (st, icb, isa, ts, wan, wa) = ((int)d.state, d.isCanBought, d.isAutoShow, new(d.timeStartStarterPack), d.wasActiveNext, d.wasActive);
}

public sealed partial class UserStarterPackData
{
    public UserStarterPackData() { }
    public UserStarterPackData(ShortUserStarterPackData d) =>
        (state, isCanBought, isAutoShow, timeStartStarterPack, wasActiveNext, wasActive) = ((StateFeatureAndEvent)d.st, d.icb, d.isa, TimeInGame.Known(d.ts),
            d.wan, d.wa);
}

public sealed class ShortUserAchievementData
{
    public List<int> ac = [];
    public ShortAllTimeCounterData cd = new();

    public ShortUserAchievementData() { }
    public ShortUserAchievementData(UserAchievementData d) => (ac, cd) = (d.achievementClaimed, new(d.allTimeCounterData));
}

public sealed partial class UserAchievementData
{
    public UserAchievementData() { }
    public UserAchievementData(ShortUserAchievementData d) => (achievementClaimed, allTimeCounterData) = (d.ac, new(d.cd));
}

public sealed class ShortUserAdsRewardData
{
    public bool ie = true;
    public int cv;
    public ShortTimeInGame ltv = new();

    public ShortUserAdsRewardData() { }
    public ShortUserAdsRewardData(UserAdsRewardData d) => (ie, cv, ltv) = (d.isEnableVipSkip, d.countVideoMainInDay, new(d.lastTimeWatchVideo));
}

public sealed partial class UserAdsRewardData
{
    public UserAdsRewardData() { }
    public UserAdsRewardData(ShortUserAdsRewardData d) => (isEnableVipSkip, countVideoMainInDay, lastTimeWatchVideo) = (d.ie, d.cv, TimeInGame.Known(d.ltv));
}

public sealed class ShortUserFirstPurchaseData
{
    public int st;
    public bool wc;

    public ShortUserFirstPurchaseData() { }
    public ShortUserFirstPurchaseData(UserFirstPurchaseData d) => (st, wc) = ((int)d.state, d.wasClaim);
}

public sealed partial class UserFirstPurchaseData
{
    public UserFirstPurchaseData(ShortUserFirstPurchaseData d) => (state, wasClaim) = ((StateFeatureAndEvent)d.st, d.wc);
}

public sealed class ShortUserPlayGiftData
{
    public int st, cg;

    public ShortUserPlayGiftData() { }
    public ShortUserPlayGiftData(UserPlayGiftData d) => (st, cg) = ((int)d.state, d.currentGift);
}

public sealed partial class UserPlayGiftData
{
    public UserPlayGiftData(ShortUserPlayGiftData d) => (state, currentGift) = ((StateFeatureAndEvent)d.st, d.cg);
}

public sealed class ShortUserAdvancePackData
{
    public int ic = -1;
    public ShortTimeInGame ds = new();
    public bool ias = true;
    public List<int> hs = [];
    public int ss = -1;

    public ShortUserAdvancePackData() { }
    public ShortUserAdvancePackData(UserAdvancePackData d) =>
        (ic, ds, ias, hs, ss) = (d.indexPackCurrent, new(d.dayShow), d.isAutoShow, d.heroSkip, d.stageSet);
}

public sealed partial class UserAdvancePackData
{
    public UserAdvancePackData() { }
    public UserAdvancePackData(ShortUserAdvancePackData d) =>
        (indexPackCurrent, dayShow, isAutoShow, heroSkip, stageSet) = (d.ic, TimeInGame.Known(d.ds), d.ias, d.hs, d.ss);
}
