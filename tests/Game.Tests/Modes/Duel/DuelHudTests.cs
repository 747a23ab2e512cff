/*
 * Checks what a player sees during and after a duel by changing the state of a running match and
 * reading the HUD back. Each test opens its duel through Open or Begin of the base class, because
 * the HUD exists only once the duel scene is loaded. Layout tests resize the screen before that.
 * Result messages are asked directly from ResultMessage, which needs only the match and the
 * outcome, while the last two tests let a hero die and wait for the result window.
 */
using Krelo.Data;
using Krelo.Core;
using Krelo.Engine;
using Krelo.MatchUi;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Tests.Modes;

/// <summary>The HUD of a duel, and its result window.</summary>
public class DuelHudTests : DuelTestBase
{
    /// <summary>
    /// The cast is repeated on each use, so it follows the HUD of the current match and fails if
    /// that match is no duel.
    /// </summary>
    static ControlUIPVP Hud => (ControlUIPVP)ControlUIModeBase.controls!;

    [Fact]
    public void Hud_shows_the_values_of_both_heroes()
    {
        // The name has to be in the record before the duel opens. The expected level 41 comes from
        // the scene data, which holds the level 40 of the default fighter plus one.
        Record.namePVP = "Pip Oddsock";
        var match = Begin(theirs: DuelScene.Fighter(3));
        Assert.Equal(("Pip Oddsock", "Vera Hotsoup", 3, "41"), (Hud.txtNamePlayer.Text, Hud.txtNameEnemy.Text, Hud.avatarEnemy.Hero, Hud.txtLevelEnemy.Text));
        match.eController!.stat.health.SetPercent(0.4f);
        match.mController.stat.health.SetPercent(0.9f);
        Assert.Equal((0.4f, 0.9f), (Hud.SliderHpEnemy.Value, Hud.SliderHpPlayer.Value));
        // Both bonuses go to the rival: his attack icon must light up, the health bonus must not
        // light his defence icon, and the player's own attack icon must stay hidden.
        match.OnOffBonusUI(TypeBonusInMap.Atk, value: true, isEnemy: true);
        match.OnOffBonusUI(TypeBonusInMap.HP, value: true, isEnemy: true);
        Assert.Equal((true, false, false), (Hud.iconAtkEnemy.Object.IsShown, Hud.iconDefEnemy.Object.IsShown, Hud.iconAtk.Object.IsShown));
    }

    [Fact]
    public void Music_starts_with_the_fight()
    {
        var sound = stage.Service<Sound>();
        sound.Music("menu");
        // Begin would return only after the start, too late to check each tick of the introduction
        // for silence, so this test uses Open.
        var match = Open();
        while (!match.isStarted)
        {
            Assert.Null(sound.NowPlaying);
            stage.Update();
        }
        Until(() => sound.NowPlaying == match.bgAudio, 0.5f);
        Assert.Equal(UtilityGame.GetSoundBGM(SoundManager.maxVolume), SoundManager.Instance.GetAudioBGM());
    }

    [Fact]
    public void Health_lost_over_time_is_shown_for_each_hero()
    {
        var match = Begin();
        match.UpdateHpWeaker();
        match.UpdateHpStronger();
        // Either hero may be the stronger one. The branches put his text first, so 0.6 is compared
        // with the loss of the stronger hero and 0.5 with that of the weaker one.
        Assert.Equal((HudText.Of("time_takes", "0.6"), HudText.Of("time_takes", "0.5")),
            match.stronger == match.mController ? (Hud.txtTimePlayer.Text, Hud.txtTimeEnemy.Text) : (Hud.txtTimeEnemy.Text, Hud.txtTimePlayer.Text));
    }

    /// <summary>In the campaign the same click makes the hero walk. The last hero is the fortune teller, whose ink reaches any rival.</summary>
    [Theory, InlineData(9, false, true), InlineData(9, true, false), InlineData(1.2f, false, false), InlineData(9, false, false, 4)]
    public void Clicked_attack_turns_to_the_rival_and_suggests_to_walk_if_he_is_out_of_reach(float away, bool walks, bool suggests, int kind = 0)
    {
        var match = Begin(mine: DuelScene.Fighter(kind));
        // Without his AI the rival stays where he is put: at 1.5 for a distance of 9, or at 9.3
        // for a distance of 1.2. Both places are to the left of the hero, who looks to the right
        // until the click.
        match.eController!.autoController.SetAutoPlayer(false);
        var hero = match.mController;
        hero.Object.X = 10.5f;
        match.eController.Object.X = 10.5f - away;
        stage.Update();
        Assert.False(hero.flipChar);
        // The key stays pressed, so the hero is already walking when he attacks and needs no hint.
        if (walks) stage.Service<Input>().Press(Key.A);
        stage.Service<Input>().ClickOn(Hud.btnIconAttack);
        Until(() => hero.isAttack, 1);
        Assert.Equal((true, suggests), (hero.flipChar, hero.lastWalkHint > 0));
    }

