/*
 * Proves that a game cut short at any recorded step leaves the player with the same as an
 * undisturbed one. Tables describe fights, modes and presents; each becomes a sequence of named
 * steps that Compare plays once to the end while it copies the save at each step. It then starts
 * new games from those copies, replays the way with a proper closing at each step, and compares
 * possessions and saves. Game wraps one run, either with a new player or from an earlier save. Two
 * further tests carry a save by hand from one run to the next.
 */
using System.Text.Json.Nodes;
using Krelo.Boot;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.MatchUi;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Tests.Menu;

/// <summary>The game ends after a win or a gift, before the player is back in the menu: he closes it, or the power fails. After the next start he must own the
/// same as if he had returned normally.</summary>
public sealed class SuddenEndTests
{
    /// <summary>A run of the game, with the save of an earlier run.</summary>
    sealed class Game : IDisposable
    {
        readonly Stage stage;

        public Game(DateTime now, Dictionary<string, string>? disk = null, int won = 48)
        {
            // Seed and calendar are fixed, so a repeated run meets the same random numbers and the
            // same date, however long it is played. Compare needs this to replay a way.
            stage = new(new() { Seed = 1, Calendar = () => now });
            if (disk == null)
            {
                Menus.CreatePlayer(won);
                Hub.currentDataPlayer!.Exp = (long)Hub.HeroLv.ExpCurrent;              // no scene has listened to changes of the level yet
                Hub.SaveDataToLocal();
            }
            else
            {
                // The save has to be imported before the managers start and before
                // LoadPlayerCreated, which would otherwise find no player.
                GameParts.Register(stage);
                stage.Service<Settings>().Import(disk);
                RemoteConfig.Instance.Init();
                PopupManager.Instance.Init();
                Hub.LoadPlayerCreated();
                Hub.SelectPlayerStartGame(0);
            }
            Krelo.Quests.TutorialUiManager.Instance.isTurnOffTutorial = true;
            // Sets the server time by hand, so that what depends on the date works without a
            // network.
            UtilityGame.currentTimeServerTimeZoneZero = now;
            UtilityGame.haveTimeServer = true;
        }

        public void Dispose() => stage.Dispose();
        /// <summary>
        /// Ends the game in the regular way, with whatever it does on quitting. A power failure is
        /// played differently: the test takes Disk and goes on from there without calling this.
        /// </summary>
        public void Close() => stage.Quit();

        /// <summary>The current contents of the save.</summary>
        public Dictionary<string, string> Disk => stage.Service<Settings>().Export(_ => true);

        public void Pass(float seconds) => stage.RunFor(seconds);

        public void Until(Func<bool> condition)
        {
            // The condition is checked before the first update, so one that is already met costs
            // no time. The limit is 120 seconds of game time, not of real time.
            for (float t = 0; !condition(); t += Clock.Tick)
            {
                Assert.True(t < 120, "It doesn't come.");
                stage.Update();
            }
        }

        public void Load(NameScene scene)
        {
            var load = stage.Scenes.Load(scene.ToString())!;
            Until(() => load.IsDone);
        }

        public bool IsInMenu => PanelController.Instance != null;

        public void EnterMenu()
        {
            // May be called when the player is already in the menu, as after GoHome; then nothing
            // is loaded.
            if (!IsInMenu) Menus.Enter();
            Until(() => IsInMenu);
        }

        /// <summary>Closes everything that opens in the menu, then returns a list of what the player owns.</summary>
        public string ListPossessions()
        {
            EnterMenu();
            // Each round waits for something to open and then closes it. What opens only after an
            // earlier window has gone is caught by the next round.
            for (int i = 0; i < 3; i++)
            {
                Pass(1.2f);
                PopupManager.Instance.CloseAllPopups();
                PanelController.Instance!.CloseToNonePopup();
            }
            // Coins with a value of zero are left out, so a coin that is missing and one that is
            // used up read the same. The entries are sorted below, since their order in the bag
            // may differ between runs.
            var bag = Hub.dataPlayerCreated.Inventory;
            var things = bag.resources.Where(coin => coin.value > 0).Select(coin => $"{coin.value} {(TypeResourcesValue)coin.idItem}")
                .Concat(bag.materials.Concat<ItemAccessories>(bag.recipes).Concat(bag.fragmentRarityAccessories)
                    .Select(thing => $"{thing.count} {thing.type} {thing.idItem}"));
            return $"level {Hub.HeroLv.Lv}, {Hub.HeroLv.ExpCurrent:0} lessons, {string.Join(", ", things.Order())}";
        }

