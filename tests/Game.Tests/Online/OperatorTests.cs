/*
 * Runs real servers on a temporary folder and checks that they survive damaged or missing files,
 * wrong clocks, restarts and wrong settings. Start launches a server within the test process, Ask
 * sends it one request, and Write and Read reach into its SQLite file directly, to prepare or
 * inspect data. StartProgram and StartError run the server as a separate program instead, where
 * its output and exit code matter. The field now is the clock of the servers launched by Start, so
 * changing it moves their time while they run. Folder and files outlive a server, so starting
 * another one in the same test acts as a restart.
 */
using System.Diagnostics;
using System.Net;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using Krelo.Server;
using Microsoft.Data.Sqlite;

namespace Krelo.Tests.Online;

/// <summary>Operation of a server: damaged files, wrong clocks, proxies and the admin console.</summary>
public sealed class OperatorTests : IDisposable
{
    /// <summary>
    /// A hero's id is the account's twelve digits plus one more digit, so Hero belongs to Account.
    /// The two keys stand for its owner and for somebody else.
    /// </summary>
    const string Owner = "the-key-of-the-owner-himself", Stranger = "the-key-of-a-perfect-stranger", Account = "123456789012", Hero = Account + "0";

    readonly string folder = Directory.CreateTempSubdirectory("server").FullName;
    readonly HttpClient web = new();
    DateTime now = new(2027, 3, 3, 12, 0, 0);

