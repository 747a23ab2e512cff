/*
 * Plays a list of visits, each a start, a kit, a way to end and a way to leave, and sums up what
 * came of it. Play wraps each visit as a TestFight, whose setup prepares a player and creates the
 * Steps iterator, and whose second callback advances that iterator by one step. Steps reads the
 * saved data, starts the match, lets Fight drive it, makes the choice on the result window,
 * leaves, and compares the saved data again. EnemyStrength is shared by the first and the
 * continued fight of a visit, so its figures cover both.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Gallery.Tests;

/// <summary>Whole matches of every mode, from the menu until they lead back to it: which rewards are paid, and what is saved.</summary>
static partial class MatchBouts
{
    const float MaxSeconds = 150;

    /// <summary>
    /// Level and gear of the player's hero, handed to KitOf; Steps applies them only where player
    /// data exists after the start.
    /// </summary>
    static readonly (int Level, int Gear) strong = (120, 60), fair = (20, 8), weak = (0, 0);

    /// <summary>A match and how it ends.</summary>
    /// <param name="Won">Number of stages that the player has won before.</param>
    sealed record Visit(string Name, int Won, int Hero, (int Level, int Gear) Kit, Action Start)
    {
        /// <summary>Second in which <see cref="End"/> is called, unless the match is over by then.</summary>
        public float Until { get; init; } = MaxSeconds;
        /// <summary>Ends the match; by default the hero dies.</summary>
        public Action<ManagerModeBase> End { get; init; } = match => match.mController.stat.health.Minus(float.MaxValue);
        /// <summary>What the player chooses on the result window; null for nothing.</summary>
        public Action<ManagerModeBase>? ChooseOnResult { get; init; }
        /// <summary>Whether that choice continues or restarts the match.</summary>
        public bool ContinuesMatch { get; init; }
        /// <summary>How the player leaves the match; by default to the menu.</summary>
        public Action<ManagerModeBase> Leave { get; init; } = match => match.BackFromEnd();
    }

    public static IEnumerable<TestFight> All => Visits.Select(Play);

    /// <summary>
    /// The first six visits derive their numbers from the map. For map 4 the stage is 4 % 3 * 7 =
    /// 7, so the name is "campaign/5-8", 4 * 15 + 7 = 67 stages are won before, and the hero is 4 %
    /// 5 = 4. They also index exits, which therefore needs an entry for each of the six maps. As a
    /// property, the list is built anew on each read, after the static fields have been set.
    /// </summary>
    static IEnumerable<Visit> Visits =>
    [
        .. from map in Enumerable.Range(0, 6) let stage = map % 3 * 7
           select new Visit($"campaign/{map + 1}-{stage + 1}", map * 15 + stage, map % 5, strong, () => EnterStage(map, stage)) { Leave = exits[map] },
        new("campaign/hard", 90, 1, strong, () => Maps.StartMapLevel(TypeLevelMap.Hard, 0, 3, powerUps: true)),
        new("campaign/better-paid", 20, 1, strong, () =>
        {
            // Both ratios are set before the stage is entered, so that they already hold when the
            // match begins.
            GameManager.Instance.SetRatioExp(3, 5);
            GameManager.Instance.SetRatioGold(2, 5);
            EnterStage(0, stage: 4);
        }),
        new("campaign/lost", 30, 2, weak, () => EnterStage(1, stage: 8)),
        new("campaign/revived", 30, 3, weak, () => EnterStage(1, stage: 8)) { Until = 30, ChooseOnResult = match => match.RevivePlayer(),
            ContinuesMatch = true },
        new("campaign/twice", 30, 0, strong, () => EnterStage(0, stage: 6)) { ChooseOnResult = match => match.ReplayGame(), ContinuesMatch = true },
        new("campaign/late", 30, 4, fair, () => EnterStage(0, stage: 9)) { Until = 9, End = match => match.TotalTimePlay = match.timeToFinish - 2 },
        new("campaign/left", 30, 4, strong, () => EnterStage(0, stage: 5)) { Until = 20, End = LeaveWithGold },
        .. from raid in Enumerable.Range(0, 3) select new Visit($"raid/{raid}", 60, raid, strong, () => Maps.StartRaidLevel(TypeLevelMap.Normal, raid, raid)),
        new("raid/lost", 60, 3, weak, () => Maps.StartRaidLevel(TypeLevelMap.Normal, 1, 2)) { Leave = match => match.ReplayGame() },
        new("night/lost", 40, 1, fair, () => Maps.StartSurvival([true, true, false, false])) { Until = 20 },
        new("night/film", 40, 2, fair, () => Maps.StartSurvival([false, false, true, true], isPowerUpVideo: true)) { Until = 20 },
        new("night/shortcut", 40, 4, fair, () =>
            Maps.StartSurvival([], isPowerUpVideo: false, new() { isUsedSkip = true, skipTime = 420, skipGold = 700, skipExp = 90 }))
            { Until = 20 },
        new("theatre/lost", 40, 3, fair, () => Maps.StartTrickMode([true, false, false, true])) { Until = 20 },
        new("theatre/wheel", 40, 0, fair, () => Maps.StartTrickMode([])) { Until = 20, ChooseOnResult = match => ((ManagerTrickMode)match).RewardSpin(3) },
        new("theatre/moth", 40, 4, fair, () => Maps.StartTrickMode([])) { Until = 20, ChooseOnResult = match => ((ManagerTrickMode)match).UnLuckySpin() },
        new("duel/won", 40, 2, (42, 30), () => EnterDuel(TypeMode.PVPMode, 2, arena: 0)) { Until = 14, End = BeatRival },
        new("duel/lost", 40, 3, (42, 30), () => EnterDuel(TypeMode.PVPMode, 1, arena: 1)) { Until = 14 },
        new("duel/late", 40, 4, (42, 30), () => EnterDuel(TypeMode.PVPMode, 4, arena: 2))
            { Until = 14, End = match => match.TotalTimePlay = ManagerPVPMode.TimeGameOver - 1 },
        new("duel/left", 40, 0, (42, 30), () => EnterDuel(TypeMode.PVPMode, 4, arena: 3)) { Until = 14, End = LeaveWithGold },
        new("ladder/won", 40, 1, (42, 30), () => EnterDuel(TypeMode.Ladder, 3, arena: 0)) { Until = 14, End = BeatRival },
        new("ladder/lost", 40, 1, (42, 30), () => EnterDuel(TypeMode.Ladder, 0, arena: 1)) { Until = 14 },
        new("ladder/again", 40, 1, (42, 30), () => EnterDuel(TypeMode.Ladder, 4, arena: 1))
            { Until = 14, ChooseOnResult = match => ((ManagerLadderMode)match).Retry(), ContinuesMatch = true },
        new("team", 40, 0, (42, 30), () => EnterDuel(TypeMode.TeamBattle, 3, arena: 0)) { Until = 40 },
        .. from hero in (int[])[2, 3, 4] select new Visit($"trial/{hero}", 10, 0, weak, () => Try(() => SceneData.SaveDataHeroTrying(hero))) { Until = 60 },
        new("trial/first", 0, 0, weak, () => Try(SceneData.SaveDataHeroTryingTutorial)) { Until = 60 },
    ];

    /// <summary>Different exits from the result of a stage.</summary>
    static readonly Action<ManagerModeBase>[] exits =
    [
        match => match.BackFromEnd(), match => ((ManagerPVEMode)match).NextToMap(), match => match.BackMenu(),
        match => ((ManagerPVEMode)match).OpenAccessories(),
        match => ((ManagerPVEMode)match).OpenUpgradeChar(), match => ((ManagerPVEMode)match).OpenUpgradeSkill(),
    ];

    /// <summary>
    /// Ends a match by walking out, not by a death. The gold is added first, while the match still
    /// runs, so the saved data can show what becomes of it.
    /// </summary>
    static void LeaveWithGold(ManagerModeBase match)
    {
        match.AddValueResourcesCommon(TypeResourcesValue.Gold, 1000);
        match.BackMenu();
    }

    /// <summary>
    /// Works only for matches whose manager is a ManagerPVPMode and whose rival has already
    /// appeared; the duel and ladder visits call it after 14 seconds.
    /// </summary>
    static void BeatRival(ManagerModeBase match) => ((ManagerPVPMode)match).eController!.stat.health.Minus(float.MaxValue);

    static MapLevelManager Maps => MapLevelManager.Instance;
    static DataSceneManager SceneData => DataSceneManager.Instance;

    public static void EnterStage(int map, int stage) => Maps.StartMapLevel(TypeLevelMap.Normal, map, stage, powerUps: false);

    static void Try(Action lend)
    {
        // What is lent must be stored before the scene loads, since the load call itself carries
        // no hero.
        lend();
        SceneManager.Instance.LoadScence(NameScene.gameplayHeroTryingMode, SysnScene: true);
    }

    /// <summary>
    /// Sets up a match against a made-up rival. The mode and the rival's data have to be in place
    /// before Enter, which takes no arguments and so gets them from there.
    /// </summary>
    public static void EnterDuel(TypeMode mode, int rival, int arena)
    {
        ModeManager.Instance.CurrentModePlay = mode;
        // Level 41 and gear 30 put him one level below the player, who comes to these matches with
        // (42, 30).
        var his = KitOf(rival, (41, 30));
        his.n = "Otto Twohats";
        // Replaces what KitOf chose by hero number, so that each rival has the same list, whether
        // his number is odd or even.
        his.al = [2, 1, 8, 2];
        SceneData.SaveDataPVP(arena, his, 0.7f, 3000, 2);
        FightingControlMode.Enter();
    }

    /// <summary>
    /// Builds player data from a hero number and a kit. The one gear value fills four fields alike;
    /// odd heroes get an al list and even ones an empty one, so both cases occur among the visits.
    /// </summary>
    static DataPlayerInGamePlay KitOf(int hero, (int Level, int Gear) kit) =>
        new() { h = hero, l = kit.Level, w = kit.Gear, a = kit.Gear, r = kit.Gear, v = kit.Gear, sl = [100, 3, 500, 3, 1300, 3, 1900, 3],
            al = hero % 2 == 1 ? [5, 2, 38, 4] : [] };

    static TestFight Play(Visit visit)
    {
        // Stays null until the setup callback has run, so the step callback must not be called
        // before it.
        IEnumerator<bool>? hands = null;
        return new("matches/" + visit.Name, 2 * MaxSeconds, recorder =>
        {
            Menus.CreatePlayer(visit.Won, visit.Hero);
            LanguageManager.Instance.SetLanguage(LanguageType.English);
            // The player has to exist before he is given anything. He gets enough of everything to
            // spend: gold, souls and two of each of the four power-ups.
            ResourcesUtil.Instance.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Gold, 50_000),
                new(TypeResources.Resources, (int)TypeResourcesValue.Soul, 500),
                .. Enumerable.Range(0, 4).Select(i => new Item(TypeResources.PowerUp, i, 2))], save: false);
            hands = Steps(visit, recorder);
        }, _ => hands!.MoveNext());
    }

    /// <summary>
    /// The course of one visit, one yield per step. It only ever yields true, so MoveNext returns
    /// false just once the summary is written, and that ends the fight.
    /// </summary>
    static IEnumerator<bool> Steps(Visit visit, FightRecorder recorder)
    {
        var stage = Engine.Stage.Current;
        yield return true;
        // Read before the start of the match, so that what the setup has saved by now belongs to
        // the baseline and does not appear as a change.
        var disk = ChangeRecorder.ReadSavedData(stage);
        recorder.Begin();
        var strength = new EnemyStrength();
        visit.Start();
        // The kit goes in after Start, so that it replaces player data which Start has set, and
        // before the wait for the match's manager. Without player data the hero is left as the
        // mode provides him.
        if (SceneData.dataPlayer != null) SceneData.dataPlayer = KitOf(visit.Hero, visit.Kit);
        while (ManagerModeBase.Instance == null) yield return true;
        var match = ManagerModeBase.Instance;
        foreach (var _ in Fight(visit, match, strength)) yield return true;
        // Read at once, because the choice below may revive the hero or replace the match.
        string first = Result(match);
        var music = "music at the end: " + stage.Service<Sound>().NowPlaying;
        // Fight also stops when isLockChange is set. The match may then not be ready to be left,
        // and no choice is made.
        if (visit.ChooseOnResult != null && match.canBackToMenu)
        {
            visit.ChooseOnResult(match);
            // Three seconds at 60 steps each, for the choice to take effect.
            for (int i = 0; i < 180; i++) yield return true;
            if (visit.ContinuesMatch)
            {
                // The finished match can still be left, so it does not pass this test. The wait
                // lasts until a match is there that is running, be it the revived one or a new
                // one.
                while (ManagerModeBase.Instance == null || ManagerModeBase.Instance.canBackToMenu)
                    yield return true;
                // Fetched again, since a restart may have put another manager in place. Fight then
                // measures Until from zero again and calls End a second time.
                match = ManagerModeBase.Instance;
                foreach (var _ in Fight(visit, match, strength)) yield return true;
                first += ", " + Result(match);
            }
        }
        visit.Leave(match);
        // The target scene is read right after leaving, before the next step can carry out the
        // change.
        string way = $"{first}, to {SceneManager.Instance.eventChangeScene}";
        yield return true;
        // One step after leaving, so that what is saved on the way out is included.
        var (possessions, otherData) = Changes.Between(disk, ChangeRecorder.ReadSavedData(stage));
        // Possessions whose text contains a bracket are dropped. The rest lose their amounts,
        // after which many lines are equal, and Distinct keeps one of each.
        recorder.OwnSummary = [way, music, .. strength.Summarize(),
            .. possessions.Where(thing => !thing.Contains('[')).Concat(otherData).Select(WithoutAmount).Distinct()];
    }

    /// <summary>Reduces a change of a saved value to its name and whether it grew or shrank: the exact amount depends on the hero's strength.</summary>
    static string WithoutAmount(string change) => IndexesAndAmounts().Replace(change, "").Split(' ') is [_, "+" or "-"] kind
        ? string.Join(' ', kind) : IndexesAndAmounts().Replace(change.Split(' ')[0], "");

    /// <summary>
    /// A win with an onward arrow still on the stage is told apart from a plain win.
    /// </summary>
    static string Result(ManagerModeBase match) => !match.isWinGame ? "not won"
        : match.Stage.FindAll<MatchUi.OnwardArrow>().Any() ? "won, but an arrow leads onward" : "won";

    /// <summary>Plays until the match can be left, and one more second.</summary>
    static IEnumerable<bool> Fight(Visit visit, ManagerModeBase match, EnemyStrength strength)
    {
        var stage = match.Stage;
        // Plays the hero in matches other than ManagerPVPMode; in those, the loop below leaves him
        // to the game.
        var fighter = new SideFighter(stage);
        bool isEnded = false;
        double began = stage.Clock.RealNow;
        while (!match.canBackToMenu && !match.isLockChange)
        {
            if (match is not ManagerPVPMode) fighter.Play();
            // Called each step, because enemies join while the match runs.
            strength.Update(match.listEnemies);
            // End is called once only. The loop goes on afterwards until the match itself reports
            // that it can be left, so an End that merely moves the clock forward still lets the
            // match finish by its own rules.
            if (!isEnded && stage.Clock.RealNow > began + visit.Until)
            {
                isEnded = true;
                visit.End(match);
            }
            yield return true;
        }
        // The extra second is cut short as soon as isLockChange is set.
        for (int i = 0; i < 60 && !match.isLockChange; i++) yield return true;
    }

    /// <summary>Compares the stats of all enemies of a match with the tables of their kinds: difficulty, growth and swapped stats change them.</summary>
    sealed class EnemyStrength
    {
        /// <summary>
        /// Enemies on the list at the last update. Those that leave it are forgotten, so an object
        /// that returns to the list is counted as a new enemy.
        /// </summary>
        readonly HashSet<BaseCharacterController> known = [];
        Vector3 all, byTables;

        public void Update(List<BaseCharacterController> enemies)
        {
            known.IntersectWith(enemies);
            foreach (var one in enemies)
            {
                // Add comes first, so an enemy is judged only in the first step in which it is
                // seen, even if it is special or has no table and is passed over. Only the first
                // entry of dataState is used, and it needs at least one row.
                if (!known.Add(one) || one is not EnemyController { isSpecial: false } enemy
                    || enemy.dataLevelConfig?.dataState is not [{ dataLevel: { Count: > 0 } rows }, ..])
                    continue;
                // The level is the row's index, held within the table: with 10 rows, level 12
                // reads row 9.
                var row = rows[Math.Clamp(enemy.Level.Lv, 0, rows.Count - 1)];
                var stat = enemy.stat;
                all += new Vector3(stat.physicalDamage.FinalValue, stat.physicalDefense.FinalValue, stat.health.FinalValue);
                byTables += new Vector3(row.Attack, row.Def, row.HpMax);
            }
        }

        public IEnumerable<string> Summarize()
        {
            // With no enemy counted there is nothing to divide by, and the summary gets no line.
            if (byTables == default) yield break;
            // A ratio of sums for each of the three stats, so strong enemies weigh more. Enemies
            // with 100 and 200 health, whose tables say 100 and 100, give 100 * 300 / 200 = 150%.
            var share = 100 * all / byTables;
            yield return FormattableString.Invariant($"enemies by their tables: damage, defence, health @{share.X:0}% {share.Y:0}% {share.Z:0}%");
        }
    }

    /// <summary>
    /// Matches bracketed indexes, numbers with or without a fraction, and slashes. "stage[3]/gold
    /// +12.5" becomes "stagegold +", which WithoutAmount keeps as name and sign; without a lone
    /// sign left, it keeps only the cleaned first word.
    /// </summary>
    [GeneratedRegex(@"\[[^]]*\]|\d+(\.\d+)?|/")]
    private static partial Regex IndexesAndAmounts();
}
