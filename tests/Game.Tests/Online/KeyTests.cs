/*
 * Follows a player's key from his game to one or more servers and checks who hears it and who lets
 * him in. Visit starts a whole game on a folder with a server card and asks for a name, as a real
 * player would, while Show sends a given key directly. Relay stands between game and server,
 * records what the game sends and can hide a route. MakePlayer has to run before Player or Show,
 * because both depend on the account file it leaves in the folder.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Server;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Online;

/// <summary>What servers hear of a player's key, and how they know him by it.</summary>
public sealed class KeyTests : ServerTest
{
    /// <summary>
    /// The er codes of the name check: let in, or turned away because the key doesn't fit.
    /// </summary>
    const int In = 200, Out = 501;

    readonly string folder = Directory.CreateTempSubdirectory("player").FullName;

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>Passes all on to a server as it comes, and remembers it.</summary>
    sealed class Relay : IDisposable
    {
        /// <summary>
        /// Port 0 lets the system choose a free port, which Address reads after the start.
        /// </summary>
        readonly TcpListener door = new(IPAddress.Loopback, 0);
        /// <summary>
        /// Several connections may write while the test reads, so access goes through a lock.
        /// </summary>
        readonly StringBuilder heard = new();
        readonly Uri to;
        /// <summary>
        /// Replaced in what the game sends by as many x, so that lengths stay right and the server
        /// finds no such route. The default is a text that requests aren't expected to contain.
        /// </summary>
        readonly string forgets;

        /// <param name="forgets">A route that the server there doesn't have.</param>
        public Relay(GameServer to, string forgets = "nothing at all")
        {
            (this.to, this.forgets) = (new(to.Address), forgets);
            door.Start();
            _ = Serve();
        }

        public string Address => $"http://{door.LocalEndpoint}";
        public string Heard { get { lock (heard) return heard.ToString(); } }
        public void Dispose() => door.Stop();

        /// <summary>
        /// Runs until Dispose stops the listener, which ends the pending accept with one of the
        /// caught exceptions. Pass isn't awaited, so connections are served side by side.
        /// </summary>
        async Task Serve()
        {
            try
            {
                while (true) _ = Pass(await door.AcceptTcpClientAsync());
            }
            catch (Exception error) when (error is SocketException or ObjectDisposedException or InvalidOperationException) { }
        }

        async Task Pass(TcpClient guest)
        {
            try
            {
                using var server = new TcpClient(to.Host, to.Port);
                using var _ = guest;
                // Replies are copied by a task of their own, as both directions have to flow at
                // the same time.
                var back = server.GetStream().CopyToAsync(guest.GetStream());
                var piece = new byte[1 << 16];
                while (await guest.GetStream().ReadAsync(piece) is > 0 and var length)
                {
                    // Latin-1 turns each byte into one character and back, so bodies of any
                    // content pass unchanged. The replacement looks at one piece at a time, so a
                    // hidden route has to lie within a single piece.
                    var text = Encoding.Latin1.GetString(piece, 0, length);
                    lock (heard) heard.Append(text);
                    await server.GetStream().WriteAsync(Encoding.Latin1.GetBytes(text.Replace(forgets, new('x', forgets.Length))));
                }
                // The guest has finished sending. Closing just this direction tells the server so,
                // while the rest of its reply can still come back.
                server.Client.Shutdown(SocketShutdown.Send);
                await back;
            }
            catch (Exception error) when (error is IOException or SocketException) { }
        }
    }

    /// <summary>Somebody who was led to an address asks for his name there.</summary>
    int Visit(string address, string? game = null)
    {
        // The card bears the real server's password and phrase whatever the address, so a relay
        // looks genuine to the game. Another game folder can be given to play on another machine.
        File.WriteAllText(Path.Combine(game ?? folder, ServerCard.FileName),
            Record.Write(new ServerCard { address = address, password = server.Secrets.Password, phrase = server.Secrets.Phrase }));
        using var home = Home(game ?? folder);
        GameParts.Register(home);
        Hub.LoadPlayerCreated();
        var guest = new SceneObject("server").Add<ServerManager>();
        guest.Init();
        int? answer = null;
        guest.CheckValidJoinPVP(Account.Instance.id + "0", "Umber", er => answer = er);
        Until(() => answer != null, where: home);
        Account.TieGame();
        return answer!.Value;
    }

    /// <summary>The same with a key that somebody has heard, or as an older game did it.</summary>
    int Show(string key, string address)
    {
        // The key goes into the header exactly as given, without the steps that a game takes with
        // it.
        var call = stage.Service<Web>().PostForm(address + "/pvp/valid_join_pvp", [("id", Player.id + "0"), ("na", "Umber"), ("vs", "1.0.0"), ("pf", "0"),
            ("pa", server.Secrets.Password)], [("ow", key)], 120);
        Until(() => call.IsDone);
        return Record.Read<Error>(call.Text).er;
    }

    /// <summary>
    /// Read from the file at each use, so it shows what the last game left there.
    /// </summary>
    Account Player => Record.Read<Account>(File.ReadAllText(Path.Combine(folder, Account.FileName)));

    void MakePlayer()
    {
        using var home = Home(folder);
        // Reading the instance is what creates the account and its file.
        _ = Account.Instance;
    }

    /// <summary>Even if he answers all that the other one would.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Whoever_leads_a_player_to_his_server_can_do_nothing_in_his_name_on_another(bool isOfOlderGame)
    {
        MakePlayer();
        // The server has to know the player first, otherwise it would have no key to compare
        // others with.
        Assert.Equal(In, isOfOlderGame ? Show(Player.key, server.Address) : Visit(server.Address));
        using var relay = new Relay(server);
        // The relay passes everything on to the very server that knows him, and still he is turned
        // away: what his game shows depends on the address it was led to.
        Assert.Equal(Out, Visit(relay.Address));
        // Each part after the first begins with a key and runs to the end of its header line. The
        // set must not be empty, or the check of all keys would pass without testing one.
        var keys = relay.Heard.Split("ow: ")[1..].Select(rest => rest[..rest.IndexOf('\r')]).ToHashSet();
        Assert.NotEmpty(keys);
        Assert.All(keys, key => Assert.Equal(Out, Show(key, server.Address)));
        Assert.DoesNotContain(Player.key, relay.Heard);
        // The detour must not spoil his access to the real server.
        Assert.Equal(In, Visit(server.Address));
    }

    /// <summary>Whichever was new first, and though he brought only his account along to another machine.</summary>
    [Fact]
    public async Task A_player_is_known_wherever_his_server_moves_and_whatever_game_he_has()
    {
        var data = Directory.CreateTempSubdirectory("server");
        var machine = Directory.CreateTempSubdirectory("machine");
        try
        {
            // Servers started here share data and secrets. Each is stopped before the next one
            // starts, so what the next knows comes from the folder.
            Task<GameServer> Move() => GameServer.Start(new() { Folder = data.FullName, Secrets = server.Secrets });
            MakePlayer();
            // Copied before any visit, so the second machine has the account and no other trace of
            // earlier play.
            File.Copy(Path.Combine(folder, Account.FileName), Path.Combine(machine.FullName, Account.FileName));
            await using (var first = await Move()) Assert.Equal(In, Show(Player.key, first.Address));
            // The first server heard the bare key, so this one must accept both the newer way and
            // the bare key, and still refuse a made-up one.
            await using (var second = await Move())
                Assert.Equal((In, In, Out), (Visit(second.Address), Show(Player.key, second.Address), Show(new('x', 32), second.Address)));
            await using (var third = await Move()) Assert.Equal((In, In), (Show(Player.key, third.Address), Visit(third.Address, machine.FullName)));
        }
        finally
        {
            data.Delete(true);
            machine.Delete(true);
        }
    }

    /// <summary>An older server knows the key that older games told it. It hears that one until it is a newer one, and nobody else does.</summary>
    [Fact]
    public void A_newer_game_gets_on_with_an_older_server()
    {
        MakePlayer();
        Assert.Equal(In, Show(Player.key, server.Address));
        using var older = new Relay(server, forgets: "check_key");
        using (var home = Home(folder))
        {
            // Puts the settings into the state that an older game leaves: its key was told at this
            // address. They are flushed because the next visit reads them in a new game on the
            // same folder.
            var settings = home.Service<Settings>();
            settings.SetText(UtilityGame.KeyIdUser, Account.Instance.id);
            settings.SetText(Account.KeyCopiesAt, older.Address);
            settings.Remove(Account.KeyToldAt);            // no older game has written that
            settings.Flush();
        }
        // The second visit finds what the first has left in the folder, and has to be let in as
        // well.
        Assert.Equal((In, In), (Visit(older.Address), Visit(older.Address)));

        // This one lacks the route too, but the settings don't name it, so the game must not fall
        // back to the bare key here.
        using var another = new Relay(server, forgets: "check_key");
        Assert.Equal((Out, Out), (Visit(another.Address), Visit(another.Address)));
        Assert.DoesNotContain(Player.key, another.Heard);
    }
}
