using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Microsoft.AspNetCore.Http;

namespace Krelo.Server;

/// <summary>Checks who sent a signed request and that nobody changed it. One that comes again gets its old answer, and nothing is done twice.</summary>
sealed class Signatures
{
    const int MaxResponse = 4000;
    static readonly TimeSpan ReplayPeriod = TimeSpan.FromDays(1);

    readonly Secrets secrets;
    readonly Store store;
    readonly byte[] key;
    DateTime cleared;

    public Signatures(Secrets secrets, Store store)
    {
        (this.secrets, this.store, key) = (secrets, store, Encoding.UTF8.GetBytes(secrets.Phrase));
        if (key.Length != 16) throw new ArgumentException("The pass phrase of a server has 16 letters.");
    }

    /// <summary>Compares in the same time whatever is different.</summary>
    public static bool AreSame(string given, string right) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(given), Encoding.UTF8.GetBytes(right));

    /// <summary>What the headers of a signed request say: the digest of the text that they were made for, and what tells this request
    /// from all others.</summary>
    public readonly record struct SignedHeaders(string Signed, string Signature)
    {
        public bool IsFor(string text) => AreSame(Digest(text), Signed);
    }

    /// <summary>Null if whoever made the headers doesn't know the secrets: then nobody needs to read what comes behind them.</summary>
    public SignedHeaders? Read(IHeaderDictionary headers, string route)
    {
        try
        {
            var (text, digest) = (Decrypt(headers["dt"].ToString()), headers["hs"].ToString());
            if (Digest(text) != digest) return null;
            using var header = JsonDocument.Parse(text);
            string Part(string name) => header.RootElement.TryGetProperty(name, out var value) ? value.GetString() ?? "" : "";
            bool isGood = AreSame(Part("pa"), secrets.Password) && Part("tr") == headers["tr"].ToString();
            return isGood ? new(Part("hdt"), Digest($"{route} {headers["ow"]} {digest}")) : null;       // an old answer is for nobody else
        }
        catch (Exception error) when (error is FormatException or CryptographicException or JsonException or InvalidOperationException) { return null; }
    }

    string Decrypt(string locked)
    {
        using var aes = Aes.Create();
        aes.Key = key;
        return Encoding.UTF8.GetString(aes.DecryptCbc(Convert.FromBase64String(locked), key));
    }

    public static string Digest(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    public GameResponse? FindResponse(string signature) => store.Scalar<string>($"select answer from heard where signature={signature}") is { } text ? new GameResponse(text) : null;

    public void Remember(string signature, GameResponse answer, DateTime now)
    {
        if (answer.Text.Length > MaxResponse) return;    // a whole game, which was only read
        store.Execute($"insert into heard values ({signature}, {answer.Text}, {ServerClock.Write(now)})");
        if (now - cleared < TimeSpan.FromHours(1)) return;
        cleared = now;
        store.Execute($"delete from heard where at<{ServerClock.Write(now - ReplayPeriod)}");
    }
}
