/*
 * Runs a real GameServer on a folder and turns its behaviour into text that stays the same from
 * run to run. Begin opens a chapter and starts the server the first time; Ask then moves the
 * clock, restarts the random numbers, sends one request over HTTP, and writes the answer followed
 * by the rows that differ from the last snapshot. Clock, running time, random numbers and game
 * data are supplied from here, and Write replaces what would still differ, such as digests.
 * Requests must follow one another, since they share Now and the random numbers.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Krelo.Server;
using Microsoft.Data.Sqlite;

namespace Krelo.Tests.Online;

/// <summary>Sends requests to a server, and records its responses and the changed rows of its database.</summary>
sealed partial class ServerRecorder(string folder) : IAsyncDisposable
{
    const int MaxLineLength = 240, MaxFieldLength = 54, MaxPerSecond = 59;  // one more arrives in the server's next second
    const string Password = "the-password-of-everybody", Phrase = "sixteen-letters!", ConsoleKey = "the-key-of-the-console";
    /// <summary>Time advances with each request and is rounded up after a pause, so that an additional request changes nothing after the next pause.</summary>
    static readonly TimeSpan step = TimeSpan.FromSeconds(20), rest = TimeSpan.FromMinutes(10);
    /// <summary>Columns and settings that change with every request.</summary>
    static readonly string[] ignoredColumns = ["latest_time", "addresses", "seen", "key", "owner"];

    readonly HttpClient web = new();
    /// <summary>
    /// The server keeps this one object while Ask restarts it for each request, so an additional
    /// request doesn't change the random numbers of the others.
    /// </summary>
    readonly RequestRandom random = new();
    /// <summary>Times of requests, and repeated requests of the current chapter.</summary>
    readonly HashSet<DateTime> moments = [];
    /// <summary>
    /// Counts by player and route within a chapter. The count goes into the random seed, so that a
    /// second equal request draws other numbers than the first.
    /// </summary>
    readonly Dictionary<string, int> requestCounts = [];
    /// <summary>
    /// The last snapshot: table and key of a row, then its other columns by name. It is empty at
    /// first, so that the first call reports the rows as new.
    /// </summary>
    Dictionary<string, Dictionary<string, string>> lastRows = [];
    GameServer? server;
    /// <summary>
    /// Number of the last signed request. A repeated request uses it again, and thus gets the same
    /// headers.
    /// </summary>
    int signed;
    /// <summary>Keeps requests below the rate limit.</summary>
    (long Second, int Asked) pace;

    /// <summary>
    /// The server's clock. It stands still while a request runs and moves only forward, by Begin,
    /// RoundUpTime and Ask.
    /// </summary>
    public DateTime Now { get; private set; }
    public GameServer Server => server!;

    /// <summary>Recorded lines, shortened, with a digest of the full line.</summary>
    public List<string> Lines { get; } = [];
    /// <summary>The full lines.</summary>
    public List<string> FullLines { get; } = [];

    public async ValueTask DisposeAsync()
    {
        web.Dispose();
        if (server != null) await server.DisposeAsync();
    }

    // ---- server

    public async Task Begin(string chapter, DateTime at)
    {
        // A chapter dated before the end of the last one begins at the current time, and the
        // heading shows the time that really applies.
        if (at > Now) Now = at;
        requestCounts.Clear();
        Write($"== {chapter}, {Now:yyyy-MM-dd HH:mm}");
        // Later chapters go on with the running server; a restart needs a call of Start.
        if (server == null) await Start();
    }

    /// <summary>
    /// At 18:03:40 and at 18:04:00 this gives 18:10:00. A time that is already round moves on by a
    /// full ten minutes.
    /// </summary>
    public void RoundUpTime() => Now = Now.AddTicks(rest.Ticks - Now.Ticks % rest.Ticks);

    public async Task Start()
    {
        // The old server must have let go of the folder before a new one opens it. What the new
        // one knows comes from there.
        if (server != null) await server.DisposeAsync();
        random.Begin("start");
        server = await GameServer.Start(new()
        {
            Folder = folder, GameDataPath = WriteFacts(), Clock = () => Now, Uptime = () => Now - DateTime.UnixEpoch,
            Secrets = new(Password, Phrase, ConsoleKey), Random = random, Log = line => Write("  it says: " + line),
        });
        // Rows that the start itself creates or changes are written here; otherwise they would
        // appear under the next request.
        RecordChangedRows();
    }

    /// <summary>Writes fixed game data, so that changes of the balance don't affect the record.</summary>
    string WriteFacts()
    {
        var path = Path.Combine(folder, "facts.json");
        int[] steps = [.. Enumerable.Range(1, 500)];
        // The lists begin with step 1, so power runs from 100 to 50000. IncludeFields is needed
        // because the serializer skips public fields by default.
        File.WriteAllText(path, JsonSerializer.Serialize(new GameData
        {
            power = [.. steps.Select(level => 100 * level)], weapons = [.. steps.Take(150).Select(level => 40 * level)],
            armours = [.. steps.Take(150).Select(level => 20 * level)],
            rings = [.. steps.Take(150).Select(level => 10 * level)], experience = [.. steps.Select(level => 50 * level)],
            experienceASecond = 2, scoreASecond = 8, pumpkinsASecond = 0.004,
            scoreAPoint = 9, charms = [5, 5, 20, 60],
            skills = [.. Enumerable.Range(0, 5).Select(_ => Enumerable.Range(0, 6).Select(skill => new List<int> { 1 + skill, 20, 60, 120 }).ToList())],
            stageSeconds = [.. Enumerable.Range(0, 90).Select(stage => 80 + stage)],
            theatre = [.. steps.Take(30).Select(cycle => 9000 * cycle)], stepRewards = [20, 55, 100, 155],
            firstNames = [.. "Ash Birch Cole Dot Elm Fern Gum Hay Ivy Jet".Split(' ')],
            lastNames = [.. "Brush Chalk Daub Easel Frame Glaze Hatch Ink Jar Knife Line Matt".Split(' ')],
            exchangeRates = new() { ["DE"] = 0.5f, ["JP"] = 150 },
            giftCodes = new() { ["SALT"] = JsonDocument.Parse("{\"gold\":5}").RootElement, ["SUGAR"] = JsonDocument.Parse("{\"soul\":3}").RootElement },
        }, new JsonSerializerOptions { IncludeFields = true }));
        return path;
    }

    // ---- requests

    /// <param name="form">Fields as "id=… na=…", with "_" for a space.</param>
    /// <param name="sign">Field to sign.</param>
    /// <param name="isRepeated">Repeats the last signed request unchanged.</param>
    public async Task<JsonNode?> Ask(string who, string route, string form = "", string password = Password, string? sign = null, bool isRepeated = false)
    {
        // The clock moves before the request, so that each request has a moment of its own, by
        // which DescribeTime recognizes it later.
        Now += step;
        moments.Add(Now);
        // The seed is a text such as "Umber /pvp/matching 2"; the assignment inside it also raises
        // the count.
        random.Begin($"{who} {route} {requestCounts[who + route] = requestCounts.GetValueOrDefault(who + route) + 1}");
        // Spaces separate the fields, so a value can't contain one except as "_". Splitting into
        // two parts at most keeps further "=" in the value, as at the end of Base64 text. A field
        // without "=" or a name given twice throws.
        var fields = form.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(field => field.Split('=', 2))
            .ToDictionary(field => field[0], field => field[1].Replace('_', ' '));
        Wait();
        // Without a form this is a GET, which carries no password. Routes that need the password
        // but no fields therefore get a dummy such as "a=1".
        using var request = new HttpRequestMessage(form == "" ? HttpMethod.Get : HttpMethod.Post, server!.Address + route);
        if (form != "") request.Content = new FormUrlEncodedContent(fields.Append(new("pa", password)));
        // The key depends on the name alone, so a request under another name with a player's id
        // comes with a key that isn't his.
        request.Headers.Add("ow", $"the-key-of-{who}-and-nobody-else");
        if (sign != null) Sign(request, fields[sign], isRepeated);
        using var reply = await web.SendAsync(request);
        var text = await reply.Content.ReadAsStringAsync();
        var answer = text == "" ? null : Open(JsonNode.Parse(text));
        // A "!" marks a request with another password than that of the players. Numbers are
        // replaced before the cut, which could otherwise split one and leave it unrecognized. As
        // fields are cut here, they are short in FullLines too.
        string[] said = [who + (password == Password ? "" : "!"), route,
            .. fields.Where(field => field.Key != "id").Select(field => $"{field.Key}={ReplaceNumbers(Unpack(field.Value))}")];
        Write(string.Join(' ', said.Select(word => word.Length > MaxFieldLength ? word[..MaxFieldLength] + "…" : word)),
            $" -> {(reply.IsSuccessStatusCode ? "" : (int)reply.StatusCode)}{answer?.ToJsonString()}");
        RecordChangedRows();
        return answer;
    }

    /// <summary>
    /// This counts real seconds, although the server's clock is set by hand: after 59 requests in
    /// one second it sleeps until the next one begins.
    /// </summary>
    void Wait()
    {
        long Second() => Environment.TickCount64 / 1000;
        while (pace.Second == Second() && pace.Asked >= MaxPerSecond) Thread.Sleep(20);
        pace = (Second(), pace.Second == Second() ? pace.Asked + 1 : 1);
    }

    /// <summary>
    /// The console's key takes the place of the password in the form, so the form must not be
    /// empty.
    /// </summary>
    public Task AskAsOperator(string route, string form) => Ask("operator", route, form, password: ConsoleKey);

    static string Digest(string of) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(of)));

    void Sign(HttpRequestMessage request, string text, bool isRepeated)
    {
        // The first signed request gets "20271", the next "20272". With the same number and text,
        // the header, its encryption and its digest come out the same, which makes a repetition
        // exact.
        var time = $"2027{(isRepeated ? signed : ++signed)}";
        var phrase = Encoding.ASCII.GetBytes(Phrase);
        var header = JsonSerializer.Serialize(new { tr = time, pa = Password, hdt = Digest(text) });
        using var aes = Aes.Create();
        // The phrase serves as AES key and as initialization vector, so it must have exactly 16
        // letters.
        aes.Key = phrase;
        request.Headers.Add("tr", time);
        request.Headers.Add("dt", Convert.ToBase64String(aes.EncryptCbc(Encoding.UTF8.GetBytes(header), phrase)));
        request.Headers.Add("hs", Digest(header));
    }

    /// <summary>Unpacks compressed and nested JSON.</summary>
    static JsonNode? Open(JsonNode? node)
    {
        // The names are copied first because the object changes during the loop, and parts are
        // cloned because a JsonNode can't have two parents. A text is unpacked if possible; if it
        // then begins with a bracket it must be valid JSON, which is opened in turn.
        if (node is JsonObject thing)
            foreach (var name in thing.Select(part => part.Key).ToArray()) thing[name] = Open(thing[name]?.DeepClone());
        else if (node is JsonArray list)
            for (int i = 0; i < list.Count; i++) list[i] = Open(list[i]?.DeepClone());
        else if (node is JsonValue value && value.TryGetValue(out string? text)
            && ((CompressedText.Unpack(text, CompressedText.MaxGame) ?? text) is ['{' or '[', ..] and var inside)) return Open(JsonNode.Parse(inside));
        return node;
    }

    // ---- database

    /// <summary>Records all rows that have changed since the last call.</summary>
    public void RecordChangedRows()
    {
        var now = Rows();
        // The order of the names is fixed, so the record depends neither on the order of rows in
        // the database nor on the system's language.
        foreach (var row in lastRows.Keys.Union(now.Keys).Order(StringComparer.Ordinal))
        {
            // A missing "before" is a new row, whose empty and zero cells are left out; a new row
            // with nothing else writes no line. A changed cell reads like "points 1000 > 1020". A
            // row with a changed key appears as one that is gone and a new one.
            var (before, after) = (lastRows.GetValueOrDefault(row), now.GetValueOrDefault(row));
            if (after == null) Write($"  {row} is gone");
            else if (after.Where(cell => before == null ? cell.Value is not ("" or "0") : before[cell.Key] != cell.Value)
                .Select(cell => $"{cell.Key} {(before == null ? "" : before[cell.Key] + " > ")}{cell.Value}").ToList() is { Count: > 0 } cells)
                Write($"  {row}: {string.Join(", ", cells)}");
        }
        lastRows = now;
    }

    Dictionary<string, Dictionary<string, string>> Rows()
    {
        // Without pooling the file is closed at the end of the call; a pooled connection would
        // keep it open and could prevent deleting the folder.
        using var line = new SqliteConnection($"Data Source={Path.Combine(folder, "server.db")};Pooling=False");
        line.Open();
        var all = new Dictionary<string, Dictionary<string, string>>();
        foreach (var table in List("select name from sqlite_master where type='table'"))
        {
            if (table == "heard") continue;
            var keys = List($"select name from pragma_table_info('{table}') where pk>0 order by pk").ToHashSet();
            using var ask = line.CreateCommand();
            ask.CommandText = $"select * from {table}";
            using var rows = ask.ExecuteReader();
            while (rows.Read())
            {
                var cells = Enumerable.Range(0, rows.FieldCount).ToDictionary(rows.GetName, i => Unpack(rows[i]));
                // A row is known by its table and key, such as "account 100000000001". Tables need
                // a primary key for this, since a row replaces another of the same name.
                var name = $"{table} {string.Join(' ', cells.Where(cell => keys.Contains(cell.Key)).Select(cell => cell.Value))}";
                // Settings are rows, not columns, so they are recognized by the end of the row's
                // name. Any row whose key ends with one of these words is left out.
                if (!ignoredColumns.Any(name.EndsWith)) all[name] = cells.Where(cell => !keys.Contains(cell.Key) && !ignoredColumns.Contains(cell.Key)).ToDictionary();
            }
        }
        return all;

        List<string> List(string question)
        {
            using var ask = line.CreateCommand();
            ask.CommandText = question;
            using var rows = ask.ExecuteReader();
            var list = new List<string>();
            while (rows.Read()) list.Add(rows.GetString(0));
            return list;
        }
    }

    /// <summary>
    /// Text that isn't compressed stays as it is, and NULL becomes an empty text.
    /// </summary>
    static string Unpack(object value) => value is string text ? CompressedText.Unpack(text, CompressedText.MaxGame) ?? text : $"{value}";

    /// <param name="answer">Shortened separately.</param>
    void Write(string line, string answer = "")
    {
        var whole = ReplaceNumbers(line + answer);
        FullLines.Add(whole);
        var (first, second) = (ReplaceNumbers(line), ReplaceNumbers(answer));
        // The digest of the full line shows changes in the part that was cut off. A line with an
        // answer keeps up to 480 letters of the request and 200 of the answer, so one of 100 and
        // 141 letters loses nothing but still gets a digest, being longer than 240 in all.
        Lines.Add(whole.Length <= MaxLineLength ? whole : $"{Cut(first, answer == "" ? MaxLineLength : MaxLineLength * 2)}{Cut(second, MaxLineLength - 40)}… {Digest(whole)[..4]}");
        static string Cut(string text, int most) => text.Length > most ? text[..most] : text;
    }

    /// <summary>Replaces account numbers by names, times by descriptions, and digests, since compressed text differs between systems.</summary>
    string ReplaceNumbers(string line) =>
        names.Aggregate(Digests().Replace(Moments().Replace(line, DescribeTime), "DIGEST").Replace(folder, "FOLDER").ReplaceLineEndings(" "),
            (text, name) => text.Replace(name.Number, name.Name));

    /// <summary>Describes a time relative to the current request.</summary>
    string DescribeTime(Match text)
    {
        // Ten digits are seconds since 1970, fourteen are a date with time. Digits that form no
        // valid date give the default, which matches no request, and so they stay unchanged.
        var time = text.Length == 10 ? DateTime.UnixEpoch.AddSeconds(long.Parse(text.Value))
            : DateTime.TryParseExact(text.Value, "yyyyMMddHHmmss", null, default, out var read) ? read : default;
        // Of an earlier request just the day is written, since its time of day would shift with
        // each additional request. Times that belong to no request, such as the end of a week, are
        // kept in full.
        return time == Now ? "now" : moments.Contains(time) ? $"{time:yyyy-MM-dd}" : text.Value;
    }

    /// <summary>
    /// The ten digits cover the seconds from January 2027 to May 2033. Digits on either side rule
    /// out a match, so parts of longer numbers such as player ids aren't taken for times.
    /// </summary>
    [GeneratedRegex(@"(?<!\d)(20\d{12}|1[89]\d{8})(?!\d)")]
    private static partial Regex Moments();

    [GeneratedRegex(@"\b[0-9a-f]{32}\b")]
    private static partial Regex Digests();

    /// <summary>Random numbers that depend only on the current request.</summary>
    sealed class RequestRandom : Random
    {
        Random now = new(0);

        /// <summary>
        /// A sum of its own, because string.GetHashCode differs from one process to the next. It
        /// may overflow, which just wraps around.
        /// </summary>
        public void Begin(string what) => now = new(what.Aggregate(7, (sum, letter) => sum * 31 + letter));

        public override int Next() => now.Next();
        public override int Next(int maxValue) => now.Next(maxValue);
        public override int Next(int minValue, int maxValue) => now.Next(minValue, maxValue);
        public override long NextInt64() => now.NextInt64();
        public override double NextDouble() => now.NextDouble();
    }

    /// <summary>
    /// Ids contain the account number and a final 0, so 1000000000010 is written as "Umber#0".
    /// </summary>
    static readonly (string Number, string Name)[] names = [("100000000001", "Umber#"),
        ("100000000002", "Sienna#"), ("100000000003", "Ochre#"), ("100000000007", "Inka#")];
}
