/*
 * Draws figures for inspection: sheets of clips, a page for each land, a grid of weapons and a
 * moving crowd. Sheets, land pages and weapons are posed while the stage is built, so their
 * pictures are taken at time 0; the crowd has to run for half a second first. Land and Weapons
 * pause their figures and set the pose by hand. Clip and Clips make an exhibit for a figure on
 * request, while All lists the fixed set. Figures and clips are found by name, so the tables here
 * must match the names in the Figures service.
 */
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Figures of heroes, enemies and companions with their clips.</summary>
static class FigureExhibits
{
    /// <summary>
    /// The row index is the land number passed to Land. All asks for 0 to 5, so a new row also
    /// needs a longer range there.
    /// </summary>
    static readonly string[][] lands =
    [
        ["half-farmer", "five-leg-goat", "bowless-archer", "high-hen", "spare-guard", "touchy-scarecrow", "half-a-mayor", "general-backwards-horse",
            "old-hinge"],
        ["flat-beetle", "sneezecap", "crumb-porter", "bookmoth", "sulking-toadstool", "stump-in-slippers", "jam-jar-of-wasps", "the-flat-queen",
            "the-flat-queen-edge", "big-kettle"],
        ["outline-soldier", "dogless-sledge", "grumpy-angler", "off-key-snowman", "two-man-yak", "skating-teacher", "lost-mitten", "the-full-inn",
            "runaway-kite"],
        ["folded-soldier", "fencing-critic", "weather-clerk", "umbrella-aunt", "loud-uncle", "kite-hound", "monday-wash", "the-committee", "the-blank"],
        ["junior-stamp", "urgent-courier", "burnt-out-clerk", "red-tape", "filing-cabinet", "quill-guard", "closed-counter", "final-notice", "thumbprint"],
        ["drip", "tongue-tied-toad", "green-thumbs", "hungry-pitcher", "thirsty-sponge", "eel-harpist", "little-excuse", "eight-excuses", "uncle-rumble"],
    ];

    /// <summary>Clips of the two melee heroes by group, so that each picture shows only a few, large enough to judge.</summary>
    static readonly Dictionary<string, string[]> meleeClips = new()
    {
        ["moves"] = ["start", "idle", "run", "halt", "dash"], ["leaps"] = ["jump_start", "jump_fall", "jump_land", "air_start", "air_land"],
        ["blows"] = ["attack_a", "attack_b", "attack_c", "attack_d", "attack_leap"], ["pains"] = ["hurt", "hurt_behind", "stun", "die", "lose"],
        ["skills"] = ["skill_slam", "skill_knock", "skill_lanterns", "skill_dragon", "skill_static", "skill_gong", "skill_wrong_beat", "skill_encore"],
        ["rounds"] = ["skill_door_start", "skill_door_loop", "skill_door_end", "skill_roll_start", "skill_roll_loop", "skill_roll_end", "call", "win"],
    };

    /// <summary>The melee heroes with each of their weapons.</summary>
    static void Weapons()
    {
        var home = ClipSheets.Screen();
        for (int hero = 0; hero < 2; hero++)
            for (int i = 0; i < 5; i++)
            {
                // Columns are 250 apart and rows 350, so hero 1 with weapon 4 stands at (1130,
                // 680).
                var figure = new SceneObject("hero", home) { Position = new(130 + i * 250, 330 + hero * 350) }
                    .Add<Figure>(f =>
                    {
                        f.Name = "hero" + hero;
                        f.Size = 1.3f;
                        f.IsPaused = true;
                    });
                // The first column passes null instead of a weapon name; the others run from
                // weapon_1 to weapon_4.
                figure.Attach("weapon", i == 0 ? null : "weapon_" + i);
                figure.Play(0, "idle");
                // The figure is paused, so this small step by hand is what moves it into the clip.
                figure.Advance(0.01f);
            }
    }

