/*
 * Starts a match, describes it, lets it be interrupted or begun again, describes it once more and
 * reports lines that came or went. The two tables say how matches begin and how they go on; their
 * names are joined by the part before the colon. Game owns a stage with fixed seed and date and
 * drives it by updates, so waiting means game time. Its steps expect a running match, so Start
 * comes before the others.
 */
using System.Text.RegularExpressions;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Gallery.Tests;

/// <summary>A match that goes on after a defeat, a pause or a round, or that begins again, looks and sounds as it did before.</summary>
public partial class ContinuedMatchTests
{
    /// <summary>
    /// The keys are also the first part of the names of continuations, and the test looks them up
    /// by it.
    /// </summary>
    static readonly Dictionary<string, Action> starts = new()
    {
        ["stage"] = () => MatchBouts.EnterStage(0, stage: 4),
        ["raid"] = () => MapLevelManager.Instance.StartRaidLevel(TypeLevelMap.Normal, 0, 2),
        ["night"] = () => MapLevelManager.Instance.StartSurvival([]),
        ["theatre"] = () => MapLevelManager.Instance.StartTrickMode([]),
        ["duel"] = () => MatchBouts.EnterDuel(TypeMode.PVPMode, 0, arena: 0),
        ["ladder"] = () => MatchBouts.EnterDuel(TypeMode.Ladder, 0, arena: 0),
    };

    /// <summary>How matches go on or begin again, after "kind of match: ".</summary>
    static readonly Dictionary<string, Action<Game>> continuations = new()
    {
        ["stage: revived after death"] = game =>
        {
            // Die already lets five seconds pass, in which the button to revive must appear.
            game.Die();
            game.Click("touch_up");
        },
        ["stage: revived after the end of the time"] = game =>
        {
            ((ManagerPVEMode)game.Match).TotalTimePlay = ((ManagerPVEMode)game.Match).timeToFinish;
            // The clock was only set to its end; the match needs updates to notice it and offer
            // the button.
            game.Pass(5);
            game.Click("touch_up");
        },
        ["stage: started again after a defeat"] = game => game.Restart(match =>
        {
            game.Click("let_it_dry");
            game.Pass(5);
            match.ReplayGame();
        }),
        ["ladder: rematch"] = game => game.Restart(match => ((ManagerLadderMode)match).Retry()),
        ["theatre: next round"] = game => game.WinRound(),
    };

    sealed class Game : IDisposable
    {
        readonly Stage stage = new(new() { Seed = 5, Calendar = () => new(2026, 6, 1, 12, 0, 0) });
        readonly ScreenSummary summary;

        /// <summary>
        /// Size, player, season and best time are set before any match starts, so that each case
        /// begins from the same state. The player must exist before his best time can be set.
        /// </summary>
        public Game()
        {
            stage.Service<Screen>().Resize(1280, 720);
            stage.Service<Art>().ShowsPreviews = false;
            Menus.CreatePlayer(48);
            Events.Seasons.Check();                        // normally done by the menu
            GameManager.Instance.currentDataPlayer!.timeBestSurvival = new(1, 1);          // no hints for the first time
            summary = new("", stage, new(), new());
        }

        public void Dispose() => stage.Dispose();

        public ManagerModeBase Match => ManagerModeBase.Instance!;

        /// <summary>
        /// Asks before each update, so a condition that already holds costs no time. The limit is
        /// in seconds of the game, not of the machine, and keeps a match that hangs from running
        /// forever.
        /// </summary>
        void Until(Func<bool> done)
        {
            const int maxSeconds = 200;
            for (float t = 0; !done(); t += Clock.Tick)
            {
                if (t > maxSeconds) Assert.Fail($"Not within {maxSeconds} s.");
                stage.Update();
            }
        }

        public void Pass(float seconds)
        {
            for (float t = 0; t < seconds; t += Clock.Tick) stage.Update();
        }

        /// <summary>Begins a match and waits until the hero can move.</summary>
        public void Start(Action start)
        {
            // The old match may still be there and under control after start(); without this
            // comparison the wait could end at once, with the wrong match.
            var last = ManagerModeBase.Instance;
            start();
            Until(() => ManagerModeBase.Instance is { mController.isControl: true } match && match != last);
        }

        /// <summary>
        /// Throws if no button has that name, so a window that didn't open ends the test here.
        /// </summary>
        public void Click(string button) => stage.FindAll<Pressable>().First(one => one.Object.Name == button).Click();

        public void Die()
        {
            // More than any health, so one blow is enough. The seconds after it let the defeat
            // play out.
            Match.mController.stat.health.Minus(float.MaxValue);
            Pass(5);
        }

        /// <summary>
        /// The action must put a new match in place of the old one: Start doesn't accept the same
        /// instance again.
        /// </summary>
        public void Restart(Action<ManagerModeBase> restart)
        {
            Die();
            Start(() => restart(Match));
        }

