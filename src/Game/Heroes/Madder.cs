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
    public override float[][] WeightsInDuels { get; } = [[1.21f, 1.20f, 1.36f, 1.21f], [1.38f, 1.65f, 1.46f, 1.42f], [1.46f, 1.52f, 1.64f, 1.56f],
        [1.42f, 1.44f, 1.40f, 1.31f], [1.13f, 1.21f, 1.08f, 1.11f]];
    public override float[][] WeightsAsRival { get; } = [[1.29f, 1.39f, 1.49f, 1.36f], [1.55f, 1.70f, 1.66f, 1.42f], [1.90f, 1.99f, 2.18f, 1.95f],
        [1.58f, 1.70f, 1.66f, 1.51f], [1.49f, 1.60f, 1.76f, 1.46f]];
    public override Vector2 Plunge => new(2.5f, -7);

    public override string[] SkillObjects { get; } = ["Skill/Lanterns", "Skill/ParadeDragon"];
    public override SkillController MakeSkills() => new SlashSkillController();
    public override AutoPlayerController MakeAutoPlayer(PlayerController hero) => new AutoSlashController(hero);

    public override string Swing => "sword_swing_middle";
    public override string HeavySwing => "sword_swing_heavy";
    public override string[] Hits { get; } = ["sword_hit_middle", "sword_hit_heavy"];
}
