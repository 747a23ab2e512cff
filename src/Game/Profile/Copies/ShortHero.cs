using System.Numerics;
using Krelo.Data;

namespace Krelo.Profile;

// A hero's play record and the lifetime statistics as stored in backups.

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
    /// <summary>Free turns on the Ladder, its last known season, and the purchases in that season. Missing in older backups.</summary>
    public int nt = 50, lsl;
    public List<int> cbl = [];
    public string? tlf;

    public ShortDataPlayer() { }

    public ShortDataPlayer(DataPlayer d)
    {
        Tie(d, new(true));
        (ip, ctm) = (ipp, cpt);                            // older versions read these fields
    }

    /// <summary>Copies each field between the play record and the backup.</summary>
    internal void Tie(DataPlayer d, CopyWay way)
    {
        way.Tie(ref na, ref d.namePlayer, name => name ?? "", name => name);
        way.Tie(ref np, ref d.namePVP, name => name ?? "", name => name);
        way.Tie(ref ew, ref d.eloWeek);
        way.Tie(ref el, ref d.eloLifeTime);
        way.Tie(ref bw, ref d.battleWin);
        way.Tie(ref bl, ref d.battleLose);
        way.Tie(ref bq, ref d.battleQuit);
        way.Tie(ref bs, ref d.battleStreak);
        way.Tie(ref ts, ref d.turnSurvivalWasPlay);
        way.Tie(ref tsb, ref d.turnSurvivalBuy);
        way.Tie(ref ipp, ref d.isPlayingBattlePVP);
        way.Tie(ref ic, ref d.isRequireChangeName);
        way.Tie(ref nc, ref d.numberRequireChangeName);
        way.Tie(ref gb, ref d.goldBet);
        way.Tie(ref sb, ref d.soulBet);
        way.Tie(ref ss, ref d.skipSoul);
        way.Tie(ref tlf, ref d.timeLastFindNext);
        way.Tie(ref nf, ref d.numFindNextToday);
        way.Tie(ref nt, ref d.numTurnBattleLadder);
        way.Tie(ref ntbl, ref d.numTurnBattleLadderBuyOnSeason);
        way.Tie(ref ntlb, ref d.numTurnBattleLadderBuyLiveTime);
        way.Tie(ref lsl, ref d.lastSeasonLadder);
        way.Tie(ref cbl, ref d.countDataBuyShopLadder);
        way.Tie(ref lv, ref d._lvPlayer);
        way.Tie(ref ex, ref d._expPlayer);
        way.Tie(ref st, ref d._stamina);
        way.Tie(ref msl, ref d.maxSlotItem);
        way.Tie(ref ssk, ref d._soulStreak);
        way.Tie(ref blu, ref d._bonusLevelUp);
        way.Tie(ref tps, ref d.timePlayServival, time => new(time), time => new(time));
        way.Tie(ref tbs, ref d.timeBestSurvival);
        way.Tie(ref sti, ref d.skipTime);
        way.Tie(ref sg, ref d.skipGold);
        way.Tie(ref se, ref d.skipExp);
        way.Tie(ref tpt, ref d.timePlayTrickMode, time => new(time), time => new(time));
        way.Tie(ref rbtm, ref d.roundBestTrickMode);
        way.Tie(ref cpt, ref d.countPlayTrickMode);
        way.Tie(ref srt, ref d.skipRoundTrickMode);
        way.Tie(ref stt, ref d.skipTimeTrickMode);
        way.Tie(ref sgt, ref d.skipGoldTrickMode);
        way.Tie(ref sst, ref d.skipSoulTrickMode);
        way.Tie(ref set, ref d.skipExpTrickMode);
        way.Tie(ref iw, ref d.itemWeapon, piece => new(piece), piece => new(piece));
        way.Tie(ref ia, ref d.itemArmor, piece => new(piece), piece => new(piece));
        way.Tie(ref ir, ref d.itemRing, piece => new(piece), piece => new(piece));
        way.Tie(ref iv, ref d.itemVong, piece => new(piece), piece => new(piece));
        way.Tie(ref ips, ref d.isPlayedServival);
        way.Tie(ref ipt, ref d.isPlayedTrickMode);
        way.Tie(ref ls, ref d.skillData,
            skills => [.. skills.Where(skill => skill.isEquip).SelectMany(skill => new[] { skill.indexSkill, skill.level, skill.indexSelectLineSkill })],
            nodes => [.. nodes.Chunk(3).Where(node => node.Length == 3).Select(node => new SkillDataPlayer(node[0], node[1], node[2], true, true))]);
        way.Tie(ref lpm, ref d.listDataPowerUpMap, Totals, Powers);
        way.Tie(ref lps, ref d.listDataPowerUpServival, Totals, Powers);
        way.Tie(ref lpt, ref d.listDataPowerUpTrickMode, Totals, Powers);
        way.Tie(ref lpp, ref d.listDataPowerUpPVPMode, Totals, Powers);
        way.Tie(ref lk, ref d.ownedSkinsId);
        way.Tie(ref ak, ref d.activeSkinId);
        way.Tie(ref lg, ref d.claimedGrowUpPackageId);
        way.Tie(ref lgs, ref d.claimedGrowUpPackageSkipId);
        way.Tie(ref ig, ref d.isBoughtGrowUpPackage);
        way.Tie(ref igs, ref d.isBoughtGrowUpPackageSkip);
    }

    static List<int> Totals(List<DataPowerUp>? powers) => [.. (powers ?? []).Select(power => power.total)];
    static List<DataPowerUp> Powers(List<int> totals) => [.. totals.Select(total => new DataPowerUp(total))];
}

/// <summary>Direction of copying: from a record to its backup, or back.</summary>
readonly struct CopyWay(bool packs)
{
    public void Tie<T>(ref T copy, ref T record)
    {
        if (packs) copy = record;
        else record = copy;
    }

    public void Tie<TCopy, TRecord>(ref TCopy copy, ref TRecord record, Func<TRecord, TCopy> pack, Func<TCopy, TRecord> unpack)
    {
        if (packs) copy = pack(record);
        else record = unpack(copy);
    }
}

public sealed partial class DataPlayer
{
    public DataPlayer() { }

    public DataPlayer(ShortDataPlayer d)
    {
        d.Tie(this, new(false));
        listDataMap = [.. d.lm.Select(map => new MapDataLevel(map))];          // only in backups of older versions
    }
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
    public int he, tptm, tsp, jba, hc, hw, wr;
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
        (jba, hc, hw, wr, drm, ic) = (d.joinedBattesArena, d.highestCombo, d.highestWinstreak, d.winsInRow, d.allGroupDroppedItemMap, d.isConvert);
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
        (joinedBattesArena, highestCombo, highestWinstreak, winsInRow, allGroupDroppedItemMap, isConvert) = (d.jba, d.hc, d.hw, d.wr, d.drm, d.ic);
    }
}
