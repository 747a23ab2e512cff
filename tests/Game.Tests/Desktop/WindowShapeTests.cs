/*
 * Checks how a saved window size is fitted to a screen, where 0 by 0 means that none is saved.
 */
using Krelo.Desktop;

namespace Krelo.Tests.Desktop;

public class WindowShapeTests
{
    /// <summary>
    /// Proportions are kept: 2560 by 800 is 3.2 to 1, so a width of 1346 gives a height of 420.
    /// </summary>
    [Theory]
    [InlineData(1920, 1080, 0, 0, 1280, 720)]              // no saved size
    [InlineData(3840, 2160, 0, 0, 2560, 1440)]
    [InlineData(1366, 768, 0, 0, 1187, 668)]
    [InlineData(1920, 1080, 1500, 700, 1500, 700)]         // the saved size
    [InlineData(1366, 768, 2560, 1440, 1187, 668)]         // saved on a larger screen
    [InlineData(1366, 768, 2560, 800, 1346, 420)]
    [InlineData(640, 480, 1280, 720, 640, 360)]            // the smallest size
    public void Window_fits_the_screen(int screenWide, int screenHigh, int wide, int high, int newWide, int newHigh) =>
        Assert.Equal((newWide, newHigh), WindowState.WindowSize(screenWide, screenHigh, wide, high));
}