    [Fact]
    public void Clock_changes_its_colour_for_the_last_ten_seconds()
    {
        var match = Begin();
        // A call of TimeCountOver stands for one second. The first leaves 11 seconds and gives the
        // calm colour, the next two leave 10 and 9.
        match.TotalTimePlay = ManagerPVPMode.TimeGameOver - 12;
        match.TimeCountOver();
        var calm = Hud.txtTime.Colour;
        match.TimeCountOver();
        match.TimeCountOver();
        Assert.NotEqual(calm, Hud.txtTime.Colour);
    }

    [Fact]
    public void Pets_are_drawn_pale_behind_the_heroes()
    {
        var grown = DuelScene.Fighter(2, level: 80);
        grown.sl = [100, 3, 500, 3, 1300, 3, 1900, 3];
        var match = Begin(grown);
        // The rival must not act, so that the first pet in the list is the one called with the
        // key.
        match.eController!.autoController.SetAutoPlayer(false);
        stage.Service<Input>().Press(Key.D4);
        Until(() => match.listPets.Count > 0, 3);
        var pet = match.listPets[0].skeletonAnimation;
        Assert.True(pet.Haze > 0 && pet.Order < match.mController.skeletonAnimation.Order);
        Assert.Equal(0, match.mController.skeletonAnimation.Haze);
    }

    [Theory]
    [InlineData(TypeMode.PVPMode, "unlock_pvp")]
    [InlineData(TypeMode.Ladder, "unlock_ladder")]
    public void Loading_screen_shows_the_mode_and_the_arena(TypeMode mode, string name)
    {
        // Enter builds the loading screen from the mode and the saved duel, so both have to be set
        // first. The destination can be read at once, without waiting for the scene.
        ModeManager.Instance.CurrentModePlay = mode;
        DataSceneManager.Instance.SaveDataPVP(2, DuelScene.Fighter(1));
        Assert.True(FightingControlMode.Enter());
        Assert.Equal(("duel-plate", HudText.Of(name)), (SceneManager.Instance.Destination!.Land, SceneManager.Instance.Destination.Name));
    }

