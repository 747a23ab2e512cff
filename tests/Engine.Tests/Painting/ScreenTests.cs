/*
 * Feeds window sizes and times in seconds to Screen.Follow and checks when the layout changes,
 * counted by the Resized event. A first change is taken at once, while further ones soon after it
 * wait until the size has been steady for a while.
 */
using System.Numerics;

namespace Krelo.Engine.Tests.Painting;

public sealed class ScreenTests : IDisposable
{
    readonly Stage stage = new();
    readonly Screen screen;
    int resizeCount;

    public ScreenTests()
    {
        screen = stage.Service<Screen>();
        screen.Resized += () => resizeCount++;
    }

    public void Dispose() => stage.Dispose();

    /// <summary>Each size of the window needs its own sprites. Painting them during a resize would take gigabytes.</summary>
    [Fact]
    public void Layout_waits_until_the_window_is_no_longer_being_resized()
    {
        screen.Follow(1280, 720, 0);
        int width = 1280;
        for (double now = 1; now < 4; now += 1 / 60.0) screen.Follow(width += 2, 720, now);
        // The first step, to 1282, was applied at once. Those after it only widen the margin, so
        // the middle of the window remains at 1282 / 2 = 641 units.
        Assert.Equal((1, new Vector2(1282, 720)), (resizeCount, screen.Size));
        Assert.True(screen.ToUnits(new(width / 2f, 360)).X is > 640.9f and < 641.1f, "The picture stays in the middle of the window.");

        screen.Follow(width, 720, 4.1);
        Assert.Equal(1, resizeCount);                         // the player may go on
        screen.Follow(width, 720, 4.5);
        screen.Follow(width, 720, 5);
        Assert.Equal((2, new Vector2(width, 720), default), (resizeCount, screen.Size, screen.Margin));
    }

    [Fact]
    public void Single_change_of_size_updates_the_layout_at_once()
    {
        screen.Follow(1920, 1080, 10);
        // 1080 / 720 = 1.5, and the same proportions leave no margin.
        Assert.Equal((1.5f, default), (screen.Scale, screen.Margin));
        screen.Follow(1680, 720, 20);
        Assert.Equal((new Vector2(1680, 720), 2), (screen.Size, resizeCount));
    }
}
