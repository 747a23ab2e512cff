/*
 * Builds the objects that companions and their strikes consist of, and registers them under the
 * paths by which the pool spawns them. Register lists the looks, sounds, clip events and attacks
 * of each companion; Add wraps them in a function, and Make assembles the object when that
 * function is called. Strike builds the projectiles and strikes, which PetStrike then controls.
 * Event names are plain strings, compared exactly with those that the clips raise.
 */
using System.Numerics;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Registers the templates of the heroes' companions, and of the helper that a charm summons.</summary>
public static class PetTemplates
{
    const string Bolt = "Pet/Bolt", Rocket = "Pet/Rocket", Erasure = "Pet/Erasure";

    public static void Register(Stage stage)
    {
        // Its flight stays 0, so PetStrike.Launch strikes at once at the target instead of flying
        // there from the weapon's tip.
        stage.Templates.Register(Bolt, () => Strike(new(1.5f, 3.6f), "bolt_gamboge", "thunder_strike"));
        stage.Templates.Register(Rocket, () =>
        {
            var rocket = Strike(new(2.4f, 2.4f), "big_pop_patina", "explosion_middle");
            // A child of its own, so that PetStrike can hide the rocket on arrival while the hit
            // area still lasts for 0.1 seconds.
            var look = new SceneObject("look", rocket);
            look.Add<Prop>(p =>
            {
                p.Drawing = "props/rocket";
                p.Order = DrawLayers.Effects - 1;
                p.IsCentred = true;
            });
            var flight = rocket.Get<PetStrike>()!;
            flight.look = look;
            flight.trail = "rocket_trail_patina";
            flight.flight = 0.45f;
            // Halfway, after 0.225 seconds, the arc adds 4 * 0.9 * 0.5 * 0.5 = 0.9 to the straight
            // line from tip to target.
            flight.height = 0.9f;
            flight.quakes = true;
            return rocket;
        });
        // None of the clip events below throws it: Make hands its path to the
        // SkillUltiVoidCreature of "the-blank".
        stage.Templates.Register(Erasure, () => Strike(new(3.4f, 2.6f), "erase", "erase"));

        // Its second attack has three steps, "attack" twice and then "moment". Between them the AI
        // is free to move, so it may first have to get within 1.6 to 3.6 again.
        Add(0, "old-hinge", "madder", "door_open", "step_heavy", p =>
        {
            p.initRangeSee = 4.5f;
            p.clipEvents = [
                new("land", default, "land_heavy", ["landing", "quake"], Quakes: true),
                new("swing", default, "sword_swing_heavy", []),
                new("e_equake", new(2.9f, 0), "gate_shut", ["slam_madder"], Quakes: true),
            ];
        }, new ClipAttack(1.6f, 3.6f, "attack"), new ClipAttack(1.6f, 3.6f, "attack", "attack", "moment"));

        Add(1, "uncle-rumble", "gamboge", "thunder_strike", "", p =>
        {
            p.initRangeSee = 7;
            p.flyHeight = 1.1f;
            // The bolt needs no position because anything with Throws starts at the weapon's tip.
            // The -1.1 of "crash" mirrors flyHeight, so change both together; the kite does the
            // same with 0.7.
            p.clipEvents = [new("bolt", default, "", [], Bolt), new("crash", new(0, -1.1f), "explosion_large", ["cymbal_gamboge"], Quakes: true),];
        }, new ClipAttack(0.4f, 6, "attack"), new ClipAttack(0, 1.8f, "moment"));

        // The AI moves to suit the attack chosen: at a distance of 2 and full size, it backs off
        // for "attack", closes in for "step" and strikes with "moment".
        Add(2, "big-kettle", "patina", "kettle", "step_stone", p =>
        {
            p.initRangeSee = 8;
            p.clipEvents = [
                new("land", default, "land_heavy", ["landing"]),
                new("rocket", default, "rocket_launch", ["muzzle_big_patina"], Rocket),
                new("swing", default, "sword_swing_heavy", []),
                new("e_equake", new(1.4f, 0), "land_heavy", ["landing", "steam"], Quakes: true),
                new("whistle", new(0.4f, 0), "kettle_whistle", ["steam"]),
            ];
        }, new ClipAttack(2.4f, 7.5f, "attack"), new ClipAttack(0.5f, 1.9f, "step"), new ClipAttack(0, 2.6f, "moment"));

        Add(3, "runaway-kite", "woad", "kite_open", "", p =>
        {
            p.initRangeSee = 5;
            p.flyHeight = 0.7f;
            p.clipEvents = [new("swing", default, "wind_gust", []), new("gust", new(1.6f, -0.7f), "wind_gust", ["typhoon_woad"]),];
        }, new ClipAttack(0.3f, 1.5f, "attack"), new ClipAttack(0.5f, 3, "moment"));

        Add(4, "the-blank", "murex", "scribble", "step_snow", p =>
        {
            // For "moment", 5 is also the farthest distance, so at full size it runs right up to
            // its range without strolling.
            p.initRangeSee = 5;
            p.clipEvents = [new("land", default, "land_heavy", ["landing", "quake"], Quakes: true), new("swing", default, "sword_swing_heavy", []),];
        }, new ClipAttack(0.6f, 2.2f, "attack"), new ClipAttack(2.6f, 5, "moment"));

        Add(UtilityGame.SUMMONER_ID, "thumbprint", "vermilion", "stamp", "step_slipper", p =>
        {
            p.initRangeSee = 2.4f;
            p.clipEvents = [new("land", default, "paper_land", ["dust"]), new("swing", default, "dash", []),];
        }, new ClipAttack(0.4f, 2, "attack"));
    }

