/*
 * Sets up training fights for single heroes and drives them with timed key presses. BuildGround
 * makes the land, music, camera and hero; Build adds dummies, a scarecrow and cups to it,
 * BuildWithFarmers adds two tough enemies, and Crowd fills up a ground from Build. Enemies are
 * invited inside Later callbacks, not during the build itself. The Play callbacks get the elapsed
 * time and act on the input service or on the hero, so they need a ground that is already built.
 */
using Krelo.Data;
using Krelo.Combat;
using Krelo.Dojo;
using Krelo.Engine;
using Krelo.MatchUi;

namespace Krelo.Gallery;

/// <summary>Any hero against training dummies. In a window, A and D walk, J attacks, K jumps, L dashes, 1 to 4 are the skills.</summary>
static class Dojos
{
    /// <summary>Nodes of the active skills that the other exhibits leave out, and the companion.</summary>
    static readonly int[] otherSkillNodes = [4, 14, 13, 19];

    /// <summary>
    /// Each entry holds its build step as a lambda, so listing the exhibits creates no scene. Play
    /// is either one of the methods below or a Script that names keys with their times.
    /// </summary>
    public static IEnumerable<Exhibit> All =>
    [
        new("dojo", () => Build(0)) { PictureTime = 3.1f, FrameInterval = 0.05f, Play = Play },
        new("dojo/chain", () => BuildWithFarmers(0)) { PictureTime = 2, FrameInterval = 0.06f, Play = HoldAttack },
        new("dojo/chain-gamboge", () => BuildWithFarmers(1)) { PictureTime = 2, FrameInterval = 0.06f, Play = HoldAttack },
        new("dojo/plunge", () => BuildWithFarmers(0)) { PictureTime = 2.3f, FrameInterval = 0.06f, Play = new Script("K@2 J@2.3").Play },
        new("dojo/dash", () => BuildWithFarmers(0)) { PictureTime = 2.2f, FrameInterval = 0.06f, Play = new Script("L@2.2 A@2.6-2.7 J@2.7-5").Play },
        new("dojo/full", () => Crowd(0)) { PictureTime = 6, FrameInterval = 0.1f, Play = HoldAttack },
        new("dojo/full-patina", () => Crowd(2, [1, 4, 14])) { PictureTime = 6, FrameInterval = 0.1f, Play = UseAllSkills },
        new("dojo/full-murex", () => Crowd(4, [1, 13, 14])) { PictureTime = 6, FrameInterval = 0.1f, Play = UseAllSkills },
        new("dojo/patina", () => Build(2)) { PictureTime = 3.1f, FrameInterval = 0.05f, Play = Play },
        new("dojo/woad", () => Build(3)) { PictureTime = 3.1f, FrameInterval = 0.05f, Play = Play },
        new("dojo/murex", () => Build(4)) { PictureTime = 3.1f, FrameInterval = 0.05f, Play = Play },
        new("dojo/return", () => Build(0)) { PictureTime = 2.6f, FrameInterval = 0.12f, Play = SufferStatusEffects },
        new("dojo/gamboge", () => Build(1)) { PictureTime = 3.1f, FrameInterval = 0.05f, Play = Play },
        new("dojo/other-skills", () => Build(0, otherSkillNodes)) { PictureTime = 2.4f, FrameInterval = 0.1f, Play = new Script("D@1.5-1.8 D1@1.85 D2@3.4 D3@5").Play },
        new("dojo/gamboge/other-skills", () => Build(1, otherSkillNodes)) { PictureTime = 2.4f, FrameInterval = 0.1f, Play = new Script("D@1.5-1.8 D1@1.85 D2@3.4 D3@5").Play },
        new("training-ground", () => AddControls(BuildGround(0).Add("straw-dummy", 4.6f))) { PictureTime = 4.1f, FrameInterval = 0.1f,
            Play = new Script("D@1.4-2.7 K@1.6 L@2.75 A@3.2-3.4 J@3.45 J@3.8 J@4.15").Play },
    ];

    /// <summary>Adds the on-screen stick and buttons of a match, for the mouse.</summary>
    static void AddControls(Component _)
    {
        // The caller's argument is evaluated first, so the land, the ground and the dummy exist
        // before this screen is made.
        var screen = new SceneObject("screen");
        screen.Add<ScreenRoot>();
        screen.PutOnPage<TouchStick>("stick", ActionButtonLayout.Stick, s => s.Anchors = Edges.Bottom);
        foreach (var (action, icon, colour) in ((string, string, Colour)[])[
            (InputHandler.AttackActionName, "crossed-sabres", Pigment.Vermilion), (InputHandler.JumpActionName, "boot-stomp", Pigment.Malachite),
            (InputHandler.DashActionName, "running-ninja", Pigment.Ochre)])
        {
            // The number of buttons already on the screen picks the place, so the first gets index
            // 0, the next 1 and the last 2. Reordering the array above therefore moves the
            // buttons.
            var frame = ActionButtonLayout.Place(screen.GetAllInDescendants<ActionButton>().Count);
            screen.PutOnPage<ActionButton>(action, frame, b =>
            {
                b.Icon = Paper.Icon(icon, frame.Width * 0.56f);
                b.Action = action;
                b.Colour = colour;
                b.Anchors = Edges.Bottom;
            });
        }
    }

