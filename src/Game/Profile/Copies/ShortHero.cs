/*
 * Converts a hero's play record, its equipment and the lifetime statistics to compact copies for a
 * backup and back. For the play record a single method, ShortDataPlayer.Copy, lists the fields
 * once and CopyDirection decides which way the values flow; the other types use a pair of mirrored
 * constructors. Skills and power-ups are reduced to lists of numbers whose positions carry the
 * meaning. Plain lists are shared between record and copy, not duplicated.
 */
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
    /// <summary>
    /// Flat groups of three numbers per equipped skill: index, level and selected line. See the
    /// skills in Copy for both directions.
    /// </summary>
    public List<int> ls = [];
    public List<ShortMapDataLevel> lm = [];
    public List<int> lpm = [], lps = [], lpt = [], lpp = [];
    public List<int> lk = [];
    /// <summary>
    /// Starts at -1, so a copy without a value doesn't select skin 0.
    /// </summary>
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
        // Must come first: the two assignments below read ipp and cpt, which this call fills. Copy
        // doesn't touch ip and ctm, so a restore here takes its values from ipp and cpt alone.
        Copy(d, new(toBackup: true));
        // older versions read these fields
        ip = ipp;
        ctm = cpt;
    }

    /// <summary>Copies each field between the play record and the backup.</summary>
    internal void Copy(DataPlayer d, CopyDirection copyDirection)
    {
        // A missing name becomes an empty text in the backup; on the way back the text is taken as
        // it is.
        copyDirection.Copy(ref na, ref d.namePlayer, name => name ?? "", name => name);
        copyDirection.Copy(ref np, ref d.namePVP, name => name ?? "", name => name);
        copyDirection.Copy(ref ew, ref d.eloWeek);
        copyDirection.Copy(ref el, ref d.eloLifeTime);
        copyDirection.Copy(ref bw, ref d.battleWin);
        copyDirection.Copy(ref bl, ref d.battleLose);
        copyDirection.Copy(ref bq, ref d.battleQuit);
        copyDirection.Copy(ref bs, ref d.battleStreak);
        copyDirection.Copy(ref ts, ref d.turnSurvivalWasPlay);
        copyDirection.Copy(ref tsb, ref d.turnSurvivalBuy);
        copyDirection.Copy(ref ipp, ref d.isPlayingBattlePVP);
        copyDirection.Copy(ref ic, ref d.isRequireChangeName);
        copyDirection.Copy(ref nc, ref d.numberRequireChangeName);
        copyDirection.Copy(ref gb, ref d.goldBet);
        copyDirection.Copy(ref sb, ref d.soulBet);
        copyDirection.Copy(ref ss, ref d.skipSoul);
        copyDirection.Copy(ref tlf, ref d.timeLastFindNext);
        copyDirection.Copy(ref nf, ref d.numFindNextToday);
        copyDirection.Copy(ref nt, ref d.numTurnBattleLadder);
        copyDirection.Copy(ref ntbl, ref d.numTurnBattleLadderBuyOnSeason);
        copyDirection.Copy(ref ntlb, ref d.numTurnBattleLadderBuyLiveTime);
        copyDirection.Copy(ref lsl, ref d.lastSeasonLadder);
        // The simple overload assigns the reference, so the record and the copy share this list,
        // as with the skin and package lists below.
        copyDirection.Copy(ref cbl, ref d.countDataBuyShopLadder);
        // Uses the underscored fields because ref can't take a property; the values are therefore
        // set directly, without running a setter.
        copyDirection.Copy(ref lv, ref d._lvPlayer);
        copyDirection.Copy(ref ex, ref d._expPlayer);
        copyDirection.Copy(ref st, ref d._stamina);
        copyDirection.Copy(ref msl, ref d.maxSlotItem);
        copyDirection.Copy(ref ssk, ref d._soulStreak);
        copyDirection.Copy(ref blu, ref d._bonusLevelUp);
        // Builds a new time object in either direction; the record and the backup use different
        // types for it.
        copyDirection.Copy(ref tps, ref d.timePlayServival, time => new(time), time => new(time));
        copyDirection.Copy(ref tbs, ref d.timeBestSurvival);
        copyDirection.Copy(ref sti, ref d.skipTime);
        copyDirection.Copy(ref sg, ref d.skipGold);
        copyDirection.Copy(ref se, ref d.skipExp);
        copyDirection.Copy(ref tpt, ref d.timePlayTrickMode, time => new(time), time => new(time));
        copyDirection.Copy(ref rbtm, ref d.roundBestTrickMode);
        copyDirection.Copy(ref cpt, ref d.countPlayTrickMode);
        copyDirection.Copy(ref srt, ref d.skipRoundTrickMode);
        copyDirection.Copy(ref stt, ref d.skipTimeTrickMode);
        copyDirection.Copy(ref sgt, ref d.skipGoldTrickMode);
        copyDirection.Copy(ref sst, ref d.skipSoulTrickMode);
        copyDirection.Copy(ref set, ref d.skipExpTrickMode);
        // Converted to a new object each way. The constructors read the piece at once, so an empty
        // slot must still be an object, not null.
        copyDirection.Copy(ref iw, ref d.itemWeapon, piece => new(piece), piece => new(piece));
        copyDirection.Copy(ref ia, ref d.itemArmor, piece => new(piece), piece => new(piece));
        copyDirection.Copy(ref ir, ref d.itemRing, piece => new(piece), piece => new(piece));
        copyDirection.Copy(ref iv, ref d.itemVong, piece => new(piece), piece => new(piece));
        copyDirection.Copy(ref ips, ref d.isPlayedServival);
        copyDirection.Copy(ref ipt, ref d.isPlayedTrickMode);
        copyDirection.Copy(ref ls, ref d.skillData,
            skills => [.. skills.Where(skill => skill.isEquip).SelectMany(skill => new[] { skill.indexSkill, skill.level, skill.indexSelectLineSkill })],
            nodes => [.. nodes.Chunk(3).Where(node => node.Length == 3).Select(node => new SkillDataPlayer(node[0], node[1], node[2], isEquip: true,
                isSelect: true))]);
        // Only the totals are kept, in list order, so a power-up is identified by its position.
        // The four modes have separate lists of the same type, which the compiler can't tell
        // apart.
        copyDirection.Copy(ref lpm, ref d.listDataPowerUpMap, Totals, Powers);
        copyDirection.Copy(ref lps, ref d.listDataPowerUpServival, Totals, Powers);
        copyDirection.Copy(ref lpt, ref d.listDataPowerUpTrickMode, Totals, Powers);
        copyDirection.Copy(ref lpp, ref d.listDataPowerUpPVPMode, Totals, Powers);
        copyDirection.Copy(ref lk, ref d.ownedSkinsId);
        copyDirection.Copy(ref ak, ref d.activeSkinId);
        copyDirection.Copy(ref lg, ref d.claimedGrowUpPackageId);
        copyDirection.Copy(ref lgs, ref d.claimedGrowUpPackageSkipId);
        copyDirection.Copy(ref ig, ref d.isBoughtGrowUpPackage);
        copyDirection.Copy(ref igs, ref d.isBoughtGrowUpPackageSkip);
    }

    /// <summary>
    /// A null list becomes an empty one, so the backup holds a list in any case. Totals of 3, 0 and
    /// 5 are stored as 3, 0, 5; zeros must stay, or later entries would shift.
    /// </summary>
    static List<int> Totals(List<DataPowerUp>? powers) => [.. (powers ?? []).Select(power => power.total)];
    static List<DataPowerUp> Powers(List<int> totals) => [.. totals.Select(total => new DataPowerUp(total))];
}

