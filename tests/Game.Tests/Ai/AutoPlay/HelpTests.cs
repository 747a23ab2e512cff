using Krelo.Balance;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Tests.Modes;

namespace Krelo.Tests.Ai;

/// <summary>Checks that Auto wins easy stages, and that the player does better in new ones.</summary>
/// <remarks>HELP=FILE writes a table of its results in each stage with every hero, while the stage is new and when it has become easy.</remarks>
[Trait("Takes", "long")]
public class HelpTests
{
    const int Heroes = Curve.Heroes, First = 1;

    /// <summary>Multiples of the recommended power with which a stage has become easy, and very easy.</summary>
    const float EasyFactor = 2, VeryEasyFactor = 3.5f;

    /// <summary>Result of a fight. 0 stars are a defeat; Idle has the seconds for which the hero stood still beside an enemy.</summary>
    readonly record struct RunResult(int Stars, float Health, float Seconds, float Idle);

    sealed class AutoPlayRun(int seed) : CampaignTestBase(seed)
    {
        public double Now => stage.Clock.Now;

        /// <summary>Plays a stage with nothing but Auto.</summary>
        public RunResult Fight(int place, Kit kit, int hero, Action? watch = null)
        {
            Enter(place, kit, hero);
            GameManager.Instance.isActivedAutoAttack = GameManager.Instance.isActivedAutoSkill = true;
            Hero.autoController.CheckAutoPlayer();
            float x = 0, idle = 0;
            float seconds = Until(() =>
            {
                if (Hero is { isControl: true, isDead: false, isAttack: false, isStun: false } && MathF.Abs(Hero.positionX - x) < 0.005f
                    && Battle.Instance.listEnemies.Exists(one => one is { isDead: false, CanHurt: true } && MathF.Abs(one.positionX - Hero.positionX) < 1.8f))
                    idle += Clock.Tick;
                x = Hero.positionX;
                watch?.Invoke();
                return Match.canBackToMenu;
            }, Match.timeToFinish + 10);
            if (Match.isWinGame) return new(Match.GetStar(), Hero.stat.health.GetPercent(), seconds, idle);
            Match.NoRevive();
            return new(0, 0, seconds, idle);
        }

        public static float PowerOf(Kit kit) => GameManager.Instance.GetBattlePoint(new()
        {
            l = kit.Level, w = kit.Gear, a = kit.Gear, r = kit.Gear, v = kit.Gear, sl = [.. kit.Skills], al = [.. kit.Charms],
        });
    }

    /// <summary>What a typical player has when coming to each stage, or later with this multiple of its recommended power.</summary>
    static Kit[] Kits(float times = 0)
    {
        using var evening = new AutoPlayRun(1);
        var plan = new Player(ObjectDataManager.Instance, seed: 1, PlayerSkill.Typical).Until(new(times == 0 ? 0 : 2, StagePlan.Places - 1));
        if (times == 0) return [.. Enumerable.Range(0, StagePlan.Places).Select(place => plan.KitsByStage[new(0, place)].First)];
        var all = plan.KitsByStage.Values.Select(kits => kits.Won).OrderBy(AutoPlayRun.PowerOf).ToList();
        return [.. from place in Enumerable.Range(0, StagePlan.Places)
                   let asked = times * StagePower.Of(TypeLevelMap.Normal, place / Curve.Stages, place % Curve.Stages)
                   select all.Find(kit => AutoPlayRun.PowerOf(kit) >= asked) ?? all[^1]];
    }

    /// <summary>Plays stages with all heroes. The results are grouped by stage.</summary>
    static RunResult[][] Play(int[] places, Kit[] kits, int evenings = 1)
    {
        var ends = new RunResult[places.Length * Heroes * evenings];
        ParallelRuns.Run(ends.Length, i =>
        {
            var at = i / Heroes % places.Length;
            var seed = i / Heroes / places.Length;
            using var evening = new AutoPlayRun(1 + places[at] + StagePlan.Places * seed);
            ends[i] = evening.Fight(places[at], kits[places[at]], i % Heroes);
        });
        return [.. places.Select((_, at) => ends.Where((_, i) => i / Heroes % places.Length == at).ToArray())];
    }

