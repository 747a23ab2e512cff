using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Heroes;

/// <summary>The far figure: few strokes, long reach, gone when somebody arrives.</summary>
public sealed class Woad : HeroKind
{
    public override string Name => "Woad";
    public override float Height => 1.84f;
    public override float Width => 0.6f;

    public override TypeAttack Weapon => TypeAttack.Shoot;
    public override float Reach => 9.5f;
    public override float DashPause => 2.5f;
    public override float AutoRests => 2;
    public override float[][] WeightsInDuels { get; } = [[0.94f, 0.93f, 0.99f, 0.94f], [1.41f, 1.50f, 1.69f, 1.37f], [0.88f, 0.74f, 0.79f, 0.80f],
        [0.74f, 0.74f, 0.77f, 0.70f], [0.88f, 0.79f, 0.89f, 0.72f]];
    public override float[][] WeightsAsRival { get; } = [[1.08f, 1.06f, 1.22f, 1.14f], [1.72f, 1.51f, 1.55f, 1.37f], [1.19f, 1.09f, 1.12f, 1.10f],
        [0.95f, 0.90f, 0.90f, 0.85f], [0.94f, 0.86f, 0.91f, 0.77f]];
    public override Vector2 Plunge => new(0.6f, 2.6f);
    public override bool FeelsFeathers => true;

    public override PlayerController MakeController() => new ArcherController();
    public override PlayerSpineView MakeView() => new ArcherSpineView();
    public override PlayerSpineController MakeSpine(PlayerController hero) => new ArcherSpineController(hero, hero.Get<PlayerSpineView>());
    public override SkillController MakeSkills() => new ArcherSkillController();
    public override AutoPlayerController MakeAutoPlayer(PlayerController hero) => new ShooterAutoController(hero);
    public override NormalMove MakeMove(InputHandler input, PlayerController hero) => new ArcherNormalMove(input, (ArcherController)hero);
    public override SkillMove MakeSkillMove(InputHandler input, PlayerController hero) => new ArcherSkillMove(input, (ArcherController)hero);

    public override void Equip(PlayerController hero, SceneObject thing)
    {
        const int arrows = 5;
        var archer = (ArcherController)hero;
        archer.Equip(thing, BowParts.Arrow, BowParts.Effect);
        (archer.chargeShotArrow, archer.multiShotController) = (BowParts.FarArrow, BowParts.Seven);
        archer.listPosShootCombo = [.. Enumerable.Range(0, 2 * arrows).Select(i => new SceneObject("shoot" + i, thing))];
        var ahead = new SceneObject("slide", thing) { Layer = Layers.Attacks };
        ahead.Hide();
        ahead.Add<BoxShape>(s => (s.IsTrigger, s.Size, s.Offset) = (true, new(0.8f, 1.2f), new(0.7f, 0.7f)));
        archer.slideCombo = ahead.Add<SlideCombo>(s => s.characterController = archer);
    }

    public override PlayerSoundController MakeSounds() => new ArcherSoundController
    {
        s_attack = "bow_release", s_attack_d = "bow_many", s_arrow_rain = "bow_many", s_charge_shot = "bow_strain", s_multi_shot = "string_hum",
        s_slice_combo_start = "grass_slide", s_slice_combo_end = "arrow_burst", s_transform_weapon = "kite_open", s_jump_attack = "bow_many",
    };
}
