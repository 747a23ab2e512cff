using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Microsoft.AspNetCore.Http;

namespace Krelo.Server;

/// <summary>Verifies signed requests. A repeated request gets the response of the first one and isn't executed again.</summary>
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
        this.secrets = secrets;
        this.store = store;
        key = Encoding.UTF8.GetBytes(secrets.Phrase);
        if (key.Length != 16) throw new ArgumentException("The pass phrase of a server has 16 letters.");
    }

    /// <summary>Compares in constant time.</summary>
    public static bool AreSame(string given, string right) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(given), Encoding.UTF8.GetBytes(right));

    /// <summary>Verified headers of a signed request: the digest of the signed text, and a digest that identifies the request.</summary>
    public readonly record struct SignedHeaders(string Signed, string Signature)
    {
        public bool IsFor(string text) => AreSame(Digest(text), Signed);
    }

    /// <summary>Verifies the headers. Returns null if they weren't made with the server's secrets; then the body needn't be read.</summary>
    public SignedHeaders? Read(IHeaderDictionary headers, string route)
    {
        try
        {
            var text = Decrypt(headers["dt"].ToString());
            var digest = headers["hs"].ToString();
            if (Digest(text) != digest) return null;
            using var header = JsonDocument.Parse(text);
            string Part(string name) => header.RootElement.TryGetProperty(name, out var value) ? value.GetString() ?? "" : "";
            bool isGood = AreSame(Part("pa"), secrets.Password) && Part("tr") == headers["tr"].ToString();
            // the key belongs to the identity: others can't fetch the stored response
            return isGood ? new(Part("hdt"), Digest($"{route} {headers["ow"]} {digest}")) : null;
        }
        catch (Exception error) when (error is FormatException or CryptographicException or JsonException or InvalidOperationException) { return null; }
    }

    string Decrypt(string encrypted)
    {
        using var aes = Aes.Create();
        aes.Key = key;
        return Encoding.UTF8.GetString(aes.DecryptCbc(Convert.FromBase64String(encrypted), key));
    }

    public static string Digest(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    public GameResponse? FindResponse(string signature) =>
        store.Scalar<string>($"select answer from heard where signature={signature}") is { } text ? new GameResponse(text) : null;

    public void StoreResponse(string signature, GameResponse answer, DateTime now)
    {
        if (answer.Text.Length > MaxResponse) return;      // a restored backup, which changed nothing
        store.Execute($"insert into heard values ({signature}, {answer.Text}, {ServerClock.Write(now)})");
        if (now - cleared < TimeSpan.FromHours(1)) return;
        cleared = now;
        store.Execute($"delete from heard where at<{ServerClock.Write(now - ReplayPeriod)}");
    }
}
