/*
 * Ends campaign matches by force and checks what is paid, recorded and shown. Begin enters a stage
 * and puts a FakeHud in place of the real one, Win and Kill decide the match at once, and Decide
 * also waits until the closing scene is over. Tests that act during the closing scene call Win or
 * Kill without Decide. After a defeat with an offer, the result becomes final only through
 * NoRevive or BackMenu, while RevivePlayer continues the match.
 */
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Online;
using Krelo.Ui;

namespace Krelo.Tests.Modes;

/// <summary>The end of campaign matches: rewards, records and revival.</summary>
public class MatchEndTests : MatchTestBase
{
    /// <summary>A HUD that records the calls and never answers by itself.</summary>
    sealed class FakeHud : IMatchHud
    {
        public readonly List<DataWinLosePVE> Results = [];
        public int Offers, Opened, Price, HeroIntroductions;

        /// <summary>
        /// The cast holds because this class plays campaign matches only; another kind of result
        /// would throw.
        /// </summary>
        void IMatchHud.SetValueWinLose(DataWinLose data) => Results.Add((DataWinLosePVE)data);
        void IMatchHud.OpenWinLoseDialog() => Opened++;
        void IMatchHud.OpenUnlockHero(int heroId) => HeroIntroductions++;

        /// <summary>
        /// The offer is only noted. The match then waits until the test itself calls RevivePlayer
        /// or NoRevive.
        /// </summary>
        bool IMatchHud.OpenContinue(string note, bool byGem, bool byVideo, int gem)
        {
            Offers++;
            Price = gem;
            return true;
        }
    }

    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static GameManager Hub => GameManager.Instance;
    static MapLevelManager Maps => MapLevelManager.Instance;
    static int Battles => GameCounter.Instance.allTimeCounterData.PassPVEBattleCount;

    /// <summary>
    /// Stage numbers start at 1 here but at 0 in the map data, so Begin(3) plays stage 2 of map 0.
    /// The HUD is replaced before the match can be decided, so no call is missed.
    /// </summary>
    FakeHud Begin(int number = 1)
    {
        Enter(number, level: 3);
        var screen = new FakeHud();
        Match.controlUI = screen;
        Until(() => Hero.isControl, 5);
        return screen;
    }

    void Decide(Action action)
    {
        action();
        Until(() => Match.canBackToMenu, 10);
    }

    /// <summary>Ends the match as if every enemy of the plan were defeated.</summary>
    static void Win()
    {
        while (Match.TotalEnemyRemaining > 0) Match.CheckTotalEnemy();
    }

    /// <summary>
    /// Twice the full health is taken away, so the blow is deadly at any current health.
    /// </summary>
    static void Kill() => Hero.ReduceHealth(Hero.stat.health.GetFinal() * 2, isCrit: false);

    [Fact]
    public void Hero_cannot_be_hurt_after_the_win()
    {
        Begin();
        Win();
        float health = Hero.stat.health.Hp;
        Hero.TakeDamageCharacter(DamageAttack.MagicHit(owner: null, 50));
        Assert.Equal((false, health), (Hero.CanHurt, Hero.stat.health.Hp));
    }

    [Fact]
    public void Win_pays_once_and_unlocks_the_next_stage()
    {
        var screen = Begin();
        long gold = Wallet.GetResourceGold();
        Match.AddValueResourcesCommon(TypeResourcesValue.Gold, 7);
        Assert.False(Maps.IsUnlocked(TypeLevelMap.Normal, 0, 1));
        Decide(Win);
        // The wallet must grow by the 7 collected during the match plus the bonus of the stage.
        int bonus = (int)Maps.GetDataStageRaw(0, 0).rwGold;
        Assert.Equal((gold + 7 + bonus, 3, 1), (Wallet.GetResourceGold(), screen.Results.Single().numberStar, screen.Opened));
        Assert.True(Maps.IsUnlocked(TypeLevelMap.Normal, 0, 1));
        Assert.Equal(1, Battles);
        // Repeated presses and the way back to the menu must not pay again, which the last line
        // checks.
        for (int i = 0; i < 3; i++) Match.NextToMap();
        Match.BackMenu();
        Assert.Equal(gold + 7 + bonus, Wallet.GetResourceGold());
    }

