using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Skills;

namespace Krelo.Heroes;

/// <summary>The thunder drummer: slow, heavy, and hard to bring down.</summary>
public sealed class Gamboge : HeroKind
{
    public override string Name => "Gamboge";
    public override float Height => 2.1f;
    public override float Width => 0.85f;

    public override float Reach => 2.5f;
    public override float DashPause => 4;
    public override float AutoRests => 2.6f;
    public override float[][] WeightsInDuels { get; } = [[0.92f, 1.00f, 1.13f, 0.97f], [0.87f, 1.02f, 1.07f, 0.92f], [1.17f, 1.36f, 1.56f, 1.35f],
        [0.99f, 1.16f, 1.18f, 1.09f], [0.94f, 0.99f, 1.11f, 0.94f]];
    public override float[][] WeightsAsRival { get; } = [[0.93f, 1.11f, 1.23f, 1.07f], [1.21f, 1.48f, 1.49f, 1.32f], [1.66f, 1.81f, 1.99f, 1.68f],
        [1.14f, 1.31f, 1.38f, 1.20f], [1.13f, 1.30f, 1.22f, 1.19f]];
    public override Vector2 Plunge => new(1.5f, -6);
    public override bool HasLastStand => true;
    public override bool IsOpenInLoops => true;

    public override string[] SkillObjects { get; } = ["Skill/StaticCoat", "Skill/StruckGong", "Skill/WrongBeat", "Skill/Encore"];
    public override SkillController MakeSkills() => new SlashSkillController();
    public override AutoPlayerController MakeAutoPlayer(PlayerController hero) => new AutoSlashController(hero);

    public override string Swing => "sword_swing_heavy";
    public override string HeavySwing => "sword_swing_heavy";
    public override string[] Hits { get; } = ["drum_hit"];
}
