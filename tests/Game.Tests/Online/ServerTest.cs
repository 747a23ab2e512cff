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

    /// <summary>Many tests hold a thread while they wait for servers that want some, too.</summary>
    static ServerTest() => ThreadPool.SetMinThreads(100, 100);

    protected ServerTest()
    {
        GameParts.Register(stage);
        server = GameServer.Start(new() { Facts = Facts.Find(), Clock = () => now, Say = line => { lock (said) said.Add(line); } }).GetAwaiter().GetResult();
        client = Connect();
    }

    protected ServerManager Connect()
    {
        var client = new SceneObject("server").Add<ServerManager>();
        client.Meet(server.Address, new() { password = server.Secrets.Password, passwordCrypt = server.Secrets.Phrase, consoleKey = server.Secrets.ConsoleKey });
        return client;
    }

    public virtual void Dispose()
    {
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

    /// <summary>Lets the game go on until something is so.</summary>
    protected void Until(Func<bool> so, double seconds = 20, Stage? where = null)
    {
        for (var patience = Stopwatch.StartNew(); !so(); Thread.Sleep(1))
        {
            if (patience.Elapsed.TotalSeconds > seconds) throw new TimeoutException();
            (where ?? stage).Update();
        }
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
