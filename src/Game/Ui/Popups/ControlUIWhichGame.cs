using Krelo.Profile;

namespace Krelo.Ui;

/// <summary>Lets the player choose between two saved games. If it is closed without an answer, both are kept.</summary>
public sealed class ControlUIWhichGame : SharedPopup
{
    WhichGameView view = null!;
    Action? goOnHere, takeThere;

    protected internal override void Build()
    {
        view = Object.Add<WhichGameView>(v => v.Build());
        view.Window.CloseButton.Clicked += Back;
        view.Here.Clicked += () => CloseAndRun(goOnHere);
        view.There.Clicked += () => CloseAndRun(takeThere);
    }

    /// <summary>Opens the popup. Returns false, without any effect, while another popup is open.</summary>
    public bool Ask(SavedGameInfo here, SavedGameInfo there, Action goOnHere, Action takeThere)
    {
        if (!Manager.IsAllPopupClose) return false;
        this.goOnHere = goOnHere;
        this.takeThere = takeThere;
        view.Show(here, there);
        return Open();
    }

    void CloseAndRun(Action? chosen)
    {
        Manager.Close(this, atOnce: true);
        chosen?.Invoke();
    }
}
