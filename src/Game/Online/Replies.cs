namespace Krelo.Online;

// What the far end answers. The short names are those of its texts.

public sealed class TimeData : Error { public string? ti; }

/// <summary>When the week of duels began, when it ends, and the time now.</summary>
public sealed class TimeArenaData : Error { public string? ts, te, ti; }

public sealed class SessionData : Error { public int ss; }

/// <summary>The week of duels.</summary>
public sealed record ServerTime(string timeStart, string timeEnd);

/// <summary>Who leads the duels, and the place of whoever asked, counted from 0.</summary>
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
}
