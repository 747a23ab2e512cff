using System.Numerics;
using System.Text.RegularExpressions;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Gallery.Tests;

// Opens windows a second time.
sealed partial class PlayerSimulation
{
    /// <summary>Uses a window of the main menu, closes it and opens it again. Returns how it differs then from the same window in a new menu; nothing if it
    /// can't be opened.</summary>
    public List<string> OpenTwice(DateTime at, TypeWindowInMainMenu type)
    {
        EnterMenu(at);
        Use(type);
        var used = Open(type);
        EnterMenu();
        var fresh = Open(type);
        return [.. used.Except(fresh).Select(line => "still shows " + line), .. fresh.Except(used).Select(line => "doesn't show " + line)];
    }

    /// <summary>Moves the pointer over all buttons of a window and away again. Returns how the window differs from before.</summary>
    public List<string> PointAtButtons(DateTime at, TypeWindowInMainMenu type)
    {
        EnterMenu(at);
        var before = Open(type);
        if (before.Count == 0) return [];
        before = Describe();
        foreach (var (_, button, isNear) in Buttons())
            if (isNear)
            {
                stage.Service<Input>().MovePointer(button.Object.ToWorld(button.Area.Centre));
                RunFor(2 * Clock.Tick);
            }
        stage.Service<Input>().MovePointer(default);
        RunFor(0.5f);
        var after = Describe();
        return [.. after.Except(before).Select(line => "still shows " + line), .. before.Except(after).Select(line => "doesn't show " + line)];
    }

    void EnterMenu(DateTime at)
    {
        now = at;
        if (stage == null) Start(0);
        EnterMenu();
    }

    void EnterMenu()
    {
        arrive();
        GoTo(NameScene.mainMenu);
        CloseOpenWindows();
        homeFront = Front;
    }

    /// <summary>Opens a window and returns what it shows.</summary>
    List<string> Open(TypeWindowInMainMenu type)
    {
        SeedRandom(type.ToString());
        Menu!.OpenPopupAndKeepParent(type);
        RunFor(0.5f);
        return Describe();
    }

    /// <summary>What the front window shows.</summary>
    List<string> Describe() => stage.Service<WidgetInput>().FrontWindow is not { } front ? [] :
    [
        .. recorder.Read().Where(one => one.Words != "" && one.Part.Object.GetInAncestors<Window>() == front).Select(one => PlaceInRow().Replace(one.Words, "")),
        .. stage.FindAll<ScrollView>().Where(list => list.Scroll != Vector2.Max(default, list.MinScroll)).Select(list => $"{list.Object.Name} scrolled to {list.Scroll}"),
    ];

    /// <summary>Presses all buttons of a window, scrolls its lists to their ends, and closes it.</summary>
    void Use(TypeWindowInMainMenu type)
    {
        Open(type);
        var window = FrontName;
        var used = new HashSet<string>();
        if (window == "") return;
        while (Buttons().Select(one => one.Name).FirstOrDefault(name => name.StartsWith(window + "/") && !IsExit(name) && used.Add(name)) is { } next)
        {
            Press(next);
            for (int tries = 0; tries < 4 && FrontName != window && !IsAtHome; tries++) PressBack();
            if (stage.Scenes.Current != home.ToString() || IsLoading) EnterMenu();
            if (FrontName != window) Open(type);
        }
        foreach (var list in stage.FindAll<ScrollView>()) list.Scroll = list.MaxScroll;
        RunFor(ShortWait);
        GoHome();
    }

    string FrontName => stage.Service<WidgetInput>().FrontWindow?.Object.Name ?? "";

    [GeneratedRegex(@"(?<=^[a-z_]+)\d+")]
    private static partial Regex PlaceInRow();

    static bool IsExit(string button) => button.EndsWith("/back") || button.EndsWith("/close");
}
