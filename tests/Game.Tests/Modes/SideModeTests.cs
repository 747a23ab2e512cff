/*
 * Plays or cuts short matches of the side modes and compares the match with the player's record
 * and wallet. Raid, Theatre, Night and Begin first store the settings of a match in
 * DataSceneManager and then call Open, which sets the hero, loads the scene and returns the
 * running mode. The settings have to be stored before the scene loads, and so do changes to
 * records or balance tables that the match should start with. From there a test lets a SideFighter
 * play through Fight, waits with Until, or ends the match directly with GameOver. Rewards are
 * mostly checked once canBackToMenu is true.
 */
using Krelo.Ai;
using Krelo.Balance;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Modes;
using Krelo.Online;
using Krelo.Profile;

namespace Krelo.Tests.Modes;

/// <summary>Raids, survival mode and trick mode, played to their end.</summary>
public class SideModeTests : MatchTestBase
{
    static GameManager Hub => GameManager.Instance;
    static DataPlayer Record => Hub.currentDataPlayer!;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    T Open<T>(NameScene scene, int level, int gear) where T : ManagerModeBase
    {
        // One gear level goes into four fields. The second and fourth numbers of sl rise by one
        // per ten levels, starting at level 16: level 60 gives (60 - 6) / 10 = 5, and level 10
        // gives 0. Max keeps them from going negative for very low levels.
        DataSceneManager.Instance.dataPlayer = new() { l = level, w = gear, a = gear, r = gear, v = gear,
            sl = [100, Math.Max(0, level - 6) / 10, 400, Math.Max(0, level - 6) / 10] };
        var load = stage.Scenes.Load(scene.ToString())!;
        Until(() => load.IsDone, 30);
        // The cast also checks that the scene has started the expected mode.
        return (T)ManagerModeBase.Instance!;
    }

    ManagerRaidMode Raid(int raid, int step, int level, int gear)
    {
        // Raid and step are indexes from 0. The difficulty is taken from the room itself, so that
        // the settings can't contradict the table.
        var room = MapLevelManager.Instance.listRaidMap[raid].listMapState[step];
        DataSceneManager.Instance.SaveDataRaid(room.typeMap, raid, step, 1, 1, 0);
        return Open<ManagerRaidMode>(NameScene.gameplayRaidMode, level, gear);
    }

    ManagerTrickMode Theatre(int level, int gear, bool isSkip = false)
    {
        DataSceneManager.Instance.SaveDataTrickMode([], 1, 1, 0, isSkip: isSkip);
        return Open<ManagerTrickMode>(NameScene.gameplayTrickGameMode, level, gear);
    }

    ManagerSurvivalMode Night(int level, int gear, ManagerSurvivalMode.Shortcut? shortcut = null, bool isFilmed = false)
    {
        DataSceneManager.Instance.SaveDataSurvival([], 1, 1, 0, isFilmed, shortcut);
        return Open<ManagerSurvivalMode>(NameScene.gameplayServivalMode, level, gear);
    }

    void Fight(Func<bool> done, float maxSeconds)
    {
        // One fighter serves the whole match. It acts before each check of the goal, so it also
        // plays in the step in which the goal is reached.
        var fighter = new SideFighter(stage);
        Until(() =>
        {
            fighter.Play();
            return done();
        }, maxSeconds);
    }

    [Fact]
    public void Raid_recommends_the_power_of_the_stage_with_the_same_enemies()
    {
        string Crowd(string name) => File.ReadAllText(Path.Combine(Folders.Content, "tables", name + ".csv"));
        // The full text of a spawn table is the key, so a raid finds the campaign stages whose
        // enemies are exactly the same. Place 0 reads the table of map 1, stage 01. Several stages
        // may share a key.
        var stages = Enumerable.Range(0, StagePlan.Places)
            .ToLookup(place => Crowd($"stages/spawn_map{place / Curve.Stages + 1}_stage{place % Curve.Stages + 1:00}"));
        // A raid without a matching stage adds no row here, which is why the test also demands
        // that the result isn't empty. A raid that matches several stages is compared with each of
        // them.
        var raids = from raid in Enumerable.Range(0, 3) from step in Enumerable.Range(0, SidePlan.RaidLevels.Length)
                    from place in stages[Crowd($"raids/spawn_{raid}_{step + 1:00}")]
                    let row = MapLevelManager.Instance.listRaidMap[raid].listMapState[step]
                    select row.battleP / (float)StagePower.Of(row.typeMap, place / Curve.Stages, place % Curve.Stages);
        Assert.NotEmpty(raids);
        Assert.All(raids, share => Assert.InRange(share, 0.9f, 1.1f));
    }

