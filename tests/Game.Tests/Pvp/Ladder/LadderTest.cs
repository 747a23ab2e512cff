/*
 * Prepares a signed-in hero in a menu whose requests pass through a local proxy on their way to
 * the test server. The constructor starts the proxy, points the game at it and enters the menu;
 * tests then call OpenLadder and advance the game frame by frame. The proxy notes each route and
 * either returns a replacement text or forwards the request. It works on other threads than the
 * test, so its two collections are concurrent ones.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Pvp;
using Krelo.Ui;

namespace Krelo.Tests.Pvp;

/// <summary>Base for tests of the Ladder. A proxy before the real server can return other answers, or garbage.</summary>
public abstract class LadderTest : ServerTest
{
    protected const int Level = 40;
    protected readonly AnswerReplacingProxy proxy;

    /// <summary>
    /// Looked up at each use, because EnterMenu loads the scene anew and a kept reference would
    /// point to the old window.
    /// </summary>
    protected ControlUILadder Ladder => Menu.GetPanelControl<ControlUILadder>(TypeWindowInMainMenu.Ladder)!;
    protected static PanelController Menu => PanelController.Instance!;
    protected static DataPlayer Hero => Hub.currentDataPlayer!;
    protected static ResourcesUtil Wallet => ResourcesUtil.Instance;
    /// <summary>Text of the open message; empty without one.</summary>
    protected static string NotificationText =>
        PopupManager.Instance.IsNotificationOpening ? PopupManager.Instance.controlNotification.Object.Find("text")!.Get<Label>()!.Text : "";

    protected LadderTest()
    {
        // The base class has already started the server. The hosts must be set before SignIn, so
        // that the proxy sees the requests from the start, and the hero can be changed once he is
        // signed in.
        proxy = new(server.Address);
        Config.Instance.SetHosts(proxy.Address);
        PopupManager.Instance.Init();
        SignIn();
        Hub.UpdateLevelPlayer(Level, 0);
        Hero.namePVP = Hero.Name = "Pip Oddsock";
        stage.Scenes.Register("street", () => new SceneObject("street").Add<PanelController>());
        EnterMenu();
    }

    public override void Dispose()
    {
        // The proxy goes last, so it is still there while the base class shuts down.
        base.Dispose();
        proxy.Dispose();
    }

    /// <summary>Enters the main menu, as after a match.</summary>
    protected void EnterMenu()
    {
        stage.Scenes.Load("street");
        stage.Update();
        stage.Update();
    }

    /// <summary>Opens the Ladder, and waits until it is there or a message is shown.</summary>
    protected void OpenLadder()
    {
        Ladder.CheckToOpen();
        int calm = 0;                                                             // an answer may lead to the next request
        // Counts checks in a row without a pending request or the waiting window; either one sets
        // the count back to 0. More than 90 are needed, so a short gap between two requests
        // doesn't end the wait.
        Until(() => (calm = stage.Service<Web>().PendingRequests == 0 && !PopupManager.Instance.controlUIWaiting.IsWaiting ? calm + 1 : 0) > 90, 60);
    }

    protected void RunFor(float seconds)
    {
        // A second is 60 updates, so 0.5 makes 30 of them. This is game time and passes as fast as
        // the updates run.
        for (int i = 0; i < seconds * 60; i++) stage.Update();
    }

    protected T View<T>() where T : class => stage.FindAll<T>().First();
}

/// <summary>A proxy between the game and its server that can replace some answers.</summary>
public sealed class AnswerReplacingProxy : IDisposable
{
    readonly HttpListener listener;
    readonly HttpClient server;

    public string Address { get; }
    /// <summary>Answers that replace those of the server, by route.</summary>
    public readonly ConcurrentDictionary<string, string> Replacements = [];
    /// <summary>
    /// Holds replaced and forwarded requests alike and isn't emptied, so counts are totals since
    /// the proxy was made.
    /// </summary>
    public readonly ConcurrentQueue<string> RequestedRoutes = [];

    public AnswerReplacingProxy(string server)
    {
        this.server = new() { BaseAddress = new(server) };
        (listener, Address) = Open();
        _ = Serve();
    }

    /// <summary>Opens a free port. Another process may take it in between, so this is tried several times.</summary>
    static (HttpListener, string) Open()
    {
        // Ten attempts, with left going from 9 to 0. At 0 the filter below no longer matches and
        // the exception reaches the caller.
        for (int left = 9; ; left--)
        {
            // Port 0 lets the system choose a free one. The listener has to be stopped before
            // HttpListener can take over its port.
            var free = new TcpListener(IPAddress.Loopback, 0);
            free.Start();
            var address = $"http://127.0.0.1:{((IPEndPoint)free.LocalEndpoint).Port}";
            free.Stop();
            var listener = new HttpListener();
            // HttpListener demands a slash at the end of a prefix; the returned address goes
            // without it.
            listener.Prefixes.Add(address + "/");
            try
            {
                listener.Start();
                return (listener, address);
            }
            catch (HttpListenerException) when (left > 0) { }
        }
    }

    public int Count(string route) => RequestedRoutes.Count(asked => asked == route);

    async Task Serve()
    {
        // Answers aren't awaited, so a slow one doesn't hold up the next request. Dispose closes
        // the listener, which makes the pending wait throw and so ends the loop.
        try
        {
            while (true) _ = Answer(await listener.GetContextAsync());
        }
        catch (Exception error) when (error is HttpListenerException or ObjectDisposedException) { }
    }

    async Task Answer(HttpListenerContext call)
    {
        var route = call.Request.Url!.AbsolutePath;
        RequestedRoutes.Enqueue(route);
        var body = new MemoryStream();
        await call.Request.InputStream.CopyToAsync(body);
        // A replaced request doesn't reach the server, whose data therefore stays as it was.
        var text = Replacements.TryGetValue(route, out var said) ? Encoding.UTF8.GetBytes(said) : await Forward(call.Request, route, body.ToArray());
        await call.Response.OutputStream.WriteAsync(text);
        call.Response.Close();
    }

    async Task<byte[]> Forward(HttpListenerRequest call, string route, byte[] body)
    {
        // The route is relative to the server's BaseAddress. A GET goes without content.
        using var question = new HttpRequestMessage(new(call.HttpMethod), route) { Content = call.HttpMethod == "GET" ? null : new ByteArrayContent(body) };
        question.Content?.Headers.TryAddWithoutValidation("Content-Type", call.ContentType);
        // Of the request headers just these four are passed on, where present. Another one that
        // the server needs has to be added here.
        foreach (var name in new[] { "ow", "tr", "dt", "hs" })
            if (call.Headers[name] is { } value) question.Headers.TryAddWithoutValidation(name, value);
        using var answer = await server.SendAsync(question);
        // Only the body is handed back; the codes the tests work with are the er values inside it.
        return await answer.Content.ReadAsByteArrayAsync();
    }

    public void Dispose()
    {
        listener.Close();
        server.Dispose();
    }
}
