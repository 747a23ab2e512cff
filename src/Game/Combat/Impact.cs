using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>The effects of somebody's own pigment.</summary>
public sealed record SplashNames(string Small, string Blow, string Critical, string Dash, string Slam)
{
    /// <summary>What clips want to be seen, in the same pigment.</summary>
    public Wishes Others { get; private init; } = new("fx_");

    public static SplashNames Of(string pigment) =>
        new("hit_small_" + pigment, "hit_" + pigment, "crit_" + pigment, "dash_" + pigment, "slam_" + pigment) { Others = new("fx_", "_" + pigment) };
}

/// <summary>What makes a blow felt: both sides stop for a moment, ink splashes, and the other one is thrown back.</summary>
public static class Impact
{
    const float Longer = 0.03f;                            // a critical blow stops that much longer
    const float Reaction = 0.04f;                          // seconds of the pain that are seen at once

    const float Give = -0.12f;                             // so much slimmer it is for a moment

    static readonly SplashNames plain = SplashNames.Of("vermilion");

    /// <summary>Call it when a hit has been taken.</summary>
    public static void Show(in Touch touch, BaseCharacterController victim, DamageAttack value)
    {
        if (!value.canHurt) return;
        var blow = touch.Object.Get<BlowArea>();
        var attacker = value.characterController;
        bool left = attacker ? attacker.positionX > victim.positionX : touch.Other.Bounds.Centre.X > victim.positionX;
        var at = Meeting(touch.Mine.Bounds, touch.Other.Bounds, blow is { IsShot: false } ? attacker?.skeletonAnimation.Mark("tip") : null);
        var splashes = attacker?.splashes ?? plain;
        bool isWide = touch.Object.Get<DamageControllerBase>() is { IsWide: true };
        if (value.isSkill && !isWide) attacker?.soundController?.PlayDamage();            // others were heard when they were rolled
        bool isSmall = blow is { IsHeavy: false } || isWide || victim.typePlayer == TypeCharacter.Actor;       // a hero among many must be seen
        Effects.Show(value.isCrit ? splashes.Critical : isSmall ? splashes.Small : splashes.Blow, at, flipped: left);

        float stop = (blow?.Freeze ?? 0) + (value.isCrit ? Longer : 0);
        if (stop <= 0) return;
        victim.skeletonAnimation.Advance(Reaction);        // it stops in pain, not just before it
        victim.skeletonAnimation.Squeeze(victim.IsHuge ? Give / 3 : Give);
        victim.skeletonAnimation.Advance(0);
        victim.Flinch(stop);
        if (blow is not { HasStruck: false } || !attacker) return;
        blow.HasStruck = true;                             // a sweep through many stops only once
        attacker.Hold(stop);
    }

    /// <summary>Where the blade meets the body: never at its rim, where it would look like a miss.</summary>
    static Vector2 Meeting(in Box body, in Box blow, Vector2? blade)
    {
        var from = blade ?? blow.Centre;
        Vector2 low = new(body.X + body.Width * 0.3f, body.Y + body.Height * 0.32f), high = new(body.Right - body.Width * 0.3f, body.Y + body.Height * 0.78f);
        return Vector2.Min(Vector2.Max(from, low), high);
    }
}
