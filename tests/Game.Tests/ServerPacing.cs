using Krelo.Engine;

namespace Krelo.Tests;

/// <summary>Slows a simulation down while a request is running. The server answers in real time, so otherwise hours of simulated time could pass before an
/// answer. The longer a request takes, the closer the simulation gets to real time.</summary>
sealed class ServerPacing
{
    const int Frame = 16;

    int waitingUpdates;

    /// <summary>Call it before each update.</summary>
    public void SlowDown(Stage stage)
    {
        if (stage.Service<Web>().PendingRequests == 0) waitingUpdates = 0;
        else Thread.Sleep(Math.Clamp(++waitingUpdates / 4, 1, Frame));
    }
}
