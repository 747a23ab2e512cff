/*
 * Builds the popup text that tells where a costume comes from. Of puts a heading before the lines
 * that Places yields, and Places asks its local Gives about one reward table after another, so the
 * order of the checks is the order of the lines. A costume found nowhere leaves the heading alone.
 */
using Krelo.Data;
using Krelo.Profile;

namespace Krelo.HeroRooms;

/// <summary>Lists where a costume that isn't sold directly can be obtained. Searches the reward tables for it.</summary>
static class CostumeSources
{
    static ObjectDataManager Tables => ObjectDataManager.Instance;

    /// <summary>Text for the info popup: a heading, then one source a line.</summary>
    public static string Of(SkinData skin) => string.Join('\n', Places(skin).Prepend(UtilityGame.NotiRequireLevelGetSkin));

    static IEnumerable<string> Places(SkinData skin)
    {
        var general = Tables.generalGameData;
        // Each matching box adds a line with its own name, whereas a later source adds one line
        // however many of its rewards match.
        foreach (var box in general.listPackageData)
            if (Gives(box.allItem)) yield return $"{Text("shop")}: {box.Name}";
        // The flag is tested first, so a starter bundle that can't be bought is neither searched
        // nor listed.
        if (GameManager.Instance.dataAccount.starterPackData.isCanBought && Gives(Tables.starterPackageData.rewardData.allItem))
            yield return Text("starter_bundle");
        if (Gives(general.listDataLadderShop.Select(row => row.reward))) yield return Text("unlock_ladder");
        // The prizes are turned into Items because Gives compares those.
        if (Gives(general.luckyPrizeData.listPeasantPrize.SelectMany(row => row.listResouces).Select(prize => new Item(prize.type, prize.id, prize.BaseValue))))
            yield return Text("peasant_wheel");
        if (Gives(general.luckyPrizeData.listRoyalPrize.SelectMany(row => row.listResouces).Select(prize => new Item(prize.type, prize.id, prize.BaseValue))))
            yield return Text("royal_wheel");
        if (Gives(general.allDataEventSale.SelectMany(sale => sale.daysSaleData).SelectMany(day => day.dataItem.allItem)))
            yield return Text("continuous_spend");
        if (Gives(general.allDataEventExchange.SelectMany(table => table.allDataExchange).SelectMany(offer => offer.rewards.allItem)))
            yield return Text("event_exchange_title");
        if (Gives(general.listPumkinShopData.Select(row => row.reward))) yield return Text("lantern_night");
        if (Gives(Tables.dataNoelEvent.shopData.Select(row => row.reward))) yield return Text("first_snow");

        // A negative id fits whatever hero the skin belongs to. For a skin with Id 3 and PlayerId
        // 2, items with value 3 match if their id is -1 or 2, but not if it is 0.
        bool Gives(IEnumerable<Item> things) =>
            things.Any(thing => thing.type == TypeResources.Skin && thing.value == skin.Id && (thing.id < 0 || thing.id == skin.PlayerId));
    }
}
