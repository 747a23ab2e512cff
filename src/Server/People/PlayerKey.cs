using System.Security.Cryptography;
using System.Text;

namespace Krelo.Server;

/// <summary>What proves to a server who somebody is. A game has one key, and makes all from it that a server hears: so whoever runs one can't play in his name
/// elsewhere.</summary>
public static class PlayerKey
{
    /// <summary>The key for the server at an address.</summary>
    public static string For(string key, string address) => Convert.ToHexString(Hmac(key, Normalize(address)));

    /// <summary>The player's number on the server with a pass phrase. Others see it there, and yet can't take it on another one before he comes.</summary>
    public static string NumberFor(string key, string phrase) => $"{BitConverter.ToUInt64(Hmac(key, "number " + phrase)) % 1_000_000_000_000:D12}";

    /// <summary>All that a server keeps of a key.</summary>
    public static string Digest(string key) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(key)));

    /// <summary>Covers a key, and uncovers it. Only who knows its digest can do that; and whoever passes it on to another server has it covered for the wrong
    /// address.</summary>
    public static string Cover(string key, string digest, string address)
    {
        var letters = new byte[SHA256.HashSizeInBytes];
        Convert.FromHexString(key, letters, out _, out _);
        return Convert.ToHexString([.. letters.Zip(Hmac(digest, Normalize(address)), (letter, cover) => (byte)(letter ^ cover))]);
    }

    static byte[] Hmac(string secret, string text) => HMACSHA256.HashData(Encoding.UTF8.GetBytes(secret), Encoding.UTF8.GetBytes(text));

    /// <summary>The same place is the same however it is written.</summary>
    static string Normalize(string address) => Uri.TryCreate(address, UriKind.Absolute, out var place) ? place.AbsoluteUri.TrimEnd('/') : address;
}
