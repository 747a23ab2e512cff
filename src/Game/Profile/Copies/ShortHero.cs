using System.Numerics;
using Krelo.Data;

namespace Krelo.Profile;

// A hero's play record and the figures since the first day, as a copy of the game stores them.

public sealed class ShortDataPlayer
{
    public string na = "", np = "";
    public int ew, el, bw, bl, bq, bs, ts, tsb;
    public bool ip, ic;
    public int nc, gb, sb, ss, nf, ntbl, ntlb, lv;
    public long ex, st;
    public int ms, msl, ctm;
    public ShortTimeInGame tps = new();
    public Vector2 tbs;
    public int rbtm, sti, sg, ssk, se, srt, stt, sgt, sst, set, cpt;
    public ShortTimeInGame tpt = new();
    public ShortDataItemEUEquip iw = new(), ia = new(), ir = new(), iv = new();
    public bool ips, ipt, ipp;
    public List<int> ls = [];
    public List<ShortMapDataLevel> lm = [];
    public List<int> lpm = [], lps = [], lpt = [], lpp = [];
    public List<int> lk = [];
    public int ak = -1;
    public List<int> lg = [], lgs = [];
    public bool ig, igs;
    public List<int> tr = [], trb = [];
    public int blu;
    /// <summary>The Ladder: free turns, the last season seen, and what was bought in it. Older copies know nothing of it.</summary>
    public int nt = 50, lsl;
    public List<int> cbl = [];
    public string? tlf;

    public ShortDataPlayer() { }

    public ShortDataPlayer(DataPlayer d)
    {
        (na, np, ew, el) = (d.namePlayer ?? "", d.namePVP ?? "", d.eloWeek, d.eloLifeTime);
        (bw, bl, bq, bs, ts, tsb) = (d.battleWin, d.battleLose, d.battleQuit, d.battleStreak, d.turnSurvivalWasPlay, d.turnSurvivalBuy);
        (ip, ipp, ic, nc) = (d.isPlayingBattlePVP, d.isPlayingBattlePVP, d.isRequireChangeName, d.numberRequireChangeName);
        gb = d.goldBet;
        sb = d.soulBet;
        ss = d.skipSoul;
        nf = d.numFindNextToday;
        ntbl = d.numTurnBattleLadderBuyOnSeason;
        ntlb = d.numTurnBattleLadderBuyLiveTime;
        (lv, ex, st, msl, ssk, blu) = (d._lvPlayer, d._expPlayer, d._stamina, d.maxSlotItem, d._soulStreak, d._bonusLevelUp);
        (tps, tbs, sti, sg, se) = (new(d.timePlayServival), d.timeBestSurvival, d.skipTime, d.skipGold, d.skipExp);
        (tpt, rbtm, ctm, cpt) = (new(d.timePlayTrickMode), d.roundBestTrickMode, d.countPlayTrickMode, d.countPlayTrickMode);
        (srt, stt, sgt, sst, set) = (d.skipRoundTrickMode, d.skipTimeTrickMode, d.skipGoldTrickMode, d.skipSoulTrickMode, d.skipExpTrickMode);
        (iw, ia, ir, iv) = (new(d.itemWeapon), new(d.itemArmor), new(d.itemRing), new(d.itemVong));
        (ips, ipt) = (d.isPlayedServival, d.isPlayedTrickMode);
        ls = [.. d.skillData.Where(skill => skill.isEquip).SelectMany(skill => new[] { skill.indexSkill, skill.level, skill.indexSelectLineSkill })];
        (lpm, lps, lpt, lpp) = (Totals(d.listDataPowerUpMap), Totals(d.listDataPowerUpServival), Totals(d.listDataPowerUpTrickMode),
            Totals(d.listDataPowerUpPVPMode));
        (nt, lsl, cbl, tlf) = (d.numTurnBattleLadder, d.lastSeasonLadder, d.countDataBuyShopLadder, d.timeLastFindNext);
        lk = d.OwnedSkinsId;
        ak = d.activeSkinId;
        lg = d.claimedGrowUpPackageId;
        lgs = d.claimedGrowUpPackageSkipId;
        ig = d.isBoughtGrowUpPackage;
        igs = d.isBoughtGrowUpPackageSkip;
    }

    static List<int> Totals(List<DataPowerUp>? list) => [.. (list ?? []).Select(power => power.total)];
}

public sealed partial class DataPlayer
{
    public DataPlayer() { }

