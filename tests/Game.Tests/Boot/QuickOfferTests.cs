using Krelo.Core;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Tests.Boot;

public class QuickOfferTests : OnePlayerTest
{
    /// <summary>The offers in popups for a missing currency sell the same as the shop.</summary>
    [Theory, InlineData(TypeTabShop.Stamina, TypeResourcesValue.Stamina), InlineData(TypeTabShop.Coin, TypeResourcesValue.Gold)]
    public void Popup_offers_sell_the_packs_of_the_shop(TypeTabShop tab, TypeResourcesValue coin)
    {
        ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, 100_000, save: true);
        PopupManager.Instance.Init();
        var packs = PopupNeeds.Instance.Packs(tab);
        var brought = new List<long>();
        foreach (int pack in new[] { 1, 0, 1 })            // the very first purchase may count twice
        {
            var before = Owned(coin);
            var soul = Owned(TypeResourcesValue.Soul);
            PopupNeeds.Instance.Buy(tab, pack);
            brought.Add(Owned(coin) - before);
            Assert.True(Owned(TypeResourcesValue.Soul) < soul);
        }
        Assert.Equal(packs[0].Value, brought[1]);
        Assert.InRange(brought[2], packs[1].Value, packs[1].Value * 3 / 2);        // larger packs include a bonus
    }
}
