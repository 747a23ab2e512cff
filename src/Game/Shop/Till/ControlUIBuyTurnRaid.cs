/*
 * Sells raid attempts for one map, paid in souls. Init has to run first, as it takes price and
 * limit from the premium tier. The buttons then move valueBuy between minBuy and maxBuy, and Buy
 * pays, books the attempts, closes the window and runs the caller's callback.
 */
using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Sells additional raid attempts for today, up to the limit of the player's premium tier.</summary>
public sealed class ControlUIBuyTurnRaid : AnimatorPanel, IRaidTurns, ILocalized
{
    BuyTurnView view = null!;
    Action? onBuy;
    int idMode, priceTurn, minBuy, maxBuy, valueBuy;

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static DataCreatePlayer Player => Hub.dataPlayerCreated;

    /// <summary>
    /// Widened before multiplying, so that a large product does not overflow int.
    /// </summary>
    long Total => (long)valueBuy * priceTurn;

    protected override void OnCreate()
    {
        view = Object.Add<BuyTurnView>(v => v.Build());
        view.Fewer.Clicked += () => Choose(valueBuy - 1);
        view.More.Clicked += () => Choose(valueBuy + 1);
        view.Buy.Clicked += Buy;
        view.Window.CloseButton.Clicked += Close;
        view.Window.BackPressed += Close;
    }

    public void Init(int map, Action? onBuy)
    {
        idMode = map;
        this.onBuy = onBuy;
        var tiers = ObjectDataManager.Instance.generalGameData.premiumUserDatas;
        // The higher of the two tiers sets both limit and price.
        var row = tiers[Math.Max((int)Hub.GetMaxPremiumUser(), (int)GameCounter.Instance.LastPremiumUser)];
        // With 5 attempts allowed and 3 bought, 2 remain and the count starts at 1. With none
        // left, all three counts are 0 and Buy is disabled.
        maxBuy = Math.Max(0, row.turnRaid - Player.TurnRaidBuy[map]);
        priceTurn = row.priceTurn;
        valueBuy = minBuy = Math.Min(1, maxBuy);
        OnLocalize();
    }

    public void OnLocalize()
    {
        view.SetOffer(TypeResourcesValue.Soul, priceTurn);
        Show();
    }

    void Choose(int count)
    {
        count = Math.Clamp(count, minBuy, maxBuy);
        // At a limit the clamped count stays the same, so nothing is redrawn or animated.
        if (count == valueBuy) return;
        valueBuy = count;
        Show();
        view.AnimateCount();
    }

    void Show()
    {
        view.Fewer.IsDisabled = valueBuy <= minBuy;
        view.More.IsDisabled = valueBuy >= maxBuy;
        view.Buy.IsDisabled = maxBuy == 0;
        view.Show(TypeResourcesValue.Soul, valueBuy, maxBuy - valueBuy, Total, Wallet.GetResourceSoul() >= Total);
    }

    void Buy()
    {
        if (valueBuy == 0) return;
        var price = new Item(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)Total);
        if (!Wallet.CheckResource(price))
        {
            SoundManager.Instance.PlayAudioSE(TypeSoundSE.Deined);
            PopupManager.Instance.OfferMissing(TypeResourcesValue.Soul, Total);
            return;
        }
        // Both counters change before the payment, whose save stores them. TurnRaidBuy is what
        // lowers the limit at the next Init.
        Player.TurnRaid[idMode] += valueBuy;
        Player.TurnRaidBuy[idMode] += valueBuy;
        Wallet.SubResource(price, save: true);                   // saves the attempts too
        // Kept in a local, so that this purchase's callback runs after closing even if onBuy is
        // replaced meanwhile.
        var bought = onBuy;
        Close();
        bought?.Invoke();
    }
}
