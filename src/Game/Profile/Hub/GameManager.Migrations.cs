/*
 * Brings loaded records into the layout that the rest of the class expects, and repairs references
 * to items. LoadPlayerCreated calls these methods in a fixed order: inventory and counters first,
 * then, once the heroes' records are loaded, worn charms, skins and stage maps, which depend on
 * them or on the checked inventory. Conversions recognise finished work by a flag or by a target
 * that is already filled, whereas CheckExistenceInventory and CheckWearInventory run at each load.
 * Most changes stay in memory until LoadPlayerCreated saves the profile; only CheckMergerPVE saves
 * by itself.
 */
using Krelo.Engine;

namespace Krelo.Profile;

// Migrations of data from older versions. Each one is done once.
public sealed partial class GameManager
{
    /// <summary>
    /// Limits the loop in CheckConvertGameCounter, so that a huge stored indexCreate can't stall
    /// the start.
    /// </summary>
    const int MostOldSlots = 10_000;

    /// <summary>
    /// The current inventory; the lower-case inventory of the same record is the old format.
    /// </summary>
    Inventory Bag => dataPlayerCreated.Inventory;

    /// <summary>
    /// Called only for a new account beside an existing profile that was never linked to one;
    /// otherwise it would overwrite the account's own values.
    /// </summary>
    void CheckConvertDataFeature()
    {
        dataAccount.firstpurchaseData = new(dataPlayerCreated.isClamFirstPurchase);
        dataAccount.playGiftData = new(dataPlayerCreated.currentFistGift);
    }

    void CheckConvertInventory()
    {
        // The flag is needed beside IsEmpty: the old lists are not cleared, so a player who had
        // used up all items would get them back.
        if (dataPlayerCreated.isConvertInventory || !Bag.IsEmpty) return;
        var old = dataPlayerCreated.inventory;
        Bag.recipes.AddRange(old.recipes.Select(item => new ItemDistinc(item)));
        Bag.accessories.AddRange(old.accessories.Select(item => new ItemDistinc(item)));
        Bag.materials.AddRange(old.materials.Select(item => new ItemStack(item)));
        Bag.cards.AddRange(old.cards.Select(item => new ItemStack(item)));
        Bag.crystals.AddRange(old.crystals.Select(item => new ItemStack(item)));
        Bag.keyItem.AddRange(old.keyItem.Select(item => new ItemStack(item)));
        dataPlayerCreated.isConvertInventory = true;
    }

    /// <summary>Sets aside items that are missing in the tables, and restores them once the tables contain them again.</summary>
    void CheckExistenceInventory()
    {
        // Null in the profile stands for nothing set aside; the last line restores that form.
        var unknown = dataPlayerCreated.inventoryUnknown ?? new();
        var tables = Data.accessoriesData;
        MoveUnknownItems(Bag.recipes, unknown.recipes, tables.RecipesDataDict);
        MoveUnknownItems(Bag.accessories, unknown.accessories, tables.AccessoriesDataDict);
        MoveUnknownItems(Bag.materials, unknown.materials, tables.MaterialsDataDict);
        MoveUnknownItems(Bag.crystals, unknown.crystals, tables.CrystalsDataDict);
        MoveUnknownItems(Bag.cards, unknown.cards, tables.CardsDataDict);
        MoveUnknownItems(Bag.keyItem, unknown.keyItem, tables.DataKeyItemDataDict);
        dataPlayerCreated.inventoryUnknown = unknown.IsEmpty ? null : unknown;
    }

    /// <summary>
    /// Exchanges items between the two lists according to the table, so both are changed in place.
    /// </summary>
    static void MoveUnknownItems<TItem, TRow>(List<TItem> items, List<TItem> unknown, Dictionary<int, TRow> table) where TItem : ItemAccessories
    {
        if (table.Count == 0) return;                      // the whole table is missing
        var known = unknown.FindAll(item => table.ContainsKey(item.idItem));
        unknown.RemoveAll(known.Contains);
        // Copied before the removal below, or the items would be lost.
        unknown.AddRange(items.Where(item => !table.ContainsKey(item.idItem)));
        items.RemoveAll(item => !table.ContainsKey(item.idItem));
        foreach (var item in known)
        {
            // Ids must stay unique in the list: a returning item with id 5, when 5 is taken and
            // the highest id is 9, gets 10. Each item is added before the next one is checked, so
            // two returning items can't clash either. Max never meets an empty list, because
            // Exists has found an item.
            if (items.Exists(other => other.idOnInventory == item.idOnInventory)) item.idOnInventory = items.Max(other => other.idOnInventory) + 1;
            items.Add(item);
        }
    }

    /// <summary>Achievements in the format of older versions.</summary>
    sealed class OldAchievements
    {
        public List<OldAchievement> achievementPrefs = [];
    }

