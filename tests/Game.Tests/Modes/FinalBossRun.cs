using Krelo.Ai;
using Krelo.Balance;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Gallery;

namespace Krelo.Tests.Modes;

/// <summary>Plays the stage with the final boss of a map until it is won, with a simple AI and the equipment that a player has by then.</summary>
sealed class FinalBossRun : CampaignTestBase
{
    const int Tries = 8;

    readonly Goal goal;
    readonly Player plan;

    public FinalBossRun(int seed, int map) : base(seed)
    {
        plan = new Player(ObjectDataManager.Instance, seed, PlayerSkill.Typical).Until(new(0, map * UtilityGame.MAX_STAGE_IN_MAP + StagePlan.BossStage));
        goal = new(0, map * UtilityGame.MAX_STAGE_IN_MAP + StagePlan.BossStage);
    }

    public int Map => goal.Place / UtilityGame.MAX_STAGE_IN_MAP;
    public int Defeats { get; private set; }
    /// <summary>Share of health that was left in the match that was won.</summary>
    public double Health { get; private set; }

    public void Play()
    {
        while (!Fight()) Assert.True(++Defeats < Tries, $"{Map + 1}-15 was lost {Defeats} times.");
    }

    bool Fight()
    {
        var (first, won) = plan.KitsByStage[goal];
        Enter(goal.Place, Defeats == 0 ? first : won);
        bool isWon = Fight(FighterSkill.Average);
        Health = Hero.stat.health.GetPercent();
        return isWon;
    }
}