    /// <summary>Figures that belong to another one, and the clip that they play there.</summary>
    static readonly Dictionary<string, (string Name, string Clip)[]> companionFigures = new()
    {
        ["general-backwards-horse"] = [("general-backwards", "ride")],
        ["two-man-yak"] = [("two-man-yak-back", "idle")],
        ["the-committee"] = [("committee-hand-left", "idle"), ("committee-hand-right", "idle")],
    };

    /// <summary>All enemies of a land beside a hero: idle, attacking, hurt, dead.</summary>
    static void Land(int land)
    {
        var home = ClipSheets.Screen();
        string[] moments = ["a_idle", "attack", "a_getHurt", "a_die"];
        const float size = 0.55f, width = 1280;
        float x = 0, ground = 150;
        // The hero leads the page for scale. Heroes end at 4, so land 5 shows hero4 again.
        foreach (var name in lands[land].Prepend("hero" + Math.Min(land, 4)))
            foreach (var moment in moments)
            {
                var kind = Stage.Current.Service<Figures>().Find(name)!;
                // An attack uses the first clip listed under the role "attacks", or attack_a if
                // that list is empty. The other moments go through their role, and a missing or
                // empty role leaves the clip null.
                var clip = moment == "attack" ? kind.Find(kind.Roles("attacks").FirstOrDefault() ?? "attack_a")
                    : kind.Role(moment) is { Length: > 0 } role ? kind.Find(role)
                    : null;
                // A figure without this clip takes up no room, so the next pose moves into its
                // place.
                if (clip == null) continue;
                // The factor below 1 makes a cell narrower than the scaled canvas. A canvas 400
                // wide at scale 1 takes 154 for a hero and about 189 for the others.
                float wide = size * kind.Canvas.X * kind.Scale * (name.StartsWith("hero") ? 0.7f : 0.86f);
                // Starts a new row before a cell would cross the right edge. At x = 1150 a cell of
                // 189 would end at 1339, beyond 1280, so x returns to 0 and ground goes from 150
                // to 335.
                if (x + wide > width) { x = 0; ground += 185; }
                // Picks the telling instant of each clip. An attack is shown 0.08 seconds after
                // its first hit window opens, so 0.48 for one that opens at 0.4; without windows
                // it is the last event, and without events the start. Death shows the final pose.
                float time = moment switch { "a_idle" => 0,
                    "attack" => clip.HitWindows.Count > 0 ? clip.HitWindows[0].From + 0.08f : clip.Events.Count > 0 ? clip.Events[^1].Time : 0,
                    "a_getHurt" => 0.05f, _ => clip.Length };
                var figure = new SceneObject(name, home) { Position = new(x + wide / 2, ground) }.Add<Figure>(f =>
                {
                    f.Name = name;
                    f.Size = size;
                    f.IsPaused = true;
                    // Movement contained in a clip would otherwise carry the figure out of its
                    // cell.
                    f.RootMotion = RootMotion.Ignored;
                });
                ClipSheets.At(figure, clip, time);
                // Tints the pose by hand with the colour that Crowd passes to Flash.
                if (moment == "a_getHurt") { figure.Fill = "#ff421a"; figure.FillAmount = 0.8f; }
                // Limited to the idle pose, because the table names just one clip for each
                // companion.
                if (moment == "a_idle" && companionFigures.TryGetValue(name, out var others))
                    foreach (var (other, does) in others)
                    {
                        var guest = new SceneObject(other, home).Add<Figure>(f =>
                        {
                            f.Name = other;
                            f.Size = size;
                            f.IsPaused = true;
                        });
                        // The guest has no position of its own; its place comes from the figure it
                        // is attached to.
                        guest.AttachTo(figure);
                        // Both lookups must succeed: a wrong figure or clip name in
                        // companionFigures fails here.
                        ClipSheets.At(guest, guest.Kind!.Find(does)!, 0.1f);
                    }
                // x is the left edge of the next cell, while figures stand in the middle of
                // theirs.
                x += wide;
            }
    }

