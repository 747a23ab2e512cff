using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>How it fights when it only helps its player: what a blow would take of his health decides it. What can hardly hurt him it simply walks up to and
/// hits; in quiet moments it goes over the gold that lies about. As long as he is well it takes a breath after each chain, and blows as they come; once a few
/// more would fell him it pulls itself together. So it wins what he has outgrown; where a stage is as strong as his hero, he does better himself.</summary>
public partial class PlayerAttackEnemyAI
{
    /// <summary>A blow that takes a smaller share of what is left of him isn't worth a breath; one that takes so much is worth a whole one.</summary>
    const float Scratch = 0.02f, Wound = 0.09f;
    /// <summary>So many blows it thinks ahead. When they would leave him so little of his health it begins to take care, and when he would be short of so much
    /// it does its best.</summary>
    const float Ahead = 2.5f, Little = 0.15f, Short = 0.1f;
    /// <summary>The share of blows that it sees when it does its best; and how long it takes to believe its eyes at other times.</summary>
    const float Awake = 0.9f, Believes = 0.3f;
    /// <summary>Seconds: so long it strikes; and from one breath to the next while it rests.</summary>
    const float Chain = 1, Breath = 0.7f;
    /// <summary>Nobody rests beside somebody so near, and who goes away from him goes so far.</summary>
    const float Close = 2.6f, Apart = 3.8f;
    /// <summary>Nobody looks at the ground with somebody so near; and how far it goes for a coin.</summary>
    const float Quiet = 6, Farthest = 8, There = 0.3f;

    float rhythm, rests, care, breath;
    bool backsOff;

    bool Helps => mController.autoController is { Helps: true, isAutoAttack: true };
    protected override float Attention => Helps ? Awake * care : base.Attention;
    protected override float Reaction => Helps ? float.Lerp(Believes, base.Reaction, care) : base.Reaction;

    /// <summary>Looks at the strongest of all who are there, and at what is left of its hero.</summary>
    void Weigh()
    {
        AssureListEnemies();
        float blow = 0;
        foreach (var one in listEnemies!)
            if (one && !one.isDead) blow = MathF.Max(blow, mController.stat.physicalDefense.GetFinal(one.stat.physicalDamage.GetFinal()));
        var health = mController.stat.health;
        care = Math.Clamp((Little - (health.Hp - Ahead * blow) / health.GetFinal()) / (Little + Short), 0, 1);
        rests = mController.Kind.AutoRests * (1 - care) * Math.Clamp((blow / health.Hp - Scratch) / (Wound - Scratch), 0, 1);
    }

    /// <summary>As long as it rests it keeps away from whoever is there, and one sees why. Only what it sees coming can hurry it.</summary>
    void TakeBreath(float time)
    {
        rhythm = (rhythm + time) % (Chain + rests);
        if (rhythm < Chain)
        {
            if (skillInput is >= 0 and < InputHandler.DashInput) LookToEnemy();        // it may have backed off until now
            return;
        }
        isAttack = false;
        if (threat || !InMultipleRangeAttack(Apart, 0, 0)) return;
        (moveInput, skillInput, timeCheckEnemy) = (0, -1, 0);
        backsOff = InMultipleRangeAttack(backsOff ? Apart - 0.2f : Close, 0, 0);
        if (backsOff) RunFarEnemy(); else LookToEnemy();
        if ((breath += time) < Breath) return;
        breath = 0;
        Effects.Show("pant", mController.skeletonAnimation.Mark("head"), flipped: mController.flipChar);
    }

    /// <summary>Walks to the next coin. False if there is none, or no time for it.</summary>
    bool Gather()
    {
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
