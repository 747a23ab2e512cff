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
        (go, ge, sk, lp, cn, cv) = (d._gold, d._gems, d._skips, d._ladderPoint, d._coinNormal, d._coinVip);
        (hda, ch) = (d.isHasDataAccount, d.isCheated);
        (re, rg) = (d.ratioExp, d.ratioGold);              // the permanent multipliers, without limited ones
        (dc, ta, cvm) = (d.dayCollectR, d.timeAutoTotal, d.countVideoMainInDay);
        cu = [.. d.characterUnlocks];
        (lg, ig, ng, eg, ag) = (d.isLoggedGoogle, d.idGoogle ?? "", d.nameGoogle ?? "", d.emailGoogle ?? "", d.urlAvatar ?? "");
        (ifa, ihn1, ihn2, cpve) = (d.isLoggedFacebook, d.isHuyetNguyetnv1, d.isHuyetNguyetnv2, d.isConvertDataPVE);
        (icfp, icnpg) = (d.isClamFirstPurchase, d.isClamNewPlayerGift);
        (tc, tgv, ltl, tg) = (new(d.timeCollect), new(d.timeGiftDailyRewardVip), new(d.lastTimeLogin), new(d.timeGift));
        (fteg, tbd, ltpg, tss) = (new(d.firstTimeEnterGame), new(d.timeBackupData), new(d.lastTimeClaimPlayGift), new(d.timeSaveStamina));
        li = [.. d.listPlayerCreated.Select(slot => new ShortDataCreatePlayerInfo(slot))];
        lm = [.. d.listInvestmentPlayerPrefData.Select(row => new ShortInvestmentPlayerPrefData(row))];
        (iv, lo, ds) = (new(d.Inventory), new(d.UserLimitedOffer), d.dataSkinHeroes);
        (asl, asle, mbr) = (d.accumulateSpendLocal, d.accumulateSpendLocalEvent, d.moneyBankLastReceive);
        (siuf, sip, sap, smp, sop) = (d.slotInventoryUnlockFree, d.slotInventoryPurchase, d.SlotAccessoryPurchase, d.SlotMaterialPurchase, d.SlotOtherPurchase);
        (snl, tfc, cfg) = (d.listNoelShopItemBuyTimes, d.chestFreeOnday, d.currentFistGift);
        (cwl, cls, crl) = ([.. d.winLadder], d.currentLadderSeason, [.. d.allRewardLadderReceived]);
        (lpn, lpv) = (d.LuckyPointNormal, d.LuckyPointVip);
        mdl = [.. (d.listDataMap ?? []).Select(map => new ShortMapDataLevel(map))];
        (tr, trb, blu) = (d.TurnRaid, d.TurnRaidBuy, d.bonusLevelUp);
        (lrg, lre, lri) = ([.. d.listBestTimeGold], [.. d.listBestTimeExp], [.. d.listBestTimeItem]);
        (wt, ns, lhb, iu) = (d.wasTested, d.nextSlot, d.listHaloweenPumkinShopItemBuyTimes, d.inventoryUnknown == null ? null : new(d.inventoryUnknown));
    }
}

public sealed partial class DataCreatePlayer
{
    public DataCreatePlayer() { }

