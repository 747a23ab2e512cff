/*
 * Tells the player that an inventory list is full and carries out the chosen way on. OpenPopup
 * stores the data that the button handlers read later, so it has to run before them. The callback
 * in that data decides the wording, and Play invokes it if there is one.
 */
using Krelo.Data;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Popup for a full inventory: sell items, buy slots, or start the match anyway.</summary>
public sealed class PopupFullSlot : AnimatorPanel
{
    FullBagView view = null!;
    FullSlotOutbound outbound;

    protected override void OnCreate()
    {
        view = Object.Add<FullBagView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
        view.OpenBag.Clicked += GoToInventory;
        view.BuySlots.Clicked += GoToExpand;
        view.PlayAnyway.Clicked += Play;
    }

    public void OpenPopup(FullSlotOutbound data)
    {
        outbound = data;
        view.Show(CharmUi.Text(data.callBackPlay != null ? "full_inventory_pve" : "full_inventory"), data.callBackPlay != null);
        Controller?.OpenPopupAndKeepParent(windowType);
    }

    public void Play()
    {
        Close();
        outbound.callBackPlay?.Invoke();
    }

    public void GoToInventory()
    {
        Close();
        Controller?.OpenPopupAndCloseParent(TypeWindowInMainMenu.Accessories);
        Controller?.GetPanelControl<ControlUIAccessories>(TypeWindowInMainMenu.Accessories)?.ShowBag(outbound.typeSlot);
    }

    public void GoToExpand()
    {
        // At the maximum the popup stays open, so the player can still choose another way.
        // Otherwise it closes before the offer is made.
        if (PopupBuySlotInventoryController.IsAtMaximum(outbound.typeSlot))
        {
            PopupBuySlotInventoryController.Offer(outbound.typeSlot);       // shows the message that the list can't be expanded
            return;
        }
        Close();
        PopupBuySlotInventoryController.Offer(outbound.typeSlot);
    }
}
