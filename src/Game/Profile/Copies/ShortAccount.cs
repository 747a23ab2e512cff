/*
 * Converts the account and its parts to compact copies for a backup and back again. A constructor
 * taking the full record makes the copy, and one taking the copy rebuilds the record;
 * ShortDataAccount and DataAccount run these for each part and then call Pack or Unpack.
 * Parameterless constructors leave the field defaults in place. A new field therefore needs a
 * matching line in both directions, or its value is lost on restore. States are stored as numbers,
 * and plain lists are passed on without being copied.
 */
namespace Krelo.Profile;

// The account as stored in backups.

public sealed partial class ShortDataAccount
{
    /// <summary>
    /// The parts start as objects, not null, because the DataAccount constructor hands them on
    /// unchecked and the part constructors read their fields at once. A part that nobody fills thus
    /// restores with its defaults.
    /// </summary>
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
        // All nine parts of d must exist: each constructor reads its argument straight away, so a
        // null part throws and no copy is made.
        bd = new(d.betData);
        qd = new(d.questData);
        og = new(d.dataOnlineGift);
        usp = new(d.starterPackData);
        ad = new(d.achievementData);
        ard = new(d.rewardAdsMain);
        fp = new(d.firstpurchaseData);
        pg = new(d.playGiftData);
        ap = new(d.advancePackData);
        // Runs last, when the nine parts are already built. Unpack has the same place on the way
        // back.
        Pack(d);
    }
}

public sealed partial class DataAccount
{
    public DataAccount() { }

    public DataAccount(ShortDataAccount d)
    {
        // Builds new part objects, so the record shares none of them with the backup. Only the
        // plain lists inside, such as the claimed achievements, are shared.
        betData = new(d.bd);
        questData = new(d.qd);
        dataOnlineGift = new(d.og);
        starterPackData = new(d.usp);
        achievementData = new(d.ad);
        rewardAdsMain = new(d.ard);
        firstpurchaseData = new(d.fp);
        playGiftData = new(d.pg);
        advancePackData = new(d.ap);
        Unpack(d);
    }
}

public sealed class ShortUserBetData
{
    /// <summary>
    /// These are all int, so swapping two of them, say gbw and gbl, would compile and silently
    /// exchange wins and losses. Check the pairs in both constructors after a change.
    /// </summary>
    public int ss, gbw, gbl, sbw, sbl;
    /// <summary>Missing in older backups.</summary>
    public bool ie = true;

    public ShortUserBetData() { }

    public ShortUserBetData(UserBetData d)
    {
        ss = d.session;
        gbw = d.totalGoldBetWin;
        gbl = d.totalGoldBetLose;
        sbw = d.totalSoulBetWin;
        sbl = d.totalSoulBetLose;
        ie = d.isEnable;
    }
}

public sealed partial class UserBetData
{
    public UserBetData() { }

    public UserBetData(ShortUserBetData d)
    {
        session = d.ss;
        totalGoldBetWin = d.gbw;
        totalGoldBetLose = d.gbl;
        totalSoulBetWin = d.sbw;
        totalSoulBetLose = d.sbl;
        isEnable = d.ie;
    }
}

public sealed class ShortUserQuestData
{
    public int lrq;
    public List<ShortUserQuestState> qs = [];

    public ShortUserQuestData() { }

    public ShortUserQuestData(UserQuestData d)
    {
        lrq = d.levelRewardQuest;
        // Makes a new entry for each quest and keeps the order, so later progress in the live
        // quests doesn't change the copy.
        qs = [.. d.allQuestState.Select(quest => new ShortUserQuestState(quest))];
    }
}

public sealed class ShortUserQuestState
{
    public int id, vl, tg;
    public bool wc;

    public ShortUserQuestState() { }

    public ShortUserQuestState(UserQuestState d)
    {
        id = d.id;
        vl = d.value;
        tg = d.target;
        wc = d.wasClaim;
    }
}

public sealed partial class UserQuestData
{
    public UserQuestData() { }

    public UserQuestData(ShortUserQuestData d)
    {
        levelRewardQuest = d.lrq;
        // Rebuilds the entries from the stored values alone; targets come from the backup too, not
        // from current quest definitions.
        allQuestState = [.. d.qs.Select(quest => new UserQuestState(quest))];
    }
}

public sealed partial class UserQuestState
{
    public UserQuestState() { }

    public UserQuestState(ShortUserQuestState d)
    {
        id = d.id;
        value = d.vl;
        target = d.tg;
        wasClaim = d.wc;
    }
}

public sealed class ShortUserDataOnlineGift
{
    public int ioc, tlr;

    public ShortUserDataOnlineGift() { }

    public ShortUserDataOnlineGift(UserDataOnlineGift d)
    {
        ioc = d.idOnlineGiftCurent;
        tlr = d.timeInGameFromLastReceive;
    }
}

public sealed partial class UserDataOnlineGift
{
    public UserDataOnlineGift() { }

    public UserDataOnlineGift(ShortUserDataOnlineGift d)
    {
        idOnlineGiftCurent = d.ioc;
        timeInGameFromLastReceive = d.tlr;
    }
}

public sealed class ShortUserStarterPackData
{
    public int st;
    public bool icb, isa;
    public ShortTimeInGame ts = new();
    public bool wan, wa;

