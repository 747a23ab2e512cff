using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Base of the windows that start a match. It is paid once, when it is sure to start.</summary>
public abstract class ControlRequestMapBase : AnimatorPanel
{
    /// <summary>Price of the match in stamina.</summary>
    protected int stamina;
    /// <summary>True when the match is paid. Further clicks are ignored.</summary>
    protected bool isClickedStart;

    protected static GameManager Hub => GameManager.Instance;

    /// <summary>Called by the button that starts the match.</summary>
    public abstract void PlayGame();
    public abstract void StartGame();

    /// <summary>Starts the match if the player has enough stamina and souls. With a full inventory he is asked first.</summary>
    protected void Request(int soul, Action play)
    {
        if (isClickedStart || Shortage.OfferIfMissing(TypeResourcesValue.Stamina, stamina) || Shortage.OfferIfMissing(TypeResourcesValue.Soul, soul))
            return;
        if (Hub.dataPlayerCreated.Inventory.IsDropInGame) play();
        else this.PostEvent(EventID.ShowFullSlotPopup, new FullSlotOutbound(play, TypeResources.Materials));
    }

    protected static void CoverMenu() => SceneMainMenu.controls?.controlsUI.TurnOnLoading();
}
