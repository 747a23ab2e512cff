/*
 * Turns each HeroKind into two templates, one for the hero and one for the effect at its entrance.
 * Register gives the kind its id and stores factories under the paths that Path and Entrance
 * return, so other code needs only the id to name a template. Make then assembles the hero: shape
 * and figure first, then view, sounds and buffs, and finally the controller, which is filled in
 * before it is added. What differs between heroes comes from the HeroKind, and clip names come
 * from the figure's kind.
 */
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Builds the templates of the heroes: body, figure, attacks, sounds, buffs and marked points.</summary>
public static class HeroTemplates
{
    public static void Register(Stage stage, params HeroKind[] kinds)
    {
        foreach (var kind in kinds)
        {
            // The id must be read before Add, because it is the index that the kind is about to
            // get in the list, where HeroKind.Of looks it up. With three heroes registered, the
            // next gets 3 and the path Hero/3. The order of the arguments therefore decides the
            // ids.
            int id = Count;
            HeroKind.Add(kind);
            stage.Templates.Register(Path(id), () => Make(id, kind));
            stage.Templates.Register(Entrance(id), () => MakeEntrance(kind.Name.ToLowerInvariant()));
        }
    }

    public static int Count => HeroKind.All.Count;

    /// <summary>Path of a hero's template.</summary>
    public static string Path(int id) => "Hero/" + id;

    public static Colour ColourOf(int id) => Ui.HeroPreview.ColourOf(id);

    /// <summary>Names of the AI scripts in content/minds that control the hero: against enemies, and against heroes.</summary>
    public static (string Slips, string[] Heroes) AIScriptsOf(string name) => (name.ToLowerInvariant(), [name.ToLowerInvariant() + "-duel"]);

    /// <summary>Template of the effect at the place where a hero enters.</summary>
    public static string Entrance(int id) => "Effect/Entrance" + id;

    /// <summary>A brush stroke in the hero's pigment at the place where the hero will stand.</summary>
    static SceneObject MakeEntrance(string pigment)
    {
        var thing = new SceneObject("entrance");
        // The effect is chosen by the hero's name in lower case, so renaming a hero also requires
        // an effect with the matching name.
        thing.Add<EffectSource>(e => e.Name = "swash_" + pigment);
        thing.Add<DestroyObjectInTime>(d => d.time = 1);
        return thing;
    }

    static SceneObject Make(int id, HeroKind build)
    {
        var thing = new SceneObject(build.Name) { Tag = "Player", Layer = CollisionLayers.Characters };
        // Creates a named child of the hero at a position relative to it; y = 0 is at the feet.
        SceneObject Mark(string name, float x, float y) => new(name, thing) { Position = new(x, y) };

        thing.Add<BoxShape>(s =>
        {
            // The box covers the lower 90 % of the figure. The offset is half of that, which puts
            // the bottom edge at the feet: a height of 2 gives a box 1.8 high, centred at 0.9.
            s.Size = new(build.Width, build.Height * 0.9f);
            s.Offset = new(0, build.Height * 0.45f);
            s.Friction = 0;
        });
        thing.Add<Body>(b => { b.FixedRotation = true; b.Kind = BodyKind.Kinematic; });
        var figure = thing.Add<Figure>(f =>
        {
            f.Name = $"hero{id}";
            f.Order = DrawLayers.Heroes;
            f.AnimatesTurns = true;
        });
        var pigment = ColourOf(id);
        thing.Add<WeaponStroke>(s => s.Colour = pigment);
        thing.Add<Shadow>();
        thing.Add<SkinPlayer>();
        var view = build.MakeView();
        thing.Add(view);
        // The pitch is read from the figure, so the figure has to be added and named before this.
        // Without a figure kind or a value for the voice it is 1.
        thing.Add(MakeSoundController(build, figure.Kind?.Manner("voice", 1) ?? 1));
        AddBuffs(thing);

        // The controller stays outside the object until all its fields are set, so that code which
        // runs when it is added finds its kind, marks and clips in place.
        var hero = build.MakeController();
        hero.Kind = build;
        hero.typePlayer = TypeCharacter.Actor;
        hero.typeAttack = build.Weapon;
        hero.id = id;
        hero.initName = build.Name;
        hero.getHurtColor = Pigment.White;
        hero.ghostSpeedColor = pigment;
        hero.effectStart = Entrance(id);
        hero.splashes = SplashNames.Of(build.Name.ToLowerInvariant());
        hero.rangeAttack = build.Reach;
        hero.listObjectSkill = build.SkillObjects;
        (hero.startStatePVE, hero.startStatePVPs) = AIScriptsOf(build.Name);
        hero.checkGround = Mark("checkGround", 0, 0);
        hero.transformPosAnim = Mark("transformPosAnim", 0, 0);
        hero.heart = Mark("heart", 0, build.Height * 0.6f);
        hero.posToShoot = Mark("posToShoot", 0.7f, build.Height * 0.6f);
        hero.posShowLostHp = Mark("posShowLostHp", 0, build.Height + 0.2f);
        hero.posStun = Mark("posStun", 0, build.Height);
        // PosTargetAttack picks one of these two at random, which spreads the attackers' aim. For
        // a height of 2 they lie at 1.2 and 0.8.
        hero.posAttacks = [Mark("chest", 0, build.Height * 0.6f), Mark("hips", 0, build.Height * 0.4f)];
        hero.rootCollider = Mark("rootCollider", 0, 0);
        hero.playerTag = Mark("playerTag", 0, -0.1f);          // above the head are the damage numbers, further down the buttons
        hero.playerTag.Add<NameTag>();
        hero.playerTag.Hide();
        // Without a figure kind, the controller and view keep their default clips.
        if (figure.Kind is { } kind) SetClips(hero, view, kind);
        build.Equip(hero, thing);
        thing.Add(hero);
        thing.Add<HitAreas>();
        return thing;
    }

