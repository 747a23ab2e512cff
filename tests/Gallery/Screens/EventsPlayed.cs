/*
 * Builds the exhibits that show event windows over the main menu at fixed dates. They all go
 * through At: its setup action makes a player, sets the server time and the purse and enters the
 * menu, and its Play action closes what has popped up at two seconds and runs the given step.
 * Limited, Window, WinterPage and GiftPage wrap At with the opening of one popup, and take actions
 * that run before or after it. The progress lives in shared singletons, so a step writes it after
 * the player is made and before the window that shows it opens.
 */
using Krelo.Charms;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Shop;
using Krelo.Ui;
using static Krelo.Profile.LimitedEventTab;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Gallery;

/// <summary>The windows of events, opened from the main menu on certain dates by a player who takes part.</summary>
static class EventsPlayed
{
    /// <summary>
    /// The winter pages use winterDay and the gift pages springDay. The limited events are spread
    /// over springDay and laterDay, and "swap" brings a date of its own.
    /// </summary>
    static readonly DateTime springDay = new(2026, 4, 28, 12, 30, 0), laterDay = new(2026, 5, 19, 12, 30, 0), winterDay = new(2026, 12, 24, 12, 30, 0),
        autumnDay = new(2026, 10, 28, 19, 30, 0);

    static PanelController Menu => PanelController.Instance!;
    static GameManager Hub => GameManager.Instance;
    static DataAccount Account => Hub.dataAccount;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    /// <summary>Opens the main menu at a time, then calls <paramref name="then"/>.</summary>
    static Exhibit At(string name, DateTime now, Action then, float pictureTime = 3.8f) => new("events-played/" + name, () =>
    {
        // The player comes first because the purse and the event data written later belong to it.
        Menus.CreatePlayer(34);
        UtilityGame.currentTimeServerTimeZoneZero = now;
        UtilityGame.haveTimeServer = true;
        RemoteConfig.Instance.FetchData();
        IAPManager.Instance.Init();
        // A pair is a resource id and an amount, so (7, 845) adds 845 of resource 7.
        foreach (var (coin, amount) in new[] { (1, 386), (2, 24), (5, 17), (6, 12), (7, 845) }) Wallet.AddResource(TypeResources.Resources, coin, amount,
            save: true);
        // The menu is entered last, with time, shop and purse in place. The step waits for Play,
        // which compares the time with 2 and allows half a tick on both sides: when calls are one
        // Clock.Tick apart, at most one falls inside, so the step doesn't run twice. A picture at
        // 3.8 leaves the window 1.8 seconds.
        Menus.Enter();
    }) { PictureTime = pictureTime, FrameInterval = 0.1f, Play = time => { if (MathF.Abs(time - 2) < Clock.Tick / 2) { Menu.CloseToNonePopup(); then(); } } };

    /// <param name="before">Simulates progress in the event.</param>
    static Exhibit Limited(string name, DateTime now, LimitedEventTab tab, Action? before = null) => At(name, now, () =>
    {
        // Progress is written before the popup opens, so the window finds it when it reads its
        // data.
        before?.Invoke();
        Menu.OpenPopupAndCloseParent(LimitedEvent);
        Menu.GetPanelControl<ControlUILimitedEvent>(LimitedEvent)!.OpenTab(tab);
    });

    /// <summary>
    /// Here the extra action runs after the opening, unlike in Limited, because it clicks on views
    /// that the open window contains.
    /// </summary>
    static Exhibit Window(string name, DateTime now, TypeWindowInMainMenu type, Action? then = null, float pictureTime = 3.8f) => At(name, now, () =>
    {
        Menu.OpenPopupAndCloseParent(type);
        then?.Invoke();
    }, pictureTime);

    static Exhibit WinterPage(string name, UiTabNoel tab, Action? before = null, Action? then = null, float pictureTime = 3.8f) => At("winter-" + name,
        winterDay, () =>
    {
        // Takes both kinds of action: before sets up progress while the popup is still closed, and
        // then runs once the page has been focused.
        before?.Invoke();
        Menu.OpenPopupAndCloseParent(NoelEvent);
        Menu.GetPanelControl<ControlUIEventNoel>(NoelEvent)!.Focus(tab);
        then?.Invoke();
    }, pictureTime);

