/*
 * Builds exhibits in which a whole match runs without a player. Campaign and First register the
 * game parts, put the chosen match into the shared DataSceneManager and only then build the scene,
 * which is the order both keep. Play wraps such a build and lets a SimpleFighter act whenever the
 * exhibit's Play is called.
 */
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Gallery;

/// <summary>Whole matches that play themselves: "match/1-10".</summary>
static class Matches
{
    public static IEnumerable<Exhibit> All =>
    [
        .. Enumerable.Range(1, 15).Select(number => Play($"match/1-{number}", () => Campaign(number)) with { At = number == 15 ? 46 : 16 }),
        Play("match/first", First) with { At = 12 },
        Evening(),
        Spoils.Exhibit,
    ];

    static Exhibit Evening()
    {
        Newcomer? newcomer = null;
        return new("match/evening", () => { GameParts.Begin(Stage.Current); newcomer = new(Stage.Current); }) { At = 100, Every = 5, Play = _ => newcomer!.Play() };
    }

    static Exhibit Play(string name, Action build)
    {
        // Both lambdas share this variable: the build fills it and Play reads it, so Play fails on
        // null if called before the build.
        SimpleFighter? fighter = null;
        return new(name, () => { build(); fighter = new(Stage.Current); }) { Every = 1, Play = _ => fighter!.Play() };
    }

    public static void Campaign(int number)
    {
        GameParts.Register(Stage.Current);
        // Whole division, so equipment rises every second match: match 10 gives level 16 and gear
        // 5, match 1 gives level 1 and gear 0.
        int gear = number / 2;
        var set = DataSceneManager.Instance;
        set.SaveDataPVE(TypeLevelMap.Normal, 0, number - 1, 0, 1, 1, 0);
        set.dataPlayer = new() { l = (int)(1.65f * number), w = gear, a = gear, r = gear, v = gear, sl = [100, 1, 400, 1] };
        MatchScene.Build<ManagerPVEMode>(NameScene.gameplayPVEMode);
    }

    static void First()
    {
        GameParts.Register(Stage.Current);
        var set = DataSceneManager.Instance;
        set.isTutorialTryHero = true;
        set.SaveDataHeroTryingTutorial();
        MatchScene.Build<ManagerHeroTryingMode>(NameScene.gameplayHeroTryingMode);
    }
}
