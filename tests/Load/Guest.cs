using System.IO.Compression;
using System.Text;
using System.Text.Json;

namespace Krelo.Load;

/// <summary>A player as the server sees him.</summary>
sealed class Guest(HttpClient web, string password, int number)
{
    readonly string account = $"{900_000_000_000 + number}", key = $"key-of-a-guest-of-the-server-{number}";
    int duels;

    public string Id => account + "0";
    public string Name => $"Guest {number}";

    /// <summary>Asks, and answers the code of the reply; 0 for none.</summary>
    public async Task<int> Ask(string route, params (string, string)[] form)
    {
        using var request = new HttpRequestMessage(form.Length == 0 ? HttpMethod.Get : HttpMethod.Post, route);
        if (form.Length > 0) request.Content = new FormUrlEncodedContent(form.Select(field => KeyValuePair.Create(field.Item1, field.Item2)));
        request.Headers.Add("ow", key);
        using var reply = await web.SendAsync(request);
        if (!reply.IsSuccessStatusCode) return 0;
        using var text = JsonDocument.Parse(await reply.Content.ReadAsStringAsync());
        return text.RootElement.GetProperty("er").GetInt32();
    }

    public Task<int> Join() => Ask("/pvp/valid_join_pvp", ("id", Id), ("na", Name), ("vs", "1.0.0"), ("pf", "0"));

    public Task<int> Report()
    {
        duels++;
        return Ask("/pvp/battle_end", ("id", Id), ("na", Name), ("lv", "40"), ("lel", $"{1000 + 20 * duels}"), ("wel", $"{1000 + 20 * duels}"), ("bc", $"{duels}"), ("bw", $"{duels}"), ("bs", "0"), ("wr", "1"),
            ("dt", Pack($"{{\"id\":\"{Id}\",\"h\":1,\"l\":40,\"po\":4000,\"n\":\"{Name}\"}}")), ("pa", password));
    }

    /// <summary>What a player does in the menu, one thing after another.</summary>
    public Task<int> Next(int turn) => (turn % 6) switch
    {
        0 => Join(),
        1 => Ask("/pvp/leaderboard", ("id", Id)),
        2 => Ask("/pvp/matching", ("id", Id)),
        3 => Report(),
        4 => Ask("/ranking/getRanking", ("tr", "0"), ("sl", "10"), ("mp", "0")),
        _ => Ask("/pvp/get_time_arena"),
    };

    static string Pack(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        using var packed = new MemoryStream();
        packed.Write(BitConverter.GetBytes(bytes.Length));
        using (var zip = new GZipStream(packed, CompressionLevel.Fastest, leaveOpen: true)) zip.Write(bytes);
        return Convert.ToBase64String(packed.ToArray());
    }
}
