using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Card of the running investments in the main menu. Their window opens by itself once a day while an amount can be claimed.</summary>
sealed class SavingsMenuModule : MenuModule
{
    IMenuCard card = null!;
    /// <summary>The last day on which the window could open by itself.</summary>
    DateTime lastAutoOpenDay;

    static GameManager Hub => GameManager.Instance;

    public override void OnMenuOpened()
    {
        card = Menu.AddCard(TypeWindowInMainMenu.InvestmentDailyMultiPackage, "items/shop/investment_0", "shop_investments");
        lastAutoOpenDay = default;
        Hub.RemoveAllCompletedInvestment();
        CountToTimeController.EverySecond(who: null, OpenOnce);
        EventDispatcher.Instance.RegisterListener(EventID.UpdateNotiEvent, (_, _) => UpdateDots());
        EventDispatcher.Instance.RegisterListener(EventID.BuyInvesmentSuccess, (_, _) => ShowBought());
    }

    public override void OnTimeKnown(DateTime now) => UpdateDots();

    public override void UpdateDots()
    {
        bool any = Hub.dataPlayerCreated.listInvestmentPlayerPrefData.Exists(mine => !mine.IsComplete && mine.Data != null);
        if (card.IsShown != any) card.IsShown = any;
        card.DotCount = Hub.IsHaveInvestmentCanClaim() ? -1 : 0;
    }

    void OpenOnce()
    {
        if (UtilityGame.serverNow is not { } now || lastAutoOpenDay == now.Date || !Menu.CanOpenAutomatically)
            return;
        lastAutoOpenDay = now.Date;
        UpdateDots();
        if (!Hub.IsHaveInvestmentCanClaim()) return;
        Menu.MarkWindowOpened();
        PanelController.Instance?.OpenPopupAndKeepParent(TypeWindowInMainMenu.InvestmentDailyMultiPackage);
    }

    /// <summary>Closes the plan chooser after a purchase and opens the page with the first payment.</summary>
    void ShowBought()
    {
        UpdateDots();
        if (PanelController.Instance is not { } menu) return;
        if (menu.currentWindow == TypeWindowInMainMenu.InvestmentChoose) menu.CloseCurrentPopupAndOpenOrigin();
        menu.GetPanelControl<ControlUIInvestmentDaily>(TypeWindowInMainMenu.InvestmentDaily)?.Init(Hub.GetLastIndexInvestmentPrefs());
        menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.InvestmentDaily);
    }
}
