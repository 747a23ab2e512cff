/*
 * Opens a box by id if it exists and the player holds enough keys, one or ten; otherwise nothing
 * happens. Once the server time arrives, BoxOffer.Open pays and saves, and the posted OpenChest
 * event makes the menu show the content.
 */
using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Opens boxes with keys for windows of other subjects.</summary>
sealed class KeyCrateOpener : CrateOpener
{
    public override void Open(int box, bool isMulti)
    {
        if (!ObjectDataManager.Instance.accessoriesData.CratesDataDict.TryGetValue(box, out var data) || BoxOffer.KeysOf(data) < (isMulti ? BoxDraw.MultiCount : 1))
            return;
        var hub = GameManager.Instance;
        ServerTimeService.Instance.Request(hub, now =>
        {
            if (ResourcesUtil.Instance.Inventory.IsFullSlot(TypeResources.Recipes)) CharmMessages.ReportFullInventory(TypeResources.Recipes);
            else if (BoxOffer.Open(data, isMulti, BoxOffer.PriceOf(data, isMulti), now) is { } opened) hub.PostEvent(EventID.OpenChest, opened);
        });
    }
}
