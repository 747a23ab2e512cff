/*
 * Connects a developer page to the player's inventory. Init ties each slider row to one kind of
 * item and each set button to a method that adds a whole table through Fill. Moving a slider only
 * selects and shows an item.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.DevTools;

/// <summary>Adds any item to the inventory: single ones, selected with a slider, or whole sets.</summary>
public sealed class CheatAccessory : Component
{
    /// <summary>
    /// Null until Init has assigned the rows of the page.
    /// </summary>
    public ItemCheatAccessory cheatAccessory = null!, cheatRecipe = null!, cheatMaterial = null!, cheatCard = null!;
    public ItemCheatAccessory cheatCrystal = null!, cheatKey = null!, cheatChestItem = null!, cheatFragmentRarityAccessory = null!;

    static AccessoriesData Tables => ObjectDataManager.Instance.accessoriesData;

    public void Init(DevThingsPage page)
    {
        // The first argument is the position in page.Lines, so each row needs its own number and
        // the page must have that many lines.
        cheatAccessory = Row(0, TypeResources.Accessory, Tables.AccessoriesDataDict.Keys);
        cheatRecipe = Row(1, TypeResources.Recipes, Tables.RecipesDataDict.Keys);
        cheatMaterial = Row(2, TypeResources.Materials, Tables.MaterialsDataDict.Keys);
        cheatCard = Row(3, TypeResources.Cards, Tables.CardsDataDict.Keys);
        cheatCrystal = Row(4, TypeResources.Crystals, Tables.CrystalsDataDict.Keys);
        cheatKey = Row(5, TypeResources.KeyItem, Tables.DataKeyItemDataDict.Keys);
        cheatChestItem = Row(6, TypeResources.ChestItem, Tables.DataChestItemDict.Keys);
        cheatFragmentRarityAccessory = Row(7, TypeResources.FragmentRarityAccessory, Tables.DataFragmentRarityDict.Keys);

        Action[] sets = [FullAccessoy, FullRecipe, FullMaterial, FullFragmentAccessoy, FullFragmentRarityAccessoy];
        // Buttons and sets are matched by position, so their order must agree, and the page needs
        // a button for each set. Handlers add up: a second Init on the same page would make one
        // click fill twice.
        for (int i = 0; i < sets.Length; i++) page.SetButtons[i].Clicked += sets[i];

        ItemCheatAccessory Row(int line, TypeResources type, IEnumerable<int> all)
        {
            // A copy of the keys, because the slider needs access by position.
            int[] ids = [.. all];
            var row = page.Lines[line];
            row.type = type;
            row.onchangeSlider = value =>
            {
                // Maps a slider value from 0 to 1 to a position, rounding down. With 5 ids, 0.5
                // gives position 2, and the last id appears only at 1.
                int id = ids[(int)((ids.Length - 1) * value)];
                // The amount of 1 only serves to look up name and picture.
                var look = Reward.Of(new Item(type, id, 1));
                row.Show(id, look.Name, look.Picture);
            };
            row.Listen();
            return row;
        }
    }

    public void FullAccessoy() => Fill(TypeResources.Accessory, Tables.AccessoriesDataDict.Keys, 1);
    public void FullRecipe() => Fill(TypeResources.Recipes, Tables.RecipesDataDict.Keys, 1);
    public void FullMaterial() => Fill(TypeResources.Materials, Tables.MaterialsDataDict.Keys, 99);
    public void FullFragmentAccessoy() => Fill(TypeResources.FragmentAccessory, Tables.DataFragmentAccessoryDict.Keys, 50);
    public void FullFragmentRarityAccessoy() => Fill(TypeResources.FragmentRarityAccessory, Tables.DataFragmentRarityDict.Keys, 50);

    static void Fill(TypeResources type, IEnumerable<int> ids, int each)
    {
        // The amount applies to each id, not to the set: 3 ids at 50 add 150 pieces in all.
        foreach (int id in ids) ResourcesUtil.Instance.AddResource(type, id, each, save: true);
    }
}
