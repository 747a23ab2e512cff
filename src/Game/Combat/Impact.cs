using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>What makes a blow felt: both sides stop for a moment, ink splashes, and the other one is thrown back.</summary>
public static class Impact
{
    const float Longer = 0.03f;                            // a critical blow stops that much longer
    const float Reaction = 0.04f;                          // seconds of the pain that are seen at once

    /// <summary>Call it when a hit has been taken.</summary>
    public static void Show(in Touch touch, BaseCharacterController victim, DamageAttack value)
    {
        var blow = touch.Object.Get<BlowArea>();
        var attacker = value.characterController;
        Vector2 at = Meeting(touch.Mine.Bounds, touch.Other.Bounds);
        bool left = attacker ? attacker.positionX > victim.positionX : touch.Other.Bounds.Centre.X > victim.positionX;
        if (!value.canHurt) return;
        Effects.Show(value.isCrit ? "crit" : blow is { IsHeavy: false } ? "hit_small" : "hit", at, flipped: left);

        float stop = (blow?.Freeze ?? 0) + (value.isCrit ? Longer : 0);
        if (stop <= 0) return;
        victim.skeletonAnimation.Advance(Reaction);        // it stops in pain, not just before it
        victim.Hold(stop);
        if (attacker) attacker.Hold(stop);
    }

    /// <summary>The middle of what two boxes have in common.</summary>
    static Vector2 Meeting(in Box a, in Box b)
    {
        float left = MathF.Max(a.X, b.X), right = MathF.Min(a.Right, b.Right), low = MathF.Max(a.Y, b.Y), high = MathF.Min(a.Bottom, b.Bottom);
        return new((left + right) / 2, (low + high) / 2);
    }
}
