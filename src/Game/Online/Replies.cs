namespace Krelo.Online;

// Responses of the server. The short names are those of the JSON format.

public sealed class TimeData : Error { public string? ti; }

/// <summary>Start and end of the duel week, and the current time.</summary>
public class TimeArenaData : Error { public string? ts, te, ti; }

public sealed class SessionData : Error { public int ss; }

/// <summary>Start and end of the duel week.</summary>
public sealed record ServerTime(string timeStart, string timeEnd);

/// <summary>The best duel players, and the player's own rank, from 0; -1 before his first duel of the week.</summary>
public sealed class LeaderBoardData : Error
{
    public Top7UserLeaderBoard? l7;
    public int rk;
    public Top3UserLeaderBoard? t3;
}

/// <summary>Packed heroes of the first three.</summary>
public sealed class Top3UserLeaderBoard { public string? t0, t1, t2; }

public sealed class Top7UserLeaderBoard
{
    public BaseUserLeaderBoard? l0, l1, l2, l3, l4, l5, l6;

    public IEnumerable<BaseUserLeaderBoard> Rows => new[] { l0, l1, l2, l3, l4, l5, l6 }.OfType<BaseUserLeaderBoard>();
}

public sealed class BaseUserLeaderBoard
{
    public string id = "";
    public int bc, el, lv;
    public string na = "";
    public int rk;
    public float wr;
    /// <summary>Hero 0 to 4; -1 if the server doesn't send it.</summary>
    public int h = -1;
}

// ---- duels

/// <summary>Report of a duel.</summary>
public sealed class EndBattleData
{
    /// <summary>The hero's id, his name, and his packed data.</summary>
    public string id = "", na = "", dt = "";
    /// <summary>Level, lifetime and weekly rating; duels, wins and abandoned duels.</summary>
    public int lv, lel, wel, bc, bw, bs;
    /// <summary>Share of duels won.</summary>
    public float wr;
    /// <summary>Name of the opponent.</summary>
    public string rv = "";
}

public sealed class LastRankData : Error { public int rk; }

public sealed class NameData : Error { public string? na; }

public sealed class RewardedData : Error { public string? rw; }

public sealed class GetLockIosData : Error { public bool lo; }

public sealed class VersionData : Error { public string? ve; }

/// <summary>Country code and exchange rate.</summary>
public sealed class ExchangeRateResult : Error
{
    public string? cd;
    public float ex;
}

// ---- backups

/// <summary>Number of the current backup. After a conflict, also time and machine of that backup.</summary>
public sealed class BackupResult : Error
{
    public int vd;
    public string? ti, dv;
}

/// <summary>A backup with its number, time and machine.</summary>
public sealed class BackupData : Error
{
    public int vd;
    public string? dt, ti, dv;
}
