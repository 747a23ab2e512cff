using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Charms;

/// <summary>Two charms of a kind become a better one, if the glue holds. Price, twin, helper and result change in one save.</summary>
static class Glue
{
    /// <summary>Of the papers that catch a fall: one keeps the charm's level, the other also what the twin was made of.</summary>
    const int Paperweight = 0, DustSheet = 1;

    /// <param name="Charm">The charm that was kept, as it is now.</param>
    /// <param name="ShakenOut">Materials that came back; null without any.</param>
    public sealed record Result(bool Held, ItemAccessories Charm, ItemGroup? ShakenOut);

    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    static AccessoryData CharmOf(ItemAccessories charm) => AccessoriesHelper.GetAccessoryData(charm.idItem);

    // ---- what is promised

    /// <summary>Without help, 0 to 1.</summary>
    public static float ChanceOf(ItemAccessories kept) =>
        AccessoriesHelper.GetUpgradeAccessoryData(CharmOf(kept).rarity).combineRate.ElementAtOrDefault(kept.level)?.rate ?? 0;

    public static float HelpOf(ItemAccessories? helper) => helper?.type == TypeResources.Crystals ? AccessoriesHelper.GetCrystalData(helper.idItem).value : 0;

    /// <summary>0 where it can't be paid with that.</summary>
    public static int PriceOf(ItemAccessories kept, TypeResourcesValue coin)
    {
        var row = AccessoriesHelper.GetUpgradeAccessoryData(CharmOf(kept).rarity);
        return (coin == TypeResourcesValue.Gold ? row.goldPrices : row.soulPrices).ElementAtOrDefault(kept.level)?.value ?? 0;
    }

    /// <summary>Its level after a failure.</summary>
    public static int Fallen(ItemAccessories kept, ItemAccessories? helper) => helper?.type == TypeResources.Cards ? kept.level : Math.Max(0, kept.level - 1);

    public static bool MayKeep(ItemAccessories charm) => ThingBook.CanRise(CharmOf(charm), charm.level);

    public static bool MayUseUp(ItemAccessories twin, ItemAccessories kept) =>
        twin.idItem == kept.idItem && twin.idOnInventory != kept.idOnInventory && Wearing.Of(twin) == Worn.No;

    /// <summary>One of the two can be used up for the other, whichever was picked first. What somebody wears stays whole.</summary>
    public static bool AreTwins(ItemAccessories one, ItemAccessories other) => MayKeep(one) && MayUseUp(other, one) || MayKeep(other) && MayUseUp(one, other);

    /// <summary>What one of its helpers is good for; nothing for anything else.</summary>
    public static string UseOf(TypeResources kind, int id) => (kind, id) switch
    {
        (TypeResources.Cards, Paperweight) => Props.Text("helper_keeps"),
        (TypeResources.Cards, DustSheet) => Props.Text("helper_keeps") + "\n" + Props.Text("helper_saves"),
        (TypeResources.Crystals, _) => Props.Text("helper_holds", MathF.Round(100 * AccessoriesHelper.GetCrystalData(id).value)),
        _ => "",
    };

    // ---- the glue

    /// <summary>Null, with nothing changed, if something of it isn't there any more, or can't be paid.</summary>
    public static Result? Try(ItemAccessories kept, ItemAccessories twin, ItemAccessories? helper, TypeResourcesValue coin)
    {
        if (Known(kept) is not { } charm
            || Known(twin) is not { } used
            || !MayKeep(charm)
            || !MayUseUp(used, charm)
            || helper != null && Known(helper) is not { count: > 0 })
            return null;
        int price = PriceOf(charm, coin);
        if (price < 1 || !Wallet.CheckResource(TypeResources.Resources, (int)coin, price)) return null;
        bool held = RandNumber.Random01() < ChanceOf(charm) + HelpOf(helper);
        Wallet.SubResource(TypeResources.Resources, (int)coin, price, false);
        if (helper != null) Wallet.TakeFromBag(helper, 1);
        var shaken = held || helper is not { type: TypeResources.Cards, idItem: DustSheet } ? null : MaterialsOf(used);
        if (held || helper is not { type: TypeResources.Cards, idItem: not (Paperweight or DustSheet) }) Wallet.TakeFromBag(used, 1);
        charm.level = held ? charm.level + 1 : Fallen(charm, helper);
        if (shaken != null) Wallet.ReceiveItem(shaken);
        GameManager.Instance.SaveDataPlayerCreated();
        GameManager.Instance.PostEvent(EventID.ChangeAccessoryEquipped);
        return new(held, charm, shaken);
    }

    static ItemAccessories? Known(ItemAccessories entry) =>
        Wallet.GetItemByIdOnInventory(entry.type, entry.idOnInventory) is { } known && known.idItem == entry.idItem ? known : null;

    /// <summary>Half of what went into it, level by level.</summary>
    static ItemGroup? MaterialsOf(ItemAccessories twin)
    {
        var back = AccessoriesHelper.GetRecipesDataByAccessoryId(twin.idItem).materialsRequired
            .Select(need => new Item(TypeResources.Materials, need.idMat, need.count * (twin.level + 1) / 2)).Where(item => item.value > 0).ToList();
        return back.Count == 0 ? null : new() { allItem = back };
    }
}
