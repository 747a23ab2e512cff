using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Core;

// Lookups that need the records of the tables.
public static partial class UtilityGame
{
    /// <summary>Parses references to costumes: "1:2:3~7" is costumes 2 and 3 of hero 1, and costume 7 of any hero.</summary>
    [PublicApi] public static List<SkinIdData> GetSkinIds(string? text)
    {
        var skins = new List<SkinIdData>();
        foreach (var entry in Cells.SplitList(text ?? ""))
        {
            var parts = entry.Trim().Split(':').Select(Cells.Int).ToArray();
            if (parts.Length == 1) skins.Add(new(-1, parts[0]));
            else skins.AddRange(parts.Skip(1).Select(skin => new SkinIdData(parts[0], skin)));
        }
        return skins;
    }

    /// <summary>Draws by cumulative thresholds: with rates of 10, 30 and 100, the probabilities are 10, 20 and 70 %.</summary>
    public static int GetRateId(List<RateItem> items)
    {
        if (items.Count == 0) return 0;
        items.Sort();
        float draw = RandNumber.Random(0, items[^1].rate);
        return items.Find(item => item.rate > draw)?.idItem ?? 0;
    }

    [PublicApi] public static float AddTraitsCharacter(float input, TraitsCharacters trait)
    {
        float amount = trait.percent ? trait.value * input / 100 : trait.value;
        return trait.buff ? input + amount : input - amount;
    }

    /// <summary>Whether the stage that unlocks the purchase of a hero was won, if one is required.</summary>
    public static bool IsUnlockStageUnlockHero(int heroId) =>
        ObjectDataManager.Instance.inAppPurchaseHero.purchaseHeroDatas.Find(hero => hero.HeroId == heroId)?.isUnlocked ?? false;

    /// <summary>The displayed name of an item. For kinds without names, it is empty and an error is logged.</summary>
    [PublicApi] public static string GetLocalizeFromType(TypeResources type, int id)
    {
        if (type == TypeResources.Resources) return Currency.Of((TypeResourcesValue)id).Name;
        if (IsItemInventory(type)) return AccessoriesHelper.GetItemData(type, id)?.NameLocalize ?? "";
        Journal.Error(Format("Null resource {0}", type));
        return "";
    }
}
