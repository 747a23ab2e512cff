using Krelo.Ai;
using Krelo.Combat;
using Krelo.Dojo;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Each companion from its summoning to its end, among dummies. The hero stands still.</summary>
static class PetExhibits
{
    const float SummonTime = 1.6f;
    /// <summary>Id of the charm that summons the smallest companion.</summary>
    const int SummoningCharm = 76;

    public static IEnumerable<Exhibit> All =>
    [
        .. new[] { "old-hinge", "uncle-rumble", "big-kettle", "runaway-kite", "the-blank" }.Select((name, hero) =>
            new Exhibit("pets/" + name, () => Build(hero)) { PictureTime = SummonTime + 2, FrameInterval = 1.1f, Play = new Script("D4@1.6").Play }),
        new("pets/thumbprint", () => Build(0, SummoningCharm)) { PictureTime = SummonTime + 1.5f, FrameInterval = 0.8f,
            Play = time => { if (MathF.Abs(time - SummonTime) < Clock.Tick / 2) Battle.Instance.SpawnSummoner(isEnemy: false); } },
        .. Enumerable.Range(0, 5)
        .Select(hero => new Exhibit("pets/match-" + hero, () => Matches.Campaign(8, hero, hero, 1300, 3, 1900, 3))
            { PictureTime = 12, FrameInterval = 0.8f, Play = Fight() }),
        new("pets/marked", () => Build(4)) { PictureTime = SummonTime + 2, Play = ShowDuelMark(new("D4@1.6")) },
    ];

    /// <summary>Plays a real match, and summons the companion in it.</summary>
    static Action<float> Fight()
    {
        SimpleFighter? fighter = null;
        var call = new Script("D4@8-14");
        return time =>
        {
            (fighter ??= new(Stage.Current)).Play();
            call.Play(time);
        };
    }

    /// <summary>Displays the mark that tells the player's companion from the opponent's in a duel.</summary>
    static Action<float> ShowDuelMark(Script call) => time =>
    {
        call.Play(time);
        if (time > SummonTime && Battle.Instance.listPets is [PetController pet]) pet.playerTag!.Show();
    };

    static void Build(int hero, params int[] charms)
    {
        Land.Make("almost-village");
        var camera = new SceneObject("camera") { Position = new(0, 2.5f) }.Add<Camera>();
        var ground = TrainingGround.Build(hero, skills: [1, 5, 13, 19], charms: charms);
        ground.Add("straw-dummy", 2.6f, health: 1e6f);
        ground.Add("straw-dummy", 4, health: 1e6f);
        ground.Add("straw-dummy", -6, speed: 1.2f, health: 1e6f);
        ground.SetPlayerTarget();
        camera.Jump();
    }
}
