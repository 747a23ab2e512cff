using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Pvp;
using Krelo.Ui;

namespace Krelo.Tests.Pvp;

/// <summary>Base for tests of the duel menu: a player with a name, in the main menu, with a real server.</summary>
public abstract class DuelMenuTest : ServerTest
{
    protected const string Name = "Madder Lake";

    protected static DataPlayer Record => Hub.currentDataPlayer!;
    protected static ManagerPVPData Rules => ObjectDataManager.Instance.managerPvpData;
    protected static PanelController Menu => PanelController.Instance!;
    protected static PopupManager Popups => PopupManager.Instance;

    protected static long Owned(TypeResourcesValue coin) => ResourcesUtil.Instance.GetCountItemByIdItem(TypeResources.Resources, (int)coin);
    protected static void Give(TypeResourcesValue coin, int amount) =>
        ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)coin, amount, save: true);

    /// <summary>Text of the open message; empty without one.</summary>
    protected static string NotificationText => Popups.IsNotificationOpening ? Popups.controlNotification.Object.Find("text")!.Get<Label>()!.Text : "";

    protected static ControlUIPVPMainMenu DuelMenu => Menu.GetPanelControl<ControlUIPVPMainMenu>(TypeWindowInMainMenu.PVPMainMenu)!;

    protected void EnterMenu(string name = Name, int level = 60)
    {
        Popups.Init();
        SignIn();
        Hub.HeroLv.Lv = level;
        Record.Level = level;
        Record.bonusLevelUp = level + 1;
        Record.namePVP = name;
        SceneManager.Instance.CurrentScene = NameScene.mainMenu;
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        RunFor(0.5f);
    }

    protected void RunFor(float seconds)
    {
        for (float t = 0; t < seconds; t += Clock.Tick) stage.Update();
    }

    /// <summary>Opens the window of duels, and waits for the leaderboard.</summary>
    protected void OpenDuelMenu()
    {
        DuelMenu.CalculatorPanelPvpMainMenu();
        Until(() => Menu.currentWindow == TypeWindowInMainMenu.PVPMainMenu && !Popups.controlUIWaiting.IsWaiting);
    }

    /// <summary>Searches for a rival, and waits until he is shown.</summary>
    protected void FindRival()
    {
        DuelMenu.OnClickFind();
        Until(() => DuelMenu.typePopup == TypePVPPopup.Vs && IsGateOpen);
    }

    protected static bool IsGateOpen => !DuelMenu.controlFinding.Object.IsShown;
}
