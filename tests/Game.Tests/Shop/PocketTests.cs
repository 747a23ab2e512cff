using Krelo.Core;
using Krelo.Engine;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Tests.Shop;

public class PocketTests : ShopTest
{
    PaintedTill Counter => (PaintedTill)stage.Known<IStoreFront>()!;
    Settings Settings => stage.Service<Settings>();

    /// <summary>Backups contain the balance, but not the state of the store.</summary>
    [Fact]
    public void Backup_restores_pocket_money_without_refunding_purchases()
    {
        Play();
        for (int day = 1; day <= 9; day++) Counter.Come(new(2026, 5, day));
        var full = Counter.Pocket;
        var copy = Settings.Copy(key => !UtilityGame.IsOfThisMachine(key));

        Settings.Remove("TillBook");                     // a new disk with a restored backup
        Restart();
        Counter.Come(new(2026, 5, 9));
        Assert.Equal(full, Counter.Pocket);
        Till.BuyIAP(Tables.listItemShopTabSoul[1]);                // $4.99
        PopupManager.Instance.Popup<TillPopup>().Get<TillView>()!.Take.Click();
        var left = full - 4.99m;
        Assert.Equal(left, Counter.Pocket);
        Settings.Put(copy);                              // restore the same backup again
        Counter.Come(new(2026, 5, 9));
        Assert.Equal(left, Counter.Pocket);
        Counter.Come(new(2026, 5, 10));
        Assert.Equal(left + PaintedTill.ADay, Counter.Pocket);
    }
}
