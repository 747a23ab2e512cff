/*
 * Connects the shop with the rest of the game. Register gives the stage the purchase manager and
 * the store services, ties each window class to the window type under which it is opened, and adds
 * the shop's modules to the main menu.
 */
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
        stage.Provide<IStoreFront>(new PocketMoneyStore());
        stage.Provide<Store>(new ShopStore());
        stage.Provide<PurchaseService>(new ShopPurchaseService());
        // The window type is the key by which a panel is opened or fetched. GetPanelControl names
        // both the type and the class, as the shop does for InvestmentChoose, so the pairs here
        // have to match those calls.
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
        // The module list comes from the stage, so it has to be provided before the shop is
        // registered.
        var guests = stage.Service<MenuModules>();
        guests.Add(new PocketMenuModule());
        guests.Add(new MembershipMenuModule());
        guests.Add(new SavingsMenuModule());
        guests.Add(new OfferMenuModule());
        guests.Add(new VideoMenuModule());
    }
}
