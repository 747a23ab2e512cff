/*
 * Builds a very large profile directly through the managers and stores it with a single save at
 * the end. Fill loads the profile first, then adds heroes, items, stage results and kills, because
 * all of them go into objects that exist only after loading.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Tests.Profile;

/// <summary>Creates a profile with everything: twelve heroes, a full inventory, and all stages won on all difficulties.</summary>
static class LateGame
{
    public static void Fill()
    {
        var hub = GameManager.Instance;
        hub.LoadPlayerCreated();
        var player = hub.dataPlayerCreated;
        var wallet = ResourcesUtil.Instance;
        var tables = ObjectDataManager.Instance.accessoriesData;
        // The purchased slots are raised to the maximum before items are added, so the inventory
        // can be filled completely.
        player.SlotAccessoryPurchase = player.SlotMaterialPurchase = player.SlotOtherPurchase = Inventory.maxSlotFull;
        for (int hero = 0; hero < UtilityGame.MAX_NUMBER_SLOT; hero++)
        {
            // Hero types repeat when there are more slots than types. The new hero is selected
            // straight away, because the level and the skills below go to the selected one.
            hub.CreateHero(hero % UtilityGame.MAX_HERO, $"Hero number {hero}");
            hub.SelectPlayerStartGame(hero);
            hub.UpdateLevelPlayer(400 + hero, 1000.5f);
            hub.currentDataPlayer!.skillData =
                [.. Enumerable.Range(0, 20).Select(skill => new SkillDataPlayer(skill, level: 10, skill + 1, isEquip: true, isSelect: true))];
        }
        var charms = tables.listAccessoriesData;
        // The charms are repeated in table order until the inventory reports that it is full. Only
        // that ends the loop, so each addition has to take up room.
        for (int i = 0; !wallet.Inventory.isFullAccessories; i++) wallet.AddResource(TypeResources.Accessory, charms[i % charms.Count].id, 1, save: false);
        Stack(TypeResources.Materials, tables.listMaterialData);
        Stack(TypeResources.Cards, tables.listCardData);
        Stack(TypeResources.Crystals, tables.listCrystalData);
        Stack(TypeResources.KeyItem, tables.listKeyItemData);
        Stack(TypeResources.FragmentAccessory, tables.listFragmentAccessoryData);
        for (int i = 0; !wallet.Inventory.isFullRecipe; i++)
            wallet.AddResource(TypeResources.Recipes, tables.listRecipesData[i % tables.listRecipesData.Count].id, 1, save: false);
        for (int map = 0; map < 6; map++)
        {
            // The list is then indexed by map, so it must be empty before the loop for the new
            // entry to be at that position.
            player.listDataMap!.Add(new());
            foreach (var difficulty in UtilityGame.listTypeMap)
                for (int stage = 0; stage < UtilityGame.MAX_STAGE_IN_MAP; stage++)
                    player.listDataMap[map].UpdateDataState(difficulty, stage, star: 3, clearTime: 95, bestTime: 88, gold: 12345, exp: 6789);
        }
        for (int enemy = 0; enemy < 48; enemy++) GameCounter.Instance.AddKilledMonster(enemy, 1000, 5);
        // Nothing above with save: false is stored until this call.
        hub.SaveDataToLocalAllSlot();

        void Stack(TypeResources type, IEnumerable<BaseItem> items)
        {
            foreach (var item in items) wallet.AddResource(type, item.id, 500, save: false);
        }
    }
}
