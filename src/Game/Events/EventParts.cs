using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>What this folder adds to a game: events, wheels and gifts.</summary>
public static class EventParts
{
    public static void Register(Stage stage)
    {
        stage.AddWindow<ControlUIOnlineGift>(TypeWindowInMainMenu.OnlineGift);
        stage.AddWindow<ControlUIGiftRetention>(TypeWindowInMainMenu.GiftRetention);
        stage.AddWindow<ControlUINewPlayerGift>(TypeWindowInMainMenu.NewPlayerGift);
        stage.Service<MenuGuests>().Add(new GiftGuest());
    }
}