        /// <summary>Returns all values of the save by their path.</summary>
        public SortedDictionary<string, string> Save()
        {
            var save = new SortedDictionary<string, string>(StringComparer.Ordinal);
            // Values that start with "t{" are read as JSON after their first character and split
            // into single values; others are kept as they are. Under the key K, {"a":{"b":5}}
            // becomes "K.a.b" with the value 5.
            foreach (var (key, text) in Disk)
                if (text.StartsWith("t{")) Read(key, JsonNode.Parse(text[1..]));
                else save[key] = text;
            return save;

            void Read(string path, JsonNode? node)
            {
                if (node is JsonObject { Count: 6 } time && time.ContainsKey("Minutes")) return;          // times differ in each run
                // Entries of a list are named by their idItem if they have one, otherwise by their
                // index. A list of items in another order thus still compares as equal. A null is
                // stored as "0", which DescribeDifferences also assumes for a missing path.
                if (node is JsonObject parts) foreach (var (name, part) in parts) Read($"{path}.{name}", part);
                else if (node is JsonArray list)
                    foreach (var (i, one) in list.Index()) Read($"{path}[{(one as JsonObject)?["idItem"]?.GetValue<int>() ?? i}]", one);
                else save[path] = node?.ToJsonString() ?? "0";
            }
        }
    }

    static GameManager Hub => GameManager.Instance;
    static DataSceneManager MatchSettings => DataSceneManager.Instance;
    static ManagerModeBase Match => ManagerModeBase.Instance!;

    /// <summary>The matches in which a player can find something, and how they are prepared.</summary>
    static readonly Dictionary<string, (NameScene Scene, Action Choose)> modes = new()
    {
        ["stage"] = (NameScene.gameplayPVEMode, () => MatchSettings.SaveDataPVE(TypeLevelMap.Normal, mapId: 3, stageId: 3, watchedVideo: 0, ratioGold: 1,
            ratioExp: 1, rateDropEventCoin: 0)),
        ["gold raid"] = (NameScene.gameplayRaidMode, () => MatchSettings.SaveDataRaid(TypeLevelMap.Normal, mapId: 0, stageId: 2, ratioGold: 1, ratioExp: 1,
            rateDropEventCoin: 0)),
        ["lesson raid"] = (NameScene.gameplayRaidMode, () => MatchSettings.SaveDataRaid(TypeLevelMap.Normal, mapId: 1, stageId: 2, ratioGold: 1, ratioExp: 1,
            rateDropEventCoin: 0)),
        ["things raid"] = (NameScene.gameplayRaidMode, () => MatchSettings.SaveDataRaid(TypeLevelMap.Normal, mapId: 2, stageId: 2, ratioGold: 1, ratioExp: 1,
            rateDropEventCoin: 0)),
        ["night"] = (NameScene.gameplayServivalMode, () => MatchSettings.SaveDataSurvival([], 1, 1, 0)),
        ["theatre"] = (NameScene.gameplayTrickGameMode, () => MatchSettings.SaveDataTrickMode([], 1, 1, 0)),
    };

    /// <summary>
    /// Each entry plays a match up to its decision, and GoHome takes over from there. The keys also
    /// name the test cases, and GoHome recognises "lost stage" by its key, so renaming that one
    /// needs a change in both places.
    /// </summary>
    static readonly Dictionary<string, Action<Game>> fights = new()
    {
        ["stage"] = game => Win(game, "stage"),
        ["lost stage"] = game => Lose(game, "stage"),
        ["gold raid"] = game => Win(game, "gold raid"),
        ["lesson raid"] = game => Win(game, "lesson raid"),
        ["things raid"] = game => Win(game, "things raid"),
        ["night"] = game => Lose(game, "night"),
        ["theatre"] = game => Lose(game, "theatre"),
        ["wheel"] = game =>
        {
            Lose(game, "theatre");
            // The wheel is turned only after the result is ready. The first step that GoHome
            // reports therefore already lies behind the spin.
            game.Until(() => Match.canBackToMenu);
            ((ManagerTrickMode)Match).RewardSpin(3);
        },
        ["moth"] = game =>
        {
            Lose(game, "theatre");
            game.Until(() => Match.canBackToMenu);
            ((ManagerTrickMode)Match).UnLuckySpin();
        },
        ["duel"] = game => Duel(game, TypeMode.PVPMode),
        ["ladder"] = game => Duel(game, TypeMode.Ladder),
    };