    /// <summary>Several figures in a land: running, with afterimages, being hit, dying.</summary>
    static void Crowd()
    {
        new SceneObject("camera") { Position = new(0, 2.4f) }.Add<Camera>();
        // Puts a figure into the world and mirrors it if it stands right of x = 1, so that the two
        // sides face each other. The extra action runs last and can override the settings made
        // before it.
        Figure Put(string name, float x, float y, string clip, Action<Figure>? more = null) =>
            new SceneObject(name) { Position = new(x, y), IsFlipped = x > 1 }.Add<Figure>(f =>
        {
            f.Name = name;
            f.Play(0, clip);
            more?.Invoke(f);
        });
        Put("hero0", -6, 0, "run").Object.Add<Runner>().Speed = 4;
        // The clips restart from Completed, so that they are still playing when the picture is
        // taken. The dash also returns to x = -5 first, or repeated dashes could carry the hero
        // away.
        Put("hero3", -5, 3, "dash", f => f.HasAfterimages = true).Completed += e => { e.Figure.Object.X = -5; e.Figure.Play(0, "dash"); };
        var hurt = Put("half-farmer", 2, 0, "hurt");
        hurt.Completed += e => { e.Figure.Play(0, "hurt"); e.Figure.Flash("#ff421a", Colour.White); };
        Put("spare-guard", 4, 0, "die").Completed += e => e.Figure.Play(0, "die");
        Put("hero1", 2, 3, "idle", f =>
        {
            f.Fill = "#fff8e8";
            f.FillAmount = 0.8f;
            f.Rim = "#e5431f";
        });
        Put("hero3", 4.5f, 3, "attack_a").Completed += e => e.Figure.Play(0, "attack_a");
    }

    sealed class Runner : Component
    {
        public float Speed;
        /// <summary>
        /// Jumps back to -6 after passing the middle; at speed 4 one run takes about 1.5 seconds.
        /// </summary>
        protected override void OnUpdate() => Object.X = Object.X > 0 ? -6 : Object.X + Speed * Time.Delta;
    }

    public static Exhibit Clip(string figure, string clip) =>
        new($"clip/{figure}/{clip}", () => ClipSheets.DrawClip(figure, clip)) { Size = (2560, 1440), PictureTime = 0 };

    public static Exhibit Clips(string figure) => new($"clips/{figure}", () => ClipSheets.Draw(figure, 12)) { Size = (2560, 1440), PictureTime = 0 };

    /// <summary>
    /// The melee rows look up their figure inside the build action, not when this list is read,
    /// because Stage.Current has to be the exhibit's stage by then. Clips that the hero lacks are
    /// left out.
    /// </summary>
    public static IEnumerable<Exhibit> All =>
    [
        .. Enumerable.Range(0, 5).Select(i => new Exhibit($"figures/hero{i}", () => ClipSheets.Draw("hero" + i, 12)) { Size = (2560, 1440), PictureTime = 0 }),
        .. Enumerable.Range(0, 6).Select(i => new Exhibit($"figures/land{i}", () => Land(i)) { Size = (2560, 1440), PictureTime = 0 }),
        new("figures/crowd", Crowd) { PictureTime = 0.5f },
        .. Enumerable.Range(0, 2).SelectMany(i => meleeClips.Select(row => new Exhibit($"figures/hero{i}/{row.Key}",
            () => ClipSheets.Draw("hero" + i, 12, [.. row.Value.Where(Stage.Current.Service<Figures>().Find("hero" + i)!.Has)]))
                { Size = (2560, 1440), PictureTime = 0 })),
        new("figures/weapons", Weapons) { PictureTime = 0 },
        new("figures/blows", () => ClipSheets.Draw("hero0", 9, "attack_a", "attack_b", "skill_slam")) { Size = (2560, 1440), PictureTime = 0 },
        new("figures/shots", () => ClipSheets.Draw("hero3", 9, "attack_a", "skill_charge_shot", "dash")) { Size = (2560, 1440), PictureTime = 0 },
    ];
}
