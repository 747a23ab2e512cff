using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>Purpose of a costume list: buying, wearing or only looking.</summary>
public enum CostumeListMode { Buy, Wear, Look }

/// <summary>Controls a list of costumes: offers to buy or wear the selected one, or tells where it comes from.</summary>
public sealed class CostumeListController
{
    readonly WardrobeView view;
    IReadOnlyList<SkinData> skins = [];
    CostumeListMode mode;
    int chosen;

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static int Worn => Hub.currentDataPlayer?.activeSkinId ?? -1;

    public CostumeListController(WardrobeView view)
    {
        this.view = view;
        view.Picked += Choose;
        view.Previous.Clicked += () => Choose(chosen - 1);
        view.Next.Clicked += () => Choose(chosen + 1);
        view.BuyForMoney.Clicked += () => PurchaseService.Instance.Buy(Chosen!);
        view.BuyForSoul.Clicked += () => BuyGem(Chosen!);
        view.Info.Clicked += () => ShowInfo(Chosen!);
        view.Wear.Clicked += () => EquipSkin(IsWorn(Chosen!) ? -1 : Chosen!.Id);
    }

    public SkinData? Chosen => chosen >= 0 && chosen < skins.Count ? skins[chosen] : null;

    static bool IsOwn(SkinData skin) => skin.PlayerId == Hub.selectedHeroId;
    static bool IsWorn(SkinData skin) => IsOwn(skin) && skin.Id == Worn;

    /// <summary>Whether the player owns the costume. Refreshes the cached <see cref="SkinData.IsOwned"/> from the profile first.</summary>
    public static bool IsOwned(SkinData skin)
    {
        skin.IsOwned = Hub.IsOwnedSkin(skin.PlayerId, skin.Id);
        return skin.IsOwned;                               // also true for costumes that are free in the paid version
    }

    /// <summary>The costume has a price. All others are rewards.</summary>
    public static bool IsSold(SkinData skin) => !skin.IsEvent && skin.Price > 0;

    // ---- displayed content

    public void Show(IReadOnlyList<SkinData> list, int index, CostumeListMode mode)
    {
        skins = list;
        this.mode = mode;
        view.ShowList([.. list.Select(Entry)], Text(mode == CostumeListMode.Buy ? "no_costumes_for_sale" : "no_costumes"));
        Choose(Math.Clamp(index, 0, Math.Max(0, list.Count - 1)));
    }

    CostumeEntry Entry(SkinData skin) => new(skin.PlayerId, skin.Id, skin.SkinName, mode == CostumeListMode.Buy ? (int)skin.Soul : 0, IsWorn(skin));

    void Choose(int index)
    {
        chosen = index;
        if (Chosen is not { } skin)
        {
            view.Choose(index: -1, new(Hub.selectedHeroId, Worn,
                Worn < 0 ? Text("own_clothes") : ObjectDataManager.Instance.GetSkinName(Hub.selectedHeroId, Worn)),
                hasBefore: false, hasAfter: false);
            ShowCurrentLook();
            view.OfferNothing("");
            return;
        }
        view.Choose(index, Entry(skin), index > 0, index + 1 < skins.Count);
        if (mode == CostumeListMode.Buy && skin.Price > 0)
            view.OfferToBuy(Store.PriceText(skin.IdStore, skin.Price), skin.Soul >= 1 ? Price.In(TypeResourcesValue.Soul, (int)skin.Soul, CanPay(skin)) : null);
        else if (mode != CostumeListMode.Wear && skin.Price <= 0 && !IsOwned(skin)) view.OfferInfo();
        else if (mode == CostumeListMode.Wear && IsOwn(skin)) view.OfferToWear(IsWorn(skin));
        else
            view.OfferNothing(!IsOwn(skin)
                ? UtilityGame.Format(Text("made_for"), HeroUi.NameOf(skin.PlayerId))
                : Text(IsOwned(skin) ? "you_already_owned" : "for_sale"));
    }

    // ---- actions

    static void ShowInfo(SkinData skin)
    {
        PopupManager.Instance.UpdateInfo(skin.SkinName, CostumeSources.Of(skin), 0);
        PopupManager.Instance.OpenInfo();
    }

    static bool CanPay(SkinData skin) => Wallet.CheckResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)skin.Soul);

    /// <summary>Buys a costume for souls, after a confirmation.</summary>
    public static void BuyGem(SkinData skin)
    {
        int price = (int)skin.Soul;
        if (!CanPay(skin)) PopupManager.Instance.OfferMissing(TypeResourcesValue.Soul, price);
        else PopupManager.Instance.OpenNotification(UtilityGame.Format(UtilityGame.NotificationWantToBuySkin, skin.SkinName), () =>
        {
            if (CanPay(skin) && !IsOwned(skin))
                Wallet.BuyItembyIngameMoneySuccess(skin.PlayerId, skin, new(TypeResources.Resources, (int)TypeResourcesValue.Soul, price));
        }, isYesNo: true);
    }

    /// <summary>Puts a costume on the selected hero and saves it; -1 takes the costume off.</summary>
    public void EquipSkin(int idSkin)
    {
        Hub.GetCurrDataPlayerCreated().isActiveSkin = idSkin >= 0;
        Hub.SetEquipSkin(idSkin);
        Refresh();
        view.Wear.IgnoreDoubleClick();
        if (idSkin < 0)
        {
            ShowCurrentLook();
            view.Preview.PlayCostumeChange();
        }
        else view.Preview.Celebrate();
    }

    void ShowCurrentLook()
    {
        var gear = EquipmentStat.All;
        view.Preview.Show(Hub.selectedHeroId, Worn, gear[0].Look, gear[1].Look);
    }

    /// <summary>Shows the same list again with current data.</summary>
    public void Refresh() => Show(skins, chosen, mode);
}
