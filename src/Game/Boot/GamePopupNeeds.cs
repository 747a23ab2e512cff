using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Boot;

/// <summary>What the shared popups need of the shop and of the world outside.</summary>
sealed class GamePopupNeeds : ProfilePopupNeeds
{
    // ---- the shop: only what is paid with cinnabar; for money, players go to the shop itself

    static List<ShopItemValue> Rows(TypeTabShop tab) => tab switch
    {
        TypeTabShop.Stamina => ObjectDataManager.Instance.listItemShopTabStamina,
        TypeTabShop.Skip => ObjectDataManager.Instance.listItemShopTabSkip,
        _ => [],
    };

    public override IReadOnlyList<ShopPack> Packs(TypeTabShop tab)
    {
        var drawing = tab == TypeTabShop.Stamina ? "stamina" : "skip";
        return [.. Rows(tab).Where(row => row.isSoul).Select((row, i) => new ShopPack(row.value + row.bonus, UtilityGame.ConvertKMT((long)row.price),
            TypeResourcesValue.Soul, (long)row.price, $"items/shop/{drawing}_{row.id}", Math.Min(i + 1, 5)))];
    }

    public override void Buy(TypeTabShop tab, int pack)
    {
        var row = Rows(tab).Where(row => row.isSoul).ElementAt(pack);
        var price = new Item(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)row.price);
        if (ResourcesUtil.Instance.CheckResource(price))
        {
            ResourcesUtil.Instance.BuyItemValueSuccess(row, false, 1);
            ResourcesUtil.Instance.SubResource(price, true);
        }
        else
        {
            SoundManager.Instance.PlayAudioSE(TypeSoundSE.Deined);
            PopupManager.Instance.OpenNotification(UtilityGame.NotificationNotEnoughSoul);
        }
    }

    public override bool IsRestoring => IAPManager.Instance.isRestore;

    public override void ShopSuggested(TypeTabShop tab)
    {
        GameManager.Instance.isNeedWatchAds = true;
        AnalyticManager.Instance.LogOpenShop(tab, "SuggestShop");
    }

    // ---- films and friends

    public override void ShowFilm(Action finished, Action failed) => AdsManager.Instance.ShowAds(AdsPlacement.ADS_POWERUP, true, finished, failed, failed);

    public override void Share(string picture, Action<bool> done)
    {
        Stage.Current.Service<Clipboard>().Text = $"{UtilityGame.MessagePostScreenshot} {RemoteConfig.Instance.GetStringValue("page_share")}";
        done(true);
    }
}
