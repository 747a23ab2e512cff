/*
 * Tests how the server shares scarce disk space among backups: who is refused, how many older
 * copies stay, and whose data is deleted first. The constructor starts a separate GameServer,
 * which reads the time from now and the free space from left, so a test steers it by changing
 * these fields. Requests go through Ask, and Register and SendBackup build on it. The inherited
 * client is connected to this server because it makes the headers of signed requests.
 */
using Krelo.Server;
using Microsoft.Data.Sqlite;

namespace Krelo.Tests.Online;

/// <summary>Limits for backups, which take most of a server's disk space.</summary>
public sealed class DiskSpaceTests : ServerTest
{
    /// <summary>An established player, who has played on five days.</summary>
    const int EstablishedPlayer = 500;

    readonly string folder = Directory.CreateTempSubdirectory("server").FullName;
    readonly GameServer limitedServer;
    readonly HttpClient web = new();
    /// <summary>
    /// In bytes. The start value means no shortage. It stays as a test sets it, even after the
    /// server has deleted something.
    /// </summary>
    long left = long.MaxValue;

    /// <summary>The game is single-threaded, so nothing is awaited.</summary>
    public DiskSpaceTests()
    {
        // The functions read the fields at each call, so a later change of now moves the clock and
        // the uptime together.
        limitedServer = GameServer.Start(new() { Folder = folder, PublicAddress = "https://sagas.example.org", Clock = () => now,
            Uptime = () => now - DateTime.UnixEpoch, FreeSpace = () => left, Log = serverLog.Add }).GetAwaiter().GetResult();
        client.Connect(limitedServer.Address, new() { password = limitedServer.Secrets.Password, passwordCrypt = limitedServer.Secrets.Phrase });
        for (int evening = 0; evening < 5; evening++, now = now.AddDays(1)) Register(EstablishedPlayer);
    }

    public override void Dispose()
    {
        limitedServer.DisposeAsync().AsTask().Wait();
        web.Dispose();
        Directory.Delete(folder, true);
        base.Dispose();
    }

    static string Account(int player) => $"{200_000_000_000 + player}";

    /// <summary>
    /// Returns the body of a successful reply and otherwise the status as text, such as 429, so a
    /// test compares a string in both cases. A refusal can also come with a successful status, as
    /// er in the body. The parameter from is the address that the server is told, and keyOf sends
    /// the key of another player.
    /// </summary>
    string Ask(string route, int player, string from, Dictionary<string, string> form, string? signed = null, int? keyOf = null)
    {
        using var request = new HttpRequestMessage(HttpMethod.Post, limitedServer.Address + route) { Content = new FormUrlEncodedContent(form) };
        if (signed != null)
            foreach (var (name, value) in client.GetDataHeader(signed)) request.Headers.Add(name, value);
        request.Headers.Add("ow", $"the-key-of-player-number-{keyOf ?? player}");
        request.Headers.Add("X-Forwarded-For", from);
        using var reply = web.Send(request);
        return reply.IsSuccessStatusCode ? new StreamReader(reply.Content.ReadAsStream()).ReadToEnd() : $"{(int)reply.StatusCode}";
    }

    void Register(int player) => Assert.Equal("{\"er\":200}", Ask("/pvp/valid_join_pvp", player, $"203.0.113.{player % 250}",
        new() { ["id"] = Account(player) + "0", ["na"] = $"Player {player}", ["pa"] = limitedServer.Secrets.Password }));

