using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Connects the charm windows with the main menu: opens windows on request of the event bus, starts the timers of free boxes, and sets the red
/// dots.</summary>
sealed class CharmMenuModule : MenuModule
{
    /// <summary>Delay until the menu is fully loaded, in seconds. Art is preloaded after it.</summary>
    const float LoadingDelay = 2;

    /// <summary>The black market was opened during this visit to the menu.</summary>
    bool wasMarketOpened;

    public override void OnMenuOpened()
    {
        NewItems.InitializeSeen();
        wasMarketOpened = false;
        PanelController.Instance!.WindowRequested += panel =>
        {
            if (panel is not ControlUIBlackMarket || wasMarketOpened) return;
            wasMarketOpened = true;
            UpdateDots();
        };
        EventDispatcher.Instance.After(LoadingDelay, () =>
        {
            var art = Stage.Current.Service<Art>();
            art.Load("props/charms", "items/charms", "items/materials", "items/overlays");
            art.Prerender(BagView.SpritesToPrerender);
        });
        OpenOnEvent<OpenBoxData, ControlUIOpenChest>(EventID.OpenChest, TypeWindowInMainMenu.PopupOpenChest, (window, data) => window.OpenChest(data));
        OpenOnEvent<BaseItem, PopupInfoItem>(EventID.ShowInfoItem, TypeWindowInMainMenu.PopupInfoItem, (window, thing) => window.ShowInfoItem(thing));
        OpenOnEvent<FullSlotOutbound, PopupFullSlot>(EventID.ShowFullSlotPopup, TypeWindowInMainMenu.PopupFullSlot, (window, data) => window.OpenPopup(data));
        OpenOnEvent<Profile.DataChooseItem, ControlUIChooseItem>(EventID.ChooseItem, TypeWindowInMainMenu.ChooseItem, (window, data) => window.Open(data));
        EventDispatcher.Instance.RegisterListener(EventID.BuyItemShopAccessoriesSuccess, (_, row) =>
        {
            if (row is ItemShopAccessoriesData { type: TypeResources.ChestItem } parcel) Unpack(parcel);
        });
    }

    /// <summary>Opens a chest item right after its purchase and shows the content. If the inventory is full, the chest item stays there unopened.</summary>
    static void Unpack(ItemShopAccessoriesData bought)
    {
        var parcel = Profile.ResourcesUtil.Instance.GetItemsByIdItem(bought.type, bought.idItem).LastOrDefault();
        var inside = parcel == null || Unpacking.FullKind != TypeResources.None ? null : Unpacking.Open(parcel, bought.count);
        Profile.GameManager.Instance.PostEvent(EventID.ReceiveItemData,
            new ItemDataPost(inside ?? new() { allItem = [new(bought.type, bought.idItem, bought.count)] },
            title: AccessoriesHelper.GetChestItemData(bought.idItem).NameLocalize,
            descriptions: inside == null ? UtilityGame.NotificationRecieved : UtilityGame.BuyPackageComplete, isKeepParent: true));
    }

    static void OpenOnEvent<TPost, TWindow>(EventID id, TypeWindowInMainMenu type, Action<TWindow, TPost> open) where TWindow : MainMenuBasePanel =>
        EventDispatcher.Instance.RegisterListener(id, (_, post) =>
        {
            if (post is TPost data && PanelController.Instance?.GetPanelControl<TWindow>(type) is { } window)
                open(window, data);
        });

    public override void OnTimeKnown(DateTime now)
    {
        foreach (var box in ObjectDataManager.Instance.accessoriesData.CratesDataDict.Values)
            BoxOffer.FreeIn(box);
        UpdateDots();
    }

    public override void UpdateDots()
    {
        Menu.SetDot(TypeWindowInMainMenu.Accessories,
            ModeManager.Instance.CanUnlockAccessory && (BoxOffer.CanOpenAny || Crafting.IsAnyReady || Wearing.CanWearMore) ? -1 : 0);
        Menu.SetDot(TypeWindowInMainMenu.BlackMarket, !wasMarketOpened && ModeManager.Instance.CanUnlockBlackMarket && MarketState.HasFreeReplacement ? -1 : 0);
    }
}
