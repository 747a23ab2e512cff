/*
 * Plays a fixed story of several chapters against a server and compares what ServerRecorder writes
 * down with a stored text. RecordRequests sets the dates and the order; the helpers below it turn
 * an evening, a duel, a Ladder round or a backup into single requests. Each TestPlayer keeps the
 * levels, points and numbers that a player's device would know, and later requests are built from
 * them and from earlier answers. A changed, moved or removed step can therefore alter much of the
 * record after it.
 */
using System.Text.Json.Nodes;
using Krelo.Engine;
using Krelo.Server;

namespace Krelo.Tests.Online;

/// <summary>Three players use a server for some weeks, the operator uses its console, and others try forbidden requests. All responses and changed rows are
/// compared with "talk.txt". To update it: SEEN=new dotnet test tests/Game.Tests -c Release --filter TalkTests</summary>
public sealed class TalkTests
{
    static readonly string file = Path.Combine(Folders.Content, "..", "tests", "Game.Tests", "Online", "Talk", "talk.txt");

    /// <summary>A player with the results that he reports.</summary>
    sealed class TestPlayer(string name, long account, int hero, int level, bool isHonest, string edition = "")
    {
        /// <summary>
        /// Backups and gift codes use the account, the other routes the id with its final 0. With
        /// edition "b" they are "b100000000003" and "b1000000000030".
        /// </summary>
        public readonly string Name = name, Account = edition + account, Id = $"{edition}{account}0";
        public readonly bool IsHonest = isHonest;
        /// <summary>
        /// Duels, Won and WeekPoints begin anew when the prizes of a week were paid; LifetimePoints
        /// goes on. The numbers are counted here and reported, whether or not the server accepts
        /// the report.
        /// </summary>
        public int Level = level, Duels, Won, WeekPoints = 1000, LifetimePoints = 1000, PaidWeek, PaidSeason, BackupVersion;
        public string LastBackup = "";

        /// <summary>
        /// Equipment follows from the level by integer division: level 38 gives 19, 12, 9 and 7,
        /// and a power of 6840 unless another one is passed.
        /// </summary>
        public string Hero(int power = 0) => CompressedText.Pack(
            $$"""{"id":"{{Id}}","h":{{hero}},"l":{{Level}},"w":{{Level / 2}},"a":{{Level / 3}},"r":{{Level / 4}},"v":{{Level / 5}},"e":12.5,"sn":{{hero - 1}},"n":"{{Name}}","po":{{(power > 0 ? power : 180 * Level)}},"sl":[0,1,{{100 * hero}},2],"al":[1,3,2,1]}""");

        /// <summary>
        /// This includes the name of the form field. The JSON must stay free of spaces, at which
        /// Ask would split it.
        /// </summary>
        public string Result(int kind, int points, int key = 0) =>
            $$"""data={"tr":{{kind}},"id":"{{Id}}","na":"{{Name}}","hi":{{hero}},"lv":{{Level}},"rp":{{points}},"mp":{{key}}}""";

        /// <summary>
        /// The values are JSON inside of JSON strings, which the recorder opens again. The number
        /// makes one backup differ from the next.
        /// </summary>
        public string Game(int number) => CompressedText.Pack($$"""{"listDataSaving":[{"key":"a","value":"{\"n\":{{number}}}"},{"key":"b","value":"{\"of\":\"{{Name}}\"}"},{"key":"c","value":"{}"}]}""");
    }

    /// <summary>
    /// An honest player wins the first duel of an evening and loses the second; Sienna does it the
    /// other way round. Ochre is the one with the other edition.
    /// </summary>
    readonly TestPlayer umber = new("Umber", 100_000_000_001, hero: 1, level: 38, isHonest: true),
        sienna = new("Sienna", 100_000_000_002, hero: 2, level: 60, isHonest: false),
        ochre = new("Ochre", 100_000_000_003, hero: 4, level: 130, isHonest: true, edition: "b");

    [Fact]
    public async Task Recorded_responses_and_rows_stay_the_same()
    {
        var folder = Directory.CreateTempSubdirectory("talk");
        try
        {
            // Disposed at the end of the try block, and thus before the folder with the open
            // database is deleted.
            await using var server = new ServerRecorder(folder.FullName);
            await RecordRequests(server);
            Difference.CompareFile(file, server.Lines, server.FullLines);
        }
        finally { folder.Delete(true); }
    }

