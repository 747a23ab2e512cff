using Krelo.Data;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>The bag is full: sell something, buy more room, or fight all the same.</summary>
public sealed class PopupFullSlot : AnimatorPanel
{
    FullBagView view = null!;
    FullSlotOutbound outbound;

    protected override void OnCreate()
    {
        view = Object.Add<FullBagView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
        view.OpenBag.Clicked += GoToInventory;
        view.BiggerBag.Clicked += GoToExpand;
        view.PlayAnyway.Clicked += Play;
    }

    public void OpenPopup(FullSlotOutbound data)
    {
        outbound = data;
        view.Show(Props.Text(data.callBackPlay != null ? "full_inventory_pve" : "full_inventory"), data.callBackPlay != null);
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
        if (PopupBuySlotInventoryController.IsLargest(outbound.typeSlot))
        {
            PopupBuySlotInventoryController.Offer(outbound.typeSlot);       // says so
            return;
        }
        Close();
        PopupBuySlotInventoryController.Offer(outbound.typeSlot);
    }
}