    static Exhibit GiftPage(string name, EventPlace page, Action? before = null) => At(name, springDay, () =>
    {
        before?.Invoke();
        Menu.OpenPopupAndCloseParent(Event);
        Menu.GetPanelControl<ControlUIDailyReward>(Event)!.Focus(page);
    });

    /// <summary>
    /// Throws when no such view is on the stage, so the window that contains it must be open.
    /// </summary>
    static T First<T>() where T : class => Stage.Current.FindAll<T>().First();

    /// <summary>Closes the offers that open on their own.</summary>
    static void Close(float time)
    {
        // Stands in for the Play of At and closes popups on each call between 2 and 5 seconds, not
        // just once, because an offer may open after another was closed. The pictures that use it
        // are taken at 6, after the last of these calls.
        if (time is > 2 and < 5) Menu.CloseToNonePopup();
    }

    /// <summary>Simulates purchases without the messages that they cause.</summary>
    static void Spend(float dollars)
    {
        // The premium rank and the time of the daily gift are set before the money is added, so
        // that the spending finds both already up to date. This order keeps their messages off the
        // picture.
        GameCounter.Instance.LastPremiumUser = TypePremiumUser.BigBoss;
        // Needs a known server time, since Value throws without one. The steps run after At has
        // set it.
        Hub.dataPlayerCreated.timeGiftDailyRewardVip = new(UtilityGame.serverNow!.Value);
        GameCounter.Instance.AddSpendLocalMoney(dollars);
    }

