using System.Diagnostics;
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Server;

namespace Krelo.Tests.Online;

/// <summary>The real client before the real server, over a real connection. The server's clock stands where the test sets it.</summary>
public abstract class ServerTest : IDisposable
{
    protected readonly Stage stage = new(new() { Seed = 1 });
    protected readonly List<string> said = [];
    protected readonly GameServer server;
    protected readonly ServerManager client;
    protected DateTime now = new(2027, 3, 3, 12, 0, 0);            // a Wednesday
    readonly LogLines journal = [];

    /// <summary>Many tests hold a thread while they wait for servers that want some, too.</summary>
    static ServerTest() => ThreadPool.SetMinThreads(100, 100);

    protected ServerTest(bool isForOne = false)
    {
        GameParts.Register(stage);
        server = GameServer.Start(new() { IsSinglePlayer = isForOne, Clock = () => now, Log = line => { lock (said) said.Add(line); } }).GetAwaiter().GetResult();
        client = Connect();
    }

    protected ServerManager Connect()
    {
        var client = new SceneObject("server").Add<ServerManager>();
        client.timeout = 120;                             // a busy machine answers late
        client.Connect(server.Address,
            new() { password = server.Secrets.Password, passwordCrypt = server.Secrets.Phrase, consoleKey = server.Secrets.ConsoleKey });
        return client;
    }

    /// <summary>Another game, kept in a folder. It waits for every answer, however busy the machine is: its own patience is counted in its own time, which runs
    /// faster here.</summary>
    protected static Stage Home(string folder)
    {
        var home = new Stage(new() { Seed = 1, Data = folder });
        home.Service<Web>().IsPatient = true;
        return home;
    }

    public virtual void Dispose()
    {
        journal.Dispose();
        stage.Dispose();
        server.DisposeAsync().AsTask().Wait();
    }

    protected static GameManager Hub => GameManager.Instance;

    /// <summary>A player with one hero, who is known at the far end.</summary>
    protected static string SignIn()
    {
        Hub.LoadPlayerCreated();
        if (Hub.dataPlayerCreated.NumberSlotCreated == 0) Hub.CreateHero(0, "Madder");
        Hub.SelectPlayerStartGame(0);
        (Hub.dataPlayerCreated.isLoggedGoogle, Hub.dataPlayerCreated.idGoogle) = (true, Account.Instance.id);
        Stage.Current.Service<Settings>().SetText(UtilityGame.KeyIdUser, Account.Instance.id);
        return Hub.currentDataPlayer!.GetPVPId();
    }

    /// <summary>Lets the game go on until something is so. Half a minute of the game can take long on a busy machine; but if nothing has been on its
    /// way for an hour of the game, it will never come.</summary>
    protected void Until(Func<bool> so, double seconds = 180, Stage? where = null)
    {
        where ??= stage;
        const int hour = 3600, moment = 10;                // the far end may still be writing something down
        var (web, patience, began) = (where.Service<Web>(), Stopwatch.StartNew(), where.Clock.RealNow);
        var (heard, silence) = (began, Stopwatch.StartNew());
        while (!so())
        {
            if (patience.Elapsed.TotalSeconds > seconds || where.Clock.RealNow - heard > hour && silence.Elapsed.TotalSeconds > moment)
                throw new TimeoutException($"Not within {where.Clock.RealNow - began:0} s of the game, with {web.PendingRequests} questions on the way. The server said: {string.Join(" | ", Said())}. The game wrote: {string.Join(" | ", journal.TakeLast(10))}");
            where.Update();
            if (web.PendingRequests == 0 && !where.Service<LocalServer>().IsStarting) continue;
            heard = where.Clock.RealNow;
            silence.Restart();
            Thread.Sleep(1);
        }
    }

    string[] Said()
    {
        lock (said) return [.. said.TakeLast(10)];
    }

    /// <summary>Asks something and waits for its answer, which must come once.</summary>
    protected T Answer<T>(Action<Action<T>> ask)
    {
        var answers = new List<T>();
        ask(answers.Add);
        Until(() => answers.Count > 0);
        return Assert.Single(answers);
    }

    /// <summary>The same for answers of two parts.</summary>
    protected (A, B) Answer<A, B>(Action<Action<A, B>> ask) => Answer<(A, B)>(done => ask((a, b) => done((a, b))));
}
