using Krelo.Profile;

namespace Krelo.Online;

// The Ladder, as the far end tells it. The short names are those of its texts.

/// <summary>A season of the Ladder: its number, when it began, when it ends, and the time now.</summary>
public sealed class TimeAndSesionLadder : TimeArenaData { public int ss; }

/// <summary>An answer with one packed record inside.</summary>
public class DataResult : Error { public string? dt; }

/// <summary>The group that somebody climbs with, packed, and his turns.</summary>
public sealed class DataLadderResult : DataResult { public int tr; }

/// <summary>Where somebody stands this season.</summary>
public class DataLadder
{
    public string id = "";
    /// <summary>His wins, his step, and the seasons that went badly, 0 to 2.</summary>
    public int wi, rk, wa;
}

/// <summary>The same for the player himself.</summary>
public sealed class DataLadderOfPlayer : DataLadder
{
    /// <summary>All wins, the power that was gained since the season began, and the power that the far end knows.</summary>
    public int tw, poch, poh;
}

/// <summary>One of a group: his hero, and where he stands.</summary>
public sealed class DataUser
{
    public DataPlayerInGamePlay dt = new();
    public DataLadder dtl = new();
}

/// <summary>A row of the lists of the Ladder.</summary>
public sealed class LadderDataJsonLadder
{
    public string id = "", na = "";
    /// <summary>His level, counted from 0, his step, his power, what it gained, his wins, seasons that went badly, and all wins.</summary>
    public int lv, rk, poh, poch, wi, wa, tw;
    /// <summary>His hero; -1 if nobody told.</summary>
    public int h = -1;
}

/// <summary>A list, from the first place on, and the row that the player is measured against if he isn't in it.</summary>
public sealed class DataLeaderBoardTab
{
    public LadderDataJsonLadder[] dt = [];
    public LadderDataJsonLadder? dtl;
}

/// <summary>The lists by power, by all wins, and by gained power.</summary>
public sealed class DataLeaderBoardTabResult
{
    public DataLeaderBoardTab bpl = new(), wll = new(), bpcl = new();
}
