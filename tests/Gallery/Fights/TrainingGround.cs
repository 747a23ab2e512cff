/*
 * Runs a practice match in which nobody loses for good: dummies get up, beaten enemies are
 * replaced, potions return and the hero is revived. TrainingGround.Build creates the match, floor
 * and hero and provides the ground as the current Battle; callers then add dummies, potions or
 * enemies. DojoMatch starts the hero, listens for spawns and deaths, and passes updates to the
 * characters in the battle's lists. Those lists are the shared state: a character missing from
 * them stands still. Work that needs the running match is queued with Later and done at the end of
 * DojoMatch.OnStart.
 */
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Heroes;

namespace Krelo.Dojo;

/// <summary>A training ground: a hero and dummies, some of which walk and hit back.</summary>
public sealed class TrainingGround : Battle
{
    public const float Left = -9, Right = 14;

    readonly List<TrainingDummy> dummies = [];

    public required PlayerController Hero { get; init; }
    public IReadOnlyList<TrainingDummy> Foes => dummies;

    public override PlayerController? GetPlayer() => Hero;
    public override float posLeftGate => Left;
    public override float posRightGate => Right;

    /// <summary>Creates the ground and the hero, whose entrance begins at once.</summary>
    /// <param name="skills">Nodes of the hero's skill tree.</param>
    /// <param name="charms">Ids of the worn charms, which get a medium level.</param>
    public static TrainingGround Build(int hero, int level = 20, int[]? skills = null, params int[] charms)
    {
        // Registration comes first, since the hero is made from a template and reads the game's
        // tables. The check for the manager's template keeps the tables from being registered
        // again on the same stage.
        var stage = Stage.Current;
        CombatParts.Register(stage);
        HeroParts.Register(stage);
        if (!stage.Templates.Has("Managers/" + nameof(ObjectDataManager))) DataTemplates.Register(stage.Templates);

        new SceneObject("match").Add<DojoMatch>();         // first, because objects are updated in the order of their creation
        var floor = new SceneObject("floor") { Position = new(0, -2), Tag = "ground", Layer = CollisionLayers.Ground };
        // Four units high around y = -2, the box has its top at y = 0, the height at which
        // characters are placed.
        floor.Add<BoxShape>(s => s.Size = new(400, 4));

        var player = stage.Templates.Make(HeroTemplates.Path(hero))!.Get<PlayerController>()!;
        // Provided under the type Battle, so that code asking for the current battle finds this
        // ground; the cast only recovers the type for the return value.
        var ground = stage.Provide<Battle>(new TrainingGround { Hero = player }) as TrainingGround;
        // Both lists are flat pairs of id and level. Skills null gives 100, 1, 500, 1, 1300, 1,
        // 1900, 1, while an empty array gives no skills at all; charm 7 would give 7, 5.
        player.LoadDataHero(new() { h = hero, l = level, n = player.Object.Name,
            sl = [.. (skills ?? [1, 5, 13, 19]).SelectMany(node => (int[])[node * 100, 1])], al = [.. charms.SelectMany(charm => (int[])[charm, 5])] });
        player.UpdateInfo();
        player.RecoveryFullHP();
        ground!.listPlayers.Add(player);
        player.Object.WorldPosition = new(-2, 0);
        return ground;
    }

