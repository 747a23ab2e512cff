using Krelo.Engine;
using Krelo.Server;

namespace Krelo.Online;

/// <summary>A server inside the game's process, for players without an invitation.</summary>
public sealed class LocalServer : IStageService, IDisposable
{
    const float RetryDelay = 60;

    Stage stage = null!;
    Task<GameServer>? starting;
    double lastTry = double.NegativeInfinity;

    void IStageService.Initialize(Stage stage) => this.stage = stage;

    /// <summary>The server is starting.</summary>
    public bool IsStarting { get; private set; }

    /// <summary>Starts the server unless it runs, or failed within the last minute. The callback runs on the main thread.</summary>
    public void Start(string? folder, Action<GameServer> started)
    {
        if (starting is { IsCompletedSuccessfully: true } || IsStarting || stage.Clock.RealNow - lastTry < RetryDelay)
            return;
        lastTry = stage.Clock.RealNow;
        IsStarting = true;
        var content = stage.Options.Content;
        starting = Task.Run(() =>
            GameServer.Start(new() { IsSinglePlayer = true, Folder = folder, GameDataPath = Path.Combine(content, "data", "server.json"), Log = line =>
                Journal.Info($"Server: {line}") }));
        starting.ContinueWith(task => stage.Post(() =>
        {
            IsStarting = false;
            if (task.IsCompletedSuccessfully) started(task.Result);
            else Journal.Error("The game's own server can't start", task.Exception!.GetBaseException());
        }), TaskScheduler.Default);
    }

    /// <summary>Waits until the data are saved.</summary>
    public void Dispose()
    {
        try { starting?.GetAwaiter().GetResult().DisposeAsync().AsTask().Wait(TimeSpan.FromSeconds(2)); }
        catch (Exception error) { Journal.Warn($"The game's own server ended badly: {error.GetBaseException().Message}"); }
    }
}