    public DataCreatePlayer(ShortDataCreatePlayer d)
    {
        (_gold, _gems, _skips, _ladderPoint, _coinNormal, _coinVip) = (d.go, d.ge, d.sk, d.lp, d.cn, d.cv);
        (isHasDataAccount, isCheated, ratioExp, ratioGold) = (d.hda, d.ch, d.re, d.rg);
        (dayCollectR, timeAutoTotal, countVideoMainInDay) = (d.dc, d.ta, d.cvm);
        characterUnlocks = d.cu;
        (isLoggedGoogle, idGoogle, nameGoogle, emailGoogle, urlAvatar) = (d.lg, d.ig, d.ng, d.eg, d.ag);
        (isLoggedFacebook, isHuyetNguyetnv1, isHuyetNguyetnv2, isConvertDataPVE, isClamFirstPurchase) = (d.ifa, d.ihn1, d.ihn2, d.cpve, d.icfp);
        (timeCollect, timeGiftDailyRewardVip, lastTimeLogin, timeGift, timeSaveStamina) = (new(d.tc), new(d.tgv), new(d.ltl), new(d.tg), new(d.tss));
        (firstTimeEnterGame, timeBackupData, lastTimeClaimPlayGift) = (TimeInGame.Known(d.fteg), TimeInGame.Known(d.tbd), TimeInGame.Known(d.ltpg));
        listPlayerCreated = [.. d.li.Select(slot => new DataCreatePlayerInfo(slot))];
        listInvestmentPlayerPrefData = [.. d.lm.Select(row => row.Full())];
        (inventoryNew, dataSkinHeroes) = (new(d.iv), d.ds);
        if (d.lo.ipc != new UserLimitedOffer().idPackCurrent) _userLimitedOffer = new(d.lo);       // otherwise the offers start as for a new player
        (accumulateSpendLocal, accumulateSpendLocalEvent, moneyBankLastReceive) = (d.asl, d.asle, d.mbr);
        (slotInventoryUnlockFree, slotInventoryPurchase) = (d.siuf, d.sip);
        (SlotAccessoryPurchase, SlotMaterialPurchase, SlotOtherPurchase) = (d.sap, d.smp, d.sop);
        (listNoelShopItemBuyTimes, chestFreeOnday, currentFistGift) = (d.snl, d.tfc, d.cfg);
        (winLadder, currentLadderSeason, allRewardLadderReceived) = (d.cwl, d.cls, d.crl);
        (LuckyPointNormal, LuckyPointVip) = (d.lpn, d.lpv);
        listDataMap = [.. d.mdl.Select(map => new MapDataLevel(map))];
        (turnRaid, turnRaidBuy, bonusLevelUp) = (d.tr, d.trb, d.blu);
        (listBestTimeGold, listBestTimeExp, listBestTimeItem) = (d.lrg, d.lre, d.lri);
        (wasTested, nextSlot, listHaloweenPumkinShopItemBuyTimes, inventoryUnknown) = (d.wt, d.ns, d.lhb, d.iu == null ? null : new(d.iu));
        isConvertInventory = true;
    }
}

public sealed class ShortDataCreatePlayerInfo
{
    public int ic, ip, lv;
    public string na = "";
    public int at, de, hp;
    public List<int> ia = [-1, -1];
    public float ex;
    /// <summary>Levels of weapon, armour, ring and amulet, and the costume.</summary>
    public int w, a, r, v, sk;

    public ShortDataCreatePlayerInfo() { }

    public ShortDataCreatePlayerInfo(DataCreatePlayerInfo d)
    {
        (ic, ip, lv, na, ia, ex) = (d.indexCreate, d.idPlayer, d._lvPlayer, d.namePlayer ?? "", d.IdAccessoryBackup, d._expPlayer);
        (w, a, r, v, sk) = (d._lvWeapon, d._lvArmor, d._lvRing, d._lvVong, d.isActiveSkin ? d.activeSkinId : -1);
    }
}

public sealed partial class DataCreatePlayerInfo
{
    public DataCreatePlayerInfo(ShortDataCreatePlayerInfo d)
    {
        (indexCreate, idPlayer, _lvPlayer, namePlayer, IdAccessoryBackup, _expPlayer) = (d.ic, d.ip, d.lv, d.na, d.ia, d.ex);
        (_lvWeapon, _lvArmor, _lvRing, _lvVong, activeSkinId, isActiveSkin) = (d.w, d.a, d.r, d.v, d.sk, d.sk >= 0);
    }
}

public sealed class ShortInvestmentPlayerPrefData
{
    public int id, p, c = -1;
    public ShortTimeInGame cd = new();

    public ShortInvestmentPlayerPrefData() { }
    public ShortInvestmentPlayerPrefData(InvestmentPlayerPrefData d) => (id, p, c, cd) = (d.id, d.packageId, d.claimedDay, new(d.claimedDate));

    public InvestmentPlayerPrefData Full() => new(id, p, c, new(cd));
}

public sealed class ShortUserLimitedOffer
{
    public int ipc = -2;
    public TimeInGame ts = TimeInGame.Never;
    public List<int> ibs = [];
    public bool ias;

    public ShortUserLimitedOffer() { }
    public ShortUserLimitedOffer(UserLimitedOffer d) => (ipc, ts, ibs, ias) = (d.idPackCurrent, d.timeStart ?? TimeInGame.Never, d.idsBought, d.isAutoShow);
}

public sealed partial class UserLimitedOffer
{
    public UserLimitedOffer() { }
    public UserLimitedOffer(ShortUserLimitedOffer d) => (idPackCurrent, timeStart, idsBought, isAutoShow) = (d.ipc, d.ts, d.ibs, d.ias);
}
