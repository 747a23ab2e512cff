/*
 * Turns a parsed Creature into a tree of scene objects that serves as a template. Build makes the
 * main body through BuildBody, then adds a rider or a partner if the text names one; both come
 * from BuildOther, which runs BuildBody again on another creature's text. Creature.Fill copies the
 * text's values into each component, so assignments before that call are defaults and those after
 * it are fixed. BuildShot is a separate path for projectiles. Nothing is kept between calls, but
 * other creatures are looked up by name in the stage's Creatures service.
 */
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Builds the template of a creature from its text.</summary>
static class CreatureBuilder
{
    public const string TagEnemy = "Enemy";
    /// <summary>Greatest height of damage numbers, so that they stay below the name of a boss on the screen.</summary>
    const float MaxNumberHeight = 3.7f;

    public static SceneObject Build(Creature creature)
    {
        // Creature.Body makes and fills a new CreatureBody at each reading, so a change to one
        // copy isn't seen by the next.
        var (thing, controller) = BuildBody(creature, creature.Body);
        controller.id = creature.Id;
        if (creature.Body.rider is { Length: > 0 } rider) AddRider(thing, controller, creature, rider);
        if (creature.Body.partner is { Length: > 0 } partner) AddPartner(controller, creature, partner);
        return thing;
    }

    /// <summary>
    /// Builds one body without id, rider or partner. BuildOther relies on this: a second body gets
    /// no companion of its own, so two texts that name each other can't recurse.
    /// </summary>
    static (SceneObject, EnemyController) BuildBody(Creature creature, CreatureBody body)
    {
        var thing = new SceneObject(creature.Name) { Tag = TagEnemy, Layer = CollisionLayers.Characters };
        SceneObject Mark(string name, float y) => new(name, thing) { Position = new(0, y) };
        // The figure comes first, because the steps below ask its Kind for height, pigment and
        // clips.
        var figure = thing.Add<Figure>(f =>
        {
            f.Name = body.figure;
            f.Order = DrawLayers.Enemies;
            f.AnimatesTurns = true;
        });
        // The higher of hit body and drawing counts: a body of 1.8 whose figure has no Kind gives
        // 2.0.
        float bar = MathF.Max(body.body.Y, (figure.Kind?.Height ?? 0) / Camera.PixelsPerUnit) + 0.2f;          // clear of horns, hats and leaves
        thing.Add<WeaponStroke>(s => s.Colour = figure.Kind?.Pigment ?? s.Colour);
        // Half the height as offset puts the lower edge of the box at the object's origin: a body
        // of 1.8 has its middle at 0.9.
        thing.Add<BoxShape>(s => (s.Size, s.Offset) = (body.body, new(0, body.body.Y / 2)));
        thing.Add<Body>(b => b.FixedRotation = true);
        thing.Add<Shadow>(s => s.Width = body.shadow);
        thing.Add(VoiceOf(creature, body.voice));

        // A name that fits no controller class gives a plain EnemyController. SetUp runs before
        // Add, so the component already has its values when it joins the object.
        var controller = CreatureReader.New<EnemyController>(body.controller) ?? new();
        SetUp(controller);
        thing.Add(controller);
        void SetUp(EnemyController c)
        {
            ReadRoles(c, figure.Kind);
            c.e_Die = "e_Die";
            c.e_shoot = "e_shoot";
            c.e_equake = "e_equake";
            c.e_FootStep = "e_FootStep";
            c.initName = creature.Name;
            // The order matters: the text may replace what is set above, while the attack lists
            // and marks below are set whatever it says. The bullet's prefix needs the name from
            // the text.
            creature.Fill(c);
            if (c.bullet != "") c.bullet = "Bullet/" + c.bullet;
            if (body.child != "" && thing.Stage.Service<Creatures>().Find(body.child) is { } child)
            {
                c.useChildSpawn = true;
                c.childSpawn = new() { idChild = child.Id, levelChild = body.childLevel };
            }
            c.haveColliderChild = c.useColliderChild = creature.Places.Count > 0;
            // Creatures with the same base share its AttackText objects, so each template takes
            // clones.
            c.list_a_attack = [.. creature.Attacks.Select(a => a.Attack.Clone())];
            c.list_a_attack2 = [.. creature.Attacks2.Select(a => a.Attack.Clone())];
            c.rootCollider = new("blows", thing);
            // With the bar at 2.0 the numbers appear at 2.2; from a bar of 3.5 upwards they stay
            // at 3.7.
            c.posShowLostHp = Mark("numbers", MathF.Min(bar + 0.2f, MaxNumberHeight));
            c.posStun = Mark("head", body.body.Y + 0.1f);
            c.animGetHurt = null;
        }
        foreach (var place in creature.Places) AddPlace(thing, controller, place);
        thing.Add<HitAreas>(a => a.Tag = PlayerController.TagEnemyAttack);
        thing.Add<EnemyHealthBar>(b => b.Height = bar);

        if (body.brings != "") thing.Stage.Templates.Make(body.brings, thing);

        var mind = (EnemyAIMain)Activator.CreateInstance(CreatureReader.AIClassOf(creature) ?? typeof(EnemyAI0))!;
        creature.Fill(mind);
        thing.Add(mind);
        // Names for which New finds no component class are passed over.
        foreach (var name in body.parts)
            if (CreatureReader.New<Component>(name) is { } part)
            {
                creature.Fill(part);
                thing.Add(part);
            }
        return (thing, controller);
    }

