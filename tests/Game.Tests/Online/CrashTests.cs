using Krelo.Load;

namespace Krelo.Tests.Online;

public class CrashTests
{
    [Fact]
    public async Task Confirmed_names_survive_a_crash()
    {
        var (confirmed, lost) = await CrashTest.Run(3);
        Assert.True(confirmed > 0);
        Assert.Equal(0, lost);
    }
}