    [Fact]
    public void New_hero_is_introduced_after_the_level_up_window()
    {
        Krelo.Quests.TutorialUiManager.Instance.isTurnOffTutorial = true;
        // Picks a locked hero who belongs to the first map and plays the stage that unlocks him.
        // The stage index is zero-based, hence the added 1.
        var screen = Begin(ObjectDataManager.Instance.inAppPurchaseHero.purchaseHeroDatas.Find(hero =>
            hero is { isUnlock: false, IdMapUnlock: 0 })!.IdStageUnlock + 1);
        Hub.UpdateLevelPlayer(5, 0);
        // A pending level-up bonus makes the window open after the win, and the introduction has
        // to wait until it's closed.
        Hub.currentDataPlayer!.bonusLevelUp = 1;
        Decide(Win);
        Until(() => !PopupManager.Instance.IsAllPopupClose, 5);
        Wait(1);
        Assert.Equal(0, screen.HeroIntroductions);
        PopupManager.Instance.CloseAllPopups();
        Wait(1);
        Assert.Equal(1, screen.HeroIntroductions);
    }

    [Fact]
    public void Defeat_pays_the_purse_but_no_bonus()
    {
        var screen = Begin();
        long gold = Wallet.GetResourceGold();
        Match.AddValueResourcesCommon(TypeResourcesValue.Gold, 7);
        Hub.isShowRate = true;
        Decide(Kill);
        // the purse is paid, but the defeat isn't final yet
        Assert.Equal((1, 0, 0, gold + 7), (screen.Offers, screen.Opened, Battles, Wallet.GetResourceGold()));
        // Declining makes the defeat final: the result opens and the battle is counted, but the
        // purse isn't paid a second time.
        Match.NoRevive();
        Assert.Equal((1, 1, gold + 7), (screen.Opened, Battles, Wallet.GetResourceGold()));
        // The key of the lost stage is remembered for the next attempt, and a win resets it to -1.
        Assert.Equal(MapLevelManager.KeyOf(TypeLevelMap.Normal, 0, 0), Hub.currentDataPlayer!.stageIdLose);
        Assert.False(Hub.isShowRate);                      // no rating is asked for after a defeat

        Begin();
        Assert.Equal(-0.1f, Match.BuffMultiStatsEnemy);    // the next attempt is easier
        Decide(Win);
        Assert.Equal(-1, Hub.currentDataPlayer!.stageIdLose);
    }

    [Fact]
    public void Leaving_a_match_keeps_the_purse()
    {
        Begin();
        long gold = Wallet.GetResourceGold();
        Match.AddValueResourcesCommon(TypeResourcesValue.Gold, 7);
        Match.BackMenu();
        // The second call finds the match already left, so the 7 gold are paid once.
        Match.BackMenu();
        Assert.Equal(gold + 7, Wallet.GetResourceGold());
        Assert.Equal(NameScene.loadingScene, SceneManager.Instance.CurrentScene);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Leaving_during_the_closing_scene_does_not_change_the_result(bool wins)
    {
        var screen = Begin();
        long gold = Wallet.GetResourceGold();
        if (wins) Win(); else Kill();
        // One second is too short for the closing scene, so the player leaves in the middle of it.
        Wait(1);
        Match.DropGold(7, new(1, 1), new(Hero.positionX + 6, 1));      // from an enemy that dies late
        Match.BackMenu();
        // The late gold counts although nobody picked it up, and the stage bonus is added only
        // after a win.
        int bonus = wins ? (int)Maps.GetDataStageRaw(0, 0).rwGold : 0;
        Assert.Equal((gold + 7 + bonus, wins, 1), (Wallet.GetResourceGold(), Maps.IsUnlocked(TypeLevelMap.Normal, 0, 1), Battles));
        Assert.Equal((0, 0), (screen.Opened, screen.Offers));          // the result isn't shown any more
        Assert.Equal(wins, Hub.currentDataPlayer!.stageIdLose < 0);
    }

    [Fact]
    public void Revival_wins_the_match_if_no_enemy_is_left()
    {
        var screen = Begin();
        Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, 1000, save: false);
        // Decide would wait for the end of the closing scene, but the last enemies have to die
        // before it.
        Kill();
        Wait(1);
        Win();                                             // the last enemies die after the hero
        Until(() => Match.canBackToMenu, 10);
        Match.RevivePlayer();
        Until(() => Match.canBackToMenu, 20);
        // Earlier results may be in the list, so only the last one is checked.
        Assert.True(screen.Results[^1].isWin);
    }

