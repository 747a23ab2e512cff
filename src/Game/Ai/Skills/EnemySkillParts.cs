/*
 * Maps template names to functions that assemble a scene object from components in code. Templates
 * that act as a skill go through Skill, which pairs a SkillObjectController with one part and
 * hooks the part's start action to the controller's eventControl. Falling, FormNine and Thrown
 * have no such controller and build their object directly. The roof snow template links to others
 * by name: its rain is given the names under which the icicle and the snow slab are registered.
 */
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Ai;

/// <summary>Registers the templates of the objects that enemies' attacks create, and of those that hits knock out of them.</summary>
public static class EnemySkillParts
{
    /// <summary>
    /// Used both to register the templates and to tell the rain what to drop, so the two uses can't
    /// drift apart.
    /// </summary>
    const string Icicle = "Skill/Icicle", SnowSlab = "Skill/SnowSlab";

    public static void Register(Stage stage)
    {
        var templates = stage.Templates;
        templates.Register("Skill/GlideLesson", () => Aura(TypeEnemyBuff.Speed, "#2f6da8", radius: 5, "glide_lesson"));

        templates.Register(Icicle, () => Falling("props/icicle", 1, new(0.3f, 0.9f), 70, "icebreak", "ice_break"));
        templates.Register(SnowSlab, () => Falling("props/roof-snow", 0.62f, new(1.3f, 0.4f), 190, "snowburst", "land_heavy"));
        templates.Register("Skill/RoofSnow", () => Skill<ManagerSkillBang>("roof snow", (rain, skill) =>
        {
            rain.skillObject = skill;
            rain.itemSkill1 = Icicle;
            rain.itemSkill2 = SnowSlab;
            rain.maxSize = 4;
            rain.fullTarget = true;
            // leaves gaps in which the hero can stand
            rain.rangeRain = 12;
            rain.sizeWave = 4;
            rain.maxTurn = 2;
            rain.timeBetweenWaves = 0.9f;
            rain.heightRain = 7.5f;
            rain.sizePos = 0.8f;
            // Falling switches gravity off, so this speed stays constant: a drop of 7.5 units
            // takes about 1.1 seconds.
            rain.fallSpeed = new(0, -7);
            // Returned, not called: Skill adds it to eventControl, and the rain begins when that
            // runs.
            return rain.ShowSkill;
        }));
        templates.Register("Skill/LoudAdvice", () => Aura(TypeEnemyBuff.Attack, "#c9452f", radius: 4.5f, "loud_advice"));
        templates.Register("Skill/FormNine", FormNine);
        templates.Register("Skill/Sigh", Breath);
        templates.Register("Skill/Jam", () => Left("Trap/Jam"));
        templates.Register("Skill/WaxFlick", () => Shots("Hot Wax", count: 3, spacing: 2.1f, interval: 0.12f, throwAngle: 46));
        templates.Register("Skill/QuillFan", () => Shots("Long Quill", count: 5, spacing: 1.7f, interval: 0, throwAngle: 62));
        templates.Register("Item/Suitcase", () => Thrown("props/inn-suitcase", "props/inn-suitcase_open"));
    }

    /// <summary>
    /// Builds the common base of a skill. The controller is added first because setUp receives it
    /// along with the new part; setUp fills in the part's fields and returns the action that starts
    /// the skill.
    /// </summary>
    static SceneObject Skill<T>(string name, Func<T, SkillObjectController, Action> setUp) where T : Component, new()
    {
        var thing = new SceneObject(name) { Layer = CollisionLayers.Attacks };
        var skill = thing.Add<SkillObjectController>();
        thing.Add<T>(part => skill.eventControl.Add(setUp(part, skill)));
        return thing;
    }

    /// <summary>Builds an aura that follows its caster and strengthens the enemies inside it.</summary>
    static SceneObject Aura(TypeEnemyBuff gives, Colour colour, float radius, string effect)
    {
        var thing = Skill<ManagerAuraSkill>("aura", (aura, skill) =>
        {
            aura.controls = skill;
            aura.typeBuff = gives;
            aura.colorGhost = colour;
            // The caster is looked up when the action runs, not while the template is built, so
            // characterController must be set by then; a null there would throw.
            return () => Effects.Show(effect, new(0, 0.1f), on: skill.characterController!.Object);
        });
        thing.Tag = "Buff";
        thing.Add<BoxShape>(s =>
        {
            s.IsTrigger = true;
            // The radius is half the width, so 5 gives a box 10 wide. The height stays 3, and the
            // offset of half that puts the lower edge at the object's own height.
            s.Size = new(2 * radius, 3);
            s.Offset = new(0, 1.5f);
        });
        return thing;
    }

