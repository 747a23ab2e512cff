/*
 * Lists gallery exhibits for hero skills, attack chains and leaps. An exhibit pairs a builder,
 * which sets up the scene, with a Play callback that receives the time and turns it into key
 * presses. Build makes the land, camera, hero and four dummies, and the hero then has until
 * UseTime to finish its entrance before a key goes down. PictureTime is counted from the same
 * start, so it is written as UseTime plus the delay after which the skill is worth seeing.
 */
using Krelo.Combat;
using Krelo.Data;
using Krelo.Dojo;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Each skill of each hero among dummies.</summary>
static class SkillExhibits
{
    /// <summary>
    /// Seconds from the start to the key press. The scripts for chains and leaps repeat 1.6 as
    /// text, so a change here must be made there too.
    /// </summary>
    const float UseTime = 1.6f;
    const int Murex = 4;

    /// <summary>
    /// Node selects what the hero has learned: TrainingGround.Build turns node 4 into the pair 400,
    /// 1. Rows here are built with that single node, so their skill answers to D1; the skills of
    /// node 19 come with three others and use D4.
    /// </summary>
    static readonly (SkillTypeName Skill, int Hero, int Node)[] skills =
    [
        (SkillTypeName.SwordQuake, 0, 1), (SkillTypeName.SlashHit, 0, 4), (SkillTypeName.RollingBlade, 0, 5),
        (SkillTypeName.DragonBreath, 0, 13), (SkillTypeName.FireDragon, 0, 14),
        (SkillTypeName.HammerStorm, 1, 1), (SkillTypeName.LightningArmor, 1, 4), (SkillTypeName.LightningWeapon, 1, 5),
        (SkillTypeName.RhythmOfTheGods, 1, 13), (SkillTypeName.LightningGodsRampage, 1, 14),
        (SkillTypeName.BigBang, 2, 1), (SkillTypeName.ComboShoot, 2, 4), (SkillTypeName.MegaBomb, 2, 13), (SkillTypeName.Flamethrower, 2, 14),
        (SkillTypeName.ArrowRain, 3, 1), (SkillTypeName.ChargeShot, 3, 4), (SkillTypeName.MultiShot, 3, 5), (SkillTypeName.SlideCombo, 3, 13),
        (SkillTypeName.TyphoonBlow, 3, 14),
        (SkillTypeName.FireSpirit, 4, 1), (SkillTypeName.EarthSpirit, 4, 4), (SkillTypeName.WindSpirit, 4, 5), (SkillTypeName.BlackHole, 4, 13),
        (SkillTypeName.Chaos, 4, 14),
    ];

    public static IEnumerable<Exhibit> All =>
    [
        .. skills.Select(s => new Exhibit("skills/" + s.Skill, () => Build(s.Hero, s.Node)) { PictureTime = UseTime + 0.1f, Play = time => Play(time, Key.D1) }),
        .. skills.Select(s =>
            new Exhibit("skills/hurt/" + s.Skill, () => Build(s.Hero, s.Node)) { PictureTime = UseTime, Play = time => { Hurt(time); Play(time, Key.D1); } }),
        .. skills.Where(s => s.Hero == Murex)
        .Select(s => new Exhibit("skills/golden/" + s.Skill, () => { Build(s.Hero, s.Node); WearGoldenCostume(); })
            { PictureTime = UseTime + 0.1f, Play = time => Play(time, Key.D1) }),
        new("skills/" + SkillTypeName.UltraTechnology, () => Build(2, 5)) { PictureTime = UseTime + 0.1f,
            Play = time => { Play(time, Key.D1); if (time > UseTime + 0.8f) Stage.Current.Service<Input>().Press(Key.J); } },
        new("skills/" + SkillTypeName.GodOfDestruction, () => Build(hero: 0, 1, 5, 13, 19)) { PictureTime = UseTime + 1.6f, Play = time => Play(time, Key.D4) },
        new("skills/" + SkillTypeName.GodOfLightning, () => Build(hero: 1, 1, 5, 13, 19)) { PictureTime = UseTime + 2.1f, Play = time => Play(time, Key.D4) },
        new("skills/" + SkillTypeName.MachineWar, () => Build(hero: 2, 1, 5, 13, 19)) { PictureTime = UseTime + 2.1f, Play = time => Play(time, Key.D4) },
        new("skills/" + SkillTypeName.GodOfWind, () => Build(hero: 3, 1, 5, 13, 19)) { PictureTime = UseTime + 2.1f, Play = time => Play(time, Key.D4) },
        new("skills/" + SkillTypeName.VoidCreature, () => Build(hero: 4, 1, 5, 13, 19)) { PictureTime = UseTime + 2.1f, Play = time => Play(time, Key.D4) },
        .. Enumerable.Range(0, 5)
        .Select(hero => new Exhibit("chains/" + hero, () => Build(hero, 1, 5, 13, 19))
            { PictureTime = UseTime, FrameInterval = 0.08f, Play = new Script("J@1.6-4").Play }),
        .. Enumerable.Range(0, 5)
        .Select(hero => new Exhibit("leaps/" + hero, () => Build(hero, 1, 5, 13, 19))
            { PictureTime = UseTime, FrameInterval = 0.06f, Play = new Script("K@1.6 J@1.85").Play }),
    ];

    /// <summary>
    /// Must run before Hurt, Play or WearGoldenCostume, which reach the hero through
    /// Battle.Instance.
    /// </summary>
    static void Build(int hero, params int[] nodes)
    {
        Land.Make("almost-village");
        var camera = new SceneObject("camera") { Position = new(0, 2.5f) }.Add<Camera>();
        var ground = TrainingGround.Build(hero, skills: nodes);
        // The hero stands at x = -2, so heroes 0 and 1 have their nearest dummy 1.4 units ahead
        // and the others 3 units; both rows also put one dummy behind the hero.
        foreach (float x in hero < 2 ? (float[])[-4.4f, -0.6f, 1.4f, 3] : [-4.6f, 1, 2.6f, 4.2f])
            ground.Add("straw-dummy", x);
        Battle.Instance.SetPlayerTarget();
        camera.Jump();
    }

    /// <summary>Hits the hero just before the skill.</summary>
    static void Hurt(float time)
    {
        // True one tick before UseTime, so the hero is already hurt when Play presses the key.
        if (MathF.Abs(time - UseTime + Clock.Tick) < Clock.Tick / 2) Battle.Instance.GetPlayer()!.playerSpineController.GetHurt();
    }

    static void WearGoldenCostume() =>
        Battle.Instance.GetPlayer()!.Get<SkinPlayer>()!.UpdateInfoSkin(0, 0, isActiveSkin: true, Skills.MageController.idSkinGod);

    static void Play(float time, Key key)
    {
        // Half a tick of tolerance on both sides absorbs rounding, yet lets a clock that advances
        // by Clock.Tick match once. An exact comparison of floats could miss the press.
        if (MathF.Abs(time - UseTime) < Clock.Tick / 2) Stage.Current.Service<Input>().Press(key);
        if (MathF.Abs(time - UseTime - 0.1f) < Clock.Tick / 2) Stage.Current.Service<Input>().Press(key, false);
    }
}