    [Fact]
    public void Raid_keeps_its_best_time_and_pays_its_reward()
    {
        // The match is won later than this, so the stored 20 seconds must survive the victory.
        Hub.dataPlayerCreated.GetBestTimeRaid(0)[0] = 20;                      // faster than this match
        var match = Raid(0, 0, level: 40, 30);
        long gold = Wallet.GetResourceGold();
        Fight(() => match.canBackToMenu, 400);
        Assert.True(match.isWinGame);
        Assert.Equal(20, Hub.dataPlayerCreated.GetBestTimeRaid(0)[0]);
        // The wallet gets the gold found in the match plus the first reward of the room, whose
        // value is counted as gold here.
        Assert.Equal(gold + match.goldEndGame + MapLevelManager.Instance.listRaidMap[0].listMapState[0].reward[0].value, Wallet.GetResourceGold());
    }

    [Fact]
    public void Lost_raid_has_no_revival_and_does_not_affect_the_campaign()
    {
        var match = Raid(0, 9, level: 1, 0);
        long gold = Wallet.GetResourceGold();
        match.GameOver(isEnemy: false);
        Until(() => match.canBackToMenu, 20);
        // Gold is unchanged, and the -1 shows that no campaign stage was noted as lost.
        Assert.Equal((false, gold, -1), (match.isWinGame, Wallet.GetResourceGold(), Record.stageIdLose));
    }

    [Fact]
    public void Survival_pays_for_the_survived_time()
    {
        var sent = new List<(RankType, int)>();
        var match = Night(12, 6);
        // Added once the match is open and before the fight, so that the result sent at the end is
        // caught. The list also reveals a result that is sent twice.
        stage.Service<RankHelper>().Sent += (type, value, _) => sent.Add((type, value));
        Fight(() => match.canBackToMenu, 1500);
        int time = match.TotalTimePlay;
        Assert.Equal([(RankType.Survival, time)], sent);
        // The same time is kept in three places: as the start of a later shortcut, as the best
        // time in minutes and seconds, and in the result that was sent.
        Assert.Equal(time, Record.skipTime);
        Assert.Equal(time, UtilityGame.ConvertSecond(Record.timeBestSurvival));
        Assert.Equal((int)ObjectDataManager.Instance.survivalPrize.GetPrize(time).X, match.bonusGold);
        Wait(3);
        Assert.Equal(time, match.TotalTimePlay);           // the clock has stopped
    }

    /// <summary>
    /// Up to 20 minutes the amounts follow one rule: 150 for the first minute and 80 for each full
    /// half minute after it. So 89 seconds still pay 150, 90 pay 230, and 300 pay 150 + 8 * 80 =
    /// 790. At 31 minutes this rule would give 4950, but 6000 are expected.
    /// </summary>
    [Theory]
    [InlineData(30, 150), InlineData(60, 150), InlineData(89, 150), InlineData(90, 230), InlineData(5 * 60, 790), InlineData(10 * 60, 1590),
        InlineData(20 * 60, 3190), InlineData(31 * 60, 6000)]
    public void Longer_survival_pays_more_gold(int seconds, int gold) =>
        Assert.Equal(gold, ObjectDataManager.Instance.survivalPrize.GetPrize(seconds).X);

    [Fact]
    public void Survival_ends_with_too_many_enemies_on_the_field()
    {
        var match = Night(200, 100);
        // No fighter plays here, so the enemies pile up until the lowered limit of 3 ends the
        // match. The hero is strong enough to outlast them.
        match.enemyOverNumber = 3;
        Until(() => match.isFinishGame, 60);
        Assert.Equal((TypeGameOver.EnemiesOver, 3), (match.typeGameOver, match.CountEnemiesInMap));
    }

