using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>The AI of a boss that draws its attacks by weight, with separate weights for near and for distant heroes, and never repeats the last one. It
/// appears at some distance from the hero, and chooses again after walking for too long. A special one is small and only passes by.</summary>
public abstract class BossAIByWeight : EnemyAIMain
{
    const float AppearDistance = 5, GateMargin = 1.2f, WalkTimeout = 2;
    const int MaxDraws = 50;

    /// <summary>Indices and weights of its attacks: for heroes further away than <see cref="deltaAttackRangeOrBite"/>, and for nearer ones.</summary>
    public IndexRandom[] attackRange = [], attackBite = [];
    public float deltaAttackRangeOrBite = 3;
    /// <summary>Size factor and speed of a special one.</summary>
    public float scaleIsSpeciall = 0.6f, speed = 2;

    protected float dirTar;
    protected int lastIndexAttack = -1;

    protected override void OnCreate()
    {
        base.OnCreate();
        IndexRandom.Init(attackRange);
        IndexRandom.Init(attackBite);
    }

    public override void BeginLife()
    {
        lastIndexAttack = -1;
        if (Battle.Instance.GetPlayer() is { } hero && controller.isBoss) PlaceBeside(hero.positionX);
        if (controller.isSpecial) Object.Scale = new(scaleIsSpeciall);
        base.BeginLife();
    }

    /// <summary>Places the boss on that side of the hero where there is more room. A special one stays where it was created.</summary>
    protected virtual void PlaceBeside(float hero)
    {
        if (controller.isSpecial) return;
        Object.X = ClampToGates(hero < Middle ? hero + AppearDistance : hero - AppearDistance);
    }

    /// <summary>Middle between the gates, or of the screen if there are none.</summary>
    protected float Middle =>
        (Battle.Instance.posLeftGate + Battle.Instance.posRightGate) / 2 is var middle && float.IsFinite(middle)
            ? middle
            : Renderer.Of(Stage).Camera?.Object.WorldPosition.X ?? 0;

    /// <summary>Returns the nearest position between the gates that has room for the boss.</summary>
    protected static float ClampToGates(float x)
    {
        float left = Battle.Instance.posLeftGate + GateMargin, right = Battle.Instance.posRightGate - GateMargin;
        return left < right ? Math.Clamp(x, left, right) : x;
    }

    protected override void OnLateUpdate()
    {
        if (!MayDecide) return;
        if (controller.isSpecial)
        {
            PassBy(speed);
            return;
        }
        DecideOnGround(ref dirTar);
        CheckStateAttackOnTime(WalkTimeout);
    }

    public override void ClearAttack()
    {
        base.ClearAttack();
        if (controller.Attacks.Length == 0 || attackRange.Length == 0 || attackBite.Length == 0)
            return;
        if (attackAnimE is { isTurn: true }) return;       // an attack that comes only once, at a certain health, must come now
        StartAttack(lastIndexAttack = ForcedAttack ?? RandomIndexAttack(Distance > deltaAttackRangeOrBite ? attackRange : attackBite));
    }

    /// <summary>Index of an attack that must come next; null if the boss can choose.</summary>
    protected virtual int? ForcedAttack => null;

    /// <summary>Whether this attack makes sense in the current situation.</summary>
    protected abstract bool MayUse(int index);

    int RandomIndexAttack(IndexRandom[] choices)
    {
        for (int i = 0; i < MaxDraws; i++)
        {
            float at = RandNumber.Random(0, choices[^1].random);
            int index = Array.Find(choices, c => c.random >= at)!.index;
            if (index != lastIndexAttack && IsPossible(index)) return index;
        }
        return Array.Find(choices, c => c.index != lastIndexAttack && IsPossible(c.index))?.index ?? Array.Find(choices, c => IsPossible(c.index))?.index ?? 0;
    }

    bool IsPossible(int index) => index < controller.Attacks.Length && controller.Attacks[index].Suits(Health) && MayUse(index);
}
