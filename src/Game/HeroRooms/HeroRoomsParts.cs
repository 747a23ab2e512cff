using Krelo.Engine;

namespace Krelo.HeroRooms;

/// <summary>What this folder adds to a game: the rooms where heroes are kept, taught and dressed.</summary>
public static class HeroRoomsParts
{
    public static void Register(Stage stage)
    {
        SelectCharacterManager.Register(stage);
    }
}
