/*
 * Checks what the side modes, their shortcuts, raids, skipped stages and power-ups cost and pay.
 * The constructor gives the hero a finished Normal campaign and a purse, a test then enters the
 * menu, opens a window through PanelController and calls its control as a click would. Balances
 * are read before and after, and several tests also load the stored player to see that the change
 * was saved. The hero record and the managers are shared singletons, so values that a window
 * depends on are set before it is opened or refreshed.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.HeroRooms;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Tests.Menu;

/// <summary>Prices of the side modes, their shortcuts and power-ups.</summary>
public class SideModePriceTests : OnePlayerTest
{
    /// <summary>
    /// Level 60 and all 90 stages won let the tests use any mode and skip any stage. The level is
    /// written to both HeroLv and the record. Tickets, souls and stamina are ample, so a refusal in
    /// a test comes from the rule under test and not from an empty purse.
    /// </summary>
    public SideModePriceTests()
    {
        Hub.HeroLv.Lv = Record.Level = 60;
        for (int map = 0; map < 6; map++)
            for (int stageId = 0; stageId < 15; stageId++) MapLevelManager.Instance.WinStage(map, stageId);
        ResourcesUtil.Instance.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Skip, 50),
            new(TypeResources.Resources, (int)TypeResourcesValue.Soul, 5000), new(TypeResources.Resources, (int)TypeResourcesValue.Stamina, 100)], save: true);
    }

    /// <summary>
    /// Read from the hub at each use, so it follows the current player. Inside this class the name
    /// hides the engine's Record type, which therefore has to be written with its namespace.
    /// </summary>
    static DataPlayer Record => Hub.currentDataPlayer!;

    /// <summary>
    /// Loading alone is not enough: the updates let the menu start, and PanelController.Instance is
    /// used right after this call.
    /// </summary>
    void EnterMenu()
    {
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        for (int i = 0; i < 60; i++) stage.Update();
    }

    /// <summary>
    /// Opens a window and returns its control as T, which must be a type that the control has. A
    /// base type works too: ControlRequestEndless serves both the Survival and the TrickGame
    /// window.
    /// </summary>
    T Open<T>(TypeWindowInMainMenu type) where T : class
    {
        PanelController.Instance!.OpenPopupOnly(type);
        return PanelController.Instance.GetPanelControl<T>(type)!;
    }

    /// <summary>
    /// Three played turns are the limit, so the first call must take no ticket. With two played,
    /// the next call pays 2 tickets and uses the last turn, and the repeated click after it is
    /// refused again.
    /// </summary>
    [Fact]
    public void Survival_shortcut_is_paid_once_and_needs_a_turn()
    {
        EnterMenu();
        Record.skipTime = 1200;
        Record.turnSurvivalWasPlay = 3;
        Open<ControlRequestServival>(TypeWindowInMainMenu.Survival);
        var shortcut = Open<ControlUISkipSurvival>(TypeWindowInMainMenu.SkipSurvival);
        long tickets = Owned(TypeResourcesValue.Skip);
        shortcut.SkipExecute();
        Assert.Equal(tickets, Owned(TypeResourcesValue.Skip));
        Record.turnSurvivalWasPlay = 2;
        shortcut.SkipExecute();
        shortcut.SkipExecute();
        Assert.Equal((tickets - 2, 3), (Owned(TypeResourcesValue.Skip), Record.turnSurvivalWasPlay));
        Assert.Equal((true, 1200), (ManagerSurvivalMode.Skip.isUsedSkip, ManagerSurvivalMode.Skip.skipTime));
        // Loads the player from storage, which proves that the used turn was saved and not just
        // changed in memory.
        Assert.Equal(3, UtilityGame.LoadDataPlayer(Hub.GetCurrDataPlayerCreated().indexCreate).turnSurvivalWasPlay);
    }

    [Theory, InlineData(1), InlineData(10)]
    public void Skipped_stage_pays_as_its_last_run_and_the_bonus_of_the_stage(int times)
    {
        const int Map = 1, Number = 2;
        EnterMenu();
        Hub.UpdateLevelPlayer(60, 0);                      // far from the next level
        // This local hides the inherited stage within the method, where it means the data of the
        // skipped stage.
        var stage = MapLevelManager.Instance.GetDataStageRaw(Map, Number);
        // Sets the gold and experience of the last run to known values. With 10 runs the hero must
        // receive 10 * (70 + the stage's gold), so the part from the last run is multiplied as
        // well as the stage's bonus.
        var run = MapLevelManager.Instance.GetmapDataState(TypeLevelMap.Normal, Map, Number)!;
        (run.gold, run.exp) = (70, 3);
        // The window shows the stage that its control was given, so this has to come before it is
        // opened.
        PanelController.Instance!.GetPanelControl<ControlUISkipBattle>(TypeWindowInMainMenu.SkipBattlePVE)!.SetInfoBasePVE(TypeLevelMap.Normal, Map, Number);
        var shortcut = Open<ControlUISkipBattle>(TypeWindowInMainMenu.SkipBattlePVE);
        var gold = Owned(TypeResourcesValue.Gold);
        var exp = Hub.HeroLv.ExpCurrent;
        var tickets = Owned(TypeResourcesValue.Skip);
        shortcut.SkipExecute(times);
        // The stage rewards are cut to whole numbers for a single run and then multiplied, and the
        // order matters: 10 runs of 2.5 would give 20 and not 25.
        Assert.Equal((gold + times * (70 + (int)stage.rwGold), exp + times * (3 + (int)stage.rwExp), tickets - times),
            (Owned(TypeResourcesValue.Gold), Hub.HeroLv.ExpCurrent, Owned(TypeResourcesValue.Skip)));
    }

    [Fact]
    public void Trick_mode_shortcut_starts_in_the_round_that_its_window_shows()
    {
        EnterMenu();
        Record.skipRoundTrickMode = 2;                     // lower than the normal first round of this hero
        // Strong equipment raises the normal first round of the hero above the 2 that the last
        // match reached.
        Record.itemWeapon.level = Record.itemArmor.level = Record.itemRing.level = Record.itemVong.level = 60;
        Open<ControlRequestTrickMode>(TypeWindowInMainMenu.TrickGame);
        var shortcut = Open<ControlUISkipTrickMode>(TypeWindowInMainMenu.SkipTrickMode);
        var named = shortcut.Object.GetAllInDescendants<Label>().First(label => label.Object.Name == "start").Text;
        shortcut.SkipExecute();
        // The match loads over many updates. The loop stops when its manager exists, and the limit
        // of 3000 turns a match that never starts into a failed cast instead of an endless test.
        for (int i = 0; i < 3000 && ManagerModeBase.Instance is not ManagerTrickMode; i++)
            stage.Update();
        int round = ((ManagerTrickMode)ManagerModeBase.Instance!).Round;
        // Shows that the better of the two rounds was taken. Without this the label and the match
        // could agree on the low round and the test would still pass.
        Assert.True(round > 2);
        Assert.Equal($"{round}", named);
    }

    [Theory, InlineData(TypeWindowInMainMenu.Survival), InlineData(TypeWindowInMainMenu.TrickGame)]
    public void Shortcut_without_rewards_is_disabled(TypeWindowInMainMenu door)
    {
        EnterMenu();
        // Recalculates the open window before reading the button, since the record is changed
        // directly between calls and the window would not learn of it by itself.
        bool IsSold()
        {
            Open<ControlRequestEndless>(door).CalculatorAblePlay();
            return !stage.FindAll<ModeRequestView>().First(view => view.Object.IsShownInScene).Shortcut.IsDisabled;
        }
        Assert.False(IsSold());
        // The rewards of both modes are filled in, so the same steps serve either case.
        Record.skipTime = 700;
        Record.skipGold = 900;
        Record.skipRoundTrickMode = 9;
        Record.skipExpTrickMode = 900;
        Assert.True(IsSold());
        PanelController.Instance!.GetPanelControl<ControlRequestEndless>(door)!.PlaySkipGame();
        Assert.False(IsSold());                            // its rewards are paid
    }

    /// <summary>
    /// The eighth match of a day costs the price for 7 earlier ones. If those 7 were played
    /// yesterday, the count starts again, the price is the one for 0, and the new count becomes 1
    /// instead of 8.
    /// </summary>
    [Theory, InlineData(0, 7), InlineData(1, 0)]
    public void Price_of_trick_mode_rises_until_the_next_day(int daysAgo, int counted)
    {
        EnterMenu();
        Record.timePlayTrickMode = new(Time.LocalNow.AddDays(-daysAgo));
        Record.countPlayTrickMode = 7;
        var door = Open<ControlRequestTrickMode>(TypeWindowInMainMenu.TrickGame);
        int fare = ObjectDataManager.Instance.generalGameData.trickModePlayCondition.TicketPrice(counted);
        Assert.Equal(fare, door.Price);
        var (soul, tea) = (Owned(TypeResourcesValue.Soul), Owned(TypeResourcesValue.Stamina));
        door.StartGame();
        stage.Update();
        // One start must take the souls and the stamina once and raise the count both in memory
        // and in the stored player.
        Assert.Equal((soul - fare, tea - door.Tea, counted + 1, counted + 1),
            (Owned(TypeResourcesValue.Soul), Owned(TypeResourcesValue.Stamina), Record.countPlayTrickMode,
                UtilityGame.LoadDataPlayer(Hub.GetCurrDataPlayerCreated().indexCreate).countPlayTrickMode));
        // Compares the whole stored text with the record written anew, so any other field left
        // unsaved by the start would show up too.
        Assert.Equal(Krelo.Engine.Record.Write(Hub.dataPlayerCreated), stage.Service<Settings>().GetText(UtilityGame.DataCreatePlayerObscured));
    }

    /// <summary>
    /// The two cases lie on either side of the step: 9 rounds cost 1 ticket and 10 rounds cost 2.
    /// </summary>
    [Theory, InlineData(9, 1), InlineData(10, 2)]
    public void Trick_mode_shortcut_costs_one_more_ticket_for_every_ten_rounds(int round, int price)
    {
        EnterMenu();
        Record.skipRoundTrickMode = round;
        Open<ControlRequestTrickMode>(TypeWindowInMainMenu.TrickGame);
        long tickets = Owned(TypeResourcesValue.Skip);
        Open<ControlUISkipTrickMode>(TypeWindowInMainMenu.SkipTrickMode).SkipExecute();
        Assert.Equal(tickets - price, Owned(TypeResourcesValue.Skip));
    }

    [Theory]
    [InlineData(TypeWindowInMainMenu.Survival, true), InlineData(TypeWindowInMainMenu.TrickGame, true)]
    [InlineData(TypeWindowInMainMenu.Survival, false), InlineData(TypeWindowInMainMenu.TrickGame, false)]
    public void Ad_before_a_match_gives_power_ups_only_if_it_is_watched_to_the_end(TypeWindowInMainMenu door, bool stays)
    {
        // The length of the ad in updates, after which its Thanks button is used. The other case
        // leaves with Skip after 120 updates.
        const int film = 15 * 60;
        EnterMenu();
        Open<ControlRequestEndless>(door).PlayGame();
        PopupManager.Instance.controlUIPowerUpVideo.OnClickWatchVideo();
        for (int i = 0; i < (stays ? film : 120); i++) stage.Update();
        var view = stage.Find<Krelo.Services.HouseAdView>()!;
        (stays ? view.Thanks : view.Skip).Click();
        // Waits up to 60 updates for the match data. In the skipped case it has to stay null to
        // the end, since leaving the ad early neither gives the power-ups nor starts the match.
        for (int i = 0; i < 60 && DataSceneManager.Instance.dataPlayer == null; i++) stage.Update();
        Assert.Equal((stays, stays), (DataSceneManager.Instance.isPowerUpVideo, DataSceneManager.Instance.dataPlayer != null));
    }

    [Fact]
    public void Only_selected_power_ups_are_used()
    {
        EnterMenu();
        ModeManager.Instance.CurrentModePlay = TypeMode.SurvivalMode;
        // The hero owns one each of kinds 0 and 1. Only kind 1 is clicked, so the match must
        // receive [1], and the stock must fall to 0 for that kind and stay at 1 for the other.
        for (int kind = 0; kind < 2; kind++) ResourcesUtil.Instance.AddResource(TypeResources.PowerUp, kind, 1, save: true);
        var door = Open<ControlRequestServival>(TypeWindowInMainMenu.Survival);
        var cells = Enumerable.Range(0, DumplingBox.Kinds).Select(kind => stage.Find<DumplingBox>()!.Object.Find("dumpling" + kind)!.Get<Cell>()!).ToArray();
        cells[1].Click();
        Assert.Equal([false, true, false, false], cells.Select(cell => cell.IsChosen));
        door.StartGame();
        Assert.Equal([1], DataSceneManager.Instance.dataPowerUp);
        Assert.Equal((1, 0), (MapLevelManager.Instance.GetTotalPowerUp(0), MapLevelManager.Instance.GetTotalPowerUp(1)));
    }

    /// <summary>
    /// Chooses a power-up, closes the window without a match and opens it again from the mode
    /// window. The same cell object is checked both times, so the choice has to be cleared in the
    /// existing view.
    /// </summary>
    [Fact]
    public void Selection_of_power_ups_is_reset_for_each_match()
    {
        EnterMenu();
        var modes = Open<ControlUIMode>(TypeWindowInMainMenu.Mode);
        modes.ButtonPlayOnClick();
        ResourcesUtil.Instance.AddResource(TypeResources.PowerUp, 1, 1, save: true);
        var cell = stage.Find<DumplingBox>()!.Object.Find("dumpling1")!.Get<Cell>()!;
        cell.Click();
        Assert.True(cell.IsChosen);
        PanelController.Instance!.GetPanelControl<ControlRequestServival>(TypeWindowInMainMenu.Survival)!.Close();
        modes.ButtonPlayOnClick();
        Assert.False(cell.IsChosen);
    }

    /// <summary>
    /// Takes away every soul first, so that any price is too high. The click must then open the
    /// purchase popup on its Soul tab.
    /// </summary>
    [Fact]
    public void Power_up_that_is_too_expensive_leads_to_an_offer_of_souls()
    {
        EnterMenu();
        ResourcesUtil.Instance.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)Owned(TypeResourcesValue.Soul), save: true);
        Open<ControlRequestServival>(TypeWindowInMainMenu.Survival);
        stage.Find<DumplingBox>()!.Object.Find("buy2")!.Get<Button>()!.Click();
        Assert.Equal((PopupType.BuyItem, TypeTabShop.Soul), (PopupManager.Instance.currentPopup, PopupManager.Instance.controlBuyItems.typeTabShop));
    }

    /// <summary>
    /// Buying also selects: the cell is never clicked, yet the match gets kind 2. The stock goes
    /// from 1 after the purchase to 0 after the start, and both the souls and the stamina are
    /// charged.
    /// </summary>
    [Fact]
    public void Bought_power_up_is_used_in_the_next_match()
    {
        EnterMenu();
        var door = Open<ControlRequestServival>(TypeWindowInMainMenu.Survival);
        var box = stage.Find<DumplingBox>()!.Object;
        var (soul, tea) = (Owned(TypeResourcesValue.Soul), Owned(TypeResourcesValue.Stamina));
        box.Find("buy2")!.Get<Button>()!.Click();
        Assert.Equal("x1", box.Find("dumpling2")!.Get<Cell>()!.Count);
        door.StartGame();
        // The price depends on the progress in the campaign. The stage and map in progress are
        // joined into one running number, for example 5 * 15 + 14 = 89 for the last stage of six
        // maps.
        Assert.Equal((soul - ObjectDataManager.Instance.GetPricePowerUp(MapLevelManager.Instance.stageProcessing
            + MapLevelManager.Instance.mapProcessing * UtilityGame.MAX_STAGE_IN_MAP, 2), tea - door.Tea),
            (Owned(TypeResourcesValue.Soul), Owned(TypeResourcesValue.Stamina)));
        Assert.Equal([2], DataSceneManager.Instance.dataPowerUp);
        Assert.Equal(0, MapLevelManager.Instance.GetTotalPowerUp(2));
    }

    [Theory, InlineData(1), InlineData(10)]
    public void Skipping_a_stage_is_paid_per_run_and_credits_the_shown_rewards(int runs)
    {
        EnterMenu();
        var shown = new List<Item>();
        // Registered before the skip, so that it catches the items announced to the player. These
        // are later compared with what he really owns.
        EventDispatcher.Instance.RegisterListener(EventID.ReceiveItemData, (_, post) => shown.AddRange(((ItemDataPost)post!).data.allItem));
        var raw = MapLevelManager.Instance.GetDataStageRaw(0, 4);
        // The gold of one run is scaled by the difficulty and cut to a whole number before it is
        // multiplied by the runs.
        int gold = (int)(raw.rwGold * ObjectDataManager.Instance.listDataGameDifficult[UtilityGame.GetTypeMapId(TypeLevelMap.Normal)].gold);
        PanelController.Instance!.GetPanelControl<ControlUISkipBattle>(TypeWindowInMainMenu.SkipBattlePVE)!.SetInfoBasePVE(TypeLevelMap.Normal, 0, 4);
        var shortcut = Open<ControlUISkipBattle>(TypeWindowInMainMenu.SkipBattlePVE);
        long[] Purse() => [Owned(TypeResourcesValue.Skip), Owned(TypeResourcesValue.Stamina), Owned(TypeResourcesValue.Gold)];
        long[] before = Purse();
        var exp = Hub.HeroLv.ExpCurrent;
        shortcut.OnClickSkip(runs);
        Assert.Equal([before[0] - runs, before[1] - runs * raw.stamina, before[2] + runs * gold], Purse());
        Assert.True(Hub.HeroLv.ExpCurrent > exp);
        // The amount shown for a material must equal the amount owned, which holds because the
        // hero had none before.
        foreach (var found in shown.Where(item => item.type == TypeResources.Materials))
            Assert.Equal(found.value, ResourcesUtil.Instance.GetCountItemByIdItem(found.type, found.id));
        // A single run brings no materials, while ten runs together must bring some.
        Assert.Equal(runs > 1, shown.Exists(item => item.type == TypeResources.Materials));
    }

    [Fact]
    public void Skipping_a_raid_costs_a_ticket_a_turn_and_stamina_and_pays_its_reward()
    {
        EnterMenu();
        // A best time marks room 0 as won, which is what allows it to be skipped. Room 1 has none.
        Hub.dataPlayerCreated.GetBestTimeRaid(0)[0] = 70;
        var rooms = Open<ControlUIRaidInfo>(TypeWindowInMainMenu.PopupRaidInfo);
        var prize = new List<Item>();
        EventDispatcher.Instance.RegisterListener(EventID.ReceiveItemData, (_, post) => prize.AddRange(((ItemDataPost)post!).data.allItem));
        long[] Purse() =>
            [Owned(TypeResourcesValue.Skip), Owned(TypeResourcesValue.Stamina), Hub.dataPlayerCreated.TurnRaid[0], Owned(TypeResourcesValue.Gold)];
        long[] before = Purse();
        rooms.OnClickSkip(1);                              // this room was never won
        // A refused skip must leave tickets, stamina, turns and gold untouched.
        Assert.Equal(before, Purse());
        rooms.OnClickSkip(0);
        // The prize is random to the test, so the gold is summed up from the announced items, and
        // the purse has to grow by just that sum.
        long gold = prize.Where(item => item is { type: TypeResources.Resources, id: (int)TypeResourcesValue.Gold }).Sum(item => (long)item.value);
        Assert.True(gold > 0);
        Assert.Equal([before[0] - 1, before[1] - ManagerRaidMode.StaminaPrice, before[2] - 1, before[3] + gold], Purse());
    }

    /// <summary>
    /// The second call comes before any update, like a double click. One turn must remain and the
    /// stamina must be taken once, although the match has not loaded yet.
    /// </summary>
    [Fact]
    public void Repeated_clicks_pay_for_a_raid_only_once()
    {
        EnterMenu();
        var rooms = Open<ControlUIRaidInfo>(TypeWindowInMainMenu.PopupRaidInfo);
        long tea = Owned(TypeResourcesValue.Stamina);
        rooms.Play(0);
        rooms.Play(0);
        Assert.Equal((1, tea - ManagerRaidMode.StaminaPrice), (Hub.dataPlayerCreated.TurnRaid[0], Owned(TypeResourcesValue.Stamina)));
    }

    /// <summary>The advice follows a defeat in stage 1-2. Of the stages that were won with all stars, the last one pays best.</summary>
    [Theory]
    [InlineData(TypeEventScene.OpenUpdateChar, TypeWindowInMainMenu.Update, "1-2"),
        InlineData(TypeEventScene.OpenUpgradeSkill, TypeWindowInMainMenu.Skill, "1-2")]
    [InlineData(TypeEventScene.OpenEasyGold, TypeWindowInMainMenu.SkipBattlePVE, "6-15")]
    public void Window_that_an_advice_opens_leads_back_to_a_stage(TypeEventScene advice, TypeWindowInMainMenu room, string stageName)
    {
        // Together with the details of the lost match, the event is set before the menu is
        // entered, because it decides which window opens first.
        ResourcesUtil.Instance.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Skip, 1)], save: true);
        DataSceneManager.Instance.typeLevelMap = TypeLevelMap.Normal;
        DataSceneManager.Instance.mapId = 0;
        DataSceneManager.Instance.stageId = 1;
        ModeManager.Instance.CurrentModePlay = TypeMode.PVEMode;
        SceneManager.Instance.eventChangeScene = advice;
        EnterMenu();
        Assert.Equal(room, PanelController.Instance!.currentWindow);
        // the skill that can be learned is selected
        if (room == TypeWindowInMainMenu.Skill) Assert.Equal(1, stage.Find<ControlUISKillUpPlayer>()!.selectedSkillIndex);
        // Closing the advised window must not end in the bare menu. The stage window opens
        // instead, on the lost stage for the two upgrades, and on the stage that was skipped for
        // gold.
        PanelController.Instance.GetPanelPopup(room)!.Close();
        Assert.Equal(TypeWindowInMainMenu.MapRequest, PanelController.Instance.currentWindow);
        var sheet = stage.Find<ControlRequestMap>()!;
        // Both indexes count from zero, so map 5 with stage 14 reads as 6-15.
        Assert.Equal(stageName, $"{sheet.indexMap + 1}-{sheet.stageId + 1}");
    }

    /// <summary>
    /// The event left by the match picks the window on return, so the player can go straight into
    /// another round of the same mode.
    /// </summary>
    [Theory]
    [InlineData(TypeEventScene.OpenSurvival, TypeWindowInMainMenu.Survival), InlineData(TypeEventScene.OpenTrickMode, TypeWindowInMainMenu.TrickGame)]
    [InlineData(TypeEventScene.OpenRaid, TypeWindowInMainMenu.PopupRaidInfo)]
    public void Leaving_a_side_mode_opens_its_window(TypeEventScene from, TypeWindowInMainMenu door)
    {
        SceneManager.Instance.eventChangeScene = from;
        EnterMenu();
        Assert.Equal(door, PanelController.Instance!.currentWindow);
    }
}