    [Fact]
    public void Duel_has_no_auto_play_buttons()
    {
        // The setting is switched on before the duel opens, to show that the duel hides the
        // buttons in spite of it.
        GameManager.Instance.isActiveAutoMode = true;
        Begin();
        Assert.Equal((false, false), (Hud.autoIcons.btnAutoAttack.Object.IsShown, Hud.autoIcons.btnAutoSkill.Object.IsShown));
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1280, 960)]
    [InlineData(1680, 720)]
    public void Both_heroes_stay_visible_above_the_buttons(int width, int height)
    {
        stage.Service<Screen>().Resize(width, height);
        var match = Begin();
        match.eController!.autoController.SetAutoPlayer(false);
        var gates = match.mapController;
        var camera = ManagerStateCamera.Instance!.cameraRig;
        // Feet must keep 60 pixels from either side of the screen and stay above the dash button.
        // Screen heights grow downwards, so the button's height is the upper limit for Y.
        float left = gates.posGateLeft.WorldPosition.X, right = gates.posGateRight.WorldPosition.X, shoulders = 60,
            buttons = Hud.btnIconDash.Object.ToWorld(new(0, Hud.btnIconDash.Area.Y)).Y;
        // The pairs cover the widest distance in both orders, both heroes side by side at either
        // gate, and one pair in between. These are the places where the camera has the least room.
        foreach (var (mine, theirs) in new[] { (left, right), (right, left), (left, left + 1), (right - 1, right), (left + 1, right - 3) })
        {
            (match.mController.Object.X, match.eController.Object.X) = (mine, theirs);
            // The heroes jump to their new places in one tick, and the camera gets two seconds to
            // follow before the feet are measured.
            Wait(2);
            foreach (var hero in new[] { match.mController, match.eController })
            {
                var feet = camera.ToScreen(hero.Object.WorldPosition);
                Assert.InRange(feet.X, shoulders, width - shoulders);
                Assert.InRange(feet.Y, 0, buttons);
            }
        }
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1280, 960)]
    [InlineData(1680, 720)]
    public void Wind_sign_does_not_cover_falling_potions(int width, int height)
    {
        stage.Service<Screen>().Resize(width, height);
        var match = Begin();
        Hud.ChangeWind(isLeft: true);
        Wait(1);
        // A larger Y is lower on the screen, so the sign has to be below the hero's feet, where no
        // potion falls, and still 34 pixels above the lower edge.
        Assert.InRange(Hud.imgWind.Object.WorldPosition.Y, ManagerStateCamera.Instance!.cameraRig.ToScreen(match.mController.Object.WorldPosition).Y,
            stage.Service<Screen>().Size.Y - 34);
    }

    [Theory]
    [InlineData(2, 1, true)]
    [InlineData(1, 1, false)]
    public void Defeat_message_mentions_potions_if_the_rival_took_more(int theirs, int mine, bool isTold)
    {
        var match = Begin();
        match.eController!.stat.health.SetPercent(0.2f);
        (match.eController.healingPotions, match.mController.healingPotions) = (theirs, mine);
        // Messages can vary from call to call, so 40 of them are drawn. With 2 potions against 1
        // each must be the potion message, and with 1 against 1 none may be.
        Assert.All(Enumerable.Range(0, 40), _ => Assert.Equal(isTold, ControlUIWinLosePVP.ResultMessage(match, isWin: false) == HudText.Of("defeat_4")));
    }

    [Theory]
    [InlineData(0.5f, false)]
    [InlineData(1, true)]
    public void Victory_message_about_an_unhurt_hero_needs_high_health(float health, bool isTold)
    {
        var match = Begin();
        match.mController.stat.health.SetPercent(health);
        // At full health this message is one of several possible ones, so it has to turn up at
        // least once in 80 draws. At half health it must not turn up at all.
        Assert.Equal(isTold, Enumerable.Range(0, 80).Any(_ => ControlUIWinLosePVP.ResultMessage(match, isWin: true) == HudText.Of("victory_1")));
    }

    [Theory]
    [InlineData(0, 14, 1, 2, "defeat_skills")]
    [InlineData(0, 14, 2, 1, "defeat_blows"), InlineData(2, 14, 2, 1, "defeat_shots"), InlineData(3, 14, 2, 1, "defeat_shots")]
    [InlineData(0, 30, 2, 1, "defeat_power")]
    public void Defeat_message_names_the_advantage_of_the_rival(int rival, int gear, float toBlows, float toSkills, string key)
    {
        // Rival and gear are varied because they change the reason: the same larger loss to blows
        // is named blows for rival 0, shots for rivals 2 and 3, and power once the gear is 30
        // against 14.
        var match = Begin(theirs: DuelScene.Fighter(rival, gear: gear));
        // Three potions against none must not decide the message here, since the hero is dead and
        // the rival still has much health.
        match.eController!.healingPotions = 3;
        match.mController.lostToHits = toBlows;
        match.mController.lostToSkills = toSkills;
        match.mController.isDead = true;
        // Some texts continue with a value in braces, so only the part before the first brace is
        // compared.
        Assert.StartsWith(HudText.Of(key).Split('{')[0], ControlUIWinLosePVP.ResultMessage(match, isWin: false));
        // A rival left with 5 percent makes it a close defeat, which goes before the reasons
        // above.
        match.eController.stat.health.SetPercent(0.05f);
        Assert.Equal(HudText.Of("defeat_close", 5), ControlUIWinLosePVP.ResultMessage(match, isWin: false));
    }

    [Fact]
    public void Lost_duel_does_not_lower_the_highest_Elo()
    {
        var match = Begin();
        // The rating is raised after the start, so the record can learn of the 1000 only at the
        // end. It has to take the value from before the loss is subtracted.
        Record.EloWeek = 1000;
        match.mController.stat.health.Minus(float.MaxValue);
        Until(() => Hud.controlWinLosePVP.View.Window.IsOpen, 20);
        Assert.True(Record.EloWeek < 1000);
        Assert.Equal(1000, GameCounter.Instance.allTimeCounterData.HighestElo);
    }

    [Fact]
    public void Result_updates_the_records_and_can_be_left_once()
    {
        var all = GameCounter.Instance.allTimeCounterData;
        // The win makes the streak 7, which beats the old record of 5, while 1100 plus the gain
        // for one win stays below 2000 and must leave that record alone.
        Record.battleStreak = 6;
        Record.EloWeek = 1100;
        all.HighestWinstreak = 5;
        all.HighestElo = 2000;
        var match = Begin();
        match.eController!.stat.health.Minus(float.MaxValue);
        Until(() => Hud.controlWinLosePVP.View.Window.IsOpen, 20);
        Assert.Equal((7, 2000, 1), (all.HighestWinstreak, all.HighestElo, all.JoinedBattesArena));
        // Both buttons are clicked without a tick in between, as a hasty player might do, and the
        // scene change must still be the one to OpenPVP.
        Hud.controlWinLosePVP.View.Again.Click();
        Hud.controlWinLosePVP.View.Home.Click();
        Assert.Equal(TypeEventScene.OpenPVP, SceneManager.Instance.eventChangeScene);
    }
}
