/*
 * Builds the objects behind Murex's shots and skills, one builder for each template name. Field
 * makes the common base of an area: a trigger box, a tint and its InkField. WithPeriodicDamage or
 * AddHitArea then supplies the ShooterDamageController that InkField needs, the first for repeated
 * hits and the second for a hit by touch. MakeBolt and MakeCandle assemble the projectiles and the
 * candle that shoots them.
 */
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Registers the templates of Murex's projectiles and of the areas that her skills create.</summary>
public static class InkParts
{
    /// <summary>
    /// These names are the link between registration and use: the candle, too, gets its two bolts
    /// by name.
    /// </summary>
    public const string Bolt = "Shot/Ink", GodlyBolt = "Shot/GodlyInk", Candle = "Skill/AngryCandle", Sit = "Skill/SitDown", Draught = "Skill/Draught",
    Inkwell = "Skill/Inkwell",
        Spill = "Skill/Spill";

    public static void Register(Stage stage)
    {
        var templates = stage.Templates;
        templates.Register(Bolt, () => MakeBolt("ink_hit_murex", "ink_trail_murex"));
        templates.Register(GodlyBolt, () =>
        {
            // The golden bolt differs only in the names of its effects and in the tint, so changes
            // to MakeBolt reach both.
            var bolt = MakeBolt("ink_hit_gold", "ink_trail_gold");
            bolt.Add<GoldenTint>(g => g.IsGolden = true);
            return bolt;
        });
        templates.Register(Candle, MakeCandle);
        templates.Register(Sit, () =>
        {
            var (thing, field) = Field<SkillEarthSpirit>("sit down", new(8.4f, 3), new(0, 1.5f));
            // Same size and offset as the field's own box, so that the characters listed and the
            // characters hit are those in the same space. Change both together.
            field.area = AddHitArea(field, thing, new(8.4f, 3), new(0, 1.5f));
            return thing;
        });
        templates.Register(Draught, () => WithPeriodicDamage(Field<SkillWind>("draught", new(8.6f, 3), new(0, 1.5f))));
        templates.Register(Inkwell, () =>
        {
            var (thing, field) = Field<SkillBlackHole>("inkwell", new(7, 3), new(0, 1.5f));
            // A child of the area, so it moves and disappears with it.
            field.well = new SceneObject("well", thing) { Position = new(0, 0.05f) };
            field.well.Add<Prop>(p =>
            {
                p.Drawing = "props/inkwell-hole";
                p.Order = DrawLayers.Shadows + 2;
                p.IsCentred = true;
            });
            return WithPeriodicDamage((thing, field));
        });
        templates.Register(Spill, () =>
        {
            // The field's own box is tiny, because the hitting is done by the much larger box of
            // the wave.
            var (thing, field) = Field<SkillChaos>("spill", new(0.1f, 0.1f), default);
            field.wave = AddHitArea(field, thing, new(2.6f, 2.2f), new(0, 1.1f));
            field.wave.Add<Prop>(p => { p.Drawing = "props/ink-wave"; p.Order = DrawLayers.Effects - 1; });
            return thing;
        });
    }

    static (SceneObject, T) Field<T>(string name, Vector2 size, Vector2 offset) where T : InkField, new()
    {
        var thing = new SceneObject(name) { Layer = CollisionLayers.Attacks };
        thing.Add<BoxShape>(s =>
        {
            s.IsTrigger = true;
            s.Size = size;
            s.Offset = offset;
        });
        thing.Add<GoldenTint>();
        // The field is added last, when the shape and the tint already exist on the object.
        return (thing, thing.Add<T>());
    }

    /// <summary>Lets the area do periodic damage, and none by touch.</summary>
    static SceneObject WithPeriodicDamage<T>((SceneObject Thing, T Field) made) where T : InkField
    {
        // Sits on the area itself and has no HitArea beside it. The damage is read only when
        // InkField.GiveDamageOnTime deals it.
        made.Field.shooterDamageController = made.Thing.Add<ShooterDamageController>();
        return made.Thing;
    }

    /// <summary>Adds an area that hits everyone in it once.</summary>
    static SceneObject AddHitArea(InkField field, SceneObject owner, Vector2 size, Vector2 offset)
    {
        var area = new SceneObject("area", owner) { Layer = CollisionLayers.Attacks, Tag = PlayerController.TagPlayerAttack };
        // Starts hidden, and nothing here shows it: the skill that receives the object decides
        // when it may hit.
        area.Hide();
        area.Add<BoxShape>(s =>
        {
            s.IsTrigger = true;
            s.Size = size;
            s.Offset = offset;
        });
        area.Add<HitArea>();
        // Replaces any damage source the field had, as it holds just one. An area therefore uses
        // either this helper or WithPeriodicDamage.
        field.shooterDamageController = area.Add<ShooterDamageController>(d => d.isWide = true);
        return area;
    }

    /// <summary>
    /// Makes two nested objects. The outer one carries the controller and stays at the launch
    /// point, while the inner one has the shape, the picture and the damage and does the flying.
    /// </summary>
    static SceneObject MakeBolt(string end, string trail)
    {
        var thing = new SceneObject("bolt");
        var bullet = new SceneObject("ink", thing) { Layer = CollisionLayers.Attacks, Tag = PlayerController.TagPlayerAttack };
        bullet.Add<CircleShape>(s => { s.IsTrigger = true; s.Radius = 0.26f; });
        bullet.Add<Prop>(p =>
        {
            p.Drawing = "props/ink-bolt";
            p.Order = DrawLayers.Effects - 1;
            p.IsCentred = true;
        });
        // Must exist before MageBulletController is added, whose OnCreate looks for it on the
        // bullet.
        bullet.Add<HitArea>();
        var box = bullet.Add<ShooterDamageController>();
        var bolt = thing.Add<MageBulletController>(b =>
        {
            b.bullet = bullet;
            b.damageController = box;
            b.effectExpo = end;
            b.trail = trail;
            b.sound = "ink_hit";
        });
        // Touches arrive at the inner object, which has the shape, so they have to be passed up to
        // the controller.
        bullet.Add<BulletTouch>(t => t.bolt = bolt);
        return thing;
    }

    static SceneObject MakeCandle()
    {
        var thing = new SceneObject("angry candle") { Layer = CollisionLayers.Attacks };
        // No radius is set here; the shape is handed to the candle below as circleCollider2D.
        var reach = thing.Add<CircleShape>(s => s.IsTrigger = true);
        var look = new SceneObject("look", thing).Add<Prop>(p =>
        {
            p.Drawing = "props/angry-candle";
            p.Order = DrawLayers.Effects - 1;
            p.IsCentred = true;
        });
        thing.Add<GoldenTint>();
        thing.Add<SkillFireSpirit>(c =>
        {
            c.circleCollider2D = reach;
            c.look = look;
            // Template names, not objects: both must be registered under exactly these keys.
            c.mageBullet = Bolt;
            c.mageBulletGod = GodlyBolt;
            c.effectShoot = "candle_spit";
        });
        return thing;
    }
}
