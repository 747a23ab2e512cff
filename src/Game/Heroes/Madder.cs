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
    public override float[][] WeightsInDuels { get; } = [[1.07f, 0.99f, 1.17f, 1.08f], [1.01f, 1.09f, 1.16f, 1.04f], [1.40f, 1.36f, 1.57f, 1.41f],
        [1.40f, 1.41f, 1.37f, 1.34f], [1.13f, 1.14f, 1.02f, 1.05f]];
    public override float[][] WeightsAsRival { get; } = [[1.26f, 1.45f, 1.53f, 1.44f], [1.69f, 1.90f, 1.84f, 1.61f], [1.95f, 2.14f, 2.28f, 2.04f],
        [1.61f, 1.73f, 1.69f, 1.55f], [1.51f, 1.65f, 1.72f, 1.45f]];
    public override Vector2 Plunge => new(2.5f, -7);

    public override string[] SkillObjects { get; } = ["Skill/Lanterns", "Skill/ParadeDragon"];
    public override SkillController MakeSkills() => new SlashSkillController();
    public override AutoPlayerController MakeAutoPlayer(PlayerController hero) => new AutoSlashController(hero);

    public override string Swing => "sword_swing_middle";
    public override string HeavySwing => "sword_swing_heavy";
    public override string[] Hits { get; } = ["sword_hit_middle", "sword_hit_heavy"];
}
