/*
 * Turns a player's profile into a compact record and rebuilds the profile from it. The
 * ShortDataCreatePlayer constructor takes the values out and converts hero slots, investments,
 * maps, times, the inventory and the offers through their own short types; the DataCreatePlayer
 * constructor goes the same way back. The two are matched by hand, field by field, so a change in
 * one usually needs a change in the other. Some lists are copied and others are passed on as they
 * are, so a record and a profile can share them.
 */
using Krelo.Data;

namespace Krelo.Profile;

// The profile as stored in backups. Backups remain valid for years, so no key may be removed, even if it is no longer written.

public sealed class ShortDataCreatePlayer
{
    public long go, ge, sk;
    public int lp;
    public long cn, cv;
    public bool hda, ch;
    public int re, rg, dc, ta, cvm;
    public List<int> cu = [];
    public bool lg;
    public string ig = "", ng = "", eg = "", ag = "";
    public bool ifa, ihn1, ihn2, cpve, icfp, icnpg, rm;
    public ShortTimeInGame tc = new(), tgv = new(), ltl = new(), tg = new(), fteg = new(), tbd = new(), ltpg = new();
    public List<ShortDataCreatePlayerInfo> li = [];
    public List<ShortInvestmentPlayerPrefData> lm = [];
    public ShortInventory iv = new();
    public ShortUserLimitedOffer lo = new();
    public DataSkinHeroManager ds = new();
    public float asl, asle, mbr, sas;
    public int siuf, sip, sap, smp, sop;
    public List<int> snl = [], tfc = [];
    public int cfg;
    public List<int> cwl = [];
    public int cls;
    public List<int> crl = [], crv = [];
    public int lpn, lpv;
    public List<ShortMapDataLevel> mdl = [];
    public List<int> tr = [], trb = [];
    public int blu;
    public List<int> lrg = [], lre = [], lri = [];
    public ShortTimeInGame tss = new();
    public bool wt;
    public int ns;
    public List<int> lhb = [];
    /// <summary>Items that are missing in the current tables.</summary>
    public ShortInventory? iu;

    public ShortDataCreatePlayer() { }

    public ShortDataCreatePlayer(DataCreatePlayer d)
    {
        go = d._gold;
        ge = d._gems;
        sk = d._skips;
        lp = d._ladderPoint;
        cn = d._coinNormal;
        cv = d._coinVip;
        hda = d.isHasDataAccount;
        ch = d.isCheated;
        // the permanent multipliers, without limited ones
        re = d.ratioExp;
        rg = d.ratioGold;
        dc = d.dayCollectR;
        ta = d.timeAutoTotal;
        cvm = d.countVideoMainInDay;
        // The spread makes a new list, so later unlocks in the running game don't change this
        // record.
        cu = [.. d.characterUnlocks];
        lg = d.isLoggedGoogle;
        // Null is replaced in these four texts, so a restored profile doesn't have null where the
        // old one had it.
        ig = d.idGoogle ?? "";
        ng = d.nameGoogle ?? "";
        eg = d.emailGoogle ?? "";
        ag = d.urlAvatar ?? "";
        ifa = d.isLoggedFacebook;
        ihn1 = d.isHuyetNguyetnv1;
        ihn2 = d.isHuyetNguyetnv2;
        cpve = d.isConvertDataPVE;
        icfp = d.isClamFirstPurchase;
        icnpg = d.isClamNewPlayerGift;
        tc = new(d.timeCollect);
        tgv = new(d.timeGiftDailyRewardVip);
        ltl = new(d.lastTimeLogin);
        tg = new(d.timeGift);
        fteg = new(d.firstTimeEnterGame);
        tbd = new(d.timeBackupData);
        ltpg = new(d.lastTimeClaimPlayGift);
        tss = new(d.timeSaveStamina);
        li = [.. d.listPlayerCreated.Select(slot => new ShortDataCreatePlayerInfo(slot))];
        lm = [.. d.listInvestmentPlayerPrefData.Select(row => new ShortInvestmentPlayerPrefData(row))];
        iv = new(d.Inventory);
        lo = new(d.UserLimitedOffer);
        // Stored in its full type, without a short counterpart, and passed on by reference.
        ds = d.dataSkinHeroes;
        asl = d.accumulateSpendLocal;
        asle = d.accumulateSpendLocalEvent;
        mbr = d.moneyBankLastReceive;
        siuf = d.slotInventoryUnlockFree;
        sip = d.slotInventoryPurchase;
        sap = d.SlotAccessoryPurchase;
        smp = d.SlotMaterialPurchase;
        sop = d.SlotOtherPurchase;
        // Assigned without the spread that winLadder gets below, so the record may hold the live
        // list, and changes made before the record is written can show up in it.
        snl = d.listNoelShopItemBuyTimes;
        tfc = d.chestFreeOnday;
        cfg = d.currentFistGift;
        cwl = [.. d.winLadder];
        cls = d.currentLadderSeason;
        crl = [.. d.allRewardLadderReceived];
        lpn = d.LuckyPointNormal;
        lpv = d.LuckyPointVip;
        // A profile without map data gives an empty list here, and is restored with an empty list
        // instead of null.
        mdl = [.. (d.listDataMap ?? []).Select(map => new ShortMapDataLevel(map))];
        tr = d.TurnRaid;
        trb = d.TurnRaidBuy;
        blu = d.bonusLevelUp;
        lrg = [.. d.listBestTimeGold];
        lre = [.. d.listBestTimeExp];
        lri = [.. d.listBestTimeItem];
        wt = d.wasTested;
        ns = d.nextSlot;
        lhb = d.listHaloweenPumkinShopItemBuyTimes;
        // Null is kept apart from an empty inventory, and the restoring constructor makes the same
        // distinction.
        iu = d.inventoryUnknown == null ? null : new(d.inventoryUnknown);
    }
}

