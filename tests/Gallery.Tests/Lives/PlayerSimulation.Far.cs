/*
 * Plays a whole visit with a game server: the chosen doors of the main menu, a gift code on the
 * first visit, three fights, and duels won and lost in two houses. It shares the pressed buttons,
 * the current section and the saved settings with the rest of the simulation. Exploring and
 * leaving a match are done by the same methods as elsewhere, and each duel begins again from the
 * main menu.
 */
using Krelo.Core;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.Gallery.Tests;

// Visits with a game server.
sealed partial class PlayerSimulation
{
    /// <summary>Starts the game, uses some buttons of the main menu, and fights duels and on the Ladder.</summary>
    /// <param name="connect">Connects to the server, each time the game starts.</param>
    public void VisitFar(DateTime at, Action connect, params string[] doors)
    {
        now = at;
        Start(0);
        pressedButtons.Clear();
        // KeyOf gives wallet buttons their bare name as key, so adding these names makes
        // NextButton pass over them.
        pressedButtons.UnionWith(commonButtons);                           // the shop doesn't depend on a server
        seen.Clear();
        connect();
        section = "comes";
        GoTo(NameScene.mainMenu);
        CloseOpenWindows();
        NoteAction("stands in the street");
        homeFront = Front;
        // The list is copied first because pressing doors changes the buttons. Only the last part
        // of a name is compared, so "rivals" finds "street/rivals"; a door without a button is
        // skipped.
        foreach (var door in Buttons().Select(one => one.Name).Where(door => doors.Contains(door.Split('/')[^1])).ToList())
        {
            section = door;
            GoHome();
            arrive();
            if (Try(door)) Explore([door]);
        }
        if (visits == 0) EnterGiftCode();
        GoHome();
        // Without doors these fights are left out, but the duels below still take place.
        foreach (var fight in doors.Length == 0 ? [] : (string[])["a stage", "at night", "in the theatre"])
        {
            section = "fights " + fight;
            Fight(fight);
        }
        foreach (var (house, search) in new[] { ("unlock_pvp", "PVPMainMenu/find"), ("unlock_ladder", "Ladder/line0") })
            foreach (bool wins in (bool[])[true, false])
            {
                section = $"{house} {(wins ? "won" : "lost")}";
                Duel(house, search, wins);
            }
        section = "goes";
        stage.Quit();
        NoteAction("closes the game");
        // Exported only after quitting, so that it includes what is stored on closing.
        disk = stage.Service<Engine.Settings>().Export(_ => true);
        visits++;
    }

    void EnterGiftCode()
    {
        section = "gift code";
        GoHome();
        Menu!.OpenPopupAndKeepParent(TypeWindowInMainMenu.GiftCode);
        RunFor(LongWait);
        // With an empty way there are no buttons to lead back, so exploring ends once the window
        // can't be reached with the back key.
        Explore([]);
    }

    void Duel(string house, string search, bool wins)
    {
        GoHome();
        arrive();
        foreach (var button in (string[])["street/rivals", "ArenaMode/" + house, search])
        {
            if (Popups.IsNotificationOpening) PressBack();     // a message about the duel that was left yesterday
            Press(button);
            RunFor(1);
        }
        // Both houses name their button alike: "PVPMainMenu/find" leads to "PVPMainMenu/fight",
        // and "Ladder/line0" to "Ladder/fight".
        var fight = search.Split('/')[0] + "/fight";
        if (Popups.IsNotificationOpening) PressBack();
        if (!Buttons().Exists(one => one.Name == fight)) Press(search);
        Until(() => Buttons().Exists(one => one.Name == fight && one.IsNear), maxSeconds: 20);       // in front of the opened gate
        // Trimming the 2 also accepts the second button of that name, "/more2".
        foreach (var bet in Buttons().Select(one => one.Name).Where(name => name.TrimEnd('2').EndsWith("/more")).ToList())
            Try(bet);
        Press(fight);
        NoteAction("goes to fight");
        Until(() => ManagerModeBase.Instance is ManagerPVPMode && stage.Scenes.Current != "loadingScene");
        RunFor(1.5f);                                        // until the first attack
        NoteAction("fights");
        if (ManagerModeBase.Instance is not { } match) return;
        match.GameOver(wins);
        Until(() => match.canBackToMenu);
        RunFor(2);
        NoteAction("sees how it has ended");
        LeaveMatch(match);
    }
}