    public DataPlayer(ShortDataPlayer d)
    {
        (namePlayer, namePVP, eloWeek, eloLifeTime) = (d.na, d.np, d.ew, d.el);
        (battleWin, battleLose, battleQuit, battleStreak, turnSurvivalWasPlay, turnSurvivalBuy) = (d.bw, d.bl, d.bq, d.bs, d.ts, d.tsb);
        (isPlayingBattlePVP, isRequireChangeName, numberRequireChangeName) = (d.ipp, d.ic, d.nc);
        goldBet = d.gb;
        soulBet = d.sb;
        skipSoul = d.ss;
        numFindNextToday = d.nf;
        numTurnBattleLadderBuyOnSeason = d.ntbl;
        numTurnBattleLadderBuyLiveTime = d.ntlb;
        (_lvPlayer, _expPlayer, _stamina, maxSlotItem, _soulStreak, _bonusLevelUp) = (d.lv, d.ex, d.st, d.msl, d.ssk, d.blu);
        (timePlayServival, timeBestSurvival, skipTime, skipGold, skipExp) = (new(d.tps), d.tbs, d.sti, d.sg, d.se);
        (timePlayTrickMode, roundBestTrickMode, countPlayTrickMode) = (new(d.tpt), d.rbtm, d.cpt);
        (skipRoundTrickMode, skipTimeTrickMode, skipGoldTrickMode, skipSoulTrickMode, skipExpTrickMode) = (d.srt, d.stt, d.sgt, d.sst, d.set);
        (itemWeapon, itemArmor, itemRing, itemVong) = (new(d.iw), new(d.ia), new(d.ir), new(d.iv));
        (isPlayedServival, isPlayedTrickMode) = (d.ips, d.ipt);
        skillData = [.. d.ls.Chunk(3).Where(node => node.Length == 3).Select(node => new SkillDataPlayer(node[0], node[1], node[2], true, true))];
        listDataMap = [.. d.lm.Select(map => new MapDataLevel(map))];
        (listDataPowerUpMap, listDataPowerUpServival, listDataPowerUpTrickMode, listDataPowerUpPVPMode) = (Powers(d.lpm), Powers(d.lps), Powers(d.lpt),
            Powers(d.lpp));
        (numTurnBattleLadder, lastSeasonLadder, countDataBuyShopLadder, timeLastFindNext) = (d.nt, d.lsl, d.cbl, d.tlf);
        OwnedSkinsId = d.lk;
        activeSkinId = d.ak;
        claimedGrowUpPackageId = d.lg;
        claimedGrowUpPackageSkipId = d.lgs;
        isBoughtGrowUpPackage = d.ig;
        isBoughtGrowUpPackageSkip = d.igs;
    }

    static List<DataPowerUp> Powers(List<int> totals) => [.. totals.Select(total => new DataPowerUp(total))];
}

public sealed class ShortDataItemEUEquip
{
    public int ti, id, lv;

    public ShortDataItemEUEquip() { }
    public ShortDataItemEUEquip(DataItemEUEquip d) => (ti, id, lv) = ((int)d.typeItem, d.id, d.level);
}

public sealed partial class DataItemEUEquip
{
    public DataItemEUEquip() { }
    public DataItemEUEquip(ShortDataItemEUEquip d) => (typeItem, id, level) = ((EquipmentType)d.ti, d.id, d.lv);
}

public sealed class ShortAllTimeCounterData
{
    public List<int> se = [];
    public List<ShortKilledEnemyCounter> lke = [];
    public int pbc, wbc, ppbc, wpbc, pbb, wpbb;
    public long s, ss;
    public TimeInGame ct = TimeInGame.Never;
    public int he, tptm, tsp, jba, hc, hw;
    public List<List<int>> drm = [];
    public bool ic;

    public ShortAllTimeCounterData() { }

    public ShortAllTimeCounterData(AllTimeCounterData d)
    {
        (se, lke) = (d.sawEnemies, [.. d.killedEnemies.Select(killed => new ShortKilledEnemyCounter(killed))]);
        pbc = d.PassPVEBattleCount;
        wbc = d.WinPVEBattleCount;
        ppbc = d.passPVPBattleCount;
        wpbc = d.winPVPBattleCount;
        pbb = d.passPVPBattleInBetCount;
        wpbb = d.winPVPBattleInBetCount;
        (s, ss, ct, he, tptm) = (d.score, d.spenedSoul, d.CreateTime, d.highestElo, d.totalPlayedTimeMinutes);
        (jba, hc, hw, drm, ic) = (d.joinedBattesArena, d.highestCombo, d.highestWinstreak, d.allGroupDroppedItemMap, d.isConvert);
    }
}

public sealed class ShortKilledEnemyCounter
{
    public string id = "";
    public int n;

    public ShortKilledEnemyCounter() { }
    public ShortKilledEnemyCounter(KilledEnemyCounter d) => (id, n) = (d.enemyId, d.number);
}

public sealed partial class AllTimeCounterData
{
    public AllTimeCounterData() { }

    public AllTimeCounterData(ShortAllTimeCounterData d)
    {
        (sawEnemies, killedEnemies) = (d.se, [.. d.lke.Select(killed => new KilledEnemyCounter(killed.id, killed.n))]);
        passBattleCount = d.pbc;
        winBattleCount = d.wbc;
        passPVPBattleCount = d.ppbc;
        winPVPBattleCount = d.wpbc;
        passPVPBattleInBetCount = d.pbb;
        winPVPBattleInBetCount = d.wpbb;
        (score, spenedSoul, highestElo, totalPlayedTimeMinutes) = (d.s, d.ss, d.he, d.tptm);
        if (!d.ct.IsNever) createTime = d.ct;
        (joinedBattesArena, highestCombo, highestWinstreak, allGroupDroppedItemMap, isConvert) = (d.jba, d.hc, d.hw, d.drm, d.ic);
    }
}
