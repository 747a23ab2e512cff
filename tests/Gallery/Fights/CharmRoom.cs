/*
 * Makes one exhibit per charm id, in which a hero wears that charm near two dummies and follows a
 * fixed timetable. Build sets up the land, the camera, the ground and two labels about the charm.
 * Play gets the elapsed time and presses keys or lowers health; it finds the hero through the
 * current battle, so Build has to run first.
 */
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Dojo;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Puts on any charm: "worn/38". Its hero strikes, is struck, dashes, and is nearly beaten, so that it gets its chance.</summary>
static class CharmRoom
{
    public const int Charms = 84;

    /// <summary>Those that one hero alone can feel.</summary>
    static readonly Dictionary<int, int> owners = new() { [43] = 2, [44] = 3, [45] = 1, [46] = 4 };

    public static IEnumerable<Exhibit> All => Enumerable.Range(0, Charms).Select(id => new Exhibit($"worn/{id}", () => Build(id)) { At = 3.6f, Every = 0.4f, Play = Play });

    static void Build(int id)
    {
        Land.Make("almost-village");
        var camera = new SceneObject("camera") { Position = new(0, 2.5f) }.Add<Camera>();
        // A charm that is missing from owners yields 0, so hero 0 wears it, while charm 43 goes to
        // hero 2.
        var ground = DojoGround.Build(owners.GetValueOrDefault(id), skills: [1, 15, 16, 18], charms: id);
        ground.Add("straw-dummy", -0.6f, attack: 90);
        ground.Add("straw-dummy", 1.2f);
        ground.SetPlayerTarget();
        camera.Jump();
        var charm = AccessoriesHelper.GetAccessoryData(id);
        var screen = new SceneObject("screen");
        screen.Add<ScreenRoot>();
        screen.PutOnPage<Label>("name", new(140, 24, 1000, 44), l => (l.Text, l.Style) = (Localize.GetLocalizedString(charm.localizeName), new(34, Face.Display, Pigment.White, Pigment.Ink, 4, Align.Centre)));
        screen.PutOnPage<Label>("what", new(140, 70, 1000, 110), l => (l.Text, l.Style) = (charm.GetStat(5), new(22, Face.Body, Pigment.White, Pigment.Ink, 3, Align.Centre)));
    }

    static void Play(float time)
    {
        var hero = Battle.Now.GetPlayer()!;
        var input = Stage.Current.Service<Input>();
        // True within half a tick of the moment, so that time advancing tick by tick triggers a
        // step once.
        bool At(float moment) => MathF.Abs(time - moment) < Clock.Tick / 2;
        input.Press(Key.J, time > 1.6f);
        input.Press(Key.L, time is > 4.4f and < 4.5f or > 5 and < 5.1f);
        input.Press(Key.D1, At(3.2f));
        if (At(1.5f)) hero.stat.health.SetPercent(0.5f);
        if (At(6)) hero.stat.health.SetPercent(0.05f);
        // Takes all the health that is left after the drop to 5 % a second earlier.
        if (At(7)) hero.stat.health.Minus(hero.stat.health.Hp);
    }
}
