using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>What can be done with the costumes of a list.</summary>
public enum RackUse { Buy, Wear, Look }

/// <summary>A list of costumes, one of them tried on. It knows whether that one can be bought, worn or only looked at, and does it.</summary>
public sealed class CostumeRack
{
    readonly WardrobeView view;
    IReadOnlyList<SkinData> skins = [];
    RackUse use;
    int chosen;

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static int Worn => Hub.currentDataPlayer?.activeSkinId ?? -1;

    public CostumeRack(WardrobeView view)
    {
        this.view = view;
        view.Picked += Choose;
        view.Previous.Clicked += () => Choose(chosen - 1);
        view.Next.Clicked += () => Choose(chosen + 1);
        view.BuyForMoney.Clicked += () => Till.Instance.Buy(Chosen!);
        view.BuyForSoul.Clicked += () => BuyGem(Chosen!);
        view.Info.Clicked += () => ShowInfo(Chosen!);
        view.Wear.Clicked += () => EquipSkin(IsWorn(Chosen!) ? -1 : Chosen!.Id);
    }

    public SkinData? Chosen => chosen >= 0 && chosen < skins.Count ? skins[chosen] : null;

    static bool IsOwn(SkinData skin) => skin.PlayerId == Hub.selectedHeroId;
    static bool IsWorn(SkinData skin) => IsOwn(skin) && skin.Id == Worn;

    /// <summary>As the profile has it now: whoever keeps it in mind may have missed a purchase.</summary>
    public static bool IsOwned(SkinData skin)
    {
        skin.IsOwned = Hub.IsOwnedSkin(skin.PlayerId, skin.Id);
        return skin.IsOwned;                               // one edition has some for nothing
    }

    /// <summary>The others are won.</summary>
    public static bool IsSold(SkinData skin) => !skin.IsEvent && skin.Price > 0;

    // ---- what it shows

    /// <param name="whenEmpty">The key of what is said in place of an empty list.</param>
    public void Show(IReadOnlyList<SkinData> list, int index, RackUse use, string whenEmpty = "no_costumes")
    {
        (skins, this.use) = (list, use);
        view.ShowList([.. list.Select(Entry)], Text(whenEmpty));
        Choose(Math.Clamp(index, 0, Math.Max(0, list.Count - 1)));
    }

    CostumeEntry Entry(SkinData skin) => new(skin.PlayerId, skin.Id, skin.SkinName, use == RackUse.Buy ? (int)skin.Soul : 0, IsWorn(skin));

    void Choose(int index)
    {
        chosen = index;
        if (Chosen is not { } skin)
        {
            view.Choose(-1, new(Hub.selectedHeroId, Worn, Worn < 0 ? Text("own_clothes") : ObjectDataManager.Instance.GetSkinName(Hub.selectedHeroId, Worn)),
                false, false);
            ShowAsHeIs();
            view.OfferNothing("");
            return;
        }
        view.Choose(index, Entry(skin), index > 0, index + 1 < skins.Count);
        if (use == RackUse.Buy && skin.Price > 0)
            view.OfferToBuy(Store.PriceText(skin.IdStore, skin.Price), skin.Soul >= 1 ? Price.In(TypeResourcesValue.Soul, (int)skin.Soul, CanPay(skin)) : null);
        else if (use != RackUse.Wear && skin.Price <= 0 && !IsOwned(skin)) view.OfferInfo();
        else if (use == RackUse.Wear && IsOwn(skin)) view.OfferToWear(IsWorn(skin));
        else
            view.OfferNothing(!IsOwn(skin)
                ? UtilityGame.Format(Text("made_for"), HeroPieces.NameOf(skin.PlayerId))
                : Text(IsOwned(skin) ? "you_already_owned" : "for_sale"));
    }

    // ---- what the buttons do

    static void ShowInfo(SkinData skin)
    {
        PopupManager.Instance.UpdateInfo(skin.SkinName, CostumeSources.Of(skin), 0);
        PopupManager.Instance.OpenInfo();
    }

    static bool CanPay(SkinData skin) => Wallet.CheckResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)skin.Soul);

    /// <summary>For cinnabar, after a question.</summary>
    public static void BuyGem(SkinData skin)
    {
        int price = (int)skin.Soul;
        if (!CanPay(skin)) PopupManager.Instance.OfferMissing(TypeResourcesValue.Soul, price);
        else PopupManager.Instance.OpenNotification(UtilityGame.Format(UtilityGame.NotificationWantToBuySkin, skin.SkinName), () =>
        {
            if (CanPay(skin) && !IsOwned(skin))
                Wallet.BuyItembyIngameMoneySuccess(skin.PlayerId, skin, new(TypeResources.Resources, (int)TypeResourcesValue.Soul, price));
        }, true);
    }

    /// <summary>The selected hero puts it on, for good; -1 takes it off.</summary>
    public void EquipSkin(int idSkin)
    {
        Hub.GetCurrDataPlayerCreated().isActiveSkin = idSkin >= 0;
        Hub.SetEquipSkin(idSkin);
        Refresh();
        view.Wear.TurnRound();
        if (idSkin < 0)
        {
            ShowAsHeIs();
            view.Stand.Change();
        }
        else view.Stand.Cheer();
    }

    void ShowAsHeIs()
    {
        var gear = EquipmentStat.All;
        view.Stand.Show(Hub.selectedHeroId, Worn, gear[0].Look, gear[1].Look);
    }

    /// <summary>The same list, as things are now.</summary>
    public void Refresh() => Show(skins, chosen, use);
}
