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
    public override float AutoRests => 1.95f;
    public override float[][] WeightsInDuels { get; } = [[1.20f, 1.17f, 1.30f, 1.21f], [1.33f, 1.48f, 1.34f, 1.32f], [1.49f, 1.55f, 1.66f, 1.55f],
        [1.41f, 1.46f, 1.41f, 1.35f], [1.15f, 1.20f, 1.08f, 1.11f]];
    public override float[][] WeightsAsRival { get; } = [[1.30f, 1.41f, 1.56f, 1.35f], [1.57f, 1.75f, 1.71f, 1.56f], [1.91f, 1.98f, 2.27f, 1.92f],
        [1.60f, 1.68f, 1.73f, 1.55f], [1.49f, 1.64f, 1.79f, 1.50f]];
    public override Vector2 Plunge => new(2.5f, -7);

    public override string[] SkillObjects { get; } = ["Skill/Lanterns", "Skill/ParadeDragon"];
    public override SkillController MakeSkills() => new SlashSkillController();
    public override AutoPlayerController MakeAutoPlayer(PlayerController hero) => new AutoSlashController(hero);

    public override string Swing => "sword_swing_middle";
    public override string HeavySwing => "sword_swing_heavy";
    public override string[] Hits { get; } = ["sword_hit_middle", "sword_hit_heavy"];
}
