using Krelo.Profile;

namespace Krelo.Online;

/// <summary>One side of a duel, as both see each other before it begins.</summary>
public sealed class DataVsPVP
{
    /// <summary>With his level.</summary>
    public string name = "";
    public DataPlayerInGamePlay data = new();
    /// <summary>His rating for life, his duels, and the share of them that he won.</summary>
    public int elo, battleCount;
    public float winRating;
}