    /// <summary>
    /// Reading this builds new exhibits, and the actions inside wait until an exhibit is played.
    /// The two street exhibits replace Play by Close, so their empty step isn't called.
    /// "wheel-palace" closes the wheel it has just opened, sets the type to Royal and opens it
    /// again, so that the window opens with that type. Exhibits that spin a wheel have late
    /// pictures: "wheel-one" clicks at 2 and is taken at 8.6, which leaves 6.6 seconds for the
    /// turn.
    /// </summary>
    public static IEnumerable<Exhibit> All =>
    [
        At("street", springDay, () => { }, 6) with { Play = Close },
        At("street-winter", winterDay, () => { }, 6) with { Play = Close },
        Limited("ladder", springDay, EventLadder, () =>
        {
            Account.dataEventLadder.winLadder = [12];
            Account.dataEventLadder.allRewardLadderReceived = [0];
        }),
        Limited("rolls", laterDay, EventWheel, () => { Spend(6); Account.dataEventWheel.roll = 37; Account.dataEventWheel.listIdReward = [0]; }),
        Limited("wet-days", laterDay, EventSale, () =>
            { Spend(5); Account.dataEventContinuousSpend.numberDaycomplete = 3; Account.dataEventContinuousSpend.allRewardHasReceived = [0, 1]; }),
        Limited("growth", springDay, EventLevelChallenges, () =>
        {
            Account.dataEventLevelChallenges.ChallengesLevel(0, 0);
            // The entry for event 0 must exist by now, as a null would throw here; the call above
            // comes first for that reason.
            Account.dataEventLevelChallenges.GetEventData(0)!.rewarded.Add(0);
            // "growth-rules" opens the same tab without setting this value, so the two exhibits
            // differ in it.
            Stage.Current.Service<Settings>().SetInt("Rule_Event_Level_Challenges", 1);
        }),
        Limited("growth-rules", springDay, EventLevelChallenges),
        Limited("visits", springDay, EventLogin, () => { Account.dataEventLogin.numberDayLogin = 3; Account.dataEventLogin.allRewardLoginReceived = [0, 1]; }),
        Limited("stages", springDay, EventStage, () =>
        {
            // Passes both lands before the next line, which reads the first completed id and would
            // throw on an empty list. Marking just that one as received leaves any others
            // unclaimed.
            foreach (int land in new[] { 0, 1 }) ManagerFeatureMain.Instance.CheckEventStage(TypeLevelMap.Normal, land, 14);
            Account.dataEventStage.allRewardStageReceived = [Account.dataEventStage.allIdEventStageComplete[0]];
        }),
        Limited("open-house", laterDay, EventViral),
        Limited("swap", new(2026, 5, 12, 12, 30, 0), EventExchange, () =>
            { foreach (int material in new[] { 10, 11, 12 }) Wallet.AddResource(TypeResources.Materials, material, material - 8, save: true); }),
        Window("wheel-choice", springDay, LuckyPrize),
        Window("wheel-market", springDay, LuckyPrizeWheel),
        Window("wheel-palace", springDay, LuckyPrizeWheel, () => { Menu.CloseToNonePopup(); Menu.GetPanelControl<ControlUILuckyPrizeWheel>(LuckyPrizeWheel)!.type = TypeLuckyPrize.Royal; Menu.OpenPopupAndCloseParent(LuckyPrizeWheel); }),
        Window("wheel-one", springDay, LuckyPrizeWheel, () => First<LuckyWheelView>().Once.Click(), 8.6f),
        Window("wheel-ten", springDay, LuckyPrizeWheel, () => First<LuckyWheelView>().TenTimes.Click(), 9.6f),
        Window("odds", springDay, LuckyPrizeWheel, () => First<LuckyWheelView>().Odds.Click()),
        Window("wheel-rules", springDay, LuckyPrizeWheel, () => First<LuckyWheelView>().Rules.Click()),
        GiftPage("mornings", EventPlace.StarterGift, () => Hub.dataPlayerCreated.dayCollectR = 8),
        GiftPage("long-bill", EventPlace.AccumulateSpend, () => Spend(27.93f)),
        GiftPage("grow-up", EventPlace.LevelUpPackage, () => { Spend(6); Wallet.ReceiveItem(TypeTabShop.GrowUp, 0, 0); }),
        GiftPage("grow-up-2", EventPlace.LevelUpPackageSkip),
        GiftPage("gift-code", EventPlace.GiftCode),
        Window("gift-code-alone", springDay, TypeWindowInMainMenu.GiftCode),
        WinterPage("summary", UiTabNoel.Summary),
        WinterPage("sledge", UiTabNoel.Introduce),
        WinterPage("spend", UiTabNoel.AccumulateSpend, () => Spend(27.93f)),
        WinterPage("bank", UiTabNoel.Bank, () => Spend(27.93f)),
        WinterPage("quests", UiTabNoel.Quest, () =>
        {
            WinterQuests.AddValueToQuest(QuestType.UpgardeItem, 3);
            WinterQuests.AddValueToQuest(QuestType.KillMonster, 46);
            // First is used for its side effect: it calls Claim on one quest after another and
            // stops at the first that returns true. One quest ends up claimed, and First throws if
            // none can be, so the progress above has to be enough for one.
            WinterQuests.Quests.First(WinterQuests.Claim);
        }),
        WinterPage("lamps", UiTabNoel.Spin),
        WinterPage("lamps-won", UiTabNoel.Spin, then: () => First<WinterWheelPage>().Light.Click(), pictureTime: 8.4f),
        WinterPage("chest", UiTabNoel.Chest, () => Wallet.AddResource(TypeResources.KeyItem, 3, 12, save: true)),
        WinterPage("chest-open", UiTabNoel.Chest, () =>
        {
            // The chest is opened by a click later on, so the fake time service has to be in place
            // before that.
            Stage.Current.Provide<ServerTimeService>(new CharmsPlayed.FakeServerTime());
            Wallet.AddResource(TypeResources.KeyItem, 3, 12, save: true);
        }, () => First<WinterChestPage>().Once.Click(), pictureTime: 5),
        WinterPage("shop", UiTabNoel.Shop),
        Window("autumn", autumnDay, HaloweenPopup),
        Window("autumn-wheel", autumnDay, HaloweenTrickOrTreat),
        Window("autumn-won", autumnDay, HaloweenTrickOrTreat, () => First<PumpkinWheelView>().SpinButton.Click(), 8.6f),
        Window("autumn-shop", autumnDay, HaloweenPumkinShop, () => First<PatchShopView>().Stall.Cards(5)[1].Buy.Click(), 4.6f),
    ];
}
