using Krelo.Data;

namespace Krelo.Online;

// What the Ladder's questions carry, beside the records that the matches know too.

/// <summary>Everybody on this part of the Ladder.</summary>
public sealed class AllDataGroupMem
{
    public List<DataUser> ldtu = [];
    /// <summary>Where the player himself stands.</summary>
    public DataLadderOfPlayer pdt = new();
    /// <summary>Whom he has beaten this season, and for whom the game has to make up a hero.</summary>
    public List<string> ldid = [], lbid = [];

    /// <summary>Makes safe what others sent: half members go, steps and levels stay within the tables.</summary>
    internal AllDataGroupMem Check()
    {
        ldtu = [.. (ldtu ?? []).Where(member => member is { dt: not null, dtl: not null })];
        foreach (var member in ldtu)
        {
            member.dt.Check();
            Check(member.dtl);
        }
        Check(pdt ??= new());
        (ldid, lbid) = ([.. (ldid ?? []).OfType<string>()], [.. (lbid ?? []).OfType<string>()]);
        return this;
    }

    static void Check(DataLadder place) => (place.id, place.rk, place.wi) = (place.id ?? "", LadderSteps.Clamp(place.rk), Math.Max(place.wi, 0));
}

/// <summary>The steps of the Ladder, by their place in the table.</summary>
public static class LadderSteps
{
    /// <summary>So many wins in a season lead one step up.</summary>
    public const int WinsToRise = 40;
    const float FirstPractice = 0.3f, MoreAStep = 0.08f, MoreAWin = 0.008f;

    static List<LadderRank> Table => ObjectDataManager.Instance.generalGameData.listRankLadder;

    public static int Count => Table.Count;
    /// <summary>In the player's language, if the table names a text.</summary>
    public static string NameOf(int step) =>
        Table.ElementAtOrDefault(Clamp(step))?.rankName is not { } name ? "" : Localize.GetLocalizedString(name) is { Length: > 0 } text ? text : name;
    public static int Clamp(int step) => Math.Clamp(step, 0, Math.Max(Count - 1, 0));

    /// <summary>How well a neighbour fights, from 0 to 1: better on higher steps, and nobody makes it easy for somebody who has won a
    /// lot this season.</summary>
    public static float PracticeOf(int step, int wins) => Math.Clamp(FirstPractice + MoreAStep * step + MoreAWin * wins, 0, 1);
}

/// <summary>The rivals who were made up for this season. They stay the same until it ends.</summary>
public sealed class BotDataLadder { public List<DataUser> botOnthisSeason = []; }

/// <summary>What became of a fight: who fought, and whom he beat; nobody after a defeat.</summary>
public sealed class WinLoseUpdate { public string id = "", did = ""; }

/// <summary>What the far end says of a fight. Whoever was too late is told which season runs now.</summary>
public sealed class FightResult : Error { public int ss; }

/// <summary>What a step pays when the season ends.</summary>
public sealed class RewardLadder { public int id, lp; }

public sealed class AllRewardLadder : Error { public List<RewardLadder>? dt; }

/// <summary>What came of the last season.</summary>
public sealed class PlayerRewardLadder
{
    /// <summary>The Ladder Points that it pays, the step before and after it, its wins and its number.</summary>
    public int id, lp, lrr, cr, lw, lsr;
}
