/*
 * Gives each test a seeded stage with a freshly created and selected player, so that menus' data
 * and wallet exist before a match starts. Enter stores the stage and hero in the shared
 * DataSceneManager, loads the gameplay scene and waits for it; after that Match and Hero can be
 * used. Time passes only when Wait or Until updates the stage.
 */
using Krelo.Boot;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Tests.Modes;

/// <summary>Base for tests with real matches, without a window.</summary>
public abstract class MatchTestBase : IDisposable
{
    protected readonly Stage stage;

    protected MatchTestBase(int seed = 1, string? folder = null)
    {
        stage = new(new() { Seed = seed, Data = folder });
        GameParts.Register(stage);
        GameManager.Instance.LoadPlayerCreated();
        GameManager.Instance.CreateHero(0, "Madder");
        GameManager.Instance.SelectPlayerStartGame(0);
    }

    public virtual void Dispose() => stage.Dispose();

    protected static ManagerPVEMode Match => (ManagerPVEMode)ManagerModeBase.Instance!;
    protected static PlayerController Hero => Battle.Instance.GetPlayer()!;

    /// <summary>Opens a stage, counted from 1, with a hero of the given level and usual skills.</summary>
    protected void Enter(int number, int level, int gear = 0, int map = 0, int hero = 0)
    {
        // Level 26 gives (26 - 6) / 10 = 2; levels below 16 give 0.
        int skill = Math.Max(0, level - 6) / 10;
        // Level 5 in stage 3 has no skills, level 5 in stage 6 has [100, 0], and level 26 has
        // [100, 2, 400, 2].
        Enter(number, level, gear, map, hero, level < 8 && number < 5 ? [] : level < 16 && number < 10 ? [100, 0] : [100, skill, 400, skill], []);
    }

    /// <summary>Opens a stage, counted from 1, with the given skills and charms, in pairs with their levels.</summary>
    protected void Enter(int number, int level, int gear, int map, int hero, int[] skills, int[] charms)
    {
        var set = DataSceneManager.Instance;
        set.SaveDataPVE(TypeLevelMap.Normal, map, number - 1, 0, 1, 1, 0);
        // The hero is set before the load starts. The spreads copy the arrays, so a match cannot
        // change those of the caller.
        set.dataPlayer = new() { h = hero, l = level, w = gear, a = gear, r = gear, v = gear, sl = [.. skills], al = [.. charms] };
        var load = stage.Scenes.Load(nameof(NameScene.gameplayPVEMode))!;
        Until(() => load.IsDone, 30);
    }

    protected void Wait(float seconds)
    {
        for (float t = 0; t < seconds; t += Clock.Tick) stage.Update();
    }

    protected float Until(Func<bool> done, float maxSeconds)
    {
        // Checks first and updates afterwards, so the result is the time passed before the
        // condition held, 0 if it held at once.
        for (float t = 0; t < maxSeconds; t += Clock.Tick)
        {
            if (done()) return t;
            stage.Update();
        }
        Assert.Fail($"Not within {maxSeconds} s.");
        return 0;
    }
}