    /// <summary>Builds a falling object. Its shadow on the ground appears first, as a warning.</summary>
    static SceneObject Falling(string drawing, float scale, Vector2 size, float shadow, string effect, string sound)
    {
        var thing = new SceneObject("falling") { Layer = CollisionLayers.Attacks, Tag = PlayerController.TagEnemyAttack };
        // Only the drawing's child object is scaled. The hit box sits on the parent, so its size
        // is given in final units: the slab is drawn at 0.62 but stays 1.3 wide.
        var look = new SceneObject("look", thing) { Scale = new(scale) }
            .Add<Prop>(p =>
            {
                p.Drawing = drawing;
                p.Order = DrawLayers.Effects - 1;
                p.IsCentred = true;
            });
        thing.Add<BoxShape>(s => { s.IsTrigger = true; s.Size = size; });
        // The rain sets the falling speed; gravity would add to it and shorten the time to react.
        thing.Add<Body>(b => b.GravityScale = 0);
        thing.Add<Shadow>(s =>
        {
            s.Width = shadow;
            s.VanishHeight = 20;
            s.Dark = 0.8f;
        });
        var area = thing.Add<DamageController>();
        thing.Add<ItemRainDrop>(item =>
        {
            item.damgeControler = area;
            item.spriteRender = look;
            item.effect = effect;
            item.sound = sound;
        });
        return thing;
    }

    /// <summary>
    /// The skill object is only a carrier: Leave spawns the template on the ground below the
    /// caster's "tip" and then despawns the carrier.
    /// </summary>
    static SceneObject Left(string template) => Skill<GroundObjectSpawner>("left", (left, skill) =>
    {
        left.controls = skill;
        left.template = template;
        return left.Leave;
    });

    static SceneObject Shots(string shot, int count, float spacing, float interval, float throwAngle) => Skill<Volley>("volley", (volley, skill) =>
    {
        volley.controls = skill;
        // Callers pass the bare name, so "Hot Wax" becomes "Bullet/Hot Wax", which must be a
        // registered template.
        volley.bullet = "Bullet/" + shot;
        volley.count = count;
        volley.spacing = spacing;
        volley.interval = interval;
        volley.throwAngle = throwAngle;
        return volley.Fire;
    });

    static SceneObject Breath() => Skill<SkillFireDragon>("breath", (breath, skill) =>
    {
        // The hit box gets its own child object because SkillFireDragon shows and hides it for
        // every gust, while the parent must stay active to time the gusts and follow the caster.
        var area = new SceneObject("area", skill.Object) { Layer = CollisionLayers.Attacks, Tag = PlayerController.TagEnemyAttack };
        area.Add<BoxShape>(s =>
        {
            s.IsTrigger = true;
            s.Size = new(2.6f, 1.3f);
            s.Offset = new(0, 0.96f);
        });
        // Touches arrive at the child that has the box, but the burning starts in OnTouch of the
        // parent's part, so they are passed on.
        area.Add<Relay>(r => r.To = breath);
        // Must be set before the part is enabled, since its OnEnable hides this area.
        breath.damageControl = area.Add<FireDragonDamageController>();
        breath.skillController = skill;
        return breath.Init;
    });

    /// <summary>
    /// Keeps the sign and the damage area as separate children, so that DelayedStrike can handle
    /// the warning and the blow independently.
    /// </summary>
    static SceneObject FormNine()
    {
        var thing = new SceneObject("form nine") { Layer = CollisionLayers.Attacks };
        var sign = new SceneObject("sign", thing).Add<Prop>(p => { p.Drawing = "props/form-nine-down"; p.Order = DrawLayers.Traps; });
        var hurts = new SceneObject("area", thing) { Layer = CollisionLayers.Attacks, Tag = PlayerController.TagEnemyAttack };
        hurts.Add<BoxShape>(s =>
        {
            s.IsTrigger = true;
            s.Size = new(1, 2.4f);
            s.Offset = new(0, 1.2f);
        });
        var area = hurts.Add<DamageController>();
        thing.Add<DelayedStrike>(s =>
        {
            s.area = area;
            s.sign = sign;
            s.effect = "bolt_gamboge";
            s.sound = "thunder_strike";
        });
        return thing;
    }

    /// <summary>
    /// Unlike Falling, this adds neither a DamageController nor the enemy attack tag, and leaves
    /// the body's gravity at its default. Both drawings go to VatRoiRaTuEnemy; the closed one is
    /// shown first.
    /// </summary>
    static SceneObject Thrown(string closed, string open)
    {
        var thing = new SceneObject("thrown") { Layer = CollisionLayers.Attacks };
        var look = new SceneObject("look", thing).Add<Prop>(p =>
        {
            p.Drawing = closed;
            p.Order = DrawLayers.Effects - 1;
            p.IsCentred = true;
        });
        thing.Add<BoxShape>(s => { s.IsTrigger = true; s.Size = new(0.6f, 0.5f); });
        thing.Add<Body>();
        thing.Add<VatRoiRaTuEnemy>(v =>
        {
            v.look = look;
            v.closed = closed;
            v.open = open;
        });
        return thing;
    }
}