        public void LeaveAndReturn(Action start)
        {
            Die();
            // Only this kind of match is asked to do without reviving; the others go straight to
            // waiting for the way back.
            if (Match is ManagerPVEMode stageMode) stageMode.NoRevive();
            Until(() => Match.canBackToMenu);
            Match.BackMenu();
            // Either scene will do, as matches don't all return to the same one.
            Until(() => stage.Scenes.Current is nameof(NameScene.mainMenu) or nameof(NameScene.SelectCharacter));
            Pass(1);
            Start(start);
        }

        /// <summary>Opens the pause window, or the question of a duel, and closes it.</summary>
        public void Pause()
        {
            // The first tap opens the window and the second closes it, each with a second to take
            // effect.
            for (int i = 0; i < 2; i++)
            {
                stage.Service<Input>().Tap(Key.Escape);
                Pass(1);
            }
        }

        public void WinRound()
        {
            var match = (ManagerTrickMode)Match;
            // Kept from before the fight, because the match itself counts the round up.
            int round = match.Round;
            var fighter = new SideFighter(stage);
            // Strong blows shorten the fight. The damage is divided back below, since Look lists
            // it and would report a change.
            match.mController.stat.physicalDamage.BaseValue *= 1000;
            Until(() =>
            {
                fighter.Play();
                // Refilled before each update, so that the hero outlasts the round.
                match.mController.stat.SetFullHp();
                return match.Round > round;
            });
            match.mController.stat.physicalDamage.BaseValue /= 1000;
            // Keys that the fighter still holds would keep the hero moving while he is looked at.
            stage.Service<Input>().ReleaseAll();
        }

        /// <summary>Sounds of the past, figures of the pool, and what is random: wind, numbers of enemies and potions.</summary>
        static readonly string[] ignored = ["heard ", "_#", "wind", "count ", "cup "];

        public List<string> Look()
        {
            // Looking moves the game on by three seconds, both before and after the interruption,
            // so that short effects can fade.
            Pass(3);
            var hero = Match.mController;
            // Only lines of the summary lose their numbers. Speed, damage, defence and the count
            // of fighters keep theirs, so a bonus that is lost or added twice shows up.
            return
            [
                .. summary.Summarize(isFight: true).Select(Normalize).Where(line => !ignored.Any(line.Contains)),
                "music " + stage.Service<Sound>().NowPlaying, .. stage.Service<Sound>().Loops.Distinct().Where(loop => !ignored.Any(loop.Contains)).Select(loop => "loop " + loop),
                $"speed of the game {stage.Clock.Scale}",
                $"hero: damage {hero.stat.physicalDamage.GetFinal()}, defence {hero.stat.physicalDefense.FinalValue}, speed {hero.stat.moveSpeed.GetFinal()}",
                $"hero: can be hurt {hero.CanHurt}, auto {hero.autoController.isAutoAttack}",
                $"fighters {Match.listPlayers.Count}",
            ];
        }
    }

    /// <summary>Replaces numbers, and removes the start of counting numbers and idle clips.</summary>
    static string Normalize(string line) => Changing().Replace(line, change => char.IsDigit(change.Value[0]) ? "#" : "");

    [Fact]
    public void Match_that_goes_on_or_starts_again_looks_as_before()
    {
        // Five special ways, and a pause and a return from the menu for each of the six starts,
        // make 17 cases.
        var all = continuations
            .Concat(starts.Select(start => KeyValuePair.Create(start.Key + ": paused", (Action<Game>)(game => game.Pause()))))
            .Concat(starts.Select(start => KeyValuePair.Create(start.Key + ": again from the menu", (Action<Game>)(game => game.LeaveAndReturn(start.Value)))));
        var changes = all.AsParallel().SelectMany(one =>
        {
            // Each case has a game and stage of its own, and none goes on from what another has
            // left.
            using var game = new Game();
            game.Start(starts[one.Key.Split(':')[0]]);
            var before = game.Look();
            one.Value(game);
            var after = game.Look();
            // Except compares sets: the order of lines doesn't count, nor how often the same line
            // appears.
            return before.Except(after).Select(line => $"{one.Key}: missing: {line}").Concat(after.Except(before).Select(line => $"{one.Key}: new: {line}"));
        }).ToList();
        if (changes.Count > 0) Assert.Fail(string.Join('\n', changes));
    }

    /// <summary>
    /// "zombie 12.5 from:0.4 idle2" becomes "zombie #": a match that begins with a digit turns into
    /// "#", while the other two begin with a space and vanish. An idle clip is removed only at the
    /// end of a line.
    /// </summary>
    [GeneratedRegex(@"\d[\d,.]*| from:[\d.]+| idle\w*$")]
    private static partial Regex Changing();
}
