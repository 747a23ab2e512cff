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
    public override float[][] WeightsInDuels { get; } = [[1.01f, 1.13f, 1.24f, 1.12f], [1.01f, 1.20f, 1.27f, 1.12f], [1.31f, 1.53f, 1.69f, 1.51f],
        [0.94f, 1.16f, 1.22f, 1.08f], [0.97f, 1.06f, 1.16f, 1.07f]];
    public override float[][] WeightsAsRival { get; } = [[0.90f, 1.05f, 1.09f, 1.02f], [1.03f, 1.24f, 1.25f, 1.09f], [1.42f, 1.43f, 1.59f, 1.41f],
        [1.00f, 1.05f, 1.08f, 0.94f], [0.98f, 1.03f, 1.06f, 0.98f]];
    public override Vector2 Plunge => new(1.5f, -6);
    public override bool HasLastStand => true;

    public override string[] SkillObjects { get; } = ["Skill/StaticCoat", "Skill/StruckGong", "Skill/WrongBeat", "Skill/Encore"];
    public override SkillController MakeSkills() => new SlashSkillController();
    public override AutoPlayerController MakeAutoPlayer(PlayerController hero) => new AutoSlashController(hero);

    public override string Swing => "sword_swing_heavy";
    public override string HeavySwing => "sword_swing_heavy";
    public override string[] Hits { get; } = ["drum_hit"];
}
