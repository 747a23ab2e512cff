using System.Diagnostics;
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Server;

namespace Krelo.Tests.Online;

/// <summary>Runs the game's client against a server. The test sets the server's clock.</summary>
public abstract class ServerTest : IDisposable
{
    protected readonly Stage stage = new(new() { Seed = 1 });
    protected readonly List<string> serverLog = [];
    protected readonly GameServer server;
    protected readonly ServerManager client;
    protected DateTime now = new(2027, 3, 3, 12, 0, 0);    // a Wednesday
    readonly LogLines gameLog = [];

    /// <summary>Tests block threads while they wait for servers in the same process.</summary>
    static ServerTest() => ThreadPool.SetMinThreads(100, 100);

    protected ServerTest(bool isForOne = false)
    {
        GameParts.Register(stage);
        server = GameServer.Start(new() { IsSinglePlayer = isForOne, Clock = () => now, Log = line => { lock (serverLog) serverLog.Add(line); } })
            .GetAwaiter().GetResult();
        client = Connect();
    }

    protected ServerManager Connect()
    {
        var client = new SceneObject("server").Add<ServerManager>();
        client.timeout = 120;                              // busy machines respond late
        client.Connect(server.Address,
            new() { password = server.Secrets.Password, passwordCrypt = server.Secrets.Phrase, consoleKey = server.Secrets.ConsoleKey });
        return client;
    }

    /// <summary>A second game with its own data folder. Requests are synchronous, since game time runs faster than real time.</summary>
    protected static Stage CreateOtherGame(string folder)
    {
        var home = new Stage(new() { Seed = 1, Data = folder });
        home.Service<Web>().IsSequential = true;
        return home;
    }

    public virtual void Dispose()
    {
        gameLog.Dispose();
        stage.Dispose();
        server.DisposeAsync().AsTask().Wait();
    }

    protected static GameManager Hub => GameManager.Instance;

    /// <summary>Creates a player with one hero and signs in.</summary>
    protected static string SignIn()
    {
        Hub.LoadPlayerCreated();
        if (Hub.dataPlayerCreated.NumberSlotCreated == 0) Hub.CreateHero(0, "Madder");
        Hub.SelectPlayerStartGame(0);
        Hub.dataPlayerCreated.isLoggedGoogle = true;
        Hub.dataPlayerCreated.idGoogle = Account.Instance.id;
        Stage.Current.Service<Settings>().SetText(UtilityGame.KeyIdUser, Account.Instance.id);
        return Hub.currentDataPlayer!.GetPVPId();
    }

    /// <summary>Updates the game until a condition is true. Fails after a real time limit, or if no request was running for an hour of game time.</summary>
    protected void Until(Func<bool> condition, double seconds = 180, Stage? where = null)
    {
        where ??= stage;
        const int hour = 3600, moment = 10;                // the server may still be writing
        var web = where.Service<Web>();
        var patience = Stopwatch.StartNew();
        var began = where.Clock.RealNow;
        var heard = began;
        var silence = Stopwatch.StartNew();
        while (!condition())
        {
            if (patience.Elapsed.TotalSeconds > seconds || where.Clock.RealNow - heard > hour && silence.Elapsed.TotalSeconds > moment)
                throw new TimeoutException($"Not within {where.Clock.RealNow - began:0} s of the game, with {web.PendingRequests} questions on the way. The server said: {string.Join(" | ", RecentServerLog())}. The game wrote: {string.Join(" | ", gameLog.TakeLast(10))}");
            where.Update();
            if (web.PendingRequests == 0 && !where.Service<LocalServer>().IsStarting) continue;
            heard = where.Clock.RealNow;
            silence.Restart();
            Thread.Sleep(1);
        }
    }

    string[] RecentServerLog()
    {
        lock (serverLog) return [.. serverLog.TakeLast(10)];
    }

    /// <summary>Calls a function with a callback and returns its argument. The callback must be called exactly once.</summary>
    protected T Answer<T>(Action<Action<T>> ask)
    {
        var answers = new List<T>();
        ask(answers.Add);
        Until(() => answers.Count > 0);
        return Assert.Single(answers);
    }

    /// <summary>Calls a function whose callback has two arguments, and returns both.</summary>
    protected (A, B) Answer<A, B>(Action<Action<A, B>> ask) => Answer<(A, B)>(done => ask((a, b) => done((a, b))));
}
