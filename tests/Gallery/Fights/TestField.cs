using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Heroes;
using Krelo.Modes;

namespace Krelo.Gallery;

/// <summary>A minimal match: a field with an immortal hero, which updates all characters.</summary>
public sealed class TestField : Battle
{
    required public PlayerController Hero { get; init; }

    public override PlayerController? GetPlayer() => Hero;
    public override float SlideSeconds => isIce ? new MoveIce().SlideSeconds : 0;
    public override float posLeftGate => -6.4f;
    public override float posRightGate => 6.4f;

    /// <summary>The game's tables; available before the field is built.</summary>
    public static ObjectDataManager Data
    {
        get
        {
            var templates = Stage.Current.Templates;
            if (!templates.Has("Managers/" + nameof(ObjectDataManager))) DataTemplates.Register(templates);
            return ObjectDataManager.Instance;
        }
    }

    /// <summary>Creates the field and its hero.</summary>
    /// <param name="begin">Called when the match starts, to add enemies.</param>
    public static void Build(int level, Action begin, int hero = 0)
    {
        var stage = Stage.Current;
        _ = Data;
        CombatParts.Register(stage);
        HeroParts.Register(stage);
        Creatures.Register(stage);
        new SceneObject("match").Add<Round>().Begin = begin;
        var floor = new SceneObject("floor") { Position = new(0, -2), Tag = "ground", Layer = CollisionLayers.Ground };
        var ground = floor.Add<BoxShape>(s => s.Size = new(400, 4));
        var player = stage.Templates.Make(HeroTemplates.Path(hero))!.Get<PlayerController>()!;
        var field = stage.Provide<Battle>(new TestField { Hero = player, ground = ground });
        player.LoadDataHero(new() { h = hero, l = level, n = player.Object.Name, sl = [100, 1, 400, 1, 500, 1, 1000, 1] });
        player.UpdateInfo();
        player.RecoveryFullHP();
        field.listPlayers.Add(player);
    }

    public static EnemyController Spawn(int id, float x, int level = 0, bool special = false)
    {
        var data = ObjectDataManager.Instance;
        var enemy = SmartPool.Instance.Spawn(data.EnemyPath(id), new(x, 0)).Get<EnemyController>()!;
        enemy.dataLevelConfig = data.dataLevelConfigPVE[id];
        enemy.OnSpawn();
        enemy.UpdateInfoSpawn(level, special);
        return enemy;
    }

    /// <summary>Adds a companion to a hero's side.</summary>
    /// <param name="id">The hero whose companion it is, or the id of the helper that a charm summons.</param>
    public static PetController AddCompanion(Battle battle, PlayerController hero, int id)
    {
        var pet = new SpawnPet(id).GetObject().Get<PetController>()!;
        pet.Accompany(hero);
        battle.listPets.Add(pet);
        pet.SetPosInCam();
        pet.Object.WorldPosition = new(hero.positionX, pet.flyHeight);
        return pet;
    }

    BoxShape ground = null!;
    bool isIce;

    /// <summary>Turns the ground into ice.</summary>
    public void Freeze()
    {
        isIce = true;
        ground.Friction = MoveIce.Friction;
    }

    /// <summary>Whether the hero's health is restored in every update.</summary>
    public bool HealsHero { get; set; } = true;

    /// <summary>Updates the characters, as the match modes do.</summary>
    sealed class Round : Component
    {
        public Action Begin = () => { };

        protected override void OnStart()
        {
            this.RegisterListener(EventID.SpawnEnemy, (_, who) => Instance.listEnemies.Add((EnemyController)who!));
            this.RegisterListener(EventID.KillEnemy, (_, who) => Instance.listEnemies.Remove((EnemyController)who!));
            // normally handled by the match's HUD
            foreach (var told in (EventID[])[EventID.SawEnemy, EventID.ChangeHP, EventID.ComboHit])
                this.RegisterListener(told, (_, _) => { });
            Instance.GetPlayer()!.GamePlayStart();
            Begin();
        }

        protected override void OnUpdate()
        {
            var hero = Instance.GetPlayer()!;
            if (!hero.isDead && ((TestField)Instance).HealsHero) hero.stat.SetFullHp();
            var enemies = Instance.listEnemies;
            for (int i = enemies.Count - 1; i >= 0; i--) enemies[i].UpdateCharacter(Time.Delta);
            hero.UpdateCharacter(Time.Delta);
        }

        protected override void OnPhysicsStep() => Instance.GetPlayer()!.FixedUpdateCharacter(Time.Frame);
    }
}
