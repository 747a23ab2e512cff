/*
 * Fills a shelf of boxes whenever it is enabled and refreshes the countdowns once a second. The
 * list of boxes and the view's places run in parallel, so one index must mean the same box in
 * both. A click first waits for the server time, then checks the space for recipes and asks about
 * an expensive price. BoxOffer.Open then pays and saves, and the OpenChest event brings up the
 * window with the content.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Controls the shelf of boxes: prices, countdowns of free boxes, and opening.</summary>
public sealed class TabUiChest : Component
{
    /// <summary>Seconds between two requests for the server time, as long as it is unknown.</summary>
    const int TimeRequestInterval = 10;
    /// <summary>Delay until the page's opening animation is over, in seconds.</summary>
    const float OpeningDelay = 0.4f;

    readonly List<CrateData> boxes = [];
    BoxesView view = null!;
    int ticks;

    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    /// <summary>Art name of a box: "crate_paint_box" becomes "paint-box".</summary>
    public static string DrawingOf(CrateData box) => box.name["crate_".Length..].Replace('_', '-');

    protected override void OnCreate()
    {
        view = Get<BoxesView>()!;
        for (int i = 0; i < view.Boxes.Count; i++)
        {
            var place = view.Boxes[i];
            // The handlers need their own copy: they would all share i, which has run past the
            // last place when a click comes. They look up the box at click time, so refilling the
            // list doesn't break them.
            var at = i;
            place.Once.Clicked += () => Open(boxes[at], isMulti: false);
            place.OnceByKey.Clicked += () => Open(boxes[at], isMulti: false);
            place.TenTimes.Clicked += () => Open(boxes[at], isMulti: true);
            place.TenByKey.Clicked += () => Open(boxes[at], isMulti: true);
            place.Chances.Clicked += () => OnClickShowPercent(boxes[at]);
        }
        this.RegisterListener(EventID.BuyMoneySuccess, (_, _) => { if (IsActive) InitData(); });        // prices may be affordable now
        After(1, Tick, every: 1);
    }

    protected override void OnEnable()
    {
        boxes.Clear();
        // Boxes beyond the number of places are left out, so that every index in the list has a
        // place.
        boxes.AddRange(BoxOffer.AvailableBoxes.Take(view.Boxes.Count));
        view.Arrange(boxes.Count);
        InitData();
        Stage.Service<Art>().Prerender(BoxOpeningView.SpritesToPrerender(boxes.Select(DrawingOf)));
        After(OpeningDelay, MakeWindow);
    }

    /// <summary>Creates the opening window in advance, so that boxes open without a delay.</summary>
    static void MakeWindow() => PanelController.Instance?.GetPanelPopup(TypeWindowInMainMenu.PopupOpenChest);

    /// <summary>Updates the countdowns every second, and requests the server time if it is unknown.</summary>
    void Tick()
    {
        if (!IsActive) return;
        // The counter advances only while the time is unknown, because && stops before it
        // otherwise. Requests go out at counts 0, 10, 20 and so on.
        if (UtilityGame.serverNow == null && ticks++ % TimeRequestInterval == 0) ServerManager.Instance?.SyncTime();
        for (int i = 0; i < boxes.Count; i++)
            if (BoxOffer.FreeIn(boxes[i]) is { } left)
            {
                // At zero the whole place is filled again, because ShowFree has to be told; before
                // that, only the countdown changes.
                if (left == TimeSpan.Zero) FillData(i);
                else view.Boxes[i].Time.Left = left;
            }
    }

    void InitData()
    {
        for (int i = 0; i < boxes.Count; i++) FillData(i);
    }

    void FillData(int at)
    {
        var box = boxes[at];
        var place = view.Boxes[at];
        var key = AccessoriesHelper.GetKeyItemData(box.id);
        int keys = BoxOffer.KeysOf(box);
        place.Show(DrawingOf(box), CharmUi.Text(box.name), CharmUi.Text(box.localize), key.spriteName, key.NameLocalize, keys);
        var (one, ten) = (BoxOffer.PriceOf(box, isMulti: false), BoxOffer.PriceOf(box, isMulti: true));
        // A price below 1 sets the first two flags just as enough keys do, while the last two
        // depend on keys alone. With 3 keys and normal prices, both flags for one box are true and
        // both for ten are false.
        place.ShowButtons(keys > 0 || one.value < 1, keys >= BoxDraw.MultiCount || ten.value < 1, keys > 0, keys >= BoxDraw.MultiCount);
        if (one.value > 0) place.Once.SetPrice((TypeResourcesValue)one.id, one.value, Wallet.CheckResource(one));
        if (ten.value > 0) place.TenTimes.SetPrice((TypeResourcesValue)ten.id, ten.value, Wallet.CheckResource(ten));
        var left = BoxOffer.FreeIn(box);
        place.ShowFree(left == TimeSpan.Zero, left);
    }

    // ---- opening

    void Open(CrateData box, bool isMulti) => ServerTimeService.Instance.Request(this, now =>
    {
        if (Wallet.Inventory.IsFullSlot(TypeResources.Recipes))
        {
            CharmMessages.ReportFullInventory(TypeResources.Recipes);
            return;
        }
        var price = BoxOffer.PriceOf(box, isMulti);
        // Follows the order of payment in BoxOffer.Open: a free single opening or enough keys
        // spare the price. Nine keys don't count towards ten boxes, which then cost the full
        // price.
        bool isPaid = BoxOffer.KeysOf(box) < (isMulti ? BoxDraw.MultiCount : 1) && (isMulti || BoxOffer.FreeIn(box) != TimeSpan.Zero);
        // A price the player can't afford skips the question: BoxOffer.Open then returns null and
        // Take offers the missing currency.
        if (isPaid && Wallet.CheckResource(price)) ExpensivePurchase.Confirm(price, CharmUi.Text(box.name), Take);
        else Take();

        void Take()
        {
            if (BoxOffer.Open(box, isMulti, price, now) is { } opened)
            {
                InitData();
                this.PostEvent(EventID.OpenChest, opened);
            }
            else if (price.value > 0) CharmMessages.OfferMissing(price);
        }
    });

    /// <summary>Shows the chances of each kind of content of a single box.</summary>
    void OnClickShowPercent(CrateData box)
    {
        // These are sums of weights, not percentages. If materials add up to 6 and two rarities to
        // 3 and 1, a single box gives a material in 6 of 10 cases.
        var odds = new List<(string Name, float Weight)> { (CharmUi.Text("material"), box.singleRateMaterials.Sum(item => item.rate)) };
        odds.AddRange(box.singleRateRecipes.GroupBy(item => ItemDisplays.CharmOf(TypeResources.Recipes, item.idItem)!.rarity)
            .Select(grade => (CharmUi.Text($"any_pattern_{(int)grade.Key}"), grade.Sum(item => item.rate))));
        PanelController.Instance?.OpenPopupAndKeepParent(TypeWindowInMainMenu.PopupPercent);
        PanelController.Instance?.GetPanelControl<IShowsOdds>(TypeWindowInMainMenu.PopupPercent)?.Show(odds);
    }
}
