/*
 * Runs the shop window, which shows one page at a time and passes clicks on goods to the matching
 * kind of purchase. A new tab leads to SelectTab, which stores the page in typeShopSelect and lets
 * Show fill it. Indices that come from the view are positions in the table list of that page, so
 * display and purchase must use the same order. Purchases and soul changes only mark the content
 * as stale, and OnLateUpdate redraws it. Accessories without a store ID are paid from the wallet,
 * other goods go through IAPManager.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>The shop window. It opens on the page that the player used last, or on the one that another window asks for.</summary>
public sealed class ControlUIShop : AnimatorPanel, IShopWindow, ILocalized
{
    ShopView view = null!;
    /// <summary>
    /// Set by events and cleared by the next redraw, so several changes within one frame cost a
    /// single redraw.
    /// </summary>
    bool isStale;

    /// <summary>
    /// Keeps its value while the window is closed, which is how the shop reopens on the last page.
    /// </summary>
    public TypeTabShop typeShopSelect { get; private set; } = TypeTabShop.Soul;

    static ObjectDataManager Tables => ObjectDataManager.Instance;
    static List<ItemShopAccessoriesData> AccessoryOffers => Tables.generalGameData.listItemShopAccessories;
    static IAPManager Purchases => IAPManager.Instance;

    protected override void OnCreate()
    {
        view = Object.Add<ShopView>(v => v.Build());
        view.Window.Tabs!.Changed += page => SelectTab(ShopView.Pages[page]);
        view.Window.BackButton.Clicked += Close;
        view.Shelves.Bought += Buy;
        view.Shelves.PictureClicked += ShowDetails;
        // Boxes is built anew on each access but keeps the table's order, so the number of the
        // shown package still finds its row.
        view.Packages.Buy.Clicked += () => Purchases.BuyIAP(ShopGoods.Boxes[view.Packages.ShownPackage]);
        view.Packages.ItemClicked += thing => ItemGiftCode.ShowDetails(ShopGoods.Boxes[view.Packages.ShownPackage].allItem[thing]);
        // The last package has its own line: with five packages, number 4 gets goat_packages_2.
        view.Packages.PackageShown += box => view.Goat.Say(Text(box == Tables.listPackageData.Count - 1 ? "goat_packages_2" : "goat_packages"));
        view.Savings.Picked += Choose;
        view.Savings.About.Clicked += Explain;
        foreach (var change in new[] { EventID.ChangeSoul, EventID.BuyMoneySuccess }) this.RegisterListener(change, (_, _) => isStale = true);
        this.RegisterListener(EventID.BuyItemShopAccessoriesSuccess, (_, row) =>
        {
            // chest items are opened by the charm windows, which show their content
            if (row is ItemShopAccessoriesData { type: not TypeResources.ChestItem } bits)
                this.PostEvent(EventID.ReceiveItemData,
                    new ItemDataPost(new() { allItem = [new(bits.type, bits.idItem, bits.count)] }, descriptions: UtilityGame.NotificationRecieved,
                        isKeepParent: true));
        });
    }

    // ---- opening

    public override void Open()
    {
        // Checked before base.Open, so that a call while the shop is already open neither logs a
        // visit nor plays the sound again.
        if (!IsOpened)
        {
            AnalyticManager.Instance.LogOpenShop(typeShopSelect, UtilityGame.ValueShopTypeNormal);
            Stage.Service<Sound>().PlayOnce("goat_bleat");
        }
        base.Open();
    }

    /// <summary>A page is hidden until the player can use its goods. <see cref="OpenPanelShopOther"/> shows it regardless.</summary>
    static bool IsOffered(TypeTabShop page) => page switch
    {
        TypeTabShop.Soul or TypeTabShop.Coin => true,
        TypeTabShop.Accessories => ModeManager.Instance.CanUnlockAccessory,
        _ => ModeManager.IsIntroductionOver,
    };

    public override void OpenPanelOnly()
    {
        // The selected page keeps its tab even if it is not offered yet, because another window
        // may have asked for it.
        for (int i = 0; i < ShopView.Pages.Length; i++) view.Window.Tabs!.Show(i, ShopView.Pages[i] == typeShopSelect || IsOffered(ShopView.Pages[i]));
        int page = Array.IndexOf(ShopView.Pages, typeShopSelect);
        // Choosing a different tab raises Changed, and SelectTab then fills the page. As
        // typeShopSelect already holds that page, this neither logs nor clicks. If the tab is
        // chosen already, there is no change to react to, so the page is filled directly.
        if (view.Window.Tabs!.Chosen == page) Show(isNew: true);
        else view.Window.Tabs.Chosen = page;
        base.OpenPanelOnly();
    }

    public void OpenPanelShopOther(TypeTabShop page, bool isCloseParent = false)
    {
        if (page == TypeTabShop.Gold) page = TypeTabShop.Coin;          // both names stand for the same page
        int index = Array.IndexOf(ShopView.Pages, page);
        // A page without a tab is ignored, and the shop does not open.
        if (index < 0) return;
        if (IsOpened)
        {
            // The tab may still be hidden, so it is shown before it is chosen. Choosing it then
            // leads to SelectTab.
            view.Window.Tabs!.Show(index, shown: true);
            view.Window.Tabs.Chosen = index;
            return;
        }
        // While the shop is closed, only the page is stored here. OpenPanelOnly reads it when the
        // window opens.
        typeShopSelect = page;
        if (isCloseParent) Controller?.OpenPopupAndCloseParent(windowType);
        else Controller?.OpenPopupAndKeepParent(windowType);
    }

    public void SelectTab(TypeTabShop page)
    {
        if (page != typeShopSelect)
        {
            AnalyticManager.Instance.LogOpenShop(page, UtilityGame.ValueShopTypeSuggest);
            SoundManager.Instance.PlayAudioSE(TypeSoundSE.ClickButton);
        }
        typeShopSelect = page;
        Show(isNew: true);
    }

    // ---- displayed content

    static PackageLook[] Packages => [.. ShopGoods.Boxes.Select(ShopGoods.Of)];

    /// <param name="isNew">False if only prices have changed.</param>
    void Show(bool isNew)
    {
        isStale = false;
        var page = typeShopSelect;
        if (isNew) view.ShowPage(page);
        view.Pocket.Refresh(anew: true);
        switch (page)
        {
            case TypeTabShop.Package:
                // Keeps the package that was shown last. A negative number becomes 0, the first
                // package.
                view.Packages.Show(Packages, Math.Max(0, view.Packages.ShownPackage));
                break;
            case TypeTabShop.Invesment:
                view.Savings.Show([.. Tables.listInvestmentData.Select(ShopGoods.Of)]);
                view.Goat.Say(Text("goat_investments"));
                break;
            case TypeTabShop.Accessories:
                view.Show([.. AccessoryOffers.Select(ShopGoods.Of)], isNew: isNew);
                view.Goat.Say(Text("goat_bits"));
                break;
            default:
                var rows = ShopGoods.Rows(page);
                // One answer serves the whole page: it removes the badges, sets the banner about
                // doubled amounts and, for souls, changes what the goat says.
                bool isFirst = ShopGoods.IsFirstPurchaseDoubled(page);
                view.Show(ShopGoods.Of(rows, isFirst), isFirst ? Text("first_time_twice") : "", isNew);
                view.Goat.Say(Text(page switch
                {
                    TypeTabShop.Soul => isFirst ? "goat_soul_first" : "goat_soul",
                    TypeTabShop.Skip => "goat_skip",
                    TypeTabShop.Stamina => "goat_stamina",
                    _ => "goat_gold",
                }));
                break;
        }
    }

    /// <summary>
    /// The pocket is refreshed in each frame while the shop is open. A stale mark set while it is
    /// closed stays until Show fills a page.
    /// </summary>
    protected override void OnLateUpdate()
    {
        if (IsOpened) view.Pocket.Refresh();
        if (!isStale || !IsOpened) return;
        // The shelves hold currencies and accessories, which are redrawn without switching the
        // page. Packages are only refreshed, without a new speech. The investment page is left as
        // it is, and the mark is cleared.
        if (view.Shelves.Object.IsShown) Show(isNew: false);
        else if (typeShopSelect == TypeTabShop.Package) view.Packages.Refresh(Packages);
        isStale = false;
    }

    void ILocalized.OnLocalize()
    {
        if (IsOpened) Show(isNew: false);
    }

    // ---- buying

    void Buy(int index)
    {
        // Rows returns the same order that Show displayed, with gold already scaled to the
        // player's level.
        if (typeShopSelect == TypeTabShop.Accessories) Buy(AccessoryOffers[index]);
        else Purchases.BuyIAP(ShopGoods.Rows(typeShopSelect)[index]);
    }

    /// <summary>Buys an item, if the inventory has space for it.</summary>
    void Buy(ItemShopAccessoriesData row)
    {
        var wallet = ResourcesUtil.Instance;
        // The order of the checks decides which message appears. Missing currency comes first, but
        // only for goods paid from the wallet. Then a full inventory stops both kinds of purchase,
        // before any money is asked for.
        if (row.StoreID == "" && !wallet.CheckResource(row.price))
        {
            SoundManager.Instance.PlayAudioSE(TypeSoundSE.Deined);
            PopupManager.Instance.OfferMissing((TypeResourcesValue)row.price.id, row.price.value);
        }
        else if (wallet.Inventory.IsFullSlot(row.type)) this.PostEvent(EventID.ShowFullSlotPopup, new FullSlotOutbound(callBackPlay: null, row.type));
        else if (row.StoreID != "") Purchases.BuyIAP(row);
        else ExpensivePurchase.Confirm(row.price, Reward.Of(new Item(row.type, row.idItem, row.count)).Name, () =>
        {
            // The balance is checked again, because this runs only after the confirmation and the
            // wallet may have changed since the first check.
            if (wallet.CheckResource(row.price)) wallet.BuyItembyIngameMoneySuccess(row, row.price);
        });
    }

    void ShowDetails(int index)
    {
        // Only accessories have details. Pictures on the currency pages do not react.
        if (typeShopSelect == TypeTabShop.Accessories) ItemGiftCode.ShowDetails(new(AccessoryOffers[index].type, AccessoryOffers[index].idItem, AccessoryOffers[index].count));
    }

    void Choose(int saving)
    {
        // The chooser gets its investment before it opens, so it does not appear with the previous
        // one.
        Controller?.GetPanelControl<ControlUIInvestmentChoose>(TypeWindowInMainMenu.InvestmentChoose)?.Init(Tables.listInvestmentData[saving]);
        Controller?.OpenPopupAndKeepParent(TypeWindowInMainMenu.InvestmentChoose);
    }

    static void Explain()
    {
        PopupManager.Instance.UpdateInfo(UtilityGame.InvestmentInfomationTitle, UtilityGame.InvestmentInfomation, 0);
        PopupManager.Instance.OpenInfo();
    }
}