    /// <summary>Adds a dummy. It walks if it has a speed, and attacks if it has an attack.</summary>
    public TrainingDummy Add(string figure, float x, float speed = 0, float attack = 0, float health = 6000, float defence = 20)
    {
        var thing = new SceneObject(figure) { Position = new(x, 0), Tag = "Enemy", Layer = CollisionLayers.Characters };
        // The offset is half the height, so the box reaches from the feet at 0 up to 1.9.
        thing.Add<BoxShape>(s => (s.Size, s.Offset) = (new(0.8f, 1.9f), new(0, 0.95f)));
        thing.Add<Body>(b => b.FixedRotation = true);
        var body = thing.Add<Figure>(f => { f.Name = figure; f.Order = DrawLayers.Enemies; });
        thing.Add<Shadow>();
        thing.Add<CharacterSoundController>();
        var foe = thing.Add<TrainingDummy>(f =>
        {
            f.typePlayer = TypeCharacter.Enemy;
            f.rootCollider = new SceneObject("rootCollider", thing);
            f.rootCollider.Hide();
            f.posShowLostHp = new SceneObject("posShowLostHp", thing) { Position = new(0, 2.1f) };
            f.posStun = new SceneObject("posStun", thing) { Position = new(0, 1.9f) };
            // Being thrown and falling are set up just for walking dummies, so the figure needs an
            // a_fall role only if speed is above 0.
            if (speed > 0)
            {
                f.throwOut = new(2.6f, 1.6f);
                f.isCanFall = true;
                f.fallRate = 0.05f;
                f.a_fall = body.Role("a_fall");
            }
            // A single row, so the dummy has one level, built from the arguments of Add. Revive
            // reads it again through UpdateInfo.
            f.dataLevel = [new(0, attack, defence, health, 1.5f, 0, 1, speed, default, 0.1f)];
            f.a_idle = body.Role("a_idle");
            f.a_run = body.Role("a_run");
            f.a_getHurt = body.Role("a_getHurt");
            f.a_die = body.Role("a_die");
            // The empty name is what stops UpdateCharacter from attacking. With an attack above 0
            // the figure must have at least one clip among its attacks.
            f.AttackClip = attack > 0 ? body.Kind!.Roles("attacks")[0] : "";
        });
        thing.Add<HitAreas>(b => b.Tag = PlayerController.TagEnemyAttack);
        // Comes after the components are added, because it sets the stats, health and idle
        // animation through them.
        foe.Revive(x);
        dummies.Add(foe);
        // Entered by hand, as a dummy doesn't go through OnSpawn like an invited enemy. It stays
        // in the list while dead, so it is updated again as soon as it gets up.
        listEnemies.Add(foe);
        return foe;
    }

    /// <summary>Whether characters are healed in every update.</summary>
    public bool HealsCharacters { get; set; }

    /// <summary>Adds a real enemy with its AI. Another one replaces it when it dies.</summary>
    public void Invite(string template, float x, int level)
    {
        if (!Stage.Current.Templates.Has(template)) Creatures.Register(Stage.Current);
        var enemy = SmartPool.Instance.Spawn(template, new(x, 0)).Get<EnemyController>()!;
        // The level table must be in place before UpdateInfoSpawn picks the stats for the level.
        // The enemy isn't put into listEnemies here; DojoMatch does that on SpawnEnemy, so before
        // the match has started, call this through Later.
        enemy.dataLevelConfig = ObjectDataManager.Instance.dataLevelConfigPVE[enemy.id];
        enemy.OnSpawn();
        enemy.UpdateInfoSpawn(level, isSpecial: false);
        // The replacement calls Invite with the same arguments and so registers its own successor,
        // which keeps the chain going after every death.
        replacements[enemy] = () => Invite(template, x, level);
    }

    /// <summary>Registers an action for the start of the match.</summary>
    public void Later(Action action) => startActions.Add(action);

    /// <summary>
    /// DojoMatch runs through this once, at its start, so an action added afterwards isn't run. An
    /// action must not call Later itself: changing the list during the foreach throws.
    /// </summary>
    internal readonly List<Action> startActions = [];
    readonly Dictionary<Component, Action> replacements = [];

    /// <summary>Returns the action that replaces a dead enemy; null for a dummy, which gets up by itself.</summary>
    public Action? TakeReplacement(Component beaten) => replacements.Remove(beaten, out var next) ? next : null;

