using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>The charms window. Each page has a controller of its own.</summary>
public sealed class ControlUIAccessories : AnimatorPanel, ICharmsWindow
{
    CharmsView view = null!;
    bool wasBusy;

    /// <summary>Two charms are being combined.</summary>
    public bool isComining => view.GluePot is { IsDestroyed: false, IsCombining: true };
    /// <summary>A charm is being crafted, or its card hasn't been closed yet.</summary>
    public bool isCrafting => view.Workbench is { IsDestroyed: false, IsCrafting: true };

    bool IsBusy => isComining || isCrafting;
    InventoryUIController? SellingInventory => view.Bag is { IsDestroyed: false } bag && bag.Object.Get<InventoryUIController>() is { IsSelling: true } sale ? sale : null;

    public override bool CanClose => !IsBusy && SellingInventory == null;

    /// <summary>During a sale, returns to the inventory. If a crafted charm is shown, closes its card and then the window.</summary>
    public override void ProcessBackButton()
    {
        if (!IsBusy) SellingInventory?.OnClickCancel();
        else if (!isComining && view.Workbench.CloseResult()) Controller?.CloseCurrentPopupAndOpenOrigin();
        else base.ProcessBackButton();
    }

    protected override void OnCreate()
    {
        view = Object.Add<CharmsView>(v =>
        {
            v.PageBuilt += AddController;
            v.Build();
        });
        view.Window.Tabs!.Changed += _ => UpdateDots();
        view.Window.BackButton.Clicked += Close;
        view.Guide.Clicked += () => Controller?.OpenPopupAndKeepParent(TypeWindowInMainMenu.GuiAccessory);
    }

    public override void OpenPanelOnly() => view.Open(view.Window.Tabs!.Chosen is >= 0 and var page ? (CharmsView.Page)page : CharmsView.Page.Bag);

    protected override void OnEnable() => UpdateDots();

    /// <summary>Refreshes the workbench when the player returns from another window, since missing materials may have been added.</summary>
    public override void Open()
    {
        if (IsOpened && view.Workbench is { IsDestroyed: false, IsActive: true } bench) bench.Get<CraftAccessoriesController>()!.Reload();
        base.Open();
    }

    /// <summary>Updates the marks on the tabs of the other pages.</summary>
    void UpdateDots()
    {
        var tabs = view.Window.Tabs!;
        tabs.SetDot((int)CharmsView.Page.Bag, tabs.Chosen == (int)CharmsView.Page.Bag ? 0 : NewItems.Count);
        tabs.SetDot((int)CharmsView.Page.Bench, tabs.Chosen != (int)CharmsView.Page.Bench && Crafting.IsAnyReady ? -1 : 0);
        tabs.SetDot((int)CharmsView.Page.Boxes, tabs.Chosen != (int)CharmsView.Page.Boxes && BoxOffer.CanOpenAny ? -1 : 0);
    }

    void AddController(CharmsView.Page page)
    {
        switch (page)
        {
            case CharmsView.Page.Bag: view.Bag.Object.Add<InventoryUIController>(); break;
            case CharmsView.Page.Glue: view.GluePot.Object.Add<CombineAccessoryController>(); break;
            case CharmsView.Page.Bench: view.Workbench.Object.Add<CraftAccessoriesController>(); break;
            case CharmsView.Page.Boxes: view.Boxes.Object.Add<TabUiChest>(); break;
            case CharmsView.Page.Album: view.Album.Object.Add<ControlUITabAccessoryColelction>(); break;
        }
    }

    public void OnClickTabInventory() => SelectPage(CharmsView.Page.Bag);
    public void OnClickTabCombine() => SelectPage(CharmsView.Page.Glue);
    public void OnClickTabCraft() => SelectPage(CharmsView.Page.Bench);
    public void OnClickTabChest() => SelectPage(CharmsView.Page.Boxes);

    /// <summary>Opens the inventory at the list that holds items of a type.</summary>
    public void ShowBag(TypeResources kind)
    {
        OnClickTabInventory();
        view.Bag.Lists.Chosen = BagList.ListOf(kind);
    }

    void SelectPage(CharmsView.Page page)
    {
        if (!IsBusy) view.Window.Tabs!.Chosen = (int)page;
    }

    /// <summary>Disables the tabs while an animation is running.</summary>
    protected override void OnUpdate()
    {
        if (wasBusy == IsBusy) return;
        wasBusy = !wasBusy;
        foreach (var tab in view.Window.Tabs!.Tabs) tab.TakesInput = tab.TakesFocus = !wasBusy;
    }
}
