/*
 * Checks that a refused save brings up a notification, that it does so once, and that nothing
 * appears while saving still works. The stage gets a temporary data folder whose settings file is
 * then blocked.
 */
using Krelo.Boot;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Ui;

namespace Krelo.Tests.Boot;

public class SaveWarningTests
{
    [Fact]
    public void Player_is_warned_once_if_nothing_can_be_saved()
    {
        var folder = Directory.CreateTempSubdirectory("refused").FullName;
        try
        {
            // Disposed at the end of the try block, so the stage is gone before its folder is
            // deleted.
            using var stage = new Stage(new() { Data = folder });
            Menus.Open(60);
            stage.RunFor(2);
            var settings = stage.Service<Settings>();
            var popups = PopupManager.Instance;
            var warning = new SaveWarning();
            warning.Check();
            Assert.False(popups.IsNotificationOpening);

            Directory.CreateDirectory(Path.Combine(folder, "settings.new"));       // a folder with the name of the file, so that nothing can be written
            settings.SetInt("number", 4);
            settings.Flush();
            warning.Check();
            Assert.Equal((SaveError.Refused, true), (settings.SaveError, popups.IsNotificationOpening));
            popups.CloseNotificationPopUp(isImidiate: true);
            // The error still stands here, so only the memory of the first warning keeps the
            // notification closed.
            warning.Check();
            Assert.False(popups.IsNotificationOpening);
        }
        finally { Directory.Delete(folder, true); }
    }
}
