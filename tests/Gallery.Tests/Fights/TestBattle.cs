/*
 * Runs a match with hardly any rules of its own, so that a fight depends on little but its
 * characters. Open builds the scene on the current stage, provides the field as its Battle and
 * adds the first hero; a fight then sets Begin and may add a rival. When the match starts, Turns
 * registers the listeners that keep the lists of enemies and pets up to date, starts the heroes
 * and calls Begin. From then on it updates the characters in those lists, and what they ask of the
 * match mostly ends as a count in the recorder.
 */
using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Heroes;
using Krelo.Modes;

namespace Krelo.Gallery.Tests;

/// <summary>A minimal match: updates its characters and records what they ask of it. Stats are set here, so that changes of the balance tables don't affect the
/// fights.</summary>
sealed class TestBattle(FightRecorder recorder) : Battle
{
    const float Gate = 9;

    /// <summary>
    /// Set by AddHero for the first hero, so it is null until Open has got that far.
    /// </summary>
    public PlayerController Hero { get; private set; } = null!;
    public bool IsIcy { get; init; }
    public TypeMode Mode { get; init; }
    /// <summary>Whether characters are healed before they die.</summary>
    public bool KeepsAlive { get; set; } = true;

    public override PlayerController? GetPlayer() => Hero;
    /// <summary>The other hero of a duel; null in other modes.</summary>
    public override PlayerController? GetEnemy() => listPlayers.Count > 1 ? (PlayerController)listPlayers[1] : null;
    public override TypeMode CurrentModePlay => Mode;
    public override float posLeftGate => -Gate;
    public override float posRightGate => Gate;
    /// <summary>
    /// Goes with the friction that Open gives the floor: both depend on IsIcy.
    /// </summary>
    public override float SlideSeconds => IsIcy ? new MoveIce().SlideSeconds : 0;

    /// <summary>
    /// The index starts at 0, the record at 1: index 0 is told as "skill 1 rests".
    /// </summary>
    public override void SetCoolDownSkill(PlayerController hero, int indexSkill, float timeCoolDown) =>
        recorder.Count($"skill {indexSkill + 1} rests", timeCoolDown);
    public override void BossRunThroughMap(BaseCharacterController boss) => recorder.Count("ran through");
    /// <summary>
    /// Only recorded: the match isn't stopped, and the characters go on being updated.
    /// </summary>
    public override void GameOver(bool isEnemy) => recorder.Count(isEnemy ? "the other one is beaten" : "beaten");
    public override void DropGold(float gold, Vector2 coins, Vector2 position) => recorder.Count("gold", gold);
    public override void DropReward() => recorder.Count("a prize falls");
    public override void SetDodgeInMap(Vector2 position) => recorder.Count("dodged");
    public override void SetPowerBuffInMap(Vector2 position) => recorder.Count("stronger");

    public override BaseCharacterController? SpawnPet(bool isEnemy) => TestField.AddCompanion(this, Hero, Hero.id);
    public override BaseCharacterController? SpawnSummoner(bool isEnemy) => TestField.AddCompanion(this, Hero, UtilityGame.SUMMONER_ID);

    /// <param name="skills">Pairs: a node of the skill tree and its level.</param>
    /// <param name="charms">Pairs: a charm and its level.</param>
    /// <summary>Creates the field with a hero of fixed stats.</summary>
    public static TestBattle Open(FightRecorder recorder, int hero, int[]? skills = null, int[]? charms = null, bool isIcy = false,
        TypeMode mode = TypeMode.None)
    {
        var stage = Stage.Current;
        // The value is dropped; the property is read only for what reading it brings about, before
        // anything is made below.
        _ = TestField.Data;
        CombatParts.Register(stage);
        HeroParts.Register(stage);
        Creatures.Register(stage);
        new SceneObject("camera") { Position = new(0, 2.5f) }.Add<Camera>();
        var field = new TestBattle(recorder) { IsIcy = isIcy, Mode = mode };
        stage.Provide<Battle>(field);
        // Its OnStart goes through listPlayers and calls Begin, so it counts on running only after
        // the fight has added its heroes and set Begin.
        new SceneObject("match").Add<Turns>();
        // 4 high around y = -2, so its top is at -2 + 2 = 0, the height at which Add places
        // enemies by default. It reaches far beyond the gates at -9 and 9.
        var floor = new SceneObject("floor") { Position = new(0, -2), Tag = "ground", Layer = CollisionLayers.Ground };
        floor.Add<BoxShape>(s => { s.Size = new(400, 4); s.Friction = isIcy ? MoveIce.Friction : s.Friction; });

        field.AddHero("hero", hero, skills, charms);
        return field;
    }