    static void Enter(Game game, string field)
    {
        var (scene, choose) = modes[field];
        Hub.HeroLv.SetCurrentExp(Hub.HeroLv.ExpRequired - 1);              // shortly before a level-up
        choose();
        // The choice of the match and the data of the player are set before the scene is loaded,
        // since the match starts from them.
        MatchSettings.dataPlayer = Hub.GetDataPlayerInGamePlay();
        game.Load(scene);
        game.Pass(1);
        var hero = Match.mController;
        // With one lesson missing, these 5 force a level-up during the match. The 7 Gold are
        // credited directly, while the 23 Gold and the material are dropped beside the hero, so
        // the comparison covers both credited finds and finds still on the ground.
        Match.AddExpToPlayer(5, growExp: true);
        Match.AddValueResourcesCommon(TypeResourcesValue.Gold, 7);
        Match.DropGold(23, new(4, 4), new(hero.positionX + 5, 1));
        Match.CreateAccessory(new Item(TypeResources.Materials, 1, 2), new(hero.positionX + 6, 1));
    }

    static void Win(Game game, string field)
    {
        Enter(game, field);
        Match.CheckToWin();
    }

    static void Lose(Game game, string field)
    {
        Enter(game, field);
        Match.GameOver(isEnemy: false);
    }

    static void Duel(Game game, TypeMode mode)
    {
        // Does not go through Enter, so a duel has no prepared level-up and no finds. It waits for
        // isStarted before it touches the opponent, then takes more health than he can have.
        var load = DuelScene.Load(Stage.Current, Hub.GetDataPlayerInGamePlay(), DuelScene.Fighter(1), arena: 0, 20, 0, mode);
        game.Until(() => load.IsDone && ((ManagerPVPMode)Match).isStarted);
        ((ManagerPVPMode)Match).eController!.stat.health.Minus(float.MaxValue);
    }

    /// <summary>Goes from the decision of a match to the menu. Yields the name of each step.</summary>
    static IEnumerable<string> GoHome(Game game, string fight)
    {
        // The method is an iterator, so the code after a yield runs only when the next step is
        // asked for. Compare can therefore copy the save exactly at a step, or stop there for
        // good.
        fights[fight](game);
        game.Pass(0.05f);
        yield return "the last blow";
        game.Pass(0.7f);
        yield return "coins fly to him";
        game.Until(() => Match.canBackToMenu);
        yield return "the result opens";
        game.Pass(1.5f);
        yield return "he has read it";
        // A lost stage still offers a revival, which has to be declined before the way back to the
        // menu.
        if (fight == "lost stage") ((ManagerPVEMode)Match).NoRevive();
        Match.BackFromEnd();
        game.Pass(0.05f);
        yield return "the loading picture";
        game.Until(() => game.IsInMenu);
        yield return "the street";
    }

    public static TheoryData<string> Fights => [.. fights.Keys];

    /// <summary>
    /// Each game begins with a new player, because no save is handed over.
    /// </summary>
    [Theory, MemberData(nameof(Fights))]
    public void Result_of_a_match_survives_a_sudden_end_at_any_step(string fight) => Compare(now => new(now), evening, game => GoHome(game, fight));

    [Fact]
    public void New_hero_and_completed_map_are_announced_after_a_restart()
    {
        Dictionary<string, string> disk;
        using (var game = new Game(evening, won: 14))
        {
            MatchSettings.SaveDataPVE(TypeLevelMap.Normal, mapId: 0, stageId: 14, watchedVideo: 0, ratioGold: 1, ratioExp: 1, rateDropEventCoin: 0);
            game.Load(NameScene.gameplayPVEMode);
            Match.CheckToWin();
            // The save is taken a moment after the win, before any announcement could be seen, and
            // the game is not closed properly.
            game.Pass(0.05f);
            disk = game.Disk;
        }
        // The first restart must show both announcements, the second neither. The save of the
        // first is handed to the second, so this also checks that having been shown is stored.
        foreach (bool expected in (bool[])[true, false])
        {
            using var next = new Game(evening, disk);
            next.EnterMenu();
            var land = false;
            var hero = false;
            for (int i = 0; i < 4; i++)
            {
                next.Pass(2);
                // The views may open in different rounds, and each round closes what it found. The
                // flags therefore collect over all four rounds.
                land |= Stage.Current.Find<LandEndView>() != null;
                hero |= Stage.Current.Find<UnlockHeroView>() != null;
                PopupManager.Instance.CloseAllPopups();
            }
            Assert.Equal((expected, expected), (land, hero));
            disk = next.Disk;
        }
    }

