using System.Diagnostics;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Services;
using Krelo.Ui;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Gallery;

/// <summary>A simulated player who presses random buttons and keys in the menu, faster than windows open.</summary>
public sealed class RandomInput
{
    static readonly Key[] keys = [Key.Escape, Key.Enter, Key.Tab, Key.Left, Key.Right, Key.Up, Key.Down, Key.Space];

    readonly Stage stage;
    readonly Random random;
    readonly Action update;

    /// <param name="update">Runs one update.</param>
    public RandomInput(Stage stage, int seed, Action update)
    {
        this.stage = stage;
        random = new(seed);
        this.update = update;
        stage.Service<Links>().Launch = _ => true;
    }

    /// <summary>Everything that was pressed, as "window/button", to reproduce a failure.</summary>
    public List<string> RecentInputs { get; } = [];

    public void Press(int times)
    {
        for (int i = 1; i <= times; i++)
        {
            PressSomething();
            ReturnToMenu();
            if (i % 50 == 0) GoHome();
        }
        GoHome();
    }

    void PressSomething()
    {
        if (random.Next(4) == 0)
        {
            var key = keys[random.Next(keys.Length)];
            RecentInputs.Add(key.ToString());
            stage.Service<Input>().Tap(key);
        }
        else
        {
            var widgetInput = stage.Service<WidgetInput>();
            var near = stage.FindAll<Pressable>().Where(p => p.IsActive && widgetInput.At(p.Object.ToWorld(p.Area.Centre)) == p).ToArray();
            if (near.Length > 0)
            {
                var thing = near[random.Next(near.Length)];
                RecentInputs.Add($"{PanelController.Instance?.currentWindow}/{thing.Object.Name}");
                stage.Service<Input>().ClickOn(thing);
            }
        }
        RunUpdates(1 + random.Next(24));
    }

    void RunUpdates(int updates)
    {
        for (int i = 0; i < updates; i++) update();
    }

    /// <summary>Returns to the menu if a button has led out of it. The button that quits the game is disabled.</summary>
    void ReturnToMenu()
    {
        if (stage.Find<SettingsView>(hidden: true) is { } settings) settings.Quit.IsDisabled = true;
        if (stage.Scenes.Current == nameof(NameScene.mainMenu) && SceneManager.Instance.CurrentScene != NameScene.loadingScene)
            return;
        float maxWait = stage.ServiceOrNull<GraphicsDevice>() == null ? 0 : 4;      // seconds, because drawings are painted in real time
        int tries = 0;
        do
        {
            if (++tries == 20) throw new InvalidOperationException("There is no way back into the menu.");
            stage.Scenes.Load(nameof(NameScene.mainMenu));                    // repeated, because another scene change may be in progress
            SceneManager.Instance.CurrentScene = NameScene.mainMenu;
            long start = Stopwatch.GetTimestamp();
            for (int i = 0; stage.Scenes.Current != nameof(NameScene.mainMenu) && (i < 600 || Stopwatch.GetElapsedTime(start).TotalSeconds < maxWait); i++)
                RunUpdates(1);
        }
        while (stage.Scenes.Current != nameof(NameScene.mainMenu));
        RunUpdates(30);
    }

    /// <summary>Closes all windows with the back key. Throws if one stays open.</summary>
    void GoHome()
    {
        for (int i = 0; i < 40; i++)
        {
            if (PanelController.Instance?.currentWindow == TypeWindowInMainMenu.None
                && PopupManager.Instance.IsAllPopupClose
                && stage.Service<WidgetInput>().FrontWindow == null)
                return;
            stage.Service<Input>().Tap(Key.Escape);
            RunUpdates(20);
            ReturnToMenu();
        }
        throw new InvalidOperationException(
            $"Stuck in {PanelController.Instance?.currentWindow}, {PopupManager.Instance.currentPopup}, {stage.Service<WidgetInput>().FrontWindow?.Object} after {string.Join(", ", RecentInputs.TakeLast(12))}");
    }
}
