using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Auto for the player, which holds back. It spreads the hero's health over the whole stage: while the hero has more than planned, it pauses after each
/// combo, hardly evades attacks, and collects coins when no enemy is near. With less, it plays as well as it can. So it wins stages that have become easy for
/// the hero, and is about equally useful in all new ones; the player does better there.</summary>
public partial class PlayerAttackEnemyAI
{
    /// <summary>Damage of a hit as a share of the remaining health: up to the first value there are no pauses, from the second on full ones.</summary>
    const float LightHit = 0.02f, HeavyHit = 0.05f;
    /// <summary>Share of the health that it plans to spend on a whole stage, and number of hits that the hero must survive besides. Care is greatest when the
    /// hero has less than planned by the last share.</summary>
    const float HealthForStage = 0.9f, HitsAhead = 2, Shortfall = 0.15f;
    /// <summary>Share of attacks that it notices with the greatest care, and its reaction time in seconds without any.</summary>
    const float MaxAttention = 0.9f, SlowReaction = 0.3f;
    /// <summary>Seconds of attacking between two pauses, and seconds from one visible pant to the next during a pause.</summary>
    const float AttackSeconds = 1, PantInterval = 0.7f;
    /// <summary>Distance to an enemy at which it backs off during a pause, and distance at which it stops.</summary>
    const float Close = 2.6f, RetreatDistance = 3.8f;
    /// <summary>Distance that all enemies must have before it collects coins, greatest distance to a coin, and distance at which a coin is reached.</summary>
    const float SafeDistance = 6, MaxCoinDistance = 8, CoinReached = 0.3f;

    float comboCycleTime, pauseSeconds, care, sincePant;
    bool backsOff;

    bool IsAssisting => mController.autoController is { IsAssisting: true, isAutoAttack: true };
    protected override float Attention => IsAssisting ? MaxAttention * care : base.Attention;
    protected override float Reaction => IsAssisting ? float.Lerp(SlowReaction, base.Reaction, care) : base.Reaction;

    /// <summary>Works out care and pauses from the strongest enemy present, the hero's remaining health, and the rest of the stage.</summary>
    void AssessDanger()
    {
        AssureListEnemies();
        float strongestHit = 0;
        foreach (var one in listEnemies!)
            if (one && !one.isDead) strongestHit = MathF.Max(strongestHit, mController.stat.physicalDefense.GetFinal(one.stat.physicalDamage.GetFinal()));
        var health = mController.stat.health;
        care = Math.Clamp((HealthForStage * Battle.Instance.ShareLeft - (health.Hp - HitsAhead * strongestHit) / health.GetFinal()) / Shortfall, 0, 1);
        pauseSeconds = mController.Kind.AutoPauseSeconds * (1 - care) * Math.Clamp((strongestHit / health.Hp - LightHit) / (HeavyHit - LightHit), 0, 1);
    }

    /// <summary>During a pause it keeps away from enemies and visibly pants. Only an attack that it notices ends the pause early.</summary>
    void PauseBetweenCombos(float time)
    {
        comboCycleTime = (comboCycleTime + time) % (AttackSeconds + pauseSeconds);
        if (comboCycleTime < AttackSeconds)
        {
            if (skillInput is >= 0 and < InputHandler.DashInput) LookToEnemy();        // it may still face away from backing off
            return;
        }
        isAttack = false;
        if (threat || !InMultipleRangeAttack(RetreatDistance, 0, 0)) return;
        moveInput = 0;
        skillInput = -1;
        timeCheckEnemy = 0;
        backsOff = InMultipleRangeAttack(backsOff ? RetreatDistance - 0.2f : Close, 0, 0);
        if (backsOff) RunFarEnemy(); else LookToEnemy();
        if ((sincePant += time) < PantInterval) return;
        sincePant = 0;
        Effects.Show("pant", mController.skeletonAnimation.PositionOf("head"), flipped: mController.flipChar);
    }

    /// <summary>Walks to the nearest coin. Returns false if there is none, or if an enemy is near.</summary>
    bool CollectCoins()
    {
        foreach (var one in listEnemies!)
            if (one && !one.isDead && GetDistance(one.positionX) < SafeDistance) return false;
        var coins = Battle.Instance.listCoinInGame;
        float nearest = MaxCoinDistance, way = 0;
        for (int i = 0; i < coins.Count; i++)
        {
            float x = coins[i].WorldPosition.X, distance = GetDistance(x);
            if (distance < nearest && Battle.Instance.IsOutOfGate(x) == 0) { nearest = distance; way = x - mController.positionX; }
        }
        if (way == 0) return false;
        if (nearest > CoinReached) Run(way < 0);
        return true;
    }
}
