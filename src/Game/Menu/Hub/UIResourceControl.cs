using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Keeps the windows of the menu, the last used one first. Destroys windows beyond the first few if they weren't open for a while.</summary>
public sealed class UIResourceControl : Component
{
    public const int numberPopupMax = 5;
    public const float FreeDelay = 60;

    readonly List<(MainMenuBasePanel Panel, double SeenOpen)> alllUIMainMenu = [];
    PanelController panels = null!;
    bool hasDestroyed;

    /// <summary>Whether an open window covers everything except the scenery.</summary>
    public bool IsFullWindowOpen
    {
        get
        {
            foreach (var (panel, _) in alllUIMainMenu)
                if (panel is { IsDestroyed: false, IsOpened: true } && panel.Get<PopupView>() == null
                    && panel.Get<Window>() is not { Width: < Screen.MinWidth })
                    return true;
            return false;
        }
    }

    /// <summary>Whether an open window shows a character in the place of the hero.</summary>
    public bool IsHeroReplaced
    {
        get
        {
            foreach (var (panel, _) in alllUIMainMenu)
                if (panel is { IsDestroyed: false, IsOpened: true } && panel.Get<PopupView>() is { HasFigure: true })
                    return true;
            return PopupManager.Instance.HasFigure;
        }
    }

    protected override void OnCreate()
    {
        panels = Get<PanelController>()!;
        panels.WindowRequested += Add;
        After(FreeDelay, DestroyUnused, every: 10);
    }

    public void Add(MainMenuBasePanel panel)
    {
        alllUIMainMenu.RemoveAll(known => known.Panel == panel || known.Panel.IsDestroyed);
        alllUIMainMenu.Insert(0, (panel, Stage.Clock.RealNow));
    }

    /// <summary>Destroys windows only while none is open, because an open one may lead back to them.</summary>
    void DestroyUnused()
    {
        double now = Stage.Clock.RealNow;
        if (hasDestroyed) EventDispatcher.Instance.RemoveRedundancies();
        hasDestroyed = false;
        for (int i = alllUIMainMenu.Count - 1; i >= 0; i--)
        {
            var (panel, seen) = alllUIMainMenu[i];
            if (panel.IsDestroyed) alllUIMainMenu.RemoveAt(i);
            else if (panel.IsOpened) alllUIMainMenu[i] = (panel, now);
            else if (i >= numberPopupMax && now - seen > FreeDelay && panels.currentWindow == TypeWindowInMainMenu.None)
            {
                panel.Object.Destroy();
                hasDestroyed = true;                           // its event listeners can be removed when it is really gone
                alllUIMainMenu.RemoveAt(i);
            }
        }
    }
}
