using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Tests.Events;

/// <summary>What a player does at the windows of events, in whatever street they stand.</summary>
public abstract class EventHands : IDisposable
{
    protected Stage stage = null!;
    /// <summary>What was shown to the player.</summary>
    protected readonly List<ItemDataPost> shown = [];

    public virtual void Dispose()
    {
        stage.Dispose();
        GC.SuppressFinalize(this);
    }

    protected static GameManager Hub => GameManager.Instance;
    protected static DataAccount Account => Hub.dataAccount;
    protected static DataCreatePlayer Player => Hub.dataPlayerCreated;
    protected static ResourcesUtil Wallet => ResourcesUtil.Instance;
    protected static ManagerFeatureMain Days => ManagerFeatureMain.Instance;
    protected static GeneralGameData Tables => ObjectDataManager.Instance.generalGameData;
    protected static PanelController Menu => PanelController.Instance!;

    /// <summary>Each scene has a bus of its own.</summary>
    protected void Watch() => EventDispatcher.Instance.RegisterListener(EventID.ReceiveItemData, (_, post) => shown.Add((ItemDataPost)post!));

    /// <summary>How often gifts were shown under this title.</summary>
    protected int Shown(string title) => shown.Count(post => post.title == Localize.GetLocalizedString(title));

    protected static long Owned(TypeResourcesValue coin) => Wallet.GetCountItemByIdItem(TypeResources.Resources, (int)coin);
    protected static void Give(TypeResourcesValue coin, int amount) => Wallet.AddResource(TypeResources.Resources, (int)coin, amount, true);

    // ---- hands

    protected virtual void Tick() => stage.Update();

    protected void Pass(float seconds)
    {
        for (int i = 0; i < seconds * 60; i++) Tick();
    }

    /// <summary>Puts all windows away, also those that came by themselves.</summary>
    protected static void GoHome()
    {
        Menu.CloseToNonePopup();
        Menu.CloseCurrentPopupAndOpenOrigin();             // without one in front it closes whatever is open
    }

    protected T Open<T>(TypeWindowInMainMenu type) where T : Component
    {
        GoHome();
        Menu.OpenPopupOnly(type);
        Pass(0.4f);
        return Menu.GetControllerUI(type)?.Get<T>() ?? throw new InvalidOperationException($"{type} doesn't open; {Menu.currentWindow} is in front, {PopupManager.Instance.currentPopup}, {stage.Service<Hands>().FrontWindow?.Object.Name}, {stage.Scenes.Current}.");
    }

    /// <summary>Takes whatever can be taken in the window in front, and answers how often.</summary>
    protected int TakeAll(TypeWindowInMainMenu window)
    {
        int taken = 0;
        while (stage.FindAll<Button>().FirstOrDefault(button =>
            button.Object.Name is "take" or "claim" && button.Object.IsShownInScene && !button.IsGrey && IsIn(button.Object, window)) is { } next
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

    /// <summary>Answers yes to the question that is asked.</summary>
    protected void SayYes()
    {
        Pass(0.3f);
        PopupManager.Instance.controlNotification.ClickBtnYes();
        Pass(0.3f);
    }
}
