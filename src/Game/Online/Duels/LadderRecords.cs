using Krelo.Profile;

namespace Krelo.Online;

// Responses about the Ladder. The short names are those of the JSON format.

/// <summary>Number, start and end of the season, and the current time.</summary>
public sealed class TimeAndSesionLadder : TimeArenaData { public int ss; }

/// <summary>A response that contains a packed record.</summary>
public class DataResult : Error { public string? dt; }

/// <summary>Packed group, and the number of remaining fights.</summary>
public sealed class DataLadderResult : DataResult { public int tr; }

/// <summary>A player's position in this season.</summary>
public class DataLadder
{
    public string id = "";
    /// <summary>Wins, step, and number of seasons with too few wins, 0 to 2.</summary>
    public int wi, rk, wa;
}

/// <summary>The player's own position in this season.</summary>
public sealed class DataLadderOfPlayer : DataLadder
{
    /// <summary>Total wins, power gained in this season, and the last reported power.</summary>
    public int tw, poch, poh;
}

/// <summary>Hero and position of a group member.</summary>
public sealed class DataUser
{
    public DataPlayerInGamePlay dt = new();
    public DataLadder dtl = new();
}

/// <summary>A row of the Ladder lists.</summary>
public sealed class LadderDataJsonLadder
{
    public string id = "", na = "";
    /// <summary>Level from 0, step, power, power gained, wins, seasons with too few wins, and total wins.</summary>
    public int lv, rk, poh, poch, wi, wa, tw;
    /// <summary>Hero 0 to 4; -1 if unknown.</summary>
    public int h = -1;
}

/// <summary>A list, and its last row for comparison with a player who isn't in it.</summary>
public sealed class DataLeaderBoardTab
{
    public LadderDataJsonLadder[] dt = [];
    public LadderDataJsonLadder? dtl;
}

/// <summary>Lists by power, by total wins, and by power gained.</summary>
public sealed class DataLeaderBoardTabResult
{
    public DataLeaderBoardTab bpl = new(), wll = new(), bpcl = new();
}
