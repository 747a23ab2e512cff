/*
 * Shows the shared popups one at a time, without a menu or a match behind them. Show registers the
 * parts of the interface, puts FakePopupNeeds in place of a real player, lays a title landscape
 * underneath, and then opens the popup through PopupManager in a posted action. FakePopupNeeds
 * answers with fixed amounts, packs and strengths, so the pictures don't depend on a saved
 * profile. Rows stands apart: it builds a recycled list directly on a page and needs none of that
 * setup.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Gallery;

/// <summary>The popups that all scenes share, with short and long texts.</summary>
static class Popups
{
    /// <summary>
    /// Slips has line breaks of its own and Long has none, so together they try both given lines
    /// and wrapping. Info-long joins each of them twice.
    /// </summary>
    const string Short = "Saved.", Typical = "Your bag is full. Sell something, or buy a bigger bag.",
        Long = "The bag is full, the pockets are full, and the hat is full as well. Sell a few of the things you never look at, glue two of the same into one, or "
            + "buy a bigger bag from the man with the lamp, who says that he has seen worse.",
        Slips = "A Slip is a mistake that climbed out from under the paint.\nNobody can kill one. Hit it until it holds still.\nThen its missing line draws itself, and it "
            + "moves to the Album.\nA Double-Coat was painted over twice. It's bigger, meaner and better paid.\nNobody asked to be painted with five legs. Be kind.";

    /// <summary>
    /// Show adds the prefix popup/ itself; the two rows exhibits bypass it and spell the prefix
    /// out. Price-closed provides a plain PopupNeeds just before it opens, in place of the fake
    /// one. In popup/rows, Play turns the wheel a little at each call, so the list keeps moving.
    /// </summary>
    public static IEnumerable<Exhibit> All =>
    [
        Show("notice", p => p.OpenNotification("No room", Typical, action: null, isYesNo: false)),
        Show("notice-short", p => p.OpenNotification(Short)),
        Show("notice-quit-duel", p => p.OpenNotification(UtilityGame.QuitPVP, () => { }, isYesNo: true)),
        Show("notice-long", p => p.OpenNotification(Longest())),
        Show("notice-name", p => p.OpenNotification($"Rub out {TypedText.Escape("12:30:00 [x] {0}")}, level 3? There's no second copy.", () => { },
            isYesNo: true)),
        Show("notice-not-kept", p =>
            p.OpenNotification(UtilityGame.Format(Localize.GetLocalizedString("folder_refuses"), "/home/juno/.local/share/brushkin-sagas"))),
        Show("notice-bought", p => p.PostEvent(EventID.BuyMoneySuccess, new Data.Item(TypeResources.Resources, (int)TypeResourcesValue.Soul, 500))),
        Show("question", p => p.OpenNotification(UtilityGame.NotiQuitGame, () => { }, isYesNo: true)),
        Show("question-long", p => p.OpenNotification(Longest(), () => { }, isYesNo: false)),
        Show("question-cancel", p => p.OpenNotification(Typical, () => { }, isYesNo: false)),
        Show("which-game", p =>
            p.Popup<ControlUIWhichGame>().Ask(new(2, "Juno Teastain", 82, new(2026, 12, 24, 21, 40, 0), "INKA-LAPTOP"),
                new(0, "Madder", 1, new(2026, 12, 25, 0, 35, 0), "DESKTOP-7K2Q1M0"), () => { }, () => { })),
        Show("which-game-old", p =>
            p.Popup<ControlUIWhichGame>().Ask(new(Hero: -1, Name: "", Level: 0, At: null, Machine: ""),
                new(Hero: 3, "A very long name, it is", Level: 140, At: null, Machine: ""), () => { }, () => { })),
        Show("info", p => { p.UpdateInfo("Shortcuts", UtilityGame.NotificationSkipPve, 0); p.OpenInfo(); }),
        Show("info-big", p => { p.UpdateBigInfo("About Slips", Slips, 0); p.OpenBigInfo(); }),
        Show("info-long", p => { p.UpdateBigInfo("About Slips, and some things besides", $"{Slips}\n{Long}\n{Slips}\n{Long}", 0); p.OpenBigInfo(); }),
        Show("price", p => p.OpenBuyItems(TypeResources.Resources, TypeResourcesValue.Stamina, 12)),
        Show("price-money", p => p.OpenBuyItems(TypeResources.Resources, TypeResourcesValue.Soul, 12)),
        Show("price-too-dear", p => p.OpenBuyItems(TypeResources.Resources, TypeResourcesValue.Skip, 12)),
        Show("price-closed", p => { Stage.Current.Provide<PopupNeeds>(new()); p.OpenBuyItems(TypeResources.Resources, TypeResourcesValue.Stamina, 12); }),
        Show("turns", p => { p.OpenBuyTurn(TypeResources.Resources, 1, 50, 1, 5, _ => { }); p.controlUiBuyTurn.Inc(); p.controlUiBuyTurn.Inc(); }),
        Show("turns-endless", p => p.OpenBuyTurn(TypeResources.Resources, 1, 500, 9999, int.MaxValue, _ => { })),
        Show("video", p => p.OpenPoweUpVideo(actionContinue: null, actionClose: null, actionWatchVideo: null)),
        Show("level-up", p => p.OpenBonusLevelUp(24, 25, (5, 10))),
        Show("level-up-unpaid", p => p.OpenBonusLevelUp(1, 2)),
        Show("share", p => p.OpenShareScreenshotPopup()),
        Show("language", p => p.OpenSelectLanguagePopup()),
        Show("waiting", p => p.OpenWaiting(UtilityGame.Waiting)),
        Show("waiting-long", p => p.OpenWaiting(UtilityGame.SearchingEnemy)),
        Show("stack", p =>
        {
            // The order makes the stack: the turns window opens first, Buy is pressed in it, and
            // the notice comes last. The 5000 here is more than the 3820 that FakePopupNeeds
            // reports as owned.
            p.OpenBuyTurn(TypeResources.Resources, 1, 5000, 1, 5, _ => { });
            p.controlUiBuyTurn.Buy();
            p.OpenNotification(Typical);
        }),
        new("popup/rows-end", () => Rows(999)),
        new("popup/rows", () => Rows(0)) { Play = _ => Stage.Current.Service<Input>().TurnWheel(-0.2f) },
    ];

    /// <summary>The longest of the shared texts.</summary>
    static string Longest() => UtilityGame.Format(
        typeof(UtilityGame).GetProperties().Where(p => p.PropertyType == typeof(string)).Select(p => (string)p.GetValue(null)!).MaxBy(text => text.Length), 25,
        15, 10, 5, 3);

    /// <summary>
    /// Everything in this action up to the Post is preparation; the popup itself is opened only
    /// afterwards, through `open`.
    /// </summary>
    static Exhibit Show(string name, Action<PopupManager> open) => new("popup/" + name, () =>
    {
        var stage = Stage.Current;
        CoreParts.Register(stage);
        UiParts.Register(stage);
        TextIcons.Register(stage);
        // Provided before anything opens, so that the popups find these answers. An exhibit that
        // wants others must provide them inside `open`, which runs later.
        stage.Provide<PopupNeeds>(new FakePopupNeeds());
        // The language is set before `open` runs, because Localize and Longest are asked for their
        // texts only then.
        LanguageManager.Instance.SetLanguage(LanguageManager.OfDevice);
        var page = new SceneObject("page");
        page.Add<ScreenRoot>();
        page.Put<Scenery>("land", new(0, 0, Screen.MinWidth, Screen.MinHeight), s => { s.Land = "title"; s.Anchors = Edges.All; });
        stage.Post(() =>
        {
            // The listeners must be in place before `open`: notice-bought opens nothing by itself
            // but posts an event and waits for the manager to react.
            PopupManager.Instance.InitListener();
            open(PopupManager.Instance);
        });
    }) { PictureTime = 1.6f, FrameInterval = 0.06f };

    /// <summary>A player who owns some of everything.</summary>
    sealed class FakePopupNeeds : PopupNeeds
    {
        /// <summary>
        /// The same amount for each kind and id. The packs below are priced around it, so check
        /// them when you change it.
        /// </summary>
        public override long Owned(TypeResources kind, int id) => 3820;
        /// <summary>
        /// For Skip, i runs from 2 to 4, which gives 50, 75 and 100 pieces for 2500, 3750 and 5000
        /// souls. The 3820 owned cover the first two but not the third, and i &lt; 4 is true for
        /// just those two. Any tab other than Soul and Skip falls through to the stamina packs.
        /// </summary>
        public override IReadOnlyList<ShopPack> Packs(TypeTabShop tab) => tab switch
        {
            TypeTabShop.Soul => [Pack("soul", 1, 500, Price.Of("$4.99")), Pack("soul", 2, 1000, Price.Of("$9.99")), Pack("soul", 3, 2000, Price.Of("$19.99"))],
            TypeTabShop.Skip => [.. Enumerable.Range(2, 3).Select(i => Pack("skip", i, 25 * i, Price.In(TypeResourcesValue.Soul, 1250 * i, i < 4)))],
            _ => [Pack("stamina", 0, 50, Price.In(TypeResourcesValue.Soul, 10)), Pack("stamina", 1, 100, Price.In(TypeResourcesValue.Soul, 18))],
        };
        /// <summary>
        /// The coin name goes into both the picture and the title: "skip", 2 and 50 give
        /// items/shop/skip_2 and ":skip: 50".
        /// </summary>
        static ShopPack Pack(string coin, int id, int value, Price price) => new(value, new($"items/shop/{coin}_{id}", $":{coin}: {value}", "", price));
        /// <summary>
        /// `more` is a share on top of the base, and the casts cut off fractions: 0.25 turns 318
        /// into 397.5 and so 397, 120 into 150, and 3000 into 3750.
        /// </summary>
        public override HeroStrength StrengthNow(float more) => new((int)(318 * (1 + more)), (int)(120 * (1 + more)), (int)(3000 * (1 + more)));
        /// <summary>
        /// Depends on the level alone and ignores `more`. From level 24 to 25 the values rise from
        /// 320, 148 and 3440 to 325, 150 and 3500.
        /// </summary>
        public override HeroStrength StrengthAt(int level, float more) => new(200 + 5 * level, 100 + 2 * level, 2000 + 60 * level);
        public override int ShareReward => 5;
    }

    /// <summary>A virtualized list: of a thousand rows, only the visible ones exist.</summary>
    static void Rows(int first)
    {
        var page = new SceneObject("page");
        page.Add<ScreenRoot>();
        page.PutOnPage<Panel>("sheet", new(340, 60, 600, 600));
        // The grid is created and stored in here, because the scroll bar and the wrapper below
        // both take it from info.
        var info = page.Add<BrushkinWrapContentInfo>(i =>
        {
            i.grid = page.PutOnPage<RecycledList>("list", new(372, 92, 520, 536));
            i.itemSize = 52;
            // Entries count downwards, from 0 at the top to -999, which makes a thousand. The
            // label turns them round with 1 - entry: 0 becomes row 1 and -999 becomes row 1000.
            i.minIndex = -999;
        });
        page.PutOnPage<ScrollBar>("bar", new(908, 92, 12, 536), b => b.View = info.grid);
        // The first function makes a row and returns its outer object, reached as the parent of
        // the label. The second fills the label for an entry; rows are reused while scrolling, so
        // it must set the whole text each time.
        var list = new BrushkinWrap<Label>(() =>
        {
            // The height of 52 must equal itemSize. The strip is 44 high, which leaves a gap of 8
            // between rows.
            var row = new SceneObject("row").Add<Group>(g => { g.Pivot = default; g.Size = new(520, 52); });
            row.Put<Picture>("strip", new(0, 0, 520, 44), p => p.Sprite = Paper.Strip(520, 44));
            return row.Put<Label>("text", new(24, 0, 460, 44), l => l.Style = new(19)).Object.Parent!;
        }, (text, _, entry) => text.Text = $"Row {1 - entry} of a thousand");
        // Start ties the wrapper to its grid and so comes before the jump. GoToIndex gets a
        // positive number, 999 for the far end, although the entries are negative.
        list.Start(info);
        list.GoToIndex(first);
    }
}
