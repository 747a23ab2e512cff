using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.DevTools;

/// <summary>Finds anything there is with a slider, and adds it to the bag.</summary>
public sealed class CheatAccessory : Component
{
    static AccessoriesData Tables => ObjectDataManager.Instance.accessoriesData;

    /// <summary>The kinds in the order of their rows.</summary>
    static readonly (TypeResources Type, Func<IEnumerable<int>> Ids)[] rows =
    [
        (TypeResources.Accessory, () => Tables.AccessoriesDataDict.Keys), (TypeResources.Recipes, () => Tables.RecipesDataDict.Keys), (TypeResources.Materials, () => Tables.MaterialsDataDict.Keys),
        (TypeResources.Cards, () => Tables.CardsDataDict.Keys), (TypeResources.Crystals, () => Tables.CrystalsDataDict.Keys), (TypeResources.KeyItem, () => Tables.DataKeyItemDataDict.Keys),
        (TypeResources.ChestItem, () => Tables.DataChestItemDict.Keys), (TypeResources.FragmentRarityAccessory, () => Tables.DataFragmentRarityDict.Keys),
    ];

    /// <summary>Whole sets: what, and how many of each.</summary>
    static readonly (int Row, TypeResources Type, int Each)[] sets =
        [(0, TypeResources.Accessory, 1), (1, TypeResources.Recipes, 1), (2, TypeResources.Materials, 99), (0, TypeResources.FragmentAccessory, 50), (7, TypeResources.FragmentRarityAccessory, 50)];

    public void Init(DevThingsPage page)
    {
        for (int i = 0; i < rows.Length; i++)
        {
            var (row, line, type) = (i, page.Lines[i], rows[i].Type);
            line.Slider.Changed += share => Show(page, row, share);
            line.Add.Clicked += () =>
            {
                if (int.TryParse(line.Number.Text, out int number)) AddResource(type, Find(row, line.Slider.Value), number);
            };
            Show(page, row, 0);
        }
        for (int i = 0; i < sets.Length; i++)
        {
            var (row, type, each) = sets[i];
            page.Fills[i].Clicked += () =>
            {
                foreach (int id in rows[row].Ids().ToArray()) AddResource(type, id, each);
            };
        }
    }

    /// <summary>The thing of a row where its slider stands, from 0 to 1.</summary>
    public static int Find(int row, float share)
    {
        int[] ids = [.. rows[row].Ids()];
        return ids[(int)((ids.Length - 1) * share)];
    }

    static void Show(DevThingsPage page, int row, float share)
    {
        int id = Find(row, share);
        var look = Reward.Of(new Item(rows[row].Type, id, 1));
        page.Show(row, id, look.Name, look.Picture);
    }

    static void AddResource(TypeResources type, int id, int number) => ResourcesUtil.Instance.AddResource(type, id, number, true);
}
