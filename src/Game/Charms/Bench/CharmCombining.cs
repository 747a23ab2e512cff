using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Charms;

/// <summary>Combines two equal charms into one of a higher level, with a chance of failure. All changes are made in one save.</summary>
static class CharmCombining
{
    /// <summary>Ids of the cards that protect after a failure. Both keep the charm's level; the second also returns half of the other charm's
    /// materials.</summary>
    const int Paperweight = 0, DustSheet = 1;

    /// <param name="Succeeded">Whether the combination succeeded.</param>
    /// <param name="Charm">The charm that was kept, with its new level.</param>
    /// <param name="ReturnedMaterials">Returned materials; null if there are none.</param>
    public sealed record Result(bool Succeeded, ItemAccessories Charm, ItemGroup? ReturnedMaterials);

    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    static AccessoryData CharmOf(ItemAccessories charm) => AccessoriesHelper.GetAccessoryData(charm.idItem);

    // ---- chances and prices

    /// <summary>Chance of success without a helper item, 0 to 1.</summary>
    public static float ChanceOf(ItemAccessories kept) =>
        AccessoriesHelper.GetUpgradeAccessoryData(CharmOf(kept).rarity).combineRate.ElementAtOrDefault(kept.level)?.rate ?? 0;

    /// <summary>Additional chance from a crystal, 0 to 1; 0 for other helper items.</summary>
    public static float ChanceBonusOf(ItemAccessories? helper) => helper?.type == TypeResources.Crystals
        ? AccessoriesHelper.GetCrystalData(helper.idItem).value : 0;

    /// <summary>Price of a combination; 0 if it can't be paid in this currency.</summary>
    public static int PriceOf(ItemAccessories kept, TypeResourcesValue coin)
    {
        var row = AccessoriesHelper.GetUpgradeAccessoryData(CharmOf(kept).rarity);
        return (coin == TypeResourcesValue.Gold ? row.goldPrices : row.soulPrices).ElementAtOrDefault(kept.level)?.value ?? 0;
    }

    /// <summary>Level of the charm after a failure.</summary>
    public static int LevelAfterFailure(ItemAccessories kept, ItemAccessories? helper) =>
        helper?.type == TypeResources.Cards ? kept.level : Math.Max(0, kept.level - 1);

    public static bool CanUpgrade(ItemAccessories charm) => ItemDisplays.CanLevelUp(CharmOf(charm), charm.level);

    public static bool CanConsume(ItemAccessories twin, ItemAccessories kept) =>
        twin.idItem == kept.idItem && twin.idOnInventory != kept.idOnInventory && Wearing.WornStateOf(twin) == Worn.No;

    /// <summary>The two charms can be combined, in one direction or the other. A charm that a hero wears can be kept, but not used up.</summary>
    public static bool AreTwins(ItemAccessories one, ItemAccessories other) =>
        CanUpgrade(one) && CanConsume(other, one) || CanUpgrade(other) && CanConsume(one, other);

    /// <summary>Describes the effect of a helper item; empty for other items.</summary>
    public static string EffectOf(TypeResources kind, int id) => (kind, id) switch
    {
        (TypeResources.Cards, Paperweight) => CharmUi.Text("helper_keeps"),
        (TypeResources.Cards, DustSheet) => CharmUi.Text("helper_keeps") + "\n" + CharmUi.Text("helper_saves"),
        (TypeResources.Crystals, _) => CharmUi.Text("helper_holds", MathF.Round(100 * AccessoriesHelper.GetCrystalData(id).value)),
        _ => "",
    };

    // ---- combining

    /// <summary>Combines two charms. Returns null and changes nothing if an item no longer exists or the price can't be paid.</summary>
    public static Result? TryCombine(ItemAccessories kept, ItemAccessories twin, ItemAccessories? helper, TypeResourcesValue coin)
    {
        if (FindCurrent(kept) is not { } charm
            || FindCurrent(twin) is not { } used
            || !CanUpgrade(charm)
            || !CanConsume(used, charm)
            || helper != null && FindCurrent(helper) is not { count: > 0 })
            return null;
        int price = PriceOf(charm, coin);
        if (price < 1 || !Wallet.CheckResource(TypeResources.Resources, (int)coin, price))
            return null;
        bool held = RandNumber.Random01() < ChanceOf(charm) + ChanceBonusOf(helper);
        Wallet.SubResource(TypeResources.Resources, (int)coin, price, save: false);
        if (helper != null) Wallet.TakeFromBag(helper, 1);
        var shaken = held || helper is not { type: TypeResources.Cards, idItem: DustSheet } ? null : MaterialsOf(used);
        if (held || helper is not { type: TypeResources.Cards, idItem: not (Paperweight or DustSheet) })
            Wallet.TakeFromBag(used, 1);
        charm.level = held ? charm.level + 1 : LevelAfterFailure(charm, helper);
        if (shaken != null) Wallet.ReceiveItem(shaken);
        GameManager.Instance.SaveDataPlayerCreated();
        GameManager.Instance.PostEvent(EventID.ChangeAccessoryEquipped);
        return new(held, charm, shaken);
    }

    static ItemAccessories? FindCurrent(ItemAccessories entry) =>
        Wallet.GetItemByIdOnInventory(entry.type, entry.idOnInventory) is { } known && known.idItem == entry.idItem ? known : null;

    /// <summary>Half of the materials that the charm was made of, for all of its levels.</summary>
    static ItemGroup? MaterialsOf(ItemAccessories twin)
    {
        var back = AccessoriesHelper.GetRecipesDataByAccessoryId(twin.idItem).materialsRequired
            .Select(need => new Item(TypeResources.Materials, need.idMat, need.count * (twin.level + 1) / 2)).Where(item => item.value > 0).ToList();
        return back.Count == 0 ? null : new() { allItem = back };
    }
}