    /// <summary>Adds a hero with fixed stats. The second one is the rival of a duel.</summary>
    public PlayerController AddHero(string name, int hero, int[]? skills = null, int[]? charms = null)
    {
        var player = recorder.SetName(Stage.Current.Templates.Make(HeroTemplates.Path(hero))!.Get<PlayerController>()!, name);
        // Has to be asked before the hero joins listPlayers below: the first finds it empty and
        // becomes Hero, the second counts as the enemy.
        player.isEnemy = listPlayers.Count > 0;
        if (!player.isEnemy) Hero = player;
        player.Object.Name = name;
        // The even places of skills hold nodes and are multiplied by 100, the odd ones hold levels
        // and stay: [3, 2, 5, 1] becomes [300, 2, 500, 1]. Null gives an empty list.
        player.LoadDataHero(new() { h = hero, l = 20, n = name, sl = [.. (skills ?? []).Select((number, i) => i % 2 == 0 ? number * 100 : number)],
            al = [.. charms ?? []] });
        player.UpdateInfo();
        var stat = player.stat;
        // Set after LoadDataHero and UpdateInfo, so that these values are the ones that stay, and
        // before RecoveryFullHP, so that it fills up to the new health.
        stat.physicalDamage.BaseValue = 200;
        stat.physicalDefense.BaseValue = 40;
        stat.health.BaseValue = 10_000;
        player.RecoveryFullHP();
        listPlayers.Add(player);
        return player;
    }

    /// <summary>Called when the match starts, to add enemies.</summary>
    public Action Begin { get; set; } = () => { };

    /// <summary>Adds an enemy with fixed stats.</summary>
    /// <param name="speed">Walking speed; by default that of its table.</param>
    public EnemyController Add(string name, int id, float x, float y = 0, float attack = 100, float? speed = null, bool special = false,
        float health = 2_000_000)
    {
        var data = ObjectDataManager.Instance;
        var enemy = recorder.SetName(SmartPool.Instance.Spawn(data.EnemyPath(id), new(x, y)).Get<EnemyController>()!, name);
        // A new config, so the shared table is only read. It has as many states as the table, each
        // with a single level, and attack grows by half of its first value per state: 100, 150,
        // 200. Without a speed, each state takes that of its own first level in the table.
        enemy.dataLevelConfig = new()
        {
            name = name,
            dataState = [.. data.dataLevelConfigPVE[id].dataState.Select((state, i) => new DataStateConfig
            {
                dataLevel = [new(100, attack * (1 + i * 0.5f), 20, health, 1.5f, 0.1f, 1, speed ?? state.dataLevel[0].Speed, new(10, 12), 0.1f)],
            })],
        };
        enemy.dataLevel = enemy.dataLevelConfig.dataState[0].dataLevel;
        enemy.OnSpawn();
        enemy.UpdateInfoSpawn(0, special);
        // The name "it" marks the enemy to be watched. Nothing here puts the enemy into
        // listEnemies: Turns does so on SpawnEnemy, and listens only from OnStart on, so enemies
        // belong in Begin or later.
        if (name == "it") recorder.Watch(enemy);
        return enemy;
    }

    void RemoveEnemy(EnemyController enemy)
    {
        listEnemies.Remove(enemy);
        // The name in the config is the one given to Add, not that of the table.
        if (Mode == TypeMode.PVEMode) recorder.AddDefeated(enemy.dataLevelConfig!.name);
    }

    /// <summary>Updates all characters, as the match modes do.</summary>
    sealed class Turns : Component
    {
        static TestBattle TestBattle => (TestBattle)Instance;

        protected internal override void OnStart()
        {
            // Registered before Begin is called, or the enemies that it adds would be missing from
            // listEnemies and never be updated.
            this.RegisterListener(EventID.SpawnEnemy, (_, who) => TestBattle.listEnemies.Add((BaseCharacterController)who!));
            this.RegisterListener(EventID.KillEnemy, (_, who) => TestBattle.RemoveEnemy((EnemyController)who!));
            this.RegisterListener(EventID.KillPet, (_, who) => TestBattle.listPets.Remove((BaseCharacterController)who!));
            foreach (var hero in TestBattle.listPlayers) ((PlayerController)hero).GamePlayStart();
            TestBattle.SetPlayerTarget();
            TestBattle.Begin();
        }

        protected internal override void OnUpdate()
        {
            var field = TestBattle;
            // Done before anybody moves: a hero with 2,900 of 10,000 is set to 9,000, one with
            // 3,000 is left alone. The dead stay dead, and pets aren't healed.
            if (field.KeepsAlive)
                foreach (var one in field.listEnemies.Concat(field.listPlayers))
                    if (!one.isDead && one.stat.health.GetPercent() < 0.3f) one.stat.health.SetPercent(0.9f);
            foreach (var list in (List<BaseCharacterController>[])[field.listEnemies, field.listPlayers, field.listPets])
                for (int i = list.Count - 1; i >= 0; i--)
                    if (i < list.Count) list[i].UpdateCharacter(Time.Delta);
        }

        protected internal override void OnPhysicsStep()
        {
            // Only heroes have a part in the physics step; enemies and pets get just
            // UpdateCharacter.
            foreach (var hero in TestBattle.listPlayers) ((PlayerController)hero).FixedUpdateCharacter(Time.Frame);
        }
    }
}
