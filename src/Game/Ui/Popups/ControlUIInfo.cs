namespace Krelo.Ui;

/// <summary>Shows a longer explanation.</summary>
public sealed class ControlUIInfo : SharedPopup
{
    InfoView view = null!;

    protected internal override void Build()
    {
        view = Object.Add<InfoView>(v => v.Build(isBig: Kind == PopupType.BigInfo));
        view.Ok.Clicked += Back;
        view.Window.CloseButton.Clicked += Back;
    }

    /// <param name="title">Title of the popup.</param>
    /// <param name="description">One item per line. If there are several, the first one introduces the others.</param>
    /// <param name="spacing">Space between the lines; 0 for the default.</param>
    public void Init(string title, string description, int spacing) => view.Show(title, description, spacing);
}