    [Fact]
    public void Survival_shortcut_starts_at_the_stored_time()
    {
        var match = Night(60, 20, new() { isUsedSkip = true, skipTime = 400, skipGold = 900, skipExp = 50 });
        // The skipped gold is in the purse from the start, and the clock begins at 400 instead of
        // 0.
        Assert.Equal((400, 900), (match.TotalTimePlay, match.goldEndGame));
        Wait(1.5f);
        // The 50 skipped experience points don't appear among those gained in this match.
        Assert.Equal(0, match.expEndGame);
        Until(() => match.listEnemies.Count > 4, 20);      // all kinds of enemies that appear before this time spawn at once
    }

    [Theory, InlineData(0), InlineData(360)]
    public void Survival_enemies_grow_with_played_and_skipped_time(int skipped)
    {
        // The row is changed before the match opens. Each stat gets its own interval and its own
        // increase, so that mixing up two of them changes the result.
        var row = ObjectDataManager.Instance.listSurvivalEnemies[0];
        row.firstSpawn = 1;
        row.spawnFrequency = 1000;
        row.numberMonster = 1;
        row.timeIncreaseAtk = 2;
        row.timeIncreaseDef = 3;
        row.timeIncreaseHp = 4;
        row.timeIncreaseGold = 5;
        row.timeIncreaseExp = 6;
        row.atkIncrease = 1;
        row.defIncrease = 7;
        row.hpIncrease = 11;
        row.goldIncrease = 13;
        row.expIncrease = 17;
        var match = Night(60, 20, skipped > 0 ? new() { isUsedSkip = true, skipTime = skipped } : null);
        EnemySurvivalData? enemy = null;
        // Keeps the latest enemy that belongs to the changed row and ignores the other kinds.
        match.RegisterListener(EventID.SpawnEnemySurvival, (_, one) => enemy = one is EnemySurvivalData { id: var id } first && id == row.id ? first : enemy);
        Until(() => match.TotalTimePlay == skipped + 12 && enemy != null, 30);
        int time = match.TotalTimePlay;
        // Whole intervals count, so the integer division comes first. At 12 seconds the gold is 12
        // / 5 * 13 = 26 and the health 12 / 4 * 11 = 33. With 360 skipped seconds the time is 372,
        // and the health 93 * 11 = 1023.
        Assert.Equal((time / 2, time / 3 * 7, time / 4 * 11, time / 5 * 13, time / 6 * 17), (enemy!.atk, enemy.def, enemy.hp, enemy.gold, enemy.exp));
    }

    [Fact]
    public void Survival_shortcut_pays_its_rewards_once()
    {
        Record.skipTime = 400;
        Record.skipGold = 900;
        Record.skipExp = 7000;
        var match = Night(60, 20, new() { isUsedSkip = true, skipTime = 400, skipGold = 900, skipExp = 7000 });
        // Opening the match uses up the stored gold and experience, while the time stays
        // available.
        Assert.Equal((400, 0, 0), (Record.skipTime, Record.skipGold, Record.skipExp));
        match.TotalTimePlay++;
        match.AddValueResourcesCommon(TypeResourcesValue.Gold, 10);
        match.GrowEXPGet(800);
        match.GameOver(isEnemy: false);
        Until(() => match.canBackToMenu, 20);
        // Only what was earned after the shortcut is stored for the next one: 10 gold and 800
        // experience, without the 900 and 7000 from before. The time is the total, 400 + 1.
        Assert.Equal((401, 10, 800), (Record.skipTime, Record.skipGold, Record.skipExp));
    }

    [Fact]
    public void Hitting_the_lever_starts_the_next_round_of_trick_mode()
    {
        var match = Theatre(60, 30);
        var fighter = new SideFighter(stage);
        match.CheatRound(1);
        Until(() =>
        {
            fighter.Play();
            return match.Round == 3;
        }, maxSeconds: 400);
        Assert.Equal(3, Record.roundBestTrickMode);
        // A difficulty must have been drawn by the wheel on the way to this round.
        Assert.NotEqual(TypeLevelMap.None, match.difficult);
    }

