using Krelo.Engine;

namespace Krelo.Charms;

/// <summary>What this folder adds to a game: the bag, the benches and the boxes.</summary>
public static class CharmParts
{
    public static void Register(Stage stage)
    {
    }
}
