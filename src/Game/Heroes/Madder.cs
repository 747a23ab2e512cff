using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Skills;

namespace Krelo.Heroes;

/// <summary>The gate guard: a halberd, short blows, always ahead.</summary>
public sealed class Madder : HeroKind
{
    public override string Name => "Madder";
    public override float Height => 1.82f;
    public override float Width => 0.7f;

    public override float Reach => 2.3f;
    public override float DashPause => 3;
    public override float[][] WeightsInDuels { get; } = [[1.53f, 1.68f, 1.51f], [1.51f, 1.63f, 1.46f], [1.74f, 1.62f, 1.40f], [1.45f, 1.49f, 1.38f],
        [1.55f, 1.62f, 1.48f]];
    public override Vector2 Plunge => new(2.5f, -7);

    public override string[] SkillObjects { get; } = ["Skill/Lanterns", "Skill/ParadeDragon"];
    public override SkillController MakeSkills() => new SlashSkillController();
    public override AutoPlayerController MakeAutoPlayer(PlayerController hero) => new AutoSlashController(hero);

    public override string Swing => "sword_swing_middle";
    public override string HeavySwing => "sword_swing_heavy";
    public override string[] Hits { get; } = ["sword_hit_middle", "sword_hit_heavy"];
}