    [Fact]
    public void Auto_play_continues_with_the_next_round_of_trick_mode_and_its_music()
    {
        var match = Theatre(60, 30);
        // The game's own auto play controls the hero, so no SideFighter is needed to get to round
        // 3.
        match.mController.autoController.SetAutoPlayer(true);
        match.CheatRound(1);
        Until(() => match.Round == 3, 400);
        var music = stage.Service<Sound>().RequestedSounds.Where(sound => sound.StartsWith("trick_")).ToList();
        // Only the last two tracks matter, since opening the match may have requested others
        // before them.
        Assert.Equal(["trick_wheel", "trick_fight"], music[^2..]);
    }

    [Theory]
    [InlineData(3)]
    [InlineData(1)]
    [InlineData(0)]
    public void Last_wheel_multiplies_the_rewards_once(int factor)
    {
        var match = Theatre(10, 5);
        match.AddValueResourcesCommon(TypeResourcesValue.Gold, 100);
        match.AddAccessory(TypeResources.Materials, 0, 2);
        match.AddAccessory(TypeResources.Recipes, 1, 2);
        // Read before autosave pays anything, so the expected amounts below cover the whole purse,
        // including the part credited early.
        long gold = Wallet.GetResourceGold(), straw = Wallet.GetCountItemByIdItem(TypeResources.Materials, 0);
        Until(() => Wallet.GetResourceGold() == gold + 100, 11);               // autosave credits this part during the match, the rest follows at its end
        match.AddValueResourcesCommon(TypeResourcesValue.Gold, 30);
        match.GameOver(isEnemy: false);
        Until(() => match.canBackToMenu, 20);
        // With factor 3 the wallet ends 130 * 3 = 390 above the start. With factor 0 it ends at
        // the start, so even the 100 that autosave has already credited must be taken back.
        if (factor > 0) match.RewardSpin(factor); else match.UnLuckySpin();
        match.RewardSpin(5);                               // ignored: the wheel turns only once
        match.BackMenu();
        Assert.Equal((gold + 130 * factor, straw + 2 * factor), (Wallet.GetResourceGold(), Wallet.GetCountItemByIdItem(TypeResources.Materials, 0)));
        // No earlier count is added, so this relies on a new player owning none of these recipes.
        Assert.Equal(2 * factor, Wallet.GetCountItemByIdItem(TypeResources.Recipes, 1));
    }

