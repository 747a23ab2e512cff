using Krelo.Services;
using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Copies a text about the game to the clipboard, for sharing.</summary>
public sealed class NativeShare : Component
{
    const string Words = "Let's play Brushkin Sagas - The best of action game: ";

    public string krelostudios = Words;
    public string subject = "BRUSHKIN SAGAS";
    public string ScreenshotName = "screenshot.png";

    protected override void OnCreate()
    {
        if (krelostudios == Words) krelostudios += Links.InvitationLink;
    }

    public void ShareText() => Stage.Service<Clipboard>().Text = $"{subject}\n{krelostudios}";
}
