using Krelo.Combat;

namespace Krelo.Ai;

/// <summary>How it fights when it only helps its player: it sees one blow of three, steps back after each chain to take a breath, and in quiet moments it walks
/// over the gold that lies about. So it wins what he has outgrown; where a stage is as strong as his hero, he does better himself.</summary>
public partial class PlayerAttackEnemyAI
{
    const float Sees = 1 / 3f, Believes = 0.3f;
    /// <summary>Seconds: so long it strikes, and so long of its rest it steps back.</summary>
    const float Chain = 1, StepsBack = 1.2f;
    /// <summary>Nobody rests beside somebody so near, or looks at the ground; and how far it goes for a coin.</summary>
    const float Close = 3, Quiet = 6, Farthest = 8, There = 0.3f;

    float rhythm;

    bool Helps => mController.autoController is { Helps: true, isAutoAttack: true };
    protected override float Attention => Helps ? Sees : base.Attention;
    protected override float Reaction => Helps ? Believes : base.Reaction;

    void TakeBreath(float time)
    {
        rhythm = (rhythm + time) % (Chain + mController.Kind.AutoRests);
        if (rhythm < Chain) return;
        isAttack = false;
        if (rhythm < Chain + StepsBack && skillInput < 0 && InMultipleRangeAttack(Close, 0, 0)) RunFarEnemy();
    }

    /// <summary>Walks to the next coin. False if there is none, or no time for it.</summary>
    bool Gather()
    {
        AssureListEnemies();
        foreach (var one in listEnemies!)
            if (one && !one.isDead && GetDistance(one.positionX) < Quiet) return false;
        var coins = Battle.Instance.listCoinInGame;
        float nearest = Farthest, way = 0;
        for (int i = 0; i < coins.Count; i++)
        {
            float x = coins[i].WorldPosition.X, distance = GetDistance(x);
            if (distance < nearest && Battle.Instance.IsOutOfGate(x) == 0) (nearest, way) = (distance, x - mController.positionX);
        }
        if (way == 0) return false;
        if (nearest > There) Run(way < 0);
        return true;
    }
}
