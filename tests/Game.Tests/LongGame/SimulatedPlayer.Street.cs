/*
 * Carries out what the simulated player does between matches, through the real menu windows.
 * StartDay calls ChooseHero and later ClaimGifts, PlayDay calls UseRewards before each attempt at
 * a match, and EndDay calls ClaimQuestRewards once more. A visit to a window usually runs in the
 * same order: Open, a click, RunFor to let frames pass, HandlePopups, then GoHome. Loops that buy
 * or claim search again after each step, because the step changes the wallet and the widgets.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Events;
using Krelo.HeroRooms;
using Krelo.Menu;
using Krelo.Profile;
using Krelo.Quests;
using Krelo.Shop;
using Krelo.Skills;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.LongGame;

// Actions in the main menu: claiming rewards, upgrades and skills.
sealed partial class SimulatedPlayer
{
    const int Gold = (int)TypeResourcesValue.Gold, MaxRedDots = 5;

    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static ObjectDataManager Tables => ObjectDataManager.Instance;
    static long Owned(TypeResourcesValue coin) => Wallet.GetCountItemByIdItem(TypeResources.Resources, (int)coin);

    /// <summary>
    /// Claims quest rewards before spending, so that Upgrade and Learn can already use them.
    /// PlayDay calls this in a do-while loop, so it runs at least once a day, however short the
    /// evening is.
    /// </summary>
    void UseRewards()
    {
        // Only dots with a count other than zero that are visible in the scene are counted. Five
        // are accepted, and the sixth makes a problem in the report without ending the run.
        int calls = stage.FindAll<RedDot>().Count(dot => dot.Count != 0 && dot.Object.IsShownInScene);
        if (calls > MaxRedDots) AddProblem($"{calls} things in the street call at once.");
        ClaimQuestRewards();
        // One visit in four, on average. The generator is seeded and shared with other decisions,
        // so an additional draw here changes the later course of a run with the same seed.
        if (random.Next(4) == 0) WatchAd();
        Upgrade();
        Learn();
        if (Modes.CanUnlockAccessory && Hub.HeroLv.UILevel >= Modes.RequireLevelToUnlockAccessory)
            ManageInventory();
    }

    // ---- heroes

    static PurchaseHeroData? LockedHero =>
        Tables.inAppPurchaseHero.purchaseHeroDatas.Find(offer => !Hub.dataPlayerCreated.CheckUnlockCharacter(offer.HeroId) && offer.Gem > 0);

    /// <summary>Chooses the first hero on most days and another one every third day. Creates a new hero as soon as one is affordable. Players who optimise
    /// their strength stay with the first one.</summary>
    void ChooseHero()
    {
        Until(() => SelectCharacterManager.Instance != null && stage.Scenes.Current == nameof(NameScene.SelectCharacter), "the heroes");
        HandlePopups();
        // LockedHero gives only the first locked hero with a price above zero. If that one isn't
        // available yet or costs more than the souls owned, no later offer is tried.
        if (spendingPlan == SpendingPlan.HeroesFirst && LockedHero is { isUnlocked: true } wanted && wanted.Gem <= Owned(TypeResourcesValue.Soul))
        {
            BuyHero(wanted.HeroId);
            return;
        }
        // Day 5 gives 5 / 3 = 1 and day 8 gives 2, each modulo the number of heroes. With two
        // heroes these are slots 1 and 0; with a single hero the result is 0 on every day.
        var slots = Hub.dataPlayerCreated.listPlayerCreated;
        SelectCharacterManager.Instance!.Get<SelectCharacterData>()!.dataPlayer.Index =
            spendingPlan == SpendingPlan.HeroesFirst && Days % 3 == 2 ? Days / 3 % slots.Count : 0;
        RunFor(0.5f);
        stage.Find<HeroSlotsView>()!.Play.Click();
    }

    void BuyHero(int hero)
    {
        stage.Find<HeroSlotsView>()!.NewHero.Click();
        RunFor(0.5f);
        HandlePopups();
        // The hero must be selected before the purchase, because the click on BuyForSoul names no
        // hero.
        SelectCharacterManager.Instance!.createCharacter.playerDataIndex.Index = UtilityGame.GetIndexHero(hero);
        RunFor(0.5f);
        var room = stage.Find<NewHeroView>()!;
        room.BuyForSoul.Click();
        RunFor(0.5f);
        PopupManager.Instance.controlNotification.ClickBtnYes();
        RunFor(0.5f);
        HandlePopups();
        room.RandomName.Click();
        RunFor(0.3f);
        room.Create.Click();
        Diary.AddAction($"**a new hero: {Tables.GetHero(hero).Name}**");
    }

    void Upgrade()
    {
        Open(Update);
        var gear = Menu.GetPanelControl<ControlUIUpdateChar>(Update)!;
        // The cheapest piece by gold price comes first, even if souls pay for it. MinBy gives null
        // when no piece passes the filter, and that ends the loop.
        while (EquipmentStat.All.Where(piece => !piece.IsFinished
            && piece.IsHeroReady
            && piece.CanPay(CoinFor(piece))).MinBy(piece => piece.PriceIn(TypeResourcesValue.Gold)) is { } piece)
        {
            var coin = CoinFor(piece);
            // The price is read before the click, so that ConfirmPrice gets the one that applied
            // at that moment and not that of the next level.
            var price = new Item(TypeResources.Resources, (int)coin, piece.PriceIn(coin));
            gear.OnClickUpgrade(piece.Type, coin);
            ConfirmPrice(price);
            Diary.AddAction(coin == TypeResourcesValue.Gold ? "better gear" : "better gear for cinnabar");
            RunFor(0.2f);
        }
        GoHome();
    }

    /// <summary>Chooses the currency for an upgrade: gold, unless souls are clearly cheaper.</summary>
    static TypeResourcesValue CoinFor(EquipmentStat piece) =>
        piece.CanPay(TypeResourcesValue.Soul) && WorthOf(piece.PriceIn(TypeResourcesValue.Gold), piece.PriceIn(TypeResourcesValue.Soul)) >= MinValueRatio
            ? TypeResourcesValue.Soul : TypeResourcesValue.Gold;

    /// <summary>
    /// Follows the same rule as for equipment. Gold is also the answer when there isn't enough of
    /// it, so callers must check separately that the chosen currency suffices, as CanLearn does.
    /// </summary>
    static int CoinFor(SkillPlayer node) =>
        node.CheckResourceUpdate(TypeResources.Resources, (int)TypeResourcesValue.Soul) && WorthOf(node.GoldUpgrade, node.SoulUpgrade) >= MinValueRatio
            ? (int)TypeResourcesValue.Soul : Gold;

    void Learn()
    {
        Open(TypeWindowInMainMenu.Skill);
        var tree = Menu.GetPanelControl<ControlUISKillUpPlayer>(TypeWindowInMainMenu.Skill)!;
        while (SkillTree.Instance.ListSkillPlayer.Where(CanLearn).MinBy(node => node.GoldUpgrade) is { } node)
        {
            // CheckUpgradeSkill receives only the currency, so the node has to be selected first.
            tree.SetInfoSelectedSkill(node.SkillIndex);
            int coin = CoinFor(node);
            tree.CheckUpgradeSkill(coin);
            RunFor(0.2f);
            if (Popups.IsNotificationOpening) Popups.controlNotification.ClickBtnYes();        // confirms that another branch is closed
            Diary.AddAction(coin == Gold ? "better skill" : "better skill for cinnabar");
            RunFor(0.2f);
        }
        GoHome();

        // A node without data for its current level yields null, and the comparison with null is
        // false, so it counts as not learnable. A required level equal to the hero's is enough.
        static bool CanLearn(SkillPlayer node) =>
            node.CheckIsActive() && node.Lv < UtilityGame.MAX_SKILL_LEVEL && node.GetDataSkillCurrentLevel()?.nextlv <= Hub.HeroLv.UILevel
            && node.CheckResourceUpdate(TypeResources.Resources, CoinFor(node));
    }

    // ---- rewards

    /// <summary>Claims everything that can be claimed in the open window.</summary>
    void TakeAll()
    {
        for (int taken = 0; stage.FindAll<Button>().FirstOrDefault(button =>
            button is { Object.Name: "take" or "claim" or "sit", IsDisabled: false, TakesInput: true } && button.Object.IsShownInScene) is { } next; taken++)
        {
            // Turns an endless loop into a failed test: 101 clicks are allowed, and a button still
            // found after them fails.
            if (taken > 100) Fail($"{next.Object} can be pressed for ever");
            next.Click();
            RunFor(0.7f);
            HandlePopups();
        }
    }

    void ClaimGifts()
    {
        ClaimDailyGift();
        // ToList fixes the choice of cards before the first click, since the clicks and frames in
        // the loop can change what is shown.
        foreach (var card in stage.Find<MainMenuView>()!.Line.Cards.Where(card => card.Object.IsShown).ToList())
        {
            card.Click();
            RunFor(0.5f);
            HandlePopups();
            TakeAll();
            GoHome();
        }
        Open(LimitedEvent);
        foreach (var tab in LimitedEvents.Order.Where(tab => LimitedEvents.Left(tab) > TimeSpan.Zero))
        {
            // The panel is fetched for each tab, because AcceptExchanges may have closed and
            // reopened the window in between.
            Menu.GetPanelControl<ControlUILimitedEvent>(LimitedEvent)!.OpenTab(tab);
            RunFor(0.3f);
            TakeAll();
            if (tab == LimitedEventTab.EventExchange) AcceptExchanges();
        }
        GoHome();
    }

    /// <summary>Accepts all available exchange offers.</summary>
    void AcceptExchanges()
    {
        while (stage.FindAll<SwapRow>().FirstOrDefault(row =>
            row.Object.IsShownInScene && row.Swap is { IsDisabled: false, Object.IsShownInScene: true }) is { } offer)
        {
            offer.Swap.Click();
            RunFor(0.5f);
            Popups.controlNotification.ClickBtnYes();
            RunFor(0.7f);
            HandlePopups();
            Diary.AddAction("a swap");
            // If the swap has led to another window, the exchange tab must be opened again;
            // otherwise the search would find no visible row and end early.
            if (Menu.currentWindow == LimitedEvent) continue;
            GoHome();
            Open(LimitedEvent);
            Menu.GetPanelControl<ControlUILimitedEvent>(LimitedEvent)!.OpenTab(LimitedEventTab.EventExchange);
            RunFor(0.3f);
        }
    }

    void ClaimDailyGift()
    {
        // The gift must be unclaimed on arrival and claimed afterwards, so this may run only once
        // per simulated day. A second call would fail here.
        Assert.False(Hub.IsCollectedDailyReward());
        stage.Find<MainMenuView>()!.DailyGifts.Click();
        RunFor(0.5f);
        HandlePopups();
        stage.Find<DailyGiftsPage>()!.Day(Hub.dataPlayerCreated.dayCollectR).Click();
        RunFor(0.7f);
        HandlePopups();
        Assert.True(Hub.IsCollectedDailyReward());
        GoHome();
    }

    /// <summary>Claims the rewards of quests and achievements.</summary>
    void ClaimQuestRewards()
    {
        if (!QuestManager.Instance.IsCanRewardDailyQuest && !AchievementManager.Instance.IsCanReward)
            return;
        Open(DailyQuestAchievement);
        foreach (int page in (int[])[0, 1])
        {
            stage.Find<QuestWindowView>()!.Window.Tabs!.Chosen = page;
            RunFor(0.3f);
            TakeAll();
        }
        GoHome();
        // TakeAll has pressed every button it could find on both pages. A reward that is still
        // reported as claimable therefore has no usable button, which is noted as a problem.
        if (QuestManager.Instance.IsCanRewardDailyQuest) AddProblem("A quest is done that he can't claim.");
        if (AchievementManager.Instance.IsCanReward) AddProblem("An achievement is reached that he can't claim.");
    }

    void WatchAd()
    {
        if (!ControlUIAdsReward.HasNext || ControlUIAdsReward.Wait > 0) return;
        Open(AdsRewardMain);
        stage.Find<VideoRewardsView>()!.Watch.Click();
        RunFor(0.5f);
        // HandlePopups also watches the video: its Answer waits until the film has ended and then
        // clicks the thanks button.
        HandlePopups();
        Diary.AddAction("film");
        GoHome();
    }
}
