using Krelo.Core;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Gallery;

/// <summary>The real menu, as players in several states find it.</summary>
public static class MenuScreens
{
    public static IEnumerable<Exhibit> All =>
    [
        new("menu/new", () => Menus.Open(0)) { At = 3 },
        new("menu/late", () => Menus.Open(52, 2)) { At = 3 },
        .. Enum.GetValues<TypeWindowInMainMenu>().Skip(1).Select(type => new Exhibit($"menu/window-{type}", () => Menus.Open(52, 2)) { At = 3.5f, Play = time => OpenOnce(time, type) }),
    ];

    /// <summary>Any window of the menu, with what it shows of this player.</summary>
    static void OpenOnce(float time, TypeWindowInMainMenu type)
    {
        if (MathF.Abs(time - 2) < Clock.Tick / 2) PanelController.Now!.OpenPopupAndKeepParent(type);
    }
}
