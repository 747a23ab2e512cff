using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Names of the effects in a character's pigment.</summary>
public sealed record SplashNames(string Small, string Normal, string Critical, string Dash, string Slam)
{
    /// <summary>Finds the effects that clip events name, in the same pigment.</summary>
    public ClipEventNames ClipEffects { get; private init; } = new("fx_");

    public static SplashNames Of(string pigment) =>
        new("hit_small_" + pigment, "hit_" + pigment, "crit_" + pigment, "dash_" + pigment, "slam_" + pigment) { ClipEffects = new("fx_", "_" + pigment) };
}

/// <summary>Shows a hit: hit stop for both sides, an ink splash, and a squeeze of the target.</summary>
public static class Impact
{
    const float CritHitStop = 0.03f;                            // additional seconds of hit stop for a critical hit
    const float ReactionLead = 0.04f;                          // seconds of the hurt clip to skip

    const float HitSquash = -0.12f;                             // amount of the target's squeeze: slimmer by this share

    static readonly SplashNames defaultNames = SplashNames.Of("vermilion");

    /// <summary>Called when a character has taken a hit.</summary>
    public static void Show(in Touch touch, BaseCharacterController victim, DamageAttack value)
    {
        if (!value.canHurt) return;
        var hitArea = touch.Object.Get<HitArea>();
        var attacker = value.characterController;
        bool left = attacker ? attacker.positionX > victim.positionX : touch.Other.Bounds.Centre.X > victim.positionX;
        var at = ContactPoint(touch.Mine.Bounds, touch.Other.Bounds, hitArea is { IsShot: false } ? attacker?.skeletonAnimation.PositionOf("tip") : null);
        var splashes = attacker?.splashes ?? defaultNames;
        bool isWide = touch.Object.Get<DamageControllerBase>() is { IsWide: true };
        if (value.isSkill && !isWide) attacker?.soundController?.PlayDamage();            // normal hits play their sound when they are rolled
        bool isSmall = hitArea is { IsHeavy: false } || isWide || victim.typePlayer == TypeCharacter.Actor;       // large splashes would hide a hero in a crowd
        Effects.Show(value.isCrit ? splashes.Critical : isSmall ? splashes.Small : splashes.Normal, at, flipped: left);

        float stop = (hitArea?.Freeze ?? 0) + (value.isCrit ? CritHitStop : 0);
        if (stop <= 0) return;
        victim.skeletonAnimation.Advance(ReactionLead);        // so that the hit stop shows the target in pain
        victim.skeletonAnimation.Squash(victim.IsHuge ? HitSquash / 3 : HitSquash);
        victim.skeletonAnimation.Advance(0);
        victim.TakeHitStop(stop);
        if (hitArea is not { HasCausedHitStop: false } || !attacker) return;
        hitArea.HasCausedHitStop = true;                             // one attack stops its owner only once, however many it hits
        attacker.StartHitStop(stop);
    }

    /// <summary>Position of the splash: where the blade meets the body, but not at its edge, where it would look like a miss.</summary>
    static Vector2 ContactPoint(in Box body, in Box hitArea, Vector2? blade)
    {
        var from = blade ?? hitArea.Centre;
        Vector2 low = new(body.X + body.Width * 0.3f, body.Y + body.Height * 0.32f), high = new(body.Right - body.Width * 0.3f, body.Y + body.Height * 0.78f);
        return Vector2.Min(Vector2.Max(from, low), high);
    }
}