    /// <summary>
    /// The chapters share the server, its folder and the three players, so each one starts from
    /// what the earlier ones have left, down to bans and settings.
    /// </summary>
    async Task RecordRequests(ServerRecorder server)
    {
        await server.Begin("everybody comes on a Wednesday", new(2027, 9, 29, 18, 0, 0));
        foreach (var who in (TestPlayer[])[umber, sienna, ochre]) await PlayEvening(server, who);
        // Umber has played before, so these requests meet an existing player whose rows would show
        // any change.
        await TryForbiddenRequests(server, umber);

        await server.Begin("on Friday two come again, after a restart", new(2027, 10, 1, 20, 0, 0));
        // Begin keeps a running server, so the restart is a step of its own. The same folder is
        // used again.
        await server.Start();
        // The first name belongs to another player, the second is free. Ask turns it into "Burnt
        // Umber", while umber.Name stays, as it also determines his key.
        await server.Ask(umber.Name, "/pvp/check_require_change_name", $"id={umber.Id} na=Sienna");
        await server.Ask(umber.Name, "/pvp/check_require_change_name", $"id={umber.Id} na=Burnt_Umber");
        umber.Level += 2;
        await PlayEvening(server, umber);
        await PlayEvening(server, sienna);

        await server.Begin("the Ladder goes on to its next season on Saturday", new(2027, 10, 2, 9, 0, 0));
        foreach (var who in (TestPlayer[])[umber, ochre]) await PlayLadder(server, who, wins: 12);

        await server.Begin("a new week begins while two are fighting", new(2027, 10, 4, 0, 1, 0));
        // This duel falls into the new week but is reported with the points of the old one. The
        // prizes are collected after it, and the next duel follows on that.
        await Duel(server, umber, wins: true);
        await CollectPrizes(server, umber);
        await Duel(server, umber, wins: true);
        await PlayEvening(server, sienna);
        await UseConsole(server);

        await server.Begin("Lantern Night, three weeks later", new(2027, 10, 25, 19, 0, 0));
        foreach (var who in (TestPlayer[])[umber, sienna, ochre])
        {
            who.Level += 5;
            await PlayEvening(server, who);
        }

        await server.Begin("one is thrown out, and let in again", new(2027, 10, 26, 12, 0, 0));
        // One duel is tried during the ban and one after it, so the record shows both answers to
        // the same requests.
        await server.AskAsOperator("/pvp/set_ban", $"id={sienna.Id} ch=True");
        await Duel(server, sienna, wins: true);
        await CollectPrizes(server, umber);
        await server.AskAsOperator("/pvp/unban", $"id={sienna.Id}");
        await Duel(server, sienna, wins: true);

        await server.Begin("somebody lies about her hero, and others meet her", new(2027, 10, 30, 15, 0, 0));
        // The values are too high, negative, of the wrong type or in lists of the wrong length,
        // and the last text makes the JSON invalid. After each one Umber looks for a rival and
        // asks for his group, which records what others get to see of her.
        foreach (var lie in (string[])["\"h\":9,\"l\":600,\"w\":999,\"sn\":700,\"po\":2000000000", "\"h\":-1,\"l\":-5,\"a\":-5,\"sn\":-9,\"po\":-1,\"e\":-3",
            "\"h\":2,\"l\":\"61\",\"w\":61,\"e\":1e9,\"al\":[3,99,3,1,1,5,2,2],\"sl\":[0,9,1,9,-4,2,300,99]", "nonsense"])
        {
            await server.Ask(sienna.Name, "/ladder/update_player_data", $"dt={CompressedText.Pack($"{{\"id\":\"{sienna.Id}\",{lie}}}")}");
            await server.Ask(umber.Name, "/pvp/matching", $"id={umber.Id} no=Ochre dt={umber.Hero()}");
            await server.Ask(umber.Name, "/ladder/get_group", $"id={umber.Id}");
        }
        await server.Ask(sienna.Name, "/ranking/post_score", $"bo=score id={sienna.Id} na=Sienna hi=99 lv=9999 po=999999999999");
        await server.Ask(sienna.Name, "/ranking/updateRanking", $$"""data={"tr":0,"id":"{{sienna.Id}}","na":"Sienna","hi":-3,"lv":9999,"rp":999999}""");
        await server.Ask(sienna.Name, "/pvp/battle_end", $"id={sienna.Id} na=Sienna lv=9999 lel=99999 wel=99999 bc=1000 bw=1000 bs=-1 wr=9 dt={sienna.Hero()}");
        // Ask turns each "_" into a space, so the last name is "Rose" with four spaces on either
        // side.
        foreach (var name in (string[])["abc", "Jörg", "a_b.-_()'?[]", "1234567890123456789012345", "____Rose____"])
            await server.Ask(sienna.Name, "/pvp/check_name", $"na={name}");
        // Neighbours such as 1999999 and 2000000, or 2000014 and 2000015, record whether the
        // answer differs between them.
        foreach (var key in (string[])["1999999", "2000000", "6005014", "7000000", "2000014", "2000015", "2006000"])
            await server.Ask(sienna.Name, "/ranking/getRanking", $"tr=2 sl=3 mp={key}");

        await server.Begin("the operator looks for players, and bans several", new(2027, 11, 2, 12, 0, 0));
        // Players are named by id, by name in odd case, in a list, or not at all. The list of
        // players is asked before and after the bans, which are lifted at the end so that they
        // don't reach into the next chapters.
        foreach (var (route, form) in new[] { ("/pvp/who", "a=1"), ("/pvp/who", "id=sIENNA"), ("/pvp/who", $"id={ochre.Id}"), ("/pvp/who", "id=Nobody"),
            ("/pvp/set_ban", $"id={sienna.Id},Ochre ch=True"), ("/pvp/set_ban", "ch=True"), ("/pvp/set_ban", $"id={ochre.Id},{sienna.Id} ch=True games=True"),
            ("/pvp/who", "a=1"), ("/pvp/set_ban", $"id={ochre.Id},{sienna.Id} ch=False"), ("/pvp/update_session", "ti=20271102120000 ns=0"),
            ("/pvp/set_time_arena", "ts=20271025000000 te=20271101000000") })
            await server.AskAsOperator(route, form);

        await server.Begin("after a year, and a restart", new(2028, 11, 8, 19, 0, 0));
        await server.Start();
        await PlayEvening(server, umber);
        await server.Begin("three days later the clock is trusted, and what is old is forgotten", new(2028, 11, 11, 19, 0, 0));
        await server.Ask(umber.Name, "/pvp/time");
        await server.AskAsOperator("/pvp/reset_db", "a=1");
        await PlayEvening(server, umber);
    }

    // ---- players

    async Task PlayEvening(ServerRecorder server, TestPlayer who)
    {
        var name = who.Name;
        var id = who.Id;
        // These routes get no form and are sent as GET.
        foreach (var time in (string[])["/pvp/time", "/pvp/get_time_arena", "/pvp/get_session", "/ladder/get_time_ladder",
            "/pvp/get_version", "/pvp/get_lock_ios", "/pvp/get_rewarded", "/ladder/get_all_reward"]) await server.Ask(name, time);
        await server.Ask(name, "/ranking/getVersion", "pf=0");
        await server.Ask(name, "/pvp/check_name", $"na={name}");
        await server.Ask(name, "/pvp/valid_join_pvp", $"id={id} na={(who == umber && who.Duels > 0 ? "Burnt_Umber" : name)} vs=1.2.3 pf=0");
        // In the first evening, eleven requests have brought Umber from 18:00 to 18:03:40, and the
        // duels begin from 18:10. A request more or less above doesn't change that, so the times
        // below stay the same.
        server.RoundUpTime();
        await CollectPrizes(server, who);
        // Each player wins one duel and loses one, which makes five points more an evening.
        await Duel(server, who, wins: who.IsHonest);
        await Duel(server, who, wins: !who.IsHonest);
        await server.Ask(name, "/pvp/leaderboard", $"id={id}");
        await server.Ask(name, "/pvp/friends", $"id={id}");
        await server.Ask(name, "/pvp/get_name_random");
        server.RoundUpTime();
        await PlayLadder(server, who, wins: 2);

        server.RoundUpTime();
        foreach (var (board, points) in new[] { ("score", 300L * who.Level * who.Level), ("pumpkins", 7L * who.Level) })
        {
            await server.Ask(name, "/ranking/post_score", $"bo={board} id={id} na={name} hi={who.Level % 5} lv={who.Level} po={points}");
            // The same board gets half of the points with another hero right after the full
            // number, which records what a lower score does to a higher one.
            await server.Ask(name, "/ranking/post_score", $"bo={board} id={id} na={name} hi=1 lv={who.Level} po={points / 2}");
            await server.Ask(name, "/ranking/get_scores", $"bo={board} id={id}");
        }
        server.RoundUpTime();
        // Level 38 gives 2002007 and level 60 gives 2000007, so players meet on one board or not
        // depending on their levels.
        int stage = 2_000_000 + who.Level % 3 * 1000 + 7;
        // Most kinds get a good result and then others that are worse, or too good to be true: at
        // level 38, 238 points are followed by 100, and 3040000 by 900000000.
        foreach (var result in (string[])[who.Result(0, 200 + who.Level), who.Result(0, 100),
            who.Result(1, who.Level / 10 * 1_000_000 + 40_000), who.Result(1, 900_000_000), who.Result(2, 90 - who.Level / 4, stage),
            who.Result(2, 95, stage), who.Result(2, 3, stage), who.Result(2, 50, 2_000_015),
            who.Result(3, 50)]) await server.Ask(name, "/ranking/updateRanking", result);
        // No player reports a result for the last key, stage + 1.
        foreach (var board in (string[])["tr=0 sl=5", "tr=1 sl=20", $"tr=2 sl=4 mp={stage}", $"tr=2 sl=10 mp={stage + 1}"])
            await server.Ask(name, "/ranking/getRanking", board);
        // The recorder's game data has a rate for DE and none for XX.
        foreach (var country in (string[])["DE", "XX"]) await server.Ask(name, "/ranking/get_exchange_rate", $"cd={country}");
        // The game data knows the code as "SALT". It is checked and claimed in small letters, then
        // claimed a second time in capitals; "pepper" doesn't exist.
        foreach (var (deed, code) in new[] { ("check", "salt"), ("claim", "salt"), ("claim", "SALT"), ("check", "pepper") })
            await server.Ask(name, "/giftcode/" + deed, $"user_id={who.Account} code={code}");
        server.RoundUpTime();
        await BackUp(server, who);
        server.RoundUpTime();
    }

    static async Task Duel(ServerRecorder server, TestPlayer who, bool wins)
    {
        // This must come first, because the report names the rival from the answer. If the answer
        // is empty, as it may be after a refusal, the name stays empty and the report is sent
        // nevertheless.
        var rival = await server.Ask(who.Name, "/pvp/matching", $"id={who.Id} no=Ash_Brush dt={who.Hero()}");
        // The report holds totals that include this duel, so they are counted before it is
        // written. A first win makes 1020 points, a first defeat 985.
        who.Duels++;
        who.Won += wins ? 1 : 0;
        (who.WeekPoints, who.LifetimePoints) = (who.WeekPoints + (wins ? 20 : -15), who.LifetimePoints + (wins ? 20 : -15));
        // Umber took his new name after two duels, so his third report carries it. Spaces in the
        // rival's name become "_", since Ask would split the form at them.
        var report = $"id={who.Id} na={(who.Name == "Umber" && who.Duels > 2 ? "Burnt_Umber" : who.Name)} lv={who.Level} lel={who.LifetimePoints} wel={who.WeekPoints} bc={who.Duels} bw={who.Won} bs={who.Duels / 4} wr=0,5 dt={who.Hero()} rv={rival?["na"]?.ToString().Replace(' ', '_')}";
        await server.Ask(who.Name, "/pvp/battle_end", report);
        if (wins) await server.Ask(who.Name, "/pvp/battle_end", report);  // repeated, as after a lost response
    }

    /// <summary>Requests the rewards until they are paid, and once more.</summary>
    static async Task CollectPrizes(ServerRecorder server, TestPlayer who)
    {
        // Sends the number of the last week that was paid. A rank below 99999 is taken as a
        // payment, and the counts of the week begin anew; a missing rank changes nothing.
        var week = await server.Ask(who.Name, "/pvp/last_rank", $"id={who.Id} ss={who.PaidWeek}");
        if (week?["rk"]?.GetValue<int>() is < 99999)
        {
            who.Duels = 0;
            who.Won = 0;
            who.WeekPoints = 1000;
        }
        // From now on the current week counts as paid. The two requests after this, with its
        // number and without any, record that asking again is answered as well.
        who.PaidWeek = (await server.Ask(who.Name, "/pvp/get_session"))!["ss"]!.GetValue<int>();
        await server.Ask(who.Name, "/pvp/last_rank", $"id={who.Id} ss={who.PaidWeek}");
        await server.Ask(who.Name, "/pvp/last_rank", $"id={who.Id}");
    }

    static async Task PlayLadder(ServerRecorder server, TestPlayer who, int wins)
    {
        var name = who.Name;
        var id = who.Id;
        await server.Ask(name, "/ladder/get_group", $"id={id}");
        await server.Ask(name, "/ladder/update_player_data", $"dt={who.Hero(power: 200 * who.Level)}");
        await server.Ask(name, "/ladder/check_on_last_ladder", $"id={id}");
        // Asks with the season that was paid last, with none, and with one far in the future.
        foreach (var paid in (string[])[$" ss={who.PaidSeason}", "", $" ss={who.PaidSeason + 1000}"])
            await server.Ask(name, "/ladder/get_reward_ladder", $"id={id}{paid}");
        // The group is read again here, since the hero's update above may have changed it. Some
        // rivals come as objects with their data, others as plain ids; at least one is needed
        // below.
        var group = (await server.Ask(name, "/ladder/get_group", $"id={id}"))!["dt"]!;
        string[] rivals = [.. group["ldtu"]!.AsArray().Select(rival => rival!["dtl"]!["id"]!.ToString()),
            .. group["lbid"]!.AsArray().Select(rival => $"{rival}")];
        // After the wins come a second fight with the first rival, a defeat, an unknown rival and
        // the last of the group. With two wins that makes six fights.
        foreach (var rival in rivals.Take(wins).Concat([rivals[0], "", "r999", rivals[^1]]))
            await Fight(server, who, rival);
        // A repetition takes the number of the last signed request, so it must directly follow the
        // same fight: the loop above ends with this rival.
        await Fight(server, who, rivals[^1], again: true);
        await Fight(server, who, "");
        await Fight(server, who, "", again: true);         // a repeated defeat counts once
        await server.Ask(name, "/ladder/get_group", $"id={id}");
        await server.Ask(name, "/ladder/get_leaderboard", "a=1");
        // The season before the current one counts as paid from now on.
        who.PaidSeason = (await server.Ask(name, "/ladder/get_time_ladder"))!["ss"]!.GetValue<int>() - 1;
    }

    /// <summary>
    /// The text of the field dt is signed, so a repetition is exact only with the same player and
    /// rival.
    /// </summary>
    static Task Fight(ServerRecorder server, TestPlayer who, string rival, bool again = false) =>
        server.Ask(who.Name, "/ladder/update_win_lose", $$"""dt={"id":"{{who.Id}}","did":"{{rival}}"}""", sign: "dt", isRepeated: again);

    static async Task BackUp(ServerRecorder server, TestPlayer who)
    {
        var edition = who.Account[0] == 'b' ? 1 : 0;
        var mark = "";
        // mark is read when Send is called, so setting it further down changes the requests after
        // that.
        Task<JsonNode?> Send(int version, int game) =>
            server.Ask(who.Name, "/backup/backup_data", $"id={who.Account} bv={edition} vd={version} dv=desk lm={mark} dt={who.Game(game)}", sign: "dt");
        // The server answers each backup with the number that the next one must send. At level 38
        // the games are 380, 381 and 382.
        for (int i = 0; i < 3; i++) who.BackupVersion = (await Send(who.BackupVersion, 10 * who.Level + i))!["vd"]!.GetValue<int>();
        await Send(who.BackupVersion + 5, 1);                       // wrong number, as from another device
        // This must be the game of the last turn of the loop, hence the 2. It is packed anew, so
        // the digest fits only if packing gives the same text again.
        mark = Signatures.Digest(who.Game(10 * who.Level + 2));
        who.BackupVersion = (await Send(who.BackupVersion + 5, 2))!["vd"]!.GetValue<int>();  // accepted, as it contains the digest of the last backup
        // The backup is asked for with the player's own edition, and then with the other one.
        foreach (int other in new[] { edition, 1 - edition }) await server.Ask(who.Name, "/backup/restore_data", $"id={who.Account} bv={other}", sign: "id");
    }

    // ---- others

    /// <summary>Requests with the key of another player, without the password, and with invalid ids.</summary>
    static async Task TryForbiddenRequests(ServerRecorder server, TestPlayer whose)
    {
        // Each request has the right form for its route, so that a refusal is due to who sends it.
        // The third part names the field to sign, or is null where no signature is sent.
        string id = whose.Id, fight = $$"""dt={"id":"{{id}}","did":""}""";
        (string Route, string Form, string? Sign)[] doors =
        [
            ("/pvp/valid_join_pvp", $"id={id} na=Thief vs=1.0.0 pf=0", null),
            ("/pvp/check_require_change_name", $"id={id} na=Thief", null), ("/pvp/matching", $"id={id} dt={whose.Hero()}", null),
            ("/pvp/battle_end", $"id={id} na=Thief bc=9 bw=9 wel=1180 dt={whose.Hero()}", null),
            ("/pvp/last_rank", $"id={id}", null), ("/pvp/check_giftcode", $"id={id}", null), ("/pvp/friends", $"id={id}", null),
            ("/ladder/update_player_data", $"dt={whose.Hero()}", null), ("/ladder/get_group", $"id={id}", null),
            ("/ladder/update_win_lose", fight, "dt"), ("/ladder/get_reward_ladder", $"id={id}", null),
            ("/ranking/updateRanking", whose.Result(0, 3000), null), ("/ranking/post_score", $"bo=score id={id} lv=40 po=999", null),
            ("/giftcode/claim", $"user_id={whose.Account} code=SUGAR", null),
            ("/backup/backup_data", $"id={whose.Account} bv=0 vd=-1000 dt={whose.Game(0)}", "dt"), ("/backup/restore_data", $"id={whose.Account} bv=0", "id"),
        ];
        foreach (var (route, form, sign) in doors)
        {
            // The thief has the password and Umber's id, but a key of his own.
            await server.Ask("thief", route, form, sign: sign);
            // An unknown account with a wrong password.
            await server.Ask("stranger", route, form.Replace(whose.Account, "555555555555"), password: "wrong", sign: sign);
            // Umber's own key and the right password, but an account of two digits, which makes
            // the id "120".
            await server.Ask(whose.Name, route, form.Replace(whose.Account, "12"), sign: sign);
        }
        await server.Ask("stranger", "/pvp/set_ban", $"id={id} ch=True");  // the password of the players isn't that of the console
    }

    /// <summary>
    /// Good and bad values alternate, such as "1.4" and "new", or a period that ends before it
    /// begins. The order matters: settings are read back further down, and locking the server comes
    /// last.
    /// </summary>
    static async Task UseConsole(ServerRecorder server)
    {
        (string Route, string Form)[] orders =
        [
            ("/pvp/update_version", "ve=1.4"), ("/pvp/update_version", "ve=new"), ("/pvp/update_version_ios", "ve=2.0"),
            ("/ranking/updateVersion", "pf=0 cv=10500 fv=10204"), ("/pvp/update_rewarded", "rw=a_cup"),
            ("/pvp/set_lock_ios", "lo=False"), ("/pvp/unlock_giftcode", "id=1000000000020"), ("/pvp/unlock_giftcode", "id=9"),
            ("/pvp/update_session", "ti=20271002120000 ns=8"), ("/pvp/update_session", "ti=never ns=8"),
            ("/pvp/set_time_arena", "ts=20271006000000 te=20271008000000"), ("/pvp/set_time_arena", "ts=20271008000000 te=20271006000000"),
            ("/pvp/update_config_fromdb", "a=1"), ("/ranking/forceUpdateRanking", "a=1"),
            ("/pvp/write_log_file", "a=1"), ("/pvp/lock_server", "lock=True"),
        ];
        foreach (var (route, form) in orders) await server.AskAsOperator(route, form);
        // Asked while the server is locked; the questions below need it unlocked again.
        await server.Ask("Umber", "/pvp/time");
        await server.AskAsOperator("/pvp/lock_server", "lock=False");
        foreach (var question in (string[])["/pvp/get_version", "/pvp/get_rewarded", "/pvp/get_lock_ios", "/pvp/get_session", "/pvp/get_time_arena"])
            await server.Ask("Umber", question);
        await server.Ask("Umber", "/ranking/getVersion", "pf=0");
        // Two versions that differ in the last digit ask to join under the numbers set above.
        foreach (var version in (string[])["1.2.3", "1.2.4"])
            await server.Ask("Umber", "/pvp/valid_join_pvp", $"id=1000000000010 na=Burnt_Umber vs={version} pf=0");
        // The gift was unlocked for Sienna's id above. Asking twice records whether it is still
        // there after the first answer.
        for (int turn = 0; turn < 2; turn++) await server.Ask("Sienna", "/pvp/check_giftcode", "id=1000000000020");
        // Both numbers are left at 0, because the players join with version 1.2.3 in the later
        // chapters too.
        await server.AskAsOperator("/ranking/updateVersion", "pf=0 cv=0 fv=0");
    }
}