    /// <summary>Otherwise auto-play and some souls would win new stages without the player.</summary>
    [Fact]
    public void Revival_switches_auto_play_off()
    {
        Begin();
        Decide(Kill);
        (Hub.isActivedAutoAttack, Hub.isActivedAutoSkill) = (true, true);
        // With an empty wallet the revival is refused, and a refused revival must leave auto-play
        // alone.
        Wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)Wallet.GetResourceSoul(), save: false);
        Match.RevivePlayer();                              // he can't pay
        Assert.Equal((true, true), (Hub.isActivedAutoAttack, Hub.isActivedAutoSkill));
        Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, 1000, save: false);
        Match.RevivePlayer();
        Assert.Equal((false, false), (Hub.isActivedAutoAttack, Hub.isActivedAutoSkill));
    }

    [Fact]
    public void Time_that_a_revival_gives_back_counts_in_records()
    {
        var screen = Begin();
        Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, 1000, save: false);
        var sent = new List<int>();
        stage.Service<RankHelper>().Sent += (_, value, _) => sent.Add(value);
        Match.TotalTimePlay = 50;
        Decide(Kill);
        Match.RevivePlayer();
        Assert.True(Match.TotalTimePlay < 50);             // but the player has more time left
        int more = Match.timeToFinish - Match.TotalTimePlay;
        Until(() => Hero.isControl, 5);
        // Played time is 50 plus what has passed since the revival. If the limit is 180 and the
        // revival sets the clock to 20, 160 s are left; at 22 there are 158, which gives 50 + 160
        // - 158 = 52.
        int played = 50 + more - (Match.timeToFinish - Match.TotalTimePlay);
        Decide(Win);
        // Leaderboard, result window and match must agree on the real playing time, not on the
        // clock that was set back.
        Assert.Equal((played, played, played), (sent.Single(), screen.Results[^1].playTime, Match.bestTime));
    }

    [Fact]
    public void Pickups_on_the_field_are_collected_at_the_end()
    {
        Begin();
        // The three pickups lie 5 to 7 units from the hero, and he never walks there. They must be
        // counted by the end of the match.
        Match.DropGold(23, new(4, 4), new(Hero.positionX + 6, 1));
        ManagerModeBase.ThrowEventCoin(new(Hero.positionX + 5, 1), 2);
        Match.CreateAccessory(new Item(TypeResources.Materials, 1, 2), new(Hero.positionX + 7, 1));
        Decide(Win);
        Assert.Equal((23, 2), (Match.goldEndGame, Match.GetValueResourcesCommon(TypeResourcesValue.EventCoin)));
        Assert.Equal(2, Match.resourceAccessory[TypeResources.Materials][1]);
        Assert.Empty(stage.FindAll<CoinInGame>());
    }

    [Fact]
    public void Each_cause_of_defeat_allows_one_revival()
    {
        var screen = Begin();
        Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, 1000, save: false);
        Decide(Kill);
        long souls = Wallet.GetResourceSoul();
        Match.RevivePlayer();
        // The second call comes when the match is running again, so the price is paid once.
        Match.RevivePlayer();
        Assert.Equal((souls - screen.Price, false), (Wallet.GetResourceSoul(), Match.isFinishGame));
        Until(() => Hero.isControl, 5);
        Assert.False(Hero.isDead);

        // Running out of time is another cause than death, so a second revival is offered.
        Match.TotalTimePlay = Match.timeToFinish;
        Until(() => Match.canBackToMenu, 3);
        Assert.Equal((2, TypeGameOver.TimeOver), (screen.Offers, Match.typeGameOver));
        Match.RevivePlayer();
        Assert.True(Match.TotalTimePlay < Match.timeToFinish);
        Until(() => Hero.isControl, 5);

        // Death has had its revival. The number of offers stays at 2, and the defeat is final at
        // once.
        Decide(Kill);
        Assert.Equal((2, 1, 1), (screen.Offers, screen.Opened, Battles));
    }

    [Fact]
    public void Auto_play_time_is_charged_once_per_second()
    {
        Begin();
        Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, 1000, save: false);
        // The first 100 s of play are charged at the first defeat, which leaves 900.
        Wallet.TotalTimeAuto = 1000;
        Match.TotalTimePlay = 100;
        Decide(Kill);
        Assert.Equal(900, Wallet.TotalTimeAuto);
        Match.RevivePlayer();
        int since = Match.TotalTimePlay;                   // the revival has given some time back
        Until(() => Hero.isControl, 5);
        Match.TotalTimePlay += 20;
        Decide(Kill);
        // Only the time after the revival is charged now. From 40 to 62 it would be 22 s, leaving
        // 878; charging the whole clock would count seconds twice.
        Assert.Equal(900 - (Match.TotalTimePlay - since), Wallet.TotalTimeAuto);
    }

    [Fact]
    public void Leaderboard_gets_the_time_of_the_played_stage()
    {
        Begin(3);
        var sent = new List<(RankType, int, int)>();
        stage.Service<RankHelper>().Sent += (type, value, key) => sent.Add((type, value, key));
        (Maps.mapIdSelected, Maps.stageIdSelected) = (4, 4);                   // another stage was selected last
        Match.TotalTimePlay = 50;
        Win();
        Until(() => Match.canBackToMenu, 10);                                  // the closing scene doesn't count
        Assert.Equal([(RankType.Campaign, 50, 2_000_002)], sent);
        Assert.Equal(50, Match.bestTime);
    }

    /// <summary>
    /// A best time of 0 means that there is no record yet: 50 is stored but isn't announced as a
    /// new best. 40 stays because it's faster, and 70 is beaten.
    /// </summary>
    [Theory, InlineData(0, 50, false), InlineData(40, 40, false), InlineData(70, 50, true)]
    public void Stage_keeps_its_best_time(int best, int kept, bool isNews)
    {
        // The stage gets an earlier clear of 90 s first. The last clear time is replaced by 50 in
        // all three cases, even when the best time stays.
        Maps.DoneLevelStateGame(TypeLevelMap.Normal, 0, 2, 3, clearTime: 90, best, 0, 0);
        var screen = Begin(3);
        Match.TotalTimePlay = 50;
        Win();
        Until(() => Match.canBackToMenu, 10);
        Assert.Equal(isNews, screen.Results.Single().IsNewBest);
        var record = Maps.GetmapDataState(TypeLevelMap.Normal, 0, 2)!;
        Assert.Equal((50, kept), (UtilityGame.ConvertSecond(record.clearTime), UtilityGame.ConvertSecond(record.bestTime)));
    }

    [Fact]
    public void First_decision_of_a_match_is_final()
    {
        var screen = Begin();
        Win();
        Kill();
        Assert.False(Hero.isDead);
        // A defeat that is reported directly must not overturn the win either.
        Match.GameOver(isEnemy: false);
        Until(() => Match.canBackToMenu, 10);
        Assert.True(screen.Results.Single().isWin);

        screen = Begin();
        // Now the other way round: the time runs out first, and the enemies that fall afterwards
        // no longer give a win.
        Match.TotalTimePlay = Match.timeToFinish;
        Until(() => Match.isFinishGame, 3);
        Win();
        Assert.False(Match.isWinGame);
        Assert.False(screen.Results.Single().isWin);
    }

    [Fact]
    public void Drop_that_is_given_once_counts_only_when_picked_up()
    {
        // In the first round the drop is left lying and must be in the plan again in the second.
        // There it's picked up, so the third match must not offer it any more.
        foreach (bool takes in (bool[])[false, true])
        {
            Begin(2);
            // A group of 0 or more marks the drops that are given once. Single also makes sure
            // that this stage has exactly one.
            var gift = Match.monsterDropData.Single(drop => drop.group >= 0);
            var enemy = ManagerSpawnEnemyBase.controls!.SpawnEnemy(0, level: 0, isSpec: false);
            // Counting down the enemies goes on until the drop is released, so the test doesn't
            // depend on which enemy carries it.
            while (!gift.isDrop)
            {
                Match.CheckTotalEnemy();
                Match.DropAccessory(enemy);
            }
            if (takes) Take(gift.rewardDrop);
            Match.BackMenu();
        }
        Begin(2);
        Assert.DoesNotContain(Match.monsterDropData, drop => drop.group >= 0);
    }

    void Take(Item item)
    {
        var thing = stage.FindAll<AccessoryInGame>().First(a => a.type == item.type && a.id == item.id);
        // The item has to land before the hero is put on its position, where he then picks it up
        // within a second.
        Until(() => thing.isGround, 3);
        Hero.Object.WorldPosition = new(thing.Object.X, 0);
        Until(() => thing.isTake, 1);
    }
}
