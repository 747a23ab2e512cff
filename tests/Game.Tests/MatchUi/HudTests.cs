/*
 * Checks what a player sees and operates during a campaign match: icons, purse, level, clock,
 * progress and boss bars, the pause window, touch controls and auto-play. The constructor enters
 * stage 1 for each test case, and a test that needs other conditions from the start changes them
 * and enters again; Hud then leads to the new match. Tests call the HUD directly, post events,
 * change the hero or the wallet, or send keys and pointer input. Wait lets time run where a widget
 * needs it, and where it is left out the widget must be right at once.
 */
using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.MatchUi;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Tests.MatchUi;

public sealed class HudTests : MatchTestBase
{
    ControlUIPVE Hud => (ControlUIPVE)Match.controlUI;

    public HudTests() => Enter(1, level: 0);

    [Theory]
    [InlineData(1, null), InlineData(2, "x2"), InlineData(3, "x3"), InlineData(5, "x5"), InlineData(4, "x2")]
    public void Factor_for_gold_is_shown(int ratio, string? mark)
    {
        Match.ratioGold = ratio;
        Hud.InitIcons();
        // A hidden icon is turned into null, so a ratio of 1 must hide it and not just leave its
        // mark empty. The mark is not simply the ratio: 4 is shown as x2.
        Assert.Equal(mark, Hud.iconGold.Object.IsShown ? Hud.iconGold.Mark : null);
        Assert.False(Hud.iconXP.Object.IsShown);
    }

    [Fact]
    public void Power_ups_of_an_ad_and_equipped_charms_are_shown()
    {
        DataSceneManager.Instance.isPowerUpVideo = true;
        Match.dataHero.al = [3, 1, 7, 4, 9];
        Match.dataPowerUp = [17];                          // an unknown index must be ignored
        Hud.InitIcons();
        // The ad alone accounts for attack, defence and health. Attack speed stays hidden, so the
        // unknown index 17 has not switched on anything.
        Assert.Equal((true, true, true, false),
            (Hud.iconPowerAtk.Object.IsShown, Hud.iconPowerDef.Object.IsShown, Hud.iconPowerHp.Object.IsShown, Hud.iconPowerAtkSpeed.Object.IsShown));
        // Only two of the five numbers in al lead to an icon.
        Assert.Equal(2, Hud.iconAccessories.Count(icon => icon.Object.IsShown));
    }

    [Fact]
    public void Buttons_show_keys_for_the_left_hand_until_the_right_one_is_on_the_keys()
    {
        Enter(number: 1, level: 0, gear: 0, map: 0, hero: 0, [100, 0], []);
        // Except leaves out the keys for walking and auto-play, and it also drops duplicates. The
        // rest is compared in the order in which the chips are found.
        string Keys() => string.Join(' ', stage.FindAll<KeyChip>().Select(chip => chip.KeyName).Except(["A", "D", "5", "6"]));
        Assert.Equal("J K L U", Keys());
        // Using the mouse means that the right hand has left the keys, so the labels change to
        // keys for the left one.
        stage.Service<Input>().Click(default);
        Wait(0.1f);
        Assert.Equal("X Space C 1", Keys());
        // D belongs to the left hand and says nothing about the right one, so the labels stay. J
        // is pressed with the right hand and brings the first set back.
        foreach (var (key, labels) in new[] { (Key.D, "X Space C 1"), (Key.J, "J K L U") })
        {
            Wait(6);                                       // the mouse also rests while the hero walks a long way
            stage.Service<Input>().Tap(key);
            Wait(0.1f);
            // The key stands on both sides only so that a failure names it.
            Assert.Equal((key, labels), (key, Keys()));
        }
    }

    [Fact]
    public void Click_that_belongs_to_the_fight_does_not_end_the_pause()
    {
        Enter(1, level: 0);
        var pause = ((ControlUIModeBase)Match.controlUI).dialogSetting;
        // The last child of the parent of Leave. A button added behind it would be clicked
        // instead.
        var carryOn = pause.Leave.Object.Parent!.Children[^1].Get<Button>()!;
        Match.PauseGame();
        foreach (bool isOpen in new[] { true, false })
        {
            // The first click comes right after the pause has begun and must be ignored. The
            // second comes 0.6 seconds later and closes the window.
            stage.Service<Input>().ClickOn(carryOn);
            Wait(0.6f);
            Assert.Equal(isOpen, pause.Window.IsOpen);
        }
    }

