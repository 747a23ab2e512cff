using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>The mind of a boss that draws its attacks by weight: some when the hero is near, others when he isn't, and never the same twice.
/// It comes down beside him, and whoever walks too long thinks of something else. A special one is small, and only passes by.</summary>
public abstract class BossAIByWeight : EnemyAIMain
{
    const float ComesDown = 5, FromGate = 1.2f, Loses = 2;
    const int Draws = 50;

    /// <summary>Its attacks by their numbers and weights: when the hero is further away than this, and when he isn't.</summary>
    public IndexRandom[] attackRange = [], attackBite = [];
    public float deltaAttackRangeOrBite = 3;
    /// <summary>How large a special one is, and how fast.</summary>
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
        if (Battle.Instance.GetPlayer() is { } hero && controller.isBoss) Place(hero.positionX);
        if (controller.isSpecial) Object.Scale = new(scaleIsSpeciall);
        base.BeginLife();
    }

    /// <summary>Where there is more room, or where a special one is sent.</summary>
    protected virtual void Place(float hero)
    {
        if (controller.isSpecial) return;
        Object.X = Inside(hero < Middle ? hero + ComesDown : hero - ComesDown);
    }

    /// <summary>Of the section, or of the picture if it has no gates.</summary>
    protected float Middle =>
        (Battle.Instance.posLeftGate + Battle.Instance.posRightGate) / 2 is var middle && float.IsFinite(middle)
            ? middle
            : Renderer.Of(Stage).Camera?.Object.WorldPosition.X ?? 0;

    /// <summary>The nearest place between the gates at which it fits.</summary>
    protected static float Inside(float x)
    {
        float left = Battle.Instance.posLeftGate + FromGate, right = Battle.Instance.posRightGate - FromGate;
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
        CheckStateAttackOnTime(Loses);
    }

    public override void ClearAttack()
    {
        base.ClearAttack();
        if (controller.Attacks.Length == 0 || attackRange.Length == 0 || attackBite.Length == 0) return;
        if (attackAnimE is { isTurn: true }) return;       // that comes once, and now
        Take(lastIndexAttack = Forced ?? RandomIndexAttack(Distance > deltaAttackRangeOrBite ? attackRange : attackBite));
    }

    /// <summary>The attack that leaves no choice.</summary>
    protected virtual int? Forced => null;

    /// <summary>Whether it has a reason for this attack now.</summary>
    protected abstract bool MayUse(int index);

    int RandomIndexAttack(IndexRandom[] choices)
    {
        for (int i = 0; i < Draws; i++)
        {
            float at = RandNumber.Random(0, choices[^1].random);
            int index = Array.Find(choices, c => c.random >= at)!.index;
            if (index != lastIndexAttack && IsPossible(index)) return index;
        }
        return Array.Find(choices, c => c.index != lastIndexAttack && IsPossible(c.index))?.index ?? Array.Find(choices, c => IsPossible(c.index))?.index ?? 0;
    }

    bool IsPossible(int index) => index < controller.Attacks.Length && controller.Attacks[index].Suits(Health) && MayUse(index);
}