public sealed partial class DataCreatePlayer
{
    public DataCreatePlayer() { }

    /// <summary>
    /// The nested records and lists must not be null, because they are read without a check; only
    /// iu may be. The simple lists are handed over without copying, so two profiles built from the
    /// same record could share them.
    /// </summary>
    public DataCreatePlayer(ShortDataCreatePlayer d)
    {
        _gold = d.go;
        _gems = d.ge;
        _skips = d.sk;
        _ladderPoint = d.lp;
        _coinNormal = d.cn;
        _coinVip = d.cv;
        isHasDataAccount = d.hda;
        isCheated = d.ch;
        ratioExp = d.re;
        ratioGold = d.rg;
        dayCollectR = d.dc;
        timeAutoTotal = d.ta;
        countVideoMainInDay = d.cvm;
        characterUnlocks = d.cu;
        isLoggedGoogle = d.lg;
        idGoogle = d.ig;
        nameGoogle = d.ng;
        emailGoogle = d.eg;
        urlAvatar = d.ag;
        isLoggedFacebook = d.ifa;
        isHuyetNguyetnv1 = d.ihn1;
        isHuyetNguyetnv2 = d.ihn2;
        isConvertDataPVE = d.cpve;
        isClamFirstPurchase = d.icfp;
        timeCollect = new(d.tc);
        timeGiftDailyRewardVip = new(d.tgv);
        lastTimeLogin = new(d.ltl);
        timeGift = new(d.tg);
        timeSaveStamina = new(d.tss);
        // These three times go through TimeInGame.Known, unlike the five above, which are
        // converted directly. Keep the two groups apart when adding a time.
        firstTimeEnterGame = TimeInGame.Known(d.fteg);
        timeBackupData = TimeInGame.Known(d.tbd);
        lastTimeClaimPlayGift = TimeInGame.Known(d.ltpg);
        listPlayerCreated = [.. d.li.Select(slot => new DataCreatePlayerInfo(slot))];
        listInvestmentPlayerPrefData = [.. d.lm.Select(row => row.Full())];
        // Read from the Inventory property when the record was made, but restored straight into
        // this field.
        inventoryNew = new(d.iv);
        dataSkinHeroes = d.ds;
        // The comparison uses the pack id of a freshly made UserLimitedOffer. If the stored id
        // equals it, the start time, the bought ids and the auto-show flag of the record are
        // ignored too.
        if (d.lo.ipc != new UserLimitedOffer().idPackCurrent) _userLimitedOffer = new(d.lo);       // otherwise the offers start as for a new player
        accumulateSpendLocal = d.asl;
        accumulateSpendLocalEvent = d.asle;
        moneyBankLastReceive = d.mbr;
        slotInventoryUnlockFree = d.siuf;
        slotInventoryPurchase = d.sip;
        SlotAccessoryPurchase = d.sap;
        SlotMaterialPurchase = d.smp;
        SlotOtherPurchase = d.sop;
        listNoelShopItemBuyTimes = d.snl;
        chestFreeOnday = d.tfc;
        currentFistGift = d.cfg;
        winLadder = d.cwl;
        currentLadderSeason = d.cls;
        allRewardLadderReceived = d.crl;
        (LuckyPointNormal, LuckyPointVip) = (d.lpn, d.lpv);
        listDataMap = [.. d.mdl.Select(map => new MapDataLevel(map))];
        // The two raid lists are read through the properties TurnRaid and TurnRaidBuy but restored
        // into the fields, so no accessor logic runs here.
        turnRaid = d.tr;
        turnRaidBuy = d.trb;
        bonusLevelUp = d.blu;
        listBestTimeGold = d.lrg;
        listBestTimeExp = d.lre;
        listBestTimeItem = d.lri;
        wasTested = d.wt;
        nextSlot = d.ns;
        listHaloweenPumkinShopItemBuyTimes = d.lhb;
        inventoryUnknown = d.iu == null ? null : new(d.iu);
        // The record has no key for this flag, so a restored profile has it set whatever the old
        // one held.
        isConvertInventory = true;
    }
}

