namespace Krelo.Online;

/// <summary>The boards on which players compare themselves.</summary>
public enum RankType { Survival, TrickMode, Campaign }

/// <summary>A result as it is sent to a board. The order of its parts is that of the text.</summary>
public sealed class UserRanking
{
    public int tr;
    public string id = "", na = "";
    public int rk, hi, lv, rp, mp;
}

/// <summary>Which part of which board is wanted.</summary>
public sealed class RankPostData
{
    public RankType type;
    public int limit = 10, startRank, mapId;
}

public sealed class ResultRequestData : Error { public string? data; }

/// <summary>A board with its code; none if there was nothing to read.</summary>
public sealed record ResultRequestRank(int er, RankResultData? data);

public sealed class RankResultData
{
    /// <summary>The last place's points; 0 while there is room for everybody.</summary>
    public int minPoint;
    public List<RankMapData> users = [];
}

public sealed class RankMapData
{
    public string UserId = "", Name = "";
    public int Rank, HeroId, Level, Point, MapId, TimeUpdate;
}
