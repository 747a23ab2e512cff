/*
 * Opens the main menu for a player with a given number of wins and walks to one of the windows
 * before a match. Visit creates the player and enters the menu in the setup; its Play callback
 * waits until the panel controller exists and then runs the steps once per stage. The steps use
 * Open to switch windows and First to reach the components whose handlers they call directly.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Gallery;

/// <summary>The ways into a match, opened from the main menu with real progress.</summary>
static class StagesPlayed
{
    /// <summary>
    /// Open comes first in each visit, since the later steps look for components and act on the
    /// window it has brought up.
    /// </summary>
    public static IEnumerable<Exhibit> All =>
    [
        Visit("map", 7, () => Open(MapSelect)),
        Visit("map-far", 52, () => Open(MapSelect)),
        Visit("world", 33, () => { Open(MapSelect); First<StageMapView>().World.Click(); }),
        Visit("request", 7, () => { Open(MapSelect); First<ControlMapLevel>().itemLevel[7].ClickStart(); }),
        Visit("request-blunder", 52, () => { Open(MapSelect); First<IStageMapWindow>().ShowStage(TypeLevelMap.Normal, 0, 14); }),
        Visit("shortcut", 8, () =>
            { Open(MapSelect); First<IStageMapWindow>().ShowStage(TypeLevelMap.Normal, 0, 4); Stage.Current.FindAll<Button>().First(b =>
                b.Object.Name == "help").Click(); }),
        Visit("sweep", 8, () =>
            { Open(MapSelect); First<IStageMapWindow>().ShowStage(TypeLevelMap.Normal, 0,
                4); First<ControlRequestMap>().SkipButtonOnClick(); First<ControlUISkipBattle>().ClickSkipBattle(); }) with { PictureTime = 1.2f },
        Visit("modes", 52, () => Open(Mode)),
        Visit("modes-new", 3, () => Open(Mode)),
        Visit("closed", 3, () => { Open(Mode); First<ModeChooserView>().Modes[0].Click(); }),
        Visit("theatre-ranking", 52, () => { Open(Mode); First<ControlUIMode>().SelectTrickMode(); }),
        Visit("night", 52, () => { Open(Mode); First<ControlUIMode>().ButtonPlayOnClick(); }),
        Visit("theatre", 52, () => { Open(Mode); First<ControlUIMode>().ReopenAfterMatch(TypeEventScene.OpenTrickMode); }),
        Visit("raid", 52, () => { Open(Mode); First<ControlUIMode>().ButtonPlayOnClickRaidMode(2); }),
        Visit("sweep-night", 52, () =>
        {
            // The skip values go into the player's record before the window opens and before the
            // skip button's handler runs.
            var record = Profile.GameManager.Instance.currentDataPlayer!;
            record.skipTime = 730;
            record.skipGold = 2400;
            record.skipExp = 1900;
            Open(Mode);
            First<ControlUIMode>().ButtonPlayOnClick();
            First<ControlRequestServival>().SkipButtonOnClick();
        }),
    ];

    static void Open(TypeWindowInMainMenu window) => PanelController.Instance!.OpenPopupAndCloseParent(window);

    /// <summary>
    /// Hidden objects are searched too. The result is null if nothing matches, and the step that
    /// uses it then throws.
    /// </summary>
    static T First<T>() where T : class => PanelController.Instance!.Object.GetInDescendants<T>(hidden: true)!;

    /// <summary>Opens the menu for a player who has won a number of stages, then calls <paramref name="then"/>.</summary>
    static Exhibit Visit(string name, int won, Action then)
    {
        var wasThere = new ThreadLocal<Stage?>();          // exhibits can run on several threads, each with a stage of its own
        return new("stages-played/" + name, () =>
        {
            // The second argument is 1 for an odd number of wins and 0 for an even one, so 7 gives
            // 1 and 52 gives 0.
            Menus.CreatePlayer(won, won % 2);
            PopupManager.Instance.Init();
            Menus.Enter();
        })
        {
            PictureTime = 2.5f,
            Play = _ =>
            {
                // Play is called repeatedly. Without the first test the clicks would repeat;
                // without the second they could come before the menu is there. A new stage on the
                // same thread differs from the remembered one, so the steps run again for it.
                if (wasThere.Value == Stage.Current || PanelController.Instance == null) return;
                wasThere.Value = Stage.Current;
                then();
            },
        };
    }
}