public sealed class ShortDataCreatePlayerInfo
{
    public int ic, ip, lv;
    public string na = "";
    public int at, de, hp;
    /// <summary>
    /// Starts with two entries rather than none, so code that expects both positions also works
    /// with a record that was never filled. The converting constructor replaces the list.
    /// </summary>
    public List<int> ia = [-1, -1];
    public float ex;
    /// <summary>Levels of weapon, armour, ring and amulet, and the costume.</summary>
    public int w, a, r, v, sk;

    public ShortDataCreatePlayerInfo() { }

    public ShortDataCreatePlayerInfo(DataCreatePlayerInfo d)
    {
        ic = d.indexCreate;
        ip = d.idPlayer;
        lv = d._lvPlayer;
        na = d.namePlayer ?? "";
        ia = d.IdAccessoryBackup;
        ex = d._expPlayer;
        w = d._lvWeapon;
        a = d._lvArmor;
        r = d._lvRing;
        v = d._lvVong;
        // Packs the flag and the id into one number, with -1 for no active costume. The id of an
        // inactive costume is lost: id 3 with the flag off is stored as -1 and comes back as id -1
        // with the flag off.
        sk = d.isActiveSkin ? d.activeSkinId : -1;
    }
}

public sealed partial class DataCreatePlayerInfo
{
    public DataCreatePlayerInfo(ShortDataCreatePlayerInfo d)
    {
        indexCreate = d.ic;
        idPlayer = d.ip;
        _lvPlayer = d.lv;
        namePlayer = d.na;
        IdAccessoryBackup = d.ia;
        _expPlayer = d.ex;
        _lvWeapon = d.w;
        _lvArmor = d.a;
        _lvRing = d.r;
        _lvVong = d.v;
        activeSkinId = d.sk;
        // Zero counts as a real costume id, so only negative values mean that none is active.
        isActiveSkin = d.sk >= 0;
    }
}

public sealed class ShortInvestmentPlayerPrefData
{
    /// <summary>
    /// The claimed day starts at -1, so a record without a claim can be told from one with day 0.
    /// </summary>
    public int id, p, c = -1;
    public ShortTimeInGame cd = new();

    public ShortInvestmentPlayerPrefData() { }

    public ShortInvestmentPlayerPrefData(InvestmentPlayerPrefData d)
    {
        id = d.id;
        p = d.packageId;
        c = d.claimedDay;
        cd = new(d.claimedDate);
    }

    /// <summary>
    /// The arguments go by position, and the first three are all int, so swapping them would
    /// compile and silently mix up the values.
    /// </summary>
    public InvestmentPlayerPrefData Full() => new(id, p, c, new(cd));
}

public sealed class ShortUserLimitedOffer
{
    /// <summary>
    /// This starting id matters in the restore, where the DataCreatePlayer constructor compares it
    /// with that of a new UserLimitedOffer to decide whether the stored offer is used at all.
    /// </summary>
    public int ipc = -2;
    public TimeInGame ts = TimeInGame.Never;
    public List<int> ibs = [];
    public bool ias;

    public ShortUserLimitedOffer() { }

    public ShortUserLimitedOffer(UserLimitedOffer d)
    {
        ipc = d.idPackCurrent;
        // A missing start time is stored as Never, and comes back as Never rather than null.
        ts = d.timeStart ?? TimeInGame.Never;
        ibs = d.idsBought;
        ias = d.isAutoShow;
    }
}

public sealed partial class UserLimitedOffer
{
    public UserLimitedOffer() { }

    public UserLimitedOffer(ShortUserLimitedOffer d)
    {
        idPackCurrent = d.ipc;
        timeStart = d.ts;
        idsBought = d.ibs;
        isAutoShow = d.ias;
    }
}
