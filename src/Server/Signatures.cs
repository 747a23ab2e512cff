using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Krelo.Server;

/// <summary>Checks who sent a signed request and that nobody changed it. One that comes again gets its old answer, and nothing is done twice.</summary>
sealed class Signatures
{
    static readonly TimeSpan Memory = TimeSpan.FromDays(1);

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

    /// <param name="signature">What tells this request from all others.</param>
    public bool IsGood(Question question, string signed, out string signature)
    {
        signature = question.Headers["hs"].ToString();
        try
        {
            var text = Open(question.Headers["dt"].ToString());
            if (Digest(text) != signature) return false;
            using var header = JsonDocument.Parse(text);
            string Part(string name) => header.RootElement.TryGetProperty(name, out var value) ? value.GetString() ?? "" : "";
            bool isGood = AreSame(Part("pa"), secrets.Password) && Part("tr") == question.Headers["tr"].ToString() && Part("hdt") == Digest(signed);
            signature = Digest($"{question.Route} {question.Headers["ow"]} {signature}");             // an old answer is for nobody else
            return isGood;
        }
        catch (Exception error) when (error is FormatException or CryptographicException or JsonException or InvalidOperationException) { return false; }
    }

    string Open(string locked)
    {
        using var aes = Aes.Create();
        aes.Key = key;
        return Encoding.UTF8.GetString(aes.DecryptCbc(Convert.FromBase64String(locked), key));
    }

    static string Digest(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    public Answer? Heard(string signature) => store.One<string>($"select answer from heard where signature={signature}") is { } text ? new Answer(text) : null;

    public void Remember(string signature, Answer answer, DateTime now)
    {
        store.Do($"insert into heard values ({signature}, {answer.Text}, {ServerClock.Write(now)})");
        if (now - cleared < TimeSpan.FromHours(1)) return;
        cleared = now;
        store.Do($"delete from heard where at<{ServerClock.Write(now - Memory)}");
    }
}
