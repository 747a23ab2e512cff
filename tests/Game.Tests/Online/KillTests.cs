/*
 * Checks that Kills.Run confirms at least one item and loses none, as zero losses without
 * confirmations would prove nothing.
 */
using Krelo.Load;

namespace Krelo.Tests.Online;

public class KillTests
{
    [Fact]
    public async Task What_the_server_confirmed_outlives_its_kill()
    {
        var (confirmed, lost) = await Kills.Run(3);
        Assert.True(confirmed > 0);
        Assert.Equal(0, lost);
    }
}
