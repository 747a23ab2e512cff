/*
 * Registers factories, under string keys, for the objects that sword skills place in the scene.
 * Skill builds the common frame: it adds a SkillObjectController and puts the action returned by
 * the setUp callback into its eventControl, so that the controller can start the skill. Strike,
 * Dragon and WrongBeat fill this frame, the first two with a separate child from Area as hit box.
 * Lantern builds the items that the lantern rain refers to by key.
 */
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Registers the templates of the objects that the skills of sword heroes create.</summary>
public static class SkillParts
{
    const string Round = "Skill/LanternRound", Long = "Skill/LanternLong";

    public static void Register(Stage stage)
    {
        var templates = stage.Templates;
        templates.Register(Round, () => Lantern("props/lantern_round"));
        templates.Register(Long, () => Lantern("props/lantern_long"));
        templates.Register("Skill/Lanterns", () => Skill<ManagerSkillBang>("lanterns", (rain, skill) =>
        {
            rain.skillObject = skill;
            // The rain receives the keys of the two lantern templates registered above, not the
            // objects, so the keys must stay the same in both places.
            rain.itemSkill1 = Round;
            rain.itemSkill2 = Long;
            rain.maxSize = 9;
            rain.rangeRain = 6;
            rain.sizeWave = 4;
            rain.maxTurn = 3;
            rain.timeBetweenWaves = 0.1f;
            rain.heightRain = 5.6f;
            rain.sizePos = 0.7f;
            rain.fallSpeed = new(0, -11);
            return rain.ShowSkill;
        }));
        templates.Register("Skill/ParadeDragon", Dragon);

        // The default size is zero, which makes Strike leave out the hit area.
        templates.Register("Skill/StaticCoat", () => Strike("static", "bolt_gamboge", sound: "", pause: 0, default, new(-0.35f, 0.9f), new(0.3f, 1.1f)));
        // The places are 1.6 apart, twice the width of the area, so boxes centred on them leave
        // gaps of 0.8.
        templates.Register("Skill/StruckGong", () =>
            Strike("gong", "bolt_gamboge", "thunder_strike", 0.05f, new(0.8f, 4), new(3.1f, 0), new(4.7f, 0), new(6.3f, 0)));
        templates.Register("Skill/Encore", () => Strike("encore", "bolt_gamboge", "thunder_strike", 0, new(1.2f, 4), new(-3, 0), new(3, 0)));
        templates.Register("Skill/WrongBeat", WrongBeat);
    }

    /// <summary>Builds an object that knows its caster and begins when <see cref="SkillObjectController.RunEvent"/> is called.</summary>
    static SceneObject Skill<T>(string name, Func<T, SkillObjectController, Action> setUp) where T : Component, new()
    {
        var thing = new SceneObject(name) { Layer = CollisionLayers.Attacks };
        var skill = thing.Add<SkillObjectController>();
        // The controller exists before the part, because setUp hands it to the part and returns
        // the action to be started.
        thing.Add<T>(part => skill.eventControl.Add(setUp(part, skill)));
        return thing;
    }

    /// <summary>
    /// The child starts hidden and has no damage component; each caller adds the kind it needs.
    /// </summary>
    static SceneObject Area(SceneObject owner, Vector2 size, Vector2 offset)
    {
        var thing = new SceneObject("area", owner) { Layer = CollisionLayers.Attacks, Tag = PlayerController.TagPlayerAttack };
        thing.Hide();
        thing.Add<BoxShape>(s =>
        {
            s.IsTrigger = true;
            s.Size = size;
            s.Offset = offset;
        });
        return thing;
    }

    static SceneObject Lantern(string drawing)
    {
        var thing = new SceneObject("lantern") { Layer = CollisionLayers.Attacks, Tag = PlayerController.TagPlayerAttack };
        // Add returns the Prop, so look is the drawing component that spriteRender takes, not the
        // child object.
        var look = new SceneObject("look", thing).Add<Prop>(p =>
        {
            p.Drawing = drawing;
            p.Order = DrawLayers.Effects - 1;
            p.IsCentred = true;
        });
        thing.Add<BoxShape>(s => { s.IsTrigger = true; s.Size = new(0.5f, 0.6f); });
        // Gravity would add to the fallSpeed that the rain sets for itself.
        thing.Add<Body>(b => b.GravityScale = 0);
        var area = thing.Add<DamageController>();
        thing.Add<ItemRainDrop>(item =>
        {
            item.damgeControler = area;
            item.spriteRender = look;
            item.effect = "lantern";
            item.sound = "flame_burst";
        });
        return thing;
    }

    static SceneObject Dragon()
    {
        // Scales only the drawing. The breath area is a child of the dragon, not of look, so its
        // size is in unscaled units.
        const float size = 0.72f;
        var thing = Skill<ParadeDragon>("parade dragon", (dragon, skill) =>
        {
            dragon.skillObject = skill;
            dragon.mouth = new(0.75f, 0.4f);
            return dragon.Begin;
        });
        var look = new SceneObject("look", thing) { Scale = new(size), Position = new(0, -0.55f) };
        look.Add<Prop>(p => { p.Drawing = "props/parade-dragon"; p.Order = DrawLayers.Effects - 2; });
        var breath = Area(thing, new(7.4f, 3.4f), new(2, -0.9f));
        // The area needs the finished object as its owner, so breath is set after Skill has
        // returned and not in the callback.
        thing.Get<ParadeDragon>()!.breath = breath.Add<FireDragonDamageController>();
        return thing;
    }

    static SceneObject Strike(string name, string effect, string sound, float pause, Vector2 size, params Vector2[] places)
    {
        var thing = Skill<SkillStrike>(name, (strike, skill) =>
        {
            strike.skillObject = skill;
            strike.effect = effect;
            strike.sound = sound;
            strike.pause = pause;
            strike.places = places;
            return strike.Begin;
        });
        // Half the height as offset puts the bottom of the box at the object's origin: a height of
        // 4 gives an offset of 2 and a box from 0 to 4.
        if (size != default) thing.Get<SkillStrike>()!.area = Area(thing, size, new(0, size.Y / 2)).Add<DamageController>();
        return thing;
    }

    /// <summary>Seconds for which the skill Wrong Beat stuns enemies and confuses heroes.</summary>
    public const float WrongBeatSeconds = 3;

    static SceneObject WrongBeat()
    {
        const float beat = 0.3f;
        var thing = Skill<ManagerStunSkill>("wrong beat", (stun, skill) =>
        {
            stun.controls = skill;
            stun.timeEffect = WrongBeatSeconds;
            stun.timeDestroy = beat;
            // The position is read when the action runs, not when the object is built, so the
            // effect appears where the skill was placed.
            return () => Effects.Show("beat_gamboge", skill.Object.WorldPosition);
        });
        // This box sits on the skill object itself, not on a hidden child, and has no attack tag;
        // StunOnTouch is the component that goes with it.
        thing.Add<BoxShape>(s =>
        {
            s.IsTrigger = true;
            s.Size = new(8, 4);
            s.Offset = new(0, 2);
        });
        thing.Add<StunOnTouch>(s => s.seconds = WrongBeatSeconds);
        return thing;
    }
}
