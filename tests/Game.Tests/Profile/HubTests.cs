/*
 * Runs the profile code through whole game sessions and checks the state it leaves in memory and
 * in Settings. A test calls Play to load the profile, acts through Hub and Wallet, and reads the
 * result from Player, Hero or the stored text. Restart followed by Play shows what survives, since
 * only stored data can come back. Time moves in two ways: tests assign today to change the date
 * the profile sees, while RunFor lets the running game advance. profileNeeds supplies the mode,
 * busy and tutorial states and records the messages and bonuses that the profile asks for.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Tests.Profile;

public class HubTests : ProfileTest
{
    [Fact]
    public void New_player_starts_with_the_resources_of_the_tables()
    {
        // The log is opened before Play, so errors raised while the profile loads are counted too.
        using var log = new LogLines();
        Play();
        var start = Data.dataCreatePlayer;
        // The expected amounts are read from the table, so new balancing values don't break the
        // test.
        Assert.Equal((start.gold, start.soul, start.skip, start.stamina),
            (Wallet.GetResourceGold(), Wallet.GetResourceSoul(), Wallet.GetResourceSkip(), Wallet.GetResourceStamina()));
        Assert.False(Hub.dataAccount.betData.IsEnable || Hub.dataAccount.rewardAdsMain.isEnableVipSkip);
        Assert.True(Hub.dataAccount.achievementData.allTimeCounterData.isConvert && Player.isHasDataAccount);
        Assert.Equal(("Anna", 0, 0, 0), (Hero.Name, Hero.Level, Hero.itemWeapon.id, Hero.itemRing.id));
        Assert.Equal(Data.inAppPurchaseHero.purchaseHeroDatas.Count(hero => !hero.isUnlock), Hub.listLockHero.Count);
        Assert.Equal([], log.Errors);
    }

    [Fact]
    public void Each_match_mode_has_its_own_power_ups()
    {
        Play();
        TypeMode[] modes = [TypeMode.PVEMode, TypeMode.SurvivalMode, TypeMode.TrickMode, TypeMode.PVPMode];
        // All four modes are written before any is read back. If two modes shared one list, the
        // first would return the number of the later one. Each total is the number of its mode,
        // which makes a mix-up visible.
        foreach (var mode in modes)
        {
            profileNeeds.Mode = mode;
            Hero.ListDataPowerUp = [new((int)mode)];
        }
        Assert.All(modes, mode =>
        {
            profileNeeds.Mode = mode;
            Assert.Equal((int)mode, Assert.Single(Hero.ListDataPowerUp).total);
        });
    }

    [Fact]
    public void Profile_is_restored_after_a_restart()
    {
        Play(heroId: 2);
        Hub.CreateHero(1, "Ben");
        Wallet.AddResource([Coins(TypeResourcesValue.Gold, 500), new(TypeResources.Materials, 3, 250), new(TypeResources.Recipes, 5, 2)], save: true);
        Hub.UpdateLevelPlayer(7, 12.5f);
        Wallet.AddAllPowerUp(TypeMode.TrickMode, 3);
        // The balance is taken after the 500 gold were added, so the later comparison doesn't
        // depend on what the tables give a new player.
        long gold = Wallet.GetResourceGold();
        // The second hero is selected when the game stops, yet the checks below expect the first
        // hero to be the active one after the restart.
        Hub.SelectPlayerStartGame(1);
        Hub.UpdateLevelPlayer(3, 1);
        Restart();
        Play();
        Assert.Equal((gold, 250, 2),
            (Wallet.GetResourceGold(), Wallet.GetCountItemByIdItem(TypeResources.Materials, 3), Wallet.GetCountItemByIdItem(TypeResources.Recipes, 5)));
        // The slot keeps the exact 12.5 experience, but the running level object starts from 12,
        // because the fraction is dropped when it is loaded.
        Assert.Equal((7, 12.5f, 7, 12f, 3),
            (Player.listPlayerCreated[0].LvPlayer, Player.listPlayerCreated[0].ExpPlayer, Hub.HeroLv.Lv, Hub.HeroLv.ExpCurrent,
                Hero.listDataPowerUpTrickMode[2].total));
        Assert.Equal(3, Player.listPlayerCreated[1].dataPlayer!.Level);
    }

    [Fact]
    public void Hero_ids_are_permanent_and_never_reused()
    {
        Play();
        foreach (int hero in new[] { 1, 2, 3 }) Hub.CreateHero(hero, $"{hero}");
        // At this point position and id are both 2. They part when a hero before this one is
        // removed.
        Hub.SelectPlayerStartGame(2);
        // A leftover under the older key, which must disappear together with the hero.
        Settings.SetText("dataPlayer2", "old");
        Hub.RemovePlayer(1);
        Assert.Equal([0, 2, 3], Player.listPlayerCreated.Select(slot => slot.indexCreate));
        // The selected hero moves from position 2 to 1 but stays the same hero. Stored keys use
        // the id, so his next save still goes to dataPlayerObscured2.
        Assert.Equal((1, "2"), (Hub.selectedSlotIndex, Hero.Name));
        Hero.battleWin = 9;
        Hub.SaveDataPlayer();
        Assert.Contains("\"battleWin\":9", Settings.GetText("dataPlayerObscured2"));
        Assert.False(Settings.Has("dataPlayerObscured1"));
        Wallet.AddAllPowerUp(TypeMode.PVEMode, 4);
        // The argument is an id, not a position: the list is now 0, 2, 3, and it is the hero with
        // id 2 whose keys are gone afterwards.
        Hub.RemovePlayer(2);
        Hub.SaveDataPlayer();                               // his data must not pass to another hero
        Assert.DoesNotContain(Player.listPlayerCreated, slot => slot.dataPlayer?.listDataPowerUpMap.Exists(power => power.total > 0) == true);
        Assert.False(Settings.Has("dataPlayerObscured2") || Settings.Has("dataPlayer2"));
        // Removing the selected hero moves the selection back to the first slot and leaves
        // purchases not ready.
        Assert.Equal((0, 0, 0, false), (Hub.selectedSlotIndex, Hub.selectedSlotId, Hub.selectedHeroId, Wallet.IsReadyForPurchases));
        Hub.RemovePlayer(3);
        Hub.CreateHero(0, "new");                           // gets a new id, not that of the removed hero
        Assert.Equal([0, 4], Player.listPlayerCreated.Select(slot => slot.indexCreate));
    }

    [Fact]
    public void Each_hero_uses_his_own_experience_table()
    {
        // Only hero 1 gets this flat table of 10 experience per level, and it is in place before
        // Play. The 500 entries are one shared object, so changing one would change them all.
        Data.heroCollection.ListHero[1]._listDataLevel = [.. Enumerable.Repeat(new DataLevel { NextExp = 10 }, 500)];
        Play();
        Hub.CreateHero(1, "Ben");
        // Read while the first hero is still selected, to show below that his requirement isn't
        // 10.
        float first = Hub.HeroLv.ExpRequired;
        Hub.SelectPlayerStartGame(1);
        Assert.Equal(10, Hub.HeroLv.ExpRequired);
        Assert.NotEqual(10, first);
        // With 10 needed per level, 25 experience gives 25 - 10 - 10 = 5, so the hero ends at
        // level 2 with 5 left. The slot's copy of the level must follow.
        Wallet.AddResource(Coins(TypeResourcesValue.EXP, 25), save: true);
        Assert.Equal((2, 5, 2), (Hero.Level, Hero.Exp, Player.listPlayerCreated[1].LvPlayer));
    }

    [Fact]
    public void Level_bonus_is_paid_when_no_window_is_open()
    {
        Play();
        var heard = Events(EventID.LevelUp);
        // Bonuses are paid from this number on, so those below 8 count as paid already.
        Hero.bonusLevelUp = 8;
        Hub.UpdateLevelPlayer(10, 0);
        // Repeating the same level raises the event and LevelReach_10 again, but "level 10" is
        // reported only for the real change.
        Hub.UpdateLevelPlayer(10, 0);
        Assert.Equal(2, heard.Count);
        Assert.Equal(["level 10", "LevelReach_10", "LevelReach_10"], statistics.Heard);
        bool done = false;
        // While the game is busy the bonus waits, even for two seconds. It is paid soon after the
        // busy state ends, without a second call to CheckLevelUp.
        profileNeeds.Busy = true;
        Hub.CheckLevelUp(() => done = true);
        RunFor(2);
        Assert.Empty(profileNeeds.Bonuses);
        profileNeeds.Busy = false;
        RunFor(0.1f);
        // The second number is the level plus one, so level 10 gives 11. It is then stored as the
        // start of the next bonus, which keeps a range from being paid twice.
        Assert.Equal([(8, 11)], profileNeeds.Bonuses);
        Assert.Equal((11, true, true), (Hero.bonusLevelUp, Player.bonusLevelUp >= 11, done));
    }

    [Fact]
    public void First_level_up_pays_a_bonus()
    {
        Play();
        // The lowest case of the same rule: level 1 on a new profile pays from 1 to 2.
        Hub.UpdateLevelPlayer(1, 0);
        Hub.CheckLevelUp();
        RunFor(1.1f);
        Assert.Equal([(1, 2)], profileNeeds.Bonuses);
    }

    [Fact]
    public void Invalid_skills_are_reset_and_refunded_in_one_save()
    {
        Play();
        long gold = Wallet.GetResourceGold();
        // All three entries are cleared on the next load, but only the first two bring gold back.
        // The refund for skill 20 is zero.
        Hero.skillData = [new(indexSkill: 0, level: 2, indexSelect: 1, isEquip: true, isSelect: true),
            new(indexSkill: 5, level: 1, indexSelect: 6, isEquip: true, isSelect: true),
            new(indexSkill: 20, level: 3, indexSelect: 0, isEquip: true, isSelect: false)];
        // The refund is worked out while the skills still exist, because the list is empty after
        // the next start.
        int paid = Hub.GetGoldRefundForSkill(0) + Hub.GetGoldRefundForSkill(5);
        Assert.True(paid > 0 && Hub.GetGoldRefundForSkill(20) == 0);
        Hub.SaveDataToLocal();
        Restart();
        Play();
        Assert.Equal((true, 0, 0), (Hub.isResetSkill, Hero.skillData.Count, Hub.goldRefund));
        // The test itself saves nothing after the reset. This second start therefore proves that
        // the empty list and the refund were both stored, and that the refund isn't paid again.
        Restart();
        Play();
        Assert.Equal((false, gold + paid), (Hub.isResetSkill, Wallet.GetResourceGold()));
    }

    [Theory]
    [InlineData(40, 17.5, 43, 150)]      // three points, and half of the next interval
    [InlineData(99, 60, 100, 300)]
    [InlineData(100, 60, 100, 300)]
    [InlineData(40, -60, 40, 300)]       // the clock was set back
    [InlineData(40, 0, 40, 300)]
    public void Stamina_regenerates_with_time(int stamina, double minutesAgo, int expected, int secondsLeft)
    {
        Play();
        // One point returns every five minutes. After 17.5 minutes, 40 becomes 43, the remaining
        // 2.5 minutes count towards the next point, and 150 seconds are left.
        Data.maxTimeCDStamina = new(0, 5, 0);
        // Amount and time stamp are set directly, so the first CheckStamina has to do the whole
        // calculation.
        Wallet.GetResource<UserResourceItem<ItemResources>>(TypeResources.Resources)!.AddOrOverrideValue((int)TypeResourcesValue.Stamina, stamina);
        Player.timeSaveStamina = new(today.AddMinutes(-minutesAgo));
        for (int i = 0; i < 2; i++)      // a second call changes nothing
        {
            var left = Hub.CheckStamina();
            Assert.Equal((expected, secondsLeft), (Wallet.GetResourceStamina(), left.Minutes * 60 + left.Second));
        }
        // Letting exactly the reported time pass must give one more point, capped at 100. With the
        // clock set back this also shows that counting restarted from the current time, not from
        // the stamp in the future.
        today = today.AddSeconds(secondsLeft);
        Hub.CheckStamina();
        Assert.Equal(Math.Min(100, expected + 1), Wallet.GetResourceStamina());
    }

    [Fact]
    public void Stamina_may_exceed_the_limit_and_regenerates_once_below_it()
    {
        Play();
        // Taking more than there is leaves zero, not a negative number, which gives the additions
        // below a known start.
        Hub.SubStatmina(int.MaxValue);
        // UpdateStamina adds to the amount and doesn't replace it: 98 + 5 = 103, which is above
        // the limit and counts as full.
        Hub.UpdateStamina(98);
        Hub.UpdateStamina(5);
        Assert.Equal((103, true), (Wallet.GetResourceStamina(), Hub.IsFullStamina()));
        today = today.AddMinutes(1);
        // This takes 103 down to 93, below the limit, so the regeneration period starts now.
        Hub.SubStatmina(10);
        var since = Player.timeSaveStamina.DateTime;
        today = today.AddMinutes(1);
        Hub.SubStatmina(5);
        // Two checks in one: the period began at the first subtraction, one minute ago, and the
        // second subtraction didn't restart it. Restarting it would cost the player the time
        // already waited.
        Assert.Equal((today.AddMinutes(-1), since), (since, Player.timeSaveStamina.DateTime));
    }

    [Fact]
    public void Sixth_gift_of_a_day_has_a_cooldown()
    {
        Play();
        Data.maxTimeCDGift = new(1, 30, 0);
        for (int i = 1; i <= 6; i++)
        {
            // Checked before each claim, so the first five start no cooldown and only the sixth
            // does.
            Assert.False(Hub.cdGift);
            Hub.ClaimGift();
        }
        Assert.True(Hub.cdGift);
        today = today.AddMinutes(10);
        var left = Hub.CheckGift();
        Assert.Equal((1, 20, true), (left.Hours, left.Minutes, Hub.cdGift));
        // Together with the ten minutes above this makes exactly 90, the full cooldown. The end
        // itself already counts as over.
        today = today.AddMinutes(80);
        Assert.True(Hub.CheckGift().IsNever && !Hub.cdGift);
        // The end of the cooldown doesn't reset the daily count.
        Assert.Equal(6, Settings.GetInt("CountGriftVideo"));
    }

    [Theory]
    [InlineData(0, 6)]
    [InlineData(31, 0)]                                     // the same day of another month
    public void Gift_counter_is_reset_each_day(int daysLater, int count)
    {
        Play();
        // The day is taken as the game itself stores it, so the test doesn't depend on how it is
        // encoded.
        int day = Settings.GetInt("DayGriftVideo");
        today = today.AddDays(daysLater);
        Begin();
        (string, int)[] kept = [("DayGriftVideo", day), ("CountGriftVideo", 6)];
        // The old values are written after Begin and before Play, because loading is when the
        // stored day is compared with the current one.
        foreach (var (key, value) in kept) Settings.SetInt(key, value);
        Play();
        Assert.Equal(count, Settings.GetInt("CountGriftVideo"));
    }

    [Fact]
    public void Daily_reward_depends_on_the_server_date()
    {
        Play();
        // Without the server's time nothing can be claimed: the player gets a message, the counter
        // stays at 0, and the reward is shown as collected.
        Hub.ClampDailyReward();
        Assert.Equal((true, 0, UtilityGame.DisconnectServer), (Hub.IsCollectedDailyReward(), Player.dayCollectR, profileNeeds.Said[0]));
        UtilityGame.currentTimeServerTimeZoneZero = new(2026, 5, 3, 1, 0, 0);
        UtilityGame.haveTimeServer = true;
        Assert.False(Hub.IsCollectedDailyReward());
        Hub.ClampDailyReward();
        Assert.Equal((true, 1, "DailyReward_1"), (Hub.IsCollectedDailyReward(), Player.dayCollectR, statistics.Heard[^1]));
        Player.dayCollectR = 30;
        // The date hasn't changed since the last claim, and the counter must stay at 30.
        Hub.ClampDailyReward();
        Assert.Equal(30, Player.dayCollectR);
    }

    /// <summary>
    /// The same steps run for gold and for experience, and the other multiplier must stay at 1
    /// throughout.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Limited_multiplier_expires(bool isForGold)
    {
        Play();
        // The second argument is the number of days, and 0 makes the multiplier permanent.
        Action<int, int> set = isForGold ? Hub.SetRatioGold : Hub.SetRatioExp;
        (int This, int Other) Ratios() => isForGold ? (Hub.GetRatioGold(), Hub.GetRatioExp()) : (Hub.GetRatioExp(), Hub.GetRatioGold());
        set(3, 0);
        set(2, 0);
        set(5, 3);
        today = today.AddDays(2);
        set(5, 3);                                          // extends the period
        set(4, 0);                                          // permanent, but lower than the limited one
        // The second limited call came on day 2 and ends on day 5: three days from that call, not
        // added to the day that was left. Day 4.9 still gives 5, and day 5.1 falls back to the
        // permanent 4.
        today = today.AddDays(2.9);
        Assert.Equal((5, 1), Ratios());
        today = today.AddDays(0.2);
        Assert.Equal((4, 1), Ratios());
        Assert.Equal(1, isForGold ? Player.limitedRatioGold : Player.limitedRatioExp);
        Assert.False(Settings.Has("ExpiryDateLimitedGoldRatio") || Settings.Has("ExpiryDateLimitedExpRatio"));
    }

    [Fact]
    public void Raids_have_separate_best_times_and_heroes_separate_costumes()
    {
        Play();
        Hub.CreateHero(1, "Ben");
        // Raid 0 is backed by the gold list, 1 by experience and 2 by items. Different values show
        // that each call returns its own stored list, not a copy.
        for (int raid = 0; raid < 3; raid++) Player.GetBestTimeRaid(raid)[0] = 10 + raid;
        Assert.Equal((10, 11, 12), (Player.listBestTimeGold[0], Player.listBestTimeExp[0], Player.listBestTimeItem[0]));
        Hub.SelectPlayerStartGame(1);
        Hub.SetEquipSkin(3);
        // The costume is kept both in the slot and in the hero's own data. Both must change for
        // the selected hero, and neither for the other one.
        Assert.Equal([(false, false), (true, true)], Player.listPlayerCreated.Select(slot => (slot.activeSkinId == 3, slot.dataPlayer!.activeSkinId == 3)));
    }

    /// <summary>Bets are counted for all heroes together: only the first hero that starts a new season resets them.</summary>
    [Fact]
    public void New_season_of_duels_resets_statistics_and_bets()
    {
        Play();
        var bets = Hub.dataAccount.betData;
        // won is 0 when the bets must be cleared and 1 when they must stay. Season 5 clears them,
        // a second call for season 5 leaves 1, 2, 3, 4, and season 6 clears them again.
        foreach (var (session, won) in new[] { (5, 0), (5, 1), (6, 0) })
        {
            Hero.EloWeek = 1234;
            Hero.EloLifeTime = 1500;
            Hero.SoulStreak = 1;
            Hero.battleWin = 2;
            Hero.battleLose = 3;
            Hero.battleQuit = 4;
            Hero.battleStreak = 5;
            Hero.isPlayingBattlePVP = true;
            Hero.soulBet = 6;
            Hero.goldBet = 7;
            bets.totalGoldBetWin = 1;
            bets.totalGoldBetLose = 2;
            bets.totalSoulBetWin = 3;
            bets.totalSoulBetLose = 4;
            Hub.ResetDataSessionPVP(session);
            // The hero in memory and the one loaded from storage are both checked, so the reset
            // has to save as well. The lifetime rating is the one value that stays.
            foreach (var hero in new[] { Hero, UtilityGame.LoadDataPlayer(0) })
            {
                Assert.Equal((1000, 1500, 0, 0, 0, 0), (hero.EloWeek, hero.EloLifeTime, hero.SoulStreak, hero.battleWin, hero.battleLose, hero.battleQuit));
                Assert.Equal((0, false, 0, 0), (hero.battleStreak, hero.isPlayingBattlePVP, hero.soulBet, hero.goldBet));
            }
            Assert.Equal((won, 2 * won, 3 * won, 4 * won), (bets.totalGoldBetWin, bets.totalGoldBetLose, bets.totalSoulBetWin, bets.totalSoulBetLose));
        }
    }

    /// <summary>The message appears once, in the next scene. During a tutorial it is dropped.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Reward_for_an_ad_is_announced_in_the_next_scene(bool isInLesson)
    {
        Play();
        Hub.isNotiReceiveSoulAds = true;
        profileNeeds.Tutorial = isInLesson;
        // The tutorial ends after the first visit. If the message were only postponed, it would
        // appear on the second visit and the test would fail.
        for (int visit = 0; visit < 2; visit++)
        {
            stage.Scenes.Load("scene");
            RunFor(5);
            profileNeeds.Tutorial = false;
        }
        Assert.Equal(isInLesson ? [] : [Localize.GetLocalizedString("receive_soul_for_the_ads")], profileNeeds.Said);
    }

    [Fact]
    public void Boolean_settings_are_on_only_for_the_value_1()
    {
        // Read before anything is stored, so these are the defaults.
        Assert.Equal((60, true), (Hub.Quality, Hub.IsEnableAutoButton));
        Settings.SetInt("IsEnableAutoButton", 2);
        Hub.IsEnableNotiBeforeEndLimitedOffer = false;
        Assert.Equal((false, true, false), (Hub.IsEnableAutoButton, Hub.IsEnableNotiFullStamina, Hub.IsEnableNotiBeforeEndLimitedOffer));
    }

    [Fact]
    public void Starting_the_play_time_counter_twice_counts_once()
    {
        Play();
        Hub.StartTimeSlotPlay();
        Hub.StartTimeSlotPlay();
        // 125 seconds are two full minutes. Two counters running side by side would reach 250
        // seconds and report four.
        RunFor(125);
        Assert.Equal(2, Counter.allTimeCounterData.TotalPlayedTimeMinutes);
    }

    [Fact]
    public void Nothing_is_saved_before_the_profile_is_loaded()
    {
        Play();
        Wallet.AddResource(Coins(TypeResourcesValue.Gold, 5), save: true);
        // There is no Play after this, so the profile in memory is still unloaded when the save is
        // requested.
        Restart();
        var text = Settings.GetText(UtilityGame.DataCreatePlayerObscured);
        Hub.SaveDataToLocalAllSlot();
        // One more frame runs, so a save that was put off until the next update would be noticed
        // too.
        stage.Update();
        Assert.Equal(text, Settings.GetText(UtilityGame.DataCreatePlayerObscured));
    }
}