    public ShortUserStarterPackData() { }

    public ShortUserStarterPackData(UserStarterPackData d)
    {
        // Stored as a number, so renumbering StateFeatureAndEvent would change the meaning of
        // existing backups. The same goes for the first purchase and the play gift.
        st = (int)d.state;
        icb = d.isCanBought;
        isa = d.isAutoShow;
        ts = new(d.timeStartStarterPack);
        wan = d.wasActiveNext;
        wa = d.wasActive;
    }
}

public sealed partial class UserStarterPackData
{
    public UserStarterPackData() { }

    public UserStarterPackData(ShortUserStarterPackData d)
    {
        // The cast does no range check: a number without a matching enum member is kept as it is.
        state = (StateFeatureAndEvent)d.st;
        isCanBought = d.icb;
        isAutoShow = d.isa;
        // Goes through TimeInGame.Known instead of a constructor, as lastTimeWatchVideo and
        // dayShow also do. ts must not be null on this path by design of its initial value, which
        // stands when nothing replaces it.
        timeStartStarterPack = TimeInGame.Known(d.ts);
        wasActiveNext = d.wan;
        wasActive = d.wa;
    }
}

public sealed class ShortUserAchievementData
{
    public List<int> ac = [];
    public ShortAllTimeCounterData cd = new();

    public ShortUserAchievementData() { }

    public ShortUserAchievementData(UserAchievementData d)
    {
        // Takes the list itself: an achievement claimed after this point shows up in the copy
        // until it is written out. The counters below get a new object, though some lists inside
        // them are shared in the same way.
        ac = d.achievementClaimed;
        cd = new(d.allTimeCounterData);
    }
}

public sealed partial class UserAchievementData
{
    public UserAchievementData() { }

    public UserAchievementData(ShortUserAchievementData d)
    {
        achievementClaimed = d.ac;
        allTimeCounterData = new(d.cd);
    }
}

public sealed class ShortUserAdsRewardData
{
    /// <summary>
    /// Starts as true, so a copy that was never given a value restores with isEnableVipSkip on.
    /// </summary>
    public bool ie = true;
    public int cv;
    public ShortTimeInGame ltv = new();

    public ShortUserAdsRewardData() { }

    public ShortUserAdsRewardData(UserAdsRewardData d)
    {
        ie = d.isEnableVipSkip;
        // The daily count and the time of the last video are carried together, so a restore brings
        // back both from the same moment.
        cv = d.countVideoMainInDay;
        ltv = new(d.lastTimeWatchVideo);
    }
}

public sealed partial class UserAdsRewardData
{
    public UserAdsRewardData() { }

    public UserAdsRewardData(ShortUserAdsRewardData d)
    {
        isEnableVipSkip = d.ie;
        countVideoMainInDay = d.cv;
        lastTimeWatchVideo = TimeInGame.Known(d.ltv);
    }
}

public sealed class ShortUserFirstPurchaseData
{
    public int st;
    public bool wc;

    public ShortUserFirstPurchaseData() { }

    public ShortUserFirstPurchaseData(UserFirstPurchaseData d)
    {
        // The enum becomes its number here and is cast back in UserFirstPurchaseData, so both ends
        // must keep the same type.
        st = (int)d.state;
        wc = d.wasClaim;
    }
}

public sealed partial class UserFirstPurchaseData
{
    public UserFirstPurchaseData(ShortUserFirstPurchaseData d)
    {
        state = (StateFeatureAndEvent)d.st;
        wasClaim = d.wc;
    }
}

public sealed class ShortUserPlayGiftData
{
    public int st, cg;

    public ShortUserPlayGiftData() { }

    public ShortUserPlayGiftData(UserPlayGiftData d)
    {
        st = (int)d.state;
        cg = d.currentGift;
    }
}

public sealed partial class UserPlayGiftData
{
    public UserPlayGiftData(ShortUserPlayGiftData d)
    {
        state = (StateFeatureAndEvent)d.st;
        currentGift = d.cg;
    }
}

public sealed class ShortUserAdvancePackData
{
    /// <summary>
    /// The defaults are deliberately not all zero or false: with -1 an unfilled copy doesn't point
    /// at the first entry, index 0, and ias starts as true.
    /// </summary>
    public int ic = -1;
    public ShortTimeInGame ds = new();
    public bool ias = true;
    public List<int> hs = [];
    public int ss = -1;

    public ShortUserAdvancePackData() { }

    public ShortUserAdvancePackData(UserAdvancePackData d)
    {
        ic = d.indexPackCurrent;
        ds = new(d.dayShow);
        ias = d.isAutoShow;
        // Shares the list with the live record instead of copying it.
        hs = d.heroSkip;
        ss = d.stageSet;
    }
}

public sealed partial class UserAdvancePackData
{
    public UserAdvancePackData() { }

    public UserAdvancePackData(ShortUserAdvancePackData d)
    {
        indexPackCurrent = d.ic;
        dayShow = TimeInGame.Known(d.ds);
        isAutoShow = d.ias;
        // The restored record now owns the same list object as the backup, so a change through one
        // is seen through the other.
        heroSkip = d.hs;
        stageSet = d.ss;
    }
}