/// <summary>Direction of copying: from a record to its backup, or back.</summary>
readonly struct CopyDirection(bool toBackup)
{
    /// <summary>
    /// Overwrites one side and leaves the other as it was. For a list or other class this copies
    /// the reference, not the content.
    /// </summary>
    public void Copy<T>(ref T copy, ref T record)
    {
        if (toBackup) copy = record;
        else record = copy;
    }

    /// <summary>
    /// For types that differ between record and backup, or need a new object. Only the function for
    /// the chosen direction runs, so the other never sees its input.
    /// </summary>
    public void Copy<TCopy, TRecord>(ref TCopy copy, ref TRecord record, Func<TRecord, TCopy> pack, Func<TCopy, TRecord> unpack)
    {
        if (toBackup) copy = pack(record);
        else record = unpack(copy);
    }
}

public sealed partial class DataPlayer
{
    public DataPlayer() { }

    public DataPlayer(ShortDataPlayer d)
    {
        // The record passes itself to be filled, with the direction reversed. Fields that Copy
        // doesn't list keep their initial values.
        d.Copy(this, new(toBackup: false));
        // New copies leave lm empty, so this normally yields an empty list.
        listDataMap = [.. d.lm.Select(map => new MapDataLevel(map))];          // only in backups of older versions
    }
}