    /// <summary>
    /// Takes clip names from the figure; without a Kind the controller keeps its own. An empty role
    /// counts as missing. The run and idle clips must be read before walk and stun, which fall back
    /// to them.
    /// </summary>
    static void ReadRoles(EnemyController c, FigureKind? kind)
    {
        if (kind == null) return;
        string Role(string name, string otherwise = "") => kind.Role(name) is { Length: > 0 } clip ? clip : otherwise;
        c.a_idle = Role("a_idle");
        c.a_run = Role("a_run");
        c.a_getHurt = Role("a_getHurt");
        c.a_fall = Role("a_fall");
        c.a_die = Role("a_die");
        c.a_walk = Role("a_walk", c.a_run);
        c.a_stun = Role("a_stun", c.a_idle);
        c.a_showTime = Role("a_showTime");
        c.a_other = Role("a_other");
    }

    /// <summary>
    /// Derives the names from the size, so "small" gives voice_small_die. Fill runs last, so that a
    /// text can replace single sounds.
    /// </summary>
    static EnemySoundController VoiceOf(Creature creature, string voice)
    {
        var sounds = new EnemySoundController
        {
            s_begin = "ink_splash", s_die = $"voice_{voice}_die", s_gethurt = [$"voice_{voice}_hurt"], s_talk = [$"voice_{voice}_talk"],
            s_damge = ["blunt_hit"], s_damge_crit = ["critical_hit"], s_land = [voice == "large" ? "land_heavy" : "land"],
        };
        creature.Fill(sounds);
        return sounds;
    }

    static void AddPlace(SceneObject thing, EnemyController owner, HitPlace place)
    {
        // As a child of the creature, the area counts its position from the creature's origin. It
        // has the same tag and layer as the main body.
        var area = new SceneObject("place", thing) { Position = place.Middle, Tag = TagEnemy, Layer = CollisionLayers.Characters };
        area.Add<BoxShape>(s => { s.Size = place.Size; s.IsTrigger = true; });
        area.Add<ColliderChildEnemy>(c => { c.controler = owner; c.setPosTextHpHere = place.HasNumbers; });
    }

    // ---- creatures with two bodies

    static (SceneObject, EnemyController)? BuildOther(Creature creature, string name)
    {
        // A wrong name is logged with the place of the creature that uses it; null then lets the
        // callers go on with one body.
        if (Stage.Current.Service<Creatures>().Find(name) is not { } text)
        {
            Journal.Error($"{creature.At}: there is no \"{name}\".");
            return null;
        }
        var (other, controller) = BuildBody(text, text.Body);
        // The second body takes the id of the creature that asked for it, not the one in its own
        // text.
        controller.id = creature.Id;
        return (other, controller);
    }

