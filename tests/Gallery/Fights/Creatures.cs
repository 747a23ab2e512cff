using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Gallery;

/// <summary>Every enemy against an immortal hero. In a window, A and D walk, J attacks, K jumps, L dashes.</summary>
static class CreatureExhibits
{
    /// <summary>Enemies whose pictures show a certain moment: second of the picture, and seconds between those of a strip.</summary>
    static readonly (int Id, float Strip, float Every)[] pictureTimes =
    [
        (0, 2.2f, 0.1f), (1, 1.2f, 0.12f), (2, 1.6f, 0.12f), (3, 1.2f, 0.12f), (4, 2, 0.12f), (5, 2, 0.12f), (6, 2, 0.16f), (7, 1, 0.2f),
    ];

    /// <summary>All enemies that are described in content/creatures.</summary>
    static IEnumerable<(int Id, float Strip, float Every)> AllEnemies => CreatureReader.ReadAll(Path.Combine(Folders.Content, "creatures")).All
        .Where(creature => creature.Id >= 0).Select(creature => pictureTimes.FirstOrDefault(s => s.Id == creature.Id, (creature.Id, 2, 0.12f)));

    public static IEnumerable<Exhibit> All =>
    [
        .. AllEnemies.Select(s => new Exhibit($"creatures/{s.Id:00}", () => SingleEnemy(s.Id)) { PictureTime = s.Strip, FrameInterval = s.Every }),
        .. AllEnemies.Select(s => new Exhibit($"creatures/{s.Id:00}/beaten", () => SingleEnemy(s.Id, level: 2))
            { PictureTime = s.Strip + 2, FrameInterval = s.Every, Play = AttackNearest }),
        .. Enumerable.Range(0, World.Lands.Length).SelectMany(OfLand),
        .. new[] { 5, 12, 27, 39, 44 }
            .Select(id => new Exhibit($"creatures/{id:00}/offended", () => ProvokedEnemy(id)) { PictureTime = 2.6f, FrameInterval = 0.12f }),
        .. new[] { 7, 15, 23, 31, 38, 46 }.Select(id => new Exhibit($"creatures/{id:00}/passing", () => BossPassesThrough(id)) { PictureTime = 2, FrameInterval = 0.4f }),
        new("creatures/07/thrown", () => GeneralWithoutHorse()) { PictureTime = 2.4f, FrameInterval = 0.15f },
        new("creatures/07/finished", () => GeneralWithoutHorse(3)) { PictureTime = 5.2f, FrameInterval = 0.2f },
        new("creatures/17/bowling", SledgeRunsOverOthers) { PictureTime = 3, FrameInterval = 0.12f },
        new("creatures/23/finished", SpawnerDies) { PictureTime = 8, FrameInterval = 0.3f },
        .. new[] { 14, 15, 38, 46 }.Select(id => new Exhibit($"creatures/{id:00}/finished", () => BossDies(id)) { PictureTime = 7, FrameInterval = 0.25f }),
        new("creatures/32/wax", WaxPool) { PictureTime = 0.8f, FrameInterval = 0.3f },
        new("creatures/31/close", () => Committee(1.6f)) { PictureTime = 5, FrameInterval = 0.25f },
        new("creatures/31/belly", () => Committee(3.5f)) { PictureTime = 5, FrameInterval = 0.25f },
        new("creatures/31/heads", () => Committee(-0.7f, 1.6f)) { PictureTime = 6, FrameInterval = 0.5f },
        new("creatures/40/argue", Twins) { PictureTime = 4, FrameInterval = 0.2f },
        .. new[] { 14, 15, 23, 38, 46 }.Select(id => new Exhibit($"creatures/{id:00}/late", () => BossAtLowHealth(id)) { PictureTime = 6, FrameInterval = 0.3f }),
        new("creatures/38/last", () => BossAtLowHealth(38, 0.2f)) { PictureTime = 9, FrameInterval = 0.3f },
    ];

