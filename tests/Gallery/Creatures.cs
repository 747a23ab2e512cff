/*
 * Puts creatures on stage, each one read from the content folder alone and once more while the
 * hero strikes it, followed by a few arranged scenes. The builders call Scene for land and camera
 * first, then Arena.Build with a callback that spawns the creatures. What happens later hangs on
 * After timers, or on Strike, which presses the hero's keys as the exhibit plays.
 */
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Every creature at work on a patient hero. A D walk, J strikes, K leaps, L dashes.</summary>
static class CreatureExhibits
{
    /// <summary>
    /// Strip becomes the time of the picture. An id that isn't listed here gets 2 and 0.12 from
    /// Written.
    /// </summary>
    static readonly (int Id, float Strip, float Every)[] shown =
    [
        (0, 2.2f, 0.1f), (1, 1.2f, 0.12f), (2, 1.6f, 0.12f), (3, 1.2f, 0.12f), (4, 2, 0.12f), (5, 2, 0.12f), (6, 2, 0.16f), (7, 1, 0.2f),
    ];

    /// <summary>Whoever has a text can be looked at; some have their best moment.</summary>
    static IEnumerable<(int Id, float Strip, float Every)> Written => CreatureReader.ReadAll(Path.Combine(Folders.Content, "creatures")).All
        .Where(creature => creature.Id >= 0).Select(creature => shown.FirstOrDefault(s => s.Id == creature.Id, (creature.Id, 2, 0.12f)));

    /// <summary>
    /// Strike holds back until 1.5, so the beaten ones are shown 2 later than the plain ones:
    /// creature 0 at 4.2 instead of 2.2.
    /// </summary>
    public static IEnumerable<Exhibit> All =>
    [
        .. Written.Select(s => new Exhibit($"creatures/{s.Id:00}", () => One(s.Id)) { At = s.Strip, Every = s.Every }),
        .. Written.Select(s => new Exhibit($"creatures/{s.Id:00}/beaten", () => One(s.Id, 2)) { At = s.Strip + 2, Every = s.Every, Play = Strike }),
        new("creatures/05/offended", Offended) { At = 2.6f, Every = 0.12f },
        new("creatures/double-coats", () => Row(true)) { At = 1.4f },
        new("creatures/07/passing", Passing) { At = 2, Every = 0.2f },
        new("creatures/07/thrown", () => Thrown()) { At = 2.4f, Every = 0.15f },
        new("creatures/07/finished", () => Thrown(3)) { At = 5.2f, Every = 0.2f },
        new("creatures/crowd", () => Crowd(12)) { At = 5, Every = 0.25f },
    ];

    static void One(int id, int level = 0)
    {
        // The zoom repeats every eight ids: 13 counts as 5 and gets 1.5. The place doesn't: only 7
        // itself starts at -7, while 15 stands at 3.2.
        Scene((id % 8) switch { < 5 => 2, < 7 => 1.5f, _ => 1 });
        Arena.Build(level, () => Arena.Spawn(id, id == 7 ? -7 : 3.2f));
    }

    /// <summary>All common ones of a land beside each other.</summary>
    static void Row(bool special)
    {
        Scene(1);
        Arena.Build(0, () =>
        {
            // Three on each side with the middle left free: -5.8, -4.7, -3.6 and 3.5, 4.6, 5.7.
            for (int id = 0; id < 6; id++) Arena.Spawn(id, 1.2f + id * 1.1f - (id < 3 ? 7 : 1), special: special);
        });
    }

    /// <summary>It heard that.</summary>
    static void Offended()
    {
        Scene(1.5f);
        Arena.Build(0, () =>
        {
            var scarecrow = Arena.Spawn(5, 1.6f);
            scarecrow.After(1.6f, () => scarecrow.countHit = 9);
        });
    }

    /// <summary>In an early stage he only asks the way.</summary>
    static void Passing()
    {
        Scene(1);
        Arena.Build(0, () =>
        {
            var boss = Arena.Spawn(7, -10, special: true);
            // The target lies beyond the other side, so the way from -10 to 12 leads across the
            // whole scene. It is set before BeginLife is called.
            boss.targetTransform = new("exit") { Position = new(12, 0) };
            boss.Brain!.BeginLife();
        });
    }

    /// <summary>The horse has had enough of it; and so has its rider, a little later.</summary>
    static void Thrown(float riderEnds = 1000)
    {
        Scene(1.3f);
        Arena.Build(0, () =>
        {
            var horse = Arena.Spawn(7, -4);
            void End(EnemyController who) => who.TakeDamageCharacter(new() { damage = 1e6f, canHurt = true, reduceDamage = 1 });
            horse.After(1.2f, () => End(horse));
            // The timer hangs on the player, since the horse is beaten by then, and the enemy is
            // looked up only when it fires. With 3 that is at 4.2, before the picture at 5.2; the
            // default of 1000 lies far behind any picture here.
            Battle.Now.GetPlayer()!.After(1.2f + riderEnds, () => End((EnemyController)Battle.Now.listEnemies[0]));
        });
    }

    static void Scene(float zoom)
    {
        Land.Make("almost-village").Object.X = -8;
        // Divided by the zoom, so that height 0 stays at the same distance from the middle of the
        // picture: zoom 2 puts the camera at 1.25, zoom 1 at 2.5.
        new SceneObject("camera") { Position = new(0.6f, 2.5f / zoom) }.Add<Camera>(c => c.Zoom = zoom).Bounds.Bottom = -1.1f / zoom;
    }

    /// <summary>Walks up to whoever is there and doesn't stop striking.</summary>
    static void Strike(float time)
    {
        var input = Stage.Current.Service<Input>();
        if (Battle.Now.listEnemies.Count == 0 || time < 1.5f) return;
        // Positive if the enemy is to the right. From 1.5 away the hero walks towards it; nearer,
        // a direction key is pressed only while he faces the wrong way, to turn him, and J
        // strikes.
        float way = Battle.Now.listEnemies[0].positionX - Battle.Now.GetPlayer()!.positionX;
        bool near = MathF.Abs(way) < 1.5f;
        input.Press(Key.D, way > 0 && (!near || Battle.Now.GetPlayer()!.flipChar));
        input.Press(Key.A, way < 0 && (!near || !Battle.Now.GetPlayer()!.flipChar));
        input.Press(Key.J, near);
    }

    static void Crowd(int count)
    {
        int[] wave = [0, 1, 0, 4, 2, 3, 0, 5, 1, 2, 4, 3];
        Scene(1);
        Arena.Build(0, () =>
        {
            // Even numbers go to the right and odd ones to the left, each further out: 2 stands at
            // 3.8, 3 at -4.2. The wave starts over after twelve.
            for (int i = 0; i < count; i++) Arena.Spawn(wave[i % wave.Length], i % 2 == 0 ? 3 + i * 0.4f : -3 - i * 0.4f);
        });
    }
}
