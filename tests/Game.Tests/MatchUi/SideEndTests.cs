/*
 * Runs side-mode matches (trick, survival, raid) in real loaded scenes, ends them by a direct
 * call, a rule of the mode or player input, and checks the HUD, result window, gold and records
 * that follow. A test typically loads a scene, changes the singleton managers or the player's
 * data, waits, then asserts. Those singletons are the shared state, so records must be set before
 * the match ends and gold read before the step that changes it. The last tests check the
 * improvement rules, the leaderboard and the result dialogs of ordinary stages.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.MatchUi;
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Tests.MatchUi;

/// <summary>HUD and result windows of the side modes.</summary>
public class SideEndTests : MatchTestBase
{
    /// <summary>
    /// Loads the scene, waits for the load to finish and takes the HUD from the manager that the
    /// scene has put in `ManagerModeBase.Instance`. `T` must be the HUD class of that scene, or the
    /// cast throws.
    /// </summary>
    T Open<T>(NameScene scene) where T : ControlUIModeBase
    {
        // Match data goes in before the load, so that the starting scene finds it.
        DataSceneManager.Instance.SaveDataTrickMode([], 1, 1, 0);
        var load = stage.Scenes.Load(scene.ToString())!;
        Until(() => load.IsDone, 30);
        return (T)ManagerModeBase.Instance!.controlUI;
    }

    /// <summary>
    /// Plays a trick match to its lost end with 100 gold collected. The gold matters: with no
    /// reward the result offers "again" in place of the wheel, and the wheel test computes its sum
    /// from the 100.
    /// </summary>
    ControlUITrickMode LoseInTheatre()
    {
        var hud = Open<ControlUITrickMode>(NameScene.gameplayTrickGameMode);
        var match = ManagerModeBase.Instance!;
        match.AddValueResourcesCommon(TypeResourcesValue.Gold, 100);
        match.GameOver(isEnemy: false);
        // The result can be left from here on; the extra second and a half lets its window open
        // before a test touches it.
        Until(() => match.canBackToMenu, 20);
        Wait(1.5f);
        return hud;
    }

    /// <summary>
    /// Clicks as a player would, through the input service, so a covered or hidden button shows up
    /// as a failure. Tests that call `Click()` on a button skip this visibility check.
    /// </summary>
    void Press(Button button)
    {
        Assert.True(button.Object.IsShownInScene, "It can't be seen.");
        stage.Service<Input>().ClickOn(button);
        Wait(0.6f);                                        // windows with a click delay take clicks after half a second
    }

    [Fact]
    public void Survival_result_tells_that_there_were_too_many_enemies()
    {
        var sheet = Open<ControlUISurvival>(NameScene.gameplayServivalMode).controlUIWinLose;
        ((ManagerSurvivalMode)ManagerModeBase.Instance!).enemyOverNumber = 2;
        // `GameOver` isn't called here: with the limit lowered to 2, the enemies that appear must
        // end the match by themselves. The same 2 has to turn up in the message.
        Until(() => sheet.Window.IsOpen, 60);
        Assert.Contains(sheet.Window.Object.GetAllInDescendants<Label>(), label => label.Text == HudText.Of("too_many_about", 2));
    }

    [Fact]
    public void Last_wheel_can_be_declined_or_turned_once()
    {
        var hud = LoseInTheatre();
        var result = (ControlUITrickModeWinLose)hud.controlUIWinLose;
        Press((Button)result.Window.FirstFocus!);
        Assert.Equal((true, false), (hud.controlSpinTrickMode.IsOpened, result.Window.IsOpen));
        stage.Service<Input>().Tap(Key.Escape);            // declines the wheel
        Wait(1.5f);
        Assert.Equal((false, true), (hud.controlSpinTrickMode.IsOpened, result.Window.IsOpen));

        // Declining doesn't use up the offer, so the same button opens the wheel a second time.
        Press((Button)result.Window.FirstFocus!);
        // Read before the turn, when the 100 gold of the match is already included.
        long gold = ResourcesUtil.Instance.GetResourceGold();
        var wheel = hud.controlSpinTrickMode;
        Press(wheel.btnRotate);
        Assert.Equal((true, true, true), (wheel.IsSpinning, wheel.btnBack.IsDisabled, wheel.btnRotate.IsDisabled));
        // Escape must have no effect while the wheel spins; if it closed the wheel, the reward
        // window awaited next wouldn't open.
        stage.Service<Input>().Tap(Key.Escape);
        Until(() => hud.spinRewardController.IsOpened, 10);
        Wait(2);
        int factor = hud.spinRewardController.bonus;
        stage.Service<Input>().Tap(Key.Enter);
        // A missing manager counts as success too, since null is not equal to false: the scene may
        // already have been replaced.
        Until(() => ManagerModeBase.Instance?.isLockChange != false, 5);
        // The turn pays just the difference. With a factor of 3 it adds 100 * 2 = 200, and with a
        // factor of 1 nothing.
        Assert.Equal(gold + 100 * (factor - 1), ResourcesUtil.Instance.GetResourceGold());            // the rewards themselves were credited before
    }

    [Fact]
    public void Giving_up_trick_mode_asks_first_and_shows_the_result()
    {
        var hud = Open<ControlUITrickMode>(NameScene.gameplayTrickGameMode);
        var match = (ManagerTrickMode)ManagerModeBase.Instance!;
        Wait(1);
        match.PauseGame();
        match.OnClickGetLost();
        PopupManager.Instance.controlNotification.ClickBtnNo();
        Wait(0.5f);
        // "No" resumes the match: time runs at scale 1 again and the settings opened by the pause
        // are closed.
        Assert.Equal((false, 1f, false), (match.isFinishGame, Time.Scale, hud.dialogSetting.Window.IsOpen));
        match.PauseGame();
        match.OnClickGetLost();
        PopupManager.Instance.controlNotification.ClickBtnYes();
        Wait(0.5f);
        Assert.Equal((true, 0f, true, false), (match.isFinishGame, Time.Scale, hud.dialogWinLose.IsOpen, hud.dialogSetting.Window.IsOpen));
    }

    /// <summary>
    /// The match is lost in round 1, so an old best of 0 is beaten, while an old best of 1 is
    /// merely equalled and gives no record sign.
    /// </summary>
    [Theory, InlineData(0, true), InlineData(1, false)]
    public void New_record_is_shown_only_beyond_the_old_one(int best, bool isNew)
    {
        GameManager.Instance.currentDataPlayer!.roundBestTrickMode = best;
        var result = LoseInTheatre().controlUIWinLose;     // in the first round
        Assert.Equal(isNew, result.Window.Object.Find("record")!.IsShown);
    }

    [Fact]
    public void Last_wheel_is_not_offered_without_rewards()
    {
        // `LoseInTheatre` can't be used here, as it would add the gold that makes the wheel
        // available.
        Open<ControlUITrickMode>(NameScene.gameplayTrickGameMode);
        var match = ManagerModeBase.Instance!;
        match.GameOver(isEnemy: false);
        Until(() => match.canBackToMenu, 20);
        Wait(1.5f);
        var result = ((ControlUITrickMode)match.controlUI).controlUIWinLose;
        Assert.Equal(HudText.Of("again"), ((Button)result.Window.FirstFocus!).Text);
    }

    [Fact]
    public void Short_match_keeps_the_better_shortcut()
    {
        // This reference is kept across both matches, so the checks rely on the player's data
        // staying the same object.
        var record = GameManager.Instance.currentDataPlayer!;
        (record.skipRoundTrickMode, record.skipGoldTrickMode) = (7, 900);
        LoseInTheatre();
        // Losing in round 1 with 100 gold is worse than 7 and 900, so neither value may be
        // overwritten.
        Assert.Equal((7, 900), (record.skipRoundTrickMode, record.skipGoldTrickMode));
        (record.skipTime, record.skipGold) = (300, 800);
        Open<ControlUISurvival>(NameScene.gameplayServivalMode);
        ((ManagerSurvivalMode)ManagerModeBase.Instance!).TotalTimePlay = 4;
        // Four seconds of survival against a stored 300: the shorter time must leave the time and
        // its gold alone.
        ManagerModeBase.Instance.GameOver(isEnemy: false);
        Until(() => ManagerModeBase.Instance.canBackToMenu, 20);
        Assert.Equal((300, 800), (record.skipTime, record.skipGold));
    }

    [Fact]
    public void Giving_up_survival_asks_first_and_keeps_the_record_and_the_reward()
    {
        var hud = Open<ControlUISurvival>(NameScene.gameplayServivalMode);
        var match = (ManagerSurvivalMode)ManagerModeBase.Instance!;
        match.TotalTimePlay = 200;
        long gold = ResourcesUtil.Instance.GetResourceGold();
        match.PauseGame();
        hud.dialogSetting.Object.GetInDescendants<PauseDialog>()!.Leave.Click();
        Assert.Equal((true, false), (PopupManager.Instance.IsNotificationOpening, match.isFinishGame));
        PopupManager.Instance.controlNotification.ClickBtnYes();
        Wait(1);
        // 200 seconds are stored as minutes and seconds: 3 * 60 + 20.
        Assert.Equal(new(3, 20), GameManager.Instance.currentDataPlayer!.timeBestSurvival);
        Assert.Equal((gold + (long)match.GetBonus().X, true), (ResourcesUtil.Instance.GetResourceGold(), hud.dialogWinLose.IsOpen));
        var result = hud.controlUIWinLose.Window.Object;
        Assert.Equal("idle", hud.controlUIWinLose.wing.panelLose.Find("hero")!.Get<Figure>()!.Playing(0)?.Name);      // he isn't beaten
        // no advice after giving up
        Assert.Equal((HudText.Of("left_in_time"), false), (result.Find("line")!.Get<Label>()!.Text, result.Find("advice")!.IsShown));
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void Leaving_a_raid_asks_first_unless_it_is_over(bool isOver)
    {
        DataSceneManager.Instance.SaveDataRaid(TypeLevelMap.Normal, mapId: 0, stageId: 0, ratioGold: 1, ratioExp: 1, rateDropEventCoin: 0);
        var load = stage.Scenes.Load(nameof(NameScene.gameplayRaidMode))!;
        Until(() => load.IsDone, 30);
        var match = ManagerModeBase.Instance!;
        // The match isn't paused, so the settings are closed and the button is found only by
        // searching hidden objects as well.
        var leave = match.controlUI is ControlUIModeBase hud ? hud.dialogSetting.Object.GetInDescendants<PauseDialog>(hidden: true)!.Leave : null;
        if (isOver) match.GameOver(isEnemy: false);
        leave!.Click();
        // Checked right after the click with no wait, so the question or the leaving has to start
        // within the click itself.
        Assert.Equal((!isOver, isOver), (PopupManager.Instance.IsNotificationOpening, match.isLockChange));
    }

    [Fact]
    public void Window_with_improvements_leads_to_the_menu()
    {
        var hud = LoseInTheatre();
        var result = hud.controlUIWinLose;
        ManagerModeBase.Instance!.OpenStronger();
        Wait(1);
        Assert.False(result.Window.Object.IsShownInScene);
        stage.Service<Input>().Tap(Key.Escape);
        Wait(1);
        // Escape goes back to the result window and doesn't leave the match, hence the lock must
        // still be off.
        Assert.Equal((true, true, false), (result.Window.Object.IsShownInScene, result.Window.IsOpen, ManagerModeBase.Instance!.isLockChange));
    }

    [Fact]
    public void Last_wheel_replaces_the_window_with_improvements()
    {
        var hud = LoseInTheatre();
        ManagerModeBase.Instance!.OpenStronger();
        Wait(1);
        var view = hud.Object.GetInDescendants<StrongerView>()!;
        Assert.True(view.Window.IsOpen);
        view.Spin.Click();
        Wait(1);
        Assert.Equal((false, true), (view.Window.IsOpen, hud.controlSpinTrickMode.IsOpened));
    }

    /// <summary>
    /// The second input comes 0.2 seconds after the first, inside the half second in which a newly
    /// opened window ignores clicks. Without that delay it would reach the wheel.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Double_click_that_opens_the_last_wheel_neither_turns_nor_declines_it(bool isByMouse)
    {
        var hud = LoseInTheatre();
        ManagerModeBase.Instance!.OpenStronger();
        Wait(1);
        var spin = hud.Object.GetInDescendants<StrongerView>()!.Spin;
        // Enter acts on the focused widget, so the keyboard case needs the focus here first.
        stage.Service<WidgetInput>().Focus.Set(spin);
        var rightEnd = spin.Object.ToWorld(new(spin.Area.Right - 8, spin.Area.Centre.Y));         // the wheel has its button there
        for (int i = 0; i < 2; i++)
        {
            if (isByMouse) stage.Service<Input>().Click(rightEnd);
            else stage.Service<Input>().Tap(Key.Enter);
            Wait(0.2f);
        }
        Assert.Equal((true, false), (hud.controlSpinTrickMode.IsOpened, hud.controlSpinTrickMode.IsSpinning));
    }

    [Theory]
    [InlineData("stronger_gear", TypeEventScene.OpenUpdateChar), InlineData("stronger_skills", TypeEventScene.OpenUpgradeSkill),
        InlineData("stronger_charms", TypeEventScene.OpenAccessories)]
    public void Each_improvement_leads_to_its_window_of_the_menu(string card, TypeEventScene window)
    {
        for (int stageId = 0; stageId < 14; stageId++) MapLevelManager.Instance.WinStage(0, stageId);
        var hud = LoseInTheatre();
        ManagerModeBase.Instance!.OpenStronger();
        Wait(1);
        Press(hud.Object.GetInDescendants<StrongerView>()!.Object.Find($"ways/{card}/go")!.Get<Button>()!);
        // Once the menu has replaced the match there may be no manager left, which counts as
        // having left.
        Assert.Equal((window, true), (SceneManager.Instance.eventChangeScene, ManagerModeBase.Instance?.isLockChange ?? true));
    }

    /// <summary>
    /// 149 is the highest level. One piece at 148 is enough to make an improvement possible.
    /// </summary>
    [Theory]
    [InlineData(149, 149, 149, 149, false), InlineData(149, 149, 149, 148, true)]
    public void Equipment_can_be_improved_until_all_pieces_have_the_highest_level(int weapon, int armour, int ring, int amulet, bool can) =>
        Assert.Equal(can, ControlUIStronger.CanImproveEquipment(new() { w = weapon, a = armour, r = ring, v = amulet }));

    /// <summary>
    /// Skills come as a flat list of id and level pairs: three at level 9 give 0, 9, 100, 9, 200,
    /// 9. Level 9 is the highest, yet three such skills leave room for more, and an empty list does
    /// too.
    /// </summary>
    [Theory]
    [InlineData(3, 9, true), InlineData(10, 9, false), InlineData(10, 8, true), InlineData(0, 0, true)]
    public void Skills_can_be_learnt_until_ten_have_the_highest_level(int count, int level, bool can) =>
        Assert.Equal(can, ControlUIStronger.CanImproveSkills([.. Enumerable.Range(0, count).SelectMany(skill => new[] { skill * 100, level })]));

    /// <param name="board">Survival times on the leaderboard; a star marks the player's own.</param>
    [Theory]
    [InlineData("", 5, "*"), InlineData("300 200", 5, "300 200 *"), InlineData("300 200", 200, "300 200 *"), InlineData("300 200", 201, "300 * 200"),
        InlineData("300 200", 301, "* 300 200")]
    [InlineData("300 200 100", 100, "300 200 100"), InlineData("300 200 100", 101, "300 200 *"), InlineData("300 *250 100", 5, "300 * 100"),
        InlineData("300 *250 100", 301, "* 300 100")]
    public void Player_moves_up_on_the_leaderboard_during_survival(string board, int time, string seen)
    {
        var hud = Open<ControlUISurvival>(NameScene.gameplayServivalMode);
        var me = GameManager.Instance.currentDataPlayer!;
        // A starred entry gets the player's own id, and the star is cut off before the points are
        // parsed. Other entries get made-up ids that can't be taken for the player's.
        hud.rankingSurvival.FillTopUserData(new()
        {
            users = [.. board.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select((night, i) => new RankMapData
                { Rank = i, Point = int.Parse(night.TrimStart('*')), UserId = night[0] == '*' ? me.GetPVPId() : "other" + i, Name = night })],
        });
        // Time is fed second by second, as in a match. For "300 200" the player stays third up to
        // 200, because a tie doesn't pass a rival, and moves to second at 201.
        for (int t = 0; t <= time; t++) hud.rankingSurvival.UpdatePositionPanelRank(t);
        var rows = Enumerable.Range(0, RankSigns.Lines).Select(i => hud.rankSigns.Object.Find("rank" + i)!).Where(row => row.IsShown);
        // The player's row must show the profile name even where the board entry is called "*250";
        // otherwise that text would appear here in place of the star.
        Assert.Equal(seen, string.Join(' ', rows.Select(row => row.Find("name")!.Get<Label>()!.Text).Select(name => name == me.Name ? "*" : name)));
    }

    [Fact]
    public void Result_dialog_shows_the_lines_and_buttons_of_its_mode()
    {
        Enter(1, level: 0);
        var sheet = new SceneObject("numbers", ManagerModeBase.Instance!.Object).Add<ControlUIDialogWinLose>();
        sheet.Build();
        sheet.SetValueDialog(timeOver: 75, bestTimeOver: 3600, vGold: 12345, vGoldB: 9999, vExp: 5, vExpB: 6, lvP: 7, expP: 0.5f, eventCoin: 3);
        // Minutes don't roll over into hours, so 3600 seconds read 60:00. Gold is shortened at
        // 12345 but written in full at 9999. No round was passed, so its text is empty and its row
        // hidden.
        Assert.Equal(("01:15", "60:00", "+12.3K", "+9999", ""),
            (sheet.txtTime.Text, sheet.txtTimeB.Text, sheet.txtGold.Text, sheet.txtGoldB.Text, sheet.txtRound.Text));
        Assert.Equal((true, false), (sheet.txtTime.Object.Parent!.IsShown, sheet.txtRound.Object.Parent!.IsShown));
        sheet.SetValueIsTimeOver(20);
        // A brace left in the text would mean that the placeholder wasn't filled with the 20.
        Assert.DoesNotContain("{", sheet.txtMessage.Text);
        sheet.SetCanRevive(canReviveGem: false, canReviveVideo: false);
        Assert.Equal((false, true, true, true),
            (sheet.canRevive.Object.IsShown, sheet.canNotRevive.Object.IsShown, sheet.btnGemRevive.IsDisabled, sheet.btnVideoRevive.IsDisabled));
        sheet.OnClickReplayButton();
        sheet.OnClickNextButton();                         // ignored: the match is being left
        Assert.Equal((true, TypeEventScene.None), (ManagerModeBase.Instance.isLockChange, SceneManager.Instance.eventChangeScene));
    }

    [Theory]
    [InlineData(false, TypeEventScene.OpenMap), InlineData(true, TypeEventScene.OpenStage)]
    public void Result_of_a_stage_leads_to_the_map_or_the_next_stage(bool won, TypeEventScene to)
    {
        // A win comes from counting enemies down until none remain, a loss from `GameOver`. The
        // loss also needs `NoRevive` to turn down the revival before the result window can be
        // used.
        Enter(1, won ? 60 : 0, won ? 40 : 0);
        while (won && Match.TotalEnemyRemaining > 0) Match.CheckTotalEnemy();
        if (!won) Match.GameOver(isEnemy: false);
        Until(() => Match.canBackToMenu, 20);
        if (!won) Match.NoRevive();
        Wait(1.5f);
        ((ControlUIPVEWinLose)((ControlUIPVE)Match.controlUI).controlUIWinLose).lbNextBack.Click();
        Assert.Equal(to, SceneManager.Instance.eventChangeScene);
    }
}
