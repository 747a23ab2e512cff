/*
 * Runs an album page that switches between charms and materials and shows the details of the
 * chosen entry. OnCreate sorts the charms and connects the view's events; OnEnable fills both
 * lists and restores the selection. Each selection also updates shown, which the sources button
 * reads when it is clicked, so it must match the entry on display.
 */
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Charms;

/// <summary>Controls the Album pages with all charms and materials.</summary>
public sealed class ControlUITabAccessoryColelction : Component
{
    const int Charms = 0;

    readonly List<AccessoryData> charms = [];
    CharmAlbumView view = null!;
    /// <summary>
    /// Positions in charms and listMaterialData, not ids. Each list keeps its own choice, starting
    /// at 0, the first entry.
    /// </summary>
    int chosenCharm, chosenMaterial;
    (TypeResources Kind, int Id) shown;

    static AccessoriesData Tables => ObjectDataManager.Instance.accessoriesData;

    protected override void OnCreate()
    {
        view = Get<CharmAlbumView>()!;
        charms.AddRange(Tables.listAccessoriesData.OrderBy(charm => charm.rarity).ThenBy(charm => charm.id));
        view.Materials.Fill = (cell, i) =>
        {
            cell.Show(ItemDisplays.Of(TypeResources.Materials, Tables.listMaterialData[i].id));
            cell.IsChosen = i == chosenMaterial;
        };
        view.Charms.Picked += SelectCharm;
        view.Materials.Picked += SelectMaterial;
        view.Grades.Picked += grade =>
        {
            view.Grades.Clear();                           // a click only scrolls, so the button must not stay pressed
            view.Charms.ScrollTo(grade);
        };
        view.Lists.Changed += _ => SelectAgain();
        view.Sources.Clicked += () => ControlUIOptain.Show(shown.Kind, shown.Id);
    }

    protected override void OnEnable()
    {
        // Picked indexes are looked up in charms, so the view must get the entries in the same
        // order.
        view.Charms.Show([.. charms.Select(charm => ItemDisplays.Of(TypeResources.Accessory, charm.id))]);
        view.Materials.Count = Tables.listMaterialData.Count;
        SelectAgain();
    }

    /// <summary>Restores the selection of the current list.</summary>
    void SelectAgain()
    {
        if (view.Lists.Chosen == Charms) SelectCharm(chosenCharm);
        else SelectMaterial(chosenMaterial);
    }

    void SelectCharm(int index)
    {
        view.Charms.Choose(chosenCharm = index);
        shown = (TypeResources.Accessory, charms[index].id);
        view.Show(ItemDisplays.DetailsOfNew(charms[index]));
    }

    void SelectMaterial(int index)
    {
        // Stored before the refresh, because the fill callback compares each index with it to mark
        // the chosen cell.
        chosenMaterial = index;
        view.Materials.Refresh();
        shown = (TypeResources.Materials, Tables.listMaterialData[index].id);
        view.Show(ItemDisplays.DetailsOf(shown.Kind, shown.Id));
    }
}
