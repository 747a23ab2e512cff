/*
 * Describes one close-range hero through overrides of HeroKind, with values that are read as
 * properties and factories that create new slash controllers at each call. What isn't overridden
 * here, such as the controller and the view, comes from the base class.
 */
using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Skills;

namespace Krelo.Heroes;

/// <summary>The gate guard: short attacks at close range with a halberd.</summary>
public sealed class Madder : HeroKind
{
    public override string Name => "Madder";
    public override float Height => 1.82f;
    public override float Width => 0.7f;

    public override float Reach => 2.3f;
    public override float DashCooldown => 3;
    public override float AutoPauseSeconds => 1.4f;
    /// <summary>
    /// Five rows of five factors, created once for each instance and then shared by its readers, so
    /// treat them as read-only. WeightsAsRival has the same shape.
    /// </summary>
    public override float[][] WeightsInDuels { get; } = [[1.04f, 0.99f, 1.00f, 1.13f, 1.04f], [1.01f, 1.07f, 1.09f, 1.14f, 1.07f],
        [1.31f, 1.29f, 1.33f, 1.54f, 1.43f], [1.38f, 1.39f, 1.40f, 1.32f, 1.32f], [1.11f, 1.12f, 1.11f, 1.04f, 1.04f]];
    public override float[][] WeightsAsRival { get; } = [[1.29f, 1.41f, 1.44f, 1.49f, 1.39f], [1.64f, 1.77f, 1.90f, 1.84f, 1.67f],
        [1.99f, 2.11f, 2.10f, 2.24f, 2.07f], [1.62f, 1.74f, 1.77f, 1.69f, 1.64f], [1.51f, 1.69f, 1.66f, 1.71f, 1.49f]];
    /// <summary>
    /// Forward and down: the y of -7 is steeper than Gamboge's -6.
    /// </summary>
    public override Vector2 Plunge => new(2.5f, -7);

    public override string[] SkillObjects { get; } = ["Skill/Lanterns", "Skill/ParadeDragon"];
    public override SkillController MakeSkills() => new SlashSkillController();
    public override AutoPlayerController MakeAutoPlayer(PlayerController hero) => new AutoSlashController(hero);

    public override string Swing => "sword_swing_middle";
    public override string HeavySwing => "sword_swing_heavy";
    /// <summary>
    /// Two hit sounds, whereas Gamboge has a single one, so readers must go by the length of the
    /// array.
    /// </summary>
    public override string[] Hits { get; } = ["sword_hit_middle", "sword_hit_heavy"];
}
