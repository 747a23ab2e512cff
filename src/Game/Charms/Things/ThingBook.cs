using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>What cells and cards show: of things in the bag, and of things in the tables.</summary>
static class ThingBook
{
    // ---- cells

    /// <summary>One of a kind, without a number.</summary>
    public static Thing Of(TypeResources kind, int id) => new(Reward.Of(new Item(kind, id, 1)) with { Amount = "" });

    /// <summary>An entry of the bag.</summary>
    public static Thing Of(ItemAccessories entry) => new(Reward.Of(new Item(entry.type, entry.idItem, entry.count)))
    {
        Level = entry.type == TypeResources.Accessory ? LevelOf(AccessoriesHelper.GetAccessoryData(entry.idItem), entry.level) : "",
        Worn = entry.type == TypeResources.Accessory ? Wearing.Of(entry) : Worn.No,
    };

    /// <summary>"+3", and a word at the end. Nothing for a fresh one.</summary>
    public static string LevelOf(AccessoryData charm, int level) => level < 1 ? "" : CanRise(charm, level) ? "+" + level : Props.Text("max");

    /// <summary>Something that it does gets better with another level.</summary>
    public static bool CanRise(AccessoryData charm, int level)
    {
        foreach (int id in charm.listIdsPropertype)
            if (AccessoriesHelper.GetPropertyData(id).valuePerLevel is { } steps && level < steps.Count - 1) return true;
        return false;
    }

    /// <summary>The charm that a pattern, a charm or torn pieces of it stand for; null for anything else.</summary>
    public static AccessoryData? CharmOf(TypeResources kind, int id) => kind switch
    {
        TypeResources.Accessory => AccessoriesHelper.GetAccessoryData(id),
        TypeResources.Recipes => AccessoriesHelper.GetAccessoryData(AccessoriesHelper.GetRecipesData(id).idAccessory),
        TypeResources.FragmentAccessory => AccessoriesHelper.GetAccessoryData(AccessoriesHelper.GetFragmentAccessoryData(id).idAccessory),
        _ => null,
    };

    /// <summary>How fine it is, from 0. Materials and the like are plain.</summary>
    public static int GradeOf(ItemAccessories entry) =>
        entry.type == TypeResources.FragmentRarityAccessory ? entry.idItem : (int)(CharmOf(entry.type, entry.idItem)?.rarity ?? RarityType.BASIC);

    // ---- cards

    public static ThingFacts Facts(ItemAccessories entry) => Facts(Of(entry), entry.type, entry.idItem, entry.level, entry.count);

    public static ThingFacts Facts(TypeResources kind, int id) => Facts(Of(kind, id), kind, id, 0, 1);

    static ThingFacts Facts(Thing thing, TypeResources kind, int id, int level, int count)
    {
        thing = thing with { Look = thing.Look with { Amount = "" } };
        var (charm, item) = (CharmOf(kind, id), AccessoriesHelper.GetItemData(kind, id));
        string line = kind == TypeResources.FragmentAccessory
            ? UtilityGame.CraftFragmentAccessory(((FragmentAccessoryData)item!).fragmentNeed, charm!.NameLocalize)
            : item?.GetDescription() ?? "";
        string does = charm?.GetStat(level) ?? (item is ChestItemData parcel ? parcel.GetStat(PlayerFacts.Instance.bestLevel) : Glue.UseOf(kind, id));
        return new(thing, KindOf(kind, charm), line, does) { Count = count };
    }

    static string KindOf(TypeResources kind, AccessoryData? charm) => kind switch
    {
        TypeResources.Materials => Props.Text("material"),
        TypeResources.Cards or TypeResources.Crystals => Props.Text("glue_helpers"),
        TypeResources.ChestItem => Props.Text("parcel"),
        TypeResources.FragmentRarityAccessory => Props.Text("fragment_word"),
        _ => charm != null ? Props.Text("charm_of", charm.GetLocalizeRarity()) : Props.Text("consumable"),
    };

    /// <summary>With what somebody must know who doesn't own the charm yet.</summary>
    public static ThingFacts FactsOfNew(AccessoryData charm)
    {
        var closed = ControlUIOptain.WhyLocked(ModeManager.Instance.CanUnlockAccessory, ModeManager.Instance.dataUnlockAccessory);
        return Facts(TypeResources.Accessory, charm.id) with { Notice = closed ?? Needs(charm), IsMet = closed == null && Wearing.WhyNot(charm) == null };
    }

    static string Needs(AccessoryData charm) => charm.heroIDRequired is [>= 0 and var hero, ..]
        ? Props.Text("only_for_character", ObjectDataManager.Instance.GetHero(hero).Name) : UtilityGame.LevelRequired(charm.levelRequired);
}