    [Fact]
    public void Leaving_trick_mode_without_the_last_wheel_keeps_the_purse()
    {
        var match = Theatre(10, 5);
        match.AddValueResourcesCommon(TypeResourcesValue.Gold, 100);
        // No frame has run since the gold was found, so the 100 aren't in the wallet yet.
        long gold = Wallet.GetResourceGold();
        match.GameOver(isEnemy: false);
        Until(() => match.canBackToMenu, 20);
        match.BackMenu();
        // A second press must not pay the purse again.
        match.BackMenu();
        Assert.Equal(gold + 100, Wallet.GetResourceGold());
        Assert.Equal(1, Record.skipRoundTrickMode);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Skipped_time_is_not_charged_as_auto_play_time(bool isNight)
    {
        // The auto play budget is set before the match opens, together with the stored round and
        // time from which trick mode takes its skip. Survival gets its skipped time through the
        // shortcut instead.
        Wallet.TotalTimeAuto = 1000;
        (Record.skipRoundTrickMode, Record.skipTimeTrickMode) = (4, 600);
        ManagerModeBase match = isNight ? Night(10, 5, new() { isUsedSkip = true, skipTime = 600 }) : Theatre(10, 5, isSkip: true);
        match.TotalTimePlay += 20;
        match.GameOver(isEnemy: false);
        Until(() => match.canBackToMenu, 20);
        // The clock shows 600 skipped and 20 played seconds, but only the 20 are taken from the
        // budget: 1000 - 20 = 980.
        Assert.Equal((620, 980), (match.TotalTimePlay, Wallet.TotalTimeAuto));
    }

    [Fact]
    public void Power_ups_of_an_ad_raise_the_stats()
    {
        (float, float, float) Strength(bool isFilmed)
        {
            // Each call opens a new match, so the two results differ only by the power-ups.
            var stat = Night(10, 5, isFilmed: isFilmed).mController.stat;
            return (stat.physicalDamage.FinalValue, stat.physicalDefense.FinalValue, stat.health.GetFinal());
        }
        var (attack, defence, health) = Strength(isFilmed: false);
        var fed = Strength(isFilmed: true);
        // The ratio is compared after rounding to two decimals, so 1.204 passes and 1.21 doesn't.
        Assert.Equal(1.2, fed.Item1 / attack, 2);
        Assert.Equal(1.2, fed.Item2 / defence, 2);
        Assert.Equal(1.2, fed.Item3 / health, 2);
    }

    /// <summary>Enemies are scaled to the hero, but less than he grows with better equipment, and not at all with power-ups. Otherwise neither would
    /// pay.</summary>
    [Theory]
    [InlineData(20, true, false), InlineData(20, false, true), InlineData(12, false, false), InlineData(26, false, false)]
    public void Power_ups_and_better_equipment_help_in_survival(int gear, bool isFed, bool isFilmed)
    {
        (float Hero, float Night) Strength(int gear, bool isFed, bool isFilmed)
        {
            DataSceneManager.Instance.SaveDataSurvival([isFed, isFed, isFed, isFed], 1, 1, 0, isFilmed);
            var match = Open<ManagerSurvivalMode>(NameScene.gameplayServivalMode, level: 69, gear);
            // The factor of the enemies is read only after the first of them has appeared.
            Until(() => match.listEnemies.Count > 0, 20);
            var stat = match.mController.stat;
            return (Power.Of(stat.physicalDamage.GetFinal(), stat.physicalDefense.FinalValue, stat.health.GetFinal()), 1 + match.BuffMultiStatsEnemy);
        }
        var usual = Strength(gear: 20, isFed: false, isFilmed: false);
        var now = Strength(gear, isFed, isFilmed);
        // Logarithms make gains and losses comparable. If the hero grows by 1.5 and the enemies by
        // 1.2, the share is 0.18 / 0.41, about 0.45, and passes. With weaker equipment both
        // logarithms are negative, and the share stays positive.
        float more = MathF.Log(now.Hero / usual.Hero), stronger = MathF.Log(now.Night / usual.Night);
        // The hero's power must change by a factor between about 1.1 and 2.7, up or down. This
        // also keeps the division below away from zero.
        Assert.InRange(MathF.Abs(more), 0.1f, 1);
        // At gear 20 only power-ups differ from the usual match, so the enemies must not react.
        // Other gear may pass on at most 60 percent of the change.
        Assert.InRange(stronger / more, 0, gear == 20 ? 0.001f : 0.6f);
    }

    [Fact]
    public void Round_without_enemies_ends_at_once_and_only_once()
    {
        var match = Theatre(10, 5);
        var map = (ManagerMapTrickMode)ManagerMapBase.Instance;
        // An empty list leaves nobody to kill, so the round has to advance within this call,
        // without a frame in between.
        map.SpawnEnemyMap([]);
        Assert.Equal(2, match.Round);
        map.EnemyDie(map.SpawnPoint.SpawnEnemy(0, level: 0, isSpec: false));                  // an enemy that dies after the end of the round
        Assert.Equal(2, match.Round);
    }

    [Fact]
    public void Enemy_in_trick_mode_has_the_stats_that_it_was_assigned()
    {
        Theatre(10, 5);
        var spawner = ((ManagerMapTrickMode)ManagerMapBase.Instance).SpawnPoint;
        // Maps enemy 0 to the configuration 9, from which the expected health is then taken.
        spawner.randomIdEnemy = new() { [0] = 9 };
        var enemy = spawner.SpawnEnemy(0, level: 2, isSpec: false);
        var data = ObjectDataManager.Instance;
        // The base health is the sum of two tables: the entry with index 2 for this enemy's level
        // and the health that the round data adds.
        Assert.Equal(data.dataLevelConfigPVE[9].dataState[0].dataLevel[2].HpMax + data.statEnemyRoundData.GetEnemyDataById(9)!.hp, enemy.stat.health.BaseValue);
        // The enemy must start with full health. Raising the maximum after filling it would give
        // less than 1.
        Assert.Equal(1, enemy.stat.health.GetPercent());
    }

    [Fact]
    public void Each_drawn_difficulty_makes_the_enemies_stronger()
    {
        var match = Theatre(10, 5);
        var spawner = ((ManagerMapTrickMode)ManagerMapBase.Instance).SpawnPoint;
        float Strength(TypeLevelMap drawn)
        {
            match.difficult = drawn;
            // Clears the data held for the difficulty drawn before, so that the next enemy is
            // built for the new one.
            match.dataGameDifficult = null;
            return spawner.SpawnEnemy(0, level: 2, isSpec: false).stat.health.GetFinal();
        }
        float[] drawn = [.. new[] { TypeLevelMap.Normal, TypeLevelMap.Hard, TypeLevelMap.Extreme, TypeLevelMap.Nightmare, TypeLevelMap.Hell }.Select(Strength)];
        // Distinct makes this a strict check: two equal strengths would shorten the expected list,
        // and a falling one would change its order.
        Assert.Equal(drawn.Distinct().Order(), drawn);
        Assert.InRange(drawn[^1] / drawn[0], 2, 3);        // even the highest one may be drawn in the first round
    }

    /// <summary>Starts a match of the mode with the given factors for gold and experience.</summary>
    ManagerModeBase Begin(NameScene scene, int gold, int exp)
    {
        var set = DataSceneManager.Instance;
        switch (scene)
        {
            case NameScene.gameplayServivalMode: set.SaveDataSurvival([], gold, exp, 0); break;
            case NameScene.gameplayTrickGameMode: set.SaveDataTrickMode([], gold, exp, 0); break;
            case NameScene.gameplayRaidMode: set.SaveDataRaid(TypeLevelMap.Normal, 0, 2, gold, exp, 0); break;
            // Campaign matches take this branch. The stage index of 3 and the room index of 2
            // above count from 0.
            default: set.SaveDataPVE(TypeLevelMap.Normal, 0, 3, 0, gold, exp, 0); break;
        }
        return Open<ManagerModeBase>(scene, level: 10, 5);
    }

    /// <summary>Different factors, so that the test notices if they are swapped.</summary>
    [Theory, InlineData(NameScene.gameplayServivalMode), InlineData(NameScene.gameplayTrickGameMode), InlineData(NameScene.gameplayRaidMode),
        InlineData(NameScene.gameplayPVEMode)]
    public void Event_factors_multiply_gold_and_experience(NameScene scene)
    {
        var hero = Begin(scene, 3, 5).mController.statPlayer;
        // A drop of 10 gold becomes 10 * 3 = 30. Experience has its own calculation, which gives
        // 40 for 10 points at a factor of 5.
        Assert.Equal((30, 40), (hero.addGoldDrop.GetFinal(10), hero.addExpRecieve.GetFinalExp(10)));
    }

    [Theory]
    [InlineData(NameScene.gameplayServivalMode, TypeMode.SurvivalMode, TypeEventScene.OpenSurvival)]
    [InlineData(NameScene.gameplayTrickGameMode, TypeMode.TrickMode, TypeEventScene.OpenTrickMode)]
    [InlineData(NameScene.gameplayRaidMode, TypeMode.RaidMode, TypeEventScene.OpenRaid)]
    [InlineData(NameScene.gameplayPVEMode, TypeMode.PVEMode, TypeEventScene.OpenMap)]
    public void Leaving_a_match_opens_the_window_of_its_mode(NameScene scene, TypeMode mode, TypeEventScene door)
    {
        var match = Begin(scene, 1, 1);
        Assert.Equal(mode, ModeManager.Instance.CurrentModePlay);
        match.LeaveFor(match.EntryWindow);
        // Checked right after LeaveFor, without a frame in between, so the target window must be
        // noted before the next scene has loaded.
        Assert.Equal(door, SceneManager.Instance.eventChangeScene);
    }
}