    /// <summary>Adds a second body that walks behind the first and shares its health.</summary>
    static void AddPartner(EnemyController body, Creature creature, string name)
    {
        // This pattern doesn't match null, so it both checks the result and unpacks it.
        if (BuildOther(creature, name) is not var (other, part)) return;
        other.Get<Body>()!.Kind = BodyKind.Kinematic;
        part.skeletonAnimation.AttachTo(body.skeletonAnimation);
        body.isParent = true;
        // On both sides controlerParent points to the other body; isParent and isChild tell which
        // is which.
        body.controlerParent = part;
        part.isChild = true;
        part.controlerParent = body;
    }

    static void AddRider(SceneObject thing, EnemyController horse, Creature creature, string name)
    {
        if (BuildOther(creature, name) is not var (other, rider)) return;
        // Blows from this area count as the horse's. ManagerBoss1 shows it while the horse fights
        // and hides it when the rider is thrown off.
        var area = new SceneObject("harm", thing) { Tag = PlayerController.TagEnemyAttack, Layer = CollisionLayers.Attacks };
        var width = creature.Body.harm;
        area.Add<BoxShape>(s =>
        {
            s.Size = width;
            s.Offset = new(0, width.Y / 2);
            s.IsTrigger = true;
        });
        area.Add<DamageController>(d => { d.typePlayer = TypeCharacter.Enemy; d.characterController = horse; });
        other.Parent = thing;
        thing.Add<ManagerBoss1>(m =>
        {
            // Fill goes first, so that the references below always win. Both creatures need an AI
            // that is a BossAI0, since ManagerBoss1 switches the two on and off from its OnStart
            // on.
            creature.Fill(m);
            m.enemyBossHero = rider;
            m.enemyBossHouser = horse;
            m.colliderHourseDamage = area;
            (m.rigitBossHero, m.rigitBossHouser) = (other.Get<Body>()!, thing.Get<Body>()!);
            (m.bossAIHero, m.bossAIHouse) = (other.Get<BossAI0>()!, thing.Get<BossAI0>()!);
        });
    }

    // ---- projectiles

    public static SceneObject BuildShot(Creature shot)
    {
        // The same fields fill look and arrow; each takes the words that match its own fields.
        var look = new ShotBody();
        shot.Fill(look);
        var thing = new SceneObject(shot.Name) { Tag = PlayerController.TagEnemyAttack, Layer = CollisionLayers.Attacks };
        // Shifts the drawing so that its chosen middle lies on the projectile's origin. A middle
        // of (40, 10) at size 2 moves it 80 px to the left and 20 px up, converted to units.
        // Without a middle the shift is zero and the Prop centres the drawing itself.
        var picture = new SceneObject("look", thing) { Scale = new(look.size),
            Position = new Vector2(-look.middle.X, look.middle.Y) * (look.size / Camera.PixelsPerUnit) };
        picture.Add<Prop>(p =>
        {
            p.Drawing = look.drawing;
            p.Order = DrawLayers.Effects - 1;
            p.IsCentred = look.middle == default;
        });
        thing.Add<BoxShape>(s => { s.Size = look.area; s.IsTrigger = true; });
        thing.Add<Body>();
        thing.Add<DamageController>(d => { d.typePlayer = TypeCharacter.Enemy; d.share = look.share; });
        var arrow = new ArrowController();
        shot.Fill(arrow);
        thing.Add(arrow);
        if (look.lanes != default) thing.Add<Lanes>(l => l.Heights = look.lanes);
        return thing;
    }
}

/// <summary>What a projectile's text can set besides the fields of its component.</summary>
public sealed class ShotBody
{
    /// <summary>Name of a drawing in content/art.</summary>
    public string drawing = "";
    public float size = 1;
    /// <summary>Middle of the projectile on the drawing; by default the middle of the drawing.</summary>
    public Vector2 middle;
    /// <summary>
    /// Width and height of the hit box. The size above scales only the child object with the
    /// drawing, so it doesn't enlarge this area.
    /// </summary>
    public Vector2 area = new(0.3f, 0.2f);
    /// <summary>Factor on the damage of a normal hit by its thrower.</summary>
    public float share = 1;
    /// <summary>Two heights above the ground, between which projectiles of this kind alternate.</summary>
    public Vector2 lanes;
}