public sealed class ShortDataItemEUEquip
{
    public int ti, id, lv;

    public ShortDataItemEUEquip() { }

    public ShortDataItemEUEquip(DataItemEUEquip d)
    {
        // Saved as a number, so changing the numbering of EquipmentType would turn stored pieces
        // into other kinds.
        ti = (int)d.typeItem;
        id = d.id;
        lv = d.level;
    }
}

public sealed partial class DataItemEUEquip
{
    public DataItemEUEquip() { }

    public DataItemEUEquip(ShortDataItemEUEquip d)
    {
        typeItem = (EquipmentType)d.ti;
        id = d.id;
        level = d.lv;
    }
}

public sealed class ShortAllTimeCounterData
{
    public List<int> se = [];
    public List<ShortKilledEnemyCounter> lke = [];
    public int pbc, wbc, ppbc, wpbc, pbb, wpbb;
    public long s, ss;
    /// <summary>
    /// Never marks a missing creation time, which the restore checks for.
    /// </summary>
    public TimeInGame ct = TimeInGame.Never;
    public int he, tptm, tsp, jba, hc, hw, wr;
    public List<List<int>> drm = [];
    public bool ic;

    public ShortAllTimeCounterData() { }

    public ShortAllTimeCounterData(AllTimeCounterData d)
    {
        // Shares the list with the live counter, so enemies seen before the backup is written out
        // are included.
        se = d.sawEnemies;
        // Makes a new entry per enemy, so the kill counts are frozen at this moment, unlike the
        // shared lists around them.
        lke = [.. d.killedEnemies.Select(killed => new ShortKilledEnemyCounter(killed))];
        pbc = d.PassPVEBattleCount;
        wbc = d.WinPVEBattleCount;
        ppbc = d.passPVPBattleCount;
        wpbc = d.winPVPBattleCount;
        pbb = d.passPVPBattleInBetCount;
        wpbb = d.winPVPBattleInBetCount;
        s = d.score;
        ss = d.spenedSoul;
        ct = d.CreateTime;
        he = d.highestElo;
        tptm = d.totalPlayedTimeMinutes;
        jba = d.joinedBattesArena;
        hc = d.highestCombo;
        hw = d.highestWinstreak;
        wr = d.winsInRow;
        // Both the outer list and the lists inside are the live ones.
        drm = d.allGroupDroppedItemMap;
        ic = d.isConvert;
    }
}

public sealed class ShortKilledEnemyCounter
{
    public string id = "";
    public int n;

    public ShortKilledEnemyCounter() { }

    public ShortKilledEnemyCounter(KilledEnemyCounter d)
    {
        id = d.enemyId;
        n = d.number;
    }
}

public sealed partial class AllTimeCounterData
{
    public AllTimeCounterData() { }

    public AllTimeCounterData(ShortAllTimeCounterData d)
    {
        sawEnemies = d.se;
        // Passes the id and the number by position to the constructor, in the order in which the
        // copy was made.
        killedEnemies = [.. d.lke.Select(killed => new KilledEnemyCounter(killed.id, killed.n))];
        passBattleCount = d.pbc;
        winBattleCount = d.wbc;
        passPVPBattleCount = d.ppbc;
        winPVPBattleCount = d.wpbc;
        passPVPBattleInBetCount = d.pbb;
        winPVPBattleInBetCount = d.wpbb;
        score = d.s;
        spenedSoul = d.ss;
        highestElo = d.he;
        totalPlayedTimeMinutes = d.tptm;
        // Without a stored time, createTime keeps the value that the new object already has,
        // instead of being overwritten by Never.
        if (!d.ct.IsNever) createTime = d.ct;
        joinedBattesArena = d.jba;
        highestCombo = d.hc;
        highestWinstreak = d.hw;
        winsInRow = d.wr;
        allGroupDroppedItemMap = d.drm;
        isConvert = d.ic;
    }
}
