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
        stage.Templates.Register(Bolt, () => Strike(new(1.5f, 3.6f), "bolt_gamboge", "thunder_strike"));
        stage.Templates.Register(Rocket, () =>
        {
            var rocket = Strike(new(2.4f, 2.4f), "big_pop_patina", "explosion_middle");
            var look = new SceneObject("look", rocket);
            look.Add<Prop>(p => (p.Drawing, p.Order, p.IsCentred) = ("props/rocket", DrawLayers.Effects - 1, true));
            var flight = rocket.Get<PetStrike>()!;
            (flight.look, flight.trail, flight.flight, flight.height, flight.quakes) = (look, "rocket_trail_patina", 0.45f, 0.9f, true);
            return rocket;
        });
        stage.Templates.Register(Erasure, () => Strike(new(3.4f, 2.6f), "erase", "erase"));

        Add(0, "old-hinge", "madder", "door_open", "step_heavy", p => (p.initRangeSee, p.clipEvents) = (4.5f,
        [
            new("land", default, "land_heavy", ["landing", "quake"], Quakes: true),
            new("swing", default, "sword_swing_heavy", []),
            new("e_equake", new(2.9f, 0), "gate_shut", ["slam_madder"], Quakes: true),
        ]), new ClipAttack(1.6f, 3.6f, "attack"), new ClipAttack(1.6f, 3.6f, "attack", "attack", "moment"));

        Add(1, "uncle-rumble", "gamboge", "thunder_strike", "", p => (p.initRangeSee, p.flyHeight, p.clipEvents) = (7, 1.1f,
        [
            new("bolt", default, "", [], Bolt),
            new("crash", new(0, -1.1f), "explosion_large", ["cymbal_gamboge"], Quakes: true),
        ]), new ClipAttack(0.4f, 6, "attack"), new ClipAttack(0, 1.8f, "moment"));

        Add(2, "big-kettle", "patina", "kettle", "step_stone", p => (p.initRangeSee, p.clipEvents) = (8,
        [
            new("land", default, "land_heavy", ["landing"]),
            new("rocket", default, "rocket_launch", ["muzzle_big_patina"], Rocket),
            new("swing", default, "sword_swing_heavy", []),
            new("e_equake", new(1.4f, 0), "land_heavy", ["landing", "steam"], Quakes: true),
            new("whistle", new(0.4f, 0), "kettle_whistle", ["steam"]),
        ]), new ClipAttack(2.4f, 7.5f, "attack"), new ClipAttack(0.5f, 1.9f, "step"), new ClipAttack(0, 2.6f, "moment"));

        Add(3, "runaway-kite", "woad", "kite_open", "", p => (p.initRangeSee, p.flyHeight, p.clipEvents) = (5, 0.7f,
        [
            new("swing", default, "wind_gust", []),
            new("gust", new(1.6f, -0.7f), "wind_gust", ["typhoon_woad"]),
        ]), new ClipAttack(0.3f, 1.5f, "attack"), new ClipAttack(0.5f, 3, "moment"));

        Add(4, "the-blank", "murex", "scribble", "step_snow", p => (p.initRangeSee, p.clipEvents) = (5,
        [
            new("land", default, "land_heavy", ["landing", "quake"], Quakes: true),
            new("swing", default, "sword_swing_heavy", []),
        ]), new ClipAttack(0.6f, 2.2f, "attack"), new ClipAttack(2.6f, 5, "moment"));

        Add(UtilityGame.SUMMONER_ID, "thumbprint", "vermilion", "stamp", "step_slipper", p => (p.initRangeSee, p.clipEvents) = (2.4f,
        [
            new("land", default, "paper_land", ["dust"]),
            new("swing", default, "dash", []),
        ]), new ClipAttack(0.4f, 2, "attack"));
    }

    /// <summary>An attack of several clips, with its nearest and farthest distance.</summary>
    sealed record ClipAttack(float Near, float Far, params string[] Clips)
    {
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
        var figure = thing.Add<Figure>(f => (f.Name, f.Order, f.AnimatesTurns) = (name, isSmall ? DrawLayers.Heroes - 1 : DrawLayers.Enemies - 1, true));
        if (Pigment.TryParse(pigment, out var colour)) figure.AfterimageColour = colour;
        thing.Add<Shadow>();
        thing.Add<Body>(b => b.Kind = BodyKind.Kinematic);
        thing.Add<PetSoundController>(s =>
            (s.s_begin, s.s_die, s.s_damge, s.s_damge_crit, s.s_run) =
                (entranceSound, "edge_on", ["blunt_hit"], ["critical_hit"], stepSound == "" ? [] : [stepSound]));
        thing.Add<PetSpineView>(v => (v.a_start, v.e_setPos, v.list_a_attack) = (figure.Role("a_start"), "e_setPos", [.. attacks.Select(b => b.Attack)]));

        var pet = isSmall ? new SummonerController() : new PetController();
        (pet.id, pet.nameChar, pet.typePlayer, pet.temper, pet.splashes) = (id, name, TypeCharacter.Pet, "swash_" + pigment, SplashNames.Of(pigment));
        (pet.a_idle, pet.a_run, pet.a_die) = (figure.Role("a_idle"), figure.Role("a_run"), "leave");
        pet.dataLevelConfig = ObjectDataManager.Instance.dataPets.Find(row => row.id == id)?.dataLevel;
        pet.rootCollider = new("blows", thing);
        pet.transformPosAnim = new("transformPosAnim", thing);
        pet.playerTag = new("playerTag", thing) { Position = new(0, 3.4f) };
        pet.playerTag.Add<Prop>(p => (p.Drawing, p.Order, p.IsCentred) = ("props/thumb-mark", DrawLayers.Effects + 1, true));
        pet.playerTag.Hide();
        setUp(pet);
        thing.Add(pet);
        thing.Add<HitAreas>(a => a.Tag = PlayerController.TagPetAttack);
        if (name == "the-blank")
        {
            thing.Add<GoldenOutline>();
            thing.Add<SkillUltiVoidCreature>(s =>
                (s.skeletonAnimation, s.petController, s.effectAtackD, s.e_EffectAttackD) = (figure, pet, Erasure, "e_EffectAttackD"));
        }
        return thing;
    }

    static SceneObject Strike(Vector2 size, string effect, string sound)
    {
        var thing = new SceneObject("strike");
        var area = new SceneObject("area", thing) { Tag = PlayerController.TagPetAttack, Layer = CollisionLayers.Attacks };
        area.Hide();
        area.Add<BoxShape>(s => (s.IsTrigger, s.Size, s.Offset) = (true, size, new(0, size.Y / 2)));
        area.Add<DamageController>(d => d.typePlayer = TypeCharacter.Pet);
        var hitArea = area.Add<HitArea>();
        thing.Add<PetStrike>(s => (s.effect, s.sound, s.hitArea) = (effect, sound, hitArea));
        return thing;
    }
}
