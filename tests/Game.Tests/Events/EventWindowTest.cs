using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Profile;
using Krelo.Tests.Profile;
using Krelo.Ui;

namespace Krelo.Tests.Events;

/// <summary>Base with the actions of a player in the event windows. Derived classes provide the main menu.</summary>
public abstract class EventWindowTest : IDisposable
{
    protected Stage stage = null!;
    /// <summary>Rewards that were shown to the player.</summary>
    protected readonly List<ItemDataPost> shown = [];

    public virtual void Dispose()
    {
        GC.SuppressFinalize(this);
        UnsavedData.CutPower(stage);
    }

    protected static GameManager Hub => GameManager.Instance;
    protected static DataAccount Account => Hub.dataAccount;
    protected static DataCreatePlayer Player => Hub.dataPlayerCreated;
    protected static ResourcesUtil Wallet => ResourcesUtil.Instance;
    protected static ManagerFeatureMain Days => ManagerFeatureMain.Instance;
    protected static GeneralGameData Tables => ObjectDataManager.Instance.generalGameData;
    protected static PanelController Menu => PanelController.Instance!;

    /// <summary>Records the shown rewards. Must be called in each scene, since each has an event bus of its own.</summary>
    protected void RecordShownRewards() => EventDispatcher.Instance.RegisterListener(EventID.ReceiveItemData, (_, post) => shown.Add((ItemDataPost)post!));

    /// <summary>Number of rewards that were shown under a title.</summary>
    protected int CountRewardsTitled(string title) => shown.Count(post => post.title == Localize.GetLocalizedString(title));

    protected static long Owned(TypeResourcesValue coin) => Wallet.GetCountItemByIdItem(TypeResources.Resources, (int)coin);
    protected static void Give(TypeResourcesValue coin, int amount) => Wallet.AddResource(TypeResources.Resources, (int)coin, amount, save: true);

    // ---- actions of the player

    protected virtual void Tick() => stage.Update();

    protected void RunFor(float seconds)
    {
        for (int i = 0; i < seconds * 60; i++) Tick();
    }

    /// <summary>Closes all windows, including those that opened by themselves.</summary>
    protected static void GoHome()
    {
        Menu.CloseToNonePopup();
        Menu.CloseCurrentPopupAndOpenOrigin();             // also closes windows that the controller doesn't count as the current one
    }

    protected T Open<T>(TypeWindowInMainMenu type) where T : Component
    {
        GoHome();
        Menu.OpenPopupOnly(type);
        RunFor(0.4f);
        return Menu.GetControllerUI(type)?.Get<T>() ?? throw new InvalidOperationException($"{type} doesn't open; {Menu.currentWindow} is in front, {PopupManager.Instance.currentPopup}, {stage.Service<WidgetInput>().FrontWindow?.Object.Name}, {stage.Scenes.Current}.");
    }

    /// <summary>Claims everything that can be claimed in a window, and returns the number of claims.</summary>
    protected int TakeAll(TypeWindowInMainMenu window)
    {
        int taken = 0;
        while (stage.FindAll<Button>().FirstOrDefault(button =>
            button.Object.Name is "take" or "claim" && button.Object.IsShownInScene && !button.IsDisabled && IsIn(button.Object, window)) is { } next
            && taken < 200)
        {
            int before = shown.Count;
            next.Click();
            if (shown.Count == before) break;
            taken++;
            Menu.CloseToPopup(window);
        }
        return taken;
    }

    static bool IsIn(SceneObject place, TypeWindowInMainMenu window)
    {
        var home = Menu.GetControllerUI(window)!.Object;
        for (var at = place; at != null; at = at.Parent)
            if (at == home) return true;
        return false;
    }

    /// <summary>Confirms the open question.</summary>
    protected void SayYes()
    {
        RunFor(0.3f);
        PopupManager.Instance.controlNotification.ClickBtnYes();
        RunFor(0.3f);
    }
}