    [Fact]
    public void Clicks_that_go_on_after_Escape_do_not_leave_the_match()
    {
        Enter(1, level: 0);
        var pause = ((ControlUIModeBase)Match.controlUI).dialogSetting;
        int left = 0;
        pause.Leave.Clicked += () => left++;
        Match.PauseGame();
        // The clicks come 0.25, 0.5 and 0.75 seconds after the pause has begun, and none of them
        // may count. The one after the loop follows a rest of 0.3 seconds and does.
        for (int i = 0; i < 3; i++)
        {
            Wait(0.25f);
            stage.Service<Input>().ClickOn(pause.Leave);
        }
        Wait(0.3f);
        Assert.Equal(0, left);
        stage.Service<Input>().ClickOn(pause.Leave);
        Wait(0.1f);
        Assert.Equal(1, left);
    }

    /// <summary>A click on a second screen would take the focus.</summary>
    [Fact]
    public void Pointer_cannot_leave_the_window_during_a_fight_in_full_screen()
    {
        var screen = stage.Service<Screen>();
        (string Deed, Action Do, bool KeepsPointer)[] steps =
        [
            ("fights in a window", () => { }, false),
            ("switched to full screen", () => screen.IsFullScreen = true, true),
            ("paused", () => Match.PauseGame(), false),
            ("resumed", () => Match.ResumeGame(), true),
            ("switched to a window", () => screen.IsFullScreen = false, false),
            ("switched back", () => screen.IsFullScreen = true, true),
            ("was defeated", () => Match.GameOver(isEnemy: false), false),
            ("fights again", () => Enter(1, level: 0), true),
            ("left for the menu", () => stage.Scenes.Load(nameof(NameScene.mainMenu)), false),
        ];
        // Select is lazy: the steps are carried out one by one while Assert.Equal reads seen, each
        // in the state that the one before has left. Reading seen a second time would do all of
        // them again.
        var seen = steps.Select(step =>
        {
            step.Do();
            Wait(0.1f);
            return (step.Deed, screen.KeepsPointer);
        });
        // The deed is part of both sequences, so that a failure tells which step went wrong.
        Assert.Equal(steps.Select(step => (step.Deed, step.KeepsPointer)), seen);
    }

    [Fact]
    public void Highest_combo_is_recorded()
    {
        var best = GameCounter.Instance.allTimeCounterData;
        // The record is set by hand: a combo of 12 must leave it at 20, and 21 must raise it.
        best.HighestCombo = 20;
        Hud.PostEvent(EventID.ComboHit, 12);
        Assert.Equal(("12", true, 20), (Hud.comboHit.txtCombo.Text, Hud.comboHit.IsOpen, best.HighestCombo));
        Hud.PostEvent(EventID.ComboHit, 21);
        // A combo of 0 closes the display but must not touch the record.
        Hud.PostEvent(EventID.ComboHit, 0);
        Assert.Equal((false, 21), (Hud.comboHit.IsOpen, best.HighestCombo));
    }

