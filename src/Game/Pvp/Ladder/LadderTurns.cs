using Krelo.Profile;

namespace Krelo.Pvp;

/// <summary>Buying more turns for the Ladder than a player gets per day.</summary>
public static class LadderTurns
{
    /// <summary>Price of a turn in souls.</summary>
    public const int Price = 50;
    /// <summary>The shortest time that a fight takes, including the way there and back.</summary>
    static readonly TimeSpan MinFightTime = TimeSpan.FromMinutes(1);

    /// <summary>Returns how many more turns can be used in this season: each rival can be defeated once, and each fight takes time.</summary>
    public static int UsefulTurns(int rivals, int owned, TimeSpan left) => Math.Max(Math.Min(rivals, (int)(left / MinFightTime)) - owned, 0);

    /// <summary>Adds bought turns, and saves them.</summary>
    public static void Add(DataPlayer hero, int count)
    {
        hero.numTurnBattleLadderBuyOnSeason += count;
        hero.numTurnBattleLadderBuyLiveTime += count;
        GameManager.Instance.SaveDataToLocal();
    }
}
