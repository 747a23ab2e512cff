using Krelo.Engine;
using Krelo.Server;

namespace Krelo.Online;

/// <summary>The server of a player who has no other: it runs within the game, on threads of its own, and ends with it.</summary>
public sealed class LocalServer : IStageService, IDisposable
{
    const float RestAfterFailure = 60;

    Stage stage = null!;
    Task<GameServer>? starting;
    double lastTry = double.NegativeInfinity;

    void IStageService.Join(Stage to) => stage = to;

    /// <summary>It will be there in a moment.</summary>
    public bool IsStarting { get; private set; }

    /// <summary>Starts it, unless it runs or has just failed. The answer comes with the start of a later update.</summary>
    public void Start(string? folder, Action<GameServer> started)
    {
        if (starting is { IsCompletedSuccessfully: true } || IsStarting || stage.Clock.RealNow - lastTry < RestAfterFailure) return;
        (lastTry, IsStarting) = (stage.Clock.RealNow, true);
        var content = stage.Options.Content;
        starting = Task.Run(() =>
            GameServer.Start(new() { IsSinglePlayer = true, Folder = folder, Facts = Path.Combine(content, "data", "server.json"), Log = line =>
                Journal.Info($"Server: {line}") }));
        starting.ContinueWith(task => stage.Post(() =>
        {
            IsStarting = false;
            if (task.IsCompletedSuccessfully) started(task.Result);
            else Journal.Error("The game's own server can't start", task.Exception!.GetBaseException());
        }), TaskScheduler.Default);
    }

    /// <summary>Waits until its data are safe.</summary>
    public void Dispose()
    {
        try { starting?.GetAwaiter().GetResult().DisposeAsync().AsTask().Wait(TimeSpan.FromSeconds(2)); }
        catch (Exception error) { Journal.Warn($"The game's own server ended badly: {error.GetBaseException().Message}"); }
    }
}
