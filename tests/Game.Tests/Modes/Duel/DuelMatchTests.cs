/*
 * Plays duels from the introduction to the return to the menu and checks their rules: who wins,
 * what is paid, what falls from the sky and how heroes affect each other. Most tests call Begin,
 * switch off the rival's AI where he has to hold still, set positions or health directly and then
 * let the stage run. An end is forced by Kill, GameOver or the clock. Results are read only once
 * canBackToMenu is true, because rewards and records are settled by then.
 */
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.MatchUi;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Skills;
using Krelo.Ui;

namespace Krelo.Tests.Modes;

public class DuelMatchTests : DuelTestBase
{
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    /// <summary>
    /// Each read takes the current amounts, so a test keeps a copy from before the end of the duel
    /// and compares it with a later read.
    /// </summary>
    static (long, long) Purse => (Wallet.GetResourceGold(), Wallet.GetResourceSoul());

    /// <summary>
    /// The damage exceeds any health, so the duel ends through the normal death of a hero and not
    /// through a direct call of GameOver.
    /// </summary>
    static void Kill(PlayerController? hero) => hero!.stat.health.Minus(float.MaxValue);

    [Fact]
    public void Heroes_wait_for_the_introduction_and_the_clock_stops_at_the_end()
    {
        UtilityGame.PauseGame();                           // the last match may have been left while it was paused
        var match = Open();
        Wait(1.5f);
        Assert.Equal(1, Time.Scale);
        Assert.False(match.mController.isControl || match.eController!.isControl);
        Until(() => match.isStarted, 5);
        Assert.True(match.mController.isControl && match.eController!.isControl);
        // A value close to the end of the duel makes it easy to see that the clock stands still:
        // it must still be 178 when the result is shown.
        match.TotalTimePlay = 178;
        Kill(match.eController);
        match.GameOver(isEnemy: false);                             // both heroes are defeated: only the first defeat counts
        Until(() => match.canBackToMenu, 20);
        Assert.Equal((178, true, 1, 0), (match.TotalTimePlay, match.isWinGame, Record.battleWin, Record.battleLose));
        Assert.Empty(match.listEnemies);
        // Nothing is asserted after this second. It lets the finished match run on, so that an
        // exception in its updates would fail the test.
        Wait(1);
    }

    [Theory]
    [InlineData(0.38f, 0.37f, true)]
    [InlineData(0.37f, 0.37f, false)]
    [InlineData(0.36f, 0.37f, false)]
    public void Timeout_is_won_only_with_more_health_than_the_rival(float mine, float theirs, bool wins)
    {
        var match = Begin();
        match.mController.stat.health.SetPercent(mine);
        match.eController!.stat.health.SetPercent(theirs);
        // One second is left, and the call below uses it up. Equal health is a draw, and a draw is
        // not a win.
        match.TotalTimePlay = ManagerPVPMode.TimeGameOver - 1;
        match.TimeCountOver();
        Assert.Equal((true, mine == theirs), (match.isGameFinished, match.isDraw));
        Until(() => match.canBackToMenu, 20);
        Assert.Equal(wins, match.isWinGame);
    }

    [Fact]
    public void Stronger_hero_loses_more_health_over_time_but_never_the_last_percent()
    {
        // Hero and level are the same, so the gear of 30 against 10 alone decides who is the
        // stronger one.
        var match = Begin(DuelScene.Fighter(0, level: 40, 30), DuelScene.Fighter(0, level: 40, 10));
        match.eController!.autoController.SetAutoPlayer(false);
        Assert.Same(match.mController, match.stronger);
        var (strong, weak) = (match.mController.stat.health, match.eController!.stat.health);
        Wait(10.5f);
        // Two losses fall into 10.5 seconds. The first takes lostFirst and the second lostFirst
        // plus lostStep, which makes twice the first plus one step.
        Assert.Equal(1 - 2 * match.lostFirstStronger - match.lostStepStronger, strong.Hp / strong.GetFinal(), 3);
        Assert.Equal(1 - 2 * match.lostFirstWeaker - match.lostStepWeaker, weak.Hp / weak.GetFinal(), 3);
        Assert.True(match.lostFirstStronger > match.lostFirstWeaker);
        // From 1.3 percent two more losses would go below 1 percent, so the result shows that the
        // loss stops there and cannot end the duel.
        weak.SetPercent(0.013f);
        match.UpdateHpWeaker();
        match.UpdateHpWeaker();
        Assert.Equal(0.01f, weak.Hp / weak.GetFinal(), 3);
        Assert.False(match.isGameFinished);
    }

