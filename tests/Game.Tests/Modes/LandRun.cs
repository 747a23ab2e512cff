using Krelo.Ai;
using Krelo.Balance;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Gallery;

namespace Krelo.Tests.Modes;

/// <summary>The result of a campaign stage.</summary>
/// <param name="Ratio">Duration relative to the duration that the balance plans.</param>
/// <param name="Health">Share of the hero's health that was left.</param>
/// <param name="BossSeconds">Seconds in which the final boss could be hurt, in the match that was won.</param>
sealed record StageRun(int Number, double Seconds, double Ratio, double Health, int Defeats, double BossSeconds);

/// <summary>Plays the stages of a map with a simple AI. The hero has the equipment that the balance plans for the first and for later attempts.</summary>
sealed class LandRun : CampaignTestBase
{
    const int Tries = 6;
    const float PoolSeconds = 18;

    public readonly List<StageRun> Stages = [];
    /// <summary>Seconds from the first hit to the death of an ordinary enemy: measured, and as the balance plans them.</summary>
    public readonly List<double> KillSeconds = [], PlannedKillSeconds = [];

    readonly Player plan;
    readonly int map, hero;
    double bossSeconds;

    public LandRun(int seed, int map = 0, int hero = 0) : base(seed)
    {
        plan = new Player(ObjectDataManager.Instance, seed, PlayerSkill.Typical).Until(new(0, map * UtilityGame.MAX_STAGE_IN_MAP + StagePlan.BossStage));
        this.map = map;
        this.hero = hero;
    }

    public int Map => map;
    /// <summary>Planned duration of the fight against the final boss of the map.</summary>
    public double PlannedBossSeconds => plan.First[new(0, map * UtilityGame.MAX_STAGE_IN_MAP + StagePlan.BossStage)].Match.Boss;

    public void Play() => Play([.. Enumerable.Range(1, UtilityGame.MAX_STAGE_IN_MAP)]);

    public void Play(params int[] stages)
    {
        foreach (int number in stages)
        {
            var goal = new Goal(0, map * UtilityGame.MAX_STAGE_IN_MAP + number - 1);
            var first = plan.First[goal];
            var kits = plan.KitsByStage[goal];
            int tries = 1;
            for (; !Play(number, tries == 1 ? kits.First : kits.Won); tries++)
                Assert.True(tries < Tries,
                    $"Stage {map + 1}-{number} was lost {tries} times, at last after {Match.TotalTimePlay} s with {Match.TotalEnemyRemaining} enemies left.");
            Stages.Add(new(number, Match.TotalTimePlay, Match.TotalTimePlay / (Match.timeToFinish - first.Match.SecondsLeft), Hero.stat.health.GetPercent(),
                tries - 1, bossSeconds));
            PlannedKillSeconds.Add(first.Match.SecondsPerKill);
            AssertNothingLeft(number);
        }
    }

    /// <summary>Plays a match to its end, and measures how long ordinary enemies survive. Returns false after a defeat.</summary>
    bool Play(int number, Kit kit)
    {
        Enter(map * UtilityGame.MAX_STAGE_IN_MAP + number - 1, kit, hero);
        var struck = new Dictionary<object, double>();
        EventDispatcher.Instance.RegisterListener(EventID.KillEnemy, (_, who) =>
        {
            if (who is EnemyController { isBoss: false, isSpecial: false } && struck.TryGetValue(who, out double since))
                KillSeconds.Add(stage.Clock.Now - since);
            struck.Remove(who!);
        });
        bossSeconds = 0;
        return Fight(FighterSkill.Average, () =>
        {
            if (Battle.Instance.listEnemies.Exists(enemy => enemy is EnemyController { isBoss: true, isSpecial: false, CanHurt: true }))
                bossSeconds += Engine.Clock.Tick;
            foreach (var enemy in Battle.Instance.listEnemies)
                if (enemy.stat.health.Hp < enemy.stat.health.GetFinal()) struck.TryAdd(enemy, stage.Clock.Now);
        });
    }

    /// <summary>Checks that no enemy is left, and that all pooled objects return to their pool.</summary>
    void AssertNothingLeft(int number)
    {
        Assert.Equal((0, 0), (Match.TotalEnemyRemaining, Battle.Instance.listEnemies.Count));
        UtilityGame.UnPauseGame();
        List<string> left = [];
        for (float t = 0; t < PoolSeconds; t += Engine.Clock.Tick)
        {
            left = [.. stage.FindAll<PoolIdentify>().Where(thing => !thing.IsInPool).Select(thing => thing.Object.Name)];
            if (left.Count == 0) return;
            stage.Update();
        }
        Assert.Fail($"After stage {map + 1}-{number} there are still {string.Join(", ", left)}.");
    }
}