    /// <summary>An attack of several clips, with its nearest and farthest distance.</summary>
    sealed record ClipAttack(float Near, float Far, params string[] Clips)
    {
        /// <summary>
        /// Each call builds new objects. The AI keeps its progress in indexStep, so companions that
        /// shared an attack would disturb each other's steps.
        /// </summary>
        public RangeAttackEnemy Attack => new() { rangeAttack = new(Near, Far), stepAttack = [.. Clips.Select(clip => new StepAttack { nameAnim = clip })] };
    }

    /// <param name="entranceSound">Sound of its entrance.</param>
    /// <param name="stepSound">Sound of its footsteps; empty for flying ones.</param>
    static void Add(int id, string figure, string pigment, string entranceSound, string stepSound, Action<PetController> setUp, params ClipAttack[] attacks) =>
        Stage.Current.Templates.Register(ObjectDataManager.PetPath(id), () => Make(id, figure, pigment, entranceSound, stepSound, setUp, attacks));

    static SceneObject Make(int id, string name, string pigment, string entranceSound, string stepSound, Action<PetController> setUp, ClipAttack[] attacks)
    {
        Stage.Current.Service<Art>().Load("pets/" + name);
        var thing = new SceneObject(name) { Layer = CollisionLayers.Characters };
        bool isSmall = id == UtilityGame.SUMMONER_ID;      // all others stand behind the fighters, so that they hide none of them
        var figure = thing.Add<Figure>(f =>
        {
            f.Name = name;
            f.Order = isSmall ? DrawLayers.Heroes - 1 : DrawLayers.Enemies - 1;
            f.AnimatesTurns = true;
        });
        // Outside duels this is also the colour of the outline during its rage.
        if (Pigment.TryParse(pigment, out var colour)) figure.AfterimageColour = colour;
        thing.Add<Shadow>();
        thing.Add<Body>(b => b.Kind = BodyKind.Kinematic);
        thing.Add<PetSoundController>(s =>
        {
            s.s_begin = entranceSound;
            s.s_die = "edge_on";
            s.s_damge = ["blunt_hit"];
            s.s_damge_crit = ["critical_hit"];
            s.s_run = stepSound == "" ? [] : [stepSound];
        });
        // Has to be on the object before the pet makes its spine controller, because GetPet looks
        // the view up there.
        thing.Add<PetSpineView>(v =>
        {
            v.a_start = figure.Role("a_start");
            v.e_setPos = "e_setPos";
            v.list_a_attack = [.. attacks.Select(b => b.Attack)];
        });

        var pet = isSmall ? new SummonerController() : new PetController();
        pet.id = id;
        pet.nameChar = name;
        pet.typePlayer = TypeCharacter.Pet;
        pet.temper = "swash_" + pigment;
        pet.splashes = SplashNames.Of(pigment);
        pet.a_idle = figure.Role("a_idle");
        pet.a_run = figure.Role("a_run");
        pet.a_die = "leave";
        pet.dataLevelConfig = ObjectDataManager.Instance.dataPets.Find(row => row.id == id)?.dataLevel;
        pet.rootCollider = new("blows", thing);
        pet.transformPosAnim = new("transformPosAnim", thing);
        pet.playerTag = new("playerTag", thing) { Position = new(0, 3.4f) };
        pet.playerTag.Add<Prop>(p =>
        {
            p.Drawing = "props/thumb-mark";
            p.Order = DrawLayers.Effects + 1;
            p.IsCentred = true;
        });
        pet.playerTag.Hide();
        // initRangeSee must be set before the AI exists, since PetAIMain copies it when
        // constructed.
        setUp(pet);
        thing.Add(pet);
        thing.Add<HitAreas>(a => a.Tag = PlayerController.TagPetAttack);
        if (name == "the-blank")
        {
            thing.Add<GoldenOutline>();
            thing.Add<SkillUltiVoidCreature>(s =>
            {
                s.skeletonAnimation = figure;
                s.petController = pet;
                s.effectAtackD = Erasure;
                s.e_EffectAttackD = "e_EffectAttackD";
            });
        }
        return thing;
    }

    static SceneObject Strike(Vector2 size, string effect, string sound)
    {
        var thing = new SceneObject("strike");
        var area = new SceneObject("area", thing) { Tag = PlayerController.TagPetAttack, Layer = CollisionLayers.Attacks };
        // Hidden until PetStrike.Strike shows it, or the area would be there during the flight.
        area.Hide();
        area.Add<BoxShape>(s =>
        {
            s.IsTrigger = true;
            s.Size = size;
            // Half the height puts the box on the ground: for 3.6 the centre is 1.8 up, and it
            // reaches from 0 to 3.6.
            s.Offset = new(0, size.Y / 2);
        });
        // PetStrike.Launch looks this up on the hit area's object to enter the companion as the
        // source, so both must stay on the same object.
        area.Add<DamageController>(d => d.typePlayer = TypeCharacter.Pet);
        var hitArea = area.Add<HitArea>();
        thing.Add<PetStrike>(s =>
        {
            s.effect = effect;
            s.sound = sound;
            s.hitArea = hitArea;
        });
        return thing;
    }
}
