/*
 * Sets each hazard on a test field and lets a hero walk into it. Build makes the land, the camera
 * and the field, and, if the table names an owner, an enemy that stands idle. Put spawns the
 * hazard 1.6 seconds later and ties it to that enemy. The hero walks only from 2.4 seconds on,
 * when the hazard is already there.
 */
using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Skills;

namespace Krelo.Gallery;

/// <summary>Each hazard of the lands, with a hero who walks into it.</summary>
static class HazardExhibits
{
    /// <summary>Template, land, and id of the enemy that creates the hazard; -1 for none.</summary>
    static readonly (string Template, int Map, int Owner)[] hazards =
    [
        ("Trap/Honey Pot", 1, -1), ("Trap/Haze", 1, -1), ("Trap/Tree", 1, 13), ("Trap/Jam", 1, -1), ("Trap/Snow Pot", 2, -1), ("Trap/Updraught", 3, -1),
        ("Trap/Tape", 4, -1),
        ("Trap/Wax", 4, -1), ("Trap/Wax Pool", 4, -1), ("Trap/Arsenic Lily", 5, -1), ("Trap/Seedling", 5, -1), ("Trap/Ink", 5, 46), ("Trap/Web", 5, 46),
        ("Skill/GlideLesson", 2, 21), ("Skill/LoudAdvice", 3, 28),
    ];

    /// <summary>
    /// Names come from the part after the slash: "Trap/Honey Pot" becomes "hazards/honey-pot".
    /// </summary>
    public static IEnumerable<Exhibit> All =>
        hazards.Select(one =>
            new Exhibit("hazards/" + one.Template[(one.Template.IndexOf('/') + 1)..].ToLowerInvariant().Replace(' ', '-'), () =>
                Build(one.Template, one.Map, one.Owner))
    {
        PictureTime = 3.4f, FrameInterval = 0.3f, Play = time => Stage.Current.Service<Input>().Press(Key.D, time is > 2.4f and < 2.8f),
    });

    static void Build(string template, int map, int owner)
    {
        Land.Make(World.Lands[map]).Object.X = -8;
        new SceneObject("camera") { Position = new(0.9f, 1.45f) }.Add<Camera>(c => c.Zoom = 1.8f).Bounds.Bottom = -0.6f;
        TestField.Build(13 * map, () =>
        {
            // Registers the traps only if the template is still unknown once the field is built.
            if (!Stage.Current.Templates.Has(template)) TrapControl.Register(Stage.Current);
            var caster = owner < 0 ? null : TestField.Spawn(owner, 4.4f, level: 8);
            // With its brain off, the enemy does not interfere with the hazard.
            if (caster) caster.Brain!.Enabled = false;
            Battle.Instance.GetPlayer()!.After(1.6f, () => Put(template, caster));
        });
    }

    static void Put(string template, EnemyController? owner)
    {
        var thing = SmartPool.Instance.Spawn(template, new Vector2(1.5f, 0));
        if (thing.Get<EffectSmokePoision>() is { } cloud) cloud.Init<SkillMiniMushroom>(3, new() { canHurt = true, isSkill = true, damage = 20 });
        // The rest only links the hazard to its owner, so a hazard without one is finished here.
        if (!owner) return;
        thing.Get<EffectAxitBoss6>()?.Init(owner);
        thing.Get<EffectSpiderSilk>()?.Init(owner);
        if (thing.Get<DamageControllerBase>() is { } area) area.characterController = owner;
        if (thing.Get<SkillObjectController>() is not { } skill) return;
        skill.characterController = owner;
        // Comes last, because the skill needs its owner by the time its event runs.
        skill.RunEvent();
    }
}
