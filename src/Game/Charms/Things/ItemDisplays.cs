using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Creates the display data of items, for inventory entries and for rows of the item tables.</summary>
static class ItemDisplays
{
    // ---- data of cells

    /// <summary>Data of an item type, without an amount.</summary>
    public static ItemDisplay Of(TypeResources kind, int id) => new(Reward.Of(new Item(kind, id, 1)) with { Amount = "" });

    /// <summary>Data of an inventory entry.</summary>
    public static ItemDisplay Of(ItemAccessories entry) => new(Reward.Of(new Item(entry.type, entry.idItem, entry.count)))
    {
        Level = entry.type == TypeResources.Accessory ? LevelOf(AccessoriesHelper.GetAccessoryData(entry.idItem), entry.level) : "",
        Worn = entry.type == TypeResources.Accessory ? Wearing.WornStateOf(entry) : Worn.No,
    };

    /// <summary>Text for a charm's level: "+3", or a word for the highest one; empty at level 0.</summary>
    public static string LevelOf(AccessoryData charm, int level) => level < 1 ? "" : CanLevelUp(charm, level) ? "+" + level : CharmUi.Text("max");

    /// <summary>The charm hasn't reached its highest level: at least one of its effects still increases.</summary>
    public static bool CanLevelUp(AccessoryData charm, int level)
    {
        foreach (int id in charm.listIdsPropertype)
            if (AccessoriesHelper.GetPropertyData(id).valuePerLevel is { } steps && level < steps.Count - 1)
                return true;
        return false;
    }

    /// <summary>The charm that belongs to a recipe, a charm's id or its fragments; null for other items.</summary>
    public static AccessoryData? CharmOf(TypeResources kind, int id) => kind switch
    {
        TypeResources.Accessory => AccessoriesHelper.GetAccessoryData(id),
        TypeResources.Recipes => AccessoriesHelper.GetAccessoryData(AccessoriesHelper.GetRecipesData(id).idAccessory),
        TypeResources.FragmentAccessory => AccessoriesHelper.GetAccessoryData(AccessoriesHelper.GetFragmentAccessoryData(id).idAccessory),
        _ => null,
    };

    /// <summary>Rarity of an entry, counted from 0. Materials and consumables have the lowest one.</summary>
    public static int RarityOf(ItemAccessories entry) =>
        entry.type == TypeResources.FragmentRarityAccessory ? entry.idItem : (int)(CharmOf(entry.type, entry.idItem)?.rarity ?? RarityType.BASIC);

    // ---- data of cards

    public static ItemDetails DetailsOf(ItemAccessories entry) => DetailsOf(Of(entry), entry.type, entry.idItem, entry.level, entry.count);

    public static ItemDetails DetailsOf(TypeResources kind, int id) => DetailsOf(Of(kind, id), kind, id, level: 0, 1);

    static ItemDetails DetailsOf(ItemDisplay thing, TypeResources kind, int id, int level, int count)
    {
        thing = thing with { Look = thing.Look with { Amount = "" } };
        var charm = CharmOf(kind, id);
        var item = AccessoriesHelper.GetItemData(kind, id);
        string line = kind == TypeResources.FragmentAccessory
            ? UtilityGame.CraftFragmentAccessory(((FragmentAccessoryData)item!).fragmentNeed, charm!.NameLocalize)
            : item?.GetDescription() ?? "";
        string does = charm?.GetStat(level)
            ?? (item is ChestItemData parcel ? parcel.GetStat(PlayerFacts.Instance.bestLevel) : CharmCombining.EffectOf(kind, id));
        return new(thing, KindOf(kind, charm), line, does) { Count = count };
    }

    static string KindOf(TypeResources kind, AccessoryData? charm) => kind switch
    {
        TypeResources.Materials => CharmUi.Text("material"),
        TypeResources.Cards or TypeResources.Crystals => CharmUi.Text("glue_helpers"),
        TypeResources.ChestItem => CharmUi.Text("parcel"),
        TypeResources.FragmentRarityAccessory => CharmUi.Text("fragment_word"),
        _ => charm != null ? CharmUi.Text("charm_of", charm.GetLocalizeRarity()) : CharmUi.Text("consumable"),
    };

    /// <summary>Data of a charm that the player may not own yet, with the requirements for wearing it.</summary>
    public static ItemDetails DetailsOfNew(AccessoryData charm)
    {
        var closed = ControlUIOptain.LockReason(ModeManager.Instance.CanUnlockAccessory, ModeManager.Instance.dataUnlockAccessory);
        return DetailsOf(TypeResources.Accessory, charm.id) with { Notice = closed ?? RequirementOf(charm), IsMet = closed == null && Wearing.WhyNot(charm) == null };
    }

    static string RequirementOf(AccessoryData charm) => charm.heroIDRequired is [>= 0 and var hero, ..]
        ? CharmUi.Text("only_for_character", ObjectDataManager.Instance.GetHero(hero).Name) : UtilityGame.LevelRequired(charm.levelRequired);
}