    public static TheoryData<string> Modes => [.. modes.Keys];

    /// <summary>The match is left before it is decided. What was found until then is kept, also after a power failure.</summary>
    [Theory, MemberData(nameof(Modes))]
    public void Found_items_survive_a_sudden_end_of_a_match(string field)
    {
        Compare(now => new(now), evening, BreakOff);

        IEnumerable<string> BreakOff(Game game)
        {
            Enter(game, field);
            // One more find, credited directly, on top of those from Enter. The first step comes
            // while the match is still undecided, the second after leaving it, so no result is
            // ever shown.
            Match.AddAccessory(TypeResources.Materials, 2, 3);
            game.Pass(11);
            yield return "he fights";
            Match.BackMenu();
            game.Until(() => game.IsInMenu);
            yield return "he has left";
        }
    }

    // ---- gifts

    static readonly DateTime evening = new(2027, 1, 19, 23, 0, 0);

    /// <summary>What the player does on the evening before, how long he is away, what he does then, and the amount that he must own afterwards.</summary>
    static readonly Dictionary<string, (Action Before, TimeSpan Away, Action Then, string Gift)> presents = new()
    {
        ["for who was away"] = (() => { }, TimeSpan.FromDays(8), () => { }, "40 Soul"),
        ["for what was paid in the snow"] = (() =>
        {
            // Two hours after 23:00 it is 01:00 of the following day, so the next visit falls on
            // another date than the spending.
            Stage.Current.Service<Settings>().SetFloat("com.krelo.tovan.brushkin.sagas.noads", 0.99f);
            GameCounter.Instance.AddSpendLocalMoney(15);
        }, TimeSpan.FromHours(2), () => { }, "400 EventCoin"),
        ["of a raid by its shortcut"] = (() => Hub.dataPlayerCreated.GetBestTimeRaid(0)[1] = 60, TimeSpan.Zero,
            () => PanelController.Instance!.GetPanelControl<ControlUIRaidInfo>(TypeWindowInMainMenu.PopupRaidInfo)!.OnClickSkip(1), "1650 Gold"),
        ["of a shortcut into the night"] = (() =>
        {
            // Written straight into the data of the player instead of playing a night. The test
            // saves it afterwards, so the shortcut finds it in the next game.
            Record.skipTime = 400;
            Record.skipGold = 900;
            Record.skipExp = 50;
        },
            TimeSpan.Zero, () => Shortcut(TypeWindowInMainMenu.Survival), "950 Gold"),
        ["of a shortcut into the theatre"] = (() =>
        {
            Record.skipRoundTrickMode = 4;
            Record.skipGoldTrickMode = 900;
            Record.skipExpTrickMode = 50;
        }, TimeSpan.Zero,
            () => Shortcut(TypeWindowInMainMenu.TrickGame), "950 Gold"),
    };

    static DataPlayer Record => Hub.currentDataPlayer!;

    static void Shortcut(TypeWindowInMainMenu door)
    {
        // The window is opened first, as a player would do. Both endless modes have a control of
        // the type ControlRequestEndless, so one method serves both.
        PanelController.Instance!.OpenPopupOnly(door);
        PanelController.Instance.GetPanelControl<ControlRequestEndless>(door)!.PlaySkipGame();
    }

    public static TheoryData<string> Presents => [.. presents.Keys];

    [Theory, MemberData(nameof(Presents))]
    public void Gifts_survive_a_sudden_end_at_any_step(string present)
    {
        var (before, away, then, gift) = presents[present];
        Dictionary<string, string> disk;
        using (var first = new Game(evening))
        {
            first.EnterMenu();
            first.Pass(1);
            before();
            // The preparations change the data only in memory, so they are saved here.
            // ListPossessions then closes what this evening opens, before the save for the later
            // visit is taken.
            Hub.SaveDataToLocal();
            first.ListPossessions();
            disk = first.Disk;
        }
        // Compare only shows that the runs agree, which they would also do if none of them gave
        // anything. This check makes sure that the gift did arrive.
        Assert.Contains(gift, Compare(now => new(now, disk), evening + away, Visit));

        IEnumerable<string> Visit(Game game)
        {
            game.EnterMenu();
            game.Pass(0.05f);
            then();
            game.Pass(0.05f);
            yield return "he has just come";
            game.Pass(0.5f);
            yield return "something opens";
            game.Pass(1.5f);
            yield return "he reads it";
        }
    }

