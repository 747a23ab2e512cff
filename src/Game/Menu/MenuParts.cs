/*
 * Connects each window type of the main menu with the component that implements it, and provides
 * the leaderboard view as a service, all in one call on the given stage.
 */
using Krelo.Engine;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Registers the main menu and its windows.</summary>
public static class MenuParts
{
    public static void Register(Stage stage)
    {
        SceneMainMenu.Register(stage);
        stage.AddWindow<ControlUISetting>(TypeWindowInMainMenu.Setting);
        stage.AddWindow<ControlPersonalRecord>(TypeWindowInMainMenu.PersonalRecord);
        stage.AddWindow<ControlUICredit>(TypeWindowInMainMenu.Credit);
        stage.AddWindow<ControlUINotificationCombine>(TypeWindowInMainMenu.NotificationCombine);
        stage.AddWindow<ControlUIContactUs>(TypeWindowInMainMenu.ContactUs);
        stage.AddWindow<ControlUIQAndA>(TypeWindowInMainMenu.QAndA);
        stage.AddWindow<ControlUIGuiAccessory>(TypeWindowInMainMenu.GuiAccessory);
        stage.AddWindow<ControlUIFacebook>(TypeWindowInMainMenu.Facebook);
        stage.AddWindow<ControlUIFriendsLeaderBoard>(TypeWindowInMainMenu.FriendsLeaderboard);
        // The type and the class differ in name here: whoever opens Login gets ControlSocial.
        stage.AddWindow<ControlSocial>(TypeWindowInMainMenu.Login);
        stage.AddWindow<ControlUINewFeed>(TypeWindowInMainMenu.NewFeed);
        // Provided under its interface, so users ask the stage for ILeaderboardView and share this
        // one instance.
        stage.Provide<ILeaderboardView>(new LeaderboardPopups());
    }
}
