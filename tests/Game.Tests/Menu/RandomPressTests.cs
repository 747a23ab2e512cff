using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Menu;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Tests;

/// <summary>Somebody presses whatever he sees in the menu, and some keys, faster than windows open.</summary>
[Collection("alone")]
public sealed class RandomPressTests : IDisposable
{
    static readonly Key[] keys = [Key.Escape, Key.Enter, Key.Tab, Key.Left, Key.Right, Key.Up, Key.Down, Key.Space];

    readonly DateTime today = new(2026, 5, 1, 12, 0, 0);
    readonly Stage stage;
    readonly Random hand = new(5);
    readonly List<string> errors = [], lately = [];

    public RandomPressTests()
    {
        stage = new(new() { Seed = 1, Calendar = () => today });
        Journal.Written += Hear;
    }

    public void Dispose()
    {
        Journal.Written -= Hear;
        stage.Dispose();
    }

    void Hear(Weight weight, string text)
    {
        if (weight == Weight.Error && Stage.Exists && Stage.Current == stage) errors.Add($"{text} after {string.Join(", ", lately.TakeLast(4))}");
    }

    void Pass(int updates)
    {
        for (int i = 0; i < updates; i++) stage.Update();
    }

    /// <summary>Whoever leaves comes back at once; nobody quits.</summary>
    void Stay()
    {
        if (stage.Find<SettingsView>(hidden: true) is { } settings) settings.Quit.IsGrey = true;
        if (stage.Scenes.Current == nameof(NameScene.mainMenu) && SceneManager.Instance.CurrentScene != NameScene.loadingScene) return;
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        SceneManager.Instance.CurrentScene = NameScene.mainMenu;
        for (int i = 0; i < 600 && stage.Scenes.Current != nameof(NameScene.mainMenu); i++) Pass(1);
        Pass(30);
    }

    void PressSomething()
    {
        if (hand.Next(4) == 0)
        {
            var key = keys[hand.Next(keys.Length)];
            lately.Add(key.ToString());
            stage.Service<Input>().Tap(key);
        }
        else
        {
            var hands = stage.Service<Hands>();
            var near = stage.FindAll<Pressable>().Where(p => p.IsActing && hands.At(p.Object.ToWorld(p.Area.Centre)) == p).ToArray();
            if (near.Length > 0)
            {
                var thing = near[hand.Next(near.Length)];
                lately.Add($"{PanelController.Now?.currentWindow}/{thing.Object.Name}");
                stage.Service<Input>().ClickOn(thing);
            }
        }
        Pass(1 + hand.Next(24));
    }

    /// <summary>However it looks now, the back key leads out of it.</summary>
    void GoHome()
    {
        for (int i = 0; i < 40; i++)
        {
            if (PanelController.Now?.currentWindow == TypeWindowInMainMenu.None && PopupManager.Instance.IsAllPopupClose && stage.Service<Hands>().FrontWindow == null) return;
            stage.Service<Input>().Tap(Key.Escape);
            Pass(20);
            Stay();
        }
        Assert.Fail($"Stuck in {PanelController.Now?.currentWindow}, {PopupManager.Instance.currentPopup}, {stage.Service<Hands>().FrontWindow?.Object} after {string.Join(", ", lately.TakeLast(12))}");
    }

    long Play(int presses)
    {
        for (int i = 1; i <= presses; i++)
        {
            PressSomething();
            Stay();
            if (i % 50 == 0) GoHome();
        }
        GoHome();
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        Pass(60);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        return GC.GetTotalMemory(true);
    }

    [Fact]
    public void A_thousand_presses_break_nothing_and_leave_nothing_behind()
    {
        stage.Service<Links>().Launch = _ => true;
        Menus.Open(52);
        foreach (var coin in new[] { TypeResourcesValue.Gold, TypeResourcesValue.Soul, TypeResourcesValue.Skip }) ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)coin, 10_000, false);
        Pass(90);
        long before = Play(600), after = Play(400);
        Assert.Equal([], errors.Distinct());
        Assert.InRange(lately.Select(deed => deed.Split('/')[0]).Distinct().Count(), 30, int.MaxValue);          // it went round
        Assert.InRange(after - before, long.MinValue, 6 << 20);
    }
}

/// <summary>For what measures the whole process: nothing else runs meanwhile.</summary>
[CollectionDefinition("alone", DisableParallelization = true)]
public sealed class Alone;
