namespace Krelo.Online;

public enum RankType { Survival, TrickMode, Campaign }

/// <summary>A result as JSON. The server reads its fields by name.</summary>
public sealed class UserRanking
{
    public int tr;
    public string id = "", na = "";
    public int rk, hi, lv, rp, mp;
}

/// <summary>Requested part of a leaderboard.</summary>
public sealed class RankPostData
{
    public RankType type;
    public int limit = 10, startRank, mapId;
}

public sealed class ResultRequestData : Error { public string? data; }

/// <summary>A leaderboard with the result code; null if there was no valid response.</summary>
public sealed record ResultRequestRank(int er, RankResultData? data);

public sealed class RankResultData
{
    /// <summary>Points of the last row; 0 if there are free places.</summary>
    public int minPoint;
    public List<RankMapData> users = [];
}

public sealed class RankMapData
{
    public string UserId = "", Name = "";
    public int Rank, HeroId, Level, Point, MapId, TimeUpdate;
}
