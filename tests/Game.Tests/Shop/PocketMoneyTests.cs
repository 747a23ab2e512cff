using Krelo.Core;
using Krelo.Engine;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Tests.Shop;

public class PocketMoneyTests : ShopTest
{
    PocketMoneyStore Store => (PocketMoneyStore)stage.ServiceOrNull<IStoreFront>()!;
    Settings Settings => stage.Service<Settings>();

    /// <summary>Backups contain the balance, but not the state of the store.</summary>
    [Fact]
    public void Backup_restores_pocket_money_without_refunding_purchases()
    {
        Play();
        for (int day = 1; day <= 9; day++) Store.PayAllowance(new(2026, 5, day));
        var full = Store.Balance;
        var copy = Settings.Export(key => !UtilityGame.IsDeviceSetting(key));

        Settings.Remove("TillBook");                     // a new disk with a restored backup
        Restart();
        Store.PayAllowance(new(2026, 5, 9));
        Assert.Equal(full, Store.Balance);
        Purchases.BuyIAP(Tables.listItemShopTabSoul[1]);                // $4.99
        PopupManager.Instance.Popup<CheckoutPopup>().Get<CheckoutView>()!.Pay.Click();
        var left = full - 4.99m;
        Assert.Equal(left, Store.Balance);
        Settings.Import(copy);                              // restore the same backup again
        Store.PayAllowance(new(2026, 5, 9));
        Assert.Equal(left, Store.Balance);
        Store.PayAllowance(new(2026, 5, 10));
        Assert.Equal(left + PocketMoneyStore.DailyAllowance, Store.Balance);
        Restart();                                           // a restored backup takes effect then
    }
}
