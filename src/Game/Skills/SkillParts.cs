using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>What the skills of the sword heroes put into the world, and the companions of all.</summary>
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
            (rain.skillObject, rain.itemSkill1, rain.itemSkill2, rain.maxSize) = (skill, Round, Long, 9);
            (rain.rangeRain, rain.sizeBangRoi, rain.maxTurn, rain.timeRoi) = (6, 4, 3, 0.1f);
            (rain.heightRain, rain.sizePos, rain.gocRoi) = (5.6f, 0.7f, new(0, -11));
            return rain.ShowSkill;
        }));
        templates.Register("Skill/ParadeDragon", Dragon);

        templates.Register("Skill/StaticCoat", () => Strike("static", "bolt_gamboge", "", 0, default, new(-0.35f, 0.9f), new(0.3f, 1.1f)));
        templates.Register("Skill/StruckGong", () => Strike("gong", "bolt_gamboge", "thunder_strike", 0.05f, new(0.8f, 4), new(3.1f, 0), new(4.7f, 0), new(6.3f, 0)));
        templates.Register("Skill/Encore", () => Strike("encore", "bolt_gamboge", "thunder_strike", 0, new(1.2f, 4), new(-3, 0), new(3, 0)));
        templates.Register("Skill/WrongBeat", WrongBeat);

        templates.Register("Skill/OldHinge", () => Visit("old-hinge", 1.25f, new(-1.6f, 0), ["start", "attack", "leave"],
            new("land", ["landing", "quake"], "land_heavy", new(-1.6f, 0), new(8, 3), 0.2f, Quakes: true),
            new("swing", [], "sword_swing_heavy", default),
            new("e_equake", ["gate_madder", "quake"], "explosion_large", new(2.9f, 0), new(10, 5), 0.8f, Throws: true, Quakes: true)));
        templates.Register("Skill/UncleRumble", () => Visit("uncle-rumble", 1.35f, new(-1.2f, 1.2f), ["start", "attack", "moment", "leave"],
            new("bolt", ["bolt_gamboge"], "thunder_strike", new(1.7f, 0), new(2.6f, 4), 0.15f),
            new("bolt", ["bolt_gamboge"], "thunder_strike", new(3.9f, 0), new(2.6f, 4), 0.15f),
            new("bolt", ["bolt_gamboge"], "thunder_strike", new(-2.6f, 0), new(2.6f, 4), 0.15f),
            new("crash", ["cymbal_gamboge", "quake"], "explosion_large", new(0.5f, 0), new(11, 5), 0.7f, Throws: true, Quakes: true)));
        templates.Register("Skill/BigKettle", () => Visit("big-kettle", 1.3f, new(-1.5f, 0), ["start", "attack", "moment", "leave"],
            new("land", ["landing"], "land_heavy", new(-1.5f, 0)),
            new("rocket", ["muzzle_big_patina"], "rocket_launch", new(0.4f, 1.6f)),
            new("rocket", ["big_pop_patina"], "explosion_large", new(3.2f, 0), new(5, 4), 0.45f, Throws: true, Quakes: true),
            new("whistle", ["steam", "quake"], "kettle_whistle", new(0.4f, 0), new(11, 5), 0.55f, Throws: true)));
        templates.Register("Skill/RunawayKite", () => Visit("runaway-kite", 1.3f, new(-1.2f, 1), ["start", "moment", "moment", "leave"],
            new("land", [], "kite_open", default),
            new("gust", ["typhoon_woad"], "wind_gust", new(2, 0), new(9, 4), 0.4f, Throws: true),
            new("gust", ["typhoon_woad", "quake"], "wind_gust", new(2.6f, 0), new(11, 5), 0.6f, Throws: true, Quakes: true)));
        templates.Register("Skill/TheBlank", () => Visit("the-blank", 1.25f, new(-1.6f, 0), ["start", "moment", "leave"],
            new("land", ["landing", "quake"], "land_heavy", new(-1.6f, 0), new(8, 3), 0.2f, Quakes: true),
            new("e_EffectAttackD", ["erase", "quake"], "erase", new(2.8f, 0), new(10, 5), 0.8f, Throws: true, Quakes: true)));
    }

    /// <summary>An object that knows its caster and begins when it is told to.</summary>
    static SceneObject Skill<T>(string name, Func<T, SkillObjectController, Action> setUp) where T : Component, new()
    {
        var thing = new SceneObject(name) { Layer = Layers.Attacks };
        var skill = thing.Add<SkillObjectController>();
        thing.Add<T>(part => skill.eventControl.Add(setUp(part, skill)));
        return thing;
    }

    static SceneObject Area(SceneObject owner, Vector2 size, Vector2 offset)
    {
        var thing = new SceneObject("area", owner) { Layer = Layers.Attacks, Tag = PlayerController.TagPlayerAttack };
        thing.Hide();
        thing.Add<BoxShape>(s => (s.IsTrigger, s.Size, s.Offset) = (true, size, offset));
        return thing;
    }

    static SceneObject Lantern(string drawing)
    {
        var thing = new SceneObject("lantern") { Layer = Layers.Attacks, Tag = PlayerController.TagPlayerAttack };
        var look = new SceneObject("look", thing).Add<Prop>(p => (p.Drawing, p.Order, p.IsCentred) = (drawing, Bands.Effects - 1, true));
        thing.Add<BoxShape>(s => (s.IsTrigger, s.Size) = (true, new(0.5f, 0.6f)));
        thing.Add<Body>(b => b.GravityScale = 0);
        var area = thing.Add<DamageController>();
        thing.Add<ItemRainDrop>(item => (item.damgeControler, item.spriteRender, item.effect, item.sound) = (area, look, "lantern", "flame_burst"));
        return thing;
    }

    static SceneObject Dragon()
    {
        const float size = 0.72f;
        var thing = Skill<ParadeDragon>("parade dragon", (dragon, skill) =>
        {
            (dragon.skillObject, dragon.mouth) = (skill, new(0.75f, 0.4f));
            return dragon.Begin;
        });
        var look = new SceneObject("look", thing) { Scale = new(size), Position = new(0, -0.55f) };
        look.Add<Prop>(p => (p.Drawing, p.Order) = ("props/parade-dragon", Bands.Effects - 2));
        var breath = Area(thing, new(7.4f, 3.4f), new(2, -0.9f));
        thing.Get<ParadeDragon>()!.breath = breath.Add<FireDragonDamageController>();
        return thing;
    }

    static SceneObject Strike(string name, string effect, string sound, float pause, Vector2 size, params Vector2[] places)
    {
        var thing = Skill<SkillStrike>(name, (strike, skill) =>
        {
            (strike.skillObject, strike.effect, strike.sound, strike.pause, strike.places) = (skill, effect, sound, pause, places);
            return strike.Begin;
        });
        if (size != default) thing.Get<SkillStrike>()!.area = Area(thing, size, new(0, size.Y / 2)).Add<DamageController>();
        return thing;
    }

    /// <summary>It stands behind all who fight, so that it hides nobody.</summary>
    static SceneObject Visit(string companion, float rate, Vector2 place, string[] clips, params CompanionDeed[] deeds)
    {
        var thing = Skill<CompanionVisit>(companion, (visit, skill) =>
        {
            (visit.skillObject, visit.clips, visit.deeds) = (skill, clips, deeds);
            return visit.Begin;
        });
        Stage.Current.Service<Art>().Load("pets/" + companion);
        var visit = thing.Get<CompanionVisit>()!;
        visit.figure = new SceneObject("look", thing) { Position = place }.Add<Figure>(f => (f.Name, f.Order, f.Way, f.Rate) = (companion, Bands.Enemies - 1, ClipWay.Ignored, rate));
        visit.blow = Area(thing, Vector2.One, default).Add<CompanionBlow>();
        visit.blow.Shape = visit.blow.Get<BoxShape>()!;
        return thing;
    }

    static SceneObject WrongBeat()
    {
        const float lasts = 3, beat = 0.3f;
        var thing = Skill<ManagerStunSkill>("wrong beat", (stun, skill) =>
        {
            (stun.controls, stun.timeEffect, stun.timeDestroy) = (skill, lasts, beat);
            return () => Effects.Show("beat_gamboge", skill.Object.WorldPosition);
        });
        thing.Add<BoxShape>(s => (s.IsTrigger, s.Size, s.Offset) = (true, new(8, 4), new(0, 2)));
        thing.Add<StopsEnemies>(s => s.seconds = lasts);
        return thing;
    }
}
