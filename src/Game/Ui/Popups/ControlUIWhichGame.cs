using Krelo.Profile;

namespace Krelo.Ui;

/// <summary>Two games of one player, side by side: he says with which one he goes on. Closed without an answer, both stay.</summary>
public sealed class ControlUIWhichGame : SharedPopup
{
    WhichGameView view = null!;
    Action? goOnHere, takeThere;

    protected internal override void Build()
    {
        view = Object.Add<WhichGameView>(v => v.Build());
        view.Window.CloseButton.Clicked += Back;
        view.Here.Clicked += () => Answer(goOnHere);
        view.There.Clicked += () => Answer(takeThere);
    }

    /// <summary>False, with nothing changed, while something else is asked.</summary>
    public bool Ask(GameFace here, GameFace there, Action goOnHere, Action takeThere)
    {
        if (!Manager.IsAllPopupClose) return false;
        (this.goOnHere, this.takeThere) = (goOnHere, takeThere);
        view.Show(here, there);
        return Open();
    }

    void Answer(Action? chosen)
    {
        Manager.Close(this, atOnce: true);
        chosen?.Invoke();
    }
}
