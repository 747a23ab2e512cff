using Krelo.Profile;

namespace Krelo.Pvp;

/// <summary>More fights on the Ladder than a day brings.</summary>
public static class LadderTurns
{
    /// <summary>Cinnabar for one, and how many can be bought at once.</summary>
    public const int Price = 50, Most = 9999;

    /// <summary>Writes down what was paid for.</summary>
    public static void Add(DataPlayer hero, int count)
    {
        hero.numTurnBattleLadderBuyOnSeason += count;
        hero.numTurnBattleLadderBuyLiveTime += count;
        GameManager.Instance.SaveDataToLocal();
    }
}