    public void Dispose()
    {
        web.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// Folder and clock are replaced whatever settings are passed, so tests name only what they
    /// change. The clock reads the field at each call, not its value at the start.
    /// </summary>
    Task<GameServer> Start(ServerSettings? settings = null) =>
        GameServer.Start((settings ?? new()) with { Folder = folder, Clock = () => now });

    /// <summary>
    /// Without a form this is a GET, otherwise a POST. The server's password is appended unless the
    /// form has its own "pa=", as console requests do with the console key. Any status other than
    /// 200 comes back as its number, so "403" is an HTTP status while {"er":501} is an answer of
    /// the game's protocol.
    /// </summary>
    async Task<string> Ask(GameServer server, string route, string? form = null, string key = Owner, (string, string)? header = null)
    {
        using var request = new HttpRequestMessage(form == null ? HttpMethod.Get : HttpMethod.Post, server.Address + route);
        if (form != null) request.Content = new StringContent(form.Contains("pa=") ? form : $"{form}&pa={server.Secrets.Password}",
            Encoding.UTF8, "application/x-www-form-urlencoded");
        request.Headers.Add("ow", key);
        if (header is var (name, value)) request.Headers.TryAddWithoutValidation(name, value);
        using var reply = await web.SendAsync(request);
        return reply.StatusCode == HttpStatusCode.OK ? await reply.Content.ReadAsStringAsync() : $"{(int)reply.StatusCode}";
    }

    static string Join(string name) => $"id={Hero}&na={name}&vs=1.0.0&pf=0";

    void Write(string command)
    {
        // Without pooling the file is really closed on return. A pooled connection would keep it
        // open and get in the way of tests that move, damage or delete it next.
        using var line = new SqliteConnection($"Data Source={Path.Combine(folder, "server.db")};Pooling=False");
        line.Open();
        using var write = line.CreateCommand();
        write.CommandText = command;
        write.ExecuteNonQuery();
    }

    long Read(string question, string file = "server.db")
    {
        using var line = new SqliteConnection($"Data Source={Path.Combine(folder, file)};Pooling=False");
        line.Open();
        using var read = line.CreateCommand();
        read.CommandText = question;
        // SQLite returns integers as long, so the question must yield a whole number in its first
        // column; text would fail at this cast.
        return (long)read.ExecuteScalar()!;
    }

    /// <summary>
    /// SQLite numbers pages from 1, so a table's root page starts at byte (page - 1) * 4096 with
    /// pages of 4096 bytes.
    /// </summary>
    long RootPage(string table) => Read($"select rootpage from sqlite_master where name='{table}'");
    long CountBackups(string file = "server.db") => Read("select count(*) from copy", file);

    [Fact]
    public async Task Damaged_database_keeps_accounts_with_their_owners()
    {
        await using (var server = await Start()) Assert.Equal("{\"er\":200}", await Ask(server, "/pvp/valid_join_pvp", Join("Umber")));
        // The copied game also records its owner's key, a second place that can tell whose account
        // this is when the account table is lost.
        Write($"insert into copy (account, edition, version, at, device, text, owner) select '{Account}', 0, 1, '', '', 'a game', key from account");
        // Each round destroys one table at its root, so its rows can't be reached, and then starts
        // the server anew. The second round damages the database that the first repair produced.
        foreach (var table in new[] { "account", "player" })
        {
            long page = RootPage(table);
            await using (var file = File.OpenWrite(Path.Combine(folder, "server.db")))
            {
                file.Position = (page - 1) * 4096;
                file.Write(new byte[4096]);
            }
            await using var again = await Start();
            // The other key is tried first: if the repair had forgotten the owner, this join would
            // take over the account, and the owner's join after it would fail.
            Assert.Equal("{\"er\":501}", await Ask(again, "/pvp/valid_join_pvp", Join("Thief"), Stranger));
            Assert.Equal("{\"er\":200}", await Ask(again, "/pvp/valid_join_pvp", Join("Umber")));
        }
        // One database was set aside per damaged table. Journal files beside them are left out of
        // the count.
        Assert.Equal(2, Directory.GetFiles(folder, "server.db.broken*").Count(file => !file.EndsWith("-wal") && !file.EndsWith("-shm")));
    }

    /// <summary>As after an interrupted copy or on a full disk.</summary>
    [Theory, InlineData(1), InlineData(4)]
    public async Task Truncated_database_keeps_all_backups_that_are_left(int pagesMissing)
    {
        await using (var server = await Start()) await Ask(server, "/pvp/valid_join_pvp", Join("Umber"));
        // Each random text becomes 3000 characters, so rows fill most of a page. The table zz is
        // written last and its 40 rows lie at the end of the file, where they take the cut of one
        // or four pages; all 90 backups lie before it and must survive.
        Write($"""
            with recursive n(i) as (select 1 union all select i+1 from n where i<90)
            insert into copy (account, edition, version, at, device, text, owner) select '{Account}', 0, i, '', '', hex(randomblob(1500)), key from account, n;
            create table zz (x); insert into zz with recursive n(i) as (select 1 union all select i+1 from n where i<40) select hex(randomblob(1500)) from n;
            """);
        await using (var file = File.OpenWrite(Path.Combine(folder, "server.db"))) file.SetLength(file.Length - pagesMissing * 4096);
        // Starting and stopping the server is enough to repair the file; the count below reads the
        // result directly.
        await using (await Start()) { }
        using var line = new SqliteConnection($"Data Source={Path.Combine(folder, "server.db")};Pooling=False");
        line.Open();
        using var count = line.CreateCommand();
        count.CommandText = "select count(*) from copy";
        Assert.Equal(90L, count.ExecuteScalar());
    }

    [Fact]
    public async Task Damaged_heroes_do_not_break_duels_or_the_ladder()
    {
        await using var server = await Start();
        var hero = Uri.EscapeDataString(CompressedText.Pack($"{{\"id\":\"{Hero}\",\"h\":1,\"l\":40}}"));
        // Two players have to exist for matching to find an opponent. The name is made from the
        // last three digits of the id, hence "Player 990" in the answer below.
        foreach (var (id, key) in new[] { (Hero, Owner), ("1234567890990", Stranger) })
            Assert.Equal("{\"er\":200}", await Ask(server, "/pvp/battle_end", $"id={id}&na=Player {id[^3..]}&lel=1020&wel=1020&bc=1&bw=1&dt={hero}", key));
        Write("update player set hero='damaged'");
        // The opponent is still found by name although his stored hero can't be unpacked.
        Assert.StartsWith("{\"er\":402,\"na\":\"Player 990\"", await Ask(server, "/pvp/matching", $"id={Hero}"));
        Assert.Equal("{\"er\":502}", await Ask(server, "/ladder/get_group", $"id={Hero}"));  // the game sends its hero again after this code
    }

    [Fact]
    public async Task Ladder_leaderboards_show_strength_growth_and_wins()
    {
        await using var server = await Start();
        await Ask(server, "/pvp/valid_join_pvp", Join("Umber"));
        int season = JsonDocument.Parse(await Ask(server, "/ladder/get_time_ladder")).RootElement.GetProperty("ss").GetInt32();
        // The values are chosen so that each figure can be told apart: strength 1300000, growth
        // 1300000 - 1000000 = 300000, 7 wins this season, and 7 + 4 = 11 wins over both. The trust
        // is raised because players with trust 0 are hidden.
        Write($"""
            update account set trust=3; update player set name='Umber', trust=3;
            insert into season (number, id, step, marks, wins, fights, beaten, rivals, people, power_first, power_last)
            values ({season}, '{Hero}', 999, 3, 7, 9, '', '', '', 1000000, 1300000), ({season - 1}, '{Hero}', 2, 1, 4, 5, '', '', '', 1, 1)
            """);
        // The list is packed JSON inside the "dt" of the outer JSON, so it is parsed twice, with
        // the unpacked size limited.
        var lists = JsonDocument.Parse(CompressedText.Unpack(JsonDocument.Parse(await Ask(server, "/ladder/get_leaderboard", "a=1")).RootElement.GetProperty("dt").GetString()!,
            CompressedText.MaxGame)!).RootElement;
        // The player has to lead all three lists, and every one must show the same figures.
        foreach (var list in (string[])["bpl", "wll", "bpcl"])
        {
            var first = lists.GetProperty(list).GetProperty("dt")[0];
            Assert.Equal("Umber 1300000 300000 7 11", string.Join(' ', ((string[])["na", "poh", "poch", "wi", "tw"]).Select(name => first.GetProperty(name).ToString())));
        }
    }

    [Fact]
    public async Task Database_backup_is_consistent_while_requests_run()
    {
        await using var server = await Start();
        await Ask(server, "/pvp/valid_join_pvp", Join("Umber"));
        // Fifty joins run at the same time as the backup, each changing the name, so that a plain
        // file copy could catch the database half written. Assert.Fail as the log makes any
        // message of the backup fail the test.
        var playing = Task.WhenAll(Enumerable.Range(0, 50).Select(turn => Ask(server, "/pvp/valid_join_pvp", Join("Umber " + turn))));
        Maintenance.BackUp(folder, Assert.Fail);
        await playing;
        using var line = new SqliteConnection($"Data Source={Path.Combine(folder, "server-copy.db")};Pooling=False");
        line.Open();
        using var read = line.CreateCommand();
        // If the integrity check reports damage, no row matches and the result is null. Which name
        // was current at the time of the backup is open, so only its beginning is compared.
        read.CommandText = "select name from player, pragma_integrity_check where integrity_check='ok'";
        Assert.StartsWith("Umber", (string)read.ExecuteScalar()!);
    }

    [Theory, InlineData("the end is gone"), InlineData("the front is written over"), InlineData("it is empty"), InlineData("it is gone")]
    public async Task Lost_data_come_back_from_the_database_backup(string damage)
    {
        // Ids are multiples of 777 padded to twelve digits, so the first is 000000000777, the
        // account that gets a newer version below. Each game takes 3000 characters, which makes
        // the file large enough to be damaged in part.
        const string Games300 = """
            with recursive n(i) as (select 1 union all select i+1 from n where i<300) insert into copy (account, edition, version, at, device, text, owner)
            select printf('%012d', 777*i), 0, 1, '', '', hex(randomblob(1500)), i from n;
            insert or ignore into account (id, key) select account, owner from copy;
            """;
        await using (await Start()) { }
        Write(Games300);
        Maintenance.BackUp(folder, Assert.Fail);
        // This version is added after the backup. It may be lost with the damaged file, which is
        // why both 300 and 301 games are accepted below.
        Write("insert into copy (account, edition, version, at, device, text, owner) select id, 0, 2, '', '', 'since then', key from account where id='000000000777'");
        var path = Path.Combine(folder, "server.db");
        if (damage == "it is gone") File.Delete(path);
        else
            await using (var file = File.OpenWrite(path))
                if (damage == "the end is gone") file.SetLength(file.Length * 9 / 10);
                else if (damage == "it is empty") file.SetLength(0);
                else
                {
                    // Skips the first two pages and clears 160 KiB, which is 40 pages of 4096
                    // bytes.
                    file.Position = 8192;
                    file.Write(new byte[160 << 10]);
                }
        var said = new List<string>();
        await using (await Start(new() { Log = said.Add })) { }
        // The log must give the time of the backup that was used, so that the operator knows from
        // when the data are.
        Assert.Contains(said, line => line.Contains($"{File.GetLastWriteTimeUtc(Path.Combine(folder, "server-copy.db")):yyyy-MM-dd HH:mm}"));
        Assert.All(Directory.GetFiles(folder, "*.broken"), file => Assert.Contains(said, line => line.Contains(Path.GetFileName(file))));
        Assert.InRange(CountBackups(), 300, 301);
        // The repaired database must be fit for another backup, and that one has to hold the games
        // as well.
        Maintenance.BackUp(folder, Assert.Fail);
        Assert.InRange(CountBackups("server-copy.db"), 300, 301);
    }

    [Fact]
    public async Task Database_backup_with_far_more_data_is_never_deleted()
    {
        await using (await Start()) { }
        var said = new List<string>();
        void Day(int games, int ofCrowd = 0)
        {
            // Replaces all accounts and games. Accounts up to the number of games get trust 3,
            // those beyond it get 0 and are the hidden crowd; each has one game.
            Write($"""
                delete from copy; delete from account;
                with recursive n(i) as (select 1 union all select i+1 from n where i<{games + ofCrowd}) insert into account (id, key, trust) select i, '', iif(i>{games}, 0, 3) from n;
                insert into copy select id, 0, 1, '', '', '', '' from account;
                """);
            Maintenance.BackUp(folder, said.Add);
        }
        Day(100, ofCrowd: 1000);
        Day(100);                                          // hidden players are no loss
        // 60 of 100 games is a loss, but not more than half: nothing is logged, and the backup
        // with 100 games is kept beside the new one.
        Day(60);                                           // as after an older backup was restored
        Assert.Empty(said);
        Assert.Equal([60, 100], Copies());
        // as if the backup were years old
        File.Move(Directory.GetFiles(folder, "server-copy-*").Single(), Path.Combine(folder, "server-copy-2020-02-02-0202.db"));
        // Each round dates the current backup to another day and then makes a new one, with 21 to
        // 32 games. This stands for twelve daily backups.
        for (int day = 1; day < 13; day++)
        {
            File.SetLastWriteTimeUtc(Path.Combine(folder, "server-copy.db"), new(2020, 3, day));
            Day(20 + day);
        }
        // Of the small backups seven remain, while the one with 100 games stays although its name
        // says it is the oldest.
        Assert.Equal((7, 100), (Copies().Count(games => games < 100), Copies().Max()));
        // The fall from 60 to 21 games is logged. The slow growth from 21 to 32 on the following
        // days adds no further message.
        Assert.Contains("less than half", Assert.Single(said));
        // The files come with full paths, which Path.Combine returns unchanged, so CountBackups
        // works for them too. The pattern covers the current backup and the older ones.
        long[] Copies() => [.. Directory.GetFiles(folder, "server-copy*.db").Select(file => CountBackups(file)).Order()];
    }

    /// <summary>Deleting all at once would delay requests and enlarge the journal.</summary>
    [Fact]
    public async Task Hidden_players_are_deleted_in_small_steps()
    {
        // Uptime follows the same field as the clock, so moving now also makes the server believe
        // that it has been running that long.
        await using var server = await Start(new() { Uptime = () => now - DateTime.UnixEpoch });
        await Ask(server, "/pvp/valid_join_pvp", Join("Umber"));
        // Ten hero rows share an account, because i/10 is an integer division. The players are
        // hidden, were last seen at the starting time, and each account has one friend row that
        // must disappear as well.
        Write($"""
            with recursive n(i) as (select 1 union all select i+1 from n where i<50000)
            insert into player (id, account, seen, hero) select 2000000000000+i, 200000000000+i/10, '20270303120000', hex(randomblob(300)) from n;
            insert into account (id, key, seen) select distinct account, '', seen from player where trust=0;
            insert into friend (account, person, at) select distinct account, 0, '' from player where trust=0;
            """);
        now = now.AddDays(40);
        var left = new List<long>();
        // Runs until one player is left, in steps of two minutes and for at most 200 rounds. The
        // empty list lets the first round begin.
        for (int minute = 0; minute < 200 && left is [] or [.., > 1]; minute++, now = now.AddMinutes(2))
        {
            await Ask(server, "/pvp/time");
            left.Add(Read("select count(*) from player"));
        }
        // The first step must delete something but not everything: of 50,001 players, between 2
        // and 50,000 are left.
        Assert.InRange(left[0], 2, 50_000);
        Assert.Equal(1, left[^1]);
        Assert.Equal(0, Read("select count(*) from friend"));
        // The journal may take at most 20 MiB although some 50,000 rows are deleted.
        Assert.InRange(new FileInfo(Path.Combine(folder, "server.db-wal")).Length, 0, 20 << 20);
    }

    /// <summary>Hidden accounts would slow down every start for ever. Others know the ids of visible players, and could take them over.</summary>
    [Fact]
    public async Task Only_hidden_accounts_without_a_backup_end_after_a_month()
    {
        // Accounts 0 to 31 come from one address on the same day. The first 30 become visible; 30
        // and 31 are hidden, but 31 gets a backup. Account 100 only asks for a gift code and never
        // joins.
        const int VisiblePerDay = 30, Saver = VisiblePerDay + 1, NeverPlayed = 100;
        static string Account(int number) => $"{100_000_000_000 + number}";
        await using var server = await Start(new() { PublicAddress = "https://sagas.example.org", Uptime = () => now - DateTime.UnixEpoch });
        Task<string> Come(int number, string key) => Ask(server, "/pvp/valid_join_pvp", $"id={Account(number)}0&na=Player {number}&vs=1.0.0&pf=0", key,
            ("X-Forwarded-For", "203.0.113.7"));
        for (int number = 0; number <= Saver; number++) Assert.Equal("{\"er\":200}", await Come(number, Owner + number));
        await Ask(server, "/giftcode/check", $"user_id={Account(NeverPlayed)}&code=?", Stranger);
        Write($"insert into copy (account, edition, version, at, device, text, owner) select id, 0, 1, '', '', 'a game', key from account where id='{Account(Saver)}'");
        // After 2 + 33 = 35 days the hidden accounts are past a month. A request follows each move
        // of the clock.
        foreach (int days in new[] { 2, 33 })
        {
            now = now.AddDays(days);
            await Ask(server, "/pvp/time");
        }
        // The first line of the file is no owner, and each other line begins with a twelve-digit
        // account. Left are 0 to 29 and 31, so 30 and 100 are gone.
        Assert.Equal(Enumerable.Range(0, VisiblePerDay).Append(Saver).Select(Account),
            File.ReadLines(Path.Combine(folder, "owners.txt")).Skip(1).Select(line => line[..12]).Order());
        // A visible account stays with its owner even after being away this long.
        Assert.Equal("{\"er\":501}", await Come(0, Stranger));
    }

    /// <summary>Covers every table with a player's id, including those that are added later.</summary>
    [Fact]
    public void Deleted_player_leaves_no_rows_in_any_table()
    {
        const string Absent = "1000000000010", Present = "1000000000020";
        using var store = new Store(folder: null, Assert.Fail);
        // Store takes formattable strings. The factory wraps a text that was put together at run
        // time, which is needed because a table name can't be passed as a parameter.
        List<string> Column(string question) => store.Query(FormattableStringFactory.Create(question), row => row.GetString(0));
        // Tables are found by their column "id", so a new table is covered without a change here.
        // The account table is left out.
        var tables = Column("""
            select name from sqlite_master where type='table' and name<>'account' and exists (select * from pragma_table_info(sqlite_master.name) where name='id')
            """);
        // Guards against a question that finds no tables, with which the check at the end would
        // pass without testing anything.
        Assert.Contains("player", tables);
        foreach (var table in tables)
        {
            var columns = Column($"select name from pragma_table_info('{table}')");
            // With 0 in all columns, a player is hidden and hasn't been seen for long.
            foreach (var (id, value) in new[] { (Absent, "0"), (Present, "9") })
                store.Execute(FormattableStringFactory.Create(
                    $"insert into {table} ({string.Join(", ", columns)}) values ({string.Join(", ", columns.Select(name => name == "id" ? id : value))})"));
        }
        // One call must remove the absent player from each table found and leave the other one,
        // whose columns are 9.
        store.FreeSpace(now);
        Assert.All(tables, table => Assert.Equal([Present], Column($"select id from {table}")));
    }

    [Fact]
    public void Friends_stay_until_the_last_hero_of_a_hidden_player_is_deleted()
    {
        using var store = new Store(folder: null, Assert.Fail);
        // The second hero belongs to the account with a "b" in front. The friend row names the
        // account without it, yet has to wait until that hero is gone too.
        store.Execute($"""
            insert into player (id, account, seen)
                values ('1000000000010', '100000000001', '20270101120000'), ('b1000000000011', 'b100000000001', '20270303120000')
            """);
        store.Execute($"insert into friend (account, person, at) values ('100000000001', 0, '')");
        // On 3 March the hero last seen on 1 January is deleted, and one hero and the friend
        // remain. After 31 more days the other hero is past a month too, and both counts fall to
        // 0.
        foreach (int left in new[] { 1, 0 })
        {
            store.FreeSpace(now);
            Assert.Equal((left, left), (store.Scalar<int>($"select count(*) from player"), store.Scalar<int>($"select count(*) from friend")));
            now = now.AddDays(31);
        }
    }

    /// <summary>Players who have been absent for long may still lead boards, and may be banned by mistake.</summary>
    [Theory, InlineData(29, true), InlineData(31, false)]
    public async Task Ban_of_an_absent_player_can_be_lifted_within_a_month(int days, bool isKept)
    {
        await using var server = await Start(new() { Uptime = () => now - DateTime.UnixEpoch });
        await Ask(server, "/pvp/valid_join_pvp", Join("Umber"));
        // The player is already absent for 100 days when the ban comes. The month counts from the
        // ban, otherwise even 29 days later there would be nothing left to unban.
        now = now.AddDays(100);
        await Ask(server, "/pvp/set_ban", $"pa={server.Secrets.ConsoleKey}&ch=true&id={Hero}");
        now = now.AddDays(days);
        await Ask(server, "/pvp/time");
        await Ask(server, "/pvp/unban", $"pa={server.Secrets.ConsoleKey}&id={Hero}");
        // The name shows whether the player still exists: 406 means that it is taken, 200 that it
        // is free.
        Assert.Equal(isKept ? "{\"er\":406}" : "{\"er\":200}", await Ask(server, "/pvp/check_name", "na=Umber"));
    }

    /// <summary>The header "ow" of a game that had another key at a former address.</summary>
    static string MovedKeyHeader(string old, string key, GameServer server) => $"{key} {PlayerKey.EncryptOrDecrypt(old, PlayerKey.Digest(old), server.Addresses[0])}";

    /// <summary>Key changes are limited per day, and the file with the owners doesn't grow.</summary>
    [Fact]
    public async Task Only_the_last_key_of_a_player_is_stored()
    {
        await using var server = await Start(new() { Uptime = () => now - DateTime.UnixEpoch });
        var owners = Path.Combine(folder, "owners.txt");
        var key = new string('0', 64);
        await Ask(server, "/pvp/valid_join_pvp", Join("Umber"), key);
        long length = new FileInfo(owners).Length;
        // Each day has twelve attempts, and 25 hours between days make sure that the daily limit
        // has passed.
        for (int day = 0; day < 4; day++, now = now.AddHours(25))
        {
            int taken = 0;
            for (int turn = 0; turn < 12; turn++)
            {
                // Every attempt uses a new key of 64 digits: day 2, turn 4 gives 205 with leading
                // zeros.
                var next = $"{day * 100 + turn + 1:D64}";
                // A refused change leaves the former key valid, so key advances only after 200 and
                // the next attempt still proves the right old key.
                if (await Ask(server, "/pvp/valid_join_pvp", Join("Umber"), MovedKeyHeader(key, next, server)) == "{\"er\":200}")
                {
                    key = next;
                    taken++;
                }
            }
            Assert.Equal(10, taken);
        }
        Assert.Equal("{\"er\":200}", await Ask(server, "/pvp/valid_join_pvp", Join("Umber"), key));
        // After 40 accepted changes the file is as long as after the first join, so a former key
        // leaves no line behind.
        Assert.Equal(length, new FileInfo(owners).Length);
    }

    [Fact]
    public async Task Restored_backup_keeps_later_owners_and_bans()
    {
        const string Later = "id=2222222222220&na=Sienna&vs=1.0.0&pf=0",
            Liar = "id=3333333333330&na=Liar&vs=1.0.0&pf=0", Other = "the-key-of-somebody-else-here";
        string old = new('0', 64), key = new('1', 64);
        // The backup is taken in the middle: it knows the first two players, but neither the
        // third, nor the second one's new key, nor his ban. These can only come from what the
        // server stores outside the database.
        await using (var server = await Start())
        {
            Assert.Equal("{\"er\":200}", await Ask(server, "/pvp/valid_join_pvp", Join("Umber")));
            await Ask(server, "/pvp/valid_join_pvp", Liar, old);
            Maintenance.BackUp(folder, Assert.Fail);
            await Ask(server, "/pvp/valid_join_pvp", Later, Other);
            Assert.Equal("{\"er\":200}", await Ask(server, "/pvp/valid_join_pvp", Liar, MovedKeyHeader(old, key, server)));
            await Ask(server, "/pvp/set_ban", $"pa={server.Secrets.ConsoleKey}&ch=true&id=3333333333330");
        }
        File.AppendAllText(Path.Combine(folder, "owners.txt"), "\n444444444444 5E");  // incomplete line, as after a full disk
        File.Move(Path.Combine(folder, "server-copy.db"), Path.Combine(folder, "server.db"), true);
        await using var again = await Start();
        // The restored database has no such player, yet the account is refused to a different key
        // and then given to its owner.
        Assert.Equal("{\"er\":501}", await Ask(again, "/pvp/valid_join_pvp", Later, Stranger));
        Assert.Equal("{\"er\":200}", await Ask(again, "/pvp/valid_join_pvp", Later, Other));
        Assert.Equal("{\"er\":200}", await Ask(again, "/pvp/valid_join_pvp", Join("Umber")));
        // 405 rather than 501 shows two things: the new key was recognized, and the ban is still
        // in force.
        Assert.Equal("{\"er\":405}", await Ask(again, "/pvp/valid_join_pvp", Liar, key));
        Assert.Equal("{\"er\":200}", await Ask(again, "/pvp/check_name", "na=Liar"));
    }

    /// <summary>As after a crash, when the journal hasn't been merged.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public async Task Restored_backup_ignores_the_journal_of_the_old_database(bool isPutBack)
    {
        string InFolder(string name) => Path.Combine(folder, name);
        await using (var server = await Start())
        {
            await Ask(server, "/pvp/valid_join_pvp", Join("Umber"));
            Maintenance.BackUp(folder, Assert.Fail);
            // These joins rename the same hero after the backup, so the journal contains changes
            // that the backup must not get.
            for (int turn = 0; turn < 40; turn++) await Ask(server, "/pvp/valid_join_pvp", Join($"Sienna {turn}"));
            // The journal is copied while the server runs, since a normal shutdown merges and
            // removes it. Putting it back afterwards gives the state after a crash.
            File.Copy(InFolder("server.db-wal"), InFolder("kept"));
        }
        File.Move(InFolder("kept"), InFolder("server.db-wal"));
        if (isPutBack) File.Move(InFolder("server-copy.db"), InFolder("server.db"), true);
        else File.Delete(InFolder("server.db"));           // the server restores the backup itself
        await using var again = await Start();
        // The name from the backup is in use and the last one from the journal is free, so the
        // journal was not applied to the restored file.
        Assert.Equal("{\"er\":406}", await Ask(again, "/pvp/check_name", "na=Umber"));
        Assert.Equal("{\"er\":200}", await Ask(again, "/pvp/check_name", "na=Sienna 39"));
        // A leftover journal must not make the server take the restored database for a damaged
        // one.
        Assert.Empty(Directory.GetFiles(folder, "*.broken*"));
    }

    /// <param name="hasCopy">There is a backup of the database, which has all games.</param>
    /// <param name="isCopyDamaged">As on a disk that fails.</param>
    [Theory, InlineData(false, false, 200), InlineData(true, false, 300), InlineData(true, true, 290)]
    public async Task Database_with_damaged_pages_keeps_the_other_backups(bool hasCopy, bool isCopyDamaged, int least)
    {
        void Damage(string name)
        {
            using var file = File.OpenWrite(Path.Combine(folder, name));
            // Clears nine pages at the tenths of the file. Dividing before multiplying keeps each
            // position on a page boundary: with 1000 pages the holes are at 100, 200 and so on up
            // to 900.
            for (int hole = 1; hole < 10; hole++)
            {
                file.Position = file.Length / 4096 * hole / 10 * 4096;
                file.Write(new byte[4096]);
            }
        }

        await using (await Start()) { }
        Write("""
            with recursive n(i) as (select 1 union all select i+1 from n where i<300)
            insert into account (id, key) select printf('%012d', 777*i), i from n;
            insert into copy (account, edition, version, at, device, text, owner) select id, 0, 1, '', '', hex(randomblob(7500)), key from account order by key;
            """);
        if (hasCopy)
        {
            Maintenance.BackUp(folder, Assert.Fail);
            // This leaves a well-formed row with wrong content. In the cases with a backup, the
            // good text can come only from there.
            Write("update copy set text='damaged' where account='000000000777'");  // SQLite doesn't notice damage within a text
        }
        if (isCopyDamaged) Damage("server-copy.db");
        Damage("server.db");
        // The backup of a damaged database must report failure and not replace the earlier copy
        // that the repair needs.
        Assert.False(Maintenance.BackUp(folder, Assert.Fail));  // the program ends then
        await using (await Start()) { }
        // An intact game has 15000 characters, two for each of 7500 bytes, and consists of
        // hexadecimal digits alone. Rows with cleared or replaced text are not counted.
        Assert.InRange(Read("select count(*) from copy where length(text)=15000 and text not glob '*[^0-9A-F]*'"), least, 300);
    }

    /// <summary>As on a disk that fails.</summary>
    [Fact]
    public async Task Repair_that_fails_at_its_end_can_be_repeated()
    {
        // The root of the table "week" is cleared here, so a repair is needed while the player's
        // own rows stay readable.
        await using (var server = await Start()) await Ask(server, "/pvp/valid_join_pvp", Join("Umber"));
        long page = RootPage("week");
        await using (var file = File.OpenWrite(Path.Combine(folder, "server.db")))
        {
            file.Position = (page - 1) * 4096;
            file.Write(new byte[4096]);
        }
        // A folder with the name that the journal would get when set aside makes the repair fail
        // at that step.
        var obstacle = Directory.CreateDirectory(Path.Combine(folder, "server.db.broken-wal"));
        await Assert.ThrowsAnyAsync<Exception>(() => Start());
        obstacle.Delete();
        // With the folder gone, the same start succeeds, and the player shows that the failed
        // attempt destroyed nothing.
        await using (await Start()) { }
        Assert.Equal(1, Read("select count(*) from player where name='Umber'"));
    }

    /// <summary>All players have the invitation, so its password must stay valid.</summary>
    [Theory]
    [InlineData("{}", true), InlineData("{\"Password\":\"abc", true), InlineData("", true), InlineData(null, true), InlineData("{}", false)]
    public async Task Damaged_or_missing_secrets_come_back_from_the_invitation(string? left, bool wasHandedOut)
    {
        Secrets before;
        await using (var server = await Start()) before = server.Secrets;
        if (wasHandedOut)
        {
            Directory.CreateDirectory(Path.Combine(folder, "invitation"));
            // The invitation holds password and phrase but not the console key. That is why the
            // first two can come back, while the console key is new in each case.
            await File.WriteAllTextAsync(Secrets.InvitationPath(folder),
                $$"""{"address":"http://here","password":"{{before.Password}}","phrase":"{{before.Phrase}}"}""");
        }
        var path = Path.Combine(folder, "secrets.json");
        if (left == null) File.Delete(path);
        else await File.WriteAllTextAsync(path, left);
        var said = new List<string>();
        await using var again = await Start(new() { Log = said.Add });
        // Without an invitation there is nothing to restore from, so password and phrase must
        // differ from before.
        Assert.Equal(wasHandedOut, (before.Password, before.Phrase) == (again.Secrets.Password, again.Secrets.Phrase));
        Assert.NotEqual(before.ConsoleKey, again.Secrets.ConsoleKey);
        // The unreadable file is kept under a new name with its content. If the file was deleted
        // there is nothing to keep, and both sides are null.
        Assert.Equal(left, File.Exists(path + ".damaged1") ? await File.ReadAllTextAsync(path + ".damaged1") : null);
        Assert.Contains(said, line => line.Contains(left == null ? "is gone" : "secrets.json.damaged1"));
    }

    /// <summary>The invitation is invalid then, which the operator must know.</summary>
    [Fact]
    public async Task Missing_secrets_are_reported()
    {
        var said = new List<string>();
        // The first start has neither secrets nor an invitation, which is normal and must not be
        // reported as a loss.
        await using (await Start(new() { Log = said.Add })) Assert.DoesNotContain(said, line => line.Contains("invitation"));
        Directory.CreateDirectory(Path.Combine(folder, "invitation"));
        // An invitation exists, but it has no password or phrase to restore, so the one the
        // players hold becomes invalid.
        await File.WriteAllTextAsync(Secrets.InvitationPath(folder), "{}");
        File.Delete(Path.Combine(folder, "secrets.json"));
        await using var again = await Start(new() { Log = said.Add });
        Assert.Contains(said, line => line.Contains("give the new invitation to all players"));
    }

    /// <summary>
    /// The second join uses another account and another key but the same name. In single player it
    /// stands for the same person with a new account, so the name is given away; otherwise it is
    /// taken, 406.
    /// </summary>
    [Theory, InlineData(true, 200), InlineData(false, 406)]
    public async Task Name_of_a_lost_account_is_free_only_in_single_player(bool isForOne, int expected)
    {
        await using var server = await Start(new() { IsSinglePlayer = isForOne });
        await Ask(server, "/pvp/valid_join_pvp", Join("Umber"));
        Assert.Equal($"{{\"er\":{expected}}}", await Ask(server, "/pvp/valid_join_pvp", "id=9999999999990&na=Umber&vs=1.0.0&pf=0", Stranger));
    }

    [Fact]
    public async Task First_start_with_a_wrong_clock_does_not_stop_the_weeks()
    {
        // The first start stores data with a date almost four years ahead. After the clock is set
        // back, weeks must be counted from the corrected date, not stand still until 2031.
        now = new(2031, 1, 1);
        await using (var early = await Start()) await Ask(early, "/pvp/valid_join_pvp", Join("Umber"));
        now = new(2027, 3, 3, 12, 0, 0);
        await using var server = await Start();
        Assert.Contains("\"ss\":1}", await Ask(server, "/pvp/get_session"));
        now = now.AddDays(7);
        Assert.Contains("\"ss\":2}", await Ask(server, "/pvp/get_session"));
        // The ladder has three seasons a week, from Monday, Wednesday and Saturday. Wednesday of
        // the second week is therefore the fifth.
        Assert.Contains("\"ss\":5}", await Ask(server, "/ladder/get_time_ladder"));
    }

    [Fact]
    public async Task Clock_years_ahead_at_a_start_loses_no_rank()
    {
        var duel = $"id={Hero}&na=Umber&lel=1020&wel=1020&bc=1&bw=1&dt={Uri.EscapeDataString(CompressedText.Pack("{\"h\":1,\"l\":40}"))}";
        await using (var server = await Start()) Assert.Equal("{\"er\":200}", await Ask(server, "/pvp/battle_end", duel));
        // The clock goes three years ahead for one run of the server and back for the next. Only
        // then is the leaderboard read, where the player must still have a rank.
        foreach (int years in new[] { 3, -3 })
        {
            now = now.AddYears(years);
            await using var server = await Start();
            await Ask(server, "/pvp/time");
            if (years < 0) Assert.DoesNotContain("\"rk\":-1", await Ask(server, "/pvp/leaderboard", $"id={Hero}"));
        }
    }

    [Fact]
    public async Task Custom_week_ends_at_its_end()
    {
        await using var server = await Start();
        // Cuts the answer from "ts" onwards and shortens times at midnight to the date, so that
        // 20270301000000 can be compared as 20270301.
        async Task<string> Week() => await Ask(server, "/pvp/get_time_arena") is var text ? text[text.IndexOf("\"ts\"")..].Replace("000000\"", "\"") : "";
        Assert.Equal("{\"er\":200}", await Ask(server, "/pvp/set_time_arena", $"pa={server.Secrets.ConsoleKey}&ts=20270301000000&te=20270310000000"));
        // The custom week lasts until the 10th, so the 9th still belongs to it. From the 10th a
        // shorter week runs to Monday the 15th, and then whole weeks follow, each with the next
        // number.
        foreach (var (day, expected) in new[] { (4, "0301 0310 1"), (9, "0301 0310 1"), (10, "0310 0315 2"), (15, "0315 0322 3") })
        {
            now = new(2027, 3, day);
            var parts = expected.Split(' ');
            var week = await Week();
            Assert.Contains($"\"ts\":\"2027{parts[0]}\",\"te\":\"2027{parts[1]}\"", week);
            Assert.EndsWith($"\"ss\":{parts[2]}}}", week);
        }
    }

    [Fact]
    public async Task Reset_keeps_accounts_and_own_proxy_is_accepted()
    {
        await using var server = await Start(new() { PublicAddress = "https://sagas.example.org" });
        await Ask(server, "/pvp/valid_join_pvp", Join("Umber"));
        Assert.Equal("{\"er\":200}", await Ask(server, "/pvp/reset_db", $"pa={server.Secrets.ConsoleKey}"));
        // The reset removed the player, so the name is free again; the former database is kept
        // under a name with "server-until-".
        Assert.Equal("{\"er\":200}", await Ask(server, "/pvp/check_name", "na=Umber"));
        Assert.Single(Directory.GetFiles(folder, "server-until-*.db"));

        // With a public address set, requests are accepted under that host name and refused with
        // 403 under a different one.
        Assert.StartsWith("{", await Ask(server, "/pvp/time", header: ("Host", "sagas.example.org")));
        Assert.Equal("403", await Ask(server, "/pvp/time", header: ("Host", "elsewhere.example.org")));
        // Limits apply to each client of the proxy.
        for (int guess = 0; guess < 40; guess++)
            await Ask(server, "/giftcode/check", $"user_id={Account}&code={guess}", header: ("X-Forwarded-For", "203.0.113.7"));
        // The forty wrong codes came from another account but the same client address, so this one
        // is refused as well. From the next address the same request gets 404, the answer to a
        // wrong code.
        Assert.Equal("429", await Ask(server, "/giftcode/check", "user_id=999999999999&code=1", Stranger, ("X-Forwarded-For", "203.0.113.7")));
        Assert.Equal("404", await Ask(server, "/giftcode/check", "user_id=999999999999&code=1", Stranger, ("X-Forwarded-For", "203.0.113.8")));
    }

    /// <param name="from">Client address that the proxy names; null if it names none.</param>
    [Theory]
    [InlineData("https://sagas.example.org", "203.0.113.7", true)]
    [InlineData("https://sagas.example.org", null, true)]
    [InlineData(null, null, false)]                        // the game on this machine
    public async Task New_accounts_are_limited_per_address(string? publicAddress, string? from, bool isLimited)
    {
        await using var server = await Start(new() { PublicAddress = publicAddress });
        // Each number has its own account, name and key, so the address is the only thing the
        // requests have in common.
        Task<string> Come(int number, string? from) =>
            Ask(server, "/pvp/valid_join_pvp", $"id={100_000_000_000 + number}0&na=Nobody {number}&vs=1.0.0&pf=0", Stranger + number,
                from == null ? null : ("X-Forwarded-For", from));
        // Sixty new accounts are accepted and the next one is the first over the limit. If the
        // proxy names no client, the limit still applies; without a public address it doesn't.
        for (int number = 0; number < 60; number++) Assert.Equal("{\"er\":200}", await Come(number, from));
        Assert.Equal(isLimited ? "429" : "{\"er\":200}", await Come(60, from));
        Assert.Equal("{\"er\":200}", await Come(59, from));  // the account exists
        if (from != null) Assert.Equal("{\"er\":200}", await Come(60, "203.0.113.8"));
    }

    /// <summary>Otherwise players would get an invitation with an invalid address.</summary>
    [Theory]
    [InlineData("SERVER_ADDRESS", "0.0.0.0:8080")]
    [InlineData("SERVER_ADDRESS", "http://203.0.113.7:8080")]  // address of another machine
    [InlineData("SERVER_PUBLIC", "sagas.example.org")]
    public void Invalid_setting_is_named_in_one_line(string name, string value)
    {
        // The error has to repeat the wrong value, so that the operator can find it in the
        // settings.
        Assert.Contains(value, StartError(AppContext.BaseDirectory, name, value));
    }

    [Fact]
    public void Invitation_that_cannot_be_written_is_named_in_one_line()
    {
        // A file takes the name of the folder in which the invitation would be written.
        File.WriteAllText(Path.Combine(folder, "invitation"), "");
        Assert.Contains("invitation", StartError(AppContext.BaseDirectory));
    }

    Process StartProgram(string place, string name = "", string value = "", string arguments = "", bool withSettings = true)
    {
        // The working directory is the temporary folder, so that relative default paths such as
        // ./server-data end up there as well.
        var begin = new ProcessStartInfo(Path.Combine(place, "brushkin-server"), arguments)
            { RedirectStandardError = true, RedirectStandardOutput = true, WorkingDirectory = folder };
        // Port 0 lets the system choose a free port. The setting under test is applied afterwards
        // and may therefore replace one of these two.
        if (withSettings) (begin.Environment["SERVER_DATA"], begin.Environment["SERVER_ADDRESS"]) = (folder, "http://127.0.0.1:0");
        if (name != "") begin.Environment[name] = value;
        return Process.Start(begin)!;
    }

    [Fact]
    public async Task Program_writes_the_invitation_and_runs_until_it_is_stopped()
    {
        using var program = StartProgram(AppContext.BaseDirectory);
        try
        {
            var said = "";
            var path = Secrets.InvitationPath(folder);
            // The line that mentions --help is the last one waited for. If the program ends early,
            // ReadLineAsync returns null and the loop ends, so the checks below fail instead of
            // waiting for ever.
            while (!said.Contains("--help") && await program.StandardOutput.ReadLineAsync() is { } line)
                said += line + "\n";
            var invitation = Engine.Record.Read<Krelo.Online.Invitation>(await File.ReadAllTextAsync(path));
            Assert.Contains($"Players connect to {invitation.address}. Send them {path}\n", said);
            Assert.StartsWith("{\"er\":200", await web.GetStringAsync(invitation.address + "/pvp/time"));
            // The rest relies on the kill command and its termination signal. On Windows the test
            // ends here, and the finally block stops the program.
            if (OperatingSystem.IsWindows()) return;
            using var stop = Process.Start("bash", ["-c", $"kill {program.Id}"]);      // built into bash; small systems lack the program
            Assert.True(program.WaitForExit(120_000));
            // Being stopped by a signal counts as a normal end: exit code 0 and nothing on the
            // error output.
            Assert.Equal((0, ""), (program.ExitCode, await program.StandardError.ReadToEndAsync()));
        }
        finally { program.Kill(); }
    }

    [Fact]
    public async Task Help_explains_the_settings_of_the_system_service()
    {
        using var program = StartProgram(AppContext.BaseDirectory, arguments: "--help");
        var help = await program.StandardOutput.ReadToEndAsync();
        var service = await File.ReadAllTextAsync(Path.Combine(Engine.Folders.Content, "..", "src", "Server", "setup", "brushkin.service"));
        // Settings are gathered from the service file by their prefix, so adding one there without
        // describing it in the help fails here. The two leading spaces match the indentation of
        // the help.
        Assert.All(Regex.Matches(service, "SERVER_[A-Z]+").Select(setting => setting.Value).Append("SERVER_DATA"), setting => Assert.Contains($"  {setting} ", help));
    }

    /// <summary>A file in place of the data folder stops the start before the server listens.</summary>
    [Fact]
    public void Help_states_the_default_settings()
    {
        File.WriteAllText(Path.Combine(folder, "server-data"), "");
        var message = StartError(AppContext.BaseDirectory, withSettings: false);
        var help = File.ReadAllText(Path.Combine(Engine.Folders.Content, "..", "src", "Server", "help.txt"));
        // Each default named in the help must occur in the error of a start without settings. A
        // leading ./ stands for the working directory, here the temporary folder.
        foreach (Match setting in Regex.Matches(help, @"; (\S+) by default"))
            Assert.Contains(setting.Groups[1].Value.Replace("./", folder + Path.DirectorySeparatorChar), message);
    }

    /// <summary>Starts the program and returns its error message.</summary>
    string StartError(string place, string name = "", string value = "", bool withSettings = true)
    {
        using var program = StartProgram(place, name, value, withSettings: withSettings);
        try
        {
            // The program must end by itself within two minutes. A start that wrongly succeeds
            // would keep running, fail here and be stopped below.
            Assert.True(program.WaitForExit(120_000));
            var lines = program.StandardError.ReadToEnd().Split(Environment.NewLine, StringSplitOptions.RemoveEmptyEntries);
            Assert.Equal(1, program.ExitCode);
            // Exactly one line is allowed, so a stack trace would fail the test.
            return Assert.Single(lines);
        }
        finally { program.Kill(); }
    }

    /// <summary>Without these data the server couldn't check reports.</summary>
    [Theory, InlineData(null), InlineData("{ broken"), InlineData("""{"power":[]}""")]
    public void Missing_or_damaged_facts_stop_the_start(string? facts)
    {
        var place = Path.Combine(folder, "program");
        var data = Directory.CreateDirectory(Path.Combine(place, "content", "data")).FullName;
        // The program is copied to a folder of its own, where the content folder holds nothing but
        // what this test writes. Only files directly beside the program are copied.
        foreach (var file in Directory.GetFiles(AppContext.BaseDirectory)) File.Copy(file, Path.Combine(place, Path.GetFileName(file)));
        if (facts != null) File.WriteAllText(Path.Combine(data, "server.json"), facts);
        // The same message is required whether the file is missing, isn't valid JSON, or is valid
        // but has an empty list.
        Assert.Contains("server.json", StartError(place));
    }

    /// <summary>As after a mistake in a gift code.</summary>
    [Fact]
    public async Task Damaged_facts_are_not_reloaded()
    {
        var said = new List<string>();
        var facts = Path.Combine(folder, "facts.json");
        // The server works on a copy of the facts, so breaking the file doesn't affect other
        // tests.
        File.Copy(GameData.Find()!, facts);
        await using var server = await GameServer.Start(new() { Folder = folder, GameDataPath = facts, Log = said.Add });
        File.WriteAllText(facts, "{ broken");
        // The reload is refused with 404, and the single log line names the file.
        Assert.Equal("{\"er\":404}", await Ask(server, "/pvp/update_config_fromdb", $"pa={server.Secrets.ConsoleKey}"));
        Assert.Contains(facts, Assert.Single(said));
        // The code comes from the facts read at the start, which must stay in use after the failed
        // reload.
        Assert.StartsWith("{", await Ask(server, "/giftcode/claim", "user_id=100000000001&code=wet paint"));
    }

    [Theory, InlineData("http://*:0"), InlineData("http://+:0")]
    public async Task Wildcard_addresses_are_accepted(string address)
    {
        await using var server = await Start(new() { Address = address });
        // Port 0 asks for any free port, so the reported address has to contain the one really
        // opened, with a host that Uri can parse.
        Assert.NotEqual(0, new Uri(server.Address).Port);
    }

    [Fact]
    public async Task Only_the_user_can_read_the_secrets()
    {
        await using (await Start()) { }
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Path.Combine(folder, "secrets.json")));
    }

    [Fact]
    public async Task Each_player_can_claim_a_gift_code_once()
    {
        await using var server = await Start();
        Assert.StartsWith("{", await Ask(server, "/giftcode/claim", "user_id=100000000001&code=wet paint"));
        now = now.AddHours(1);                             // claims can be repeated for a minute
        Assert.StartsWith("{", await Ask(server, "/giftcode/claim", "user_id=100000000002&code=wet paint", Stranger));
        // The second player's claim succeeded, so 403 here concerns this player alone and not a
        // code that is used up.
        Assert.Equal("403", await Ask(server, "/giftcode/claim", "user_id=100000000001&code=wet paint"));
    }

    [Fact]
    public async Task Full_report_log_starts_again()
    {
        await using var server = await Start();
        var file = Path.Combine(folder, "reports.log");
        // The file is filled to one byte over 1 MiB before each report. The second round shows
        // that this works again after the log has started anew.
        foreach (var report in new[] { "first", "second" })
        {
            File.WriteAllText(file, new string('x', (1 << 20) + 1));
            Assert.Equal("{\"er\":200}", await Ask(server, "/log/exception", report));
            Assert.Contains(report, File.ReadAllText(file));
        }
    }

    [Fact]
    public async Task Settings_of_the_console_survive_a_restart()
    {
        // The server is locked last, because a locked server answers requests such as get_version
        // with 401. The pattern accepts 500 as well as 200 for these routes.
        await using (var server = await Start())
            foreach (var (route, form) in new[] { ("/pvp/update_version", "ve=1.2.3"),
                ("/pvp/update_version_ios", "ve=4.5.6"), ("/pvp/update_rewarded", "rw=yes"),
                ("/pvp/set_lock_ios", "lo=False"), ("/ranking/updateVersion", "pf=0&cv=10300&fv=10200"), ("/ranking/updateVersion", "pf=1&cv=20300&fv=20200"),
                ("/pvp/lock_server", "lock=True") })
                Assert.Matches("\"er\":(200|500)\\b", await Ask(server, route, $"pa={server.Secrets.ConsoleKey}&{form}"));
        await using var again = await Start();
        // The lock itself is a stored setting too. It has to be lifted before the others can be
        // read.
        Assert.Equal("{\"er\":401}", await Ask(again, "/pvp/get_version"));
        await Ask(again, "/pvp/lock_server", $"pa={again.Secrets.ConsoleKey}&lock=False");
        Assert.Equal("{\"er\":200,\"ve\":\"1.2.3\"}", await Ask(again, "/pvp/get_version"));
        Assert.Equal("{\"er\":200,\"rw\":\"yes\"}", await Ask(again, "/pvp/get_rewarded"));
        Assert.Equal("{\"er\":200,\"lo\":false}", await Ask(again, "/pvp/get_lock_ios"));
        // Platform 0 requires at least 10200, which is version 1.2.0: 1.1.9 is refused and 1.2.0
        // let in. Platform 1 requires 20200, so the same 1.2.0 is too old there and 2.2.0 is
        // accepted.
        foreach (var (platform, version, isLetIn) in new[] { (0, "1.1.9", false), (0, "1.2.0", true), (1, "1.2.0", false), (1, "2.2.0", true) })
        {
            Assert.Equal($"{{\"er\":200,\"fv\":{platform + 1}0200,\"cv\":{platform + 1}0300}}", await Ask(again, "/ranking/getVersion", $"pf={platform}"));
            Assert.Equal(isLetIn, await Ask(again, "/pvp/valid_join_pvp", $"id={Hero}&na=Umber&vs={version}&pf={platform}") == "{\"er\":200}");
        }
    }

    /// <summary>As after a change by hand, or damage that SQLite doesn't notice.</summary>
    [Theory, InlineData(""), InlineData("?"), InlineData("2027"), InlineData("99999999999999")]
    public async Task Server_works_with_invalid_stored_settings(string value)
    {
        await using (var server = await Start())
            foreach (var (route, form) in new[] { ("/pvp/update_session", "ti=20270303120000&ns=40"), ("/pvp/set_time_arena", "ts=20270301000000&te=20270310000000"),
                ("/pvp/update_version", "ve=1.2.3"), ("/ranking/updateVersion", "pf=0&cv=10300&fv=10200"), ("/pvp/set_lock_ios", "lo=False") })
                Assert.Matches("\"er\":(200|500)\\b", await Ask(server, route, $"pa={server.Secrets.ConsoleKey}&{form}"));
        // Makes sure that there are stored settings to spoil; otherwise the update below would
        // change nothing.
        Assert.InRange(Read("select count(*) from setting"), 6, 20);
        // The same value is written to every setting, whatever kind it is: empty, not a number,
        // too short for a time, or a time with impossible digits.
        Write($"update setting set value='{value}'");
        await using var again = await Start();
        // The route is put in front of both texts so that a failure names the one that broke.
        foreach (var route in new[] { "/pvp/time", "/pvp/get_version", "/pvp/get_time_arena", "/ladder/get_time_ladder" })
            Assert.StartsWith($"{route} {{\"er\":200", $"{route} {await Ask(again, route)}");
        Assert.Equal("{\"er\":200}", await Ask(again, "/pvp/valid_join_pvp", Join("Umber")));
    }

    [Fact]
    public async Task Custom_week_number_survives_a_restart()
    {
        string before;
        await using (var server = await Start())
        {
            // The week gets the number 40, far from what the server would count by itself, so a
            // lost setting would show.
            Assert.Equal("{\"er\":200}", await Ask(server, "/pvp/update_session", $"pa={server.Secrets.ConsoleKey}&ti=20270303120000&ns=40"));
            before = await Session(server);
        }
        await using var again = await Start();
        Assert.Equal(before, await Session(again));
        Assert.Contains("40", before);

        async Task<string> Session(GameServer server)
        {
            // The player joins before each question, so both answers are taken under the same
            // conditions.
            await Ask(server, "/pvp/valid_join_pvp", Join("Umber"));
            return await Ask(server, "/pvp/get_session");
        }
    }
}
