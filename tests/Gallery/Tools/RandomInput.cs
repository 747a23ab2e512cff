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
    readonly Random mood;
    readonly Action pass;

    /// <param name="pass">Runs one update.</param>
    public RandomInput(Stage stage, int seed, Action pass)
    {
        (this.stage, mood, this.pass) = (stage, new(seed), pass);
        stage.Service<Links>().Launch = _ => true;
    }

    /// <summary>Everything that was pressed, as "window/button", to reproduce a failure.</summary>
    public List<string> Lately { get; } = [];

    public void Press(int times)
    {
        for (int i = 1; i <= times; i++)
        {
            PressSomething();
            Stay();
            if (i % 50 == 0) GoHome();
        }
        GoHome();
    }

    void PressSomething()
    {
        if (mood.Next(4) == 0)
        {
            var key = keys[mood.Next(keys.Length)];
            Lately.Add(key.ToString());
            stage.Service<Input>().Tap(key);
        }
        else
        {
            var widgetInput = stage.Service<WidgetInput>();
            var near = stage.FindAll<Pressable>().Where(p => p.IsActive && widgetInput.At(p.Object.ToWorld(p.Area.Centre)) == p).ToArray();
            if (near.Length > 0)
            {
                var thing = near[mood.Next(near.Length)];
                Lately.Add($"{PanelController.Instance?.currentWindow}/{thing.Object.Name}");
                stage.Service<Input>().ClickOn(thing);
            }
        }
        Pass(1 + mood.Next(24));
    }

    void Pass(int updates)
    {
        for (int i = 0; i < updates; i++) pass();
    }

    /// <summary>Returns to the menu if a button has led out of it. The button that quits the game is disabled.</summary>
    void Stay()
    {
        if (stage.Find<SettingsView>(hidden: true) is { } settings) settings.Quit.IsDisabled = true;
        if (stage.Scenes.Current == nameof(NameScene.mainMenu) && SceneManager.Instance.CurrentScene != NameScene.loadingScene) return;
        float patience = stage.ServiceOrNull<GraphicsDevice>() == null ? 0 : 4;      // seconds, because drawings are painted in real time
        int tries = 0;
        do
        {
            if (++tries == 20) throw new InvalidOperationException("There is no way back into the menu.");
            stage.Scenes.Load(nameof(NameScene.mainMenu));                    // repeated, because another scene change may be in progress
            SceneManager.Instance.CurrentScene = NameScene.mainMenu;
            long start = Stopwatch.GetTimestamp();
            for (int i = 0; stage.Scenes.Current != nameof(NameScene.mainMenu) && (i < 600 || Stopwatch.GetElapsedTime(start).TotalSeconds < patience); i++)
                Pass(1);
        }
        while (stage.Scenes.Current != nameof(NameScene.mainMenu));
        Pass(30);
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
            Pass(20);
            Stay();
        }
        throw new InvalidOperationException(
            $"Stuck in {PanelController.Instance?.currentWindow}, {PopupManager.Instance.currentPopup}, {stage.Service<WidgetInput>().FrontWindow?.Object} after {string.Join(", ", Lately.TakeLast(12))}");
    }
}
