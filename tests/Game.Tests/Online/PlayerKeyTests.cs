/*
 * Checks that a player's account key proves who he is to a game server, without letting one server
 * use what it hears against another. Visit plays the honest client: it starts a second game in a
 * folder, registers a name and returns the server's answer. UseOtherKey plays the impostor,
 * posting the same player number with a key of the test's choice. Both return the er code, which
 * the tests compare with Accepted or Rejected. Key and Number come from the account file in the
 * shared folder, so a Visit must come before UseOtherKey.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Krelo.Boot;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Server;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Online;

/// <summary>Keys that servers receive, and how they identify players.</summary>
public sealed class PlayerKeyTests : ServerTest
{
    const int Accepted = 200, Rejected = 501;

    readonly string folder = Directory.CreateTempSubdirectory("player").FullName;

    public override void Dispose()
    {
        // The stage and the server are shut down before the folder is removed.
        base.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>Proxy that forwards and records all traffic.</summary>
    sealed class RecordingProxy : IDisposable
    {
        /// <summary>
        /// Port 0 lets the system pick a free port, so Address is only meaningful after Start.
        /// </summary>
        readonly TcpListener listener = new(IPAddress.Loopback, 0);
        /// <summary>
        /// Connections are served concurrently, so this is read and written under a lock on itself.
        /// </summary>
        readonly StringBuilder heard = new();
        readonly Uri to;

        public RecordingProxy(GameServer to)
        {
            this.to = new(to.Address);
            listener.Start();
            // Not awaited: the loop runs beside the test until Dispose stops the listener, which
            // makes the pending accept throw.
            _ = Serve();
        }

        public string Address => $"http://{listener.LocalEndpoint}";
        public string Heard { get { lock (heard) return heard.ToString(); } }
        public void Dispose() => listener.Stop();

        async Task Serve()
        {
            try
            {
                while (true) _ = Pass(await listener.AcceptTcpClientAsync());
            }
            catch (Exception error) when (error is SocketException or ObjectDisposedException or InvalidOperationException) { }
        }

        async Task Pass(TcpClient guest)
        {
            try
            {
                using var server = new TcpClient(to.Host, to.Port);
                using var _ = guest;
                // Answers flow back while the loop below is still forwarding requests. Only the
                // requests are recorded.
                var back = server.GetStream().CopyToAsync(guest.GetStream());
                var piece = new byte[1 << 16];
                // A read of zero bytes means that the guest has finished sending, and ends the
                // loop.
                while (await guest.GetStream().ReadAsync(piece) is > 0 and var length)
                {
                    // Latin1 turns each byte into one character, so a header split between two
                    // pieces is joined intact. Recording before forwarding ensures that an
                    // answered request has already been heard.
                    lock (heard) heard.Append(Encoding.Latin1.GetString(piece, 0, length));
                    await server.GetStream().WriteAsync(piece.AsMemory(0, length));
                }
                // Passes on the end of the requests, so that the server can close its side and the
                // copy of the answers can finish before both connections are disposed.
                server.Client.Shutdown(SocketShutdown.Send);
                await back;
            }
            catch (Exception error) when (error is IOException or SocketException) { }
        }
    }

    /// <summary>
    /// Splits the server's address list: the first entry becomes the current address, the others
    /// the former ones.
    /// </summary>
    static Invitation Invitation(GameServer server) =>
        new() { address = server.Addresses[0], before = server.Addresses[1..], password = server.Secrets.Password, phrase = server.Secrets.Phrase };

    /// <summary>Starts the game with an invitation, and registers a name.</summary>
    int Visit(Invitation card, string name = "Umber", string? game = null)
    {
        // Replaces the invitation of an earlier visit. The account file in the folder stays, so
        // repeated visits are made by the same player.
        File.WriteAllText(Path.Combine(game ?? folder, Krelo.Online.Invitation.FileName), Record.Write(card));
        using var home = CreateOtherGame(game ?? folder);
        GameParts.Register(home);
        Hub.LoadPlayerCreated();
        var guest = new SceneObject("server").Add<ServerManager>();
        guest.Init();
        int? answer = null;
        guest.CheckValidJoinPVP(Account.Instance.id + "0", name, er => answer = er);
        // Waits on the other game, because its request only proceeds while that stage is updated.
        Until(() => answer != null, where: home);
        return answer!.Value;
    }

    /// <summary>Sends a request for the player's id with another key.</summary>
    int UseOtherKey(string key, GameServer at)
    {
        // Bypasses ServerManager so that the "ow" header can hold anything. The password is the
        // right one, which leaves the key to decide the answer.
        var call = stage.Service<Web>().PostForm(at.Address + "/pvp/valid_join_pvp", [("id", Number + "0"), ("na", "Thief"), ("vs", "1.0.0"), ("pf", "0"),
            ("pa", at.Secrets.Password)], [("ow", key)], 120);
        Until(() => call.IsDone);
        return Record.Read<Error>(call.Text).er;
    }

    string Key => Record.Read<Account>(File.ReadAllText(Path.Combine(folder, Account.FileName))).key;
    /// <summary>
    /// The number depends on the phrase as well as the key, so it stays the same on servers started
    /// with the same secrets.
    /// </summary>
    string Number => PlayerKey.AccountNumberFor(Key, server.Secrets.Phrase);

    /// <summary>The operator of one server forwards requests to another, or claims to be its new address.</summary>
    [Fact]
    public void Key_heard_by_one_server_is_useless_on_another()
    {
        Assert.Equal(Accepted, Visit(Invitation(server)));
        using var relay = new RecordingProxy(server);
        // The card gives the relay as the current address and the real server as a former one,
        // which invites the game to show the relay its older key too.
        var lie = Invitation(server);
        lie.address = relay.Address;
        lie.before = [server.Address];
        Assert.Equal(Rejected, Visit(lie));
        // Takes the text from each "ow: " to the end of its line. The part before the first match
        // is no header and is skipped.
        var shown = relay.Heard.Split("ow: ")[1..].Select(rest => rest[..rest.IndexOf('\r')]).ToHashSet();
        Assert.NotEmpty(shown);
        // Tries each key alone and the header as a whole: "a b" gives "a", "b" and "a b".
        Assert.All(shown.SelectMany(keys => keys.Split(' ').Append(keys)), key => Assert.Equal(Rejected, UseOtherKey(key, server)));
        Assert.DoesNotContain(Key, relay.Heard);
        Assert.Equal(Accepted, Visit(Invitation(server)));
    }

    /// <summary>The server has moved twice, and the player uses only his account file on another machine.</summary>
    [Fact]
    public async Task Players_are_recognized_after_the_server_has_moved()
    {
        var data = Directory.CreateTempSubdirectory("server");
        var machine = Directory.CreateTempSubdirectory("machine");
        try
        {
            // The same folder and secrets make each start a continuation of the same server.
            Task<GameServer> Move() => GameServer.Start(new() { Folder = data.FullName, Secrets = server.Secrets });
            await using (var first = await Move()) Assert.Equal(Accepted, Visit(Invitation(first)));
            File.Copy(Path.Combine(folder, Account.FileName), Path.Combine(machine.FullName, Account.FileName));
            // The second server closes without seeing the player, so the third has to recognize a
            // key from two moves ago.
            await using (await Move()) { }
            await using var third = await Move();
            // The calls run from left to right: the stranger tries first, before the player has
            // shown the third server any key.
            Assert.Equal((Rejected, Accepted, Accepted), (UseOtherKey(new('x', 32), third), Visit(Invitation(third), game: machine.FullName), Visit(Invitation(third))));
            Assert.Equal(Rejected, UseOtherKey(PlayerKey.For(Key, third.Addresses[^1]), third));  // somebody else may use the former address now
        }
        finally
        {
            data.Delete(true);
            machine.Delete(true);
        }
    }

    /// <summary>Checking a key takes time, and a header can contain thousands.</summary>
    [Theory, InlineData(10, Accepted), InlineData(30, Rejected)]
    public async Task Number_of_tried_old_keys_is_limited(int others, int expected)
    {
        Assert.Equal(Accepted, Visit(Invitation(server)));
        var data = Directory.CreateTempSubdirectory("server");
        try
        {
            await using (var first = await GameServer.Start(new() { Folder = data.FullName, Secrets = server.Secrets })) Visit(Invitation(first));
            await using var moved = await GameServer.Start(new() { Folder = data.FullName, Secrets = server.Secrets });
            var old = PlayerKey.For(Key, moved.Addresses[^1]);
            // The old key is sent in a form bound to the new address, encrypted with its own
            // digest.
            var covered = PlayerKey.EncryptOrDecrypt(old, PlayerKey.Digest(old), moved.Addresses[0]);
            // The covered key comes after the fillers. With 10 of them it is the 11th old key and
            // must still be tried; with 30 it is the 31st and must not be reached.
            Assert.Equal(expected, UseOtherKey($"{PlayerKey.For(Key, moved.Addresses[0])} {string.Concat(Enumerable.Repeat("0A ", others))}{covered}", moved));
        }
        finally { data.Delete(true); }
    }

    [Fact]
    public async Task Player_number_of_another_server_cannot_be_claimed()
    {
        await using var other = await GameServer.Start(new());
        Assert.Equal(Accepted, Visit(Invitation(server)));
        // The stranger may take the number on the other server, where it is unknown. The player is
        // still accepted there afterwards, since another phrase gives him another number.
        Assert.Equal((Accepted, Accepted), (UseOtherKey(new('x', 32), other), Visit(Invitation(other))));
    }
}
