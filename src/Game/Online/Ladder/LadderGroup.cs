using Krelo.Data;

namespace Krelo.Online;

// Further records of requests and responses about the Ladder.

/// <summary>The player's group on the Ladder.</summary>
public sealed class AllDataGroupMem
{
    public List<DataUser> ldtu = [];
    /// <summary>Position of the player himself.</summary>
    public DataLadderOfPlayer pdt = new();
    /// <summary>Ids of beaten members, and of members for whom the game creates bots.</summary>
    public List<string> ldid = [], lbid = [];

    /// <summary>Removes incomplete members and limits values to their valid range, since the data come from other players.</summary>
    internal AllDataGroupMem Check()
    {
        ldtu = [.. (ldtu ?? []).Where(member => member is { dt: not null, dtl: not null })];
        foreach (var member in ldtu)
        {
            member.dt.Check();
            Check(member.dtl);
        }
        Check(pdt ??= new());
        ldid = [.. (ldid ?? []).OfType<string>()];
        lbid = [.. (lbid ?? []).OfType<string>()];
        return this;
    }

    static void Check(DataLadder place)
    {
        place.id = place.id ?? "";
        place.rk = LadderSteps.Clamp(place.rk);
        place.wi = Math.Max(place.wi, 0);
    }
}

/// <summary>The steps of the Ladder, by index.</summary>
public static class LadderSteps
{
    /// <summary>Wins in a season that raise the step.</summary>
    public const int WinsToRise = 40;
    const float FirstPractice = 0.3f, PracticePerStep = 0.08f, PracticePerWin = 0.008f;

    static List<LadderRank> Table => ObjectDataManager.Instance.generalGameData.listRankLadder;

    public static int Count => Table.Count;
    /// <summary>Translated name of a step.</summary>
    public static string NameOf(int step) =>
        Table.ElementAtOrDefault(Clamp(step))?.rankName is not { } name ? "" : Localize.GetLocalizedString(name) is { Length: > 0 } text ? text : name;
    public static int Clamp(int step) => Math.Clamp(step, 0, Math.Max(Count - 1, 0));

    /// <summary>Skill of bots, 0 to 1. Grows with their step and with the player's wins in this season.</summary>
    public static float PracticeOf(int step, int wins) => Math.Clamp(FirstPractice + PracticePerStep * step + PracticePerWin * wins, 0, 1);
}

/// <summary>Bots of the current season.</summary>
public sealed class BotDataLadder { public List<DataUser> botOnthisSeason = []; }

/// <summary>Result of a fight. <see cref="did"/> is the beaten opponent; empty after a defeat.</summary>
public sealed class WinLoseUpdate { public string id = "", did = ""; }

/// <summary>Response to a result. Contains the current season if the fight belongs to a past one.</summary>
public sealed class FightResult : Error { public int ss; }

/// <summary>Reward of a step.</summary>
public sealed class RewardLadder { public int id, lp; }

public sealed class AllRewardLadder : Error { public List<RewardLadder>? dt; }

/// <summary>Reward of the last season.</summary>
public sealed class PlayerRewardLadder
{
    /// <summary>Ladder points, step before and after, wins and number of the season.</summary>
    public int id, lp, lrr, cr, lw, lsr;
}