    [Fact]
    public void Power_ups_of_an_ad_are_kept_for_the_next_match()
    {
        Dictionary<string, string> disk;
        using (var first = new Game(evening))
        {
            Hungry(first);
            PopupManager.Instance.controlUIPowerUpVideo.OnClickWatchVideo();
            first.Pass(13);                                // the ad is over, but still visible
            disk = first.Disk;
        }
        // The order of these calls matters. Each starts from the save that the previous one left,
        // so the first must find the power-ups and the second must not.
        Assert.True(IsFedAgain());
        Assert.False(IsFedAgain());                        // they were used up

        bool IsFedAgain()
        {
            using var next = new Game(evening, disk);
            Hungry(next);
            // Taken after the match was requested, so the save already shows that the power-ups
            // are used.
            disk = next.Disk;
            return MatchSettings.isPowerUpVideo;
        }

        static void Hungry(Game game)
        {
            game.EnterMenu();
            game.Pass(1);
            PanelController.Instance!.OpenPopupOnly(TypeWindowInMainMenu.Survival);
            PanelController.Instance.GetPanelControl<ControlRequestServival>(TypeWindowInMainMenu.Survival)!.PlayGame();
            game.Pass(0.1f);
        }
    }

    // ---- comparison

    static string DescribeDifferences(SortedDictionary<string, string> home, SortedDictionary<string, string> other) =>
        string.Join(" | ", home.Keys.Union(other.Keys)
            .Where(key => !Array.Exists(ignoredValues, key.Contains) && home.GetValueOrDefault(key, "0") != other.GetValueOrDefault(key, "0"))
            .Select(key => $"{key}: {home.GetValueOrDefault(key)} -> {other.GetValueOrDefault(key)}"));

    /// <summary>Values that may differ: copies, random numbers and counters of each run, and what changes only if a revival is declined.</summary>
    static readonly string[] ignoredValues =
    [
        ".copy", "KeyIdUser", "idGoogle", "DeviceIdentity", "LastPlayGameTime", "itemsIdCurrent", "levelRewardQuest", "IsActivedAuto", "._expPlayer",
        "stageIdLose", "passBattleCount", "].idItem",
    ];

    /// <summary>Ends the game at each step, by closing it and by a power failure, and compares the saves with that of an undisturbed run. Returns what the
    /// player owns in that run.</summary>
    static string Compare(Func<DateTime, Game> begin, DateTime now, Func<Game, IEnumerable<string>> way)
    {
        var failed = new List<(string Step, Dictionary<string, string> Disk)>();
        string home;
        SortedDictionary<string, string> save;
        using (var game = begin(now))
        {
            // The position in this list equals the number of the step, which Close uses below to
            // reach the same point.
            foreach (var step in way(game)) failed.Add(("The power failed: " + step, game.Disk));
            home = game.ListPossessions();
            save = game.Save();
        }
        // The first half resumes from the copies, the second closes the game itself. A fight with
        // six steps gives twelve runs: 0 to 5 for the power failure, 6 to 11 for closing at steps
        // 0 to 5. Each run writes only its own slot, so they need no lock.
        var others = new string?[failed.Count * 2];
        ParallelRuns.Run(others.Length, i =>
        {
            var (step, disk) = i < failed.Count ? failed[i] : Close(i - failed.Count);
            using var next = new Game(now, disk);
            // Has to come before Save, as in the undisturbed run: it brings the player into the
            // menu and closes what opens there. The detailed comparison follows only if the
            // possessions agree, which keeps the message short.
            var purse = next.ListPossessions();
            if (purse != home) others[i] = $"{step}: {purse}";
            else if (DescribeDifferences(save, next.Save()) is { Length: > 0 } lost) others[i] = $"{step}: {lost}";
        });
        Assert.True(Array.TrueForAll(others, other => other == null), $"Who goes home has {home}\n{string.Join('\n', others.OfType<string>())}");
        return home;

        (string, Dictionary<string, string>) Close(int at)
        {
            using var game = begin(now);
            // ElementAt plays the steps up to this one and no further, so the game is closed in
            // the middle of the way. The save is read after closing, because quitting may still
            // write to it.
            var step = way(game).ElementAt(at);
            game.Close();
            return ("He closed it: " + step, game.Disk);
        }
    }
}
