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
    public override float[][] WeightsInDuels { get; } = [[1.04f, 1.18f, 1.09f], [1.02f, 1.14f, 1.06f], [1.01f, 1.02f, 0.92f], [0.88f, 0.99f, 0.91f],
        [0.80f, 0.78f, 0.75f]];
    public override Vector2 Plunge => new(1.5f, -6);
    public override bool HasLastStand => true;

    public override string[] SkillObjects { get; } = ["Skill/StaticCoat", "Skill/StruckGong", "Skill/WrongBeat", "Skill/Encore"];
    public override SkillController MakeSkills() => new SlashSkillController();
    public override AutoPlayerController MakeAutoPlayer(PlayerController hero) => new AutoSlashController(hero);

    public override string Swing => "sword_swing_heavy";
    public override string HeavySwing => "sword_swing_heavy";
    public override string[] Hits { get; } = ["drum_hit"];
}
