/*
 * Runs a whole game on its own stage, drawn only if a device is given, and alternates fights with
 * random menu input. The constructor opens the main menu with an advanced player; Run then repeats
 * PlayRound and MeasureMemory until enough game time has passed. The game advances through
 * RunUpdate, which the random input gets as a callback. Fight ends by returning to the menu, which
 * the presses after it and the measurement rely on.
 */
using System.Diagnostics;
using System.Globalization;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Gallery;

/// <summary>Simulates hours of play as fast as possible, to find memory leaks: fights in every land and mode, and random input in the menu.</summary>
public sealed class Session : IDisposable
{
    const int DrawEvery = 20;                              // updates

    readonly Stage stage;
    readonly GraphicsDevice? device;
    readonly Painter? painter;
    readonly RandomInput hand;
    int updates, round;
    float maxSeconds;

    public Session(GraphicsDevice? device = null, int seed = 3)
    {
        Stage? own = null;
        // The calendar follows the stage's own clock, so dates advance with simulated time. The
        // lambda reaches the stage through own, which is null until the stage's constructor
        // returns; a call before that gets the start date.
        stage = own = new(new() { Seed = seed, Calendar = () => new DateTime(2026, 10, 28, 18, 0, 0).AddSeconds(own?.Clock.RealNow ?? 0) });
        this.device = device;
        if (device != null)
        {
            stage.Provide(device);
            painter = new(device);
        }
        stage.Service<Screen>().Resize(1280, 720);
        hand = new(stage, seed, RunUpdate);
        // At 15 stages a map, 85 won stages are five full maps and ten stages of the sixth.
        Menus.Open(85);
        foreach (var coin in new[] { TypeResourcesValue.Gold, TypeResourcesValue.Soul, TypeResourcesValue.Skip })
            ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)coin, 100_000, save: false);
        Until(() => stage.Scenes.Current == nameof(NameScene.mainMenu), "the menu");
    }

    public double Hours => stage.Clock.RealNow / 3600;

    public void Dispose()
    {
        painter?.Dispose();
        stage.Dispose();
    }

    void RunUpdate()
    {
        stage.Update();
        // Without a painter the update ends here; otherwise updates 20, 40 and so on are drawn.
        if (painter == null || ++updates % DrawEvery > 0) return;
        Renderer.Of(stage).Draw(painter);
        device!.Present();
    }

    void Until(Func<bool> condition, string what)
    {
        // The limit of 60 seconds is real time, however much game time the updates cover.
        for (long start = Stopwatch.GetTimestamp(); !condition(); RunUpdate())       // art is painted in real time
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > 60) throw new InvalidOperationException($"{what} doesn't come; this is {stage.Scenes.Current}.");
    }

    /// <summary>One fight in each land and each other mode, with random input in the menu after each.</summary>
    /// <param name="presses">Number of presses in the menu.</param>
    /// <param name="maxSeconds">Seconds after which a fight is ended.</param>
    public void PlayRound(int presses = 100, float maxSeconds = 150)
    {
        this.maxSeconds = maxSeconds;
        round++;
        for (int map = 0; map < MapLevelManager.Instance.NumberMap; map++)
        {
            int land = map;
            // The stage moves on by four each round and by one per land: in round 1, land 2 gets
            // index 6, before the remainder wraps it into the map.
            Fight(NameScene.gameplayPVEMode, set => set.SaveDataPVE(TypeLevelMap.Normal, land, (round * 4 + land) % UtilityGame.MAX_STAGE_IN_MAP, 0, 1, 1, 0));
            hand.Press(presses);
        }
        Fight(NameScene.gameplayRaidMode, set => set.SaveDataRaid(TypeLevelMap.Normal, mapId: 0, stageId: 2, ratioGold: 1, ratioExp: 1, rateDropEventCoin: 0));
        hand.Press(presses);
        Fight(NameScene.gameplayServivalMode, _ => { });
        hand.Press(presses);
        Fight(NameScene.gameplayTrickGameMode, _ => { });
        hand.Press(presses);
        Fight(NameScene.gameplayPVPMode, set =>
        {
            ModeManager.Instance.CurrentModePlay = TypeMode.PVPMode;
            // The opponent is the hero after the player's own, which Fight sets to round % 5.
            set.SaveDataPVP(round % ManagerPVPMode.countMapRandom, Fighter((round + 1) % 5));
        });
        hand.Press(presses);
    }

    static DataPlayerInGamePlay Fighter(int hero) =>
        new() { h = hero, l = 70, w = 30, a = 30, r = 30, v = 30, n = "Clove Sixgeese", sl = [100, 4, 400, 4, 500, 3], al = [2, 1, 8, 2] };

    void Fight(NameScene scene, Action<DataSceneManager> set)
    {
        set(DataSceneManager.Instance);
        DataSceneManager.Instance.dataPlayer = Fighter(round % 5);
        SceneManager.Instance.LoadScence(scene, SysnScene: true);
        // The scene's name alone isn't enough: the loop below needs the mode object, and its
        // controller has to be there too.
        Until(() => stage.Scenes.Current == scene.ToString() && ManagerModeBase.Instance is { } begun && begun && begun.mController, "the fight");
        var match = ManagerModeBase.Instance!;
        var fighter = new SideFighter(stage);
        // Counts game time, one tick per update. In PVP mode the fighter sends no input, but the
        // updates go on.
        for (float t = 0; t < maxSeconds && !match.canBackToMenu; t += Clock.Tick)
        {
            if (match is not ManagerPVPMode) fighter.Play();
            RunUpdate();
        }
        // Keys still held, or a paused game, would otherwise carry over into the menu.
        stage.Service<Input>().ReleaseAll();
        UtilityGame.UnPauseGame();
        SceneManager.Instance.LoadScence(NameScene.mainMenu, SysnScene: true);
        Until(() => stage.Scenes.Current == nameof(NameScene.mainMenu) && PanelController.Instance != null, "the menu");
    }

    /// <summary>Managed memory in use, in bytes, measured in the menu.</summary>
    public long MeasureMemory()
    {
        for (int i = 0; i < 120; i++) RunUpdate();
        // The second pass can collect what the finalizers of the first have let go.
        for (int i = 0; i < 2; i++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        return GC.GetTotalMemory(true);
    }

    /// <summary>Plays for some hours of game time, and prints the memory in use after each round.</summary>
    public static void Run(GraphicsDevice? device, float hours)
    {
        using var session = new Session(device);
        using var process = Process.GetCurrentProcess();
        // Checked only between rounds, so the last one is played to its end and the total may
        // exceed the wanted hours.
        while (session.Hours < hours)
        {
            session.PlayRound();
            long used = session.MeasureMemory();
            process.Refresh();
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"after {session.Hours:0.00} h: {used / 1e6:0.0} MB in use, {process.WorkingSet64 / 1e6:0} MB of the machine, {session.stage.FindAll<Component>(hidden: true).Count} components"));
        }
    }
}
