/*
 * Joins a subject line and a message on the clipboard; the message receives its link once, at
 * creation.
 */
using Krelo.Services;
using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Copies a text about the game to the clipboard, for sharing.</summary>
public sealed class NativeShare : Component
{
    const string SharedText = "Let's play Brushkin Sagas - The best of action game: ";

    public string krelostudios = SharedText;
    public string subject = "BRUSHKIN SAGAS";
    public string ScreenshotName = "screenshot.png";

    protected override void OnCreate()
    {
        // A text set before creation differs from the default and stays as it is, without the
        // link.
        if (krelostudios == SharedText) krelostudios += Links.InvitationLink;
    }

    public void ShareText() => Stage.Service<Clipboard>().Text = $"{subject}\n{krelostudios}";
}
