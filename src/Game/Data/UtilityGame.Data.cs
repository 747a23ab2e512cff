using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Core;

// Lookups that need the tables' records.
public static partial class UtilityGame
{
    /// <summary>Costumes like 1:2:3~7: two of hero 1, and one of any hero.</summary>
    [Offered] public static List<SkinIdData> GetSkinIds(string? text)
    {
        var skins = new List<SkinIdData>();
        foreach (var entry in Cells.Pieces(text ?? ""))
        {
            var parts = entry.Trim().Split(':').Select(Cells.Whole).ToArray();
            if (parts.Length == 1) skins.Add(new(-1, parts[0]));
            else skins.AddRange(parts.Skip(1).Select(skin => new SkinIdData(parts[0], skin)));
        }
        return skins;
    }

    /// <summary>Draws by thresholds: rates of 10, 30 and 100 win 10, 20 and 70 % of the time.</summary>
    public static int GetRateId(List<RateItem> items)
    {
        if (items.Count == 0) return 0;
        items.Sort();
        float draw = RandNumber.Random(0, items[^1].rate);
        return items.Find(item => item.rate > draw)?.idItem ?? 0;
    }

    [Offered] public static float AddTraitsCharacter(float input, TraitsCharacters trait)
    {
        float amount = trait.percent ? trait.value * input / 100 : trait.value;
        return trait.buff ? input + amount : input - amount;
    }

    /// <summary>Whether a hero can be bought: nothing has to be won for him, or it was won.</summary>
    public static bool IsUnlockStageUnlockHero(int heroId) =>
        ObjectDataManager.Instance.inAppPurchaseHero.purchaseHeroDatas.Find(hero => hero.HeroId == heroId)?.isUnlocked ?? false;

    /// <summary>What players call a thing. Nameless kinds give an empty text, with a line in the log.</summary>
    [Offered] public static string GetLocalizeFromType(TypeResources type, int id)
    {
        if (type == TypeResources.Resources) return Currency.Of((TypeResourcesValue)id).Name;
        if (IsItemInventory(type)) return AccessoriesHelper.GetItemData(type, id)?.NameLocalize ?? "";
        Journal.Error(Format("Null resource {0}", type));
        return "";
    }
}