    /// <summary>"creatures/crowd", "creatures/crowd-2" and so on.</summary>
    static IEnumerable<Exhibit> OfLand(int map)
    {
        string number = map == 0 ? "" : $"-{map + 1}";
        yield return new("creatures/crowd" + number, () => Crowd(12, map)) { PictureTime = 5, FrameInterval = 0.25f };
        yield return new("creatures/double-coats" + number, () => SpecialEnemies(map)) { PictureTime = 1.4f };
    }

    /// <summary>Level at which a hero and the enemies of a land can hurt each other.</summary>
    static int LevelFor(int map) => 13 * map;

    static List<int> EnemiesOf(int land) => TestField.Data.listEnemyCollection[land].enemyIds;
    static int LandOf(int id) => TestField.Data.LandOf(id);
    static int IndexInLand(int id) => EnemiesOf(LandOf(id)).IndexOf(id);

    static void SingleEnemy(int id, int level = 0)
    {
        Scene(id switch { 20 => 1.3f, 38 or 46 => 1, 39 => 2, > 39 => 1.4f, _ => IndexInLand(id) switch { < 5 => 2, < 7 => 1.5f, _ => 1 } }, LandOf(id));
        TestField.Build(LevelFor(LandOf(id)) + level, () => TestField.Spawn(id, id switch { 7 => -7, 23 => 7.4f, 31 or 38 => 5, 46 => 4, 43 => 2, _ => 3.2f }));
        if (LandOf(id) == 2) Freeze();
    }

    /// <summary>The Full Inn dies, and the enemies that it has spawned die with it.</summary>
    static void SpawnerDies()
    {
        Scene(1, map: 2);
        TestField.Build(0, () =>
        {
            var inn = TestField.Spawn(23, 7.4f);
            inn.After(4, () => inn.SpawnChildEnemy(new(-1.5f, 0)).OnSpawned());
            inn.After(5.5f, () => Kill(inn));
        });
        Freeze();
    }

    /// <summary>The Dogless Sledge can't turn, and runs over other enemies.</summary>
    static void SledgeRunsOverOthers()
    {
        Scene(1, map: 2);
        TestField.Build(0, () =>
        {
            TestField.Spawn(17, 4.6f);
            TestField.Spawn(16, -2.2f);
            TestField.Spawn(18, -3.4f);
            TestField.Spawn(16, 2);
        });
        Freeze();
    }

    /// <summary>A pool of wax holds the first character that steps in.</summary>
    static void WaxPool()
    {
        Scene(1.5f, map: 4);
        TestField.Build(LevelFor(4), () =>
        {
            Stage.Current.Templates.Register(TrapControl.PathOf("Wax Pool"), DamageControllerTrapMap5.Make);
            SmartPool.Instance.Spawn(TrapControl.PathOf("Wax Pool"), new(2, 0));
            TestField.Spawn(32, 4.4f);
        });
    }

    /// <summary>A boss below half of its health, where its attacks change.</summary>
    static void BossAtLowHealth(int id, float left = 0.45f)
    {
        Scene(1, LandOf(id));
        TestField.Build(LevelFor(LandOf(id)), () =>
        {
            var boss = TestField.Spawn(id, id == 23 ? 7.4f : 4);
            boss.After(0.5f, () => boss.stat.health.SetPercent(left));
        });
        if (LandOf(id) == 2) Freeze();
    }

    /// <summary>The end of a boss.</summary>
    static void BossDies(int id)
    {
        Scene(1, LandOf(id));
        TestField.Build(LevelFor(LandOf(id)), () =>
        {
            var boss = TestField.Spawn(id, 4);
            boss.After(5, () => Kill(boss), every: 0.25f);
        });
    }

    /// <summary>Two enemies of one kind next to each other.</summary>
    static void Twins()
    {
        Scene(1.5f, map: 5);
        TestField.Build(LevelFor(5), () =>
        {
            TestField.Spawn(40, 3.2f);
            TestField.Spawn(40, 4.2f);
        });
    }

    static void Kill(EnemyController enemy) => enemy.TakeDamageCharacter(new() { damage = 1e7f, canHurt = true, reduceDamage = 1 });