    /// <summary>Adds a potion; null is the poisonous one.</summary>
    public void Add(TypeBonusInMap? kind, float x)
    {
        var thing = new SceneObject("cup") { Position = new(x, 0), Layer = CollisionLayers.Pickups, Tag = "Buff" };
        thing.Add<CircleShape>(s =>
        {
            s.Radius = 0.35f;
            s.Offset = new(0, 0.35f);
            s.IsTrigger = true;
        });
        thing.Add<Prop>(p => p.Drawing = kind switch
        {
            TypeBonusInMap.HP => "props/cup_warm", TypeBonusInMap.Atk => "props/cup_red", TypeBonusInMap.Def => "props/cup_tin",
            TypeBonusInMap.Speed => "props/cup_cold",
            _ => "props/cup_wrong",
        });
        thing.Add<TrainingPotion>(c => c.Kind = kind);
    }

    /// <summary>
    /// Relies on the RevivesHero that DojoMatch adds to the hero in OnStart.
    /// </summary>
    public override void GameOver(bool isEnemy) => Hero.Object.Get<RevivesHero>()!.Begin();

    public override BaseCharacterController? SpawnPet(bool isEnemy) => TestField.AddCompanion(this, Hero, Hero.id);
    public override BaseCharacterController? SpawnSummoner(bool isEnemy) => TestField.AddCompanion(this, Hero, UtilityGame.SUMMONER_ID);
}

/// <summary>A potion that appears again some seconds after it was taken.</summary>
public sealed class TrainingPotion : Component, ITouchListener
{
    const float RespawnSeconds = 6;

    public TypeBonusInMap? Kind;

    public void OnTouch(in Touch touch)
    {
        // Ignores whatever has no PlayerController, such as dummies, and a dead hero, so the
        // potion stays for later.
        if (touch.Phase != TouchPhase.Enter || touch.Object.Get<PlayerController>() is not { isDead: false } hero)
            return;
        // Null takes its duration and percentage from the row of enum value 0, but its buff from
        // the default case below, which is the poison.
        var row = ObjectDataManager.Instance.GetDataPotion(Kind ?? 0);
        Buff? buff = Kind switch
        {
            TypeBonusInMap.HP => hero.buffController.buffHealth, TypeBonusInMap.Atk => hero.buffController.buffAttack,
            TypeBonusInMap.Def => hero.buffController.buffDefend, TypeBonusInMap.Speed => hero.buffController.buffSpeed, _ => hero.buffController.buffPoison,
        };
        buff?.Execute(row.duration, row.percent);
        Stage.Service<Sound>().PlayOnce("pickup_potion", Object.WorldPosition);
        Object.Hide();
        // Hiding instead of destroying keeps this component and its timer, so the same potion can
        // be shown again.
        After(RespawnSeconds, () => Object.Show());
    }
}

/// <summary>Revives the hero two seconds after death.</summary>
public sealed class RevivesHero : Component
{
    public void Begin() => After(2, () => Get<PlayerController>()!.ReviveGameOver());
}

/// <summary>Updates the characters, as the match modes do.</summary>
public sealed class DojoMatch : Component
{
    /// <summary>
    /// Number of the physics step, raised before use, so the characters get 1 first.
    /// </summary>
    long step;

    protected override void OnStart()
    {
        var hero = Battle.Instance.GetPlayer()!;
        hero.Object.Add<RevivesHero>();
        // normally handled by the match's HUD
        foreach (var told in (EventID[])[EventID.SawEnemy, EventID.ChangeHP, EventID.ComboHit])
            this.RegisterListener(told, (_, _) => { });
        this.RegisterListener(EventID.SpawnEnemy, (_, enemy) => Battle.Instance.listEnemies.Add((BaseCharacterController)enemy!));
        // A dummy has no replacement, so it returns early and remains in listEnemies to revive
        // itself. An invited enemy is removed, and its successor arrives three seconds later.
        this.RegisterListener(EventID.KillEnemy, (_, enemy) =>
        {
            if (((TrainingGround)Battle.Instance).TakeReplacement((Component)enemy!) is not { } next)
                return;
            Battle.Instance.listEnemies.Remove((BaseCharacterController)enemy!);
            After(3, next);
        });
        this.RegisterListener(EventID.KillPet, (_, pet) => Battle.Instance.listPets.Remove((BaseCharacterController)pet!));
        // Follows the registrations, so that events posted while the hero or the queued actions
        // start already have their listeners.
        hero.GamePlayStart();
        foreach (var action in ((TrainingGround)Battle.Instance).startActions) action();
    }

