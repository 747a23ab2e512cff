using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Tests;

public class DuelMatchTests : DuelRoom
{
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    [Fact]
    public void Nobody_acts_before_the_word_and_the_clock_stands_when_it_is_decided()
    {
        UtilityGame.PauseGame();                           // as the last result left it
        var match = Open();
        Wait(1.5f);
        Assert.Equal(1, Time.Scale);
        Assert.False(match.mController.isControl || match.eController!.isControl);
        Until(() => match.isStarted, 5);
        Assert.True(match.mController.isControl && match.eController!.isControl);
        Wait(10.5f);
        Assert.Equal(10, match.TotalTimePlay);
        match.TotalTimePlay = 178;
        match.eController!.stat.health.Minus(float.MaxValue);
        Assert.True(match.isGameFinished);
        Until(() => match.canBackToMenu, 20);
        Assert.Equal((178, true, 1), (match.TotalTimePlay, match.isWinGame, Record.battleWin));
    }
}