    /// <summary>A hero with dummies, an enemy and one potion of each kind.</summary>
    static void Build(int id, int[]? skills = null)
    {
        var ground = BuildGround(id, skills);
        ground.Add("straw-dummy", 1.5f);
        ground.Add("straw-dummy", 5, speed: 1.2f);
        ground.Later(() => ground.Invite("Enemy/Map1/Touchy Scarecrow", 9, level: 5));
        // The null entry is a cup of its own and is added like the others. The five stand 1.2
        // apart, from -8 to -3.2.
        TypeBonusInMap?[] cups = [TypeBonusInMap.HP, TypeBonusInMap.Atk, TypeBonusInMap.Def, TypeBonusInMap.Speed, null];
        for (int i = 0; i < cups.Length; i++) ground.Add(cups[i], -8 + i * 1.2f);
    }

    /// <summary>Only the hero, the land and its music.</summary>
    static TrainingGround BuildGround(int id, int[]? skills = null)
    {
        var stage = Stage.Current;
        Land.Make("almost-village");
        stage.Service<Sound>().Music("almost-village");
        var camera = new SceneObject("camera") { Position = new(0, 2.5f) }.Add<Camera>();
        var ground = TrainingGround.Build(id, skills: skills);
        ground.Later(() =>
        {
            // The target is set before the camera jumps, so that the jump can already take the
            // hero into account.
            ground.SetPlayerTarget();
            camera.Jump();
        });
        return ground;
    }

    /// <summary>Two immortal enemies that can be knocked down, to see the end of a combo and an attack from a jump.</summary>
    static void BuildWithFarmers(int hero)
    {
        var ground = BuildGround(hero);
        ground.Later(() =>
        {
            // The two stand at -0.4 and 0.5, close enough together for one combo to reach both.
            for (int i = 0; i < 2; i++) ground.Invite("Enemy/Map1/Half Farmer", -0.4f + i * 0.9f, level: 30);
            ground.HealsCharacters = true;
            // With so much defence the hero outlasts the level 30 enemies while the attack is
            // held.
            ground.Hero.bonusDef = 1e6f;
        });
    }

    /// <summary>The largest crowd that occurs in the game, immortal, and a hero who attacks without a pause.</summary>
    static void Crowd(int hero, int[]? skills = null)
    {
        // Starts from the full set-up, so the dummies, the scarecrow and the cups are present
        // besides the crowd.
        Build(hero, skills);
        Effects.Prerender(HeroTemplates.ColourOf(hero));       // as every match does
        string[] wave = ["Half Farmer", "Five-Leg Goat", "Half Farmer", "High Hen", "Bowless Archer", "Half Farmer", "Five-Leg Goat", "Spare Guard"];
        // The cast holds because Build has just made a TrainingGround the current battle.
        var ground = (TrainingGround)Battle.Instance;
        ground.Later(() =>
        {
            // Even numbers go to the right, from 1 to 7, and odd ones to the left, from -4.3 to
            // -10.3, so the hero is attacked from both sides. The names repeat after eight.
            for (int i = 0; i < 22; i++) ground.Invite("Enemy/Map1/" + wave[i % wave.Length], i % 2 == 0 ? 1 + i * 0.3f : -4 - i * 0.3f, level: 20);
            ground.HealsCharacters = true;
            ground.Hero.bonusDef = 1e6f;
        });
        // Twenty coins lie 0.6 apart, from -8 to 3.4.
        for (int i = 0; i < 20; i++) new SceneObject("coin") { Position = new(-8 + i * 0.6f, 0.2f) }.Add<Prop>(p => p.Drawing = "props/coin_0");
    }

    static void HoldAttack(float time)
    {
        // Pressed once at the very start and not released here, so the key stays down for the
        // whole exhibit. This relies on a call with a time of exactly 0.
        if (time == 0) Stage.Current.Service<Input>().Press(Key.J);
    }

    /// <summary>Uses every skill as soon as it is ready.</summary>
    static void UseAllSkills(float time)
    {
        var input = Stage.Current.Service<Input>();
        input.Press(Key.J);
        // Counts quarter seconds in a cycle of 1.5 seconds. At 0.3 the turn is 1 and the first
        // skill is pressed, at 0.8 it is 3 and at 1.3 it is 5. The even turns between release the
        // keys, so that each skill gets a fresh press.
        int turn = (int)(time * 4) % 6;
        input.Press(Key.D1, turn == 1);
        input.Press(Key.D2, turn == 3);
        input.Press(Key.D3, turn == 5);
    }

    /// <summary>The hero is confused, stunned, killed and revived.</summary>
    static void SufferStatusEffects(float time)
    {
        var hero = Battle.Instance.GetPlayer()!;
        // Half a tick of tolerance on either side lets each effect below start once, even if no
        // frame falls exactly on its moment.
        bool At(float moment) => MathF.Abs(time - moment) < Clock.Tick / 2;
        if (At(1.5f)) hero.buffController.buffStuning!.Execute(0.8f, 0);
        if (At(2.4f)) hero.Stun(0.8f);
        // Removes exactly the health that the hero has at this moment, whatever the fight has left
        // of it.
        if (At(3.4f)) hero.ReduceHealth(hero.stat.health.Hp, isCrit: true);
    }

    static void Play(float time)
    {
        var input = Stage.Current.Service<Input>();
        bool At(float moment) => MathF.Abs(time - moment) < Clock.Tick / 2;
        // Keys are set only at the moments of change and keep their state in between: D is held
        // from 1.5 to 2.1 to walk, then J from 2.2 to 5. A press without its later release would
        // last to the end.
        if (At(1.5f)) input.Press(Key.D);
        if (At(2.1f)) input.Press(Key.D, false);
        if (At(2.2f)) input.Press(Key.J);
        if (At(5f)) input.Press(Key.J, false);
    }
}