    protected override void OnUpdate()
    {
        var battle = Battle.Instance;
        if (battle is TrainingGround { HealsCharacters: true })
        {
            foreach (var fighter in battle.listEnemies) fighter.stat.SetFullHp();
            foreach (var fighter in battle.listPlayers) fighter.stat.SetFullHp();
        }
        // Counts by index because an update may change the list, for example when a death posts
        // KillEnemy or a hero gains a companion; a foreach would then throw.
        for (int i = 0; i < battle.listEnemies.Count; i++) battle.listEnemies[i].UpdateCharacter(Time.Delta);
        for (int i = 0; i < battle.listPlayers.Count; i++) battle.listPlayers[i].UpdateCharacter(Time.Delta);
        for (int i = 0; i < battle.listPets.Count; i++) battle.listPets[i].UpdateCharacter(Time.Delta);
    }

    protected override void OnPhysicsStep()
    {
        step++;
        foreach (var hero in Battle.Instance.listPlayers) ((PlayerController)hero).FixedUpdateCharacter(step);
    }
}

/// <summary>A dummy with a simple AI: it walks up to the hero and attacks, if it has an attack.</summary>
public sealed class TrainingDummy : EnemyController
{
    /// <summary>
    /// Reach is the distance in units at which it stops and attacks, Rest the least number of
    /// seconds between the starts of two attacks.
    /// </summary>
    const float Reach = 1.5f, Rest = 1.1f;

    /// <summary>Name of its attack clip; empty if it doesn't attack.</summary>
    public string AttackClip = "";
    /// <summary>
    /// Seconds until it may attack; it may fall below zero while the hero is out of reach.
    /// </summary>
    float pause;

    /// <summary>Restores it after its death.</summary>
    public void Revive(float x)
    {
        isDead = false;
        isAttack = false;
        pause = 1;
        Object.WorldPosition = new(x, 0);
        UpdateInfo();
        RecoveryFullHP();
        CanHurt = true;
        // The death clip lies on track 2, which UpdateCharacter reads as being hurt, so it has to
        // be cleared or the dummy could stay unable to act.
        spineController.ClearTracks();
        spineController.SetAnimIdle();
    }

    public override void UpdateCharacter(float deltaTime)
    {
        // The pause doesn't run down in these states, so a stunned dummy takes up its waiting
        // where it left off.
        if (isDead || isStun || isFall) return;
        var hero = Battle.Instance.GetPlayer()!;
        float way = hero.positionX - positionX;
        // Facing is locked during an attack, and kept when both stand at the same x.
        if (!isAttack && way != 0) Object.IsFlipped = flipChar = way < 0;
        bool near = MathF.Abs(way) < Reach, hurt = skeletonAnimation.Playing(2) != null;
        // While hurt, the pause is held at 0.55, so a dummy that was hit waits about that long
        // after the clip ends before it strikes.
        pause = hurt ? Rest / 2 : pause - deltaTime;
        if (near && AttackClip != "" && pause <= 0 && !isAttack && !hero.isDead)
        {
            isAttack = true;
            pause = Rest;
            SetSpeed(SpeedType.AttackSpeed, 0);
            spineController.SetAnimation(1, AttackClip, isLoop: false);
        }
        // With the hero at 2 and the dummy at 5, way is -3 and it walks left; from 3.4 way is
        // -1.4, within Reach, and it stops.
        MoveHorizontal(near || hurt || isAttack || stat.moveSpeed.GetFinal() == 0 ? 0 : MathF.Sign(way));
        Move(deltaTime);
    }

    public override void OnDead()
    {
        base.OnDead();
        rootCollider?.Hide();
        spineController.ClearTracks();
        spineController.SetAnimation(2, a_die, isLoop: false);
        this.PostEvent(EventID.KillEnemy, this);
        // Read at death, so it gets up where it was beaten even if it is moved during the 1.6
        // seconds.
        float x = positionX;
        After(1.6f, () => Revive(x));
    }
}
