using Krelo.Profile;

namespace Krelo.Pvp;

/// <summary>More fights on the Ladder than a day brings.</summary>
public static class LadderTurns
{
    /// <summary>Cinnabar for one.</summary>
    public const int Price = 50;
    /// <summary>The shortest fight, with the way there and back.</summary>
    static readonly TimeSpan Fight = TimeSpan.FromMinutes(1);

    /// <summary>So many more can still be fought this season: each rival is beaten once, and each fight takes its time.</summary>
    public static int Useful(int rivals, int owned, TimeSpan left) => Math.Max(Math.Min(rivals, (int)(left / Fight)) - owned, 0);

    /// <summary>Writes down what was paid for.</summary>
    public static void Add(DataPlayer hero, int count)
    {
        hero.numTurnBattleLadderBuyOnSeason += count;
        hero.numTurnBattleLadderBuyLiveTime += count;
        GameManager.Instance.SaveDataToLocal();
    }
}