    static PlayerSoundController MakeSoundController(HeroKind build, float pitch)
    {
        var s = build.MakeSounds();
        s.s_begin = "voice_middle_attack";
        s.s_die = "voice_middle_die";
        s.s_pitch = pitch;
        // the attacker plays the sound of the hit itself
        s.s_gethurt = ["voice_middle_hurt"];
        s.s_gethurt_crit = ["voice_middle_hurt"];
        // Of the sounds named here, only this one depends on the hero.
        s.s_damge = build.Hits;
        s.s_damge_crit = ["critical_hit"];
        s.s_dash = ["dash"];
        s.s_run = ["step_earth"];
        s.s_jump = ["jump"];
        s.s_land = ["land"];
        s.s_quake = ["land_heavy"];
        return s;
    }

    static void SetClips(PlayerController hero, PlayerSpineView view, FigureKind kind)
    {
        hero.a_idle = kind.Role("a_idle");
        hero.a_run = kind.Role("a_run");
        hero.a_die = kind.Role("a_die");
        hero.a_stun = kind.Role("a_stun");
        hero.e_equake = kind.Role("e_equake");
        view.Read(kind, OneOrNone(hero.Kind.Swing), OneOrNone(hero.Kind.HeavySwing));
        view.animJumpAttack.moveWhenAttack = hero.Kind.Plunge;
        view.animJumpAttack.damgeReduce = hero.Kind.PlungeShare;
        // Collects the clips of all combos in animLockFlip. The check keeps a clip that several
        // combos share from being entered twice. This has to follow view.Read, which gets the
        // figure's clips.
        foreach (var chain in view.animAttacks)
            foreach (var blow in chain.anim)
                if (!hero.animLockFlip.Contains(blow.name_anim)) hero.animLockFlip.Add(blow.name_anim);
    }

    static string[] OneOrNone(string sound) => sound == "" ? [] : [sound];

    static void AddBuffs(SceneObject thing)
    {
        thing.Add<PlayerBuffAttack>(b => b.effect.animPre = "Effect/Attack");
        thing.Add<PlayerBuffDefend>(b => b.effect.animPre = "Effect/Defend");
        thing.Add<PlayerBuffHealth>();
        thing.Add<PlayerBuffSpeed>();
        thing.Add<PlayerBuffPoison>(b => b.effect.animPre = "Effect/Poison");
        thing.Add<PlayerDebuffStuning>(b => b.effect.animPre = "Effect/WrongWay");
        thing.Add<BuffSpikeArmor>(b => b.effect.animPre = "Effect/Spike");
    }
}