    static int[] Every(int step) => [.. Enumerable.Range(First, StagePlan.Places - First).Where(place => (place - First) % step == 0)];

    [Fact]
    public void Auto_wins_most_new_stages_in_every_land_and_with_every_hero()
    {
        const float most = 0.42f;
        const int lesson = 8;                              // the first stages, where players try Auto for the first time
        var places = Every(2);
        var kits = Kits();
        var ends = Play(places, kits);
        static float Lost(IEnumerable<RunResult> ends) => ends.Average(end => end.Stars == 0 ? 1f : 0);
        Assert.All(places.Zip(ends).GroupBy(pair => pair.First / Curve.Stages), land => Assert.InRange(Lost(land.SelectMany(pair => pair.Second)), 0, most));
        var firstEnds = Play([.. places.Where(place => place < lesson)], kits, evenings: 4);     // a single evening depends on luck
        Assert.InRange(Lost(firstEnds.SelectMany(stage => stage)), 0, 0.1f);
        for (int hero = 0; hero < Heroes; hero++)
        {
            Assert.InRange(Lost(ends.Select(stage => stage[hero])), 0.02f, most);
            Assert.InRange(ends.Sum(stage => stage[hero].Idle) / ends.Sum(stage => stage[hero].Seconds), 0, 0.035f);        // it pauses at a distance
        }
        Assert.InRange(ends.Average(stage => stage.Count(end => end.Stars == 3)) / Heroes, 0, 0.6f);       // players reach three stars in nearly all of them
    }

    [Fact]
    public void Auto_wins_easy_stages_with_three_stars()
    {
        var ends = Play(Every(5), Kits(EasyFactor));
        for (int hero = 0; hero < Heroes; hero++) Assert.InRange(ends.Count(stage => stage[hero].Stars == 3) / (float)ends.Length, 0.8f, 1);
    }

    /// <summary>This skill reaches less far than normal attacks, so the hero is usually attacking already when an enemy comes into its range.</summary>
    [Fact]
    public void Auto_uses_the_skill_with_the_shortest_reach()
    {
        const int place = 6, slot = 1;
        var kit = Kits()[place] with { Skills = [100, 0, 500, 0] };
        using var evening = new AutoPlayRun(1);
        int used = 0;
        bool wasReady = true;
        evening.Fight(place, kit, 0, () =>
        {
            var skill = Battle.Instance.GetPlayer()!.skillController.ListSkillActive[slot];
            bool isReady = evening.Now > skill.UsedTime + skill.DataLevel.timeCoolDown;
            if (wasReady && !isReady) used++;
            wasReady = isReady;
        });
        Assert.InRange(used, 6, 30);
    }

    /// <summary>In this stage the arrows of archers hardly hurt, so it should simply walk up to them.</summary>
    [Fact]
    public void Auto_doesnt_back_off_from_harmless_enemies()
    {
        const int bridge = 11;
        Assert.All(Play([bridge], Kits(VeryEasyFactor))[0], end => Assert.InRange(end.Seconds, 0, 110));
    }

    [Fact]
    public void Writes_a_table_of_all_stages()
    {
        if (Environment.GetEnvironmentVariable("HELP") is not { Length: > 0 } file) return;
        var places = Every(1);
        var fresh = Play(places, Kits(), 2);
        var old = Play(places, Kits(EasyFactor));
        File.WriteAllLines(file, ["| Stage | New: falls | stars of the five, twice | health left | Outgrown: stars | health left |",
            "|---|--:|---|--:|---|--:|",
            .. places.Select((place, at) => $"| {place / Curve.Stages + 1}-{place % Curve.Stages + 1} | {fresh[at].Average(end => end.Stars == 0 ? 1 : 0):0 %} "
                + $"| {Stars(fresh[at][..Heroes])} {Stars(fresh[at][Heroes..])} | {fresh[at].Average(end => end.Health):0 %} "
                + $"| {Stars(old[at])} | {old[at].Average(end => end.Health):0 %} |")]);

        static string Stars(RunResult[] ends) => string.Concat(ends.Select(end => end.Stars));
    }
}
