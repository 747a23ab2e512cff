using Krelo.Ai;
using Krelo.Balance;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Gallery;

namespace Krelo.Tests.Modes;

/// <summary>How a stage went, in the end.</summary>
/// <param name="Ratio">The seconds it took, as a share of what the balance wants.</param>
/// <param name="Health">What was left of the hero, as a share.</param>
/// <param name="Blunder">The seconds in which one could be hurt, in the fight that was won.</param>
sealed record StageRun(int Number, double Seconds, double Ratio, double Health, int Defeats, double Blunder);

/// <summary>One player's way through a land: somebody simple, who tries each stage as boldly as the balance thinks, and comes back as
/// strong as it wants him.</summary>
sealed class LandRun : CampaignRoom
{
    const int Tries = 6;
    const float Settles = 18;

    public readonly List<StageRun> Stages = [];
    /// <summary>The seconds that an ordinary enemy stood his ground, and those that the balance wants.</summary>
    public readonly List<double> Kills = [], Planned = [];

    readonly Player plan;
    readonly int map, hero;
    double blunder;

    public LandRun(int luck, int map = 0, int hero = 0) : base(luck) =>
        (plan, this.map, this.hero) = (new Player(ObjectDataManager.Instance, luck,
            Hand.Typical).Until(new(0, map * UtilityGame.MAX_STAGE_IN_MAP + StagePlan.Boss)), map, hero);

    public int Map => map;
    /// <summary>How long the Blunder of the land is to stand its ground.</summary>
    public double PlannedBlunder => plan.First[new(0, map * UtilityGame.MAX_STAGE_IN_MAP + StagePlan.Boss)].Match.Boss;

    public void Play() => Play([.. Enumerable.Range(1, UtilityGame.MAX_STAGE_IN_MAP)]);

    public void Play(params int[] stages)
    {
        foreach (int number in stages)
        {
            var goal = new Goal(0, map * UtilityGame.MAX_STAGE_IN_MAP + number - 1);
            var (first, kits) = (plan.First[goal], plan.Kits[goal]);
            int tries = 1;
            for (; !Play(number, tries == 1 ? kits.First : kits.Won); tries++)
                Assert.True(tries < Tries,
                    $"Stage {map + 1}-{number} was lost {tries} times, at last after {Match.TotalTimePlay} s with {Match.TotalEnemyRemaining} enemies left.");
            Stages.Add(new(number, Match.TotalTimePlay, Match.TotalTimePlay / (Match.timeToFinish - first.Match.Left), Hero.stat.health.GetPercent(),
                tries - 1, blunder));
            Planned.Add(first.Match.Kill);
            LeavesNothing(number);
        }
    }

    /// <summary>Plays a match to its end, and notes how long each ordinary enemy has stood its ground. False: it was lost.</summary>
    bool Play(int number, Kit kit)
    {
        Enter(map * UtilityGame.MAX_STAGE_IN_MAP + number - 1, kit, hero);
        var struck = new Dictionary<object, double>();
        EventDispatcher.Instance.RegisterListener(EventID.KillEnemy, (_, who) =>
        {
            if (who is EnemyController { isBoss: false, isSpecial: false } && struck.TryGetValue(who, out double since)) Kills.Add(stage.Clock.Now - since);
            struck.Remove(who!);
        });
        blunder = 0;
        return Fight(Practice.Some, () =>
        {
            if (Battle.Instance.listEnemies.Exists(enemy => enemy is EnemyController { isBoss: true, isSpecial: false, CanHurt: true })) blunder += Engine.Clock.Tick;
            foreach (var enemy in Battle.Instance.listEnemies)
                if (enemy.stat.health.Hp < enemy.stat.health.GetFinal()) struck.TryAdd(enemy, stage.Clock.Now);
        });
    }

    /// <summary>Nobody lies about, and whatever hurt somebody has gone back to where it came from.</summary>
    void LeavesNothing(int number)
    {
        Assert.Equal((0, 0), (Match.TotalEnemyRemaining, Battle.Instance.listEnemies.Count));
        UtilityGame.UnPauseGame();
        List<string> left = [];
        for (float t = 0; t < Settles; t += Engine.Clock.Tick)
        {
            left = [.. stage.FindAll<PoolIdentify>().Where(thing => !thing.IsBack).Select(thing => thing.Object.Name)];
            if (left.Count == 0) return;
            stage.Update();
        }
        Assert.Fail($"After stage {map + 1}-{number} there are still {string.Join(", ", left)}.");
    }
}
