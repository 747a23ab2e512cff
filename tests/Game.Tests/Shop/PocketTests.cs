/*
 * Checks that pocket money survives a restored backup, pays each day once and never returns money
 * already spent. The test plays nine paid days, loses the store's own record, restarts, spends,
 * then imports the same backup again.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Tests.Shop;

public class PocketTests : ShopTest
{
    /// <summary>
    /// Looked up on each use, because Restart builds a new stage with its own store.
    /// </summary>
    PocketMoneyStore Counter => (PocketMoneyStore)stage.ServiceOrNull<IStoreFront>()!;
    Settings Settings => stage.Service<Settings>();

    /// <summary>Backups contain the balance, but not the state of the store.</summary>
    [Fact]
    public void Backup_restores_pocket_money_without_refunding_purchases()
    {
        Play();
        for (int day = 1; day <= 9; day++) Counter.PayAllowance(new(2026, 5, day));
        var full = Counter.Balance;
        var copy = Settings.Export(key => !UtilityGame.IsDeviceSetting(key));

        Settings.Remove("TillBook");                     // a new disk with a restored backup
        Restart();
        Counter.PayAllowance(new(2026, 5, 9));
        Assert.Equal(full, Counter.Balance);
        Till.BuyIAP(Tables.listItemShopTabSoul[1]);                // $4.99
        PopupManager.Instance.Popup<TillPopup>().Get<TillView>()!.Take.Click();
        var left = full - 4.99m;
        Assert.Equal(left, Counter.Balance);
        Settings.Import(copy);                              // restore the same backup again
        // Day 9 was already paid, so only day 10 below may raise the balance.
        Counter.PayAllowance(new(2026, 5, 9));
        Assert.Equal(left, Counter.Balance);
        Counter.PayAllowance(new(2026, 5, 10));
        Assert.Equal(left + PocketMoneyStore.DailyAllowance, Counter.Balance);
    }
}
