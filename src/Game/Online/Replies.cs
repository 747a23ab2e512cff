namespace Krelo.Online;

// What the far end answers. The short names are those of its texts.

public sealed class TimeData : Error { public string? ti; }

/// <summary>When the week of duels began, when it ends, and the time now.</summary>
public class TimeArenaData : Error { public string? ts, te, ti; }

public sealed class SessionData : Error { public int ss; }

/// <summary>The week of duels.</summary>
public sealed record ServerTime(string timeStart, string timeEnd);

/// <summary>Who leads the duels, and the place of whoever asked, counted from 0; -1 before his first duel of the week.</summary>
public sealed class LeaderBoardData : Error
{
    public Top7UserLeaderBoard? l7;
    public int rk;
    public Top3UserLeaderBoard? t3;
}

/// <summary>The heroes of the first three, packed.</summary>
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
    /// <summary>Which hero he plays; below 0 if the server doesn't say.</summary>
    public int h = -1;
}

// ---- duels

/// <summary>What a duel changed, as it is reported.</summary>
public sealed class EndBattleData
{
    /// <summary>The hero's id and name among all players, and at last he himself, packed.</summary>
    public string id = "", na = "", dt = "";
    /// <summary>His level, his rating for life and for this week, and how many duels he fought, won and left.</summary>
    public int lv, lel, wel, bc, bw, bs;
    /// <summary>The share of duels won.</summary>
    public float wr;
    /// <summary>Whom he fought: the two know each other now.</summary>
    public string rv = "";
}

public sealed class LastRankData : Error { public int rk; }

public sealed class NameData : Error { public string? na; }

public sealed class RewardedData : Error { public string? rw; }

public sealed class GetLockIosData : Error { public bool lo; }

public sealed class VersionData : Error { public string? ve; }

/// <summary>A country, and what its money is worth.</summary>
public sealed class ExchangeRateResult : Error
{
    public string? cd;
    public float ex;
}

// ---- copies of the game

/// <summary>The number of the copy that the server holds now. If it refused a new one: when and on which machine its own was made.</summary>
public sealed class BackupResult : Error
{
    public int vd;
    public string? ti, dv;
}

/// <summary>A copy of the game: its number, all of it, packed, and when and on which machine it was made.</summary>
public sealed class BackupData : Error
{
    public int vd;
    public string? dt, ti, dv;
}
