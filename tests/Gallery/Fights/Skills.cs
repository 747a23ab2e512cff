using Krelo.Combat;
using Krelo.Data;
using Krelo.Dojo;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Each skill of the sword heroes, alone, in the middle of straw.</summary>
static class SkillExhibits
{
    const float Used = 1.6f;

    static readonly (SkillTypeName Skill, int Hero, int Node)[] skills =
    [
        (SkillTypeName.SwordQuake, 0, 1), (SkillTypeName.SlashHit, 0, 4), (SkillTypeName.RollingBlade, 0, 5),
        (SkillTypeName.DragonBreath, 0, 13), (SkillTypeName.FireDragon, 0, 14),
        (SkillTypeName.HammerStorm, 1, 1), (SkillTypeName.LightningArmor, 1, 4), (SkillTypeName.LightningWeapon, 1, 5),
        (SkillTypeName.RhythmOfTheGods, 1, 13), (SkillTypeName.LightningGodsRampage, 1, 14),
    ];

    public static IEnumerable<Exhibit> All =>
    [
        .. skills.Select(s => new Exhibit("skills/" + s.Skill, () => Build(s.Hero, s.Node)) { At = Used + 0.1f, Play = time => Play(time, Key.D1) }),
        new("skills/" + SkillTypeName.GodOfDestruction, () => Build(0, 1, 5, 13, 19)) { At = Used + 1.6f, Play = time => Play(time, Key.D4) },
        new("skills/" + SkillTypeName.GodOfLightning, () => Build(1, 1, 5, 13, 19)) { At = Used + 2.1f, Play = time => Play(time, Key.D4) },
    ];

    static void Build(int hero, params int[] nodes)
    {
        Land.Make("almost-village");
        var camera = new SceneObject("camera") { Position = new(0, 2.5f) }.Add<Camera>();
        var ground = DojoGround.Build(hero, skills: nodes);
        foreach (float x in (float[])[-4.4f, -0.6f, 1.4f, 3]) ground.Add("straw-dummy", x);
        Battle.Now.SetPlayerTarget();
        camera.Jump();
    }

    static void Play(float time, Key key)
    {
        if (MathF.Abs(time - Used) < Clock.Tick / 2) Stage.Current.Service<Input>().Press(key);
        if (MathF.Abs(time - Used - 0.1f) < Clock.Tick / 2) Stage.Current.Service<Input>().Press(key, false);
    }
}
