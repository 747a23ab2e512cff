using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.Tests;

/// <summary>The street and the ways from it, without a window on the screen.</summary>
public sealed class MenuTests : IDisposable
{
    readonly DateTime today = new(2026, 5, 1, 12, 0, 0);
    readonly Stage stage;

    public MenuTests() => stage = new(new() { Seed = 1, Calendar = () => today });

    public void Dispose() => stage.Dispose();

    static PanelController Panels => PanelController.Now!;

    void Pass(float seconds)
    {
        for (float t = 0; t < seconds; t += Clock.Tick) stage.Update();
    }

    void Enter(int won = 52)
    {
        Menus.Open(won);
        Pass(1.5f);
        Assert.Equal((nameof(NameScene.mainMenu), TypeWindowInMainMenu.None), (stage.Scenes.Current, Panels.currentWindow));
    }

    /// <summary>What leads somewhere in the street, by its window.</summary>
    public static TheoryData<string> Ways => [.. Enum.GetNames<TypeWindowInMainMenu>().Skip(1)];

    [Fact]
    public void Everything_in_the_street_opens_and_the_back_key_leads_home()
    {
        using var log = new LogLines();
        Enter();
        var failed = new List<string>();
        foreach (var thing in stage.Find<MainMenuView>()!.Object.GetAllBelow<Pressable>().Where(p => p is not HeroStage && !p.IsGrey).ToArray())
        {
            if (thing is { IsGone: true } || !thing.IsActing || thing.Object.Name == "others") continue;
            stage.Service<Input>().ClickOn(thing);
            Pass(0.5f);
            var opened = Panels.currentWindow;
            for (int i = 0; i < 4 && (Panels.currentWindow != TypeWindowInMainMenu.None || !PopupManager.Instance.IsAllPopupClose); i++)
            {
                stage.Service<Input>().Tap(Key.Escape);
                Pass(0.6f);
            }
            if (Panels.currentWindow != TypeWindowInMainMenu.None || stage.Scenes.Current != nameof(NameScene.mainMenu)) failed.Add($"{thing.Object.Name}: {opened}");
        }
        Assert.Equal([], failed);
        Assert.DoesNotContain(log, line => line.StartsWith("Error"));
    }
}
