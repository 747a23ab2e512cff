namespace Krelo.Ui;

/// <summary>Explains something at length.</summary>
public sealed class ControlUIInfo : SharedPopup
{
    InfoView view = null!;

    protected internal override void Build()
    {
        view = Object.Add<InfoView>(v => v.Build(isBig: Kind == PopupType.BigInfo));
        view.Ok.Clicked += Back;
        view.Window.CloseButton.Clicked += Back;
    }

    /// <param name="title">What it is about.</param>
    /// <param name="description">One thought a line. Of several, the first says what the others are about.</param>
    /// <param name="spacing">Room between the lines; 0 for the usual.</param>
    public void Init(string title, string description, int spacing) => view.Show(title, description, spacing);
}
