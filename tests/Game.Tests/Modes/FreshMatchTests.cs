/*
 * Looks for state that survives from one match to the next. Game runs a simulated game, and its
 * Begin starts a match by name and returns the fields of the settings and of the match manager as
 * lines of text. The test records these lines once in a new game for each way to start, then plays
 * the ways in pairs and reports lines that the new game didn't have. Leave must bring the game
 * back to a menu before the next Begin.
 */
using System.Reflection;
using System.Text.Json;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

/// <summary>Whatever was played before, a match starts with the same state as in a game that was just started.</summary>
public sealed class FreshMatchTests
{
    static DataSceneManager MatchSettings => DataSceneManager.Instance;
    static MapLevelManager Maps => MapLevelManager.Instance;

    /// <summary>
    /// The lambdas look up the singletons when they are run, not when this table is built. A way to
    /// start that is added here is also tested in combination with all others.
    /// </summary>
    static readonly Dictionary<string, Action> startActions = new()
    {
        ["stage"] = () => Maps.StartMapLevel(TypeLevelMap.Hard, 1, 4, powerUps: true),
        ["raid"] = () => Maps.StartRaidLevel(TypeLevelMap.Normal, 2, 3),
        ["night"] = () => Maps.StartSurvival([]),
        ["late night"] = () => Maps.StartSurvival([true, false, true, false], isPowerUpVideo: true,
            new() { isUsedSkip = true, skipTime = 400, skipGold = 900 }),
        ["theatre"] = () => Maps.StartTrickMode([]),
        ["late theatre"] = () => Maps.StartTrickMode([false, true], isPowerUpVideo: true, isSkip: true),
        ["duel"] = () => Duel(TypeMode.PVPMode, () => MatchSettings.SaveDataPVP(2, DuelScene.Fighter(3), 0.4f, 600, 3)),
        ["ladder"] = () => Duel(TypeMode.Ladder, () => MatchSettings.SaveDataPVP(1, DuelScene.Fighter(1))),
        ["trial"] = () => Try(() => MatchSettings.SaveDataHeroTrying(3)),
        ["first match"] = () => Try(MatchSettings.SaveDataHeroTryingTutorial),
    };

    static void Duel(TypeMode mode, Action save)
    {
        ModeManager.Instance.CurrentModePlay = mode;
        save();
        FightingControlMode.Enter();
    }

    static void Try(Action save)
    {
        save();
        SceneManager.Instance.LoadScence(NameScene.gameplayHeroTryingMode, SysnScene: true);
    }

    /// <summary>A running game.</summary>
    sealed class Game : IDisposable
    {
        readonly Stage stage = new(new() { Seed = 1 });

        public Game()
        {
            Menus.CreatePlayer(48);
            Krelo.Events.Seasons.Check();                  // normally done by the menu: whether an event is on
            Krelo.Quests.TutorialUiManager.Instance.isTurnOffTutorial = true;
        }

        public void Dispose() => stage.Dispose();

        void Until(Func<bool> condition)
        {
            for (float t = 0; !condition(); t += Clock.Tick)
            {
                Assert.True(t < 60, "It doesn't come.");
                stage.Update();
            }
        }

        /// <summary>Starts a match. Returns the values that were handed over to it, and the fields of the match.</summary>
        public List<string> Begin(string way)
        {
            // The old manager may still be the current one while the new scene loads, so it's
            // remembered to tell them apart.
            var before = ManagerModeBase.Instance;
            startActions[way]();
            // The settings are read before the match has a chance to run and change them.
            var begun = Read("handed over", MatchSettings, typeof(DataSceneManager));
            Until(() => ManagerModeBase.Instance is { } match && match && match != before && match.mController);
            var opened = ManagerModeBase.Instance!;
            // Read gets only the fields that a type declares itself, so the loop climbs through
            // the base classes and stops before Component. Private fields of the base classes
            // would be missed otherwise.
            for (var type = opened.GetType(); type != typeof(Component); type = type.BaseType!)
                begun.AddRange(Read("in the match", opened, type));
            return begun;
        }

        public void Leave()
        {
            for (int i = 0; i < 20; i++) stage.Update();
            ManagerModeBase.Instance!.BackMenu();
            Until(() => stage.Scenes.Current is nameof(NameScene.mainMenu) or nameof(NameScene.SelectCharacter));
        }
    }

    /// <summary>
    /// The serializer skips public fields by default, and a struct made of fields would then look
    /// the same whatever it holds.
    /// </summary>
    static readonly JsonSerializerOptions withFields = new() { IncludeFields = true };

    /// <summary>
    /// All fields of the settings are compared, but of a match only nulls, plain values, strings
    /// and lists of int. Other references lead into the scene and aren't a simple state.
    /// </summary>
    static List<string> Read(string where, object bag, Type type) =>
    [
        .. from field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
           let value = field.GetValue(bag)
           where bag is DataSceneManager || value is null or ValueType or string or List<int>
           select $"{where}: {field.Name} = {JsonSerializer.Serialize(value, withFields)}",
    ];

    [Fact]
    public void No_state_of_a_match_leaks_into_the_next()
    {
        var names = startActions.Keys.ToArray();
        var fresh = names.AsParallel().ToDictionary(way => way, way =>
        {
            using var game = new Game();
            return game.Begin(way);
        });
        var leaks = names.AsParallel().SelectMany(first =>
        {
            // One game serves all ten successors of a first match, so a reported leak can also
            // stem from an earlier round of the same game.
            var found = new List<string>();
            using var game = new Game();
            foreach (var next in names)
            {
                game.Begin(first);
                game.Leave();
                // A line holds name and value: "x = 5" is reported if the new game had "x = 0".
                found.AddRange(game.Begin(next).Except(fresh[next]).Select(thing => $"{first}, then {next}: {thing}"));
                game.Leave();
            }
            return found;
        }).ToList();
        Assert.True(leaks.Count == 0, string.Join('\n', leaks));
    }
}
