using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Krelo.Load;

/// <summary>A simulated player who sends HTTP requests.</summary>
sealed class LoadClient(HttpClient web, ServerProgram server, int number)
{
    readonly string account = $"{900_000_000_000 + number}", key = $"key-of-a-guest-of-the-server-{number}";
    static readonly Server.GameData facts = Server.GameData.Load(Server.GameData.Find());
    int duels;
    JsonDocument answer = JsonDocument.Parse("{}");

    public string Id => account + "0";
    public string Name => $"Player {number}";
    /// <summary>Address in X-Forwarded-For.</summary>
    public string Address { get; init; } = "";
    /// <summary>Sends the shared password.</summary>
    public bool HasPassword { get; init; } = true;
    /// <summary>Sends requests on the current thread, so that other tasks of this program don't delay them.</summary>
    public bool IsSynchronous { get; init; }

    /// <summary>Sends a request and returns its result code; 0 if there is none.</summary>
    public async Task<int> Send(string route, params (string, string)[] form)
    {
        using var request = new HttpRequestMessage(form.Length == 0 ? HttpMethod.Get : HttpMethod.Post, route);
        if (form.Length > 0) request.Content = new FormUrlEncodedContent((HasPassword ? form.Append(("pa", server.Password)) : form)
            .Select(field => KeyValuePair.Create(field.Item1, field.Item2)));
        request.Headers.Add("ow", key);
        if (Address != "") request.Headers.Add("X-Forwarded-For", Address);
        using var reply = IsSynchronous ? web.Send(request) : await web.SendAsync(request);
        if (!reply.IsSuccessStatusCode) return 0;
        answer = JsonDocument.Parse(await reply.Content.ReadAsStringAsync());
        return answer.RootElement.GetProperty("er").GetInt32();
    }

    public Task<int> Join(int slot = 0) =>
        Send("/pvp/valid_join_pvp", ("id", account + slot), ("na", slot == 0 ? Name : $"{Name} {slot}"), ("vs", "1.0.0"), ("pf", "0"));

    /// <summary>Reports a won duel: "lel" and "wel" are the lifetime and weekly rating, "bc" and "bw" count duels, "bs" the abandoned ones, "wr" is the share of
    /// wins.</summary>
    /// <param name="forgedFields">Additional JSON fields of the hero.</param>
    public Task<int> Report(int slot = 0, string forgedFields = "")
    {
        duels++;
        return Send("/pvp/battle_end", ("id", account + slot), ("na", slot == 0 ? Name : $"{Name} {slot}"), ("lv", "40"), ("lel", $"{1000 + 20 * duels}"),
            ("wel", $"{1000 + 20 * duels}"), ("bc", $"{duels}"), ("bw", $"{duels}"), ("bs", "0"), ("wr", "1"), ("dt", Hero(forgedFields)));
    }

    string Hero(string forgedFields = "") => Pack($"{{\"id\":\"{Id}\",\"h\":1,\"l\":40,\"w\":20,\"a\":20,\"r\":20,\"po\":60000,\"n\":\"{Name}\"{forgedFields}}}");

    /// <summary>Searches for a rival and returns his power relative to the player's own.</summary>
    public async Task<double> Search()
    {
        await Send("/pvp/matching", ("id", Id), ("dt", Hero()));
        var rival = Server.Hero.Read(answer.RootElement.GetProperty("dt").GetString()!)!;
        var own = Server.Hero.Read(Hero())!;
        return (double)facts.StrengthOf(rival) / facts.StrengthOf(own);
    }

    /// <summary>Reports a stage of the campaign, won in its usual time. Ranking type 2 is the campaign; "mp" combines difficulty, land and stage.</summary>
    public Task<int> Win(int slot, int stage) => Send("/ranking/updateRanking", ("data",
        $"{{\"tr\":2,\"id\":\"{account}{slot}\",\"na\":\"{Name}\",\"hi\":1,\"lv\":40,\"rp\":90,\"mp\":{(stage / 90 % 5 + 2) * 1_000_000 + stage / 15 % 6 * 1000 + stage % 15}}}"));

    /// <summary>Typical requests of a player in the menu, in turn.</summary>
    public Task<int> Next(int turn) => (turn % 6) switch
    {
        0 => Join(),
        1 => Send("/pvp/leaderboard", ("id", Id)),
        2 => Send("/pvp/matching", ("id", Id)),
        3 => Report(),
        4 => Send("/ranking/getRanking", ("tr", "0"), ("sl", "10"), ("mp", "0")),
        _ => Send("/pvp/get_time_arena"),
    };

    // ---- backups

    /// <summary>A packed game.</summary>
    /// <param name="isEmpty">The contents compress to almost nothing; otherwise they hardly compress.</param>
    public static string Game(int letters, bool isEmpty)
    {
        var filling = isEmpty ? new string(' ', letters) : Convert.ToBase64String(RandomNumberGenerator.GetBytes(letters * 3 / 4));
        return Pack($"{{\"listDataSaving\":[{string.Join(',', "abc".Select(key => $"{{\"key\":\"{key}\",\"value\":\"{{{(key == 'a' ? filling : "")}}}\"}}"))}]}}");
    }

    /// <summary>Form of a backup request that replaces any existing backup.</summary>
    public byte[] BackupForm(string game) => Encoding.ASCII.GetBytes($"id={account}&bv=0&vd=-1000&dv=load&dt={Uri.EscapeDataString(game)}");

    public async Task BackUp(string game, byte[] form, CancellationToken end)
    {
        using var request = new HttpRequestMessage(HttpMethod.Post, "/backup/backup_data") { Content = new ByteArrayContent(form) };
        request.Content.Headers.ContentType = new("application/x-www-form-urlencoded");
        foreach (var (name, value) in Sign(game)) request.Headers.Add(name, value);
        if (Address != "") request.Headers.Add("X-Forwarded-For", Address);
        using var reply = await web.SendAsync(request, end);
    }

    /// <summary>HTTP request that downloads the backup.</summary>
    public string RestoreRequest()
    {
        var form = $"id={account}&bv=0";
        return $"POST /backup/restore_data HTTP/1.1\r\nHost: 127.0.0.1\r\n{string.Concat(Sign(account).Select(header => $"{header.Name}: {header.Value}\r\n"))}"
            + $"Content-Type: application/x-www-form-urlencoded\r\nContent-Length: {form.Length}\r\n\r\n{form}";
    }

    IEnumerable<(string Name, string Value)> Sign(string text)
    {
        static string Digest(string of) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(of)));
        var time = $"{Random.Shared.NextInt64()}";
        var phrase = Encoding.ASCII.GetBytes(server.Phrase);
        var header = JsonSerializer.Serialize(new { tr = time, pa = server.Password, hdt = Digest(text) });
        using var aes = Aes.Create();
        aes.Key = phrase;
        return [("ow", key), ("tr", time), ("dt", Convert.ToBase64String(aes.EncryptCbc(Encoding.UTF8.GetBytes(header), phrase))), ("hs", Digest(header))];
    }

    static string Pack(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        using var packed = new MemoryStream();
        packed.Write(BitConverter.GetBytes(bytes.Length));
        using (var zip = new GZipStream(packed, CompressionLevel.Fastest, leaveOpen: true))
            zip.Write(bytes);
        return Convert.ToBase64String(packed.ToArray());
    }
}