    static void Freeze() => ((TestField)Battle.Instance).Freeze();

    /// <summary>The Committee. With <paramref name="each"/>, it loses a head every few seconds.</summary>
    static void Committee(float hero, float each = 0)
    {
        Scene(1, map: 3);
        TestField.Build(0, () =>
        {
            Battle.Instance.GetPlayer()!.Object.X = hero;
            var body = (Boss4Controller)TestField.Spawn(31, 5);
            if (each > 0) body.After(5.2f, () => Kill(body), each);
        });
    }

    /// <summary>All common enemies of a land side by side, as special ones.</summary>
    static void SpecialEnemies(int map)
    {
        Scene(1, map);
        TestField.Build(LevelFor(map), () =>
        {
            for (int i = 0; i < 6; i++) TestField.Spawn(EnemiesOf(map)[i], new[] { -5.6f, -3.4f, -1.6f, 1.4f, 3.4f, 5.9f }[i], special: true);
        });
    }

    /// <summary>A touchy enemy after too many hits, when it changes its attack.</summary>
    static void ProvokedEnemy(int id)
    {
        Scene(1.5f, LandOf(id));
        TestField.Build(LevelFor(LandOf(id)), () =>
        {
            var scarecrow = TestField.Spawn(id, 1.6f);
            scarecrow.After(1.6f, () => scarecrow.countHit = 9);
        });
    }

    /// <summary>A boss that only passes by, as in early stages.</summary>
    static void BossPassesThrough(int id)
    {
        bool comesIn = id is 23 or 31 or 46;
        Scene(1, LandOf(id));
        TestField.Build(LevelFor(LandOf(id)), () =>
        {
            var boss = TestField.Spawn(id, comesIn ? 5 : -10, special: true);
            boss.targetTransform = new("exit") { Position = new(comesIn ? -12 : 12, 0) };
            if (id is 31 or 46) return;                    // they leave the way they came
            boss.Brain!.BeginLife();
            boss.ShowTimeAnim();
        });
    }

    /// <summary>The General's horse dies, and he fights on. With <paramref name="riderEnds"/>, he dies that many seconds later.</summary>
    static void GeneralWithoutHorse(float riderEnds = 1000)
    {
        Scene(1.3f);
        TestField.Build(0, () =>
        {
            var horse = TestField.Spawn(7, -4);
            horse.After(1.2f, () => Kill(horse));
            Battle.Instance.GetPlayer()!.After(1.2f + riderEnds, () => Kill((EnemyController)Battle.Instance.listEnemies[0]));
        });
    }

    /// <summary>Creates the land and the camera.</summary>
    static void Scene(float zoom, int map = 0)
    {
        Land.Make(World.Lands[map]).Object.X = -8;
        new SceneObject("camera") { Position = new(0.6f, 2.5f / zoom) }.Add<Camera>(c => c.Zoom = zoom).Bounds.Bottom = -1.1f / zoom;
    }

    /// <summary>Walks up to the first enemy and attacks without a pause.</summary>
    static void AttackNearest(float time)
    {
        var input = Stage.Current.Service<Input>();
        if (Battle.Instance.listEnemies.Count == 0 || time < 1.5f) return;
        float way = Battle.Instance.listEnemies[0].positionX - Battle.Instance.GetPlayer()!.positionX;
        bool near = MathF.Abs(way) < 1.5f;
        input.Press(Key.D, way > 0 && (!near || Battle.Instance.GetPlayer()!.flipChar));
        input.Press(Key.A, way < 0 && (!near || !Battle.Instance.GetPlayer()!.flipChar));
        input.Press(Key.J, near);
    }

    static void Crowd(int count, int map)
    {
        int[] wave = [0, 1, 0, 4, 2, 3, 0, 5, 1, 2, 4, 3];
        Scene(1, map);
        TestField.Build(LevelFor(map), () =>
        {
            for (int i = 0; i < count; i++) TestField.Spawn(EnemiesOf(map)[wave[i % wave.Length]], i % 2 == 0 ? 3 + i * 0.4f : -3 - i * 0.4f);
        });
    }
}
