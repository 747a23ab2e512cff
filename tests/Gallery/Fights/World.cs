/*
 * Lists exhibits of lands and visual effects, shown without a match: figures here are mere
 * drawings that play clips, with no stats or AI. Scene frames a stretch of land by moving the
 * camera, while Close zooms in around x = 0 and shifts the land instead. The exhibits' builders
 * start from one of these two, then add figures, effects or numbers, some of them on timers that
 * must fire before the exhibit's PictureTime.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Lands and visual effects.</summary>
static class World
{
    public static readonly string[] Lands = ["almost-village", "pressed-woods", "paperwhite", "loose-leaf-cliffs", "sealwax-court", "the-spill"];

    /// <summary>
    /// Six lands give twelve views near their beginning, by day and late, and six from 41 units on.
    /// Effects are pictured after 0.1 seconds, or after a full second if LongEffects names them.
    /// </summary>
    public static IEnumerable<Exhibit> All =>
    [
        .. Lands.SelectMany(land => new[] { false, true }.Select(late => new Exhibit($"lands/{land}{(late ? "_late" : "")}", () => Scene(land, late, 3)))),
        .. Lands.Select(land => new Exhibit($"lands/{land}_far", () => Scene(land, late: false, 41))),
        new("lands/storm", () =>
        {
            Scene("almost-village", from: 3);
            Stage.Current.Find<Land>()!.Wind = 1;
        }) { PictureTime = 4 },
        .. PicturedEffects.Select(name => new Exhibit($"effects/{name}", () => SingleEffect(name))
            { PictureTime = LongEffects.Contains(name) ? 1 : 0.1f, FrameInterval = 0.04f, Size = (640, 360) }),
        new("effects/numbers", AllNumbers) { PictureTime = 0.2f, FrameInterval = 0.06f, Size = (640, 360) },
        new("effects/weapon", () => AttackEffect(0)) { PictureTime = 0.2f, FrameInterval = 0.034f, Size = (640, 360) },
        new("effects/wind", () => Effects.Show("wind", default, on: Scene("almost-village", from: 3).Object)),
        new("effects/fight", Fight) { PictureTime = 0.55f, FrameInterval = 0.05f },
    ];

    /// <summary>Effects with a picture of their own, and those that last longer than a moment.</summary>
    static readonly string[] PicturedEffects =
    [
        "hit_vermilion", "hit_small", "crit_vermilion", "slash_vermilion", "slash_indigo", "flecks", "warning", "splash_plum", "finish", "dust", "gone",
        "spilled", "landing", "jump", "dash_madder",
        "swash_vermilion", "quake", "stun", "heal", "aura_indigo", "burn", "poison", "freeze", "explosion_vermilion", "bolt_murex", "bolt_gamboge",
        "slam_madder", "slam_gamboge",
        "beat_gamboge", "gong_gamboge", "whirl_madder", "drum_gamboge", "static", "level_up",
    ];

    /// <summary>
    /// Takes effect just for names that PicturedEffects has too, since it merely changes their
    /// PictureTime.
    /// </summary>
    static readonly string[] LongEffects = ["quake", "stun", "aura_indigo", "burn", "poison", "static"];

    /// <summary>One effect beside or on a hero, close up.</summary>
    static void SingleEffect(string name)
    {
        Close();
        var hero = AddFigure("hero0", 0);
        // A name that fits neither this list nor "slash" is shown in the air beside the hero, so a
        // new effect that belongs on the ground must be added here.
        bool onGround = name is "dust" or "gone" or "spilled" or "landing" or "jump"
            or "quake" or "stun" or "heal" or "burn" or "poison" or "freeze" or "level_up"
            || name.StartsWith("aura") || name.StartsWith("dash") || name.StartsWith("swash") || name.StartsWith("bolt")
            || name.StartsWith("slam") || name is "static" or "beat_gamboge" or "gong_gamboge" or "whirl_madder" or "drum_gamboge";
        bool onHero = name is "stun" or "heal" or "burn" or "poison" or "level_up" || name.StartsWith("aura");
        // Examples: slash_indigo appears at (0, 1.2), quake at (0, 0) and hit_small at (1, 1.1).
        // The hero stands at the origin.
        var at = name.StartsWith("slash") ? new Vector2(0, 1.2f) : onGround ? default : new Vector2(1, 1.1f);
        // Overrides the ground position that stun got above, lifting it to the hero's head.
        if (name == "stun") at = new(0, 2.05f);
        Effects.Show(name, at, on: onHero ? hero.Object : null);
    }

    static void AllNumbers()
    {
        Close();
        FloatingNumbers.Show(new(0, 1.6f), 1284, NumberKind.Critical, "CRITICAL");
        FloatingNumbers.Show(new(1.2f, 1), 346);
        // Same place as the number before, to show how two hits at one point look together.
        FloatingNumbers.Show(new(1.2f, 1), 352);
        FloatingNumbers.Show(new(-1.2f, 1), 40, NumberKind.Heal);
        FloatingNumbers.Show(new(-0.2f, 0.4f), 58, NumberKind.Loss);
        FloatingNumbers.Show(new(-1.7f, 0.5f), 91, NumberKind.Loss, "CRITICAL");
        FloatingNumbers.Show(new(-1, 2.6f), 27, NumberKind.Combo);
    }

    static void Close()
    {
        new SceneObject("camera") { Position = new(0, 1.2f) }.Add<Camera>(c => c.Zoom = 2.4f);
        // Moves the land's beginning left of the camera, so the scene can be laid out around x =
        // 0.
        Land.Make("almost-village").Object.X = -6;
    }

    static Figure AddFigure(string name, float x, string clip = "idle", bool flipped = false)
    {
        var thing = new SceneObject(name) { Position = new(x, 0), IsFlipped = flipped };
        // The name decides the drawing order: figures whose name starts with "hero" get the
        // heroes' layer, others that of the enemies.
        var figure = thing.Add<Figure>(f => { f.Name = name; f.Order = name.StartsWith("hero") ? DrawLayers.Heroes : DrawLayers.Enemies; });
        thing.Add<Shadow>();
        thing.Add<WeaponStroke>();
        // Idling loops on track 0, which leaves track 1 for the attacks that callers play over it.
        figure.Play(0, clip, loop: true);
        return figure;
    }

    static void AttackEffect(int hero)
    {
        Close();
        AddFigure("hero" + hero, -0.5f).Play(1, "attack_a");
    }

    static void Fight()
    {
        var camera = Scene("almost-village", from: 3);
        // Undoes the offset from Scene: the camera is at 9.4, so left is 3 and the hero stands at
        // 7.1.
        float left = camera.Object.X - 6.4f;
        var hero = AddFigure("hero0", left + 4.1f);
        AddFigure("five-leg-goat", left + 7.9f, flipped: true);
        AddFigure("spare-guard", left + 9.7f, flipped: true);
        AddFigure("high-hen", left + 7.3f, flipped: true).Object.Y = 2.2f;
        hero.After(0.3f, () => hero.Play(1, "attack_a"));
        // The blow lands 0.15 seconds after the attack begins and 0.1 before the picture at 0.55,
        // so effects and numbers are caught early in their course. Their positions are set by hand
        // to match the figures and must move with them.
        hero.After(0.45f, () =>
        {
            Effects.Show("dust", new(left + 3.6f, 0));
            Effects.Show("hit_vermilion", new(left + 6.3f, 0.95f));
            Effects.Show("hit_small", new(left + 7.4f, 2.5f));
            FloatingNumbers.Show(new(left + 6.3f, 1.9f), 1284, NumberKind.Critical, "CRITICAL");
            FloatingNumbers.Show(new(left + 7.9f, 2.9f), 346);
            FloatingNumbers.Show(new(left + 3.1f, 1.9f), 40, NumberKind.Heal);
        });
    }

    /// <summary>Creates a land and a camera whose left edge is <paramref name="from"/> units behind the land's beginning.</summary>
    public static Camera Scene(string land, bool late = false, float from = 0)
    {
        // Half the view is 6.4 wide, so from = 41 puts the camera at 47.4 and its left edge at 41.
        var camera = new SceneObject("camera") { Position = new(from + 6.4f, 3.6f - Land.EarthDepth) }.Add<Camera>();
        Land.Make(land, late ? TimeOfDay.Evening : TimeOfDay.Day);
        return camera;
    }
}
