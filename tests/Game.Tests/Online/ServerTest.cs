using System.Diagnostics;
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Server;

namespace Krelo.Tests;

/// <summary>The real client before the real server, over a real connection. The server's clock stands where the test sets it.</summary>
public abstract class ServerTest : IDisposable
{
    protected readonly Stage stage = new(new() { Seed = 1 });
    protected readonly List<string> said = [];
    protected readonly GameServer server;
    protected readonly ServerManager client;
    protected DateTime now = new(2027, 3, 3, 12, 0, 0);            // a Wednesday

    protected ServerTest()
    {
        GameParts.Register(stage);
        server = GameServer.Start(new() { Clock = () => now, Say = line => { lock (said) said.Add(line); } }).GetAwaiter().GetResult();
        client = new SceneObject("server").Add<ServerManager>();
        client.Meet(server.Address, new() { password = server.Secrets.Password, passwordCrypt = server.Secrets.Phrase, consoleKey = server.Secrets.ConsoleKey });
    }

    public virtual void Dispose()
    {
        stage.Dispose();
        server.DisposeAsync().AsTask().Wait();
    }

    /// <summary>Lets the game go on until something is so.</summary>
    protected void Until(Func<bool> so, double seconds = 20)
    {
        for (var patience = Stopwatch.StartNew(); !so(); Thread.Sleep(1))
        {
            if (patience.Elapsed.TotalSeconds > seconds) throw new TimeoutException();
            stage.Update();
        }
    }

    /// <summary>Asks something and waits for its answer.</summary>
    protected T Answer<T>(Action<Action<T>> ask)
    {
        var answers = new List<T>();
        ask(answers.Add);
        Until(() => answers.Count > 0);
        return Assert.Single(answers);
    }
}
