using Krelo.Core;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Gallery;

/// <summary>The ways into a match as the menu opens them, with true records behind them.</summary>
static class StagesPlayed
{
    public static IEnumerable<Exhibit> All =>
    [
        Visit("map", 7, () => Open(MapSelect)),
        Visit("map-far", 52, () => Open(MapSelect)),
        Visit("world", 33, () => { Open(MapSelect); First<StageMapView>().World.Click(); }),
        Visit("request", 7, () => { Open(MapSelect); First<ControlMapLevel>().itemLevel[7].ClickStart(); }),
        Visit("request-blunder", 52, () => { Open(MapSelect); First<IStageDoor>().ShowStage(TypeLevelMap.Normal, 0, 14); }),
    ];

    static void Open(TypeWindowInMainMenu window) => PanelController.Now!.OpenPopupAndCloseParent(window);

    static T First<T>() where T : class => PanelController.Now!.Object.GetBelow<T>(hidden: true)!;

    /// <summary>Somebody who has won so many stages opens the menu and does something.</summary>
    static Exhibit Visit(string name, int won, Action then)
    {
        Stage? wasThere = null;
        return new("stages-played/" + name, () =>
        {
            Menus.Begin(won, won % 2);
            if (!Stage.Current.Templates.Has("UI/MapRequest")) StageParts.Register(Stage.Current);
            PopupManager.Instance.Init();
            Menus.Enter();
        })
        {
            At = 2.5f,
            Play = _ =>
            {
                if (wasThere == Stage.Current || PanelController.Now == null) return;
                wasThere = Stage.Current;
                then();
            },
        };
    }
}
