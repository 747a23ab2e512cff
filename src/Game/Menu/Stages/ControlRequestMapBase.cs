using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>What is asked before a match: it is paid once, when the match is sure to begin.</summary>
public abstract class ControlRequestMapBase : AnimatorPanel
{
    /// <summary>What the match costs.</summary>
    protected int stamina;
    /// <summary>The match has been paid for; a second press does nothing.</summary>
    protected bool isClickedStart;

    protected static GameManager Hub => GameManager.Instance;

    /// <summary>The button that begins the match.</summary>
    public abstract void PlayGame();
    public abstract void StartGame();

    /// <summary>Begins if there is tea and cinnabar enough. Whoever has no room for what he finds is asked first.</summary>
    protected void Request(int soul, Action play)
    {
        if (isClickedStart || Shortage.Of(TypeResourcesValue.Stamina, stamina) || Shortage.Of(TypeResourcesValue.Soul, soul)) return;
        if (Hub.dataPlayerCreated.Inventory.IsDropInGame) play();
        else this.PostEvent(EventID.ShowFullSlotPopup, new FullSlotOutbound(play, TypeResources.Materials));
    }

    protected static void CoverMenu() => SceneMainMenu.controls?.controlsUI.TurnOnLoading();
}
