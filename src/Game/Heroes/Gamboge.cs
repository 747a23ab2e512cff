/*
 * Describes one close-range hero as a set of overrides of HeroKind: measurements, timings, weight
 * tables, sounds and two factories. The factories create a new skill controller and a new auto
 * player at each call, both of the slash kind that Madder uses too.
 */
using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Skills;

namespace Krelo.Heroes;

/// <summary>The thunder drummer: strong and slow at close range, and hard to defeat.</summary>
public sealed class Gamboge : HeroKind
{
    public override string Name => "Gamboge";
    public override float Height => 2.1f;
    public override float Width => 0.85f;

    public override float Reach => 2.5f;
    public override float DashCooldown => 4;
    public override float AutoPauseSeconds => 0.8f;
    /// <summary>
    /// The initializer runs once for each instance, so every read returns the same five rows of
    /// five factors. A caller that changed a number would change it for later readers as well.
    /// </summary>
    public override float[][] WeightsInDuels { get; } = [[0.94f, 0.97f, 1.00f, 1.05f, 0.96f], [0.87f, 0.94f, 1.02f, 1.01f, 0.91f],
        [1.15f, 1.30f, 1.36f, 1.48f, 1.35f], [0.96f, 1.09f, 1.16f, 1.13f, 1.08f], [0.94f, 1.02f, 0.99f, 1.04f, 0.97f]];
    public override float[][] WeightsAsRival { get; } = [[0.96f, 1.02f, 1.11f, 1.18f, 1.08f], [1.21f, 1.35f, 1.48f, 1.45f, 1.33f],
        [1.66f, 1.79f, 1.81f, 1.93f, 1.68f], [1.14f, 1.26f, 1.31f, 1.37f, 1.19f], [1.15f, 1.29f, 1.30f, 1.33f, 1.18f]];
    /// <summary>
    /// The negative y points down, unlike the upward push of Patina's recoil.
    /// </summary>
    public override Vector2 Plunge => new(1.5f, -6);
    public override bool HasLastStand => true;
    public override bool IsVulnerableInLoops => true;

    public override string[] SkillObjects { get; } = ["Skill/StaticCoat", "Skill/StruckGong", "Skill/WrongBeat", "Skill/Encore"];
    public override SkillController MakeSkills() => new SlashSkillController();
    public override AutoPlayerController MakeAutoPlayer(PlayerController hero) => new AutoSlashController(hero);

    public override string Swing => "sword_swing_heavy";
    /// <summary>
    /// The same sound as Swing, so both kinds of swing sound alike for this hero.
    /// </summary>
    public override string HeavySwing => "sword_swing_heavy";
    public override string[] Hits { get; } = ["drum_hit"];
}
