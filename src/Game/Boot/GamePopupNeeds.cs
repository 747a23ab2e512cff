/*
 * Connects the shared popups with the shop, the ads and the clipboard, and inherits access to the
 * wallet and the hero. A position in the list from Packs is the number that Buy expects, as both
 * go by ShopGoods.Rows, so its order must stay the same between the two calls. Ads and sharing
 * answer through callbacks.
 */
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Boot;

/// <summary>Gives the shared popups access to the shop, to ads and to sharing.</summary>
sealed class GamePopupNeeds : ProfilePopupNeeds
{
    // ---- shop

    public override IReadOnlyList<ShopPack> Packs(TypeTabShop tab) => [.. ShopGoods.Rows(tab).Select(row => new ShopPack(row.value, ShopGoods.Of(row)))];
    public override void Buy(TypeTabShop tab, int pack) => IAPManager.Instance.BuyIAP(ShopGoods.Rows(tab)[pack]);
    public override bool IsNextPackDoubled(TypeTabShop tab) => ShopGoods.IsFirstPurchaseDoubled(tab);
    public override bool IsRestoring => IAPManager.Instance.isRestore;

    public override void ShopSuggested(TypeTabShop tab)
    {
        GameManager.Instance.isNeedWatchAds = true;
        AnalyticManager.Instance.LogOpenShop(tab, "SuggestShop");
    }

    public override void CoverMenu() => SceneMainMenu.controls?.controlsUI.TurnOnLoading();

    // ---- ads and sharing

    public override void ShowVideo(Action<AdResult> ended) =>
        AdsManager.Instance.ShowAds(AdsPlacement.ADS_POWERUP, isSecondNetworkPriority: true, ended, FreePowerUps.Earn);

    /// <summary>
    /// What is shared is a text on the clipboard, and done is called before this method returns.
    /// </summary>
    public override void Share(string picture, Action<bool> done)
    {
        Stage.Current.Service<Clipboard>().Text = $"{UtilityGame.MessagePostScreenshot} {Links.InvitationLink}";
        done(true);
    }
}
