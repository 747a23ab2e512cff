using Krelo.Engine;

namespace Krelo.Pvp;

/// <summary>What this folder adds to a game: duels and the Ladder.</summary>
public static class PvpParts
{
    public static void Register(Stage stage)
    {
    }
}
