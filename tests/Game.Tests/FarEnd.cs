using Krelo.Engine;

namespace Krelo.Tests;

/// <summary>The server answers in real time, and a stage of the tests lives much faster. On a busy machine whole evenings would pass before an answer: so the
/// longer one is on its way, the nearer the stage comes to real time.</summary>
sealed class FarEnd
{
    const int Frame = 16;

    int waits;

    /// <summary>Before each update.</summary>
    public void Await(Stage stage)
    {
        if (stage.Service<Web>().OnTheWay == 0) waits = 0;
        else Thread.Sleep(Math.Clamp(++waits / 4, 1, Frame));
    }
}
