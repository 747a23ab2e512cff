/*
 * Ties each event window's controller to the window type by which the menu opens it, then adds the
 * manager for new days and the modules that extend the main menu. The modules' cards refer to
 * window types registered here.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Registers the windows of events, wheels and gifts, and their parts of the main menu.</summary>
public static class EventParts
{
    public static void Register(Stage stage)
    {
        stage.AddWindow<ControlUIOnlineGift>(TypeWindowInMainMenu.OnlineGift);
        stage.AddWindow<ControlUIGiftRetention>(TypeWindowInMainMenu.GiftRetention);
        stage.AddWindow<ControlUINewPlayerGift>(TypeWindowInMainMenu.NewPlayerGift);
        // The gift window goes by the type Event; EventMenuModule sets that type's dot from this
        // controller's DotCount.
        stage.AddWindow<ControlUIDailyReward>(TypeWindowInMainMenu.Event);
        // Has its own ControlUIGiftCode, separate from the one in the gift window. Only
        // GiftCodeHistory links the two, so a claim looks there again for codes granted meanwhile.
        stage.AddWindow<ControlUIGiftCodeWindow>(TypeWindowInMainMenu.GiftCode);
        stage.AddWindow<ControlUILimitedEvent>(TypeWindowInMainMenu.LimitedEvent);
        stage.AddWindow<ControlUILuckyPrize>(TypeWindowInMainMenu.LuckyPrize);
        stage.AddWindow<ControlUILuckyPrizeWheel>(TypeWindowInMainMenu.LuckyPrizeWheel);
        stage.AddWindow<ControlUIDescriptionLuckyWheel>(TypeWindowInMainMenu.DescriptionLuckyWheel);
        stage.AddWindow<ControlUIPopupPercent>(TypeWindowInMainMenu.PopupPercent);
        stage.AddWindow<ControlUIEventNoel>(TypeWindowInMainMenu.NoelEvent);
        stage.AddWindow<ControlUIHaloweenPopup>(TypeWindowInMainMenu.HaloweenPopup);
        stage.AddWindow<ControlUIHaloweenTrickOrTreat>(TypeWindowInMainMenu.HaloweenTrickOrTreat);
        stage.AddWindow<ControlUIPumkinShop>(TypeWindowInMainMenu.HaloweenPumkinShop);
        stage.AddManager<ManagerFeatureMain>();
        var guests = stage.Service<MenuModules>();
        guests.Add(new GiftMenuModule());                       // first, so that a welcome-back gift is shown before everything else
        guests.Add(new DayMenuModule());
        guests.Add(new EventMenuModule());
    }
}
