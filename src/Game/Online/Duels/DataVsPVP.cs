using Krelo.Profile;

namespace Krelo.Online;

/// <summary>A player on the screen before a duel.</summary>
public sealed class DataVsPVP
{
    /// <summary>Name and level.</summary>
    public string name = "";
    public DataPlayerInGamePlay data = new();
    /// <summary>Lifetime rating, number of duels, and share of duels won.</summary>
    public int elo, battleCount;
    public float winRating;
}