    [Fact]
    public void Purse_shows_its_full_amount_from_the_start()
    {
        // The wallet is filled before the match begins, unlike in the next test, where it changes
        // during the match.
        ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, 200, save: true);
        Enter(1, level: 0);
        // Read without a Wait, so a number that first had to count up would fail.
        Assert.Equal($"{ResourcesUtil.Instance.GetResourceSoul()}", Hud.lbSoul.Object.GetInDescendants<Label>()!.Text);
    }

    [Fact]
    public void Purse_follows_the_wallet_during_the_match()
    {
        ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, 200, save: true);
        Assert.Equal(ResourcesUtil.Instance.GetResourceSoul(), Hud.lbSoul.Value);
    }

    /// <summary>Each currency gets another amount, so that the test notices if two are mixed up.</summary>
    [Fact]
    public void Purse_adds_what_was_found_to_what_the_player_owns()
    {
        (TypeResourcesValue Type, int Owned, int Found)[] all =
            [(TypeResourcesValue.Gold, 100, 1), (TypeResourcesValue.Soul, 200, 2), (TypeResourcesValue.EventCoin, 300, 3)];
        var wallet = ResourcesUtil.Instance;
        foreach (var (type, owned, _) in all) wallet.AddResource(TypeResources.Resources, (int)type, owned, save: true);
        // Read after the owned amounts were added. Whatever the wallet held before the test is
        // included and can't disturb the sums.
        long[] before = [wallet.GetResourceGold(), wallet.GetResourceSoul(), wallet.GetResourceEventCoin()];
        foreach (var (type, _, found) in all) Match.AddValueResourcesCommon(type, found);
        Assert.Equal([before[0] + 1, before[1] + 2, before[2] + 3], [Hud.lbGold.Value, Hud.lbSoul.Value, Hud.eventCoinUI.Value]);
    }

    [Fact]
    public void Level_is_shown_and_updated()
    {
        Wait(0.5f);
        for (int level = 1; level <= 3; level++)
        {
            Assert.Equal(level.ToString(), Hud.txtLevel.Text);
            // Cutting off a fraction and adding 1 gives more than the level requires: 99.5 would
            // become 100. So each pass raises the hero by one level, and the text must follow
            // without a Wait.
            Hero.Level.ModifyExp((long)((HeroLevel)Hero.Level).ExpRequired + 1);
        }
    }

    [Theory]
    [InlineData(1, 5, "01:05"), InlineData(100, 0, "100:00"), InlineData(0, 0, "00:00")]
    public void Clock_has_at_least_two_digits(int minutes, int seconds, string text)
    {
        // Minutes are not turned into hours: 100 minutes stay 100:00, and a single digit gets a
        // zero in front.
        Hud.SetTimeOverState(minutes, seconds);
        Assert.Equal(text, Hud.txtTime.Text);
    }

    [Fact]
    public void Auto_play_keys_are_ignored_while_a_window_is_open()
    {
        var hub = GameManager.Instance;
        var input = stage.Service<Input>();
        void Press(Key key, (bool, bool) becomes)
        {
            input.Tap(key);
            Wait(0.2f);
            Assert.Equal(becomes, (hub.isActivedAutoAttack, hub.isActivedAutoSkill));
        }
        Enter(1, level: 1);
        Until(() => Hero.isControl, 5);
        Press(Key.D5, (false, false));                     // no auto-play time was bought
        ResourcesUtil.Instance.TotalTimeAuto = 200;
        // The time was written straight into the wallet. CheckAuto makes the HUD take notice of it
        // before the key is tried again.
        stage.Find<ControlUIModeBase>()!.CheckAuto();
        Press(Key.D5, (true, false));
        Press(Key.D6, (true, true));
        Match.PauseGame();
        // Without the pause, D5 would now switch the automatic attack off.
        Press(Key.D5, (true, true));
    }

    [Fact]
    public void Bought_auto_play_time_is_shown_with_its_buttons()
    {
        ResourcesUtil.Instance.TotalTimeAuto = 200;
        Hud.EnableAutoMode();
        // The argument is the time already used: 200 - 75 = 125 seconds, which is 2m5s. More than
        // was bought, as with 999, gives zero and no negative time.
        Hud.ShowAutoRemainingTime(75);
        Assert.Equal("2m5s", Hud.timeAutoRemaining.Text);
        Hud.ShowAutoRemainingTime(999);
        Assert.Equal("0m0s", Hud.timeAutoRemaining.Text);
        Hud.DisableAutoMode();                                                  // as at the end of the match
        Assert.False(Hud.timeAutoRemaining.Object.IsShown);
        Hud.EnableAutoMode();
        Assert.True(Hud.timeAutoRemaining.Object.IsShown);
        GameManager.Instance.IsEnableAutoButton = false;                        // the time is hidden together with its buttons
        Hud.EnableAutoMode();
        Assert.False(Hud.timeAutoRemaining.Object.IsShown);
    }

    [Fact]
    public void Back_key_closes_a_message_then_pauses_then_resumes()
    {
        PopupManager.Instance.OpenNotification("Hello");
        void Back() { stage.Service<Input>().Tap(Key.Escape); Wait(0.4f); }
        Back();
        // The first Escape only closes the message. The time scale of 1 shows that it has not
        // paused the match too.
        Assert.Equal((false, 1f), (PopupManager.Instance.IsNotificationOpening, Time.Scale));
        Back();
        // The pause stops the time and turns lockMoveTouch off; the next Escape must undo both.
        Assert.Equal((true, 0f, false), (Hud.dialogSetting.Window.IsOpen, Time.Scale, Hud.lockMoveTouch.IsOn));
        Back();
        Assert.Equal((false, 1f, true), (Hud.dialogSetting.Window.IsOpen, Time.Scale, Hud.lockMoveTouch.IsOn));
        // Pauses once more, because the button to leave is in that window.
        Back();
        Hud.dialogSetting.Leave.Click();
        Assert.Equal(TypeEventScene.OpenMap, SceneManager.Instance.eventChangeScene);       // leaving a match early opens the choice of stages
    }

    [Fact]
    public void Touch_controls_press_the_keys_of_their_actions()
    {
        var input = stage.Service<Input>();
        // The centre of the area belongs to the button's own space and must be turned into a place
        // in the world for the pointer.
        input.MovePointer(Hud.btnIconAttack.Object.ToWorld(Hud.btnIconAttack.Area.Centre));
        input.PressPointer();
        Wait(0.1f);
        Assert.True(input.IsDown(InputHandler.AttackActionName));
        Hud.LockTouch(locked: true);                               // nothing stays pressed behind a window
        Wait(0.1f);
        // The pointer is still down here. The lock itself must release the action, or the hero
        // would go on attacking behind the window.
        Assert.False(input.IsDown(InputHandler.AttackActionName));
        Hud.LockTouch(locked: false);
        input.PressPointer(false);

        var stick = ActionButtonLayout.Stick.Centre;
        input.MovePointer(stick + new Vector2(35, 0));
        input.PressPointer();
        Wait(0.1f);
        Assert.True(input.IsDown(InputHandler.MoveRight));
        // The pointer crosses to the other side without being lifted, so the stick must drop one
        // direction when it takes the other.
        input.MovePointer(stick - new Vector2(35, 0));
        Wait(0.1f);
        Assert.True(input.IsDown(InputHandler.MoveLeft) && !input.IsDown(InputHandler.MoveRight));
        input.PressPointer(false);
        Wait(0.1f);
        Assert.False(input.IsDown(InputHandler.MoveLeft));
    }

    // ---- widgets

    [Fact]
    public void Skill_button_shows_its_cooldown_and_its_lock()
    {
        var button = Hud.btnSkills[0];
        button.InitButton(isLock: false, imgBtn: null);
        button.StartCoolDown(2.5f);
        Assert.Equal("2.5", button.txtTimeCoolDown.Text);
        Wait(2.4f);
        // 2.4 of the 2.5 seconds have passed. With the next 0.2 the cooldown is over and its text
        // disappears.
        Assert.True(button.isCoolDown);
        Wait(0.2f);
        Assert.Equal((false, false), (button.isCoolDown, button.txtTimeCoolDown.Object.IsShown));
        // A cooldown of 0 must end by itself and not lock the skill.
        button.StartCoolDown(0);
        Wait(0.05f);
        Assert.False(button.isCoolDown);
        button.InitButton(isLock: true, imgBtn: null);
        Assert.Equal((true, false), (button.imgLockBtn.Object.IsShown, button.btnSkill.Object.IsShown));
    }

    [Fact]
    public void Progress_bar_grows_to_each_stop_and_never_shrinks()
    {
        var road = Hud.controlCheckPoint;
        road.Init(3);
        road.SetPoint(1);
        Wait(3);
        // After Init(3), stop 1 is at 0.5 and stop 2 at 0.75, which fits (stop + 1) / 4. The small
        // room above 0.5 is for the last step of the growth.
        Assert.InRange(road.sdCheckPoint.Value, 0.5f, 0.52f);
        // Stop 0 lies further back and must not pull the bar down.
        road.SetPoint(0);
        Wait(1);
        Assert.InRange(road.sdCheckPoint.Value, 0.5f, 0.52f);
    }

    [Fact]
    public void Progress_bar_has_its_full_length_after_a_boss()
    {
        var road = Hud.controlCheckPoint;
        road.Init(3);
        road.SetPoint(1);
        Wait(0.3f);                                        // hidden while it still grows
        road.Object.Hide();
        Wait(0.2f);
        road.Object.Show();
        // Shown again, the bar has jumped to its stop, as read without a Wait. The growth that was
        // cut short by hiding must not be lost.
        Assert.Equal(0.5f, road.sdCheckPoint.Value);
        road.Object.Hide();
        // This time the stop is set while the bar is hidden, so there was no growth at all.
        road.SetPoint(2);
        road.Object.Show();
        Assert.Equal(0.75f, road.sdCheckPoint.Value);
    }

    [Fact]
    public void Red_edge_grows_with_the_damage()
    {
        // Heals the hero, waits until the edge of the last hit has faded, and then takes the given
        // share of his full health. Using a share keeps the test independent of his actual health.
        // The reach is read at once, before it fades.
        float Edge(float share)
        {
            Hero.stat.SetFullHp();
            Wait(1);
            Hero.takeDamage!.Execute(DamageAttack.MagicHit(owner: null, share * Hero.stat.health.GetFinal()));
            return Hud.bloodHurt.Reach;
        }
        float scratch = Edge(0.01f), blow = Edge(0.08f), worst = Edge(0.3f);
        Assert.True(0 < scratch && scratch < blow && blow < worst, $"{scratch} {blow} {worst}");
        Wait(1);
        Assert.Equal(0, Hud.bloodHurt.Reach);
    }

    EnemyController Boss(int id, bool special = false)
    {
        // The enemy is set up by hand in the order of a normal spawn: level data first, then
        // OnSpawn, then its values for level 0 and whether it is special.
        var enemy = Match.InstanceEnemy(id).Get<EnemyController>()!;
        enemy.dataLevelConfig = Krelo.Data.ObjectDataManager.Instance.dataLevelConfigPVE[id];
        enemy.OnSpawn();
        enemy.UpdateInfoSpawn(0, special);
        return enemy;
    }

    [Fact]
    public void Health_bar_of_a_boss_follows_one_enemy_at_a_time()
    {
        EnemyController first = Boss(0, special: true), second = Boss(6);
        var bar = Hud.processBossHp;
        Hud.PostEvent(EventID.ShowHealthBoss, first);
        // The special enemy gets a smaller bar, at 0.8 of the size. The progress bar makes room
        // for it.
        Assert.Equal((true, 0.8f, false), (bar.Object.IsShown, bar.Object.Scale.X, Hud.controlCheckPoint.Object.IsShown));
        Hud.PostEvent(EventID.ShowHealthBoss, second);
        Assert.Equal(1, bar.Object.Scale.X);
        // The bar has moved on to the second enemy, so the health of the first must not change it
        // any more.
        first.stat.health.SetPercent(0.3f);
        Assert.Equal(1, bar.sldBossHp.Value);
        second.stat.health.SetPercent(0.5f);
        Assert.Equal(0.5f, bar.sldBossHp.Value);
        // With the death of the enemy it follows, the bar closes and the progress bar returns.
        second.stat.health.Hp = 0;
        Assert.Equal((false, true), (bar.Object.IsShown, Hud.controlCheckPoint.Object.IsShown));
    }

    [Fact]
    public void Boss_that_falls_off_its_mount_is_not_announced_again()
    {
        var horse = Boss(7);
        // Boss needs no posted event to bring up the banner for this enemy.
        Assert.True(Hud.warningBoss.Object.IsShown);
        Until(() => !Hud.warningBoss.Object.IsShown, 4);
        Until(() => horse.CanHurt, 9);
        // Enough damage to defeat the mount with one hit.
        horse.takeDamage!.Execute(DamageAttack.MagicHit(owner: null, 1e6f));
        Wait(0.1f);
        Assert.True(horse.isDead);
        Assert.Equal((true, 1f), (Hud.processBossHp.Object.IsShown, Hud.processBossHp.sldBossHp.Value));       // the rider, with full health
        Assert.False(Hud.warningBoss.Object.IsShown);      // the banner would hide his fall
    }

    /// <summary>
    /// Rounded to one decimal, and a zero behind the point is not written: 1.99 becomes 2.0 and
    /// then x2. As a float, 2.05 is a little smaller than written, so it goes down to 2.0 as well.
    /// </summary>
    [Theory]
    [InlineData(2, "x2"), InlineData(1.99f, "x2"), InlineData(2.05f, "x2"), InlineData(1.5f, "x1.5"), InlineData(3, "x3")]
    public void Factors_are_written_with_at_most_one_decimal(float value, string text) => Assert.Equal(text, TextHPLost.FormatFactor(value));
}