    /// <summary>
    /// Packs three entries, of which only a holds the text. The same packed string is sent and
    /// signed.
    /// </summary>
    string SendBackup(int player, string inside, string from, int? keyOf = null, int edition = 0)
    {
        var game = CompressedText.Pack($"{{\"listDataSaving\":[{string.Join(',', "abc".Select(key => $"{{\"key\":\"{key}\",\"value\":\"{{{(key == 'a' ? inside : "")}}}\"}}"))}]}}");
        return Ask("/backup/backup_data", player, from, new()
            { ["id"] = Account(player), ["bv"] = $"{edition}", ["vd"] = "-1000", ["dt"] = game }, game, keyOf);
    }

    /// <summary>
    /// 150,000 bytes give 200,000 letters of Base64 without padding, which the tests cut to the
    /// length they need. They are random, so that packing can't make them small, and the number as
    /// seed makes them repeatable.
    /// </summary>
    static string RandomText(int number)
    {
        var random = new byte[150_000];
        new Random(number).NextBytes(random);
        return Convert.ToBase64String(random);
    }

    [Fact]
    public void Backups_of_newcomers_are_limited_per_address_and_day()
    {
        (int Taken, string End) Fill(int first, string from, int letters = 200_000)
        {
            // Two editions for each player: try 5 is edition 1 of player first + 2. Ends at the
            // first refusal. An empty text means that none came, which fails the tests below.
            for (int taken = 0; taken < 200; taken++)
                if (SendBackup(first + taken / 2, RandomText(taken)[..letters], from, edition: taken % 2) is var answer && !answer.Contains("\"er\":200"))
                    return (taken, answer);
            return (200, "");
        }
        // 16,777,216 spaces pack into very little, so this must be refused for its unpacked size.
        Assert.Equal("{\"er\":404}", SendBackup(0, new string(' ', 16 << 20), "203.0.113.7"));
        var (taken, end) = Fill(1, "203.0.113.7");
        Assert.Equal("429", end);
        Assert.InRange(taken, 60, 150);
        Assert.Contains("\"er\":200", SendBackup(100, "", "203.0.113.8"));
        Assert.Contains("\"er\":200", SendBackup(101, "", "203.0.113.7"));  // there is still space for a usual game
        for (int home = 9; home < 20; home++)              // but not for many from each address
            Assert.Contains(Fill(200 * home, $"203.0.113.{home}", home < 15 ? 200_000 : 20_000).End, (string[])["429", "507"]);
        Assert.Contains("\"er\":200", SendBackup(102, RandomText(0)[..20_000], "203.0.113.30"));  // other addresses still have some space
        Assert.Contains("\"er\":200", SendBackup(EstablishedPlayer, RandomText(1), "203.0.113.7"));  // established players are not limited
        Assert.Equal("507", SendBackup(600, RandomText(2), "203.0.113.11", keyOf: EstablishedPlayer));  // the key of another player doesn't help
        Assert.Single(serverLog, line => line.Contains("Backups of newcomers"));  // logged only once a day
    }

    /// <summary>Large backups leave fewer older ones.</summary>
    [Theory, InlineData(40_000, 5), InlineData(200_000, 1)]
    public void Established_player_has_room_for_several_usual_backups(int letters, int kept)
    {
        for (int copy = 0; copy < 7; copy++) Assert.Contains("\"er\":200", SendBackup(EstablishedPlayer, RandomText(copy)[..letters], "203.0.113.7"));
        using var line = new SqliteConnection($"Data Source={Path.Combine(folder, "server.db")};Pooling=False");
        line.Open();
        using var count = line.CreateCommand();
        // Nobody else has sent a backup, so all rows are his.
        count.CommandText = "select count(*) from copy";
        Assert.Equal((long)kept, count.ExecuteScalar());
    }

    /// <summary>SQLite doesn't detect a changed letter.</summary>
    [Fact]
    public void Damaged_backup_falls_back_to_the_previous_one()
    {
        string Restore() => Ask("/backup/restore_data", EstablishedPlayer, "203.0.113.7", new() { ["id"] = Account(EstablishedPlayer), ["bv"] = "0" }, Account(EstablishedPlayer));
        foreach (var game in new[] { "first", "second", "third" }) SendBackup(EstablishedPlayer, game, "203.0.113.7");
        using (var line = new SqliteConnection($"Data Source={Path.Combine(folder, "server.db")};Pooling=False"))
        {
            line.Open();
            using var damage = line.CreateCommand();
            // Changes letter 31 of versions 2 and 3 and keeps the length. An A becomes B and
            // anything else A, so the letter differs in every case.
            damage.CommandText = "update copy set text=substr(text, 1, 30) || iif(substr(text, 31, 1)='A', 'B', 'A') || substr(text, 32) where version>1";
            Assert.Equal(2, damage.ExecuteNonQuery());
        }
        Assert.Contains("\"vd\":1,", Restore());
        // Counts on from version 1, the last readable one.
        Assert.Contains("\"vd\":2,", SendBackup(EstablishedPlayer, "fourth", "203.0.113.7"));
    }

    [Fact]
    public void Backups_of_longest_absent_newcomers_are_deleted_first()
    {
        const int Often = 1, Today = 4, Crowd = 100;
        List<int> here = [EstablishedPlayer, Often, 2, 3, Today, Crowd, Crowd + 1], gone = [];
        void Come(int player)
        {
            if (player < Crowd) Register(player);             // the others only send backups
            Assert.Contains("\"er\":200", SendBackup(player, RandomText(player), $"203.0.113.{player % 250}"));
            now = now.AddMinutes(5);
        }
        void Look()
        {
            now = now.AddMinutes(2);
            // Adds those who can't restore any more, so gone shows the order of deletion from look
            // to look; within one look it is the order of here. Except reads gone, so ToList must
            // finish the query before the list grows.
            gone.AddRange(here.Except(gone).Where(player => !Ask("/backup/restore_data", player, "203.0.113.7",
                new() { ["id"] = Account(player), ["bv"] = "0" }, Account(player)).Contains("\"er\":200")).ToList());
        }

        foreach (int player in (int[])[EstablishedPlayer, Often, 2, Crowd, Crowd + 1, 3]) Come(player);
        now = now.AddDays(2);
        Come(Often);
        Come(Today);
        left = 50 << 20;
        Look();
        Assert.Empty(gone);                                // deleting wouldn't help, since other files fill the disk
        for (left = 150 << 20; left > 140 << 20; left -= 200 << 10) Look();
        // The two who never registered go before 2, though he sent his backup earlier. Often was
        // the first newcomer but has come again, so he stays.
        Assert.Equal([Crowd, Crowd + 1, 2, 3], gone);
        Assert.Contains("\"er\":200", SendBackup(EstablishedPlayer, RandomText(1), "203.0.113.7"));
    }

    /// <summary>Otherwise an attacker's accounts would be cleaned up again every day, before the data of others.</summary>
    [Fact]
    public void Accounts_of_hidden_players_are_deleted_when_the_disk_is_almost_full()
    {
        const int Newcomer = 1, Hidden = 100;
        Register(Newcomer);
        SendBackup(Hidden, "", "203.0.113.7");             // has never played
        SendBackup(EstablishedPlayer, RandomText(1), "203.0.113.7");
        left = (144 << 20) + 450_000;                      // deleting helps, but never enough
        for (int day = 0; day < 20; day++, now = now.AddDays(1)) Register(EstablishedPlayer);
        // Hidden is missing. The first line of the file is skipped, and the first twelve
        // characters of the others are the account.
        Assert.Equal([Account(Newcomer), Account(EstablishedPlayer)],
            File.ReadLines(Path.Combine(folder, "owners.txt")).Skip(1).Select(line => line[..12]));
    }
}
