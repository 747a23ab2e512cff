using Krelo.Engine;

namespace Krelo.Events;

/// <summary>What this folder adds to a game: events, wheels and gifts.</summary>
public static class EventParts
{
    public static void Register(Stage stage)
    {
    }
}
