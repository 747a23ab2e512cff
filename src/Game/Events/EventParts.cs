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
        stage.AddManager<ManagerFeatureMain>();
        var guests = stage.Service<MenuGuests>();
        guests.Add(new GiftGuest());                       // who was away is met before the day counts as played
        guests.Add(new DayGuest());
    }
}