    [Fact]
    public void Defence_makes_a_hero_the_stronger_one()
    {
        var match = Begin(DuelScene.Fighter(0), DuelScene.Fighter(0));
        match.eController!.stat.physicalDefense.AddBonus(new(1000, 0));
        // The stronger hero was already chosen at the start, when both were equal, so the choice
        // has to be made again after the bonus.
        match.StrengthOfHeroes();
        Assert.Same(match.eController, match.stronger);
    }

    /// <summary>
    /// The weekly limit is 5000 souls: after 4990 only 10 of the 20 are paid, and after 5000 none.
    /// A defeat pays nothing, whatever the streak was.
    /// </summary>
    [Theory]
    [InlineData(true, 4, 0, 3)]                            // the fifth consecutive win pays three souls
    [InlineData(true, 60, 0, 20)]
    [InlineData(true, 60, 4990, 10)]
    [InlineData(true, 3, 5000, 0)]
    [InlineData(false, 9, 0, 0)]
    public void Bets_Elo_and_streak_rewards_are_paid_once(bool wins, int streak, int paidThisWeek, int pays)
    {
        var rules = ObjectDataManager.Instance.managerPvpData;
        // The wallet needs enough for both bets before the duel opens. Saving is left out, as the
        // test reads the amounts from memory.
        Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, 9000, save: false);
        Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, 50, save: false);
        Record.battleStreak = streak;
        Record.SoulStreak = paidThisWeek;
        // The weekly rating is so low that a defeat would make it negative, and it must stop at 0.
        // The lifetime rating of 1000 loses the full amount.
        Record.EloWeek = 5;
        Record.EloLifeTime = 1000;
        // Half of the bet is lost in a defeat: 1500 of 3000 gold, and 2 of 5 souls, because 2.5 is
        // cut to a whole number.
        GameManager.Instance.dataPlayerCreated.RatioBetLose = 0.5f;
        var match = Begin(gold: 3000, soul: 5);
        Assert.Equal((true, 3000, 5), (Record.isPlayingBattlePVP, Record.goldBet, Record.soulBet));      // closing the game now would cost the bet
        var (gold, soul) = Purse;
        Kill(wins ? match.eController : match.mController);
        Until(() => match.canBackToMenu, 20);
        Assert.Equal(wins ? (gold + 3000, soul + 5 + pays) : (gold - 1500, soul - 2), Purse);
        Assert.Equal((false, 0, 0), (Record.isPlayingBattlePVP, Record.goldBet, Record.soulBet));
        Assert.Equal(wins ? (5 + rules.eloWin, 1000 + rules.eloWin) : (0, 1000 - rules.eloLose), (Record.EloWeek, Record.EloLifeTime));
        Assert.Equal((wins ? streak + 1 : 0, paidThisWeek + pays), (Record.battleStreak, Record.SoulStreak));
        var bets = GameManager.Instance.dataAccount.betData;
        // The statistics count the whole bet even in a defeat, 3000 and 5, although only half of
        // it was taken from the wallet.
        Assert.Equal(wins ? (3000, 5, 0, 0) : (0, 0, 3000, 5), (bets.totalGoldBetWin, bets.totalSoulBetWin, bets.totalGoldBetLose, bets.totalSoulBetLose));
        var after = Purse;
        // Leaving is another place where rewards could be paid, so the purse must be the same
        // before and after it.
        match.BackMenu();
        Assert.Equal(after, Purse);
    }

    [Fact]
    public void Back_key_asks_without_a_pause_and_giving_up_counts_as_lost()
    {
        var match = Begin(gold: 0);
        match.PostEvent(EventID.EscapeButton);
        Assert.True(PopupManager.Instance.IsNotificationOpening);
        Wait(1);
        Assert.Equal(1, Time.Scale);                       // the duel goes on
        // The question is still open when the duel ends. It has to close by itself, or it would
        // cover the result.
        match.GameOver(isEnemy: false);
        Until(() => match.canBackToMenu, 20);
        Assert.Equal((1, false), (Record.battleLose, PopupManager.Instance.IsNotificationOpening));
        match.PostEvent(EventID.EscapeButton);
        Assert.False(match.isLockChange);                  // the result must be readable first
        // The same key that was ignored right after the result has to work two seconds later.
        Wait(2);
        match.PostEvent(EventID.EscapeButton);
        Assert.True(match.isLockChange);
    }

    [Theory]
    [InlineData(0, TypeGround.Normal, "")]
    [InlineData(1, TypeGround.Normal, FallingTrap.Fruit)]
    [InlineData(2, TypeGround.Normal, FallingTrap.Ice)]
    [InlineData(3, TypeGround.Wind, "")]
    public void Duel_takes_place_in_the_drawn_arena(int arena, TypeGround ground, string falls)
    {
        var match = Begin(arena: arena);
        Assert.Equal((ground, falls), (match.mapController.typeGround, ManagerSpawnEnemyBase.controls!.objTrap));
        Assert.Contains(stage.FindAll<Land>(), land => land.Object.Name == ManagerMapPVP.LandOf(arena));
        // The wind may be still at first, so the test waits for a speed other than 0 in either
        // direction.
        if (ground == TypeGround.Wind) Until(() => match.mapController.mapSpeed != 0, 5);
        Until(() => stage.FindAll<BonusInGame>().Any(), 8);
        if (falls != "") Until(() => stage.FindAll<FallingTrap>().Any(), 14);
    }

    [Fact]
    public void Falling_trap_hits_only_heroes_who_stay_in_its_shadow()
    {
        var match = Begin(arena: 1);
        match.eController!.autoController.SetAutoPlayer(false);
        var (mine, theirs) = (match.mController, match.eController!);
        // Both heroes begin in the shadow, only 0.4 apart. The trap needs more than one second to
        // land, so the first check must find the rival unhurt, and 0.6 seconds later only the one
        // who stayed is hit.
        mine.Object.X = 5;
        theirs.Object.X = 5.4f;
        SmartPool.Instance.Spawn(FallingTrap.Fruit, mine.Object.WorldPosition);
        Wait(1);
        Assert.Equal(1, theirs.stat.health.GetPercent());
        mine.Object.X = 8;                                 // he walks out of the shadow
        Wait(0.6f);
        Assert.Equal((1, true), (mine.stat.health.GetPercent(), theirs.isStun));
        Assert.True(theirs.stat.health.GetPercent() < 1);
    }

    [Theory]
    [InlineData(6.2f, true)]
    [InlineData(6.7f, false)]
    public void Potion_that_both_heroes_touch_goes_to_the_nearer_one(float where, bool isMine)
    {
        // No trap falls in arena 3, so none can hurt or stun a hero while the cup comes down.
        var match = Begin(arena: 3);
        match.eController!.autoController.SetAutoPlayer(false);
        (match.mController.Object.X, match.eController.Object.X) = (6, 6.95f);
        // The middle between the heroes is 6.475, so a cup at 6.2 is nearer to the player and one
        // at 6.7 to the rival. Half health leaves room for the healing to show.
        foreach (var hero in new[] { match.mController, match.eController }) hero.stat.health.SetPercent(0.5f);
        var cup = SmartPool.Instance.Spawn(Pickups.Cup(TypeBonusInMap.HP), new(where, 3)).Get<BonusInGame>()!;
        cup.ThrowTraps();
        // A new cup can count as taken until it is ready. Without this wait the next one could end
        // at once, before a hero has touched it.
        Until(() => !cup.isTake, 1);
        Until(() => cup.isTake, 2);
        Assert.Equal(isMine, match.mController.stat.health.GetPercent() > match.eController.stat.health.GetPercent());
        Assert.Equal(isMine ? (1, 0) : (0, 1), (match.mController.healingPotions, match.eController.healingPotions));
    }

    [Fact]
    public void Long_pull_throws_the_rival_back()
    {
        var woad = DuelScene.Fighter(3);
        woad.sl = [400, 3];
        var match = Begin(woad);
        match.eController!.autoController.SetAutoPlayer(false);
        match.eController.Object.X = match.mController.positionX + 3;
        float stood = match.eController.positionX;
        stage.Service<Input>().Press(Key.U);
        Wait(0.1f);
        stage.Service<Input>().Press(Key.U, false);
        Wait(3);
        // The rival began 3 units to the right. Being pulled would bring him closer, so a place
        // more than 1 unit beyond his old one proves the throw.
        Assert.True(match.eController.positionX > stood + 1);
    }

    [Fact]
    public void Shots_aim_at_a_rival_in_the_air()
    {
        var match = Begin(DuelScene.Fighter(2));
        match.eController!.autoController.SetAutoPlayer(false);
        var gunner = (ShooterController)match.mController;
        stage.Service<Input>().Press(Key.J);
        Until(() =>
        {
            // Gravity would bring him down, so he is lifted again at each check until the bullet
            // exists.
            match.eController.Object.Y = match.groundY + 2;
            return gunner.bulletController;
        }, maxSeconds: 3);
        Assert.True(gunner.targetPosition.WorldPosition.Y > gunner.posToShotNormal.WorldPosition.Y + 1);
    }

    [Fact]
    public void Invalid_data_of_a_rival_is_corrected()
    {
        // The player gets the highest level and strong gear, so a rival whose values were
        // corrected too low would fall within the six seconds below. One corrected too high would
        // defeat the player.
        var match = Begin(DuelScene.Fighter(0, UtilityGame.MAX_HERO_LEVEL, 149),
            new() { h = 77, l = 9999, w = 900, a = -3, sn = 4444, sl = [99999, 3, 100], al = [777777, 3], n = "[FF0000]x" });
        Assert.InRange(match.eController!.Level.Lv, 0, UtilityGame.MAX_HERO_LEVEL);
        Wait(6);
        Assert.False(match.isGameFinished);
    }

    [Fact]
    public void Team_battle_is_played_by_the_AI_without_potions()
    {
        ManagerTeamBattleMode.Begin();
        Until(() => ManagerModeBase.Instance is ManagerTeamBattleMode { isStarted: true }, 30);
        Assert.True(Match.mController.autoController.IsAuto && Match.eController!.autoController.IsAuto);
        Assert.Equal(TypeMode.TeamBattle, ModeManager.Instance.CurrentModePlay);
        // In a normal duel a potion appears within 8 seconds, so 12 seconds are enough to show
        // that none falls here. The loop ends early if a hero is defeated.
        for (float t = 0; t < 12 && !Match.isGameFinished; t += Clock.Tick) stage.Update();
        Assert.Empty(stage.FindAll<BonusInGame>());
    }

    [Fact]
    public void Dash_of_the_rival_starts_no_cooldown_of_the_player()
    {
        var match = Begin();
        var hud = (ControlUIPVP)ControlUIModeBase.controls!;
        var rival = match.eController!;
        var player = match.mController;
        // Both heroes use the same Dash, so only the hero passed to it can tell whether the
        // player's button has to cool down. The rival goes first, while the button is still ready.
        new Dash(rival.inputHandler, rival).Execute();
        Assert.Equal((true, false), (rival.inputHandler.isDash, hud.btnIconDash.isCoolDown));
        new Dash(player.inputHandler, player).Execute();
        Assert.True(hud.btnIconDash.isCoolDown);
    }
}
