using Krelo.Data;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Registers the shop: its windows, the store, and its cards in the main menu.</summary>
public static class ShopParts
{
    public static void Register(Stage stage)
    {
        stage.AddManager<IAPManager>();
        stage.Provide<IStoreFront>(new PaintedTill());
        stage.Provide<Store>(new ShopStore());
        stage.Provide<Till>(new ShopTill());
        stage.AddWindow<ControlUIShop>(TypeWindowInMainMenu.Shop);
        stage.AddWindow<ControlUIStarterPackage>(TypeWindowInMainMenu.StarterPackage);
        stage.AddWindow<ControlUiAdvancePack>(TypeWindowInMainMenu.AdvancePackage);
        stage.AddWindow<ControlUIFirstPurchase>(TypeWindowInMainMenu.FirstPurchase);
        stage.AddWindow<ControlUILimitedOffer>(TypeWindowInMainMenu.LimitedOffer);
        stage.AddWindow<ControlUIInvestmentChoose>(TypeWindowInMainMenu.InvestmentChoose);
        stage.AddWindow<ControlUIInvestmentDaily>(TypeWindowInMainMenu.InvestmentDaily);
        stage.AddWindow<ControlUIInvestmentDailyMultiPackage>(TypeWindowInMainMenu.InvestmentDailyMultiPackage);
        stage.AddWindow<ControlUIPremiumUser>(TypeWindowInMainMenu.PremiumUser);
        stage.AddWindow<ControlUIBuyTurnRaid>(TypeWindowInMainMenu.BuyTurnRaid);
        stage.AddWindow<ControlUIAdsReward>(TypeWindowInMainMenu.AdsRewardMain);
        var guests = stage.Service<MenuGuests>();
        guests.Add(new PocketGuest());
        guests.Add(new PatronGuest());
        guests.Add(new SavingsGuest());
        guests.Add(new OfferGuest());
        guests.Add(new FilmGuest());
    }
}
