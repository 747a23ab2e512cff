using Krelo.Core;
using Krelo.Engine;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Tests.Shop;

public class PocketTests : ShopTest
{
    PaintedTill Counter => (PaintedTill)stage.Known<IStoreFront>()!;
    Settings Settings => stage.Service<Settings>();

    /// <summary>A copy of the game takes the purse along, and none of the till.</summary>
    [Fact]
    public void Pocket_money_comes_back_with_a_lost_game_and_is_spent_only_once()
    {
        Play();
        for (int day = 1; day <= 9; day++) Counter.Come(new(2026, 5, day));
        var full = Counter.Pocket;
        var copy = Settings.Copy(key => !UtilityGame.IsOfThisMachine(key));

        Settings.Remove("TillBook");                     // another disk, and the copy on it
        Restart();
        Counter.Come(new(2026, 5, 9));
        Assert.Equal(full, Counter.Pocket);
        Till.BuyIAP(Tables.listItemShopTabSoul[1]);                // $4.99
        PopupManager.Instance.Popup<TillPopup>().Get<TillView>()!.Take.Click();
        var left = full - 4.99m;
        Assert.Equal(left, Counter.Pocket);
        Settings.Put(copy);                              // the same copy once more
        Counter.Come(new(2026, 5, 9));
        Assert.Equal(left, Counter.Pocket);
        Counter.Come(new(2026, 5, 10));
        Assert.Equal(left + PaintedTill.ADay, Counter.Pocket);
    }
}