    sealed class OldAchievement
    {
        /// <summary>
        /// The entry's position in the list serves as the achievement's number.
        /// </summary>
        public bool isRewarded = false;
    }

    void CheckConvertGameCounter()
    {
        var achieved = dataAccount.achievementData;
        if (achieved.allTimeCounterData.isConvert) return;
        // Flags true, false, true give the claimed numbers 0 and 2. A missing or empty old list
        // leaves achievementClaimed as it is.
        if (RecordStore.Read<OldAchievements>(Settings.GetText("player_0_AchievementData", "{}")) is { achievementPrefs: { Count: > 0 } old })
            achieved.achievementClaimed = [.. Enumerable.Range(0, old.Count).Where(i => old[i].isRewarded)];
        if (dataPlayerCreated.listPlayerCreated.Count == 0) achieved.allTimeCounterData = new();
        else
        {
            bool isFirst = true;
            // Tries each number from 0 to the last hero's indexCreate, not just those in the list;
            // for 3 that makes four keys. Numbers without a readable record are skipped.
            for (int slot = 0; slot <= Math.Min(dataPlayerCreated.listPlayerCreated[^1].indexCreate, MostOldSlots); slot++)
            {
                var key = GameCounter.Instance.GetAllTimeCounterDataKey(slot);
                if (!Settings.Has(key) || RecordStore.Read<AllTimeCounterData>(Settings.GetText(key)) is not { } own)
                    continue;
                // The first record found replaces the counters, whatever its slot number, and
                // later ones are added to it.
                if (isFirst) achieved.allTimeCounterData = own;
                else achieved.AddCounter(own);
                isFirst = false;
            }
        }
        // Set last, because the counters object may have been replaced above and a flag on the
        // former one would be lost.
        achieved.allTimeCounterData.isConvert = true;
    }

    /// <summary>Unequips charms that aren't in the inventory or are equipped twice.</summary>
    void CheckWearInventory()
    {
        foreach (var slot in dataPlayerCreated.listPlayerCreated)
        {
            // Rejected charms become -1 instead of being removed, so the others keep their places:
            // [4, 4, 9] without a charm 9 becomes [4, -1, -1]. Duplicates are checked per hero.
            // This has to follow CheckExistenceInventory, which can take charms out of the
            // inventory.
            var worn = new List<int>();
            foreach (int id in slot.IdAccessory)
                worn.Add(id >= 0 && !worn.Contains(id) && Bag.accessories.Exists(item => item.idOnInventory == id) ? id : -1);
            slot.IdAccessory = worn;
        }
    }

    void CheckMergerSkin()
    {
        // Any skin entry in the profile means that the merge was done.
        if (dataPlayerCreated.dataSkinHeroes.dataSkinHero.Count > 0) return;
        foreach (var slot in dataPlayerCreated.listPlayerCreated)
        {
            var own = dataPlayerCreated.dataSkinHeroes.GetDataSkinHero(slot.idPlayer);
            // A hero without a loaded record or a skin list contributes nothing.
            foreach (int skin in slot.dataPlayer?.OwnedSkinsId ?? []) own.AddSkin(skin);
        }
    }

    void CheckMergerPVE()
    {
        // Creates a missing list in the profile itself, so that the maps added below are part of
        // it.
        var maps = dataPlayerCreated.listDataMap ??= [];
        if (maps.Count > 0) return;
        foreach (var slot in dataPlayerCreated.listPlayerCreated)
            for (int i = 0; i < slot.dataPlayer?.ListDataMap.Count; i++)
            {
                var own = slot.dataPlayer.ListDataMap[i];
                // The first hero with a map at this index provides the object itself; later heroes
                // add only stages whose mapLevel is missing. Levels 1, 2 joined with 2, 3 give 1,
                // 2, 3, with the first hero's stage 2. ToArray finishes the search before the list
                // grows.
                if (i >= maps.Count) maps.Add(own);
                else
                    foreach (var ((_, all), (_, more)) in maps[i].Lists.Zip(own.Lists))
                        all.AddRange(more.Where(stage => !all.Exists(known => known.mapLevel == stage.mapLevel)).ToArray());
            }
        if (maps.Count == 0) return;
        UtilityGame.SaveUserData(dataPlayerCreated);       // written to disk together with the changes below
        for (int i = 0; i < dataPlayerCreated.listPlayerCreated.Count; i++)
        {
            var slot = dataPlayerCreated.listPlayerCreated[i];
            if (slot.dataPlayer is not { listDataMap.Count: > 0 } record) continue;
            // Replaces only the hero's list; the map objects now belong to the profile.
            record.listDataMap = [];
            UtilityGame.SaveSlotData(i, slot.indexCreate);
        }
    }
}
